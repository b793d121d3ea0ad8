// The row of the column titles, which has a level for each group title around them.
#pragma once

#include "define/Column/CZRColumnSection.h"
#include "define/Column/CZRColumnTitleCells.h"

namespace ZRDefine {

struct ColumnTitleSettings {
  ZRRepeatStyle RepeatStyle = zrrsNone;  // when the grid goes on elsewhere
  VARIANT_BOOL BeforeHeaders = 0;        // stands before the report headers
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
