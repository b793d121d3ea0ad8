// Texts on a page. As long as nothing else changes, a line takes one operator to place it and
// one to show it.
#include <cmath>
#include <cstring>
#include <utility>

#include "Export/PDFHaruWrite/CPDFPage.h"
#include "Export/pdf-fonts/CPDFFont.h"
#include "platform/text/characters.h"

namespace ZRExport {
namespace {

// Characters that follow each other in one font and style.
struct Run {
  Run(std::u16string_view text, std::size_t start, const CPDFTypeface& typeface)
      : start(start), end(start) {
    while (end < text.size()) {
      std::size_t next = end;
      const CPDFCharacter& character = typeface.Of(platform::NextCharacter(text, next));
      if (character.Length) {
        if (!first) first = &character;
        if (!character.LooksLike(*first)) return;
        hasMarks |= character.Width == 0;
      }
      width += character.Width;
      advancing += character.Width > 0;
      end = next;
    }
  }

  std::size_t start, end;
  const CPDFCharacter* first = nullptr;  // null: it shows nothing
  std::int64_t width = 0;                // in thousandths of an em
  int advancing = 0;                     // characters with a width
  bool hasMarks = false;                 // as accents that stand over another character
};

// Where the points of a turned line lie, seen from its top left.
struct TextAxes {
  explicit TextAxes(double angle) {
    if (angle == 0) return;
    const double radians = platform::Radians(angle);
    cosine = std::cos(radians);
    sine = std::sin(radians);
  }
  double Right(double along, double down) const { return cosine * along + sine * down; }
  double Down(double along, double down) const { return cosine * down - sine * along; }

  double cosine = 1, sine = 0;
};

}  // namespace

void CPDFPage::DrawText(const ZRReuse::CTextLine& line, const platform::Font& font,
                        const CPDFTypeface& typeface, platform::Color color) {
  const std::u16string_view text = line.Text;
  Run run(text, 0, typeface);
  if (!run.first) return;
  std::int64_t width = run.width;
  int advancing = run.advancing;
  for (std::size_t end = run.end; end < text.size();) {
    const Run further(text, end, typeface);
    width += further.width;
    advancing += further.advancing;
    end = further.end;
  }
  // The size is the one asked for, which layout has rounded to pixels. What the characters' own
  // widths leave free of the line, or lack, is shared out between them.
  const double em = std::max(font.Description().Points() / kPointsPerPixel, 1.0);
  const double thousandth = em * line.WidthRatio / 1000;
  const double free = line.Width - static_cast<double>(width) * thousandth;
  const double gap = advancing > 1 ? free / (advancing - 1) : 0;

  ApplyClip();
  UseFill(color);
  Enter(Section::Text);
  const TextAxes axes(line.Angle);
  for (double along = 0;; run = Run(text, run.end, typeface)) {
    UseBoldness(run.first->Embolden, em, color);
    UseFont(*run.first->Font, em, line.WidthRatio * run.first->Stretch, gap);
    const TextShape shape{line.Angle, run.first->Slant};
    if (run.start == 0 || shape_ != shape) {
      StartText(X(line.X + axes.Right(along, font.Ascent())),
                Y(line.Y + axes.Down(along, font.Ascent())), shape);
    }
    PutRun(text.substr(run.start, run.end - run.start), typeface,
           run.hasMarks ? gap / (thousandth * run.first->Stretch) : 0);
    if (run.end == text.size()) break;
    along += static_cast<double>(run.width) * thousandth + gap * run.advancing;
  }

  const auto addRule = [&](double down) {
    UsePen({scale_, color});
    AddLine(line.X + axes.Right(0, down), line.Y + axes.Down(0, down),
            line.X + axes.Right(line.Width, down), line.Y + axes.Down(line.Width, down));
  };
  if (font.Description().underline) addRule(font.Height() - 0.5);
  if (font.Description().strikethrough) addRule(font.Height() / 2 + 0.5);
}

void CPDFPage::UseBoldness(bool emboldened, double em, platform::Color color) {
  if (emboldened) UsePen({em * scale_ * platform::kSimulatedBoldness, color});
  if (std::exchange(state_.emboldened, emboldened) != emboldened) Put("Tr", emboldened ? 2 : 0);
}

void CPDFPage::UseFont(const CPDFFont& font, double em, double widthRatio, double gap) {
  const PdfNumber size = ToPdfNumber(em * scale_);
  if (state_.font != &font || state_.fontSize != size) {
    AddOnce(fonts_, font);
    content_.append("/").append(font.Name).append(" ");
    Put("Tf", size);
    state_.font = &font;
    state_.fontSize = size;
  }
  if (std::exchange(state_.widthRatio, widthRatio) != widthRatio) Put("Tz", widthRatio * 100);
  const PdfNumber spacing = ToPdfNumber(gap * scale_ / widthRatio);
  if (std::exchange(state_.characterSpacing, spacing) != spacing) Put("Tc", spacing);
}

void CPDFPage::StartText(double x, double y, const TextShape& shape) {
  const PdfNumber newX = ToPdfNumber(x), newY = ToPdfNumber(y);
  if (shape_ == shape && shape == TextShape{}) {
    Put("Td", newX - textX_, textY_ - newY);
  } else {
    // The page's y counts downwards, that of letters upwards.
    const TextAxes axes(shape.angle);
    const double slant = shape.slanted ? platform::kSimulatedSlant : 0;
    Put("Tm", axes.cosine, -axes.sine, axes.Right(slant, -1), axes.Down(slant, -1), newX, newY);
    shape_ = shape;
  }
  textX_ = newX;
  textY_ = newY;
}

// Marks stand on the character before them, without the gap that follows it.
void CPDFPage::PutRun(std::u16string_view text, const CPDFTypeface& typeface, double markShift) {
  const bool shiftsMarks = markShift != 0;
  content_ += shiftsMarks ? "[(" : "(";
  char buffer[512], *end = buffer;
  for (std::size_t position = 0; position < text.size();) {
    const CPDFCharacter& character = typeface.Of(platform::NextCharacter(text, position));
    if (shiftsMarks && character.Length && !character.Width) {
      *end++ = ')';
      end = PutNumber(end, ToPdfNumber(markShift));
      *end++ = '(';
    }
    std::memcpy(end, character.Bytes.data(), character.Bytes.size());
    end += character.Length;
    if (std::end(buffer) - end > 32) continue;
    content_.append(buffer, end);
    end = buffer;
  }
  content_.append(buffer, end).append(shiftsMarks ? ")]TJ\n" : ")Tj\n");
}

}  // namespace ZRExport
