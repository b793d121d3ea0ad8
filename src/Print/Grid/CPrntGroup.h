// A group of the detail grid on pages, with its two sections. An "instance" of a group is a run of
// records that share a header and a footer.
#pragma once

#include <optional>

#include "Print/Grid/CGroupPages.h"
#include "Print/Grid/Sections/CPrntGroupFooter.h"
#include "Print/Grid/Sections/CPrntGroupHeader.h"
#include "define/Group/CZRGroup.h"

namespace ZRPrint {

class CPrntGroup {
 public:
  CPrntGroup(CPrntDetailGrid& grid, ZRDefine::CZRGroup& definition, std::size_t index);
  ~CPrntGroup();

  CPrntDetailGrid& Grid;
  const platform::ComPtr<ZRDefine::CZRGroup> Definition;
  const std::size_t Index;     // The outermost group has 0.
  const bool IsPageGroup;      // Its instances are the pages.
  const bool OccupiesColumns;  // Its header stands beside its records.
  bool IsOrdinary() const { return !IsPageGroup && !OccupiesColumns; }
  // Answers whether the columns that its header occupies reach down beside the footer.
  bool IncludesFooter() const;

  const std::unique_ptr<CPrntGroupHeader> Header;
  const std::unique_ptr<CPrntGroupFooter> Footer;

  // Answers whether the header or the footer of every instance breaks the page.
  bool HasPagesOfItsOwn() const;
  // It is null unless a control shows the numbers of the group's pages.
  CGroupPages* GetPages() { return pages_ ? &*pages_ : nullptr; }

  void BeginPass();
  // LimitsPerPage counts the instances by their headers, and without a header by their footers.
  void BeginPage() { instancesOnPage_ = 0; }
  bool IsFullOnPage() const;
  void MakeRoomForInstance();
  void CountHeader() { instancesOnPage_ += hasHeader_; }
  void CountFooter();

 private:
  std::int32_t GetLimitPerPage() const;  // Answers 0 when any number of instances may share a page.
  std::unique_ptr<CPrntGroupHeader> CreateHeader();

  const bool hasHeader_;
  std::int32_t instancesOnPage_ = 0;
  std::optional<CGroupPages> pages_;
};

}  // namespace ZRPrint
