// A group of the detail grid on pages.
#pragma once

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
  // Both may end the page, as LimitsPerPage says. Without a header only the end is known.
  void BeginInstance();
  void EndInstance();
  std::int32_t InstancesOnPage = 0;

 private:
  std::unique_ptr<CPrntGroupHeader> CreateHeader();
};

}  // namespace ZRPrint
