// The fonts, pictures and rich texts that draw records name by number. Each font and picture is
// stored once: equal pictures are found by their bytes.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "Print/Drawing.h"
#include "platform/imaging/picture.h"

namespace ZRPrint {

using platform::Picture;

class CPageResources {
 public:
  // These three answer the number by which records name the resource.
  std::int32_t AddFont(const Font* font);
  std::int32_t AddPicture(const Picture& picture);
  std::int32_t AddRichText(const CRichText& text);
  // These give the next number even to an entry that is there already, as a document's tables do.
  void AppendFont(const Font* font) { fonts_.push_back(font); }
  std::int32_t AppendPicture(std::shared_ptr<const Picture> picture);

  const std::vector<const Font*>& Fonts() const { return fonts_; }
  const std::vector<std::shared_ptr<const Picture>>& Pictures() const { return pictures_; }

  // Both give null for a number that stands for nothing.
  const Font* GetFont(std::int32_t number) const;
  const Picture* GetPicture(std::int32_t number) const;
  const std::shared_ptr<const CRichText>& GetRichText(std::int32_t number) const {
    return richTexts_[number];
  }

 private:
  std::vector<std::shared_ptr<const CRichText>> richTexts_;
  std::vector<const Font*> fonts_;
  std::vector<std::shared_ptr<const Picture>> pictures_;
  std::unordered_map<const Picture*, std::int32_t> byAddress_;
  std::unordered_map<std::string_view, std::int32_t> byBytes_;
};

}  // namespace ZRPrint
