// Messages to the user. Those named ...IfEnabled honour the host's switches, and all of them end in
// the user interface (Reuse/Window/UserInterface.h).
#pragma once

#include <cstdint>
#include <exception>
#include <string>
#include <string_view>

#include "Reuse/Messages/CZRException.h"

namespace ZRReuse {

enum class MessageStyle { Error, Information, YesNo };

struct MessageSwitches {
  bool DisableNormalMsg = false;      // It silences notices.
  bool DisableExceptionMsg = false;   // It silences errors.
  bool DisableHttpFailedMsg = false;  // It silences the failures to fetch templates and data.
  bool DebugMode = true;              // Failures offer to save the template and the data.
};
MessageSwitches& Switches();

void ShowErrorMessage(std::u16string_view text);
void ShowErrorMessageById(TextId id);
void ShowMessage(std::u16string_view text, MessageStyle style);
void ShowMessageById(TextId id, MessageStyle style);
bool AskYesNo(std::u16string_view text);

// These show nothing while the switch for errors, or that for notices, is set.
void ShowErrorMessageIfEnabled(std::u16string_view text);
void ShowErrorMessageByIdIfEnabled(TextId id);
void ShowExceptionMessageIfEnabled(const CZRException& exception);
void ShowMessageIfEnabled(std::u16string_view text, MessageStyle style);
void ShowMessageByIdIfEnabled(TextId id, MessageStyle style);

// A message names this place so that users can report where a failure happened. Its texts are
// fixed, and don't follow the source files when those change.
struct SourcePlace {
  std::string_view file;
  std::string_view function;
  int line;
};
std::u16string TextWithSource(std::u16string_view text, const SourcePlace& place);
void ShowErrorWithSourceIfEnabled(std::u16string_view text, const SourcePlace& place);

// Adds what an unexpected exception says about its cause. A catch block needs to name no failure.
std::u16string TextWithCause(std::u16string_view text,
                             const std::exception_ptr& failure = std::current_exception());
void ShowInternalErrorAtIfEnabled(const SourcePlace& place,
                                  const std::exception_ptr& failure = std::current_exception());

// These tell that a template or data could not be read from a location, or saved there. An empty
// error stands for an unknown one.
void ShowTextDataParseFailMessage(std::u16string_view location, std::u16string_view error,
                                  std::u16string_view data);
void ShowLoadDataFailMessage(std::u16string_view location, bool isLocal, std::u16string_view error);
void ShowTemplateLoadFailMessage(std::u16string_view location, bool isLocal,
                                 std::u16string_view error);
void ShowTemplateSaveFailMessage(std::u16string_view location, bool isLocal,
                                 std::u16string_view error);

}  // namespace ZRReuse
