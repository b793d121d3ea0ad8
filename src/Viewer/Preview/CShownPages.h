// The pages that a preview shows, with the measures that its layouts need.
//
// The preview shares the set with the engine, so nothing that a host does to the engine can free
// pages under a paint or an open editor. Only the constructor walks all pages. Pages count from 1.
#pragma once

#include <memory>
#include <vector>

#include "Print/Drawing.h"
#include "Print/Pages/CPageSet.h"

namespace ZRPrint {

// In every layout a page's frame is its paper with a ring for border, shadow and highlight.
inline constexpr std::int32_t kPageRing = 4;
// This gap lies between two frames, and between a frame and the edge of the view.
inline constexpr std::int32_t kPageGap = 8;
// A view must be so much larger than a paper to show all of it.
inline constexpr std::int32_t kAroundPaper = 2 * (kPageRing + kPageGap);

class CShownPages {
 public:
  explicit CShownPages(std::shared_ptr<CPageSet> set = nullptr);

  // The set is null while nothing is shown.
  const std::shared_ptr<CPageSet>& GetSet() const { return set_; }
  std::int32_t GetCount() const;
  // Gives null for a number that no page has.
  CGeneratedPage* GetPage(std::int32_t page) const;
  // Mirrored margins stand as they do on that page. Beyond the count all lengths are 0.
  PageSetupRecord GetSetup(std::int32_t page) const;

  Size GetPageSize(std::int32_t page, std::int32_t zoom = 100) const;
  // Gives the largest width and the largest height, which may be those of different pages.
  Size GetMaxPageSize(std::int32_t zoom = 100) const;

  // These describe the frames of all pages below one another.
  std::int32_t GetPageTop(std::int32_t page, std::int32_t zoom) const;
  std::int32_t GetContinuousHeight(std::int32_t zoom) const;
  // Gives the last page whose frame, or the gap above it, begins at or above y.
  std::int32_t GetPageAtHeight(std::int64_t y, std::int32_t zoom) const;

 private:
  std::shared_ptr<CPageSet> set_;
  Size maxSize_;
  // This holds the sum of the heights before each page, and then the sum of all. It is empty where
  // all pages have the same setup.
  std::vector<std::int64_t> tops_;
};

}  // namespace ZRPrint
