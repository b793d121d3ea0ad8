// An engine object raises its events through a member of this class:
//
//   class CZRReport : public platform::Object {
//     platform::EventSource Events{*this, _IZorbelReportEvents::info};
//     HRESULT QueryMore(const IID& id, void** result) { return Events.Query(id, result); }
//   ...
//   Events.Fire(_IZorbelReportEvents::PrintPage, pageNo);
//
// Sinks are called in the order in which they connected. What a sink answers is ignored, so one
// that fails does not keep the event from the others; what it throws reaches the caller of Fire.
#pragma once

#include <algorithm>
#include <array>
#include <map>
#include <vector>

#include "platform/com/object.h"
#include "platform/com/type_info.h"
#include "platform/com/variant.h"

namespace platform {

class EventSource final : IConnectionPointContainer, IConnectionPoint {
 public:
  EventSource(Object& owner, const InterfaceInfo& events) : owner_(owner), events_(events) {}

  // The owner's QueryMore calls this, which answers the interfaces for events.
  HRESULT Query(const IID& id, void** result);

  // An event that nobody handles costs this test.
  bool Handled(DISPID event) const { return std::ranges::find(handled_, event) != handled_.end(); }

  // The arguments come in their declared order, as anything that a Variant is made from.
  template <class... Arguments>
  void Fire(DISPID event, const Arguments&... arguments) {
    if (!Handled(event)) return;
    std::array<Variant, sizeof...(Arguments)> values{Variant(arguments)...};
    std::ranges::reverse(values);
    Deliver(event, {values.data(), sizeof...(Arguments)});
  }

 private:
  HRESULT QueryInterface(const IID& id, void** result) override {
    return owner_.QueryInterface(id, result);
  }
  std::uint32_t AddRef() override { return owner_.AddRef(); }
  std::uint32_t Release() override { return owner_.Release(); }
  HRESULT FindConnectionPoint(const IID& events, IConnectionPoint** point) override;
  HRESULT GetEventInfo(const InterfaceInfo** info) override;
  HRESULT Advise(IDispatch* sink, std::uint32_t* cookie) override;
  HRESULT Unadvise(std::uint32_t cookie) override;

  void Deliver(DISPID event, const DISPPARAMS& arguments);
  void CollectHandled();

  Object& owner_;
  const InterfaceInfo& events_;
  // The key is the sink's cookie, which is never used again.
  std::map<std::uint32_t, ComPtr<IDispatch>> sinks_;
  std::uint32_t lastCookie_ = 0;
  std::vector<DISPID> handled_;
};

}  // namespace platform
