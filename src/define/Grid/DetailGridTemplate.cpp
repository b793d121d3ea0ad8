// What a template says of a detail grid, in writing order.
#include "define/Column/DistinctColumnNames.h"
#include "define/Grid/CZRDetailGrid.h"
#include "define/Report/CZRReport.h"
#include "enum_names.h"

namespace ZRDefine {

// Saving and loading both go through this one table, so an entry added here takes part in both
// unless it is wrapped in ReadOnly or ignored. The entries hold member pointers and functions, not
// a grid, which is why one table can serve all grids. Moving an entry changes the order in which
// templates are written.
const PropertyTable<CZRDetailGrid>& CZRDetailGrid::Properties() {
  using Grid = CZRDetailGrid;
  // The table is built at the first call and then kept. The default of BackColor is a function
  // because it depends on the grid's report: it is the report's own BackColor, or white once the
  // weak pointer to the report is empty. The old flat names such as BorderColor and ColLineWidth
  // go through accessors that answer references into Border, ColLinePen and RowLinePen. A value
  // read from an old template thus lands in the same objects that the nested entries fill.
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
      NestedObject(u"CrossTab", &Grid::CrossTab),

      // Early versions wrote borders and lines as properties, and settings of their viewer.
      ReadOnly(Property(u"LineColor", OnRead<OLE_COLOR>([](Grid& grid, OLE_COLOR color) {
                          // One old colour stood for the lines in both directions, so it is given
                          // to both pens. The pens can differ now, which leaves no single value to
                          // answer, so this entry only has a function for reading.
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
  // This object needs its name: it then lives until the function returns and so spans the whole of
  // Save. An unnamed temporary would be destroyed before the first property is written.
  const DistinctColumnNames names(*Columns);
  Properties().Save(writer, *this);
}

bool CZRDetailGrid::LoadProperties(CRPropertyDecoderBase& reader) {
  // This must come before Load, so that a CenterView stated in the template replaces it. A version
  // 5 template starts from 1, while a new grid that reads version 6 starts from 0.
  if (reader.Version < 6) CenterView = 1;
  return Properties().Load(reader, *this);
}

}  // namespace ZRDefine
