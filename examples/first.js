var report = new ActiveXObject('zregn.ZorbelReport');
var grid = report.InsertDetailGrid();
grid.Recordset.AddField('Tea', 1);                     // a text
grid.Recordset.AddField('Price', 4).Format = '¥0.00';  // an amount
grid.AddColumn('Tea', '品名 Tea', 'Tea', 8);           // name, title, field, centimetres
grid.AddColumn('Price', '单价 Price', 'Price', 3).ContentCell.TextAlign = 36;  // to the right

var total = report.InsertReportFooter().Controls.Add(8).AsMemoBox;
total.Text = '[#Count(Tea)#] teas, [#Avg(Price)#] on average';
total.Width = 11;

report.LoadDataFromXML(JSON.stringify({teas: [
  {Tea: '西湖龙井 Dragon Well', Price: 268},
  {Tea: '祁门红茶 Keemun Black', Price: 126}
]}));

var pdf = report.PrepareExport(5).AsE2PDFOption;
pdf.FileName = 'out/first.pdf';
pdf.FontEmbedding = true;
if (!report.Export(false)) WScript.Quit(1);
