/*
 * Finds the text that a box shows, measures it and draws it, whole or in parts. A text comes from
 * the host's handlers if they set one, and otherwise from GetValueText; handlersRun_,
 * handlersWereAsked_ and textOfHandler_ govern when the handlers are asked and how long their
 * answer holds. Measuring and drawing both branch between markup and formatted text, so a change
 * to one branch concerns the other too. For a divided text, FitPart tells how much fits, PartAfter
 * begins the next part, and DrawPart draws one, with shownPart_ telling DrawContent which.
 */
#include "define/Control/CZRTextBox.h"

#include <cmath>

#include "Reuse/Draw/CutFigure.h"
#include "Reuse/Draw/DrawText.h"
#include "Reuse/Draw/MarkupLayout.h"
#include "Reuse/Draw/MarkupLead.h"
#include "Reuse/Draw/MoneyColumn.h"
#include "Reuse/Draw/ShrinkToFit.h"
#include "Reuse/Format/ColorTag.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Numbers/Currency.h"
#include "Reuse/Numbers/TruncateToInteger.h"
#include "define/Report/CZRReport.h"
#include "enum_names.h"
#include "platform/text/accents.h"

namespace ZRDefine {

constexpr std::int32_t kAnyHeight = 999999;

// Boxes and cells store the same settings, each in its own order. A new setting of TextBoxSettings
// goes into one of these lists, and so into the templates of both.
static const PropertyTable<TextBoxSettings>& SizeProperties() {
  using Box = TextBoxSettings;
  static const PropertyTable<Box> table{
      Property(u"CanGrow", &Box::CanGrow),
      Property(u"CanShrink", &Box::CanShrink),
      Property(u"ShrinkFontToFit", &Box::ShrinkFontToFit),
  };
  return table;
}
static const PropertyTable<TextBoxSettings>& MoneyProperties() {
  using Box = TextBoxSettings;
  static const PropertyTable<Box> table{
      Property(u"ShowMoneyLabel", &Box::ShowMoneyLabel),
      Property(u"ShowMoneyLine", &Box::ShowMoneyLine),
  };
  return table;
}
static const PropertyTable<TextBoxSettings>& ScriptProperties() {
  static const PropertyTable<TextBoxSettings> table{
      TextProperty(u"GetDisplayTextScript", &TextBoxSettings::GetDisplayTextScript),
  };
  return table;
}

const PropertyTable<CZRTextBox>& CZRTextBox::Properties() {
  using Box = CZRTextBox;
  static const PropertyTable<Box> table{
      Include(CZRControl::Properties()), NestedObject(u"Font", &Box::Font),
      Include(SizeProperties()),         Include(CZRTextFormat::Properties(), &Box::TextFormat),
      Include(MoneyProperties()),        Include(ScriptProperties()),
  };
  return table;
}

const PropertyTable<CZRTextBox>& CZRTextBox::CellProperties() {
  using Box = CZRTextBox;
  static const PropertyTable<Box> table{
      Include(CZRTextFormat::Properties(), &Box::TextFormat),
      Property(u"PaddingLeft", &Box::PaddingLeft, 2),
      Property(u"PaddingRight", &Box::PaddingRight, 1),
      Property(u"PaddingTop", &Box::PaddingTop, 1),
      Property(u"PaddingBottom", &Box::PaddingBottom, 1),
      Include(MoneyProperties()),
      EnumProperty(u"PrintType", &Box::PrintType, ZRReuse::ZRPrintTypeNames),
      Include(SizeProperties()),
      Property(u"ForeColor", &Box::ForeColor),
      EnumProperty(u"Cursor", &Box::Cursor, ZRReuse::ZRDisplayCursorNames),
      Include(ScriptProperties()),
  };
  return table;
}

void CZRTextBox::AssignProperties(CZRObject& object) {
  CZRControl::AssignProperties(object);
  const auto* const other = dynamic_cast<CZRTextBox*>(&object);
  if (!other) return;
  // The settings are assigned as one struct, so a new member of TextBoxSettings is copied with no
  // further line here. The text format is an object, of which the contents are copied.
  TextBoxSettings::operator=(*other);
  TextFormat->AssignProperties(*other->TextFormat);
}

// --- the text --------------------------------------------------------------------------------

void CZRTextBox::RunHandlers() {
  // The flag lets SetDisplayText take a text, and keeps a handler that reads the display text from
  // raising the event again inside itself.
  const ZRReuse::ScopedValue running(handlersRun_, true);
  if (auto* const report = OwnerReport()) report->RaiseTextBoxGetDisplayText(*this);
}

// A handler reads what it has set so far.
bool CZRTextBox::AskHandlers(platform::Text& text) {
  // A plain call raises the event, hands over the answer and forgets it, so the next call asks
  // anew. Inside a handler, or while an AskedHandlers lives, the event is not raised and the
  // stored text stays. The result is false when no handler set a text, and the caller then takes
  // the value's text.
  const bool isAnswered = handlersRun_ || handlersWereAsked_;
  if (!isAnswered) RunHandlers();
  if (!textOfHandler_) return false;
  text = *textOfHandler_;
  if (!isAnswered) textOfHandler_.reset();
  return true;
}

// While this object lives, measuring and drawing share one answer of the handlers. One made inside
// another, or inside a handler, does nothing, and its destructor leaves the answer to the outer
// one.
CZRTextBox::AskedHandlers::AskedHandlers(CZRTextBox& box)
    : box_(box), wereAsked_(box.handlersRun_ || box.handlersWereAsked_) {
  if (wereAsked_) return;
  box.RunHandlers();
  // The mark is set after the handlers have run, so if they throw, it is not left behind: no
  // destructor runs for a half-built object.
  box.handlersWereAsked_ = true;
}

CZRTextBox::AskedHandlers::~AskedHandlers() {
  if (wereAsked_) return;
  box_.handlersWereAsked_ = false;
  box_.textOfHandler_.reset();
}

// The text may be in the buffer already.
static std::u16string_view WithJoinedAccents(std::u16string_view text, platform::Text& buffer) {
  if (!platform::HasLooseAccents(text)) return text;
  buffer = platform::JoinAccents(text);
  return buffer;
}

std::u16string_view CZRTextBox::GetDisplayText(platform::Text& buffer) {
  return WithJoinedAccents(AskHandlers(buffer) ? buffer.view() : GetValueText(buffer), buffer);
}

platform::Text CZRTextBox::DisplayText() {
  platform::Text buffer;
  return GetDisplayText(buffer);
}

std::u16string CZRTextBox::SourceDigits() {
  const ZRReuse::ScopedValue digits(wantsDigits_, true);
  return DisplayText().str();
}

HRESULT CZRTextBox::_FetchExportData(double& value, BSTR& format, ZRFieldType& type) {
  const CellValue cell = GetCellValue();
  value = cell.Value;
  format = platform::NewBstr(cell.Format);
  type = cell.Type;
  return S_OK;
}

void CZRTextBox::SetDisplayText(std::u16string_view text) {
  // Outside a handler the text is dropped, or it would stay and turn up at a later ask.
  if (handlersRun_) textOfHandler_ = text;
}

// Only tags name pictures.
ZRReuse::CMarkupTextSource CZRTextBox::SourceOf(std::u16string_view text,
                                                const ZRReuse::CTextFormatData& format) const {
  const auto* const report = format.HtmlTags ? OwnerReport() : nullptr;
  return {text, 0, format, report ? report->ImageList->GetImage() : nullptr};
}

// --- measuring -------------------------------------------------------------------------------

platform::Size CZRTextBox::CalcTextHeight(std::int32_t outerWidth, std::int32_t outerHeight) {
  platform::Text buffer;
  const auto text = GetDisplayText(buffer);
  const auto* const font = Font->UsingFont();
  const auto& format = TextFormat->Values();

  platform::Size size{InnerWidth(outerWidth), 0};
  if (format.HtmlTags) {
    size.height = ZRReuse::CalcMarkupTextHeight(SourceOf(text, format), size.width, font);
  } else if (format.TextOrientation != zrtoDefault) {
    // OuterHeight(0) is the height that the surroundings of the text take. If it is 6, an outer
    // height of 40 leaves 34.
    size.height = outerHeight - OuterHeight(0);
    size = ZRReuse::CalcGrowingOrientedTextSize(text, size, format, font);
  } else {
    size = ZRReuse::CalcFormattedTextSize(text, size.width, format, font);
  }
  return {OuterWidth(size.width), OuterHeight(size.height)};
}

std::int32_t CZRTextBox::CalcTextWidth() {
  if (TextFormat->WordWrap) return 0;
  // For markup, CalcTextHeight gives back the width it was given, so the width of tagged text is
  // measured by a function of its own.
  if (!TextFormat->HtmlTags) return CalcTextHeight(0).width;
  platform::Text buffer;
  const auto source = SourceOf(GetDisplayText(buffer), TextFormat->Values());
  return OuterWidth(ZRReuse::CalcMarkupTextWidth(source, Font->UsingFont()));
}

// --- drawing ---------------------------------------------------------------------------------

// A text that wraps may be drawn whole though it measures more than the room: a line may be a pixel
// too wide, and lines in the middle may stand out above and below.
static bool HasRoom(const ZRReuse::CMarkupTextSource& source, platform::Size room,
                    const platform::Font* font) {
  const auto& format = source.Format;
  const platform::Size text = ZRReuse::MeasureTextIn(room, source, font);
  if (text.width <= room.width && text.height <= room.height) return true;
  return format.WordWrap && !format.HtmlTags && format.TextOrientation == zrtoDefault &&
         ZRReuse::ShowsAllLines(ZRReuse::WithoutColorTag(source.Text), room, format, font);
}

bool CZRTextBox::HadRoomAsDesigned(const ZRReuse::CMarkupTextSource& source,
                                   platform::Size room) const {
  const auto* const font = Font->UsingFont();
  // With a room 95 wide and a LostWidth of 5, a text 98 wide answers true, since it fits in 100.
  // One 103 wide did not fit before either, so it answers false.
  return !HasRoom(source, room, font) &&
         HasRoom(source, {room.width + LostWidth, room.height}, font);
}

void CZRTextBox::DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) {
  if (shownPart_) return DrawShownPart(device, content);
  platform::Text buffer;
  const bool isOwnText = !AskHandlers(buffer);
  auto source =
      SourceOf(WithJoinedAccents(isOwnText ? GetValueText(buffer) : buffer.view(), buffer),
               TextFormat->Values());
  const ZRReuse::ScopedValue drawing(isDrawingOwnText_, isOwnText);
  // The font selections last to the end of the method and end in reverse order, so they cover the
  // drawing below, and the box's own font is the last of them to be undone.
  std::optional<ZRReuse::FontSelection> ownFont;
  if (Font->HasOwnFont()) ownFont.emplace(device, Font->UsingFont());

  const auto* const report = OwnerReport();
  const bool isOnPage = report && report->DisplayMode() == zrrdmPrintGenerate;
  const bool isMoneyGrid = report && (ShowMoneyLabel || ShowMoneyLine);
  // A box that can grow has no limit of height here, so its font shrinks for the sake of the width
  // alone.
  const platform::Size room{content.Width(), CanGrow ? kAnyHeight : content.Height()};
  const bool shrinksToFit = isOnPage && ShrinkFontToFit;
  std::optional<ZRReuse::ShrunkFontSelection> shrunk, shrunkFigure;
  if (shrinksToFit) shrunk.emplace(device, source, room, Font->UsingFont());
  // Lines that all have room may still part a number. A box that can grow has its height by now,
  // and would cut off the end of a figure that needs more.
  if (!isMoneyGrid && (source.Format.Wraps() || !shrinksToFit))
    ZRReuse::ShowFigureWhole(shrunkFigure, device, source, {content.Width(), content.Height()});
  // This is the last resort, for a box that lost width on the page: the font shrinks when the text
  // would have fitted before the loss.
  if (!shrunk && !shrunkFigure && isOnPage && LostWidth > 0) {
    // The edges may cut a line that doesn't wrap, so only its width counts.
    const std::int32_t line = source.Format.WordWrap ? 0 : Font->UsingFont()->Height();
    // With a room 10 high and a font 14 high, a line that does not wrap is judged by a height of
    // 14. A wrapping text keeps the real 10.
    const platform::Size ofLines{room.width, std::max(room.height, line)};
    if (HadRoomAsDesigned(source, ofLines))
      shrunk.emplace(device, source, ofLines, Font->UsingFont());
  }

  if (isMoneyGrid) {
    DrawMoney(device, source.Text, content, *report);
  } else {
    ZRReuse::DrawTextSource(device, source, content);
  }
}

