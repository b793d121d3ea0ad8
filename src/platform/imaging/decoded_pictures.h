// The pixels of the pictures that were drawn last, for all threads of the process. They never take
// more than a fixed amount of memory, except for the newest: the oldest make room for it.
#pragma once

#include <list>
#include <map>
#include <memory>
#include <mutex>

#include "platform/imaging/picture.h"

namespace platform {

class DecodedPictures {
 public:
  // Each picture holds the one instance, which so outlives the static ones among them.
  static std::shared_ptr<DecodedPictures> Shared();

  std::shared_ptr<const Bitmap> Find(const Picture& picture, const PictureChange& change);
  void Keep(const Picture& picture, const PictureChange& change,
            std::shared_ptr<const Bitmap> pixels);
  void Forget(const Picture& picture);

 private:
  using Key = std::pair<const Picture*, PictureChange>;
  struct Entry {
    Key key;
    std::shared_ptr<const Bitmap> pixels;
    std::size_t Bytes() const { return std::size_t(pixels->Width()) * pixels->Height() * 4; }
  };
  static constexpr std::size_t kMostBytes = 64 << 20;

  void Remove(std::list<Entry>::iterator entry);

  std::mutex mutex_;
  std::list<Entry> entries_;  // The one that was used longest ago is the first.
  std::map<Key, std::list<Entry>::iterator> byKey_;
  std::size_t bytes_ = 0;
};

}  // namespace platform
