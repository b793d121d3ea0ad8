// Handlers paint with every member of the drawing object, into exported/custom_drawing.png: to be
// looked at after changes.
var STATIC_BOX = 1, IMAGE = 7, PNG = 2, SOLID = 0, DOT = 2, CENTER = 34;
var RED = 0xFF, YELLOW = 0xFFFF, BLUE = 0xFF0000;
var report = new ActiveXObject('zregn.ZorbelReport');
var wraps = report.Utility.CreateTextFormat();
wraps.WordWrap = true;

var bytes = report.Utility.CreateBinaryObject(), picture = report.Utility.CreatePicture();
bytes.LoadFromBase64Text('R0lGODlhAQABAIAAAACAAAAAACwAAAAAAQABAAACAkQBADs=');  // one green dot
picture.LoadFromBinary(bytes);

function triangle(g) {
  g.BeginPath();
  g.MoveTo(10, 65);
  g.LineTo(70, 10);
  g.LineTo(130, 65);
  g.ClosePath();
}

var paintings = {
  lines: function(g) {
    g.SelectPen(1, RED, DOT);
    g.MoveTo(g.Left, g.Top);
    g.LineTo(g.Width, g.Height);
    g.RestorePen();
    for (var x = 5; x < 60; x += 2) g.DrawPixel(x, 60, BLUE);
  },
  rectangles: function(g) {
    g.FillRect(5, 5, 30, 30, BLUE);
    g.SelectFillColor(YELLOW);
    g.Rectangle(40, 5, 40, 30, true);
    g.Rectangle(90, 5, 40, 30, false);
    g.RoundRect(5, 40, 60, 30, 16, 16, true);
    g.RoundRect(70, 40, 60, 30, 16, 16, false);
    g.RestoreFillColor();
  },
  circles: function(g) {
    g.SelectFillColor(YELLOW);
    g.Ellipse(5, 5, 40, 60, true);
    g.Pie(60, 40, 30, 0, 90, true);
    g.Arc(115, 35, 20, 90, 360);
  },
  ellipses: function(g) {
    g.SelectFillColor(YELLOW);
    g.EllipseArc(5, 15, 60, 40, 0, 180);
    g.EllipsePie(75, 15, 60, 40, 0, 270, true);
  },
  curve: function(g) {
    g.CalcCurveControlPoints(10, 60, 70, 10, 130, 60);
    expect(g.CCPInnerX < 70 && g.CCPOuterX > 70, true);
    g.MoveTo(10, 60);
    g.CurveTo(10, 60, g.CCPInnerX, g.CCPInnerY, 70, 10);
    g.CurveTo(g.CCPOuterX, g.CCPOuterY, 130, 60, 130, 60);
    for (var style = 0; style < 8; ++style) g.DrawPointMarker(style, 21 + 14 * style, 66, 9);
  },
  stroked: function(g) {
    g.SelectPen(3, RED, SOLID);
    triangle(g);
    g.StrokePath();
  },
  filled: function(g) {
    g.SelectFillColor(BLUE);
    triangle(g);
    g.FillPath();
  },
  clipped: function(g) {
    g.SelectFillColor(YELLOW);
    g.PushClipRect(0, 0, 70, 75);
    triangle(g);
    g.StrokeAndFillPath();
    g.PopClipRect();
    g.EndPath();
  },
  labels: function(g) {
    g.SelectTextColor(RED);
    g.FontPointChangeTo(20);
    g.DrawLabelText('Large', 5, 5);
    g.Rectangle(5, 5, g.CalcLabelTextWidth('Large'), g.CalcLabelTextHeight('Large'), false);
    g.FontPointRestore();
    g.RestoreTextColor();
    g.DrawRotateText('Turned', 85, 55, 45);
  },
  texts: function(g) {
    var text = 'As much of this text as fits two lines of the box, and no more of it';
    var height = g.CalcDrawFormatTextHeight('a\nb', 100, wraps);
    var length = g.CalcDrawFormatTextOutLen(text, g.Width, height, wraps);
    expect(g.CalcTextOutLen(g.Width, height, text, true), length);
    expect(g.CalcDrawFormatTextWidth('a\r\nlonger', wraps), g.CalcLabelTextWidth('longer') + 1);
    g.DrawFormatText(text.slice(0, length), 0, 0, g.Width, height, wraps);
    g.DrawFormatTextShrinkToFit(text, 0, 45, g.Width, 25, wraps);
  },
  fonts: function(g, box) {
    var bold = box.Font.Clone();
    bold.Bold = true;
    g.SelectFont(bold);
    g.DrawText('Bold', 0, 0, g.Width, 25, CENTER, false);
    g.RestoreFont();
    box.DrawDefault();
  },
  units: function(g) {
    expect(g.LeftInPaper > 3 * g.Width && g.TopInPaper > 2 * g.Height, true);
    g.ByUnit = true;
    expect(g.Height.toFixed(1), '2.0');
    g.Rectangle(0.5, 0.5, 1, 1, false);
    g.DrawPicture(picture, 2, 0.5, 1, 1, 3, 3, 0);
    g.ByUnit = false;
  }
};

var section = report.InsertReportHeader();
section.Height = 7;
Object.keys(paintings).forEach(function(name, i) {
  var box = section.Controls.Add(STATIC_BOX).AsStaticBox;
  box.Name = box.Text = name;
  box.SetBounds(i % 4 * 4, (i >> 2) * 2.2, i % 4 * 4 + 3.7, (i >> 2) * 2.2 + 2);
  box.BorderStyles = 15;
  box.CustomDraw = true;
});

// Failures of handlers don't reach their cause.
var results = {};
function report_ControlCustomDraw(box, graphics) {
  try {
    paintings[box.Name](graphics, box);
    results[box.Name] = 'painted';
  } catch (error) {
    results[box.Name] = error.lineNumber + ': ' + error.message;
  }
}
WScript.ConnectObject(report, 'report_');

var option = report.PrepareExport(IMAGE);
option.FileName = 'exported/custom_drawing';
option.AsE2IMGOption.ImageType = PNG;
option.AsE2IMGOption.AllInOne = true;
expect(report.Export(false), true);
for (var name in paintings) expect(results[name], 'painted');

// Outside the event it measures and paints nothing.
paintings.labels(report.Graphics);
expect(report.Graphics.CalcLabelTextWidth('a') > 0, true);
expect(report.Graphics.LeftInPaper, 0);
