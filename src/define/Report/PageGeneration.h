// What the report asks of the engine that makes its pages.
#pragma once

#include <memory>

#include "platform/graphics/geometry.h"

namespace ZRDefine {

class CZRReport;

class PageGeneration {
 public:
  virtual ~PageGeneration() = default;
  virtual bool FirstPass() const = 0;  // pages are only counted
  // In pixels: below what the page holds so far, and of a whole page.
  virtual double PageBlankHeight() const = 0;
  virtual double PageContentHeight() const = 0;
  virtual platform::Point PageOffsetInPaper() const = 0;  // in pixels, of the page being made

  virtual std::int64_t PageCount() = 0;            // notes that somebody needs it
  virtual std::int64_t PageNumber() const = 0;     // as the page shows it
  virtual std::int32_t CurrentPageNo() const = 0;  // in the run, from 1

  virtual void ForceNewPage() = 0;
};

std::unique_ptr<PageGeneration> CreatePageGeneration(CZRReport& report);

}  // namespace ZRDefine
