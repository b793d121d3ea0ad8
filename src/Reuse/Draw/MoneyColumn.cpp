/*
 * Draws amounts digit by digit into places counted from the right edge of the cell: 0 is 分, 1 is
 * 角, 2 is 元. Each public drawing function builds a CMoneyCell, which settles the size of the grid
 * once and then draws lines, names or digits. All of these take their position from PlaceOf, so
 * they line up in rectangles with the same right edge. The place names are one string shared by
 * the whole process.
 */
#include "Reuse/Draw/MoneyColumn.h"

#include <algorithm>
#include <optional>

#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/DrawText.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Format/ColorTag.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

constexpr std::int32_t kDefaultPlaces = 20, kMostPlaces = 1000;
// The places for 角 and 分 come on top of the grid's own, where the cell is wide enough.
constexpr std::int32_t kDecimals = 2;
constexpr std::int32_t kDigitPadding = 4;

std::u16string& PlaceNames() {
  static std::u16string names = u"分角元十百千万十百千亿";
  return names;
}

// Above 亿 the names 十 百 千 万 repeat.
char16_t NameOfPlace(std::size_t place) {
  // Places 0 to 10 index the names directly. Place 11 gives index 3, 十, place 14 gives index 6, 万,
  // and place 15 starts again at 3.
  return PlaceNames()[place <= 10 ? place : (place - 11) % 4 + 3];
}

// Answers the amount's characters by place, from 分 on: its digits, a minus and a leading currency
// sign.
std::u16string DigitsByPlace(std::u16string_view value) {
  const std::size_t point =
      std::min(value.find(platform::CurrentLocale().decimalSeparator), value.size());
  // Both decimals are there from the start, so 元 is at index 2 even for a whole amount. With a
  // point as separator, "-12.5" becomes "0521-".
  std::u16string digits = u"00";  // These are 分 and 角.
  // The first decimal goes to index 1 and the second to index 0. Further ones are dropped, not
  // rounded: 12.345 shows 3 and 4.
  for (std::size_t i = point + 1, place = 1; i < value.size() && place < 2; ++i)
    if (platform::IsDigit(value[i])) digits[place--] = value[i];
  // Walking back from the separator puts 元 first. Grouping marks are skipped, but the very first
  // character is kept whatever it is, which lets a currency sign through.
  for (std::size_t i = point; i-- > 0;)
    if (platform::IsDigit(value[i]) || value[i] == u'-' || i == 0) digits += value[i];
  return digits;
}

class CMoneyCell {
 public:
  // Works on its own copy of the grid, so that the defaults and limits set here hold for every
  // later call. Places must be at least 1 because PlaceOf divides by it.
  CMoneyCell(CDrawDevice& device, const CMoneyGrid& grid) : device_(device), grid_(grid) {
    if (grid_.Places < 1) grid_.Places = kDefaultPlaces;
    grid_.Places = std::min(grid_.Places, kMostPlaces);
    if (grid_.GridWidth < 1) {
      const double digit = CMeasureFont(device.CurrentFont()).MeasureChar(u'8');
      // The width of one place is cut to whole pixels before it is multiplied: a digit of 7.5
      // pixels gives 11 for each place and 220 for 20 places.
      grid_.GridWidth = static_cast<std::int32_t>(digit + kDigitPadding) * grid_.Places;
    }
  }

  void DrawLines(const Rect& rect) const {
    for (std::int32_t i = 0; i < grid_.Places + kDecimals; ++i) {
      const std::int32_t x = PlaceOf(i, rect).left - 1;
      // Places run leftwards, so once one line falls outside the cell all further ones do too.
      if (x < rect.left) break;
      // The line is thicker right of 元 and of every third place above.
      const CPenData pen{i % 3 == 1 ? 1.0 : 0.5, i == 1 ? grid_.UnitsLineColor : grid_.LineColor};
      device_.DrawPenVLine(x, rect.top, rect.bottom, pen);
    }
  }

  void DrawNames(const Rect& rect) const {
    // The grid was measured in the constructor with the font of that time, so the smaller font
    // here does not narrow the places.
    const SmallerFontSelection smaller(device_);
    for (std::int32_t i = 0; i < grid_.Places + kDecimals; ++i) {
      const Rect place = PlaceOf(i, rect);
      if (place.left < rect.left) break;
      const char16_t name = NameOfPlace(static_cast<std::size_t>(i));
      DrawDeviceTextAligned(device_, {&name, 1}, place, zrtaMiddleCenter);
    }
  }

