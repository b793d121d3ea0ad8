#pragma once

#include <string_view>

#include "define/Module/ClassFactory.h"

// One row of the module's object map.
struct CreatableClass {
  const CLSID& id;
  std::u16string_view programId;  // ends in the version
  std::u16string_view description;
  std::u16string_view toolboxBitmap{};  // of controls
  bool programmable = true;
  bool insertable = false;
  ClassFactory factory{};
};
