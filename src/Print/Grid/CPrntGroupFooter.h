// The footer of a group on pages. It may stand at the bottom of the page.
#pragma once

#include "Print/Grid/CPrntGroupSection.h"

namespace ZRPrint {

class CPrntGroupFooter final : public CPrntGroupSection {
 public:
  CPrntGroupFooter(CPrntGroup& group, ZRDefine::CZRGroupFooter& definition);

  const bool ExcludesBlankRow;  // is no row among those of a page that blank rows fill

 protected:
  bool ShouldGenerate() override;
  void Output() override;
  void BeforeBands() override;
  void AfterGenerate() override;
  bool AllowsNewPageAfter() override;

 private:
  bool EndsPageOrColumn() const;  // another instance would begin elsewhere
  bool IsLastOnPage() const;      // no more of the grid follows there
  void MoveToBottom();

  const bool printAtBottom_;
};

}  // namespace ZRPrint
