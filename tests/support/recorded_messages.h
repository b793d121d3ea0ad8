// Stands in for the user: keeps each text and answers as told.
#pragma once

#include <string>
#include <vector>

#include "Reuse/Utility/UserInterface.h"

struct RecordedMessages final : ZRReuse::UserInterface {
  std::vector<std::u16string> texts;
  ZRReuse::MessageStyle lastStyle{};
  bool answer = false;        // to each question
  std::u16string chosenPath;  // in each dialog; empty cancels

  RecordedMessages() { ZRReuse::ReplaceUserInterface(this); }
  ~RecordedMessages() override { ZRReuse::ReplaceUserInterface(nullptr); }

  bool ShowMessage(std::u16string_view text, ZRReuse::MessageStyle style) override {
    texts.emplace_back(text);
    lastStyle = style;
    return answer;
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
