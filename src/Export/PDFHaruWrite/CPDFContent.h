// The operators of one page of a PDF document, in a buffer that serves the next page again.
//
// The content knows which colours, pen, font and clip a reader has in force at its end, and writes
// only what changes them. Lines or fillings of one colour that follow each other become one path,
// and texts that follow each other one text object. All lengths are pixels of the page.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Export/PDFHaruWrite/CPDFImages.h"
#include "Export/PDFHaruWrite/PdfNumbers.h"
#include "platform/graphics/device_context.h"

namespace ZRExport {

class CPDFFont;

class CPDFContent {
 public:
  struct Area {
    double left, top, right, bottom;
  };

  // The letters of a text are turned by the angle, in degrees, and may be slanted.
  struct TextShape {
    double angle = 0;
    bool slanted = false;
    bool operator==(const TextShape&) const = default;
  };

  // Empties the content for the next page.
  void Clear();
  // Closes the open path or text object and the clip. The bytes are complete only after this.
  void Finish();
  // Tells the content that its caller has restored the state in which a page begins.
  void ForgetState() { state_ = {}; }

  const std::string& Bytes() const { return bytes_; }
  // Answers the entries that name the fonts and pictures of the page.
  std::string Resources() const;

  // These two write as they are told, and leave the known state as it is.
  template <std::size_t size, class... Numbers>
  void Put(const char (&name)[size], Numbers... numbers) {
    AppendOperator(bytes_, name, numbers...);
  }
  void Append(std::string_view operators) { bytes_ += operators; }

  // The clip is written when something is next drawn. Null removes it.
  void SetClip(const platform::Rect* clip);

  void FillArea(const Area& area, platform::Color color);
  void StrokeLine(platform::RealPoint from, platform::RealPoint to, const platform::Pen& pen);
  void FillPath(std::string_view path, platform::Color color);
  void StrokePath(std::string_view path, const platform::Pen& pen);
  void DrawImage(const CPDFImage& image, const Area& area, platform::Blend blend);

  // A text begins with BeginText. The three functions after it then prepare each run of its
  // characters, which the caller appends.
  void BeginText(platform::Color color);
  // The outlines of the letters are stroked with the pen, which makes them bolder. Null ends that.
  void UseOutline(const platform::Pen* pen);
  // The gap follows each character. The ratio widens the characters, but not the gap.
  void UseFont(const CPDFFont& font, double size, double widthRatio, double gap);
  // The next run begins at this point of its baseline. Without a call it follows the last one.
  void MoveText(double x, double y, const TextShape& shape);

 private:
  // Operators of one kind are gathered in a group, which one operator ends.
  enum class Group { None, Text, Fill, Stroke };

  struct GraphicsState {
    platform::Color fill = 0, stroke = 0;
    double lineWidth = 1;
    std::span<const double> dashes;
    const CPDFFont* font = nullptr;
    PdfNumber fontSize{}, characterSpacing{};
    double widthRatio = 1;
    bool strokesLetters = false;
  };

  void BeginGroup(Group group);
  void EndGroup();
  void ApplyClip();
  void EndClip();
  void UseFill(platform::Color color);
  void UsePen(const platform::Pen& pen);
  void PutColor(platform::Color color, bool ofLines);
  void PutLastArea();

  std::string bytes_;
  std::vector<const CPDFFont*> usedFonts_;
  std::vector<const CPDFImage*> usedImages_;
  bool multiplies_ = false;

  Group group_ = Group::None;
  Area lastArea_{};  // A group of fillings has not written this one yet, for it may still grow.
  GraphicsState state_;
  GraphicsState stateOutsideClip_;  // A reader returns to it when the clip ends.
  std::optional<platform::Rect> clip_, wantedClip_;

  std::optional<TextShape> textShape_;  // A new text object has none yet.
  PdfNumber textX_{}, textY_{};         // MoveText last went to this point.
};

// Turns lengths along a turned line of text and across it into lengths on the page.
struct TextAxes {
  explicit TextAxes(double degrees);
  double Right(double along, double down) const { return cosine * along + sine * down; }
  double Down(double along, double down) const { return cosine * down - sine * along; }

  double cosine = 1, sine = 0;
};

}  // namespace ZRExport
