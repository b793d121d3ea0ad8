#include "platform/script/event_handlers.h"

namespace platform {

EventHandlers::EventHandlers(ScriptEngine& engine, const InterfaceInfo& events,
                             std::u16string_view prefix)
    : engine_(&engine), events_(events) {
  for (const MemberInfo& event : events.members) {
    std::u16string name(prefix);
    name += event.name;
    if (engine.HasFunction(name)) functions_.emplace(event.id, std::move(name));
  }
}

HRESULT EventHandlers::QueryInterface(const IID& id, void** result) {
  if (!result) return E_POINTER;
  *result = id == IEventFilter::iid ? static_cast<IEventFilter*>(this)
            : id == IUnknown::iid || id == IDispatch::iid
                ? static_cast<void*>(static_cast<IDispatch*>(this))
                : nullptr;
  if (!*result) return E_NOINTERFACE;
  AddRef();
  return S_OK;
}

std::uint32_t EventHandlers::Release() {
  const auto left = --references_;
  if (!left) delete this;
  return left;
}

HRESULT EventHandlers::GetTypeInfo(const InterfaceInfo** info) {
  *info = &events_;
  return S_OK;
}

HRESULT EventHandlers::GetIDOfName(const char16_t* name, DISPID* id) {
  const MemberInfo* event = events_.Find(name);
  if (!event) return DISP_E_UNKNOWNNAME;
  *id = event->id;
  return S_OK;
}

HRESULT EventHandlers::Invoke(DISPID event, std::uint16_t, const DISPPARAMS& arguments, VARIANT*) {
  const auto function = functions_.find(event);
  if (!engine_ || function == functions_.end()) return S_FALSE;
  const ComPtr<IDispatch> keepAlive(this);
  return engine_->Handle(function->second, arguments) ? S_OK : E_FAIL;
}

}  // namespace platform
