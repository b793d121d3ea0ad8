// The properties of the display control that hosts set and the display reads.
#pragma once

#include "Viewer/UiPainting.h"

namespace ZRDisplay {

struct DisplaySettings {
  // So many pixels stay free between the edges of the view and the report.
  std::int32_t LeftGap = 0, RightGap = 0, TopGap = 0, BottomGap = 0;
  // With 0 all rows are one page; below 0 a page has as many as fit the view.
  std::int32_t RowsPerPage = 0;
  VARIANT_BOOL ShowHeader = 1, ShowFooter = 1;
  // The preview line marks where a printed page ends at the right.
  VARIANT_BOOL ShowPreviewLine = 0;
  VARIANT_BOOL GridTitle3D = 0, GridCenterView = 1, GridCanShrink = 1;
  // With this a report without a grid takes the view's width.
  VARIANT_BOOL ResizeToFit = 0;
  VARIANT_BOOL AlwaysShowHScrollBar = 0, AlwaysShowVScrollBar = 0;
  OLE_COLOR BackgroundColor = ZRViewer::COLOR_WINDOW;

  VARIANT_BOOL RowSelection = 1, AlwaysShowSelection = 1, SelectionFollowScroll = 0;
  OLE_COLOR SelectionBackColor = ZRViewer::COLOR_HIGHLIGHT;
  OLE_COLOR SelectionForeColor = ZRViewer::COLOR_HIGHLIGHTTEXT;

  VARIANT_BOOL ColumnMove = 1, ColumnResize = 1, Searchable = 1;
  VARIANT_BOOL Resortable = 0, ResortCaseSensitive = 0, ResortDefaultAsc = 1;
  // With this the toolbar prints and exports the columns as the user has arranged them.
  VARIANT_BOOL ToPostColumnLayout = 0;
};

// What the control and its host tell each other about records that come in batches.
struct BatchState {
  VARIANT_BOOL BatchGetRecord = 0;
  VARIANT_BOOL BatchFinished = 1;
  // A batch with fewer records than this is the last one.
  std::int32_t BatchWantRecords = 0;
  // The total is below 0 while nobody knows it.
  std::int32_t TotalRecord = -1;
  // These count the batches and the records that have come since Start.
  std::int32_t BatchNo = 0, BatchStartRecNo = 0;
};

}  // namespace ZRDisplay
