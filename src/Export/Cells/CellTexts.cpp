#include "Export/Cells/CellTexts.h"

#include <algorithm>
#include <cmath>

#include "platform/text/locale.h"

namespace ZRExport {
namespace {

constexpr std::ptrdiff_t kExactDigits = 15;
constexpr double kFirstInexact = 1e15;

// Some locales part groups of digits by a blank that breaks no line. An ordinary one may also stand
// before a unit.
bool IsNumberCharacter(char16_t c) {
  return platform::IsDigit(c) ||
         std::u16string_view(u"%,-.()").find(c) != std::u16string_view::npos ||
         (c != u' ' && platform::CurrentLocale().thousandsSeparator == std::u16string_view(&c, 1));
}

std::ptrdiff_t CountSignificantDigits(std::u16string_view text) {
  constexpr std::u16string_view kNotZero = u"123456789";
  const std::size_t first = text.find_first_of(kNotZero);
  if (first == text.npos) return 0;
  return std::ranges::count_if(text.substr(first, text.find_last_of(kNotZero) + 1 - first),
                               platform::IsDigit);
}

}  // namespace

static bool IsNumber(const ZRDefine::CellValue& cell) {
  return cell.Type == zrftInteger || cell.Type == zrftFloat || cell.Type == zrftCurrency;
}

bool LacksMinus(ZRDefine::CZRControl& control, std::u16string_view text) {
  auto* const box = dynamic_cast<ZRDefine::CZRTextBox*>(&control);
  if (!box || !box->IsDrawingOwnText() || text.find_first_of(u"-(") != text.npos) return false;
  const ZRDefine::CellValue cell = box->GetCellValue();
  return IsNumber(cell) && cell.Value < 0 && CountSignificantDigits(text) > 0;
}

std::optional<double> GetShownNumber(ZRDefine::CZRTextBox& box, std::u16string_view text) {
  if (text.empty() || !box.IsDrawingOwnText()) return std::nullopt;
  // A money grid holds an amount, whatever sign stands before it.
  const bool isPlain = box.ShowMoneyLine ? std::ranges::any_of(text, platform::IsDigit)
                                         : std::ranges::all_of(text, IsNumberCharacter);
  if (!isPlain) return std::nullopt;
  if (std::ssize(text) > kExactDigits && CountSignificantDigits(text) > kExactDigits) {
    return std::nullopt;
  }
  const ZRDefine::CellValue cell = box.GetCellValue();
  return IsNumber(cell) && std::abs(cell.Value) < kFirstInexact ? std::optional(cell.Value)
                                                                : std::nullopt;
}

}  // namespace ZRExport
