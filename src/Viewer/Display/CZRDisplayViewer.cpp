/*
 * Carries out what hosts ask of the display control by handing it to the grid under View, or to
 * the report itself where there is no grid. Requests that change the grid go through DoOnGrid or
 * DoWork and may have to wait while the tree is in use, so their lambdas keep copies of the texts
 * they need. The getters read the grid directly and have a fallback for a report without one.
 * Lookups by point are left to the functions of DisplayClicks.
 */
#include "Viewer/Display/CZRDisplayViewer.h"

#include "Reuse/Format/ColorTag.h"
#include "Viewer/Display/DisplayClicks.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"
#include "Viewer/Display/Tree/CDispReport.h"
#include "Viewer/Display/Tree/CDispTextBox.h"
#include "shells/IZRDisplayViewer.h"

namespace ZRDisplay {

using namespace ZRDefine;
using platform::ComPtr;

namespace {

// Each name here is the one under which a setter gives the property to PutProperty, so the two
// spellings must stay the same. RowsPerPage and the gaps are listed as VT_I2, although
// DisplaySettings keeps them in 32 bits. Settings that are put without PutProperty, such as
// ShowPreviewLine, are not in the list.
constexpr ZRViewer::StoredProperty kStoredProperties[] = {
    {u"BorderStyle", VT_I4},
    {u"ShowHeader", VT_BOOL},
    {u"ShowFooter", VT_BOOL},
    {u"RowsPerPage", VT_I2},
    {u"LeftGap", VT_I2},
    {u"RightGap", VT_I2},
    {u"TopGap", VT_I2},
    {u"BottomGap", VT_I2},
    {u"GridTitle3D", VT_BOOL},
    {u"Resortable", VT_BOOL},
    {u"ResortCaseSensitive", VT_BOOL},
    {u"ResortDefaultAsc", VT_BOOL},
    {u"ShowToolbar", VT_BOOL},
    {u"AlwaysShowHScrollBar", VT_BOOL},
    {u"AlwaysShowVScrollBar", VT_BOOL},
    {u"ColumnMove", VT_BOOL},
    {u"ColumnResize", VT_BOOL},
    {u"RowSelection", VT_BOOL},
    {u"BackgroundColor", VT_UI4},
    {u"SelectionBackColor", VT_UI4},
    {u"SelectionForeColor", VT_UI4},
    {u"SelectionFollowScroll", VT_BOOL},
    {u"Searchable", VT_BOOL},
    {u"GridCenterView", VT_BOOL},
    {u"GridCanShrink", VT_BOOL},
};

// Ties the class id to its interface, its events, its property page and the table above. The
// constructor gives this one object to the base class of each control.
const ZRViewer::ControlClass kControlClass{CLSID_ZRDisplayViewer, IZRDisplayViewer::info,
                                           _IZRDisplayViewerEvents::info,
                                           CLSID_ZRDisplayViewerProps, kStoredProperties};

}  // namespace

ComPtr<CZRDisplayViewer> CZRDisplayViewer::Create() {
  return platform::MakeObject<CZRDisplayViewer>();
}

CZRDisplayViewer::CZRDisplayViewer() : CDisplayViewerWnd(kControlClass) {}

// OnRowsPerPageChanged needs the former number, so it is read before PutProperty gets hold of the
// field. It is called only when the change was accepted with S_OK and the number really differs.
HRESULT CZRDisplayViewer::SetRowsPerPage(std::int32_t rows) {
  const auto held = Hold();
  const std::int32_t old = RowsPerPage;
  const HRESULT answer = PutProperty(u"RowsPerPage", RowsPerPage, rows);
  if (answer == S_OK && rows != old) OnRowsPerPageChanged(old);
  return answer;
}

// The toolbar has a check box for the same setting, so a change by the host must reach the box as
// well.
void CZRDisplayViewer::SetToPostColumnLayout(VARIANT_BOOL on) {
  ToPostColumnLayout = on;
  GetToolbar().SetChecked(kPostLayoutBox, on);
}

// --- the selection and scrolling -----------------------------------------------------------------

std::int32_t CZRDisplayViewer::RowCount() const {
  return View.Grid() ? View.Grid()->Rows.Count() : 0;
}

// Without a grid the answer is -1, which cannot be mistaken for the first row.
std::int32_t CZRDisplayViewer::SelRowNo() const {
  return View.Grid() ? View.Grid()->Selection.Row() : -1;
}

// The column is read inside the lambda, so a request that had to wait keeps the column selected
// when it runs, not the one selected when it was made.
void CZRDisplayViewer::SetSelRowNo(std::int32_t row) {
  DoOnGrid([=](auto& grid) { grid.Selection.SelectCell(row, grid.Selection.Column(), false); });
}

// The 0 for a missing grid is also the number of the first column, so callers that must tell them
// apart have to test for the grid, as SelColumnName does.
std::int32_t CZRDisplayViewer::SelColumnNo() const {
  return View.Grid() ? View.Grid()->Selection.Column() : 0;
}

void CZRDisplayViewer::SetSelColumnNo(std::int32_t column) {
  DoOnGrid([=](auto& grid) { grid.Selection.SelectCell(grid.Selection.Row(), column, true); });
}

std::u16string CZRDisplayViewer::SelColumnName() const {
  const CDispDetailGrid* const grid = View.Grid();
  // The test also covers a grid without columns: the number 0 is then not below the count 0, and
  // the name is empty.
  if (!grid || SelColumnNo() >= grid->Columns.Count()) return {};
  return grid->Columns.List[SelColumnNo()]->Definition->Name.str();
}

void CZRDisplayViewer::SetSelColumnName(std::u16string_view name) {
  DoOnGrid([name = std::u16string(name)](CDispDetailGrid& grid) {
    const auto& columns = grid.Columns.List;
    // SelectCell wants an index, so the column found by name is looked up in List: the third entry
    // gives 2. If it is not in List, the selection stays as it is.
    const auto found = std::ranges::find(columns, grid.Columns.FindColumnByName(name));
    if (found == columns.end()) return;
    grid.Selection.SelectCell(grid.Selection.Row(), found - columns.begin(), true);
  });
}

// Puts the data on the selected row first and then reads what the column's cell displays, so the
// text is the one formatted for that row.
std::u16string CZRDisplayViewer::GetSelRowCellText(std::int32_t column) {
  const auto held = Hold();
  // While the report is in use its data stay where they are, whatever row that is.
  TryOnGrid([](CDispDetailGrid& grid) { grid.MoveToSelection(); });
  std::u16string text;
  ReadTree([&] {
    const CDispDetailGrid* const grid = View.Grid();
    // The text stays empty for a column out of range and for a grid without rows.
    if (!grid || column < 0 || column >= grid->Columns.Count() || grid->Rows.Count() == 0) return;
    const auto& controls = grid->Columns.List[column]->ContentCell.Controls();
    // Only the first control of the cell counts. A cell with no controls, or with something other
    // than a text box in front, gives an empty text.
    auto* const box = controls.empty() ? nullptr : dynamic_cast<CDispTextBox*>(controls[0].get());
    if (box) text = ZRReuse::WithoutColorTag(box->Box.DisplayText());
  });
  return text;
}

std::int32_t CZRDisplayViewer::GetScrollPos(ZRReuse::Axis axis) const {
  return View.Grid() ? View.Grid()->Scrolling.GetScrollPos(axis) : View.GetScrollPos(axis);
}

// Turns the absolute position into a distance, since the grid and the report scroll by distances.
// The present position is read inside the work, so it is still right if the work had to wait.
void CZRDisplayViewer::ScrollTo(ZRReuse::Axis axis, std::int32_t position) {
  DoWork([=, this] {
    // The difference is taken in 64 bits because the host may pass any number: from position 10 to
    // -2147483648 it is -2147483658, which 32 bits cannot hold.
    const std::int64_t delta = std::int64_t{position} - GetScrollPos(axis);
    View.Grid() ? View.Grid()->Scrolling.ScrollBy(axis, delta) : View.ScrollBy(axis, delta);
  });
}

ComPtr<CZRControl> CZRDisplayViewer::GetControlFromPos(std::int32_t x, std::int32_t y) {
  const auto held = Hold();
  return ControlFromPoint(*this, {x, y});
}

ComPtr<CZRSection> CZRDisplayViewer::GetSectionFromPos(std::int32_t x, std::int32_t y) {
  return SectionFromPoint(*this, {x, y});
}

ComPtr<CZRColumnCell> CZRDisplayViewer::GetContentCellFromPos(std::int32_t x, std::int32_t y) {
  return ContentCellFromPoint(*this, {x, y});
}

ComPtr<CZRColumnCell> CZRDisplayViewer::GetTitleCellFromPos(std::int32_t x, std::int32_t y) {
  return TitleCellFromPoint(*this, {x, y});
}

// --- columns and searching -----------------------------------------------------------------------

std::u16string CZRDisplayViewer::SortColumns() const {
  return View.Grid() ? View.Grid()->Sorting.GetSortColumns() : u"";
}

void CZRDisplayViewer::SetSortColumns(std::u16string_view text) {
  DoOnGrid([text = std::u16string(text)](auto& grid) { grid.Sorting.SetSortColumns(text); });
}

// Fits the columns to the grid's area on screen, while ResizeColumnToFitPage fits them to the
// width of a page.
void CZRDisplayViewer::ResizeColumnToFit() {
  DoOnGrid([](auto& grid) { grid.ResizeColumnsToWidth(grid.GetClientRect().Width()); });
}

void CZRDisplayViewer::ResizeColumnToFitPage() {
  DoOnGrid([](auto& grid) { grid.ResizeColumnsToWidth(grid.Helper.GetPageWidth()); });
}

void CZRDisplayViewer::ResizeColumnToFitText() {
  DoOnGrid(&CDispDetailGrid::ResizeColumnToFitText);
}

// This is the title's own flag. A title under a hidden group title can therefore answer true
// although its column is not listed. An unknown name gives false.
bool CZRDisplayViewer::GetColumnVisible(std::u16string_view name) const {
  const auto* const title = View.Grid() ? View.Grid()->Columns.FindTitleByName(name) : nullptr;
  return title && title->Visible;
}

void CZRDisplayViewer::SetColumnVisible(std::u16string_view name, VARIANT_BOOL isVisible) {
  DoOnGrid([name = std::u16string(name), isVisible](CDispDetailGrid& grid) {
    if (auto* const title = grid.Columns.FindTitleByName(name)) title->Visible = isVisible;
  });
}

void CZRDisplayViewer::UpdateColumnView() { DoOnGrid(&CDispDetailGrid::UpdateColumnView); }

bool CZRDisplayViewer::Search(std::u16string_view text, VARIANT_BOOL caseSensitive,
                              VARIANT_BOOL wholeWord, VARIANT_BOOL toUp, VARIANT_BOOL fromSelection,
                              VARIANT_BOOL showDlg, VARIANT_BOOL showMsg) {
  // A VARIANT_BOOL that is true is normally -1, so the flags are compared with 0 and not with 1.
  const SearchRequest request{std::u16string(text), caseSensitive != 0, wholeWord != 0, toUp != 0};
  return showDlg ? SearchDlg.Open(request, fromSelection, showMsg)
                 : SearchDlg.Search(request, fromSelection, showMsg);
}

// --- repainting ----------------------------------------------------------------------------------

void CZRDisplayViewer::UpdateSelCell() {
  if (View.Grid()) View.Grid()->Selection.UpdateSelCell();
}

void CZRDisplayViewer::UpdateSelRow() {
  if (View.Grid()) View.Grid()->Selection.UpdateSelRow();
}

// The host passes the control's definition, while the rectangle belongs to its counterpart in the
// display tree. Nothing is repainted for null, before there is a report, or for a control that the
// tree does not contain.
void CZRDisplayViewer::UpdateControl(CZRControl* control) {
  const auto* const shown = control && View.Root() ? View.Root()->FindControl(*control) : nullptr;
  if (shown) View.Window().Invalidate(shown->Rectangle);
}

}  // namespace ZRDisplay
