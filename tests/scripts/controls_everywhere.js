// Every kind of control in every place that holds controls: saved, loaded, copied and converted
// without loss, and drawn into exported/controls_everywhere.png.
var CM = 1, INCH = 2, IMAGE = 7, PNG = 2, STRING = 1, FLOAT = 3;
var kinds = {
  1: {Text: 'Text 文字', ForeColor: 0xFF},
  2: {ShapeType: 2, FillStyle: 1, FillColor: 0xFFFF},
  3: {SystemVar: 4, Format: '000'},
  4: {DataField: 'City', BorderStyles: 15},
  5: {DataField: 'Amount', Format: '0.00', TextAlign: 36},
  6: {RTF: '{\\rtf1 a}', BorderStyles: 8},
  7: {ImageIndex: -1},
  8: {Text: '[#Amount*2#]!', BackStyle: 1, BackColor: 0xFFFF00},
  9: {RelationFields: 'City', BorderStyles: 2},
  10: {Anchor: 1},
  12: {Text: '[#City#]', BarcodeType: 51, QRCodeMask: 2}
};

function fill(controls, top) {
  Object.keys(kinds).forEach(function(type, i) {
    var control = controls.Add(+type);
    control.SetBounds(i * 1.4, top + 0.1, i * 1.4 + 1.3, top + 0.8);
    for (var name in kinds[type]) control[name] = kinds[type][name];
    if (control.AsSubReport) control.Report.InsertReportHeader().Controls.Add(1).Text = 'Child';
  });
}

function newReport() { return new ActiveXObject('zregn.ZorbelReport'); }

var report = newReport();
var grid = report.InsertDetailGrid();
grid.Recordset.AddField('City', STRING);
grid.Recordset.AddField('Amount', FLOAT);
var column = grid.AddColumn('All', '', '', 15.6);
var above = grid.AddGroupTitle('Above', '');
above.EncloseColumn('All');
above.Height = 0.9;
var group = grid.Groups.Add();
group.ByFields = 'City';
grid.ColumnContent.Height = 0.9;
grid.ColumnTitle.Height = 1.8;
[above, column.TitleCell, column.ContentCell].forEach(function(cell) {
  cell.FreeCell = true;
  fill(cell.Controls, 0);
});
[report.InsertPageHeader(), report.InsertReportHeader(), group.Header, group.Footer,
 report.InsertReportFooter(), report.InsertPageFooter()].forEach(function(section) {
  section.Height = 0.9;
  fill(section.Controls, 0);
});
fill(report.FloatControls, 18);

for (var format = 1; format <= 2; ++format) {
  report.DocType = format;
  var text = report.SaveToStr();
  expect(text.split('QRCodeMask').length - 1, 10);
  var loaded = newReport(), copy = newReport();
  expect(loaded.LoadFromStr(text), true);
  expect(loaded.SaveToStr(), text);
  copy.Assign(loaded);
  copy.Unit = INCH;
  for (var a = loaded.FindFirstControl(), b = copy.FindFirstControl(); a;
       a = loaded.FindNextControl(), b = copy.FindNextControl()) {
    expect(((b.Left + b.Height) * 2.54).toFixed(6), (a.Left + a.Height).toFixed(6));
  }
  copy.Unit = CM;
  expect(copy.SaveToStr(), text);
}

copy.LoadDataFromXML('Oslo,1.5\nOslo,2\n上海,40');
var option = copy.PrepareExport(IMAGE);
option.FileName = 'exported/controls_everywhere';
option.AsE2IMGOption.ImageType = PNG;
option.AsE2IMGOption.AllInOne = true;
expect(copy.Export(false), true);

// A handler that takes the columns away while they are measured ends the run, not the host.
copy.DetailGrid.PrintAdaptFitText = true;
copy.DetailGrid.AddColumn('City', '', 'City', 1).ContentCell.GetDisplayTextScript =
    'Report.DetailGrid.ClearColumns()';
copy.LoadDataFromXML('Oslo,1');
expect(copy.Export(false), false);
