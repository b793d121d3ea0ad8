/*
 * Works out which paper each sheet asks for and where its pages lie. The constructor settles the
 * grid, the device settings and two switches for the whole print: fits_ scales pages into cells,
 * and followsPages_ takes paper settings from the page. SheetFor turns a page's setup into device
 * settings and these into a sheet. Place then gives the transform for one cell of that sheet, with
 * the same grid and switches.
 */
#include "Print/Sheets/CSheetLayout.h"

#include <algorithm>
#include <cmath>

#include "Print/Pages/PageReplay.h"
#include "Reuse/Numbers/TruncateToInteger.h"
#include "define/Report/CZRReport.h"

namespace ZRPrint {
namespace {

using platform::Transform;
using ZRDefine::DeviceSettings;

// An inch has 72 points and 254 tenths of a millimetre.
constexpr double kPointsPerPixel = 72.0 / platform::kLayoutDpi, kPointsPerTenth = 72.0 / 254;
constexpr double kTenthsPerPixel = kPointsPerPixel / kPointsPerTenth;

// Gives columns first, then rows.
std::pair<std::int32_t, std::int32_t> GetSheetPagesLayout(ZRSheetPages pages) {
  switch (pages) {
    case zrsp2Pages: return {2, 1};
    case zrsp4Pages: return {2, 2};
    case zrsp6Pages: return {3, 2};
    case zrsp8Pages: return {4, 2};
    case zrsp16Pages: return {4, 4};
    default: return {1, 1};
  }
}

// The offsets are in the report's unit and go through pixels to points.
platform::RealPoint OffsetOf(const ZRDefine::CZRReport& report) {
  const double pointsPerUnit = report.PixelsPerUnit() * kPointsPerPixel;
  return {report.Printer->PrintOffsetX * pointsPerUnit,
          report.Printer->PrintOffsetY * pointsPerUnit};
}

// The half makes truncation round to the nearest: a product that comes out as 2969.9999 gives 2970
// and not 2969.
std::int32_t WholeTenths(double tenths) { return ZRReuse::TruncateToInteger(tenths + 0.5); }

// The pages of one job may come from reports with different units. A setup doesn't name its unit,
// but it has the paper's size in pixels too.
double TenthsPerUnit(const PageSetupRecord& setup) {
  // A centimetre has 38 pixels, and an inch 96.
  constexpr double kBetweenCentimetreAndInch = 60;
  // A page of 794 by 1123 pixels has the sum 1917. As 21 by 29.7 centimetres its limit is 60 *
  // 50.7 = 3042, which gives 100. As 8.27 by 11.69 inches the limit is about 1198, which gives
  // 254.
  const double pixels = double(setup.PageWidth) + setup.PageHeight;
  return pixels > kBetweenCentimetreAndInch * (setup.PaperWidth + setup.PaperLength) ? 254 : 100;
}

// Tells whether the page was made for the sheets of that device.
bool IsMadeFor(const PageSetupRecord& setup, const DeviceSettings& device) {
  DeviceSettings own = device;
  own.orientation = setup.PaperOrientation;
  own.paperWidth = WholeTenths(setup.PaperWidth * TenthsPerUnit(setup));
  own.paperLength = WholeTenths(setup.PaperLength * TenthsPerUnit(setup));
  return own.HasPaperOf(device);
}

Sheet SheetOf(const DeviceSettings& device) {
  const platform::PrinterPaper paper = device.GetPaper();
  Sheet sheet{{paper.width, paper.length, device.GetTray()}, device.printer->Raster(paper)};
  sheet.Width = sheet.Raster ? sheet.Raster->paperWidth : paper.width * kPointsPerTenth;
  sheet.Height = sheet.Raster ? sheet.Raster->paperLength : paper.length * kPointsPerTenth;
  sheet.IsLandscape = device.orientation == zrpoLandscape;
  // The paper's lengths are those of the upright sheet, so they are exchanged to get the size as
  // it is read.
  if (sheet.IsLandscape) std::swap(sheet.Width, sheet.Height);
  return sheet;
}

}  // namespace

CSheetLayout::CSheetLayout(const ZRDefine::CZRReport& report, DeviceSettings device,
                           const CPageSet& pages, bool keepsPagesPaper)
    : device_(std::move(device)),
      rotation_(static_cast<ZRDrawRotation>(report.Printer->PrintRotation & 3)),
      offset_(OffsetOf(report)),
      isEndless_(report.ContinuePrint) {
  ZRDefine::CZRPrinter& printer = *report.Printer;
  std::tie(columns_, rows_) = GetSheetPagesLayout(printer.SheetPages);
  const bool hasOtherPaper = !keepsPagesPaper && !isEndless_ && printer.HasChosenPaper() &&
                             !IsMadeFor(pages.Setup, device_);
  // PagesPerSheet needs the grid that was set just above.
  fits_ = PagesPerSheet() > 1 || printer.SheetPaperSize > 0 || hasOtherPaper;
  // Sub-reports may have a paper of their own, and all pages may be theirs.
  const bool arePagesUnlike =
      std::ranges::any_of(pages.Pages, [&](const auto& page) { return page.Setup != pages.Setup; });
  followsPages_ = PagesPerSheet() == 1 && (arePagesUnlike || keepsPagesPaper || isEndless_);
  // This must come before TurnPaperToGrid, which measures the paper of device_.
  if (printer.SheetPaperSize > 0) device_.SetPaperSize(printer.SheetPaperSize);
  if (fits_) TurnPaperToGrid(pages.Pages.front().Setup);
}

platform::Size CSheetLayout::TurnedSize(const PageSetupRecord& setup) const {
  // At least one pixel each way, because Place divides by these lengths.
  platform::Size size{std::max(setup.PageWidth, 1), std::max(setup.PageHeight, 1)};
  if (rotation_ % 2) std::swap(size.width, size.height);
  return size;
}

// Grids are meant for upright pages. For wide pages the grid is turned, and the paper with it.
void CSheetLayout::TurnPaperToGrid(const PageSetupRecord& first) {
  const platform::Size page = TurnedSize(first);
  if (page.width > page.height) std::swap(columns_, rows_);
  const double width = double(page.width) * columns_, height = double(page.height) * rows_;
  const platform::PrinterPaper paper = device_.GetPaper();
  // Compares the proportions of paper and grid by cross products. Two pages of 794 by 1123 side by
  // side make 1588 by 1123. On paper of 2100 by 2970 the upright misfit is 2358060 and the turned
  // one 510, so the sheet becomes landscape. When both are equal, the orientation stays as it was.
  const double uprightMisfit = std::abs(paper.length * width - paper.width * height);
  const double turnedMisfit = std::abs(paper.width * width - paper.length * height);
  if (uprightMisfit == turnedMisfit) return;
  device_.orientation = uprightMisfit > turnedMisfit ? zrpoLandscape : zrpoPortriat;
}

DeviceSettings CSheetLayout::DeviceFor(const PageSetupRecord& setup) const {
  DeviceSettings device = device_;
  if (!followsPages_) return device;
  device.orientation = setup.PaperOrientation;
  if (fits_) return device;
  // A tray that was chosen after the pages were made holds for those that name none.
  if (setup.PaperSource != zrpskDefault) device.paperSource = setup.PaperSource;
  device.SetPaperSize(setup.PaperSize);
  // Only a custom paper needs its lengths from the setup.
  if (device.paperSize != ZRDefine::kCustomPaper) return device;
  // Here the lengths come from the page as it is read after rotation. The orientation is therefore
  // set upright, or they would be exchanged once more.
  if (isEndless_ && (rotation_ % 2 || setup.PaperOrientation == zrpoLandscape)) {
    const platform::Size page = TurnedSize(setup);
    device.orientation = zrpoPortriat;
    device.paperWidth = WholeTenths(page.width * kTenthsPerPixel);
    device.paperLength = WholeTenths(page.height * kTenthsPerPixel);
  } else {
    device.paperWidth = WholeTenths(setup.PaperWidth * TenthsPerUnit(setup));
    device.paperLength = WholeTenths(setup.PaperLength * TenthsPerUnit(setup));
  }
  return device;
}

const Sheet& CSheetLayout::SheetFor(const PageSetupRecord& setup) {
  // lastSetup_ is empty at first, so the first call makes a sheet whatever the setup is.
  if (lastSetup_ != setup) lastSheet_ = SheetOf(DeviceFor(setup));
  lastSetup_ = setup;
  return lastSheet_;
}

Transform CSheetLayout::Place(const Sheet& sheet, std::size_t cell,
                              const PageSetupRecord& setup) const {
  const platform::Size page = TurnedSize(setup);
  double scale = kPointsPerPixel, left = 0, top = 0;
  if (fits_) {
    const double cellWidth = sheet.Width / columns_, cellHeight = sheet.Height / rows_;
    // The smaller ratio lets the whole page fit, and the page is then centred in its cell. With
    // three columns, cell 4 lies in column 1 of row 1, so its centre is 1.5 cells from the left
    // and from the top.
    scale = std::min(cellWidth / page.width, cellHeight / page.height);
    left = (double(cell % columns_) + 0.5) * cellWidth - page.width * scale / 2;
    top = (double(cell / columns_) + 0.5) * cellHeight - page.height * scale / 2;
  } else if (setup.PaperOrientation == zrpoLandscape && !isEndless_) {
    // The sheet's bottom left is the top left of the upright paper.
    top = sheet.Height - page.height * scale;
  }
  // The order matters: the page is rotated in pixels, then scaled to points, then moved. The
  // offset is added after scaling and so keeps its true length on sheets with shrunken pages.
  return PageTransform(setup, {0, 0, page.width, page.height}, rotation_)
      .Then(Transform::Scale(scale, scale))
      .Then(Transform::Translation(left + offset_.x, top + offset_.y));
}

}  // namespace ZRPrint
