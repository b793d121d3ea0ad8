/*
 * Works out which paper and tray a print job gets from a given printer. ListPapers and ListTrays
 * turn what the printer reports into numbered lists, and the other methods search these lists by
 * number, name, keyword or size. Numbers above 256 are given out by position, so they mean
 * something only together with the printer they came from. For that reason ChangePrinter compares
 * sizes and keywords instead of numbers.
 */
#include "define/Printer/DeviceSettings.h"

#include <algorithm>
#include <cstdlib>

#include "Reuse/Numbers/PaperSizes.h"
#include "platform/text/locale.h"

namespace ZRDefine {

// The drivers of printers round their papers.
static bool AreSameSize(const auto& a, const platform::PrinterPaper& b) {
  // Against 2100 x 2970, a paper of 2095 x 2965 is the same, but one of 2110 x 2970 is not,
  // because a difference of 10 is already too much.
  return std::abs(a.width - b.width) < 10 && std::abs(a.length - b.length) < 10;
}

// The first match in list order wins. The iterator points into the caller's vector, so that vector
// must outlive it.
std::vector<DeviceSettings::NumberedPaper>::const_iterator FindSameSize(
    const std::vector<DeviceSettings::NumberedPaper>& papers, const platform::PrinterPaper& paper) {
  return std::ranges::find_if(papers,
                              [&](const auto& listed) { return AreSameSize(listed.paper, paper); });
}

// Answers 0 when no standard paper has this size, and ListPapers then gives out a number of its
// own.
static std::int32_t NumberOfSize(const platform::PrinterPaper& paper) {
  const auto found = std::ranges::find_if(
      ZRReuse::PaperSizes(), [&](const auto& size) { return AreSameSize(size, paper); });
  return found != ZRReuse::PaperSizes().end() ? found->number : 0;
}

std::vector<DeviceSettings::NumberedPaper> DeviceSettings::ListPapers() const {
  std::vector<NumberedPaper> papers;
  std::int32_t own = kCustomPaper;
  if (!printer) return papers;
  for (auto& paper : printer->Papers()) {
    // Papers without a size are dropped before they can use up a number.
    if (paper.width < 1 || paper.length < 1) continue;
    const std::int32_t number = NumberOfSize(paper);
    // The counter rises before use: if the first and third papers have no standard size, they
    // become 257 and 258, while the second keeps its standard number.
    papers.push_back({number ? number : ++own, std::move(paper)});
  }
  return papers;
}

std::vector<DeviceSettings::NumberedTray> DeviceSettings::ListTrays() const {
  static constexpr std::pair<std::string_view, ZRPaperSourceKind> kKinds[] = {
      {"top", zrpskUpper},       {"bottom", zrpskLower},
      {"middle", zrpskMiddle},   {"manual", zrpskManual},
      {"auto", zrpskAuto},       {"envelope", zrpskEnvelope},
      {"tractor", zrpskTractor}, {"large-capacity", zrpskLargeCapacity},
      {"main", zrpskCassette}};
  std::vector<NumberedTray> trays;
  if (!printer) return trays;
  std::int32_t own = 256;
  for (std::string& keyword : printer->Trays()) {
    const auto kind = std::ranges::find(kKinds, keyword, [](const auto& one) { return one.first; });
    // A keyword that is not in the table gets the next number from 257, in the order in which the
    // printer lists its trays.
    trays.push_back(
        {kind != std::end(kKinds) ? kind->second : static_cast<ZRPaperSourceKind>(++own),
         std::move(keyword)});
  }
  return trays;
}

std::string DeviceSettings::GetTray() const {
  if (paperSource == zrpskDefault) return {};
  const auto trays = ListTrays();
  const auto found = std::ranges::find(trays, paperSource, &NumberedTray::number);
  return found != trays.end() ? found->keyword : std::string();
}

void DeviceSettings::SetPaper(const NumberedPaper& paper) {
  paperSize = paper.number;
  paperName = paper.paper.name;
  paperWidth = paper.paper.width;
  paperLength = paper.paper.length;
}

DeviceSettings DeviceSettings::OfPrinter(platform::PrinterPtr printer) {
  DeviceSettings settings;
  settings.printer = std::move(printer);
  const auto papers = settings.ListPapers();
  // Without a printer, or without a usable paper in its list, the A4 defaults of the struct
  // remain.
  if (!papers.empty()) settings.SetPaper(papers.front());
  return settings;
}

const DeviceSettings& DeviceSettings::OfDefaultPrinter() {
  static const DeviceSettings settings = [] {
    const auto printers = platform::ListPrinters();
    return printers.empty() ? DeviceSettings() : OfPrinter(printers.front());
  }();
  return settings;
}

void DeviceSettings::ChangePrinter(platform::PrinterPtr other) {
  if (other == printer) return;
  // Tray and paper are read while the former printer is still set, because both lookups may ask
  // it.
  const std::string tray = GetTray();
  const platform::PrinterPaper paper = GetPaper();
  printer = std::move(other);

  const auto trays = ListTrays();
  // The keyword is compared, not the number, since the same number above 256 can mean another tray
  // here.
  const auto sameTray = std::ranges::find(trays, tray, &NumberedTray::keyword);
  paperSource = sameTray != trays.end() ? sameTray->number : zrpskDefault;
  if (!printer->CanPrintBothSides()) duplex = zrdkSimplex;

  if (paperSize == kCustomPaper) return;
  if (keepsPaper) {
    // Selecting the custom size clears the name but leaves width and length alone, so the sheet
    // stays as designed.
    if (paperSize > kCustomPaper) SetPaperSize(kCustomPaper);  // The number was the former one's.
    return;
  }
  // A paper of the same size is taken over with the new printer's number and name, so 257 may
  // become 258. If there is none, a printer limited to its own papers gets its first one.
  // Otherwise the size stays, and a standard number stays with it.
  const auto papers = ListPapers();
  if (const auto same = FindSameSize(papers, paper); same != papers.end()) {
    SetPaper(*same);
  } else if (!papers.empty() && !printer->TakesAnyPaperSize()) {
    SetPaper(papers.front());
  } else if (paperSize > kCustomPaper) {  // Only the former printer knows that number.
    SetPaperSize(kCustomPaper);
  }
}

bool DeviceSettings::HasPaperOf(const DeviceSettings& other) const {
  return orientation == other.orientation && AreSameSize(GetPaper(), other.GetPaper());
}

// Selecting the current number again changes nothing, not even the name. A number that neither the
// standard sizes nor the printer know is stored, but width and length keep their former values.
void DeviceSettings::SetPaperSize(std::int32_t size) {
  if (size == paperSize) return;
  paperSize = size;
  paperName.clear();
  if (size == kCustomPaper) return;
  // Standard sizes are set without asking the printer. The name stays empty until GetPaperName
  // finds the printer's own name for it.
  if (const auto* const known = ZRReuse::FindPaperSize(size)) {
    paperWidth = known->width;
    paperLength = known->length;
    return;
  }
  const auto papers = ListPapers();
  const auto found = std::ranges::find(papers, size, &NumberedPaper::number);
  if (found != papers.end()) SetPaper(*found);
}

const std::u16string& DeviceSettings::GetPaperName() {
  if (paperName.empty() && paperSize != kCustomPaper) {
    const auto papers = ListPapers();
    const auto found = std::ranges::find(papers, paperSize, &NumberedPaper::number);
    if (found != papers.end()) paperName = found->paper.name;
  }
  return paperName;
}

platform::PrinterPaper DeviceSettings::GetPaper() const {
  if (paperWidth >= 1 && paperLength >= 1) return {paperName, paperWidth, paperLength};
  // This goes no deeper than one further call: OfPrinter answers either a listed paper, which
  // measures at least 1 each way, or the A4 defaults.
  return OfPrinter(printer).GetPaper();
}

void DeviceSettings::SetPaperName(std::u16string_view name) {
  if (name.empty() || !printer || name == GetPaperName()) return;
  const auto papers = ListPapers();
  // The first paper in the printer's order wins, so a short name may select a longer one that is
  // listed earlier.
  const auto found = std::ranges::find_if(papers, [&](const NumberedPaper& paper) {
    return platform::StartsWithName(paper.paper.name, name);
  });
  if (found != papers.end()) {
    SetPaper(*found);
  } else {
    // The former width and length remain as the size of the custom paper.
    SetPaperSize(kCustomPaper);
  }
}

}  // namespace ZRDefine
