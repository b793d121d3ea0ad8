// Pictures come from bytes, files and fields; the image list keeps them in the template.
var report = new ActiveXObject('zregn.ZorbelReport');
var utility = report.Utility;
utility.DisableExceptionMsg = true;
var PNG = 4, BINARY = 7;
var RED = 'iVBORw0KGgoAAAANSUhEUgAAAAMAAAACAQMAAACnuvRZAAAAA1BMVEX/AAAZ4gk3AAAADElEQVQI12Ng' +
          'YGAAAAAEAAEnNCcKAAAAAElFTkSuQmCC';

function binary(base64) {
  var bytes = utility.CreateBinaryObject();
  bytes.LoadFromBase64Text(base64);
  return bytes;
}
function describe(picture) { return picture.Type + ' ' + picture.Width + '×' + picture.Height; }
function fails(action) {
  try { action(); } catch (error) { return true; }
  return false;
}

var picture = utility.CreatePicture();
expect(picture.SaveToFile('red.png'), false);
expect(picture.LoadFromBinary(binary('bm8gcGljdHVyZQ==')), false);
expect(describe(picture), '0 0×0');
expect(picture.LoadFromBinary(binary(RED)), true);
expect(describe(picture), PNG + ' 3×2');
expect(picture.SaveToFile('red.png'), true);

var list = report.ImageList;
list.Add(picture);
list.Add(null);
list.Add(utility.CreatePicture());  // without bytes: not saved
list.AddFromFile('red.png');
list.AddFromBinary(binary(RED));
expect(fails(function () { list.AddFromFile('missing.png'); }), true);
expect(list.Count, 4);
expect(fails(function () { list.Item(0); }), true);
expect(fails(function () { list.Remove(5); }), true);
list.Remove(4);

var copy = new ActiveXObject('zregn.ZorbelReport');
copy.LoadFromStr(report.SaveToStr());
expect(copy.ImageList.Count, 2);
expect(describe(copy.ImageList.Item(2)), PNG + ' 3×2');
copy.ImageList.Assign(list);
expect(copy.ImageList.Count, 5);

var recordset = report.InsertDetailGrid().Recordset;
recordset.AddField('Photo', BINARY);
report.LoadDataFromXML(JSON.stringify({Table: [{Photo: RED}]}));
recordset.First();
picture = report.Utility.CreatePicture();
expect(picture.LoadFromField('Nothing'), false);
expect(picture.LoadFromField('Photo'), true);
expect(describe(picture), PNG + ' 3×2');
expect(list.Item(3).LoadFromField('Photo'), false);  // it belongs to no report
