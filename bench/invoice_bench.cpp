// What most servers do for a request: a new report loads the example invoice, asks the database
// and writes a PDF file with embedded fonts. Threads must not wait for each other.
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "../tests/support/temporary_folder.h"
#include "define/Report/CZRReport.h"

namespace {

using namespace ZRDefine;

// The template names its database and its logo from the current folder.
bool EnterFolderWithData() {
  static const TemporaryFolder folder;
  std::filesystem::current_path(folder.path);
  std::filesystem::create_directory_symlink(EXAMPLES_FOLDER, "examples");
  return std::system("mkdir out && sqlite3 -bail out/sales.db < examples/sales.sql") == 0;
}

bool ExportInvoice(int thread) {
  const auto report = CZRReport::Create();
  if (!report->LoadFromFile(u"examples/invoice.zrf")) return false;
  auto& option = dynamic_cast<CZRE2PDFOption&>(*report->PrepareExport(zretPDF));
  option.FileName = std::filesystem::path("out/" + std::to_string(thread)).u16string();
  option.FontEmbedding = 1;
  return report->Export(0);
}

void InvoiceToPdf(benchmark::State& state) {
  static const bool isReady = EnterFolderWithData() && ExportInvoice(0);
  for ([[maybe_unused]] const auto run : state) {
    if (isReady && ExportInvoice(state.thread_index())) continue;
    state.SkipWithError("the invoice was not exported");
    break;
  }
  state.SetItemsProcessed(state.iterations());
}
// A driver manager that gets slower by the second shows itself only in a long run.
BENCHMARK(InvoiceToPdf)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MinTime(15)
    ->Threads(1)
    ->Threads(4);

}  // namespace
