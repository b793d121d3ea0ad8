// Bytes as Base64 text, and how such texts are recognised.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace ZRReuse {

std::string Base64EncodeBytes(std::string_view bytes);  // The text is one line, with padding.

// Foreign characters are skipped. Both answer nothing for an empty text, and for one of which a
// third is neither Base64 nor white space.
std::optional<std::string> Base64DecodeToBytes(std::string_view text);
std::optional<std::string> DecodeBase64Text(std::u16string_view text);

// Both judge by the first 64 characters. Bytes are a whole file, so their end must fit as well.
bool LooksLikeBase64(std::string_view bytes);
bool LooksLikeBase64W(std::u16string_view text);

// Answers the Base64 part of a picture's text, which may be a "data:image" address, or the null
// text.
std::u16string_view GetImageBase64Payload(std::u16string_view text);

}  // namespace ZRReuse
