// Keeps the host's handlers from taking away what a viewer is working with: the display's tree, or
// the preview's data and pages.
//
// The report's events run in the middle of such work, so whatever their handlers ask of the viewer
// waits here until the work is over.
#pragma once

#include <deque>
#include <functional>
#include <string_view>

namespace ZRViewer {

class CWorkQueue {
 public:
  using Step = std::function<void()>;

  bool IsWorking() const { return depth_ > 0; }
  bool IsEmpty() const { return waiting_.empty(); }

  void RunNow(const Step& work);
  // Work with a name is left out while work of that name waits already.
  void AddWork(Step work, std::string_view name = {});
  // The step will run outside of any work, so the handlers of its events may do everything at once.
  void AddAfterWork(Step step) { Add({std::move(step), false}); }
  // Runs what waits, in its order, for as long as the test allows the next step. Within work it
  // does nothing.
  void RunWaiting(const std::function<bool()>& mayRun = [] { return true; });
  void Clear() { waiting_.clear(); }

 private:
  struct Waiting {
    Step step;
    bool isWork;
    std::string_view name{};
    // So many steps have led to this one, each through a handler.
    int causes = 0;
  };

  void Add(Waiting step);

  std::deque<Waiting> waiting_;
  // These are the number of pieces of work that run within each other, and the causes of the step
  // that runs.
  int depth_ = 0, causes_ = 0;
};

}  // namespace ZRViewer
