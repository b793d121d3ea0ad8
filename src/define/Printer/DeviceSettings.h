// What a print job asks of its printer. Lengths are tenths of a millimetre, of the upright paper.
#pragma once

#include <string>
#include <vector>

#include "platform/printing/printer.h"
#include "zregn6.h"

namespace ZRDefine {

inline constexpr std::int32_t kCustomPaper = 256;

struct DeviceSettings {
  platform::PrinterPtr printer;      // It is null when this computer has no printer.
  std::int32_t paperSize = 9;        // A printer's own papers are numbered from 257.
  std::u16string paperName = u"A4";  // It may be empty until GetPaperName looks it up.
  std::int32_t paperWidth = 2100, paperLength = 2970;
  ZRPaperOrientation orientation = zrpoPortriat;
  ZRPaperSourceKind paperSource = zrpskDefault;
  std::int32_t copies = 1;
  bool collate = true;
  ZRDuplexKind duplex = zrdkSimplex;
  // The report is printed on the paper that it was designed for, so users can't choose another.
  bool keepsPaper = false;

  bool operator==(const DeviceSettings&) const = default;

  // These two answer settings with the paper that lies in the printer. The default printer is
  // looked up once in a process.
  static DeviceSettings OfPrinter(platform::PrinterPtr printer);
  static const DeviceSettings& OfDefaultPrinter();
  // Keeps what the other printer can do too, and a custom paper in any case.
  void ChangePrinter(platform::PrinterPtr other);
  // Tells whether both ask for sheets of the same size, held in the same way.
  bool HasPaperOf(const DeviceSettings& other) const;

  void SetPaperSize(std::int32_t size);
  // Case does not count, and the beginning of a name is enough. An unknown name selects a custom
  // paper.
  void SetPaperName(std::u16string_view name);
  const std::u16string& GetPaperName();
  // Answers the chosen paper, or the one in the printer when the chosen one has no size.
  platform::PrinterPaper GetPaper() const;

  struct NumberedPaper {
    std::int32_t number;
    platform::PrinterPaper paper;
  };
  std::vector<NumberedPaper> ListPapers() const;
  void SetPaper(const NumberedPaper& paper);

  // Trays that no ZRPaperSourceKind stands for are numbered from 257.
  struct NumberedTray {
    ZRPaperSourceKind number;
    std::string keyword;
  };
  std::vector<NumberedTray> ListTrays() const;
  // Answers the keyword of paperSource. It is empty when the printer has no such tray.
  std::string GetTray() const;
};

// Sizes that differ by less than a millimetre count as the same.
std::vector<DeviceSettings::NumberedPaper>::const_iterator FindSameSize(
    const std::vector<DeviceSettings::NumberedPaper>& papers, const platform::PrinterPaper& paper);

}  // namespace ZRDefine
