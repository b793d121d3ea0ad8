// What a run puts on its pages: the sections of a report, or the rows of a free grid.
#pragma once

namespace ZRPrint {

class PageBody {
 public:
  // Places everything once. The run calls it for counting, and again for drawing.
  virtual void GeneratePass() = 0;
  // These place what every page has: the first when a page has begun, the second before it ends.
  virtual void StartPage() = 0;
  virtual void EndPage() = 0;

 protected:
  ~PageBody() = default;
};

}  // namespace ZRPrint
