/*
 * Lays out a control's content in a nested page run and copies the resulting pages onto the
 * parent's, piece by piece. Measuring enters at GetGrowSize, which calls GenerateNested and keeps
 * the result in contents_ under the section's measure key. The other measuring answers only read
 * that entry, so they tell little until GetGrowSize has run. RunNested pairs each generated page
 * with a place counted from the control's top. Drawing enters at OutputOnPage and goes through
 * DrawContent and DrawFramed to DrawPiece. The runs share pages_ and device_, so RunNested empties
 * the page set before it returns.
 */
#include "Print/Nested/CPrntCompositControl.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "Print/PageTree/CPrntReport.h"
#include "Print/PrintEngine/CPrintEngine.h"
#include "Reuse/Draw/Selections.h"

namespace ZRPrint {

CPrntCompositControl::CPrntCompositControl(CPrntCellRoot& cell, ZRDefine::CZRControl& control)
    : CPrntControl(cell, control), pages_(false, &Run.PageSet) {
  CanGrow = true;
}

bool CPrntCompositControl::MayGoOn() const { return !Cell.Section.IsPageRepeated(); }

// --- measuring -------------------------------------------------------------------------------

Size CPrntCompositControl::GetGrowSize() {
  const auto& counted = contents_[Cell.Section.GetMeasureKey()];
  // Outside measuring, content that is already kept answers at once; only the width comes fresh
  // from the control.
  if (counted && !Cell.Section.IsMeasuring()) return {Width, counted->size.height};
  // Compared again after the run: a difference means that the content has read something bound to
  // this pass.
  const std::int64_t reads = Run.GetPassBoundReads();
  auto content = std::make_unique<Content>(GenerateNested());
  // Only in drawing have pages their count, and handlers may do something else then. Each pass over
  // the columns has other page numbers.
  if (Run.GetPassBoundReads() != reads || Cell.Section.Tree.HasSeveralPasses()) {
    Cell.Section.RemeasureWhenDrawing();
  }
  const std::int32_t height = content->size.height;
  // OutputOnPage lays repeated content out anew, so only places and sizes are kept here and the
  // pages are released.
  if (!MayGoOn()) {
    for (Piece& piece : content->pieces) piece.page = {};
  }
  contents_[Cell.Section.GetMeasureKey()] = std::move(content);
  return {Width, height};
}

void CPrntCompositControl::DropKeyState(std::int32_t key) {
  CPrntControl::DropKeyState(key);
  // The entry stays but becomes null, which the readers take for not measured.
  if (auto* const content = contents_.Find(key)) content->reset();
}

std::int32_t CPrntCompositControl::GetLeastHeight(bool stretches) {
  const auto& content = contents_[Cell.Section.GetMeasureKey()];
  if (!stretches || !content) return Rectangle.Height();
  return std::min(content->size.height, Rectangle.Height());
}

// What the designed height hides on one page stays hidden on several.
std::int32_t CPrntCompositControl::GetGrowthOverPages() {
  const auto& content = contents_[Cell.Section.GetMeasureKey()];
  std::int32_t growth = 0;
  // Adds up what each page break costs: the gap between two pieces, the repeated titles and
  // another frame. With a BaseHeight of 100, a first piece ending at 60, the next starting at 80,
  // titles of 10 and a frame of 2, growth is 20 + 10 + 2 = 32. If the second piece ends at 140,
  // then 140 - 32 = 108 passes the designed height, and later breaks no longer count.
  for (std::size_t i = 1; content && i < content->pieces.size(); ++i) {
    const std::int32_t end = content->pieces[i - 1].bottom;
    if (end - growth >= BaseHeight) break;
    growth += content->pieces[i].top - end + content->titleHeight + Definition->OuterHeight(0);
  }
  return growth;
}

bool CPrntCompositControl::IsBlank(const Piece& piece) const {
  // RunNested adds the frame to each bottom, so a page that used no height gives a piece just as
  // high as the frame.
  return piece.bottom - piece.top <= Definition->OuterHeight(0);
}

std::optional<CPrntControl::Shown> CPrntCompositControl::GetShown() {
  const auto& content = contents_[Cell.Section.GetMeasureKey()];
  if (!content) return std::nullopt;
  const auto first =
      std::ranges::find_if(content->pieces, [this](const Piece& piece) { return !IsBlank(piece); });
  if (first == content->pieces.end()) return std::nullopt;
  return Shown{Rectangle.top + first->top, Rectangle.top + content->size.height};
}

// The pieces of a row make room for the parent's pages once they have been copied there.
void CPrntCompositControl::EndOccurrence() {
  const std::int32_t key = Cell.Section.GetMeasureKey();
  // Content under a key of zero or below stays, as in the blocks of a free grid, whose keys are 0
  // or negative.
  if (Run.Drawing && key > 0) contents_[key].reset();
}

bool CPrntCompositControl::IsEmpty() {
  const auto& content = contents_[Cell.Section.GetMeasureKey()];
  return content && content->pieces.empty();
}

// The nested pages lie as the parent's do, with margins that leave the inside of the control.
CPageLayout CPrntCompositControl::GetNestedLayout(std::int32_t width) const {
  CPageLayout layout{.Setup = Run.Layout.Setup};
  PageSetupRecord& setup = layout.Setup;
  const Rect inside = Definition->GetContentRect({0, 0, width, 0});
  setup.PageHeight = Run.Layout.GetLogicalPageRect(1).Height();
  setup.LeftMargin = Run.Content.left + Rectangle.left + inside.left;
  // The right margin takes what is left: a page width of 800, a left margin of 100 and an inside
  // of 300 give 400.
  setup.RightMargin = setup.PageWidth - setup.LeftMargin - inside.Width();
  if (MayGoOn()) {
    setup.TopMargin += Cell.Section.GetReservedTop() + inside.top;
    // The rectangle above has no height, so inside.bottom is negative: a lower frame of 3 gives
    // -3, and subtracting it adds 3 to the margin.
    setup.BottomMargin += Cell.Section.GetReservedBottom() - inside.bottom;
  } else {
    setup.TopMargin = setup.BottomMargin = 0;
  }
  return layout;
}

CPrntCompositControl::Piece CPrntCompositControl::MakePieceAfter(const Piece* before) const {
  // Handlers of the sections that reserve room must not take the nested run for their own.
  const auto following = CPrintEngine::Of(Run.Report).FollowNestedRun(Run);
  PagePiece room{before ? before->pageEnd : 0};
  if (MayGoOn()) {
    // Each place follows from the one before, so pieces can only be made in order.
    room = before ? GetPieceAfter({before->top, before->pageEnd}) : GetFirstPiece();
  } else {
    room.bottom = room.top + Definition->OuterHeight(Run.GetLogicalPageRect().Height());
  }
  Piece piece;
  piece.top = room.top;
  piece.pageEnd = room.bottom;
  return piece;
}

// The section may have begun some pages before the control does.
std::int32_t CPrntCompositControl::GetFirstPageNumber() const {
  CPrntSectionRoot& section = Cell.Section;
  if (!MayGoOn()) return Run.GetPageNumber();
  std::int32_t number = section.Divider.GetFirstPageNumber();
  // Steps from page end to page end and counts those at or above the control. With a first number
  // of 5, ends at 100, 200 and 300 and a top of 250, the answer is 7. A control that starts
  // exactly at a page end belongs to the next page.
  for (std::int32_t y = 0;
       y < Rectangle.top && (y = section.Divider.GetPageEnd(y)) <= Rectangle.top;)
    ++number;
  return number;
}

CPrntCompositControl::Content CPrntCompositControl::RunNested(
    ZRDefine::CZRReport& report, std::int32_t width, Numbering numbering,
    const std::function<void(CPageRun&)>& generate) {
  Content content;
  auto& pieces = content.pieces;
  // Makes missing pieces up to the index. The reference holds only until a later call adds another
  // piece.
  const auto pieceAt = [&](std::size_t index) -> Piece& {
    while (pieces.size() <= index) {
      pieces.push_back(MakePieceAfter(pieces.empty() ? nullptr : &pieces.back()));
    }
    return pieces[index];
  };
  const std::int32_t frame = Definition->OuterHeight(0);
  NestedPlace place;
  place.Layout = GetNestedLayout(width);
  place.GetRoom = [&](std::int32_t page) {
    const Piece& piece = pieceAt(page);
    return piece.pageEnd - piece.top - frame;
  };
  place.MayUseMargins = MayGoOn();
  // The number before the first page is handed over, so a nested run that starts on the parent's
  // page 7 gets 6.
  if (numbering == Numbering::OfParent) place.PageNumberBefore = GetFirstPageNumber() - 1;

  if (!device_) device_ = Run.Device.CreateNestedDevice(pages_);
  pages_.Endless = Run.PageSet.Endless;
  CPageRun run(Run, std::move(place), report, *device_, pages_);
  {
    const auto following = CPrintEngine::Of(report).FollowNestedRun(run);
    generate(run);
  }

  // The run must have left at least one page, because the first page or the last piece is read
  // below without asking.
  const std::size_t count = MayGoOn() ? pages_.Pages.size() : 1;
  for (std::size_t i = 0; i < count; ++i) {
    Piece& piece = pieceAt(i);
    piece.page = std::move(pages_.Pages[i]);
    const PageSetupRecord& used = piece.page.Setup;
    // Example: a top of 100, a page height of 300 with margins of 40 and 60, and a frame of 4 give
    // a bottom of 304.
    piece.bottom = piece.top + used.PageHeight - used.TopMargin - used.BottomMargin + frame;
  }
  // GetRoom may have been asked about pages that were not generated in the end; their pieces go.
  pieces.resize(count);
  pages_.Pages.clear();
  // The exchange leaves an empty list, so that the next run does not inherit these bookmarks.
  content.bookmarks = std::exchange(pages_.Bookmarks, {});

  // What a page tolerates beyond its end must not make the section ask for another page.
  const CPrntSectionRoot& section = Cell.Section;
  const std::int32_t gridBorder =
      section.IsInGrid() ? section.Tree.DetailGrid->Frame.BottomBorder() : 0;
  content.size = {width, std::min(pieces.back().bottom + gridBorder, pieces.back().pageEnd)};
  return content;
}

// --- drawing ---------------------------------------------------------------------------------

// A control that a handler shows only in the drawing pass has not been measured.
void CPrntCompositControl::OutputOnPage() {
  if (!IsOnPresentPage(Rectangle)) return;
  const std::int32_t key = Cell.Section.GetMeasureKey();
  if (!MayGoOn()) {
    DrawContent(GenerateNested());
  } else {
    // Kept under the key, so that the control's later pages copy from the same layout.
    if (!contents_[key]) contents_[key] = std::make_unique<Content>(GenerateNested());
    DrawContent(*contents_[key]);
  }
  if (Definition->CustomDraw) {
    const ZRReuse::TextColorSelection color(Run.Device, Definition->ForeColor);
    Draw();
  }
}

// The page shows one piece, unless the section has been placed otherwise than it was measured.
void CPrntCompositControl::DrawContent(const Content& content) {
  // The band now counts from the control's top, as the pieces do.
  const Rect band = Run.VisibleBand().MovedBy(0, -Rectangle.top);
  const auto& pieces = content.pieces;
  if (pieces.empty()) return DrawFramed(Rectangle, [] {});
  // The frame of the last piece may reach further than its page.
  auto piece =
      std::ranges::upper_bound(pieces.begin(), pieces.end() - 1, band.top, {}, &Piece::pageEnd);
  // The search skipped pieces that end at or before the band, but left out the last one, so that
  // one is still tried when all others lie above.
  for (; piece != pieces.end() && piece->top < band.bottom; ++piece) {
    const bool isLast = piece + 1 == pieces.end();
    // A blank last piece still gets its frame, which closes the control.
    if (IsBlank(*piece) && !isLast) continue;
    const Rect frame{Rectangle.left, Rectangle.top + piece->top,
                     Rectangle.left + content.size.width,
                     std::min(Rectangle.bottom, GetFrameBottom(*piece, isLast))};
    DrawFramed(frame, [&] {
      // The last piece may be here only for its frame, when its page ended above the band.
      if (piece->pageEnd > band.top) DrawPiece(content, *piece);
    });
  }
}

void CPrntCompositControl::DrawFramed(Rect frame, const std::function<void()>& draw) {
  frame = CutToPresentPage(frame);
  if (!frame.IsEmpty()) {
    // FillBackground is given no rectangle, so Rectangle stands in as the frame for this call and
    // then returns to its old value.
    const ZRReuse::ScopedValue filled(Rectangle, frame);
    FillBackground(Run.Device, Definition->BackColor);
  }
  // Runs even when the frame is cut to nothing, so the content does not depend on it.
  draw();
  if (!frame.IsEmpty()) Run.Device.DrawBorder(frame, Definition->Border->Values());
}

// Sub-reports that share a page may all have page headers and footers for its margins. Where they
// would meet, the first one stands.
CzrPageDevice::Heights CPrntCompositControl::GetShownHeights(const MarginUse& margins, Point offset,
                                                             const Rect& place) {
  const auto isFree = [&](std::vector<HorizontalSpan> MarginUse::*margin) {
    // A copy is shifted to the parent's place, since the piece keeps its own margins: with a band
    // origin of 100 and an offset of 50, a span from 0 to 200 becomes 150 to 350.
    auto stretches = margins.*margin;
    for (auto& [left, right] : stretches) {
      left += Run.BandOrigin().x + offset.x;
      right += Run.BandOrigin().x + offset.x;
    }
    return Run.TakeMargin(margin, stretches);
  };
  CzrPageDevice::Heights shown;
  if (!isFree(&MarginUse::Top)) shown.top = place.top;
  if (!isFree(&MarginUse::Bottom)) shown.bottom = place.bottom;
  return shown;
}

void CPrntCompositControl::DrawPiece(const Content& content, const Piece& piece) {
  const Rect place{Rectangle.left, Rectangle.top + piece.top, Rectangle.left + content.size.width,
                   Rectangle.top + piece.bottom};
  const Rect inside = Definition->GetContentRect(place);
  // Moves the nested page so that the corner inside its margins meets the inside of the control: a
  // left edge of 60 and a margin of 100 give -40.
  const Point offset{inside.left - piece.page.Setup.LeftMargin,
                     inside.top - piece.page.Setup.TopMargin};
  const bool isCut =
      content.size.height > Rectangle.Height() || Rectangle.bottom > Cell.GetRect().bottom;
  std::optional<ZRReuse::ClipSelection> clip;
  if (isCut)
    clip.emplace(Run.Device, Rect{place.left, Rectangle.top, place.right, Rectangle.bottom});
  const Rect& band = Run.VisibleBand();
  // Only a piece that lies whole in the band may claim the parent's margins; for others the
  // heights stay unset.
  const bool fits =
      !isCut && place.top >= band.top && place.bottom <= band.bottom + kToleratedExcess;
  std::optional<CzrPageDevice::Heights> shown;
  if (fits) shown = GetShownHeights(piece.page.Margins, offset, place);
  Run.Device.InsertNestedPage(piece.page, offset, shown);

  if (content.bookmarks.empty() || !Cell.Section.IsBookmarkedInPass()) return;
  const std::int32_t level = Cell.Section.GetChildBookmarkLevel();
  for (const CBookmark& bookmark : content.bookmarks) {
    // Bookmark pages count from 1, and the index comes from the piece's address, so the piece must
    // be an element of content.pieces and not a copy.
    if (bookmark.Page != &piece - content.pieces.data() + 1) continue;
    Run.AddBookmark(level + bookmark.Level, bookmark.Text, bookmark.Top + offset.y,
                    bookmark.Height);
  }
}

}  // namespace ZRPrint
