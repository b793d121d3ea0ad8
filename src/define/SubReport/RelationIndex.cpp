/*
 * Finds the records whose key fields have given values without searching the store each time. The
 * constructor turns each record's keys into a string of bytes and puts records with equal strings
 * side by side in one array. Find makes its string in the same way and returns that stretch of the
 * array, which is valid only while the index lives.
 */
#include "define/SubReport/RelationIndex.h"

#include "platform/com/object.h"

namespace ZRDefine {

namespace {

// Keys are compared byte by byte, so equal values must have equal bytes. A type with padding would
// not do.
template <class T>
void AppendValue(std::string& key, T value) {
  key.append(reinterpret_cast<const char*>(&value), sizeof value);
}

// The length in front keeps neighbours apart: without it "ab" and "c" would give the same key as
// "a" and "bc".
void AppendSized(std::string& key, std::span<const std::byte> bytes) {
  AppendValue(key, static_cast<std::uint32_t>(bytes.size()));
  key.append(reinterpret_cast<const char*>(bytes.data()), bytes.size());
}

// Adding 0 makes -0 equal to 0.
void AppendAs(std::string& key, ZRFieldType type, const ZRReuse::CBaseFieldHelper& value) {
  // The type is that of the key field, not of the value, so both sides of a relation are written
  // in the same form even if their fields differ in type.
  switch (type) {
    case zrftInteger: return AppendValue(key, value.GetInteger());
    case zrftFloat: return AppendValue(key, value.GetFloat() + 0.0);
    case zrftCurrency: return AppendValue(key, value.GetCurrency());
    case zrftBoolean: return AppendValue(key, value.GetBoolean());
    case zrftDateTime: return AppendValue(key, value.GetDateTime() + 0.0);
    case zrftString: {
      const std::u16string text = value.GetString();
      return AppendSized(key, std::as_bytes(std::span(text)));
    }
    default:
      if (value.Type() != zrftBinary) throw platform::HResultError{E_INVALIDARG};
      return AppendSized(key, value.GetRawData());
  }
}

}  // namespace

std::string RelationIndex::MakeKey(Fields values) const {
  std::string key;
  for (std::size_t i = 0; i < types_.size(); ++i) {
    // The mark tells null from 0 and from an empty string. Two nulls give the same key and so
    // match each other.
    key += values[i]->IsNull() ? '\0' : '\1';
    if (!values[i]->IsNull()) AppendAs(key, types_[i], values[i]->Helper());
  }
  return key;
}

RelationIndex::RelationIndex(ZRReuse::CRecordStore& store, Fields keys) {
  for (const auto* const key : keys) types_.push_back(key->FieldType());
  const auto& order = store.ActiveOrder();
  std::vector<List*> listOfRecord;
  listOfRecord.reserve(order.size());
  for (const auto record : order) {
    store.LoadRecord(record);
    // The keys read the record just loaded, so they must be fields of this store. The pointers to
    // the lists are used again below and must stay valid while lists_ grows.
    ++listOfRecord.emplace_back(&lists_[MakeKey(keys)])->size;
  }
  std::size_t end = 0;
  // Sizes become offsets: lists of 2 and 3 records begin at 0 and 2, and end is 5. Each size
  // returns to 0 because the last loop counts it up again as it fills the list.
  for (auto& [key, list] : lists_) {
    list.begin = end;
    end += std::exchange(list.size, 0);
  }
  records_.resize(end);
  // Going through the records in the store's active order keeps that order within each list.
  for (std::size_t i = 0; i < order.size(); ++i) {
    List& list = *listOfRecord[i];
    records_[list.begin + list.size++] = order[i];
  }
}

std::span<const ZRReuse::CRecordStore::Record> RelationIndex::Find(Fields values) const {
  try {
    const auto found = lists_.find(MakeKey(values));
    if (found == lists_.end()) return {};
    return std::span(records_).subspan(found->second.begin, found->second.size);
  } catch (const platform::HResultError&) {  // A value can't be converted to its key's type.
    // Such a value equals no key, so the answer is the same as for a key that is not found.
    return {};
  }
}

}  // namespace ZRDefine
