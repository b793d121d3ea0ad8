// Writes down the calls it receives, one a line, so that a test can compare a page with text:
//   TraceDevice device;
//   DrawSomething(device);
//   EXPECT_EQ(device.Calls(), "FillRect 0 0 10 20 #FF0000\n");
// Values that an operation's format leaves at their defaults are not written.
#pragma once

#include <algorithm>
#include <cstdio>
#include <string>
#include <utility>

#include "Reuse/Draw/CDrawDevice.h"
#include "platform/imaging/picture.h"
#include "platform/text/encoding.h"

namespace testing_support {

using namespace ZRReuse;

// Turns the drawing calls it receives into lines of text, which Calls() hands over and clears.
// Each drawing override gives Add the operation's name and its values; Add starts a line in
// calls_, and an overload of Append writes each value onto the end of that line. An override can
// therefore call Append or AddUnless after Add to put optional words on the same line, but not
// before it. Nothing is painted. The order of the values and the form of each overload are what
// the tests' expected texts depend on.
class TraceDevice : public CDrawDevice {
 public:
  // The kind changes only what GetDeviceKind answers; calls are written alike for all kinds.
  explicit TraceDevice(DeviceKind kind = DeviceKind::Painter) : kind_(kind) {}

  // What was drawn since the last call.
  std::string Calls() { return std::exchange(calls_, {}); }

  DeviceKind GetDeviceKind() const override { return kind_; }

  void Rectangle(const Rect& r) override { Add("Rectangle", r); }
  void FrameRectangle(const Rect& r) override { Add("FrameRectangle", r); }
  void RoundRect(const Rect& r, int dx, int dy) override { Add("RoundRect", r, dx, dy); }
  void FrameRoundRect(const Rect& r, int dx, int dy) override { Add("FrameRoundRect", r, dx, dy); }
  void Ellipse(const Rect& r) override { Add("Ellipse", r); }
  void FrameEllipse(const Rect& r) override { Add("FrameEllipse", r); }
  // The mode is an index into the table of words, so the table must keep the order of PieMode's
  // values.
  void Pie(Point center, int radius, double start, double end, PieMode mode) override {
    const char* modes[] = {"stroke and fill", "stroke", "fill"};
    Add("Pie", center, radius, start, end, modes[int(mode)]);
  }
  void AngleArc(Point center, int radius, double start, double end) override {
    Add("AngleArc", center, radius, start, end);
  }
  // The flags are turned into words here because a bool given to Append would come out as a bare 0
  // or 1.
  void EllipseArc(const Rect& r, double start, double end, bool asPie, bool filled,
                  bool clockwise) override {
    Add("EllipseArc", r, start, end, asPie ? "pie" : "arc", filled ? "filled" : "open",
        clockwise ? "clockwise" : "counter-clockwise");
  }
  void CurveTo(Point a, Point b, Point end) override { Add("CurveTo", a, b, end); }
  void MoveTo(int x, int y) override { Add("MoveTo", x, y); }
  void LineTo(int x, int y) override { Add("LineTo", x, y); }

  void FillRect(const Rect& r, OLE_COLOR color) override { Add("FillRect", r, Colored{color}); }
  void DrawPixel(double x, double y, OLE_COLOR color) override {
    Add("DrawPixel", x, y, Colored{color});
  }
  // The text has the sides before the pen, unlike the parameters. The pen's words come last, as
  // its style may or may not follow its width and color.
  void DrawBorderSides(const Rect& r, const CPenData& pen, ZRBorderStyles sides) override {
    Add("DrawBorderSides", r, sides, pen);
  }
  void DrawBorderHLine(int y, int x1, int x2, const CPenData& pen) override {
    Add("DrawBorderHLine", y, x1, x2, pen);
  }
  void DrawBorderVLine(int x, int y1, int y2, const CPenData& pen) override {
    Add("DrawBorderVLine", x, y1, y2, pen);
  }
  void DrawPenHLine(int y, int x1, int x2, const CPenData& pen) override {
    Add("DrawPenHLine", y, x1, x2, pen);
  }
  void DrawPenVLine(int x, int y1, int y2, const CPenData& pen) override {
    Add("DrawPenVLine", x, y1, y2, pen);
  }

  void DrawLabelText(std::u16string_view text, int x, int y) override {
    Add("DrawLabelText", text, x, y);
  }
  void DrawRotateText(std::u16string_view text, int x, int y, double angle) override {
    Add("DrawRotateText", text, x, y, angle);
  }
  // The document's content and the value of first are left out. A piece from 3 to 8 is written as
  // 5, and a negative last is written as it stands.
  void DrawRichText(const CRichText&, const Rect& r, int first, int last) override {
    // Only the length counts, for a document holds each piece as a text of its own.
    Add("DrawRichText", r, last < 0 ? last : last - first);
  }
  void DrawSystemImage(ZRSystemImage image, const Rect& r, const CPictureFormat& f) override {
    Add("DrawSystemImage", int(image), r, f);
  }
  // A picture is known by the number of its bytes alone, so two of the same size look alike. No
  // picture at all gives 0.
  void DrawPicture(const platform::Picture* picture, const Rect& r,
                   const CPictureFormat& f) override {
    Add("DrawPicture", picture ? int(picture->Bytes().size()) : 0, r, f);
  }

