/*
 * Saves and loads a small report type as template text and compares the exact text, or the fields
 * that come out of it. Report lists its two properties in one PropertyTable, and both directions
 * go through that table. While loading it also notes the version the reader has found, so that a
 * test can tell a refused text from one that was read.
 */
#include <gtest/gtest.h>

#include "Reuse/Model/ModuleVersion.h"
#include "define/Template/PropertyTable.h"
#include "define/Template/TemplateText.h"
#include "platform/text/encoding.h"
#include "shells/IZRPageHeader.h"

namespace ZRDefine {
namespace {

struct ReportFields {
  platform::Text Title;
  std::int32_t CodePage = 65001;
};

class Report : public CZRObject, public ReportFields {
 public:
  using Interface = IZRPageHeader;  // any one that derives from IZRObject
  // Stays 0 as long as LoadProperties isn't called, which is what the refused texts are expected
  // to show.
  int versionRead = 0;

  static const PropertyTable<Report>& Properties() {
    static const PropertyTable<Report> table{
        StringProperty(u"Title", &Report::Title),
        Property(u"CodePage", &Report::CodePage),
    };
    return table;
  }
  void SaveProperties(CRPropertyEncoderBase& writer) override { Properties().Save(writer, *this); }
  bool LoadProperties(CRPropertyDecoderBase& reader) override {
    versionRead = reader.Version;
    return Properties().Load(reader, *this);
  }

 protected:
  void AssignProperties(CZRObject&) override {}
};

TEST(TemplateText, EmptyReport) {
  const auto report = platform::MakeObject<Report>();
  const auto version = ZRReuse::GetModuleProductVersionText();
  // Title is empty and CodePage still 65001, so neither is written and the version stands alone.
  EXPECT_EQ(SaveTemplateText(*report, zrdtJSON), u"{\r\n\t\"Version\":\"" + version + u"\"\r\n}");
  EXPECT_EQ(SaveTemplateText(*report, zrdtCompactJSON), SaveTemplateText(*report, zrdtJSON));
  EXPECT_EQ(SaveTemplateText(*report, zrdtObject),
            u"Object Report\r\n\tVersion='" + version + u"'\r\nEnd\r\n");
}

TEST(TemplateText, LoadsWhatBeginsWithAVersion) {
  const struct {
    std::u16string_view text;
    int version;  // 0: refused
  } cases[] = {
      {u"Object Report\nVersion='3.5'\nCodePage=936\nEnd", 3},
      {u"{\"Version\":\"12.0.0.1\",\"CodePage\":936}", 12},
      {u"Object Report\nCodePage=936\nVersion='6'\nEnd", 0},
      {u"Object report\nVersion='6'\nCodePage=936\nEnd", 0},
      {u"Item\nVersion='6'\nCodePage=936\nEnd", 0},
      {u"{\"CodePage\":936}", 0},
      {u"{}", 0},
      {u"", 0},
      {u"_WR_#$%", 0},
  };
  for (const auto& each : cases) {
    const auto report = platform::MakeObject<Report>();
    // The result of a load is false when it succeeds, hence the negation.
    EXPECT_EQ(!LoadTemplateText(*report, each.text), each.version != 0)
        << platform::ToUtf8(each.text);
    EXPECT_EQ(report->versionRead, each.version);
    // A refused text must leave the default 65001, even where CodePage=936 stands ahead of the
    // version.
    EXPECT_EQ(report->CodePage, each.version ? 936 : 65001);
  }
}

}  // namespace
}  // namespace ZRDefine
