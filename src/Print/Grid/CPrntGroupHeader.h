// The header of a group on pages. It keeps its records near it, and the column titles may follow
// it.
#pragma once

#include "Print/Grid/CPrntGroupSection.h"

namespace ZRPrint {

class CPrntGroupHeader : public CPrntGroupSection {
 public:
  CPrntGroupHeader(CPrntGroup& group, ZRDefine::CZRGroupHeader& definition);

  bool TitleFollows = false;
  std::int32_t GetTitleHeight() const;  // of a title that follows
  bool KeepsAllTogether() const { return keepTogether_ == zrgktsAll; }
  std::int32_t GetHeightLimit() override;

 protected:
  void Output() override;
  void AfterGenerate() override;
  bool NeedsNewPageBefore() const override;

 private:
  bool FitsWithNextRow();
  bool FitsWithRecords();  // those that it is kept together with
  bool EndsInstance(const ZRDefine::DetailRowEntry& row) const;

  const ZRGrpKpTogetherStyle keepTogether_;
};

}  // namespace ZRPrint
