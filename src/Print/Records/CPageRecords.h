// The draw records of a page, in one block, with the fonts and pictures that they name.
#pragma once

#include "Print/Pages/CPageSet.h"
#include "Print/Records/CPageResources.h"
#include "platform/memory/chunks.h"

namespace ZRPrint {

class CPageRecords final : public PageContent {
 public:
  CPageRecords(platform::ChunkBytes records, std::shared_ptr<CPageResources> resources)
      : records_(std::move(records)), resources_(std::move(resources)) {}

  std::string_view Bytes() const { return records_.bytes; }
  CPageResources& Resources() const { return *resources_; }
  // Makes a page's content of other records, which name the same fonts and pictures as these.
  std::unique_ptr<CPageRecords> With(platform::ChunkBytes records) const {
    return std::make_unique<CPageRecords>(std::move(records), resources_);
  }

 private:
  platform::ChunkBytes records_;
  std::shared_ptr<CPageResources> resources_;
};

}  // namespace ZRPrint
