// Finds the records of a sub-report or a chart by the values of their key fields, so that each
// record or group of the detail grid gets its own without a search. Nulls equal only nulls, and the
// case of letters counts.
#pragma once

#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "Reuse/Record/CRecordStore.h"

namespace ZRDefine {

class RelationIndex {
 public:
  using Fields = std::span<ZRReuse::RecordField* const>;

  // Walks the records once, in their present order. The key fields are the store's.
  RelationIndex(ZRReuse::CRecordStore& store, Fields keys);

  // Answers the records whose keys equal the values of these fields, one for each key. A value is
  // compared in the type of its key field.
  std::span<const ZRReuse::CRecordStore::Record> Find(Fields values) const;

  std::size_t CountKeys() const { return types_.size(); }

 private:
  // The records of one key are a stretch of records_.
  struct List {
    std::size_t begin = 0, size = 0;
  };

  std::string MakeKey(Fields values) const;

  std::vector<ZRFieldType> types_;
  std::unordered_map<std::string, List> lists_;
  ZRReuse::CRecordStore::Order records_;
};

}  // namespace ZRDefine
