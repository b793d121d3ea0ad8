// The detail grid is the part of a report that repeats for every record.
//
// Its definition is the columns with their cells, the groups, and the recordset's fields.
// PrepareData walks the sorted records once (CGroupPrepass.h). On the way each group forms its
// instances and keeps a record of each, with the results of the summaries in its header and footer
// (Group/GroupRun.h). LateSummaries.h adds up what is asked for later. The instances also form a
// tree (GroupInstanceTree.h), which is sorted when groups are ordered by a summary. One walk
// through that tree gives the row list.
//
// Pages and the grid on screen follow the row list, and MoveToRow makes every control show the
// values of a row.
#pragma once

#include <memory>
#include <vector>

#include "define/Column/CZRColumn.h"
#include "define/Column/CZRColumnContent.h"
#include "define/Column/CZRColumnTitle.h"
#include "define/CrossTab/CZRCrossTab.h"
#include "define/Grid/RowList.h"
#include "define/Group/CZRGroup.h"
#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

class CGroupPrepass;
class LateSummaries;

// Lengths are in the report's unit.
struct DetailGridSettings {
  ZRLockType Lock = zrltInherited;
  OLE_COLOR BackColor = ZRReuse::kWhite;
  VARIANT_BOOL CenterView = 0;
  VARIANT_BOOL ShowColLine = 1;
  VARIANT_BOOL ShowRowLine = 1;
  ZRPrintType BorderPrintType = zrptForm;
  ZRPrintType GridLinePrintType = zrptForm;
  std::int32_t FixCols = 0;
  ZRNewPageStyle NewPage = zrnpsNone;
  ZRPageColumnDirection PageColumnDirection = zrpcdDownAcross;
  std::int32_t PageColumnCount = 1;
  double PageColumnSpacing = 0;
  VARIANT_BOOL PageColumnGroupNA = 0;
  // These say how columns that don't match the width of the page are made to fit it.
  ZRColumnPrintAdaptMethod PrintAdaptMethod = zrcpamShrinkToFit;
  VARIANT_BOOL PrintAdaptRepeat = 1;
  VARIANT_BOOL PrintAdaptFitText = 0;
  std::int32_t PrintAdaptRFCStep = 1;
  VARIANT_BOOL PrintAdaptTryToOnePage = 1;
  VARIANT_BOOL AppendBlankRow = 0;
  VARIANT_BOOL AppendBlankRowAtLast = 0;
  VARIANT_BOOL AppendBlankCol = 0;
  double AppendBlankColWidth = 0;
  VARIANT_BOOL GrowToBottom = 0;
};

class CZRDetailGrid : public CZRObject, public DetailGridSettings {
  const platform::WeakPtr<CZRReport> report_;  // It comes first, because the parts ask for it.

 public:
  using Interface = IZRDetailGrid;
  static platform::ComPtr<CZRDetailGrid> Create(CZRReport& report);
  explicit CZRDetailGrid(CZRReport& report);

  const platform::ComPtr<CZRFont> Font;
  const platform::ComPtr<CZRBorder> Border = CZRBorder::Create(BorderKind::DetailGrid);
  const platform::ComPtr<CZRPen> ColLinePen = CZRPen::Create();
  const platform::ComPtr<CZRPen> RowLinePen = CZRPen::Create();
  const platform::ComPtr<CZRRecordset> Recordset;
  const platform::ComPtr<CZRColumnContent> ColumnContent;
  const platform::ComPtr<CZRColumnTitle> ColumnTitle;
  const platform::ComPtr<CZRColumns> Columns;
  const platform::ComPtr<CZRGroups> Groups;
  platform::ComPtr<CZRCrossTab> CrossTab;  // It exists only while the grid is a cross tab.

  // These only keep what a host puts. They are neither stored in templates nor copied.
  VARIANT_BOOL HasMasterRecordset = 0;
  platform::Text RelationFields;
  CZRRecordset* MasterRecordset() const { return nullptr; }

  CZRReport* Report() const { return report_.get(); }
  double CmToReportUnit(double centimetres) const;

