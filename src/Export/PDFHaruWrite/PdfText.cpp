#include "Export/PDFHaruWrite/PdfText.h"

#include <cstring>
#include <memory>

#include "platform/fonts/typeface.h"
#include "platform/text/characters.h"

namespace ZRExport {
namespace {

constexpr std::size_t kMostBytes = sizeof(CPDFCharacter::Bytes);

// A run is as many characters as follow each other in one font and style. Their bytes are written
// to where they have a place of their own, kMostBytes for each unit of the text.
struct Run {
  Run(std::u16string_view text, std::size_t start, const CPDFTypeface& typeface, char* bytesOfText)
      : start(start), end(start), bytes(bytesOfText + start * kMostBytes) {
    while (end < text.size()) {
      std::size_t next = end;
      const CPDFCharacter& character = typeface.Of(platform::NextCharacter(text, next));
      if (character.Length) {
        if (!first) first = &character;
        if (!character.LooksLike(*first)) return;
        hasMarks |= character.Width == 0;
      }
      std::memcpy(bytes + length, character.Bytes.data(), kMostBytes);
      length += character.Length;
      width += character.Width;
      advancing += character.Width > 0;
      end = next;
    }
  }

  std::size_t start, end;
  char* bytes;  // They stand for the run in a page's string.
  std::size_t length = 0;
  const CPDFCharacter* first = nullptr;  // It is null when the run shows nothing.
  std::int64_t width = 0;                // The unit is a thousandth of an em.
  int advancing = 0;                     // So many of the characters have a width.
  bool hasMarks = false;                 // A mark, such as an accent, stands on another character.
};

// What the characters' own widths leave free of the line, or lack, is shared out between them.
double GapBetweenCharacters(const ZRReuse::CTextLine& line, const Run& first,
                            const CPDFTypeface& typeface, char* bytesOfText, double thousandth) {
  std::int64_t width = first.width;
  int advancing = first.advancing;
  for (std::size_t end = first.end; end < line.Text.size();) {
    const Run further(line.Text, end, typeface, bytesOfText);
    width += further.width;
    advancing += further.advancing;
    end = further.end;
  }
  const double free = line.Width - static_cast<double>(width) * thousandth;
  return advancing > 1 ? free / (advancing - 1) : 0;
}

// Each mark is moved back by the shift, over the gap that follows the character under it.
void ShowWithMarks(CPDFContent& content, std::u16string_view text, const CPDFTypeface& typeface,
                   double markShift) {
  char number[32];
  content.Append("[(");
  for (std::size_t position = 0; position < text.size();) {
    const CPDFCharacter& character = typeface.Of(platform::NextCharacter(text, position));
    if (character.Length && !character.Width) {
      content.Append(")");
      content.Append({number, PutNumber(number, ToPdfNumber(markShift))});
      content.Append("(");
    }
    content.Append({character.Bytes.data(), character.Length});
  }
  content.Append(")]TJ\n");
}

}  // namespace

void WritePdfText(CPDFPage& page, const ZRReuse::CTextLine& line, const platform::Font& font,
                  const CPDFTypeface& typeface, platform::Color color) {
  const std::u16string_view text = line.Text;
  char usualRoom[512];
  const std::size_t size = text.size() * kMostBytes;
  const auto largeRoom = size > sizeof usualRoom ? std::make_unique<char[]>(size) : nullptr;
  char* const bytesOfText = largeRoom ? largeRoom.get() : usualRoom;
  Run run(text, 0, typeface, bytesOfText);
  if (!run.first) return;
  // The letters get the size that was asked for, although layout has rounded it to pixels.
  const double em = std::max(font.Description().Points() / kPointsPerPixel, 1.0);
  const double thousandth = em * line.WidthRatio / 1000;
  const double gap = GapBetweenCharacters(line, run, typeface, bytesOfText, thousandth);

  const TextAxes axes(line.Angle);
  const auto pointAt = [&](double along, double down) {
    return page.OnPage(line.X + axes.Right(along, down), line.Y + axes.Down(along, down));
  };
  const double scale = page.Scale();
  const platform::Pen boldPen{em * scale * platform::kSimulatedBoldness, color};
  CPDFContent& content = page.Content;
  content.BeginText(color);
  bool wasSlanted = false;
  for (double along = 0;; run = Run(text, run.end, typeface, bytesOfText)) {
    const CPDFCharacter& look = *run.first;
    content.UseOutline(look.Embolden ? &boldPen : nullptr);
    content.UseFont(*look.Font, em * scale, line.WidthRatio * look.Stretch, gap * scale);
    if (run.start == 0 || look.Slant != wasSlanted) {
      const auto [x, y] = pointAt(along, font.Ascent());
      content.MoveText(x, y, {line.Angle, look.Slant});
      wasSlanted = look.Slant;
    }
    if (run.hasMarks && gap != 0) {
      ShowWithMarks(content, text.substr(run.start, run.end - run.start), typeface,
                    gap / (thousandth * look.Stretch));
    } else {
      content.Append("(");
      content.Append({run.bytes, run.length});
      content.Append(")Tj\n");
    }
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
