// What a report offers: its version and the names of its members.
var report = new ActiveXObject('zregn.ZorbelReport');
WScript.Echo('zregn', report.Version);

var names = [];
for (var name in report) names.push(name);
WScript.Echo(names.sort().join(' '));
