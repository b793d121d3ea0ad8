#include "Export/PDFHaruWrite/CZRHaruPDFException.h"

#include "Reuse/Utility/AppendInteger.h"
#include "Reuse/Utility/HexDigits.h"

namespace ZRExport {
namespace {

std::u16string FourDigits(unsigned long number) {
  const std::string digits = ZRReuse::ByteToHexDigits(static_cast<std::uint8_t>(number >> 8)) +
                             ZRReuse::ByteToHexDigits(static_cast<std::uint8_t>(number));
  return {digits.begin(), digits.end()};
}

std::u16string Decimal(unsigned long number) {
  std::u16string text;
  ZRReuse::AppendInteger(text, number);
  return text;
}

}  // namespace

CZRHaruPDFException::CZRHaruPDFException(unsigned long error, unsigned long detail)
    : CZRException(26036, {FourDigits(error), Decimal(detail)}),
      Error(static_cast<std::uint32_t>(error)),
      Detail(static_cast<std::uint32_t>(detail)) {}

}  // namespace ZRExport
