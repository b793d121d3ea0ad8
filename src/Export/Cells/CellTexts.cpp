#include "Export/Cells/CellTexts.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "Reuse/Format/CValueFormatter.h"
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

// Where the amounts of one sign are plain, sums need those of the other sign too, whatever text the
// format has for these. It has texts in quotes.
bool IsPlainForOneSign(std::u16string_view format) {
  const auto isPlain = [](std::u16string_view section) {
    return !section.empty() && section.find(u'"') == section.npos;
  };
  const std::size_t end = format.find(u';');
  if (isPlain(format.substr(0, end))) return true;
  const auto others = end == format.npos ? std::u16string_view() : format.substr(end + 1);
  return isPlain(others.substr(0, others.find(u';')));
}

// Spreadsheets cut a computed amount that misses its half cent, as 2.5 * 1.19 does with
// 2.9749999999999996.
double WithExactDigits(double value) {
  // Amounts have few places. A difference may miss these by more than its last digit, but by far
  // less than a number that really has more places.
  constexpr double kLargest = 1e9, kMiss = 1e-12, kMissOfPlace = 2e-4;
  const double size = std::abs(value);
  for (const double places : {1e4, 1e6}) {
    const double amount = std::nearbyint(value * places) / places;
    const double miss = std::min(size * kMiss, kMissOfPlace / places);
    if (size < kLargest && std::abs(value - amount) <= miss) return amount;
  }
  // Of any other number the first 15 digits are right.
  char text[32];
  const auto written = std::to_chars(text, std::end(text), value, std::chars_format::scientific,
                                     static_cast<int>(kExactDigits) - 1);
  std::from_chars(text, written.ptr, value);
  return value;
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

std::optional<double> GetShownNumber(ZRDefine::CZRTextBox& box, std::u16string_view text,
                                     std::u16string_view format) {
  if (text.empty() || !box.IsDrawingOwnText()) return std::nullopt;
  // A money grid holds an amount, whatever sign stands before it.
  const bool isPlain = box.ShowMoneyLine ? std::ranges::any_of(text, platform::IsDigit)
                                         : std::ranges::all_of(text, IsNumberCharacter);
  if (!isPlain && !IsPlainForOneSign(format)) return std::nullopt;
  if (std::ssize(text) > kExactDigits && CountSignificantDigits(text) > kExactDigits) {
    return std::nullopt;
  }
  const ZRDefine::CellValue cell = box.GetCellValue();
  if (!IsNumber(cell) || !(std::abs(cell.Value) < kFirstInexact)) return std::nullopt;
  // A spreadsheet would show the sign of what is left of a balance.
  if (std::abs(cell.Value) < ZRReuse::kBalance && CountSignificantDigits(text) == 0) return 0;
  return WithExactDigits(cell.Value);
}

}  // namespace ZRExport
