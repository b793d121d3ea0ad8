/*
 * Fills a cross tab with a key for each weekday and a row for each week, once for each run of
 * records. Generate first makes what shapes the grid, namely totals, weekday keys, month group and
 * weekend colour, then installs it, and only afterwards writes rows. FindRuns orders the records
 * by run and date, and FillRun relies on that order to walk days and records side by side in one
 * pass. The source's date field is shared: it holds the dates of the titles while keys are added,
 * and those of the records later.
 */
#include "define/CrossTab/CrossCalendar.h"

#include <algorithm>

#include "Reuse/Messages/CZRException.h"
#include "Reuse/Text/AppendInteger.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRMemoBox.h"
#include "define/CrossTab/Periods.h"
#include "platform/text/calendar.h"
#include "user_texts.h"

namespace ZRDefine {

namespace {

constexpr int kWeekdays = 7;
constexpr DATE kSomeSunday = 40055;  // It is 30 August 2009.
constexpr char16_t kMonthField[] = u"_Month_", kDateField[] = u"_Date_";
constexpr int kMostDays = 100'000;

// A mistyped year such as 9999 would otherwise give hundreds of thousands of weeks.
void RequireSensiblePeriod(const CrossDesign& design) {
  // Both ends count as days, so a difference of 99,999 means 100,000 days, the longest period that
  // passes.
  if (design.LastDay - design.FirstDay < kMostDays) return;
  throw ZRReuse::CZRException(TextId::CalendarTooLong, {ZRReuse::IntegerText(kMostDays)});
}

}  // namespace

CrossCalendar::CrossCalendar(const CrossDesign& design, CrossPeriod& currentPeriod)
    : design_(design),
      currentPeriod_(currentPeriod),
      date_(*design.Roles.horizontal[0]),
      source_(*design.Grid.Recordset) {}

void CrossCalendar::Generate(CrossGrid& grid) {
  RequireSensiblePeriod(design_);
  // Without records there are no runs, but one empty calendar is still generated.
  const std::size_t runCount = std::max(FindRuns(), 1U);
  grid.Fields.AddTotals();
  AddWeekdayKeys(grid);
  MakeMonthGroup(grid);
  ColorWeekend(grid.Grid);
  grid.Install(runCount * static_cast<std::size_t>((design_.LastDay - design_.FirstDay) / 7 + 1));

  CrossRows rows(design_, grid.Fields, grid.Counted);
  date_.Clear();  // Without records it would still hold the Saturday of the titles.
  std::span<const PlacedRecord> rest = source_.Records;
  for (std::uint32_t run = 0; run < runCount; ++run) {
    const auto size = std::ranges::upper_bound(rest, run, {}, &PlacedRecord::row) - rest.begin();
    FillRun(rest.first(size), grid.Fields, rows);
    rest = rest.subspan(size);
  }
}

// --- columns ---------------------------------------------------------------------------------

void CrossCalendar::AddWeekdayKeys(CrossGrid& grid) {
  for (int weekday = 0; weekday < kWeekdays; ++weekday) {
    // The period and the date field must both stand on this weekday before its columns are added,
    // since the titles are made from them.
    currentPeriod_ = {kSomeSunday + weekday, kSomeSunday + weekday + 1};
    date_.PutDateTime(currentPeriod_.begin);
    grid.AddKeyGroup(weekday);
  }
}

void CrossCalendar::MakeMonthGroup(CrossGrid& grid) {
  auto* const group = grid.Grid.Groups->ItemAt(grid.Grid.Groups->Count());
  // Only a last group without fields turns into months. Otherwise month_ stays null, and FillRun
  // starts rows only on Sundays and on the first day.
  if (!group || !group->ByFields.empty()) return;
  month_ = &grid.Fields.AddField(kMonthField, zrftInteger);
  firstDayOfRow_ = &grid.Fields.AddField(kDateField, zrftDateTime);
  firstDayOfRow_->SetFormat(date_.Format);
  group->ByFields = month_->Name;
  RebindMonthGroupSection(*group->Header);
  RebindMonthGroupSection(*group->Footer);
}

void CrossCalendar::RebindMonthGroupSection(const CZRGroupSection& section) const {
  for (const auto& control : *section.Controls) {
    if (auto* const box = dynamic_cast<CZRFieldBox*>(control.get())) {
      if (box->DataField == date_.Name) box->DataField = firstDayOfRow_->Name;
    } else if (auto* const memo = dynamic_cast<CZRMemoBox*>(control.get())) {
      RebindMemoDateReference(*memo, date_, firstDayOfRow_->Name);
    }
  }
}

// A second designed column is there only to give its colour.
void CrossCalendar::ColorWeekend(const CZRDetailGrid& grid) const {
  if (design_.Layout.Columns.size() < 2) return;
  // Positions count from 1, so these are Sunday and Saturday.
  for (const int position : {1, kWeekdays}) {
    auto* const column = grid.Columns->ItemAt(position);
    if (column) column->ContentCell()->BackColor = design_.Layout.Columns[1].content->BackColor;
  }
}

// --- rows ------------------------------------------------------------------------------------

// Orders the records by their runs, and within each run by date. Answers the count of runs.
std::uint32_t CrossCalendar::FindRuns() {
  std::vector<platform::ComPtr<CZRField>> groupFields;
  for (const auto& names : design_.Grid.GroupFields()) {
    std::ranges::move(FieldsNamed(*design_.Grid.Recordset, names), std::back_inserter(groupFields));
  }
  const auto count = source_.NumberRuns(groupFields, &PlacedRecord::row);
  const auto dates = source_.NumberValues(design_.Roles.horizontal, &PlacedRecord::rank);
  // The less important order comes first. The second pass must keep the dates in order within each
  // run, so the two can't be swapped.
  source_.OrderBy(&PlacedRecord::rank, dates, true);
  source_.OrderBy(&PlacedRecord::row, count, true);
  return count;
}

void CrossCalendar::FillRun(std::span<const PlacedRecord> run, const CrossFields& fields,
                            CrossRows& rows) {
  // Skips the records before the day, and tells whether the next one lies on it. That record is
  // then the current one, or the run's last when none is left.
  const auto reaches = [&](DATE day) {
    for (; !run.empty(); run = run.subspan(1)) {
      source_.Load(run.front());
      // A record without a date is dropped, and so is one before the first day. One that is dated
      // later stays at the front of the run until its day comes.
      if (date_.IsNull() || WholeDay(date_.AsDateTime()) < day) continue;
      return WholeDay(date_.AsDateTime()) == day;
    }
    return false;
  };
  for (DATE day = design_.FirstDay; day <= design_.LastDay; ++day) {
    const auto date = platform::CalendarOfDate(day);
    const bool isFirst = day == design_.FirstDay;
    // With months, a month that ends on a Tuesday ends its row there, and Wednesday the 1st starts
    // another row in the same week.
    if (isFirst || date.weekday == 0 || (month_ && date.day == 1)) {
      if (!isFirst) rows.FinishGeneratedRow();
      // The answer doesn't matter here. The call makes the run's next record current before the
      // row starts.
      reaches(day);
      rows.StartGeneratedRow();
      if (month_) {
        month_->PutInteger(date.month);
        firstDayOfRow_->PutDateTime(day);
      }
    }
    fields.Keys[date.weekday].horizontal[0]->PutDateTime(day);
    // The accumulated record leaves the run before the next is asked for, so several records of
    // one day add to the same key.
    for (; reaches(day); run = run.subspan(1)) rows.AccumulateRecord(date.weekday);
  }
  rows.FinishGeneratedRow();
}

}  // namespace ZRDefine
