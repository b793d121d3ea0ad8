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
  explicit CZRException(TextId id) : text_(GetLangString(id)) {}
  CZRException(TextId id, std::initializer_list<std::u16string_view> arguments)
      : text_(GetLangString(id, arguments)) {}

  // This exception ends the work like any other but shows nothing, since the user has been told of
  // the failure already.
  static CZRException AlreadyShown() { return CZRException(std::u16string()); }

  // It is empty when there is nothing to show.
  const std::u16string& Text() const { return text_; }

 private:
  std::u16string text_;
};

}  // namespace ZRReuse
