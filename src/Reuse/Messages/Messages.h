// Messages to the user. All of them pass through these gates, which honour the host's
// switches, and end in the user interface (Reuse/Window/UserInterface.h).
#pragma once

#include <cstdint>
#include <string_view>

#include "Reuse/Messages/CZRException.h"

namespace ZRReuse {

enum class MessageStyle { Error, Information, YesNo };

struct MessageSwitches {
  bool DisableNormalMsg = false;      // notices
  bool DisableExceptionMsg = false;   // errors
  bool DisableHttpFailedMsg = false;  // templates and data that a location did not give
  bool DebugMode = true;              // failures offer to save template and data
};
MessageSwitches& Switches();

void ShowErrorMessage(std::u16string_view text);
void ShowErrorMessageById(std::uint32_t id);
void ShowMessage(std::u16string_view text, MessageStyle style);
void ShowMessageById(std::uint32_t id, MessageStyle style);
bool AskYesNo(std::u16string_view text);

// The same, silent while their switch is set.
void ShowErrorMessageIfEnabled(std::u16string_view text);
void ShowErrorMessageByIdIfEnabled(std::uint32_t id);
void ShowExceptionMessageIfEnabled(const CZRException& exception);
void ShowMessageIfEnabled(std::u16string_view text, MessageStyle style);
void ShowMessageByIdIfEnabled(std::uint32_t id, MessageStyle style);

// Where a failure happened, as hosts' users report it; the texts are fixed, not those of the
// source file of today.
struct SourcePlace {
  std::string_view file;
  std::string_view function;
  int line;
};
std::u16string TextWithSource(std::u16string_view text, const SourcePlace& place);
void ShowErrorWithSourceIfEnabled(std::u16string_view text, const SourcePlace& place);
void ShowErrorWithSourceByIdIfEnabled(std::uint32_t id, const SourcePlace& place);
void ShowInternalErrorAtIfEnabled(const SourcePlace& place);

// A template or data that a location did not give; error is 26001's text when empty.
void ShowTextDataParseFailMessage(std::u16string_view location, std::u16string_view error,
                                  std::u16string_view data);
void ShowLoadDataFailMessage(std::u16string_view location, bool isLocal, std::u16string_view error);
void ShowTemplateLoadFailMessage(std::u16string_view location, bool isLocal,
                                 std::u16string_view error);
void ShowTemplateSaveFailMessage(std::u16string_view location, bool isLocal,
                                 std::u16string_view error);

}  // namespace ZRReuse
