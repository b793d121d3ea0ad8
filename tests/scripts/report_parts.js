// Names lead to the parts of a report, first found first.
var report = new ActiveXObject('zregn.ZorbelReport');
var STATIC_BOX = 1;

function names(items) {
  var result = [];
  for (var each = new Enumerator(items); !each.atEnd(); each.moveNext()) {
    result.push(each.item().Name);
  }
  return result.join();
}
function add(owner, name) {
  owner.Add(STATIC_BOX).Name = name;
}

expect(report.FindFirstControl(), null);
expect(report.FindNextControl(), null);
add(report.FloatControls, 'total');
add(report.InsertPageFooter().Controls, 'page');
add(report.InsertReportFooter().Controls, 'sum');
add(report.InsertReportHeader().Controls, 'Total');
add(report.ReportHeaders(1).Controls, 'title');

expect(report.ControlByName('TOTAL').Parent.SectionType, 2);
expect(report.ControlByName('none'), null);
var found = [];
for (var control = report.FindFirstControl(); control; control = report.FindNextControl()) {
  found.push(control.Name);
}
expect(found.join(), 'Total,title,sum,page,total');
expect(report.FindNextControl(), null);

// Sections and parameters are collections, found by position or name.
report.ReportHeader(1).Name = 'A';
report.InsertReportHeader().Name = 'B';
report.InsertReportHeader().Name = 'C';
report.ReportHeaders.ChangeItemOrder(1, 99);
expect(names(report.ReportHeaders), 'B,C,A');
expect(report.ReportHeaders('a').Controls.Count, 2);
report.DeleteReportHeader('c');
expect(report.ReportHeaderCount, 2);

var from = report.AddParameter('from', 6);
from.AsString = '2024/1/31';
expect(report.ParameterByName('FROM').Value, 45322);
expect(report.Parameters('from').DataType, 6);
expect(report.ParameterByName('to'), null);

// A copy has the same text, and its own parts.
var copy = new ActiveXObject('zregn.ZorbelReport');
copy.Assign(report);
expect(copy.SaveToStr(), report.SaveToStr());
copy.ControlByName('title').Name = 'x';
expect(report.ControlByName('x'), null);

report.Clear();
expect(report.IsBlank, true);
expect(report.HasFloatControl, false);
