#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "define/Control/CZRPictureBox.h"
#include "define/Report/CZRReport.h"
#include "define/Report/ReportFailure.h"
#include "platform/text/encoding.h"
#include "support/folders.h"
#include "support/recorded_messages.h"
#include "support/temporary_folder.h"
#include "user_texts.h"

namespace ZRDefine {
namespace {
using platform::ComPtr;
using testing::ElementsAre;

ComPtr<CZRReport> LoadedReport() {
  auto report = CZRReport::Create();
  EXPECT_TRUE(report->LoadFromFile(platform::FromUtf8(TEST_DATA "/templates/keyword.zrf")));
  return report;
}

class Report : public testing::Test {
 protected:
  RecordedMessages user;
  const ComPtr<CZRReport> report = CZRReport::Create();
};

TEST_F(Report, NewOneIsSavedAlmostEmpty) {
  report->DocType = zrdtObject;
  EXPECT_EQ(report->SaveToStr(), u"Object Report\r\n\tVersion='" + report->Version() +
                                     u"'\r\n"
                                     u"\tObject Font\r\n"
                                     u"\t\tName='宋体'\r\n"
                                     u"\t\tSize=105000,0\r\n"
                                     u"\t\tWeight=400\r\n"
                                     u"\t\tCharset=134\r\n"
                                     u"\tEnd\r\n"
                                     u"\tObject Printer\r\n"
                                     u"\tEnd\r\n"
                                     u"End\r\n");
}

TEST_F(Report, CopiesEverythingThatItsTemplateSays) {
  const auto source = LoadedReport();
  report->InsertPageFooter();
  report->Assign(source.get());
  EXPECT_EQ(report->SaveToStr(), source->SaveToStr());
  EXPECT_EQ(report->BackImage->Picture(), source->BackImage->Picture());
  EXPECT_EQ(report->Printer->TopMargin, 1);
  EXPECT_NE(report->PageHeader, source->PageHeader);

  const auto text = report->SaveToStr();
  for (CZRObject* harmless :
       {static_cast<CZRObject*>(report.get()), static_cast<CZRObject*>(nullptr),
        static_cast<CZRObject*>(source->PageHeader.get())}) {
    report->Assign(harmless);
    EXPECT_EQ(report->SaveToStr(), text);
  }
}

TEST_F(Report, ACopysPicturesAreItsOwn) {
  const auto source = CZRReport::Create();
  const auto logoOf = [](CZRReport& each) {
    return dynamic_cast<CZRPictureBox*>(each.ControlByName(u"Logo"));
  };
  source->InsertPageHeader()->Controls->Add(zrctPictureBox)->Name = u"Logo";
  logoOf(*source)->LoadBytes("old");
  source->ImageList->Add(CZRPicture::Create("old").get());
  source->BackImage = CZRPicture::Create("old");
  source->Watermark = CZRPicture::Create("old");
  report->Assign(source.get());
  const auto picturesOf = [&](CZRReport& each) {
    return std::vector{logoOf(each)->Picture(), each.ImageList->Item(1), each.BackImage.get(),
                       each.Watermark.get()};
  };
  for (auto* const picture : picturesOf(*report)) {
    EXPECT_EQ(picture->Bytes(), "old");
    picture->SetBytes("new");
  }
  for (const auto* const picture : picturesOf(*source)) EXPECT_EQ(picture->Bytes(), "old");
}

TEST_F(Report, APaperNumberBringsItsMeasures) {
  const struct {
    std::int32_t number;
    double width, length;
  } cases[] = {{1, 21.59, 27.94}, {8, 29.7, 42}, {255, 29.7, 42}, {256, 29.7, 42}, {11, 14.8, 21}};
  for (const auto& [number, width, length] : cases) {
    report->SetDesignPaperSize(number);
    EXPECT_NEAR(report->DesignPaperWidth(), width, 0.001) << number;
    EXPECT_NEAR(report->DesignPaperLength(), length, 0.001) << number;
  }
  report->SetUnit(zrmuInch);
  report->SetDesignPaperSize(8);
  EXPECT_NEAR(report->DesignPaperWidth(), 29.7 / 2.54, 0.001);
}

TEST_F(Report, StaysAsItIsWhileItRuns) {
  const auto host = platform::QueryFor<IZorbelReport>(report.get());
  report->Title = u"running";
  const auto running = report->GenerateData();
  EXPECT_EQ(host->Clear(), S_OK);
  EXPECT_FALSE(report->LoadFromStr(u"Object Report\nVersion='6.0'\nEnd"));
  EXPECT_EQ(host->Assign(CZRReport::Create()->Dispatch()), S_OK);
  EXPECT_EQ(report->Title, u"running");
  const std::u16string refusal = u"报表正在运行中，不能重新载入模板数据。";
  EXPECT_THAT(user.texts, ElementsAre(refusal, refusal, refusal));

  const auto permitted = report->PermitReloads(true);
  EXPECT_EQ(host->Clear(), S_OK);
  EXPECT_TRUE(report->Title.IsNull());
}

TEST_F(Report, UnitChangesConvertAllLengths) {
  const auto source = LoadedReport();
  const auto text = source->SaveToStr();
  source->InsertReportHeader()->Height = 2.54;
  source->SetUnit(zrmuInch);
  EXPECT_DOUBLE_EQ(source->ReportHeader(platform::Variant(3))->Height, 1);
  EXPECT_DOUBLE_EQ(source->DesignPaperWidth(), 14.8 / 2.54);
  EXPECT_DOUBLE_EQ(source->Printer->LeftMargin, 2.5 / 2.54);
  EXPECT_NEAR(source->GetPrintableSize().width, (21 - 5) / 2.54, 1e-9);  // it lies on its side
  EXPECT_NEAR(source->GetPrintableSize().height, (14.8 - 3.5) / 2.54, 1e-9);
  EXPECT_EQ(source->UnitToPixels(1), 96);
  source->SetUnit(zrmuCm);
  EXPECT_EQ(source->UnitToPixels(1), 38);
  source->DeleteReportHeader(platform::Variant(3));
  EXPECT_EQ(source->SaveToStr(), text);
}

TEST_F(Report, SectionsStartFromTheReport) {
  report->BackColor = 0x112233;
  report->SetUnit(zrmuInch);
  const auto header = report->InsertPageHeader();
  EXPECT_EQ(header, report->InsertPageHeader());
  EXPECT_EQ(header->BackColor, 0x112233u);
  EXPECT_DOUBLE_EQ(header->Height, 3 / 2.54);
  report->Font->SetName(u"Arial");
  EXPECT_EQ(header->Font->Name(), u"Arial");
}

TEST_F(Report, PartsOutliveIt) {
  ComPtr<CZRPageHeader> header(report->InsertPageHeader());
  const auto headers = report->ReportHeaders;
  const_cast<ComPtr<CZRReport>&>(report).reset();
  EXPECT_EQ(header->Parent(), nullptr);
  EXPECT_EQ(header->Font->Name(), u"宋体");
  const auto host = platform::QueryFor<IZRReportHeaders>(headers.get());
  ComPtr<IZRReportHeader> section;
  EXPECT_EQ(host->Add(section.Out()), E_UNEXPECTED);
}

TEST_F(Report, HostsNeedNotTakeWhatTheyInsert) {
  const auto host = platform::QueryFor<IZorbelReport>(report.get());
  const auto living = platform::ModuleLockCount();
  EXPECT_EQ(host->InsertPageHeader(nullptr), S_OK);
  EXPECT_NE(report->PageHeader, nullptr);
  EXPECT_EQ(host->DeletePageHeader(), S_OK);
  EXPECT_EQ(platform::ModuleLockCount(), living);
}

TEST_F(Report, SectionsBeyondTheEndLeaveTheVariableAlone) {
  const auto host = platform::QueryFor<IZRReportHeaders>(report->ReportHeaders.get());
  auto* const untouched = reinterpret_cast<IZRReportHeader*>(1);
  auto* section = untouched;
  EXPECT_EQ(host->ItemAt(1, &section), S_OK);
  EXPECT_EQ(section, untouched);
  EXPECT_EQ(host->get_Item(platform::Variant(1), &section), S_OK);
  EXPECT_EQ(section, nullptr);
}

TEST_F(Report, SubReportsShowTheirParentsBackground) {
  const auto child = CZRReport::Create();
  child->ParentReport = report;
  report->BackImage = CZRPicture::Create("picture");
  EXPECT_EQ(child->FindPreviewBackImage(), nullptr);
  report->BackImagePreview = -1;
  EXPECT_EQ(child->FindPreviewBackImage(), report->BackImage.get());
  EXPECT_EQ(child->FindPrintBackImage(), nullptr);
  child->_AttachDesigner(child->Dispatch());
  EXPECT_EQ(report->GetAttachedDesigner(), nullptr);
  report->_AttachDesigner(report->Dispatch());
  EXPECT_EQ(child->GetAttachedDesigner(), child->Dispatch());
  child->_AttachDesigner(nullptr);
  EXPECT_EQ(child->GetAttachedDesigner(), report->Dispatch());
}

TEST_F(Report, NamesAMissingBackgroundOnceInALoadOfData) {
  report->SetBackImageFile(u"/nowhere/letterhead.png");
  for (int page = 0; page < 3; ++page) EXPECT_EQ(report->GetBackImagePicture(), nullptr);
  EXPECT_EQ(user.texts.size(), 1u);
  report->PrepareLoadData();
  EXPECT_EQ(report->GetBackImagePicture(), nullptr);
  EXPECT_EQ(user.texts.size(), 2u);
}

TEST_F(Report, PageBreaksAroundIt) {
  const struct {
    ZRNewPageStyle header, footer;
    bool starts, ends;
  } cases[] = {{zrnpsBefore, zrnpsNone, true, false},
               {zrnpsAfter, zrnpsAfter, false, true},
               {zrnpsNone, zrnpsBeforeAfter, false, true}};
  EXPECT_FALSE(report->StartsWithNewPage() || report->EndsWithNewPage());
  auto* const footer = report->InsertReportFooter();
  footer->NewPage = zrnpsBefore;
  EXPECT_TRUE(report->StartsWithNewPage());
  auto* const header = report->InsertReportHeader();
  for (const auto& each : cases) {
    header->NewPage = each.header;
    footer->NewPage = each.footer;
    EXPECT_EQ(report->StartsWithNewPage(), each.starts);
    EXPECT_EQ(report->EndsWithNewPage(), each.ends);
  }
}

TEST_F(Report, FailuresOfferToSaveIt) {
  const TemporaryFolder folder;
  user.answer = true;
  user.chosenPath = folder.path.u16string();
  report->Title = u"a";
  report->QuerySQL = u"select";
  ReportError(*report, ZRReuse::GetLangString(TextId::UnknownError),
              {"define\\Report", "DoPrint", 3113});
  ASSERT_EQ(user.texts.size(), 2u);
  EXPECT_TRUE(
      user.texts[0].starts_with(u"发生未知的错误，任务已经中止。\r\n代码文件：define\\Report；函数"
                                u"：DoPrint；代码行：3113是否"));
  const auto saved = CZRReport::Create();
  ASSERT_TRUE(saved->LoadFromFile((folder.path / "zorbelreport.zrf").u16string()));
  EXPECT_EQ(saved->Title, u"a");
  EXPECT_TRUE(saved->QuerySQL.IsNull());
}

// --- designers -------------------------------------------------------------------------------

TEST_F(Report, DesignersDrawBuiltInPictures) {
  const auto living = platform::ModuleLockCount();
  auto* const arrow = reinterpret_cast<IZRPicture*>(report->_SystemImage(zrsiArrowDown));
  std::int32_t width = 0;
  EXPECT_EQ(arrow->get_Width(&width), S_OK);
  EXPECT_EQ(width, 16);
  EXPECT_EQ(report->_SystemImage(ZRSystemImage{}), 0u);
  EXPECT_EQ(platform::ModuleLockCount(), living);
}

TEST_F(Report, DesignersMoveElementsAsTexts) {
  const auto locks = platform::ModuleLockCount();
  const auto proxy = report->_CreateProxyReport();
  EXPECT_EQ(platform::ModuleLockCount(), locks)
      << "the proxy or a part of it keeps the engine loaded";
  EXPECT_EQ(proxy, report->_CreateProxyReport());
  const auto source = LoadedReport();
  std::uint64_t address = 0;
  std::int32_t size = 0;
  proxy->_ObjSaveBegin();
  EXPECT_EQ(source->PageHeader->_ObjSave(), S_OK);
  EXPECT_EQ(source->_ObjSave(), S_OK);
  EXPECT_EQ(proxy->_ObjSaveEnd(address, size), S_OK);
  EXPECT_EQ(source->PageHeader->_ObjSave(), E_UNEXPECTED);

  proxy->_ObjLoadBegin(address, size);
  CoTaskMemFree(reinterpret_cast<void*>(address));
  EXPECT_FALSE(proxy->_ObjLoadEof());
  EXPECT_EQ(report->InsertPageHeader()->_ObjLoad(), S_OK);
  EXPECT_EQ(report->PageHeader->Name, u"页眉");
  EXPECT_EQ(report->_ObjLoad(), S_OK);
  EXPECT_TRUE(proxy->_ObjLoadEof());
  proxy->_ObjLoadEnd();
  report->DocType = zrdtObject;
  EXPECT_EQ(report->SaveToStr(), source->SaveToStr());

  const auto living = platform::ModuleLockCount();
  for (int i = 0; i < 3; ++i) report->_DestroyProxyReport();
  EXPECT_EQ(platform::ModuleLockCount(), living);  // this test holds it
}

}  // namespace
}  // namespace ZRDefine
