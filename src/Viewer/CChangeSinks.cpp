/*
 * Keeps the sinks that a container connects and calls them when a property or the data changes.
 * Both kinds of sink share one counter for cookies and one loop for calls. FreezeEvents silences
 * the property sinks only.
 */
#include "Viewer/CChangeSinks.h"

#include "platform/com/shell.h"

namespace ZRViewer {

namespace {

// Calls each sink until one answers other than S_OK. Sinks may connect and leave meanwhile.
template <class Sinks, class Call>
HRESULT CallEach(const Sinks& sinks, Call call) {
  // Runs over a copy, whose references keep a sink alive during its call, while the live map tells
  // which have left. One that connects meanwhile waits for the next round.
  for (const auto& [cookie, sink] : Sinks(sinks)) {
    if (!sinks.contains(cookie)) continue;
    if (const HRESULT answer = call(*sink); answer != S_OK) return answer;
  }
  return S_OK;
}

}  // namespace

HRESULT CChangeSinks::RequestEdit(DISPID property) const {
  if (freezeCount_ > 0) return S_OK;
  return CallEach(propertySinks_, [=](auto& sink) { return sink.OnRequestEdit(property); });
}

void CChangeSinks::TellChanged(DISPID property) const {
  // Changes during a freeze are dropped, not told later.
  if (freezeCount_ > 0) return;
  CallEach(propertySinks_, [=](IPropertyNotifySink& sink) {
    sink.OnChanged(property);
    return S_OK;
  });
}

void CChangeSinks::TellDataChange() const {
  CallEach(dataSinks_, [](IAdviseSink& sink) {
    sink.OnDataChange();
    return S_OK;
  });
}

template <class Sink>
HRESULT CChangeSinks::Connect(Sinks<Sink>& sinks, Sink* sink, std::uint32_t* cookie) {
  if (!sink || !cookie) return E_POINTER;
  return platform::shell::Guard([&] {
    // The counter moves only after the insertion, so one that throws uses up no cookie.
    sinks.emplace(lastCookie_ + 1, sink);
    *cookie = ++lastCookie_;
    return S_OK;
  });
}

HRESULT CChangeSinks::Advise(IPropertyNotifySink* sink, std::uint32_t* cookie) {
  return Connect(propertySinks_, sink, cookie);
}

HRESULT CChangeSinks::Unadvise(std::uint32_t cookie) {
  return propertySinks_.extract(cookie) ? S_OK : CONNECT_E_NOCONNECTION;
}

HRESULT CChangeSinks::DAdvise(IAdviseSink* sink, std::uint32_t* cookie) {
  return Connect(dataSinks_, sink, cookie);
}

HRESULT CChangeSinks::DUnadvise(std::uint32_t cookie) {
  return dataSinks_.extract(cookie) ? S_OK : CONNECT_E_NOCONNECTION;
}

HRESULT CChangeSinks::FreezeEvents(bool freeze) {
  // Freezes nest, so two need two thaws. A thaw too many stays at 0 and cannot cancel a later
  // freeze.
  freezeCount_ = std::max(freezeCount_ + (freeze ? 1 : -1), 0);
  return S_OK;
}

}  // namespace ZRViewer
