// zrhost sales.js TEMPLATE DATA.csv OUT.pdf: the sales statement through the engine.
var PDF = 5;
var report = new ActiveXObject('zregn.ZorbelReport');
if (!report.LoadFromFile(WScript.Arguments(0))) WScript.Quit(1);
if (!report.LoadDataFromURL(WScript.Arguments(1))) WScript.Quit(1);

var option = report.PrepareExport(PDF);
option.FileName = WScript.Arguments(2);
option.AsE2PDFOption.FontEmbedding = true;
if (!report.Export(false)) WScript.Quit(1);
