/*
 * Keeps the pictures of a run in three maps: by location, by location named in data, and by box
 * and record. The maps own the pictures, so the plain pointers answered here depend on their
 * entries.
 */
#include "define/Picture/RunPictures.h"

#include "define/Utility/LocatedBytes.h"

namespace ZRDefine {

template <class Read>
static CZRPicture* FindOrRead(auto& pictures, std::u16string_view location, Read read) {
  auto found = pictures.find(location);
  if (found == pictures.end()) {
    // A null result is stored as well, so a location that gave no bytes is not read again until
    // Clear.
    found =
        pictures.emplace(location, CZRPicture::CreateFromBytesOf(location, read(location))).first;
  }
  return found->second.get();
}

CZRPicture* RunPictures::FromLocation(std::u16string_view location) {
  return FindOrRead(byLocation_, location, ReadLocatedBytes);
}

CZRPicture* RunPictures::FromData(std::u16string_view location) {
  // This map is separate because the other reader may answer differently for the same location.
  return FindOrRead(byDataText_, location, ReadBytesNamedByData);
}

void RunPictures::Set(CZRObject& box, std::uint32_t record, platform::ComPtr<CZRPicture> picture) {
  auto& pictures = byBox_[&box];
  pictures.box = &box;
  // A second picture for the same box and record replaces the first.
  pictures.byRecord[record] = std::move(picture);
}

void RunPictures::Clear() { *this = {}; }

CZRPicture* RunPictures::Find(const CZRObject& box, std::uint32_t record) const {
  const auto pictures = byBox_.find(&box);
  if (pictures == byBox_.end()) return nullptr;
  const auto found = pictures->second.byRecord.find(record);
  return found == pictures->second.byRecord.end() ? nullptr : found->second.get();
}

}  // namespace ZRDefine
