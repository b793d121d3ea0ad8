// A host makes a report, fills it, and exports it as PDF, as a picture and as CSV.
var STRING = 1, FLOAT = 3;
var STATIC_BOX = 1, SYSTEM_VAR_BOX = 3, SUMMARY_BOX = 5;
var PDF = 5, IMAGE = 7, CSV = 6, PNG = 2, CENTER = 34, RIGHT = 36;

function place(controls, type, left, width, height) {
  var control = controls.Add(type);
  control.Left = left;
  control.Width = width;
  control.Height = height;
  return control;
}

var report = new ActiveXObject('zregn.ZorbelReport');
report.Title = '销售月报';
var section = report.InsertReportHeader();
section.Height = 1.5;
var title = place(section.Controls, STATIC_BOX, 0, 16, 1.2).AsStaticBox;
title.Text = '一月销售 Sales';
title.TextAlign = CENTER;
title.Font.Point = 18;
title.Font.Bold = true;
section = report.InsertPageFooter();
section.Height = 0.6;
place(section.Controls, SYSTEM_VAR_BOX, 15, 1, 0.6).AsSystemVarBox.SystemVar = 3;

var grid = report.InsertDetailGrid();
var columns = {Region: [STRING, 5], City: [STRING, 6], Amount: [FLOAT, 5]};
for (var name in columns) {
  grid.Recordset.AddField(name, columns[name][0]);
  grid.AddColumn(name, name, name, columns[name][1]);
}
grid.ColumnContent.Height = grid.ColumnTitle.Height = 0.6;
var group = grid.Groups.Add();
group.ByFields = 'Region';
group.Header.Height = 0;
group.Footer.Height = 0.6;
place(group.Footer.Controls, STATIC_BOX, 0, 5, 0.6).AsStaticBox.Text = '小计';
var sum = place(group.Footer.Controls, SUMMARY_BOX, 11, 5, 0.6).AsSummaryBox;
sum.DataField = 'Amount';
sum.TextAlign = RIGHT;

var sales = [], cities = ['上海', '杭州', '广州', 'Shenzhen'];
for (var i = 0; i < 60; ++i) {
  sales.push({Region: i < 25 ? '华东' : '华南', City: cities[i % 4], Amount: i * 12.5});
}
function load() {
  expect(report.LoadDataFromXML(JSON.stringify({sales: sales})), true);
}

var ended = [];
function report_ExportBegin(option) {
  if (option.ExportType === PDF) option.AsE2PDFOption.FontEmbedding = true;
}
function report_ExportEnd(option) {
  ended.push(option.FileName);
}
WScript.ConnectObject(report, 'report_');

load();
expect(report.ExportDirect(PDF, 'exported/sales.pdf', false, false), true);

var option = report.PrepareExport(IMAGE);
option.FileName = 'exported/sales';
option.AsE2IMGOption.ImageType = PNG;
option.AsE2IMGOption.AllInOne = true;
option.AsE2IMGOption.VertGap = 10;
load();
expect(report.Export(false), true);
report.UnprepareExport();

load();
expect(report.ExportDirect(CSV, 'exported/sales', false, false), true);
expect(ended.join(), 'exported/sales.pdf,exported/sales.png,exported/sales.csv');

// The picture can be used as one: two pages of A4, at 96 dots per inch.
report.LoadBackImageFromFile('exported/sales.png');
expect(report.BackImage.Width + '×' + report.BackImage.Height, '794×' + (1123 + 10 + 1123));
