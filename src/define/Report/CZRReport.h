// The report: what a host creates first and everything else belongs to.
#pragma once

#include <cstdint>
#include <string>

#include "platform/com/object.h"
#include "zregn6.h"

class CZRReport : public platform::Object {
 public:
  using Interface = IZorbelReport;
  static platform::ComPtr<CZRReport> Create();

  std::u16string Version() const;
  std::int32_t Language() const;  // of the engine's texts, for the whole process
  void SetLanguage(std::int32_t language);
};
