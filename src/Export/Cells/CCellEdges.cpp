#include "Export/Cells/CCellEdges.h"

#include <algorithm>

namespace ZRExport {

// Records come nearly in order, so the place is seldom more than a few edges from the last one.
std::size_t CCellEdges::Find(std::int32_t at) {
  constexpr int kSteps = 6;
  for (int step = 0; step < kSteps; ++step) {
    if (last_ < edges_.size() && edges_[last_].At < at) {
      ++last_;
    } else if (last_ > 0 && edges_[last_ - 1].At >= at) {
      --last_;
    } else {
      return last_;
    }
  }
  return last_ = std::ranges::lower_bound(edges_, at, {}, &Edge::At) - edges_.begin();
}

void CCellEdges::Add(std::int32_t at, bool isFirm) {
  auto edge = edges_.begin() + Find(at);
  if (edge == edges_.end() || edge->At != at) edge = edges_.insert(edge, {at, 0, false});
  ++edge->Count;
  edge->IsFirm |= isFirm;
}

std::int32_t CCellEdges::IndexOf(std::int32_t at) { return survivors_[Find(at)]; }

void CCellEdges::MergeClose(std::int32_t tolerance, std::int32_t firmTolerance) {
  const auto isClose = [&](const Edge& current, const Edge& next) {
    const std::int32_t distance = next.At - current.At;
    return distance <= tolerance && (distance <= firmTolerance || !current.IsFirm || !next.IsFirm);
  };
  for (const Edge& next : edges_) {
    if (merged_.empty() || !isClose(merged_.back(), next)) {
      merged_.push_back(next);
    } else {
      Edge& current = merged_.back();
      const bool stays = current.IsFirm || (!next.IsFirm && current.Count >= next.Count);
      current = {stays ? current.At : next.At, current.Count + next.Count,
                 current.IsFirm || next.IsFirm};
    }
    survivors_.push_back(static_cast<std::int32_t>(merged_.size()) - 1);
  }
}

void CCellEdges::MergeIntoFirm() {
  if (std::ranges::count_if(edges_, &Edge::IsFirm) < 2) return MergeClose(0, 0);
  std::ranges::copy_if(edges_, std::back_inserter(merged_), &Edge::IsFirm);
  std::size_t nearest = 0;
  for (const Edge& edge : edges_) {
    while (nearest + 1 < merged_.size() &&
           merged_[nearest + 1].At - edge.At < edge.At - merged_[nearest].At) {
      ++nearest;
    }
    survivors_.push_back(static_cast<std::int32_t>(nearest));
  }
}

}  // namespace ZRExport
