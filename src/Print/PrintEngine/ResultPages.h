// The pages that a print or an export works on: those that a view has already, else new ones.
#pragma once

#include "Print/PrintEngine/CPrintEngine.h"

namespace ZRPrint {

class ResultPages {
 public:
  explicit ResultPages(ZRDefine::CZRReport& report, ZRPrintGenerateStyle style = zrpgsAll);
  ResultPages(const ResultPages&) = delete;
  ResultPages& operator=(const ResultPages&) = delete;
  ~ResultPages() {
    if (isNew_ && engine_.GetResultPages() == pages_) engine_.FreeResultPages();
  }

  // Null when the user has been told why. The pages live as long as this object, whatever handlers
  // do to the engine meanwhile.
  CPageSet* get() const { return pages_.get(); }

 private:
  CPrintEngine& engine_;
  std::shared_ptr<CPageSet> pages_ = engine_.GetResultPages();
  const bool isNew_ = !pages_;
};

}  // namespace ZRPrint
