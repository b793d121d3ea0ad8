// Whatever a host does to the grid while its pages are made, and whatever numbers the template
// holds, the export ends, and the report can be used again.
var PDF = 5, WRAP = 2, ACROSS = 2;
var folder = WScript.Arguments(0) + '/../gallery/reports/';
var report = new ActiveXObject('zregn.ZorbelReport');
report.Utility.DisableExceptionMsg = report.Utility.DisableNormalMsg = true;

var calls, atCall, deed;
function report_GeneratePagesBegin() {
  if (++calls === atCall) deed(report.DetailGrid);
}
var report_SectionFormat = report_GeneratePagesBegin, report_PageStart = report_GeneratePagesBegin;
var report_PageProcessRecord = report_GeneratePagesBegin;
WScript.ConnectObject(report, 'report_');

function run(name, when, what) {
  calls = 0;
  atCall = when;
  deed = what;
  expect(report.LoadFromFile(folder + name + '.zrf'), true);
  expect(report.LoadDataFromURL(folder + 'sales.csv'), true);
  return report.ExportDirect(PDF, 'exported/grid.pdf', false, false);
}

var deeds = [
  function(grid) { grid.Groups.RemoveAll(); },
  function(grid) { grid.Groups.Item(1).Header.Visible = false; },
  function(grid) { grid.Groups.Item(1).PageGroup = true; },
  function(grid) { grid.ClearColumns(); },
  function(grid) { grid.Recordset.Empty(); },
  function(grid) { grid.Recordset.Last(); },
  function() { report.DeleteDetailGrid(); },
  function() { report.CancelLoadData(); },
  function() { report.ForceNewPage(); },
  function(grid) { grid.ColumnContent.RowsPerPage = 2147483647; grid.AppendBlankRow = true; },
  function(grid) { grid.ColumnContent.Height = -1; grid.AppendBlankRow = true; },
  function(grid) { grid.Columns.Item(1).Width = 1e12; grid.PrintAdaptMethod = WRAP; },
  function(grid) { grid.PageColumnCount = 200; grid.PageColumnDirection = ACROSS; },
  function(grid) { grid.PageColumnSpacing = -1e12; grid.FixCols = -5; grid.PrintAdaptRFCStep = 0; },
  function(grid) { grid.AppendBlankCol = true; grid.AppendBlankColWidth = 0.001; },
];
var names = ['merged_cells', 'page_sums', 'columns_of_groups', 'groups_on_every_page'];
names.forEach(function(name) {
  deeds.forEach(function(what) {
    [1, 9, 70].forEach(function(when) { run(name, when, what); });
  });
  expect(run(name, 0), true);
});