// --- parts of a text -------------------------------------------------------------------------

// The tags belong to the text, whichever box shows it.
ZRReuse::CTextFormatData CZRTextBox::FormatOf(const TextPart& part) const {
  auto format = TextFormat->Values();
  format.FontWidthRatio = part.widthRatio.value_or(format.FontWidthRatio);
  if (part.textOf) format.HtmlTags = part.textOf->TextFormat->HtmlTags;
  return format;
}

const platform::Font* CZRTextBox::FontOf(const TextPart& part) const {
  const auto* const font = Font->UsingFont();
  return part.points ? font->WithSize(ZRReuse::DoubleToCy(*part.points)) : font;
}

// Markup reads a colour tag itself, and counts it among its characters.
std::u16string_view CZRTextBox::CountedText(std::u16string_view text, const TextPart& part) const {
  // The start and end of a part count in the text that this returns, so the offsets of a plain
  // text leave out the colour tag.
  return FormatOf(part).HtmlTags ? text : ZRReuse::WithoutColorTag(text);
}

ZRReuse::CTextFit CZRTextBox::FitPart(std::u16string_view text, const TextPart& part,
                                      platform::Size content) const {
  const auto* const font = FontOf(part);
  const auto format = FormatOf(part);
  if (!format.HtmlTags) {
    return ZRReuse::CalcTextFitLength(ZRReuse::WithoutColorTag(text).substr(part.start), content,
                                      part.startsParagraph, format, font);
  }
  // Markup is read as a whole, so a page gets to see only some more than it can hold.
  constexpr std::size_t kUsualReach = 8192;
  // The piece doubles until it reaches the end of the text or the fit uses at most half of it, for
  // a fit that ends near the cut may be owed to the cut. If 5000 characters of 8192 fit, that is
  // over 4096, so 16384 are tried, and there 5000 is accepted.
  for (std::size_t reach = kUsualReach;; reach *= 2) {
    const auto markup = std::u16string(part.markupLead).append(text.substr(part.start, reach));
    auto source = SourceOf(markup, format);
    source.Start = part.markupLead.size();
    const auto fit = ZRReuse::CalcMarkupTextFit(source, content, font);
    if (part.start + reach >= text.size() || (!fit.All && fit.Length <= reach / 2)) return fit;
  }
}

