// Every member of the detail grid and its parts: what a new one has, and that it keeps what it is
// given.
var report = new ActiveXObject('zregn.ZorbelReport');
report.BackColor = 0xFFFF;
var grid = report.InsertDetailGrid();
expect(report.DetailGrid.Columns.Count, 0);

expectProperties(grid, {
  Tag: ['', 'tag'], Lock: [1, 2], HasMasterRecordset: [false, true], RelationFields: ['', 'A'],
  BackColor: [0xFFFF, 255], ShowColLine: [true, false], ShowRowLine: [true, false],
  NewPage: [1, 2], FixCols: [0, 1], CenterView: [false, true], GrowToBottom: [false, true],
  BorderPrintType: [1, 2], GridLinePrintType: [1, 2], PageColumnDirection: [1, 2],
  PageColumnCount: [1, 2], PageColumnSpacing: [0, 0.5], PageColumnGroupNA: [false, true],
  PrintAdaptMethod: [4, 3], PrintAdaptRepeat: [true, false], PrintAdaptFitText: [false, true],
  PrintAdaptRFCStep: [1, 2], PrintAdaptTryToOnePage: [true, false], AppendBlankRow: [false, true],
  AppendBlankRowAtLast: [false, true], AppendBlankCol: [false, true], AppendBlankColWidth: [0, 2],
  BorderStyles: [15, 1], BorderWidth: [1, 2], BorderColor: [0, 255], ColLineColor: [0, 255],
  ColLineWidth: [1, 2], RowLineColor: [0, 255], RowLineWidth: [1, 2]
});
expect(grid.MasterRecordset, null);
expect(grid.Border.Styles + grid.ColLinePen.Width + grid.RowLinePen.Width, 5);
expect(grid.Font.Point, 10.5);

// --- columns and cells ---

var section = {
  Name: ['', 'A'], Tag: ['', 'tag'], Lock: [1, 2], Height: [0.58, 1], CanGrow: [false, true],
  CanShrink: [false, true], BackColor: [0xFFFF, 255], Visible: [true, false],
  KeepTogether: [true, false], BookmarkText: ['', 'b'], FormatScript: ['', 'x'], Cursor: [0, 3]
};
var fresh = new ActiveXObject('zregn.ZorbelReport');
fresh.BackColor = 0xFFFF;
fresh = fresh.InsertDetailGrid();
expectProperties(fresh.ColumnContent, section);
expectProperties(fresh.ColumnContent, {
  AlternatingBackColor: [0xFFFF, 255], RowsPerPage: [0, 5], RowsIncludeGroup: [false, true],
  AdjustRowHeight: [true, false], GrowToNextRow: [false, true]
});
expectProperties(fresh.ColumnTitle, section);
expectProperties(fresh.ColumnTitle, {RepeatStyle: [1, 2], BeforeHeaders: [false, true]});
expect(fresh.ColumnContent.SectionType + ',' + fresh.ColumnTitle.SectionType, '6,5');

function fails(action) {
  try {
    action();
  } catch (error) {
    return true;
  }
  return false;
}
expect(fails(function() { return fresh.ColumnTitle.Controls.Count; }), true);

var column = grid.Columns.Add();
expectProperties(column, {
  Tag: ['', 'tag'], Lock: [1, 2], Name: ['', 'City'], Visible: [true, false], Width: [3, 4],
  FixedWidth: [false, true]
});
expect(column.Parent.Columns.Item('city').Name, 'City');
expect(report.ColumnByName('CITY').Width, 4);

