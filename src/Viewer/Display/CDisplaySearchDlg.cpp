/*
 * Searches the grid for the toolbar, for callers and for the dialog's own button. All searches
 * pass through SearchGrid, which runs them on the grid, reports a miss and moves the dialog off
 * the hit. The text and the place of the search live in the grid's Search object, so the dialog
 * and the find box continue each other's search.
 */
#include "Viewer/Display/CDisplaySearchDlg.h"

#include "Reuse/Messages/Language.h"
#include "Reuse/Messages/Messages.h"
#include "Reuse/Window/FormItems.h"
#include "Viewer/Display/CDisplayViewerWnd.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"
#include "user_texts.h"

namespace ZRDisplay {

using namespace ZRReuse;

namespace {

enum ItemId : std::int32_t {
  kText = 250,
  kMatchCase = 251,
  kWholeWord = 252,
  kUp = 253,
  kDown = 262,
  kClose = 285,
};

}  // namespace

bool CDisplaySearchDlg::HasGrid(bool showsMessages) const {
  if (frame_.View.Grid()) return true;
  if (showsMessages) ShowMessageById(TextId::NoGridToSearch, MessageStyle::Information);
  return false;
}

bool CDisplaySearchDlg::SearchGrid(bool showsMessages,
                                   const std::function<bool(CDispGridSearch&)>& search) {
  const auto held = frame_.Hold();
  bool isFound = false;
  if (!HasGrid(showsMessages)) return false;
  // When the attempt itself fails, hasSearched stays false and no message claims that nothing was
  // found.
  const bool hasSearched =
      frame_.TryOnGrid([&](CDispDetailGrid& grid) { isFound = search(grid.Search); });
  if (hasSearched && !isFound && showsMessages)
    ShowMessageById(TextId::SearchBackAtStart, MessageStyle::Information);
  if (isFound) UncoverHit();
  return isFound;
}

void CDisplaySearchDlg::UncoverHit() {
  frame_.TryOnGrid([this](CDispDetailGrid& grid) {
    const auto hit = grid.Search.Hit();
    // The hit's row may lie outside the visible rows. Then there is nothing to uncover.
    const VisibleRow* const row = hit ? grid.Rows.FindVisible(hit->Row) : nullptr;
    if (!row || !window_) return;
    // A hit outside a content row, or without a valid column, counts as wide as the whole data
    // area.
    const bool hasColumn = grid.Rows.IsContent(hit->Row) && hit->Column < grid.Columns.Count();
    const Rect data = grid.GetDataRect(), view = frame_.View.Window().GetRect();
    Rect place{data.left, row->Top, data.right, row->Bottom()};
    if (hasColumn) {
      const CDispColumn& column = *grid.Columns.List[hit->Column];
      place.left = column.X, place.right = column.Right();
    }
    // The part scrolled out of the data area is cut off first. The grid counts from the view's
    // corner, so a column from 40 to 90 in a view that begins at 200 becomes 240 to 290.
    window_->Uncover(place.IntersectedWith(data).MovedBy(view.left, view.top));
  });
}

bool CDisplaySearchDlg::Search(const SearchRequest& request, bool fromSelection,
                               bool showsMessages) {
  return SearchGrid(showsMessages, [&](CDispGridSearch& search) {
    search.InitSearch(request, fromSelection);
    return search.SearchNext();
  });
}

bool CDisplaySearchDlg::SearchAgain(bool showsMessages) {
  const CDispDetailGrid* const grid = frame_.View.Grid();
  // Here true means that the dialog is open, not that a cell was found. Without a grid the call
  // goes on to SearchGrid, which tells the user.
  if (grid && !grid->Search.HasText()) return Open({}, false, true);
  return SearchGrid(showsMessages, &CDispGridSearch::SearchNext);
}

bool CDisplaySearchDlg::Open(const SearchRequest& request, bool fromSelection, bool showsMessages) {
  if (!HasGrid(showsMessages)) return false;
  if (window_ && window_->IsOpen()) return true;
  const auto held = frame_.Hold();
  // The old window must go before the items that it was opened with are replaced.
  window_.reset();
  // Opened without a text, the dialog shows what the user searched for last.
  if (!Find(kText) || !request.Text.empty()) {
    using namespace forms;
    const auto rules =
        Column({CheckBox(kWholeWord, TextId::WholeWords), CheckBox(kMatchCase, TextId::MatchCase)});
    const auto directions =
        Row({RadioButton(kUp, TextId::FindUp), RadioButton(kDown, TextId::FindDown)});
    Content = Column({Fields({Label(TextId::TextToFind), Edit(kText)}),
                      Row({rules, Group(TextId::FindDirection, {directions})})});
    (*this)[kText].Text = request.Text;
    (*this)[kWholeWord].IsChecked = request.WholeWord;
    (*this)[kMatchCase].IsChecked = request.MatchCase;
    (*this)[request.Backward ? kUp : kDown].IsChecked = true;
  }
  Title = GetLangString(TextId::FindTitle);
  Buttons = {forms::Button(IDOK, TextId::FindNextButton),
             forms::Button(kClose, TextId::CloseButton)};
  // The close button left IDCANCEL here when the dialog was last closed.
  Result.reset();
  FocusId = kText;
  window_ = frame_.Window().OpenForm(*this);
  // The request may be empty while the box still shows an older text. OnOK notices the difference
  // through IsFor and sets the search up again.
  frame_.TryOnGrid([&](CDispDetailGrid& grid) { grid.Search.InitSearch(request, fromSelection); });
  return true;
}

// The default button finds the next cell and leaves the dialog open.
bool CDisplaySearchDlg::OnOK() {
  const SearchRequest request{(*this)[kText].Text, (*this)[kMatchCase].IsChecked,
                              (*this)[kWholeWord].IsChecked, (*this)[kUp].IsChecked};
  SearchGrid(true, [&](CDispGridSearch& search) {
    // An unchanged request goes on from the last hit, and a changed one starts at the selection.
    if (!search.IsFor(request)) search.InitSearch(request, true);
    if (search.SearchNext()) return true;
    // After a miss the search is set up anew, so the next press starts over instead of staying at
    // the end.
    search.InitSearch(request, true);
    return false;
  });
  return false;
}

void CDisplaySearchDlg::OnCommand(std::int32_t id) {
  if (id == kClose) Result = IDCANCEL;
}

}  // namespace ZRDisplay
