/*
 * Parses JSON by recursive descent straight into the root node. ReadItems runs the loop for both
 * kinds of container and gets a callback for one item; values lead back into it through
 * ReadContainer. All steps share one position. The first failure stores its message and unwinds
 * through false results.
 */
#include "Reuse/Json/JsonDocument.h"

#include "Reuse/Json/JsonText.h"
#include "Reuse/Messages/Language.h"
#include "user_texts.h"

namespace veltrane {
namespace {

using ZRReuse::GetLangString;

class Reader {
 public:
  explicit Reader(std::u16string_view text) : text_(text) {}

  bool Read(CJsonObjectNode& object) {
    return ReadItems(u'{', u'}', [&] {
      std::u16string name;
      std::unique_ptr<CJsonNode> value;
      if (!ReadString(name) || !Expect(u':') || !ReadValue(value)) return false;
      // When a name occurs twice, the later value replaces the earlier one.
      object.Add(std::move(name), std::move(value));
      return true;
    });
  }

  bool Read(CJsonArrayNode& array) {
    return ReadItems(u'[', u']', [&] {
      std::unique_ptr<CJsonNode> element;
      // ReadValue would take an empty literal here without moving on, and the loop would never
      // end.
      if (Next() == u'}') return Missing(u']');
      if (!ReadValue(element)) return false;
      array.Add(std::move(element));
      return true;
    });
  }

  std::size_t Position() const { return position_; }
  const std::u16string& Error() const { return error_; }

 private:
  bool AtEnd() const { return position_ == text_.size(); }
  // The zero matches no expected character, so most callers need no test for the end.
  char16_t Next() const { return AtEnd() ? u'\0' : text_[position_]; }

  void SkipBlanks() {
    while (!AtEnd() && IsJsonSpace(text_[position_])) ++position_;
  }

  bool Fail(std::u16string_view message) {
    // The message quotes up to 128 characters from the current position, so call this before
    // moving on.
    error_ = GetLangString(
        TextId::FailureWithReason,
        {message, GetLangString(TextId::DataAtFailure, {text_.substr(position_, 128)})});
    return false;
  }
  bool Missing(char16_t expected) {
    return Fail(GetLangString(TextId::CharacterMissing, {{&expected, 1}}));
  }
  bool Expect(char16_t expected) {
    SkipBlanks();
    if (Next() != expected) return Missing(expected);
    ++position_;
    SkipBlanks();
    return true;
  }

  template <class ReadItem>
  bool ReadItems(char16_t open, char16_t close, ReadItem readItem) {
    // The root counts as level 1. Failures don't lower the depth again, because reading stops with
    // them.
    if (++depth_ > kMaxJsonDepth) return Fail(GetLangString(TextId::DataTooDeep));
    if (!Expect(open)) return false;
    while (Next() != close) {
      if (AtEnd()) return Missing(close);
      if (!readItem()) return false;
      SkipBlanks();
      // The comma is optional, and the loop's test follows it, so [1 2] and [1,2,] both give two
      // elements.
      if (Next() == u',') Expect(u',');
    }
    // Blanks behind the bracket stay unread, as Parse answers this very position.
    ++position_;
    --depth_;
    return true;
  }

  bool ReadValue(std::unique_ptr<CJsonNode>& value) {
    switch (Next()) {
      case u'{': return ReadContainer<CJsonObjectNode>(value);
      case u'[': return ReadContainer<CJsonArrayNode>(value);
      case u'"': {
        std::u16string text;
        if (!ReadString(text)) return false;
        value = std::make_unique<CJsonAtomNode>(CJsonAtomNode::Kind::String, std::move(text));
        return true;
      }
      default: {
        // A literal runs up to a blank, comma or closing bracket and isn't checked: a bare word is
        // kept as it is.
        const std::size_t end =
            std::min(text_.find_first_of(u" \t\r\n,}]", position_), text_.size());
        value = std::make_unique<CJsonAtomNode>(
            CJsonAtomNode::Kind::Literal, std::u16string(text_.substr(position_, end - position_)));
        position_ = end;
        return true;
      }
    }
  }

  template <class Node>
  bool ReadContainer(std::unique_ptr<CJsonNode>& value) {
    auto node = std::make_unique<Node>();
    if (!Read(*node)) return false;
    // The node is handed over only when complete; a failed one is freed here.
    value = std::move(node);
    return true;
  }

  bool ReadString(std::u16string& text) {
    if (Next() != u'"') return Missing(u'"');
    const std::size_t start = ++position_;
    bool escaped = false;
    for (; Next() != u'"'; ++position_) {
      if (AtEnd()) return Missing(u'"');
      if (text_[position_] != u'\\') continue;
      // Stepping over the escaped character keeps \" from ending the string.
      ++position_;
      if (AtEnd() ||
          std::u16string_view(u"\"\\/bfnrtu").find(Next()) == std::u16string_view::npos) {
        return Fail(GetLangString(TextId::WrongEscape));
      }
      escaped = true;
    }
    const std::u16string_view raw = text_.substr(start, position_ - start);
    // Texts without a backslash are copied directly.
    text = escaped ? JsonUnescape(raw) : std::u16string(raw);
    ++position_;
    return true;
  }

  std::u16string_view text_;
  std::size_t position_ = 0;
  int depth_ = 0;
  std::u16string error_;
};

}  // namespace

template <class RootNode>
std::size_t CBaseJson<RootNode>::Parse(std::u16string_view text, std::u16string& error) {
  Reader reader(text);
  // Items are added to what Root already holds, and those read before an error remain in it.
  // Success never answers 0, since both brackets have been passed.
  if (reader.Read(Root)) return reader.Position();
  error = reader.Error();
  return 0;
}

// The body of Parse is visible only here, so each root type needs its line.
template class CBaseJson<CJsonObjectNode>;
template class CBaseJson<CJsonArrayNode>;

}  // namespace veltrane
