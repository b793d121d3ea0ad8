// The events of a run, and what hosts spare it by loading the data themselves.
var report = new ActiveXObject('zregn.ZorbelReport'), seen = [];
['Initialize', 'FetchRecord', 'ProcessBegin', 'ProcessRecord', 'ProcessEnd'].forEach(function (name) {
  this['report_' + name] = function () { seen.push(name); };
}, this);
WScript.ConnectObject(report, 'report_');

function run() {
  report._PullData();
  var events = seen.join(' ');
  seen = [];
  return events;
}

expect(run(), 'Initialize ProcessBegin ProcessEnd');
expect(run(), '');  // the data are still there
report.CancelLoadData();
expect(report.DataLoaded || report.Running, false);

var records = report.InsertDetailGrid().Recordset;
records.AddField('City', 1);
expect(run(), 'Initialize FetchRecord ProcessBegin ProcessEnd');
report.CancelLoadData();

// A host loads a text, then the report runs: the report does not ask again.
report.AddParameter('Title', 1);
expect(report.LoadDataFromXML('{"Title": "Cities", "T": [{"City": "a"}, {"City": "b"}]}'), true);
expect(report.ParameterByName('Title').AsString, 'Cities');
expect(seen.join(), 'Initialize');
seen = [];
expect(run(), 'ProcessBegin ProcessRecord ProcessRecord ProcessEnd');
expect(records.RecordCount, 2);
report.CancelLoadData();
expect(records.RecordCount, 0);

// A handler of the first event may load them as well.
report_Initialize = function () { report.LoadDataFromXML('<x><r><City>c</City></r></x>'); };
expect(run(), 'ProcessBegin ProcessRecord ProcessEnd');
expect(records.FieldByName('City').AsString, 'c');
report.CancelLoadData();
