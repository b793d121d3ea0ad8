/*
 * Holds the definition of a detail grid, with its columns, titles, groups and optional cross tab,
 * and drives its run. PrepareData hands the work to the cross tab or to a group pre-pass, which
 * fills RowList and RangeList; MoveToRow later uses the rows to put the recordset and the group
 * instances at the right place. Changing the definition as a whole first releases the data, since
 * rows refer to records by number. One property table describes the template for both saving and
 * loading, including properties that are just read.
 */
#include "define/Grid/CZRDetailGrid.h"

#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Numbers/LengthUnit.h"
#include "define/Column/DistinctColumnNames.h"
#include "define/Grid/CGroupPrepass.h"
#include "define/Grid/GroupInstances.h"
#include "define/Grid/LateSummaries.h"
#include "define/Report/CZRReport.h"
#include "enum_names.h"
#include "shells/IZRDetailGrid.h"

namespace ZRDefine {

platform::ComPtr<CZRDetailGrid> CZRDetailGrid::Create(CZRReport& report) {
  return platform::MakeObject<CZRDetailGrid>(report);
}

// The background colour starts as a copy of the report's, which is also its default in the
// property table, so a new grid has the default colour.
CZRDetailGrid::CZRDetailGrid(CZRReport& report)
    : DetailGridSettings{.BackColor = report.BackColor},
      report_(&report),
      Font(CZRFont::Create(report.Font.get())),
      Recordset(CZRRecordset::Create(RecordsetOwner::DetailGrid, &report)),
      ColumnContent(CZRColumnContent::Create(*this)),
      ColumnTitle(CZRColumnTitle::Create(*this)),
      Columns(CZRColumns::Create(*this)),
      Groups(CZRGroups::Create(*this)) {}

double CZRDetailGrid::CmToReportUnit(double centimetres) const {
  return ZRReuse::CmToUnit(centimetres, report_ ? report_->Unit : zrmuCm);
}

// Switching on takes over a cross tab that waits in unusedCrossTab_ before it creates a new one,
// and the exchange empties that place so that the definition isn't held twice. Switching on again
// keeps the present cross tab; switching off drops it.
void CZRDetailGrid::SetIsCrossTab(VARIANT_BOOL value) {
  isCrossTab_ = value;
  if (!value) {
    CrossTab.reset();
  } else if (!CrossTab) {
    CrossTab = unusedCrossTab_ ? std::exchange(unusedCrossTab_, nullptr) : CZRCrossTab::Create(*this);
  }
}

// Fields can't be replaced while records exist, and a running report needs its records.
void CZRDetailGrid::ReleaseDataForChange() {
  // Without a store there is no data to release, and the report isn't asked.
  if (!Recordset->Store()) return;
  if (auto* const report = Report()) {
    // The exception comes before anything has changed, so a refused assignment leaves the grid as
    // it was.
    if (!report->IsReplaceable()) throw platform::HResultError{E_FAIL};
    report->DiscardGeneratedData();
  }
  Recordset->Empty();  // A filter would keep the records.
  DestroyData();
}

void CZRDetailGrid::AssignProperties(CZRObject& object) {
  const auto* const other = dynamic_cast<CZRDetailGrid*>(&object);
  if (!other) return;
  // This must come first, because it may throw, and the lines after it take the old definition
  // apart.
  ReleaseDataForChange();
  // The old columns, titles, groups and fields must go, as the items of the other grid are added
  // below and would otherwise join them.
  ClearColumns();
  ClearGroupTitles();
  Groups->RemoveAll();
  Recordset->RemoveAllFields();
  Tag = other->Tag;
  DetailGridSettings::operator=(*other);
  // This creates the cross tab that the next line fills. It may also use up unusedCrossTab_, so
  // that one is set only afterwards.
  SetIsCrossTab(other->isCrossTab_);
  if (CrossTab) CrossTab->Assign(other->CrossTab.get());
  unusedCrossTab_ = other->unusedCrossTab_ ? CZRCrossTab::Create(*this) : nullptr;
  if (unusedCrossTab_) unusedCrossTab_->Assign(other->unusedCrossTab_.get());
  Border->AssignProperties(*other->Border);
  ColLinePen->AssignProperties(*other->ColLinePen);
  RowLinePen->AssignProperties(*other->RowLinePen);
  Font->AssignProperties(*other->Font);
  // Adding a column also makes its content cell and title cell, as AddColumn relies on too. The
  // columns therefore come before ColumnContent and ColumnTitle are assigned.
  for (const auto& column : *other->Columns) Columns->Add()->Assign(column.get());
  for (const auto& group : *other->Groups) Groups->Add()->Assign(group.get());
  Recordset->Assign(other->Recordset.get());
  ColumnContent->Assign(other->ColumnContent.get());
  ColumnTitle->Assign(other->ColumnTitle.get());
}

// Lengths are stored as bare numbers in the report's unit, so those of the columns, sections and
// groups must be converted together. One left out would have another size in the new unit.
void CZRDetailGrid::ChangeUnit(ZRUnit from, ZRUnit to) {
  const auto convert = [&](double& length) {
    length = ZRReuse::ConvertLengthUnit(length, from, to);
  };
  convert(PageColumnSpacing);
  convert(AppendBlankColWidth);
  for (const auto& column : *Columns) convert(column->Width);
  ColumnContent->ChangeUnit(from, to);
  ColumnTitle->ChangeUnit(from, to);
  for (const auto& group : *Groups) {
    group->Header->ChangeUnit(from, to);
    group->Footer->ChangeUnit(from, to);
  }
}

// --- columns and their titles ----------------------------------------------------------------

CZRColumn* CZRDetailGrid::AddColumn(std::u16string_view name, std::u16string_view title,
                                    std::u16string_view dataField, double width) {
  auto* const column = Columns->Add();
  // The new column already has its two cells when Add returns, so they can be filled at once.
  column->Name = name;
  column->Width = width;
  column->ContentCell()->DataField() = dataField;
  column->TitleCell()->SetText(title);
  return column;
}

CZRColumnTitleCell* CZRDetailGrid::AddGroupTitle(std::u16string_view name,
                                                 std::u16string_view title) {
  return ColumnTitle->TitleCells->AddGroup(name, title);
}

CZRColumnTitleCell* CZRDetailGrid::FindGroupTitleCell(std::u16string_view name) const {
  return ColumnTitle->TitleCells->FindGroup(name);
}

void CZRDetailGrid::ClearGroupTitles() {
  auto& titles = *ColumnTitle->TitleCells;
  // The columns' own title cells first move to the top level, out of any group title. Otherwise
  // they would leave the grid along with the group that holds them.
  for (const auto& column : *Columns) titles.TakeCell(*column->TitleCell());
  // Positions count from 1. Going backwards, a cell that leaves the list doesn't shift those still
  // to be visited.
  for (auto position = titles.Count(); position > 0; --position) {
    auto* const cell = titles.ItemAt(position);
    if (cell->GroupTitle()) cell->LeaveGrid();
  }
}

// The order is that of the title cells, which may differ from the order in Columns. Group titles
// are skipped, as they stand for no single column.
std::vector<CZRColumn*> CZRDetailGrid::ColumnsInShowOrder() const {
  std::vector<CZRColumn*> columns;
  for (const auto* const cell : ColumnTitle->TitleCells->ListCells()) {
    if (!cell->GroupTitle()) columns.push_back(cell->Column());
  }
  return columns;
}

CZRColumn* CZRDetailGrid::ColumnByShowOrder(std::int32_t position) const {
  const auto columns = ColumnsInShowOrder();
  // Positions count from 0 here. The test against the number of columns relies on each column
  // having exactly one title cell in the list.
  const bool exists = position >= 0 && position < Columns->Count();
  return exists ? columns[position] : nullptr;
}

void CZRDetailGrid::ColumnMoveToEnd(const VARIANT& index) {
  auto* const column = Columns->Item(index);
  // The cell goes to the list at the top level, so a column under a group title leaves that group.
  if (column) ColumnTitle->TitleCells->TakeCell(*column->TitleCell());
}

// The name is looked up among the columns first and then among the group titles, so a column wins
// if both have it. An empty groupTitle means the top level. If the name or a given group title
// isn't found, nothing moves.
void CZRDetailGrid::ColumnMoveTo(std::u16string_view name, std::u16string_view groupTitle,
                                 std::int32_t position) {
  const auto* const column = Columns->ItemByName(name);
  auto* const cell = column ? column->TitleCell() : FindGroupTitleCell(name);
  const auto* const group = groupTitle.empty() ? nullptr : FindGroupTitleCell(groupTitle);
  auto* const target = group ? group->SubTitles() : ColumnTitle->TitleCells.get();
  if (cell && (group || groupTitle.empty())) target->TakeCell(*cell, position);
}

// --- controls --------------------------------------------------------------------------------

std::vector<const CZRControls*> CZRDetailGrid::ControlLists() const {
  std::vector<const CZRControls*> lists;
  for (const auto& group : *Groups) {
    lists.push_back(group->Header->Controls.get());
    lists.push_back(group->Footer->Controls.get());
  }
  const auto add = [&](const CZRColumnSection& section) {
    for (const auto* const cell : section.ListCells()) {
      if (cell->FreeCell()) lists.push_back(cell->Controls.get());
    }
  };
  add(*ColumnContent);
  add(*ColumnTitle);
  return lists;
}

CZRControl* CZRDetailGrid::FindControl(std::u16string_view name) const {
  for (const auto* const controls : ControlLists()) {
    // If two controls have the same name, the first in the order of ControlLists is found.
    if (auto* const found = controls->FindControl(name)) return found;
  }
  return nullptr;
}

void CZRDetailGrid::ListControls(ControlList& list) const {
  for (const auto* const controls : ControlLists()) controls->ListControls(list);
}

// --- running ---------------------------------------------------------------------------------

void CZRDetailGrid::PrepareData() {
  // The report is held as well, because this method and the pre-pass go on using it after handlers
  // have run.
  const platform::ComPtr<CZRReport> report(Report());
  if (!report) return;
  const platform::ComPtr kept(this);  // Handlers may take the grid out of the report.
  const auto staysLoaded = report->PermitReloads(false);
  // The local copy keeps the cross tab alive if a handler switches IsCrossTab off meanwhile. A
  // grid with a cross tab has no group pre-pass.
  if (const auto crossTab = CrossTab) return crossTab->GenerateCrossTab();
  CGroupPrepass prepass(*this, *report);
  // The pointer leads to a local object, so it must be put back on return and on an exception
  // alike, which the scoped value does. It is set only after the pre-pass has been built, so
  // StartNewGroup still fails in handlers that run during its construction.
  const ZRReuse::ScopedValue running(runningPrepass_, &prepass);
  prepass.Run();
}

void CZRDetailGrid::DiscardRows() {
  RowList = DetailRowList();  // Unlike clearing, this frees the memory.
  RangeList = OccupyColumnRanges();
  CurrentRow = 0;
  Late.reset();
  for (const auto& group : *Groups) group->ReleaseRun();
}

void CZRDetailGrid::DestroyData() {
  // The rows hold record numbers, so they go before the records do.
  DiscardRows();
  Recordset->ReleaseData(true);
}

// Outside a pre-pass, and for page groups, which have no level there, the call fails. During a
// pre-pass but outside the event for a record, it passes here and ForceGroupBreak then does
// nothing.
void CZRDetailGrid::StartNewGroup(const VARIANT& index) {
  const auto* const group = Groups->Item(index);
  if (!runningPrepass_ || !group || group->PageGroup) throw platform::HResultError{E_FAIL};
  runningPrepass_->ForceGroupBreak(*group);
}

CZRRecordset* CZRDetailGrid::InstancesOfGroup(std::int32_t group) const {
  // Groups count from 1 here, while the rows count them from 0; MoveToRow adds the difference. An
  // unknown group gives null.
  const auto* const item = Groups->ItemAt(group);
  return item ? item->_Dataset() : nullptr;
}

void CZRDetailGrid::MoveToRow(std::int32_t position) {
  // A position outside the list leaves the current record where it is.
  if (position < 0 || static_cast<std::size_t>(position) >= RowList.size()) return;
  MoveToRow(RowList[position]);
}

void CZRDetailGrid::MoveToRow(const DetailRowEntry& row) {
  // In a content row the number is that of a record; in a header or footer row it is that of an
  // instance of the group.
  if (row.kind == DetailRowKind::Content) return Recordset->MoveTo(row.record);
  auto* const instances = InstancesOfGroup(row.group + 1);
  if (!instances) return;
  // The instance must be current first, because the functions below read the record numbers from
  // it. For an instance with records 4 to 6, its header row leads to record 4 and its footer row
  // to record 6.
  instances->MoveTo(row.record);
  const bool isHeader = row.kind == DetailRowKind::GroupHeader;
  Recordset->MoveTo(isHeader ? FirstRecordOf(*instances) : LastRecordOf(*instances));
}

std::vector<platform::Text> CZRDetailGrid::GroupFields() const {
  std::vector<platform::Text> fields;
  // Page groups are included, so the positions match those in Groups.
  for (const auto& group : *Groups) fields.push_back(group->ByFields);
  return fields;
}

// --- template --------------------------------------------------------------------------------

const PropertyTable<CZRDetailGrid>& CZRDetailGrid::Properties() {
  using Grid = CZRDetailGrid;
  // The table is built at the first call and then shared by all grids, so its functions get the
  // grid as an argument and must not capture one.
  static const PropertyTable<Grid> table{
      StringProperty(u"Name", &Grid::name_),
      TextProperty(u"Tag", &Grid::Tag),
      EnumProperty(u"Lock", &Grid::Lock, ZRReuse::ZRLockTypeNames),
      Property(u"BackColor", &Grid::BackColor,
               [](Grid& grid) { return grid.report_ ? grid.report_->BackColor : ZRReuse::kWhite; }),
      NestedObject(u"Font", &Grid::Font),
      Property(u"CenterView", &Grid::CenterView),
      Property(u"ShowColLine", &Grid::ShowColLine),
      Property(u"ShowRowLine", &Grid::ShowRowLine),
      EnumProperty(u"BorderPrintType", &Grid::BorderPrintType, ZRReuse::ZRPrintTypeNames),
      EnumProperty(u"GridLinePrintType", &Grid::GridLinePrintType, ZRReuse::ZRPrintTypeNames),
      Property(u"IsCrossTab", GetSet(&Grid::IsCrossTab, &Grid::SetIsCrossTab), 0),
      Property(u"FixCols", &Grid::FixCols),
      EnumProperty(u"NewPage", &Grid::NewPage, ZRReuse::ZRNewPageStyleNames),
      EnumProperty(u"PageColumnDirection", &Grid::PageColumnDirection,
                   ZRReuse::ZRPageColumnDirectionNames),
      Property(u"PageColumnCount", &Grid::PageColumnCount),
      Property(u"PageColumnSpacing", &Grid::PageColumnSpacing),
      Property(u"PageColumnGroupNA", &Grid::PageColumnGroupNA),
      EnumProperty(u"PrintAdaptMethod", &Grid::PrintAdaptMethod,
                   ZRReuse::ZRColumnPrintAdaptMethodNames),
      Property(u"PrintAdaptRepeat", &Grid::PrintAdaptRepeat),
      Property(u"PrintAdaptFitText", &Grid::PrintAdaptFitText),
      Property(u"PrintAdaptRFCStep", &Grid::PrintAdaptRFCStep),
      Property(u"PrintAdaptTryToOnePage", &Grid::PrintAdaptTryToOnePage),
      Property(u"AppendBlankRow", &Grid::AppendBlankRow),
      Property(u"AppendBlankRowAtLast", &Grid::AppendBlankRowAtLast),
      Property(u"AppendBlankCol", &Grid::AppendBlankCol),
      Property(u"AppendBlankColWidth", &Grid::AppendBlankColWidth),
      Property(u"GrowToBottom", &Grid::GrowToBottom),

      NestedObject(u"Border", &Grid::Border),
      NestedObject(u"ColLine", &Grid::ColLinePen),
      NestedObject(u"RowLine", &Grid::RowLinePen),
      NestedObject(u"Recordset", &Grid::Recordset),
      NestedItems(u"Column", &Grid::Columns),
      NestedObject(u"ColumnContent", &Grid::ColumnContent),
      NestedObject(u"ColumnTitle", &Grid::ColumnTitle),
      NestedItems(u"Group", &Grid::Groups),
      NestedObject(u"CrossTab", &Grid::DefinedCrossTab,
                   [](Grid& grid) {
                     auto& crossTab = grid.DefinedCrossTab();
                     // DefinedCrossTab answers a reference, so the new object is stored in the
                     // grid itself and later calls find it there.
                     if (!crossTab) crossTab = CZRCrossTab::Create(grid);
                     return crossTab;
                   }),

      // Early versions wrote borders and lines as properties, and settings of their viewer.
      ReadOnly(Property(u"LineColor", OnRead<OLE_COLOR>([](Grid& grid, OLE_COLOR color) {
                          // The old property had one colour for both kinds of lines, so reading it
                          // sets both pens.
                          grid.ColLinePen->Color = grid.RowLinePen->Color = color;
                        }))),
      ReadOnly(
          FlagsProperty(u"BorderStyles", &Grid::BorderStyles, ZRReuse::ZRBorderStylesNames, 0)),
      ReadOnly(Property(u"BorderColor", &Grid::BorderColor, 0)),
      ReadOnly(Property(u"BorderWidth", &Grid::BorderWidth, 0)),
      ReadOnly(Property(u"ColLineColor", &Grid::ColLineColor, 0)),
      ReadOnly(Property(u"ColLineWidth", &Grid::ColLineWidth, 0)),
      ReadOnly(Property(u"RowLineColor", &Grid::RowLineColor, 0)),
      ReadOnly(Property(u"RowLineWidth", &Grid::RowLineWidth, 0)),
      IgnoredProperty(u"SelectionBackColor"),
      IgnoredProperty(u"SelectionForeColor"),
      IgnoredProperty(u"AlwaysShowHScrollBar"),
      IgnoredProperty(u"AlwaysShowVScrollBar"),
      IgnoredProperty(u"ColumnMove"),
      IgnoredProperty(u"ColumnResize"),
      IgnoredProperty(u"RowSelection"),
      IgnoredProperty(u"BackgroundColor"),
  };
  return table;
}

void CZRDetailGrid::SaveProperties(CRPropertyEncoderBase& writer) {
  // The object isn't used by name, but it must live until Save has finished. As an unnamed
  // temporary it would be gone before the columns are written.
  const DistinctColumnNames names(*Columns);
  Properties().Save(writer, *this);
}

bool CZRDetailGrid::LoadProperties(CRPropertyDecoderBase& reader) {
  // Templates before version 6 start from another default. It is set before loading, so that a
  // value stored in the template still wins.
  if (reader.Version < 6) CenterView = 1;
  return Properties().Load(reader, *this);
}

}  // namespace ZRDefine
