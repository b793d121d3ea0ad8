#include "Viewer/Display/Tree/CDispMemoBox.h"

#include "Viewer/Display/Tree/CDispCellRoot.h"

namespace ZRDisplay {

void CDispMemoBox::OnCellBuilt() { Connect(Cell, Cell.Controls()); }

Size CDispMemoBox::MeasureText() {
  return HasSource() ? MeasureInflow() : CDispTextBox::MeasureText();
}

// What doesn't fit the last box of a flow is seen nowhere else.
ZRDefine::CZRTextBox* CDispMemoBox::FindCutText() {
  if (!IsInFlow()) return CDispTextBox::FindCutText();
  platform::Text buffer;
  const auto flow = HasTarget() ? std::nullopt : GetInflow(buffer);
  return flow && !Fit(*flow).All ? flow->Part.textOf : nullptr;
}

void CDispMemoBox::Draw(const CellPaint& paint) {
  return IsInFlow() ? DrawInflow(paint.Device) : CDispTextBox::Draw(paint);
}

}  // namespace ZRDisplay
