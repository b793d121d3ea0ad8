/*
 * Replays the draw records of a finished page on devices that catch its texts instead of painting
 * the page. TextDevice reduces the kinds of text call to three: texts with a rectangle, markup,
 * and labels that have just a point. Its subclasses look for one record, gather text for copying,
 * or redraw selected texts on another device. Replacing a text finds its record by index, writes
 * the page's records anew and notes the correction, which can be carried over to another set of
 * pages.
 */
#include "Print/Pages/PageTexts.h"

#include <functional>

#include "Print/Pages/PageReplay.h"
#include "Print/Records/RecordBuffer.h"
#include "Reuse/Draw/CMarkupText.h"
#include "Reuse/Draw/CMarkupTextSource.h"
#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/ColorNames.h"
#include "Reuse/Draw/DrawShape.h"
#include "Reuse/Draw/Selections.h"
#include "platform/fonts/signs.h"

namespace ZRPrint {
namespace {

// The strict comparisons leave out rectangles that share just an edge: a selection that ends at 10
// does not touch a place that starts at 10. A selection without width can still touch a place
// around it.
bool Touches(const Rect& selection, const Rect& rect) {
  return selection.left < rect.right && selection.right > rect.left &&
         selection.top < rect.bottom && selection.bottom > rect.top;
}

// A page is replayed on this device to learn its texts. It paints nothing.
class TextDevice : public CDrawDevice {
 public:
  using Drawing = std::function<void(CDrawDevice&)>;
  // The drawing repeats the same call on another device. It holds its arguments by reference, so
  // it must run before SeeText returns.
  virtual void SeeText(std::u16string_view text, const Rect& place, const Drawing& draw) = 0;
  // What stands before the start are tags of earlier pieces, which still count.
  virtual void SeeMarkup(const CMarkupTextSource& source, const Rect& place, const Drawing& draw) {
    SeeText(source.Text.substr(std::min(source.Start, source.Text.size())), place, draw);
  }
  virtual void SeeLabel(std::u16string_view /*text*/, Point, double /*angle*/) {}

  DeviceKind GetDeviceKind() const override { return DeviceKind::Painter; }

  void DrawLabelText(std::u16string_view text, std::int32_t x, std::int32_t y) override {
    SeeLabel(text, {x, y}, 0);
  }
  void DrawRotateText(std::u16string_view text, std::int32_t x, std::int32_t y,
                      double angle) override {
    SeeLabel(text, {x, y}, angle);
  }
  void DrawTextInRect(std::u16string_view text, const Rect& rect,
                      const CTextFormatData& format) override {
    SeeText(text, rect, [&](CDrawDevice& device) { device.DrawTextInRect(text, rect, format); });
  }
  void DrawFormatText(std::u16string_view text, const Rect& rect, const CTextFormatData& format,
                      bool starts, bool ends) override {
    SeeText(text, rect,
            [&](CDrawDevice& device) { device.DrawFormatText(text, rect, format, starts, ends); });
  }
  void DrawOrientedText(std::u16string_view text, const Rect& rect,
                        const CTextFormatData& format) override {
    SeeText(text, rect, [&](CDrawDevice& device) { device.DrawOrientedText(text, rect, format); });
  }
  void DrawAngleText(std::u16string_view text, const Rect& rect,
                     const CTextFormatData& format) override {
    SeeText(text, rect, [&](CDrawDevice& device) { device.DrawAngleText(text, rect, format); });
  }
  void DrawMarkupText(const CMarkupTextSource& source, const Rect& rect, bool ends) override {
    SeeMarkup(source, rect,
              [&](CDrawDevice& device) { device.DrawMarkupText(source, rect, ends); });
  }
};

class TextFinder final : public TextDevice {
 public:
  using Test = std::function<bool(const CPageText&)>;

  // Answers the first text of the page that passes the test.
  static std::optional<CPageText> Find(const CPageRecords& records, const Test& test) {
    TextFinder finder(test);
    CRecordPlayer player(finder, records.Resources());
    ForEachRecord(records.Bytes(), [&](std::uint16_t number, std::string_view values) {
      // Once a text is found, the remaining records are walked but not played, so a later match
      // cannot take its place. The count goes up for records of every kind, because
      // ReplaceRecordText compares it with its own index over the same records.
      if (!finder.found_) player.Play<RecordForm::Memory>(number, values);
      ++finder.record_;
    });
    return finder.found_;
  }

