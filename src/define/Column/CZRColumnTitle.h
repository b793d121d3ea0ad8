// The section of the detail grid that shows the titles of the columns, with the group titles above
// them.
#pragma once

#include "define/Column/CZRColumnSection.h"
#include "define/Column/CZRColumnTitleCells.h"

namespace ZRDefine {

struct ColumnTitleSettings {
  // RepeatStyle says where the titles stand again when the grid goes on after a break.
  ZRRepeatStyle RepeatStyle = zrrsNone;
  VARIANT_BOOL BeforeHeaders = 0;  // The titles stand before the report headers.
};

class CZRColumnTitle : public CZRColumnSection, public ColumnTitleSettings {
 public:
  using Interface = IZRColumnTitle;
  static platform::ComPtr<CZRColumnTitle> Create(CZRDetailGrid& grid);
  explicit CZRColumnTitle(CZRDetailGrid& grid);

  const platform::ComPtr<CZRColumnTitleCells> TitleCells;

  std::vector<CZRColumnCell*> ListCells() const override;

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  static const PropertyTable<CZRColumnTitle>& Properties();
};

}  // namespace ZRDefine
