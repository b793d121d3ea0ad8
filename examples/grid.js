// Shows the statement of scripts/demo as a grid:  zrhost examples/grid.js
var report = new ActiveXObject('zregn.ZorbelReport');
if (!report.LoadFromFile('examples/statement.zrf')) WScript.Quit(1);

var viewer = new ActiveXObject('zregn.ZRDisplayViewer');
viewer.Report = report;
viewer.ShowToolbar = true;
viewer.Resortable = true;  // A click on a title sorts by its column.
viewer.TopGap = 12;
viewer.SelectionBackColor = 0xB0E0F8;  // blue, green, red
viewer.SelectionForeColor = 0;

// The report's current record is the one that was clicked.
function viewer_ContentCellDblClick(cell) {
  WScript.Echo(cell.Column.Name + ' of order ' + report.FieldByName('OrderNo').DisplayText);
}
WScript.ConnectObject(viewer, 'viewer_');

WScript.ShowControl(viewer, 900, 700);
viewer.Start();
while (viewer.Running) WScript.Sleep(100);
