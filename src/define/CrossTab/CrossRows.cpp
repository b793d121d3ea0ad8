/*
 * Collects the source's records into cells, one for each key and item, and writes a generated row
 * from them. If vertical shares are needed, AddToColumnTotals has to see the records of all rows
 * before the first row is finished. Then each row takes StartGeneratedRow, AccumulateRecord for
 * each of its records, and FinishGeneratedRow, which also clears the cells for the next row. The
 * source must stand on the right record at each of the first two calls.
 */
#include "define/CrossTab/CrossRows.h"

#include <algorithm>

namespace ZRDefine {

// Without a field or with a whole of 0 nothing is written, so the field stays null. Averages use
// this too, with a number of keys as the whole.
static void PutShare(CZRField* field, double part, double whole) {
  if (field && whole != 0) field->PutFloat(part / whole);
}

CrossRows::CrossRows(const CrossDesign& design, const CrossFields& fields, CountedRecords* counted)
    : design_(design),
      items_(design.Items),
      fields_(fields),
      counted_(counted),
      cells_(fields.Keys.size() * items_.size()),
      columnTotals_(cells_.size()),
      isInRow_(fields.Keys.size()) {}

// --- columns ---------------------------------------------------------------------------------

static bool HasVerticalPercents(const CrossItem& item) {
  return item.isNumeric && (item.ofKey.percents.vertical || item.ofSubtotal.percents.vertical ||
                            item.ofTotal.percents.vertical);
}

bool CrossRows::NeedsColumnTotals() const {
  return std::ranges::any_of(items_, HasVerticalPercents);
}

void CrossRows::AddToColumnTotals(std::size_t key) {
  for (std::size_t item = 0; item < items_.size(); ++item) {
    if (HasVerticalPercents(items_[item]))
      columnTotals_[PlaceOf(key, item)].Add(items_[item].Number());
  }
}

// The range ends before endKey: 2 and 5 add up the keys 2, 3 and 4.
double CrossRows::TotalOfColumns(std::size_t item, std::size_t firstKey, std::size_t endKey) const {
  CompensatedSum total;
  for (auto key = firstKey; key < endKey; ++key) {
    total.Add(columnTotals_[PlaceOf(key, item)].Value());
  }
  return total.Value();
}

// --- a row -----------------------------------------------------------------------------------

void CrossRows::StartGeneratedRow() {
  // The list fields are copied from the source's current record, so that must already be one of
  // this row.
  fields_.Recordset.Append();
  for (const auto& [source, generated] : fields_.ListFields) generated->PutValueOf(*source);
}

void CrossRows::AccumulateRecord(std::size_t key) {
  const auto& fields = fields_.Keys[key];
  // The flag keeps a key from being listed twice when several records fall into its cell.
  if (!isInRow_[key]) {
    isInRow_[key] = true;
    keysInRow_.push_back(key);
  }
  // The first record that has a value supplies it; a null is tried again with the next record.
  for (std::size_t i = 0; i < fields.horizontal.size(); ++i) {
    if (fields.horizontal[i]->IsNull())
      fields.horizontal[i]->PutValueOf(*design_.Roles.horizontal[i]);
  }
  for (std::size_t item = 0; item < items_.size(); ++item) {
    if (items_[item].isNumeric) {
      // A record without a value must not mark the cell, or an empty cell would show 0. Values 5
      // and null give 5, null alone gives null.
      if (!items_[item].HasValue()) continue;
      auto& cell = cells_[PlaceOf(key, item)];
      cell.sum.Add(items_[item].Number());
      cell.hasValue = true;
    } else if (items_[item].summary) {
      Gather(key, item);
    } else if (auto& value = *fields.items[item].summaries[kSum]; value.IsNull()) {
      items_[item].PutValueInto(value);
    }
  }
  if (counted_) counted_->AddCurrentRecord(key);
}

// The record belongs to its cell, and to the subtotal and the total that show the same summary.
void CrossRows::Gather(std::size_t key, std::size_t item) {
  const auto add = [&](const std::vector<ValueFields>& fields) {
    auto* const field = fields.empty() ? nullptr : fields[item].summaries[kSum];
    if (field) gathered_.Add(*items_[item].summary, *field);
  };
  add(fields_.Keys[key].items);
  add(fields_.Totals);
  // Finds the first subtotal that ends after the key. With ends 3 and 5, key 2 belongs to the
  // first and key 3 to the second. This needs the subtotals in ascending order.
  const auto subtotal =
      std::ranges::upper_bound(fields_.Subtotals, key, {}, &CrossFields::Subtotal::endKey);
  if (subtotal != fields_.Subtotals.end()) add(subtotal->items);
}

// The keys were noted in the order of the records, but Summarize searches them by bisection, so
// they are sorted before any item is finished. All values have to be in the fields before
// FillCopies and Post. Afterwards only the cells of the keys that were met are cleared, as the
// others were never touched.
void CrossRows::FinishGeneratedRow() {
  std::ranges::sort(keysInRow_);
  gathered_.PutResults();
  for (std::size_t item = 0; item < items_.size(); ++item) FinishItem(item);
  fields_.FillCopies();
  if (counted_) counted_->EndRow(fields_.Recordset.Store()->NextRecord());
  fields_.Recordset.Post();
  for (const auto key : keysInRow_) {
    isInRow_[key] = false;
    std::fill_n(cells_.begin() + PlaceOf(key, 0), items_.size(), Cell());
  }
  keysInRow_.clear();
}

// The sums of the cells are written first, because Summarize reads them back from the generated
// fields. The shares of a key use the sum in its cell instead. A row with 30 and 10 gives the
// horizontal shares 0.75 and 0.25.
void CrossRows::FinishItem(std::size_t index) {
  const CrossItem& item = items_[index];
  if (item.IsGathered()) return;
  const auto sumOf = [&](std::size_t key) { return cells_[PlaceOf(key, index)].sum.Value(); };
  for (const auto key : keysInRow_) {
    if (!cells_[PlaceOf(key, index)].hasValue) continue;
    fields_.Keys[key].items[index].summaries[kSum]->PutFloat(sumOf(key));
  }
  const std::size_t keyCount = fields_.Keys.size();
  const Summary row = Summarize(index, 0, keyCount);
  const auto putShares = [&](const ValueFields& fields, double sum, auto firstKey, auto endKey) {
    PutShare(fields.horizontalPercent, sum, row.sum.Value());
    // Adding up the column totals walks over all keys of the range, so it is done only when a
    // field wants the result.
    if (!fields.verticalPercent) return;
    PutShare(fields.verticalPercent, sum, TotalOfColumns(index, firstKey, endKey));
  };

  // A key that the row lacks has a share too, which is 0.
  if (item.ofKey.percents.horizontal || item.ofKey.percents.vertical) {
    for (std::size_t key = 0; key < keyCount; ++key) {
      putShares(fields_.Keys[key].items[index], sumOf(key), key, key + 1);
    }
  }
  for (const auto& [firstKey, endKey, items] : fields_.Subtotals) {
    const Summary summary = Summarize(index, firstKey, endKey);
    SetSummaryFields(item, items[index], summary);
    putShares(items[index], summary.sum.Value(), firstKey, endKey);
  }
  if (fields_.Totals.empty()) return;
  const ValueFields& total = fields_.Totals[index];
  SetSummaryFields(item, total, row);
  putShares(total, row.sum.Value(), std::size_t{0}, keyCount);
  // This replaces what putShares wrote, and gives 1 also where the row's sum is 0 and PutShare
  // wrote nothing.
  if (total.horizontalPercent && item.isNumeric) total.horizontalPercent->PutFloat(1);
}

// Counts the whole range in keys, but only fields that aren't null in keysWithValue. With 4 keys
// of which two have 4 and 10, keys is 4, keysWithValue 2, the sum 14, min 4 and max 10. The
// average is then 3.5 over all keys and 7 over those with a value.
CrossRows::Summary CrossRows::Summarize(std::size_t item, std::size_t firstKey,
                                        std::size_t endKey) const {
  Summary summary{.sum = {}, .keys = endKey - firstKey};
  const bool isNumeric = items_[item].isNumeric;
  for (auto key = std::ranges::lower_bound(keysInRow_, firstKey);
       key != keysInRow_.end() && *key < endKey; ++key) {
    auto& field = *fields_.Keys[*key].items[item].summaries[kSum];
    if (field.IsNull()) continue;
    const double value = isNumeric ? field.AsFloat() : 0;
    summary.sum.Add(value);
    // The first value sets both bounds; starting from 0 would give a wrong minimum for 4 and 10.
    const bool isFirst = summary.keysWithValue++ == 0;
    summary.min = isFirst ? value : std::min(summary.min, value);
    summary.max = isFirst ? value : std::max(summary.max, value);
  }
  return summary;
}

// Texts and dates can only be counted.
void CrossRows::SetSummaryFields(const CrossItem& item, const ValueFields& fields,
                                 const Summary& summary) const {
  const auto put = [&](KeySummary which, double value) {
    if (auto* const field = fields.summaries[which]) field->PutFloat(value);
  };
  const auto keys = static_cast<double>(summary.keys);
  const auto keysWithValue = static_cast<double>(summary.keysWithValue);
  put(kCount, keys);
  put(kCountA, keysWithValue);
  if (!item.isNumeric) return;
  // Without any value the minimum, the maximum and kAvgA stay null, while the sum becomes 0.
  if (keysWithValue > 0) {
    put(kMin, summary.min);
    put(kMax, summary.max);
  }
  put(kSum, summary.sum.Value());
  PutShare(fields.summaries[kAvg], summary.sum.Value(), keys);
  PutShare(fields.summaries[kAvgA], summary.sum.Value(), keysWithValue);
}

}  // namespace ZRDefine
