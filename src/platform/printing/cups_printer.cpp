/*
 * Lists the printers of CUPS and lets each answer questions and take jobs over the default
 * connection. A CupsPrinter holds its own copy of the destination and fetches the details through
 * Info when they are first needed. One mutex guards both: Papers, Raster, State and Print lock it
 * themselves and then use Info, ListedMedia, MediaOf, Paper and Send, which expect it to be held.
 * Supports and SupportedValues take the lock on their own. MediaOf gives Raster and Print the same
 * paper for the same size, so the dots and the job agree.
 */
#include <cups/cups.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <mutex>

#include "platform/printing/printer.h"
#include "platform/text/encoding.h"

namespace platform {
namespace {

using Ipp = std::unique_ptr<ipp_t, decltype(&ippDelete)>;

constexpr http_t* kServer = CUPS_HTTP_DEFAULT;
// IPP limits a name to 255 bytes.
constexpr std::size_t kLongestJobName = 255;

// An inch is 2540 hundredths of a millimetre and 72 points, so 21000 gives about 595.28.
double PointsOf(int hundredthsOfMillimetre) { return hundredthsOfMillimetre * 72.0 / 2540; }

std::u16string TextOf(ipp_t* attributes, const char* name) {
  // The libcups functions take null and answer null, so a missing attribute, or no answer at all,
  // becomes an empty text.
  const char* const text =
      ippGetString(ippFindAttribute(attributes, name, IPP_TAG_ZERO), 0, nullptr);
  return FromUtf8(text ? text : "");
}

// The order of the tests decides which status wins. Refusing jobs comes first because
// PrinterState::TakesJobs depends on it; a printer that is both stopped and offline counts as
// Offline.
PrinterState::Status StatusOf(ipp_t* attributes) {
  const auto find = [&](const char* name) {
    return ippFindAttribute(attributes, name, IPP_TAG_ZERO);
  };
  const int state = ippGetInteger(find("printer-state"), 0);
  // ippGetInteger gives 0 when the attribute or the whole answer is missing. The states of IPP
  // begin at 3.
  if (state == 0) return PrinterState::Unreachable;
  if (!ippGetBoolean(find("printer-is-accepting-jobs"), 0)) return PrinterState::RejectsJobs;
  ipp_attribute_t* const reasons = find("printer-state-reasons");
  for (int i = 0; i < ippGetCount(reasons); ++i) {
    const char* const reason = ippGetString(reasons, i, nullptr);
    // Reasons may carry a suffix, as in "offline-report", so a part of the keyword is enough.
    if (reason && std::strstr(reason, "offline")) return PrinterState::Offline;
  }
  if (state == IPP_PSTATE_STOPPED) return PrinterState::Stopped;
  return state == IPP_PSTATE_PROCESSING ? PrinterState::Printing : PrinterState::Ready;
}

// What the printer can do is asked for at the first need.
class CupsPrinter final : public Printer {
 public:
  explicit CupsPrinter(const cups_dest_t& printer) {
    // The copy makes an array of one, which the destructor frees. The caller can then free its own
    // list.
    cupsCopyDest(const_cast<cups_dest_t*>(&printer), 0, &printer_);
    name = FromUtf8(printer.name);
  }
  ~CupsPrinter() override {
    cupsFreeDestInfo(info_);
    cupsFreeDests(1, printer_);
  }

  std::vector<PrinterPaper> Papers() override {
    const std::lock_guard lock(mutex_);
    std::vector<PrinterPaper> papers;
    if (!Info()) return papers;
    // This stays null when the printer names no default, and the papers then keep the order of the
    // list.
    const char* const usual =
        ippGetString(cupsFindDestDefault(kServer, printer_, info_, CUPS_MEDIA), 0, nullptr);
    for (cups_size_t& size : ListedMedia()) {
      PrinterPaper paper = Paper(size);
      const auto isSame = [&](const PrinterPaper& other) { return other.name == paper.name; };
      // Paper names by size, so A4 with and without a border are both "A4" and only the first
      // listed stays.
      if (std::ranges::any_of(papers, isSame)) continue;
      // The list may add to a paper's name, as in "_borderless".
      const bool isUsual = usual && std::string_view(size.media).starts_with(usual);
      papers.insert(isUsual ? papers.begin() : papers.end(), std::move(paper));
    }
    return papers;
  }

