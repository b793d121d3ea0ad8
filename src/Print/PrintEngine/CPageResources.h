// The fonts and pictures that draw records name by number, each stored once: equal pictures are
// found by their bytes.
#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "Print/PrintEngine/Drawing.h"
#include "platform/imaging/picture.h"

namespace ZRPrint {

using platform::Picture;

class CPageResources {
 public:
  std::int32_t AddFont(const Font* font);
  std::int32_t AddPicture(const Picture& picture);

  const std::vector<const Font*>& Fonts() const { return fonts_; }
  const std::vector<std::shared_ptr<const Picture>>& Pictures() const { return pictures_; }

  // Both give null for a number that stands for nothing.
  const Font* GetFont(std::int32_t number) const;
  // Ready to be drawn. The pictures drawn longest ago are decoded again when they come back.
  const Picture* GetPicture(std::int32_t number);

 private:
  struct Decoded {
    std::int32_t number;
    std::size_t bytes;
  };
  static constexpr std::size_t kMostDecodedBytes = 64 << 20;

  std::vector<const Font*> fonts_;
  std::vector<std::shared_ptr<const Picture>> pictures_;
  std::unordered_map<const Picture*, std::int32_t> byAddress_;
  std::unordered_map<std::string_view, std::int32_t> byBytes_;
  std::deque<Decoded> decoded_;
  std::size_t decodedBytes_ = 0;
};

}  // namespace ZRPrint
