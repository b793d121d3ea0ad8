// Functions of a script as the sink of an object's events.
#pragma once

#include <map>
#include <string>

#include "platform/com/dispatch_object.h"
#include "platform/script/engine.h"

namespace platform {

class EventHandlers final : public DispatchObject, IEventFilter {
 public:
  // Finds the functions that exist now.
  EventHandlers(ScriptEngine& engine, const InterfaceInfo& events, std::u16string_view prefix);

  // Call it when the engine ends, since the source may hold its sink longer.
  void Close() { engine_ = nullptr; }

  HRESULT QueryInterface(const IID& id, void** result) override;
  std::uint32_t AddRef() override { return DispatchObject::AddRef(); }
  std::uint32_t Release() override { return DispatchObject::Release(); }

 private:
  HRESULT Invoke(DISPID event, std::uint16_t flags, const DISPPARAMS& arguments,
                 VARIANT* result) override;
  bool HandlesEvent(DISPID event) override { return functions_.contains(event); }

  ScriptEngine* engine_;
  std::map<DISPID, std::u16string> functions_;
};

}  // namespace platform
