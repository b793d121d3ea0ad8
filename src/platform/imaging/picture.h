// An image file as reports draw it: the bytes as they were given, decoded at the first need.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "platform/graphics/geometry.h"
#include "platform/imaging/image.h"

namespace platform {

// How the file's picture is changed before it is drawn.
struct PictureChange {
  std::optional<Turn> turn;
  bool withoutBackground = false;  // the colour of the top left pixel becomes transparent
  auto operator<=>(const PictureChange&) const = default;
};

// Shared by all who draw it again later: pages keep the pictures on them.
class Picture : public std::enable_shared_from_this<Picture> {
 public:
  explicit Picture(std::string bytes) : bytes_(std::move(bytes)) {}

  const std::string& Bytes() const { return bytes_; }
  ImageFormat Format() const;   // Unknown when it can't be decoded
  platform::Size Size() const;  // in layout pixels; drawings have more Pixels than that
  const Bitmap& Pixels(const PictureChange& change = {}) const;
  // Frees memory; the next use decodes again.
  void ForgetPixels() const { pixels_.clear(); }

 private:
  std::string bytes_;
  mutable std::map<PictureChange, Bitmap> pixels_;
};

}  // namespace platform
