// Shows what a report is busy with while its thread runs no event loop.
//
// The progress window belongs to the thread, so when one report runs inside another, the later
// text replaces the earlier one.
#pragma once

#include <cstdint>

enum class TextId : std::uint32_t;

namespace ZRReuse {

class CProgressIndicator {
 public:
  CProgressIndicator() = default;
  CProgressIndicator(const CProgressIndicator&) = delete;
  CProgressIndicator& operator=(const CProgressIndicator&) = delete;
  ~CProgressIndicator() { StopProgress(); }

  void ShowProgressText(TextId text);
  void StopProgress();

  // Long work calls these for each page and each record, so that the bar moves. They cost one test
  // while no progress is shown.
  static void Tick();
  static void TickAtRecord(std::int32_t number) {
    if (number % 1000 == 0) Tick();
  }

 private:
  bool isRunning_ = false;
};

}  // namespace ZRReuse
