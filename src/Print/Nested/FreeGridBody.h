// The rows of a free grid on the pages of a nested run: the title rows at the top of each page, and
// below them the blocks of the other rows.
#pragma once

#include <memory>
#include <vector>

#include "Print/Nested/CPrntFreeGridBlockRow.h"

namespace ZRPrint {

// This is the grid as it was when its run began, whatever handlers do to it meanwhile.
struct FreeGridShape {
  // These are the left edges of all columns, and then the right edge of the last one.
  std::vector<std::int32_t> Edges;
  std::vector<std::int32_t> DesignEdges;  // They are the edges before columns were stretched.
  std::vector<std::int32_t> RowHeights;   // They are the heights before any row grows.
  std::vector<ZRDefine::JoinedCell> Cells;
};

class FreeGridBody final : public PageBody {
 public:
  // Throws a message when a cell joins a title row that repeats with a row below the title.
  FreeGridBody(CPageRun& run, ZRDefine::CZRFreeGrid& grid, const FreeGridShape& shape);

  CPageRun& Run;
  ZRDefine::CZRFreeGrid& Grid;
  const FreeGridShape& Shape;

  std::int32_t GetTitleHeight() const;  // Only title rows that repeat count.

  void GeneratePass() override;
  void StartPage() override;
  void EndPage() override;

 private:
  bool HasRoomToBegin();

  std::vector<std::unique_ptr<CPrntFreeGridBlockRow>> titles_, blocks_;
  const CPrntFreeGridBlockRow* current_ = nullptr;  // It is the block that is being placed.
  bool hasBegun_ = false;                           // New pages get the title rows from now on.
};

}  // namespace ZRPrint
