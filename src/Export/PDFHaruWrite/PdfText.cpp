#include "Export/PDFHaruWrite/PdfText.h"

#include <cstring>

#include "platform/fonts/typeface.h"
#include "platform/text/characters.h"

namespace ZRExport {
namespace {

// A run is as many characters as follow each other in one font and style.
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
  const CPDFCharacter* first = nullptr;  // It is null when the run shows nothing.
  std::int64_t width = 0;                // The unit is a thousandth of an em.
  int advancing = 0;                     // So many of the characters have a width.
  bool hasMarks = false;                 // A mark, such as an accent, stands on another character.
};

// What the characters' own widths leave free of the line, or lack, is shared out between them.
double GapBetweenCharacters(const ZRReuse::CTextLine& line, const Run& first,
                            const CPDFTypeface& typeface, double thousandth) {
  std::int64_t width = first.width;
  int advancing = first.advancing;
  for (std::size_t end = first.end; end < line.Text.size();) {
    const Run further(line.Text, end, typeface);
    width += further.width;
    advancing += further.advancing;
    end = further.end;
  }
  const double free = line.Width - static_cast<double>(width) * thousandth;
  return advancing > 1 ? free / (advancing - 1) : 0;
}

// Each mark is moved back by the shift, over the gap that follows the character under it.
void ShowCharacters(CPDFContent& content, std::u16string_view text, const CPDFTypeface& typeface,
                    double markShift) {
  const bool shiftsMarks = markShift != 0;
  content.Append(shiftsMarks ? "[(" : "(");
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
    content.Append({buffer, end});
    end = buffer;
  }
  content.Append({buffer, end});
  content.Append(shiftsMarks ? ")]TJ\n" : ")Tj\n");
}

}  // namespace

void WritePdfText(CPDFPage& page, const ZRReuse::CTextLine& line, const platform::Font& font,
                  const CPDFTypeface& typeface, platform::Color color) {
  const std::u16string_view text = line.Text;
  Run run(text, 0, typeface);
  if (!run.first) return;
  // The letters get the size that was asked for, although layout has rounded it to pixels.
  const double em = std::max(font.Description().Points() / kPointsPerPixel, 1.0);
  const double thousandth = em * line.WidthRatio / 1000;
  const double gap = GapBetweenCharacters(line, run, typeface, thousandth);

  const TextAxes axes(line.Angle);
  const auto pointAt = [&](double along, double down) {
    return page.OnPage(line.X + axes.Right(along, down), line.Y + axes.Down(along, down));
  };
  const double scale = page.Scale();
  const platform::Pen boldPen{em * scale * platform::kSimulatedBoldness, color};
  CPDFContent& content = page.Content;
  content.BeginText(color);
  bool wasSlanted = false;
  for (double along = 0;; run = Run(text, run.end, typeface)) {
    const CPDFCharacter& look = *run.first;
    content.UseOutline(look.Embolden ? &boldPen : nullptr);
    content.UseFont(*look.Font, em * scale, line.WidthRatio * look.Stretch, gap * scale);
    if (run.start == 0 || look.Slant != wasSlanted) {
      const auto [x, y] = pointAt(along, font.Ascent());
      content.MoveText(x, y, {line.Angle, look.Slant});
      wasSlanted = look.Slant;
    }
    ShowCharacters(content, text.substr(run.start, run.end - run.start), typeface,
                   run.hasMarks ? gap / (thousandth * look.Stretch) : 0);
    if (run.end == text.size()) break;
    along += static_cast<double>(run.width) * thousandth + gap * run.advancing;
  }

  const auto addRule = [&](double down) {
    content.StrokeLine(pointAt(0, down), pointAt(line.Width, down), {scale, color});
  };
  if (font.Description().underline) addRule(font.Height() - 0.5);
  if (font.Description().strikethrough) addRule(font.Height() / 2 + 0.5);
}

}  // namespace ZRExport
