/*
 * Shows the paper, margins and orientation of a printer object in a form and writes them back when
 * the form is accepted. LoadFromPrinter fills the fields at the start and again after the printer
 * setup, OnCommand keeps them consistent while the user works, and OnOK checks them before Apply
 * stores them. The fields show the page as it is turned, whereas the printer takes the size of the
 * upright sheet. The flag isPortrait_ links the two, so it has to change together with the fields.
 */
#include "define/Printer/Dialogs/CPageSetupDlg.h"

#include "Reuse/Messages/Language.h"
#include "Reuse/Messages/Messages.h"
#include "Reuse/Numbers/PaperSizes.h"
#include "Reuse/Window/FormItems.h"
#include "define/Printer/Dialogs/Captions.h"
#include "define/Printer/Dialogs/PaperPictures.h"
#include "user_texts.h"

namespace ZRDefine {
namespace {

using namespace ZRReuse::forms;
using ZRReuse::CNumericEdit;

constexpr std::int32_t kPrinter = 3, kTop = 215, kBottom = 216, kLeft = 217, kRight = 218,
                       kPortrait = 219, kLandscape = 220, kPaper = 221, kWidth = 222, kHeight = 223,
                       kPicture = 298;
// An index is at least 0, so this value can't be mistaken for a listed paper.
constexpr std::int32_t kCustomChoice = -1;  // The other choices have their index as value.

// Loading and storing both walk this table, so each margin goes back to the member it came from.
constexpr std::pair<std::int32_t, double CZRPrinter::*> kMargins[] = {
    {kTop, &CZRPrinter::TopMargin},
    {kBottom, &CZRPrinter::BottomMargin},
    {kLeft, &CZRPrinter::LeftMargin},
    {kRight, &CZRPrinter::RightMargin}};

}  // namespace

CPageSetupDlg::CPageSetupDlg(CZRPrinter& printer) : printer_(printer) {
  Title = ZRReuse::GetLangString(TextId::PageSetupTitle);
  const auto length = [unit = UnitCaption(printer.LengthUnit())](std::int32_t id) {
    return Row({LengthEdit(id), Label(unit)});
  };
  const auto paper =
      Group(TextId::PaperType,
            {DropDownList(kPaper, {}), Fields({Label(TextId::PaperWidth), length(kWidth),
                                               Label(TextId::PaperHeight), length(kHeight)})});
  const auto upright = Fields(
      {Label(TextId::TopMargin), length(kTop), Label(TextId::BottomMargin), length(kBottom)});
  const auto across = Fields(
      {Label(TextId::LeftMargin), length(kLeft), Label(TextId::RightMargin), length(kRight)});
  const auto orientations = Column(
      {RadioButton(kPortrait, TextId::Portrait), RadioButton(kLandscape, TextId::Landscape)});
  Content = Column({paper, Group(TextId::Margins, {Row({upright, Space(), across})}),
                    Group(TextId::Orientation, {Row({OrientationPicture(kPicture, *this, kPortrait),
                                                     orientations, Space()})})});
  Buttons.insert(Buttons.begin(), Button(kPrinter, TextId::PrinterButton));
  // The fields are found by their ids, so Content must be complete before they are filled.
  LoadFromPrinter();
}

CNumericEdit CPageSetupDlg::Length(std::int32_t id) {
  const bool isSize = id == kWidth || id == kHeight;
  return CNumericEdit((*this)[id], 2, isSize ? CNumericEdit::kKeepZeros : CNumericEdit::kDropZeros);
}

// The value of a choice is its index in papers_, so list and vector must be filled together, as
// FillPaperList does. The pointer is valid until the next filling.
const DeviceSettings::NumberedPaper* CPageSetupDlg::ChosenPaper() {
  const std::int32_t choice = (*this)[kPaper].Value.value();
  return choice == kCustomChoice ? nullptr : &papers_.at(choice);
}

// For 2100 x 2970, portrait shows the width as 2100 tenths and landscape as 2970, each converted
// to the printer's unit.
void CPageSetupDlg::ShowSize(std::int32_t width, std::int32_t length) {
  Length(isPortrait_ ? kWidth : kHeight).SetValue(printer_.FromTenths(width));
  Length(isPortrait_ ? kHeight : kWidth).SetValue(printer_.FromTenths(length));
}

// --- from the printer --------------------------------------------------------------------------

void CPageSetupDlg::LoadFromPrinter() {
  // The order counts: SelectPaper searches the list filled here, and ShowSize needs the new
  // isPortrait_ to pick the right fields.
  FillPaperList();
  isPortrait_ = printer_.PaperOrientation() == zrpoPortriat;
  SelectPaper(printer_.Device().GetPaper());
  for (const auto& [id, margin] : kMargins) Length(id).SetValue(printer_.*margin);
  (*this)[kPortrait].IsChecked = isPortrait_;
  (*this)[kLandscape].IsChecked = !isPortrait_;
  for (const std::int32_t id : {kPaper, kWidth, kHeight, kPortrait, kLandscape}) {
    (*this)[id].IsEnabled = !printer_.Device().keepsPaper;
  }
  // Filling the fields is no change by the user. After the printer setup this also drops the mark
  // of earlier edits, whose values have just been overwritten.
  isModified_ = false;
}

void CPageSetupDlg::FillPaperList() {
  papers_ = printer_.Device().ListPapers();
  auto& choices = (*this)[kPaper].Choices;
  choices.clear();
  for (std::int32_t index = 0; const auto& listed : papers_) {
    choices.push_back({listed.paper.name, index++});
  }
  choices.push_back({CustomPaperCaption(), kCustomChoice});
}

void CPageSetupDlg::SelectPaper(const platform::PrinterPaper& paper) {
  const auto found = FindSameSize(papers_, paper);
  (*this)[kPaper].Value =
      found != papers_.end() ? static_cast<std::int32_t>(found - papers_.begin()) : kCustomChoice;
  // The size is shown before OnPaperChanged, which leaves it alone for a custom paper and replaces
  // it for a listed one.
  ShowSize(paper.width, paper.length);
  OnPaperChanged();
}

// --- the user's changes ------------------------------------------------------------------------

void CPageSetupDlg::OnCommand(std::int32_t id) {
  // The setup dialog works on the printer object itself, so the form only reloads and doesn't
  // count as modified.
  if (id == kPrinter) {
    if (printer_.PrinterSetupDialog()) LoadFromPrinter();
    return;
  }
  isModified_ = true;
  if (id == kPaper) OnPaperChanged();
  if (id == kPortrait || id == kLandscape) OnOrientationClicked();
}

// Printers round the sizes of their papers, so a standard paper shows its standard size.
void CPageSetupDlg::OnPaperChanged() {
  // Choosing the custom paper unlocks width and height and keeps the numbers shown, as a starting
  // point for the user.
  const auto* const chosen = ChosenPaper();
  (*this)[kWidth].IsReadOnly = (*this)[kHeight].IsReadOnly = chosen != nullptr;
  if (!chosen) return;
  const auto* const known = ZRReuse::FindPaperSize(chosen->number);
  known ? ShowSize(known->width, known->length)
        : ShowSize(chosen->paper.width, chosen->paper.length);
}

// The margins turn with the page.
void CPageSetupDlg::OnOrientationClicked() {
  // A click on the orientation already shown must not swap the fields again.
  if (isPortrait_ == (*this)[kPortrait].IsChecked) return;
  isPortrait_ = !isPortrait_;
  const auto valueOf = [&](std::int32_t id) { return Length(id).GetValue(); };
  // All six values are read before the first is written, because each field receives the value of
  // another.
  const double width = valueOf(kWidth), height = valueOf(kHeight), top = valueOf(kTop),
               bottom = valueOf(kBottom), left = valueOf(kLeft), right = valueOf(kRight);
  Length(kWidth).SetValue(height);
  Length(kHeight).SetValue(width);
  // Portrait margins of top 10, bottom 20, left 30 and right 40 become top 30, bottom 40, left 20
  // and right 10 in landscape. Turning back uses the opposite assignment and restores the first
  // four.
  Length(kTop).SetValue(isPortrait_ ? right : left);
  Length(kBottom).SetValue(isPortrait_ ? left : right);
  Length(kLeft).SetValue(isPortrait_ ? top : bottom);
  Length(kRight).SetValue(isPortrait_ ? bottom : top);
}

// --- to the printer ----------------------------------------------------------------------------

bool CPageSetupDlg::OnOK() {
  // An untouched form writes nothing, so the printer keeps its exact values instead of those read
  // back from the fields.
  if (!isModified_) return true;
  if (!Validate()) return false;
  Apply();
  return true;
}

// Stops at the first wrong field, puts the focus there and keeps OnOK from storing anything. The
// limits are in the unit of the fields, which is the printer's.
bool CPageSetupDlg::Validate() {
  constexpr double kSmallestPaper = 0.5;
  const auto refuse = [&](TextId message, std::int32_t id) {
    ZRReuse::ShowMessageByIdIfEnabled(message, ZRReuse::MessageStyle::Information);
    FocusId = id;
    return false;
  };
  const auto valueOf = [&](std::int32_t id) { return Length(id).GetValue(); };
  for (const std::int32_t id : {kTop, kBottom, kLeft, kRight}) {
    if (valueOf(id) < 0) return refuse(TextId::NegativeMargin, id);
  }
  for (const std::int32_t id : {kWidth, kHeight}) {
    if (valueOf(id) < kSmallestPaper) return refuse(TextId::PaperTooSmall, id);
  }
  // Margins that just fill the page are refused too: 10 and 10 on a height of 20 leave no room.
  // The fields already show the turned page, so top and bottom belong to the height in both
  // orientations.
  if (valueOf(kTop) + valueOf(kBottom) >= valueOf(kHeight))
    return refuse(TextId::MarginsTooLarge, kTop);
  if (valueOf(kLeft) + valueOf(kRight) >= valueOf(kWidth))
    return refuse(TextId::MarginsTooLarge, kLeft);
  return true;
}

void CPageSetupDlg::Apply() {
  // Margins are stored even when the report keeps its paper, and the rest is then left untouched.
  for (const auto& [id, margin] : kMargins) printer_.*margin = Length(id).GetValue();
  if (printer_.Device().keepsPaper) return;
  if (const auto* const chosen = ChosenPaper()) {
    // This stores the size that the printer reported, which may differ slightly from the standard
    // size in the fields.
    printer_.Device().SetPaper(*chosen);
  } else {
    printer_.SetPaperSize(kCustomPaper);
    // In landscape the height field holds the width of the upright sheet: fields of 29.7 x 21 are
    // stored as width 21 and length 29.7.
    printer_.SetPaperWidth(Length(isPortrait_ ? kWidth : kHeight).GetValue());
    printer_.SetPaperLength(Length(isPortrait_ ? kHeight : kWidth).GetValue());
  }
  printer_.SetPaperOrientation(isPortrait_ ? zrpoPortriat : zrpoLandscape);
}

}  // namespace ZRDefine
