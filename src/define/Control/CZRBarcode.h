// A barcode of a text.
#pragma once

#include "define/Control/ControlKind.h"
#include "define/Expression/CExpressionText.h"

namespace ZRDefine {

struct BarcodeSettings {
  ZRBarcodeType BarcodeType = zrbtCode39;
  ZRBarcodeDirection Direction = zrbdLeftToRight;
  ZRStringAlignment Alignment = zrsaCenter;
  ZRBarcodeCaptionPosition CaptionPosition = zrbcpBelow;
  ZRStringAlignment CaptionAlignment = zrsaCenter;
  double BarWidth = 0;    // of a narrow bar; 0 fits the barcode into the control
  double BarRatio = 2.0;  // of a wide bar's width to a narrow one's
  std::int32_t BarDPI = 0;
  VARIANT_BOOL CheckSum = 0;
  platform::Text Text;  // with expressions between [# and #]

  std::int32_t PDF417Rows = 0;
  std::int32_t PDF417Columns = 0;
  std::int32_t PDF417ErrorLevel = 0;
  VARIANT_BOOL PDF417Simple = 0;
  std::int32_t QRCodeVersion = 0;
  std::int32_t QRCodeErrorLevel = 1;
  std::int32_t QRCodeMask = 0;
  ZRDtmxEncoding DtmxEncoding = zrdtmxeAuto;
  ZRDtmxMatrixSize DtmxMatrixSize = zrdtmxmsAuto;
  std::int32_t DtmxModuleSize = 0;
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

  static const PropertyTable<CZRBarcode>& Properties();

 protected:
  void Prepare(CZRReport& report) override;
  void DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) override;

 private:
  CExpressionText text_;
};

}  // namespace ZRDefine
