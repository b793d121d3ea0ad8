/*
 * Caches decoded pixels by the picture's address and its change. A list in order of use and a map
 * into it are changed together under one mutex.
 */
#include "platform/imaging/decoded_pictures.h"

namespace platform {

std::shared_ptr<DecodedPictures> DecodedPictures::Shared() {
  static const auto instance = std::make_shared<DecodedPictures>();
  return instance;
}

std::shared_ptr<const Bitmap> DecodedPictures::Find(const Picture& picture,
                                                    const PictureChange& change) {
  const std::lock_guard lock(mutex_);
  const auto found = byKey_.find({&picture, change});
  if (found == byKey_.end()) return nullptr;
  // Splicing makes the entry the newest and leaves the iterator in the map valid.
  entries_.splice(entries_.end(), entries_, found->second);
  return found->second->pixels;
}

void DecodedPictures::Keep(const Picture& picture, const PictureChange& change,
                           std::shared_ptr<const Bitmap> pixels) {
  const std::lock_guard lock(mutex_);
  const Key key{&picture, change};
  if (byKey_.contains(key)) return;  // Another thread has decoded it meanwhile.
  byKey_[key] = entries_.insert(entries_.end(), {key, std::move(pixels)});
  bytes_ += entries_.back().Bytes();
  while (bytes_ > kMostBytes && entries_.size() > 1) Remove(entries_.begin());
}

void DecodedPictures::Forget(const Picture& picture) {
  const std::lock_guard lock(mutex_);
  // The keys of one picture are neighbours in the map, as the address is compared first.
  auto next = byKey_.lower_bound({&picture, {}});
  while (next != byKey_.end() && next->first.first == &picture) Remove(next++->second);
}

void DecodedPictures::Remove(std::list<Entry>::iterator entry) {
  bytes_ -= entry->Bytes();
  // The list must erase last, because the key and the size are read from its entry.
  byKey_.erase(entry->key);
  entries_.erase(entry);
}

}  // namespace platform
