// What the report asks of the object that prints its pages and stores them as documents. Every
// failure has been shown to the user when one of these functions returns.
#pragma once

#include <string>
#include <string_view>

#include "zregn6.h"

namespace ZRDefine {

class CZRReport;

class PagePrinting {
 public:
  virtual ~PagePrinting() = default;

  virtual void Print(ZRPrintGenerateStyle style, bool showsDialog) = 0;

  virtual bool BeginLoopPrint(ZRPrintGenerateStyle style, bool showsDialog) = 0;
  virtual void LoopPrint() = 0;
  virtual void EndLoopPrint() = 0;

  virtual std::string GenerateDocumentData() = 0;  // The bytes are empty after a failure.
  virtual bool LoadDocumentData(std::string_view document) = 0;
};

}  // namespace ZRDefine
