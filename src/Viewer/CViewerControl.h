// What makes a viewer a control: an engine object with a window in a host, with events, and with
// properties of whose changes a container hears and which it can store.
//
// The object and its window live apart. The window's end runs OnDeactivate. When the object ends
// first nothing of the kind runs, so a derived destructor lets go of what the control holds.
//
// A host's handler may release the control or close its window in any event. Input from the window
// keeps the object alive; a member that raises events and goes on afterwards begins with Hold().
#pragma once

#include <functional>

#include "Reuse/Window/CZRWindowBase.h"
#include "Viewer/CChangeSinks.h"
#include "Viewer/CControlPersistence.h"
#include "Viewer/CControlSite.h"
#include "platform/com/events.h"

namespace ZRViewer {

class CViewerControl : public platform::Object, public ZRReuse::CZRWindowBase {
 public:
  HRESULT QueryMore(const IID& id, void** result);
  [[nodiscard]] platform::ComPtr<platform::Object> Hold() { return this; }

  platform::EventSource Events;
  CControlSite Site;
  ZRViewerBorderStyle BorderStyle = zrvbsFixed3D;

  // In design mode, which the container chooses when the window is made, only the border shows.
  bool IsUserMode() const { return isUserMode_; }

  // Both controls have these events, with the same ids.
  void RaiseClick();
  void RaiseDblClick();
  void RaiseKeyDown(std::int32_t shift, std::int32_t key);
  // Hosts get the lowest byte of the character.
  void RaiseKeyPress(char32_t character);
  void RaiseKeyUp(std::int32_t shift, std::int32_t key);
  void RaiseMouseDown(const ZRReuse::MouseEvent& mouse);
  void RaiseMouseUp(const ZRReuse::MouseEvent& mouse);
  void RaiseMouseMove(const ZRReuse::MouseEvent& mouse);
  void RaiseStatusChange();
  void RaiseCloseButtonClick();
  void RaiseCustomButtonClick(std::int32_t id);
  void RaiseToolbarCommandClick(std::int32_t command);

 protected:
  // The description of the class must outlive the control.
  explicit CViewerControl(const ControlClass& controlClass);

  // OnActivate runs when the window has been made and has no children yet, and OnDeactivate when it
  // is about to end.
  virtual void OnActivate() = 0;
  virtual void OnDeactivate() = 0;

  // Changes the property of that name in the control's interface so that the container hears of it.
  // The sinks may refuse the change; the result is their answer then. Otherwise the value is
  // stored, the sinks are told, the reaction runs, and at last the data sinks are told.
  HRESULT ChangeProperty(const char16_t* name, const std::function<void()>& store,
                         const std::function<void()>& react = {});
  // Does the same for a value that stands in a field. Putting the value that the field has does
  // nothing.
  template <class T>
  HRESULT PutProperty(const char16_t* name, T& field, std::type_identity_t<T> value,
                      const std::function<void()>& react = {}) {
    if (field == value) return S_OK;
    const auto store = [&] { field = value; };
    return ChangeProperty(name, store, react);
  }
  // Repaints the frame and has the container draw the control again.
  void FireViewChange();

  // A derived class that overrides these calls them first.
  void OnSetFocus() override { Site.TellFocus(true); }
  void OnKillFocus() override { Site.TellFocus(false); }
  void OnKeyUp(std::int32_t shift, std::int32_t key) override { RaiseKeyUp(shift, key); }

 private:
  void OnCreate() final;
  void OnDestroy() final;

  const ControlClass& class_;
  CChangeSinks sinks_{*this};
  CControlPersistence persistence_;
  bool isUserMode_ = true;
};

}  // namespace ZRViewer
