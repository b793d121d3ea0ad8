// The report derives from this class, and so looks up the names in its expressions.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "zregn6.h"

namespace ZRDefine {

class CZRControl;
class CZRField;
class CZRParameter;

class ExpressionNames {
 public:
  virtual CZRField* FindRecordsetField(
      std::u16string_view name) const = 0;  // The field is one of the grid that is running.
  virtual CZRParameter* ParameterByName(std::u16string_view name) const = 0;
  virtual CZRControl* ControlByName(std::u16string_view name) const = 0;

  // Earlier versions have variables for a certain group, such as Group2RowNo. This turns one into
  // the general variable and its group.
  virtual void NormalizeSystemVar(ZRSystemVarType& variable, std::int32_t& group) const = 0;
  // It is called once for each such operand, so that the pages of the group get counted.
  virtual void PrepareGroupPageVar(ZRSystemVarType variable, std::int32_t group) = 0;
  virtual double CalcSystemVarValue(ZRSystemVarType variable, std::int32_t group) = 0;

 protected:
  ~ExpressionNames() = default;
};

// A control that shows a text derives from this, so that expressions can refer to it.
class TextSource {
 public:
  virtual std::u16string SourceText() = 0;
  // Answers the same text, but the numbers that the engine has written in it have no mark but a
  // ".". Texts of the template, of fields and of handlers stay as they are.
  virtual std::u16string SourceDigits() { return SourceText(); }
  // Answers the number that the text shows. A mere text has none, and its digits are read instead.
  virtual std::optional<double> SourceNumber() = 0;

  bool IsBeingRead = false;
  // An expression in the text has asked for the text itself, and got nothing.
  bool ReadsItself = false;

 protected:
  ~TextSource() = default;
};

}  // namespace ZRDefine
