// Where the names in a report's expressions are looked up: by the report, which derives from
// this.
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
      std::u16string_view name) const = 0;  // of the grid that runs
  virtual CZRParameter* ParameterByName(std::u16string_view name) const = 0;
  virtual CZRControl* ControlByName(std::u16string_view name) const = 0;

  // A variable of a certain group, as earlier versions have it, becomes the general one and its
  // group.
  virtual void NormalizeSystemVar(ZRSystemVarType& variable, std::int32_t& group) const = 0;
  // Asked once, so that the pages of the group are counted.
  virtual void PrepareGroupPageVar(ZRSystemVarType variable, std::int32_t group) = 0;
  virtual double CalcSystemVarValue(ZRSystemVarType variable, std::int32_t group) = 0;

 protected:
  ~ExpressionNames() = default;
};

// A control that shows a text, for expressions that refer to it. Such controls derive from this.
class TextSource {
 public:
  virtual std::u16string SourceText() = 0;
  // The number behind the text; none for a mere text, whose digits are read instead.
  virtual std::optional<double> SourceNumber() = 0;

  bool IsBeingRead = false;
  bool ReadsItself = false;  // an expression of the text asked for it: it got nothing

 protected:
  ~TextSource() = default;
};

}  // namespace ZRDefine
