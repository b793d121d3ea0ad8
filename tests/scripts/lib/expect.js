// Ends the script, at the caller's line, when two values differ.
function expect(actual, wanted) {
  if (actual === wanted) return;
  var error = new Error('found ' + JSON.stringify(actual) + ', wanted ' + JSON.stringify(wanted));
  var caller = /\((.*):(\d+)\)/.exec(error.stack.split('\n')[2]);
  error.fileName = caller[1];
  error.lineNumber = +caller[2];
  throw error;
}
