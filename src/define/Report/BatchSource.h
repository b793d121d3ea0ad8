// A viewer that asks its host for the report's records batch by batch. While the report has one,
// it fetches no records itself, and the data texts that it loads add to the records that it has.
#pragma once

#include <cstdint>

namespace ZRDefine {

class BatchSource {
 public:
  // Pages and exports need all records, so they call this before they begin.
  virtual void FetchRemainingBatches() = 0;
  // This is the number of records in all batches together if a web server has told it, else -1.
  std::int32_t AnnouncedTotal = -1;
  // This is set when the host's last attempt to load a data text has failed.
  bool HasFailedToLoad = false;

 protected:
  ~BatchSource() = default;
};

}  // namespace ZRDefine
