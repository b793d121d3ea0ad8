/*
 * Builds the generated grid group by group: each step adds the fields of its key or subtotal
 * before copying the titles, because CrossFields answers for whichever was added last.
 */
#include "define/CrossTab/CrossGrid.h"

#include "Reuse/Text/AppendInteger.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

void CrossGrid::AddKeyGroup(std::size_t number, std::u16string periodCaption) {
  const CrossKey key{ColumnKind::Cross, u"_" + ZRReuse::IntegerText(number),
                     std::move(periodCaption)};
  Fields.AddKey(key);
  titles_.Copy(key);
}

void CrossGrid::AddSubtotalGroup(std::u16string periodCaption) {
  const auto number = ZRReuse::IntegerText(Fields.Subtotals.size() + 1);
  const CrossKey key{ColumnKind::Subtotal, u"_S" + number, std::move(periodCaption)};
  Fields.AddSubtotal(key);
  titles_.Copy(key);
}

// The check for room comes first, so a throw leaves the report's GeneratedGrid as it was.
void CrossGrid::Install(std::size_t rows) {
  Fields.RequireRoomFor(rows);
  groups_.LinkGroupTotals();
  Grid.Recordset->Fields->IndexNames();
  InstallGeneratedGrid(Grid);
}

void InstallGeneratedGrid(CZRDetailGrid& grid) {
  grid.Report()->GeneratedGrid = &grid;
  grid.PrepareRecordset();
}

}  // namespace ZRDefine
