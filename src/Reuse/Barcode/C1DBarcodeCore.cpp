#include "Reuse/Barcode/C1DBarcodeCore.h"

#include "Reuse/Barcode/GS1Text.h"
#include "Reuse/Barcode/LinearEncoders.h"
#include "platform/text/locale.h"

namespace ZRReuse {

namespace {

bool IsDigitOnlyType(ZRBarcodeType type) {
  return type <= zrbtCode25Matrix || type == zrbtCodeMSI || type == zrbtCodePostNet ||
         (type >= zrbtCodeEAN8 && type <= zrbtCodeUPC_Supp5) || type == zrbtCodeEAN128C ||
         type >= zrbtITF_14;
}

// Pads with zeros in front, or cuts the end off.
std::string& FitTextLength(std::string& text, std::size_t length) {
  if (text.size() < length) text.insert(0, length - text.size(), '0');
  return text.erase(length);
}

// Each of the following leaves the text as the caption shows it.

Bars Ean(std::string& text, std::size_t length, bool checkSum) {
  FitTextLength(text, length - checkSum);
  if (checkSum) text += EanCheckDigit(text);
  return EncodeEan(text);
}

Bars Ean13(std::string& text, bool checkSum) {
  if (text.size() == 13 || !checkSum) return Ean(text, 13, false);
  return Ean(FitTextLength(text, 13).erase(0, 1), 13, true);
}

Bars UpcE(std::string& text, int numberSystem, bool checkSum) {
  FitTextLength(text, 7 - checkSum);
  if (checkSum) text += UpcECheckDigit(text, numberSystem);
  return EncodeUpcE(text, numberSystem);
}

Bars AddOn(std::string& text, std::size_t length, bool checkSum) {
  Bars bars = EncodeAddOn(FitTextLength(text, length));
  if (checkSum) text += AddOnCheckDigit(text);
  return bars;
}

Bars BarsOf(ZRBarcodeType type, std::string& text, bool checkSum) {
  switch (type) {
    case zrbtCode25Intlv:
      return EncodeInterleaved25(FitTextLength(text, text.size() + text.size() % 2));
    case zrbtITF_14: return EncodeInterleaved25(FitTextLength(text, 14));
    case zrbtCode25Ind: return EncodeIndustrial25(text);
    case zrbtCode25Matrix: return EncodeMatrix25(text);
    case zrbtCode39:
    case zrbtCode39X: return EncodeCode39(text, type == zrbtCode39X, checkSum);
    case zrbtCode93:
    case zrbtCode93X: return EncodeCode93(text, type == zrbtCode93X);
    case zrbtCode128A: return EncodeCode128(text, CodeSet::A);
    case zrbtCode128B: return EncodeCode128(text, CodeSet::B);
    case zrbtCode128C:
    case zrbtCodeEAN128C: return EncodeCode128(text, CodeSet::C);
    case zrbtCodeEAN128A: return EncodeCode128(ParseGS1Text(text, ' '), CodeSet::A);
    case zrbtCodeEAN128B: return EncodeCode128(ParseGS1Text(text, ' '), CodeSet::B);
    case zrbtCode128Auto: return EncodeCode128Auto(text, false);
    case zrbtCodeEAN128Auto: return EncodeCode128Auto(ParseGS1Text(text, ' '), true);
    case zrbtCodeMSI: return EncodeMsi(text);
    case zrbtCodePostNet: return EncodePostNet(text);
    case zrbtCodeCodabar: return EncodeCodabar(text);
    case zrbtCodeEAN8: return Ean(text, 8, checkSum);
    case zrbtCodeEAN13: return Ean13(text, checkSum);
    case zrbtCodeUPC_A: return Ean(text, 12, checkSum);
    case zrbtCodeUPC_E0: return UpcE(text, 0, checkSum);
    case zrbtCodeUPC_E1: return UpcE(text, 1, checkSum);
    case zrbtCodeUPC_Supp2: return AddOn(text, 2, checkSum);
    case zrbtCodeUPC_Supp5: return AddOn(text, 5, checkSum);
    case zrbtPharmacode_1T:
    case zrbtPharmacode_2T: return EncodePharmacode(text, type == zrbtPharmacode_2T);
    default: return {};
  }
}

}  // namespace

LinearSymbol C1DBarcodeCore::Encode(std::string text) const {
  if (IsDigitOnlyType(Type)) std::erase_if(text, [](char c) { return !platform::IsDigit(c); });
  if (text.empty()) return {};
  Bars bars = BarsOf(Type, text, CheckSum);
  return {std::move(bars.Runs), std::move(text)};
}

}  // namespace ZRReuse
