/*
 * Draws one barcode: it takes the caption's room off the rectangle, encodes the text, fits the
 * modules into what is left, and fills the dark parts before it writes the caption. DrawBarcode
 * selects font and colour before it makes the painter, because the painter reads the height of the
 * current font at once. Draw then checks the rectangle, sets bars_ and follows the linear or the
 * matrix path by the type's row. Bars are placed in the finer unit and texts in pixels, so places
 * are divided by scale_ on their way to a caption.
 */
#include "Reuse/Barcode/CBarcodeBaseImpl.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "Reuse/Barcode/BarcodeTypes.h"
#include "Reuse/Barcode/C1DBarcodeCore.h"
#include "Reuse/Barcode/CDmtxCore.h"
#include "Reuse/Barcode/CPDF417Core.h"
#include "Reuse/Barcode/CQRCodeCore.h"
#include "Reuse/Barcode/LinearText.h"
#include "Reuse/Draw/DrawText.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Messages/Language.h"
#include "platform/text/encoding.h"
#include "user_texts.h"

namespace ZRReuse {

namespace {

using platform::kLayoutDpi;

constexpr std::uint32_t kShiftJis = 932;
constexpr std::int32_t kFineScale = 6, kHighestDpi = 4800;
// Scaled places go no further than this, so that the sum of two fits an integer.
constexpr double kFarthest = 1 << 29;

// Halves go up on both sides of zero. The clamp must come before the cast, since converting a
// double that doesn't fit the integer is undefined.
std::int32_t Rounded(double place) {
  return static_cast<std::int32_t>(std::clamp(std::floor(place + 0.5), -kFarthest, kFarthest));
}

// A painter makes one drawing. It places bars in a finer unit than pixels. That is a sixth of a
// pixel or, with a BarDPI, 1/BarDPI of one, so that 96 units make a dot of the printer.
class BarcodePainter {
 public:
  // The painter keeps references to the settings, the device and the look, so it must not outlive
  // them. A BarDPI above 4800 counts as 4800.
  BarcodePainter(const CBarcodeBaseImpl& settings, CDrawDevice& device, const Rect& rect,
                 const BarcodeLook& look)
      : settings_(settings),
        device_(device),
        look_(look),
        type_(RowOf(settings.BarcodeType)),
        whole_{rect, settings.Direction},
        scale_(settings_.BarDPI > 0 ? std::min(settings_.BarDPI, kHighestDpi) : kFineScale),
        textHeight_(device.CurrentFont()->Height()) {}

  void Draw(std::u16string_view text) {
    const auto* const matrix = std::get_if<MatrixType>(&type_);
    const auto* const linear = std::get_if<LinearType>(&type_);
    if (!matrix && !linear) return;
    // With a text height of 16 the caption takes 16 + 16 = 32 pixels from a matrix symbol, but 16
    // + 2 = 18 from a linear one.
    const std::int32_t gap = matrix ? std::max(textHeight_, 10) : textHeight_ / 8;
    const std::int32_t taken = HasCaption() ? textHeight_ + gap : 0;
    // The edges are multiplied by scale_ below. This limit keeps the products, and the difference
    // of two of them, within 32 bits; at a scale of 6 it is 89478485 pixels. A rectangle that
    // reaches further, is empty or has no height left beside the caption draws nothing.
    const auto farthest = static_cast<std::int32_t>(kFarthest / scale_);
    const Rect reachable{-farthest, -farthest, farthest, farthest};
    if (whole_.Area.IntersectedWith(reachable) != whole_.Area || whole_.Area.IsEmpty() ||
        whole_.Height() <= taken) {
      return;
    }
    const std::int32_t top = IsCaptionAbove() ? taken : 0;
    const Rect area = whole_.Strip(top, top + whole_.Height() - taken).Area;
    bars_ = {{area.left * scale_, area.top * scale_, area.right * scale_, area.bottom * scale_},
             settings_.Direction};

    if (linear) return DrawLinear(*linear, text);
    const std::string bytes = look_.CodePage ? platform::ToBytes(text, look_.CodePage)
                                             : std::string(text.begin(), text.end());
    // The caption is made back from the bytes, so it shows the text as the code page could hold
    // it.
    DrawMatrix(*matrix, EncodeMatrix(*matrix, bytes, text.front()),
               platform::FromBytes(bytes, look_.CodePage));
  }

