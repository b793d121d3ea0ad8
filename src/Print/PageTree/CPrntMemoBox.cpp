/*
 * Measures and draws a memo box through the text flow when another box feeds it, and as a plain
 * text box otherwise.
 */
#include "Print/PageTree/CPrntMemoBox.h"

#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PrintEngine/CPageRun.h"

namespace ZRPrint {

void CPrntMemoBox::Prepare() {
  CPrntTextBox::Prepare();
  Connect(Cell, Cell.Controls());
}

Size CPrntMemoBox::MeasureText() {
  return HasSource() ? MeasureInflow() : CPrntTextBox::MeasureText();
}

CPrntMemoBox::TextPart CPrntMemoBox::GetFirstPart() {
  platform::Text buffer;
  const auto flow = HasSource() ? GetInflow(buffer) : std::nullopt;
  return flow ? flow->Part : TextPart{};
}

void CPrntMemoBox::Draw() {
  // A box that only passes text on is drawn by the flow too, unless it spans pages.
  const bool isInFlow = HasSource() || (HasTarget() && !SpansPages());
  if (!isInFlow || IsDivided()) return CPrntTextBox::Draw();
  DrawInflow(Run.Device);
}

}  // namespace ZRPrint
