// The printer for those without one: each document becomes a file.
#include <algorithm>

#include "platform/files/replace_file.h"
#include "platform/files/user_folders.h"
#include "platform/printing/printer.h"

namespace platform {
namespace {

namespace fs = std::filesystem;

class FilePrinter final : public Printer {
 public:
  explicit FilePrinter(fs::path folder) : folder_(std::move(folder)) { name = u"PDF"; }

  std::vector<PrinterPaper> Papers() override {
    return {{u"A4", 2100, 2970}, {u"A3", 2970, 4200}, {u"A5", 1480, 2100}, {u"Letter", 2159, 2794}};
  }

  bool TakesSeveralPapersInAJob() override { return true; }
  PrinterState State() override { return {.model = name, .location = folder_.u16string()}; }

  bool Print(std::string_view pdf, const PrintJob& job) override try {
    fs::create_directories(folder_);
    ReplaceFile(FreeName(job.title), pdf);
    return true;
  } catch (const fs::filesystem_error&) {
    return false;
  }

 private:
  // Finds a name that no file has yet, so that an earlier document of that title stays.
  fs::path FreeName(std::u16string_view title) const {
    // File systems take 255 bytes, which must hold the number and ".pdf" too.
    constexpr std::size_t kLongestStem = 200;
    std::string stem = title.empty() ? "document" : JobName(title, kLongestStem);
    std::ranges::replace_if(
        stem, [](char c) { return c == '/' || c == '\\'; }, '_');
    fs::path file = folder_ / (stem + ".pdf");
    for (int number = 2; fs::exists(file); ++number) {
      file = folder_ / (stem + '-' + std::to_string(number) + ".pdf");
    }
    return file;
  }

  const fs::path folder_;
};

}  // namespace

PrinterPtr PdfFilePrinter() {
  const fs::path home = HomeFolder();
  return home == "/" ? nullptr : std::make_shared<FilePrinter>(home / "PDF");
}

}  // namespace platform
