// A chart as its host sees it: its members, XML, and where its data come from.
var STRING = 1, FLOAT = 3, CHART = 11, XY_LINE = 6, BUBBLE = 9, WORKBOOK = 1, PDF = 5;
var report, onRequest, requests;

function report_ChartRequestData(chart) {
  ++requests;
  if (onRequest) onRequest(chart);
}
function newReport() {
  report = new ActiveXObject('zregn.ZorbelReport');
  WScript.ConnectObject(report, 'report_');
  onRequest = null;
  requests = 0;
}
function addChart(section) {
  section.Height = 4;
  var chart = section.Controls.Add(CHART).AsChart;
  chart.Width = 8;
  chart.Height = 4;
  return chart;
}
function fails(deed) {
  try { deed(); } catch (error) { return true; }
  return false;
}
// Such as "a,b / x: 1,2": the groups, then each series with its values.
function dataOf(chart) {
  function list(count, item) {
    for (var items = [], i = 0; i < count; ++i) items.push(item(i));
    return items;
  }
  return [list(chart.GroupCount, function (g) { return chart.GroupLabel(g); })].concat(
    list(chart.SeriesCount, function (s) {
      return chart.SeriesLabel(s) + ': ' + list(chart.GroupCount, function (g) { return chart.Value(s, g); });
    })).join(' / ');
}
function makePages() {
  expect(report.ExportDirect(PDF, 'exported/charts.pdf', false, false), true);
}

// --- members ---

newReport();
var chart = addChart(report.InsertReportHeader());
expectProperties(chart, {
  Title: ['', 'T'], Chart3D: [false, true], SingleSeriesColored: [true, false],
  SeriesField: ['', 'S'], SeriesAuto: [true, false], GroupField: ['', 'G'], GroupAuto: [true, false],
  LegendVisible: [true, false], LegendValueVisible: [false, true], LegendShowSum: [false, true],
  LegendAtBottom: [false, true], LegendColumnCount: [0, 2], LegendSumLabel: ['', 'All'],
  GroupCount: [5, 1000], SeriesCount: [2, 3], SeriesCursor: [0, 1], LegendCursor: [0, 2],
  BarWidthPercent: [70, 100], NegativeAsZero: [false, true], BubbleScalePerCm: [0, 2.5], Lock: [1, 2]});
expectProperties(chart.Y2Axis, {
  Label: ['', 'L'], Max: [0, 9], Min: [0, -9], Space: [0, 3], TextAngle: [0, 45],
  TextVisible: [true, false], TextFormat: ['0.##', '0'], LineVisible: [true, false],
  CoordLineVisible: [false, true], MarginBeginWeight: [25, 1], MarginEndWeight: [25, 2],
  DateTimeAxis: [false, true], MaxAtScale: [false, true], Lock: [1, 2], Tag: ['', 't']});
expectProperties(chart.Series.Add(), {
  ChartType: [1, 3], ByY2Axis: [false, true], SeriesName: ['', 'A'], XValueField: ['', 'X'],
  YValueField: ['', 'Y'], ZValueField: ['', 'Z'], LabelText: ['', 'l'], LabelTextAngle: [0, 90],
  LabelAsGroup: [false, true], LabelInBar: [false, true], TooltipText: ['', 't'],
  ValueFormat: ['0.##', '0'], FillColor: [0, 255], FillColorAuto: [true, false], MarkerStyle: [0, -1],
  MarkerSize: [4, 6], MarkerColor: [0xFFFFFF, 255], MarkerColorAuto: [true, false],
  MarkerLegendShow: [true, false], Lock: [1, 2], Tag: ['', 't']});
[['GroupCount', 1001], ['SeriesCount', -1], ['BarWidthPercent', 0], ['BarWidthPercent', 101]].forEach(
  function (put) { expect(fails(function () { chart[put[0]] = put[1]; }), true); });
expect(fails(function () { chart.AddXYValue(3, 1, 1); }), true);
expect([chart.XAxis.CoordLinePen.Color, chart.YAxis.LinePen.Width, chart.Series(1).BorderPen.Width,
        chart.Series(1).MarkerPen.Color].join(), 0xFFC4C4 + ',1,1,0');

chart.Font.Point = 14;
chart.ValueFont.Point = 7;
expect(chart.TitleFont.Point + ' ' + chart.ValueFont.Point, '14 7');

chart.AddFillColor(255);
chart.XAxis.AddCustomScale(2.5, 'mid');
expect([chart.FillColorCount, chart.FillColor(0), chart.FillColor(1), chart.XAxis.ScaleCount,
        chart.XAxis.GetScaleText(0), chart.XAxis.GetScaleValue(0), chart.XAxis.GetScaleValue(-1)].join(),
       '1,255,0,1,mid,2.5,0');
