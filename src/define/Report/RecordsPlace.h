// Remembers on which records a report stands, those of its grid, of the groups, and of the reports
// around it. At the end of the scope they stand there again, so that whoever walks them in between
// leaves no trace. A record that was begun in between and is still open is cancelled.
#pragma once

#include <vector>

#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

class RecordsPlace {
 public:
  explicit RecordsPlace(const CZRReport& report);
  RecordsPlace(const RecordsPlace&) = delete;
  RecordsPlace& operator=(const RecordsPlace&) = delete;
  ~RecordsPlace();

  // The records stay where they are at the end of the scope. Open records are cancelled all the
  // same.
  void Forget() { returns_ = false; }

 private:
  struct Place {
    platform::ComPtr<CZRRecordset> records;
    const ZRReuse::CRecordStore* store;
    std::uint64_t moves;
    std::int32_t cursor, open;
  };
  void Add(CZRRecordset* records);
  void Restore(const Place& place) const;

  std::vector<Place> places_;
  bool returns_ = true;
};

}  // namespace ZRDefine
