// Creates the objects of one creatable class for hosts. Factories live as long as the
// process; one that a host holds keeps the module loaded.
#pragma once

#include <atomic>

#include "platform/com/abi.h"

class ClassFactory final : public IClassFactory {
 public:
  // A creator makes an object and stores its interface id in result, which is null before.
  using Creator = HRESULT (*)(IUnknown* outer, const IID& id, void** result);

  enum Aggregation : bool { kStandsAlone, kAggregates };

  constexpr ClassFactory(Creator create, Aggregation aggregation = kStandsAlone)
      : create_(create), aggregation_(aggregation) {}

  HRESULT QueryInterface(const IID& id, void** result) override;
  std::uint32_t AddRef() override;
  std::uint32_t Release() override;
  HRESULT CreateInstance(IUnknown* outer, const IID& id, void** result) override;
  HRESULT LockServer(bool lock) override;

 private:
  Creator create_;
  Aggregation aggregation_;
  std::atomic<std::uint32_t> references_{0};
};
