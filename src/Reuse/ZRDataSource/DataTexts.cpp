/*
 * Raises the errors for damaged data texts and collects table names, record counts and field names
 * in a first reading. BeginTable must come before records and fields, which go to the table it
 * selects.
 */
#include "Reuse/ZRDataSource/DataTexts.h"

#include <algorithm>

#include "Reuse/Messages/CZRException.h"
#include "user_texts.h"

namespace ZRReuse {

void ThrowDataFormatError(std::u16string_view reason) {
  throw CZRException(TextId::FailureWithReason, {GetLangString(TextId::WrongDataFormat), reason});
}

void ThrowDataFormatErrorAt(std::u16string_view place) {
  ThrowDataFormatError(GetLangString(TextId::DataAtFailure, {place.substr(0, 128)}));
}

void TableCollector::BeginTable(std::u16string_view name) {
  // A name seen before continues its earlier table.
  table_ = &tables.try_emplace(std::u16string(name)).first->second;
}

void TableCollector::SetFieldValue(std::u16string_view name, std::u16string_view) {
  constexpr std::size_t kTypicalRecords = 50;
  // Only the first 50 records contribute names, which bounds the work on long tables.
  if (table_->recordCount > kTypicalRecords) return;
  auto& names = table_->fieldNames;
  const platform::NameLess less;
  const auto place = std::lower_bound(names.begin(), names.end(), name, less);
  if (place == names.end() || less(name, *place)) names.emplace(place, name);
}

}  // namespace ZRReuse
