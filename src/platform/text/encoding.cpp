#include "platform/text/encoding.h"

#include <unicode/ucnv.h>
#include <unicode/ucnv_cb.h>
#include <unicode/ucnv_err.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <map>

#include "platform/memory/large_pages.h"
#include "platform/text/characters.h"
#include "platform/text/stored_text.h"

namespace platform {
namespace {

constexpr std::uint32_t kGbk = 936, kGb18030 = 54936;

std::uint32_t ansiCodePage = kGbk;

// Reads what has no meaning in GB18030. One such byte is the euro sign of GBK. A text may also end
// within a character of four bytes, two of which are digits: then these stand for themselves.
void ReadStrayBytes(const void*, UConverterToUnicodeArgs* target, const char* bytes,
                    std::int32_t length, UConverterCallbackReason reason, UErrorCode* status) {
  if (reason > UCNV_IRREGULAR) return;
  std::u16string text(1, bytes[0] == '\x80' ? u'€' : u'\uFFFD');
  const auto rest = std::string_view(bytes, length).substr(1);
  if (length < 4) std::ranges::copy_if(rest, std::back_inserter(text), IsDigit);
  *status = U_ZERO_ERROR;
  ucnv_cbToUWriteUChars(target, text.data(), static_cast<std::int32_t>(text.size()), 0, status);
}

icu::LocalUConverterPointer OpenConverter(std::uint32_t codePage) {
  const std::string number = std::to_string(codePage);
  for (const char* family : {"windows-", "cp"}) {
    UErrorCode status = U_ZERO_ERROR;
    icu::LocalUConverterPointer converter(ucnv_open((family + number).c_str(), &status));
    if (U_FAILURE(status)) continue;
    ucnv_setSubstChars(converter.getAlias(), "?", 1, &status);
    ucnv_setFallback(converter.getAlias(), true);
    if (codePage == kGb18030)
      ucnv_setToUCallBack(converter.getAlias(), ReadStrayBytes, nullptr, nullptr, nullptr, &status);
    return converter;
  }
  return icu::LocalUConverterPointer();
}

// Each thread keeps its converters, since opening one costs more than most conversions. Answers
// null for an unknown code page.
UConverter* ConverterOf(std::uint32_t codePage) {
  thread_local std::map<std::uint32_t, icu::LocalUConverterPointer> converters;
  const auto [place, isNew] = converters.try_emplace(codePage);
  if (isNew) place->second = OpenConverter(codePage);
  UConverter* converter = place->second.getAlias();
  if (converter) ucnv_reset(converter);
  return converter;
}

std::string Utf8Of(std::u16string_view text) {
  std::string result(text.size() * 3, '\0');
  auto* out = reinterpret_cast<std::uint8_t*>(result.data());
  std::size_t length = 0;
  for (std::size_t i = 0; i < text.size();) {
    UChar32 c = text[i++];
    if (c < 0x80) {
      out[length++] = static_cast<std::uint8_t>(c);
      continue;
    }
    --i;
    U16_NEXT_OR_FFFD(text.data(), i, text.size(), c);
    U8_APPEND_UNSAFE(out, length, c);
  }
  result.resize(length);
  return result;
}

std::uint32_t Resolved(std::uint32_t codePage) { return codePage ? codePage : ansiCodePage; }

// Every code page met here holds ASCII as it is.
template <class Char>
bool IsAscii(std::basic_string_view<Char> text) {
  return std::all_of(text.begin(), text.end(),
                     [](Char c) { return static_cast<std::make_unsigned_t<Char>>(c) < 0x80; });
}

// GB18030 has the characters of GBK at the same bytes. It knows the place in Unicode also of those
// that came there late, such as 䶮 in names, where the converter for GBK uses the private area.
// This writes such a character in GBK, and hands over any other that GBK lacks.
template <UConverterFromUCallback otherwise>
void WriteLateCharacter(const void* context, UConverterFromUnicodeArgs* target, const UChar* units,
                        std::int32_t length, UChar32 character, UConverterCallbackReason reason,
                        UErrorCode* status) {
  char bytes[8];
  UErrorCode found = U_ZERO_ERROR;
  const auto size = reason == UCNV_UNASSIGNED ? ucnv_fromUChars(ConverterOf(kGb18030), bytes,
                                                                sizeof bytes, units, length, &found)
                                              : 0;
  // What GB18030 has beyond GBK takes four bytes.
  if (size != 2) return otherwise(context, target, units, length, character, reason, status);
  *status = U_ZERO_ERROR;
  ucnv_cbFromUWriteBytes(target, bytes, size, 0, status);
}

// Answers false when the callback has stopped at a character that the code page lacks.
template <UConverterFromUCallback atMissing>
bool Encode(std::uint32_t codePage, std::u16string_view text, std::string& result) {
  UConverter* const converter = ConverterOf(codePage);
  UErrorCode status = U_ZERO_ERROR;
  ucnv_setFromUCallBack(converter, codePage == kGbk ? WriteLateCharacter<atMissing> : atMissing,
                        nullptr, nullptr, nullptr, &status);
  char buffer[4096];
  const char16_t* source = text.data();
  do {
    status = U_ZERO_ERROR;
    char* target = buffer;
    ucnv_fromUnicode(converter, &target, std::end(buffer), &source, text.data() + text.size(),
                     nullptr, true, &status);
    result.append(buffer, target);
  } while (status == U_BUFFER_OVERFLOW_ERROR);
  return U_SUCCESS(status);
}

std::u16string Decode(UConverter* converter, std::string_view bytes) {
  std::u16string result;
  char16_t buffer[4096];
  const char* source = bytes.data();
  UErrorCode status;
  do {
    status = U_ZERO_ERROR;
    char16_t* target = buffer;
    ucnv_toUnicode(converter, &target, std::end(buffer), &source, bytes.data() + bytes.size(),
                   nullptr, true, &status);
    result.append(buffer, target);
  } while (status == U_BUFFER_OVERFLOW_ERROR);
  return result;
}

}  // namespace

bool SetAnsiCodePage(std::uint32_t codePage) {
  if (codePage != kUtf8 && !ConverterOf(codePage)) return false;
  ansiCodePage = codePage;
  return true;
}

std::uint32_t AnsiCodePage() { return ansiCodePage; }

void FromUtf8(std::string_view bytes, std::u16string& result) {
  ReserveLargePages(result, bytes.size());
  result.resize(bytes.size());
  const auto* in = reinterpret_cast<const std::uint8_t*>(bytes.data());
  std::size_t length = 0;
  for (std::size_t i = 0; i < bytes.size();) {
    UChar32 c;
    U8_NEXT_OR_FFFD(in, i, bytes.size(), c);
    U16_APPEND_UNSAFE(result, length, c);
  }
  result.resize(length);
}

std::string ToBytes(std::u16string_view text, std::uint32_t codePage) {
  codePage = Resolved(codePage);
  if (codePage == kUtf8) return Utf8Of(text);
  if (!ConverterOf(codePage)) return {};
  if (IsAscii(text)) return {text.begin(), text.end()};

  std::string result;
  Encode<UCNV_FROM_U_CALLBACK_SUBSTITUTE>(codePage, text, result);
  return result;
}

std::u16string FromBytes(std::string_view bytes, std::uint32_t codePage) {
  codePage = Resolved(codePage);
  if (codePage == kUtf8) {
    std::u16string result;
    FromUtf8(bytes, result);
    return result;
  }
  UConverter* converter = ConverterOf(codePage);
  if (!converter) return {};
  if (IsAscii(bytes)) return {bytes.begin(), bytes.end()};
  // Files in GB18030 come as those of GBK, too.
  return Decode(codePage == kGbk ? ConverterOf(kGb18030) : converter, bytes);
}

std::optional<std::u16string> FromBytesOfEncoding(std::string_view bytes, const std::string& name) {
  // Writers name these and use the further characters of the code pages that grew out of them.
  constexpr std::pair<const char*, std::uint32_t> kWider[] = {
      {"GB2312", kGbk}, {"GBK", kGbk}, {"ISO-8859-1", 1252}};
  for (const auto& [narrower, codePage] : kWider) {
    if (ucnv_compareNames(name.c_str(), narrower) == 0) return FromBytes(bytes, codePage);
  }
  UErrorCode status = U_ZERO_ERROR;
  if (ucnv_countAliases(name.c_str(), &status) == 0) return std::nullopt;
  const icu::LocalUConverterPointer converter(ucnv_open(name.c_str(), &status));
  if (U_FAILURE(status) || ucnv_getMinCharSize(converter.getAlias()) > 1) return std::nullopt;
  return Decode(converter.getAlias(), bytes);
}

bool Encodable(std::u16string_view text, std::uint32_t codePage) {
  codePage = Resolved(codePage);
  if (codePage == kUtf8) return true;
  if (!ConverterOf(codePage)) return false;
  if (IsAscii(text)) return true;
  std::string unused;
  return Encode<UCNV_FROM_U_CALLBACK_STOP>(codePage, text, unused);
}

std::string_view FrontOfUtf8(std::string_view utf8, std::size_t mostBytes) {
  if (utf8.size() <= mostBytes) return utf8;
  const auto continuesCharacter = [](unsigned char c) { return (c & 0xC0) == 0x80; };
  while (mostBytes > 0 && continuesCharacter(utf8[mostBytes])) --mostBytes;
  return utf8.substr(0, mostBytes);
}

}  // namespace platform
