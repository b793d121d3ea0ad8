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
    if (isNew_) engine_.FreeResultPages();
  }

  // None when the user has been told why.
  CPageSet* get() const { return engine_.GetResultPages(); }

 private:
  CPrintEngine& engine_;
  const bool isNew_ = !engine_.GetResultPages();
};

}  // namespace ZRPrint
