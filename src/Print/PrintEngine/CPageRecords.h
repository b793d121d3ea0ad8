// The draw records of a page, in one block, with the fonts and pictures that they name.
#pragma once

#include <string>

#include "Print/PrintEngine/CPageResources.h"
#include "Print/PrintEngine/CPageSet.h"

namespace ZRPrint {

class CPageRecords final : public PageContent {
 public:
  CPageRecords(std::string_view bytes, std::shared_ptr<CPageResources> resources)
      : bytes_(bytes), resources_(std::move(resources)) {}

  std::string_view Bytes() const { return bytes_; }
  CPageResources& Resources() const { return *resources_; }

 private:
  std::string bytes_;
  std::shared_ptr<CPageResources> resources_;
};

}  // namespace ZRPrint
