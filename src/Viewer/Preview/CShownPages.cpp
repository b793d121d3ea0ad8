/*
 * Measures the pages of a set and places their frames below one another. The constructor gathers
 * the largest size and, where setups differ, the running heights; GetPageTop turns these into
 * positions at a zoom. GetContinuousHeight and GetPageAtHeight both rest on GetPageTop, so the
 * three agree on gaps and rounding.
 */
#include "Viewer/Preview/CShownPages.h"

#include <algorithm>

namespace ZRPrint {

namespace {

// Whatever a document says, the layouts' sums of these two stay within 32 bits at every zoom.
constexpr std::int32_t kLongestSide = 1 << 25, kLowestTop = 1'600'000'000;

constexpr std::int32_t kBetweenPapers = 2 * kPageRing + kPageGap;

// Adding 50 rounds to the nearest pixel: 333 at zoom 50 gives 16700 / 100 = 167.
std::int64_t Zoomed(std::int64_t length, std::int32_t zoom) { return (length * zoom + 50) / 100; }

Size Zoomed(Size size, std::int32_t zoom) {
  return {static_cast<std::int32_t>(Zoomed(size.width, zoom)),
          static_cast<std::int32_t>(Zoomed(size.height, zoom))};
}

}  // namespace

CShownPages::CShownPages(std::shared_ptr<CPageSet> set) : set_(std::move(set)) {
  bool setupsDiffer = false;
  tops_.push_back(0);
  for (std::int32_t page = 1; page <= GetCount(); ++page) {
    const auto [width, height] = GetPageSize(page);
    maxSize_ = {std::max(maxSize_.width, width), std::max(maxSize_.height, height)};
    setupsDiffer |= GetPage(page)->Setup != GetPage(1)->Setup;
    tops_.push_back(tops_.back() + height);
  }
  // With equal setups GetPageTop can multiply one height, so the sums are not needed.
  if (!setupsDiffer) tops_.clear();
}

std::int32_t CShownPages::GetCount() const {
  return set_ ? static_cast<std::int32_t>(set_->Pages.size()) : 0;
}

CGeneratedPage* CShownPages::GetPage(std::int32_t page) const {
  return page >= 1 && page <= GetCount() ? &set_->Pages[page - 1] : nullptr;
}

PageSetupRecord CShownPages::GetSetup(std::int32_t page) const {
  if (!GetPage(page)) return {};
  PageSetupRecord setup = GetPage(page)->Setup;
  // Even pages are the mirrored ones.
  if (set_->MirrorMargins && page % 2 == 0) std::swap(setup.LeftMargin, setup.RightMargin);
  return setup;
}

Size CShownPages::GetPageSize(std::int32_t page, std::int32_t zoom) const {
  const PageSetupRecord setup = GetSetup(page);
  return Zoomed(Size{std::clamp(setup.PageWidth, 0, kLongestSide),
                     std::clamp(setup.PageHeight, 0, kLongestSide)},
                zoom);
}

Size CShownPages::GetMaxPageSize(std::int32_t zoom) const { return Zoomed(maxSize_, zoom); }

std::int32_t CShownPages::GetPageTop(std::int32_t page, std::int32_t zoom) const {
  // The clamp keeps the index within tops_, and lets the number after the last page stand for the
  // end of all pages.
  const std::int64_t before = std::clamp(page - 1, 0, GetCount());
  const std::int64_t papers =
      tops_.empty() ? Zoomed(maxSize_.height, zoom) * before : Zoomed(tops_[before], zoom);
  // For page 3 after two papers of 1000 at zoom 50, this is 2 * 500 + 2 * 16 + 8 = 1040.
  return static_cast<std::int32_t>(
      std::min<std::int64_t>(papers + kBetweenPapers * before + kPageGap, kLowestTop));
}

std::int32_t CShownPages::GetContinuousHeight(std::int32_t zoom) const {
  return GetPageTop(GetCount() + 1, zoom);
}

std::int32_t CShownPages::GetPageAtHeight(std::int64_t y, std::int32_t zoom) const {
  std::int32_t low = 1, high = GetCount();
  while (low < high) {
    // The middle is rounded up, because low = middle would otherwise repeat forever with two pages
    // left. Without pages the loop is skipped and the result is 0.
    const std::int32_t middle = high - (high - low) / 2;
    if (GetPageTop(middle, zoom) - kPageGap <= y) {
      low = middle;
    } else {
      high = middle - 1;
    }
  }
  return high;
}

}  // namespace ZRPrint
