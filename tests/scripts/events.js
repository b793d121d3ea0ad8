// The template's scripts and the host handle a report's events, which may cause further ones.
function newReport(title) {
  var report = new ActiveXObject('zregn.ZorbelReport');
  report.Title = title;
  report.GlobalScript = 'function log(text) { Report.Tag += text + ";"; }';
  var box = report.InsertPageHeader().Controls.Add(1);
  box.Name = box.Text = title;
  box.GetDisplayTextScript = 'log("script " + Sender.DisplayText); DisplayText = "from script";';
  return report;
}
var outer = newReport('outer'), inner = newReport('inner');

function outer_TextBoxGetDisplayText(box) {
  outer.Tag += outer.FiringReport.Title + ';' + inner.ControlByName('inner').AsStaticBox.DisplayText +
      ';' + inner.FiringReport.Title;
  box.DisplayText += '!';
}
function inner_TextBoxGetDisplayText(box) {
  inner.Tag += inner.FiringReport.Title;
}
WScript.ConnectObject(outer, 'outer_');
WScript.ConnectObject(inner, 'inner_');

expect(outer.FiringReport, null);
expect(outer.ControlByName('outer').AsStaticBox.DisplayText, 'from script!');
expect(outer.Tag, 'script outer;outer;from script;outer');
expect(inner.Tag, 'script inner;inner');
expect(outer.FiringReport, null);

// Without the host, and after a failure of its handler.
WScript.DisconnectObject(inner);
expect(inner.ControlByName('inner').AsStaticBox.DisplayText, 'from script');
inner_TextBoxGetDisplayText = function () {
  throw new Error('handler');
};
WScript.ConnectObject(inner, 'inner_');
try {
  inner.ControlByName('inner').AsStaticBox.DisplayText;
  throw new Error('no failure');
} catch (error) {
  expect(error.message, 'handler');
}
expect(inner.FiringReport, null);

// A run, as scripts and the host see it.
var run = new ActiveXObject('zregn.ZorbelReport'), seen = [];
run.GlobalScript = 'function log(name) { Report.Tag += name + " "; }';
var records = run.InsertDetailGrid().Recordset, groups = run.DetailGrid.Groups;
records.AddField('City', 1);
records.SortFields = 'City';
var scripts = [
  [run, ['Initialize', 'ProcessBegin', 'ProcessEnd', 'BeforeSort']],
  [records, ['FetchRecord', 'BeforePostRecord', 'ProcessRecord']],
  [groups.Add(), ['GroupBegin', 'GroupEnd']]
];
groups(1).ByFields = 'City';
scripts.forEach(function (holder) {
  holder[1].forEach(function (name) {
    holder[0][name + 'Script'] = 'log("' + name + '")';
    this['run_' + name] = function () { seen.push(name); };
  });
});
run_FetchRecord = function () {
  seen.push('FetchRecord');
  ['b', 'a', 'a'].forEach(function (city) {
    records.Append();
    records.Fields(1).AsString = city;
    records.Post();
  });
};
WScript.ConnectObject(run, 'run_');
run._PullData();
var posts = 'BeforePostRecord BeforePostRecord BeforePostRecord ';
var rest = 'ProcessBegin BeforeSort GroupBegin ProcessRecord ProcessRecord GroupEnd ' +
    'GroupBegin ProcessRecord GroupEnd ProcessEnd';
expect(run.Tag, 'Initialize ' + posts + 'FetchRecord ' + rest + ' ');
expect(seen.join(' '), 'Initialize FetchRecord ' + posts + rest);  // the host fetched first

// The host hears by what the records were to be sorted, whatever the script makes of it.
run.CancelLoadData();
records.SortFields = 'City;City;City;City';
run.BeforeSortScript = 'Sender.SortFields += ";" + Sender.SortFields';
run_BeforeSort = function (fields) { seen = [fields]; };
run._PullData();
expect(seen[0], 'City;City;City;City');

// An export: its end finds the global script run anew, for the data and their scripts are gone.
var note = new ActiveXObject('zregn.ZorbelReport'), file = WScript.Arguments(0) + '/templates/grid.zrf';
expect(note.LoadFromFile(file), true);
expect(note.LoadDataFromXML('{"rows": [{"客户": "甲", "金额": 1}]}'), true);
expect(note.LoadFromFile(file), true);  // the records go with the template that held them
note.ReportFooters.RemoveAll();
note.DetailGrid.Recordset.FetchRecordScript = 'for (var i = 0; i < 3; ++i) Append(), Post();';
['ExportBegin', 'Initialize', 'ProcessEnd', 'GeneratePagesBegin', 'GeneratePagesEnd', 'ExportEnd']
    .forEach(function (name) { note[name + 'Script'] = 'Report.Tag += "' + name + ' " + 行数 + "; "'; });
expect(note.ExportDirect(5, 'exported/note.pdf', false, false), true);
expect(note.Tag, 'ExportBegin 0; Initialize 0; ProcessEnd 3; GeneratePagesBegin 3; ' +
    'GeneratePagesEnd 3; ExportEnd 0; ');
