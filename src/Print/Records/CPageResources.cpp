/*
 * Gives out the numbers that records use for fonts, pictures and rich texts. A number is an index
 * into a list that only grows, so it stays valid as long as the object.
 */
#include "Print/Records/CPageResources.h"

#include <algorithm>

#include "Reuse/RichText/CRichText.h"

namespace ZRPrint {

std::int32_t CPageResources::AddFont(const Font* font) {
  const std::size_t number = std::ranges::find(fonts_, font) - fonts_.begin();
  if (number == fonts_.size()) fonts_.push_back(font);
  return static_cast<std::int32_t>(number);
}

std::int32_t CPageResources::AddPicture(const Picture& picture) {
  const auto known = byAddress_.find(&picture);
  if (known != byAddress_.end()) return known->second;
  const auto equal = byBytes_.find(picture.Bytes());
  // This address isn't noted, because nothing here keeps the object alive and another picture
  // could stand there later.
  if (equal != byBytes_.end()) return equal->second;

  // A picture that is shared already is kept as it is, and any other is copied, since the caller's
  // may end before the page does.
  auto kept = picture.weak_from_this().lock();
  if (!kept) kept = std::make_shared<const Picture>(picture.Bytes());
  return AppendPicture(std::move(kept));
}

std::int32_t CPageResources::AddRichText(const CRichText& text) {
  // Only the last text is compared, so records in a row for one text share an entry, but a text
  // that comes back after another gets a new one.
  if (richTexts_.empty() || richTexts_.back().get() != &text)
    richTexts_.push_back(text.shared_from_this());
  return static_cast<std::int32_t>(richTexts_.size() - 1);
}

std::int32_t CPageResources::AppendPicture(std::shared_ptr<const Picture> picture) {
  const auto number = static_cast<std::int32_t>(pictures_.size());
  byAddress_.emplace(picture.get(), number);
  // The key is a view of the picture's bytes, so the picture must stay in the list. For equal
  // pictures the first number remains.
  byBytes_.emplace(picture->Bytes(), number);
  pictures_.push_back(std::move(picture));
  return number;
}

const Font* CPageResources::GetFont(std::int32_t number) const {
  // The cast makes a negative number huge, so -1 fails this test too.
  return static_cast<std::size_t>(number) < fonts_.size() ? fonts_[number] : nullptr;
}

const Picture* CPageResources::GetPicture(std::int32_t number) const {
  return static_cast<std::size_t>(number) < pictures_.size() ? pictures_[number].get() : nullptr;
}

}  // namespace ZRPrint
