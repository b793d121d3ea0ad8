// The section of the detail grid that shows a record, with one content cell for each column.
#pragma once

#include "define/Column/CZRColumnContentCell.h"
#include "define/Column/CZRColumnSection.h"

namespace ZRDefine {

struct ColumnContentSettings {
  VARIANT_BOOL AdjustRowHeight = 1;
  VARIANT_BOOL RowsIncludeGroup = 0;  // Headers and footers count among RowsPerPage.
  VARIANT_BOOL GrowToNextRow = 0;     // Texts too long for their cell continue in the next row.
  OLE_COLOR AlternatingBackColor = ZRReuse::kWhite;  // Every other row has it.
  std::int32_t RowsPerPage = 0;                      // With 0 a page takes as many as fit.
};

class CZRColumnContent : public CZRColumnSection, public ColumnContentSettings {
 public:
  using Interface = IZRColumnContent;
  static platform::ComPtr<CZRColumnContent> Create(CZRDetailGrid& grid);
  explicit CZRColumnContent(CZRDetailGrid& grid);

  const platform::ComPtr<CZRColumnContentCells> ContentCells = CZRColumnContentCells::Create();

  std::vector<CZRColumnCell*> ListCells() const override;
  ControlOwnerKind OwnerKind() const override { return ControlOwnerKind::ContentCell; }

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  static const PropertyTable<CZRColumnContent>& Properties();
  void SaveCells(CRPropertyEncoderBase& writer) const;
  bool LoadCells(CRPropertyDecoderBase& reader);
};

}  // namespace ZRDefine