 private:
  bool HasCaption() const { return settings_.CaptionPosition != zrbcpNone; }
  bool IsCaptionAbove() const { return settings_.CaptionPosition == zrbcpAbove; }

  // Answers the band of the caption, moved by the inset from the edge towards the symbol.
  SymbolFrame Band(std::int32_t inset = 0) const {
    const std::int32_t top = IsCaptionAbove() ? inset : whole_.Height() - textHeight_ - inset;
    return whole_.Strip(top, top + textHeight_);
  }

  // begin and length are in the finer unit, inset is in pixels. At a scale of 6, a begin of 90 and
  // a length of 300 put the caption between pixels 15 and 65.
  void DrawCaption(std::u16string_view text, double begin, double length,
                   std::int32_t inset = 0) const {
    if (!HasCaption()) return;
    DrawBarcodeCaption(device_, text, Band(inset), Rounded(begin / scale_),
                       Rounded((begin + length) / scale_), settings_.CaptionAlignment);
  }

  void Fill(const Rect& part) const {
    // Bars in the colour of the ground would not be seen, so they are skipped.
    if (look_.ForeColor != look_.BackColor)
      device_.FillScaledRect(bars_.RectOf(part), look_.ForeColor);
  }

  // Gives the width of a module in whole dots: the one that is set, or else the most that fit.
  double InWholeDots(double room) const {
    // A room of 250 units holds 2.6 dots of 96 units, so the module gets 2 dots, or 192 units. It
    // never gets less than one dot, even where the room is smaller. A BarWidth below 1 counts as
    // not set.
    const double dots =
        settings_.BarWidth >= 1 ? std::min(settings_.BarWidth, kFarthest) : room / kLayoutDpi;
    return std::max(std::floor(dots), 1.0) * kLayoutDpi;
  }

  // --- linear symbols --------------------------------------------------------------------------

  bool HasDigitsBelowBars(const LinearType& type) const {
    // When this is false, DrawLinear writes an ordinary caption instead, also for retail types.
    return type.Digits.Groups && settings_.CaptionPosition == zrbcpBelow &&
           (settings_.Direction == zrbdLeftToRight || type.Digits.TurnWithBars);
  }

  // Gives where a bar begins and ends across the symbol.
  std::pair<std::int32_t, std::int32_t> ExtentOf(ModuleKind kind, bool hasDigitsBelow) const {
    // At a height of 100 a short bar goes from 60 to 100, and the half bars meet at 50; at an odd
    // height they overlap by one unit. Long bars run on by two thirds of the text height where
    // digits stand below: 15 pixels of text at a scale of 6 add 60 units, or 10 pixels.
    const std::int32_t height = bars_.Height();
    switch (kind) {
      case ModuleKind::ShortBar: return {height - Rounded(height * 2.0 / 5), height};
      case ModuleKind::UpperHalfBar: return {0, Rounded(height / 2.0)};
      case ModuleKind::LowerHalfBar: return {height - Rounded(height / 2.0), height};
      case ModuleKind::LongBar:
        return {0, height + (hasDigitsBelow ? 2 * textHeight_ * scale_ / 3 : 0)};
      default: return {0, height};
    }
  }

