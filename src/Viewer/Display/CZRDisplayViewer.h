// The display control as hosts see it: a report as a grid that scrolls, sorts, pages and searches.
// Members that need a grid do nothing without one, and their getters answer a neutral value.
#pragma once

#include "Viewer/Display/CDisplayViewerWnd.h"

namespace ZRDisplay {

class CZRDisplayViewer : public CDisplayViewerWnd {
 public:
  using Interface = IZRDisplayViewer;
  static platform::ComPtr<CZRDisplayViewer> Create();
  CZRDisplayViewer();

  // --- settings ----------------------------------------------------------------------------------

  HRESULT SetLeftGap(std::int32_t gap) { return PutLayoutProperty(u"LeftGap", LeftGap, gap); }
  HRESULT SetRightGap(std::int32_t gap) { return PutLayoutProperty(u"RightGap", RightGap, gap); }
  HRESULT SetTopGap(std::int32_t gap) { return PutLayoutProperty(u"TopGap", TopGap, gap); }
  HRESULT SetBottomGap(std::int32_t gap) { return PutLayoutProperty(u"BottomGap", BottomGap, gap); }
  HRESULT SetShowHeader(VARIANT_BOOL on) {
    return PutLayoutProperty(u"ShowHeader", ShowHeader, on);
  }
  HRESULT SetShowFooter(VARIANT_BOOL on) {
    return PutLayoutProperty(u"ShowFooter", ShowFooter, on);
  }
  HRESULT SetRowsPerPage(std::int32_t rows);

  // The settings below show from the next layout or paint on.
  HRESULT SetGridTitle3D(VARIANT_BOOL on) { return PutProperty(u"GridTitle3D", GridTitle3D, on); }
  HRESULT SetGridCenterView(VARIANT_BOOL on) {
    return PutProperty(u"GridCenterView", GridCenterView, on);
  }
  HRESULT SetGridCanShrink(VARIANT_BOOL on) {
    return PutProperty(u"GridCanShrink", GridCanShrink, on);
  }
  HRESULT SetResizeToFit(VARIANT_BOOL on) { return PutProperty(u"ResizeToFit", ResizeToFit, on); }
  HRESULT SetAlwaysShowHScrollBar(VARIANT_BOOL on) {
    return PutProperty(u"AlwaysShowHScrollBar", AlwaysShowHScrollBar, on);
  }
  HRESULT SetAlwaysShowVScrollBar(VARIANT_BOOL on) {
    return PutProperty(u"AlwaysShowVScrollBar", AlwaysShowVScrollBar, on);
  }
  HRESULT SetResortable(VARIANT_BOOL on) { return PutProperty(u"Resortable", Resortable, on); }
  HRESULT SetResortCaseSensitive(VARIANT_BOOL on) {
    return PutProperty(u"ResortCaseSensitive", ResortCaseSensitive, on);
  }
  HRESULT SetResortDefaultAsc(VARIANT_BOOL on) {
    return PutProperty(u"ResortDefaultAsc", ResortDefaultAsc, on);
  }
  HRESULT SetSearchable(VARIANT_BOOL on) { return PutProperty(u"Searchable", Searchable, on); }
  HRESULT SetSelectionFollowScroll(VARIANT_BOOL on) {
    return PutProperty(u"SelectionFollowScroll", SelectionFollowScroll, on);
  }
  HRESULT SetColumnMove(VARIANT_BOOL on) { return PutProperty(u"ColumnMove", ColumnMove, on); }
  HRESULT SetColumnResize(VARIANT_BOOL on) {
    return PutProperty(u"ColumnResize", ColumnResize, on);
  }
  HRESULT SetRowSelection(VARIANT_BOOL on) {
    return PutProperty(u"RowSelection", RowSelection, on);
  }
  HRESULT SetBackgroundColor(OLE_COLOR color) {
    return PutProperty(u"BackgroundColor", BackgroundColor, color);
  }
  HRESULT SetSelectionBackColor(OLE_COLOR color) {
    return PutProperty(u"SelectionBackColor", SelectionBackColor, color);
  }
  HRESULT SetSelectionForeColor(OLE_COLOR color) {
    return PutProperty(u"SelectionForeColor", SelectionForeColor, color);
  }

