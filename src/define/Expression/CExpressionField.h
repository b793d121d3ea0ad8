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

  // A result that consists of this operand alone is shown in these formats. They may be empty.
  std::u16string GetFormat() const;
  virtual std::u16string GetExcelFormat() const;
  virtual bool IsDateTime() const { return false; }
  virtual bool IsBoolean() const { return false; }
  virtual bool IsText() const { return false; }
  virtual bool IsNumeric() const { return false; }
  // Answers whether a numeric operand's last display text was its value in figures.
  virtual bool ShowsOwnNumber() const { return true; }

 private:
  // A function of a single field may answer that field, whose formats its result then takes.
  virtual CZRField* FormatField() const { return nullptr; }
};

}  // namespace ZRDefine
