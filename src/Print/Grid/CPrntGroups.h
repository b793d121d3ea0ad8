// The groups of the detail grid on pages, the outermost first, and the part that each of their
// sections plays in this run. None of that changes once it is made.
#pragma once

#include <memory>
#include <vector>

#include "Print/Grid/CPrntGroup.h"

namespace ZRPrint {

class CRowCursor;

class CPrntGroups {
 public:
  explicit CPrntGroups(CPrntDetailGrid& grid);

  std::size_t size() const { return groups_.size(); }
  auto begin() const { return groups_.begin(); }
  auto end() const { return groups_.end(); }
  CPrntGroup& operator[](std::size_t index) const { return *groups_[index]; }

  // These are the sections of the groups whose instances are the pages.
  std::vector<CPrntGroupHeader*> PageGroupHeaders;
  std::vector<CPrntGroupFooter*> PageGroupFooters;
  // These are the visible sections of other groups that stand on every page of their instance.
  std::vector<CPrntGroupHeader*> RepeatedHeaders;
  std::vector<CPrntGroupFooter*> RepeatedFooters;
  // Every instance of this group has page columns of its own. Usually there is no such group.
  const CPrntGroup* PageColumnGroup = nullptr;

  // The row must be a header or a footer.
  CPrntGroupSection& SectionOf(const ZRDefine::DetailRowEntry& row) const;
  // Answers whether the row is a section that begins a new page, as far as is known by now.
  bool BeginsPage(const ZRDefine::DetailRowEntry& row) const;
  // Answers whether the next row is a section that breaks the page before it. Footers between the
  // two that repeat wait for the end of the present page.
  bool NextRowBreaksPage(const CRowCursor& rows) const;
  // Each instance of the outermost group whose footer repeats ends a page, with the footers around
  // it that follow. This answers whether the present footer is one of these.
  bool EndsPage(const CRowCursor& rows) const;
  // Answers whether the row is a repeated footer and nothing but others comes between it and the
  // end of its page or of the grid.
  bool WaitsForEndOfPage(const CRowCursor& rows, std::int32_t row) const;
  // Answers whether nothing but repeated footers follows the present row in the grid. They stand on
  // its page already, or wait for its end.
  bool IsEndOfGrid(const CRowCursor& rows) const;
  // Adds up the designed heights of the footers that follow the last record.
  std::int32_t GetLastFootersHeight() const { return GetFootersHeight(0, size()); }
  // Does the same for those that stand below the group's footer, where no record follows the
  // present row on its page.
  std::int32_t GetHeightBelow(const CPrntGroup& group, const CRowCursor& rows) const;

 private:
  std::int32_t GetFootersHeight(std::size_t first, std::size_t end) const;

  std::vector<std::unique_ptr<CPrntGroup>> groups_;
};

}  // namespace ZRPrint
