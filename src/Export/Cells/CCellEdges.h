// The edges of the columns, or of the rows, that a file of cells gets.
//
// Both sides of every record are added first. Then edges that stand close together are merged, and
// from there on IndexOf tells which of the remaining edges a side belongs to.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace ZRExport {

class CCellEdges {
 public:
  struct Edge {
    std::int32_t At;
    std::int32_t Count;  // So many sides of records lie on the edge.
    // A firm edge draws its neighbours to it. The sides of a grid's cells are firm among the
    // columns, and the top and bottom of a section among the rows.
    bool IsFirm;
    // Of the records that must keep a place and end here, the last one begins at this edge.
    std::int32_t KeptFrom = INT32_MIN;
    // Merging may move the edge no further than this, or a text would be cut.
    std::int32_t Least = INT32_MIN, Most = INT32_MAX;

    bool CanMoveTo(std::int32_t at) const { return Least <= at && at <= Most; }
  };

  enum class Place { MayVanish, MustStay };
  // The record can do without the spare part of its length.
  void Add(std::int32_t first, std::int32_t end, bool areFirm, Place place,
           std::int32_t spare = INT32_MAX);

  // Merges edges that are no further apart than the tolerance, unless a record that must stay would
  // lose its place by it, or more than it can spare. The firm one stays, or else the one with more
  // sides. Two firm edges must also be no further apart than firmTolerance.
  void MergeClose(std::int32_t tolerance, std::int32_t firmTolerance);
  // Leaves only the firm edges, unless there are fewer than two.
  void MergeIntoFirm();

  const std::vector<Edge>& Merged() const { return merged_; }
  // Answers the index in Merged of the edge that has taken a coordinate that was added.
  std::int32_t IndexOf(std::int32_t at);
  // Answers the index of the last edge in Merged that has another one behind it and isn't behind
  // the coordinate, which may be any.
  std::int32_t LastBefore(std::int32_t at) const;

 private:
  static Edge Join(const Edge& current, const Edge& next);
  std::size_t Find(std::int32_t at);  // Answers the first edge that is not before the coordinate.
  Edge& AddSide(std::int32_t at, bool isFirm);
  // Answers the edge behind the widest gap between the coordinate and the last edge.
  std::vector<Edge>::iterator FindWidestGap(std::int32_t from, std::vector<Edge>::iterator last);

  std::vector<Edge> edges_, merged_;
  std::vector<std::int32_t> survivors_;  // For each of edges_ this is its index in merged_.
  // Sides lie on few edges, most of which were found before. Each coordinate has its place here.
  std::array<std::size_t, 256> hints_{};
};

}  // namespace ZRExport
