// What a name in an expression stands for: a field, a parameter, a function with its arguments.
#pragma once

#include <string>

namespace ZRReuse {

class CExpFunDecoder {
 public:
  virtual ~CExpFunDecoder() = default;
  virtual double GetValue() = 0;
  virtual std::u16string GetName() const = 0;  // Answers the operand as an expression writes it.
  virtual std::u16string GetDisplayText() = 0;
  virtual bool IsNull() = 0;
};

}  // namespace ZRReuse
