// The one drawing interface of the engine. All report content is drawn through it: onto
// bitmaps, into page records, into the cells of an export file, into a PDF document.
//
// Coordinates are layout pixels (96 to the inch) from the top left, angles are degrees
// counter-clockwise from the right, colours 0x00BBGGRR. Rectangles exclude their right and
// bottom edge.
//
// Fonts, pens, colours and clips are strictly nested stacks: whoever selects something restores
// it before returning. The guards of Reuse/Draw/Selections.h do so on every way out.
//
// A device overrides what it needs. The operations that stand here with an empty body do nothing.
//
// A device that stores (page records, cells) keeps a text with its rectangle and format. A device
// that paints hands them to the layout engine, which measures with CMeasureFont and gives each line
// back through DrawLayoutLine. So every device breaks a text at the same characters, and a line has
// the same extent on all of them.
//
// In this folder, CFigureDevice and CPaintDevice are what all painting devices share, and CDCDevice
// paints on a bitmap. TextLayout.h and MarkupLayout.h are the layout engine. The Draw... files and
// MoneyColumn.h draw on any device.
#pragma once

#include <string_view>
#include <vector>

#include "Reuse/Draw/CBorderData.h"
#include "Reuse/Draw/CPictureFormat.h"
#include "Reuse/Draw/CTextFormatData.h"
#include "platform/fonts/font.h"
#include "platform/graphics/geometry.h"

namespace platform {
class Picture;
}

namespace ZRReuse {

using platform::Font;
using platform::Point;
using platform::Rect;
using platform::Size;

class CRichText;
struct CMarkupTextSource;

enum class DeviceKind { Painter = 0, PageRecorder = 2, CellExport = 3, Pdf = 4 };

enum class PieMode { StrokeAndFill, Stroke, Fill };

// A line of text as the layout engine placed it, ready to be drawn. Its characters keep their
// shapes and their own advances; the device spreads them evenly over the measured width, so that
// the line has the same extent at every resolution.
struct CTextLine {
  std::u16string_view Text;
  double X = 0, Y = 0;      // This is the top left of the first character.
  double Width = 0;         // The width reaches to the end of the last character.
  double WidthRatio = 1.0;  // The ratio narrows or widens the shapes of the characters.
  double Angle = 0;         // The line is turned about its top left.
};

class CDrawDevice {
 public:
  CDrawDevice() = default;
  CDrawDevice(const CDrawDevice&) = delete;
  CDrawDevice& operator=(const CDrawDevice&) = delete;
  virtual ~CDrawDevice() = default;

  virtual DeviceKind GetDeviceKind() const = 0;

  // Figures are outlined with the current pen, filled with the current fill colour. Without a
  // visible pen only the filling is painted. In an open path they only add to it.
  virtual void Rectangle(const Rect&) {}
  virtual void FrameRectangle(const Rect&) {}  // The Frame... operations draw only the outline.
  virtual void RoundRect(const Rect&, std::int32_t /*cornerWidth*/, std::int32_t /*cornerHeight*/) {
  }
  virtual void FrameRoundRect(const Rect&, std::int32_t /*cornerWidth*/,
                              std::int32_t /*cornerHeight*/) {}
  virtual void Ellipse(const Rect&) {}
  virtual void FrameEllipse(const Rect&) {}
  virtual void Pie(Point /*center*/, std::int32_t /*radius*/, double /*startAngle*/,
                   double /*endAngle*/, PieMode) {}
  // Lines are drawn with the current pen. An arc starts at its own first point; only AngleArc in an
  // open path goes on from the current one. The current point is then the arc's end, or a pie's
  // centre.
  virtual void AngleArc(Point /*center*/, std::int32_t /*radius*/, double /*startAngle*/,
                        double /*endAngle*/) {}
  virtual void EllipseArc(const Rect&, double /*startAngle*/, double /*endAngle*/, bool /*asPie*/,
                          bool /*filled*/, bool /*clockwise*/) {}
  virtual void CurveTo(Point /*control1*/, Point /*control2*/, Point /*end*/) {}
  virtual void MoveTo(std::int32_t /*x*/, std::int32_t /*y*/) {}
  virtual void LineTo(std::int32_t /*x*/, std::int32_t /*y*/) {}

  // These fill without an outline.
  virtual void FillBackground(const Rect&, OLE_COLOR);  // White paints nothing.
  virtual void FillRect(const Rect&, OLE_COLOR) {}
  virtual void DrawPixel(double /*x*/, double /*y*/, OLE_COLOR) {}

  // A border line has the pen's exact width. It lies inside the rectangle, or below y, or right of
  // x.
  virtual void DrawBorderSides(const Rect&, const CPenData&, ZRBorderStyles) {}
  virtual void DrawBorderHLine(std::int32_t /*y*/, std::int32_t /*x1*/, std::int32_t /*x2*/,
                               const CPenData&) {}
  virtual void DrawBorderVLine(std::int32_t /*x*/, std::int32_t /*y1*/, std::int32_t /*y2*/,
                               const CPenData&) {}

