// What the report asks of the engine that makes its pages.
#pragma once

namespace ZRDefine {

class PageGeneration {
 public:
  virtual ~PageGeneration() = default;
  virtual bool FirstPass() const = 0;          // pages are only counted
  virtual double PageBlankHeight() const = 0;  // in pixels, below what the page holds so far
};

}  // namespace ZRDefine
