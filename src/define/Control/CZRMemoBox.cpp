/*
 * Shows a text that may hold expressions and answers it as text, number or cell value. ParsedText
 * calls PrepareIfChanged before it hands out text_, and HasChanged compares Text with what text_
 * holds. Values are built inside Evaluate, which stops a box that reads itself. SourceNumber and
 * GetCellValue look at the first piece only after IsSingleExpression has said yes.
 */
#include "define/Control/CZRMemoBox.h"

#include <algorithm>
#include <cmath>

#include "Reuse/Messages/Messages.h"
#include "Reuse/Model/ScopedValue.h"
#include "define/Report/CZRReport.h"
#include "platform/text/stored_text.h"
#include "shells/IZRMemoBox.h"
#include "user_texts.h"

namespace ZRDefine {

const PropertyTable<CZRMemoBox>& CZRMemoBox::Properties() {
  using Box = CZRMemoBox;
  static const PropertyTable<Box> table{
      Include(CZRTextBox::Properties()),
      TextProperty(u"Text", &Box::Text),
      StringProperty(u"FlowTo", &Box::FlowTo),
      ReadOnly(Property(u"CharacterSpacing", OnRead<std::int32_t>([](Box& box, std::int32_t value) {
                          box.TextFormat->CharacterSpacing = value / 100;
                        }))),
      ReadOnly(Property(u"LineSpacing", OnRead<std::int32_t>([](Box& box, std::int32_t value) {
                          box.TextFormat->LineSpacing = value / 100;
                        }))),
  };
  return table;
}

platform::ComPtr<CZRMemoBox> CZRMemoBox::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRMemoBox>(owner);
}

// Version 5 counted in hundredths and tenths. A spacing below 0 held the width of the characters
// in its last three digits.
static void ConvertFromVersion5(CZRTextFormat& format) {
  if (format.CharacterSpacing < 0) {
    // A spacing of -20150 gives 20150: the last three digits, 150, make a ratio of 1.5, and the
    // leading 20 becomes 200. That is still in hundredths, so the common division below makes it
    // 2.
    const auto packed = static_cast<std::int64_t>(-format.CharacterSpacing);
    format.FontWidthRatio = packed % 1000 / 100.0;
    format.CharacterSpacing = packed / 1000 * 10.0;
  }
  format.CharacterSpacing /= 100;
  format.LineSpacing /= 100;
  format.TextAngle /= 10;
}

bool CZRMemoBox::LoadProperties(CRPropertyDecoderBase& reader) {
  const bool loaded = ControlKind::LoadProperties(reader);
  // The base has to fill TextFormat first. Converting twice would divide the values twice.
  if (reader.Version == 5) ConvertFromVersion5(*TextFormat);
  return loaded;
}

// --- the text --------------------------------------------------------------------------------

void CZRMemoBox::Prepare(CZRReport& report) {
  text_.Parse(report, Text);
  // A new text gets a fresh chance, since Evaluate refuses to work while this flag is set.
  ReadsItself = false;
}

const CExpressionText& CZRMemoBox::ParsedText() {
  PrepareIfChanged();
  return text_;
}

void CZRMemoBox::SetMadeText(CExpressionText::Made made) {
  // The text is copied before made is moved from in the next line.
  Text = made.text;
  text_.SetOrigin(std::move(made));
}

void CZRMemoBox::TakeText(ExpressionControl& designed, const CExpressionText::Writer& write) {
  SetMadeText(designed.ParsedText().With(write));
}

// A text that shows itself, perhaps by way of others, has no value.
template <class Make>
auto CZRMemoBox::Evaluate(const Make& make) -> decltype(make()) {
  if (ReadsItself || !OwnerReport()) return {};
  // Making the value may lead back to this box through others. Both flags fall back at every exit,
  // also when make throws.
  const ZRReuse::ScopedValue reading(IsBeingRead, true), evaluating(evaluating_, true);
  auto value = make();
  // The flag was clear on entry, so it was set while make ran, and the value is dropped. It stays
  // set, so the message appears once and not at every reading until Prepare clears it.
  if (!ReadsItself) return value;
  ZRReuse::ShowMessageIfEnabled(ZRReuse::GetLangString(TextId::MemoBoxInItself, {Name, Text}),
                                ZRReuse::MessageStyle::Information);
  return {};
}

std::u16string_view CZRMemoBox::GetValueText(platform::Text& buffer) {
  const auto& text = ParsedText();
  // A text without pieces needs no evaluation. The view then points to the member, not to buffer.
  if (text.Pieces().empty()) return Text;
  if (LacksValues()) return {};
  const auto* const report = OwnerReport();
  const bool hasPages = report && report->DisplayMode() != zrrdmScreenView;
  // The screen view has no pages, so a text that uses their numbers stays blank there.
  if (!hasPages && text.UsesPageNumbers()) return {};
  buffer = Evaluate([&] { return WantsDigits() ? text.BuildDigits() : text.BuildText(); });
  return buffer;
}

// --- the number ------------------------------------------------------------------------------

bool CZRMemoBox::IsSingleExpression() {
  // ParsedText must come first: it brings text_ up to date, and its answer ensures that piece 0
  // exists.
  return ParsedText().IsSingleExpression() && text_.Pieces()[0].expression->ShowsNumber();
}

double CZRMemoBox::EvaluateNumber() {
  return Evaluate([&] { return text_.Pieces()[0].expression->Evaluate(); });
}

double CZRMemoBox::GetNumericValue() {
  // The parent's group moves to its record before the expression is evaluated. GetCellValue calls
  // EvaluateNumber directly and skips this move.
  if (auto* const owner = Parent()) owner->MoveGroupToRecord();
  return EvaluateNumber();
}

std::optional<double> CZRMemoBox::SourceNumber() {
  return IsSingleExpression() ? std::optional(GetNumericValue()) : std::nullopt;
}

double CZRMemoBox::AsFloat() {
  // This tests for presence, not for the value, so an expression that yields 0 answers 0 and does
  // not fall through to the digits.
  if (const auto number = SourceNumber()) return *number;
  return platform::FloatOfField(SourceDigits());
}

platform::Text CZRMemoBox::_ExportXlsFormat() {
  if (!IsSingleExpression()) return {};
  return text_.Pieces()[0].expression->GetExcelFormat();
}

CellValue CZRMemoBox::GetCellValue() {
  if (!IsSingleExpression()) return {.Type = zrftString};
  if (LacksValues()) return {};
  const bool isNumber = text_.Pieces()[0].expression->ShowsOwnNumber();
  // The number is passed along in either case; only the type tells whether the cell counts as a
  // number or a string.
  return {EvaluateNumber(), {}, isNumber ? zrftFloat : zrftString};
}

}  // namespace ZRDefine
