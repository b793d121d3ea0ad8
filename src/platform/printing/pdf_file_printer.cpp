// The printer for those without one: each document becomes a file.
#include <algorithm>
#include <cerrno>

#include "platform/files/descriptor.h"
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

  bool Print(std::string_view pdf, const PrintJob& job) override {
    std::error_code error;
    fs::create_directories(folder_, error);
    const fs::path file = TakeName(job.title);
    if (file.empty()) return false;
    try {
      ReplaceFile(file, pdf);
      return true;
    } catch (const fs::filesystem_error&) {
      fs::remove(file, error);
      return false;
    }
  }

 private:
  // Makes an empty file under a name that none has yet, so that documents of one title stay, even
  // when several jobs or programs print at once. The answer is empty when the folder takes no file.
  fs::path TakeName(std::u16string_view title) const {
    // File systems take 255 bytes, which must hold the number and ".pdf" too.
    constexpr std::size_t kLongestStem = 200;
    std::string stem = title.empty() ? "document" : JobName(title, kLongestStem);
    std::ranges::replace_if(
        stem, [](char c) { return c == '/' || c == '\\'; }, '_');
    for (int number = 1;; ++number) {
      const std::string suffix = number == 1 ? "" : '-' + std::to_string(number);
      const fs::path file = folder_ / (stem + suffix + ".pdf");
      if (const Descriptor created(file, O_WRONLY | O_CREAT | O_EXCL); created) return file;
      if (errno != EEXIST) return {};
    }
  }

  const fs::path folder_;
};

}  // namespace

PrinterPtr PdfFilePrinter() {
  const fs::path home = HomeFolder();
  return home == "/" ? nullptr : std::make_shared<FilePrinter>(home / "PDF");
}

}  // namespace platform
