// The display of one report: its tree, the place of that in the view, and one use of the report's
// data, which ends with this object. A sub-report has a helper of its own.
#pragma once

#include <memory>

#include "Viewer/Display/Tree/CellPaint.h"
#include "Viewer/Display/Tree/DisplayHost.h"
#include "define/Report/CZRReport.h"

namespace ZRDisplay {

class CDispColumns;
class CDispDetailGrid;
class CDispReport;
class CDispSubReport;

class CDisplayHelper {
 public:
  CDisplayHelper(DisplayHost& host, ZRDefine::CZRReport& report, const CDisplayHelper* parent);
  CDisplayHelper(const CDisplayHelper&) = delete;
  CDisplayHelper& operator=(const CDisplayHelper&) = delete;
  ~CDisplayHelper();

  DisplayHost& Host;
  const DisplaySettings& Settings;
  const platform::ComPtr<ZRDefine::CZRReport> Report;
  const CDisplayHelper* const Parent;
  bool IsMain() const { return !Parent; }
  const CDisplayHelper& Main() const { return Parent ? Parent->Main() : *this; }

  // Both show the user what fails. CreateDiplayHelper builds the tree, but not without data.
  bool GenerateData();
  void CreateDiplayHelper();
  void DestroyTree();
  // Makes the groups and rows anew of the records that the report has now.
  void PrepareDataAgain();

  // Both are null without a tree, and the grid also when the report has none.
  CDispReport* Root() const { return root_.get(); }
  CDispDetailGrid* Grid() const;
  // The tree moves through the records, which it must not do while pages are made of them or the
  // host fills one.
  bool IsReportFree() const;

  // Converts a width or a height of the template, and takes a negative one as 0.
  std::int32_t PixelsOf(double length) const { return std::max(Report->UnitToPixels(length), 0); }
  // Gives the width of the report's paper between its margins.
  std::int32_t GetPageWidth() const { return PixelsOf(Report->GetPrintableSize().width); }

  // Nothing shows while the viewport is empty.
  const Rect& Viewport() const { return viewport_; }
  const Rect& ViewportWithGaps() const { return withGaps_; }
  void SetViewport(const Rect& viewport, const Rect& withGaps);
  void SetViewport(const Rect& viewport) { SetViewport(viewport, viewport); }
  void Layout();
  // Gives the height that the tree needs at that width. A detail grid is content with the limit.
  std::int32_t MeasureHeight(std::int32_t width, std::int32_t limit);
  void Draw(const CellPaint& paint);
  // Handlers learn from the report's display mode that the section is for the screen.
  void RaiseSectionFormat(ZRDefine::CZRSection& section);

  // The parts of the tree fill these in while it is built.
  const CDispColumns* Columns = nullptr;
  std::shared_ptr<const platform::Picture> BackPicture;
  // This is set while a section is shown that handlers may have changed for the present row.
  bool HandlersFormat = false;
  std::vector<CDispSubReport*> SubReports;

 private:
  std::unique_ptr<CDispReport> root_;
  Rect viewport_, withGaps_;
  ZRDefine::DataUse data_;
};

}  // namespace ZRDisplay
