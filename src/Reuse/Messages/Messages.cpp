#include "Reuse/Messages/Messages.h"

#include <new>

#include "Reuse/Messages/ShownLocation.h"
#include "Reuse/Text/AppendInteger.h"
#include "Reuse/Window/UserInterface.h"
#include "platform/text/encoding.h"

namespace ZRReuse {

namespace {

constexpr std::uint32_t kUnknownError = 26001, kOutOfMemory = 26065, kCause = 27820;
constexpr std::size_t kShownDataLength = 1000;

std::u16string ErrorOrUnknown(std::u16string_view error) {
  return error.empty() ? GetLangString(kUnknownError) : std::u16string(error);
}

void ShowLocationFailMessage(std::uint32_t localId, std::uint32_t remoteId,
                             std::u16string_view location, bool isLocal,
                             std::u16string_view error) {
  if (Switches().DisableHttpFailedMsg) return;
  const auto shown = ShownLocation(location);
  const auto text = GetLangString(isLocal ? localId : remoteId, {shown, ErrorOrUnknown(error)});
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
void ShowMessageById(std::uint32_t id, MessageStyle style) {
  ShowMessage(GetLangString(id), style);
}
void ShowErrorMessage(std::u16string_view text) { ShowMessage(text, MessageStyle::Error); }
void ShowErrorMessageById(std::uint32_t id) { ShowErrorMessage(GetLangString(id)); }
bool AskYesNo(std::u16string_view text) {
  return CurrentUserInterface().ShowMessage(text, MessageStyle::YesNo);
}

void ShowErrorMessageIfEnabled(std::u16string_view text) {
  if (!Switches().DisableExceptionMsg) ShowErrorMessage(text);
}
void ShowErrorMessageByIdIfEnabled(std::uint32_t id) {
  ShowErrorMessageIfEnabled(GetLangString(id));
}
void ShowExceptionMessageIfEnabled(const CZRException& exception) {
  if (!exception.Text().empty()) ShowErrorMessageIfEnabled(exception.Text());
}
void ShowMessageIfEnabled(std::u16string_view text, MessageStyle style) {
  if (!Switches().DisableNormalMsg) ShowMessage(text, style);
}
void ShowMessageByIdIfEnabled(std::uint32_t id, MessageStyle style) {
  ShowMessageIfEnabled(GetLangString(id), style);
}

std::u16string TextWithSource(std::u16string_view text, const SourcePlace& place) {
  return std::u16string(text) +
         GetLangString(27801, {platform::FromUtf8(place.file), platform::FromUtf8(place.function),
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
    cause = GetLangString(kOutOfMemory);
  } catch (const std::exception& exception) {
    cause = platform::FromUtf8(exception.what());
  } catch (...) {
  }
  std::u16string whole(text);
  return cause.empty() ? whole : whole + GetLangString(kCause, {cause});
}
void ShowInternalErrorAtIfEnabled(const SourcePlace& place, const std::exception_ptr& failure) {
  ShowErrorWithSourceIfEnabled(TextWithCause(GetLangString(kUnknownError), failure), place);
}

void ShowTextDataParseFailMessage(std::u16string_view location, std::u16string_view error,
                                  std::u16string_view data) {
  if (Switches().DisableHttpFailedMsg) return;
  std::u16string shown(data.substr(0, kShownDataLength));
  if (data.size() >= kShownDataLength) shown += u"\r\n...";
  ShowErrorMessageIfEnabled(
      GetLangString(26095, {ShownLocation(location), ErrorOrUnknown(error), shown}));
}
void ShowLoadDataFailMessage(std::u16string_view location, bool isLocal,
                             std::u16string_view error) {
  ShowLocationFailMessage(26041, 26066, location, isLocal, error);
}
void ShowTemplateLoadFailMessage(std::u16string_view location, bool isLocal,
                                 std::u16string_view error) {
  ShowLocationFailMessage(26092, 26054, location, isLocal, error);
}
void ShowTemplateSaveFailMessage(std::u16string_view location, bool isLocal,
                                 std::u16string_view error) {
  ShowLocationFailMessage(26093, 26040, location, isLocal, error);
}

}  // namespace ZRReuse
