// The free grid as a host sees it: its items, their sizes, and what templates and copies keep.
var FREE_GRID = 13, STATIC_BOX = 1, SUB_REPORT = 9, CM = 1, INCH = 2;
function newReport() { return new ActiveXObject('zregn.ZorbelReport'); }

var report = newReport();
var controls = report.InsertReportHeader().Controls;
var grid = controls.Add(FREE_GRID).AsFreeGrid;
grid.Name = 'Form';

// Only some members make items, and saving is none of them.
report.SaveToStr();
expect([grid._Column(1), grid._Row(1), grid._Cell(1, 1), grid.CellAt(0, 1)].join(), ',,,');
expect(grid.ColumnAt(0).Width, 3);
expect(grid._Column(0), null);
expect(grid.RowAt(-1).FreeGrid.Name, 'Form');

// The size is that of the columns and rows, less the last line.
grid.BorderStyles = 0;
grid.ColumnCount = 3;
[2, 3, 4].forEach(function(width, i) { grid.ColumnAt(i + 1).Width = width; });
grid.Width = grid.Height = 1;
expect(grid.Width.toFixed(4), (9 - 2.54 / 96).toFixed(4));
expect(grid.Height.toFixed(4), (5 * 0.58 - 2.54 / 96).toFixed(4));
expect(grid.ColLinePen.Width + grid.RowLinePen.Width, 2);

// A lower count only hides cells.
grid.CellAt(4, 1).DataName = 'TOTAL';
grid.CellAt(2, 3).DataName = 'Total';
grid.CellAt(2, 3).Text = 'upper';
expect(grid.CellByDataName('total').Text, 'upper');
expect(report.ControlByName('total').AsMemoBox.Text, 'upper');
grid.ColumnCount = 2;
expect(grid.CellByDataName('total').DataName, 'TOTAL');
expect(report.SaveToStr().indexOf('upper'), -1);
grid.ColumnCount = 3;
expect(grid.CellAt(2, 3).Text, 'upper');

// The controls of free cells belong to the report.
var free = grid.CellAt(3, 2);
free.FreeCell = true;
free.ColSpan = 2;
var inner = free.Controls.Add(SUB_REPORT).AsSubReport;
inner.Name = 'Inner';
inner.SetBounds(0.5, 0, 2.5, 1);
inner.Report.InsertReportFooter().Controls.Add(FREE_GRID).AsFreeGrid.CellAt(1, 1).Text = 'deep';
expect(report.ControlByName('inner').Left, 0.5);
var refused = false;
try { free.Text = 'no'; } catch (error) { refused = true; }
expect(refused, true);

grid.RowAt(2).Height = 1.27;
for (var format = 1; format <= 2; ++format) {
  report.DocType = format;
  var text = report.SaveToStr(), loaded = newReport(), copy = newReport();
  expect(text.indexOf('deep') > 0, true);
  expect(loaded.LoadFromStr(text), true);
  copy.Assign(loaded);
  expect(copy.SaveToStr(), text);
  copy.Unit = INCH;
  expect(copy.ControlByName('Form').AsFreeGrid.RowAt(2).Height.toFixed(6), '0.500000');
  expect((copy.ControlByName('Inner').Width * 2.54).toFixed(6), '2.000000');
  copy.Unit = CM;
  expect(copy.SaveToStr(), text);
}

// A data text fills the cells by their names.
report.LoadDataFromXML('{"form":[{"Total":"42"}]}');
expect(grid.CellAt(2, 3).Text, '42');

// Copying replaces all items, and those that a host still holds are cut loose.
grid.Assign(grid);
expect(grid.CellAt(2, 3).Text, '42');
var row = grid.RowAt(2);
grid.Assign(controls.Add(FREE_GRID));
expect([grid.ColumnCount, grid._Cell(2, 3), row.FreeGrid, row.Height].join(), '5,,,1.27');
