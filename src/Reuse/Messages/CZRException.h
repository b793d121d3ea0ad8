// The engine's exception: one text, already in the user's language.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

#include "Reuse/Messages/Language.h"

namespace ZRReuse {

class CZRException {
 public:
  explicit CZRException(std::u16string text) : text_(std::move(text)) {}
  explicit CZRException(std::uint32_t id) : text_(GetLangString(id)) {}
  CZRException(std::uint32_t id, std::initializer_list<std::u16string_view> arguments)
      : text_(GetLangString(id, arguments)) {}

  // Ends what is under way like any other, for a failure that the user has been told of already.
  static CZRException AlreadyShown() { return CZRException(std::u16string()); }

  const std::u16string& Text() const { return text_; }  // empty when there is nothing to show

 private:
  std::u16string text_;
};

}  // namespace ZRReuse
