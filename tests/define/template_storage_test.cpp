/*
 * Turns template text into bytes and back for the combinations of storage format and encoding, and
 * checks that TemplateFromBytes finds out both by itself and reports them in a TemplateForm.
 * Further cases feed it bytes put together by hand: Base64 in several spellings, plain texts that
 * are not valid templates, and damaged data. Only the damaged data may raise an exception; other
 * readable text comes back unchanged as zrsfText.
 */
#include <gtest/gtest.h>

#include "Reuse/Messages/CZRException.h"
#include "Reuse/Text/Base64.h"
#include "define/Template/TemplateStorage.h"
#include "platform/text/encoding.h"
#include "user_texts.h"

namespace ZRDefine {
namespace {
using namespace std::literals;

const std::u16string kText = u"Object Report\r\n\tVersion='6'\r\n\tTitle='销售报表'\r\nEnd\r\n";

// Gives the bytes as they lie in memory, without a byte order mark. The length is passed along
// because ASCII characters contain a zero byte here, which would end a C string.
std::string Utf16(std::u16string_view text) {
  return {reinterpret_cast<const char*>(text.data()), text.size() * 2};
}

TEST(TemplateStorage, EveryFormAndEncodingComesBack) {
  const std::u16string json = u"{\r\n\t\"Version\":\"6\",\r\n\t\"Title\":\"销售\"\r\n}";
  for (const auto& text : {kText, json}) {
    for (const auto storage : {zrsfText, zrsfBinary, zrsfBinBase64}) {
      for (const auto encoding : {zrtemAnsi, zrtemUTF8, zrtemUnicode, zrtemUTF8Pure}) {
        TemplateForm form;
        EXPECT_EQ(TemplateFromBytes(TemplateToBytes(text, {storage, encoding}), form), text);
        EXPECT_EQ(form.StorageFormat, storage);
        // Both UTF-8 modes read back as zrtemUTF8, so that zrtemUTF8Pure was asked for cannot be
        // learned from the form.
        EXPECT_EQ(form.TextEncode, encoding == zrtemUTF8Pure ? zrtemUTF8 : encoding);
      }
    }
  }
}

TEST(TemplateStorage, KeepsCharactersThatTheAnsiCodePageWouldLose) {
  // The page has no Korean, and the bytes of the second title pass for UTF-8.
  for (const auto& title : {u"한국"s, u"校园"s}) {
    const auto text = u"Object Report\r\n\tTitle='" + title + u"'\r\nEnd\r\n";
    TemplateForm form;
    EXPECT_EQ(TemplateFromBytes(TemplateToBytes(text, {zrsfText, zrtemAnsi}), form), text);
    // ANSI was requested, but the writer has to switch to UTF-8 for both titles, and the form
    // reports what was really used.
    EXPECT_EQ(form.TextEncode, zrtemUTF8);
  }
}

TEST(TemplateStorage, RecognisesWhatOthersWrote) {
  const auto base64 = TemplateToBytes(kText, {zrsfBinBase64, zrtemUTF8});
  // Spells the same characters in two bytes each. The six-letter mark in front of the Base64 text
  // may be in lower case or absent, as the cases below show.
  const auto wide = [](std::string_view bytes) { return Utf16(platform::FromUtf8(bytes)); };
  const struct {
    std::string bytes;
    ZRStorageFormat storage;
    // This is the encoding of the template inside, so Base64 text spelt in UTF-16 still gives
    // zrtemUTF8.
    ZRTextEncodeMode encoding;
  } cases[] = {
      {Utf16(kText), zrsfText, zrtemUnicode},  // a string in memory
      {base64, zrsfBinBase64, zrtemUTF8},
      {base64.substr(6), zrsfBinBase64, zrtemUTF8},
      {"\xEF\xBB\xBF" + base64, zrsfBinBase64, zrtemUTF8},
      {wide(base64), zrsfBinBase64, zrtemUTF8},
      {wide("base64" + base64.substr(6)), zrsfBinBase64, zrtemUTF8},
  };
  for (const auto& each : cases) {
    TemplateForm form;
    EXPECT_EQ(TemplateFromBytes(each.bytes, form), kText) << "case " << &each - cases;
    EXPECT_EQ(form.StorageFormat, each.storage) << "case " << &each - cases;
    EXPECT_EQ(form.TextEncode, each.encoding) << "case " << &each - cases;
  }
}

TEST(TemplateStorage, TakesEveryReadableTextForATemplate) {
  // The user is told in which line such a text breaks off.
  for (const auto& text : {u"\r\n" + kText, u"// 模板\r\n" + kText, u"{\r\n\"Version\":\"6\","s,
                           u"<html>登录</html>"s, u"模板"s}) {
    for (const auto& bytes : {platform::ToUtf8(text), platform::ToBytes(text, 936), Utf16(text)}) {
      if (bytes == Utf16(u"模板")) continue;  // Nothing tells this from a text in the code page.
      TemplateForm form;
      EXPECT_EQ(TemplateFromBytes(bytes, form), text);
      EXPECT_EQ(form.StorageFormat, zrsfText);
    }
  }
}

TEST(TemplateStorage, WhatCompressesTooWellStaysReadable) {
  // A million equal letters pack into a tiny part of their size, so a check that distrusts such a
  // ratio must not make the template unreadable.
  const auto text = kText + std::u16string(1000000, u'A');
  TemplateForm form;
  EXPECT_EQ(TemplateFromBytes(TemplateToBytes(text, {zrsfBinary, zrtemUTF8}), form), text);
}

TEST(TemplateStorage, RefusesDamagedBytes) {
  // The first four bytes hold the unpacked size, low byte first. The cases replace them with
  // 2147483647 and with 5, or cut the data off behind or after them.
  const auto binary = TemplateToBytes(kText, {zrsfBinary, zrtemUTF8});
  const auto damaged = ZRReuse::GetLangString(TextId::TemplateNotDecompressed);
  const struct {
    std::string bytes;
    std::u16string message;
  } cases[] = {
      {"", damaged},
      {binary.substr(0, 4), damaged},
      {binary.substr(0, 20), damaged},
      {"\xFF\xFF\xFF\x7F" + binary.substr(4), damaged},  // size far too big
      {"\x05\0\0\0"s + binary.substr(4), damaged},       // and too small
      {"BASE64?!?!?!?!", u"CZRReport::DoLoadFromBinBase64 function decode base64 failed!"},
  };
  for (const auto& each : cases) {
    TemplateForm form;
    try {
      TemplateFromBytes(each.bytes, form);
      // Reached only if nothing was thrown. It records the failure and lets the remaining cases
      // run.
      ADD_FAILURE() << "case " << &each - cases;
    } catch (const ZRReuse::CZRException& exception) {
      EXPECT_EQ(exception.Text(), each.message) << "case " << &each - cases;
    }
  }
}

}  // namespace
}  // namespace ZRDefine
