// On which pages each instance of a group stands, for the variables that count the group's pages.
//
// The counting pass finds them. They are kept in the records of the group's instances.
#pragma once

#include <vector>

#include "Print/PrintEngine/CPageRun.h"

namespace ZRPrint {

class CGroupPages {
 public:
  // The records have the fields for it.
  CGroupPages(CPageRun& run, ZRDefine::CZRRecordset& instances);

  void BeginPass();
  void Open(std::int32_t instance);
  void CountPage();  // the present one shows something of the open instance
  void Close();

 private:
  struct Pages {
    std::int32_t first = 0, last = 0;  // of a pass, from 1; 0 is not known yet
  };
  void Store(std::int32_t instance);

  CPageRun& run_;
  const platform::ComPtr<ZRDefine::CZRRecordset> instances_;
  std::vector<Pages> pages_;
  std::int32_t open_ = -1;
  std::int32_t lastPage_ = 0;  // of the open one so far
};

}  // namespace ZRPrint