chart.EmptyFillColors();
chart.XAxis.EmptyCustomScale();
chart.XAxis.EmptyCustomCoordLine();
chart.SetValueText(0, 0, 'x');
chart.MapToRecordset(0, 0);
expect(chart.FillColorCount + chart.XAxis.ScaleCount + chart.GetValueText(0, 0), '0');

chart.Series.Add().SeriesName = 'B';
chart.Series.Add().SeriesName = 'C';
chart.Series.ChangeItemOrder(1, 99);
chart.Series.Remove(4);
chart.Series.Remove(2);
expect(chart.Series.ItemAt(1).SeriesName + chart.Series(2).SeriesName + chart.Series.Count, 'BA2');
expect(chart.Series.IndexByName('B'), -1);

// --- XML ---

[['<?xml version="1.0"?><!-- c --><r><v s="x" g="a" v="1.5kg"/><v><s>y</s><g>b</g><v> 2</v></v>' +
  '<v s="x" g="a" v="3"/></r>', true, true, true, 'a,b / x: 4.5,0 / y: 0,2'],
 ['<r><v g="B" a="1" b="2"/><v g="?" a="9"/><v g="" a="3"/></r>', false, false, true, 'A,B / X: 3,1 / Y: 0,2'],
 ['<r><v s="1" g="1" v="1"/><v s="2" g="A" v="9"/><v s="X" g="A" v="2"/></r>', true, false, true,
  'A,B / X: 2,0 / Y: 0,1'],
 ['<r><v s="X" g="B" v="1"/><v s="X" g="A"/><v s="Y" g="A" v="9"/></r>', true, false, false,
  'A,B / X: 0,1 / Y: 0,0'],
 ['<r>', true, true, false, 'A,B / X: 7,0 / Y: 0,0']
].forEach(function (row) {
  var chart = addChart(report.ReportHeader(1));
  chart.GroupCount = 2;
  chart.GroupLabel(0) = 'A';
  chart.SetGroupLabel(1, 'B');
  chart.SeriesLabel(0) = 'X';
  chart.SetSeriesLabel(1, 'Y');
  chart.Value(0, 0) = 7;
  expect(chart.LoadDataFromXML(row[0], row[1], row[2], row[2]), row[3]);
  expect(dataOf(chart), row[4]);
});

chart = addChart(report.ReportHeader(1));
chart.Series.Add().ChartType = XY_LINE;
expect(chart.LoadXYDataFromXML('<r><p s="a" x="1" y="2"/><p s="b" x="3" y="4"/><p x="5" y="6"/></r>', true), true);
expect([chart.SeriesCount, chart.SeriesLabel(1), chart.ValueCount(0), chart.ValueCount(1)].join(), '2,b,2,1');
expect(chart.LoadXYZDataFromXML('<r><p x="1" y="2" z="3"/><p x="1"/></r>', true), false);
expect([chart.SeriesCount, chart.ValueCount(0), chart.ValueCount(1)].join(), '1,1,0');
chart.EmptyValues();
expect(chart.ValueCount(0), 0);

// --- where the data come from ---

var sales = [{City: 'Ulm', Item: 'Tea', Amount: 1}, {City: 'Ulm', Item: 'Rice', Amount: 2},
             {City: 'Rom', Item: 'Tea', Amount: 4}, {City: 'Ulm', Item: 'Tea', Amount: 8}];
var plan = JSON.stringify({plan: [{City: 'Bern', Item: 'Oil', Amount: 5}, {City: 'Bern', Item: 'Oil', Amount: 6}]});

function addFields(records) {
  records.AddField('City', STRING);
  records.AddField('Item', STRING);
  records.AddField('Amount', FLOAT);
}
function append(records, amount) {
  records.Append();
  records.FieldByName('City').AsString = 'Graz';
  records.FieldByName('Amount').AsFloat = amount;
  records.Post();
}
// The chart after a run of the report. The second run must not pass anything of the first on.
function expectData(wanted, prepare, tables) {
  newReport();
  addFields(report.InsertDetailGrid().Recordset);
  report.DetailGrid.Recordset.XmlTableName = 'sales';
  var chart = addChart(report.InsertReportFooter());
  addFields(chart.Recordset);
  chart.Series.Add().YValueField = 'Amount';
  chart.GroupField = 'City';
  chart.SeriesField = 'Item';
  for (var run = 0; run < 2; ++run) {
    report.LoadDataFromXML(JSON.stringify(tables || {sales: sales}));
    prepare(chart);
    makePages();
    expect(dataOf(chart), wanted);
  }
}

