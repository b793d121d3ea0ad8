// Controls that belong to no section and may stand anywhere on every page.
#pragma once

#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PageTree/CPrntSectionRoot.h"

namespace ZRPrint {

class CPrntFloatSection final : public CPrntSectionRoot {
 public:
  // Controls with the tag WATERMARK lie under everything else on the page, and the others above it.
  enum class Layer { Watermark, Above };
  CPrntFloatSection(CPrntReport& tree, Layer layer);
  bool IsEmpty() const { return cell_.Controls().empty(); }

  void Generate() override;
  bool IsVisible() const override { return true; }
  std::int32_t GetMeasureKey() const override { return -Run.GetPagesInPass(); }
  bool IsPageRepeated() const override { return true; }
  bool NeedsClip() const override { return cell_.NeedsClip(); }
  void LayoutCells() override;

 protected:
  void RunFormatScript() override {}
  std::int32_t GetDefinitionHeight() const override;
  const Font* GetFont() const override;
  void FitToContent() override;
  void DrawCells() override { cell_.DrawCell(); }

 private:
  CPrntCellRoot cell_;
};

}  // namespace ZRPrint
