// The footer of a group on pages. It may stand at the bottom of the page.
#pragma once

#include "Print/Grid/Sections/CPrntGroupSection.h"

namespace ZRPrint {

class CPrntGroupFooter final : public CPrntGroupSection {
 public:
  CPrntGroupFooter(CPrntGroup& group, ZRDefine::CZRGroupFooter& definition);

  // The footer does not count among the rows of a page that blank rows fill up.
  const bool ExcludesBlankRow;

 protected:
  bool ShouldGenerate() override;
  void Output() override;
  void BeforeBands() override;
  void AfterGenerate() override;
  bool AllowsNewPageAfter() override;

 private:
  bool EndsPageOrColumn() const;  // The group's next instance begins after a break.
  bool IsLastOnPage() const;      // No record follows the footer on its page.
  void MoveToBottom();

  const bool printAtBottom_;
};

}  // namespace ZRPrint