  std::vector<std::string> Trays() override { return SupportedValues(CUPS_MEDIA_SOURCE); }
  bool TakesAnyPaperSize() override {
    // A range of custom sizes is listed as a pair of names, "custom_min_" and "custom_max_", so
    // finding one of them is enough.
    return std::ranges::any_of(SupportedValues(CUPS_MEDIA),
                               [](const auto& media) { return media.starts_with("custom_min_"); });
  }
  bool CanCollate() override {
    return Supports("multiple-document-handling", "separate-documents-collated-copies");
  }
  // Only the long edge is asked about, and the answer stands for the short edge too.
  bool CanPrintBothSides() override { return Supports(CUPS_SIDES, CUPS_SIDES_TWO_SIDED_PORTRAIT); }

  std::optional<PrinterRaster> Raster(const PrinterPaper& paper) override {
    const std::lock_guard lock(mutex_);
    if (!Info()) return {};
    PrinterRaster raster;
    ipp_res_t unit = IPP_RES_PER_INCH;
    raster.dpiX =
        ippGetResolution(cupsFindDestDefault(kServer, printer_, info_, "printer-resolution"), 0,
                         &raster.dpiY, &unit);
    // A missing resolution comes back as 0. One in dots per centimetre is refused, since dpiX and
    // dpiY would be misread.
    if (raster.dpiX < 1 || raster.dpiY < 1 || unit != IPP_RES_PER_INCH) return {};
    const cups_size_t media = MediaOf(paper.width, paper.length);
    raster.paperWidth = PointsOf(media.width);
    raster.paperLength = PointsOf(media.length);
    raster.leftMargin = PointsOf(media.left);
    raster.bottomMargin = PointsOf(media.bottom);
    return raster;
  }

  PrinterState State() override {
    // StatusOf and TextOf can only find what is requested here. Without
    // "printer-is-accepting-jobs", for instance, every printer that answers would seem to reject
    // jobs.
    static constexpr const char* kAsked[] = {
        "printer-state",          "printer-state-reasons", "printer-is-accepting-jobs",
        "printer-make-and-model", "printer-location",      "printer-info"};
    const std::lock_guard lock(mutex_);
    // A printer that the network only announces gets its queue, and so its address, in Info.
    const char* const address =
        Info() ? cupsGetOption("printer-uri-supported", printer_->num_options, printer_->options)
               : nullptr;
    if (!address) return {PrinterState::Unreachable};
    ipp_t* const request = ippNewRequest(IPP_OP_GET_PRINTER_ATTRIBUTES);
    ippAddString(request, IPP_TAG_OPERATION, IPP_TAG_URI, "printer-uri", nullptr, address);
    ippAddStrings(request, IPP_TAG_OPERATION, IPP_TAG_KEYWORD, "requested-attributes",
                  std::size(kAsked), nullptr, kAsked);
    // cupsDoRequest frees the request, so only the answer needs an owner. It may be null, which
    // StatusOf turns into Unreachable.
    const Ipp answer(cupsDoRequest(kServer, request, "/"), ippDelete);
    return {StatusOf(answer.get()), TextOf(answer.get(), "printer-make-and-model"),
            TextOf(answer.get(), "printer-location"), TextOf(answer.get(), "printer-info")};
  }

