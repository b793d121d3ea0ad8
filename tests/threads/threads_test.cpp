// Threads with reports of their own make the files that one thread makes. Whatever keeps something
// between reports belongs here: add a report to Reports() or a kind of file to kExports, and run
// scripts/test --threads.
#include <gmock/gmock.h>

#include <fstream>
#include <latch>
#include <thread>

#include "define/Report/CZRReport.h"
#include "platform/files/read_file.h"
#include "platform/text/encoding.h"
#include "support/folders.h"
#include "support/temporary_folder.h"

namespace {

using namespace ZRDefine;
namespace fs = std::filesystem;

const fs::path kTests = fs::path(TEST_DATA).parent_path();
const fs::path kExamples = kTests.parent_path() / "examples";
const fs::path kGallery = kTests / "gallery/reports";

// A template's tag may name its data, in its own folder.
std::vector<fs::path> Reports() {
  return {
      kExamples / "statement.zrf",       kExamples / "invoice.zrf",
      kExamples / "letter.zrf",          kGallery / "page_sums.zrf",
      kGallery / "flowing_text.zrf",     kTests / "data/threads/shared_things.zrf",
      kGallery / "barcodes.zrf",         kGallery / "charts_in_groups.zrf",
      kGallery / "rich-text.zrf",        kGallery / "sub_report_orders.zrf",
      kGallery / "cross_tab_months.zrf",
  };
}

const struct Export {
  const char* file;
  ZRExportType type;
  void (*adjust)(CZRExportOption&) = [](CZRExportOption&) {};
} kExports[] = {
    {"named.pdf", zretPDF},
    {"embedded.pdf", zretPDF,
     [](CZRExportOption& option) { dynamic_cast<CZRE2PDFOption&>(option).FontEmbedding = 1; }},
    {"page.png", zretIMG,
     [](CZRExportOption& option) {
       auto& pictures = dynamic_cast<CZRE2IMGOption&>(option);
       pictures.ImageType = zreitPNG;
       pictures.DPI = 50;
     }},
    {"cells.xls", zretXLS},
    {"cells.html", zretHTM},
    {"cells.rtf", zretRTF},
    {"cells.csv", zretCSV},
    {"cells.txt", zretTXT},
};

// Each report's script counts the records and leaves the count in the tag.
void Render(const fs::path& source, const fs::path& folder) {
  const auto report = CZRReport::Create();
  ASSERT_TRUE(report->LoadFromFile(source.u16string())) << source;
  const std::u16string data = std::exchange(report->Tag, {}).str();
  if (report->DetailGrid) {
    report->DetailGrid->Recordset->ProcessRecordScript =
        u"Report.Tag = Report.Utility.NumberFormat(Number(Report.Tag) + 1, '0');";
  }
  for (const auto& [file, type, adjust] : kExports) {
    if (!data.empty()) {
      ASSERT_TRUE(report->LoadDataFromURL((source.parent_path() / data).u16string())) << source;
    }
    CZRExportOption& option = *report->PrepareExport(type);
    option.FileName = (folder / source.stem() / file).u16string();
    adjust(option);
    ASSERT_TRUE(report->Export(0)) << source << " as " << file;
  }
  if (!data.empty()) report->LoadDataFromURL((source.parent_path() / data).u16string());
  ASSERT_TRUE(report->SaveDocumentFile((folder / source.stem() / "pages.zrd").u16string()));
  if (!report->DetailGrid) return;
  EXPECT_FALSE(report->Tag.empty()) << source;
  std::ofstream(folder / source.stem() / "count") << platform::ToUtf8(report->Tag);
}

// PDF and RTF files say when they were made.
std::string WithoutTimeOfMaking(std::string bytes) {
  for (const auto& [start, end] : {std::pair("/CreationDate (D:", ')'), {"{\\creatim", '}'}}) {
    const auto time = bytes.find(start);
    if (time != bytes.npos) bytes.erase(time, bytes.find(end, time) - time);
  }
  return bytes;
}

std::map<fs::path, std::size_t> HashesOfFiles(const fs::path& folder) {
  std::map<fs::path, std::size_t> hashes;
  for (const auto& file : fs::recursive_directory_iterator(folder)) {
    if (!file.is_regular_file()) continue;
    hashes[file.path().lexically_relative(folder)] =
        std::hash<std::string>()(WithoutTimeOfMaking(platform::ReadFile(file)));
  }
  return hashes;
}

// The threads come first, so that they meet in every first use of the process.
TEST(Threads, MakeTheFilesThatOneThreadMakes) {
  const TemporaryFolder folder;
  fs::current_path(folder.path);
  fs::create_directory_symlink(kExamples, "examples");
  fs::create_directory_symlink(TEST_DATA, "data");
  fs::create_directory("out");
  ASSERT_EQ(std::system("sqlite3 -bail out/sales.db < examples/sales.sql"), 0);

  constexpr int kThreads = 4;
  const auto renderAll = [&](int number) {
    // Two threads take the same report at a time, and the other two another.
    auto reports = Reports();
    if (number % 2) std::ranges::reverse(reports);
    for (const auto& report : reports) Render(report, folder.path / std::to_string(number));
  };
  std::latch start(kThreads);
  std::vector<std::jthread> threads;
  for (int i = 0; i < kThreads; ++i) {
    threads.emplace_back([&, i] {
      start.arrive_and_wait();
      renderAll(i);
    });
  }
  threads.clear();

  renderAll(kThreads);
  const auto wanted = HashesOfFiles(std::to_string(kThreads));
  EXPECT_GT(wanted.size(), Reports().size() * std::size(kExports));
  for (int i = 0; i < kThreads; ++i) {
    EXPECT_THAT(HashesOfFiles(std::to_string(i)), testing::ContainerEq(wanted)) << "thread " << i;
  }
}

}  // namespace
