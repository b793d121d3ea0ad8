// The ways of dividing the grid's rows into pages. There is always at least one page; pages count
// from 0.
#pragma once

#include "Viewer/Display/Grid/CDispRows.h"

namespace ZRDisplay {

struct StatusPageCount {
  std::int32_t Count = 1;
  // This is set while batches may still bring further pages.
  bool MayGrow = false;
};

class CBasePageHelper {
 public:
  explicit CBasePageHelper(CDispRows& rows) : rows_(rows) {}
  virtual ~CBasePageHelper() = default;

  virtual std::int32_t GetPageCount() const = 0;
  virtual RowSpan GetRows(std::int32_t page) const = 0;
  virtual std::int32_t GetPageOfRow(std::int32_t row) const = 0;
  // Gives the count to show the user while batches remain. The total is below 0 when nobody knows
  // it.
  virtual StatusPageCount EstimatePageCount(std::int32_t totalRecords) const = 0;

  // Divides the rows for a view that has this height for them, and answers whether the pages are
  // new.
  virtual bool Paginate(std::int32_t /*height*/) { return false; }
  // Call this when the rows have changed.
  virtual void ResetPages() {}

 protected:
  CDispRows& rows_;
};

std::unique_ptr<CBasePageHelper> CreatePageHelper(CDispRows& rows, std::int32_t rowsPerPage);

}  // namespace ZRDisplay
