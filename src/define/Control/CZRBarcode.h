// The control that shows a text as a barcode. Reuse/Barcode/CBarcodeBaseImpl.h encodes and draws
// it.
#pragma once

#include "Reuse/Barcode/CBarcodeBaseImpl.h"
#include "define/Control/ControlKind.h"
#include "define/Control/ExpressionControl.h"
#include "define/Element/GivenValue.h"

namespace ZRDefine {

struct BarcodeSettings : ZRReuse::CBarcodeBaseImpl {
  GivenValue<platform::Text> Text;  // It may hold expressions between [# and #].
};

class CZRBarcode : public ControlKind<CZRBarcode, CZRControl, BarcodeSettings>,
                   public ExpressionControl {
 public:
  using Interface = IZRBarcode;
  static platform::ComPtr<CZRBarcode> Create(ControlOwner& owner);
  explicit CZRBarcode(ControlOwner& owner) : ControlKind(zrctBarcode, owner) {}

  // DataField is a view of Text: it is "Code" while the text is "[#Code#]", and null for a text of
  // any other form.
  std::u16string_view DataField() const;
  void SetDataField(std::u16string_view name);

  const CExpressionText& ParsedText() override;
  void TakeText(ExpressionControl& designed, const CExpressionText::Writer& write) override;
  void CollectSummaries(SummaryCollector& collector) override {
    ParsedText().CollectSummaries(collector);
  }
  // Answers the text that is encoded for the current record.
  platform::Text DisplayText();

  void ChangeUnit(ZRUnit from, ZRUnit to) override;

  static const PropertyTable<CZRBarcode>& Properties();

 protected:
  void Prepare(CZRReport& report) override;
  bool HasChanged() const override { return Text.view() != text_.Text(); }
  void DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) override;

 private:
  CExpressionText text_;
};

}  // namespace ZRDefine
