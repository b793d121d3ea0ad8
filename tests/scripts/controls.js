// Every member of every kind of control: what a new one has, and that it keeps what it is given.
var report = new ActiveXObject('zregn.ZorbelReport');
var controls = report.InsertPageHeader().Controls;

// name: [default, another value]
var common = {
  Tag: ['', 'tag'], Lock: [1, 2], Name: ['', 'A'], BackColor: [0xFFFFFF, 255], BackStyle: [2, 1],
  ForeColor: [0, 255], Left: [0, 1], Top: [0, 2], Width: [2.4, -3], Height: [0.5, 4],
  PaddingLeft: [0, 5], PaddingRight: [0, 6], PaddingTop: [0, 7], PaddingBottom: [0, 8],
  Anchor: [3, 12], Dock: [0, 5], Center: [0, 3], AlignColumn: ['', 'B'], AlignColumnEx: ['', 'C'],
  AlignColumnSide: [3, 1], Locked: [false, true], ShiftMode: [1, 0], PrintType: [2, 1],
  Visible: [true, false], Cursor: [0, 3], CustomDraw: [false, true], CustomDrawScript: ['', 'x'],
  BorderWidth: [1, 2], BorderColor: [0, 255], BorderStyles: [0, 15]
};
var text = {
  PaddingLeft: [2, 5], PaddingRight: [1, 6], PaddingTop: [1, 7], PaddingBottom: [1, 8],
  CanGrow: [false, true], CanShrink: [false, true], ShrinkFontToFit: [false, true],
  SpanToNewPage: [false, true], ShowMoneyLabel: [false, true], ShowMoneyLine: [false, true],
  WordWrap: [false, true], EndEllipsis: [false, true], TextAlign: [33, 68],
  GetDisplayTextScript: ['', 'x']
};
var kinds = {
  StaticBox: [1, common, text, {Text: ['', 'a'], Parameter: ['', 'P']}],
  ShapeBox: [2, common, {
    ShapeType: [4, 1], FillColor: [0, 255], FillStyle: [2, 1], LineType: [2, 3], CornerDx: [4, 1],
    CornerDy: [4, 2]
  }],
  SystemVarBox: [3, common, text, {SystemVar: [3, 1], GroupIndex: [1, 2], Format: ['', 'yy']}],
  FieldBox: [4, common, text, {DataField: ['', 'F']}],
  SummaryBox: [5, common, text, {
    SummaryFun: [1, 5], DataField: ['', 'F'], Format: ['', '0'], Value: [0, 3.5], RankNo: [1, 2],
    DisplayField: ['', 'G'], ConditionScript: ['', 'x']
  }],
  RichTextBox: [6, common, {
    PaddingLeft: [2, 5], PaddingRight: [1, 6], PaddingTop: [1, 7], PaddingBottom: [1, 8],
    CanGrow: [false, true], CanShrink: [false, true], DataField: ['', 'F'], RTF: ['', '{\\rtf1}']
  }],
  PictureBox: [7, common, {
    Alignment: [3, 1], SizeMode: [3, 2], DataField: ['', 'F'], ImageIndex: [0, 2],
    ImageFile: ['', 'a.png'], TransparentMode: [0, 1], RotateMode: [0, 3]
  }],
  MemoBox: [8, common, text, {
    Text: ['', 'a'], FlowTo: ['', 'M'], TextOrientation: [0, 5], TextAngle: [0, 900],
    CharacterSpacing: [0, 150], LineSpacing: [0, 250], HtmlTags: [false, true]
  }],
  SubReport: [9, common, {
    CanGrow: [true, false], CanShrink: [false, true], SpanToNewPage: [false, true],
    ParentPageSettings: [true, false], ResetPageNumber: [true, false],
    ToNewExcelSheet: [false, true], HideOnRecordsetEmpty: [false, true],
    RelationFields: ['', 'A;B'], ReportFile: ['', 'a.zrf']
  }],
  Line: [10, common, {Width: [0, 3], Height: [0, 4], X1: [0, 7], Y1: [0, 8], X2: [0, 9], Y2: [0, 1]}],
  Barcode: [12, common, {
    BarcodeType: [4, 51], Alignment: [2, 1], BarRatio: [2, 3], BarWidth: [0, 0.1],
    CaptionPosition: [3, 1], CaptionAlignment: [2, 3], CheckSum: [false, true], Direction: [1, 4],
    Text: ['', 'a'], PDF417Rows: [0, 1], PDF417Columns: [0, 2], PDF417ErrorLevel: [0, 3],
    PDF417Simple: [false, true], QRCodeErrorLevel: [1, 4], QRCodeVersion: [0, 5],
    QRCodeMask: [0, 6], DtmxEncoding: [2, 3], DtmxMatrixSize: [2, 4], DtmxModuleSize: [0, 7],
    DataField: ['', 'F'], BarDPI: [0, 203]
  }]
};

for (var kind in kinds) {
  var type = kinds[kind][0];
  var control = controls.Add(type);
  expect(control.ControlType, type);
  expect(control['As' + kind].ControlType, type);
  expect(control.AsLine !== null, kind === 'Line');

  var properties = {};
  for (var i = 1; i < kinds[kind].length; ++i) {
    for (var name in kinds[kind][i]) properties[name] = kinds[kind][i][name];
  }
  expectProperties(control, properties);
  // Everything else is an object, a method, or only read.
  for (name in control) {
    if (name in properties || /^_|^ControlType$|^AsFloat$|^DisplayText$|^HyperlinkText$/.test(name)) continue;
    expect(name + /function|object/.test(typeof control[name]), name + true);
  }
}

var line = controls.Add(10);
line.SetBounds(5, 4, 1, 2);
expect([line.Left, line.Top, line.Width, line.Height].join(), '1,2,4,2');
line.Name = 'front';
line.SendToBack();
expect(line.Parent.Controls.ItemAt(1).Name, 'front');

var memo = controls.Add(8);
memo.CharacterSpacing = 150;
memo.TextAngle = 900;
expect(memo.TextFormat.CharacterSpacing, 1.5);
expect(memo.TextFormat.TextAngle, 90);
memo.Text = ' 12.5 kg';
expect(memo.AsFloat, 12.5);

var picture = controls.Add(7);
picture.AttachSystemImage(-1);
expect(picture.ImageIndex, -1);
picture.Picture = null;
expect(picture.Picture.Width, 0);
