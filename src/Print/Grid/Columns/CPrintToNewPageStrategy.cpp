/*
 * Gives each group of columns its own pass over the report. groups_ holds the groups of all
 * passes, while Columns.Groups holds just the one that BeginPass has chosen, so code that reads
 * the grid's groups sees the present pass only. The variant with fixed columns changes the limits
 * of the split and which passes show those columns.
 */
#include "Print/Grid/Columns/CPrintToNewPageStrategy.h"

#include <algorithm>

#include "Reuse/Messages/CZRException.h"
#include "user_texts.h"

namespace ZRPrint {

void CPrintToNewPageStrategy::BuildColumnGroups() {
  AssignColumnPositions();
  groups_ = SplitColumns();
  // The border stands in place of the line after the last column.
  for (std::size_t i = 0; i + 1 < groups_.size(); ++i) --groups_[i].width;
  // The call is virtual, so with fixed columns it also sets Columns.RepeatsFixed.
  BeginPass(0);
}

std::vector<ColumnGroup> CPrintToNewPageStrategy::SplitColumns() const {
  const std::int32_t available = Columns.GetAvailableWidth();
  return Split(0, [=](std::size_t) { return available; });
}

void CPrintToNewPageStrategy::BeginPass(std::int32_t pass) { Columns.Groups = {groups_[pass]}; }

// Columns that are fixed belong to none of the groups.
std::optional<std::int32_t> CPrintToNewPageStrategy::GetOnlyPass(std::size_t column) const {
  const auto group = std::ranges::find_if(groups_, [=](const ColumnGroup& group) {
    return group.first <= column && column <= group.last;
  });
  if (group == groups_.end()) return std::nullopt;
  return static_cast<std::int32_t>(group - groups_.begin());
}

bool CPrintToNewPageStrategy::PrintsReportHeaders(std::int32_t pass) const {
  return pass == 0 || Columns.Grid.PrintAdaptRepeat;
}

bool CPrintToNewPageStrategy::PrintsReportFooters(std::int32_t pass) const {
  return pass + 1 == GetPassCount() || Columns.Grid.PrintAdaptRepeat;
}

// --- with fixed columns ----------------------------------------------------------------------

bool CPrintToNewPageRFCStrategy::RepeatsFixed(std::size_t pass) const {
  // A step of 2 repeats them in passes 0, 2, 4 and so on. Anything below 1 counts as 1, which also
  // avoids a division by zero.
  return pass % std::max(Columns.Grid.PrintAdaptRFCStep, 1) == 0;
}

std::vector<ColumnGroup> CPrintToNewPageRFCStrategy::SplitColumns() const {
  const std::int32_t available = Columns.GetAvailableWidth();
  const std::int32_t room = available - Columns.GetFixedColumnsWidth();
  if (room <= 0) throw ZRReuse::CZRException(TextId::PageTooSmall);
  // A group's number is also its pass. With 500 available, 100 of it for fixed columns, and a step
  // of 2, the limits are 400, 500, 400.
  return Split(Columns.FixedCount,
               [=, this](std::size_t pass) { return RepeatsFixed(pass) ? room : available; });
}

std::int32_t CPrintToNewPageRFCStrategy::GetColumnsWidth() const {
  // Blank columns fill what this width leaves free, so fixed columns count only if the last pass
  // shows them.
  const bool hasFixed = RepeatsFixed(groups_.size() - 1);
  return groups_.back().width + (hasFixed ? Columns.GetFixedColumnsWidth() : 0);
}

void CPrintToNewPageRFCStrategy::BeginPass(std::int32_t pass) {
  CPrintToNewPageStrategy::BeginPass(pass);
  Columns.RepeatsFixed = RepeatsFixed(pass);
}

}  // namespace ZRPrint
