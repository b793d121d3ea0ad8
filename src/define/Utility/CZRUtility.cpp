#include "define/Utility/CZRUtility.h"

#include <algorithm>

#include "Reuse/Format/CDateFormat.h"
#include "Reuse/Format/CValueFormatter.h"
#include "Reuse/Numbers/TruncateToInteger.h"
#include "Reuse/Window/UserInterface.h"
#include "Reuse/ZRDataSource/DataLocation.h"
#include "Reuse/ZRDataSource/HttpTransfer.h"
#include "define/Element/MeasureText.h"
#include "define/Report/CZRReport.h"
#include "platform/compression/zlib.h"
#include "platform/printing/printer.h"
#include "platform/text/encoding.h"
#include "shells/IZRUtility.h"

namespace ZRDefine {

using platform::Text;
using platform::Variant;

CZRUtility& CZRUtility::Instance() {
  thread_local const auto utility = [] {
    auto made = platform::MakeObject<CZRUtility>();
    made->LeaveModuleUnlocked();
    return made;
  }();
  return *utility;
}

platform::ComPtr<CZRPicture> CZRUtility::CreatePicture() const {
  auto picture = CZRPicture::Create();
  picture->Report = CurrentReport;
  return picture;
}

platform::ComPtr<CZRRecordset> CZRUtility::CreateRecordset() const {
  return CZRRecordset::Create(RecordsetOwner::Host, CurrentReport.get());
}

// --- numbers, dates, colours -----------------------------------------------------------------

std::u16string CZRUtility::NumberFormat(double value, std::u16string_view format) const {
  return ZRReuse::CValueFormatter(format).Format(value);
}

std::u16string CZRUtility::NumberFormatToBigHZ(double value, std::int32_t decimals) const {
  std::u16string format = u"$$0";
  const auto places = static_cast<std::size_t>(std::clamp(decimals, 0, 99));
  if (places > 0) format += u'.' + std::u16string(places, u'0');
  return NumberFormat(value, format);
}

std::u16string CZRUtility::NumberFormatToBigHZAmount(double value) const {
  return NumberFormat(value, u"$$");
}

std::u16string CZRUtility::DateTimeFormat(DATE date, std::u16string_view format) const {
  return ZRReuse::CDateFormat(format).Format(date);
}

OLE_COLOR CZRUtility::ColorFromRGB(std::int32_t red, std::int32_t green, std::int32_t blue) const {
  const auto byte = [](std::int32_t part) { return static_cast<OLE_COLOR>(part & 0xFF); };
  return byte(red) | byte(green) << 8 | byte(blue) << 16;
}

// --- bytes and requests ----------------------------------------------------------------------

Variant CZRUtility::GZCompress(const VARIANT& value) const {
  const auto bytes = platform::BytesOf(value);
  if (!bytes) return {};
  const auto packed = platform::Deflate(*bytes);
  return Variant::Bytes(packed.data(), packed.size());
}

Variant CZRUtility::GZUncompress(const VARIANT& value) const {
  const auto packed = platform::BytesOf(value);
  const auto bytes = packed ? platform::Inflate(*packed) : std::nullopt;
  return bytes ? Variant::Bytes(bytes->data(), bytes->size()) : Variant();
}

static std::optional<std::string> RequestBody(const VARIANT& data) {
  if (const auto bytes = platform::BytesOf(data)) return std::string(*bytes);
  Variant text;
  const VARIANT direct = platform::Dereferenced(data);
  if (direct.vt == VT_EMPTY || direct.vt == VT_NULL) return std::nullopt;
  if (FAILED(VariantChangeType(text, direct, VT_BSTR))) {
    throw platform::HResultError{DISP_E_TYPEMISMATCH};
  }
  return platform::ToUtf8(platform::ViewOf(text.bstr));
}

void CZRUtility::HTTPRequestSend(std::u16string_view url, const VARIANT& data) const {
  const auto location = ZRReuse::ResolveDataURL(url);
  if (!location || location->isLocal) return;
  try {
    ZRReuse::HTTPSend(location->address, location->MethodOr("POST"), RequestBody(data));
  } catch (const ZRReuse::CZRException& error) {
    ZRReuse::ShowTemplateLoadFailMessage(url, false, error.Text());
  }
}

void CZRUtility::AppendResponseString(std::u16string_view name, std::u16string_view value) {
  response_.Root.AddString(std::u16string(name), std::u16string(value));
}

void CZRUtility::AppendResponseNumber(std::u16string_view name, double value) {
  response_.Root.AddNumber(std::u16string(name), value);
}

void CZRUtility::AppendResponseBoolean(std::u16string_view name, VARIANT_BOOL value) {
  response_.Root.AddBoolean(std::u16string(name), value);
}

std::u16string CZRUtility::TransferResponse() {
  auto text = response_.ToText();
  response_.Root.Clear();
  return text;
}

// --- the user --------------------------------------------------------------------------------

void CZRUtility::Alert(std::u16string_view text) {
  ZRReuse::ShowMessage(text, ZRReuse::MessageStyle::Information);
}

std::u16string CZRUtility::_GetResString(std::int32_t id) const {
  return ZRReuse::GetLangString(static_cast<TextId>(id));
}

std::u16string CZRUtility::ShowFolderDialog() const {
  return ZRReuse::CurrentUserInterface().ChooseFolder({});
}

std::u16string CZRUtility::ShowOpenFileDialog(std::u16string_view type,
                                              std::u16string_view extension,
                                              std::u16string_view proposed) const {
  return ZRReuse::CurrentUserInterface().ChooseOpenFile(type, extension, proposed);
}

std::u16string CZRUtility::ShowSaveFileDialog(std::u16string_view type,
                                              std::u16string_view extension,
                                              std::u16string_view proposed) const {
  return ZRReuse::CurrentUserInterface().ChooseSaveFile(type, extension, proposed);
}

// --- printers --------------------------------------------------------------------------------

std::int32_t CZRUtility::GetPrinterCount() const {
  return static_cast<std::int32_t>(platform::ListPrinters().size());
}

Text CZRUtility::GetPrinterName(std::int32_t index) const {
  const auto printers = platform::ListPrinters();
  const auto position = static_cast<std::size_t>(index) - 1;
  return position < printers.size() ? Text(printers[position]->name) : Text();
}

std::int32_t CZRUtility::GetPrinterPaperCount(std::u16string_view name) {
  if (paperPrinter_ != name) {
    const auto printers = platform::ListPrinters();
    const auto printer = std::ranges::find_if(
        printers, [&](const auto& each) { return name.empty() || each->name == name; });
    papers_ =
        printer == printers.end() ? std::vector<platform::PrinterPaper>() : (*printer)->Papers();
    paperPrinter_ = name;
  }
  return static_cast<std::int32_t>(papers_.size());
}

Text CZRUtility::GetPrinterPaperName(std::int32_t index) const {
  const auto position = static_cast<std::size_t>(index) - 1;
  return position < papers_.size() ? Text(papers_[position].name) : Text();
}

// --- texts -----------------------------------------------------------------------------------

static const platform::Font* FontIn(const CZRFont* font) {
  return font ? font->UsingFont() : nullptr;
}

std::int32_t CZRUtility::FormatTextHeight(std::u16string_view text, std::int32_t width,
                                          const CZRTextFormat* format, const CZRFont* font) const {
  return MeasureTextHeight(text, width, format, FontIn(font));
}

std::int32_t CZRUtility::FormatTextWidth(std::u16string_view text, const CZRTextFormat* format,
                                         const CZRFont* font) const {
  return MeasureTextWidth(text, format, FontIn(font));
}

std::int32_t CZRUtility::FormatTextOutLen(std::u16string_view text, std::int32_t width,
                                          std::int32_t height, const CZRTextFormat* format,
                                          const CZRFont* font) const {
  return MeasureTextLength(text, {width, height}, ValuesOf(format), FontIn(font));
}

void CZRUtility::CalcCurveControlPoints(double firstX, double firstY, double x, double y,
                                        double afterX, double afterY) {
  const auto point = [](double left, double top) {
    return platform::Point{ZRReuse::TruncateToInteger(left), ZRReuse::TruncateToInteger(top)};
  };
  bend_ =
      ZRReuse::CalcCurveControlPoints(point(firstX, firstY), point(x, y), point(afterX, afterY));
}

// --- settings of the process -----------------------------------------------------------------

void CZRUtility::SetShrinkFontMinWidthRatio(double value) const {
  ZRReuse::TextRules().ShrinkFontMinWidthRatio = value > 0.5 ? std::min(value, 1.0) : 0.5;
}

void CZRUtility::GetSkin(std::int32_t& red, std::int32_t& green, std::int32_t& blue,
                         std::int32_t& style) const {
  const auto& skin = ZRReuse::ViewerSettings().Skin;
  red = skin.red, green = skin.green, blue = skin.blue, style = skin.style;
}

void CZRUtility::SetSkin(std::int32_t red, std::int32_t green, std::int32_t blue,
                         std::int32_t style) {
  const auto byte = [](std::int32_t part) { return static_cast<std::uint8_t>(part); };
  ZRReuse::ViewerSettings().Skin = {byte(red), byte(green), byte(blue), style};
}

}  // namespace ZRDefine
