#include "Export/Cells/CellTexts.h"

#include <algorithm>
#include <cmath>

#include "Reuse/Draw/CMarkupTagParser.h"
#include "platform/text/locale.h"

namespace ZRExport {
namespace {

constexpr std::ptrdiff_t kExactDigits = 15;
constexpr double kFirstInexact = 1e15;

bool IsNumberCharacter(char16_t c) {
  return platform::IsDigit(c) || c == u'%' || c == u',' || c == u'-' || c == u'.';
}

std::ptrdiff_t CountSignificantDigits(std::u16string_view text) {
  constexpr std::u16string_view kNotZero = u"123456789";
  const std::size_t first = text.find_first_of(kNotZero);
  if (first == text.npos) return 0;
  return std::ranges::count_if(text.substr(first, text.find_last_of(kNotZero) + 1 - first),
                               platform::IsDigit);
}

}  // namespace

std::u16string StripMarkupTags(std::u16string_view text) {
  using ZRReuse::MarkupTag;
  std::u16string plain;
  ZRReuse::CMarkupTagParser parser(text);
  for (std::size_t position = 0; position < text.size();) {
    if (!parser.Parse(position)) {
      plain += text[position++];
      continue;
    }
    const bool beginsParagraph = parser.Tag() == MarkupTag::Paragraph && !parser.IsClosing();
    if (beginsParagraph || parser.Tag() == MarkupTag::LineBreak) plain += u"\r\n";
    position = parser.End();
  }
  return plain;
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
  const bool isNumber =
      cell.Type == zrftInteger || cell.Type == zrftFloat || cell.Type == zrftCurrency;
  return isNumber && std::abs(cell.Value) < kFirstInexact ? std::optional(cell.Value)
                                                          : std::nullopt;
}

}  // namespace ZRExport
