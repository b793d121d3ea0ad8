// Exports a template for other programs:  zrhost examples/cells.js examples/invoice.zrf out/invoice
var WORKBOOK = 1, TEXT = 2, HTML = 3, RTF = 4, CSV = 6, UTF8 = 2;
var template = WScript.Arguments.Item(0), target = WScript.Arguments.Item(1);

var report = new ActiveXObject('zregn.ZorbelReport');
if (!report.LoadFromFile(template)) WScript.Quit(1);

// The file gets the extension of its type.
function write(type, setOptions) {
  var option = report.PrepareExport(type);
  if (setOptions) setOptions(option);
  option.FileName = target;
  if (!report.Export(false)) WScript.Quit(1);
}

write(WORKBOOK);
write(WORKBOOK, function (option) { option.AsE2XLSOption.ToXlsxFormat = true; });
write(RTF);
write(HTML, function (option) {
  option.AsE2HTMOption.Title = report.Title;
  option.AsE2HTMOption.PicturePath = target.split('/').pop() + '-pictures';
});
write(TEXT, function (option) { option.AsE2TXTOption.TextEncode = UTF8; });
write(CSV, function (option) { option.AsE2CSVOption.TextEncode = UTF8; });
