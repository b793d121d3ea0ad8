/*
 * Maps a barcode type to the row that says how it is encoded and drawn. Small adapters bring
 * encoders with different parameters to the one signature the table needs. Some adapters also
 * change the text they get by reference: they pad it, cut it or add a check digit, and the caller
 * takes the changed text as the caption. For EAN and UPC-E the length is settled first, because
 * the check digit is computed from the fitted text.
 */
#include "Reuse/Barcode/BarcodeTypes.h"

#include <limits>

#include "Reuse/Barcode/GS1Text.h"

namespace ZRReuse {

namespace {

// Pads with zeros in front, or cuts the end off.
std::string& FitTextLength(std::string& text, std::size_t length) {
  // Padding first also keeps erase from throwing, as the position is then never past the end. For
  // a length of 4, 12 becomes 0012 and 12345 becomes 1234.
  if (text.size() < length) text.insert(0, length - text.size(), '0');
  return text.erase(length);
}

// --- the encoders as the table needs them -------------------------------------------------------

template <Bars (*encode)(std::string_view)>
Bars Unchanged(std::string& text, bool) {
  return encode(text);
}

// This code takes digits in pairs, so an odd count gets a zero in front: 123 becomes 0123.
Bars Interleaved25(std::string& text, bool) {
  return EncodeInterleaved25(FitTextLength(text, text.size() + text.size() % 2));
}

Bars Itf14(std::string& text, bool) { return EncodeInterleaved25(FitTextLength(text, 14)); }

template <bool isExtended>
Bars Code39(std::string& text, bool checkSum) {
  return EncodeCode39(text, isExtended, checkSum);
}

template <bool isExtended>
Bars Code93(std::string& text, bool) {
  return EncodeCode93(text, isExtended);
}

template <CodeSet set>
Bars Code128(std::string& text, bool) {
  return EncodeCode128(text, set);
}

template <CodeSet set>
Bars GS1Code128(std::string& text, bool) {
  return EncodeCode128(ParseGS1Text(text, ' '), set);
}

Bars Code128Auto(std::string& text, bool) { return EncodeCode128Auto(text, false); }

Bars GS1Code128Auto(std::string& text, bool) {
  return EncodeCode128Auto(ParseGS1Text(text, ' '), true);
}

template <std::size_t length>
Bars Ean(std::string& text, bool checkSum) {
  // checkSum counts as 0 or 1 here and keeps a place free for the check digit. With it, Ean<8>
  // makes 0012345 of 12345 and then appends the eighth digit.
  FitTextLength(text, length - checkSum);
  if (checkSum) text += EanCheckDigit(text);
  return EncodeEan(text);
}

Bars Ean13(std::string& text, bool checkSum) {
  // Thirteen digits are taken to include their check digit. With checkSum, other texts are fitted
  // to 13 and lose the first digit: 12 digits gain a zero and lose it again, while 14 keep the
  // second to the thirteenth. The check digit is then added to those 12.
  if (text.size() == 13 || !checkSum) return Ean<13>(text, false);
  return Ean<13>(FitTextLength(text, 13).erase(0, 1), true);
}

template <int numberSystem>
Bars UpcE(std::string& text, bool checkSum) {
  // Seven places are six digits and the check digit, which UpcEDigits sets apart from the others.
  // The number system comes from the type, not from the text.
  FitTextLength(text, 7 - checkSum);
  if (checkSum) text += UpcECheckDigit(text, numberSystem);
  return EncodeUpcE(text, numberSystem);
}

template <std::size_t length>
Bars AddOn(std::string& text, bool checkSum) {
  // The bars are made before the check digit is appended, so that digit shows in the caption but
  // not in the bars.
  Bars bars = EncodeAddOn(FitTextLength(text, length));
  if (checkSum) text += AddOnCheckDigit(text);
  return bars;
}

template <bool hasTwoTracks>
Bars Pharmacode(std::string& text, bool) {
  return EncodePharmacode(text, hasTwoTracks);
}

constexpr double kInfinite = std::numeric_limits<double>::infinity();
// Nearest turns a ratio of 1.5 into 2 and one of 4 into 3 with kUsual. With kFree it hands even
// zero and negative ratios through, so whoever draws must check them.
constexpr RatioRange kUsual{2, 3}, kFree{-kInfinite, kInfinite};
constexpr QuietZones kNoQuiet{0, 0};

}  // namespace

// Without a default, the compiler names each type that has no row.
BarcodeTypeRow RowOf(ZRBarcodeType type) {
  using enum CharacterSet;
  using enum BarWidths;
  using enum MatrixFamily;
  using Linear = LinearType;
  using Matrix = MatrixType;
  switch (type) {
    case zrbtCode25Intlv: return Linear{Interleaved25, Digits, Two, kUsual, kNoQuiet};
    case zrbtCode25Ind: return Linear{Unchanged<EncodeIndustrial25>, Digits, Two, kUsual, kNoQuiet};
    case zrbtCode25Matrix:
      return Linear{Unchanged<EncodeMatrix25>, Digits, Two, {2.25, 3}, kNoQuiet};
    case zrbtCode39: return Linear{Code39<false>, Capitals, Two, kUsual, kNoQuiet};
    case zrbtCode39X: return Linear{Code39<true>, Any, Two, kUsual, kNoQuiet};
    case zrbtCode128A: return Linear{Code128<CodeSet::A>, Any, Four, kFree, kNoQuiet};
    case zrbtCode128B: return Linear{Code128<CodeSet::B>, Any, Four, kFree, kNoQuiet};
    case zrbtCode128C: return Linear{Code128<CodeSet::C>, Any, Four, kFree, kNoQuiet};
    case zrbtCode93: return Linear{Code93<false>, Capitals, Four, kFree, kNoQuiet};
    case zrbtCode93X: return Linear{Code93<true>, Any, Four, kFree, kNoQuiet};
    case zrbtCodeMSI: return Linear{Unchanged<EncodeMsi>, Digits, Two, kFree, kNoQuiet};
    case zrbtCodePostNet: return Linear{Unchanged<EncodePostNet>, Digits, Two, kFree, kNoQuiet};
    case zrbtCodeCodabar: return Linear{Unchanged<EncodeCodabar>, Any, Two, kUsual, kNoQuiet};
    case zrbtCodeEAN8: return Linear{Ean<8>, Digits, Four, kUsual, kNoQuiet, {Ean8Digits}};
    // The 15 modules before the bars leave room for the first digit, which Ean13Digits ends 2
    // modules ahead of them.
    case zrbtCodeEAN13: return Linear{Ean13, Digits, Four, kUsual, {15, 0}, {Ean13Digits, true}};
    // UpcADigits writes the first digit into the 12 modules before the bars and the last one into
    // the 12 after them.
    case zrbtCodeUPC_A: return Linear{Ean<12>, Digits, Four, kUsual, {12, 12}, {UpcADigits}};
    case zrbtCodeUPC_E0: return Linear{UpcE<0>, Digits, Four, kUsual, {12, 12}, {UpcEDigits<0>}};
    case zrbtCodeUPC_E1: return Linear{UpcE<1>, Digits, Four, kUsual, {12, 12}, {UpcEDigits<1>}};
    case zrbtCodeUPC_Supp2: return Linear{AddOn<2>, Digits, Four, kUsual, kNoQuiet};
    case zrbtCodeUPC_Supp5: return Linear{AddOn<5>, Digits, Four, kUsual, kNoQuiet};
    case zrbtCodeEAN128A: return Linear{GS1Code128<CodeSet::A>, Any, Four, kFree, kNoQuiet};
    case zrbtCodeEAN128B: return Linear{GS1Code128<CodeSet::B>, Any, Four, kFree, kNoQuiet};
    case zrbtCodeEAN128C: return Linear{Code128<CodeSet::C>, Digits, Four, kFree, kNoQuiet};
    case zrbtCode128Auto: return Linear{Code128Auto, Any, Four, kFree, kNoQuiet};
    case zrbtCodeEAN128Auto: return Linear{GS1Code128Auto, Any, Four, kFree, kNoQuiet};
    case zrbtITF_14: return Linear{Itf14, Digits, Two, kFree, {6, 6}};
    // Lowest and highest are equal, so whatever ratio is set becomes 2.
    case zrbtPharmacode_1T: return Linear{Pharmacode<false>, Digits, Two, {2, 2}, kNoQuiet};
    case zrbtPharmacode_2T: return Linear{Pharmacode<true>, Digits, Two, {2, 2}, kNoQuiet};
    case zrbtPDF417: return Matrix{PDF417, false};
    case zrbtQRCode: return Matrix{QRCode, false};
    case zrbtGS1QRCode: return Matrix{QRCode, true};
    case zrbtDataMatrix: return Matrix{DataMatrix, false};
    case zrbtGS1DataMatrix: return Matrix{DataMatrix, true};
  }
  // This is the monostate, in which get_if finds neither a linear nor a matrix type. Callers tell
  // a missing row by that.
  return {};
}

bool IsOfFamily(ZRBarcodeType type, MatrixFamily family) {
  const BarcodeTypeRow row = RowOf(type);
  // The pointer leads into row, which must therefore outlive it. It is null for linear types,
  // which belong to no family.
  const auto* const matrix = std::get_if<MatrixType>(&row);
  return matrix && matrix->Family == family;
}

}  // namespace ZRReuse
