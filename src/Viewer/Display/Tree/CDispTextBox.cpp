#include "Viewer/Display/Tree/CDispTextBox.h"

#include <optional>

#include "Reuse/Draw/CMarkupTagParser.h"
#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/DrawText.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Format/ColorTag.h"
#include "define/Recordset/CZRRecordset.h"

namespace ZRDisplay {

namespace {

// The arrow has the colour of the text, which may be light on a dark ground.
void DrawArrow(ZRReuse::CDrawDevice& device, const Rect& room, bool isUp, OLE_COLOR color) {
  const std::int32_t x = room.left + room.Width() / 2, y = room.top + room.Height() / 2;
  const std::int32_t toTip = isUp ? -3 : 3;
  const ZRReuse::ClipSelection clip(device, room);
  const ZRReuse::FillColorSelection fill(device, color);
  const ZRReuse::OpenPath path(device);
  device.MoveTo(x - 5, y - toTip);
  device.LineTo(x + 5, y - toTip);
  device.LineTo(x, y + toTip);
  device.FillPath();
}

}  // namespace

CDispTextBox::CDispTextBox(CDispCellRoot& cell, ZRDefine::CZRTextBox& box)
    : CDispControl(cell, box), Box(box) {
  CanGrow = box.CanGrow;
  CanShrink = box.CanShrink;
}

Size CDispTextBox::MeasureText() { return Box.CalcTextHeight(Rectangle.Width(), BaseHeight); }

Size CDispTextBox::GetGrowSize() {
  const Size text = MeasureText();
  const bool widens = CanGrow && !Box.TextFormat->Wraps();
  return {widens ? std::max(text.width, DesignSize.width) : Width, text.height};
}

std::int32_t CDispTextBox::MeasureColumnText(ZRDefine::CZRRecordset& records) {
  const ZRReuse::CMeasureFont font(Box.Font->UsingFont(), Box.TextFormat->FontWidthRatio);
  platform::Text buffer;
  std::int32_t widest = Box.OuterWidth(0);
  for (std::int32_t record = 0; record < records.RecordCount(); ++record) {
    records.MoveTo(record);
    widest =
        std::max(widest, Box.WordWrap()
                             ? Box.OuterWidth(font.MeasureText(GetReadableText(Box, buffer)).width)
                             : Box.CalcTextWidth());
  }
  return widest;
}

std::u16string_view CDispTextBox::GetReadableText(ZRDefine::CZRTextBox& box,
                                                  platform::Text& buffer) {
  const auto text = ZRReuse::WithoutColorTag(box.GetDisplayText(buffer));
  if (!box.TextFormat->HtmlTags) return text;
  buffer = ZRReuse::StripMarkupTags(text);
  return buffer;
}

ZRDefine::CZRTextBox* CDispTextBox::FindCutText() {
  const Size needed = Box.CalcTextHeight(Rectangle.Width(), Rectangle.Height());
  const bool fits = needed.width <= Rectangle.Width() && needed.height <= Rectangle.Height();
  return fits ? nullptr : &Box;
}

CDispControl::Tooltip CDispTextBox::TooltipAt(Point) {
  constexpr std::int32_t kHighestBox = 200;
  auto* const cut = Rectangle.Height() > kHighestBox ? nullptr : FindCutText();
  if (!cut) return {};
  platform::Text buffer;
  return {std::u16string(GetReadableText(*cut, buffer)), {Rectangle.left, Rectangle.top}};
}

// Handlers that paint the box are asked for its text only if they draw the usual content. Beside a
// sort mark the text is measured first.
void CDispTextBox::DrawControl(const CellPaint& paint) {
  std::optional<ZRDefine::CZRTextBox::AskedHandlers> asked;
  const bool needsText = !Box.CustomDraw || paint.SortsAscending;
  if (IsShown() && ShowsOwnText() && needsText) asked.emplace(Box);
  CDispControl::DrawControl(paint);
}

void CDispTextBox::Draw(const CellPaint& paint) {
  if (!paint.SortsAscending) return CDispControl::Draw(paint);
  DrawWithSortMark(paint.Device, *paint.SortsAscending);
}

bool CDispTextBox::IsWideEnough(std::int32_t width) {
  const std::int32_t height = Rectangle.Height();
  const Size needed = Box.CalcTextHeight(width, height);
  return needed.width <= width &&
         needed.height <= std::max(height, Box.CalcTextHeight(Rectangle.Width(), height).height);
}

// The arrow stands right of the text, which is one line, and the two are aligned together. A text
// that is too long for that keeps its own format beside the arrow if it has room on several lines
// there. So do turned texts, and those with tags, which a plain line would show.
void CDispTextBox::DrawWithSortMark(ZRReuse::CDrawDevice& device, bool isAscending) {
  constexpr std::int32_t kArrow = 16;
  const ZRReuse::FontSelection font(device, Box.Font->UsingFont());
  const platform::Text text = Box.DisplayText();
  const Size size = ZRReuse::CMeasureFont(device.CurrentFont()).MeasureText(text);
  const Rect content = Box.GetContentRect(Rectangle);
  const std::int32_t room = std::max(content.Width() - kArrow, 0);
  const std::int32_t beside = std::max(Rectangle.Width() - kArrow, 0);
  const auto& format = Box.TextFormat->Values();
  const bool isPlain =
      !format.HtmlTags && format.TextAngle == 0 && format.TextOrientation == zrtoDefault;
  const bool keepsFormat = !isPlain || (size.width > room && IsWideEnough(beside));
  const std::int32_t width = keepsFormat ? room : std::min(size.width + size.height / 4, room);

  std::int32_t start = content.left;
  if (Box.TextAlign() & ZRReuse::kAlignRight) start += room - width;
  if (Box.TextAlign() & ZRReuse::kAlignCenter) start += (room - width) / 2;
  const std::int32_t arrow = start + width;
  if (keepsFormat) {
    Box.Draw(device, {Rectangle.left, Rectangle.top, Rectangle.left + beside, Rectangle.bottom});
  } else {
    ZRReuse::DrawTextByFormat(device, text, {start, content.top, arrow, content.bottom}, {});
  }
  DrawArrow(device, {arrow, content.top, std::min(arrow + kArrow, content.right), content.bottom},
            isAscending, Box.ForeColor);
}

}  // namespace ZRDisplay
