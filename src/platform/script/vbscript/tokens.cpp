/*
 * Cuts a whole script into tokens in one pass and then lets a parser walk over the finished list.
 * The lexer skips blanks, continued lines and comments, chooses the kind of the next token by its
 * first character, and looks back at the last token to tell a member name from a keyword. The list
 * ends with an End token, on which the walking methods rely to stay within bounds. Peek and Is
 * look without moving, while Next, Take and what builds on them advance the shared Position.
 * Malformed literals and missing tokens end in FailSyntax with the line.
 */
#include "platform/script/vbscript/tokens.h"

#include <algorithm>

#include "platform/script/dates.h"
#include "platform/script/text.h"
#include "platform/text/locale.h"

namespace platform::vbscript {

namespace {

// IsAtName refuses these words as names. Words such as Step are absent, so a script may still use
// them as names.
constexpr std::u16string_view kKeywords[] = {
    u"And",    u"ByRef",    u"ByVal", u"Call",    u"Case",   u"Class",   u"Const",  u"Dim",
    u"Do",     u"Each",     u"Else",  u"ElseIf",  u"Empty",  u"End",     u"Eqv",    u"Exit",
    u"False",  u"Function", u"For",   u"GoTo",    u"If",     u"Imp",     u"In",     u"Is",
    u"Loop",   u"Mod",      u"New",   u"Next",    u"Not",    u"Nothing", u"Null",   u"On",
    u"Option", u"Preserve", u"Or",    u"Private", u"Public", u"ReDim",   u"Resume", u"Select",
    u"Set",    u"Sub",      u"Then",  u"To",      u"True",   u"Until",   u"Wend",   u"While",
    u"With",   u"Xor"};

bool IsLineBreak(char16_t c) { return c == u'\n' || c == u'\r'; }
// Line breaks are no blanks, because they become tokens of their own.
bool IsBlank(char16_t c) { return IsWhiteSpace(c) && !IsLineBreak(c); }
bool IsNamePart(char16_t c) { return IsScriptNamePart(c) && c != u'$' && !IsWhiteSpace(c); }

class Lexer {
 public:
  explicit Lexer(std::u16string_view script) : script_(script) {}

  std::vector<Token> ReadAll() {
    while (tokens_.empty() || tokens_.back().kind != Token::End) {
      const bool followsBlank = SkipBlanksAndComment();
      const std::size_t begin = at_;
      // The line is noted before Read, so a line break belongs to the line that it ends.
      Token token{.text = {}, .line = line_, .followsBlank = followsBlank};
      Read(token);
      // Read sets the text for a name in brackets, which loses its brackets. Other tokens keep
      // their spelling in the script, a literal including its quotes.
      if (token.text.empty()) token.text = script_.substr(begin, at_ - begin);
      tokens_.push_back(std::move(token));
    }
    // The list is moved out, so a lexer can be used once.
    return std::move(tokens_);
  }

 private:
  // Gives 0 behind the end, so looking ahead needs no check of bounds. A script may hold that
  // character itself, so Read tests the size to find the end.
  char16_t At(std::size_t ahead = 0) const {
    return at_ + ahead < script_.size() ? script_[at_ + ahead] : u'\0';
  }
  template <class Test>
  std::u16string_view TakeWhile(Test test) {
    const std::size_t begin = at_;
    while (at_ < script_.size() && test(script_[at_])) ++at_;
    return script_.substr(begin, at_ - begin);
  }
  void TakeLineBreak() {
    // A carriage return with a line feed is one break, or lines would be counted twice.
    at_ += At() == u'\r' && At(1) == u'\n' ? 2 : 1;
    ++line_;
  }
  bool FollowsDot() const {
    return !tokens_.empty() && tokens_.back().kind == Token::Sign && tokens_.back().text == u".";
  }

