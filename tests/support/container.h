// A form designer that holds a viewer control. It is the control's site, listens to all its sinks,
// and keeps a stream, a storage and a property bag.
#pragma once

#include <map>
#include <string>

#include "platform/com/control.h"
#include "platform/com/pointer.h"
#include "platform/com/variant.h"
#include "zregn6.h"

template <class Interface>
platform::ComPtr<Interface> CreateInstance(const CLSID& id, IUnknown* outer = nullptr) {
  platform::ComPtr<IClassFactory> factory;
  platform::ComPtr<Interface> object;
  if (SUCCEEDED(DllGetClassObject(id, IClassFactory::iid, (void**)factory.Out()))) {
    factory->CreateInstance(outer, Interface::iid, (void**)object.Out());
  }
  return object;
}

// It must outlive the controls and pages that know it.
struct Container final : IOleClientSite,
                         IPropertyNotifySink,
                         IAdviseSink,
                         IPropertyPageSite,
                         IStream,
                         IStorage,
                         IPropertyBag {
  // Gives what the container has heard since the last call, as in "Request(132) Changed(132)".
  std::string Take() { return std::exchange(heard, {}); }

  std::string heard;
  bool isDesigning = false;
  HRESULT answerToRequests = S_OK;
  std::string bytes;
  std::size_t readPosition = 0;
  std::u16string streamName;
  std::map<std::u16string, platform::Variant> bag;
  int references = 0;

  HRESULT QueryInterface(const IID&, void**) override { return E_NOINTERFACE; }
  std::uint32_t AddRef() override { return ++references; }
  std::uint32_t Release() override { return --references; }

  HRESULT GetAmbientProperty(DISPID property, VARIANT* value) override {
    if (property != DISPID_AMBIENT_USERMODE) return E_FAIL;
    *value = platform::Variant(!isDesigning);
    return S_OK;
  }
  HRESULT OnInPlaceActivate() override { return Hear("Activate"); }
  HRESULT OnInPlaceDeactivate() override { return Hear("Deactivate"); }
  HRESULT OnFocus(bool hasFocus) override { return Hear(hasFocus ? "Focus" : "NoFocus"); }
  HRESULT ShowPropertyFrame() override { return Hear("PropertyFrame"); }

  HRESULT OnRequestEdit(DISPID property) override {
    Hear("Request(" + std::to_string(property) + ")");
    return answerToRequests;
  }
  HRESULT OnChanged(DISPID property) override {
    return Hear("Changed(" + std::to_string(property) + ")");
  }
  void OnViewChange() override { Hear("View"); }
  void OnDataChange() override { Hear("Data"); }
  HRESULT OnStatusChange(std::uint32_t status) override {
    return Hear(status == PROPPAGESTATUS_DIRTY ? "Dirty" : "Clean");
  }

  HRESULT Read(void* target, std::uint32_t count, std::uint32_t* read) override {
    *read = bytes.copy(static_cast<char*>(target), count, readPosition);
    readPosition += *read;
    return S_OK;
  }
  HRESULT Write(const void* source, std::uint32_t count) override {
    bytes.append(static_cast<const char*>(source), count);
    return S_OK;
  }

  HRESULT CreateStream(const char16_t* name, IStream** stream) override {
    streamName = name;
    bytes.clear();
    return OpenStream(name, stream);
  }
  HRESULT OpenStream(const char16_t* name, IStream** stream) override {
    if (name != streamName) return E_FAIL;
    readPosition = 0;
    AddRef();
    *stream = this;
    return S_OK;
  }

  HRESULT Read(const char16_t* name, VARIANT* value) override {
    if (!bag.contains(name)) return E_INVALIDARG;
    *value = platform::Variant(bag[name]).Detach();
    return S_OK;
  }
  HRESULT Write(const char16_t* name, const VARIANT& value) override {
    bag[name] = value;
    return S_OK;
  }

 private:
  HRESULT Hear(const std::string& call) {
    heard += (heard.empty() ? "" : " ") + call;
    return S_OK;
  }
};