expectData('Ulm,Rom / Tea: 9,4 / Rice: 2,0', function () {});
expect(requests, 2);
expectData('Rom,Ulm / Tea: 4,9 / Rice: 0,2', function (chart) { chart.Recordset.SortFields = 'City'; });
expectData('Rom / Tea: 4', function (chart) {
  chart.SeriesAuto = chart.GroupAuto = false;
  chart.SeriesCount = chart.GroupCount = 1;
  chart.SetSeriesLabel(0, 'Tea');
  chart.SetGroupLabel(0, 'Rom');
});
expectData(' / Tea: 13 / Rice: 2', function (chart) { chart.GroupField = ''; });
// A further series only says how the named one at its place looks, whatever field it reads.
function describeSecondSeries(field) {
  return function (chart) {
    if (chart.Series.Count === 1) chart.Series.Add().YValueField = field;
  };
}
expectData('Ulm,Rom / Tea: 9,4 / Rice: 2,0', describeSecondSeries('Amount'));
expectData('Ulm,Rom / Tea: 9,4 / Rice: 2,0', describeSecondSeries(''));
expectData('Bern / Tea: 5 / Oil: 7', function (chart) {
  if (!chart.Recordset.FieldByName('Plan')) chart.Recordset.AddField('Plan', FLOAT);
  describeSecondSeries('Plan')(chart);
  chart.Recordset.LoadDataFromXML(JSON.stringify({plan: [
    {City: 'Bern', Item: 'Tea', Amount: 5, Plan: 100}, {City: 'Bern', Item: 'Oil', Amount: 7, Plan: 100}
  ]}));
});
expectData('Bern / Oil: 11', function (chart) { chart.Recordset.LoadDataFromXML(plan); });
expect(requests, 0);
expectData('Bern / Oil: 11', function () {}, {sales: sales, plan: JSON.parse(plan).plan});
expectData('Graz / : 3', function () {
  onRequest = function (chart) { append(chart.Recordset, 3); };
});
expectData('Bern / Oil: 11', function () {
  onRequest = function (chart) { chart.Recordset.LoadDataFromXML(plan); };
});
expectData(' / : 42', function () {
  onRequest = function (chart) {
    chart.SeriesCount = chart.GroupCount = 1;
    chart.SetValue(0, 0, 42);
  };
});

// Hosts read 0 for a null.
expectData('Ulm,Rom / Tea: 1,0', function () {}, {sales: [
  {City: 'Ulm', Item: 'Tea', Amount: null}, {City: 'Ulm', Item: 'Tea', Amount: 1}, {City: 'Rom', Item: 'Tea'}
]});

// Points need an X and a Y.
newReport();
chart = addChart(report.InsertReportFooter());
['X', 'Y', 'Z'].forEach(function (name) { chart.Recordset.AddField(name, FLOAT); });
var bubbles = chart.Series.Add();
bubbles.ChartType = BUBBLE;
bubbles.XValueField = 'X';
bubbles.YValueField = 'Y';
bubbles.ZValueField = 'Z';
chart.Recordset.LoadDataFromXML(
  '<r><p><X>1</X><Y>2</Y></p><p><X>3</X><Z>4</Z></p><p><Y>5</Y><Z>6</Z></p></r>');
makePages();
expect(chart.ValueCount(0), 1);

// A chart in a group asks once for each group, whatever it is drawn for.
[PDF, WORKBOOK].forEach(function (type) {
  newReport();
  addFields(report.InsertDetailGrid().Recordset);
  report.DetailGrid.AddColumn('City', 'City', 'City', 9);
  report.DetailGrid.Groups.Add().ByFields = 'City';
  addChart(report.DetailGrid.Groups(1).Footer).Series.Add();
  var cities = [];
  onRequest = function () { cities.push(report.FieldByName('City').AsString); };
  report.LoadDataFromXML(JSON.stringify({sales: sales}));
  expect(report.ExportDirect(type, 'exported/charts', false, false), true);
  expect(cities.join(), 'Ulm,Rom,Ulm');
});

// --- whatever a handler does, the pages are made ---

[function (chart) { chart.Series.RemoveAll(); },
 function (chart) { chart.Series.Add().ChartType = 2; },
 function (chart) { chart.Series(1).ChartType = XY_LINE; },
 function (chart) { chart.Recordset.Append(); },
 function (chart) { chart.Recordset.LoadDataFromXML('Ulm'); chart.Recordset.FilterByStep(2, true); },
 function (chart) { chart.Assign(addChart(report.InsertPageHeader())); },
 function (chart) { chart.PrepareSnapShot(); chart.SnapShot(); },
 function () { report.Parameters.RemoveAll(); },
 function () { report.DetailGrid.Groups(1).Footer.Controls.RemoveAll(); }
].forEach(function (deed) {
  newReport();
  addFields(report.InsertDetailGrid().Recordset);
  report.DetailGrid.AddColumn('City', 'City', 'City', 3);
  report.AddParameter('Rate', 3).AsFloat = 2;
  var group = report.DetailGrid.Groups.Add();
  group.ByFields = 'City';
  var chart = addChart(group.Footer), series = chart.Series.Add();
  addFields(chart.Recordset);
  series.YValueField = 'Amount';
  series.LabelText = '[#{Rate} * ChartVar(YVal)#]';
  onRequest = deed;
  report.LoadDataFromXML(JSON.stringify({sales: sales}));
  makePages();
  expect(requests > 0, true);
});
