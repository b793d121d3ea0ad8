/*
 * Reads a script once from left to right, notes an edit wherever the closing parenthesis of a
 * member's call is followed by an assignment, and builds the new text at the end. Instead of a
 * parser it keeps the last name read, a stack of open parentheses, and whether an operand has just
 * ended, which tells a division from a regular expression. Edits are kept by their position in the
 * original text, so the scan never meets its own changes.
 */
#include "platform/script/indexed_puts.h"

#include <algorithm>
#include <map>
#include <vector>

#include "platform/script/text.h"

namespace platform {
namespace {

using Position = std::size_t;

class Scanner {
 public:
  explicit Scanner(std::u16string_view script) : script_(script) {}

  std::u16string Rewritten() {
    while (at_ < script_.size()) Step();
    std::u16string result;
    Position done = 0;
    for (const auto& [position, edit] : edits_) {
      result += script_.substr(done, position - done);
      result += edit.text;
      done = position + edit.replaced;
    }
    return result += script_.substr(done);
  }

 private:
  struct Edit {
    Position replaced;
    std::u16string text;
  };
  struct Name {
    Position dot = 0, begin = 0, end = 0;  // begin is 0 without a dot before the name
  };

  void Step() {
    const char16_t c = script_[at_];
    if (IsScriptNamePart(c)) return ReadName();
    // Blanks leave the name and the dot as they are, so "chart . Value (0)" is read like
    // "chart.Value(0)".
    if (c <= u' ') {
      ++at_;
    } else if (c == u'"' || c == u'\'') {
      SkipLiteral(c);
    } else if (script_.substr(at_, 2) == u"//") {
      at_ = std::min(script_.find(u'\n', at_), script_.size());
    } else if (script_.substr(at_, 2) == u"/*") {
      const Position end = script_.find(u"*/", at_ + 2);
      at_ = end == script_.npos ? script_.size() : end + 2;
    } else if (c == u'/' && !afterOperand_) {
      SkipLiteral(c);
    } else {
      ReadSign(c);
    }
  }

  void ReadName() {
    const Position begin = at_;
    while (at_ < script_.size() && IsScriptNamePart(script_[at_])) ++at_;
    // A name after a dot cannot begin at 0, which leaves 0 free to mean that there was none.
    name_ = afterDot_ ? Name{dot_, begin, at_} : Name{};
    const auto name = script_.substr(begin, at_ - begin);
    // Words after which a slash begins an expression.
    constexpr std::u16string_view kPrefixes[] = {u"return", u"typeof", u"case", u"in", u"delete",
                                                 u"void",   u"throw",  u"else", u"do"};
    afterOperand_ = afterDot_ || std::ranges::find(kPrefixes, name) == std::end(kPrefixes);
    afterDot_ = false;
  }

  // A text or a regular expression, whose classes may hold slashes.
  void SkipLiteral(char16_t end) {
    bool inClass = false;
    for (++at_; at_ < script_.size() && script_[at_] != u'\n'; ++at_) {
      const char16_t c = script_[at_];
      if (c == u'\\') {
        ++at_;
      } else if (c == end && !inClass) {
        break;
      } else if (end == u'/') {
        inClass = c == u'[' || (inClass && c != u']');
      }
    }
    // An unclosed literal or a final backslash can carry the position past the end, so it is cut
    // back.
    at_ = std::min(at_ + 1, script_.size());
    name_ = {};
    afterOperand_ = true;
    afterDot_ = false;
  }

  void ReadSign(char16_t c) {
    ++at_;
    if (c == u'(') {
      // A parenthesis without a member is pushed too, so that each closing one finds its own: in
      // "a.b(f(1)) = 2" the inner pair takes off the empty entry of f.
      calls_.push_back(name_);
    } else if (c == u')' && !calls_.empty()) {
      const Name called = calls_.back();
      calls_.pop_back();
      if (called.begin && IsAssigned()) Change(called);
    }
    afterDot_ = c == u'.';
    if (afterDot_) dot_ = at_ - 1;
    afterOperand_ = c == u')' || c == u']' || c == u'}';
    name_ = {};
  }

  bool IsAssigned() const {
    const Position next = script_.find_first_not_of(u" \t\r\n", at_);
    return next != script_.npos && script_[next] == u'=' && script_.substr(next, 2) != u"==";
  }

  // For "a.b(1) = 3" the edits lie at 1, 2 and 6: the dot goes, the name becomes ["b="], and
  // .value is put in after the parenthesis, which gives a["b="](1).value = 3.
  void Change(const Name& called) {
    std::u16string member(u"[\"");
    member.append(script_.substr(called.begin, called.end - called.begin)).append(u"=\"]");
    // A line break between dot and name keeps its place.
    edits_[called.dot] = {1, u""};
    edits_[called.begin] = {called.end - called.begin, std::move(member)};
    edits_[at_] = {0, u".value"};
  }

  const std::u16string_view script_;
  Position at_ = 0, dot_ = 0;
  bool afterDot_ = false, afterOperand_ = false;
  Name name_;                // that was just read
  std::vector<Name> calls_;  // open parentheses, each with the member before it
  std::map<Position, Edit> edits_;
};

}  // namespace

std::u16string WithIndexedPuts(std::u16string_view script) { return Scanner(script).Rewritten(); }

}  // namespace platform
