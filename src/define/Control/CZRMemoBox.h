// The text box whose text may hold expressions between [# and #].
#pragma once

#include "define/Control/CZRTextBox.h"
#include "define/Control/ExpressionControl.h"
#include "define/Element/GivenValue.h"

namespace ZRDefine {

struct MemoBoxSettings {
  GivenValue<platform::Text> Text;
  platform::Text FlowTo;  // The box of this name takes what does not fit here.
};

class CZRMemoBox : public ControlKind<CZRMemoBox, CZRTextBox, MemoBoxSettings>,
                   public ExpressionControl {
 public:
  using Interface = IZRMemoBox;
  static platform::ComPtr<CZRMemoBox> Create(ControlOwner& owner);
  explicit CZRMemoBox(ControlOwner& owner) : ControlKind(zrctMemoBox, owner) {}

  // Answers the value of a single expression, else the number with which the shown text begins.
  double AsFloat();
  // Answers whether the text is nothing but one expression, which shows a number in a plain format.
  bool IsSingleExpression();
  // Answers the value of that single expression, which the box must have.
  double GetNumericValue();
  const CExpressionText& ParsedText() override;
  void TakeText(ExpressionControl& designed, const CExpressionText::Writer& write) override;
  void SetMadeText(CExpressionText::Made made);
  void CollectSummaries(SummaryCollector& collector) override {
    ParsedText().CollectSummaries(collector);
  }

  std::optional<double> SourceNumber() override;

  platform::Text _ExportXlsFormat() override;
  CellValue GetCellValue() override;

  // These reach into the text format, in the units of early versions: tenths of a degree for the
  // angle, and hundredths for the spacings.
  ZRTextOrientation TextOrientation() const { return TextFormat->TextOrientation; }
  void SetTextOrientation(ZRTextOrientation value) { TextFormat->TextOrientation = value; }
  double TextAngle() const { return TextFormat->TextAngle * 10; }
  void SetTextAngle(double value) { TextFormat->TextAngle = value / 10; }
  double CharacterSpacing() const { return TextFormat->CharacterSpacing * 100; }
  void SetCharacterSpacing(double value) { TextFormat->CharacterSpacing = value / 100; }
  double LineSpacing() const { return TextFormat->LineSpacing * 100; }
  void SetLineSpacing(double value) { TextFormat->LineSpacing = value / 100; }
  VARIANT_BOOL HtmlTags() const { return TextFormat->HtmlTags; }
  void SetHtmlTags(VARIANT_BOOL value) { TextFormat->HtmlTags = value; }

  bool LoadProperties(CRPropertyDecoderBase& reader) override;
  static const PropertyTable<CZRMemoBox>& Properties();

 protected:
  void Prepare(CZRReport& report) override;
  bool HasChanged() const override { return Text.view() != text_.Text(); }
  std::u16string_view GetValueText(platform::Text& buffer) override;

 private:
  template <class Make>
  auto Evaluate(const Make& make) -> decltype(make());
  double EvaluateNumber();
  bool LacksValues() const { return IsEmptyWithoutValues && text_.LacksValues(); }

  CExpressionText text_;
};

}  // namespace ZRDefine
