// The base of the recorders, which are the devices that a run draws on. They paint nothing: one
// writes the calls down as draw records (CzrMetaDevice.h), and one collects the cells of an export
// file (CellRecorder.h).
//
//   device.StartPage();
//   ... drawing calls ...
//   device.EndPage(report);     // adds the page to the page set
#pragma once

#include <limits>
#include <optional>

#include "Print/Drawing.h"
#include "Print/Pages/CPageSet.h"

namespace ZRPrint {

class CellRecorder;

class CzrPageDevice : public CDrawDevice {
 public:
  // The page set lives longer than the device.
  explicit CzrPageDevice(CPageSet& pageSet) : pageSet_(pageSet) {}

  // Only the device that collects cells answers one.
  virtual CellRecorder* GetCellRecorder() { return nullptr; }

  void StartPage();
  // The page shows the background of the report, or of the last one whose page was inserted.
  void EndPage(ZRDefine::CZRReport* report);

  // Draws another page on the open one, moved down and within the present clip.
  void InsertPageRecords(const CGeneratedPage& page, std::int32_t shift);
  // Draws a page of a nested run on the open one, moved by the offset within the present view. A
  // page that is cut to its place already may reach above and below the present clip, up to the
  // heights that are given.
  struct Heights {
    std::optional<std::int32_t> top{}, bottom{};
  };
  void InsertNestedPage(const CGeneratedPage& page, Point offset, std::optional<Heights> shown);
  // Makes a device of the same kind and settings for a nested run. This one can insert its pages.
  virtual std::unique_ptr<CzrPageDevice> CreateNestedDevice(CPageSet& pageSet) const = 0;
  // Makes one page of those from the index on. Each stands further down by the step than the one
  // before it.
  void JoinPages(std::size_t first, std::int32_t step);

  // These two draw the lines between cells, which stand above everything else on the page.
  virtual void DrawGridHLine(std::int32_t /*y*/, std::int32_t /*x1*/, std::int32_t /*x2*/,
                             const CPenData&) {}
  virtual void DrawGridVLine(std::int32_t /*x*/, std::int32_t /*y1*/, std::int32_t /*y2*/,
                             const CPenData&) {}
  // Leaves out the horizontal grid lines of the open page at this y, in pixels of the page.
  void SuppressGridHLine(std::int32_t y) { suppressedHLines_.push_back(y); }

  void PushClipRect(const Rect& rect) override;
  void PopClipRect() override;
  void ResetClip() override { clips_.clear(); }

 protected:
  // Answers everything that was drawn since the last call.
  virtual std::unique_ptr<PageContent> TakeContent() = 0;
  virtual void InsertContent(const PageContent& content) = 0;

  static constexpr Rect kEverything{
      std::numeric_limits<std::int32_t>::min() / 2, std::numeric_limits<std::int32_t>::min() / 2,
      std::numeric_limits<std::int32_t>::max() / 2, std::numeric_limits<std::int32_t>::max() / 2};
  // The clip is in pixels of the page.
  const Rect& Clip() const { return clips_.empty() ? kEverything : clips_.back(); }

  CPageSet& pageSet_;
  std::vector<std::int32_t> suppressedHLines_;

 private:
  void DiscardPage();
  void ClosePage();

  std::vector<Rect> clips_;
  platform::WeakPtr<ZRDefine::CZRReport> report_;
};

}  // namespace ZRPrint
