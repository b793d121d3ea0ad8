/*
 * Asks for the printer, the pages, the copies and the sheet layout of a print job. The constructor
 * starts from the printer object's values, and the answers end up in Device, Job, OffsetX and
 * OffsetY. Fields made with Bound are tied to their variable there, while OnOK reads the range and
 * the offsets itself. Choosing another printer refills what depends on it, namely the papers to
 * scale to and, if they are kept per printer, the offsets.
 */
#include "define/Printer/Dialogs/CZRPrintDialog.h"

#include <algorithm>

#include "Reuse/Messages/Language.h"
#include "Reuse/Messages/Messages.h"
#include "Reuse/Window/CNumericEdit.h"
#include "Reuse/Window/FormItems.h"
#include "define/Printer/COptionIni.h"
#include "define/Printer/Dialogs/CZRPrinterSetupDialog.h"
#include "define/Printer/Dialogs/Captions.h"
#include "define/Printer/Dialogs/PaperPictures.h"
#include "define/Printer/PageSelection.h"
#include "user_texts.h"

namespace ZRDefine {
namespace {

using namespace ZRReuse::forms;
using ZRReuse::CNumericEdit, ZRReuse::FormItem, ZRReuse::GetLangString;

constexpr std::int32_t kPageList = 219, kPageType = 220, kSheetPages = 221, kSheetPaper = 222,
                       kOffsetX = 252, kOffsetY = 253, kUnitX = 254, kUnitY = 255,
                       kProperties = 1025, kCollate = 1041, kAllPages = 1056, kListedPages = 1057,
                       kCurrentPage = 1058, kCollatePicture = 1086, kCopies = 1154;
// The constructor and OnOK share this limit, so the number shown at the start passes the check.
constexpr std::int32_t kMostCopies = 9999;

CNumericEdit OffsetEdit(FormItem& item) { return CNumericEdit(item, 4, CNumericEdit::kDropZeros); }

}  // namespace

CZRPrintDialog::CZRPrintDialog(CZRPrinter& printer)
    : Device(printer.Device()),
      Job(printer),
      OffsetX(printer.PrintOffsetX),
      OffsetY(printer.PrintOffsetY),
      unit_(printer.LengthUnit()),
      keepsOffsetsPerPrinter_(printer.PrintOffsetSaveToLocal) {
  // This precedes the making of the form, whose copies field is bound to the value. A count of 0
  // becomes 1, and 12000 becomes 9999.
  Device.copies = std::clamp(Device.copies, 1, kMostCopies);
  Title = GetLangString(TextId::PrintTitle);
  Content = Column({printers_.MakeItem({Button(kProperties, TextId::PrinterPropertiesButton)}),
                    Row({MakeRangeGroup(), MakeCopiesGroup()}), MakeSheetGroup()});
  // The printer choice is taken over before FillSheetPaperList below asks Device for its papers.
  printers_.TakeChoice();

  Form& form = *this;
  // Without a current page number, this choice can't be clicked.
  form[kCurrentPage].IsEnabled = Job.CurPageNo > 0;
  // Any range type other than all pages or the current page counts as a page list.
  form[Job.PrintRangeType == zrprtAllPages      ? kAllPages
       : Job.PrintRangeType == zrprtCurrentPage ? kCurrentPage
                                                : kListedPages]
      .IsChecked = true;
  form[kPageList].IsEnabled = form[kListedPages].IsChecked;
  form[kPageList].Text = Job.SelectionPrintPages.str();
  SelectOrFirst(form[kPageType], Job.PrintPageType);
  SelectOrFirst(form[kSheetPages], Job.SheetPages);
  FillSheetPaperList(Job.SheetPaperSize);
  ShowOffsets(OffsetX, OffsetY);
}

// Only the page type is bound. The three radio buttons and the page list have no variable here, so
// the constructor sets them and OnOK reads them.
FormItem CZRPrintDialog::MakeRangeGroup() {
  const FormItem pageTypes =
      DropDownList(kPageType, {{GetLangString(TextId::PagesInRange), zrpptAllPages},
                               {GetLangString(TextId::OddPages), zrpptOddPages},
                               {GetLangString(TextId::EvenPages), zrpptEvenPages}});
  return Group(
      TextId::PageRange,
      {RadioButton(kAllPages, TextId::AllPages), RadioButton(kCurrentPage, TextId::CurrentPage),
       Row({RadioButton(kListedPages, TextId::ListedPages), Edit(kPageList)}),
       Label(TextId::PageListHint), Label(TextId::PageListExample),
       Fields({Label(TextId::PagesToPrint), Bound(pageTypes, Job.PrintPageType)})});
}

FormItem CZRPrintDialog::MakeCopiesGroup() {
  return Group(TextId::Copies,
               {Fields({Label(TextId::CopyCount), Bound(NumericEdit(kCopies), Device.copies)}),
                Bound(CheckBox(kCollate, TextId::Collate), Device.collate),
                CollatePicture(kCollatePicture, *this, kCollate)});
}

FormItem CZRPrintDialog::MakeSheetGroup() {
  const std::u16string unit = UnitCaption(unit_);
  const FormItem pages = DropDownList(
      kSheetPages, {{u"1", 1}, {u"2", 2}, {u"4", 4}, {u"6", 6}, {u"8", 8}, {u"16", 16}});
  // The list starts empty because its papers depend on the printer. FillSheetPaperList adds them
  // once the form exists.
  FormItem papers = DropDownList(kSheetPaper, {});
  papers.ListRows = 30;
  return Group(TextId::OffsetAndScale,
               {Row({Fields({Label(TextId::PrintOffsetRight),
                             Row({LengthEdit(kOffsetX), Label(unit, kUnitX)}),
                             Label(TextId::PrintOffsetDown),
                             Row({LengthEdit(kOffsetY), Label(unit, kUnitY)})}),
                     Space(),
                     Fields({Label(TextId::PagesPerSheet), Bound(pages, Job.SheetPages),  //
                             Label(TextId::ScaleToPaper), Bound(papers, Job.SheetPaperSize)})})});
}

void CZRPrintDialog::FillSheetPaperList(std::int32_t chosen) {
  FormItem& list = (*this)[kSheetPaper];
  // The number 0 is free for "no scaling", since ListPapers gives each paper either a standard
  // number or one from 257.
  list.Choices = {{GetLangString(TextId::NoScaling), 0}};
  for (const auto& [number, paper] : Device.ListPapers()) {
    list.Choices.push_back({paper.name, number});
  }
  SelectOrFirst(list, chosen);
}

void CZRPrintDialog::ShowOffsets(double x, double y) {
  OffsetEdit((*this)[kOffsetX]).SetValue(x);
  OffsetEdit((*this)[kOffsetY]).SetValue(y);
}

void CZRPrintDialog::OnCommand(std::int32_t id) {
  if (id == PrinterGroup::kPrinterList) OnPrinterChanged();
  if (id == kProperties) ShowProperties();
  // Only a click on this button moves the focus. The line after it runs for every command, so the
  // page list is enabled exactly while its button is checked.
  if (id == kListedPages) FocusId = kPageList;
  (*this)[kPageList].IsEnabled = (*this)[kListedPages].IsChecked;
}

void CZRPrintDialog::OnPrinterChanged() {
  // The new printer has to be taken over first, because the papers and the stored offsets are
  // looked up through Device.
  printers_.TakeChoice();
  // The number chosen so far is passed on, so the scaling survives if the new printer lists a
  // paper with that number.
  FillSheetPaperList((*this)[kSheetPaper].Value.value());
  // Offsets that are not kept per printer stay as the user typed them.
  if (!keepsOffsetsPerPrinter_) return;
  double x = 0, y = 0;
  // The stored offsets are asked for in the unit of the form and replace what the fields showed.
  COptionIni::OfProcess().GetPrintOffset(Device.printer->name, unit_, x, y);
  ShowOffsets(x, y);
}

void CZRPrintDialog::ShowProperties() {
  CZRPrinterSetupDialog properties(Device, CZRPrinterSetupDialog::kProperties);
  // Changes made in the properties dialog reach this form only when that dialog is accepted.
  if (properties.DoModal()) Device = properties.Device;
}

bool CZRPrintDialog::OnOK() {
  Form& form = *this;
  const auto refuse = [&](TextId message, std::int32_t id) {
    ZRReuse::ShowMessageByIdIfEnabled(message, ZRReuse::MessageStyle::Information);
    FocusId = id;
    return false;
  };
  // Both ends are allowed: 1 and 9999 pass, 0 and 10000 are refused.
  if (const std::int32_t copies = *GetInteger(form[kCopies]); copies < 1 || copies > kMostCopies) {
    return refuse(TextId::WrongCopyCount, kCopies);
  }
  // The selection goes into Job before the check below, because HoldsPages reads it from there.
  // After a refusal Job already holds the new selection, so it counts only once the form is
  // accepted.
  Job.PrintRangeType = form[kAllPages].IsChecked      ? zrprtAllPages
                       : form[kCurrentPage].IsChecked ? zrprtCurrentPage
                                                      : zrprtSelectionPages;
  // With another range chosen, the former page list stays in Job.
  if (form[kListedPages].IsChecked) Job.SelectionPrintPages = form[kPageList].Text;
  // A page count of 0 gives nothing to compare with, so the selection is then accepted unchecked.
  if (Job.PageCount > 0 && !HoldsPages(Job, Job.PageCount))
    return refuse(TextId::NoPageInRange, kPageList);
  // The offsets are read after the last refusal, so a refused form leaves the former ones in
  // place.
  OffsetX = OffsetEdit(form[kOffsetX]).GetValue();
  OffsetY = OffsetEdit(form[kOffsetY]).GetValue();
  return true;
}

}  // namespace ZRDefine
