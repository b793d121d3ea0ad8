/*
 * Finds room for the texts at an axis, then measures and draws them by that room. The Fit methods
 * set room_, and the one for names side by side may also choose a slant. Measure and Draw follow
 * both, so the fitting has to come first. Where the names fit, room_ stays empty and they keep
 * their natural size.
 */
#include "Reuse/Chart/CMarkTexts.h"

#include <algorithm>

#include "Reuse/Chart/ChartTexts.h"
#include "Reuse/Draw/TextLayout.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

bool IsMonthOrWeekday(std::u16string_view name) {
  const platform::CalendarNames& names = platform::CurrentCalendarNames();
  const auto isAmong = [&](const auto& list) {
    return std::ranges::find(list, name) != list.end();
  };
  return isAmong(names.months) || isAmong(names.shortMonths) || isAmong(names.weekdays) ||
         isAmong(names.shortWeekdays);
}

// Answers what a name such as "W12" or "第三季度" has in common with its neighbours.
std::u16string WithoutNumber(std::u16string_view name) {
  constexpr std::u16string_view kNumerals = u"0123456789〇零一二三四五六七八九十百千";
  // A month or weekday counts as a number and nothing else: in English "May" and "Jun" both leave
  // an empty rest, and so match. "W12" leaves "W".
  std::u16string rest(IsMonthOrWeekday(name) ? u"" : name);
  std::erase_if(rest, [&](char16_t c) { return kNumerals.find(c) != kNumerals.npos; });
  return rest;
}

}  // namespace

std::int32_t CMarkTexts::WidestName() const {
  std::int32_t widest = 0;
  for (std::int32_t group = 0; group < drawing_.Chart.GroupCount; ++group)
    widest = std::max(widest, Measure(drawing_.Chart.GetGroupLabel(group)).width);
  return widest;
}

// Answers whether lines of this width would end within a word.
bool CMarkTexts::BreaksWord(std::int32_t width) const {
  const auto isInWord = [](char16_t c) {
    return platform::IsAsciiLetter(c) || platform::IsDigit(c);
  };
  for (std::int32_t group = 0; group < drawing_.Chart.GroupCount; ++group) {
    const std::u16string_view name = drawing_.Chart.GetGroupLabel(group);
    for (const CLineRecord& line :
         SplitTextIntoLines(name, width, {.WordWrap = 1}, drawing_.Chart.Input.Font)) {
      // A break after a space or between Chinese characters does no harm, but one between "Reve"
      // and "nue" answers true.
      if (line.End > 0 && line.End < name.size() && isInWord(name[line.End - 1]) &&
          isInWord(name[line.End])) {
        return true;
      }
    }
  }
  return false;
}

// Answers whether the names only count, so that readers know those between two others.
bool CMarkTexts::HasCountingNames() const {
  const auto common = [this](std::int32_t group) {
    return WithoutNumber(drawing_.Chart.GetGroupLabel(group));
  };
  for (std::int32_t group = 1; group < drawing_.Chart.GroupCount; ++group)
    if (common(group) != common(0)) return false;
  return true;
}

// Short names that only count stay level: where they are too close, some are left out.
void CMarkTexts::FitNamesAcross(std::int32_t distance) {
  constexpr double kSlant = 45;
  // WidestName needs room_ still empty here, or it would measure names that are already cut or
  // broken.
  const std::int32_t line = Measure(u"A").height, widest = WidestName();
  const Size room{distance - 6, 4 * line};
  const bool isShort = widest <= 3 * line;
  const auto slantedRoom = [&] {
    // A slanted text of this length rises by 0.4 of the chart's height: at 45 degrees and a height
    // of 300 that is 120 / 0.707, cut to 169 pixels.
    return Size{ChartPixels(0.4 * drawing_.Bounds.Height() / std::abs(Slant(angle_).sine)), line};
  };
  if (angle_ != 0) {
    // A loss moves these names from the line of 0 to below the plot, which needs room too.
    if (drawing_.HasRoomAtZero()) room_ = slantedRoom();
    return;
  }
  if (widest <= room.width || (isShort && HasCountingNames())) return;
  // With a line height of 15, breaking takes a room of at least 37 pixels. A distance of 50 leaves
  // 44, and so up to 4 lines of that width.
  if (!isShort && room.width >= 5 * line / 2 && !BreaksWord(room.width)) {
    room_ = room;
  } else {
    angle_ = kSlant;
    room_ = slantedRoom();
  }
}

void CMarkTexts::FitNamesUpright(std::int32_t distance) {
  const std::int32_t third = drawing_.Bounds.Width() / 3;
  // The room is at least one line high, even where the groups stand closer than that.
  if (WidestName() > third) room_ = {third, std::max(distance, Measure(u"A").height)};
}

Size CMarkTexts::Measure(std::u16string_view text) const {
  const Font* const font = drawing_.Chart.Input.Font;
  const Size size = MeasureChartText(font, text);
  if (room_.width == 0 || size.width <= room_.width) return size;
  // A slanted text stays on one line, so just its width is limited.
  if (angle_ != 0) return {room_.width, size.height};
  const Size lines = CalcFormattedTextSize(text, room_.width, {.WordWrap = 1}, font);
  // The lines may still exceed the room, as with a single long word, so both sides are limited.
  return {std::min(lines.width, room_.width), std::min(lines.height, room_.height)};
}

std::u16string CMarkTexts::Shorten(std::u16string_view text, std::int32_t width) const {
  const Font* const font = drawing_.Chart.Input.Font;
  const Size size = MeasureChartText(font, text);
  if (size.width <= width) return std::u16string(text);
  std::u16string shown;
  const Rect line{0, 0, width, size.height};
  for (const CTextLine& part : PlacePlainText(text, line, {.EndEllipsis = 1}, font).Lines)
    shown += part.Text;
  return shown;
}

void CMarkTexts::Draw(std::u16string_view text, Point topLeft, ZRTextAlign align) const {
  const auto [width, height] = Measure(text);
  // A text that was not narrowed is drawn in one piece at topLeft, and align has no effect on it.
  if (MeasureChartText(drawing_.Chart.Input.Font, text).width <= width)
    return DrawTextAt(drawing_.Device, text, topLeft);
  DrawChartText(drawing_.Device, text, Rect{0, 0, width, height}.MovedBy(topLeft.x, topLeft.y),
                {.WordWrap = 1, .EndEllipsis = 1, .TextAlign = align});
}

}  // namespace ZRReuse