  bool SkipBlanksAndComment() {
    const std::size_t begin = at_;
    // An underscore joins the next line by swallowing the break, so no LineEnd arises. Just blanks
    // may stand between them, and several lines can be joined in a row.
    for (TakeWhile(IsBlank); At() == u'_'; TakeWhile(IsBlank)) {
      ++at_;
      TakeWhile(IsBlank);
      if (!IsLineBreak(At())) FailSyntax(line_, u"a line must end after '_'");
      TakeLineBreak();
    }
    // "Remove" is no remark, since a name part follows the three letters, and after a dot Rem is a
    // member. The remark stops before the line break, which still becomes a LineEnd.
    const bool isRemark =
        SameName(script_.substr(at_, 3), u"Rem") && !IsNamePart(At(3)) && !FollowsDot();
    if (At() == u'\'' || isRemark) TakeWhile([](char16_t c) { return !IsLineBreak(c); });
    // A chain of members may be continued on the next line.
    return at_ > begin && script_.substr(begin, at_ - begin).find(u'_') == script_.npos;
  }

  void Read(Token& token) {
    // The token keeps its default kind End, which stops ReadAll.
    if (at_ == script_.size()) return;
    const char16_t c = At();
    token.kind = Token::Literal;
    if (IsLineBreak(c)) {
      token.kind = Token::LineEnd;
      TakeLineBreak();
    } else if (IsDigit(c) || (c == u'.' && IsDigit(At(1)))) {
      token.value = ReadDecimal();
    } else if (IsNamePart(c)) {
      // After a dot even a keyword is a plain name, as in "x.End".
      token.kind = FollowsDot() ? Token::Name : Token::Word;
      TakeWhile(IsNamePart);
    } else if (c == u'[') {
      token.kind = Token::Name;
      token.text = ReadUpTo(u']');
    } else if (c == u'"') {
      token.value = ReadText();
    } else if (c == u'#') {
      DATE date;
      if (!DateOfScriptText(ReadUpTo(u'#'), DayOrder::MonthFirst, date))
        FailSyntax(line_, u"a date is invalid");
      token.value = Value::Date(date);
    } else if (const int base = BaseOfBits()) {
      token.value = ReadBits(base);
    } else {
      token.kind = Token::Sign;
      const auto isOrder = [](char16_t sign) { return sign >= u'<' && sign <= u'>'; };
      // Two different order signs make one token, such as "<=" or "<>", but "==" stays two. Any
      // other character is a sign of its own.
      at_ += isOrder(c) && isOrder(At(1)) && At(1) != c ? 2 : 1;
    }
  }

  // Gives what stands between the opening character here and the closing one on the same line.
  std::u16string_view ReadUpTo(char16_t close) {
    ++at_;
    const auto inside = TakeWhile([=](char16_t c) { return c != close && !IsLineBreak(c); });
    if (At() != close) FailSyntax(line_, u"the line lacks a closing " + std::u16string(1, close));
    ++at_;
    return inside;
  }

  // A quote right after the closing one stands for a quote inside the text, and reading goes on
  // behind it: "a""b" gives a"b.
  Value ReadText() {
    std::u16string text(ReadUpTo(u'"'));
    while (At() == u'"') (text += u'"') += ReadUpTo(u'"');
    return text;
  }

  Value ReadDecimal() {
    const std::size_t begin = at_;
    const std::size_t wholeDigits = TakeWhile(IsDigit).size();
    if (At() == u'.') {
      ++at_;
      TakeWhile(IsDigit);
    }
    const std::size_t sign = At(1) == u'+' || At(1) == u'-';
    // The exponent is taken if a digit follows it, with or without a sign. Otherwise "1else" is
    // the number 1 and then a word.
    if (FoldAscii(At()) == u'e' && IsDigit(At(1 + sign))) {
      at_ += 1 + sign;
      TakeWhile(IsDigit);
    }
    const double number = LeadingDouble(script_.substr(begin, at_ - begin));
    // With a point, an exponent or a value above INT32_MAX the number is a Double. So 10 is whole,
    // while "10." is longer than its two whole digits, and 3000000000 is too large.
    const bool isWhole = at_ - begin == wholeDigits && number <= INT32_MAX;
    return isWhole ? Value::Whole(static_cast<std::int64_t>(number)) : Value(number);
  }

