// A control's dealings with its container: the site, the verbs that make and end its window, and
// what the container may ask about its class.
#pragma once

#include "Viewer/ControlClass.h"
#include "platform/com/control.h"
#include "platform/com/inner_interfaces.h"

namespace ZRViewer {

class CViewerControl;

class CControlSite final
    : public platform::InnerInterfaces<IControlWindow, IOleObject, IViewObject, IQuickActivate,
                                       IProvideClassInfo2, ISupportErrorInfo,
                                       ISpecifyPropertyPages> {
 public:
  CControlSite(CViewerControl& control, const ControlClass& controlClass);

  // Answers false only when the container says that a form is being designed.
  bool AskUserMode() const;
  void TellActivation(bool isActive) const;
  void TellFocus(bool hasFocus) const;
  void TellViewChange() const;

  HRESULT CreateControlWindow(QWidget* parent, std::int32_t width, std::int32_t height,
                              QWidget** window) override;

 private:
  HRESULT SetClientSite(IOleClientSite* site) override;
  HRESULT GetClientSite(IOleClientSite** site) override;
  HRESULT DoVerb(std::int32_t verb, QWidget* parent, std::int32_t width,
                 std::int32_t height) override;
  HRESULT Close() override;
  HRESULT Draw(std::uint32_t* pixels, std::int32_t width, std::int32_t height) override;
  HRESULT SetAdvise(IAdviseSink* sink) override;
  HRESULT QuickActivate(IOleClientSite* site, IDispatch* events, std::uint32_t* eventCookie,
                        IPropertyNotifySink* changes, std::uint32_t* changeCookie) override;
  HRESULT GetClassID(CLSID* classId) override;
  HRESULT GetEventsID(IID* events) override;
  HRESULT InterfaceSupportsErrorInfo(const IID& id) override;
  HRESULT GetPage(CLSID* pageClass) override;

  CViewerControl& control_;
  const ControlClass& class_;
  platform::ComPtr<IOleClientSite> site_;
  platform::ComPtr<IAdviseSink> viewSink_;
};

}  // namespace ZRViewer
