// Labels with a QR Code each, from their data to a PDF document. The floor is the encoding alone:
//   seq -f 'https://example.org/parcel/%09.0f' 10000 > texts; time zint -b 58 --batch --dump -i
//   texts
#include <benchmark/benchmark.h>

#include <filesystem>

#include "define/Control/CZRBarcode.h"
#include "define/Report/CZRReport.h"
#include "platform/text/encoding.h"

namespace {

using namespace ZRDefine;

void QRLabels(benchmark::State& state) {
  std::u16string data;
  for (int i = 1; i <= state.range(0); ++i) {
    data += platform::FromUtf8("https://example.org/parcel/" +
                               std::to_string(1'000'000'000 + i).substr(1) + "\n");
  }
  const auto report = CZRReport::Create();
  CZRDetailGrid& grid = *report->InsertDetailGrid();
  grid.Recordset->AddField(u"Address", zrftString);
  grid.PageColumnCount = 5;
  grid.ColumnContent->Height = 3;
  auto& cell = *grid.AddColumn(u"Address", u"", u"", 3)->ContentCell();
  cell.SetFreeCell(true);
  auto& barcode = dynamic_cast<CZRBarcode&>(*cell.Controls->Add(zrctBarcode));
  barcode.BarcodeType = zrbtQRCode;
  barcode.CaptionPosition = zrbcpNone;
  barcode.SetDataField(u"Address");
  barcode.SetBounds(0.2, 0.2, 2.8, 2.8);

  const auto file = std::filesystem::temp_directory_path() / "zregn6-labels.pdf";
  for (auto _ : state) {
    if (!report->LoadDataFromXML(data) ||
        !report->ExportDirect(zretPDF, file.u16string(), false, false)) {
      state.SkipWithError("the export failed");
    }
  }
  state.counters["bytes"] = static_cast<double>(std::filesystem::file_size(file));
  std::filesystem::remove(file);
}
BENCHMARK(QRLabels)->Arg(10'000)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace
