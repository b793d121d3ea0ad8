// Short arithmetic texts such as  Price * (1 + [Tax Rate]) - Sum(Amount).
//
// Parse binds the names once; Evaluate reads every operand once and makes one pass over the
// tokens. What a name means is for the derived class to say.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Reuse/Expression/CExpFunDecoder.h"

namespace ZRReuse {

class CZRExpression {
 public:
  enum class Kind {
    Plus,
    Minus,
    Multiply,
    Divide,
    Modulo,
    Open,
    Close,
    Number,
    Variable,
    Function
  };

  struct Token {
    Kind kind;
    double value = 0;      // An operand has the value that the latest Evaluate has read.
    bool negated = false;  // Only an operand is negated; a number holds its own sign.
    std::unique_ptr<CExpFunDecoder> operand = nullptr;
  };

  // An evaluation stacks these. The stack is kept between evaluations, to spare its memory.
  struct WorkItem {
    Kind kind;
    double value;
  };

  virtual ~CZRExpression() = default;

  // Answers true when the text is an expression and every name in it is known.
  bool Parse(std::u16string_view text);
  bool IsValid() const { return valid_; }
  // Answers 0 when the expression is not valid. A division by 0 gives 0 too.
  double Evaluate();

  const std::vector<Token>& Tokens() const { return tokens_; }
  // Writes the token as a text that parses back to it.
  static std::u16string TokenToText(const Token& token);
  // Writes the name of a variable, in brackets where an expression would read it otherwise.
  static std::u16string NameToText(std::u16string_view name);
  // Answers the name that NameToText has written, or that stands in brackets without need.
  static std::u16string_view TextToName(std::u16string_view text);

 protected:
  static constexpr int kDecimals = 9;  // A number that becomes a text has this many decimals.

  // Cuts the arguments of a function at its commas. Those within parentheses and within the
  // brackets of a name don't count, and neither do empty arguments.
  static std::vector<std::u16string_view> SplitArguments(std::u16string_view text);
  // Makes the expression one that consists of this variable.
  void Become(std::unique_ptr<CExpFunDecoder> variable);

  // Both answer null when the name is unknown.
  virtual std::unique_ptr<CExpFunDecoder> DecodeFunction(std::u16string_view name,
                                                         std::u16string_view arguments) = 0;
  virtual std::unique_ptr<CExpFunDecoder> DecodeVariable(std::u16string_view name) = 0;

 private:
  bool ReadTokens(std::u16string_view text);
  bool BindName(std::u16string_view text, std::size_t& position, bool negated);

  std::vector<Token> tokens_;
  std::vector<WorkItem> work_;
  bool valid_ = false;
};

}  // namespace ZRReuse