platform::Size CZRTextBox::CalcPartSize(std::u16string_view text, const TextPart& part,
                                        std::int32_t outerWidth) const {
  // The size is that of the text from the start of the part to the end of the whole text; part.end
  // plays no role.
  platform::Size size{InnerWidth(outerWidth), 0};
  if (const auto format = FormatOf(part); format.HtmlTags) {
    size.height = FitPart(text, part, {size.width, kAnyHeight}).Height;
  } else {
    const auto rest = CountedText(text, part).substr(part.start);
    size = ZRReuse::CalcFormattedTextSize(rest, size.width, format, FontOf(part));
  }
  return {OuterWidth(size.width), OuterHeight(size.height)};
}

CZRTextBox::TextPart CZRTextBox::PartAfter(std::u16string_view text, const TextPart& part) const {
  // The copy keeps the font size, width ratio and textOf of the part. Its end still equals the new
  // start, so the part is empty until the caller sets an end.
  TextPart next = part;
  next.start = part.end;
  next.startsParagraph = part.endsParagraph;
  if (FormatOf(part).HtmlTags) {
    // The old lead goes in front, so a tag opened several parts ago still holds in the next one.
    next.markupLead = ZRReuse::MarkupLeadOf(
        std::u16string(part.markupLead).append(text.substr(part.start, part.end - part.start)));
  }
  return next;
}

