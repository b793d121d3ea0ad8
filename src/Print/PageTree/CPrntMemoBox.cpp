#include "Print/PageTree/CPrntMemoBox.h"

#include <algorithm>

#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PrintEngine/CPageRun.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Draw/TextLayout.h"
#include "platform/text/locale.h"

namespace ZRPrint {

void CPrntMemoBox::Prepare() {
  CPrntTextBox::Prepare();
  if (box_.FlowTo.empty()) return;
  const auto named = std::ranges::find_if(Cell.Controls(), [&](const auto& control) {
    return platform::SameName(control->Definition->Name, box_.FlowTo);
  });
  if (named == Cell.Controls().end()) return;
  auto* const target = dynamic_cast<CPrntMemoBox*>(named->get());
  if (!target || target->source_) return;
  for (const auto* box = target; box; box = box->target_) {
    if (box == this) return;  // a text can't flow in a circle
  }
  target_ = target;
  target->source_ = this;
}

// --- the size of the letters -----------------------------------------------------------------

static CTextFormatData FormatOf(const ZRDefine::CZRMemoBox& box, double widthRatio) {
  CTextFormatData format = box.TextFormat->Values();
  format.FontWidthRatio = widthRatio;
  return format;
}

ZRReuse::CTextFit CPrntMemoBox::Fit(std::u16string_view text, const Letters& letters,
                                    bool startsParagraph) const {
  const Rect content = box_.GetContentRect(Rectangle);
  return ZRReuse::CalcTextFitLength(text, {content.Width(), content.Height()}, startsParagraph,
                                    FormatOf(box_, letters.widthRatio), letters.font);
}

bool CPrntMemoBox::FitsChain(std::u16string_view text, const Letters& letters) const {
  const auto fit = Fit(text, letters);
  return fit.All || (target_ && target_->FitsChain(text.substr(fit.Length), letters));
}

// The largest value at which the text fits, to the step.
template <class Fits>
static double FindLargest(double low, double high, double step, const Fits& fits) {
  while (high > low) {
    const double middle = (low + high) / 2;
    if (fits(middle)) {
      low = middle + step;
    } else {
      high = middle - step;
    }
  }
  return low - step;
}

// Narrower letters first, then smaller ones.
CPrntMemoBox::Letters CPrntMemoBox::ShrinkToFit(std::u16string_view text) const {
  const Letters usual{box_.Font->UsingFont(), box_.TextFormat->FontWidthRatio};
  if (!box_.ShrinkFontToFit || FitsChain(text, usual)) return usual;
  const auto fitsNarrowed = [&](double ratio) { return FitsChain(text, {usual.font, ratio}); };
  if (fitsNarrowed(0.5)) return {usual.font, FindLargest(0.5, 1, 0.02, fitsNarrowed)};

  constexpr double kNarrow = 0.68;
  const auto sized = [&](double points) {
    return usual.font->WithSize(ZRReuse::DoubleToCy(points));
  };
  const double points = FindLargest(4, usual.font->Description().Points(), 0.5, [&](double points) {
    return FitsChain(text, {sized(points), kNarrow});
  });
  return {sized(points), kNarrow};
}

// --- drawing ---------------------------------------------------------------------------------

bool CPrntMemoBox::IsBefore(const CPrntMemoBox& other) const {
  for (const auto& control : Cell.Controls()) {
    if (control.get() == this) return true;
    if (control.get() == &other) return false;
  }
  return false;
}

void CPrntMemoBox::Draw() {
  if (!target_ && !source_) return CPrntTextBox::Draw();
  if (!source_) {
    platform::Text buffer;
    const std::u16string text(box_.GetDisplayText(buffer));
    incoming_ = {text, ShrinkToFit(text), true};
  }
  if (!incoming_) return;
  const auto [text, letters, startsParagraph] = *std::exchange(incoming_, std::nullopt);
  const auto fit = Fit(text, letters, startsParagraph);
  const std::size_t length = target_ ? fit.Length : text.size();
  {
    const ZRReuse::FontSelection font(Run.Device, letters.font);
    Run.Device.DrawFormatText(text.substr(0, length), box_.GetContentRect(Rectangle),
                              FormatOf(box_, letters.widthRatio), startsParagraph,
                              fit.All || fit.EndsParagraph);
  }
  if (length == text.size()) return;
  target_->incoming_ = {text.substr(length), letters, fit.EndsParagraph};
  if (target_->IsBefore(*this)) target_->OutputControl();  // else its turn comes
}

}  // namespace ZRPrint
