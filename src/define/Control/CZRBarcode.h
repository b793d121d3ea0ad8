// A barcode of a text.
#pragma once

#include "Reuse/Barcode/CBarcodeBaseImpl.h"
#include "define/Control/ControlKind.h"
#include "define/Expression/CExpressionText.h"

namespace ZRDefine {

struct BarcodeSettings : ZRReuse::CBarcodeBaseImpl {
  platform::Text Text;  // with expressions between [# and #]
};

class CZRBarcode : public ControlKind<CZRBarcode, CZRControl, BarcodeSettings> {
 public:
  using Interface = IZRBarcode;
  static platform::ComPtr<CZRBarcode> Create(ControlOwner& owner);
  explicit CZRBarcode(ControlOwner& owner) : ControlKind(zrctBarcode, owner) {}

  // The one expression that the text consists of; null for any other text.
  std::u16string_view DataField() const;
  void SetDataField(std::u16string_view name);

  const CExpressionText& ParsedText();
  void CollectSummaries(SummaryCollector& collector) override {
    ParsedText().CollectSummaries(collector);
  }
  platform::Text DisplayText();  // what the barcode holds for the current record

  void ChangeUnit(ZRUnit from, ZRUnit to) override;

  static const PropertyTable<CZRBarcode>& Properties();

 protected:
  void Prepare(CZRReport& report) override;
  void DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) override;

 private:
  CExpressionText text_;
};

}  // namespace ZRDefine
