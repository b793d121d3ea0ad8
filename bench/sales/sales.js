// zrhost sales.js TEMPLATE DATA.csv OUT: the sales statement through the engine. The extension of
// OUT is pdf, xlsx, xls or csv.
var TYPES = {xls: 1, xlsx: 1, pdf: 5, csv: 6};
var report = new ActiveXObject('zregn.ZorbelReport');
if (!report.LoadFromFile(WScript.Arguments(0))) WScript.Quit(1);
if (!report.LoadDataFromURL(WScript.Arguments(1))) WScript.Quit(1);

var kind = WScript.Arguments(2).split('.').pop();
var option = report.PrepareExport(TYPES[kind]);
option.FileName = WScript.Arguments(2);
if (kind === 'pdf') {
  option.AsE2PDFOption.FontEmbedding = true;
} else if (kind !== 'csv') {
  var workbook = option.AsE2XLSOption;
  workbook.ToXlsxFormat = kind === 'xlsx';
  workbook.SameAsPrint = workbook.ExportPageBreak = workbook.ExportPageHeaderFooter = false;
}
if (!report.Export(false)) WScript.Quit(1);
