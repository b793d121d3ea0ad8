/*
 * Turns an arithmetic text into tokens and computes its value from them. Parse reads the tokens,
 * has the derived class bind the names to operands, and runs the calculation once on trial to see
 * whether the tokens fit together. Evaluate then puts fresh operand values into the same tokens
 * and runs it again, so it gives 0 until a Parse has succeeded or Become was called. Reading names
 * and splitting arguments share one rule for where a bracketed name ends.
 */
#include "Reuse/Expression/CZRExpression.h"

#include <algorithm>
#include <utility>

#include "Reuse/Expression/Calculation.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

// The symbols stand in the order of their kinds.
constexpr std::u16string_view kSymbols = u"+-*/%()";
constexpr std::u16string_view kBlanks = u"\t\n\r ";

bool IsNumberChar(char16_t c) { return platform::IsDigit(c) || c == u'.'; }

// Answers the position of the ']' that ends the name which starts at a '[', or npos. A name may
// hold brackets itself, so the ']' stands before an operator, a comma or the end of the text.
std::size_t ClosingBracket(std::u16string_view text, std::size_t start) {
  // The search starts two places on, so a name has at least one character, even a ']'. In "[a[1]
  // b] + 2" the first ']' is followed by b and belongs to the name; the second stands before + and
  // ends it.
  for (auto i = text.find(u']', start + 2); i != text.npos; i = text.find(u']', i + 1)) {
    const auto next = text.find_first_not_of(kBlanks, i + 1);
    if (next == text.npos || text[next] == u',' || kSymbols.find(text[next]) != kSymbols.npos) {
      return i;
    }
  }
  return text.npos;
}

std::size_t EndOfBracketedName(std::u16string_view text, std::size_t start) {
  const auto close = ClosingBracket(text, start);
  // A name that is never closed runs to the end of the text. Blanks behind the bracket are passed
  // over, so that the caller finds the '(' of "[Total] (x)" right at the end.
  return close == text.npos ? text.size()
                            : std::min(text.find_first_not_of(kBlanks, close + 1), text.size());
}

// Answers the first place of the symbol from the start on, or the end of the text. What stands in
// parentheses or in the brackets of a name is passed over.
std::size_t FindOutside(std::u16string_view text, std::size_t start, char16_t symbol) {
  int depth = 0;
  // A '[' opens a name only at the start or behind a comma or symbol. Once one of them has no end,
  // no later one has either, so the search is not repeated.
  bool mayBeginName = true, hasClosedNames = true;
  for (auto i = start; i < text.size(); ++i) {
    const char16_t c = text[i];
    if (c == symbol && depth == 0) return i;
    if (c == u'(') ++depth;
    if (c == u')' && depth > 0) --depth;
    if (c == u'[' && mayBeginName && hasClosedNames) {
      const auto close = ClosingBracket(text, i);
      hasClosedNames = close != text.npos;
      if (hasClosedNames) i = close;
    }
    if (kBlanks.find(c) == kBlanks.npos) {
      mayBeginName = c == u',' || kSymbols.find(c) != kSymbols.npos;
    }
  }
  return text.size();
}

}  // namespace

bool CZRExpression::Parse(std::u16string_view text) {
  tokens_.clear();
  // A lone symbol is refused here because the calculation would take a single parenthesis for 0.
  // Names still have the value 0 in the trial run, which is enough, as only the kinds of the
  // tokens decide.
  valid_ = ReadTokens(text) && !tokens_.empty() &&
           (tokens_.size() > 1 || tokens_[0].kind >= Kind::Number) &&
           Calculation(work_).Run(tokens_).has_value();
  return valid_;
}

