// The display's own part of its toolbar: the boxes for paging and finding, the state of all items,
// and what the commands do.
#pragma once

#include "Viewer/CToolbarContent.h"
#include "zregn6.h"

namespace ZRDisplay {

class CDisplayViewerWnd;

enum BoxId : std::int32_t {
  kPostLayoutBox = 10001,
  kFindBox = 10003,
  kPageBox = 10004,
  kPageModeBox = 10005,
  kRowsBox = 10006,
};

class CDisplayToolbar {
 public:
  explicit CDisplayToolbar(CDisplayViewerWnd& frame) : frame_(frame) {}

  void PlaceTool(ZRViewer::ToolCommand command, std::vector<ZRReuse::ToolItem>& items) const;
  // Brings the page number up to date, and the state of all other items too.
  void UpdatePageIndicator();

  void RunCommand(ZRViewer::ToolCommand command);
  void OnBoxInput(std::int32_t id, const ZRReuse::BoxInput& input);
  void OnPageModeChanged(std::int32_t choice);

 private:
  void RunReportCommand(ZRViewer::ToolCommand command);
  void ChooseRowsPerPage(std::int32_t rows);
  void SearchFromFindBox();

  CDisplayViewerWnd& frame_;
};

}  // namespace ZRDisplay
