/*
 * Sets the heights of headers, footers and borders against the run's present height, to answer
 * whether rows still fit. Checks made before the grid begins a page rely largely on designed
 * heights, while the page in progress is measured with actual ones. Footers that are still due
 * wait in two lists, which GetRemainingHeight subtracts, so the lists must be filled for a page
 * before it is asked. Taking a footer out of its list frees its room. The report footers are
 * measured once and kept, and the page noted by PlanReportFooters decides whether TakeRest leaves
 * room for them.
 */
#include "Print/Grid/CGridRoom.h"

#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Messages/CZRException.h"
#include "define/Section/NewPageStyle.h"
#include "user_texts.h"

namespace ZRPrint {

template <class Section>
static std::int32_t HeightOf(const std::vector<Section*>& sections) {
  std::int32_t height = 0;
  for (const auto* const section : sections) {
    if (section->TakesRoom()) height += section->GetHeight();
  }
  return height;
}

// A section that would begin a frame here answers a height with the top border. Every page has that
// border once, whatever stands on the present one.
static std::int32_t HeightInFrame(const CPrntDetailChildSectionBase& section,
                                  const CGridFrame& frame) {
  // A header of 40 that would bring a top border of 3 answers 37 here, and still 40 once the frame
  // has begun, since no border is pending then. A section without height is left at 0, or it would
  // become negative.
  const std::int32_t height = section.IsVisible() ? section.GetHeight() : 0;
  return height > 0 && section.PrintsGridBorder() ? height - frame.GetPendingTopBorder() : height;
}

template <class Section>
static std::int32_t HeightInFrame(const std::vector<Section*>& sections, const CGridFrame& frame) {
  std::int32_t height = 0;
  for (const auto* const section : sections) height += HeightInFrame(*section, frame);
  return height;
}

template <class Section>
static std::int32_t DesignHeightOf(const std::vector<Section*>& sections) {
  std::int32_t height = 0;
  for (const auto* const section : sections) height += section->GetDesignHeight();
  return height;
}

CGridRoom::CGridRoom(const CPrntColumnTitle& title, const CPrntColumnContent& content,
                     const CPrntGroups& groups, CRowCursor& rows, CGridFrame& frame)
    : tree_(content.Tree),
      run_(content.Run),
      columns_(content.Columns),
      title_(title),
      content_(content),
      groups_(groups),
      rows_(rows),
      frame_(frame) {}

// --- any page --------------------------------------------------------------------------------

void CGridRoom::CheckPageSize() const {
  const std::int32_t available = run_.Layout.GetPageContentHeight() -
                                 tree_.GetRepeatedHeadersHeight() -
                                 tree_.GetRepeatedFootersHeight();
  std::int64_t needed = title_.GetDesignHeight();
  const std::int32_t record = content_.GetDesignHeight();
  // A record has to fit whole only if it is kept together and lower than a fifth of the page. Of
  // 1000 available, a record of 199 is counted and one of 200 is not.
  if (content_.Content.KeepTogether && record < available / 5) needed += record;
  needed += DesignHeightOf(groups_.RepeatedHeaders) + DesignHeightOf(groups_.RepeatedFooters);
  needed += frame_.TopBorder() + frame_.BottomBorder();
  if (available < needed) throw ZRReuse::CZRException(TextId::PageTooSmall);
}

// HeightInFrame takes a pending border out of every section, so the border is added exactly once,
// whichever section would begin the frame.
std::int32_t CGridRoom::GetReservedTop() const {
  const std::int32_t title = title_.IsPageRepeated() ? HeightInFrame(title_, frame_) : 0;
  return frame_.TopBorder() + HeightInFrame(groups_.PageGroupHeaders, frame_) +
         HeightInFrame(groups_.RepeatedHeaders, frame_) + title;
}

std::int32_t CGridRoom::GetReservedBottom() const {
  return HeightInFrame(groups_.PageGroupFooters, frame_) +
         HeightInFrame(groups_.RepeatedFooters, frame_) + frame_.BottomBorder();
}

// --- the present page ------------------------------------------------------------------------

// What stands above the first row is not divided. Room that is shared, among page columns or among
// the rows of a page, must hold a row at least.
bool CGridRoom::SufficesToBegin(bool withTitle, const FirstRows& first) const {
  // Nothing stands on this page yet, so a break would gain no room. The grid begins here even if
  // it is too high.
  if (run_.IsPageFresh() && !run_.IsOnUsedPage()) return true;
  std::int32_t needed =
      withTitle && columns_.Grid.ColumnTitle->KeepTogether ? title_.GetDesignHeight() : 0;
  for (const auto* const header : groups_.PageGroupHeaders) {
    needed += header->GetDesignHeight() + header->GetTitleHeight();
  }
  needed += DesignHeightOf(groups_.PageGroupFooters);
  // Titles and the sums of a page do not stand alone at its bottom.
  const bool keepsRow = run_.IsOnUsedPage() && content_.Content.KeepTogether;
  // The first row is required if a title, header or footer would otherwise stand without it, or if
  // rows are kept together on a page that is already used. A grid without rows never requires one.
  const bool needsFirst = rows_.Count() > 0 && (needed > 0 || keepsRow || first.haveTitle);
  const std::int32_t designed = content_.GetDesignHeight();
  if (!needsFirst && (columns_.PageColumns.Count > 1 || content_.SharesPage())) needed += designed;
  if (!needsFirst && needed == 0) return true;
  needed += DesignHeightOf(groups_.RepeatedFooters);
  needed += frame_.TopBorder() + frame_.BottomBorder();
  const std::int32_t room = run_.PageBlankHeight() - tree_.GetRepeatedFootersHeight() - needed;
  if (!needsFirst) return room >= 0;
  const std::int32_t ofRow = room - first.headers;
  // Merged names beside the row may be higher than the row itself. They must fit as well, unless
  // they can be divided at this height.
  if (first.beside > ofRow && !content_.Divider.IsDividedIn(ofRow, first.beside)) return false;
  const bool isDivided = first.mayBeDivided || content_.Divider.IsDividedIn(ofRow, first.row);
  // What is divided begins with the designed height, of which the first tier is enough.
  return (isDivided ? designed / content_.GetTierCount() : first.row) <= ofRow;
}

std::int32_t CGridRoom::GetRemainingHeight() const {
  const std::int32_t footers = HeightOf(duePageGroupFooters_) + HeightOf(dueRepeatedFooters_);
  const std::int32_t borders =
      frame_.BottomBorder() + (frame_.HasBegun() ? frame_.BottomBeyondLine() : frame_.TopBorder());
  return GetBottom() - run_.GetY() - footers - borders;
}

std::int32_t CGridRoom::GetRemainingHeightBelowFrame() {
  // The trial closes the frame only for this measurement. Its end restores the height and the
  // frame's state.
  CGridFrame::Trial trial(frame_);
  trial.Close();
  return GetRemainingHeight();
}

std::int32_t CGridRoom::GetBottom() const {
  return run_.GetRoomBottom() - repeatedReportFootersHeight_;
}

bool CGridRoom::HasMostRoom() const {
  // A fresh page has the most room if nothing has used it. A used one has it only when no break is
  // possible, because the rows hold the page or the page is endless. Asking for a break in these
  // cases would not help.
  const bool isUsed = isPageUsed_ || run_.IsOnUsedPage();
  const bool canBreak = !rows_.HoldsPage() && !run_.PageSet.Endless;
  return run_.IsPageFresh() && !(isUsed && canBreak);
}

// --- the footers of every page ---------------------------------------------------------------

void CGridRoom::ReserveRepeatedFooters() {
  dueRepeatedFooters_ = groups_.RepeatedFooters;
  const CRowCursor::Hold hold(rows_);  // Measuring the report's footers runs their handlers.
  repeatedReportFootersHeight_ = tree_.GetRepeatedFootersHeight();
}

void CGridRoom::ReleaseRepeatedFooter(const CPrntGroupFooter& footer) {
  // Nothing happens if the footer has already been taken out, so its room cannot be freed twice.
  std::erase(dueRepeatedFooters_, &footer);
}

CPrntGroupFooter* CGridRoom::TakePageGroupFooter() {
  if (duePageGroupFooters_.empty()) return nullptr;
  CPrntGroupFooter* const footer = duePageGroupFooters_.front();
  duePageGroupFooters_.erase(duePageGroupFooters_.begin());
  return footer;
}

// The footer of the innermost group comes first.
CPrntGroupFooter* CGridRoom::TakeRepeatedFooter() {
  if (dueRepeatedFooters_.empty()) return nullptr;
  CPrntGroupFooter* const footer = dueRepeatedFooters_.back();
  dueRepeatedFooters_.pop_back();
  return footer;
}

std::int32_t CGridRoom::TakeRest() {
  // The list must be cleared before measuring, so that the frame can grow into the room of those
  // footers. The report footers still keep theirs if they were planned for this page.
  dueRepeatedFooters_.clear();
  const std::int32_t room = GetRemainingHeight();
  return HoldsReportFooters() ? room - GetReportFooters().height : room;
}

// --- the report footers after the grid -------------------------------------------------------

FooterRoom CGridRoom::GetReportFooters() {
  if (reportFooters_) return *reportFooters_;
  // The entry is made before anything is measured, so even the early return below leaves a stored
  // result of 0.
  FooterRoom& room = reportFooters_.emplace();
  if (ZRDefine::BreaksAfter(columns_.Grid.NewPage)) return room;
  const CRowCursor::Excursion atEnd(rows_, rows_.Count() - 1);
  for (const auto& footer : tree_.ReportFooters()) {
    const auto& definition = static_cast<const ZRDefine::CZRReportFooter&>(*footer->Definition);
    // The room of repeated footers is already taken off in GetBottom, and would be counted twice
    // here.
    if (footer->RepeatOnPage) continue;
    // A footer that begins a page ends the count without being counted. One that ends a page is
    // counted, but none after it: heights of 30 and 20, the second ending the page, make 50.
    if (footer->BeginsPage()) break;
    const std::int32_t height = footer->GetHeightOnPage();
    room.height += height;
    room.rows += height > 0 && !definition.AppendBlankRowExclude;
    if (footer->EndsPage()) break;
  }
  return room;
}

void CGridRoom::PlanReportFooters(std::int32_t heightBelow) {
  // With 120 remaining, 30 of it below in other page columns, report footers of 80 fit into the 90
  // left. If they do not fit, the noted page stays as it was.
  const std::int32_t room = GetRemainingHeight() - heightBelow;
  if (GetReportFooters().height <= room) reportFootersPage_ = run_.GetPagesInPass();
}

}  // namespace ZRPrint
