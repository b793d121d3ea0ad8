// One use of a recordset's records, for whoever fills it. The records go with the use, also when
// somebody has put a filter on them.
#pragma once

#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

class RecordsUse {
 public:
  explicit RecordsUse(CZRRecordset& recordset) : recordset_(&recordset) {
    recordset.PrepareData();
    recordset.Empty();
  }
  RecordsUse(const RecordsUse&) = delete;
  RecordsUse& operator=(const RecordsUse&) = delete;
  ~RecordsUse() {
    recordset_->Empty();
    recordset_->ReleaseData();
  }

 private:
  const platform::ComPtr<CZRRecordset> recordset_;
};

}  // namespace ZRDefine