  void SelectTextColor(OLE_COLOR color) override { Add("SelectTextColor", Colored{color}); }
  void RestoreTextColor() override { Add("RestoreTextColor"); }
  void SelectFillColor(OLE_COLOR color) override { Add("SelectFillColor", Colored{color}); }
  void RestoreFillColor() override { Add("RestoreFillColor"); }
  void SelectSmallerFont() override { Add("SelectSmallerFont"); }
  void RestoreSmallerFont() override { Add("RestoreSmallerFont"); }
  // CY counts in ten-thousandths, so 105000 units are written as 10.5.
  void FontPointChangeTo(CY size) override { Add("FontPointChangeTo", double(size.units) / 10000); }
  void FontPointRestore() override { Add("FontPointRestore"); }

  void PushClipRect(const Rect& r) override { Add("PushClipRect", r); }
  void PopClipRect() override { Add("PopClipRect"); }
  void ResetClip() override { Add("ResetClip"); }
  // This and SetViewOrigin also call the base class, so that its own handling of the origin still
  // takes place; the other overrides only record or answer.
  void MoveViewOrigin(int dx, int dy) override {
    CDrawDevice::MoveViewOrigin(dx, dy);
    Add("MoveViewOrigin", dx, dy);
  }
  void SetViewOrigin(int x, int y) override {
    CDrawDevice::SetViewOrigin(x, y);
    Add("SetViewOrigin", x, y);
  }
  // The answer is true whatever the kind of device, so callers go on as if the mode had begun.
  bool BeginFineMode() override {
    Add("BeginFineMode");
    return true;
  }
  void EndFineMode() override { Add("EndFineMode"); }
  void BeginScaled(int factor) override { Add("BeginScaled", factor); }
  void EndScaled() override { Add("EndScaled"); }
  void FillScaledRect(const Rect& r, OLE_COLOR color) override {
    Add("FillScaledRect", r, Colored{color});
  }

  // The ratio and the angle appear only when they differ from 1 and 0. A line "ab" at 5, 7 with
  // width 20 and ratio 0.5 gives: DrawLayoutLine "ab" 5 7 width 20 ratio 0.5
  void DrawLayoutLine(const CTextLine& line) override {
    Add("DrawLayoutLine", line.Text, line.X, line.Y, "width", line.Width);
    AddUnless(1.0, "ratio", line.WidthRatio);
    AddUnless(0.0, "angle", line.Angle);
  }
  void DrawTextInRect(std::u16string_view text, const Rect& r, const CTextFormatData& f) override {
    Add("DrawTextInRect", text, r, f);
  }
  // The flags leave a trace only when false: a whole paragraph has no extra words, and a piece
  // from the middle of one ends with "continues goes on".
  void DrawFormatText(std::u16string_view text, const Rect& r, const CTextFormatData& f,
                      bool firstStartsParagraph, bool lastEndsParagraph) override {
    Add("DrawFormatText", text, r, f);
    if (!firstStartsParagraph) Append("continues");
    if (!lastEndsParagraph) Append("goes on");
  }
  void DrawOrientedText(std::u16string_view text, const Rect& r,
                        const CTextFormatData& f) override {
    Add("DrawOrientedText", text, r, f);
  }
  void DrawMarkupText(const CMarkupTextSource&, const Rect& r, bool lastEndsParagraph) override {
    Add("DrawMarkupText", r);
    if (!lastEndsParagraph) Append("goes on");
  }
  void DrawAngleText(std::u16string_view text, const Rect& r, const CTextFormatData& f) override {
    Add("DrawAngleText", text, r, f);
  }

  void BeginPath() override { Add("BeginPath"); }
  void ClosePath() override { Add("ClosePath"); }
  void EndPath() override { Add("EndPath"); }
  void StrokePath() override { Add("StrokePath"); }
  void FillPath() override { Add("FillPath"); }
  void StrokeAndFillPath() override { Add("StrokeAndFillPath"); }

 protected:
  // Without a font the line is "SelectFont none". Otherwise the name and the size in points are
  // followed by a word for each style that is on.
  void SelectFont(const Font* font) override {
    if (!font) return Add("SelectFont", "none");
    const auto& d = font->Description();
    Add("SelectFont", d.name, d.Points());
    if (d.Bold()) Append("bold");
    if (d.italic) Append("italic");
    if (d.underline) Append("underline");
    if (d.strikethrough) Append("strikethrough");
  }
  void DeselectFont() override { Add("DeselectFont"); }
  void SelectPen(const CPenData& pen) override { Add("SelectPen", pen); }
  void DeselectPen() override { Add("DeselectPen"); }