  bool Print(std::string_view pdf, const PrintJob& job) override {
    // PrintJob::Sides is the index, so the order must match that of the enum.
    static constexpr const char* kSides[] = {CUPS_SIDES_ONE_SIDED, CUPS_SIDES_TWO_SIDED_PORTRAIT,
                                             CUPS_SIDES_TWO_SIDED_LANDSCAPE};
    const std::lock_guard lock(mutex_);
    if (!Info()) return false;
    // Without the paper and the refusal to scale, CUPS fits the pages to the printer's usual paper.
    std::string media = MediaOf(job.paperWidth, job.paperLength).media;
    // CUPS takes paper and tray as one list, such as "iso_a4_210x297mm,tray-2".
    if (!job.tray.empty()) media += ',' + job.tray;
    cups_option_t* options = nullptr;
    // Each call may move the array and answers the new count, so both must be carried on to the
    // next call and to cupsFreeOptions.
    int count = cupsAddOption(CUPS_MEDIA, media.c_str(), 0, &options);
    count = cupsAddOption("print-scaling", "none", count, &options);
    count = cupsAddIntegerOption(CUPS_COPIES, std::max(job.copies, 1), count, &options);
    count = cupsAddOption("collate", job.collates ? "true" : "false", count, &options);
    count = cupsAddOption(CUPS_SIDES, kSides[job.sides], count, &options);
    const bool done = Send(pdf, JobName(job.title, kLongestJobName), count, options);
    cupsFreeOptions(count, options);
    return done;
  }

 private:
  // Call it with the mutex held. A success is kept for the life of the printer; after a failure,
  // the next call asks again.
  bool Info() {
    if (!info_) info_ = cupsCopyDestInfo(kServer, printer_);
    return info_ != nullptr;
  }
  bool Supports(const char* option, const char* value) {
    const std::lock_guard lock(mutex_);
    return Info() && cupsCheckDestSupported(kServer, printer_, info_, option, value);
  }
  // The mutex isn't recursive, so a method that already holds it must not call this or Supports.
  std::vector<std::string> SupportedValues(const char* option) {
    const std::lock_guard lock(mutex_);
    std::vector<std::string> values;
    ipp_attribute_t* const supported =
        Info() ? cupsFindDestSupported(kServer, printer_, info_, option) : nullptr;
    // The count of a null attribute is 0, so a printer that can't be reached supports nothing.
    for (int i = 0; i < ippGetCount(supported); ++i) {
      if (const char* const value = ippGetString(supported, i, nullptr)) values.push_back(value);
    }
    return values;
  }

  // Needs the mutex and a successful Info. Entries that CUPS fails to deliver are left out.
  std::vector<cups_size_t> ListedMedia() {
    std::vector<cups_size_t> media;
    const int count = cupsGetDestMediaCount(kServer, printer_, info_, 0);
    for (int i = 0; i < count; ++i) {
      cups_size_t size;
      if (cupsGetDestMediaByIndex(kServer, printer_, info_, i, 0, &size)) media.push_back(size);
    }
    return media;
  }

