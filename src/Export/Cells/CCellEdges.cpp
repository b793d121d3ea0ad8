/*
 * Keeps the coordinates where records begin and end as a sorted list without duplicates, then
 * folds runs of neighbours into a second, shorter list. A table leads from each collected edge to
 * the one that took its place. It goes by position, so nothing may be added after merging, and a
 * second merge would append to the first.
 */
#include "Export/Cells/CCellEdges.h"

#include <algorithm>
#include <numeric>

namespace ZRExport {

std::size_t CCellEdges::Find(std::int32_t at) {
  // An insertion may shift an edge away from its hint, so the hint counts only while the
  // coordinate still matches. Otherwise a binary search renews it.
  std::size_t& hint = hints_[static_cast<std::uint32_t>(at) % hints_.size()];
  if (hint < edges_.size() && edges_[hint].At == at) return hint;
  return hint = std::ranges::lower_bound(edges_, at, {}, &Edge::At) - edges_.begin();
}

CCellEdges::Edge& CCellEdges::AddSide(std::int32_t at, bool isFirm) {
  auto edge = edges_.begin() + Find(at);
  if (edge == edges_.end() || edge->At != at) edge = edges_.insert(edge, {at, 0, false});
  ++edge->Count;
  edge->IsFirm |= isFirm;
  return *edge;
}

void CCellEdges::Add(std::int32_t first, std::int32_t end, bool areFirm, Place place,
                     std::int32_t spare) {
  const bool hasLimits = spare < end - first;
  Edge& top = AddSide(first, areFirm);
  // This must come before the other side is added, as that insertion may move the list in memory.
  // A record from 100 to 120 with 5 to spare lets its top go down to 105 and its bottom up to 115.
  if (hasLimits) top.Most = std::min(top.Most, first + spare);
  Edge& bottom = AddSide(end, areFirm);
  if (hasLimits) bottom.Least = std::max(bottom.Least, end - spare);
  if (place == Place::MustStay) bottom.KeptFrom = std::max(bottom.KeptFrom, first);
}

std::int32_t CCellEdges::IndexOf(std::int32_t at) { return survivors_[Find(at)]; }

std::int32_t CCellEdges::LastBefore(std::int32_t at) const {
  const auto behind = std::ranges::upper_bound(merged_, at, {}, &Edge::At);
  return std::clamp<std::int32_t>(behind - merged_.begin() - 1, 0, std::ssize(merged_) - 2);
}

CCellEdges::Edge CCellEdges::Join(const Edge& current, const Edge& next) {
  const bool stays = current.IsFirm || (!next.IsFirm && current.Count >= next.Count);
  Edge joined{.At = stays ? current.At : next.At,
              .Count = current.Count + next.Count,
              .IsFirm = current.IsFirm || next.IsFirm,
              .Least = std::max(current.Least, next.Least),
              .Most = std::min(current.Most, next.Most)};
  // Of two edges that aren't firm, the other one may stay for the sake of a text.
  if (!joined.IsFirm && !joined.CanMoveTo(joined.At)) joined.At = stays ? next.At : current.At;
  return joined;
}

void CCellEdges::MergeClose(std::int32_t tolerance, std::int32_t firmTolerance) {
  const auto isClose = [&](const Edge& current, const Edge& next) {
    const std::int32_t distance = next.At - current.At;
    return distance <= tolerance && (distance <= firmTolerance || !current.IsFirm || !next.IsFirm);
  };
  // Boxes that touch often overlap by a pixel. If the lower one's edge moved up alone, it would cover
  // the text above it.
  const auto coversText = [&](auto edge, std::int32_t at) {
    constexpr std::int32_t kOverlap = 2;
    const std::int32_t last = edge->At + kOverlap;
    while (++edge != edges_.end() && edge->At <= last) {
      if (at < edge->Least) return true;
    }
    return false;
  };
  for (auto first = edges_.begin(), end = first; first != edges_.end(); first = end) {
    Edge merged = *first;
    for (end = first + 1; end != edges_.end() && isClose(merged, *end); ++end) {
      const Edge joined = Join(merged, *end);
      if (!joined.CanMoveTo(joined.At) || coversText(end, joined.At)) break;
      // A record that must stay would lie wholly within the run and shrink to nothing, so the run
      // is split at the widest gap inside that record.
      if (end->KeptFrom >= first->At) {
        end = FindWidestGap(end->KeptFrom, end);
        // The joined edge may already include some from behind the split, so the shorter run is
        // joined anew.
        merged = std::accumulate(first + 1, end, *first, Join);
        break;
      }
      merged = joined;
    }
    survivors_.insert(survivors_.end(), end - first, static_cast<std::int32_t>(merged_.size()));
    merged_.push_back(merged);
  }
}

std::vector<CCellEdges::Edge>::iterator CCellEdges::FindWidestGap(
    std::int32_t from, std::vector<Edge>::iterator last) {
  auto widest = last;
  for (auto edge = last; edge[-1].At >= from; --edge) {
    // With edges at 10, 12, 17 and 19 and a record that begins at 10, the answer is 17. Of equal
    // gaps the last one wins.
    if (edge->At - edge[-1].At > widest->At - widest[-1].At) widest = edge;
    if (edge - 1 == edges_.begin()) break;
  }
  return widest;
}

void CCellEdges::MergeIntoFirm() {
  if (std::ranges::count_if(edges_, &Edge::IsFirm) < 2) return MergeClose(0, 0);
  std::ranges::copy_if(edges_, std::back_inserter(merged_), &Edge::IsFirm);
  std::size_t nearest = 0;
  for (const Edge& edge : edges_) {
    // The edges ascend, so the search never goes back. Between firm edges at 0 and 100, 50 falls
    // to the first and 51 to the second.
    while (nearest + 1 < merged_.size() &&
           merged_[nearest + 1].At - edge.At < edge.At - merged_[nearest].At) {
      ++nearest;
    }
    survivors_.push_back(static_cast<std::int32_t>(nearest));
  }
}

}  // namespace ZRExport