  void DrawValue(const Rect& rect, std::u16string_view value) const {
    OLE_COLOR color;
    // The selection lives in the whole function's scope so that the colour also holds for the
    // digits drawn at the end.
    std::optional<TextColorSelection> tagged;
    if (ParseColorTag(value, color)) tagged.emplace(device_, color);

    // An empty value must not reach DigitsByPlace, which would answer two zeros. It leaves a cell
    // with lines only.
    const std::u16string digits = value.empty() ? u"" : DigitsByPlace(value);
    const auto count = static_cast<std::int32_t>(digits.size());
    // A sign takes a place as a digit does. The last character has the leftmost place, so if that
    // fits, all others do. Otherwise the amount is drawn without lines.
    if (count > grid_.Places + kDecimals || PlaceOf(count - 1, rect).left < rect.left)
      return DrawWholeText(rect, value);
    DrawLines(rect);
    for (std::int32_t i = 0; i < count; ++i)
      DrawDeviceTextAligned(device_, {&digits[i], 1}, PlaceOf(i, rect), zrtaMiddleCenter);
  }

 private:
  // Both edges are computed from the right side rather than by adding up a rounded width, so
  // neighbours share an edge and no error builds up. With 50 pixels for 20 places, the first edges
  // lie 2, 5, 7 and 10 pixels from the right. The 64-bit number keeps the product from
  // overflowing.
  Rect PlaceOf(std::int32_t place, const Rect& rect) const {
    const auto edge = [&](std::int64_t number) {
      return WholePixels(static_cast<double>(rect.right - number * grid_.GridWidth / grid_.Places));
    };
    return {edge(place + 1), rect.top, edge(place), rect.bottom};
  }

  // An amount with more digits than places is drawn across the whole cell, as narrow as it must be.
  void DrawWholeText(const Rect& rect, std::u16string_view value) const {
    CTextFormatData format;
    format.TextAlign = zrtaMiddleRight;
    const double width = CMeasureFont(device_.CurrentFont()).MeasureLine(value);
    // A text 200 pixels wide in a cell of 150 gets the ratio 0.75. A narrower one is not widened.
    if (width > rect.Width()) format.FontWidthRatio = rect.Width() / width;
    DrawTextByFormat(device_, value, rect, format);
  }

  CDrawDevice& device_;
  CMoneyGrid grid_;
};

struct Halves {
  Rect upper, lower;
};

Halves Split(CDrawDevice& device, const Rect& rect, const CMoneyGrid& grid) {
  const std::int32_t middle = (rect.top + rect.bottom) / 2;
  device.DrawPenHLine(middle, rect.left, rect.right, {1.0, grid.LineColor});
  // The lower half starts one pixel below the dividing line. A cell from 0 to 41 is split into 0
  // to 20 and 21 to 41.
  return {{rect.left, rect.top, rect.right, middle},
          {rect.left, middle + 1, rect.right, rect.bottom}};
}

}  // namespace

void SetMoneyPlaceNames(std::u16string_view names) {
  // The string keeps its length of eleven, which NameOfPlace relies on for its indexes.
  names = names.substr(0, PlaceNames().size());
  PlaceNames().replace(0, names.size(), names);
}

std::u16string_view MoneyPlaceNames() { return PlaceNames(); }

void DrawMoneyTitleCell(CDrawDevice& device, const Rect& rect, const CMoneyGrid& grid,
                        std::u16string_view title) {
  const CMoneyCell cell(device, grid);
  Rect names = rect;
  if (!title.empty()) {
    const Halves halves = Split(device, rect, grid);
    DrawDeviceTextAligned(device, title, halves.upper, zrtaMiddleCenter);
    names = halves.lower;
  }
  cell.DrawLines(names);
  cell.DrawNames(names);
}

void DrawMoneyValueCell(CDrawDevice& device, const Rect& rect, const CMoneyGrid& grid,
                        std::u16string_view value) {
  CMoneyCell(device, grid).DrawValue(rect, value);
}

void DrawMoneyTitleValueCell(CDrawDevice& device, const Rect& rect, const CMoneyGrid& grid,
                             std::u16string_view value) {
  const CMoneyCell cell(device, grid);
  const Halves halves = Split(device, rect, grid);
  cell.DrawLines(halves.upper);
  cell.DrawNames(halves.upper);
  cell.DrawValue(halves.lower, value);
}

}  // namespace ZRReuse
