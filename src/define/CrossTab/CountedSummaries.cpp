/*
 * Decides whether a summary outside the cells reads copies of the source's records or the
 * generated rows, and which keys it covers. InPlace reads the summary's text against the source's
 * fields to find what it covers, and against the copies to compute it. It attaches the records and
 * their range of keys only if both readings fit, and otherwise hands the summary back unchanged.
 * The places come from the columns given to AddColumn, so these must be known before InPlace is
 * asked.
 */
#include "define/CrossTab/CountedSummaries.h"

#include <algorithm>

#include "define/Column/CZRColumnTitleCells.h"
#include "define/CrossTab/CountedRecords.h"
#include "define/Expression/NamedOperands.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

// Reads the summary with other fields. Its argument is not valid when one of them is missing.
static SummaryItem ReadWith(RecordsetNames& names, const SummaryItem& summary) {
  SummaryItem read = summary;
  if (summary.Argument) {
    read.Argument = std::make_shared<CZRRunTimeExpression>(names, summary.Argument->Text());
  }
  if (summary.DisplayField) {
    read.DisplayField = names.FindRecordsetField(summary.DisplayField->Name);
  }
  return read;
}

// An argument that names generated fields, or a text box, means the rows.
static bool IsOfSource(const SummaryCall& call) {
  // Without a valid argument, a summary that has none at all and a count both mean records. Any
  // other function whose argument couldn't be read is left to the rows.
  if (!call.HasArgument()) return !call.argument || call.function == zrsfCount;
  return std::ranges::none_of(call.argument->Operands(), [](auto* operand) {
    return dynamic_cast<const CExpTextControlField*>(operand) != nullptr;
  });
}

std::optional<Coverage> CoverageOfCopies(const CrossDesign& design, const SummaryCall& call,
                                         const SummaryPlace& place) {
  if (!IsOfSource(call)) return std::nullopt;
  const Coverage coverage = design.Coverage.Of(call, place);
  if (!coverage.IsOfRecords()) return std::nullopt;
  if (place.kind != SummaryPlace::Beside) return coverage;  // The rows don't tell the keys apart.
  // They have their own values, and the sum of each field that the columns show.
  const auto* const item = IsSum(call.function) ? design.Items.OfField(call.OnlyField()) : nullptr;
  // A sum whose whole argument is the field of a numeric item stays with the rows. For a sum of an
  // expression there is no such item, so it needs the records unless it counts rows.
  const bool isInRows = coverage.counted == Coverage::Rows || (item && item->isNumeric);
  return isInRows ? std::nullopt : std::optional(coverage);
}

CountedSummaries::CountedSummaries(std::shared_ptr<const CrossDesign> design,
                                   const CountedRecords& records)
    : design_(std::move(design)),
      records_(records),
      source_(*design_->Grid.Report(), *design_->Grid.Recordset),
      copies_(*design_->Grid.Report(), *records.Records) {}

// --- places ----------------------------------------------------------------------------------

SummaryPlace CountedSummaries::PlaceOf(const ControlOwner& owner, const CZRControl* control) const {
  const auto* const title = dynamic_cast<const CZRColumnTitleCell*>(&owner);
  if (title) return PlaceAbove(*title);
  if (!control || owner.OwnerKind() != ControlOwnerKind::GroupSection) return {};
  for (const auto* const name : {&control->AlignColumn, &control->AlignColumnEx}) {
    const auto column = columns_.find(name->view());
    if (column != columns_.end()) return column->second;
  }
  return {};
}

SummaryPlace CountedSummaries::PlaceAbove(const CZRColumnTitleCell& title) const {
  SummaryPlace place{SummaryPlace::Title};
  if (!title.GroupTitle()) {
    const auto column = columns_.find(title.Name());
    if (column == columns_.end()) return place;
    return {SummaryPlace::Title, nullptr, column->second.firstKey, column->second.endKey};
  }
  // Starts from an empty range, which the titles below widen: parts from 2 to 4 and from 4 to 6
  // give 2 to 6.
  std::tie(place.firstKey, place.endKey) = std::pair(SIZE_MAX, 0);
  for (const auto& below : *title.SubTitles()) {
    const auto part = PlaceAbove(*below);
    place.firstKey = std::min(place.firstKey, part.firstKey);
    place.endKey = std::max(place.endKey, part.endKey);
  }
  return place;
}

SummaryItem CountedSummaries::InPlace(const SummaryItem& summary, const ControlOwner& owner,
                                      const CZRControl* control) {
  const auto ofRows = ofRows_.find(control);
  // The weak pointer is compared too, because a new control may lie at the address of one that is
  // gone.
  const bool isOfRows = (control && owner.OwnerKind() == ControlOwnerKind::ContentCell) ||
                        (ofRows != ofRows_.end() && ofRows->second.get() == control);
  if (isOfRows) return summary;
  const SummaryPlace place = PlaceOf(owner, control);
  const SummaryItem ofSource = ReadWith(source_, summary);
  SummaryItem item = ReadWith(copies_, summary);
  const auto coverage = CoverageOfCopies(*design_, CallOf(ofSource), place);
  // A field that the copies lack makes the argument invalid there, and then the rows must do,
  // except for a count.
  if (!coverage || !IsOfSource(CallOf(item))) return summary;
  // The item shares ownership, so the records live at least as long as it does. The last value
  // makes the walk stop after the first covered record of a row.
  item.Behind = {records_.shared_from_this(), coverage->firstKey, coverage->endKey,
                 coverage->counted == Coverage::Rows};
  return item;
}

}  // namespace ZRDefine