bool CZRExpression::ReadTokens(std::u16string_view text) {
  bool negated = false;  // A minus sign is waiting for its operand.
  std::size_t i = 0;
  while ((i = text.find_first_not_of(kBlanks, i)) < text.size()) {
    const auto symbol = kSymbols.find(text[i]);
    if (IsNumberChar(text[i])) {
      auto end = i;
      while (end < text.size() && IsNumberChar(text[end])) ++end;
      const double value = platform::LeadingDouble(text.substr(i, end - i));
      tokens_.push_back({Kind::Number, std::exchange(negated, false) ? -value : value});
      i = end;
    } else if (text[i] == u'-' && !negated &&
               (tokens_.empty() || tokens_.back().kind == Kind::Open)) {
      // At the start or behind a '(' a minus is a sign, and the number or name that follows takes
      // it in: "-2*3" becomes -2, * and 3.
      negated = true;
      ++i;
    } else if (symbol != kSymbols.npos) {
      // The sign stands before a symbol, as in "-(2+3)", where no operand can take it, so it
      // becomes a token of its own.
      if (std::exchange(negated, false)) tokens_.push_back({Kind::Minus});
      tokens_.push_back({static_cast<Kind>(symbol)});
      ++i;
    } else if (!BindName(text, i, std::exchange(negated, false))) {
      return false;
    }
  }
  return true;
}

bool CZRExpression::BindName(std::u16string_view text, std::size_t& position, bool negated) {
  const bool bracketed = text[position] == u'[';
  // A bare name runs to the next symbol and may hold blanks, as in "Unit Price * 2".
  const auto end = bracketed ? EndOfBracketedName(text, position)
                             : std::min(text.find_first_of(kSymbols, position), text.size());
  const auto name = TextToName(text.substr(position, end - position));

  const bool isCall = end < text.size() && text[end] == u'(';
  Token token{isCall ? Kind::Function : Kind::Variable, 0, negated, nullptr};
  if (isCall) {
    const auto close = FindOutside(text, end + 1, u')');
    token.operand =
        DecodeFunction(platform::Trim(name), platform::Trim(text.substr(end + 1, close - end - 1)));
    position = std::min(close + 1, text.size());
  } else {
    token.operand = DecodeVariable(name);
    // The name is tried as it stands first, since blanks within brackets may belong to it.
    if (!token.operand) token.operand = DecodeVariable(platform::Trim(name));
    position = end;
  }
  if (!token.operand) return false;
  tokens_.push_back(std::move(token));
  return true;
}

void CZRExpression::Become(std::unique_ptr<CExpFunDecoder> variable) {
  tokens_.clear();
  tokens_.push_back({Kind::Variable, 0, false, std::move(variable)});
  valid_ = true;
}

std::vector<std::u16string_view> CZRExpression::SplitArguments(std::u16string_view text) {
  std::vector<std::u16string_view> arguments;
  for (std::size_t start = 0; start < text.size();) {
    const auto end = FindOutside(text, start, u',');
    if (end > start) arguments.push_back(text.substr(start, end - start));
    start = end + 1;
  }
  return arguments;
}

double CZRExpression::Evaluate() {
  if (!valid_) return 0;
  for (Token& token : tokens_) {
    if (!token.operand) continue;
    const double value = token.operand->GetValue();
    token.value = token.negated ? -value : value;
  }
  if (tokens_.size() == 1) return tokens_[0].value;
  return Calculation(work_).Run(tokens_).value_or(0);
}

std::u16string CZRExpression::TokenToText(const Token& token) {
  if (token.kind < Kind::Number) return {kSymbols[static_cast<std::size_t>(token.kind)]};
  if (token.kind == Kind::Number) return platform::ShortFixedText(token.value, kDecimals);
  return (token.negated ? u"-" : u"") + token.operand->GetName();
}

std::u16string CZRExpression::NameToText(std::u16string_view name) {
  // Each test prevents a misreading: "Tax-Rate" would be a subtraction and "2nd" would begin with
  // a number, so both get brackets.
  const bool isPlain = !name.empty() && name.find_first_of(kSymbols) == name.npos &&
                       name.find(u':') == name.npos &&  // It would begin a format.
                       name.find(u',') == name.npos &&  // It would end an argument.
                       !IsNumberChar(name[0]) && name[0] != u'[' && platform::Trim(name) == name;
  return isPlain ? std::u16string(name) : u'[' + std::u16string(name) + u']';
}

std::u16string_view CZRExpression::TextToName(std::u16string_view text) {
  text = platform::Trim(text);
  if (!text.starts_with(u'[')) return text;
  text.remove_prefix(1);
  if (text.ends_with(u']')) text.remove_suffix(1);
  return text;
}

}  // namespace ZRReuse
