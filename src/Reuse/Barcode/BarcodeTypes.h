// What the types of barcodes differ in: one row for each type, in one table.
//
// A new type is a value of ZRBarcodeType, whose row the compiler then asks for, and an encoder. A
// type without a row draws nothing.
#pragma once

#include <algorithm>
#include <string>
#include <variant>

#include "Reuse/Barcode/BarcodeCaption.h"
#include "Reuse/Barcode/LinearEncoders.h"
#include "zregn6.h"

namespace ZRReuse {

// A type for digits drops all other characters, and one for capitals makes them of small letters.
enum class CharacterSet { Any, Capitals, Digits };

// With four widths the elements have one to four modules, which no other ratio than 2 would leave
// readable.
enum class BarWidths { Two, Four };

struct RatioRange {
  double Lowest, Highest;
  double Nearest(double ratio) const { return ratio > Lowest ? std::min(ratio, Highest) : Lowest; }
};

// So many modules are kept free before and after the bars.
struct QuietZones {
  int Before, After;
};

struct LinearType {
  // Answers the bars, and leaves the text as the caption shows it.
  Bars (*Encode)(std::string& text, bool checkSum);
  CharacterSet Characters;
  BarWidths Widths;
  RatioRange Ratio;
  QuietZones Quiet;
  RetailDigits Digits = {};
};

enum class MatrixFamily { PDF417, QRCode, DataMatrix };

struct MatrixType {
  MatrixFamily Family;
  bool IsGS1;
};

using BarcodeTypeRow = std::variant<std::monostate, LinearType, MatrixType>;

BarcodeTypeRow RowOf(ZRBarcodeType type);
bool IsOfFamily(ZRBarcodeType type, MatrixFamily family);

}  // namespace ZRReuse
