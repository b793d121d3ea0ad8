var report = new ActiveXObject('zregn.ZorbelReport');
expect(/^6(\.\d+){3}$/.test(report.Version), true);

function newReport() { return new ActiveXObject('zregn.ZorbelReport'); }
expect('SaveToMemory' in report, false);  // gives a raw address

// What a host sets comes back from a template of either format, and from a copy.
var NOT_STORED = /^(Language|StorageFormat|TextEncode|DocType|ShowProgressUI|LatestLoadedFile|DesignPaperName|As.*)$/;
var parts = ['', '.PageHeader', '.PageFooter', '.ReportHeader(1)', '.ReportFooter(1)', '.Parameters(1)'];
parts.forEach(function (path) {
  var partOf = Function('report', 'return report' + path), source = newReport(), wanted = {};
  source.InsertPageHeader(), source.InsertPageFooter(), source.Parameters.Add();
  source.InsertReportHeader(), source.InsertReportFooter();
  var part = partOf(source), name;
  for (name in part) {
    try {
      var value = part[name], other = {boolean: !value, number: value + 1, string: '甲\'"\\n '};
      if (NOT_STORED.test(name) || !(typeof value in other)) continue;
      part[name] = other[typeof value];
      wanted[name] = null;
    } catch (readOnly) {}
  }
  function valuesOf(object) {
    return Object.keys(wanted).map(function (name) {
      return name + '=' + (typeof object[name] == 'number' ? object[name].toFixed(4) : object[name]);
    }).join();
  }
  expect(Object.keys(wanted).length >= 5, true);
  [1, 2].forEach(function (format) {
    var loaded = newReport();
    source.DocType = format;
    expect(loaded.LoadFromStr(source.SaveToStr()), true);
    expect(valuesOf(partOf(loaded)), valuesOf(part));
  });
  var copy = newReport();
  copy.Assign(source);
  expect(valuesOf(partOf(copy)), valuesOf(part));
});

// Which settings follow those that all reports share.
report.SharePrintSetupEnableAllOptions();
report.SharePrintSetupSetOptionEnabled(3, false);
expect(report.SharePrintSetupOptions, 0xFFFC);
expect(report.SharePrintSetupGetOptionEnabled(6), true);
report.SharePrintSetupDisableAllOptions();
expect(report.SharePrintSetupGetOptionEnabled(0xFFFF), false);

// The bit operators of scripts give signed numbers.
report.BackColor = 0x80000000 | 15;
expect(report.BackColor, 0x8000000F);