 private:
  explicit TextFinder(const Test& test) : test_(test) {}

  void SeeText(std::u16string_view text, const Rect& place, const Drawing&) override {
    if (const CPageText seen{place, text, record_}; test_(seen)) found_ = seen;
  }

  const Test& test_;
  std::size_t record_ = 0;
  std::optional<CPageText> found_;
};

class TextCollector final : public TextDevice {
 public:
  explicit TextCollector(const Rect& selection) : Selected{selection, {}}, selection_(selection) {}

  void SeeText(std::u16string_view text, const Rect& place, const Drawing&) override {
    AddText(platform::WithSigns(text, CurrentFont()->Description().name), place);
  }

  // The whole source is parsed, so that tags before the start still set the fonts, but characters
  // before it are cut off. With the start at character 4, a text run from 0 to 10 gives characters
  // 4 to 9.
  void SeeMarkup(const CMarkupTextSource& source, const Rect& place, const Drawing&) override {
    const ZRReuse::CMarkupText markup(source.Text, CurrentFont());
    std::u16string text;
    for (const ZRReuse::CMarkupRun& run : markup.Runs()) {
      const std::size_t start = std::max(run.Start, markup.CharacterAt(source.Start));
      if (run.Kind == ZRReuse::CMarkupRun::Kind::Text && start < run.End)
        text += platform::WithSigns(markup.Characters().substr(start, run.End - start),
                                    run.Style.Font->Description().name);
    }
    AddText(text, place);
  }

  // Rich text widens the selected area, but is not copied.
  void DrawRichText(const CRichText&, const Rect& place, std::int32_t, std::int32_t) override {
    AddText(u"", place);
  }

  CSelectedText Selected;

 private:
  // The limit counts from the first text of the line: with that at 100, a top of 106 is still on
  // the line and 107 begins a new one.
  static constexpr std::int32_t kLineTolerance = 6;

  void AddText(std::u16string_view text, const Rect& place) {
    if (!Touches(selection_, place)) return;
    Rect& area = Selected.Area;
    area = {std::min(area.left, place.left), std::min(area.top, place.top),
            std::max(area.right, place.right), std::max(area.bottom, place.bottom)};
    if (text.empty()) return;
    // The next column of a page begins above the last line of the one before.
    const bool isNewLine = place.top > lineTop_ + kLineTolerance || place.bottom <= lineTop_;
    // Updating this for texts on the same line too would let a row of small steps downwards pass
    // as one line.
    if (isNewLine) lineTop_ = place.top;
    if (!Selected.Text.empty()) Selected.Text += isNewLine ? u"\r\n" : u" ";
    Selected.Text += text;
  }

  const Rect selection_;
  std::int32_t lineTop_ = 0;
};

class TextHighlighter final : public TextDevice {
 public:
  TextHighlighter(CDrawDevice& target, const Rect& selection)
      : target_(target), selection_(selection) {}

  void SeeText(std::u16string_view, const Rect& place, const Drawing& draw) override {
    if (!Touches(selection_, place)) return;
    target_.FillRect(place, backColor_);
    Draw(draw);
  }

  // A label has no rectangle, so its anchor point decides whether it is selected. Its box is
  // measured and then turned about the anchor: at (100, 50), 40 by 12 and with an angle of 0, the
  // far corner is (140, 62).
  void SeeLabel(std::u16string_view text, Point at, double angle) override {
    if (!selection_.Contains(at)) return;
    const Size size = ZRReuse::CMeasureFont(CurrentFont()).MeasureText(text);
    const auto turn =
        platform::Transform::Rotation(angle).Then(platform::Transform::Translation(at.x, at.y));
    const auto corner = [&](double x, double y) {
      const platform::RealPoint point = turn.Of(x, y);
      return Point{static_cast<std::int32_t>(point.x), static_cast<std::int32_t>(point.y)};
    };
    const Point corners[] = {at, corner(size.width, 0), corner(size.width, size.height),
                             corner(0, size.height)};
    const ZRReuse::PenSelection pen(target_, CPenData{0});
    const ZRReuse::FillColorSelection fill(target_, backColor_);
    ZRReuse::DrawPolygon(target_, corners);
    Draw([&](CDrawDevice& device) { device.DrawRotateText(text, at.x, at.y, angle); });
  }

