// Shows what a report is busy with while its thread runs no event loop.
//
// The progress window belongs to the thread, so when one report runs inside another, the later
// text replaces the earlier one.
#pragma once

#include <cstdint>

namespace ZRReuse {

class CProgressIndicator {
 public:
  CProgressIndicator() = default;
  CProgressIndicator(const CProgressIndicator&) = delete;
  CProgressIndicator& operator=(const CProgressIndicator&) = delete;
  ~CProgressIndicator() { StopProgress(); }

  void ShowProgressText(std::uint32_t textId);
  void StopProgress();

  // Long work calls this for each page or each thousand records, so that the bar moves. It costs
  // one test while no progress is shown.
  static void Tick();

 private:
  bool isRunning_ = false;
};

}  // namespace ZRReuse
