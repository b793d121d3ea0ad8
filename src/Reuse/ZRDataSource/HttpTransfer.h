// Fetches texts and bytes from files and web servers, and saves bytes there. A request blocks until
// its answer has come.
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

// Answers the body as a text, and unpacks it when the headers say so. Throws CZRException.
std::u16string DecodeHttpResponseText(const platform::HttpResponse& response);

struct LocatedText {
  std::u16string text;
  std::u16string address;  // The text has come from this path or URL.
};
// A failure is shown to the user and has no result. The adaptor gets to read a server's headers.
std::optional<LocatedText> LoadTextFromURL(IzrTextDataAdaptorBase& adaptor,
                                           std::u16string_view location,
                                           std::u16string_view requestText = {});

// Throws CZRException for a file that can't be read. A failed request has no result and no message.
std::optional<std::string> LoadBytesFromURL(std::u16string_view location);
// Reads what a text in the data names, which may come from anybody: only a regular file, or a web
// address by GET that answers within 30 seconds, of at most 256 MB. Throws CZRException for all
// else.
std::string LoadBytesNamedByData(std::u16string_view location);
// Writes the file or posts the bytes to the server. Throws CZRException.
void SaveBytesToURL(std::u16string_view location, std::string_view bytes);

}  // namespace ZRReuse
