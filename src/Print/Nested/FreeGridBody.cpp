/*
 * Divides the joined cells of a free grid into blocks of rows and places these on the pages of a
 * run. The constructor ends a block only at a row line that no joined cell crosses. GeneratePass
 * opens the first page and generates the blocks in order, while StartPage repeats the titles and
 * EndPage takes back the last row line.
 */
#include "Print/Nested/FreeGridBody.h"

#include <algorithm>

#include "Reuse/Messages/CZRException.h"
#include "Reuse/Model/ScopedValue.h"
#include "user_texts.h"

namespace ZRPrint {

FreeGridBody::FreeGridBody(CPageRun& run, ZRDefine::CZRFreeGrid& grid, const FreeGridShape& shape)
    : Run(run), Grid(grid), Shape(shape) {
  const std::int32_t titleRows = grid.TitleRepeat ? grid.TitleRows : 0;
  const auto& cells = shape.Cells;
  for (auto first = cells.begin(), end = first; first != cells.end(); first = end) {
    std::int32_t endRow = first->EndRow;
    // The cells must come in the order of their rows. With cells over rows 0 to 2, 1 to 3 and 3 to
    // 4, ends excluded, the second one extends the first block to 3, and the third one begins a
    // new block.
    for (; end != cells.end() && end->Row < endRow; ++end) endRow = std::max(endRow, end->EndRow);
    const bool isTitle = first->Row < titleRows;
    if (isTitle && endRow > titleRows) throw ZRReuse::CZRException(TextId::TitleRowsJoinOthers);
    (isTitle ? titles_ : blocks_)
        .push_back(
            std::make_unique<CPrntFreeGridBlockRow>(*this, std::span(first, end), endRow, isTitle));
  }
}

std::int32_t FreeGridBody::GetTitleHeight() const {
  std::int32_t height = 0;
  for (const auto& title : titles_) height += title->GetHeight();
  return height;
}

// A title does not stand alone at the bottom of a page.
bool FreeGridBody::HasRoomToBegin() {
  if (titles_.empty() || !Run.IsOnUsedPage()) return true;
  // GetTitleHeight adds up what Measure has found, so measuring comes first.
  for (const auto& title : titles_) title->Measure();
  const std::int32_t firstRow = blocks_.empty() ? 0 : blocks_.front()->GetLeastHeight();
  // The last line is not counted, as EndPage gives it up: titles of 40 and a first piece of 20
  // with a line of 1 fit into 59.
  return GetTitleHeight() + firstRow - Grid.RowLineWidth() <= Run.PageBlankHeight();
}

void FreeGridBody::GeneratePass() {
  // The flag keeps the titles off until it is clear which page the grid begins on. The call of
  // StartPage below then makes up for it.
  hasBegun_ = false;
  Run.NewPage();
  if (!HasRoomToBegin()) Run.NewPage();
  hasBegun_ = true;
  StartPage();
  for (const auto& block : blocks_) {
    const ZRReuse::ScopedValue<const CPrntFreeGridBlockRow*> placing(current_, block.get());
    block->Generate();
  }
}

void FreeGridBody::StartPage() {
  if (!hasBegun_) return;
  for (const auto& title : titles_) title->Generate();
}

// The border takes the place of the line below the last row.
void FreeGridBody::EndPage() {
  // A page that ends within a block has no finished row above its end, so there is no line to take
  // back.
  const bool cutsRow = current_ && current_->GetPieceIndex() > 0;
  if (Run.IsPageBlank() || cutsRow) return;
  Run.ReturnTo(Run.GetY() - Grid.RowLineWidth());
  if (Run.Drawing) Run.Device.SuppressGridHLine(Run.GetY());
}

}  // namespace ZRPrint
