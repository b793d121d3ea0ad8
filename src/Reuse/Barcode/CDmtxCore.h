// Encodes Data Matrix symbols (ECC 200) with libdmtx.
#pragma once

#include <string_view>

#include "Reuse/Barcode/Symbols.h"
#include "zregn6.h"

namespace ZRReuse {

struct CDmtxCore {
  static constexpr char kFnc1 = '\xE8';

  bool IsGS1;           // The text has its identifiers in parentheses.
  bool BeginsWithFnc1;  // The text's first byte, kFnc1, is that function and no data.
  ZRDtmxEncoding Encoding;
  ZRDtmxMatrixSize MatrixSize;

  ModuleGrid Encode(std::string text) const;
};

}  // namespace ZRReuse
