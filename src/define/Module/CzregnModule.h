// The engine as a module: its start-up, and the classes that hosts create.
#pragma once

#include "platform/com/abi.h"

class CzregnModule {
 public:
  // The start-up steps run at the first call, with which everything begins that a host can call
  // first. Loading the library alone changes nothing in the host.
  static CzregnModule& Attached();

  HRESULT GetClassObject(const CLSID& classId, const IID& id, void** result);
  // Make the classes known to hosts by program id, and forget them.
  HRESULT Register();
  HRESULT Unregister();

 private:
  CzregnModule();
};
