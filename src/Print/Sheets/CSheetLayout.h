// Where pages lie on the sheets of one print: each page on a sheet of its own at its true size, or
// one or several pages fitted to a sheet. Lengths are points unless they say otherwise.
#pragma once

#include <optional>
#include <string>

#include "Print/Pages/CPageSet.h"
#include "define/Printer/DeviceSettings.h"
#include "platform/graphics/device_context.h"

namespace ZRPrint {

// A sheet asks the printer for this paper. Its lengths are tenths of a millimetre, of the upright
// paper.
struct SheetPaper {
  std::int32_t Width = 0, Length = 0;
  std::string Tray{};
  bool operator==(const SheetPaper&) const = default;
};

struct Sheet {
  SheetPaper Paper{};
  std::optional<platform::PrinterRaster> Raster{};
  double Width = 0, Height = 0;  // The sheet has this size when it is held as its pages are read.
  bool IsLandscape = false;
};

class CSheetLayout {
 public:
  // There is at least one page. With keepsPagesPaper the sheets get the paper that the pages were
  // made for, even where the device names another.
  CSheetLayout(const ZRDefine::CZRReport& report, ZRDefine::DeviceSettings device,
               const CPageSet& pages, bool keepsPagesPaper);

  std::size_t PagesPerSheet() const { return std::size_t(columns_) * rows_; }
  // Gives the sheet that begins with a page of this setup. It is valid until the next call.
  const Sheet& SheetFor(const PageSetupRecord& setup);
  // Leads from pixels of the page to points from the top left of the sheet. Cells count from 0, row
  // by row.
  platform::Transform Place(const Sheet& sheet, std::size_t cell,
                            const PageSetupRecord& setup) const;

 private:
  platform::Size TurnedSize(const PageSetupRecord& setup) const;
  void TurnPaperToGrid(const PageSetupRecord& first);
  ZRDefine::DeviceSettings DeviceFor(const PageSetupRecord& setup) const;

  ZRDefine::DeviceSettings device_;
  const ZRDrawRotation rotation_;
  const platform::RealPoint offset_;
  const bool isEndless_;  // The paper is cut below the last page's content.
  bool fits_ = false;     // Pages are scaled to fit their cells on the sheet.
  // Each sheet takes the paper of its page, or only its orientation when pages are scaled to fit.
  bool followsPages_ = false;
  std::int32_t columns_ = 1, rows_ = 1;  // The cells on a sheet form such a grid.

  // Asking the printer takes time, and most pages are like the one before.
  std::optional<PageSetupRecord> lastSetup_;
  Sheet lastSheet_;
};

}  // namespace ZRPrint
