#include "define/CrossTab/CountedSummaries.h"

#include <algorithm>

#include "define/Column/CZRColumnTitleCells.h"
#include "define/CrossTab/CountedRecords.h"
#include "define/Expression/CZRRunTimeExpression.h"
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

static bool IsReadable(const SummaryItem& summary) {
  return !summary.Argument || summary.Argument->IsValid() || summary.Function == zrsfCount;
}

// --- what a summary covers -------------------------------------------------------------------

CountedSummaries::CountedSummaries(std::shared_ptr<const CrossDesign> design,
                                   const CountedRecords& records)
    : design_(std::move(design)),
      records_(records),
      source_(*design_->Grid.Report(), *design_->Grid.Recordset),
      copies_(*design_->Grid.Report(), *records.Records) {}

bool CountedSummaries::CanCover(const SummaryItem& summary) {
  return IsReadable(ReadWith(copies_, summary));
}

CountedSummaries::Column CountedSummaries::ColumnsBelow(const CZRColumnTitleCell& title) const {
  if (!title.GroupTitle()) {
    const auto column = columns_.find(title.Name());
    return column == columns_.end() ? Column() : column->second;
  }
  Column all{nullptr, SIZE_MAX, 0};
  for (const auto& below : *title.SubTitles()) {
    const Column column = ColumnsBelow(*below);
    all.firstKey = std::min(all.firstKey, column.firstKey);
    all.endKey = std::max(all.endKey, column.endKey);
  }
  return all;
}

CountedSummaries::Column CountedSummaries::ColumnOf(const CZRControl& control) const {
  for (const auto* const name : {&control.AlignColumn, &control.AlignColumnEx}) {
    const auto column = columns_.find(name->view());
    if (column != columns_.end()) return column->second;
  }
  return {};
}

SummaryItem CountedSummaries::InPlace(const SummaryItem& summary, const ControlOwner& owner,
                                      const CZRControl* control) {
  const auto kind = owner.OwnerKind();
  const auto ofRows = ofRows_.find(control);
  const bool isOfRows = kind == ControlOwnerKind::ContentCell ||
                        (ofRows != ofRows_.end() && ofRows->second.get() == control);
  if (isOfRows) return summary;
  SummaryItem item = ReadWith(copies_, summary);
  if (!IsReadable(item)) return summary;
  const auto* const title = dynamic_cast<const CZRColumnTitleCell*>(&owner);
  const bool isInGroup = control && kind == ControlOwnerKind::GroupSection;
  const Column column = title ? ColumnsBelow(*title) : isInGroup ? ColumnOf(*control) : Column();

  const auto& items = design_->Items;
  const SummaryItem ofSource = ReadWith(source_, summary);
  const SummaryCall call = CallOf(ofSource);
  const bool isUnderColumn = isInGroup && column.designed;
  if (isUnderColumn ? !items.CoversRecords(call, *column.designed)
                    : !items.CoversRecords(call, title != nullptr)) {
    return summary;
  }
  item.Behind = {records_.shared_from_this(), column.firstKey, column.endKey,
                 !isUnderColumn && items.HasOneValuePerRow(call)};
  return item;
}

}  // namespace ZRDefine
