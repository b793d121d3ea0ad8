// The properties of the display control that hosts set and the display reads.
#pragma once

#include "Viewer/UiPainting.h"

namespace ZRDisplay {

struct DisplaySettings {
  std::int32_t LeftGap = 0, RightGap = 0, TopGap = 0, BottomGap = 0;  // in pixels
  // With 0 all rows are one page; below 0 a page has as many as fit the view.
  std::int32_t RowsPerPage = 0;
  VARIANT_BOOL ShowHeader = 1, ShowFooter = 1;
  VARIANT_BOOL ShowPreviewLine = 0;  // The line marks where a printed page ends at the right.
  VARIANT_BOOL GridTitle3D = 0, GridCenterView = 1, GridCanShrink = 1;
  VARIANT_BOOL ResizeToFit = 0;  // A report without a grid takes the view's width.
  VARIANT_BOOL AlwaysShowHScrollBar = 0, AlwaysShowVScrollBar = 0;
  OLE_COLOR BackgroundColor = ZRViewer::COLOR_WINDOW;

  VARIANT_BOOL RowSelection = 1, AlwaysShowSelection = 1, SelectionFollowScroll = 0;
  OLE_COLOR SelectionBackColor = ZRViewer::COLOR_HIGHLIGHT;
  OLE_COLOR SelectionForeColor = ZRViewer::COLOR_HIGHLIGHTTEXT;

  VARIANT_BOOL ColumnMove = 1, ColumnResize = 1, Searchable = 1;
  VARIANT_BOOL Resortable = 0, ResortCaseSensitive = 0, ResortDefaultAsc = 1;
  // The toolbar prints and exports the columns as the user has arranged them.
  VARIANT_BOOL ToPostColumnLayout = 0;
};

// What the control and its host tell each other about records that come in batches.
struct BatchState {
  VARIANT_BOOL BatchGetRecord = 0;
  VARIANT_BOOL BatchFinished = 1;
  std::int32_t BatchWantRecords = 0;  // A batch with fewer records is the last one.
  std::int32_t TotalRecord = -1;      // It is below 0 while nobody knows it.
  std::int32_t BatchNo = 0, BatchStartRecNo = 0;
};

}  // namespace ZRDisplay
