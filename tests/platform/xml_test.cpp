/*
 * The XML reader is tested through its two entrances: ReadXml, which reports events to a handler,
 * and LoadXml, which builds a tree. Recorder writes the events into one string, and Events adds a
 * mark when the reading failed, so a whole run compares as text. Further tests hold the reader to
 * limits on outside files, entities and depth.
 */
#include "platform/xml/xml.h"

#include <gtest/gtest.h>

#include <fstream>
#include <stdexcept>

#include "support/temporary_folder.h"

namespace platform {
namespace {

// Writes the events down: <name attribute='value'> text </>.
struct Recorder : XmlHandler {
  bool StartElement(std::u16string_view name, std::span<const XmlAttribute> attributes) override {
    // The exception has to pass through the parser and reach the caller of ReadXml.
    if (name == u"throw") throw std::runtime_error("from the handler");
    seen += u'<';
    seen += name;
    for (const auto& [key, value] : attributes) seen += u' ' + key + u"='" + value + u"'";
    seen += u'>';
    // False ends the reading, which then counts as failed.
    return name != u"stop";
  }
  void EndElement() override { seen += u"</>"; }
  void Characters(std::u16string_view text) override { seen += text; }
  std::u16string seen;
};

std::u16string Events(std::u16string_view text) {
  Recorder recorder;
  const bool read = ReadXml(text, recorder);
  return recorder.seen + (read ? u"" : u" failed");
}

TEST(Xml, ReportsWhatATextHolds) {
  // Events before an error are still reported, as in the row with the unclosed x. The encoding in
  // the declaration has no effect, because the text is already UTF-16. Prefixes are dropped, even
  // an undeclared one, and xmlns is not passed on as an attribute.
  const std::pair<const char16_t*, const char16_t*> cases[] = {
      {u"<?xml version='1.0' encoding='gb2312'?><数据 b='1' a='&lt;😀'>1 &amp; 2<!-- c "
       u"--><![CDATA[<]]> </数据>",
       u"<数据 b='1' a='<😀'>1 & 2< </>"},
      {u"<!DOCTYPE x [<!ENTITY n 'v'>]><x>&n;</x>", u"<x>v</>"},
      {u"<p:x xmlns:p='u'><q:y/></p:x>", u"<x><y></></>"},
      {u"<x>1", u"<x>1 failed"},
      {u"<x/>rest", u"<x></> failed"},
      {u"<x><stop/></x>", u"<x><stop> failed"},
      {u"", u" failed"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(Events(text), expected);
  EXPECT_THROW(Events(u"<x><throw/></x>"), std::runtime_error);

  Recorder recorder;
  std::u16string error;
  EXPECT_FALSE(ReadXml(u"<x>\n</y>", recorder, &error));
  EXPECT_EQ(error, u"Line 2: Opening and ending tag mismatch: x line 1 and y");
}

TEST(Xml, ReadsNothingOutsideTheText) {
  const TemporaryFolder folder;
  const std::string path = folder.path / "outside.dtd";
  std::ofstream(path) << "<!ENTITY n 'secret'>secret";
  const std::u16string url = u"'file://" + std::u16string(path.begin(), path.end()) + u"'";
  // The file is named in three ways: as the outer part of the document type, as an entity, and as
  // a parameter entity that is used at once.
  for (const std::u16string& declaration :
       {u" SYSTEM " + url, u" [<!ENTITY n SYSTEM " + url + u">]",
        u" [<!ENTITY % p SYSTEM " + url + u">%p;]"}) {
    const std::u16string seen = Events(u"<!DOCTYPE x" + declaration + u"><x>&n;</x>");
    EXPECT_EQ(seen.find(u"secret"), seen.npos) << seen.size();
  }
}

TEST(Xml, WithstandsTextsMadeToExhaustIt) {
  // Eight levels of 40 references to 32 letters would make 32 * 40^8, about 2 * 10^14 characters.
  // Reading may succeed or fail, but must stay far below that.
  std::u16string entities = u"<!ENTITY e0 'aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa'>";
  for (char16_t level = u'1'; level < u'9'; ++level) {
    entities += std::u16string(u"<!ENTITY e") + level + u" '";
    for (int i = 0; i < 40; ++i) entities += std::u16string(u"&e") + char16_t(level - 1) + u";";
    entities += u"'>";
  }
  EXPECT_LT(Events(u"<!DOCTYPE x [" + entities + u"]><x>&e8;</x>").size(), 100'000'000);

  // One long entity or default value, used very often.
  const std::u16string value(100'000, u'a');
  const auto repeated = [](std::u16string_view text) {
    std::u16string all;
    for (int i = 0; i < 1000; ++i) all += text;
    return all;
  };
  // The value has 100,000 characters and is used 1000 times, in content, in an attribute and as a
  // default that no reference mentions. The 100 million characters must be refused before 5
  // million of them reach the handler.
  for (const auto& root :
       {u"<x>" + repeated(u"&e;") + u"</x>", u"<x a='" + repeated(u"&e;") + u"'/>",
        u"<x>" + repeated(u"<r/>") + u"</x>"}) {
    Recorder recorder;
    std::u16string error;
    const auto declarations = u"<!ENTITY e '" + value + u"'><!ATTLIST r a CDATA '" + value + u"'>";
    EXPECT_FALSE(ReadXml(u"<!DOCTYPE x [" + declarations + u"]>" + root, recorder, &error));
    EXPECT_TRUE(error.starts_with(u"Entities"));
    EXPECT_LT(recorder.seen.size(), 5'000'000);
  }

  std::u16string deep;
  for (int i = 0; i < 100'000; ++i) deep += u"<x>";
  // So many open elements must end in an empty result, not in an exhausted stack.
  EXPECT_FALSE(LoadXml(deep));
}

TEST(Xml, TakesLongTexts) {
  std::u16string faces;
  for (int i = 0; i < 3'000'000; ++i) faces += u"😀";
  Recorder recorder;
  ASSERT_TRUE(ReadXml(u"<x>" + faces + u"</x>", recorder));
  // EXPECT_EQ would print both texts of six million units on failure.
  EXPECT_TRUE(recorder.seen == u"<x>" + faces + u"</>");
}

TEST(Xml, TreesHaveNoBlankTexts) {
  // Texts of mere blanks are dropped, also the one inside c. The second r keeps t, b and c, and
  // its Text joins t and 2 in their order.
  const auto root = LoadXml(u"<x a='1'>\n <r> <a>1</a> </r>\n <r>t<b>2</b> <c> </c></r> </x>");
  ASSERT_TRUE(root);
  EXPECT_EQ(root->attributes.at(0).value, u"1");
  ASSERT_EQ(root->children.size(), 2);
  ASSERT_EQ(root->children[0].children.size(), 1);
  const XmlNode& second = root->children[1];
  ASSERT_EQ(second.children.size(), 3);
  EXPECT_EQ(second.children[0].name, u"#text");
  EXPECT_EQ(second.children[2].name, u"c");
  EXPECT_EQ(second.Text(), u"t2");
  EXPECT_FALSE(LoadXml(u"<x>"));
}

}  // namespace
}  // namespace platform