  // The clips are passed on so that a highlighted text is cut off where the page cuts it.
  void PushClipRect(const Rect& rect) override { target_.PushClipRect(rect); }
  void PopClipRect() override { target_.PopClipRect(); }

 private:
  // Fonts chosen by the records reach this device and not the target, so the current one is handed
  // over before each drawing.
  void Draw(const Drawing& draw) {
    const ZRReuse::FontSelection font(target_, CurrentFont());
    const ZRReuse::TextColorSelection color(target_, textColor_);
    draw(target_);
  }

  const OLE_COLOR backColor_ = ZRReuse::ResolveSystemColor(0x8000000D);
  const OLE_COLOR textColor_ = ZRReuse::ResolveSystemColor(0x8000000E);
  CDrawDevice& target_;
  const Rect selection_;
};

}  // namespace

std::optional<CPageText> FindTextRecordAt(const CGeneratedPage& page, Point point) {
  // The content is cast without a check, so the page must have content and it must be
  // CPageRecords. Where places overlap, the text recorded first wins.
  return TextFinder::Find(static_cast<const CPageRecords&>(*page.Content),
                          [=](const CPageText& text) { return text.Place.Contains(point); });
}

// A text is the last value of its record, so all that stands before it stays.
void ReplaceRecordText(CGeneratedPage& page, std::size_t record, std::u16string_view text) {
  const auto& old = static_cast<const CPageRecords&>(*page.Content);
  // The text found points into the bytes of the old records, which the cut below relies on. When
  // nothing is found, the page stays untouched and no correction is noted.
  const auto found =
      TextFinder::Find(old, [=](const CPageText& each) { return each.Record == record; });
  if (!found) return;
  page.Corrections.push_back({found->Place, std::u16string(found->Text), std::u16string(text)});
  std::string bytes;
  std::size_t index = 0;
  ForEachRecord(old.Bytes(), [&](std::uint16_t number, std::string_view values) {
    std::string changed;
    if (index++ == record) {
      // If the values take 40 bytes and their text starts at byte 24, the first 24 are kept, and a
      // new text of five characters adds 10.
      changed.assign(values.data(), reinterpret_cast<const char*>(found->Text.data()));
      values = changed.append(reinterpret_cast<const char*>(text.data()), text.size() * 2);
    }
    char header[kRecordHeader];
    RecordWriter<RecordForm::Memory> writer(header);
    writer(number), writer(static_cast<std::uint32_t>(kRecordHeader + values.size()));
    bytes.append(header, kRecordHeader).append(values);
  });
  page.Content = old.With(platform::Chunks().Store(bytes));
}

bool HasCorrections(const CPageSet& pages) {
  return std::ranges::any_of(pages.Pages,
                             [](const auto& page) { return !page.Corrections.empty(); });
}

bool HasUnsavedCorrections(const CPageSet& pages) {
  // A count is enough because ReplaceRecordText appends corrections and removes none: three of
  // them with two saved give true.
  return std::ranges::any_of(pages.Pages, [](const auto& page) {
    return page.Corrections.size() > page.SavedCorrections;
  });
}

void CarryCorrections(const CPageSet& from, CPageSet& to) {
  // Pages are matched by position, and those that just one set has are left alone. The two sets
  // must be different objects, since ReplaceRecordText appends to the corrections of the target
  // page while those of the source page are being walked.
  for (std::size_t i = 0; i < std::min(from.Pages.size(), to.Pages.size()); ++i) {
    CGeneratedPage& page = to.Pages[i];
    // The order matters for a text corrected twice: once A has become B, the correction from B to
    // C finds B on the new page.
    for (const CTextCorrection& correction : from.Pages[i].Corrections) {
      const auto found = TextFinder::Find(
          static_cast<const CPageRecords&>(*page.Content), [&](const CPageText& text) {
            return text.Place == correction.Place && text.Text == correction.Before;
          });
      if (found) ReplaceRecordText(page, found->Record, correction.After);
    }
  }
}

CSelectedText GetTextInRect(const CGeneratedPage& page, const Rect& selection) {
  TextCollector collector(selection);
  if (!selection.IsEmpty()) PlayPageRecords(page, collector);
  return std::move(collector.Selected);
}

void HighlightTexts(const CGeneratedPage& page, CDrawDevice& device, const Rect& selection) {
  TextHighlighter highlighter(device, selection);
  PlayPageRecords(page, highlighter);
}

}  // namespace ZRPrint
