// The designed columns and their titles, with the part that each plays in a cross tab.
//
// Handlers run while titles are made and may change the designed grid, so this holds its own
// references to all that it lists.
#pragma once

#include <bitset>
#include <vector>

#include "define/CrossTab/CrossKey.h"
#include "define/Grid/CZRDetailGrid.h"

namespace ZRDefine {

struct DesignedColumn {
  platform::ComPtr<CZRColumn> column;
  platform::ComPtr<CZRColumnContentCell> content;
  ColumnKind kind;
  Percents percents = {};
  bool makesTotals = true;
};

struct DesignedTitle {
  platform::ComPtr<CZRColumnTitleCell> cell;
  const DesignedColumn* column = nullptr;  // A group title has none.
  std::vector<DesignedTitle> below = {};
  std::bitset<4> kinds = {};  // It has the bits of all columns under the title.

  bool Holds(ColumnKind kind) const { return kinds[static_cast<std::size_t>(kind)]; }
};

class CrossLayout {
 public:
  CrossLayout(const CZRDetailGrid& grid, const CrossTabSettings& settings);
  CrossLayout(const CrossLayout&) = delete;

  std::vector<DesignedColumn> Columns;  // They stand in the order in which they are shown.
  std::vector<DesignedTitle> Titles;    // These are the titles of the top level.

  bool Has(ColumnKind kind) const;
  const DesignedColumn* FindColumn(std::u16string_view name) const;
  // Answers the column whose copies take along a control of a group's header or footer. A control
  // that is aligned with a list column, or with no column, has none and stays as it was designed.
  const DesignedColumn* ColumnThatCarries(const CZRControl& control) const;

 private:
  void MarkColumns(const CrossTabSettings& settings);
  std::vector<DesignedTitle> ListTitles(const CZRColumnTitleCells& cells, std::size_t& next) const;
};

}  // namespace ZRDefine