 private:
  // Gives colors a type of their own, so that overload resolution picks the #RRGGBB form and not
  // one for plain numbers.
  struct Colored {
    OLE_COLOR color;
  };

  // The line break goes in first and the values are then put before it, from left to right:
  // "MoveTo\n" becomes "MoveTo 3\n" and then "MoveTo 3 4\n". The text thus ends with a complete
  // line after every step.
  template <class... Values>
  void Add(const char* operation, const Values&... values) {
    calls_ += operation;
    calls_ += '\n';
    (Append(values), ...);
  }
  // Inserts before the final line break, so calls_ must not be empty: an Add has to come first,
  // also after Calls() has cleared the text.
  void Word(const std::string& word) { calls_.insert(calls_.size() - 1, ' ' + word); }

  void Append(const char* word) { Word(word); }
  void Append(int number) { Word(std::to_string(number)); }
  // Six significant digits hide small rounding differences: a third is 0.333333. A whole number
  // has no point, so 12.0 reads like the int 12, and a million becomes 1e+06.
  void Append(double number) {
    char text[32];
    std::snprintf(text, sizeof text, "%.6g", number);
    Word(text);
  }
  // The quotation marks keep an empty text and spaces at either end visible.
  void Append(std::u16string_view text) {
    std::string shown = platform::ToUtf8(text);
    std::ranges::replace(shown, '\n', '|');  // a call is one line
    Word('"' + shown + '"');
  }
  // Red is in the lowest byte and blue in the third, so 0x0000FF is written as #FF0000. The masks
  // keep each part to two digits, which with the # and the closing zero exactly fill the eight
  // characters; the top byte is ignored.
  void Append(Colored value) {
    char text[8];
    std::snprintf(text, sizeof text, "#%02X%02X%02X", value.color & 0xFF, value.color >> 8 & 0xFF,
                  value.color >> 16 & 0xFF);
    Word(text);
  }
  void Append(Point p) { Append(p.x), Append(p.y); }
  // These are the four edges, not a width and height: a box at 10, 20 that is 100 wide and 50 high
  // gives 10 20 110 70.
  void Append(const Rect& r) { Append(r.left), Append(r.top), Append(r.right), Append(r.bottom); }
  // A solid pen shows only its width and color. Other styles are looked up by number, so Style
  // must be within the table and the table in the order of the enumeration.
  void Append(const CPenData& pen) {
    const char* styles[] = {"", "dash", "dot", "dash-dot", "dash-dot-dot"};
    Append(pen.Width), Append(Colored{pen.Color});
    if (pen.Style != zrpsSolid) Append(styles[pen.Style]);
  }
  // Both values must have the same type for T to be deduced, which is why callers turn
  // enumerations into int on both sides. The comparison is exact, also for doubles.
  template <class T>
  void AddUnless(T usual, const char* name, T value) {
    if (value != usual) Append(name), Append(value);
  }
  void Append(const CTextFormatData& f) {
    // The defaults come from a fresh object rather than from numbers here, so they follow
    // CTextFormatData when it changes.
    const CTextFormatData usual;
    Append("align"), Append(int(f.TextAlign));
    if (f.WordWrap) Append("wrap");
    if (f.EndEllipsis) Append("ellipsis");
    if (f.HtmlTags) Append("tags");
    AddUnless(int(usual.TextOrientation), "orientation", int(f.TextOrientation));
    AddUnless(usual.TextAngle, "angle", f.TextAngle);
    AddUnless(usual.FirstCharIndent, "indent", f.FirstCharIndent);
    AddUnless(usual.CharacterSpacing, "character", f.CharacterSpacing);
    AddUnless(usual.LineSpacing, "line", f.LineSpacing);
    AddUnless(usual.ParagraphSpacing, "paragraph", f.ParagraphSpacing);
    AddUnless(usual.FontWidthRatio, "ratio", f.FontWidthRatio);
  }
  // Alignment and size mode are always written, the background color only for zrbkNormal. The last
  // two are compared with 0, not with a default object as the text format is.
  void Append(const CPictureFormat& f) {
    Append("align"), Append(int(f.Alignment)), Append("size"), Append(int(f.SizeMode));
    if (f.BackStyle == zrbkNormal) Append("on"), Append(Colored{f.BackColor});
    AddUnless(0, "transparent", int(f.TransparentMode));
    AddUnless(0, "turned", int(f.RotateMode));
  }

  DeviceKind kind_;
  // Either empty or ending with a line break; Word relies on that break.
  std::string calls_;
};

}  // namespace testing_support
