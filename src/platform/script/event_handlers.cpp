/*
 * Binds the events of one interface to script functions when it is built, then passes a raised
 * event that has a function on to the engine.
 */
#include "platform/script/event_handlers.h"

namespace platform {

EventHandlers::EventHandlers(ScriptEngine& engine, const InterfaceInfo& events,
                             std::u16string_view prefix)
    : DispatchObject(events), engine_(&engine) {
  for (const MemberInfo& event : events.members) {
    std::u16string name(prefix);
    name += event.name;
    if (engine.HasFunction(name)) functions_.emplace(event.id, std::move(name));
  }
}

HRESULT EventHandlers::QueryInterface(const IID& id, void** result) {
  if (id != IEventFilter::iid) return DispatchObject::QueryInterface(id, result);
  *result = static_cast<IEventFilter*>(this);
  AddRef();
  return S_OK;
}

HRESULT EventHandlers::Invoke(DISPID event, std::uint16_t, const DISPPARAMS& arguments, VARIANT*) {
  const auto function = functions_.find(event);
  if (!engine_ || function == functions_.end()) return S_FALSE;
  // The function may disconnect its own source, which drops the connection's reference to this
  // sink during the call.
  const ComPtr<IDispatch> keepAlive(this);
  return engine_->Handle(function->second, arguments) ? S_OK : E_FAIL;
}

}  // namespace platform
