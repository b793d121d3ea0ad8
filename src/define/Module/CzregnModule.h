// The engine as a module: its start-up, and the classes that hosts create.
#pragma once

#include <span>
#include <string_view>

#include "define/Module/ClassFactory.h"

struct CreatableClass {
  const CLSID& id;
  std::u16string_view programId;  // ends in the version
  std::u16string_view description;
  std::u16string_view toolboxBitmap{};  // of controls
  bool programmable = true;
  bool insertable = false;
  ClassFactory factory{};
};

class CzregnModule {
 public:
  // The start-up steps run at the first call, with which everything begins that a host can call
  // first. Loading the library alone changes nothing in the host.
  static CzregnModule& Attached();

  std::span<CreatableClass> ObjectMap();
  HRESULT GetClassObject(const CLSID& classId, const IID& id, void** result);

 private:
  CzregnModule();
};
