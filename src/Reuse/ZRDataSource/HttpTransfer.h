// Texts and bytes from files and web servers, and back.
//
// Requests block until the answer has come. A host page, where one can be given, is the address
// of the web page that shows the report.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/http/http.h"

namespace ZRReuse {

class IzrTextDataAdaptorBase;

// Returns an answer with status 200 and throws CZRException for any other. Without a method it
// asks by POST, then by GET if the server refuses that.
platform::HttpResponse HTTPSend(std::u16string_view url, std::string_view method = {},
                                std::optional<std::string_view> body = {});

// The body as text, unpacked if the server says that it is packed. Throws CZRException.
std::u16string DecodeHttpResponseText(const platform::HttpResponse& response);

// What came and from where. A failure is shown to the user and gives nothing; the adaptor sees
// the answer of a server first.
struct LocatedText {
  std::u16string text;
  std::u16string address;
};
std::optional<LocatedText> LoadTextFromURL(IzrTextDataAdaptorBase& adaptor,
                                           std::u16string_view location,
                                           std::u16string_view requestText = {},
                                           std::u16string_view hostPage = {});

// Throws CZRException for a file that can't be read; a server that gives nothing gives nothing.
std::optional<std::string> LoadBytesFromURL(std::u16string_view location,
                                            std::u16string_view hostPage = {});
// Writes the file or posts the bytes to the server. Throws CZRException.
void SaveBytesToURL(std::u16string_view location, std::string_view bytes,
                    std::u16string_view hostPage = {});

}  // namespace ZRReuse
