#include "Export/pdf-fonts/CharsetEncoding.h"

#include <hpdf.h>

#include <algorithm>

#include "platform/text/characters.h"
#include "platform/text/encoding.h"

namespace ZRExport {
namespace {

constexpr CharsetEncoding kEncodings[] = {
    {0, 1252},
    {134, 936, "GBKp-EUC-H", "GBK-EUC-H", HPDF_UseCNSEncodings},
    {136, 950, "ETenms-B5-H", "ETen-B5-H", HPDF_UseCNTEncodings},
    {128, 932, "90msp-RKSJ-H", "90msp-RKSJ-H", HPDF_UseJPEncodings},
    {129, 949, "KSCms-UHC-H", "KSCms-UHC-H", HPDF_UseKREncodings},
    {2, 1252},  // symbols
    {161, 1253},
    {162, 1254},
    {163, 1258},
    {177, 1255},
    {178, 1256},
    {186, 1257},
    {204, 1251},
    {222, 874},
    {238, 1250},
};

}  // namespace

const CharsetEncoding& FindEncoding(char32_t character, std::int16_t charset, std::string& bytes) {
  const auto* own = std::ranges::find(kEncodings, charset, &CharsetEncoding::charset);
  if (own == std::end(kEncodings)) own = kEncodings;
  const std::u16string text = platform::TextOfCharacter(character);
  const auto has = [&](const CharsetEncoding& encoding) {
    return platform::Encodable(text, encoding.codePage);
  };
  const auto* const found = has(*own) ? own : std::ranges::find_if(kEncodings, has);
  if (found == std::end(kEncodings)) {
    bytes.assign(1, '?');
    return *own;
  }
  bytes = platform::ToBytes(text, found->codePage);
  return *found;
}

}  // namespace ZRExport
