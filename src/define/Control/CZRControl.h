// A control is one visual element of a report: a text, a picture, a line, a chart. This is the base
// of the thirteen kinds. ControlKind.h says what a kind consists of, and CZRTextBox is the base of
// the five kinds that show a plain text.
//
// A control lives in the CZRControls of its owner (ControlOwner.h). Hosts may hold it for longer
// than the owner or the report exist, so both can be null. It knows nothing of pages or windows:
// whoever places it hands it a device and a rectangle in pixels.
//
// Properties are plain fields. What a control derives from them (bound fields, parsed texts,
// formatters) it prepares at its first use after the report has begun to load data, and again when
// a handler has changed them since.
#pragma once

#include <string_view>
#include <vector>

#include "Reuse/Draw/CPictureFormat.h"
#include "define/Control/ControlOwner.h"
#include "define/Control/DisplayCursor.h"
#include "define/Element/CZRBorder.h"
#include "define/Element/CZRFont.h"
#include "platform/graphics/geometry.h"

namespace ZRReuse {
class CDrawDevice;
}

namespace ZRDefine {

template <class C>
class PropertyTable;

struct ControlSettings {
  platform::Text Name;
  ZRLockType Lock = zrltInherited;
  VARIANT_BOOL Locked = 0;  // Designers don't move a locked control.

  OLE_COLOR BackColor = ZRReuse::kWhite;  // A new control takes the colour of its owner.
  ZRBackStyle BackStyle = zrbkTransparent;
  OLE_COLOR ForeColor = 0;

  // The bounds count in the report's unit, and the paddings in pixels.
  double Left = 0, Top = 0, Width = 0, Height = 0;
  std::int32_t PaddingLeft = 0, PaddingRight = 0, PaddingTop = 0, PaddingBottom = 0;

  ZRAnchorStyles Anchor = static_cast<ZRAnchorStyles>(zrasLeft | zrasTop);
  ZRDockStyle Dock = zrdsNone;
  ZRCenterStyle Center = zrcsNone;
  // ShiftMode says whether the control moves down when a control above it grows.
  ZRShiftMode ShiftMode = zrsmAlways;
  // These name the first and the last column of the detail grid whose edges the control follows.
  platform::Text AlignColumn, AlignColumnEx;
  ZRAlignColumnStyle AlignColumnSide = zracsBoth;

  VARIANT_BOOL Visible = 1;
  ZRPrintType PrintType = zrptContent;
  ZRDisplayCursor Cursor = zrdcDefault;
  VARIANT_BOOL CustomDraw = 0;  // Handlers paint the content in place of the control.
  platform::Text CustomDrawScript;
};

class CZRControl;
class SummaryCollector;
using ControlList = std::vector<platform::ComPtr<CZRControl>>;

class CZRControl : public CZRObject, public ControlSettings {
 public:
  using Rect = platform::Rect;

  CZRControl(ZRControlType type, ControlOwner& owner);

  const ZRControlType ControlType;
  const platform::ComPtr<CZRBorder> Border;
  const platform::ComPtr<CZRFont> Font;

  ControlOwner* Parent() const { return owner_.get(); }
  CZRReport* OwnerReport() const;
  bool IsInDetailGrid() const;
  // Answers whether the control is shown once for each record or for each instance of a group.
  bool IsRecordBound() const;
  // Answers the running grid's current row, counted from 1, or 0 if the control is not
  // record-bound.
  std::int32_t GetDetailRowNo() const;

  void SetBounds(double left, double top, double right, double bottom);
  // These make the control the last or the first one that its owner draws.
  void BringToFront() { MoveTo(INT32_MAX); }
  void SendToBack() { MoveTo(1); }

  virtual void ChangeUnit(ZRUnit from, ZRUnit to);
  // Answers this control or one inside it, or null when none has the name.
  virtual CZRControl* FindControl(std::u16string_view name);
  // Appends this control to the list, and then the controls inside it.
  virtual void ListControls(ControlList& list);

  // Calls Prepare, unless that was done since the report last began to load data and the properties
  // are still the same.
  void PrepareIfChanged();
  // Asks for the summaries that the control shows.
  virtual void CollectSummaries(SummaryCollector&) {}

  // --- drawing, in pixels --------------------------------------------------------------------

