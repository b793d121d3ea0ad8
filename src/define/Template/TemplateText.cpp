#include "define/Template/TemplateText.h"

#include <algorithm>

#include "Reuse/Json/JsonText.h"
#include "Reuse/Model/ModuleVersion.h"
#include "define/Template/CRPropertyDecoderJsonPure.h"
#include "define/Template/CRPropertyDecoderVeltrane.h"
#include "define/Template/CRPropertyEncoderJsonPure.h"
#include "define/Template/CRPropertyEncoderVeltrane.h"

namespace ZRDefine {

namespace {
constexpr std::u16string_view kReport = u"Report";
constexpr std::u16string_view kVersion = u"Version";
constexpr std::size_t kShownLength = 40;

BrokenLine LineAt(std::u16string_view text, std::size_t position) {
  std::int64_t number = 1;
  for (std::size_t i = 0; i < position; ++i) {
    number += text[i] == u'\r' || (text[i] == u'\n' && (i == 0 || text[i - 1] != u'\r'));
  }
  const auto rest = text.substr(position, kShownLength);
  return {number, rest.substr(0, rest.find_first_of(u"=:\r\n"))};
}

// One closing bracket too many ends the report early, and the rest would be lost without a word. A
// comma tells it from other texts that stand behind a template.
bool GoesOnBehindItsEnd(CRPropertyDecoderBase& reader) {
  return reader.DocType() == zrdtJSON && reader.GetCurrentLine().ends_with(u',') &&
         reader.ReadNext();
}
}  // namespace

ZRDocType DocTypeOf(std::u16string_view text) {
  const auto first = std::ranges::find_if_not(text, veltrane::IsJsonSpace);
  if (first != text.end() && *first == u'{') return zrdtJSON;
  return text.starts_with(u"_WR_") ? zrdtCompactJSON : zrdtObject;
}

std::unique_ptr<CRPropertyEncoderBase> CreatePropertyEncoder(ZRDocType type) {
  if (type == zrdtObject) return std::make_unique<CRPropertyEncoderVeltrane>();
  return std::make_unique<CRPropertyEncoderJsonPure>();
}

std::unique_ptr<CRPropertyDecoderBase> CreatePropertyDecoder(std::u16string_view text) {
  switch (DocTypeOf(text)) {
    case zrdtObject: return std::make_unique<CRPropertyDecoderVeltrane>(text);
    case zrdtJSON: return std::make_unique<CRPropertyDecoderJsonPure>(text);
    default: return nullptr;
  }
}

void WriteTemplateHeader(CRPropertyEncoderBase& writer) {
  writer.BeginObject(kReport);
  writer.WriteString(kVersion, ZRReuse::GetModuleProductVersionText());
}

bool ReadTemplateHeader(CRPropertyDecoderBase& reader) {
  if (!reader.ReadNext()) return false;
  const bool isNamed = reader.DocType() == zrdtObject;  // JSON does not name the outer object.
  if (!(isNamed ? reader.Is(ElementKind::Object, kReport) : reader.IsItem())) return false;
  if (!reader.ReadNext() || !reader.Is(ElementKind::Property, kVersion)) return false;
  reader.Version = reader.GetInteger();
  return true;
}

std::u16string SaveTemplateText(CZRObject& report, ZRDocType type) {
  const auto writer = CreatePropertyEncoder(type);
  WriteTemplateHeader(*writer);
  report.SaveProperties(*writer);
  return writer->GetText();
}

std::optional<BrokenLine> LoadTemplateText(CZRObject& report, std::u16string_view text) {
  const auto reader = CreatePropertyDecoder(text);
  if (!reader) return LineAt(text, 0);
  try {
    const bool isRead = ReadTemplateHeader(*reader) && report.LoadProperties(*reader);
    if (isRead && !GoesOnBehindItsEnd(*reader)) return std::nullopt;
  } catch (const platform::HResultError&) {  // An element that can't be made breaks the template.
  }
  const char16_t* const line = reader->GetCurrentLine().data();
  return LineAt(text, line ? line - text.data() : text.size());
}

}  // namespace ZRDefine
