/*
 * Advances a progress bar at most once per half second, by a step time that the indicators of a
 * thread share, while each remembers for itself whether it has shown a text.
 */
#include "Reuse/Window/CProgressIndicator.h"

#include <chrono>
#include <optional>
#include <utility>

#include "Reuse/Messages/Language.h"
#include "Reuse/Window/UserInterface.h"

namespace ZRReuse {

namespace {

using Clock = std::chrono::steady_clock;
constexpr std::chrono::milliseconds kStepTime{500};

// There is no next step while no progress is shown.
thread_local std::optional<Clock::time_point> nextStep;

}  // namespace

void CProgressIndicator::ShowProgressText(TextId text) {
  isRunning_ = true;
  nextStep = Clock::now() + kStepTime;
  CurrentUserInterface().ShowProgress(GetLangString(text));
}

void CProgressIndicator::StopProgress() {
  // An indicator that shows nothing returns here, so its destructor doesn't clear the text of
  // another.
  if (!std::exchange(isRunning_, false)) return;
  nextStep.reset();
  CurrentUserInterface().ShowProgress({});
}

void CProgressIndicator::Tick() {
  if (!nextStep || Clock::now() < *nextStep) return;
  nextStep = Clock::now() + kStepTime;
  CurrentUserInterface().AdvanceProgress();
}

}  // namespace ZRReuse
