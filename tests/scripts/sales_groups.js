// Groups, summaries and rows of sales, against sums made here.
var report = new ActiveXObject('zregn.ZorbelReport');
var grid = report.InsertDetailGrid();
var STRING = 1, FLOAT = 3, SUMMARY_BOX = 5;
var functions = {Sum: 1, Avg: 2, Count: 3, Min: 4, Max: 5, Distinct: 14};

grid.Recordset.AddField('Region', STRING);
grid.Recordset.AddField('City', STRING);
grid.Recordset.AddField('Amount', FLOAT);
grid.Recordset.SortFields = 'Amount DESC';  // within the groups, which sort first

function addSummaries(controls) {
  for (var name in functions) {
    var box = controls.Add(SUMMARY_BOX).AsSummaryBox;
    box.Name = name;
    box.SummaryFun = functions[name];
    box.DataField = 'Amount * 2';
  }
}
['Region', 'City'].forEach(function(field) {
  var group = grid.Groups.Add();
  group.Name = group.ByFields = field;
  addSummaries(group.Footer.Controls);
});
addSummaries(report.InsertReportFooter().Controls);
grid.Groups('Region').SortSummaryBox = 'Sum';

// --- the sums made here ---

var sales = [], amounts = {'': []};
for (var i = 0, random = 1; i < 2000; ++i) {
  random = (random * 69069 + 1) % 4294967296;
  var region = 'R' + Math.floor(random / 65536) % 7, city = 'C' + Math.floor(random / 1048576) % 90;
  var amount = Math.floor(random / 4096) % 500 / 4;
  sales.push([region, city, amount]);
  ['', region, region + '/' + city].forEach(function(key) {
    (amounts[key] = amounts[key] || []).push(amount * 2);
  });
}

function expectedOf(key) {
  var values = amounts[key].sort(function(a, b) { return a - b; });
  var sum = values.reduce(function(a, b) { return a + b; });
  return {
    Sum: sum, Avg: sum / values.length, Count: values.length, Min: values[0],
    Max: values[values.length - 1],
    Distinct: values.filter(function(value, i) { return value !== values[i - 1]; }).length
  };
}
function checkSummaries(controls, key) {
  var expected = expectedOf(key);
  for (var name in functions) {
    expect(key + name + controls.Item(name).AsSummaryBox.Value, key + name + expected[name]);
  }
}

// --- the report's ---

report.PrepareLoadData();
sales.forEach(function(sale) {
  grid.Recordset.Append();
  ['Region', 'City', 'Amount'].forEach(function(field, i) {
    report.FieldByName(field).Value = sale[i];
  });
  grid.Recordset.Post();
});
report._PullData();

function key(parts) {
  return ['Region', 'City'].slice(0, parts).map(function(field) {
    return report.FieldByName(field).AsString;
  }).join('/');
}

checkSummaries(report.ReportFooter(1).Controls, '');
// The regions come by their sums, with the values of the current record's groups in their boxes.
var regions = [], cities = 0, previous;
var records = grid.Recordset;
for (records.First(); !records.Eof(); records.Next()) {
  var here = key(2);
  if (here === previous) continue;
  previous = here;
  ++cities;
  checkSummaries(grid.Groups('Region').Footer.Controls, key(1));
  checkSummaries(grid.Groups('City').Footer.Controls, here);
  expect(report.FieldByName('Amount').AsFloat * 2, expectedOf(here).Max);
  if (regions.indexOf(key(1)) < 0) regions.push(key(1));
}
expect(1 + regions.length + cities, Object.keys(amounts).length);
expect(regions.join(), regions.slice().sort(function(a, b) {
  return expectedOf(b).Sum - expectedOf(a).Sum;
}).join());
