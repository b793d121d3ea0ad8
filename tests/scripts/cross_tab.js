// A cross tab as a host sees it: records and added items from FetchRecord, the period in a title's
// script, and the rows after the run.
var report = new ActiveXObject('zregn.ZorbelReport');
var grid = report.InsertDetailGrid(), source = grid.Recordset;
var city = source.AddField('City', 1), day = source.AddField('Day', 6);
var amount = source.AddField('Amount', 4);
grid.AddColumn('City', 'City', 'City', 3);
grid.AddColumn('Amount', '', 'Amount', 3).TitleCell.GetDisplayTextScript =
    'var cross = Report.DetailGrid.CrossTab;' +
    'Sender.DisplayText = [cross.GetCurPeriodBeginDate().getDate(),' +
    '                      cross.GetCurPeriodEndDate().getDate()].join("-");';
grid.AddColumn('Total', 'Total', 'Amount', 3).ContentCell.Tag = 'AVG';
var total = report.InsertReportFooter().Controls.Add(5).AsSummaryBox;
total.DataField = 'Amount';
report.AddParameter('From', 6).AsString = '2023-12-31';
report.AddParameter('To', 6).AsString = '2024-01-02';

grid.IsCrossTab = true;
var cross = grid.CrossTab;
cross.VCrossFields = 'City';
cross.HCrossFields = 'Day';
cross.TotalCols = 1;
cross.HCrossPeriodType = 5;
cross.BeginDateParameter = 'From';
cross.EndDateParameter = 'To';

function append(where, when, howMuch) {
  source.Append();
  city.AsString = where;
  day.AsString = when;
  amount.AsFloat = howMuch;
  source.Post();
}
function onFetchRecord() {
  append('Oslo', '2023-12-01', 10);
  cross.HBeginAddItem();
  append('Nowhere', '2024-01-01', 100);
  cross.HEndAddItem();
  cross.VBeginAddItem();
  append('Rome', '2030-01-01', 100);
  cross.VEndAddItem();
  append('Oslo', '2024-01-31', 5);
}
function onProcessEnd() {
  expect(report.RunningDetailGrid.Columns.Item(3).Name, 'Amount_1');
  expect(report.RunningDetailGrid.Columns.Item(3).TitleCell.Text, '1-31');
}
WScript.ConnectObject(report, 'on');
expect(report.ExportDirect(5, 'exported/cross_tab.pdf', false, false), true);

var rows = cross.Recordset;
expect(rows.RecordCount, 2);
rows.First();
expect(['City', 'Amount_0', 'Amount_1', 'Amount', 'Amount_hta'].map(function(name) {
  return rows.FieldByName(name).AsString;
}).join(), 'Oslo,10,5,15,7.5');
expect(total.Value, 15);
expect(report.RunningDetailGrid.Columns.Count, 3);
expect(cross.GetCurPeriodEndDate().getMonth(), 0);
