// The settings of a barcode, and the way from a text to its bars and its caption on a device.
#pragma once

#include "Reuse/Draw/CDrawDevice.h"
#include "zregn6.h"

namespace ZRReuse {

struct BarcodeLook {
  const Font* CaptionFont;
  OLE_COLOR ForeColor;
  OLE_COLOR BackColor;     // what lies below; spaces are left as they are
  double PixelsPerUnit;    // of the report, in which BarWidth counts
  std::uint32_t CodePage;  // in which the text becomes bytes; 0 takes the low byte of each unit
};

struct CBarcodeBaseImpl {
  ZRBarcodeType BarcodeType = zrbtCode39;
  ZRBarcodeDirection Direction = zrbdLeftToRight;
  ZRStringAlignment Alignment = zrsaCenter;  // of a linear symbol, along its direction
  ZRBarcodeCaptionPosition CaptionPosition = zrbcpBelow;
  ZRStringAlignment CaptionAlignment = zrsaCenter;
  // The width of a narrow bar in the report's unit or, with a BarDPI, in whole dots of the printer.
  // With 0 the symbol fits its rectangle.
  double BarWidth = 0;
  double BarRatio = 2.0;  // of a wide bar's width to a narrow one's
  std::int32_t BarDPI = 0;
  VARIANT_BOOL CheckSum = 0;

  std::int32_t PDF417Rows = 0;
  std::int32_t PDF417Columns = 0;
  std::int32_t PDF417ErrorLevel = 0;
  VARIANT_BOOL PDF417Simple = 0;
  std::int32_t QRCodeVersion = 0;
  std::int32_t QRCodeErrorLevel = 1;
  std::int32_t QRCodeMask = 0;
  ZRDtmxEncoding DtmxEncoding = zrdtmxeAuto;
  ZRDtmxMatrixSize DtmxMatrixSize = zrdtmxmsAuto;
  std::int32_t DtmxModuleSize = 0;  // templates keep it, but the rectangle decides

  // Draws nothing for a text that can't be encoded, and a notice for bars that are too wide for
  // the rectangle. It leaves BarRatio within what the type allows.
  void DrawBarcode(CDrawDevice& device, const Rect& rect, std::u16string_view text,
                   const BarcodeLook& look);
};

}  // namespace ZRReuse
