// A section of the report's definition on pages.
#pragma once

#include "Print/PageTree/CPrntSectionRoot.h"
#include "define/Section/CZRSection.h"

namespace ZRPrint {

class CPrntSection : public CPrntSectionRoot {
 public:
  CPrntSection(CPrntReport& tree, ZRDefine::CZRSection& definition);

  // The reference is counted, because a host may delete the section in the middle of the run.
  const platform::ComPtr<ZRDefine::CZRSection> Definition;

  bool IsVisible() const override { return Definition->Visible; }
  // Tells whether a script or a host may change the section before each of its occurrences.
  bool HasFormatHandler() const;
  // Tells whether the last call of these has looked at the page: its number, the page count, the
  // room that it has left. So the section may be shown in one pass and hidden in the other.
  bool FollowsPage() const { return followsPage_; }
  // Each further line repeats the section from the top of its aligned controls down.
  std::int32_t GetTierStep() const override;

 protected:
  void RunFormatScript() override;
  std::int32_t GetDefinitionHeight() const override;
  const Font* GetFont() const override { return Definition->Font->UsingFont(); }
  std::u16string_view GetBookmarkText() const override { return Definition->BookmarkText; }
  ZRDefine::ControlOwner* GetBookmarkPlace() const override { return Definition.get(); }

 private:
  bool followsPage_ = false;
};

}  // namespace ZRPrint
