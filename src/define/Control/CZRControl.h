// One visual element of a report: a text, a picture, a line, a chart.
//
// Properties are plain fields. What a control derives from them (bound fields, parsed texts,
// formatters) it prepares at its first use after the report has begun to load data; a property
// that is changed later counts from the next load on.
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
  VARIANT_BOOL Locked = 0;  // in place, for designers

  OLE_COLOR BackColor = ZRReuse::kWhite;  // a new control takes its owner's
  ZRBackStyle BackStyle = zrbkTransparent;
  OLE_COLOR ForeColor = 0;

  double Left = 0, Top = 0, Width = 0, Height = 0;  // in the report's unit
  std::int32_t PaddingLeft = 0, PaddingRight = 0, PaddingTop = 0, PaddingBottom = 0;  // pixels

  ZRAnchorStyles Anchor = static_cast<ZRAnchorStyles>(zrasLeft | zrasTop);
  ZRDockStyle Dock = zrdsNone;
  ZRCenterStyle Center = zrcsNone;
  ZRShiftMode ShiftMode = zrsmAlways;  // when a control above grows
  // Columns of the detail grid between whose edges the control stands.
  platform::Text AlignColumn, AlignColumnEx;
  ZRAlignColumnStyle AlignColumnSide = zracsBoth;

  VARIANT_BOOL Visible = 1;
  ZRPrintType PrintType = zrptContent;
  ZRDisplayCursor Cursor = zrdcDefault;
  VARIANT_BOOL CustomDraw = 0;  // handlers paint the content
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
  CZRReport* OwnerReport() const;  // none once it is gone
  bool IsInDetailGrid() const;
  bool IsRecordBound() const;  // shown for each record or group
  // The running grid's current row, from 1, for a control that is record-bound; else 0.
  std::int32_t GetDetailRowNo() const;

  void SetBounds(double left, double top, double right, double bottom);
  // In drawing order among its owner's controls.
  void BringToFront() { MoveTo(INT32_MAX); }
  void SendToBack() { MoveTo(1); }

  virtual void ChangeUnit(ZRUnit from, ZRUnit to);
  // This control or one inside it; null when none has the name.
  virtual CZRControl* FindControl(std::u16string_view name);
  // This control, then those inside it.
  virtual void ListControls(ControlList& list) { list.emplace_back(this); }

  void PrepareIfChanged();
  // Asks for the summaries that the control shows, before the records pass.
  virtual void CollectSummaries(SummaryCollector&) {}

  // --- drawing, in pixels --------------------------------------------------------------------

  // Paints the content only: whoever places the control paints its background and its border.
  void Draw(ZRReuse::CDrawDevice& device, const Rect& rect);
  void DrawDefault();  // for handlers that paint, to add to the usual content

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

  CZRControl* AsTextBox() { return this; }  // which the kinds that are none refuse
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

  void LoadCursorFile(std::u16string_view /*path*/) {}  // has no effect
  OLE_COLOR _RealViewBackColor() const { return GetEffectiveBackColor(); }
  HRESULT _HasCustomDrawScript() const { return CustomDrawScript.IsNull() ? S_FALSE : S_OK; }
  std::uint64_t _CursorHandle() { return cursorHandle_.Get(Cursor); }
  // By addresses: of this control, of a draw device and a Rect.
  std::uint64_t _ControlHandle() const { return reinterpret_cast<std::uint64_t>(this); }
  HRESULT _Draw(std::uint64_t device, std::uint64_t rect);

 protected:
  static const PropertyTable<CZRControl>& Properties();
  // A control that stands with columns is not docked as well.
  virtual void PrepareToSave() {
    if (!AlignColumn.empty() || !AlignColumnEx.empty()) Dock = zrdsNone;
  }
  void AssignProperties(CZRObject& other) override;

  virtual void Prepare(CZRReport&) {}
  virtual void DrawContent(ZRReuse::CDrawDevice&, const Rect&) {}

  // Set while what was prepared is at work: handlers that it raises may begin a load of data.
  bool evaluating_ = false;

 private:
  CZRControl* As(ZRControlType type) { return ControlType == type ? this : nullptr; }
  void MoveTo(std::int32_t position);
  Rect Frame() const;  // the widths of border and padding at each side

  platform::WeakPtr<ControlOwner> owner_;
  CursorHandleCache cursorHandle_;
  std::int32_t preparedGeneration_ = -1;  // of the report's data
};

// A number that stands for no kind makes a system variable box.
platform::ComPtr<CZRControl> CreateControl(ZRControlType type, ControlOwner& owner);

}  // namespace ZRDefine
