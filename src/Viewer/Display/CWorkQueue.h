// Keeps the host's handlers from pulling the display tree away under the code that walks it.
//
// All use of the tree is work. The report's events run in the middle of work, so whatever their
// handlers ask of the control waits here until the work is over. The control's own events wait here
// too, and are raised outside of any work: their handlers may do everything at once.
#pragma once

#include <deque>
#include <functional>
#include <string_view>

namespace ZRDisplay {

class CWorkQueue {
 public:
  using Step = std::function<void()>;

  bool IsWorking() const { return depth_ > 0; }
  bool IsEmpty() const { return waiting_.empty(); }

  void RunNow(const Step& work);
  // Work with a name is left out while work of that name waits already.
  void AddWork(Step work, std::string_view name = {});
  void AddEvent(Step event) { Add({std::move(event), false}); }
  // Runs what waits, in its order, for as long as the test allows the next step.
  void RunWaiting(const std::function<bool()>& mayRun);
  void Clear() { waiting_.clear(); }

 private:
  struct Waiting {
    Step step;
    bool isWork;
    std::string_view name{};
    int causes = 0;  // So many steps have led to this one, each through a handler.
  };

  void Add(Waiting step);

  std::deque<Waiting> waiting_;
  int depth_ = 0, causes_ = 0;
};

}  // namespace ZRDisplay
