#include "Reuse/Messages/Messages.h"

#include <new>

#include "Reuse/Messages/ShownLocation.h"
#include "Reuse/Text/AppendInteger.h"
#include "Reuse/Window/UserInterface.h"
#include "platform/text/encoding.h"
#include "user_texts.h"

namespace ZRReuse {

namespace {

std::u16string ErrorOrUnknown(std::u16string_view error) {
  return error.empty() ? GetLangString(TextId::UnknownError) : std::u16string(error);
}

void ShowLocationFailMessage(TextId local, TextId remote, std::u16string_view location,
                             bool isLocal, std::u16string_view error) {
  if (Switches().DisableHttpFailedMsg) return;
  const auto shown = ShownLocation(location);
  const auto text = GetLangString(isLocal ? local : remote, {shown, ErrorOrUnknown(error)});
  if (isLocal) {
    ShowErrorMessageIfEnabled(text);
  } else {
    CurrentUserInterface().ShowRequestFailure(text, shown);
  }
}

}  // namespace

MessageSwitches& Switches() {
  static MessageSwitches switches;
  return switches;
}

void ShowMessage(std::u16string_view text, MessageStyle style) {
  CurrentUserInterface().ShowMessage(text, style);
}
void ShowMessageById(TextId id, MessageStyle style) { ShowMessage(GetLangString(id), style); }
void ShowErrorMessage(std::u16string_view text) { ShowMessage(text, MessageStyle::Error); }
void ShowErrorMessageById(TextId id) { ShowErrorMessage(GetLangString(id)); }
bool AskYesNo(std::u16string_view text) {
  return CurrentUserInterface().ShowMessage(text, MessageStyle::YesNo);
}

void ShowErrorMessageIfEnabled(std::u16string_view text) {
  if (!Switches().DisableExceptionMsg) ShowErrorMessage(text);
}
void ShowErrorMessageByIdIfEnabled(TextId id) { ShowErrorMessageIfEnabled(GetLangString(id)); }
void ShowExceptionMessageIfEnabled(const CZRException& exception) {
  if (!exception.Text().empty()) ShowErrorMessageIfEnabled(exception.Text());
}
void ShowMessageIfEnabled(std::u16string_view text, MessageStyle style) {
  if (!Switches().DisableNormalMsg) ShowMessage(text, style);
}
void ShowMessageByIdIfEnabled(TextId id, MessageStyle style) {
  ShowMessageIfEnabled(GetLangString(id), style);
}

std::u16string TextWithSource(std::u16string_view text, const SourcePlace& place) {
  return std::u16string(text) +
         GetLangString(TextId::FailurePlace,
                       {platform::FromUtf8(place.file), platform::FromUtf8(place.function),
                        IntegerText(place.line)});
}
void ShowErrorWithSourceIfEnabled(std::u16string_view text, const SourcePlace& place) {
  ShowErrorMessageIfEnabled(TextWithSource(text, place));
}

std::u16string TextWithCause(std::u16string_view text, const std::exception_ptr& failure) {
  std::u16string cause;
  try {
    if (failure) std::rethrow_exception(failure);
  } catch (const std::bad_alloc&) {
    cause = GetLangString(TextId::OutOfMemory);
  } catch (const std::exception& exception) {
    cause = platform::FromUtf8(exception.what());
  } catch (...) {
  }
  std::u16string whole(text);
  return cause.empty() ? whole : whole + GetLangString(TextId::FailureCause, {cause});
}
void ShowInternalErrorAtIfEnabled(const SourcePlace& place, const std::exception_ptr& failure) {
  ShowErrorWithSourceIfEnabled(TextWithCause(GetLangString(TextId::UnknownError), failure), place);
}

void ShowTextDataParseFailMessage(std::u16string_view location, std::u16string_view error,
                                  std::u16string_view data) {
  if (Switches().DisableHttpFailedMsg) return;
  ShowErrorMessageIfEnabled(
      GetLangString(TextId::DataTextNotReadable,
                    {ShownLocation(location), ErrorOrUnknown(error), ShownData(data)}));
}
void ShowLoadDataFailMessage(std::u16string_view location, bool isLocal,
                             std::u16string_view error) {
  ShowLocationFailMessage(TextId::DataNotLoadedFromFile, TextId::DataNotLoadedFromServer, location,
                          isLocal, error);
}
void ShowTemplateLoadFailMessage(std::u16string_view location, bool isLocal,
                                 std::u16string_view error) {
  ShowLocationFailMessage(TextId::TemplateNotLoadedFromFile, TextId::TemplateNotLoadedFromServer,
                          location, isLocal, error);
}
void ShowTemplateSaveFailMessage(std::u16string_view location, bool isLocal,
                                 std::u16string_view error) {
  ShowLocationFailMessage(TextId::TemplateNotSavedToFile, TextId::TemplateNotSavedToServer,
                          location, isLocal, error);
}

}  // namespace ZRReuse
