#pragma once

#include <string_view>

#include "Module/ClassFactory.h"

// A class that hosts can create, with what the registry says of it.
struct CreatableClass {
  const CLSID& id;
  std::u16string_view programId;  // It ends in a point and the version.
  std::u16string_view description;
  std::u16string_view toolboxBitmap{};  // Only controls have one.
  bool programmable = true;
  bool insertable = false;
  ClassFactory factory;
};
