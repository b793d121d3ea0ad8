/*
 * Each choice goes straight into the dialog's own Device, and a caller takes it from there once
 * the form is accepted. A newly chosen printer first passes through the printer group, which may
 * rewrite other settings too, and ShowDevice then fills the form again from Device. The value of a
 * paper is its index in papers_, while trays and sides carry the device's own numbers, so only the
 * paper list depends on a second list kept in step.
 */
#include "define/Printer/Dialogs/CZRPrinterSetupDialog.h"

#include "Reuse/Messages/Language.h"
#include "Reuse/Numbers/PaperSizes.h"
#include "Reuse/Window/FormItems.h"
#include "define/Printer/Dialogs/Captions.h"
#include "define/Printer/Dialogs/PaperPictures.h"
#include "platform/text/encoding.h"
#include "user_texts.h"

namespace ZRDefine {
namespace {

using namespace ZRReuse::forms;
using ZRReuse::GetLangString;

constexpr std::int32_t kPortrait = 1056, kLandscape = 1057, kPicture = 1084, kPaper = 1137,
                       kTray = 1138, kSides = 1140;

// Low numbers have ready texts, which must follow DefaultTray in the order of the numbers.
// Otherwise the keyword decides: "tray-3" becomes the text for a numbered tray with "3" put in,
// and a keyword such as "envelope" is shown as it is.
std::u16string TrayName(const DeviceSettings::NumberedTray& tray) {
  constexpr std::string_view kNumbered = "tray-";
  if (tray.number <= zrpskFormSource)
    return GetLangString(ZRReuse::TextAfter(TextId::DefaultTray, tray.number));
  const std::u16string keyword = platform::FromUtf8(tray.keyword);
  if (!tray.keyword.starts_with(kNumbered)) return keyword;
  return GetLangString(TextId::NumberedTray, {keyword.substr(kNumbered.size())});
}

std::u16string NameOfUnlistedPaper(std::int32_t number) {
  const auto* const known = ZRReuse::FindPaperSize(number);
  return known ? std::u16string(known->name) : CustomPaperCaption();
}

}  // namespace

CZRPrinterSetupDialog::CZRPrinterSetupDialog(DeviceSettings device, Purpose purpose)
    : Device(std::move(device)) {
  // The title must read the member Device, as the parameter has been moved from by now.
  Title = purpose == kSetup ? GetLangString(TextId::PrinterSetup)
                            : GetLangString(TextId::PrinterPropertiesTitle, {Device.printer->name});
  const auto sides =
      DropDownList(kSides, {{GetLangString(TextId::OneSided), zrdkSimplex},
                            {GetLangString(TextId::TwoSidedLongEdge), zrdkVertical},
                            {GetLangString(TextId::TwoSidedShortEdge), zrdkHorizontal}});
  const auto orientations = Column(
      {RadioButton(kPortrait, TextId::Portrait), RadioButton(kLandscape, TextId::Landscape)});
  // The lists of papers and trays start empty, because their entries depend on the printer.
  // ShowDevice fills them.
  Content = Column(
      {Row({Group(TextId::Paper, {Fields({Label(TextId::PaperSize), DropDownList(kPaper, {}),   //
                                          Label(TextId::PaperSource), DropDownList(kTray, {}),  //
                                          Label(TextId::TwoSided), sides})}),
            Group(TextId::Orientation,
                  {Row({OrientationPicture(kPicture, *this, kPortrait), orientations})})})});
  // TakeChoice reads the printer list through the form, so the group must be among the items
  // first. It may also change Device, so it has to run before the items below are enabled and
  // filled.
  if (purpose == kSetup) {
    Content.Items.insert(Content.Items.begin(), printers_.emplace(*this, Device).MakeItem());
    printers_->TakeChoice();
  }
  // A custom paper is the host's or the page setup's to choose, and outlasts the print dialog.
  (*this)[kPaper].IsEnabled =
      !Device.keepsPaper && (purpose == kSetup || Device.paperSize != kCustomPaper);
  (*this)[kPortrait].IsEnabled = (*this)[kLandscape].IsEnabled = !Device.keepsPaper;
  ShowDevice();
}

void CZRPrinterSetupDialog::OnCommand(std::int32_t id) {
  // The orientation cases don't use the value, so 0 does no harm for an item that has none.
  const std::int32_t value = (*this)[id].Value.value_or(0);
  switch (id) {
    case PrinterGroup::kPrinterList:
      printers_->TakeChoice();
      ShowDevice();
      break;
    case kPaper: Device.SetPaper(papers_.at(value)); break;
    case kTray: Device.paperSource = static_cast<ZRPaperSourceKind>(value); break;
    case kSides: Device.duplex = static_cast<ZRDuplexKind>(value); break;
    case kPortrait: Device.orientation = zrpoPortriat; break;
    case kLandscape: Device.orientation = zrpoLandscape; break;
  }
}

// A paper that the printer doesn't list stays among the choices, so that OK alone changes nothing.
void CZRPrinterSetupDialog::ShowPapers() {
  // papers_ and the choices must grow together, since OnCommand uses a choice's value as an index
  // into papers_.
  papers_ = Device.ListPapers();
  ZRReuse::FormItem& list = (*this)[kPaper];
  list.Choices.clear();
  for (std::int32_t index = 0; const auto& listed : papers_) {
    list.Choices.push_back({listed.paper.name, index++});
  }
  // A custom paper counts as unlisted even if a listed one has its size. The end position then
  // serves as the index of the entry added below: with five listed papers the value is 5, which is
  // the sixth entry.
  const auto found =
      Device.paperSize == kCustomPaper ? papers_.end() : FindSameSize(papers_, Device.GetPaper());
  list.Value = static_cast<std::int32_t>(found - papers_.begin());
  if (found != papers_.end()) return;
  list.Choices.push_back({NameOfUnlistedPaper(Device.paperSize), *list.Value});
  papers_.push_back({Device.paperSize, Device.GetPaper()});
}

void CZRPrinterSetupDialog::ShowTrays() {
  ZRReuse::FormItem& list = (*this)[kTray];
  // The default tray is put in first, so SelectOrFirst has an entry even when the printer lists no
  // trays. With that one alone there is nothing to choose, and the list is disabled.
  list.Choices = {{TrayName({zrpskDefault, ""}), zrpskDefault}};
  for (const auto& tray : Device.ListTrays()) list.Choices.push_back({TrayName(tray), tray.number});
  list.IsEnabled = list.Choices.size() > 1;
  SelectOrFirst(list, Device.paperSource);
}

void CZRPrinterSetupDialog::ShowDevice() {
  ShowPapers();
  ShowTrays();
  Form& form = *this;
  form[kSides].IsEnabled = Device.printer->CanPrintBothSides();
  SelectOrFirst(form[kSides], Device.duplex);
  // Just one of the two buttons gets checked: an orientation other than portrait shows as
  // landscape.
  form[kPortrait].IsChecked = Device.orientation == zrpoPortriat;
  form[kLandscape].IsChecked = !form[kPortrait].IsChecked;
}

}  // namespace ZRDefine