  // Paints the content only: whoever places the control paints its background and its border.
  void Draw(ZRReuse::CDrawDevice& device, const Rect& rect);
  // A handler of CustomDraw calls this to paint the usual content as well.
  void DrawDefault();

  // The content stands within border and paddings.
  Rect GetContentRect(const Rect& rect) const;
  Rect GetOuterRect(const Rect& content) const;
  std::int32_t OuterWidth(std::int32_t contentWidth) const;
  std::int32_t OuterHeight(std::int32_t contentHeight) const;
  std::int32_t InnerWidth(std::int32_t width) const;

  OLE_COLOR GetOwnerBackColor() const;
  OLE_COLOR GetEffectiveBackColor() const {
    return BackStyle == zrbkTransparent ? GetOwnerBackColor() : BackColor;
  }

  // --- for hosts -----------------------------------------------------------------------------

  // Hosts get null for a control that lacks the interface of text boxes.
  CZRControl* AsTextBox() { return this; }
  CZRControl* AsChart() { return As(zrctChart); }
  CZRControl* AsStaticBox() { return As(zrctStaticBox); }
  CZRControl* AsShapeBox() { return As(zrctShapeBox); }
  CZRControl* AsSystemVarBox() { return As(zrctSystemVarBox); }
  CZRControl* AsFieldBox() { return As(zrctFieldBox); }
  CZRControl* AsSummaryBox() { return As(zrctSummaryBox); }
  CZRControl* AsPictureBox() { return As(zrctPictureBox); }
  CZRControl* AsRichTextBox() { return As(zrctRichTextBox); }
  CZRControl* AsMemoBox() { return As(zrctMemoBox); }
  CZRControl* AsSubReport() { return As(zrctSubReport); }
  CZRControl* AsLine() { return As(zrctLine); }
  CZRControl* AsBarcode() { return As(zrctBarcode); }
  CZRControl* AsFreeGrid() { return As(zrctFreeGrid); }

  ZRBorderStyles& BorderStyles() const { return Border->Styles; }
  double& BorderWidth() const { return Border->Pen()->Width; }
  OLE_COLOR& BorderColor() const { return Border->Pen()->Color; }

  // Hosts may call this, but it has no effect.
  void LoadCursorFile(std::u16string_view /*path*/) {}
  OLE_COLOR _RealViewBackColor() const { return GetEffectiveBackColor(); }
  HRESULT _HasCustomDrawScript() const { return CustomDrawScript.IsNull() ? S_FALSE : S_OK; }
  std::uint64_t _CursorHandle() { return cursorHandle_.Get(Cursor); }
  // These deal in addresses: of this control, and of a CDrawDevice and a Rect.
  std::uint64_t _ControlHandle() const { return reinterpret_cast<std::uint64_t>(this); }
  HRESULT _Draw(std::uint64_t device, std::uint64_t rect);

 protected:
  static const PropertyTable<CZRControl>& Properties();
  // A control that is aligned to columns loses its docking when it is saved.
  virtual void PrepareToSave() {
    if (!AlignColumn.empty() || !AlignColumnEx.empty()) Dock = zrdsNone;
  }
  void AssignProperties(CZRObject& other) override;

  // A kind binds its fields and parses its texts here.
  virtual void Prepare(CZRReport&) {}
  // Answers whether a property from which Prepare has made something is another now.
  virtual bool HasChanged() const { return false; }
  virtual void DrawContent(ZRReuse::CDrawDevice&, const Rect&) {}

  // This is set while a kind uses what it has prepared. A handler may begin a load of data
  // meanwhile, and the control must not prepare again under its own feet.
  bool evaluating_ = false;

 private:
  CZRControl* As(ZRControlType type) { return ControlType == type ? this : nullptr; }
  void MoveTo(std::int32_t position);
  // Answers how much the border and the padding take at each side.
  Rect Frame() const;

  platform::WeakPtr<ControlOwner> owner_;
  CursorHandleCache cursorHandle_;
  std::int32_t preparedGeneration_ = -1;
};

// A type that stands for no kind gives a system variable box.
platform::ComPtr<CZRControl> CreateControl(ZRControlType type, ControlOwner& owner);

}  // namespace ZRDefine
