// A free grid on pages. Handlers may change its rows and cells for each occurrence, so each nested
// run builds them anew (FreeGridBody.h).
#pragma once

#include "Print/Nested/CPrntCompositControl.h"
#include "define/FreeGrid/FreeGridLayout.h"

namespace ZRPrint {

struct FreeGridShape;

class CPrntFreeGrid final : public CPrntCompositControl {
 public:
  CPrntFreeGrid(CPrntCellRoot& cell, ZRDefine::CZRFreeGrid& grid);

 protected:
  Content GenerateNested() override;
  std::int32_t GetGrowthOverPages() override;
  std::int32_t GetFrameBottom(const Piece& piece, bool isLast) const override;

 private:
  std::int32_t GetOuterWidth(const std::vector<std::int32_t>& columnEdges) const;
  std::vector<std::int32_t> GetRowHeights(ZRDefine::Rows rows) const;
  std::int32_t GetDesignHeight() const;  // Rows that a handler may show count too.
  // Takes back what rounding has added, where the cell that holds the grid would cut it off.
  void FitIntoCell(FreeGridShape& shape) const;

  ZRDefine::CZRFreeGrid& grid_;
};

}  // namespace ZRPrint
