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

// Answers the position behind the name that starts at a '['. Its end is a ']' before an operator or
// the end of the text, so that a name may hold brackets itself.
std::size_t EndOfBracketedName(std::u16string_view text, std::size_t start) {
  for (auto i = text.find(u']', start + 2); i != text.npos; i = text.find(u']', i + 1)) {
    const auto next = std::min(text.find_first_not_of(kBlanks, i + 1), text.size());
    if (next == text.size() || kSymbols.find(text[next]) != kSymbols.npos) return next;
  }
  return text.size();
}

std::u16string_view WithoutBrackets(std::u16string_view name) {
  name = platform::Trim(name.substr(1));
  if (name.ends_with(u']')) name.remove_suffix(1);
  return name;
}

// Answers the position of the parenthesis that closes the one at start, or the end of the text.
std::size_t MatchingParenthesis(std::u16string_view text, std::size_t start) {
  int depth = 0;
  for (auto i = start; i < text.size(); ++i) {
    if (text[i] == u'(') ++depth;
    if (text[i] == u')' && --depth == 0) return i;
  }
  return text.size();
}

}  // namespace

bool CZRExpression::Parse(std::u16string_view text) {
  tokens_.clear();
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
      negated = true;
      ++i;
    } else if (symbol != kSymbols.npos) {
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
  const auto end = bracketed ? EndOfBracketedName(text, position)
                             : std::min(text.find_first_of(kSymbols, position), text.size());
  auto name = text.substr(position, end - position);
  name = bracketed ? WithoutBrackets(name) : platform::Trim(name);

  const bool isCall = end < text.size() && text[end] == u'(';
  Token token{isCall ? Kind::Function : Kind::Variable, 0, negated, nullptr};
  if (isCall) {
    const auto close = MatchingParenthesis(text, end);
    token.operand = DecodeFunction(name, platform::Trim(text.substr(end + 1, close - end - 1)));
    position = std::min(close + 1, text.size());
  } else {
    token.operand = DecodeVariable(name);
    position = end;
  }
  if (!token.operand) return false;
  tokens_.push_back(std::move(token));
  return true;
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
  const bool isPlain = !name.empty() && name.find_first_of(kSymbols) == name.npos &&
                       name.find(u':') == name.npos &&  // It would begin a format.
                       !IsNumberChar(name[0]) && name[0] != u'[' && platform::Trim(name) == name;
  return isPlain ? std::u16string(name) : u'[' + std::u16string(name) + u']';
}

}  // namespace ZRReuse
