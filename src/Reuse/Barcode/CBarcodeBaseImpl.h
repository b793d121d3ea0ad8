// The barcode engine: it holds the settings of a barcode and draws a text with them on any device.
//
// The text becomes bytes, and one of four encoders (C1DBarcodeCore, CPDF417Core, CQRCodeCore,
// CDmtxCore) turns those into a symbol (Symbols.h). The symbol is placed in a SymbolFrame, which
// hides its direction, and BarcodeCaption writes the text beside it. Nothing is kept between
// drawings.
#pragma once

#include "Reuse/Draw/CDrawDevice.h"
#include "zregn6.h"

namespace ZRReuse {

struct BarcodeLook {
  const Font* CaptionFont;
  OLE_COLOR ForeColor;
  // This colour lies below the barcode already, so the spaces are not painted.
  OLE_COLOR BackColor;
  double PixelsPerUnit;  // BarWidth counts in this unit.
  // The text becomes bytes in this code page. With 0 each character gives its low byte.
  std::uint32_t CodePage;
};

struct CBarcodeBaseImpl {
  ZRBarcodeType BarcodeType = zrbtCode39;
  ZRBarcodeDirection Direction = zrbdLeftToRight;
  // Alignment places a linear symbol along its direction.
  ZRStringAlignment Alignment = zrsaCenter;
  ZRBarcodeCaptionPosition CaptionPosition = zrbcpBelow;
  ZRStringAlignment CaptionAlignment = zrsaCenter;
  // BarWidth is the width of a narrow bar, in the report's unit or, with a BarDPI, in whole dots of
  // the printer. With 0 the symbol fits its rectangle.
  double BarWidth = 0;
  double BarRatio = 2.0;  // A wide bar is this many times as wide as a narrow one.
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
  std::int32_t DtmxModuleSize = 0;  // Templates keep it, but the rectangle decides the size.

  // Draws nothing for a text that can't be encoded, and a notice for bars that are too wide for
  // the rectangle. A BarRatio that the type doesn't allow becomes the nearest one.
  void DrawBarcode(CDrawDevice& device, const Rect& rect, std::u16string_view text,
                   const BarcodeLook& look) const;
};

}  // namespace ZRReuse
