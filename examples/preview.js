// Shows a template in the print preview:  zrhost examples/preview.js examples/statement.zrf
var DOUBLE_CLICK_TO_EDIT = 3;

var report = new ActiveXObject('zregn.ZorbelReport');
if (!report.LoadFromFile(WScript.Arguments(0))) WScript.Quit(1);

// The report raises this event before its window appears.
function report_ShowPreviewWnd(viewer) {
  viewer.ShowBookmark = true;
  viewer.EditMode = DOUBLE_CLICK_TO_EDIT;
}
WScript.ConnectObject(report, 'report_');

report.PrintPreview(true);  // returns when the user has closed the window
