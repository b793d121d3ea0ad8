// Tells the host what lies under a point of the view, and what the user has clicked there.
#pragma once

#include "Viewer/Display/CDisplayViewerWnd.h"

namespace ZRDisplay {

// Each gives null where there is none. A section of a row also makes that row the current record.
platform::ComPtr<ZRDefine::CZRControl> ControlFromPoint(CDisplayViewerWnd& frame, Point point);
platform::ComPtr<ZRDefine::CZRSection> SectionFromPoint(CDisplayViewerWnd& frame, Point point);
platform::ComPtr<ZRDefine::CZRColumnCell> ContentCellFromPoint(CDisplayViewerWnd& frame,
                                                               Point point);
platform::ComPtr<ZRDefine::CZRColumnCell> TitleCellFromPoint(CDisplayViewerWnd& frame, Point point);

// Any handler may change the display, so the subject of each event is looked for just before it.
void RaiseClicks(CDisplayViewerWnd& frame, Point point);
void RaiseDoubleClicks(CDisplayViewerWnd& frame, Point point);

}  // namespace ZRDisplay
