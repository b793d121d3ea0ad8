// The base of a member that answers further interfaces for its owner, an engine object. The
// member lives as long as the owner, and references to it count for the owner.
#pragma once

#include "platform/com/object.h"

namespace platform {

template <class... Interfaces>
class InnerInterfaces : public Interfaces... {
 public:
  explicit InnerInterfaces(Object& owner) : owner_(owner) {}
  InnerInterfaces(const InnerInterfaces&) = delete;
  InnerInterfaces& operator=(const InnerInterfaces&) = delete;

  // The owner's QueryMore calls this. It gives a counted interface, or E_NOINTERFACE.
  HRESULT Query(const IID& id, void** result) {
    if (!((id == Interfaces::iid && (*result = static_cast<Interfaces*>(this))) || ...)) {
      return E_NOINTERFACE;
    }
    owner_.AddRef();
    return S_OK;
  }

 protected:
  ~InnerInterfaces() = default;
  Object& Owner() const { return owner_; }

 private:
  HRESULT QueryInterface(const IID& id, void** result) final {
    return owner_.QueryInterface(id, result);
  }
  std::uint32_t AddRef() final { return owner_.AddRef(); }
  std::uint32_t Release() final { return owner_.Release(); }

  Object& owner_;
};

}  // namespace platform