  // The 16 for a character that is no digit is below neither base, so one comparison with the base
  // suffices.
  static int DigitOf(char16_t c) { return HexDigit(c) < 0 ? 16 : HexDigit(c); }
  // Gives 16 at "&H1F", 8 at "&O17", and 0 elsewhere.
  int BaseOfBits() const {
    const int base = FoldAscii(At(1)) == u'h' ? 16 : FoldAscii(At(1)) == u'o' ? 8 : 0;
    return At() == u'&' && DigitOf(At(2)) < base ? base : 0;
  }
  // Sixteen bits make an Integer, so &HFFFF is -1, unless a "&" follows.
  Value ReadBits(int base) {
    at_ += 2;
    std::uint64_t bits = 0;
    for (const char16_t c : TakeWhile([=](char16_t digit) { return DigitOf(digit) < base; })) {
      bits = bits * base + DigitOf(c);
      // Testing after each digit keeps the bits within 32 before the next multiplication, so 64
      // bits can't overflow.
      if (bits > UINT32_MAX) FailSyntax(line_, u"a number is too large");
    }
    const bool isLong = At() == u'&';
    at_ += isLong;
    // &HFFFF& is thus 65535 and &H10000 is 65536, but &HFFFFFFFF becomes -1.
    if (isLong || bits > UINT16_MAX) return static_cast<std::int32_t>(bits);
    return Value::Whole(static_cast<std::int16_t>(bits));
  }

  const std::u16string_view script_;
  std::size_t at_ = 0;
  int line_ = 1;
  std::vector<Token> tokens_;
};

}  // namespace

Tokens::Tokens(std::u16string_view script) : tokens_(Lexer(script).ReadAll()) {}

const Token& Tokens::Peek(std::size_t ahead) const {
  // Looking beyond the end gives the End token again.
  return tokens_[std::min(Position + ahead, tokens_.size() - 1)];
}

const Token& Tokens::Next() {
  const Token& token = Peek();
  // Position stays on the End, however often a parser asks.
  if (token.kind != Token::End) ++Position;
  return token;
}

bool Tokens::Is(std::u16string_view text, std::size_t ahead) const {
  const Token& token = Peek(ahead);
  // Literals and names are left out, so neither the text "Then" nor [Then] passes for the keyword.
  return (token.kind == Token::Word || token.kind == Token::Sign) && SameName(token.text, text);
}

bool Tokens::Take(std::u16string_view text) {
  if (!Is(text)) return false;
  ++Position;
  return true;
}

void Tokens::Expect(std::u16string_view text) {
  if (!Take(text)) FailExpecting(u"'" + std::u16string(text) + u"'");
}

bool Tokens::IsAtName() const {
  // A name in brackets or after a dot is accepted even if it is spelled like a keyword.
  if (Peek().kind != Token::Word) return Peek().kind == Token::Name;
  return std::ranges::none_of(kKeywords, [this](auto keyword) { return Is(keyword); });
}

std::u16string_view Tokens::ExpectName() {
  if (!IsAtName()) FailExpecting(u"a name");
  return Next().text;
}

void Tokens::FailExpecting(std::u16string_view wanted) const {
  std::u16string description = u"expected " + std::u16string(wanted);
  // This relies on the order of Kind: the kinds before LineEnd have a text worth showing, as in
  // "expected a name at '='".
  if (Peek().kind < Token::LineEnd) description.append(u" at '").append(Peek().text) += u'\'';
  FailSyntax(Peek().line, description);
}

}  // namespace platform::vbscript