  // These draw one line of text from its top left, in the current font and text colour.
  virtual void DrawLabelText(std::u16string_view, std::int32_t /*x*/, std::int32_t /*y*/) {}
  virtual void DrawRotateText(std::u16string_view, std::int32_t /*x*/, std::int32_t /*y*/,
                              double /*angle*/) {}
  // Draws the text from the first position up to the last one, or to its end when last is -1.
  virtual void DrawRichText(const CRichText&, const Rect&, std::int32_t /*first*/,
                            std::int32_t /*last*/) {}

  // Where there is no picture, only the background is painted.
  virtual void DrawSystemImage(ZRSystemImage, const Rect&, const CPictureFormat&) {}
  virtual void DrawPicture(const platform::Picture*, const Rect&, const CPictureFormat&) {}

  virtual void SelectTextColor(OLE_COLOR) {}  // Black, which is 0, keeps the present colour.
  virtual void RestoreTextColor() {}
  virtual void SelectFillColor(OLE_COLOR) {}
  virtual void RestoreFillColor() {}
  virtual void SelectSmallerFont();  // Selects the current font at 5/6 of its size.
  virtual void RestoreSmallerFont() { PopFont(); }
  virtual void FontPointChangeTo(CY size);  // Selects the current font at another size.
  virtual void FontPointRestore() { PopFont(); }

  // Narrows the present clip to the rectangle. A later change of the view origin doesn't move the
  // clip.
  virtual void PushClipRect(const Rect&) {}
  virtual void PopClipRect() {}
  virtual void ResetClip() {}

  // The view origin is the point that is drawn at the target's top left.
  virtual void MoveViewOrigin(std::int32_t dx, std::int32_t dy);
  virtual void SetViewOrigin(std::int32_t x, std::int32_t y);

  // In a scaled mode, coordinates, widths and fonts count in 1/factor pixel; the fine mode's factor
  // is 6. The modes do not nest: BeginFineMode answers false, and does nothing, within another one.
  virtual bool BeginFineMode();
  virtual void EndFineMode() { EndScaled(); }
  virtual bool IsScaled() const { return ScaleFactor != 0; }
  virtual void BeginScaled(std::int32_t factor) { ScaleFactor = factor; }
  virtual void EndScaled() { ScaleFactor = 0; }
  // Fills at least one pixel of the device each way, so that no bar of a barcode vanishes.
  virtual void FillScaledRect(const Rect&, OLE_COLOR) {}

  // These draw borders and grid lines whose width is whole pixels.
  virtual void DrawRectSides(const Rect&, ZRBorderStyles, const CPenData&);
  virtual void DrawBorder(const Rect&, const CBorderData&);
  virtual void DrawPenHLine(std::int32_t y, std::int32_t x1, std::int32_t x2, const CPenData&);
  virtual void DrawPenVLine(std::int32_t x, std::int32_t y1, std::int32_t y2, const CPenData&);

  // The layout engine hands each line of a text to DrawLayoutLine. Unless a device overrides that,
  // it gets the line's characters one by one.
  virtual void DrawLayoutLine(const CTextLine&);
  virtual void DrawLayoutChar(char32_t character, std::int32_t x, std::int32_t y);

  // These draw a text in a rectangle. DrawTextInRect takes only the alignment, the wrapping and the
  // ellipsis from the format; DrawTextByFormat in DrawText.h picks the right one.
  virtual void DrawTextInRect(std::u16string_view, const Rect&, const CTextFormatData&) {}
  virtual void DrawFormatText(std::u16string_view, const Rect&, const CTextFormatData&,
                              bool /*firstStartsParagraph*/, bool /*lastEndsParagraph*/) {}
  virtual void DrawOrientedText(std::u16string_view, const Rect&, const CTextFormatData&) {}
  virtual void DrawMarkupText(const CMarkupTextSource&, const Rect&, bool /*lastEndsParagraph*/) {}
  virtual void DrawAngleText(std::u16string_view, const Rect&, const CTextFormatData&) {}

  // The caller sets PathOpen before it begins a path and clears it after painting it. Where two
  // figures of a path overlap, filling leaves a hole.
  virtual void BeginPath() {}
  virtual void ClosePath() {}
  virtual void EndPath() {}
  virtual void StrokePath() {}
  virtual void FillPath() {}
  virtual void StrokeAndFillPath() {}
  bool PathOpen = false;

  // Pushing the font that is current already doesn't select it again.
  void PushFont(const Font* font);
  void PopFont();
  void PushPen(const CPenData& pen);
  void PopPen();
  const Font* CurrentFont() const;  // It is the default font when none was pushed.
  const CPenData& CurrentPen() const { return pens_.back(); }

 protected:
  // The pushes and pops above call these. When Deselect... is called, the previous font or pen is
  // current again.
  virtual void SelectFont(const Font*) {}
  virtual void DeselectFont() {}
  virtual void SelectPen(const CPenData&) {}
  virtual void DeselectPen() {}

  Point ViewOffset;              // The offset is added to every coordinate.
  std::int32_t ScaleFactor = 0;  // The factor is 0 outside the scaled modes.

 private:
  struct FontEntry {
    std::int32_t count;
    const Font* font;
  };
  std::vector<FontEntry> fonts_;
  std::vector<CPenData> pens_{CPenData{}};
};

}  // namespace ZRReuse
