/*
 * Moves bytes and texts between the engine and files or web servers. Each entry point first
 * resolves its location, then reads or writes a file or sends a request through SendOnce, and
 * ThrowIfRefused turns a status other than 200 into an exception. Received text is unpacked if a
 * header says so, then decoded by its mark, its declared encoding or a test of its bytes. The
 * entry points differ in how they report failure: some throw, some show a message, some answer no
 * result.
 */
#include "Reuse/ZRDataSource/HttpTransfer.h"

#include <algorithm>
#include <chrono>
#include <filesystem>

#include "Reuse/Files/TextFile.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Messages/Messages.h"
#include "Reuse/Messages/ShownLocation.h"
#include "Reuse/Text/Base64.h"
#include "Reuse/Text/SplitText.h"
#include "Reuse/Text/Utf8Test.h"
#include "Reuse/ZRDataSource/DataLocation.h"
#include "Reuse/ZRDataSource/TextDataAdaptor.h"
#include "platform/compression/zlib.h"
#include "platform/files/path.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"
#include "platform/text/stored_text.h"
#include "user_texts.h"

namespace ZRReuse {
namespace {

// Throws only when no answer came at all. The status is left to the caller, since HTTPSend must
// see a refusal before it becomes an exception.
platform::HttpResponse SendOnce(std::u16string_view url, platform::HttpRequest request) {
  using Outcome = platform::HttpResponse::Outcome;
  request.url = platform::ToUtf8(url);
  platform::HttpResponse response = platform::Send(request);
  if (response.outcome == Outcome::Answered) return response;
  const TextId message =
      response.outcome == Outcome::BadAddress ? TextId::ServerNotReached : TextId::SendingFailed;
  throw CZRException(GetLangString(message, {ShownLocation(url)}) +
                     platform::FromUtf8(response.error));
}

platform::HttpResponse ThrowIfRefused(platform::HttpResponse response, std::u16string_view url) {
  // Other successful codes, such as 204, count as refusals too.
  if (response.status == 200) return response;
  throw CZRException(GetLangString(TextId::ServerRefused, {ShownLocation(url)}) +
                     platform::FromUtf8("HTTP " + std::to_string(response.status)));
}

// Answers the encoding that an XML declaration at the very beginning names, or an empty text.
std::string DeclaredEncoding(std::string_view bytes) {
  if (!bytes.starts_with("<?xml")) return {};
  const std::string_view declaration = bytes.substr(0, bytes.find('>'));
  // Without the word "encoding" the search starts at npos and finds nothing, so the quotes around
  // the version are not taken by mistake. From encoding="windows-1252" the result is windows-1252,
  // ended by the same kind of quote that began it.
  const std::size_t quote = declaration.find_first_of("\"'", declaration.find("encoding"));
  if (quote == declaration.npos) return {};
  const std::string_view rest = declaration.substr(quote + 1);
  return std::string(rest.substr(0, rest.find(declaration[quote])));
}

// Answers the encoding that "text/xml; charset=..." names. Some servers add ISO-8859-1 without
// knowing the text, so that one says nothing.
std::string EncodingOfType(std::string_view contentType) {
  const auto type = platform::FromUtf8(contentType);
  for (const auto parameter : SplitText(type, u";")) {
    std::u16string_view name, encoding;
    SplitAtChar(parameter, u'=', name, encoding);
    if (!platform::SameName(name, u"charset")) continue;
    // For "utf-8" in quotes the closing quote is at 6, so 5 characters are taken from position 1.
    // Without a closing quote the rest is taken.
    if (encoding.starts_with(u'"')) encoding = encoding.substr(1, encoding.find(u'"', 1) - 1);
    if (!platform::SameName(encoding, u"ISO-8859-1")) return platform::ToUtf8(encoding);
  }
  return {};
}

bool BeginsWithMark(std::string_view bytes) {
  return bytes.starts_with(kUtf8Mark) || bytes.starts_with(kUtf16Mark);
}

// Servers do mislabel UTF-8. Other encodings pass its test by chance, but hardly with a character
// of three bytes.
bool IsSurelyUtf8(std::string_view bytes) {
  // In UTF-8 a first byte from 0xE0 on begins a character of three or four bytes. The euro sign,
  // E2 82 AC, is such evidence; an accented letter such as C3 A9 is not.
  const auto beginsLongCharacter = [](char c) { return static_cast<unsigned char>(c) >= 0xE0; };
  return std::ranges::any_of(bytes, beginsLongCharacter) && IsStrictUtf8(bytes);
}

// There is no result for bytes whose encoding has to be found otherwise.
std::optional<std::u16string> TextAsDeclared(std::string_view bytes, std::string_view contentType) {
  // A byte order mark outranks every declared name. After it the XML declaration counts before the
  // content type, and a declared encoding is used only if the bytes are not surely UTF-8.
  if (BeginsWithMark(bytes)) return std::nullopt;
  std::string encoding = DeclaredEncoding(bytes);
  if (encoding.empty()) encoding = EncodingOfType(contentType);
  const bool namesUtf8 = platform::SameName(platform::FromUtf8(encoding), u"UTF-8");
  if (encoding.empty() || namesUtf8) return std::nullopt;
  if (IsSurelyUtf8(bytes)) return platform::FromUtf8(bytes);
  return platform::FromBytesOfEncoding(bytes, encoding);
}

std::u16string DecodeDataBytes(std::string_view bytes, std::string_view contentType = {}) {
  auto text = TextAsDeclared(bytes, contentType);
  return text ? std::move(*text) : DecodeTextBytes(bytes);
}

std::u16string UnpackedText(const platform::HttpResponse& response) {
  std::string_view packed = response.body;
  // Line ends behind Base64 text are dropped for the test and the decoding only. The binary branch
  // inflates the untouched body, whose last bytes may happen to equal such characters.
  packed = packed.substr(0, packed.find_last_not_of(" \t\r\n") + 1);
  std::optional<std::string> bytes;
  if (LooksLikeBase64(packed)) {
    bytes = Base64DecodeToBytes(packed);
    if (bytes) bytes = platform::Inflate(*bytes, platform::UnpackedLimit(bytes->size()));
  } else {
    bytes = platform::Inflate(response.body, platform::UnpackedLimit(response.body.size()));
  }
  // Damaged Base64 and failed inflation both end here, as either leaves no bytes.
  if (!bytes) throw CZRException(TextId::ServerDataNotDecompressed);

  const std::string_view encoding = response.Header("zr_zip_encode");
  if (encoding == "utf-8" || encoding == "utf8") return platform::FromUtf8(*bytes);
  // The header says what the bytes are, but DecodeTextBytes goes by the mark, so the mark is put
  // in front.
  if (encoding == "utf-16" || encoding == "utf16")
    return DecodeTextBytes(bytes->insert(0, kUtf16Mark));
  if (auto text = TextAsDeclared(*bytes, response.Header("Content-Type"))) return std::move(*text);
  return platform::FromBytes(*bytes, platform::AnsiCodePage());
}

}  // namespace

platform::HttpResponse HTTPSend(std::u16string_view url, std::string_view method,
                                std::optional<std::string_view> body) {
  const std::string first(method.empty() ? "POST" : method);
  platform::HttpResponse response = SendOnce(url, {.method = first, .body = body});
  const bool refused = response.status == 405 || response.status == 501;
  // Only a caller that named no method gets this second try, for servers that don't take POST (405
  // or 501). It is sent without the body, and its answer alone is then judged.
  if (method.empty() && refused) response = SendOnce(url, {});
  return ThrowIfRefused(std::move(response), url);
}

std::u16string DecodeHttpResponseText(const platform::HttpResponse& response) {
  if (!response.Header("zr_zip_type").empty()) return UnpackedText(response);
  // These two bytes are the mark of big-endian UTF-16, which is refused before any decoding.
  if (response.body.starts_with("\xFE\xFF")) {
    throw CZRException(std::u16string(u"Unsupport unicode big endian"));
  }
  return DecodeDataBytes(response.body, response.Header("Content-Type"));
}

// An empty location gives no result silently. Any CZRException while reading, sending or decoding
// is shown to the user here, so callers must not report it again.
std::optional<LocatedText> LoadTextFromURL(IzrTextDataAdaptorBase& adaptor,
                                           std::u16string_view location,
                                           std::u16string_view requestText) {
  const auto resolved = ResolveDataURL(location);
  if (!resolved) return {};
  try {
    if (resolved->isLocal) {
      return LocatedText{DecodeDataBytes(ReadFileOrThrow(resolved->address)), resolved->address};
    }
    const std::string utf8 = platform::ToUtf8(requestText);
    std::optional<std::string_view> body;
    // An empty request text sends no body at all. The body is only a view, so utf8 has to live
    // until HTTPSend returns.
    if (!utf8.empty()) body = utf8;
    const auto response = HTTPSend(resolved->address, resolved->method, body);
    adaptor.ReadBatchTotal(response);
    return LocatedText{DecodeHttpResponseText(response), resolved->address};
  } catch (const CZRException& exception) {
    ShowLoadDataFailMessage(resolved->address, resolved->isLocal, exception.Text());
    return {};
  }
}

std::optional<std::string> LoadBytesFromURL(std::u16string_view location) {
  const auto resolved = ResolveDataURL(location);
  if (!resolved) return {};
  // This stands outside the try block: a file that can't be read throws, while a failed request
  // gives no result. Callers have to handle both.
  if (resolved->isLocal) return ReadFileOrThrow(resolved->address);
  try {
    // Naming GET keeps HTTPSend from trying POST first.
    return HTTPSend(resolved->address, resolved->MethodOr("GET")).body;
  } catch (const CZRException&) {
    return {};
  }
}

// Loads bytes from a location that comes from the data, so it sets limits: 256 MiB (268435456
// bytes), 30 seconds for a request, and no method but GET. It calls SendOnce directly because
// HTTPSend takes no limits.
std::string LoadBytesNamedByData(std::u16string_view location) {
  constexpr std::size_t kMostBytes = std::size_t{256} << 20;
  constexpr std::chrono::seconds kLongestWait{30};
  const auto resolved = ResolveDataURL(location);
  if (!resolved) return {};
  if (!resolved->isLocal) {
    if (!platform::SameName(platform::FromUtf8(resolved->MethodOr("GET")), u"GET"))
      throw CZRException(TextId::PictureRefused, {ShownLocation(location)});
    return ThrowIfRefused(SendOnce(resolved->address, {.connectLimit = kLongestWait,
                                                       .timeLimit = kLongestWait,
                                                       .sizeLimit = kMostBytes}),
                          resolved->address)
        .body;
  }
  // A pipe or a device may never end.
  const auto file = platform::NativePath(resolved->address);
  std::error_code missing;
  // The error code keeps these calls from throwing. A missing file passes this check and is left
  // to ReadWholeFile. If the size can't be read, file_size answers the largest number, which
  // counts as too big.
  const bool exists = std::filesystem::exists(file, missing);
  if (exists && (!std::filesystem::is_regular_file(file, missing) ||
                 std::filesystem::file_size(file, missing) > kMostBytes))
    throw CZRException(TextId::PictureRefused, {ShownLocation(location)});
  std::string bytes;
  // A text that names no file may be of any length.
  ThrowFileError(ReadWholeFile(resolved->address, bytes), ShownData(resolved->address));
  return bytes;
}

void SaveBytesToURL(std::u16string_view location, std::string_view bytes) {
  const auto resolved = ResolveDataURL(location);
  if (!resolved) throw CZRException(TextId::NoFileName);
  // Checked before anything is opened or sent, so empty output does not replace an existing file.
  if (bytes.empty()) throw CZRException(TextId::UnknownError);
  if (resolved->isLocal) {
    WriteFileOrThrow(resolved->address, bytes);
  } else {
    // POST is passed by name, so HTTPSend does not repeat a refused upload without its bytes.
    HTTPSend(resolved->address, resolved->MethodOr("POST"), bytes);
  }
}

}  // namespace ZRReuse
