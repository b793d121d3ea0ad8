/*
 * Fills a recordset from a data text, by column name or by position; PrepareTable must run first,
 * because it empties the records and builds the lookup of names.
 */
#include "define/Recordset/CzrTextDataLoadAdaptor.h"

namespace ZRDefine {

void CzrTextDataLoadAdaptor::PrepareTable() {
  if (!recordset_.Store()) recordset_.PrepareData(true);
  recordset_.Empty();
  columns_.clear();
  for (const auto& field : *recordset_.Fields) columns_.emplace(field->DBFieldName(), field.get());
}

void CzrTextDataLoadAdaptor::SetFieldValue(std::u16string_view name, std::u16string_view value) {
  if (const auto column = columns_.find(name); column != columns_.end())
    column->second->SetAsString(value);
}

void CzrTextDataLoadAdaptor::SetFieldValueAt(std::size_t position, std::u16string_view value) {
  // Positions in the text count from 0, those of the fields from 1.
  if (CZRField* const field = recordset_.Fields->ItemAt(static_cast<std::int32_t>(position + 1))) {
    field->SetAsString(value);
  }
}

}  // namespace ZRDefine
