// Saves a control's stored properties into a container's stream, storage or property bag, and
// loads them from there.
//
// A stream holds a version of 32 bits and then each property as its type in 16 bits and its value,
// lowest byte first. A value that does not fit its type fails the save before anything is written,
// and a stream that is cut or damaged changes no property.
#pragma once

#include <vector>

#include "Viewer/ControlClass.h"
#include "platform/com/control.h"
#include "platform/com/inner_interfaces.h"
#include "platform/com/variant.h"

namespace ZRViewer {

class CControlPersistence final
    : public platform::InnerInterfaces<IPersistStreamInit, IPersistStorage, IPersistPropertyBag> {
 public:
  CControlPersistence(platform::Object& control, std::span<const StoredProperty> properties)
      : InnerInterfaces(control), properties_(properties) {}

  void SetDirty() { isDirty_ = true; }

 private:
  HRESULT IsDirty() override { return isDirty_ ? S_OK : S_FALSE; }
  HRESULT InitNew() override { return S_OK; }
  HRESULT GetSizeMax(std::uint64_t* size) override;
  HRESULT Load(IStream* stream) override;
  HRESULT Save(IStream* stream, bool clearDirty) override;
  HRESULT Load(IStorage* storage) override;
  HRESULT Save(IStorage* storage, bool clearDirty) override;
  HRESULT Load(IPropertyBag* bag) override;
  HRESULT Save(IPropertyBag* bag, bool clearDirty) override;

  // There is one value for each stored property. An empty one leaves its property as it is.
  std::vector<platform::Variant> GetValues() const;
  void PutValues(const std::vector<platform::Variant>& values);

  const std::span<const StoredProperty> properties_;
  bool isDirty_ = false;
};

}  // namespace ZRViewer
