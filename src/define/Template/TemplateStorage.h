// Template texts as bytes: encoded text, the same compressed behind its size, or that as
// Base64 text. Reading recognises form and encoding from the bytes alone.
#pragma once

#include <string>
#include <string_view>

#include "zregn6.h"

namespace ZRDefine {

struct TemplateForm {
  ZRStorageFormat StorageFormat = zrsfText;
  ZRTextEncodeMode TextEncode = zrtemUTF8;
};

std::string TemplateToBytes(std::u16string_view text, const TemplateForm& form);
// Throws a CZRException when the bytes are damaged.
std::u16string TemplateFromBytes(std::string_view bytes, TemplateForm& form);

}  // namespace ZRDefine
