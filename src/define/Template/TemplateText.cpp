#include "define/Template/TemplateText.h"

#include "Reuse/Json/JsonText.h"
#include "Reuse/Utility/ModuleVersion.h"
#include "define/Template/CRPropertyDecoderJsonPure.h"
#include "define/Template/CRPropertyDecoderVeltrane.h"
#include "define/Template/CRPropertyEncoderJsonPure.h"
#include "define/Template/CRPropertyEncoderVeltrane.h"

namespace ZRDefine {

namespace {
constexpr std::u16string_view kReport = u"Report";
constexpr std::u16string_view kVersion = u"Version";
}  // namespace

ZRDocType DocTypeOf(std::u16string_view text) {
  if (veltrane::IsJsonObjectText(text)) return zrdtJSON;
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
  // JSON does not name the outer object.
  if (!reader.IsItem() && !reader.Is(ElementKind::Object, kReport)) return false;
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

bool LoadTemplateText(CZRObject& report, std::u16string_view text) {
  const auto reader = CreatePropertyDecoder(text);
  return reader && ReadTemplateHeader(*reader) && report.LoadProperties(*reader);
}

}  // namespace ZRDefine