  void DrawLinear(const LinearType& type, std::u16string_view text) {
    const C1DBarcodeCore core{settings_.BarcodeType, settings_.CheckSum != 0};
    const LinearSymbol symbol = core.Encode(LinearText(text, type.Characters));
    if (symbol.Runs.empty()) return;
    const double ratio =
        type.Widths == BarWidths::Four ? 2 : type.Ratio.Nearest(settings_.BarRatio);
    // Types with a free ratio bring the setting here unchanged, so zero, negative and huge values
    // are stopped at this point.
    if (!(ratio > 0 && ratio < kFarthest)) return;
    // A ratio of 2 gives widths of 1, 2, 3 and 4 modules. Types with four widths need just these,
    // so BarRatio has no effect on them.
    const std::array widths{1.0, ratio, 1.5 * ratio, 2 * ratio};
    double total = type.Quiet.Before + type.Quiet.After;
    for (const BarRun& run : symbol.Runs) total += widths[run.WidthIndex];

    const double room = bars_.Length();
    // Three ways lead to the module, in the finer unit. With a BarDPI it is a number of whole
    // dots. Else a set BarWidth is converted: 0.5 at 4 pixels per unit and a scale of 6 gives 12.
    // Without either, the symbol fills the room exactly.
    const double module = settings_.BarDPI > 0 ? InWholeDots(room / std::floor(total))
                          : settings_.BarWidth > 0
                              ? settings_.BarWidth * look_.PixelsPerUnit * scale_
                              : room / total;
    // One unit of slack lets a symbol pass that exceeds the room by rounding alone. Symbols in
    // whole dots are not tested, so spare may be negative for them.
    if (settings_.BarDPI <= 0 && total * module > room + 1) {
      return DrawDeviceTextAligned(device_, GetLangString(TextId::BarsTooWide), whole_.Area,
                                   zrtaMiddleCenter);
    }
    const double spare = room - total * module;
    const double begin = settings_.Alignment == zrsaNear     ? 0
                         : settings_.Alignment == zrsaCenter ? spare / 2
                                                             : spare;
    // The quiet zones belong to the aligned length, so the first bar comes after the one in front:
    // 15 modules of 12 units put it 180 units after begin.
    const std::int32_t firstBar = Rounded(begin + Rounded(type.Quiet.Before * module));
    const bool hasDigitsBelow = HasDigitsBelowBars(type);
    FillRuns(symbol.Runs, widths, firstBar, module, hasDigitsBelow);
    if (!hasDigitsBelow) {
      // Types for digits show what the encoder left, with its padding and check digit. The others
      // show the text as it was given.
      const bool isOfDigits = type.Characters == CharacterSet::Digits;
      return DrawCaption(isOfDigits ? platform::FromUtf8(symbol.Caption) : std::u16string(text),
                         begin, total * module);
    }
    // DrawRetailDigits divides by the module's width in pixels and casts places without a clamp.
    // Modules of a hundredth of a pixel or less, and symbols of extreme length, therefore get no
    // digits.
    if (module > scale_ / 100.0 && total * module < kFarthest) {
      DrawRetailDigits(device_, platform::FromUtf8(symbol.Caption), Band(), type.Digits,
                       1.0 * firstBar / scale_, module / scale_);
    }
  }

  void FillRuns(std::span<const BarRun> runs, const std::array<double, 4>& widths,
                std::int32_t firstBar, double module, bool hasDigitsBelow) const {
    // The fills count in the finer unit while this object lives. Captions count in pixels and are
    // drawn after the method has returned.
    const ScaledMode scaled(device_, scale_);
    double modules = 0;
    for (const BarRun& run : runs) {
      // Edges are rounded from the running sum, so errors don't add up and a run begins exactly
      // where the one before ended. Runs of one module of 2.5 units have their edges at 0, 3, 5
      // and 8. Spaces paint nothing but still move the sum on.
      const std::int32_t left = Rounded(firstBar + modules * module);
      modules += widths[run.WidthIndex];
      const auto [top, bottom] = ExtentOf(run.Kind, hasDigitsBelow);
      if (run.Kind != ModuleKind::Space)
        Fill({left, top, Rounded(firstBar + modules * module), bottom});
    }
  }

  // --- two-dimensional symbols -----------------------------------------------------------------

