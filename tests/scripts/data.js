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

// Comma-separated values join those loaded before, and Initialize may define their fields.
report_Initialize = function () { records.AddField('Amount', 4); };
expect(report.LoadDataFromXML('a,1.5') && report.LoadDataFromXML('b,\n'), true);
expect(records.SaveDataToXML(), '<xml>\r\n<row><City>a</City><Amount>1.5</Amount></row>\r\n' +
                                '<row><City>b</City><Amount></Amount></row>\r\n</xml>');

// A filter needs no FilterBegin, and the recordset's own loading ends it.
records.Last();
records.FilterSelect();
records.FilterEnd();
expect(records.RecordCount, 1);
expect(records.LoadDataFromXML('c\nd\ne'), true);
expect(records.RecordCount, 3);
report.CancelLoadData();
