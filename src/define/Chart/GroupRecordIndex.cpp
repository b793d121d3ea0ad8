/*
 * Groups record numbers by a text made of their key fields, then selects a group's records by
 * looking up the text of the wanted values. Calls go in pairs: Filter, a walk over the records,
 * EndFilter. The stamp that EndFilter takes lets the next Filter tell whether the index still
 * holds.
 */
#include "define/Chart/GroupRecordIndex.h"

#include "platform/text/locale.h"

namespace ZRDefine {
namespace {

// Values that are equal as the type have equal texts. Unequal ones may have so too.
std::u16string TextAs(ZRFieldType type, ZRReuse::RecordField& field) {
  if (field.IsNull()) return {};
  try {
    const ZRReuse::CBaseFieldHelper& value = field.Helper();
    switch (type) {
      case zrftString: return value.GetString();
      case zrftInteger: return platform::TextOfDouble(value.GetInteger());
      case zrftFloat: return platform::TextOfDouble(value.GetFloat());
      case zrftCurrency: return platform::TextOfCurrency(value.GetCurrency());
      case zrftDateTime: return platform::TextOfDouble(value.GetDateTime());
      default: return {};
    }
  } catch (const platform::HResultError&) {  // the value has no form of that type
    return {};
  }
}

std::u16string KeyText(const GroupRecordIndex::Fields& keys,
                       const GroupRecordIndex::Fields& values) {
  std::u16string text;
  for (std::size_t i = 0; i < keys.size(); ++i)
    text += TextAs(keys[i]->FieldType(), *values[i]) + u'\0';
  return text;
}

}  // namespace

void GroupRecordIndex::Build(CZRRecordset& records, const Fields& keys) {
  keys_ = keys;
  positions_.clear();
  for (records.First(); !records.Eof(); records.Next()) {
    positions_[KeyText(keys, keys)].push_back(records.RecordNo());
  }
}

void GroupRecordIndex::Filter(CZRRecordset& records, const Fields& keys, const Fields& values) {
  records.FilterReset();
  // Compared after the reset, the state in which EndFilter took its stamp.
  if (keys != keys_ || stamp_ != RecordsStamp(records)) Build(records, keys);
  records.FilterBegin();
  for (const std::int32_t position : positions_[KeyText(keys, values)]) {
    records.MoveTo(position);
    // The text only narrows the choice: a null and an empty string share one, so the fields
    // themselves decide.
    if (ZRReuse::FieldListsEqual(keys, values)) records.FilterSelect();
  }
  records.FilterEnd();
}

void GroupRecordIndex::EndFilter(CZRRecordset& records) {
  records.FilterReset();
  stamp_ = RecordsStamp(records);
}

}  // namespace ZRDefine
