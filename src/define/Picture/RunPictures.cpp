#include "define/Picture/RunPictures.h"

namespace ZRDefine {

CZRPicture* RunPictures::FromLocation(std::u16string_view location) {
  auto found = byLocation_.find(location);
  if (found == byLocation_.end()) {
    found = byLocation_.emplace(location, CZRPicture::CreateFromFile(location)).first;
  }
  return found->second.get();
}

void RunPictures::Set(CZRObject& box, std::uint32_t record, platform::ComPtr<CZRPicture> picture) {
  auto& pictures = byBox_[&box];
  pictures.box = &box;
  pictures.byRecord[record] = std::move(picture);
}

CZRPicture* RunPictures::Find(const CZRObject& box, std::uint32_t record) const {
  const auto pictures = byBox_.find(&box);
  if (pictures == byBox_.end()) return nullptr;
  const auto found = pictures->second.byRecord.find(record);
  return found == pictures->second.byRecord.end() ? nullptr : found->second.get();
}

}  // namespace ZRDefine
