/*
 * Checks which texts, numbers and pictures the controls of a report show, and which calls they
 * make on a device that writes them down. The fixture holds a report and the recordset of its
 * detail grid; the tests fill the records by hand, move the current record and ask the controls in
 * the page header. Texts may be kept between calls, so tests that change a setting raise
 * Run.generation to have them worked out anew. Failures are told as messages, which a
 * RecordedMessages collects while it lives. The later tests connect script functions to the
 * report's events and let them change texts, controls and drawing.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <fstream>

#include "Reuse/Text/Base64.h"
#include "define/Control/CZRBarcode.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRPictureBox.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Control/CZRSummaryBox.h"
#include "define/Control/CZRSystemVarBox.h"
#include "define/Grid/GroupInstances.h"
#include "define/Report/CZRReport.h"
#include "enum_names.h"
#include "platform/script/engine.h"
#include "support/http_server.h"
#include "support/recorded_messages.h"
#include "support/temporary_folder.h"
#include "support/trace_device.h"
#include "user_texts.h"

namespace ZRDefine {
namespace {

using testing::StartsWith;

// Appends a record with the values in the order of the fields. The fold over the comma runs from
// left to right, so the first value goes to the first field. There must be no more values than
// fields, as the iterator is not checked. The tests call PrepareData before, and the new record
// becomes the current one.
template <class... Values>
void AddRecord(CZRRecordset& records, Values... values) {
  records.StartAppend();
  auto field = records.Fields->begin();
  ((*field++)->PutVariant(platform::Variant(values)), ...);
  records.StoreRecord();
}

// A report over the records of a grid, with its controls in the page header.
struct ControlValues : testing::Test {
  platform::ComPtr<CZRReport> report = CZRReport::Create();
  // Declared after report, which its initialiser needs. It holds a reference of its own, so the
  // recordset can outlive the grid.
  platform::ComPtr<CZRRecordset> records = report->InsertDetailGrid()->Recordset;

  template <class Control>
  Control& Add(ZRControlType type) {
    // The control goes into the one page header, which repeated calls share. A type that does not
    // fit Control makes the cast throw std::bad_cast.
    return dynamic_cast<Control&>(*report->InsertPageHeader()->Controls->Add(type));
  }
};

TEST_F(ControlValues, BoxesFollowTheCurrentRecord) {
  records->AddField(u"Price", zrftFloat)->SetFormat(u"0.00");
  records->PrepareData();
  AddRecord(*records, 1.5);
  AddRecord(*records, 20.0);

  auto& box = Add<CZRFieldBox>(zrctFieldBox);
  // The field was added as Price: names of fields match without regard to case.
  box.DataField = u"price";
  auto& number = Add<CZRSystemVarBox>(zrctSystemVarBox);
  number.SystemVar = zrsvRecordNo;
  number.Format = u"000";
  records->First();
  EXPECT_EQ(box.DisplayText(), u"1.50");
  EXPECT_EQ(number.DisplayText(), u"001");
  records->Next();
  EXPECT_EQ(box.DisplayText(), u"20.00");
  EXPECT_EQ(number.DisplayText(), u"002");

  box.DataField = u"None";
  // A field that does not exist gives a null text and no error.
  EXPECT_TRUE(box.DisplayText().IsNull());
  number.SystemVar = zrsvRecordCount;
  number.Format = u"0.0";
  EXPECT_EQ(number.DisplayText(), u"2.0");
}

// Each record of instances describes one instance of a group by its first and last record, counted
// from 0 and both included, and by its first and last page.
TEST(GroupVariables, DescribeTheInstanceOfTheRecord) {
  const auto instances = CZRRecordset::Create(RecordsetOwner::Group);
  for (const auto* const name : {u"_BgNo", u"_EdNo", u"_BgPg", u"_EdPg"}) {
    instances->AddField(name, zrftInteger);
  }
  instances->PrepareData();
  AddRecord(*instances, 0, 1, 1, 1);
  // The second of three instances, with the records 2, 3 and 4.
  AddRecord(*instances, 2, 4, 1, 3);
  AddRecord(*instances, 5, 5, 3, 3);

  const auto variables = [&](std::int32_t record) {
    std::vector<double> values;
    for (const auto variable : {zrsvGroupNo, zrsvGroupCount, zrsvGroupRowNo, zrsvGroupRowCount}) {
      values.push_back(GroupVariable(*instances, variable, record, 0));
    }
    return values;
  };
  using testing::ElementsAre;
  // Record 3 lies in 2 to 4: instance 2 of 3, row 3 - 2 + 1 = 2, of 4 - 2 + 1 = 3 rows. The
  // variables count from 1, though the records count from 0.
  EXPECT_THAT(variables(3), ElementsAre(2, 3, 2, 3));
  EXPECT_THAT(variables(5), ElementsAre(3, 3, 1, 1));
  EXPECT_THAT(variables(0), ElementsAre(1, 3, 1, 2));
}

TEST_F(ControlValues, MemoBoxesEvaluateTheirExpressions) {
  records->AddField(u"Price", zrftCurrency)->SetFormat(u"0.00");
  records->AddField(u"Name", zrftString);
  records->AddField(u"Day", zrftString);
  records->PrepareData();
  AddRecord(*records, 2.5, u"x", u"2026-01-05");
  records->First();
  const struct {
    const char16_t* text;
    const char16_t* shown;
    // True where the text is nothing but one expression that shows a number in digits. The blank
    // after [#Price#], the amount in Chinese characters and the texts of Name and Day all make it
    // false.
    bool isSingle;
    // Where the text is no single expression, the number is what the shown text begins with: 12.5
    // for 12.5 kg, 5.1 for the date 5.1.26, and 0 where no digit comes first.
    double number;
  } cases[] = {{u"12.5 kg", u"12.5 kg", false, 12.5},
               {u"[#Price#]", u"2.50", true, 2.5},
               {u"[#Price*2:0.0#]", u"5.0", true, 5},
               {u"[#Price:$$#]", u"贰元伍角整", false, 0},
               {u"[#Name#]", u"x", false, 0},
               {u"[#Price#] ", u"2.50 ", false, 2.5},
               {u"[#Day:d.M.yy#]", u"5.1.26", false, 5.1},
               {u"[#Name:d.M.yy#]", u"x", false, 0},
               {u"[#None#]", u"[#None#]", false, 0}};
  // A format for dates turns the text 2026-01-05 into a date, but leaves x as it is. A name that
  // nothing answers to stays in the text with its brackets.
  for (const auto& expected : cases) {
    auto& memo = Add<CZRMemoBox>(zrctMemoBox);
    memo.Text = expected.text;
    EXPECT_EQ(memo.DisplayText().str(), expected.shown);
    EXPECT_EQ(memo.IsSingleExpression(), expected.isSingle);
    EXPECT_EQ(memo.AsFloat(), expected.number);
  }
}

TEST_F(ControlValues, BarcodesHoldNoColours) {
  auto& barcode = Add<CZRBarcode>(zrctBarcode);
  // The format carries a colour before its digit pattern. A mark for the colour in the result
  // would be encoded in the bars, so the text has to be 26 and no more.
  barcode.Text = u"[#20+6:rgb(255,0,0)0#]";
  EXPECT_EQ(barcode.DisplayText(), u"26");
}

TEST_F(ControlValues, TheScreenHasNoPages) {
  auto& box = Add<CZRSystemVarBox>(zrctSystemVarBox);
  auto& memo = Add<CZRMemoBox>(zrctMemoBox);
  for (const auto* const name : {u"PageNumber", u"PageCount", u"GroupPageNo", u"GroupPageCount"}) {
    // Looked up by the same name that the memo box uses, so both ask for the same variable. The
    // result is dereferenced unchecked and relies on the name being in the list.
    box.SystemVar =
        static_cast<ZRSystemVarType>(*ZRReuse::FindIdByName(ZRReuse::FullSystemVarNames, name));
    memo.Text = u"page [#SystemVar(" + std::u16string(name) + u")#]";
    // Makes the memo box forget the text of the variable before.
    ++report->Run.generation;
    report->Run.displayMode = zrrdmScreenView;
    EXPECT_TRUE(box.DisplayText().IsNull());
    // One variable without a value takes the whole text away, including the word page before it.
    EXPECT_TRUE(memo.DisplayText().IsNull());
    report->Run.displayMode = zrrdmIdle;
    // The generation is the same as above, so the change of the display mode has to be enough for
    // a new text.
    EXPECT_EQ(memo.DisplayText().str(), u"page " + box.DisplayText().str());
  }
}

TEST_F(ControlValues, TextsThatShowThemselvesEnd) {
  const RecordedMessages messages;
  auto& a = Add<CZRMemoBox>(zrctMemoBox);
  auto& b = Add<CZRMemoBox>(zrctMemoBox);
  a.Name = u"A";
  b.Name = u"B";
  a.Text = u"a[#B#]";
  b.Text = u"b[#A#]";
  // A asks for B, and B asks for A, which is still being worked out. A is given up as empty, and B
  // then shows its own b followed by that empty text.
  EXPECT_EQ(a.DisplayText(), u"");
  EXPECT_EQ(b.DisplayText(), u"b");
  // Asking again gives the same without a second message.
  EXPECT_EQ(a.DisplayText(), u"");
  EXPECT_THAT(
      messages.texts,
      testing::ElementsAre(u"名称为 'A' 的综合文本框引用了自己，文本属性为 'a[#B#]'，请修正。"));
  // A reference to itself within a calculation ends too, and counts as 0.
  a.Text = u"[#A * 2#]";
  ++report->Run.generation;
  EXPECT_EQ(a.AsFloat(), 0);
}

TEST_F(ControlValues, AVeryLongChainOfTextsFailsBeforeTheStackDoes) {
  const auto name = [](int i) { return u'k' + platform::TextOfDouble(i); };
  std::vector<CZRMemoBox*> boxes;
  for (int i = 0; i < 300; ++i) {
    boxes.push_back(&Add<CZRMemoBox>(zrctMemoBox));
    boxes[i]->Name = name(i);
    // Each box shows the one before it, so reading box i takes i + 1 nested steps down to box 0.
    boxes[i]->Text = i == 0 ? u"end" : u"[#" + name(i - 1) + u"#]";
  }
  // 300 steps are too many, 151 are not. Box 150 was itself being read when the exception passed
  // through, so it must not stay marked as busy, or it would seem to refer to itself.
  EXPECT_THROW(boxes[299]->DisplayText(), ZRReuse::CZRException);
  EXPECT_EQ(boxes[150]->DisplayText(), u"end");
}

TEST_F(ControlValues, TextsOutliveWhatTheyName) {
  records->AddField(u"Price", zrftInteger);
  records->PrepareData();
  AddRecord(*records, 5);
  records->First();
  report->AddParameter(u"Who", zrptString)->Value = u"me";
  auto& named = Add<CZRStaticBox>(zrctStaticBox);
  named.Name = named.Text = u"box";
  // Holds a reference, so that the memo box outlives its removal from the page header.
  const platform::ComPtr memo(&Add<CZRMemoBox>(zrctMemoBox));
  memo->Text = u"[#Price#] [#Who#] [#box#] [#SystemVar(RecordNo)#]";
  EXPECT_EQ(memo->DisplayText(), u"5 me box 1");

  report->Parameters->RemoveAll();
  report->PageHeader->Controls->RemoveAll();
  report->DetailGrid.reset();
  // Gives up the fixture's own reference, which would keep the recordset alive after its grid.
  records.reset();
  // The field and the box have become empty, while the parameter's value and the record number are
  // still shown. The blanks between the expressions remain, hence two of them before the 1.
  EXPECT_EQ(memo->DisplayText(), u" me  1");
  report.reset();
  EXPECT_EQ(memo->DisplayText(), u"");
}

TEST_F(ControlValues, SummaryBoxesShowWhatWasSummedUp) {
  records->AddField(u"Price", zrftFloat)->SetFormat(u"0.00");
  records->AddField(u"Day", zrftDateTime)->SetFormat(u"yyyy/M/d");
  auto& box = Add<CZRSummaryBox>(zrctSummaryBox);
  // Asks the box which summary it wants, puts in a result as if it had been summed up, and answers
  // the text shown. The format is emptied first, so that the box can take over the field's.
  const auto shown = [&](ZRSummaryFun function, const char16_t* data, double result,
                         const char16_t* text) {
    box.SummaryFun = function;
    box.DataField = data;
    box.Format = {};
    ++report->Run.generation;
    struct : SummaryCollector {
      SummaryValue AddSummary(const SummaryItem& item) override {
        // Keeps the result object that the box shares. The lines after CollectSummaries write into
        // it, and the box reads it from there.
        return {nullptr, asked = item.Result};
      }
      CZRField* AddParameter(CZRParameter&) override { return nullptr; }
      std::shared_ptr<SummaryResult> asked;
    } collector;
    box.CollectSummaries(collector);
    // Relies on the box having asked for a summary; otherwise asked would be null.
    collector.asked->Number = result;
    collector.asked->Text = text;
    return box.DisplayText().str();
  };
  EXPECT_EQ(shown(zrsfSum, u"Price", 3, u""), u"3.00");
  // The box has taken the format of the field as its own. A count takes none, so it shows 3 and
  // not 3.00.
  EXPECT_EQ(box.Format, u"0.00");
  EXPECT_EQ(shown(zrsfCount, u"Price", 3, u""), u"3");
  // Day 45000 counted from 1899-12-30 is 2023-03-15.
  EXPECT_EQ(shown(zrsfMax, u"Day", 45000, u""), u"2023/3/15");
  // An expression takes the format of the field in it.
  EXPECT_EQ(shown(zrsfSum, u"Price*2", 4.5, u""), u"4.50");
  // The collected values are separated by semicolons, and a backslash marks a semicolon that
  // belongs to a value: a and b;c are joined without anything between them.
  EXPECT_EQ(shown(zrsfJoin, u"Price", 0, u"a;b\\;c"), u"ab;c");
  EXPECT_EQ(shown(zrsfSum, u"", 7, u""), u"7");
}

// --- pictures --------------------------------------------------------------------------------

std::string Drawn(CZRControl& control) {
  // The trace names the number of bytes of a picture before its place, so tests tell pictures
  // apart by their length.
  testing_support::TraceDevice device;
  control.Draw(device, {0, 0, 40, 30});
  return device.Calls();
}

// The source is whatever leads a user to the picture: a path, the name of a field or the name of a
// box.
std::u16string NotReadable(std::u16string_view source) {
  return ZRReuse::GetLangString(TextId::PictureNotReadable, {source});
}

TEST_F(ControlValues, PictureBoxesShowWhatTheirFieldNames) {
  records->AddField(u"Mark", zrftInteger);
  records->AddField(u"Place", zrftString);
  records->PrepareData();
  const RecordedMessages messages;
  const TemporaryFolder folder;
  const auto file = folder.path / "a.png";
  // The stream closes at the end of the statement, so the 7 bytes are in the file before anything
  // reads it.
  std::ofstream(file) << "1234567";
  AddRecord(*records, -3, u"x");
  AddRecord(*records, 1, file.u16string());
  // 240 characters of Base64 make 240 / 4 * 3 = 180 bytes.
  AddRecord(*records, 0, u"data:image/png;base64," + std::u16string(240, u'A'));
  report->ImageList->Add(CZRPicture::Create("12345").get());
  const auto running = report->GenerateData();

  auto& marks = Add<CZRPictureBox>(zrctPictureBox);
  marks.DataField = u"Mark";
  auto& places = Add<CZRPictureBox>(zrctPictureBox);
  places.DataField = u"Place";
  records->First();
  // Negative numbers choose system images, positive ones count from 1 in the report's image list,
  // and 0 stands for no picture.
  EXPECT_THAT(Drawn(marks), StartsWith("DrawSystemImage -3 0 0 40 30"));
  records->Next();
  EXPECT_THAT(Drawn(marks), StartsWith("DrawPicture 5 0 0 40 30"));
  EXPECT_THAT(Drawn(places), StartsWith("DrawPicture 7 0 0 40 30"));
  // Bytes given to the box replace the field's picture until the next record, where the field
  // counts again.
  places.LoadBytes("123");
  EXPECT_THAT(Drawn(places), StartsWith("DrawPicture 3 0 0 40 30"));
  records->Next();
  EXPECT_THAT(Drawn(marks), StartsWith("DrawPicture 0 0 0 40 30"));
  EXPECT_THAT(Drawn(places), StartsWith("DrawPicture 180 0 0 40 30"));

  // An icon is no path, though it is short.
  AddRecord(*records, 0, u"data:image/png;base64,QUJD");
  EXPECT_THAT(Drawn(places), StartsWith("DrawPicture 3 0 0 40 30"));
  EXPECT_THAT(messages.texts, testing::ElementsAre(NotReadable(file.u16string()),
                                                   NotReadable(places.Name), NotReadable(u"Place")))
      << "none of them is a picture";
}

// A picture of a kind that the engine doesn't know, as bytes, as a text and as a box's own value.
TEST_F(ControlValues, PicturesThatCannotBeShownAreToldOncePerRun) {
  // The length is given because the bytes include zeros, at the first of which a plain literal
  // would end.
  const std::string webp("RIFF\x24\0\0\0WEBPVP8 \x18\0\0\0", 20);
  const auto address =
      u"data:image/webp;base64," + platform::FromUtf8(ZRReuse::Base64EncodeBytes(webp));
  records->AddField(u"Photo", zrftBinary);
  records->AddField(u"Scan", zrftString);
  records->AddField(u"Icon", zrftString);
  std::vector<CZRPictureBox*> boxes;
  for (const auto* const field : {u"Photo", u"Scan", u"Icon", u""}) {
    // The last box has no field. It gets its value through Fill below and is therefore named in
    // the message by its own name.
    boxes.push_back(&Add<CZRPictureBox>(zrctPictureBox));
    boxes.back()->DataField = field;
  }
  boxes.back()->Name = u"Logo";
  for (int run = 0; run < 2; ++run) {
    const RecordedMessages messages;
    records->PrepareData();
    // Three records with the same unreadable content, to see that each source is told once and not
    // for each record.
    for (int i = 0; i < 3; ++i) AddRecord(*records, address, platform::FromUtf8(webp), address);
    // Empty values are no failure and add no message.
    AddRecord(*records, u"", u"", u"data:image/png;base64,");
    const auto running = report->GenerateData();
    records->First();
    // A binary field takes the data address and gives its bytes back as the Base64 after the
    // comma.
    EXPECT_EQ(records->FieldByName(u"Photo")->AsString().str(),
              address.substr(address.find(u',') + 1));
    for (records->First(); !records->Eof(); records->Next()) {
      for (auto* const box : boxes) Drawn(*box);
      boxes.back()->Fill(address);
    }
    EXPECT_THAT(messages.texts, testing::ElementsAre(NotReadable(u"Photo"), NotReadable(u"Scan"),
                                                     NotReadable(u"Icon"), NotReadable(u"Logo")));
  }
}

TEST_F(ControlValues, ALongTextThatNamesNoPictureIsShownInPart) {
  records->AddField(u"Place", zrftString);
  records->PrepareData();
  const auto running = report->GenerateData();
  auto& box = Add<CZRPictureBox>(zrctPictureBox);
  box.DataField = u"Place";
  const RecordedMessages messages;
  // The message would be over 100,000 characters long if it quoted the whole text.
  AddRecord(*records, std::u16string(100'000, u'。'));
  Drawn(box);
  ASSERT_EQ(messages.texts.size(), 1u);
  EXPECT_LT(messages.texts[0].size(), 1100u);
}

TEST_F(ControlValues, DataMayNotNameWhatNeverEndsOrSendsRequests) {
  int requests = 0;
  HttpServer server([&](const HttpServer::Request&) -> HttpServer::Answer {
    ++requests;
    return {};
  });
  const TemporaryFolder folder;
  const auto pipe = folder.path / "pipe";
  // Opening a pipe for reading waits until someone writes to it, and nobody does here, so a box
  // that tried would hang the test.
  ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
  records->AddField(u"Place", zrftString);
  records->PrepareData();
  const auto running = report->GenerateData();
  auto& box = Add<CZRPictureBox>(zrctPictureBox);
  box.DataField = u"Place";
  for (const auto& place : {u"DELETE::" + platform::FromUtf8(server.Url("/x")), pipe.u16string(),
                            std::u16string(u"/dev/zero"), folder.path.u16string()}) {
    SCOPED_TRACE(platform::ToUtf8(place));
    RecordedMessages messages;
    AddRecord(*records, place);
    // Nothing is read: the picture has 0 bytes, and the one message says that the place was
    // refused.
    EXPECT_THAT(Drawn(box), StartsWith("DrawPicture 0 "));
    EXPECT_THAT(messages.texts,
                testing::ElementsAre(ZRReuse::GetLangString(TextId::PictureRefused, {place})));
    box.Fill(place);  // A data text gives the box this value.
    // Fill tells it again, even though the field has already been refused with the same text.
    EXPECT_EQ(messages.texts.size(), 2u);
  }
  EXPECT_EQ(requests, 0);
}

TEST_F(ControlValues, MissingFilesShowNoEarlierPicture) {
  const RecordedMessages messages;
  const auto running = report->GenerateData();
  auto& box = Add<CZRPictureBox>(zrctPictureBox);
  box.LoadBytes("123");
  // The folder was never given such a file, and it exists until the call is over.
  box.LoadFromFile((TemporaryFolder().path / "none.png").u16string());
  EXPECT_THAT(Drawn(box), StartsWith("DrawPicture 0 "));
  // One message for the three bytes and one for the missing file. The failed loading still has to
  // drop the earlier bytes.
  EXPECT_EQ(messages.texts.size(), 2u) << "The first one was no picture.";
}

TEST_F(ControlValues, PictureTextsAreNumbersPlacesOrPictures) {
  const RecordedMessages messages;
  auto& box = Add<CZRPictureBox>(zrctPictureBox);
  box.Fill(u"-5");
  EXPECT_EQ(box.ImageIndex, -5);
  // A fraction is cut off: 1.5 gives the image 1.
  box.Fill(u"1.5");
  EXPECT_EQ(box.ImageIndex, 1);
  // Not a number, so it is read as Base64: 20 characters make 15 bytes.
  box.Fill(u"AQIDBAUGBwgJCgsMDQ4P");
  EXPECT_EQ(box.Picture()->Bytes().size(), 15u);
  EXPECT_THAT(messages.texts, testing::SizeIs(1)) << "these bytes are no picture";
}

// --- handlers --------------------------------------------------------------------------------

struct ControlEvents : ControlValues {
  platform::ScriptEngine script;

  // Runs the functions, then connects those whose names are on followed by an event. The order
  // matters, as the functions must exist when the events look for them. Run answers an error, so
  // false means success. A failed assertion leaves this helper but not the test that calls it.
  void Handle(std::u16string_view functions) {
    ASSERT_FALSE(script.Run(functions));
    ASSERT_EQ(script.ConnectEvents(report->Dispatch(), u"on"), S_OK);
  }
};

TEST_F(ControlEvents, HandlersGiveTexts) {
  auto& box = Add<CZRStaticBox>(zrctStaticBox);
  box.Text = u"a";
  // Within the handler DisplayText is first the box's own text and then what was assigned, and
  // reading it there must not call the handler again.
  Handle(
      u"function onTextBoxGetDisplayText(box) {"
      u"  if (box.DisplayText == 'a') { box.DisplayText = '<' + box.Text + '>'; box.DisplayText }"
      u"}");
  EXPECT_EQ(box.DisplayText(), u"<a>");
  box.Text = u"b";
  // Outside a handler the assignment has no effect.
  box.SetDisplayText(u"not now");
  EXPECT_EQ(box.DisplayText(), u"b");
}

TEST_F(ControlEvents, HandlersMayTakeAwayWhatIsBeingRead) {
  auto& inner = Add<CZRStaticBox>(zrctStaticBox);
  inner.Name = u"Inner";
  // Too long for the buffer inside a string object, so a use after the box is gone would touch
  // freed memory.
  inner.Text = u"a text that lives on the heap";
  // The script removes its own box, resets the report and then reads the first remaining control,
  // counted from 1: the memo box that is waiting for this very text.
  inner.GetDisplayTextScript =
      u"var controls = Report.PageHeader.Controls; controls.Remove('Inner');"
      u"Report.PrepareLoadData(); controls.Item(1).AsMemoBox.DisplayText;";
  auto& memo = Add<CZRMemoBox>(zrctMemoBox);
  memo.Text = u"[#Inner#], [#1+1#]";
  // The memo box still gets the text and goes on to its second expression.
  EXPECT_EQ(memo.DisplayText(), u"a text that lives on the heap, 2");
}

TEST_F(ControlEvents, HandlersPaint) {
  auto& box = Add<CZRStaticBox>(zrctStaticBox);
  box.Text = u"a";
  // A box marked for custom drawing leaves its text to the handler, so none is drawn while there
  // is no handler.
  box.CustomDraw = 1;
  EXPECT_EQ(Drawn(box).find("DrawTextInRect"), std::string::npos);
  // The first RestorePen has nothing to restore and must do nothing. The pen that the handler
  // leaves selected is deselected after it.
  Handle(
      u"function onControlCustomDraw(box, graphics) {"
      u"  graphics.RestorePen();"
      u"  graphics.SelectPen(2, 255, 0);"
      u"  graphics.Rectangle(1, 2, 3, 4, false);"
      u"  graphics.ByUnit = true;"
      u"  graphics.MoveTo(graphics.Width, 2.54);"
      u"  box.DrawDefault();"
      u"}");
  testing_support::TraceDevice device;
  box.Draw(device, {100, 0, 140, 30});
  // Coordinates start at the box, here at 100: the rectangle runs from 100 + 1 to 101 + 3 = 104
  // and from 2 to 2 + 4 = 6. The colour 255 is red, as red is the lowest byte. By unit, 2.54 cm
  // are 96 pixels, and the width leads to 100 + 40 = 140.
  EXPECT_EQ(device.Calls(),
            "SelectFont \"宋体\" 10.5\n"
            "SelectPen 2 #FF0000\n"
            "FrameRectangle 101 2 104 6\n"
            "MoveTo 140 96\n"
            "DrawTextInRect \"a\" 102 1 139 29 align 33\n"
            "DeselectPen\n"
            "DeselectFont\n");
  // DrawDefault works within a handler; afterwards it draws nothing. The Calls before has emptied
  // the trace.
  box.DrawDefault();
  EXPECT_EQ(device.Calls(), "");
  EXPECT_DOUBLE_EQ(report->Graphics()->Height(), report->PixelsToUnit(30));
}

TEST_F(ControlEvents, APenWithoutAWidthDrawsLinesButNoOutlines) {
  auto& box = Add<CZRStaticBox>(zrctStaticBox);
  box.CustomDraw = 1;
  Handle(
      u"function onControlCustomDraw(box, graphics) {"
      u"  graphics.SelectPen(0, 255, 0);"
      u"  graphics.LineTo(9, 0);"
      u"  graphics.Rectangle(0, 0, 9, 9, true);"
      u"}");
  // The line borrows a pen of width 1 and puts it back, while the rectangle is filled with the pen
  // of width 0 and so gets no outline.
  EXPECT_EQ(Drawn(box),
            "SelectFont \"宋体\" 10.5\n"
            "SelectPen 0 #FF0000\n"
            "SelectPen 1 #FF0000\n"
            "LineTo 9 0\n"
            "DeselectPen\n"
            "Rectangle 0 0 9 9\n"
            "DeselectPen\n"
            "DeselectFont\n");
}

}  // namespace
}  // namespace ZRDefine
