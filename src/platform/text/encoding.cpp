#include "platform/text/encoding.h"

#include <unicode/ucnv.h>
#include <unicode/ucnv_err.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <map>

#include "platform/memory/large_pages.h"
#include "platform/text/stored_text.h"

namespace platform {
namespace {

std::uint32_t ansiCodePage = 936;

icu::LocalUConverterPointer OpenConverter(std::uint32_t codePage) {
  const std::string number = std::to_string(codePage);
  for (const char* family : {"windows-", "cp"}) {
    UErrorCode status = U_ZERO_ERROR;
    icu::LocalUConverterPointer converter(ucnv_open((family + number).c_str(), &status));
    if (U_FAILURE(status)) continue;
    ucnv_setSubstChars(converter.getAlias(), "?", 1, &status);
    ucnv_setFallback(converter.getAlias(), true);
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

// Answers false when the converter stopped at a character.
bool Encode(UConverter* converter, std::u16string_view text, std::string& result) {
  char buffer[4096];
  const char16_t* source = text.data();
  UErrorCode status;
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

constexpr std::uint32_t kGbk = 936, kGb18030 = 54936;

// Answers where the next character of four bytes begins. GB18030 has these beyond GBK, where a
// digit never follows the first byte of a character.
std::size_t FindFourBytes(std::string_view bytes, std::size_t from) {
  const auto isIn = [&](std::size_t place, unsigned char first, unsigned char last) {
    const auto byte = static_cast<unsigned char>(bytes[place]);
    return byte >= first && byte <= last;
  };
  while (from + 4 <= bytes.size()) {
    const bool isLong = isIn(from, 0x81, 0xFE);
    if (isLong && isIn(from + 1, '0', '9') && isIn(from + 2, 0x81, 0xFE) &&
        isIn(from + 3, '0', '9'))
      return from;
    from += isLong ? 2 : 1;
  }
  return bytes.npos;
}

std::u16string DecodeGbk(std::string_view bytes) {
  std::size_t next = FindFourBytes(bytes, 0);
  std::u16string result = Decode(ConverterOf(kGbk), bytes.substr(0, next));
  while (next != bytes.npos) {
    result += Decode(ConverterOf(kGb18030), bytes.substr(next, 4));
    const std::size_t begin = next + 4;
    next = FindFourBytes(bytes, begin);
    result += Decode(ConverterOf(kGbk), bytes.substr(begin, next - begin));
  }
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
  UConverter* converter = ConverterOf(codePage);
  if (!converter) return {};
  if (IsAscii(text)) return {text.begin(), text.end()};

  std::string result;
  Encode(converter, text, result);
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
  return codePage == kGbk ? DecodeGbk(bytes) : Decode(converter, bytes);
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
  UConverter* converter = ConverterOf(codePage);
  if (!converter) return false;
  if (IsAscii(text)) return true;

  UErrorCode status = U_ZERO_ERROR;
  UConverterFromUCallback substitute;
  const void* context;
  ucnv_setFromUCallBack(converter, UCNV_FROM_U_CALLBACK_STOP, nullptr, &substitute, &context,
                        &status);
  std::string unused;
  const bool complete = Encode(converter, text, unused);
  ucnv_setFromUCallBack(converter, substitute, context, nullptr, nullptr, &status);
  return complete;
}

std::string_view FrontOfUtf8(std::string_view utf8, std::size_t mostBytes) {
  if (utf8.size() <= mostBytes) return utf8;
  const auto continuesCharacter = [](unsigned char c) { return (c & 0xC0) == 0x80; };
  while (mostBytes > 0 && continuesCharacter(utf8[mostBytes])) --mostBytes;
  return utf8.substr(0, mostBytes);
}

}  // namespace platform
