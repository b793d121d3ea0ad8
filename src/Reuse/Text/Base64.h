// Bytes as Base64 text, and how such texts are recognised.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace ZRReuse {

std::string Base64EncodeBytes(std::string_view bytes);  // one line, padded

// Foreign characters are skipped. None for an empty text, and when a third of it is neither
// Base64 nor white space: it is something else then.
std::optional<std::string> Base64DecodeToBytes(std::string_view text);
std::optional<std::string> DecodeBase64Text(std::u16string_view text);

// Judged by the first 64 characters; for bytes, which are whole files, by their end as well.
bool LooksLikeBase64(std::string_view bytes);
bool LooksLikeBase64W(std::u16string_view text);

// The Base64 part of a picture's text, which may be a "data:image" address; null when none.
std::u16string_view GetImageBase64Payload(std::u16string_view text);

}  // namespace ZRReuse
