// Generates the ordinary cross tab, with a key for each value or period and a row for each value of
// the vertical fields.
#pragma once

#include "define/CrossTab/CrossGrid.h"
#include "define/CrossTab/CrossSource.h"

namespace ZRDefine {

class CrossTable {
 public:
  // The current period is kept up to date for handlers that ask for it.
  CrossTable(const CrossDesign& design, const AddedItems& added, CrossPeriod& currentPeriod);

  // Builds the columns, installs the grid and fills its rows.
  void Generate(CrossGrid& grid);

 private:
  // The titles of a key show its first record, and those of a subtotal behind it show its last.
  struct Key {
    std::optional<PlacedRecord> first, last;
    std::optional<CrossPeriod> period;
  };

  void FindValueKeys(std::uint32_t rankCount);
  void FindPeriodKeys(std::uint32_t rankCount);
  std::uint32_t KeyOfDate(CZRField& date) const;
  void FindRecordsOfKeys();
  std::uint32_t FindRows(std::uint32_t rankCount);

  void BuildColumns(CrossGrid& grid);
  // Makes the source's fields show the record and the key's period. Answers the period's caption.
  std::u16string Show(const Key& key, const std::optional<PlacedRecord>& record);
  void FillGeneratedRows(const CrossGrid& grid);

  const CrossDesign& design_;
  const CrossTabSettings& settings_;
  const AddedItems added_;
  CrossPeriod& currentPeriod_;
  CrossSource source_;
  std::vector<Key> keys_;
};

}  // namespace ZRDefine
