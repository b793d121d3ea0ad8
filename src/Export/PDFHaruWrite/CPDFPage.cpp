#include "Export/PDFHaruWrite/CPDFPage.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Export/pdf-fonts/CPDFFont.h"

namespace ZRExport {
namespace {

using platform::Radians;

template <class T>
void AppendResources(std::string& text, const char* kind, const std::vector<const T*>& list) {
  if (list.empty()) return;
  text.append("/").append(kind).append(" <<");
  for (const T* item : list) text += '/' + item->Name + ' ' + Reference(item->Object) + ' ';
  text += ">> ";
}

}  // namespace

// --- the page ------------------------------------------------------------------------------

void CPDFPage::BeginSheet() {
  content_.clear();
  fonts_.clear();
  images_.clear();
  multiplies_ = false;
  state_ = {};
  outside_.reset();
  clip_.reset();
  EndPath();
}

void CPDFPage::Begin(std::int32_t height) {
  BeginSheet();
  Put("cm", kPointsPerPixel, 0.0, 0.0, -kPointsPerPixel, 0.0, height * kPointsPerPixel);
}

void CPDFPage::End() {
  Leave();
  if (outside_) Put("Q");
}

void CPDFPage::BeginPlacedPage(const platform::Transform& transform, platform::Size size) {
  // Numbers are written in thousandths, which is too coarse for a scale. Two steps double the
  // digits.
  constexpr double kStep = 1000;
  Put("q");
  Put("cm", 1 / kStep, 0, 0, 1 / kStep, transform.x0, transform.y0);
  Put("cm", transform.xx * kStep, transform.yx * kStep, transform.xy * kStep, transform.yy * kStep,
      0, 0);
  Put("re W n", 0, 0, size.width, size.height);
  SetView({}, 0);
  SetClip(nullptr);
}

void CPDFPage::EndPlacedPage() {
  End();
  Put("Q");
  state_ = {};
  outside_.reset();
  clip_.reset();
  EndPath();
}

std::string CPDFPage::Resources() const {
  std::string text;
  AppendResources(text, "Font", fonts_);
  AppendResources(text, "XObject", images_);
  if (multiplies_) text += "/ExtGState <</Multiply <</BM /Multiply>> >>";
  return text;
}

void CPDFPage::Enter(Section section) {
  if (section == section_) return;
  Leave();
  section_ = section;
  if (section != Section::Text) return;
  Put("BT");
  shape_.reset();
}

void CPDFPage::Leave() {
  switch (section_) {
    case Section::None: return;
    case Section::Text: Put("ET"); break;
    case Section::Fill:
      PutLastArea();
      Put("f");
      break;
    case Section::Stroke: Put("S"); break;
  }
  section_ = Section::None;
}

// --- view and clip -------------------------------------------------------------------------

void CPDFPage::SetView(platform::Point offset, std::int32_t scaleFactor) {
  offset_ = offset;
  scale_ = scaleFactor ? 1.0 / scaleFactor : 1.0;
}

void CPDFPage::SetClip(const Rect* clip) {
  wantedClip_ = clip ? std::optional(*clip) : std::nullopt;
}

void CPDFPage::ApplyClip() {
  if (clip_ == wantedClip_) return;
  Leave();
  if (outside_) {
    Put("Q");
    state_ = *outside_;
    outside_.reset();
  }
  clip_ = wantedClip_;
  if (!clip_) return;
  outside_ = state_;
  Put("q");
  Put("re W n", clip_->left, clip_->top, clip_->Width(), clip_->Height());
}

// --- graphics state ------------------------------------------------------------------------

void CPDFPage::PutColor(platform::Color color, bool ofLines) {
  if (section_ != Section::Text) Leave();
  const double red = (color & 0xFF) / 255.0, green = (color >> 8 & 0xFF) / 255.0,
               blue = (color >> 16) / 255.0;
  if (red == green && green == blue) {
    ofLines ? Put("G", red) : Put("g", red);
  } else {
    ofLines ? Put("RG", red, green, blue) : Put("rg", red, green, blue);
  }
}

void CPDFPage::UseFill(platform::Color color) {
  color &= 0xFFFFFF;
  if (std::exchange(state_.fill, color) != color) PutColor(color, false);
}

void CPDFPage::UsePen(const platform::Pen& pen) {
  const platform::Color color = pen.color & 0xFFFFFF;
  if (std::exchange(state_.stroke, color) != color) PutColor(color, true);

  const bool isNewWidth = state_.lineWidth != pen.width;
  const bool isNewPattern = state_.dashes.data() != pen.dashes.data();
  if (!isNewWidth && !isNewPattern) return;
  if (section_ != Section::Text) Leave();
  if (isNewWidth) Put("w", pen.width);
  if (isNewPattern || !pen.dashes.empty()) {
    content_ += '[';
    for (const double length : pen.dashes) AppendNumber(content_, length * pen.width);
    content_ += "] 0 d\n";
  }
  state_.lineWidth = pen.width;
  state_.dashes = pen.dashes;
}

// --- fillings and lines --------------------------------------------------------------------

void CPDFPage::FillRect(const Rect& rect, platform::Color color) {
  if (rect.IsEmpty()) return;
  ApplyClip();
  UseFill(color);
  const Area area{X(rect.left), Y(rect.top), X(rect.right), Y(rect.bottom)};
  if (section_ == Section::Fill) {
    // Readers that smooth each rectangle by itself show a light line where two of them touch.
    if (lastArea_.Join(area)) return;
    PutLastArea();
  }
  Enter(Section::Fill);
  lastArea_ = area;
}

bool CPDFPage::Area::Join(const Area& other) {
  const bool isBeside =
      top == other.top && bottom == other.bottom && other.left <= right && left <= other.right;
  const bool isStacked =
      left == other.left && right == other.right && other.top <= bottom && top <= other.bottom;
  if (!isBeside && !isStacked) return false;
  *this = {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
           std::max(bottom, other.bottom)};
  return true;
}

void CPDFPage::PutLastArea() {
  const auto& [left, top, right, bottom] = lastArea_;
  Put("re", left, top, right - left, bottom - top);
}

void CPDFPage::FillBetween(platform::RealPoint from, platform::RealPoint to,
                           platform::Color color) {
  ApplyClip();
  UseFill(color);
  Enter(Section::Fill);
  Put("re", std::min(from.x, to.x), std::min(from.y, to.y), std::abs(to.x - from.x),
      std::abs(to.y - from.y));
}

void CPDFPage::FillSide(const Rect& rect, platform::Side side, double thickness,
                        platform::Color color) {
  ApplyClip();
  UsePen({thickness * scale_, color});
  const double half = thickness / 2;
  switch (side) {
    case platform::Side::Left:
      return AddLine(rect.left + half, rect.top, rect.left + half, rect.bottom);
    case platform::Side::Top:
      return AddLine(rect.left, rect.top + half, rect.right, rect.top + half);
    case platform::Side::Right:
      return AddLine(rect.right - half, rect.top, rect.right - half, rect.bottom);
    case platform::Side::Bottom:
      return AddLine(rect.left, rect.bottom - half, rect.right, rect.bottom - half);
  }
}

void CPDFPage::AddLine(double x1, double y1, double x2, double y2) {
  Enter(Section::Stroke);
  Put("m", X(x1), Y(y1));
  Put("l", X(x2), Y(y2));
}

void CPDFPage::DrawLine(double x1, double y1, double x2, double y2) {
  if (!(pen_.width > 0)) return;
  ApplyClip();
  UsePen({pen_.width * scale_, pen_.color, pen_.dashes});
  // Along the line its ends lie on pixel edges.
  const double shift = pen_.Shift();
  const double dx = y1 == y2 && x1 != x2 ? 0 : shift, dy = x1 == x2 && y1 != y2 ? 0 : shift;
  AddLine(x1 + dx, y1 + dy, x2 + dx, y2 + dy);
}

// --- paths ---------------------------------------------------------------------------------

void CPDFPage::MoveTo(double x, double y) {
  const double shift = pen_.Shift();
  AppendOperator(path_, "m", X(x + shift), Y(y + shift));
  hasPoint_ = true;
}

void CPDFPage::LineTo(double x, double y) {
  if (!hasPoint_) return MoveTo(x, y);
  const double shift = pen_.Shift();
  AppendOperator(path_, "l", X(x + shift), Y(y + shift));
}

void CPDFPage::CurveTo(double x1, double y1, double x2, double y2, double x3, double y3) {
  if (!hasPoint_) MoveTo(x1, y1);
  const double shift = pen_.Shift();
  AppendOperator(path_, "c", X(x1 + shift), Y(y1 + shift), X(x2 + shift), Y(y2 + shift),
                 X(x3 + shift), Y(y3 + shift));
}

void CPDFPage::Arc(double centerX, double centerY, double radiusX, double radiusY, double start,
                   double sweep) {
  if (!(radiusX > 0) || !(radiusY > 0) || std::isnan(sweep)) return;
  sweep = std::clamp(sweep, -360.0, 360.0);
  const int pieces = static_cast<int>(std::ceil(std::abs(sweep) / 90));
  const double step = pieces ? Radians(sweep / pieces) : 0, reach = std::tan(step / 4) * 4 / 3;

  double angle = Radians(start), cosine = std::cos(angle), sine = std::sin(angle);
  LineTo(centerX + radiusX * cosine, centerY - radiusY * sine);
  for (int i = 0; i < pieces; ++i) {
    const double fromX = cosine, fromY = sine;
    angle += step;
    cosine = std::cos(angle);
    sine = std::sin(angle);
    CurveTo(
        centerX + radiusX * (fromX - reach * fromY), centerY - radiusY * (fromY + reach * fromX),
        centerX + radiusX * (cosine + reach * sine), centerY - radiusY * (sine - reach * cosine),
        centerX + radiusX * cosine, centerY - radiusY * sine);
  }
}

void CPDFPage::ClosePath() {
  if (hasPoint_) AppendOperator(path_, "h");
}

void CPDFPage::FillPath(platform::Color color) {
  if (path_.empty()) return;
  ApplyClip();
  UseFill(color);
  Leave();
  content_ += path_;
  Put("f*");
}

void CPDFPage::StrokePath() {
  if (path_.empty() || !(pen_.width > 0)) return;
  ApplyClip();
  UsePen({pen_.width * scale_, pen_.color, pen_.dashes});
  Leave();
  content_ += path_;
  Put("S");
}

void CPDFPage::EndPath() {
  path_.clear();
  hasPoint_ = false;
}

// --- pictures ------------------------------------------------------------------------------

void CPDFPage::DrawImage(const CPDFImage& image, const Rect& rect, platform::Blend blend) {
  ApplyClip();
  Leave();
  AddOnce(images_, image);
  Put("q");
  if (blend == platform::Blend::Multiply) {
    multiplies_ = true;
    content_ += "/Multiply gs\n";
  }
  Put("cm", rect.Width() * scale_, 0.0, 0.0, -rect.Height() * scale_, X(rect.left), Y(rect.bottom));
  content_ += '/' + image.Name + " Do\n";
  Put("Q");
}

}  // namespace ZRExport
