var report = new ActiveXObject('zregn.ZorbelReport');
expect(/^6(\.\d+){3}$/.test(report.Version), true);

// Every member can be asked for; one that fails says which it is.
var names = [];
for (var name in report) {
  names.push(name);
  try {
    report[name];
  } catch (error) {
    expect(error.message.indexOf('IZorbelReport.' + name), 0);
  }
}
expect(names.indexOf('PrintPreviewEx') >= 0 && names.indexOf('Tag') >= 0, true);
expect(names.indexOf('SaveToMemory'), -1);  // gives a raw address

// Which settings follow those that all reports share.
report.SharePrintSetupEnableAllOptions();
report.SharePrintSetupSetOptionEnabled(3, false);
expect(report.SharePrintSetupOptions, 0xFFFC);
expect(report.SharePrintSetupGetOptionEnabled(6), true);
report.SharePrintSetupDisableAllOptions();
expect(report.SharePrintSetupGetOptionEnabled(0xFFFF), false);
