// The toolbox of the process, through any report.
var report = new ActiveXObject('zregn.ZorbelReport');
var utility = report.Utility;
expect(new ActiveXObject('zregn.ZorbelReport').Utility, utility);

var made = utility.CreateRecordset();
made.AddField('Amount', 2);
expect(made.Fields.Count, 1);
expect(utility.CreatePicture().Width, 0);
expect(utility.CreateTextFormat().WordWrap, false);
expect(utility.CreateBinaryObject().DataSize, 0);
expect(utility.CreateDateTime().Year, new Date().getFullYear());

expect(utility.NumberFormat(1234.5, '#,##0.00'), '1,234.50');
expect(utility.NumberFormatToEnglish(1), '');
expect(utility.NumberFormatToBigHZ(12.5, 1), '壹拾贰点伍');
expect(utility.NumberFormatToBigHZAmount(12), '壹拾贰元整');
expect(utility.NumberRound45(2.5, 0), 3);
expect(utility.NumberRound45(2.5, -2147483648), 2.5);
expect(utility.NumberRound465(2.5, 0), 2);
expect(utility.DateTimeFormat(new Date(2024, 0, 31), 'yyyy-MM-dd'), '2024-01-31');
expect(utility.ColorFromRGB(255, 1, 256), 0x1FF);

// What hosts set holds for the whole process, within its limits.
var settings = {
  TooltipHoverTime: 100, TextWrapByWord: false, TextWrapToJustify: false,
  TextLeftPunctuations: '(', TextRightPunctuations: ')', DisableNormalMsg: true,
  DisableExceptionMsg: true, DisableHttpFailedMsg: true
};
for (var name in settings) {
  var before = utility[name];
  utility[name] = settings[name];
  expect(utility[name], settings[name]);
  utility[name] = before;
}
utility.ShrinkFontMinWidthRatio = 3;
expect(utility.ShrinkFontMinWidthRatio, 1);
[0.2, NaN].forEach(function (ratio) {
  utility.ShrinkFontMinWidthRatio = ratio;
  expect(utility.ShrinkFontMinWidthRatio, 0.5);
});
utility.SetMoneyLabelText('分角元');
utility.SetSkin(1, 2, 3, 4);
utility.SetHyperlinkClickedColor(255);
utility.LoadDefaultPreviewWinIcon('none');

// A JSON text for a web server.
utility.AppendResponseString('name', 'a"b');
utility.AppendResponseNumber('total', 1.5);
utility.AppendResponseBoolean('paid', true);
expect(JSON.parse(utility.TransferResponse()).name, 'a"b');
expect(utility.TransferResponse(), '{}');

var packed = utility.GZCompress(new Uint8Array([1, 2, 3, 3, 3]));
expect([].join.call(utility.GZUncompress(packed)), '1,2,3,3,3');
expect(utility.GZUncompress(new Uint8Array([1, 2])), undefined);
expect(utility.GZCompress('text'), undefined);

var format = utility.CreateTextFormat();
var size = [utility.FormatTextWidth('ab\nabcd', format, report.Font),
            utility.FormatTextHeight('ab', 100, format, report.Font)];
expect(size.join(), '29,15');
expect(size[0] > utility.FormatTextWidth('ab', format, report.Font), true);
expect(utility.FormatTextWidth('ab', null, null) > 0, true);
expect(utility.FormatTextOutLen('ab\nabcd', size[0], size[1], format, report.Font), 3);

utility.CalcCurveControlPoints(-2e9, 0, 0, 0, 2e9, 0);
expect(utility.CCPOuterX, 8e8);
utility.CalcCurveControlPoints(0, 0, 10.9, 0, 20, 0);
expect([utility.CCPInnerY, utility.CCPOuterY].join(), '0,0');
expect(utility.CCPInnerX < 10 && utility.CCPOuterX > 10, true);

// Without a print server and without a user.
expect(utility._GetResString(26020).length > 0, true);
expect(utility.GetPrinterPaperName(0), '');
expect(utility.GetPrinterName(0), '');
utility.Alert('an alert');
expect(utility.ShowFolderDialog(), '');
expect(utility.ShowOpenFileDialog('texts', 'txt', 'a.txt'), '');
expect(utility.ShowSaveFileDialog('texts', 'txt', 'a.txt'), '');
utility.DisableDebug();
