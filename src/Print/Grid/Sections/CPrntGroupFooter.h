// The footer of a group on pages. It may stand at the bottom of the page.
//
// One that repeats stands where its instance ends, and at the end of each earlier page of the
// instance. If the page ends with the instance too, both are the same place: the footer then waits
// for the end of the page.
#pragma once

#include "Print/Grid/Sections/CPrntGroupSection.h"

namespace ZRPrint {

class CPrntGroupFooter final : public CPrntGroupSection {
 public:
  CPrntGroupFooter(CPrntGroup& group, ZRDefine::CZRGroupFooter& definition);

  bool PrintsAtBottom() const { return printAtBottom_; }
  // The footer does not count among the rows of a page that blank rows fill up.
  const bool ExcludesBlankRow;

  // These two concern a footer that repeats. The second tells that the end of a page has shown it
  // although its row, which comes next, is not placed yet.
  bool WaitsForEndOfPage() const { return waitsForEndOfPage_; }
  void NoteShownBefore(std::int32_t row) { shownBefore_ = row; }
  bool IsShownBefore(std::int32_t row) const { return shownBefore_ == row; }

  // A page keeps room for a footer that repeats if it was shown last, and always if page numbers
  // may hide it. Before the first page its handlers are asked.
  bool TakesRoom() const override;
  std::int32_t GetHeightLimit() override;
  void AskBeforeFirstPage();
  void BeginPass();

 protected:
  bool ShouldGenerate() override;
  void Prepare() override;
  bool OutputBefore() override;
  void Count() override;
  void BeforeBands() override;
  void AfterGenerate() override;
  bool AllowsNewPageAfter() override;
  void NoteVisibility() override;

 private:
  bool EndsPageOrColumn() const;  // The group's next instance begins after a break.
  bool IsLastOnPage() const;      // No record follows the footer on its page.
  void MoveToBottom();
  std::int32_t GetInstance() const;  // Answers the position of the one that the data stands on.
  // Answers whether an instance that ends on a page without its records is to be seen there.
  bool NeedsPage();

  const bool printAtBottom_;
  bool waitsForEndOfPage_ = false;
  std::int32_t shownBefore_ = -1, shownInstance_ = -1;
  struct Visibility {
    bool isShown = true, followsPage = false;
  };
  Visibility visibility_, firstVisibility_;  // Every pass begins with the latter.
};

}  // namespace ZRPrint
