// The detail grid: the part of a report that repeats for every record.
//
// Its definition is the columns with their cells, the groups, and the recordset's fields. What
// the records become on paper is the row list, which data preparation makes.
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
  double PageColumnSpacing = 0;  // in the report's unit
  VARIANT_BOOL PageColumnGroupNA = 0;
  ZRColumnPrintAdaptMethod PrintAdaptMethod = zrcpamShrinkToFit;  // of columns to the page
  VARIANT_BOOL PrintAdaptRepeat = 1;
  VARIANT_BOOL PrintAdaptFitText = 0;
  std::int32_t PrintAdaptRFCStep = 1;
  VARIANT_BOOL PrintAdaptTryToOnePage = 1;
  VARIANT_BOOL AppendBlankRow = 0;
  VARIANT_BOOL AppendBlankRowAtLast = 0;
  VARIANT_BOOL AppendBlankCol = 0;
  double AppendBlankColWidth = 0;  // in the report's unit
  VARIANT_BOOL GrowToBottom = 0;
};

class CZRDetailGrid : public CZRObject, public DetailGridSettings {
  const platform::WeakPtr<CZRReport> report_;  // before the parts, which ask for it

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
  platform::ComPtr<CZRCrossTab> CrossTab;  // while the grid is a cross tab

  // Neither stored nor copied; for hosts.
  VARIANT_BOOL HasMasterRecordset = 0;
  platform::Text RelationFields;
  CZRRecordset* MasterRecordset() const { return nullptr; }

  CZRReport* Report() const { return report_.get(); }
  double CmToReportUnit(double centimetres) const;

  VARIANT_BOOL IsCrossTab() const { return isCrossTab_; }
  void SetIsCrossTab(VARIANT_BOOL value);  // the definition starts anew when the truth changes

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
  void ClearGroupTitles();  // the columns are then shown in the order of Columns

  // As they are shown, invisible ones among them.
  std::vector<CZRColumn*> ColumnsInShowOrder() const;
  CZRColumn* ColumnByShowOrder(std::int32_t position) const;  // from 0
  void ColumnMoveToEnd(const VARIANT& index);
  // Into a group title, or to the top without one; a group title moves by its name as well.
  // The position is that of CZRColumnTitleCells::TakeCell.
  void ColumnMoveTo(std::u16string_view name, std::u16string_view groupTitle,
                    std::int32_t position);

  // --- for the report ------------------------------------------------------------------------

  void ChangeUnit(ZRUnit from, ZRUnit to);
  // The controls of its groups, contents and titles, in this order; not those of plain cells.
  CZRControl* FindControl(std::u16string_view name) const;
  void ListControls(ControlList& list) const;

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

  // --- running -------------------------------------------------------------------------------

  // Takes a use of the records, before they are fetched.
  void PrepareRecordset() { Recordset->PrepareData(true); }
  // Makes groups, summaries and rows of the records, anew each time. A cross tab generates the
  // grid that has them.
  void PrepareData();
  void DiscardRows();  // Undoes PrepareData. The records stay.
  void DestroyData();
  // From a handler of ProcessRecord: the group and those inside it begin anew at this record.
  void StartNewGroup(const VARIANT& group);

  DetailRowList RowList;
  OccupyColumnRanges RangeList;
  std::int32_t CurrentRow = 0;  // of the row list, from 0
  // Makes the row's record the current one; for a header or footer, the instance of its group
  // and the first or the last record of it.
  void MoveToRow(std::int32_t row);
  void MoveToRow(const DetailRowEntry& row);  // which need not stand in the list

  // Those of a group, by its position from 1 (GroupInstances.h); null when there is no such group,
  // and before the data is prepared.
  CZRRecordset* InstancesOfGroup(std::int32_t group) const;

  // For the recordset: the field lists by which the groups group, in the groups' order.
  std::vector<platform::Text> GroupFields() const;
  // None unless content rows grow to the next row. The source of a cross tab has no such rows.
  std::unique_ptr<GrowBinding> BindGrowingRow() const;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  static const PropertyTable<CZRDetailGrid>& Properties();
  std::vector<const CZRControls*> ControlLists() const;
  void ReleaseDataForChange();

  platform::Text name_;  // in templates only
  VARIANT_BOOL isCrossTab_ = 0;
  CGroupPrepass* runningPrepass_ = nullptr;
};

}  // namespace ZRDefine
