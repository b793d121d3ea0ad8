/*
 * Offers the printers in a list and carries the chosen one into the settings of the form that owns
 * the group. The list's values are indexes into printers_, which is therefore sorted once and then
 * left alone.
 */
#include "define/Printer/Dialogs/PrinterGroup.h"

#include <algorithm>

#include "Reuse/Messages/Language.h"
#include "Reuse/Window/FormItems.h"
#include "user_texts.h"

namespace ZRDefine {

using namespace ZRReuse::forms;
using platform::PrinterPtr;
using ZRReuse::FormItem;

constexpr std::int32_t kModel = 1098, kStatus = 1099, kComment = 1100, kLocation = 1101;

// The printer in use is listed even when it has gone meanwhile.
PrinterGroup::PrinterGroup(ZRReuse::Form& form, DeviceSettings& device)
    : form_(form), device_(device), printers_{device.printer} {
  for (PrinterPtr& printer : platform::ListPrinters()) {
    // Of two objects with the same name, the one from the settings is kept, because MakeItem finds
    // the current entry by comparing pointers.
    if (printer->name != device.printer->name) printers_.push_back(std::move(printer));
  }
  std::ranges::sort(printers_, {}, &platform::Printer::name);
}

FormItem PrinterGroup::MakeItem(std::vector<FormItem> buttons) const {
  FormItem list = DropDownList(kPrinterList, {});
  for (std::int32_t index = 0; const PrinterPtr& printer : printers_) {
    if (printer == device_.printer) list.Value = index;
    list.Choices.push_back({printer->name, index++});
  }
  buttons.insert(buttons.begin(), std::move(list));
  return Group(TextId::Printer, {Fields({Label(TextId::PrinterName), Row(std::move(buttons)),    //
                                         Label(TextId::PrinterStatus), Label(u"", kStatus),      //
                                         Label(TextId::PrinterModel), Label(u"", kModel),        //
                                         Label(TextId::PrinterLocation), Label(u"", kLocation),  //
                                         Label(TextId::PrinterComment), Label(u"", kComment)})});
}

void PrinterGroup::TakeChoice() {
  // Settings that differ from the last adapted ones were changed by the user, or come from the
  // first call, and become the new wish. Otherwise the old wish stands: after passing a printer
  // without two-sided printing, a two-sided choice comes back with the next printer that can do
  // it.
  if (device_ != adapted_) wanted_ = device_;
  adapted_ = wanted_;
  // Each printer adapts a fresh copy of the wish, so losses don't add up from one printer to the
  // next.
  adapted_.ChangePrinter(printers_.at(form_[kPrinterList].Value.value()));
  device_ = adapted_;
  const platform::PrinterState state = device_.printer->State();
  form_[kStatus].Text =
      ZRReuse::GetLangString(ZRReuse::TextAfter(TextId::PrinterReady, state.status));
  form_[kModel].Text = state.model;
  form_[kLocation].Text = state.location;
  form_[kComment].Text = state.comment;
}

}  // namespace ZRDefine
