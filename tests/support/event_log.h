// A host that listens to all events of an object and writes them down.
#pragma once

#include <functional>
#include <map>
#include <sstream>
#include <string>

#include "platform/com/dispatch_object.h"
#include "platform/com/object.h"
#include "platform/com/variant.h"
#include "platform/text/encoding.h"

class EventLog final : public platform::DispatchObject {
 public:
  static platform::ComPtr<EventLog> Connect(platform::Object& source, const InterfaceInfo& events) {
    auto log = platform::ComPtr<EventLog>::Adopt(new EventLog(events));
    std::uint32_t cookie;
    platform::QueryFor<IConnectionPoint>(source.Dispatch())->Advise(log.get(), &cookie);
    return log;
  }

  // Gives the events since the last call, as in "Click CurPageChange(2)".
  std::string Take() { return std::exchange(text_, {}); }
  // How often the event of that name has come since then.
  int Count(const std::string& name) const {
    int count = 0;
    std::istringstream events(text_);
    for (std::string event; events >> event;) count += event.substr(0, event.find('(')) == name;
    return count;
  }
  std::function<void(std::string_view name)> Handler;
  std::map<std::string, std::function<void()>> On;  // These handle one event each, by its name.
  platform::Object* LastObject = nullptr;  // among the arguments; valid while its event lasts

 private:
  explicit EventLog(const InterfaceInfo& events) : DispatchObject(events), events_(events) {}

  HRESULT Invoke(DISPID event, std::uint16_t, const DISPPARAMS& arguments, VARIANT*) override {
    const std::string name = platform::ToUtf8(events_.Find(event)->name);
    std::string numbers;
    for (auto i = arguments.count; i-- > 0;) {
      platform::Variant value;
      if (arguments.arguments[i].vt == VT_DISPATCH) {
        LastObject = platform::EngineObject<platform::Object>(arguments.arguments[i].dispatch);
      } else if (SUCCEEDED(platform::VariantChangeType(value, arguments.arguments[i], VT_I4))) {
        numbers += (numbers.empty() ? "(" : ",") + std::to_string(value.i4);
      }
    }
    text_ += (text_.empty() ? "" : " ") + name + numbers + (numbers.empty() ? "" : ")");
    if (const auto handler = Handler) handler(name);
    if (const auto handler = On[name]) handler();
    return S_OK;
  }

  const InterfaceInfo& events_;
  std::string text_;
};
