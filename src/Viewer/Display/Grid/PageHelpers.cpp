/*
 * Maps rows to pages and back in one of three ways, which CreatePageHelper picks by the sign of
 * rowsPerPage. The fixed and the single way work from the present row count at each call. The way
 * that fits pages to the view keeps its page ends, so after a change of the rows it needs
 * ResetPages, and then Paginate to divide them again.
 */
#include "Viewer/Display/Grid/PageHelpers.h"

namespace ZRDisplay {

namespace {

std::int32_t PagesFor(std::int32_t rows, std::int32_t rowsPerPage) {
  // With 10 rows per page, 0 and 10 rows make 1 page, and 11 make 2.
  return std::max(rows - 1, 0) / rowsPerPage + 1;
}

class CSinglePageHelper final : public CBasePageHelper {
 public:
  using CBasePageHelper::CBasePageHelper;

  std::int32_t GetPageCount() const override { return 1; }
  RowSpan GetRows(std::int32_t) const override { return {0, rows_.Count()}; }
  std::int32_t GetPageOfRow(std::int32_t) const override { return 0; }
  StatusPageCount EstimatePageCount(std::int32_t) const override { return {}; }
};

class CFixRowsPageHelper final : public CBasePageHelper {
 public:
  CFixRowsPageHelper(CDispRows& rows, std::int32_t rowsPerPage)
      : CBasePageHelper(rows), rowsPerPage_(rowsPerPage) {}

  std::int32_t GetPageCount() const override { return PagesFor(rows_.Count(), rowsPerPage_); }
  RowSpan GetRows(std::int32_t page) const override {
    const std::int32_t first = page * rowsPerPage_;
    // The last page takes what is left: of 25 rows at 10 per page, page 2 has rows 20 to 24.
    return {first, first + std::min(rowsPerPage_, rows_.Count() - first)};
  }
  std::int32_t GetPageOfRow(std::int32_t row) const override { return row / rowsPerPage_; }

  // Groups add rows of their own, so the records don't tell the number of pages then.
  StatusPageCount EstimatePageCount(std::int32_t totalRecords) const override {
    if (totalRecords < 0 || !rows_.Groups.empty()) return {GetPageCount(), true};
    return {PagesFor(totalRecords, rowsPerPage_), false};
  }

 private:
  const std::int32_t rowsPerPage_;
};

class CAutoRowsPageHelper final : public CBasePageHelper {
 public:
  explicit CAutoRowsPageHelper(CDispRows& rows) : CBasePageHelper(rows) { ResetPages(); }

  std::int32_t GetPageCount() const override { return static_cast<std::int32_t>(ends_.size()); }
  RowSpan GetRows(std::int32_t page) const override {
    return {page > 0 ? ends_[page - 1] : 0, ends_[page]};
  }
  std::int32_t GetPageOfRow(std::int32_t row) const override {
    // With ends 4 and 9, row 3 is on page 0 and row 4 on page 1. A row past the last end counts to
    // the last page.
    const auto page = std::ranges::upper_bound(ends_, row) - ends_.begin();
    return std::min(static_cast<std::int32_t>(page), GetPageCount() - 1);
  }
  StatusPageCount EstimatePageCount(std::int32_t totalRecords) const override {
    // The first page's size stands for that of all pages. It is 0 when there are no rows, and must
    // not be a divisor then.
    const bool isKnown = totalRecords >= 0 && ends_.front() > 0;
    return {isKnown ? PagesFor(totalRecords, ends_.front()) : GetPageCount(), true};
  }

  // A row that is higher than the view has a page of its own.
  bool Paginate(std::int32_t height) override {
    if (height_ == height) return false;
    const RowSpan all{0, rows_.Count()};
    std::vector<std::int32_t> ends;
    std::int32_t end = 0;
    do {
      // Taking at least one row moves the end forward, without which the loop would not finish.
      end = std::min(end + std::max(rows_.CountFitting(all, end, 1, height), 1), all.End);
      ends.push_back(end);
    } while (end < all.End);
    ends_ = std::move(ends);
    height_ = height;
    return true;
  }
  void ResetPages() override {
    ends_ = {rows_.Count()};
    // Without a height, the next Paginate divides the rows even if the view hasn't changed.
    height_.reset();
  }

 private:
  // Each page ends before the row that stands here for it.
  std::vector<std::int32_t> ends_;
  // The pages were made for this height.
  std::optional<std::int32_t> height_;
};

}  // namespace

std::unique_ptr<CBasePageHelper> CreatePageHelper(CDispRows& rows, std::int32_t rowsPerPage) {
  if (rowsPerPage > 0) return std::make_unique<CFixRowsPageHelper>(rows, rowsPerPage);
  if (rowsPerPage < 0) return std::make_unique<CAutoRowsPageHelper>(rows);
  return std::make_unique<CSinglePageHelper>(rows);
}

}  // namespace ZRDisplay
