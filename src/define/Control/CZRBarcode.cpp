/*
 * Keeps a barcode's content in one property, Text, and turns it into the string that is encoded. A
 * field name set through DataField is stored as an expression inside Text. ParsedText brings text_
 * up to date with Text, DisplayText evaluates the parsed pieces for the current record, and
 * DrawContent hands the result to the drawing code with font, colours and scale. Evaluation has to
 * start from ParsedText, because text_ may still belong to an earlier Text.
 */
#include "define/Control/CZRBarcode.h"

#include "Reuse/Barcode/BarcodeTypes.h"
#include "Reuse/Expression/ExpressionMarks.h"
#include "Reuse/Format/ColorTag.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Numbers/LengthUnit.h"
#include "define/Report/CZRReport.h"
#include "enum_names.h"
#include "shells/IZRBarcode.h"

namespace ZRDefine {

namespace {

using ZRReuse::kClosingMark;
using ZRReuse::kOpeningMark;

// Each instance is a plain predicate for When, so the answer follows the BarcodeType that the
// control has at the moment of the call.
template <ZRReuse::MatrixFamily family>
bool Is(CZRBarcode& barcode) {
  return ZRReuse::IsOfFamily(barcode.BarcodeType, family);
}

}  // namespace

const PropertyTable<CZRBarcode>& CZRBarcode::Properties() {
  using Barcode = CZRBarcode;
  using enum ZRReuse::MatrixFamily;
  static const PropertyTable<Barcode> table{
      Include(CZRControl::Properties()),
      EnumProperty(u"BarcodeType", &Barcode::BarcodeType, ZRReuse::ZRBarcodeTypeNames),
      EnumProperty(u"Direction", &Barcode::Direction, ZRReuse::ZRBarcodeDirectionNames),
      EnumProperty(u"Alignment", &Barcode::Alignment, ZRReuse::ZRStringAlignmentNames),
      EnumProperty(u"CaptionPosition", &Barcode::CaptionPosition,
                   ZRReuse::ZRBarcodeCaptionPositionNames),
      EnumProperty(u"CaptionAlignment", &Barcode::CaptionAlignment,
                   ZRReuse::ZRStringAlignmentNames),
      Property(u"BarWidth", &Barcode::BarWidth),
      Property(u"BarRatio", &Barcode::BarRatio),
      Property(u"BarDPI", &Barcode::BarDPI),
      Property(u"CheckSum", &Barcode::CheckSum),
      // Early templates name a field in place of the text, or beside it. The field wins.
      TextProperty(u"Text", GetSet([](Barcode& barcode) { return barcode.Text.Given().view(); },
                                   [](Barcode& barcode, platform::Text text) {
                                     // Text is taken only while none is there, so it can't replace
                                     // a field that was read before it. A field read later
                                     // overwrites the text. Text "12" and DataField "Code" thus
                                     // give "[#Code#]" in either order.
                                     if (barcode.Text.IsNull()) barcode.Text = std::move(text);
                                   })),
      ReadOnly(StringProperty(u"DataField", OnRead(&Barcode::SetDataField))),
      NestedObject(u"Font", &Barcode::Font),
      When(Is<PDF417>, Property(u"PDF417Rows", &Barcode::PDF417Rows)),
      When(Is<PDF417>, Property(u"PDF417Columns", &Barcode::PDF417Columns)),
      When(Is<PDF417>, Property(u"PDF417ErrorLevel", &Barcode::PDF417ErrorLevel)),
      When(Is<PDF417>, Property(u"PDF417Simple", &Barcode::PDF417Simple)),
      When(Is<QRCode>, Property(u"QRCodeVersion", &Barcode::QRCodeVersion)),
      When(Is<QRCode>, Property(u"QRCodeErrorLevel", &Barcode::QRCodeErrorLevel)),
      When(Is<QRCode>, Property(u"QRCodeMask", &Barcode::QRCodeMask)),
      When(Is<DataMatrix>,
           EnumProperty(u"DtmxEncoding", &Barcode::DtmxEncoding, ZRReuse::ZRDtmxEncodingNames)),
      When(Is<DataMatrix>, EnumProperty(u"DtmxMatrixSize", &Barcode::DtmxMatrixSize,
                                        ZRReuse::ZRDtmxMatrixSizeNames)),
      When(Is<DataMatrix>, Property(u"DtmxModuleSize", &Barcode::DtmxModuleSize)),
  };
  return table;
}

platform::ComPtr<CZRBarcode> CZRBarcode::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRBarcode>(owner);
}

std::u16string_view CZRBarcode::DataField() const {
  const std::u16string_view text = Text;
  const std::size_t marks = kOpeningMark.size() + kClosingMark.size();
  // The marks take 4 characters, so "[#Code#]" with its 8 gives the 4 from index 2. The length
  // test keeps out "[#]", which starts and ends with the marks only because they share a
  // character; its length minus 4 would wrap around.
  if (text.size() < marks || !text.starts_with(kOpeningMark) || !text.ends_with(kClosingMark))
    return {};
  return text.substr(kOpeningMark.size(), text.size() - marks);
}

void CZRBarcode::SetDataField(std::u16string_view name) {
  // An empty name clears the text instead of leaving the marks with nothing between them.
  Text = name.empty() ? platform::Text(name)
                      : std::u16string(kOpeningMark).append(name).append(kClosingMark);
}

void CZRBarcode::Prepare(CZRReport& report) { text_.Parse(report, Text); }

const CExpressionText& CZRBarcode::ParsedText() {
  PrepareIfChanged();
  return text_;
}

void CZRBarcode::TakeText(ExpressionControl& designed, const CExpressionText::Writer& write) {
  auto made = designed.ParsedText().With(write);
  Text = made.text;
  // Text must be set before this line, because made is moved from here.
  text_.SetOrigin(std::move(made));
}

platform::Text CZRBarcode::DisplayText() {
  // A text without pieces is answered as it stands, so a colour tag is removed only from evaluated
  // texts.
  if (ParsedText().Pieces().empty()) return Text;
  if (IsEmptyWithoutValues && text_.LacksValues()) return {};
  // The flag makes PrepareIfChanged return at once, so text_ isn't parsed anew while BuildText
  // walks it. It is set after ParsedText, which could not prepare anything otherwise.
  const ZRReuse::ScopedValue evaluating(evaluating_, true);
  const std::u16string text = OwnerReport() ? text_.BuildText() : std::u16string();
  return ZRReuse::WithoutColorTag(text);
}

void CZRBarcode::ChangeUnit(ZRUnit from, ZRUnit to) {
  ControlKind::ChangeUnit(from, to);
  // With a BarDPI the width is a number of dots, which doesn't depend on the report's unit: 3 dots
  // stay 3.
  const bool countsDots = BarDPI > 0;
  if (!countsDots) BarWidth = ZRReuse::ConvertLengthUnit(BarWidth, from, to);
}

void CZRBarcode::DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) {
  const auto* const report = OwnerReport();
  // Scale and code page come from the report, so nothing is drawn without one.
  if (!report) return;
  DrawBarcode(device, content, DisplayText(),
              {.CaptionFont = Font->UsingFont(),
               .ForeColor = ForeColor,
               .BackColor = GetEffectiveBackColor(),
               .PixelsPerUnit = report->PixelsPerUnit(),
               .CodePage = static_cast<std::uint32_t>(report->CodePage)});
}

}  // namespace ZRDefine
