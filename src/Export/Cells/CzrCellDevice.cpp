/*
 * Makes cell records and bands of what is drawn on a page. Plain, markup and rich texts all end in
 * DrawTextInRect, which clips the place, adds a style, and then decides between a number and a
 * text; pictures take a similar path of their own. The results gather in page_, while styles and
 * picture sources go to the shared collection and are named by index. TakeContent hands the page
 * over and leaves an empty one, and InsertContent copies a finished page into the present one.
 * Since it copies the indices unchanged, both pages need the same collection.
 */
#include "Export/Cells/CzrCellDevice.h"

#include <stdexcept>
#include <utility>

#include "Export/Cells/CellTexts.h"
#include "Reuse/Draw/CMarkupTagParser.h"
#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/ColorNames.h"
#include "Reuse/Draw/CutFigure.h"
#include "Reuse/Draw/FigureText.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Format/ColorTag.h"
#include "Reuse/RichText/CRichText.h"
#include "platform/fonts/signs.h"
#include "platform/memory/large_pages.h"

namespace ZRExport {

using ZRPrint::ExportedControl;

// This runs for every cell, where a cast that looks up the class would take a tenth of the export.
static ZRDefine::CZRTextBox* TextBoxOf(const ExportedControl& control) {
  // The cast is unchecked, so each type that leads to it must belong to a class derived from
  // CZRTextBox. Without a default label a compiler can warn when a new type has no case.
  switch (control.Definition.ControlType) {
    case zrctStaticBox:
    case zrctSystemVarBox:
    case zrctFieldBox:
    case zrctSummaryBox:
    case zrctMemoBox: return static_cast<ZRDefine::CZRTextBox*>(&control.Definition);
    case zrctShapeBox:
    case zrctRichTextBox:
    case zrctPictureBox:
    case zrctSubReport:
    case zrctLine:
    case zrctChart:
    case zrctBarcode:
    case zrctFreeGrid: return nullptr;
  }
  return nullptr;
}

// A page shows these texts whole, in smaller letters where it must.
static bool ShrinksOnPages(const ZRDefine::CZRTextBox& box, std::u16string_view text,
                           std::int32_t width, const platform::Font* font) {
  if (ZRReuse::IsShort(text, width, font)) return false;
  return box.ShrinkFontToFit || (ZRReuse::IsFigure(text) && !ZRReuse::IsLongList(text));
}

static CellRecord RecordOf(const ExportedControl& control) {
  CellRecord record;
  record.Place = control.Place;
  record.FillsCell = control.FillsCell;
  record.IsShape = control.Definition.ControlType == zrctShapeBox;
  return record;
}

Rect CzrCellDevice::VisiblePart(const Rect& rect) const {
  // The clip applies to the moved rectangle. With an offset of 100, a control from 10 to 60 lies
  // at 110 to 160, and a clip that ends at 150 leaves 110 to 150.
  return rect.MovedBy(ViewOffset.x, ViewOffset.y).IntersectedWith(Clip());
}

bool CzrCellDevice::Place(CellRecord& record, bool isEmpty) const {
  // The full width has to be read before the clipped place replaces it.
  const std::int32_t width = record.Place.Width();
  record.Place = VisiblePart(record.Place);
  const std::int32_t visible = record.Place.Width();
  if (record.Place.IsEmpty()) return false;
  if (record.FillsCell || visible > collection_.Tolerance.Column) return true;
  // A sliver no wider than the tolerance stays only if it has content and at least half of it is
  // visible. With a tolerance of 3, a text 5 wide of which 2 are visible stays, but one 20 wide of
  // which 3 are visible goes.
  const bool isClippedAway = visible < width / 2;
  return !isEmpty && !isClippedAway;
}

// Most controls look as they did the last time, which spares the search.
std::uint32_t CzrCellDevice::AddStyle(const ExportedControl& control, CellStyle style) {
  CellStyles& styles = collection_.Styles;
  style.BackColor = ZRReuse::ResolveSystemColor(control.BackColor);
  if (collection_.Capabilities.Frames) style.Frame = FrameOfControl(control);
  if (control.Memo >= 0) {
    const CellStyle& last = styles.Cells[control.Memo];
    // The number format is read from the box only while Memo is negative. Later calls take it from
    // the last style, and must do so before the comparison, or a box with a format would never
    // match.
    style.NumberFormat = last.NumberFormat;
    if (style == last) return control.Memo;
  } else if (auto* const box = collection_.Capabilities.Numbers ? TextBoxOf(control) : nullptr) {
    const std::u16string format = box->_ExportXlsFormat().str();
    style.NumberFormat = styles.NumberFormats.Add(
        box->TextFormat->HtmlTags ? ZRReuse::StripMarkupTags(format) : format);
  }
  return control.Memo = styles.Cells.Add(style);
}

// A line that the cell gets would else stand beside the text, or spoil a barcode.
void CzrCellDevice::ReachLines(CellRecord& record, const ExportedControl& control) const {
  if (!collection_.Capabilities.Frames) return;
  // This replaces the place that Place has clipped, so it must come after the test for slivers,
  // which is about the control's own width.
  record.Place = VisiblePart(PlaceUpToLines(control));
}

bool CzrCellDevice::AddFrame(const ExportedControl& control) {
  // True means that a band stands for the control's frame, so a caller with no text needs no
  // record. The band itself may still be clipped away.
  if (!control.HoldsOthers || !collection_.Capabilities.Frames) return false;
  AddBand(control.Place, {.BackColor = ZRReuse::ResolveSystemColor(control.BackColor),
                          .Frame = FrameOfBorder(control.Definition.Border->Values())});
  return true;
}

void CzrCellDevice::AddBand(const Rect& place, const BandStyle& style) {
  const Rect visible = VisiblePart(place);
  if (visible.IsEmpty()) return;
  page_.Bands.push_back({visible, collection_.Styles.Bands.Add(style), /*IsSection=*/false});
}

void CzrCellDevice::AddRecord(const CellRecord& record) {
  platform::GrowInLargePages(page_.Cells, 1);
  page_.Cells.push_back(record);
}

void CzrCellDevice::AddText(CellRecord record, std::u16string_view text) {
  // Start and Length have 32 bits, and this check keeps both within range. With 10 characters on
  // the page, a text of 5 gets Start 10 and Length 5.
  if (page_.Texts.size() + text.size() > UINT32_MAX) throw std::length_error("too much text");
  record.Text = {static_cast<std::uint32_t>(page_.Texts.size()),
                 static_cast<std::uint32_t>(text.size())};
  platform::GrowInLargePages(page_.Texts, text.size());
  page_.Texts += text;
  AddRecord(record);
}

// --- what the page tree draws ------------------------------------------------------------------

void CzrCellDevice::AddBandRecord(const ZRPrint::ExportedBand& band) {
  const Rect place = VisiblePart(band.Place);
  if (place.IsEmpty()) return;
  page_.Bands.push_back(
      {place, collection_.Styles.Bands.Add(StyleOfBand(band)), /*IsSection=*/!band.IsBesideRows});
}

void CzrCellDevice::AddFreeCellRecord(const Rect& cell, const GridPens& lines,
                                      OLE_COLOR backColor) {
  if (!collection_.Capabilities.Frames) return;
  AddBand(cell,
          {.BackColor = ZRReuse::ResolveSystemColor(backColor), .Frame = FrameOfLines(lines)});
}

void CzrCellDevice::AddPictureRecord(const ExportedControl& control,
                                     const std::function<void(CDrawDevice&)>& draw) {
  CellRecord record = RecordOf(control);
  if (!collection_.Capabilities.Pictures || !Place(record, collection_.OnlyPureText)) return;
  AddFrame(control);
  record.Style = AddStyle(control, {.Wraps = true});
  if (collection_.OnlyPureText) return AddText(record, {});

  // The record's place includes the view offset, but the control draws in coordinates without it,
  // so the offset is taken off again. This comes before ReachLines, so the picture isn't stretched
  // to the lines.
  const Rect visible = record.Place.MovedBy(-ViewOffset.x, -ViewOffset.y);
  record.Kind = CellKind::Picture;
  record.Picture = collection_.Pictures.AddSource(
      visible, control.BackColor, record.IsShape, [&](CDrawDevice& device) {
        // The picture is drawn on another device, which has to be given the font and text colour
        // that are selected on this one.
        const ZRReuse::FontSelection font(device, CurrentFont());
        const ZRReuse::TextColorSelection color(device, textColors_.back());
        draw(device);
      });
  ReachLines(record, control);
  AddRecord(record);
}

void CzrCellDevice::AddSheetReport(ZRDefine::CZRReport& report) {
  auto& waiting = collection_.SheetReports;
  // Reports are compared by address, so two separate ones with equal contents both stay.
  const auto isSame = [&](const auto& other) { return other.get() == &report; };
  if (std::ranges::none_of(waiting, isSame)) waiting.emplace_back(&report);
}

void CzrCellDevice::DrawTextInRect(std::u16string_view text, const Rect& rect,
                                   const Format& format) {
  if (!CurrentControl) return;
  const platform::FontDescription& font = CurrentFont()->Description();
  if (!collection_.Capabilities.SymbolFonts && !platform::SymbolsOf(font.name).empty() &&
      !format.HtmlTags) {
    platform::FontDescription plain = font;
    plain.name = u"Times New Roman";
    plain.charset = 0;
    const ZRReuse::FontSelection selected(*this, Font::Get(plain));
    // The second pass gets the signs as ordinary characters in a plain font. It must not meet a
    // symbol font again, or the calls would not end.
    return DrawTextInRect(platform::WithSigns(text, font.name), rect, format);
  }
  CellRecord record = RecordOf(*CurrentControl);
  if (!Place(record, text.empty())) return;
  if (AddFrame(*CurrentControl) && text.empty()) return;
  ReachLines(record, *CurrentControl);
  const bool wraps = format.Wraps();
  auto* const box = collection_.Capabilities.Numbers ? TextBoxOf(*CurrentControl) : nullptr;
  const bool isTurned = format.TextOrientation != zrtoDefault || format.TextAngle != 0;
  // Since box is null for files without numbers, only files with numbers get the mark for
  // shrinking. The test of box also guards its use below.
  const bool mayShrink = box && !wraps && !isTurned;
  record.Style =
      AddStyle(*CurrentControl,
               {.Font = CurrentFont(),
                .TextColor = ZRReuse::ResolveSystemColor(textColors_.back()),
                .Align = format.TextAlign & 0xFF,
                .Wraps = wraps,
                .Shrinks = mayShrink && ShrinksOnPages(*box, text, rect.Width(), CurrentFont()),
                .Orientation = format.TextOrientation});

  std::u16string plain;
  // The view now refers to plain, which therefore has to live until the text is stored.
  if (format.HtmlTags) text = plain = ZRReuse::StripMarkupTags(text);
  const CellStyles& styles = collection_.Styles;
  // AddStyle has filled in the format, so this can only be read after it.
  const auto& numberFormat = styles.NumberFormats[styles.Cells[record.Style].NumberFormat];
  if (const auto number = box ? GetShownNumber(*box, text, numberFormat) : std::nullopt) {
    record.Kind = CellKind::Number;
    // Number and Picture share their storage, and Kind tells which of them holds.
    record.Number = *number;
    return collection_.OnlyGridColumns ? AddText(record, text) : AddRecord(record);
  }
  if (collection_.Capabilities.Overflow && !wraps && !text.empty()) {
    const ZRReuse::CMeasureFont font(CurrentFont(), format.FontWidthRatio);
    // The control's full width counts, not the clipped one: a text 120 wide in a control of 100
    // overflows even where less of it is visible.
    record.Overflows = font.MeasureText(text).width > rect.Width();
  }
  // The lowest two colours are that of the device and that of the control.
  constexpr std::size_t kUsualColors = 2;
  const bool hasOwnColor = textColors_.size() > kUsualColors;
  if (hasOwnColor && !collection_.Capabilities.Colors &&
      LacksMinus(CurrentControl->Definition, text)) {
    // An amount of -12.5 shown as a red 12.50 becomes -12.50 here.
    return AddText(record, u'-' + std::u16string(text));
  }
  AddText(record, text);
}

void CzrCellDevice::DrawMarkupText(const ZRReuse::CMarkupTextSource& source, const Rect& rect,
                                   bool) {
  std::u16string_view text = source.Text;
  OLE_COLOR color = 0;
  ZRReuse::ParseColorTag(text, color);
  const ZRReuse::TextColorSelection tagged(*this, color);
  // The difference in size is the length of the tag. If 16 of 20 characters are left, a Start of 0
  // becomes 4, while one of 10 stays. The limit below turns a Start past the end into an empty
  // text, where substr would throw.
  const std::size_t start = std::max(source.Start, source.Text.size() - text.size());
  DrawTextInRect(source.Text.substr(std::min(start, source.Text.size())), rect, source.Format);
}

void CzrCellDevice::DrawRichText(const ZRReuse::CRichText& text, const Rect& rect, std::int32_t,
                                 std::int32_t) {
  if (!CurrentControl) return;
  const ZRReuse::FontSelection font(*this, CurrentControl->Definition.Font->UsingFont());
  DrawTextInRect(text.PlainText(), rect, {.WordWrap = 1, .TextAlign = zrtaTopLeft});
}

// --- whole pages -------------------------------------------------------------------------------

std::unique_ptr<ZRPrint::PageContent> CzrCellDevice::TakeContent() {
  auto page = std::make_unique<CCellPage>(std::exchange(page_, {}));
  // Spare room adds up over many pages. The one endless page is not worth the copy that frees it.
  if (!pageSet_.Endless) page->Cells.shrink_to_fit();
  return page;
}

void CzrCellDevice::InsertContent(const ZRPrint::PageContent& content) {
  const auto& page = static_cast<const CCellPage&>(content);
  for (CellBand band : page.Bands) {
    band.Place = VisiblePart(band.Place);
    if (!band.Place.IsEmpty()) page_.Bands.push_back(band);
  }
  for (CellRecord record : page.Cells) {
    if (!Place(record, record.IsEmpty())) continue;
    if (record.Text.Length > 0) {
      // Start counts within the page that holds the text, so the characters are copied and counted
      // anew. After 300 characters on this page, a Start of 0 becomes 300. Numbers that kept their
      // text take this way too.
      AddText(record, page.TextOf(record));
    } else {
      AddRecord(record);
    }
  }
}

}  // namespace ZRExport
