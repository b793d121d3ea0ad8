#include "platform/script/rewrite.h"

#include <algorithm>
#include <map>
#include <vector>

#include "platform/script/text.h"

namespace platform {
namespace {

using Position = std::size_t;

class Scanner {
 public:
  Scanner(std::u16string_view script, std::span<const InterfaceInfo* const> interfaces)
      : script_(script), interfaces_(interfaces) {}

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
    Position dot = 0, begin = 0, end = 0;  // Begin is 0 when no dot stands before the name.
    bool headsBlock = false;               // A block follows the name's parentheses, as with "if".
  };

  void Step() {
    const char16_t c = script_[at_];
    if (IsScriptNamePart(c)) return ReadName();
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
    const auto name = script_.substr(begin, at_ - begin);
    constexpr std::u16string_view kHeads[] = {u"if",     u"for",  u"while",
                                              u"switch", u"with", u"catch"};
    name_ = afterDot_ ? Name{dot_, begin, at_}
                      : Name{.headsBlock = std::ranges::count(kHeads, name) > 0};
    if (afterDot_) MarkUse(name);
    if (name == u"else" && afterBlock_ && semicolon_) edits_[semicolon_] = {1, u""};
    beforeBlock_ = !afterDot_ && (name == u"else" || name == u"finally");
    afterBlock_ = false;
    // After these words a slash begins an expression.
    constexpr std::u16string_view kPrefixes[] = {u"return", u"typeof", u"case", u"in", u"delete",
                                                 u"void",   u"throw",  u"else", u"do"};
    afterOperand_ = afterDot_ || std::ranges::find(kPrefixes, name) == std::end(kPrefixes);
    afterDot_ = false;
  }

  // Skips a text, or a regular expression, whose classes may hold slashes.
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
    at_ = std::min(at_ + 1, script_.size());
    name_ = {};
    afterOperand_ = true;
    afterDot_ = beforeBlock_ = afterBlock_ = false;
  }

  void ReadSign(char16_t c) {
    ++at_;
    FollowBlocks(c);
    if (c == u'(') {
      calls_.push_back(name_);
    } else if (c == u')' && !calls_.empty()) {
      const Name called = calls_.back();
      calls_.pop_back();
      beforeBlock_ = called.headsBlock;
      if (called.begin && IsAssigned()) {
        Index(called, u"[\"", u"=\"]");
        edits_[at_] = {0, u".value"};
      }
    }
    afterDot_ = c == u'.';
    if (afterDot_) dot_ = at_ - 1;
    afterOperand_ = c == u')' || c == u']' || c == u'}';
    name_ = {};
  }

  // The semicolon after an object or a function is needed, that after a block is not.
  void FollowBlocks(char16_t c) {
    if (c == u'{') braces_.push_back(beforeBlock_);
    beforeBlock_ = false;
    if (c == u';' && afterBlock_ && !semicolon_) {
      semicolon_ = at_ - 1;
      return;
    }
    semicolon_ = 0;
    afterBlock_ = c == u'}' && !braces_.empty() && braces_.back();
    if (c == u'}' && !braces_.empty()) braces_.pop_back();
  }

  // Gives the rest of the script from the first character at or after the position that is no
  // blank.
  std::u16string_view RestFrom(Position position) const {
    return script_.substr(
        std::min(script_.find_first_not_of(u" \t\r\n", position), script_.size()));
  }
  bool IsAssigned() const {
    return RestFrom(at_).starts_with(u'=') && !RestFrom(at_).starts_with(u"==");
  }

  void MarkUse(std::u16string_view name) {
    const auto isMember = [&](auto test) {
      return std::ranges::any_of(interfaces_, [&](const InterfaceInfo* info) {
        const MemberInfo* member = info->Find(name);
        return member && test(*member);
      });
    };
    const std::u16string_view rest = RestFrom(at_);
    if (!rest.starts_with(u'(')) {
      if (!IsAssigned() && isMember(IsMethodWithoutArguments)) Index(name_, u"[[\"", u"\"]]");
    } else if (RestFrom(script_.size() - rest.size() + 1).starts_with(u')')) {
      const auto isPlain = [](auto& member) {
        return member.flags & kMemberGet && member.parameters.empty();
      };
      if (isMember(isPlain)) Index(name_, u"[[[\"", u"\"]]]");
    }
  }

  void Index(const Name& name, std::u16string before, std::u16string_view after) {
    // A line break between dot and name keeps its place.
    edits_[name.dot] = {1, u""};
    const Position length = name.end - name.begin;
    edits_[name.begin] = {length, before.append(script_.substr(name.begin, length)).append(after)};
  }

  const std::u16string_view script_;
  const std::span<const InterfaceInfo* const> interfaces_;
  Position at_ = 0, dot_ = 0;
  Position semicolon_ = 0;  // This semicolon follows the last block; 0 is none.
  bool afterDot_ = false, afterOperand_ = false, beforeBlock_ = false, afterBlock_ = false;
  std::vector<bool> braces_;  // It says for each open brace whether it began a block.
  Name name_;                 // This name was just read.
  std::vector<Name> calls_;   // For each open parenthesis it has the member before it.
  std::map<Position, Edit> edits_;
};

}  // namespace

bool IsMethodWithoutArguments(const MemberInfo& member) {
  return member.flags & kMemberMethod &&
         std::ranges::all_of(member.parameters, &ValueInfo::optional);
}

std::u16string RewriteJScript(std::u16string_view script,
                              std::span<const InterfaceInfo* const> interfaces) {
  return Scanner(script, interfaces).Rewritten();
}

}  // namespace platform
