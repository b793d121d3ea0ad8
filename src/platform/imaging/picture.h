// An image file as reports draw it: the bytes as they were given, decoded at the first need.
#pragma once

#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "platform/graphics/geometry.h"
#include "platform/imaging/image.h"

namespace platform {

// How the file's picture is changed before it is drawn.
struct PictureChange {
  std::optional<Turn> turn;
  bool withoutBackground = false;  // The colour of the top left pixel becomes transparent.
  std::int32_t reducedWidth = 0, reducedHeight = 0;  // With 0 the picture keeps all its pixels.
  auto operator<=>(const PictureChange&) const = default;
};

class DecodedPictures;

// A picture is shared by all who draw it again later: pages keep the pictures on them.
class Picture : public std::enable_shared_from_this<Picture> {
 public:
  explicit Picture(std::string bytes);
  ~Picture();

  const std::string& Bytes() const { return bytes_; }
  ImageFormat Format() const;  // It is Unknown when the file can't be decoded.
  // The size is in layout pixels. A metafile has more Pixels than that.
  platform::Size Size() const;
  // The bitmap is never null, but empty when the file can't be decoded. The process keeps only so
  // many pictures decoded, so one that was not drawn for long is decoded again.
  std::shared_ptr<const Bitmap> Pixels(const PictureChange& change = {}) const;
  // Answers the pixels for drawing into a place of that size. A picture that has more pixels is
  // reduced once and kept so, since a view paints it again with every scroll step.
  std::shared_ptr<const Bitmap> PixelsFor(platform::Size place, PictureChange change) const;

 private:
  Bitmap Decode(const PictureChange& change) const;
  std::shared_ptr<const Bitmap> PixelsToReduce(const PictureChange& change) const;

  const std::string bytes_;
  const std::shared_ptr<DecodedPictures> decoded_;
  mutable std::once_flag measured_;
  mutable platform::Size size_;
  mutable std::int64_t pixelCount_ = 0;
};

}  // namespace platform
