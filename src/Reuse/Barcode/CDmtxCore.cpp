#include "Reuse/Barcode/CDmtxCore.h"

#include <dmtx.h>

#include <memory>

#include "Reuse/Barcode/GS1Text.h"

namespace ZRReuse {

namespace {

constexpr std::size_t kMostBytes = 3116;  // The largest symbol holds this many digits.
constexpr char kGroupSeparator = 29;

struct EncoderEnd {
  void operator()(DmtxEncode* encoder) const { dmtxEncodeDestroy(&encoder); }
};

// Gives the library's number for a property's value, or the automatic choice for an unknown one.
int NumberOf(int value, int first, int count, int automatic) {
  return value >= first && value < first + count ? value - first : automatic;
}

}  // namespace

ModuleGrid CDmtxCore::Encode(std::string text) const {
  if (IsGS1) text = kFnc1 + ParseGS1Text(text, kGroupSeparator);
  // The library ends the process at a FNC1 that stands alone, or after other bytes.
  const bool hasFnc1 = IsGS1 || BeginsWithFnc1;
  if (hasFnc1 && (text.size() < 2 || text.find(kFnc1, 1) != text.npos)) return {};
  const std::unique_ptr<DmtxEncode, EncoderEnd> encoder(dmtxEncodeCreate());
  if (!encoder || text.empty() || text.size() > kMostBytes) return {};

  dmtxEncodeSetProp(encoder.get(), DmtxPropScheme, NumberOf(Encoding, 3, 6, DmtxSchemeAutoBest));
  dmtxEncodeSetProp(encoder.get(), DmtxPropSizeRequest,
                    NumberOf(MatrixSize, 4, 30, DmtxSymbolSquareAuto));
  if (hasFnc1) dmtxEncodeSetProp(encoder.get(), DmtxPropFnc1, static_cast<unsigned char>(kFnc1));
  // The library always paints a picture too, which is of no use here and so is kept small.
  dmtxEncodeSetProp(encoder.get(), DmtxPropModuleSize, 1);
  dmtxEncodeSetProp(encoder.get(), DmtxPropMarginSize, 0);
  auto* const bytes = reinterpret_cast<unsigned char*>(text.data());
  if (dmtxEncodeDataMatrix(encoder.get(), static_cast<int>(text.size()), bytes) != DmtxPass)
    return {};

  const DmtxRegion& region = encoder->region;
  ModuleGrid grid{region.symbolCols, region.symbolRows};
  for (int row = grid.Rows; row-- > 0;) {  // The library's row 0 is at the bottom.
    for (int column = 0; column < grid.Columns; ++column) {
      const int status = dmtxSymbolModuleStatus(encoder->message, region.sizeIdx, row, column);
      grid.Dark.push_back((status & DmtxModuleOnRGB) != 0);
    }
  }
  return grid;
}

}  // namespace ZRReuse
