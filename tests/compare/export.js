// zrhost export.js TEMPLATE FOLDER   makes files of a report, whose Tag names the data beside it.
var WORKBOOK = 1, HTML = 3, PDF = 5, CSV = 6, UTF8 = 2;
var template = WScript.Arguments(0), folder = WScript.Arguments(1);

function load() {
  var report = new ActiveXObject('zregn.ZorbelReport');
  if (!report.LoadFromFile(template)) WScript.Echo('the template does not load');
  return report;
}
function make(report, format, name) {
  if (report.Tag && !report.LoadDataFromURL(template.replace(/[^\/]*$/, report.Tag))) WScript.Echo('the data do not load');
  var option = report.PrepareExport(format);
  if (format === PDF) option.AsE2PDFOption.FontEmbedding = true;
  if (format === WORKBOOK) option.AsE2XLSOption.ToXlsxFormat = true;
  if (format === CSV) option.AsE2CSVOption.TextEncode = UTF8;
  option.FileName = folder + '/' + name;
  if (!report.Export(false)) WScript.Echo('the export answers false for ' + name);
}

make(load(), PDF, 'report.pdf');
make(load(), WORKBOOK, 'report.xlsx');
make(load(), HTML, 'report.htm');
// A host may make several files of one report, and none may show what the one before has left.
var report = load();
make(report, CSV, 'report.csv');
make(report, PDF, 'second.pdf');
