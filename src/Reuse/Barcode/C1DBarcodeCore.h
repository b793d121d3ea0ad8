// Encodes the 28 linear symbologies.
//
// Types for digits drop all other characters. Code 39 and Code 93 take small letters for capitals,
// and skip what else they lack. With any other character that a type can't hold there is no symbol,
// rather than a wrong one.
#pragma once

#include <string_view>

#include "Reuse/Barcode/Symbols.h"
#include "zregn6.h"

namespace ZRReuse {

struct C1DBarcodeCore {
  ZRBarcodeType Type;
  bool CheckSum;  // It adds the check character to the types that may go without.

  LinearSymbol Encode(std::string text) const;
};

}  // namespace ZRReuse
