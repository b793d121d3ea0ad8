// Template texts: which format a text has, the coders for it, and whole templates through
// them.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "define/Element/CZRObject.h"
#include "define/Template/CRPropertyDecoderBase.h"
#include "define/Template/CRPropertyEncoderBase.h"

namespace ZRDefine {

ZRDocType DocTypeOf(std::u16string_view text);

// Everything but keyword text is written as JSON.
std::unique_ptr<CRPropertyEncoderBase> CreatePropertyEncoder(ZRDocType type);
// By the format of the text, which must outlive the reader; none for the compact JSON, which
// cannot be read.
std::unique_ptr<CRPropertyDecoderBase> CreatePropertyDecoder(std::u16string_view text);

// A report's opening and its first property, the version of the engine that wrote it. Reading
// keeps the version in the reader and fails when anything else comes first.
void WriteTemplateHeader(CRPropertyEncoderBase& writer);
bool ReadTemplateHeader(CRPropertyDecoderBase& reader);

std::u16string SaveTemplateText(CZRObject& report, ZRDocType type);

// Where reading came to an end too early.
struct BrokenLine {
  std::int64_t number;            // from 1
  std::u16string_view beginning;  // of the element there, without its value, which may be a secret
};
// The report must be clear; of a broken text it holds what came before the fault.
std::optional<BrokenLine> LoadTemplateText(CZRObject& report, std::u16string_view text);

}  // namespace ZRDefine