  VARIANT_BOOL IsCrossTab() const { return isCrossTab_; }
  // Switching it off drops the cross tab's definition.
  void SetIsCrossTab(VARIANT_BOOL value);

  ZRBorderStyles& BorderStyles() const { return Border->Styles; }
  double& BorderWidth() const { return Border->Pen()->Width; }
  OLE_COLOR& BorderColor() const { return Border->Pen()->Color; }
  double& ColLineWidth() const { return ColLinePen->Width; }
  OLE_COLOR& ColLineColor() const { return ColLinePen->Color; }
  double& RowLineWidth() const { return RowLinePen->Width; }
  OLE_COLOR& RowLineColor() const { return RowLinePen->Color; }

  // --- columns and their titles --------------------------------------------------------------

  CZRColumn* AddColumn(std::u16string_view name, std::u16string_view title,
                       std::u16string_view dataField, double width);
  void ClearColumns() { Columns->RemoveAll(); }
  CZRColumnTitleCell* AddGroupTitle(std::u16string_view name, std::u16string_view title);
  CZRColumnTitleCell* FindGroupTitleCell(std::u16string_view name) const;
  void ClearGroupTitles();  // The columns are then shown in the order of Columns.

  // Lists the columns from left to right, the invisible ones too.
  std::vector<CZRColumn*> ColumnsInShowOrder() const;
  CZRColumn* ColumnByShowOrder(std::int32_t position) const;  // Positions count from 0.
  void ColumnMoveToEnd(const VARIANT& index);
  // Moves a column or a group title into the named group title, or to the top level when that name
  // is empty. The position is that of CZRColumnTitleCells::TakeCell.
  void ColumnMoveTo(std::u16string_view name, std::u16string_view groupTitle,
                    std::int32_t position);

  // --- for the report ------------------------------------------------------------------------

  void ChangeUnit(ZRUnit from, ZRUnit to);
  // These go through the groups, the content cells and the title cells, in this order. The box of a
  // plain cell is left out.
  CZRControl* FindControl(std::u16string_view name) const;
  void ListControls(ControlList& list) const;

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

  // --- running -------------------------------------------------------------------------------

  // Takes a use of the records, before they are fetched.
  void PrepareRecordset() { Recordset->PrepareData(true); }
  // Makes the groups' instances, the summaries and the row list anew from the records. A cross tab
  // generates another grid, which then has them.
  void PrepareData();
  void DiscardRows();  // Undoes PrepareData. The records stay.
  void DestroyData();
  // Begins the group, and those inside it, anew at the current record. This works only from a
  // handler of ProcessRecord.
  void StartNewGroup(const VARIANT& group);

  std::shared_ptr<LateSummaries> Late;  // It is null without prepared data.
  DetailRowList RowList;
  OccupyColumnRanges RangeList;
  std::int32_t CurrentRow = 0;  // It is the position in the row list, from 0, that is being shown.
  // Makes the row's record the current one. For a header or footer, the group moves to the row's
  // instance, and the grid's recordset to the first or the last record of that instance.
  void MoveToRow(std::int32_t row);
  void MoveToRow(const DetailRowEntry& row);  // The row need not stand in the list.

  // Answers the instances (GroupInstances.h) of the group at a position from 1. There are none
  // before the data is prepared.
  CZRRecordset* InstancesOfGroup(std::int32_t group) const;

  // Answers the ByFields of every group, the outermost first.
  std::vector<platform::Text> GroupFields() const;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  static const PropertyTable<CZRDetailGrid>& Properties();
  std::vector<const CZRControls*> ControlLists() const;
  void ReleaseDataForChange();

  platform::Text name_;  // Only templates have it.
  // Answers what a template defines of a cross tab. It may do so beside IsCrossTab=false.
  platform::ComPtr<CZRCrossTab>& DefinedCrossTab() {
    return isCrossTab_ ? CrossTab : unusedCrossTab_;
  }

  VARIANT_BOOL isCrossTab_ = 0;
  platform::ComPtr<CZRCrossTab> unusedCrossTab_;
  CGroupPrepass* runningPrepass_ = nullptr;
};

}  // namespace ZRDefine
