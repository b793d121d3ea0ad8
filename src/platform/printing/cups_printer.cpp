#include <cups/cups.h>

#include <algorithm>
#include <cstring>

#include "platform/printing/printer.h"
#include "platform/text/encoding.h"

namespace platform {
namespace {

// What the printer can do is asked for at the first need.
class CupsPrinter final : public Printer {
 public:
  explicit CupsPrinter(const cups_dest_t& printer) {
    cupsCopyDest(const_cast<cups_dest_t*>(&printer), 0, &printer_);
    name = FromUtf8(printer.name);
  }
  ~CupsPrinter() override {
    cupsFreeDestInfo(info_);
    cupsFreeDests(1, printer_);
  }

  std::vector<PrinterPaper> Papers() override {
    std::vector<PrinterPaper> papers;
    if (!Info()) return papers;
    const char* const usual =
        ippGetString(cupsFindDestDefault(kServer, printer_, info_, CUPS_MEDIA), 0, nullptr);
    const int count = cupsGetDestMediaCount(kServer, printer_, info_, 0);
    for (int i = 0; i < count; ++i) {
      cups_size_t size;
      if (!cupsGetDestMediaByIndex(kServer, printer_, info_, i, 0, &size)) continue;
      PrinterPaper paper = Paper(size);
      const auto isSame = [&](const PrinterPaper& other) { return other.name == paper.name; };
      if (std::ranges::any_of(papers, isSame)) continue;
      // Without what the list adds, such as "_borderless".
      const bool isUsual = usual && std::string_view(size.media).starts_with(usual);
      papers.insert(isUsual ? papers.begin() : papers.end(), std::move(paper));
    }
    return papers;
  }

  bool TakesAnyPaperSize() override {
    ipp_attribute_t* const media =
        Info() ? cupsFindDestSupported(kServer, printer_, info_, CUPS_MEDIA) : nullptr;
    for (int i = 0; i < ippGetCount(media); ++i) {
      if (std::strncmp(ippGetString(media, i, nullptr), "custom_", 7) == 0) return true;
    }
    return false;
  }
  bool CanCollate() override {
    return Supports("multiple-document-handling", "separate-documents-collated-copies");
  }
  bool CanPrintBothSides() override { return Supports(CUPS_SIDES, CUPS_SIDES_TWO_SIDED_PORTRAIT); }
  bool IsOnline() override {
    const char* const reasons = Option("printer-state-reasons");
    return !reasons || !std::strstr(reasons, "offline");
  }

  bool Print(std::string_view pdf, const PrintJob& job) override {
    if (!Info()) return false;
    cups_option_t* options = nullptr;
    int count = cupsAddOption(CUPS_COPIES, std::to_string(job.copies).c_str(), 0, &options);
    count = cupsAddOption("collate", job.collates ? "true" : "false", count, &options);
    static constexpr const char* kSides[] = {CUPS_SIDES_ONE_SIDED, CUPS_SIDES_TWO_SIDED_PORTRAIT,
                                             CUPS_SIDES_TWO_SIDED_LANDSCAPE};
    count = cupsAddOption(CUPS_SIDES, kSides[job.sides], count, &options);
    const bool done = Send(pdf, ToUtf8(job.title), count, options);
    cupsFreeOptions(count, options);
    return done;
  }

 private:
  static constexpr http_t* kServer = CUPS_HTTP_DEFAULT;

  bool Info() {
    if (!info_) info_ = cupsCopyDestInfo(kServer, printer_);
    return info_ != nullptr;
  }
  const char* Option(const char* option) const {
    return cupsGetOption(option, printer_->num_options, printer_->options);
  }
  bool Supports(const char* option, const char* value) {
    return Info() && cupsCheckDestSupported(kServer, printer_, info_, option, value);
  }

  PrinterPaper Paper(cups_size_t& size) {
    const pwg_media_t* const known = pwgMediaForSize(size.width, size.length);
    if (known && known->ppd) {
      return {FromUtf8(known->ppd), known->width / 10, known->length / 10};
    }
    const char* const text = cupsLocalizeDestMedia(kServer, printer_, info_, 0, &size);
    return {FromUtf8(text ? text : size.media), size.width / 10, size.length / 10};
  }

  bool Send(std::string_view pdf, const std::string& title, int count, cups_option_t* options) {
    int job = 0;
    if (cupsCreateDestJob(kServer, printer_, info_, &job, title.c_str(), count, options) >
        IPP_STATUS_OK_CONFLICTING) {
      return false;
    }
    return cupsStartDestDocument(kServer, printer_, info_, job, title.c_str(), CUPS_FORMAT_PDF, 0,
                                 nullptr, 1) == HTTP_STATUS_CONTINUE &&
           cupsWriteRequestData(kServer, pdf.data(), pdf.size()) == HTTP_STATUS_CONTINUE &&
           cupsFinishDestDocument(kServer, printer_, info_) <= IPP_STATUS_OK_CONFLICTING;
  }

  cups_dest_t* printer_ = nullptr;
  cups_dinfo_t* info_ = nullptr;
};

}  // namespace

std::vector<PrinterPtr> ListCupsPrinters() {
  cups_dest_t* found = nullptr;
  const int count = cupsGetDests2(CUPS_HTTP_DEFAULT, &found);
  std::vector<PrinterPtr> printers;
  for (int i = 0; i < count; ++i) {
    if (found[i].instance) continue;  // the same printer with options of the user
    const auto place = found[i].is_default ? printers.begin() : printers.end();
    printers.insert(place, std::make_shared<CupsPrinter>(found[i]));
  }
  cupsFreeDests(count, found);
  return printers;
}

}  // namespace platform
