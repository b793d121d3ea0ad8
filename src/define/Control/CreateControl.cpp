/*
 * Makes a new control of the class that belongs to a type number, and hands it the section, cell
 * or report that will hold it. Each case leads to the static Create of one class, so a new kind of
 * control needs a line here.
 */
#include "define/Chart/CZRChart.h"
#include "define/Control/CZRBarcode.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRLine.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRPictureBox.h"
#include "define/Control/CZRRichTextBox.h"
#include "define/Control/CZRShapeBox.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Control/CZRSubReport.h"
#include "define/Control/CZRSummaryBox.h"
#include "define/Control/CZRSystemVarBox.h"
#include "define/FreeGrid/CZRFreeGrid.h"

namespace ZRDefine {

platform::ComPtr<CZRControl> CreateControl(ZRControlType type, ControlOwner& owner) {
  switch (type) {
    case zrctStaticBox: return CZRStaticBox::Create(owner);
    case zrctShapeBox: return CZRShapeBox::Create(owner);
    case zrctLine: return CZRLine::Create(owner);
    case zrctFieldBox: return CZRFieldBox::Create(owner);
    case zrctPictureBox: return CZRPictureBox::Create(owner);
    case zrctSummaryBox: return CZRSummaryBox::Create(owner);
    case zrctMemoBox: return CZRMemoBox::Create(owner);
    case zrctRichTextBox: return CZRRichTextBox::Create(owner);
    case zrctSubReport: return CZRSubReport::Create(owner);
    case zrctBarcode: return CZRBarcode::Create(owner);
    case zrctFreeGrid: return CZRFreeGrid::Create(owner);
    case zrctChart: return CZRChart::Create(owner);
    case zrctSystemVarBox: break;
  }
  // Both zrctSystemVarBox and a number that matches no case arrive here, for the switch has no
  // default. An unknown number thus gives a system variable box, as it does in CreatorOfControl.
  return CZRSystemVarBox::Create(owner);
}

}  // namespace ZRDefine
