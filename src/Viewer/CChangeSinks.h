// The sinks through which a container hears of changes to a control's properties.
#pragma once

#include <map>

#include "platform/com/control.h"
#include "platform/com/inner_interfaces.h"

namespace ZRViewer {

class CChangeSinks final
    : public platform::InnerInterfaces<IPropertyNotifyPoint, IDataObject, IOleControl> {
 public:
  using InnerInterfaces::InnerInterfaces;

  // Answers S_OK when all sinks agree, and else what the first that refuses has answered.
  HRESULT RequestEdit(DISPID property) const;
  void TellChanged(DISPID property) const;
  void TellDataChange() const;

  HRESULT Advise(IPropertyNotifySink* sink, std::uint32_t* cookie) override;

 private:
  // The key of a sink is the cookie that the container got for it.
  template <class Sink>
  using Sinks = std::map<std::uint32_t, platform::ComPtr<Sink>>;

  HRESULT Unadvise(std::uint32_t cookie) override;
  HRESULT DAdvise(IAdviseSink* sink, std::uint32_t* cookie) override;
  HRESULT DUnadvise(std::uint32_t cookie) override;
  HRESULT FreezeEvents(bool freeze) override;

  template <class Sink>
  HRESULT Connect(Sinks<Sink>& sinks, Sink* sink, std::uint32_t* cookie);

  Sinks<IPropertyNotifySink> propertySinks_;
  Sinks<IAdviseSink> dataSinks_;
  std::uint32_t lastCookie_ = 0;
  std::int32_t freezeCount_ = 0;
};

}  // namespace ZRViewer
