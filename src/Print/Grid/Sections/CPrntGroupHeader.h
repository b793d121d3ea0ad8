// The header of a group on pages. It keeps its records near it, and the column titles may follow
// it.
#pragma once

#include "Print/Grid/Sections/CPrntGroupSection.h"

namespace ZRPrint {

class CPrntGroupHeader : public CPrntGroupSection {
 public:
  CPrntGroupHeader(CPrntGroup& group, ZRDefine::CZRGroupHeader& definition);

  bool TitleFollows = false;            // CTitlePlacer sets it.
  std::int32_t GetTitleHeight() const;  // It is 0 unless the title follows.
  bool KeepsAllTogether() const { return keepTogether_ == zrgktsAll; }
  std::int32_t GetHeightLimit() override;

 protected:
  void Prepare() override;
  void Count() override;
  void AfterGenerate() override;
  bool NeedsNewPageBefore() const override;

 private:
  bool FitsWithNextRow();
  struct KeptRows {
    std::int32_t belowHeaders;  // This row is the first one that is no header.
    std::int32_t last;          // Settings keep the rows up to this one.
    bool haveTitle = false;
  };
  KeptRows FindKeptRows() const;
  // Answers whether the page holds the header, those directly below it, and what one of them is
  // kept together with.
  bool FitsWithRecords();
  // Answers the last row that the header is kept together with, when it stands in the given one.
  std::int32_t GetLastKeptRow(std::int32_t ownRow) const;
  bool EndsInstance(const ZRDefine::DetailRowEntry& row) const;

  const ZRGrpKpTogetherStyle keepTogether_;
};

}  // namespace ZRPrint
