/*
 * Puts an edit box over one text of the current page and writes a changed text back into the
 * page's record. While edited_ has a value an edit is running; FollowPage places the box, and
 * EndEdit closes it.
 */
#include "Viewer/Preview/CPrntQuickEditor.h"

#include "Print/Pages/PageTexts.h"
#include "Reuse/Text/SplitText.h"
#include "Viewer/Preview/CPrintViewerWnd.h"

namespace ZRPrint {

void CPrntQuickEditor::BeginEditAt(Point point) {
  EndEdit(true);
  CPrntPageViewWnd& view = frame_.PageView;
  const std::int32_t page = view.GetCurPage();
  if (view.IsMultiPage() || !view.Pages().GetPage(page)) return;
  const auto text = FindTextRecordAt(*view.Pages().GetPage(page), view.ClientToPage(page, point));
  if (!text) return;
  if (!box_->Exists()) {
    box_ = view.Window().CreateEditBox([this](bool commits) { EndEdit(commits); });
  }
  edited_ = {page, text->Record, text->Place};
  box_->SetText(text->Text);
  FollowPage();
  // FollowPage ends the edit at once when the text is out of sight, and the box must then stay
  // hidden.
  if (!edited_) return;
  box_->Show(true);
  box_->SetFocus();
}

void CPrntQuickEditor::EndEdit(bool commits) {
  // The edit is taken out first, so a call that arrives while the focus moves or the box hides
  // finds nothing to end.
  const auto edited = std::exchange(edited_, std::nullopt);
  if (!edited) return;
  if (commits && box_->IsModified()) {
    ReplaceRecordText(*frame_.Pages().GetPage(edited->page), edited->record,
                      ZRReuse::ExpandLfToCrLf(box_->GetText()));
    frame_.InvalidatePages();
  }
  if (box_->HasFocus()) frame_.Window().SetFocus();
  box_->Show(false);
}

void CPrntQuickEditor::FollowPage() {
  if (!edited_) return;
  const CPrntPageViewWnd& view = frame_.PageView;
  const Rect place =
      view.PageRectToClient(edited_->page, edited_->place).IntersectedWith(view.ClientRect());
  const bool isInSight =
      view.State().GetVisiblePageRange().Contains(edited_->page) && !place.IsEmpty();
  isInSight && !view.IsMultiPage() ? box_->SetRect(place) : EndEdit(true);
}

}  // namespace ZRPrint
