// Templates tie cells and titles to their columns by name. While this object lives, every column
// has a name that no other has. The first of several namesakes keeps its name, for it is the one
// that the name means.
#pragma once

#include <utility>
#include <vector>

#include "define/Column/CZRColumn.h"

namespace ZRDefine {

class DistinctColumnNames {
 public:
  explicit DistinctColumnNames(const CZRColumns& columns);
  ~DistinctColumnNames();
  DistinctColumnNames(const DistinctColumnNames&) = delete;
  DistinctColumnNames& operator=(const DistinctColumnNames&) = delete;

 private:
  std::vector<std::pair<platform::ComPtr<CZRColumn>, platform::Text>> formerNames_;
};

}  // namespace ZRDefine
