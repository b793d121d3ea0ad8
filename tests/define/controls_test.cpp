/*
 * Checks that controls can be written to a template and read back without loss, and that they keep
 * their rules for position, order and nesting. Load and TextOf are the two directions of the
 * template format; most of the comparisons are between the text that went in and the text that
 * comes out. One table of stored controls serves both for single controls and for whole reports
 * that are copied and converted to another unit. The tests after it deal with defaults taken from
 * the owner, lines, and reports within reports.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "define/Control/CZRBarcode.h"
#include "define/Control/CZRLine.h"
#include "define/Control/CZRShapeBox.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Control/CZRSubReport.h"
#include "define/Report/CZRReport.h"
#include "define/Template/CRPropertyDecoderVeltrane.h"
#include "define/Template/CRPropertyEncoderVeltrane.h"
#include "platform/text/encoding.h"
#include "support/recorded_messages.h"

namespace ZRDefine {
namespace {

using platform::FromUtf8;
using platform::ToUtf8;

// The type defaults to the object format, the same kind of text that the table below contains.
platform::ComPtr<CZRReport> NewReport(ZRDocType type = zrdtObject) {
  auto report = CZRReport::Create();
  report->DocType = type;
  return report;
}

template <class Control>
Control& Add(CZRReport& report, ZRControlType type) {
  // The cast throws if the type does not create a Control, so a mismatch fails the test at once.
  return dynamic_cast<Control&>(*report.InsertPageHeader()->Controls->Add(type));
}

std::string TextOf(CZRObject& element) {
  CRPropertyEncoderVeltrane writer;
  element.SaveProperties(writer);
  auto text = ToUtf8(writer.GetText());
  // The writer ends lines with a carriage return too, but the raw strings in the tables have plain
  // line feeds.
  std::erase(text, '\r');
  return text;
}

bool Load(CZRObject& element, std::string_view text) {
  const auto wide = FromUtf8(text);
  CRPropertyDecoderVeltrane reader(wide);
  return element.LoadProperties(reader);
}

// Each kind with all its properties, in the order in which they are written.
constexpr struct {
  ZRControlType type;
  std::string_view text;
} kStoredControls[] = {
    {zrctStaticBox, R"(Name='Title'
Tag='a\r\nb'
Lock=Object
BackColor=Red
BackStyle=Normal
ForeColor=Blue
Anchor=[Right|Bottom]
AlignColumnSide=Left
Center=Both
ShiftMode=Never
AlignColumn='City'
AlignColumnEx='Zip'
Left=1.5
Top=0.25
Width=0
Height=0.5
PaddingLeft=0
PaddingRight=3
PaddingTop=4
PaddingBottom=5
Locked=T
Visible=F
CustomDraw=T
CustomDrawScript='draw()'
Cursor=Finger
PrintType=Form
Object Border
	Styles=[DrawLeft|DrawTop]
End
Object Font
	Name='Arial'
	Size=120000,0
	Weight=400
End
CanGrow=T
CanShrink=T
ShrinkFontToFit=T
WordWrap=T
EndEllipsis=T
TextAlign=BottomRight
TextOrientation=U2DL2R0
TextAngle=45
CharSpacing=1
LnSpacing=2
FirstCharIndent=3
ParagraphSpacing=4
FontWidthRatio=0.5
HtmlTags=T
ShowMoneyLabel=T
ShowMoneyLine=T
GetDisplayTextScript='text()'
Text='Hello'
Parameter='Who'
End
)"},
    {zrctShapeBox, R"(Width=1
Height=1
ShapeType=Line
Object Pen
	Width=2
End
FillColor=Lime
FillStyle=Normal
LineType=BottomLeftToTopRight
End
)"},
    {zrctShapeBox, R"(Width=1
Height=1
BorderStyles=[DrawLeft|DrawBottom]
BorderColor=Red
BorderWidth=1
ShapeType=RoundSquare
CornerDx=3
CornerDy=5
End
)"},
    {zrctLine, R"(Left=1
Height=2
Object Pen
	Style=Dash
End
L2R=F
U2D=F
End
)"},
    {zrctFieldBox, R"(Width=1
Height=1
CanGrow=T
DataField='Price'
End
)"},
    {zrctSystemVarBox, R"(Width=1
Height=1
Format='00'
SystemVar=GroupRowNo
GroupIndex=2
End
)"},
    {zrctSummaryBox, R"(Width=1
Height=1
DataField='Price*Count'
DisplayField='Name'
SummaryFun=MinN
RankNo=2
Format='0.0'
ConditionScript='yes'
End
)"},
    {zrctMemoBox, R"(Width=1
Height=1
Text='a\\b\r\n[#Price#]'
FlowTo='More'
End
)"},
    {zrctPictureBox, R"(Width=1
Height=1
Alignment=TopLeft
SizeMode=Tile
TransparentMode=Overlying
RotateMode=Flip
DataField='Photo'
ImageIndex=3
Picture=-7
AQIDBAUGBw==
End
)"},
    {zrctRichTextBox, R"(Width=1
Height=1
CanGrow=T
CanShrink=T
DataField='Notes'
RTF='{\\rtf1 [#Price#]}'
End
)"},
    {zrctBarcode, R"(Width=1
Height=1
BarcodeType=QRCode
Direction=BottomToTop
Alignment=Near
CaptionPosition=None
CaptionAlignment=Far
BarWidth=0.02
BarRatio=3
BarDPI=203
CheckSum=T
Text='[#Code#]'
Object Font
	Name='Arial'
	Weight=400
End
QRCodeVersion=2
QRCodeErrorLevel=3
QRCodeMask=4
End
)"},
    {zrctChart, R"(Name='Sales'
Width=1
Height=1
Chart3D=T
Title='Sales'
Object TitleFont
	Name='Arial'
	Bold=T
End
Object ValueFont
	Name='Arial'
	Weight=400
End
LegendVisible=F
LegendValueVisible=T
LegendShowSum=T
LegendSumLabel='All'
LegendAtBottom=T
LegendColumnCount=2
GroupCount=3
SeriesCursor=Finger
LegendCursor=Arrow
BarWidthPercent=50
NegativeAsZero=T
SingleSeriesColored=F
BubbleScalePerCm=2.5
SeriesField='Item'
GroupField='City'
SeriesAuto=F
GroupAuto=F
GroupLabel='\rb\r'
SeriesLabel='x\ry'
Value='0.1,,,,-1234567.891,'
Object Recordset
	QuerySQL='select'
	Items Field
		Item
			Name='City'
		End
	End
End
Object XAxis
	Lock=Object
	Tag='t'
	Label='Day'
	TextAngle=45
	TextVisible=F
	TextFormat='d'
	Max=9
	Min=-9
	Space=0.5
	DateTimeAxis=T
	MaxAtScale=T
	LineVisible=F
	Object LinePen
		Width=2
	End
	CoordLineVisible=T
	Object CoordLinePen
		Color=Black
	End
	MarginBeginWeight=1
	MarginEndWeight=2
End
Object YAxis
	TextFormat='0'
	Object CoordLinePen
		Color=Red
	End
End
Object Y2Axis
	TextFormat='0%'
	Object CoordLinePen
		Color=Blue
	End
End
Items ChartSeries
	Item
		Lock=Object
		Tag='t'
		ChartType=StepBarChart
		ByY2Axis=T
		SeriesName='x'
		FillColor=Red
		FillColorAuto=F
		Object BorderPen
			Width=2
		End
		XValueField='X'
		YValueField='Y'
		ZValueField='Z'
		ValueFormat='0'
		LabelText='a'
		LabelTextAngle=90
		LabelAsGroup=T
		LabelInBar=T
		TooltipText='b'
		MarkerStyle=None
		MarkerSize=6
		MarkerColor=Blue
		MarkerColorAuto=F
		MarkerLegendShow=F
		Object MarkerPen
			Color=Red
		End
	End
	Item
		ValueFormat='0.##'
	End
End
End
)"},
    {zrctFreeGrid, R"(Left=1
ColumnCount=3
RowCount=4
TitleRows=2
TitleRepeat=T
GrowToBottom=T
ShowColLine=F
ShowRowLine=F
Object ColLine
	Width=2
End
Object RowLine
	Style=Dash
End
Items FreeGridColumn
	Item[2]
		Tag='second'
		Width=2.5
		Visible=F
		Locked=T
		FixedWidth=T
		AlignColumn='A'
		AlignColumnEx='B'
		AlignColumnSide=Left
	End
End
Items FreeGridRow
	Item[4]
		Height=1.25
		Visible=F
		Locked=T
		KeepTogether=F
	End
End
Items FreeGridCell
	Item[1,1]
		CharSpacing=2
		CanGrow=T
		Text='Name'
		BorderCustom=T
		ColSpan=2
		RowSpan=3
		DataName='Total'
	End
	Item[2,3]
		FreeCell=T
		Items Control
			Item
				Type=Line
				Left=0.5
			End
		End
	End
End
End
)"},
};

TEST(Controls, TemplatesKeepEveryProperty) {
  const auto report = NewReport();
  for (const auto& [type, text] : kStoredControls) {
    auto& control = Add<CZRControl>(*report, type);
    EXPECT_TRUE(Load(control, text));
    // Compares the whole text, so a property that is lost, added or written in another order
    // fails.
    EXPECT_EQ(TextOf(control), text);
    // The copy lies in the same page header as its source and still keeps every property, even the
    // name.
    auto& copy = Add<CZRControl>(*report, type);
    copy.Assign(&control);
    EXPECT_EQ(TextOf(copy), text);
  }
}

TEST(Controls, SurviveCopyingAndOtherUnits) {
  const auto report = NewReport(), copy = NewReport();
  for (const auto& [type, text] : kStoredControls) {
    ASSERT_TRUE(Load(Add<CZRControl>(*report, type), text));
    // The same control once more, outside the sections, so that both places are copied and
    // converted.
    ASSERT_TRUE(Load(*report->FloatControls->Add(type), text));
  }
  const auto text = report->SaveToStr();
  copy->Assign(report.get());
  EXPECT_EQ(copy->SaveToStr(), text);
  copy->SetUnit(zrmuInch);
  // The first control has Left=1.5 in cm, which is 1.5 / 2.54, about 0.59 inches.
  EXPECT_DOUBLE_EQ((*copy->FloatControls->begin())->Left, 1.5 / 2.54);
  copy->SetUnit(zrmuCm);
  // There and back again has to give the same text, so the rounding of the division must not show
  // in what is written.
  EXPECT_EQ(copy->SaveToStr(), text);
}

TEST(Controls, EarlyTemplatesSayThingsDifferently) {
  constexpr struct {
    ZRControlType type;
    // early is what an old template says, now is what is written for it, without the sizes and the
    // last End. Spacings were given in hundredths and are cut towards zero: 250 becomes 2 and -199
    // becomes -1. For barcodes a DataField outweighs the texts before and after it.
    std::string_view early, now;
  } kCases[] = {
      {zrctSystemVarBox, "SystemVar=Group2PageCount\nEnd",
       "SystemVar=GroupPageCount\nGroupIndex=2\n"},
      {zrctMemoBox, "CharacterSpacing=250\nLineSpacing=-199\nEnd", "CharSpacing=2\nLnSpacing=-1\n"},
      {zrctPictureBox, "Transparent=T\nEnd", "TransparentMode=Overlying\n"},
      {zrctLine, "PenWidth=3\nPenStyle=Dot\nEnd", "Object Pen\n\tWidth=3\n\tStyle=Dot\nEnd\n"},
      {zrctShapeBox, "BorderColor=Red\nPenColor=Red\nEnd", "Object Pen\n\tColor=Red\nEnd\n"},
      {zrctRichTextBox, "Object Font\nName='Arial'\nEnd\nRTF='a'\nEnd", "RTF='a'\n"},
      {zrctBarcode, "Text='a'\nDataField='Code'\nText='b'\nEnd", "Text='[#Code#]'\n"},
      // What is aligned with columns is not docked.
      {zrctFieldBox, "AlignColumn='A'\nDock=Left\nEnd", "AlignColumn='A'\n"},
      {zrctFieldBox, "AlignColumn=''\nDock=Top\nEnd", "Dock=Top\n"},
  };
  const auto report = NewReport();
  for (const auto& [type, early, now] : kCases) {
    auto& control = Add<CZRControl>(*report, type);
    ASSERT_TRUE(Load(control, early));
    // New controls differ in size by kind. With 0 for all of them the sizes can be cut out of the
    // text in one way.
    control.Width = control.Height = 0;
    auto text = TextOf(control);
    for (const std::string_view size : {"Width=0\n", "Height=0\n", "End\n"}) {
      // Searches from the end, so that the End removed is the control's own and not that of a pen
      // within it. For a line, 0 is the default size and is not written, hence the check. Width=0,
      // Height=0, Dock=Top and End leave Dock=Top.
      if (const auto at = text.rfind(size); at != text.npos) text.erase(at, size.size());
    }
    EXPECT_EQ(text, now);
  }
}

// --- owners ----------------------------------------------------------------------------------

TEST(Controls, NewOnesDependOnKindAndOwner) {
  const auto report = NewReport();
  report->Unit = zrmuInch;
  // Set before the controls are added, as a new control takes over the colour of its section.
  report->InsertPageHeader()->BackColor = 0x123456;
  struct {
    ZRControlType type;
    double width;
    // In pixels, so unlike the width they don't change with the unit.
    int paddingLeft, paddingTop;
  } const cases[] = {{zrctStaticBox, 2.4 / 2.54, 2, 1},
                     {zrctRichTextBox, 2.4 / 2.54, 2, 1},
                     {zrctShapeBox, 2.4 / 2.54, 0, 0},
                     {zrctLine, 0, 0, 0}};
  for (const auto& expected : cases) {
    auto& control = Add<CZRControl>(*report, expected.type);
    EXPECT_NEAR(control.Width, expected.width, 1e-6);
    EXPECT_EQ(control.PaddingLeft, expected.paddingLeft);
    EXPECT_EQ(control.PaddingTop, expected.paddingTop);
    EXPECT_EQ(control.BackColor, 0x123456u);
  }
}

TEST(Controls, DrawingOrder) {
  const auto report = NewReport();
  auto& controls = *report->FloatControls;
  // The order in the collection is the order of drawing: what comes later covers what came before.
  for (const auto* const name : {u"A", u"B", u"C"}) controls.Add(zrctLine)->Name = name;
  const auto order = [&] {
    std::u16string names;
    for (const auto& control : controls) names += control->Name;
    return names;
  };
  // Moves A to the end, where it is drawn last; SendToBack moves it to the beginning again.
  controls.ItemByName(u"A")->BringToFront();
  EXPECT_EQ(order(), u"BCA");
  controls.ItemByName(u"A")->SendToBack();
  EXPECT_EQ(order(), u"ABC");
}

TEST(Controls, LinesKeepTheirDirection) {
  const auto report = NewReport();
  auto& line = Add<CZRLine>(*report, zrctLine);
  // The line starts as a point at 0. With X1 at 5 it runs from 5 back to 0, and with X2 at 2 it
  // covers 2 to 5: Left is 2 and Width 3. Y2 at -1 gives Top -1 and Height 1.
  line.SetX1(5);
  line.SetX2(2);
  line.SetY2(-1);
  EXPECT_THAT((std::vector{line.Left, line.Top, line.Width, line.Height}),
              testing::ElementsAre(2, -1, 3, 1));
  // Left and Width can't tell which end is the first, so the line has to remember its direction
  // apart from them.
  EXPECT_THAT((std::vector{line.X1(), line.Y1(), line.X2(), line.Y2()}),
              testing::ElementsAre(5, 0, 2, -1));
}

TEST(Controls, LinesAreHitWhereTheyAreSeen) {
  const auto report = NewReport();
  auto& line = Add<CZRLine>(*report, zrctLine);
  const platform::Rect upright{10, 0, 10, 50}, diagonal{0, 0, 100, 100};
  // 3 pixels beside the line still hit it, 6 don't. The third point is in line with it, but 10
  // below its end.
  EXPECT_TRUE(line.HitTest(upright, {13, 20}));
  EXPECT_FALSE(line.HitTest(upright, {16, 20}));
  EXPECT_FALSE(line.HitTest(upright, {10, 60}));
  EXPECT_TRUE(line.HitTest(diagonal, {50, 50}));
  // 10 below the diagonal is 10 / 1.414, about 7 pixels away from it.
  EXPECT_FALSE(line.HitTest(diagonal, {50, 60}));
  // Now the line rises from the lower left to the upper right, so (10, 90) lies on it and (10, 10)
  // is far away.
  line.U2D = 0;
  EXPECT_FALSE(line.HitTest(diagonal, {10, 10}));
  EXPECT_TRUE(line.HitTest(diagonal, {10, 90}));
}

TEST(Controls, SubReportsAreSavedUnlessAFileBringsThemBack) {
  const auto report = NewReport();
  auto& sub = Add<CZRSubReport>(*report, zrctSubReport);
  const auto isSaved = [&] { return TextOf(sub).find("Object Report") != std::string::npos; };
  sub.Report()->InsertPageHeader();
  EXPECT_EQ(sub.Report()->ParentReport.get(), report.get());
  EXPECT_TRUE(isSaved());

  const auto text = TextOf(sub);
  // Loading has to build the inner report again, or the second text would lack it.
  auto& copy = Add<CZRSubReport>(*report, zrctSubReport);
  ASSERT_TRUE(Load(copy, text));
  EXPECT_EQ(TextOf(copy), text);

  const auto given = NewReport();
  given->InsertPageFooter();
  sub.SetReport(given.get());
  EXPECT_TRUE(isSaved());
  // With a file named, the template leaves the inner report out, as the file can bring it back.
  sub.ReportFile = u"given.zrf";
  EXPECT_FALSE(isSaved());
  // From here on the report is saved in spite of the file.
  sub._ResetSaveFlag();
  EXPECT_TRUE(isSaved());
  // The report contains this very control, so it would come to contain itself.
  EXPECT_THROW(sub.SetReport(report.get()), platform::HResultError);
}

TEST(Controls, NoReportGetsWithinItself) {
  const auto report = NewReport(), other = NewReport();
  const platform::ComPtr child(Add<CZRSubReport>(*report, zrctSubReport).Report());
  // The source contains the target: copied in full, the child would get a copy of itself, and that
  // one another, without end. The copy stops at the inner report and leaves it blank.
  child->Assign(report.get());
  auto& copy = dynamic_cast<CZRSubReport&>(*child->FindFirstControl());
  EXPECT_TRUE(copy.Report()->IsBlank());

  Add<CZRSubReport>(*other, zrctSubReport).SetReport(child.get());  // which now has two parents
  // The control lies in child, and child still lies in report. The search for a loop has to find
  // that parent too, although child was given to another one later.
  EXPECT_THROW(copy.SetReport(report.get()), platform::HResultError);
}

}  // namespace
}  // namespace ZRDefine
