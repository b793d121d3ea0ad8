/*
 * Packs a picture and shares the result through one cache for the process, keyed by the picture's
 * bytes and its change. A list holds the entries in order of use and a map finds them; both change
 * only under the mutex, together with the count of bytes. Packing runs outside the lock, so two
 * threads may pack the same picture at once, and each then returns its own result.
 */
#include "Export/PDFHaruWrite/PackedPictures.h"

#include <list>
#include <map>
#include <mutex>
#include <string>

namespace ZRExport {
namespace {

using platform::PackedPicture, platform::Picture, platform::PictureChange;
using Pointer = std::shared_ptr<const PackedPicture>;

PackedPicture Pack(const Picture& picture, const PictureChange& change) {
  if (change == PictureChange{}) {
    if (auto pixels = platform::PackedPixelsOfPng(picture.Bytes())) return {std::move(*pixels), {}};
  }
  return PackBitmap(*picture.Pixels(change));
}

class SmallPictures {
 public:
  Pointer Find(const Picture& picture, const PictureChange& change) {
    const std::lock_guard lock(mutex_);
    const auto found = byContent_.find({picture.Bytes(), change});
    if (found == byContent_.end()) return nullptr;
    entries_.splice(entries_.end(), entries_, found->second);
    return found->second->packed;
  }

  void Keep(const Picture& picture, const PictureChange& change, const Pointer& packed) {
    const std::lock_guard lock(mutex_);
    if (byContent_.contains({picture.Bytes(), change})) return;  // Another thread was as fast.
    const auto entry = entries_.insert(entries_.end(), {picture.Bytes(), change, packed});
    // An entry above 1 MiB (16 MiB / 16) is dropped before the map knows it, so the eviction below
    // stops before it reaches the new entry.
    if (entry->Size() > kMostBytes / 16) return entries_.pop_back();
    // The key views the entry's own string, since the caller's may go away sooner. List nodes stay
    // in place, so views and iterators survive a splice.
    byContent_[{entry->file, change}] = entry;
    bytes_ += entry->Size();
    while (bytes_ > kMostBytes) {
      const Entry& oldest = entries_.front();
      bytes_ -= oldest.Size();
      // This must come before pop_front, for the map's key points into the entry that is freed
      // there.
      byContent_.erase({oldest.file, oldest.change});
      entries_.pop_front();
    }
  }

 private:
  static constexpr std::size_t kMostBytes = 16 << 20;

  struct Entry {
    std::string file;
    PictureChange change;
    Pointer packed;

    std::size_t Size() const {
      const std::size_t opacity = packed->opacity ? packed->opacity->data.size() : 0;
      return file.size() + packed->colors.data.size() + opacity;
    }
  };

  std::mutex mutex_;
  std::list<Entry> entries_;  // The one that was used longest ago is the first.
  std::map<std::pair<std::string_view, PictureChange>, std::list<Entry>::iterator> byContent_;
  std::size_t bytes_ = 0;
};

}  // namespace

Pointer PackPicture(const Picture& picture, const PictureChange& change) {
  static SmallPictures known;
  if (auto packed = known.Find(picture, change)) return packed;
  const auto packed = std::make_shared<const PackedPicture>(Pack(picture, change));
  known.Keep(picture, change, packed);
  return packed;
}

}  // namespace ZRExport
