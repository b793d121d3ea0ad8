// Renders a template as PDF and PNG:  zrhost examples/render.js examples/invoice.zrf out/invoice
var PDF = 5, IMAGE = 7, PNG = 2;
var template = WScript.Arguments.Item(0), target = WScript.Arguments.Item(1);

// The engine has said on standard error what failed.
function must(succeeded) {
  if (!succeeded) WScript.Quit(1);
}

var report = new ActiveXObject('zregn.ZorbelReport');
must(report.LoadFromFile(template));

var pdf = report.PrepareExport(PDF).AsE2PDFOption;
pdf.FileName = target + '.pdf';
pdf.FontEmbedding = true;
must(report.Export(false));

var pictures = report.PrepareExport(IMAGE).AsE2IMGOption;
pictures.FileName = target + '.png';
pictures.ImageType = PNG;
pictures.DPI = 144;
pictures.DrawPageBox = false;
must(report.Export(false));
