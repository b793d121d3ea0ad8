// Knows on which pages each instance of a group stands, for the variables that count its pages.
//
// The counting pass finds them. They are kept in the records of the group's instances.
#pragma once

#include <vector>

#include "Print/PrintEngine/CPageRun.h"

namespace ZRPrint {

class CGroupPages {
 public:
  // The records of the instances must have the two fields for page numbers.
  CGroupPages(CPageRun& run, ZRDefine::CZRRecordset& instances);

  void BeginPass();
  void Open(std::int32_t instance);
  void CountPage();  // Notes that the present page shows something of the open instance.
  void Close();

 private:
  struct Pages {
    std::int32_t first = 0, last = 0;  // They count within a pass, from 1, and are 0 until known.
  };
  void Store(std::int32_t instance);

  CPageRun& run_;
  const platform::ComPtr<ZRDefine::CZRRecordset> instances_;
  std::vector<Pages> pages_;
  std::int32_t open_ = -1;     // It is -1 between instances, and in the drawing passes.
  std::int32_t lastPage_ = 0;  // The open instance has reached this page so far.
};

}  // namespace ZRPrint
