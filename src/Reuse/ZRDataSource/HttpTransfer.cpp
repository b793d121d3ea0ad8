#include "Reuse/ZRDataSource/HttpTransfer.h"

#include "Reuse/Utility/Base64.h"
#include "Reuse/Utility/CZRException.h"
#include "Reuse/Utility/Messages.h"
#include "Reuse/Utility/ShownLocation.h"
#include "Reuse/Utility/TextFile.h"
#include "Reuse/ZRDataSource/DataLocation.h"
#include "Reuse/ZRDataSource/TextDataAdaptor.h"
#include "platform/compression/zlib.h"
#include "platform/text/encoding.h"

namespace ZRReuse {
namespace {

platform::HttpResponse SendOnce(std::u16string_view url, std::string_view method,
                                std::optional<std::string_view> body) {
  using Outcome = platform::HttpResponse::Outcome;
  platform::HttpResponse response =
      platform::Send({.url = platform::ToUtf8(url), .method = std::string(method), .body = body});
  if (response.outcome == Outcome::Answered) return response;
  const std::uint32_t message = response.outcome == Outcome::BadAddress ? 26067 : 26069;
  throw CZRException(GetLangString(message, {ShownLocation(url)}) +
                     platform::FromUtf8(response.error));
}

std::u16string UnpackedText(const platform::HttpResponse& response) {
  std::string_view packed = response.body;
  packed = packed.substr(0, packed.find_last_not_of(" \t\r\n") + 1);
  std::optional<std::string> bytes;
  if (LooksLikeBase64(packed)) {
    bytes = Base64DecodeToBytes(packed);
    if (bytes) bytes = platform::Inflate(*bytes);
  } else {
    bytes = platform::Inflate(response.body);
  }
  if (!bytes) throw CZRException(26080);

  const std::string_view encoding = response.Header("zr_zip_encode");
  if (encoding == "utf-8" || encoding == "utf8") return platform::FromUtf8(*bytes);
  if (encoding == "utf-16" || encoding == "utf16")
    return DecodeTextBytes(bytes->insert(0, kUtf16Mark));
  return platform::FromBytes(*bytes, platform::AnsiCodePage());
}

}  // namespace

platform::HttpResponse HTTPSend(std::u16string_view url, std::string_view method,
                                std::optional<std::string_view> body) {
  platform::HttpResponse response = SendOnce(url, method.empty() ? "POST" : method, body);
  const bool refused = response.status == 405 || response.status == 501;
  if (method.empty() && refused) response = SendOnce(url, "GET", {});
  if (response.status == 200) return response;
  throw CZRException(GetLangString(26070, {ShownLocation(url)}) +
                     platform::FromUtf8("HTTP " + std::to_string(response.status)));
}

std::u16string DecodeHttpResponseText(const platform::HttpResponse& response) {
  if (!response.Header("zr_zip_type").empty()) return UnpackedText(response);
  if (response.body.starts_with("\xFE\xFF")) {
    throw CZRException(std::u16string(u"Unsupport unicode big endian"));
  }
  return DecodeTextBytes(response.body);
}

std::optional<LocatedText> LoadTextFromURL(IzrTextDataAdaptorBase& adaptor,
                                           std::u16string_view location,
                                           std::u16string_view requestText,
                                           std::u16string_view hostPage) {
  const auto resolved = ResolveDataURL(location, hostPage);
  if (!resolved) return {};
  try {
    if (resolved->isLocal) return LocatedText{LoadTextFile(resolved->address), resolved->address};
    const std::string utf8 = platform::ToUtf8(requestText);
    std::optional<std::string_view> body;
    if (!utf8.empty()) body = utf8;
    const auto response = HTTPSend(resolved->address, resolved->method, body);
    adaptor.ReadBatchTotal(response);
    return LocatedText{DecodeHttpResponseText(response), resolved->address};
  } catch (const CZRException& exception) {
    ShowLoadDataFailMessage(resolved->address, resolved->isLocal, exception.Text());
    return {};
  }
}

std::optional<std::string> LoadBytesFromURL(std::u16string_view location,
                                            std::u16string_view hostPage) {
  const auto resolved = ResolveDataURL(location, hostPage);
  if (!resolved) return {};
  if (resolved->isLocal) return ReadFileOrThrow(resolved->address);
  try {
    return HTTPSend(resolved->address, resolved->MethodOr("GET")).body;
  } catch (const CZRException&) {
    return {};
  }
}

void SaveBytesToURL(std::u16string_view location, std::string_view bytes,
                    std::u16string_view hostPage) {
  const auto resolved = ResolveDataURL(location, hostPage);
  if (!resolved) throw CZRException(26020);
  if (bytes.empty()) throw CZRException(26001);
  if (resolved->isLocal) {
    WriteFileOrThrow(resolved->address, bytes);
  } else {
    HTTPSend(resolved->address, resolved->MethodOr("POST"), bytes);
  }
}

}  // namespace ZRReuse
