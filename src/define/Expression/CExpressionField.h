// An operand of a report's expressions.
#pragma once

#include <string>

#include "Reuse/Expression/CExpFunDecoder.h"

namespace ZRDefine {

class CZRField;

class CExpressionField : public ZRReuse::CExpFunDecoder {
 public:
  std::u16string GetDisplayText() override { return {}; }
  bool IsNull() override { return false; }

  // Formats of the operand's own, in which a result made of it alone is shown; empty without.
  virtual std::u16string GetFormat() const { return {}; }
  virtual std::u16string GetExcelFormat() const { return {}; }
  virtual bool IsDateTime() const { return false; }
  virtual bool IsText() const { return false; }
  virtual bool IsNumeric() const { return false; }
};

}  // namespace ZRDefine
