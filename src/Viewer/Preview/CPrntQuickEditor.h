// The box in which the user changes one text of a generated page, in place. The page itself gets
// the new text, so prints, documents and exports of these pages have it too.
//
// The editor remembers the page and the index of the record, and no pointer into them. Whoever
// replaces the pages ends the edit without a commit first.
#pragma once

#include "Reuse/Window/EditBox.h"
#include "Viewer/Preview/CShownPages.h"

namespace ZRPrint {

class CPrintViewerWnd;

class CPrntQuickEditor {
 public:
  explicit CPrntQuickEditor(CPrintViewerWnd& frame) : frame_(frame) {}

  // Opens on the text at that point of the main view's current page, if there is one.
  void BeginEditAt(Point point);
  void EndEdit(bool commits);
  // Keeps the box on its text after the view has changed, or ends the edit when it can't.
  void FollowPage();

 private:
  struct Edited {
    std::int32_t page;
    std::size_t record;
    // The place counts in pixels of the page.
    Rect place;
  };

  CPrintViewerWnd& frame_;
  std::optional<Edited> edited_;
  std::unique_ptr<ZRReuse::EditBox> box_ = std::make_unique<ZRReuse::EditBox>();
};

}  // namespace ZRPrint
