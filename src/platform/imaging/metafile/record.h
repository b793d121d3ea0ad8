// The fields of a metafile's record, read in their order. Beyond its end there are zeros.
#pragma once

#include <algorithm>
#include <bit>
#include <cmath>
#include <string>
#include <string_view>
#include <vector>

#include "platform/graphics/device_context.h"
#include "platform/imaging/codecs.h"

namespace platform::metafile {

// Holds a view and a position, not the bytes, so the file must outlive the record and the views it
// hands out. The position may pass the end: Rest is empty then.
class Record {
 public:
  explicit Record(std::string_view bytes, std::size_t position = 0)
      : bytes_(bytes), position_(position) {}

  Record At(std::size_t position) const { return Record(bytes_, position); }
  std::string_view Rest() const { return bytes_.substr(std::min(position_, bytes_.size())); }
  std::size_t Size() const { return bytes_.size(); }
  void Skip(std::size_t size) { position_ += size; }

  template <class Integer>
  Integer Read() {
    // The position moves first, so the read goes back by the same size to where the number starts.
    Skip(sizeof(Integer));
    return static_cast<Integer>(LittleEndian(bytes_, position_ - sizeof(Integer), sizeof(Integer)));
  }
  std::uint16_t Word() { return Read<std::uint16_t>(); }
  std::uint32_t Long() { return Read<std::uint32_t>(); }
  double Real() {
    // NaN and infinity become 0, so that they can't spread through later geometry.
    const float value = std::bit_cast<float>(Long());
    return std::isfinite(value) ? value : 0;
  }
  template <class Integer>
  RealPoint Point() {
    // Braces are evaluated from left to right, so the first number is x and the second is y.
    return {double(Read<Integer>()), double(Read<Integer>())};
  }

  // Lists end with the record, whatever their count claims.
  std::string_view Bytes(std::size_t count) {
    const std::string_view bytes = Rest().substr(0, count);
    Skip(count);
    return bytes;
  }
  template <class Integer, class List = std::vector<Integer>>
  List Numbers(std::size_t count) {
    // A claimed count of 60000 with 10 bytes left gives five 16-bit numbers, and no huge
    // allocation.
    List numbers(std::min(count, Rest().size() / sizeof(Integer)), 0);
    for (auto& number : numbers) number = Read<Integer>();
    return numbers;
  }
  template <class Integer>
  std::vector<RealPoint> Points(std::size_t count) {
    std::vector<RealPoint> points(std::min(count, Rest().size() / (2 * sizeof(Integer))));
    for (RealPoint& point : points) point = Point<Integer>();
    return points;
  }

 private:
  std::string_view bytes_;
  std::size_t position_;
};

}  // namespace platform::metafile
