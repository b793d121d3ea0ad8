// Draws on a page of a PDF document: operators in a buffer, which serves the next page again.
//
// What is selected costs nothing until something is drawn with it. Lines or fillings of one
// colour that follow each other become one path, texts that follow each other one text object.
#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Export/PDFHaruWrite/CPDFDocument.h"
#include "Export/PDFHaruWrite/PdfNumbers.h"
#include "Export/pdf-fonts/CPDFTypeface.h"
#include "Reuse/Draw/CDrawDevice.h"
#include "platform/graphics/device_context.h"

namespace ZRExport {

using platform::Rect;

inline constexpr double kPointsPerPixel = 72.0 / platform::kLayoutDpi;

// A picture as pages name it.
struct CPDFImage {
  std::string Name;
  PdfObject Object = nullptr;
};

class CPDFPage final : public platform::Canvas {
 public:
  void Begin(std::int32_t height);  // in layout pixels
  void End();

  // On a sheet everything is drawn within placed pages. The transform leads from a page's pixels to
  // the sheet's points, which count from its bottom left. Nothing is drawn beside the page.
  void BeginSheet();
  void BeginPlacedPage(const platform::Transform& transform, platform::Size size);
  void EndPlacedPage();

  // Of the page that has ended.
  const std::string& Content() const { return content_; }
  std::string Resources() const;

  // Coordinates count in 1/scaleFactor pixel from there.
  void SetView(platform::Point offset, std::int32_t scaleFactor);
  void SetClip(const Rect* clip);  // in pixels of the page, whatever the view; null: none

  void FillRect(const Rect& rect, platform::Color color) override;
  // The corners are in pixels of the page, whatever the view.
  void FillBetween(platform::RealPoint from, platform::RealPoint to, platform::Color color);
  void FillSide(const Rect& rect, platform::Side side, double thickness,
                platform::Color color) override;
  void SetPen(const platform::Pen& pen) override { pen_ = pen; }
  void BeginFigure() override { hasPoint_ = false; }
  void MoveTo(double x, double y) override;
  void LineTo(double x, double y) override;
  void CurveTo(double x1, double y1, double x2, double y2, double x3, double y3) override;
  void Arc(double centerX, double centerY, double radiusX, double radiusY, double start,
           double sweep) override;
  void ClosePath() override;
  void FillPath(platform::Color color) override;
  void StrokePath() override;
  void EndPath() override;
  void DrawLine(double x1, double y1, double x2, double y2) override;

  void DrawText(const ZRReuse::CTextLine& line, const platform::Font& font,
                const CPDFTypeface& typeface, platform::Color color);
  void DrawImage(const CPDFImage& image, const Rect& rect, platform::Blend blend);

 private:
  // What the last operators belong to.
  enum class Section { None, Text, Fill, Stroke };

  struct GraphicsState {
    platform::Color fill = 0, stroke = 0;
    double lineWidth = 1;
    std::span<const double> dashes;
    const CPDFFont* font = nullptr;
    PdfNumber fontSize{}, characterSpacing{};
    double widthRatio = 1;
    bool emboldened = false;
  };

  // A filled rectangle, in pixels of the page.
  struct Area {
    double left, top, right, bottom;
    // Takes the other one in when the two make a rectangle.
    bool Join(const Area& other);
  };

  // How the text's axes lie.
  struct TextShape {
    double angle = 0;
    bool slanted = false;
    bool operator==(const TextShape&) const = default;
  };

  double X(double x) const { return x * scale_ + offset_.x; }
  double Y(double y) const { return y * scale_ + offset_.y; }

  template <std::size_t size, class... Numbers>
  void Put(const char (&name)[size], Numbers... numbers) {
    AppendOperator(content_, name, numbers...);
  }
  void Enter(Section section);
  void Leave();
  void ApplyClip();
  void UseFill(platform::Color color);
  void UsePen(const platform::Pen& pen);  // lengths in pixels of the page
  void UseFont(const CPDFFont& font, double em, double widthRatio, double gap);
  void UseBoldness(bool emboldened, double em, platform::Color color);
  void PutColor(platform::Color color, bool ofLines);

  void PutLastArea();
  void AddLine(double x1, double y1, double x2, double y2);
  void StartText(double x, double y, const TextShape& shape);
  void PutRun(std::u16string_view text, const CPDFTypeface& typeface, double markShift);

  template <class T>
  static void AddOnce(std::vector<const T*>& list, const T& item) {
    if (std::ranges::find(list, &item) == list.end()) list.push_back(&item);
  }

  std::string content_;
  std::vector<const CPDFFont*> fonts_;  // used on this page, as the images
  std::vector<const CPDFImage*> images_;
  bool multiplies_ = false;

  Section section_ = Section::None;
  Area lastArea_{};  // A section of fillings has not written it yet, for it may still grow.
  GraphicsState state_;
  std::optional<GraphicsState> outside_;  // of the clip in force
  std::optional<Rect> clip_, wantedClip_;

  platform::Point offset_;
  double scale_ = 1;
  platform::Pen pen_;
  std::string path_;
  bool hasPoint_ = false;

  std::optional<TextShape> shape_;  // none before the first text of a text object
  PdfNumber textX_{}, textY_{};     // where the last text began
};

}  // namespace ZRExport
