// Stands in for the user: keeps each text and answers as told.
#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "Reuse/Window/UserInterface.h"

struct RecordedMessages : ZRReuse::UserInterface {
  std::vector<std::u16string> texts;
  ZRReuse::MessageStyle lastStyle{};
  bool answer = false;                  // to each question
  std::u16string chosenPath;            // in each dialog; empty cancels
  std::function<void()> duringMessage;  // what the host does while the next one is shown
  std::vector<std::u16string> progress;
  // What the user does in each modal form, by changing items and calling Command. A form that is
  // left without a Result is cancelled.
  std::function<void(ZRReuse::Form&)> inForm;

  RecordedMessages() { ZRReuse::ReplaceUserInterface(this); }
  ~RecordedMessages() override { ZRReuse::ReplaceUserInterface(nullptr); }

  bool ShowMessage(std::u16string_view text, ZRReuse::MessageStyle style) override {
    texts.emplace_back(text);
    lastStyle = style;
    if (const auto host = std::exchange(duringMessage, nullptr)) host();
    return answer;
  }
  void ShowProgress(std::u16string_view text) override { progress.emplace_back(text); }
  void RunForm(ZRReuse::Form& form) override {
    if (const auto user = inForm) user(form);
  }
  void ShowRequestFailure(std::u16string_view text, std::u16string_view) override {
    texts.emplace_back(text);
  }
  std::u16string ChooseOpenFile(std::u16string_view, std::u16string_view,
                                std::u16string_view) override {
    return chosenPath;
  }
  std::u16string ChooseSaveFile(std::u16string_view, std::u16string_view,
                                std::u16string_view) override {
    return chosenPath;
  }
  std::u16string ChooseFolder(std::u16string_view) override { return chosenPath; }
};