  // A container hears nothing of these.
  void SetShowPreviewLine(VARIANT_BOOL on) { ShowPreviewLine = on, UpdateViewer(); }
  void SetAlwaysShowSelection(VARIANT_BOOL on) { AlwaysShowSelection = on, UpdateViewer(); }
  void SetToPostColumnLayout(VARIANT_BOOL on);

  // --- the selection and scrolling; rows and columns count from 0 --------------------------------

  // Headers and footers of groups count as rows too.
  std::int32_t RowCount() const;
  std::int32_t SelRowNo() const;
  void SetSelRowNo(std::int32_t row);
  std::int32_t SelColumnNo() const;
  void SetSelColumnNo(std::int32_t column);
  std::u16string SelColumnName() const;
  void SetSelColumnName(std::u16string_view name);
  std::u16string GetSelRowCellText(std::int32_t column);

  // A grid scrolls by rows and columns, and a report without one by pixels.
  std::int32_t VScrollPos() const { return GetScrollPos(ZRReuse::Axis::Vertical); }
  std::int32_t HScrollPos() const { return GetScrollPos(ZRReuse::Axis::Horizontal); }
  void SetVScrollPos(std::int32_t position) { ScrollTo(ZRReuse::Axis::Vertical, position); }
  void SetHScrollPos(std::int32_t position) { ScrollTo(ZRReuse::Axis::Horizontal, position); }

  // The point counts from the top left of the view, which lies below the toolbar.
  platform::ComPtr<ZRDefine::CZRControl> GetControlFromPos(std::int32_t x, std::int32_t y);
  platform::ComPtr<ZRDefine::CZRSection> GetSectionFromPos(std::int32_t x, std::int32_t y);
  platform::ComPtr<ZRDefine::CZRColumnCell> GetContentCellFromPos(std::int32_t x, std::int32_t y);
  platform::ComPtr<ZRDefine::CZRColumnCell> GetTitleCellFromPos(std::int32_t x, std::int32_t y);

  // --- columns and searching ---------------------------------------------------------------------

  std::u16string SortColumns() const;
  void SetSortColumns(std::u16string_view text);
  void ResizeColumnToFit();
  void ResizeColumnToFitPage();
  void ResizeColumnToFitText();
  // The name may also be a group title's. A change shows after UpdateColumnView.
  bool GetColumnVisible(std::u16string_view name) const;
  void SetColumnVisible(std::u16string_view name, VARIANT_BOOL isVisible);
  void UpdateColumnView();

  bool Search(std::u16string_view text, VARIANT_BOOL caseSensitive, VARIANT_BOOL wholeWord,
              VARIANT_BOOL toUp, VARIANT_BOOL fromSelection, VARIANT_BOOL showDlg,
              VARIANT_BOOL showMsg);
  bool SearchAgain(VARIANT_BOOL showMsg) { return SearchDlg.SearchAgain(showMsg); }

  // --- repainting --------------------------------------------------------------------------------

  void UpdateSelCell();
  void UpdateSelRow();
  void UpdateControl(ZRDefine::CZRControl* control);
  void UpdateViewer() { View.Window().Invalidate(); }
  void UpdateUI() { UpdateViewer(), Window().Invalidate(); }
  // Hosts may call these two, which have no effect.
  void LockUpdate() {}
  void UnlockUpdate() {}

 private:
  template <class T>
  HRESULT PutLayoutProperty(const char16_t* name, T& field, T value) {
    return PutProperty(name, field, value, [this] {
      DoWork([this] { View.Layout(); });
      FireViewChange();
    });
  }
  std::int32_t GetScrollPos(ZRReuse::Axis axis) const;
  void ScrollTo(ZRReuse::Axis axis, std::int32_t position);
};

}  // namespace ZRDisplay