void CZRTextBox::DrawPart(ZRReuse::CDrawDevice& device, const TextPart& part, const Rect& rect) {
  // The scope covers Draw as well, so that DrawContent, if it is reached from there, draws the
  // part and not the whole text.
  const ZRReuse::ScopedValue shown(shownPart_, &part);
  DrawShownPart(device, GetContentRect(rect));
  if (CustomDraw) Draw(device, rect);
}

void CZRTextBox::DrawShownPart(ZRReuse::CDrawDevice& device, const Rect& content) {
  const TextPart& part = *shownPart_;
  platform::Text buffer;
  const auto text = GetWholeText(part, buffer);
  // The text may be shorter now than when it was divided. For a part from 40 to 80 of a text of
  // 30, min gives 30 and nothing is drawn, where substr would throw.
  if (part.start >= std::min(part.end, CountedText(text, part).size())) return;
  // Each piece begins at its top, however the whole text would be aligned.
  auto format = FormatOf(part);
  format.TextAlign = static_cast<ZRTextAlign>(
      (format.TextAlign & ~(ZRReuse::kAlignMiddle | ZRReuse::kAlignBottom)) | ZRReuse::kAlignTop);
  // Formatted lines are stretched to the box's width, which those of the whole text would not be.
  DrawTextOfPart(device, text, part, content, format, ZRReuse::IsPlainFormat(format));
}

