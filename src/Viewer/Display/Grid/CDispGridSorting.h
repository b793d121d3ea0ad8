// The columns by which the user has sorted the grid. Only a column that shows just one field sorts.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace ZRDisplay {

class CDispColumn;
class CDispDetailGrid;

class CDispGridSorting {
 public:
  // At first the sort columns are those of the fields by which the report has sorted its records.
  explicit CDispGridSorting(CDispDetailGrid& grid);

  // A column by which the grid is sorted already changes its direction. An added column becomes a
  // further key; any other becomes the only one.
  void SortByColumn(const CDispColumn& column, bool isAdded);
  // The text is such as "City;Amount DESC", with the names of columns.
  void SetSortColumns(std::u16string_view text);
  // Takes the columns by which the records are sorted already, as GetSortColumns gives them.
  void KeepSortColumns(std::u16string_view text) { columns_ = ParseColumns(text, true); }
  // Puts records that have been added at the end among the others. Without sort columns the
  // report's own order holds.
  void SortNewRecords();
  std::u16string GetSortColumns() const;
  // Gives no answer for a column by which the grid is not sorted.
  std::optional<bool> IsAscending(const CDispColumn& column) const;

 private:
  struct SortColumn {
    const CDispColumn* column;
    bool isAscending;
  };
  using SortColumns = std::vector<SortColumn>;

  template <class Name>
  static std::u16string TextOf(const SortColumns& columns, Name nameOf);
  SortColumns ParseColumns(std::u16string_view text, bool isAscending) const;
  void Resort(SortColumns columns);
  bool SortRecords(const SortColumns& columns);

  CDispDetailGrid& grid_;
  SortColumns columns_;
};

}  // namespace ZRDisplay
