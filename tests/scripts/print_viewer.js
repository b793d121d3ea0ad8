// Every member of the print preview answers a script, also where no window can be shown.
var viewer = new ActiveXObject('zregn.ZRPrintViewer');
expectProperties(viewer, {
  BorderStyle: [1, 3], EditMode: [1, 2], GenerateStyle: [3, 4], ViewMode: [1, 3],
  RowPages: [2, 16], ColPages: [3, 20], ZoomPercent: [100, 800],
  ShowRuler: [true, false], ShowToolbar: [true, false], ShowMarginCorner: [true, false],
  ShowBookmark: [false, true], Searchable: [true, false], ShowPrintDlg: [true, false]
});
viewer.RowPages = viewer.ColPages = viewer.ZoomPercent = 0;
expect([viewer.RowPages, viewer.ColPages, viewer.ZoomPercent].join(), '1,1,10');

var SEPARATOR = 1, ZOOM_IN = 11, CONTEXT_MENU = 1;
viewer.DoToolbarCommand(ZOOM_IN);
viewer.RemoveToolbarControl(ZOOM_IN);
viewer.DoToolbarCommand(ZOOM_IN);
expect(viewer.ZoomPercent, 20);
viewer.AddToolbarControl(SEPARATOR);
viewer.AddToolbarCustomButton(1, '', 'Sign');
viewer.DefaultToolbarCommand = false;
viewer.SetOptionValue(CONTEXT_MENU, false);
expect(viewer.GetOptionValue(CONTEXT_MENU), false);

var report = new ActiveXObject('zregn.ZorbelReport');
report.InsertReportHeader().NewPage = 3;  // after it
report.InsertReportFooter();
viewer.Report = report;
expect(viewer.Report.ReportHeaderCount, 1);
viewer.CurPageNo = 2;
viewer.Print(false);
viewer.Search('a', true, true, true, true, true, true);
viewer.SearchAgain(true);
('Start Refresh QuickRefresh Stop NextPage PriorPage FirstPage LastPage ZoomIn ZoomOut ZoomToFit ' +
 'ZoomToWidth ZoomToHeight ResetToolbarContent ResetToolbar UpdateToolbar UpdateLanguage UpdateUI')
    .split(' ').forEach(function(method) { viewer[method](); });
expect([viewer.Running, viewer.CurPageNo, viewer.PageCount].join(), 'false,0,0');

report.GenerateDocumentFile('print_viewer.zrd');
expect(viewer.LoadFromDocumentFile('print_viewer.zrd'), true);
expect(viewer.PageCount, 2);

// Without a display nothing waits, and nothing runs.
var hasRun = false;
function report_Initialize() { hasRun = true; }
WScript.ConnectObject(report, 'report_');
report.PrintPreview(true);
report.PrintPreviewEx(2, false, false);
expect(hasRun, false);
