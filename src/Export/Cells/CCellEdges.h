// The edges of the columns, or of the rows, that a file of cells gets.
//
// Every side of every record is added first. Then edges that stand close together are merged, and
// from there on IndexOf tells which of the remaining edges a side belongs to.
#pragma once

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
  };

  void Add(std::int32_t at, bool isFirm);

  // Merges edges that are no further apart than the tolerance. The firm one stays, or else the one
  // with more sides. Two firm edges must also be no further apart than firmTolerance.
  void MergeClose(std::int32_t tolerance, std::int32_t firmTolerance);
  // Leaves only the firm edges, unless there are fewer than two.
  void MergeIntoFirm();

  const std::vector<Edge>& Merged() const { return merged_; }
  // Answers the index in Merged of the edge that has taken a coordinate that was added.
  std::int32_t IndexOf(std::int32_t at);

 private:
  std::size_t Find(std::int32_t at);  // Answers the first edge that is not before the coordinate.

  std::vector<Edge> edges_, merged_;
  std::vector<std::int32_t> survivors_;  // For each of edges_ this is its index in merged_.
  std::size_t last_ = 0;                 // The next search begins where the last one ended.
};

}  // namespace ZRExport
