// sales_pages TEMPLATE DATA.csv [screen|wheel]: what bench/preview runs.
//
// It loads the rows and generates their pages. With "screen" it does so in a print preview, and
// ends when the first page is painted. With "wheel" it then prints the processor time of a wheel
// step on the first and on the last pages, in milliseconds.
#include <cstdio>
#include <ctime>

#include "Print/PrintEngine/CPrintEngine.h"
#include "Viewer/Preview/CZRPrintViewer.h"
#include "define/Report/CZRReport.h"
#include "platform/text/encoding.h"

namespace {

double TimeWheelSteps(ZRReuse::CZRWindowBase& frame, int notches) {
  constexpr int kSteps = 400;
  const std::clock_t start = std::clock();
  for (int step = 0; step < kSteps; ++step) {
    frame.OnMouseWheel({notches * ZRReuse::WHEEL_DELTA});
    ZRProcessEvents(0);
  }
  return 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC / kSteps;
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) return 2;
  const auto report = ZRDefine::CZRReport::Create();
  if (!report->LoadFromFile(platform::FromUtf8(arguments[1]))) return 1;
  if (!report->LoadDataFromURL(platform::FromUtf8(arguments[2]))) return 1;
  if (count == 3) {
    const auto data = report->GenerateData();
    return !data || !ZRPrint::CPrintEngine::Of(*report).GenerateRecordedPages(zrpgsAll);
  }

  const auto viewer = ZRPrint::CZRPrintViewer::Create();
  if (FAILED(viewer->Site.CreateControlWindow(nullptr, 1200, 900, nullptr))) return 1;
  viewer->SetReport(report.get());
  viewer->Start();
  ZRProcessEvents(500);  // waiting costs no processor time
  if (std::string_view(arguments[3]) == "wheel") {
    TimeWheelSteps(*viewer, -1);  // the glyphs are made here
    const double first = TimeWheelSteps(*viewer, 1);
    viewer->LastPage();
    std::printf("%f %f\n", first, TimeWheelSteps(*viewer, 1));
  }
  return viewer->PageCount() == 0;
}
