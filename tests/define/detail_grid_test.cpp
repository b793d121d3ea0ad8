/*
 * Checks that a detail grid comes through being written as template text, read back, copied to
 * another report and edited. TextOf and Load carry an element to text and back, and the Grid
 * fixture gives each test a new report with one grid. Titles builds on it with four columns and
 * two nested title groups, and its tests compare a short layout string after moves, removals and
 * copies. The remaining tests cover cell modes, borders, cursors and the order in which a report
 * finds its controls. Where a test looks at an element after its owner has let go of it, a ComPtr
 * keeps that element alive.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "define/Control/CZRPictureBox.h"
#include "define/Report/CZRReport.h"
#include "define/Template/CRPropertyDecoderVeltrane.h"
#include "define/Template/CRPropertyEncoderVeltrane.h"
#include "platform/text/encoding.h"
#include "support/recorded_messages.h"

namespace ZRDefine {
namespace {

using platform::HResultError;
using platform::Variant;
using testing::ElementsAre;

// Real carriage returns are erased so that expected texts can use bare line feeds. An escaped \r
// inside a quoted value consists of a backslash and a letter, so it stays.
std::string TextOf(CZRObject& element) {
  CRPropertyEncoderVeltrane writer;
  element.SaveProperties(writer);
  auto text = platform::ToUtf8(writer.GetText());
  std::erase(text, '\r');
  return text;
}

// The converted text is a named local, so it lives until the reader has finished with it. The
// version has to be set before LoadProperties, because older templates are read by other rules, as
// the version 5 test shows.
bool Load(CZRObject& element, std::string_view text, int version = 6) {
  const auto wide = platform::FromUtf8(text);
  CRPropertyDecoderVeltrane reader(wide);
  reader.Version = version;
  return element.LoadProperties(reader);
}

// The report must stay declared before the grid, since the reference is initialised from it. The
// reference does not own anything; a test that drops the report and still uses the grid has to
// hold a ComPtr to it first.
struct Grid : testing::Test {
  platform::ComPtr<CZRReport> report = CZRReport::Create();
  CZRDetailGrid& grid = *report->InsertDetailGrid();

  // Replaces the grid in the report. The member reference is not rebound and still means the
  // deleted grid, so after this call use just the returned one.
  CZRDetailGrid& NewGrid() {
    report->DeleteDetailGrid();
    return *report->InsertDetailGrid();
  }
};

// --- templates -------------------------------------------------------------------------------

// Every property of every part once, in the order in which they are written.
constexpr std::string_view kGrid = R"(Name='Grid'
Tag='a\r\nb'
Lock=Object
BackColor=Yellow
Object Font
	Name='Arial'
	Weight=400
End
CenterView=T
ShowColLine=F
ShowRowLine=F
BorderPrintType=Content
GridLinePrintType=Content
IsCrossTab=T
FixCols=1
NewPage=Before
PageColumnDirection=AcrossDown
PageColumnCount=2
PageColumnSpacing=0.5
PageColumnGroupNA=T
PrintAdaptMethod=Wrap
PrintAdaptRepeat=F
PrintAdaptFitText=T
PrintAdaptRFCStep=2
PrintAdaptTryToOnePage=F
AppendBlankRow=T
AppendBlankRowAtLast=T
AppendBlankCol=T
AppendBlankColWidth=1.5
GrowToBottom=T
Object Border
	Styles=[DrawLeft]
End
Object ColLine
	Color=Red
End
Object RowLine
	Width=2
End
Object Recordset
	QuerySQL='select'
	Items Field
		Item
			Name='City'
		End
	End
End
Items Column
	Item
		Name='City'
		Lock=All
		Tag='t'
		Width=4
		FixedWidth=T
		Visible=F
	End
	Item
		Name='Price'
	End
	Item
		Name='Bare'
	End
End
Object ColumnContent
	Name='Row'
	Height=1
	Object Font
		Name='Arial'
		Weight=400
	End
	Cursor=Finger
	AdjustRowHeight=F
	RowsIncludeGroup=T
	GrowToNextRow=T
	AlternatingBackColor=Lime
	RowsPerPage=20
	Items ColumnContentCell
		Item
			Column='City'
			Lock=Object
			Tag='t'
			BackColor=Red
			Object Font
				Name='Arial'
				Weight=400
			End
			WordWrap=T
			PaddingLeft=5
			CanGrow=T
			ForeColor=Blue
			DataField='City'
			BorderCustom=T
			Object Border
				Styles=[DrawLeft]
			End
		End
		Item
			Column='Price'
			FreeCell=T
			CanGrow=T
			Items Control
				Item
					Type=FieldBox
					Width=1
					Height=0.5
					DataField='Price'
				End
				Item
					Type=PictureBox
					Width=1
					Height=0.5
				End
			End
		End
		Item
			Column='Bare'
		End
	End
End
Object ColumnTitle
	BackColor=Red
	RepeatStyle=OnPage
	BeforeHeaders=T
	Items ColumnTitleCell
		Item
			GroupTitle=F
			Column='Price'
			Text='a\r\nb'
		End
		Item
			GroupTitle=T
			Name='Place'
			Visible=F
			Height=0.7
			Items ColumnTitleCell
				Item
					GroupTitle=T
					Items ColumnTitleCell
						Item
							GroupTitle=F
							Column='City'
							BorderCustom=T
						End
					End
				End
				Item
					GroupTitle=F
					Column='Bare'
					FreeCell=T
				End
			End
			Text='Place'
		End
	End
End
Items Group
	Item
		Name='ByCity'
		Lock=Object
		Tag='t'
		ByFields='City'
		PageGroup=T
		LimitsPerPage=3
		SortSummaryBox='Total'
		SortAsc=T
		GroupBeginScript='begin()'
		GroupEndScript='end()'
		Object GroupHeader
			Name='Head'
			Height=2
			NewPage=After
			PrintGridBorder=F
			HNewPageFixed=T
			RepeatOnPage=T
			Items Control
				Item
					Type=SummaryBox
					Name='Total'
					Width=1
					Height=0.5
					DataField='Price'
				End
			End
			OccupyColumn=T
			GroupKeepTogether=All
			SameAsColumn=F
			IncludeFooter=T
			OccupiedColumns='City'
			VAlign=Middle
		End
		Object GroupFooter
			PrintAtBottom=T
			AppendBlankRowExclude=T
			NewPageColumn=Before
		End
	End
	Item
		Object GroupHeader
			NewPageColumn=After
		End
		Object GroupFooter
		End
	End
End
Object CrossTab
	Lock=Object
	Tag='t'
	PercentFormat='0%'
	HTotalAtFirst=T
	HResort=F
	HSortAsc=F
	VResort=F
	VSortAsc=F
	GroupAutoSum=F
	HCrossFields='City'
	VCrossFields='Year'
	DisabledSumFields='No'
	ListCols=2
	TotalCols=3
	SubtotalCols=4
	HPercentColumns='a'
	VPercentColumns='b'
	TotalHPercentColumns='c'
	TotalVPercentColumns='d'
	TotalExcludeColumns='e'
	HCrossPeriodType=Month
	BeginDateParameter='From'
	EndDateParameter='To'
End
End
)";

// Loading and writing must give the same text, character by character, so a property that is
// skipped, reordered or written with its default shows up as a difference.
TEST_F(Grid, TemplatesKeepEveryProperty) {
  const RecordedMessages messages;
  ASSERT_TRUE(Load(grid, kGrid));
  EXPECT_EQ(TextOf(grid), kGrid);

  // The target starts with a column of its own. It has to be gone afterwards, because the written
  // copy must match the template, where no column is called Old.
  const auto copy = CZRReport::Create();
  copy->InsertDetailGrid()->AddColumn(u"Old", u"", u"", 1);
  copy->Assign(report.get());
  std::string named(kGrid);
  named.erase(0, named.find("Tag="));  // the copy keeps its own name
  EXPECT_EQ(TextOf(*copy->DetailGrid), named);

  // There and back no length is left behind.
  report->SetUnit(zrmuInch);
  // Items count from 1, so this is the column Price. The template gives it no width, hence the
  // default of 3 cm is expected, which is 3 / 2.54 or about 1.181 inches. After the return to
  // centimetres the text must match exactly, so rounding may not leak into the written lengths.
  EXPECT_NEAR(grid.Columns->ItemAt(2)->Width, 3 / 2.54, 1e-9);
  report->SetUnit(zrmuCm);
  EXPECT_EQ(TextOf(grid), kGrid);
  EXPECT_THAT(messages.texts, testing::IsEmpty());
}

// The colour is set on the report before the grid is made, because a new grid takes it over. Being
// equal to its surroundings it is then left out of the text, although the property itself reads
// 255.
TEST_F(Grid, NewOnesWriteNoMoreThanTheirParts) {
  report->BackColor = 255;
  auto& fresh = NewGrid();
  constexpr std::string_view kNew =
      "Object Recordset\nEnd\nObject ColumnContent\nEnd\nObject ColumnTitle\nEnd\nEnd\n";
  EXPECT_EQ(TextOf(fresh), kNew);
  EXPECT_EQ(fresh.BackColor, 255u);
  // Colours that a template leaves out are those around.
  report->BackColor = 0;
  fresh.BackColor = 0;
  // The first 20 characters are the Recordset line, its line break and the word End. Comparing
  // them proves that no BackColor line comes before; the remainder is not compared here.
  EXPECT_EQ(TextOf(fresh).substr(0, 20), kNew.substr(0, 20));
  ASSERT_TRUE(Load(fresh, kNew));
  EXPECT_EQ(fresh.ColumnContent->AlternatingBackColor, 0u);
}

// Version 5 puts line colour, line width and border styles directly on the grid, where the current
// form has objects for them. RowSelection must be accepted without a message, and CenterView is
// expected to be on although the text does not mention it.
TEST_F(Grid, EarlyTemplatesSayThingsDifferently) {
  const RecordedMessages messages;
  ASSERT_TRUE(Load(
      grid, "LineColor=Red\nColLineWidth=2\nBorderStyles=[DrawTop]\nRowSelection=T\nEnd\n", 5));
  // Red is 0xFF because colours keep red in the lowest byte.
  EXPECT_EQ(grid.RowLineColor(), 0xFFu);
  EXPECT_EQ(grid.ColLineWidth(), 2);
  EXPECT_EQ(grid.BorderStyles(), zrbsDrawTop);
  EXPECT_TRUE(grid.CenterView);
  EXPECT_THAT(messages.texts, testing::IsEmpty());
}

TEST_F(Grid, DamagedTemplatesFail) {
  const std::string column = "Items Column\nItem\nName='A'\nEnd\nEnd\n";
  // Each text follows a valid column A and breaks one rule: a content cell for an unknown column,
  // a content cell without a column, a title cell for an unknown column, a plain title cell with a
  // list of cells inside, and a list the grid does not have.
  for (const std::string text :
       {"Object ColumnContent\nItems ColumnContentCell\nItem\nColumn='B'\nEnd\nEnd\nEnd\n",
        "Object ColumnContent\nItems ColumnContentCell\nItem\nTag='A'\nEnd\nEnd\nEnd\n",
        "Object ColumnTitle\nItems "
        "ColumnTitleCell\nItem\nGroupTitle=F\nColumn='B'\nEnd\nEnd\nEnd\n",
        "Object ColumnTitle\nItems ColumnTitleCell\nItem\nGroupTitle=F\nColumn='a'\n"
        "Items ColumnTitleCell\nEnd\nEnd\nEnd\nEnd\n",
        "Items Row\nEnd\n"}) {
    // A fresh grid for each text keeps the columns of one load from reaching the next.
    EXPECT_FALSE(Load(NewGrid(), column + text + "End\n")) << text;
  }
}

// Names may repeat; cells still find their columns.
TEST_F(Grid, NamesakesKeepTheirCells) {
  // Title, field and width of a column carry the same digit: the first gets '1', '1' and 1, the
  // fifth '5', '5' and 5. The digit is taken before width is increased, so the two statements
  // cannot change places.
  int width = 0;
  for (const auto* const name : {u"", u"", u"x", u"X", u"Column1"}) {
    const std::u16string field(1, char16_t(u'1' + width));
    grid.AddColumn(name, field, field, ++width);
  }
  // The two calls change different orders. The first sends column 1 to the end of the shown order,
  // giving 2 3 4 5 1. The second swaps X and x in the Columns list and leaves the shown order
  // alone, which is why ItemAt(4) is x below.
  grid.ColumnMoveToEnd(Variant(1));
  grid.Columns->ChangeItemOrder(Variant(4), 3);
  const auto copy = CZRReport::Create();
  copy->Assign(report.get());
  const auto loaded = CZRReport::Create();
  ASSERT_TRUE(loaded->LoadFromStr(report->SaveToStr()));
  EXPECT_EQ(grid.Columns->ItemAt(4)->Name, u"x");  // Saving renames nothing.
  for (const auto& other : {copy, loaded}) {
    std::vector<std::u16string> cells;
    for (const auto* const column : other->DetailGrid->ColumnsInShowOrder()) {
      // Joins field, title and width into three digits. A cell attached to the wrong namesake
      // would give mixed digits, such as 232 in place of 222.
      cells.push_back(column->ContentCell()->DataField().str() + column->TitleCell()->Text().str() +
                      char16_t(u'0' + column->Width));
    }
    EXPECT_THAT(cells, ElementsAre(u"222", u"333", u"444", u"555", u"111"));
  }
}

TEST_F(Grid, AssigningReleasesTheDataUnlessTheReportRuns) {
  const auto other = CZRReport::Create();
  other->InsertDetailGrid()->AddColumn(u"New", u"", u"B", 1);
  other->DetailGrid->Recordset->AddField(u"B", zrftString);
  grid.AddColumn(u"Old", u"", u"A", 1);
  grid.Recordset->AddField(u"A", zrftString);
  ASSERT_TRUE(report->LoadDataFromXML(uR"({"rows": [{"A": 1}, {"A": 2}]})"));
  report->_PullData();

  // While this data object is in use, Assign has to throw before it changes anything: column Old
  // and both records must still be there. End() lifts the block.
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  EXPECT_THROW(grid.Assign(other->DetailGrid.get()), HResultError);
  EXPECT_NE(report->ColumnByName(u"Old"), nullptr);
  EXPECT_EQ(grid.Recordset->RecordCount(), 2);
  data.End();

  // The data is loaded again so that Assign meets a grid that holds two rows but is not being
  // generated.
  ASSERT_TRUE(report->LoadDataFromXML(uR"({"rows": [{"A": 1}, {"A": 2}]})"));
  report->_PullData();
  grid.Assign(other->DetailGrid.get());
  EXPECT_NE(report->ColumnByName(u"New"), nullptr);
  ASSERT_TRUE(report->LoadDataFromXML(uR"({"rows": [{"B": 3}]})"));
  report->_PullData();
  // One row means that the two rows loaded before Assign are gone and have not been added to the
  // new one.
  EXPECT_EQ(grid.RowList.size(), 1u);
  EXPECT_EQ(report->FieldByName(u"B")->AsString(), u"3");
}

// --- columns and titles ----------------------------------------------------------------------

// The layout of titles such as "A (B C) D".
std::string Layout(const CZRColumnTitleCells& cells) {
  std::string text;
  for (const auto& cell : cells) {
    if (!text.empty()) text += ' ';
    text += platform::ToUtf8(cell->Name());
    // A group is written with parentheses even when it is empty, so H() is told apart from a plain
    // column H.
    if (cell->GroupTitle()) text += "(" + Layout(*cell->SubTitles()) + ")";
  }
  return text;
}

// Starts every test from "A B C D G(H())". The group is looked up as g although it was added as G,
// since the search ignores case. The member Layout hides the free function of that name, hence the
// qualified call.
struct Titles : Grid {
  Titles() {
    for (const auto name : {u"A", u"B", u"C", u"D"}) grid.AddColumn(name, name, name, 1);
    grid.AddGroupTitle(u"G", u"");
    grid.FindGroupTitleCell(u"g")->AddSubGroupTitle(u"H", u"");
  }
  std::string Layout() const { return ZRDefine::Layout(*grid.ColumnTitle->TitleCells); }
};

TEST_F(Titles, MoveAnywhereButIntoThemselves) {
  // The moves build on each other, so each row starts from the layout of the row before and the
  // order matters. Positions count from 0 after the cell has been taken out: A moved to 1 in "A B
  // C D" gives "B A C D". A position past the end, or -1, means the end. The last four rows must
  // change nothing: H into G, which lies inside H, H into itself, and an unknown group or column.
  const struct {
    const char16_t *name, *group;
    int position;
    std::string layout;
  } moves[] = {
      {u"A", u"", 1, "B A C D G(H())"},    {u"A", u"", 9, "B C D G(H()) A"},
      {u"b", u"H", 0, "C D G(H(B)) A"},    {u"C", u"G", 0, "D G(C H(B)) A"},
      {u"G", u"", 0, "G(C H(B)) D A"},     {u"H", u"", -1, "G(C) D A H(B)"},
      {u"G", u"H", 5, "D A H(B G(C))"},    {u"H", u"G", 0, "D A H(B G(C))"},
      {u"H", u"H", 0, "D A H(B G(C))"},    {u"D", u"None", 0, "D A H(B G(C))"},
      {u"None", u"H", 0, "D A H(B G(C))"},
  };
  for (const auto& [name, group, position, layout] : moves) {
    grid.ColumnMoveTo(name, group, position);
    EXPECT_EQ(Layout(), layout);
  }
  // The shown order counts columns from 0 and passes over groups: D, A, B, C. Index 2 is therefore
  // B, and 4 is past the end and gives null. ItemAt counts from 1 in the order of the Columns
  // list, so there B is 2.
  EXPECT_EQ(grid.ColumnByShowOrder(2)->Name, u"B");
  EXPECT_EQ(grid.ColumnByShowOrder(4), nullptr);
  EXPECT_EQ(grid.Columns->ItemAt(2)->TitleCell()->SupCell()->Name(), u"H");

  // Removing H also dissolves G inside it, and their columns B and C move up to the place where H
  // stood. A plain title cell is no group, so the same call with A throws.
  grid.ColumnTitle->TitleCells->RemoveGroup(Variant(u"H"));
  EXPECT_EQ(Layout(), "D A B C");
  EXPECT_THROW(grid.ColumnTitle->TitleCells->RemoveGroup(Variant(u"A")), HResultError);
  // The number selects from the Columns list, where 1 is A, not from the shown order, where D
  // comes first.
  grid.AddGroupTitle(u"G", u"")->EncloseColumn(Variant(1));
  EXPECT_EQ(Layout(), "D B C G(A)");
  // The columns return to the order of the Columns list, not to the order last shown.
  grid.ClearGroupTitles();
  EXPECT_EQ(Layout(), "A B C D");
}

TEST_F(Titles, RemovedColumnsLeaveNothingBehind) {
  grid.ColumnMoveTo(u"A", u"H", 0);
  // These references keep the column and its title cell alive after Remove, so that their links to
  // parent, group and each other can be checked for null.
  const platform::ComPtr column(grid.Columns->ItemAt(1));
  const platform::ComPtr cell(column->TitleCell());
  grid.Columns->Remove(Variant(u"A"));
  EXPECT_EQ(Layout(), "B C D G(H())");
  EXPECT_EQ(grid.ColumnContent->ContentCells->Count(), 3);
  EXPECT_EQ(column->Parent(), nullptr);
  EXPECT_EQ(column->TitleCell(), nullptr);
  EXPECT_EQ(cell->SupCell(), nullptr);
  EXPECT_EQ(cell->Parent(), nullptr);
  EXPECT_EQ(cell->Column(), nullptr);

  // Holding the grid itself lets it outlive the report. Adding a group then throws, while columns
  // can still be added and cleared. Clearing them leaves the title groups in place.
  const platform::ComPtr kept(&grid);
  report.reset();
  EXPECT_THROW(kept->Groups->Add(), HResultError);
  EXPECT_EQ(kept->AddColumn(u"E", u"", u"", 1)->Name, u"E");
  kept->ClearColumns();
  EXPECT_EQ(Layout(), "G(H())");
}

TEST_F(Titles, RemovedGroupsTakeNoColumnsAway) {
  // Both groups are held beyond their removal. Calls on them must not reach into the live grid:
  // neither may A be drawn into the removed G, nor D out of K when H copies K.
  const platform::ComPtr outer(grid.FindGroupTitleCell(u"G")), inner(grid.FindGroupTitleCell(u"H"));
  grid.ColumnTitle->TitleCells->RemoveGroup(Variant(u"G"));
  grid.AddGroupTitle(u"K", u"")->EncloseColumn(Variant(u"D"));
  outer->EncloseColumn(Variant(u"A"));
  inner->Assign(grid.FindGroupTitleCell(u"K"));
  EXPECT_EQ(Layout(), "A B C K(D)");
}

TEST_F(Grid, CursorsKeepTheirFirstHandle) {
  auto& cell = *grid.Columns->Add()->ContentCell();
  // A handle of 0 is not remembered, so the cursor set on the row afterwards is still picked up.
  // The finger handle is remembered, and the cell keeps it after its cursor becomes an arrow. The
  // text box is asked for the first time at the end and so gives the arrow.
  EXPECT_EQ(cell._CursorHandle(), 0u);
  grid.ColumnContent->Cursor = zrdcFinger;
  EXPECT_EQ(cell._CursorHandle(), LoadDisplayCursor(zrdcFinger));
  cell.Cursor() = zrdcArrow;
  EXPECT_EQ(cell._CursorHandle(), LoadDisplayCursor(zrdcFinger));
  EXPECT_EQ(cell.TextBox()->_CursorHandle(), LoadDisplayCursor(zrdcArrow));
}

TEST_F(Titles, CopiesOfTheirOwnSurroundingsEnd) {
  grid.ColumnMoveTo(u"A", u"G", 0);
  auto* const inner = grid.FindGroupTitleCell(u"H");
  // The source G contains the target H, so the copy could meet its own new cells again and again.
  // From "G(A H())" the target takes the name G and gets one more group inside. Column A has a
  // single title cell, which ends up in the innermost group.
  inner->Assign(grid.FindGroupTitleCell(u"G"));
  EXPECT_EQ(Layout(), "B C D G(G(G(A)))");
}

// --- cells -----------------------------------------------------------------------------------

TEST_F(Grid, CellsArePlainOrFree) {
  auto& column = *grid.AddColumn(u"A", u"Title", u"Field", 1);
  auto& cell = *column.ContentCell();
  cell.SetCanGrow(1);
  EXPECT_TRUE(cell.TextBox()->CanGrow);
  // Any non-zero value switches the cell to free. It then has no text box of its own, so the
  // properties that belong to the text box throw.
  cell.SetFreeCell(-1);
  EXPECT_THROW(cell.DataField(), HResultError);
  EXPECT_THROW(cell.PaddingLeft(), HResultError);
  EXPECT_TRUE(cell.Controls->empty());

  // What fills the cell alone decides how it grows.
  cell.SetCanGrow(1);
  auto* const picture = cell.Controls->Add(zrctPictureBox);
  picture->Dock = zrdsFill;
  // The 0 does not show in the answer as long as a picture fills the cell.
  cell.SetCanGrow(0);
  EXPECT_TRUE(cell.CanGrow());
  cell.Controls->RemoveAll();
  auto* const report = cell.Controls->Add(zrctSubReport);
  report->Dock = zrdsFill;
  // With the sub-report filling the cell, the 1 goes to that control and not to the cell, which is
  // why CanShrink is false again as soon as the control is undocked.
  cell.SetCanShrink(1);
  EXPECT_TRUE(cell.CanShrink());
  report->Dock = zrdsNone;
  EXPECT_FALSE(cell.CanShrink());

  // Going back to a plain cell makes a new text box, so the earlier data field is not restored.
  // RemoveAll takes that text box away too, and WordWrap then has nothing to ask and throws.
  cell.SetFreeCell(0);
  EXPECT_TRUE(cell.DataField().empty());
  cell.Controls->RemoveAll();  // by a host
  EXPECT_THROW(cell.WordWrap(), HResultError);

  auto& title = *column.TitleCell();
  title.SetFreeCell(1);
  // Without a control to hold it the text is dropped, and Text() answers null, not merely an empty
  // string.
  title.SetText(u"x");
  EXPECT_TRUE(title.Text().IsNull());
  title.Controls->Add(zrctStaticBox);
  dynamic_cast<CZRTextBox&>(*title.Controls->ItemAt(1)).TextFormat->WordWrap = 1;
  EXPECT_EQ(title.Text(), u"");
}

TEST_F(Grid, BordersOfCellsGoWithTheirSwitch) {
  auto& cell = *grid.Columns->Add()->TitleCell();
  cell.SetBorderCustom(1);
  cell.Border()->Pen()->Width = 3;
  // Switching on a border that is already on must keep its pen of width 3. Only switching off
  // discards it, and the next border starts with width 1 and lines at the right and bottom.
  cell.SetBorderCustom(-1);
  EXPECT_EQ(cell.Border()->Pen()->Width, 3);
  cell.SetBorderCustom(0);
  cell.SetBorderCustom(1);
  EXPECT_EQ(cell.Border()->Pen()->Width, 1);
  EXPECT_EQ(cell.Border()->Styles, zrbsDrawRight | zrbsDrawBottom);
}

// Controls are added in another order than they are found. The search goes through group header,
// group footer, content cells and then titles, down into nested title groups.
TEST_F(Grid, ControlsAreFoundInFreeCellsAndGroups) {
  auto& column = *grid.Columns->Add();
  const auto add = [](const CZRControls& controls, std::u16string_view name) {
    const_cast<CZRControls&>(controls).Add(zrctStaticBox)->Name = name;
  };
  column.TitleCell()->SetFreeCell(1);
  add(*column.TitleCell()->Controls, u"title");
  auto* const below = grid.AddGroupTitle(u"", u"")->AddSubGroupTitle(u"", u"");
  below->SetFreeCell(1);
  add(*below->Controls, u"below");
  column.ContentCell()->SetFreeCell(1);
  add(*column.ContentCell()->Controls, u"content");
  auto& group = *grid.Groups->Add();
  add(*group.Footer->Controls, u"footer");
  add(*group.Header->Controls, u"header");

  std::vector<std::u16string> names;
  // FindNextControl takes no argument and goes on from a remembered position, which the lookup by
  // name inside the loop must not disturb.
  for (auto* control = report->FindFirstControl(); control; control = report->FindNextControl()) {
    names.push_back(control->Name.str());
    EXPECT_EQ(report->ControlByName(control->Name), control);
  }
  EXPECT_THAT(names, ElementsAre(u"header", u"footer", u"content", u"title", u"below"));
}

}  // namespace
}  // namespace ZRDefine
