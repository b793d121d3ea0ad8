// Ends the script, at the caller's line, when two values differ.
function expect(actual, wanted) {
  if (actual === wanted) return;
  var error = new Error('found ' + JSON.stringify(actual) + ', wanted ' + JSON.stringify(wanted));
  var caller = /\((.*):(\d+)\)/.exec(error.stack.split('\n')[2]);
  error.fileName = caller[1];
  error.lineNumber = +caller[2];
  throw error;
}

// Properties are {name: [what a new object has, another value, which it keeps]}.
function expectProperties(object, properties) {
  function read(name) {
    var value = object[name];
    return name + '=' + (typeof value === 'number' ? +value.toFixed(6) : value);
  }
  for (var name in properties) expect(read(name), name + '=' + properties[name][0]);
  for (name in properties) {
    object[name] = properties[name][1];
    expect(read(name), name + '=' + properties[name][1]);
  }
}
