// Recognises the format of a template's text, and writes and reads whole templates in it.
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
// Makes the reader for the text's format. The text must outlive it. The answer is null for compact
// JSON, which cannot be read.
std::unique_ptr<CRPropertyDecoderBase> CreatePropertyDecoder(std::u16string_view text);

// The header is a report's opening and its first property, the version of the engine that wrote it.
// Reading keeps the version in the reader and fails when anything else comes first.
void WriteTemplateHeader(CRPropertyEncoderBase& writer);
bool ReadTemplateHeader(CRPropertyDecoderBase& reader);

std::u16string SaveTemplateText(CZRObject& report, ZRDocType type);

// This says where a template breaks.
struct BrokenLine {
  std::int64_t number;            // Lines count from 1.
  std::u16string_view beginning;  // It stops before the line's value, which may be a secret.
};
// The report must be clear. If the text breaks, the report keeps what came before that line.
std::optional<BrokenLine> LoadTemplateText(CZRObject& report, std::u16string_view text);

}  // namespace ZRDefine
