// What the report asks of the engine that makes its pages, mostly on behalf of handlers and
// expressions. Lengths are pixels. While no pages are being made, all but PageCount answer 0.
#pragma once

#include <cstdint>

#include "platform/graphics/geometry.h"

namespace ZRDefine {

class PageGeneration {
 public:
  virtual ~PageGeneration() = default;
  // Answers true during the pass in which pages are only counted.
  virtual bool FirstPass() const = 0;
  // Answers the room that is left on the current page.
  virtual double PageBlankHeight() const = 0;
  // Answers where the page that is being made lies on its paper.
  virtual platform::Point PageOffsetInPaper() const = 0;

  // The engine notes the call, since what shows the count must be measured again when it is known.
  virtual std::int64_t PageCount() = 0;
  // PageNumber is the number that the page shows. CurrentPageNo is its place in the run, from 1.
  virtual std::int64_t PageNumber() const = 0;
  virtual std::int32_t CurrentPageNo() const = 0;

  virtual void ForceNewPage() = 0;

  // Answers whether the user has corrected texts on the finished pages that the report holds.
  virtual bool HasCorrectedTexts() const = 0;
  // Frees finished pages, such as those of a document. Until then they serve all prints and
  // exports.
  virtual void FreeResultPages() = 0;
};

}  // namespace ZRDefine
