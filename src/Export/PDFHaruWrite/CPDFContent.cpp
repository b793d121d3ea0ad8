/*
 * Builds the operators of one page in bytes_ and remembers in state_ what they have set, so that
 * unchanged settings are not written again. A drawing call first applies the clip, then sets
 * colour and pen, and only then opens or continues a group of texts, fillings or lines. That order
 * matters: a change of clip brings back older settings, and PDF allows no change of settings
 * between a path and its painting. Consecutive items of one group share a single painting operator
 * or text object.
 */
#include "Export/PDFHaruWrite/CPDFContent.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Export/pdf-fonts/CPDFFont.h"
#include "platform/fonts/typeface.h"

namespace ZRExport {
namespace {

using Area = CPDFContent::Area;

template <class T>
void AddOnce(std::vector<const T*>& list, const T& item) {
  // Items are compared by address and kept as pointers, so a font or picture must stay in place
  // until Resources has been called.
  if (std::ranges::find(list, &item) == list.end()) list.push_back(&item);
}

template <class T>
void AppendResources(std::string& text, const char* kind, const std::vector<const T*>& list) {
  if (list.empty()) return;
  text.append("/").append(kind).append(" <<");
  // The names must be those that UseFont and DrawImage write into the content, since a reader
  // looks them up here.
  for (const T* item : list) text += '/' + item->Name + ' ' + Reference(item->Object) + ' ';
  text += ">> ";
}

// Lets the area take the other one in, if the two make a rectangle.
bool Join(Area& area, const Area& other) {
  const auto& [left, top, right, bottom] = area;
  // Touching or overlapping areas join only if their other two sides are exactly equal. Areas from
  // 0 to 10 and from 10 to 20 with the same top and bottom become one from 0 to 20; with a gap
  // between them they stay apart.
  const bool isBeside =
      top == other.top && bottom == other.bottom && other.left <= right && left <= other.right;
  const bool isStacked =
      left == other.left && right == other.right && other.top <= bottom && top <= other.bottom;
  if (!isBeside && !isStacked) return false;
  area = {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
          std::max(bottom, other.bottom)};
  return true;
}

// Answers where a turn takes a corner of the square from 0 to 1, whose second side leads upwards.
platform::RealPoint TurnedCorner(platform::RealPoint corner, platform::Turn turn) {
  const auto [x, y] = corner;
  // Left takes the corner (0, 0) to (1, 0), and (1, 0) to (1, 1), which is a quarter turn against
  // the clock.
  switch (turn) {
    case platform::Turn::Left: return {1 - y, x};
    case platform::Turn::Right: return {y, 1 - x};
    case platform::Turn::Flip: return {x, 1 - y};
    case platform::Turn::Mirror: return {1 - x, y};
  }
  return corner;
}

}  // namespace

TextAxes::TextAxes(double degrees) {
  if (degrees == 0) return;
  cosine = std::cos(platform::Radians(degrees));
  sine = std::sin(platform::Radians(degrees));
}

// --- the page ------------------------------------------------------------------------------

void CPDFContent::Clear() {
  bytes_.clear();
  usedFonts_.clear();
  usedImages_.clear();
  multiplies_ = false;
  // A new page starts with PDF's initial settings. Remembering those of the last page would leave
  // out operators that this page needs.
  state_ = {};
}

// The group ends first, because the clip's Q may stand neither inside a text object nor between a
// path and its painting. Clear leaves group_ and clip_ alone, so a page must be finished before
// the next is begun.
void CPDFContent::Finish() {
  EndGroup();
  EndClip();
}

std::string CPDFContent::Resources() const {
  std::string text;
  AppendResources(text, "Font", usedFonts_);
  AppendResources(text, "XObject", usedImages_);
  if (multiplies_) text += "/ExtGState <</Multiply <</BM /Multiply>> >>";
  return text;
}

// Only texts have an opening operator; fillings and lines start with their first path.
void CPDFContent::BeginGroup(Group group) {
  if (group == group_) return;
  EndGroup();
  group_ = group;
  if (group != Group::Text) return;
  Put("BT");
  // BT resets the text matrix. Forgetting the shape makes the next MoveText write a full matrix
  // instead of a move from the old position.
  textShape_.reset();
}

void CPDFContent::EndGroup() {
  switch (group_) {
    case Group::None: return;
    case Group::Text: Put("ET"); break;
    case Group::Fill:
      // FillArea holds back the latest rectangle, which has to be written before the painting
      // operator.
      PutLastArea();
      Put("f");
      break;
    case Group::Stroke: Put("S"); break;
  }
  group_ = Group::None;
}

// --- graphics state ------------------------------------------------------------------------

void CPDFContent::SetClip(const platform::Rect* clip) {
  // The clip is only noted here. ApplyClip writes it when something is drawn, so a clip that is
  // replaced before that costs nothing.
  wantedClip_ = clip ? std::optional(*clip) : std::nullopt;
}

void CPDFContent::ApplyClip() {
  if (clip_ == wantedClip_) return;
  EndGroup();
  // PDF can only narrow a clip, so the old one is undone with Q before another is set.
  EndClip();
  clip_ = wantedClip_;
  if (!clip_) return;
  // Q will also undo colours, pens and fonts set inside the clip. This copy lets EndClip bring
  // state_ back in step with them.
  stateOutsideClip_ = state_;
  Put("q");
  Put("re W n", clip_->left, clip_->top, clip_->Width(), clip_->Height());
}

void CPDFContent::EndClip() {
  if (!clip_) return;
  Put("Q");
  state_ = stateOutsideClip_;
  clip_.reset();
}

void CPDFContent::PutColor(platform::Color color, bool ofLines) {
  // Pending fillings or lines must be painted in the old colour first. Inside a text object a
  // colour may change freely.
  if (group_ != Group::Text) EndGroup();
  // Red is in the lowest byte. Blue needs no mask, because the callers have cut the colour to 24
  // bits.
  const double red = (color & 0xFF) / 255.0, green = (color >> 8 & 0xFF) / 255.0,
               blue = (color >> 16) / 255.0;
  if (red == green && green == blue) {
    ofLines ? Put("G", red) : Put("g", red);
  } else {
    ofLines ? Put("RG", red, green, blue) : Put("rg", red, green, blue);
  }
}

void CPDFContent::UseFill(platform::Color color) {
  color &= 0xFFFFFF;
  if (std::exchange(state_.fill, color) != color) PutColor(color, false);
}

void CPDFContent::UsePen(const platform::Pen& pen) {
  const platform::Color color = pen.color & 0xFFFFFF;
  if (std::exchange(state_.stroke, color) != color) PutColor(color, true);

  const bool isNewWidth = state_.lineWidth != pen.width;
  // Patterns are compared by address, not by their lengths.
  const bool isNewPattern = state_.dashes.data() != pen.dashes.data();
  if (!isNewWidth && !isNewPattern) return;
  if (group_ != Group::Text) EndGroup();
  if (isNewWidth) Put("w", pen.width);
  // Dash lengths are multiples of the line width, so a new width needs them written again: a
  // pattern of 3 and 1 gives 6 and 2 at width 2. An empty pattern writes empty brackets, which
  // makes the line solid.
  if (isNewPattern || !pen.dashes.empty()) {
    bytes_ += '[';
    for (const double length : pen.dashes) AppendNumber(bytes_, length * pen.width);
    bytes_ += "] 0 d\n";
  }
  state_.lineWidth = pen.width;
  state_.dashes = pen.dashes;
}

// --- fillings, lines and pictures ----------------------------------------------------------

void CPDFContent::FillArea(const Area& area, platform::Color color) {
  ApplyClip();
  UseFill(color);
  // A new clip or colour would have ended the group above, so an open one has the same clip and
  // colour, and the areas may be joined.
  if (group_ == Group::Fill) {
    // Readers that smooth each rectangle by itself show a light line where two of them touch.
    if (Join(lastArea_, area)) return;
    PutLastArea();
  }
  BeginGroup(Group::Fill);
  lastArea_ = area;
}

void CPDFContent::PutLastArea() {
  const auto& [left, top, right, bottom] = lastArea_;
  Put("re", left, top, right - left, bottom - top);
}

void CPDFContent::StrokeLine(platform::RealPoint from, platform::RealPoint to,
                             const platform::Pen& pen) {
  ApplyClip();
  UsePen(pen);
  // Lines drawn with the same pen and clip gather here, and one S paints them all when the group
  // ends.
  BeginGroup(Group::Stroke);
  Put("m", from.x, from.y);
  Put("l", to.x, to.y);
}

void CPDFContent::FillPath(std::string_view path, platform::Color color) {
  ApplyClip();
  UseFill(color);
  // The path brings its own painting operator, so earlier fillings or lines must be painted before
  // its bytes are added.
  EndGroup();
  bytes_ += path;
  // This is the even-odd rule, by which an outline inside another one leaves a hole.
  Put("f*");
}

void CPDFContent::StrokePath(std::string_view path, const platform::Pen& pen) {
  ApplyClip();
  UsePen(pen);
  EndGroup();
  bytes_ += path;
  Put("S");
}

void CPDFContent::DrawImage(const CPDFImage& image, const Area& area, platform::Blend blend) {
  ApplyClip();
  EndGroup();
  AddOnce(usedImages_, image);
  // The matrix and the blend mode end with the Q below, so state_ needs no change.
  Put("q");
  if (blend == platform::Blend::Multiply) {
    multiplies_ = true;
    bytes_ += "/Multiply gs\n";
  }
  // PDF draws a picture into the square from 0 to 1. The matrix tells where its corners go.
  const auto place = [&](platform::RealPoint corner) {
    // The turns apply one after the other, each to the corner that the last one gave, so their
    // order counts.
    for (const platform::Turn turn : image.Turns) corner = TurnedCorner(corner, turn);
    return platform::RealPoint{area.left + corner.x * (area.right - area.left),
                               area.bottom + corner.y * (area.top - area.bottom)};
  };
  // Three corners settle the matrix. Without turns, an area with left 10, top 20, right 110 and
  // bottom 70 gives 100 0 0 -50 10 70, which sets the picture's lower edge on the area's bottom.
  const auto origin = place({0, 0}), right = place({1, 0}), top = place({0, 1});
  Put("cm", right.x - origin.x, right.y - origin.y, top.x - origin.x, top.y - origin.y, origin.x,
      origin.y);
  bytes_ += '/' + image.Name + " Do\n";
  Put("Q");
}

// --- texts ---------------------------------------------------------------------------------

void CPDFContent::BeginText(platform::Color color) {
  ApplyClip();
  UseFill(color);
  BeginGroup(Group::Text);
}

void CPDFContent::UseOutline(const platform::Pen* pen) {
  constexpr int kFill = 0, kFillAndStroke = 2;
  const bool strokes = pen != nullptr;
  if (strokes) UsePen(*pen);
  // The mode outlasts the text object, so a later text without an outline has to set it back.
  if (std::exchange(state_.strokesLetters, strokes) != strokes) {
    Put("Tr", strokes ? kFillAndStroke : kFill);
  }
}

void CPDFContent::UseFont(const CPDFFont& font, double size, double widthRatio, double gap) {
  const PdfNumber fontSize = ToPdfNumber(size);
  if (state_.font != &font || state_.fontSize != fontSize) {
    AddOnce(usedFonts_, font);
    bytes_.append("/").append(font.Name).append(" ");
    Put("Tf", fontSize);
    state_.font = &font;
    state_.fontSize = fontSize;
  }
  // Tz takes a percentage, so a ratio of 0.8 is written as 80.
  if (std::exchange(state_.widthRatio, widthRatio) != widthRatio) Put("Tz", widthRatio * 100);
  // Tz stretches the character spacing too, so the gap is divided by the ratio first: a gap of 3
  // at a ratio of 1.5 is written as 2. The ratio must not be 0.
  const PdfNumber spacing = ToPdfNumber(gap / widthRatio);
  if (std::exchange(state_.characterSpacing, spacing) != spacing) Put("Tc", spacing);
}

void CPDFContent::MoveText(double x, double y, const TextShape& shape) {
  const PdfNumber newX = ToPdfNumber(x), newY = ToPdfNumber(y);
  // Td moves along the axes of the current matrix, so it is used only between two texts of the
  // plain shape. From (10, 100) to (10, 115) it writes 0 and -15. The first text after BT takes
  // the other branch, since no shape is known yet.
  if (textShape_ == shape && shape == TextShape{}) {
    Put("Td", newX - textX_, textY_ - newY);
  } else {
    // The page's y counts downwards, and that of letters upwards.
    const TextAxes axes(shape.angle);
    const double slant = shape.slanted ? platform::kSimulatedSlant : 0;
    Put("Tm", axes.cosine, -axes.sine, axes.Right(slant, -1), axes.Down(slant, -1), newX, newY);
    textShape_ = shape;
  }
  // The converted values are kept, so the next Td starts from the position that was written and
  // not from the one asked for.
  textX_ = newX;
  textY_ = newY;
}

}  // namespace ZRExport
