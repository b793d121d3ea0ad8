// Holds the pages that a print or an export works on. It takes those that the engine has already,
// as for a preview; otherwise it makes new ones, and frees them at its end.
#pragma once

#include "Print/PrintEngine/CPrintEngine.h"

namespace ZRPrint {

class ResultPages {
 public:
  // New pages get the corrections that the user has made on those of the preview, if it is given.
  explicit ResultPages(ZRDefine::CZRReport& report, ZRPrintGenerateStyle style = zrpgsAll,
                       const CPageSet* preview = nullptr);
  ResultPages(const ResultPages&) = delete;
  ResultPages& operator=(const ResultPages&) = delete;
  ~ResultPages() {
    if (isNew_ && engine_.GetResultPages() == pages_) engine_.FreeResultPages();
  }

  // Answers null after a failure, of which the user has been told. The pages live as long as this
  // object, whatever handlers do to the engine meanwhile.
  CPageSet* get() const { return pages_.get(); }

 private:
  CPrintEngine& engine_;
  std::shared_ptr<CPageSet> pages_ = engine_.GetResultPages();
  const bool isNew_ = !pages_;
};

}  // namespace ZRPrint