  ModuleGrid EncodeMatrix(const MatrixType& type, const std::string& bytes,
                          char16_t firstUnit) const {
    switch (type.Family) {
      case MatrixFamily::PDF417:
        return CPDF417Core{settings_.PDF417Rows, settings_.PDF417Columns,
                           settings_.PDF417ErrorLevel, settings_.PDF417Simple != 0,
                           1.0 * bars_.Height() / bars_.Length()}
            .Encode(bytes);
      case MatrixFamily::QRCode:
        return CQRCodeCore{type.IsGS1, look_.CodePage == kShiftJis, settings_.QRCodeVersion,
                           settings_.QRCodeErrorLevel, settings_.QRCodeMask}
            .Encode(bytes);
      case MatrixFamily::DataMatrix: {
        // The byte alone proves nothing: in UTF-8 it begins thousands of Chinese characters.
        const bool beginsWithFnc1 = firstUnit == u'\u00E8' && bytes.starts_with(CDmtxCore::kFnc1);
        return CDmtxCore{type.IsGS1, beginsWithFnc1, settings_.DtmxEncoding,
                         settings_.DtmxMatrixSize}
            .Encode(bytes);
      }
    }
    return {};
  }

  void DrawMatrix(const MatrixType& type, const ModuleGrid& grid,
                  std::u16string_view caption) const {
    if (grid.Dark.empty()) return;
    double along = 1.0 * bars_.Length() / grid.Columns, across = 1.0 * bars_.Height() / grid.Rows;
    const bool isSquare = type.Family != MatrixFamily::PDF417;
    // Square modules take the smaller size, are then cut to whole dots, and across is copied last
    // so that both sides stay equal. In an area of 600 by 300 units, 20 by 20 modules get 15 units
    // each and begin at 150. PDF417 keeps its own row height, which is not cut to dots.
    if (isSquare) along = std::min(along, across);
    if (settings_.BarDPI > 0) along = InWholeDots(along);
    if (isSquare) across = along;
    const std::int32_t left = Rounded((bars_.Length() - grid.Columns * along) / 2);
    const std::int32_t top = Rounded((bars_.Height() - grid.Rows * across) / 2);
    FillModules(grid, {left, top}, along, across);
    // The free space above the symbol equals that below it, so as an inset it brings the caption
    // back next to the symbol.
    DrawCaption(caption, left, grid.Columns * along, top / scale_);
  }

  // Dark modules that follow each other in a row are one rectangle.
  void FillModules(const ModuleGrid& grid, Point corner, double along, double across) const {
    const ScaledMode scaled(device_, scale_);
    std::vector<std::int32_t> edges;
    // There is one edge more than columns, so a dark run that reaches the last column finds its
    // right edge too.
    for (int column = 0; column <= grid.Columns; ++column)
      edges.push_back(Rounded(corner.x + column * along));
    for (int row = 0; row < grid.Rows; ++row) {
      const std::int32_t top = Rounded(corner.y + row * across),
                         bottom = Rounded(corner.y + (row + 1) * across);
      const std::uint8_t* const first = &grid.Dark[row * grid.Columns];
      const std::uint8_t* const last = first + grid.Columns;
      // Dark holds the rows one after another, with 1 for a dark module. The row 0 1 1 0 1 gives
      // two rectangles, between edges 1 and 3 and between edges 4 and 5.
      for (auto begin = std::find(first, last, 1); begin != last;) {
        const auto end = std::find(begin, last, 0);
        Fill({edges[begin - first], top, edges[end - first], bottom});
        begin = std::find(end, last, 1);
      }
    }
  }

  const CBarcodeBaseImpl& settings_;
  CDrawDevice& device_;
  const BarcodeLook& look_;
  const BarcodeTypeRow type_;
  const SymbolFrame whole_;  // It counts in pixels, and includes the caption.
  const std::int32_t scale_, textHeight_;
  // Draw sets this after its checks; the methods that place or fill bars must not run before.
  SymbolFrame bars_{};  // It counts in the finer unit.
};

}  // namespace

void CBarcodeBaseImpl::DrawBarcode(CDrawDevice& device, const Rect& rect, std::u16string_view text,
                                   const BarcodeLook& look) const {
  // Draw reads the first character of the text, so an empty one must stop here.
  if (text.empty()) return;
  const FontSelection font(device, look.CaptionFont);
  const TextColorSelection color(device, look.ForeColor);
  BarcodePainter(*this, device, rect, look).Draw(text);
}

}  // namespace ZRReuse
