#include "Viewer/CWorkQueue.h"

#include <algorithm>

#include "Reuse/Model/ScopedValue.h"

namespace ZRViewer {

void CWorkQueue::RunNow(const Step& work) {
  const ZRReuse::ScopedValue deeper(depth_, depth_ + 1);
  work();
}

void CWorkQueue::AddWork(Step work, std::string_view name) {
  if (!name.empty() && std::ranges::count(waiting_, name, &Waiting::name)) return;
  Add({std::move(work), true, name});
}

void CWorkQueue::Add(Waiting step) {
  // A handler that always causes its own event again would never let the control come to rest.
  constexpr int kMostCauses = 64;
  step.causes = causes_ + 1;
  if (step.causes <= kMostCauses) waiting_.push_back(std::move(step));
}

void CWorkQueue::RunWaiting(const std::function<bool()>& mayRun) {
  while (!IsWorking() && !waiting_.empty() && mayRun()) {
    const Waiting next = std::move(waiting_.front());
    waiting_.pop_front();
    const ZRReuse::ScopedValue causes(causes_, next.causes);
    next.isWork ? RunNow(next.step) : next.step();
  }
}

}  // namespace ZRViewer
