// What the page tree needs of the device that collects the cells of an export file.
//
// A run on such a device lays its pages out as any other does. It tells the device where each
// section stands and which control is drawing, so that a text takes the place of its whole control.
// Lines, borders and backgrounds are not drawn: they are properties of the cells.
//
// All rectangles are in the coordinates in which the device is drawn on at the moment.
#pragma once

#include <functional>

#include "Print/Drawing.h"

namespace ZRDefine {
class CZRControl;
class CZRDetailGrid;
class CZRReport;
class CZRSection;
}  // namespace ZRDefine

namespace ZRPrint {

// Files without pictures get the plain text of a rich one. Where each column of the file has a
// meaning, that holds only for a text that fills the cell of a grid.
enum class RichTextForm { Picture, Text, TextOfFilledCell };

// Column titles repeat on each page and above the records of each group, if their report says so.
enum class TitleRepeats { Never, AboveGroups, Everywhere };

// The options of the export change the pages in these ways.
struct CellLayout {
  bool SameAsPrint = true;      // Without it the page is as wide as the detail grid.
  bool BreaksPages = true;      // Without it such a page has no end.
  bool HasPageSections = true;  // The page header and the page footer are exported.
  bool OnlyDetailGrid = false;
  TitleRepeats Titles = TitleRepeats::Everywhere;  // This holds for titles that repeat on pages.
  RichTextForm RichTexts = RichTextForm::Picture;
  bool HasSheets = false;  // A sub-report may ask for a sheet of its own.
  bool HasColors = true;
  bool HasLines = true;  // Single cells have lines around them.
  // Edges that are no further apart may become one.
  std::int32_t ColumnTolerance = 0, RowTolerance = 0;
};

// These pens draw the lines between the cells of a grid. A line that is not shown has the width 0.
struct GridPens {
  CPenData Column{0}, Row{0};

  static GridPens Of(const auto& grid) {
    GridPens pens;
    if (grid.ShowColLine && grid.ColLinePen->Width > 0) pens.Column = grid.ColLinePen->Values();
    if (grid.ShowRowLine && grid.RowLinePen->Width > 0) pens.Row = grid.RowLinePen->Values();
    return pens;
  }
  bool operator==(const GridPens&) const = default;
};

struct ExportedBand {
  const ZRDefine::CZRSection& Section;
  Rect Place;
  const ZRDefine::CZRDetailGrid* Grid = nullptr;  // It is set for the rows of a detail grid.
  GridPens Lines = {};
  bool IsBesideRows = false;  // Its edges are meant to be those of rows, and divide none.
};

struct ExportedControl {
  ZRDefine::CZRControl& Definition;
  Rect Place;  // A control that fills its cell reaches over the lines around it.
  OLE_COLOR BackColor;  // It means nothing in files without colours.
  bool FillsCell;

  // The control stands in this cell, which has these lines around it or a border of its own.
  Rect Cell;
  GridPens Lines;
  const CBorderData* CellBorder;
  // At these sides (bits of ZRBorderStyles) the cell's lines are in reach, and no other control
  // stands before them. Files without lines have none, and their controls hold no others.
  std::int32_t OpenSides;
  bool HoldsOthers;  // The control's border or colour goes around other controls too.

  // The recorder keeps a number here from one appearance of the control to the next. It is -1
  // before the first one, and again when handlers may have changed the control's number format.
  std::int32_t& Memo;
};

class CellRecorder {
 public:
  virtual const CellLayout& Layout() const = 0;

  virtual void AddBandRecord(const ExportedBand& band) = 0;
  // The controls of this cell of a grid leave room in it, which needs the cell's lines and colour
  // too. It is told before those controls are drawn.
  virtual void AddFreeCellRecord(const Rect& place, const GridPens& lines, OLE_COLOR backColor) = 0;
  // The function draws the control on the device that it gets. It is not called when the file
  // takes no pictures.
  virtual void AddPictureRecord(const ExportedControl& control,
                                const std::function<void(CDrawDevice&)>& draw) = 0;
  // The report gets sheets of its own, after those of the report that is being laid out.
  virtual void AddSheetReport(ZRDefine::CZRReport& report) = 0;
  // Each text that is drawn becomes a cell of this control. Without one, texts are ignored.
  const ExportedControl* CurrentControl = nullptr;

 protected:
  ~CellRecorder() = default;
};

}  // namespace ZRPrint
