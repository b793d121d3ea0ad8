// Whatever a handler does to the report while records are loaded, the report lives on and takes
// the next data.
var texts = ['<x><r><A>a long text that takes several lines</A></r><r><A>b</A></r></x>',
             '{"T": [{"A": "a long text that takes several lines"}, {"A": "b"}]}',
             'a long text that takes several lines\nb'];
var deeds = [
  function (report) { report.CancelLoadData(); },
  function (report) { report.DeleteDetailGrid(); },
  function (report) { report.Clear(); },
  function (report, records) { report.CancelLoadData(); records.RemoveAllFields(); },
  function (report, records) { records.LoadDataFromXML('c'); },
  function (report, records) { records.Fields.Item(1).Name = new Array(99).join('x'); },
  function (report, records) { records.Append(); },
  function (report, records) { records.Empty(); },
  function (report, records) { records.Post(); },
];

var deed;
function report_BeforePostRecord() {
  var once = deed;
  deed = null;
  if (once) once(report, report.DetailGrid.Recordset);
}

function define(grows) {
  var grid = report.InsertDetailGrid();
  grid.Recordset.AddField('A', 1);
  grid.AddColumn('A', 'A', 'A', 1.5);
  grid.ColumnContent.GrowToNextRow = grows;
}

var report = new ActiveXObject('zregn.ZorbelReport');
report.Utility.DisableHttpFailedMsg = true;
WScript.ConnectObject(report, 'report_');
[false, true].forEach(function (grows) {
  texts.forEach(function (text) {
    deeds.forEach(function (next) {
      define(grows);
      deed = next;
      report.LoadDataFromXML(text);
      expect(deed, null);
      report.CancelLoadData();
      report.Clear();

      define(false);
      expect(report.LoadDataFromXML(text), true);
      expect(report.DetailGrid.Recordset.RecordCount, 2);
      report.CancelLoadData();
      report.Clear();
    });
  });
});
