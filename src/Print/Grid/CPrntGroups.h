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
  // Answers whether the row after the present one is a section that begins a new page.
  bool NextRowBreaksPage(const CRowCursor& rows) const;
  // Adds up the designed heights of the footers that follow the last record: of all of them, or of
  // those of the groups around one.
  std::int32_t GetLastFootersHeight(const CPrntGroup* inner = nullptr) const;

 private:
  std::vector<std::unique_ptr<CPrntGroup>> groups_;
};

}  // namespace ZRPrint