void CZRTextBox::DrawFlowingPart(ZRReuse::CDrawDevice& device, std::u16string_view text,
                                 const TextPart& part, const Rect& rect) const {
  // Unlike DrawShownPart, this does not check the part against the text, so its start must not lie
  // beyond the end of the text. The box's alignment is kept, and even a plain format is drawn as
  // formatted lines.
  DrawTextOfPart(device, text, part, GetContentRect(rect), FormatOf(part), false);
}

void CZRTextBox::DrawTextOfPart(ZRReuse::CDrawDevice& device, std::u16string_view text,
                                const TextPart& part, const Rect& content,
                                const ZRReuse::CTextFormatData& format, bool isPlain) const {
  std::optional<ZRReuse::TextColorSelection> tagged;
  if (OLE_COLOR color; !format.HtmlTags && ZRReuse::ParseColorTag(text, color))
    tagged.emplace(device, color);
  text = text.substr(part.start, part.end - part.start);
  const ZRReuse::FontSelection font(device, FontOf(part));
  if (format.HtmlTags) {
    const auto markup = std::u16string(part.markupLead).append(text);
    auto source = SourceOf(markup, format);
    source.Start = part.markupLead.size();
    device.DrawMarkupText(source, content, part.endsParagraph);
  } else if (isPlain) {
    device.DrawTextInRect(text, content, format);
  } else {
    device.DrawFormatText(text, content, format, part.startsParagraph, part.endsParagraph);
  }
}

// The grid of digits covers the paddings.
void CZRTextBox::DrawMoney(ZRReuse::CDrawDevice& device, std::u16string_view text,
                           const Rect& content, const CZRReport& report) const {
  const Rect rect{content.left - PaddingLeft, content.top - PaddingTop,
                  content.right + PaddingRight, content.bottom + PaddingBottom};
  // A cell of an export file holds the whole text, not its digits one by one.
  if (device.GetDeviceKind() == ZRReuse::DeviceKind::CellExport) {
    const ZRReuse::CTextFormatData format{.TextAlign =
                                              ShowMoneyLine ? zrtaMiddleRight : zrtaMiddleCenter};
    return ZRReuse::DrawTextByFormat(device, text, rect, format);
  }
  const ZRReuse::CMoneyGrid grid{report.ShowMoneyDigit, report.UnitToPixels(report.ShowMoneyWidth),
                                 report.ShowMoneyLineColor, report.ShowMoneySepLineColor};
  // DrawContent comes here with at least one of the two settings on, so no label means a value
  // cell, and a label without the line means a title cell.
  const auto draw = !ShowMoneyLabel  ? ZRReuse::DrawMoneyValueCell
                    : !ShowMoneyLine ? ZRReuse::DrawMoneyTitleCell
                                     : ZRReuse::DrawMoneyTitleValueCell;
  draw(device, rect, grid, text);
}

}  // namespace ZRDefine
