// A group of the detail grid on pages.
#pragma once

#include <optional>

#include "Print/Grid/CGroupPages.h"
#include "Print/Grid/CPrntGroupFooter.h"
#include "Print/Grid/CPrntGroupHeader.h"
#include "define/Group/CZRGroup.h"

namespace ZRPrint {

class CPrntGroup {
 public:
  CPrntGroup(CPrntDetailGrid& grid, ZRDefine::CZRGroup& definition, std::size_t index);
  ~CPrntGroup();

  CPrntDetailGrid& Grid;
  const platform::ComPtr<ZRDefine::CZRGroup> Definition;
  const std::size_t Index;     // the outermost group has 0
  const bool IsPageGroup;      // its instances are the pages
  const bool OccupiesColumns;  // its header stands beside its records
  bool IsOrdinary() const { return !IsPageGroup && !OccupiesColumns; }
  bool IncludesFooter() const;  // its columns reach down beside the footer

  std::unique_ptr<CPrntGroupHeader> Header;
  std::unique_ptr<CPrntGroupFooter> Footer;

  bool HasPagesOfItsOwn() const;  // each instance

  void BeginPass();
  // LimitsPerPage counts the instances by their headers, and without a header by their footers.
  void MakeRoomForInstance();
  void CountHeader() { InstancesOnPage += hasHeader_; }
  void CountFooter();
  std::int32_t InstancesOnPage = 0;

  std::optional<CGroupPages> Pages;  // when a control shows their numbers

 private:
  std::int32_t GetLimitPerPage() const;  // Answers 0 when any number of instances may share a page.
  std::unique_ptr<CPrntGroupHeader> CreateHeader();

  const bool hasHeader_;
};

}  // namespace ZRPrint
