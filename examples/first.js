var TEXT = 1, AMOUNT = 4, MEMO_BOX = 8, MIDDLE_RIGHT = 36, PDF = 5;

var report = new ActiveXObject('zregn.ZorbelReport');
var grid = report.InsertDetailGrid();
grid.Recordset.AddField('Tea', TEXT);
grid.Recordset.AddField('Price', AMOUNT).Format = '¥0.00';
grid.AddColumn('Tea', '品名 Tea', 'Tea', 8);  // name, title, field, centimetres
var price = grid.AddColumn('Price', '单价 Price', 'Price', 3);
[price.TitleCell, price.ContentCell].forEach(function (cell) {
  cell.TextAlign = MIDDLE_RIGHT;
  cell.PaddingRight = 5;  // pixels from the frame
});

var total = report.InsertReportFooter().Controls.Add(MEMO_BOX).AsMemoBox;
total.Text = '[#Count(Tea)#] teas, [#Avg(Price)#] on average';
total.Width = 11;

report.LoadDataFromXML(JSON.stringify({teas: [
  {Tea: '西湖龙井 Dragon Well', Price: 268},
  {Tea: '祁门红茶 Keemun Black', Price: 126}
]}));

var pdf = report.PrepareExport(PDF).AsE2PDFOption;
pdf.FileName = 'out/first.pdf';
pdf.FontEmbedding = true;
if (!report.Export(false)) WScript.Quit(1);
