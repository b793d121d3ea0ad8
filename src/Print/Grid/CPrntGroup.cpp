#include "Print/Grid/CPrntGroup.h"

#include "Print/Grid/CPrntDetailGrid.h"
#include "Print/Grid/Sections/CPrntOccupyColumnGroupHeader.h"

namespace ZRPrint {

CPrntGroup::CPrntGroup(CPrntDetailGrid& grid, ZRDefine::CZRGroup& definition, std::size_t index)
    : Grid(grid),
      Definition(&definition),
      Index(index),
      IsPageGroup(definition.PageGroup),
      OccupiesColumns(HasOccupyingHeader(definition)),
      Header(CreateHeader()),
      Footer(std::make_unique<CPrntGroupFooter>(*this, *definition.Footer)),
      hasHeader_(Header->IsVisible()) {
  auto* const instances = definition._Dataset();
  const bool isTracked = grid.Run.Report.IsGroupPageTracked(static_cast<std::int32_t>(index) + 1);
  if (instances && isTracked && !IsPageGroup) pages_.emplace(grid.Run, *instances);
  if (IncludesFooter()) Header->TakeBreakAfter(*Footer);
  const bool fillsPages = grid.Columns.AppendsBlankRows() || Footer->PrintsAtBottom();
  if (OccupiesColumns || (fillsPages && Footer->IsVisible() && !Footer->RepeatOnPage)) return;
  Header->DropBreakIfRepeated();
  Footer->DropBreakIfRepeated();
}
CPrntGroup::~CPrntGroup() = default;

std::unique_ptr<CPrntGroupHeader> CPrntGroup::CreateHeader() {
  auto& header = *Definition->Header;
  if (OccupiesColumns) return std::make_unique<CPrntOccupyColumnGroupHeader>(*this, header);
  return std::make_unique<CPrntGroupHeader>(*this, header);
}

bool CPrntGroup::IncludesFooter() const {
  return OccupiesColumns && Definition->Header->IncludeFooter;
}

bool CPrntGroup::HasPagesOfItsOwn() const {
  return Header->BreaksPageBefore() || Header->BreaksPageAfter() || Footer->BreaksPageBefore() ||
         Footer->BreaksPageAfter();
}

void CPrntGroup::BeginPass() {
  instancesOnPage_ = 0;
  Header->BeginPass();
  Footer->BeginPass();
  if (pages_) pages_->BeginPass();
  // The counting pass forms the instances of a page group anew, one with each page.
  auto* const instances = IsPageGroup && !Grid.Run.Drawing ? Definition->_Dataset() : nullptr;
  if (instances) instances->Empty();
}

std::int32_t CPrntGroup::GetLimitPerPage() const {
  return Grid.Columns.IsPlainList ? 0 : Definition->LimitsPerPage;
}

bool CPrntGroup::IsFullOnPage() const {
  const std::int32_t limit = GetLimitPerPage();
  return limit > 0 && instancesOnPage_ >= limit;
}

void CPrntGroup::MakeRoomForInstance() {
  if (IsFullOnPage() && !Grid.Run.IsPageFresh()) Grid.NewPage();
}

void CPrntGroup::CountFooter() {
  const std::int32_t limit = GetLimitPerPage();
  const bool isFull = !hasHeader_ && limit > 0 && ++instancesOnPage_ >= limit;
  if (isFull && !Grid.Run.IsPageFresh() && !Grid.Rows.IsAmongLastFooters()) Grid.NewPage();
}

}  // namespace ZRPrint
