// Copies the designed titles for one key after the other, each with its column.
//
// The copies are fixed texts: what the designed titles show for the source's current record. Keys
// whose upper titles read the same share these titles.
#pragma once

#include <map>

#include "define/Control/CZRControls.h"
#include "define/CrossTab/CrossColumns.h"

namespace ZRDefine {

class CrossTitles {
 public:
  CrossTitles(const CrossDesign& design, CrossColumns& columns, CZRDetailGrid& generated);

  void Copy(const CrossKey& key);
  // Tells whether the current record's key begins a new title at the level where subtotals are
  // made.
  bool IsSubtotalBreak();

 private:
  // A level is a group title over cross columns that shows one text, by which keys are told apart.
  struct Level {
    const DesignedTitle* title;
    ControlList controls;                     // They show the text.
    std::optional<std::u16string> text = {};  // Its latest copy shows this.
  };
  using Chain = std::vector<Level>;  // It leads down from a top title through the first sub-titles.

  void CopyTitleCell(const DesignedTitle& title, CZRColumnTitleCells& target, const CrossKey& key,
                     bool mayMerge);
  CZRColumnTitleCell* FindShared(const DesignedTitle& title, const CrossKey& key);
  Level* LevelOf(const DesignedTitle& title);
  void CopyTitleContent(CZRColumnTitleCell& designed, CZRColumnTitleCell& copy,
                        const CrossKey& key) const;
  void FixContent(CZRControl& designed, CZRControl& control, const CrossKey& key) const;

  const CrossDesign& design_;
  CrossColumns& columns_;
  CZRDetailGrid& grid_;
  std::vector<Chain> chains_;      // There is one for each top title over cross columns.
  std::size_t subtotalDepth_ = 0;  // So many titles stand over both keys and subtotals.
  std::map<const DesignedTitle*, platform::ComPtr<CZRColumnTitleCell>> latestCopies_;
};

}  // namespace ZRDefine
