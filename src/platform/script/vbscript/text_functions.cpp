// The functions for texts. Their positions count UTF-16 units from 1.
#include <unicode/uchar.h>

#include <algorithm>

#include "platform/script/vbscript/builtins.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"

namespace platform::vbscript {

namespace {

using Text = std::u16string;
// The largest value of its type, so adding 1 to it wraps to 0. Position and Trimmed rely on that.
constexpr std::size_t npos = Text::npos;

// It makes 0 of npos.
Value Position(std::size_t index) { return static_cast<std::int32_t>(index + 1); }
std::size_t Length(const Arguments& a, std::size_t i) { return a.LongIn(i, 0, INT32_MAX); }

// Changes unit by unit, so the length stays the same and an index found in the changed text also
// fits the original. Halves of surrogate pairs come out unchanged, so characters outside the basic
// plane keep their case.
template <UChar32 (*change)(UChar32)>
Text InCase(Text text) {
  for (char16_t& unit : text) unit = static_cast<char16_t>(change(unit));
  return text;
}

// Gives the text in the form in which it is searched, by the kind of comparing in that argument.
Text Searched(Text text, const Arguments& a, std::size_t kind) {
  return a.LongIn(kind, 0, 1) == 1 ? InCase<u_tolower>(std::move(text)) : text;
}

// A length beyond the text gives the whole text. With "abcd", 2 cuts at 4 - 2 and gives "cd",
// while 9 is lowered to 4 and cuts at 0.
Value Right(const Arguments& a) {
  const Text text = a.Text(0);
  return text.substr(text.size() - std::min(Length(a, 1), text.size()));
}

// Scripts walk through a text with this, so it copies no more than it gives.
Value Middle(const Arguments& a) {
  const Value value = a[0].As(VT_BSTR);
  const std::size_t start = a.LongIn(1, 1, INT32_MAX) - 1;
  // A start behind the end is lowered to the size, because substr throws beyond it. Mid("abc", 5)
  // has start 4, lowered to 3, and gives an empty text.
  return value.GetText().substr(std::min(start, value.GetText().size()),
                                a.Has(2) ? Length(a, 2) : npos);
}

// The optional start comes first and shifts the other arguments. With three or four arguments,
// From(1) drops it, so a[0] is the text, a[1] the wanted text and a[2] the kind of comparing in
// both cases.
Value FindFirst(const Arguments& all) {
  const bool hasStart = all.Count() > 2;
  const Arguments a = all.From(hasStart);
  const std::size_t start = hasStart ? all.LongIn(0, 1, INT32_MAX) - 1 : 0;
  if (a[0].IsNull() || a[1].IsNull()) return Value::Null();
  const Text text = Searched(a.Text(0), a, 2);
  // The search runs from the start, but the position counts from the beginning of the text:
  // InStr(3, "abcabc", "b") searches from index 2, finds index 4 and gives 5. An empty wanted text
  // is found at the start itself, but an empty text gives 0 for every wanted text.
  return Position(start < text.size() ? text.find(Searched(a.Text(1), a, 2), start) : npos);
}

Value FindLast(const Arguments& a) {
  if (a[1].IsNull()) return a[1];
  const Text text = Searched(a.Text(0), a, 3), wanted = Searched(a.Text(1), a, 3);
  // The start is the last unit that a match may cover, and -1 stands for the end of the text.
  // InStrRev("abcabc", "bc", 4) searches "abca", finds index 1 and gives 2.
  const std::size_t end = a.Long(2, -1) == -1 ? text.size() : a.LongIn(2, 1, INT32_MAX);
  if (end > text.size()) return 0;
  // An empty wanted text gives the end itself. If the text is empty too, end - 1 wraps to npos and
  // the answer is 0.
  return Position(wanted.empty() ? end - 1 : text.substr(0, end).rfind(wanted));
}

// Calls the function for each piece between the separators. The last piece holds all the rest.
template <class Take>
void ForEachPiece(std::u16string_view text, std::u16string_view searched,
                  std::u16string_view separator, std::int64_t mostSeparators, Take take) {
  // The separators are found in searched but the pieces are cut from text, so both must have the
  // same length. With "aXbxc", searched as "axbxc", and at most one separator "x", the pieces are
  // "a" and "bxc".
  std::size_t begin = 0;
  // A negative limit counts away from 0 and so sets none. An empty separator would be found at
  // every place without moving on, so it ends the loop at once.
  for (std::size_t end; mostSeparators-- != 0 && !separator.empty() &&
                        (end = searched.find(separator, begin)) != npos;
       begin = end + separator.size()) {
    take(text.substr(begin, end - begin), false);
  }
  take(text.substr(begin), true);
}

Value Replace(const Arguments& a) {
  // The result begins at the start position, and what stands before it is dropped: Replace("abcb",
  // "b", "x", 3) works on "cb" and gives "cx". A start behind the end leaves an empty text.
  const Text text = a.Text(0).erase(0, a.LongIn(3, 1, INT32_MAX, 1) - 1), replacement = a.Text(2);
  Text result;
  ForEachPiece(text, Searched(text, a, 5), Searched(a.Text(1), a, 5),
               a.LongIn(4, -1, INT32_MAX, -1), [&](std::u16string_view piece, bool isLast) {
                 // Many short pieces with a long replacement can outgrow the text by far, so the
                 // check is repeated with the size reached so far.
                 MemoryShare::RequireRoomForText(result.size());
                 result.append(piece).append(isLast ? u"" : std::u16string_view(replacement));
               });
  return result;
}

Value Split(const Arguments& a) {
  const Text text = a.Text(0), separator = a.Has(1) ? a.Text(1) : u" ";
  const std::int32_t most = a.LongIn(2, -1, INT32_MAX, -1);
  std::vector<Value> pieces;
  // The limit counts pieces, while ForEachPiece counts separators, hence one less: 2 makes "a", "b
  // c" of "a b c". The default -1 becomes -2, which is still no limit. An empty text gives an
  // array without items, not one with an empty piece.
  if (!text.empty() && most != 0) {
    ForEachPiece(text, Searched(text, a, 3), Searched(separator, a, 3), most - 1,
                 [&](std::u16string_view piece, bool) { pieces.emplace_back(piece); });
  }
  return Array::Of(std::move(pieces));
}

Value Join(const Arguments& a) {
  const Array& array = a[0].GetArray();
  if (array.UpperBounds.size() > 1) Fail(kTypeMismatch);
  const Text separator = a.Has(1) ? a.Text(1) : u" ";
  Text result;
  for (const Value& item : array.Items) {
    MemoryShare::RequireRoomForText(result.size());
    // The first item is known by its address, so item must stay a reference. Testing for an empty
    // result instead would lose the separator after an empty first item.
    if (&item != array.Items.data()) result += separator;
    result += item.ToText();
  }
  return result;
}

// Gives the texts of an array that contain another text, or those that don't.
Value Filter(const Arguments& a) {
  // Both sides are brought into the searched form just for the test. The items found are kept in
  // their own spelling and order.
  const Text wanted = Searched(a.Text(1), a, 3);
  const bool contains = !a.Has(2) || a[2].ToBoolean();
  std::vector<Value> found;
  for (const Value& item : a[0].GetArray().Items) {
    if ((Searched(item.ToText(), a, 3).find(wanted) != npos) == contains) found.push_back(item);
  }
  return Array::Of(std::move(found));
}

// It removes spaces but no tabs. In a text of spaces alone, find_last_not_of gives npos, which
// wraps to 0 and erases everything. On the left, npos as the count does the same.
template <bool left, bool right>
Value Trimmed(const Arguments& a) {
  Text text = a.Text(0);
  if (right) text.erase(text.find_last_not_of(u' ') + 1);
  return left ? text.erase(0, text.find_first_not_of(u' ')) : text;
}

Value Repeated(std::size_t count, char16_t unit) {
  // The check comes before the text is allocated, as the script chooses the count.
  MemoryShare::RequireRoomForText(count);
  return Text(count, unit);
}

char16_t FirstUnit(const Text& text) {
  if (text.empty()) Fail(kInvalidArgument);
  return text[0];
}

// A character of two bytes has the first of them in the upper half of its code.
Text AnsiCharacter(const Arguments& a) {
  // Negative codes are taken as the same 16 bits, so -1 is 0xFFFF. This accepts what AnsiCode
  // gives for codes from 0x8000 up.
  const auto code = static_cast<std::uint16_t>(a.LongIn(0, INT16_MIN, UINT16_MAX));
  const char bytes[] = {static_cast<char>(code >> 8), static_cast<char>(code)};
  // A code below 0x100 skips the zero byte in front: 65 gives the bytes 0 and 65, and the second
  // alone is decoded to "A". The last substr keeps one unit if the bytes decode to more.
  return FromBytes(std::string_view(bytes, 2).substr(code < 0x100), 0).substr(0, 1);
}

// Joins the bytes of the first character with the first byte on top, the reverse of AnsiCharacter.
// The bytes 0x81 and 0x40 make 0x8140, which is -32448 as a signed 16-bit number.
Value AnsiCode(const Arguments& a) {
  std::uint16_t code = 0;
  for (const char byte : ToBytes(Text(1, FirstUnit(a.Text(0))), 0))
    code = code << 8 | static_cast<std::uint8_t>(byte);
  return Value::Whole(static_cast<std::int16_t>(code));
}

Value RepeatCharacter(const Arguments& a) {
  if (a[1].IsNull()) return a[1];
  // A text gives its first unit, and another value is a code as for Chr: String(3, "65") is "666",
  // but String(3, 65) is "AAA". From(1) moves the code to where AnsiCharacter reads it.
  return Repeated(Length(a, 0), FirstUnit(a[1].IsText() ? a.Text(1) : AnsiCharacter(a.From(1))));
}

Value Compare(const Arguments& a) {
  if (a[1].IsNull()) return a[1];
  const int order =
      a.LongIn(2, 0, 1) ? CompareText(a.Text(0), a.Text(1), false) : a.Text(0).compare(a.Text(1));
  // The comparisons promise no more than a sign, so this makes -1, 0 or 1 of it. By the values of
  // units "a" (97) follows "B" (66), which gives 1.
  return Value::Whole((order > 0) - (order < 0));
}

Value Reverse(const Arguments& a) {
  Text text = a.Text(0);
  std::ranges::reverse(text);
  return text;
}

using enum Builtin::Kind;
using A = const Arguments&;

// The numbers are the fewest and the most arguments. Len hands size - 1 to Position, which adds
// the 1 again, so an empty text wraps around to 0. FindLast, RepeatCharacter and Compare test
// their second argument for Null themselves, although their rows have SpreadsNull.
constexpr Builtin kFunctions[] = {
    {u"Len", 1, 1, [](A a) { return Position(a[0].As(VT_BSTR).GetText().size() - 1); },
     SpreadsNull},
    {u"Left", 2, 2, [](A a) { return Value(a.Text(0).substr(0, Length(a, 1))); }, SpreadsNull},
    {u"Right", 2, 2, Right, SpreadsNull},
    {u"Mid", 2, 3, Middle, SpreadsNull},
    {u"InStr", 2, 4, FindFirst},
    {u"InStrRev", 2, 4, FindLast, SpreadsNull},
    {u"Replace", 3, 6, Replace},
    {u"Split", 1, 4, Split},
    {u"Join", 1, 2, Join},
    {u"Filter", 2, 4, Filter},
    {u"Trim", 1, 1, Trimmed<true, true>, SpreadsNull},
    {u"LTrim", 1, 1, Trimmed<true, false>, SpreadsNull},
    {u"RTrim", 1, 1, Trimmed<false, true>, SpreadsNull},
    {u"UCase", 1, 1, [](A a) { return Value(InCase<u_toupper>(a.Text(0))); }, SpreadsNull},
    {u"LCase", 1, 1, [](A a) { return Value(InCase<u_tolower>(a.Text(0))); }, SpreadsNull},
    {u"Space", 1, 1, [](A a) { return Repeated(Length(a, 0), u' '); }},
    {u"String", 2, 2, RepeatCharacter, SpreadsNull},
    {u"StrComp", 2, 3, Compare, SpreadsNull},
    {u"StrReverse", 1, 1, Reverse},
    {u"Asc", 1, 1, AnsiCode},
    {u"AscW", 1, 1,
     [](A a) { return Value::Whole(static_cast<std::int16_t>(FirstUnit(a.Text(0)))); }},
    {u"Chr", 1, 1, [](A a) { return Value(AnsiCharacter(a)); }},
    {u"ChrW", 1, 1,
     [](A a) { return Repeated(1, static_cast<char16_t>(a.LongIn(0, INT16_MIN, UINT16_MAX))); }},
};

}  // namespace

std::span<const Builtin> TextFunctions() { return kFunctions; }

}  // namespace platform::vbscript