  // Finds the printer's paper that is within a millimetre of this size, else makes a custom one.
  // Its name is the one by which a job asks for it.
  cups_size_t MediaOf(std::int32_t width, std::int32_t length) {
    constexpr std::int32_t kLongest = 1'000'000;
    // From here on lengths are hundredths of a millimetre, as CUPS has them. Clamping first keeps
    // the product within 32 bits and above 0.
    width = std::clamp(width, 1, kLongest) * 10;
    length = std::clamp(length, 1, kLongest) * 10;
    for (cups_size_t listed : ListedMedia()) {
      // Both sides must differ by less than 100 hundredths: for a width of 21000, a listed 21099
      // fits and 21100 doesn't. The first match wins.
      if (std::abs(listed.width - width) >= 100 || std::abs(listed.length - length) >= 100)
        continue;
      // The list may have the paper without a border too. This asks for the usual form.
      cupsGetDestMediaBySize(kServer, printer_, info_, listed.width, listed.length, 0, &listed);
      const pwg_media_t* const known = pwgMediaForSize(listed.width, listed.length);
      if (known) std::snprintf(listed.media, sizeof listed.media, "%s", known->pwg);
      return listed;
    }
    // CUPS doesn't tell the margins of custom papers; those of the usual paper stand in.
    // cupsGetDestMediaDefault may take another paper for the usual one.
    ipp_t* const usual =
        ippGetCollection(cupsFindDestDefault(kServer, printer_, info_, "media-col"), 0);
    // Without a default "media-col" every step passes null on, and the margins are 0.
    const auto margin = [&](const char* name) {
      return ippGetInteger(ippFindAttribute(usual, name, IPP_TAG_INTEGER), 0);
    };
    cups_size_t media{};
    media.width = width;
    media.length = length;
    media.left = margin("media-left-margin");
    media.bottom = margin("media-bottom-margin");
    // Whole numbers make the decimal point independent of the locale. 21050 by 29700 becomes
    // "Custom.210.5x297.0mm".
    std::snprintf(media.media, sizeof media.media, "Custom.%d.%dx%d.%dmm", width / 100,
                  width / 10 % 10, length / 100, length / 10 % 10);
    return media;
  }

  PrinterPaper Paper(cups_size_t& size) {
    const pwg_media_t* const known = pwgMediaForSize(size.width, size.length);
    // A size with a PPD name gets that short name and the size from the table of CUPS, in tenths
    // of a millimetre: 21000 becomes 2100. Others get the printer's localized name, or the bare
    // keyword if there is none.
    if (known && known->ppd) {
      return {FromUtf8(known->ppd), known->width / 10, known->length / 10};
    }
    const char* const text = cupsLocalizeDestMedia(kServer, printer_, info_, 0, &size);
    return {FromUtf8(text ? text : size.media), size.width / 10, size.length / 10};
  }

  bool Send(std::string_view pdf, const std::string& title, int count, cups_option_t* options) {
    int job = 0;
    // Statuses up to this one are successes, including those where the server ignored or replaced
    // an option. When it fails there is no job to cancel.
    if (cupsCreateDestJob(kServer, printer_, info_, &job, title.c_str(), count, options) >
        IPP_STATUS_OK_CONFLICTING) {
      return false;
    }
    // The steps must run in this order over the same connection, and the first failure skips the
    // rest. The 1 marks the document as the job's last.
    const bool isSent =
        cupsStartDestDocument(kServer, printer_, info_, job, title.c_str(), CUPS_FORMAT_PDF, 0,
                              nullptr, 1) == HTTP_STATUS_CONTINUE &&
        cupsWriteRequestData(kServer, pdf.data(), pdf.size()) == HTTP_STATUS_CONTINUE &&
        cupsFinishDestDocument(kServer, printer_, info_) <= IPP_STATUS_OK_CONFLICTING;
    // The job would wait for its document for ever.
    if (!isSent) cupsCancelDestJob(kServer, printer_, job);
    return isSent;
  }

  std::mutex mutex_;  // libcups changes the two structures below while it answers.
  cups_dest_t* printer_ = nullptr;
  cups_dinfo_t* info_ = nullptr;
};

}  // namespace

std::vector<PrinterPtr> ListCupsPrinters() {
  cups_dest_t* found = nullptr;
  const int count = cupsGetDests2(CUPS_HTTP_DEFAULT, &found);
  std::vector<PrinterPtr> printers;
  for (int i = 0; i < count; ++i) {
    if (found[i].instance) continue;  // An instance is the same printer with options of the user.
    // The default printer goes to the front, as ListPrinters promises; the others keep their
    // order.
    const auto place = found[i].is_default ? printers.begin() : printers.end();
    printers.insert(place, std::make_shared<CupsPrinter>(found[i]));
  }
  cupsFreeDests(count, found);
  return printers;
}

}  // namespace platform
