// Picture files to a PDF document that shows one on each page. The floor is img2pdf, which only
// puts them into the document: the files stay in the folder that the benchmark names, so
//   time img2pdf FOLDER/photo* > /dev/null; time img2pdf FOLDER/small* > /dev/null
#include <benchmark/benchmark.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <random>

#include "define/Control/CZRPictureBox.h"
#include "define/Report/CZRReport.h"
#include "platform/imaging/image.h"

namespace {

using namespace ZRDefine;
namespace fs = std::filesystem;

// Writes generated pictures to a folder and times their way through a picture box into a PDF
// document. WritePictures answers their paths, one to a line, and ToPdf loads this text as the
// records of a grid with a single field. The pictures are made before the timed loop, which covers
// loading the paths and exporting. They are left in the folder for later runs.
const fs::path kFolder = fs::temp_directory_path() / "zregn6-pictures";

// Soft shapes with some noise, as a camera sees them.
platform::Bitmap Photo(int width, int height, int seed) {
  platform::Bitmap photo(width, height);
  std::minstd_rand random(seed);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      // The waves stay between 20 and 220 and the noise adds up to 7, so a tone fits in its eight
      // bits and cannot spill into the next colour. The seed shifts the shapes sideways.
      const auto tone = [&](double length) {
        return std::uint32_t(120 + 100 * std::sin((x + seed) / length) * std::cos(y / length) +
                             random() % 8);
      };
      photo.Row(y)[x] = 0xFF000000 | tone(310) << 16 | tone(170) << 8 | tone(900);
    }
  }
  return photo;
}

std::u16string WritePictures(const std::string& name, int count, int width, int height,
                             platform::ImageFormat format) {
  fs::create_directories(kFolder);
  std::u16string data;
  for (int i = 0; i < count; ++i) {
    const fs::path file = kFolder / (name + std::to_string(i));
    // A file that exists is kept, whatever its content. After a change to Photo, the sizes or the
    // format, the folder must be emptied, or the old pictures are measured.
    if (!fs::exists(file)) {
      // The temporary stream is closed at the end of the statement, so the file is complete before
      // the report reads it.
      std::ofstream(file, std::ios::binary) << EncodeImage(Photo(width, height, i), format);
    }
    data += file.u16string() + u'\n';
  }
  return data;
}

void ToPdf(benchmark::State& state, const std::u16string& data) {
  const auto report = CZRReport::Create();
  CZRDetailGrid& grid = *report->InsertDetailGrid();
  grid.ColumnTitle->Visible = 0;
  grid.Recordset->AddField(u"File", zrftString);
  grid.ColumnContent->Height = 10;
  grid.ColumnContent->RowsPerPage = 1;
  auto& cell = *grid.AddColumn(u"File", u"", u"", 15)->ContentCell();
  cell.SetFreeCell(true);
  auto& box = dynamic_cast<CZRPictureBox&>(*cell.Controls->Add(zrctPictureBox));
  box.DataField = u"File";
  box.Dock = zrdsFill;
  // The name begins with neither "photo" nor "small", so the patterns for img2pdf do not match
  // this file.
  const auto file = kFolder / "pictures.pdf";
  for (auto _ : state) {
    if (!report->LoadDataFromXML(data) ||
        !report->ExportDirect(zretPDF, file.u16string(), false, false)) {
      state.SkipWithError("the export failed");
    }
  }
  state.counters["bytes"] = static_cast<double>(fs::file_size(file));
  state.SetLabel(kFolder.native());
}

// Few large files of 12 million pixels each, so the work on their content weighs most.
void PhotosToPdf(benchmark::State& state) {
  ToPdf(state, WritePictures("photo", 20, 4000, 3000, platform::ImageFormat::Jpeg));
}
// Many files of 30,000 pixels each, so the work that comes with every single file and page shows.
void PngFilesToPdf(benchmark::State& state) {
  ToPdf(state, WritePictures("small", 4000, 200, 150, platform::ImageFormat::Png));
}
BENCHMARK(PhotosToPdf)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK(PngFilesToPdf)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace
