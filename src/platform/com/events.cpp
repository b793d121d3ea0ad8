/*
 * Keeps the sinks of an object's events and calls them. Advise and Unadvise change the map of
 * sinks and then rebuild the list of handled ids, which Fire checks before Deliver walks the map.
 * Interfaces handed out here count as references to the owner.
 */
#include "platform/com/events.h"

#include "platform/com/shell.h"

namespace platform {

HRESULT EventSource::Query(const IID& id, void** result) {
  if (id == IConnectionPointContainer::iid) {
    *result = static_cast<IConnectionPointContainer*>(this);
  } else if (id == IConnectionPoint::iid) {
    *result = static_cast<IConnectionPoint*>(this);
  } else {
    return E_NOINTERFACE;
  }
  owner_.AddRef();
  return S_OK;
}

HRESULT EventSource::FindConnectionPoint(const IID& events, IConnectionPoint** point) {
  if (!point) return E_POINTER;
  *point = nullptr;
  if (events != events_.id && events != IDispatch::iid) return CONNECT_E_NOCONNECTION;
  owner_.AddRef();
  *point = this;
  return S_OK;
}

HRESULT EventSource::GetEventInfo(const InterfaceInfo** info) {
  if (!info) return E_POINTER;
  *info = &events_;
  return S_OK;
}

HRESULT EventSource::Advise(IDispatch* sink, std::uint32_t* cookie) {
  if (!sink || !cookie) return E_POINTER;
  return shell::Guard([&] {
    sinks_.emplace(lastCookie_ + 1, sink);
    *cookie = ++lastCookie_;
    CollectHandled();
    return S_OK;
  });
}

HRESULT EventSource::Unadvise(std::uint32_t cookie) {
  const auto sink = sinks_.extract(cookie);  // The sink lives until the lists are in order again.
  if (!sink) return CONNECT_E_NOCONNECTION;
  return shell::Guard([&] {
    CollectHandled();
    return S_OK;
  });
}

void EventSource::CollectHandled() {
  std::vector<DISPID> handled;
  for (const auto& [cookie, sink] : sinks_) {
    // A sink without this interface counts as handling each event in the table.
    const auto filter = QueryFor<IEventFilter>(sink.get());
    for (const MemberInfo& event : events_.members) {
      if (!filter || filter->HandlesEvent(event.id)) handled.push_back(event.id);
    }
  }
  std::ranges::sort(handled);
  handled.erase(std::unique(handled.begin(), handled.end()), handled.end());
  handled_ = std::move(handled);
}

// Sinks may connect and disconnect meanwhile; one that connects waits for the next event.
void EventSource::Deliver(DISPID event, const DISPPARAMS& arguments) {
  // A sink may release the owner, and this EventSource ends with it.
  const ComPtr<Object> keepAlive(&owner_);
  const auto end = lastCookie_;
  for (auto next = sinks_.begin(); next != sinks_.end() && next->first <= end;) {
    // The copy holds a reference, so a sink that disconnects itself survives its own call.
    const auto [cookie, sink] = *next;
    sink->Invoke(event, DISPATCH_METHOD, arguments, nullptr);
    // Searching by cookie works even if the entry is gone: when sink 2 removes itself and 3, the
    // search after 2 goes on at 4.
    next = sinks_.upper_bound(cookie);
  }
}

}  // namespace platform
