// What programs tell each other about their classes: keys with values, in one small file of the
// user's data folder.
//
// A key is a path such as "CLSID/{...}/ProgID"; its value of empty name is its default. Names
// are found without regard to the case of A to Z and hold neither "=" nor line breaks.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "platform/text/locale.h"

namespace platform {

class Registry {
 public:
  static std::filesystem::path File();
  static Registry Load();  // It throws when the file is there but can't be read.
  // Applies a change to the stored state, or throws and leaves the file as it was. Other
  // programs wait meanwhile.
  static void Change(const std::function<void(Registry&)>& change);

  bool Has(std::u16string_view key) const;
  std::optional<std::u16string> Value(std::u16string_view key, std::u16string_view name = {}) const;

  // These create the key and those above it.
  void Create(std::u16string_view key);
  void Set(std::u16string_view key, std::u16string_view value) { Set(key, {}, value); }
  void Set(std::u16string_view key, std::u16string_view name, std::u16string_view value);
  void DeleteTree(std::u16string_view key);

 private:
  using Values = std::map<std::u16string, std::u16string, NameLess>;

  std::map<std::u16string, Values, NameLess> keys_;
};

}  // namespace platform