var cell = {
  Tag: ['', 'tag'], Lock: [1, 2], BorderCustom: [false, true], ForeColor: [0, 255],
  BackColor: [0xFFFF, 255], CanGrow: [false, true], CanShrink: [false, true], PrintType: [2, 1],
  Cursor: [0, 3], ShrinkFontToFit: [false, true], PaddingLeft: [2, 5], PaddingRight: [1, 6],
  PaddingTop: [1, 7], PaddingBottom: [1, 8], ShowMoneyLabel: [false, true],
  ShowMoneyLine: [false, true], GetDisplayTextScript: ['', 'x'], WordWrap: [false, true],
  EndEllipsis: [false, true], TextAlign: [33, 68]
};
expectProperties(column.ContentCell, cell);
expectProperties(column.ContentCell, {Name: ['City', 'Town'], DataField: ['', 'City']});
expect(column.ContentCell.Controls.Item(1).AsFieldBox.DataField, 'City');
expect(column.ContentCell.Parent.ContentCells.Item('town').Column.Name, 'Town');
expectProperties(column.TitleCell, cell);
expectProperties(column.TitleCell, {
  Name: ['Town', 'City'], Visible: [false, true], Text: ['', 'a'], Height: [0, 1]
});
expect(column.Visible, true);
expect(column.TitleCell.GroupTitle, false);
expect(column.TitleCell.SubTitles, null);
expect(column.TitleCell.SupCell, null);
expect(column.TitleCell.TextFormat.WordWrap, true);
expect(column.TitleCell.Border.Styles, 12);
column.TitleCell.FreeCell = true;
expect(fails(function() { return column.TitleCell.PaddingLeft; }), true);
column.TitleCell.Text = 'b';
expect(column.TitleCell.Text, '');

var group = grid.AddGroupTitle('Place', 'Where');
expect(group.Column, null);
expectProperties(group, {Name: ['Place', 'Area'], Visible: [true, false], Text: ['Where', 'b']});
group.EncloseColumn('city');
expect(column.TitleCell.SupCell.Name, 'Area');
expect(group.AddSubGroupTitle('a', '').Parent.TitleCells.Count, 1);
grid.ColumnTitle.SetCellsBackColor(7);
grid.ColumnContent.SetCellsForeColor(8);
expect(column.TitleCell.BackColor + column.ContentCell.ForeColor, 15);

// --- groups ---

group = grid.Groups.Add();
expectProperties(group, {
  Tag: ['', 'tag'], Lock: [1, 2], Name: ['', 'G'], ByFields: ['', 'City'], PageGroup: [false, true],
  LimitsPerPage: [0, 3], SortSummaryBox: ['', 'S'], SortAsc: [false, true],
  GroupBeginScript: ['', 'x'], GroupEndScript: ['', 'y']
});
expect(group._Dataset, null);
delete section.Cursor;
delete section.Name;
section.Height = [1.2, 2];
section.BackColor = [255, 7];
['Header', 'Footer'].forEach(function(name) {
  expectProperties(group[name], section);
  expectProperties(group[name], {
    NewPage: [1, 2], PrintGridBorder: [true, false], HNewPageFixed: [false, true],
    NewPageColumn: [1, 2], RepeatOnPage: [false, true]
  });
  expect(group[name].Parent.ByFields, 'City');
  expect(group[name].Controls.Add(1).Parent.Group.Name, 'G');
  group[name].Name = 'G';
});
expectProperties(group.Header, {
  OccupyColumn: [false, true], OccupiedColumns: ['', 'A'], VAlign: [1, 2],
  SameAsColumn: [true, false], IncludeFooter: [false, true], GroupKeepTogether: [1, 2]
});
expectProperties(group.Footer, {PrintAtBottom: [false, true], AppendBlankRowExclude: [false, true]});
expect(fails(function() { grid.StartNewGroup(1); }), true);

// --- cross tab ---

expect(grid.CrossTab, null);
grid.IsCrossTab = true;
expectProperties(grid.CrossTab, {
  Tag: ['', 'tag'], Lock: [1, 2], HCrossFields: ['', 'A'], VCrossFields: ['', 'B'],
  DisabledSumFields: ['', 'C'], ListCols: [1, 2], TotalCols: [0, 1], SubtotalCols: [0, 1],
  HResort: [true, false], HSortAsc: [true, false], VResort: [true, false], VSortAsc: [true, false],
  HTotalAtFirst: [false, true], HPercentColumns: ['', 'a'], VPercentColumns: ['', 'b'],
  TotalExcludeColumns: ['', 'c'], TotalHPercentColumns: ['', 'd'],
  TotalVPercentColumns: ['', 'e'], PercentFormat: ['0.##%', '0%'], HCrossPeriodType: [0, 5],
  BeginDateParameter: ['', 'f'], EndDateParameter: ['', 'g'], GroupAutoSum: [true, false]
});
expect(grid.CrossTab.Recordset, null);
grid.IsCrossTab = true;
expect(grid.CrossTab.ListCols, 2);
grid.IsCrossTab = false;
grid.IsCrossTab = true;
expect(grid.CrossTab.ListCols, 1);
