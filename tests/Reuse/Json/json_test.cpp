/*
 * Tests the JSON reader and writer, mostly by parsing a text and writing it out again. The reader
 * takes one object from the front and tells where it ended, so text may follow it. It is lenient
 * about commas and bare values, but reports missing brackets, quotes and colons together with the
 * rest of the data.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "Reuse/Json/JsonDocument.h"
#include "Reuse/Json/JsonText.h"

namespace veltrane {
namespace {

// What the text reads as, written back, and what follows it; else the error.
std::u16string Rewritten(std::u16string_view text) {
  CObjectJson document;
  std::u16string error;
  // An end of 0 means failure, which no success can return because an object takes at least its
  // two braces.
  const std::size_t end = document.Parse(text, error);
  return end ? document.ToText().append(text.substr(end)) : error;
}

TEST(Json, ReadsAndWritesBack) {
  // Members come back sorted by name, and a later duplicate replaces the earlier one. Bare values
  // such as 1.2.3 are kept as written. An escaped null character is not decoded but stays as the
  // six characters of its escape.
  const std::pair<const char16_t*, const char16_t*> cases[] = {
      {uR"({"b": [ 1 , "a\"b", {"x":null}],"a":true} rest)",
       uR"({"a":true,"b":[1,"a\"b",{"x":null}]} rest)"},
      {uR"({"a":1 "b":2,"c":1.2.3,"a":abc,})", uR"({"a":abc,"b":2,"c":1.2.3})"},
      {uR"({"\u5355\u4ef7":"\ud83d\ude00\/\b\f","q\"\\":""})", uR"({"q\"\\":"","单价":"😀/\b\f"})"},
      {uR"({"a":"\u0001\u001f\u0000"})", uR"({"a":"\u0001\u001f\\u0000"})"},
      {uR"({"a":[],"b":{}})", uR"({"a":[],"b":{}})"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(Rewritten(text), expected);
}

TEST(Json, SaysWhatIsWrongAndWhere) {
  const std::u16string escapes =
      u"在转义引导符号‘\\’之后应该是JSON的特殊字符(\\ \" \\r \\n \\t)之一。\r\n数据：";
  const std::pair<std::u16string, std::u16string> cases[] = {
      {u"[1]", u"此位置预料的 '{' 字符没有出现。\r\n数据：[1]"},
      {uR"({"a":1)", u"此位置预料的 '}' 字符没有出现。\r\n数据："},
      {uR"({a:1})", u"此位置预料的 '\"' 字符没有出现。\r\n数据：a:1}"},
      {uR"({"a" 1})", u"此位置预料的 ':' 字符没有出现。\r\n数据：1}"},
      {uR"({"a":"x)", u"此位置预料的 '\"' 字符没有出现。\r\n数据："},
      {uR"({"a":[1,2})", u"此位置预料的 ']' 字符没有出现。\r\n数据：}"},
      {uR"({"a":"\x"})", escapes + uR"(x"})"},
      {uR"({"a":"\)", escapes},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(Rewritten(text), expected);

  // The outer object is the first level, so kMaxJsonDepth - 1 brackets just fit and merely lack
  // their end. One more is refused at that bracket.
  const std::u16string deepest = uR"({"a":)" + std::u16string(kMaxJsonDepth - 1, u'[');
  EXPECT_EQ(Rewritten(deepest), u"此位置预料的 ']' 字符没有出现。\r\n数据：");
  EXPECT_EQ(Rewritten(deepest + u'['), u"数据的嵌套层数太多。\r\n数据：[");
}

TEST(Json, BuildsAnswers) {
  CObjectJson document;
  document.Root.AddString(u"n", u"replaced");
  document.Root.AddNumber(u"n", 0.1);
  document.Root.AddNumber(u"m", 2);
  // JSON has no infinity, so this is written as null.
  document.Root.AddNumber(u"infinite", HUGE_VAL);
  document.Root.AddBoolean(u"yes", true);
  document.Root.AddString(u"text", u"line\r\n");
  EXPECT_EQ(document.ToText(u"\n"),
            u"{\n\"infinite\":null,\n\"m\":2,\n\"n\":0.10000000000000000555,\n"
            u"\"text\":\"line\\r\\n\",\n\"yes\":true\n}");
}

TEST(Json, KnowsTheLookOfAnObject) {
  EXPECT_TRUE(IsJsonObjectText(u" \r\n{\"a\":1}\t"));
  EXPECT_TRUE(IsJsonObjectTextA("{}"));
  // A lone brace is not enough, although it is both first and last character.
  for (const char* other : {"", "{", "[]", "{}x"}) EXPECT_FALSE(IsJsonObjectTextA(other)) << other;
}

}  // namespace
}  // namespace veltrane
