/*
 * Joins a viewer's window to its container and to the host's event handlers. The window's creation
 * and end are passed to the site and to the derived class, and the Raise methods turn input into
 * events. A change of a property runs through ChangeProperty, which asks the sinks first and then
 * stores, marks and announces the new value.
 */
#include "Viewer/CViewerControl.h"

namespace ZRViewer {

namespace {

using Event = _IZRPrintViewerEvents;

}  // namespace

CViewerControl::CViewerControl(const ControlClass& controlClass)
    : Events(*this, controlClass.Events),
      Site(*this, controlClass),
      class_(controlClass),
      persistence_(*this, controlClass.StoredProperties) {}

HRESULT CViewerControl::QueryMore(const IID& id, void** result) {
  // The first part that knows the interface answers, and the later ones are not asked. Any other
  // failure is reported as E_NOINTERFACE.
  const bool isAnswered = Events.Query(id, result) == S_OK || Site.Query(id, result) == S_OK ||
                          sinks_.Query(id, result) == S_OK ||
                          persistence_.Query(id, result) == S_OK;
  return isAnswered ? S_OK : E_NOINTERFACE;
}

void CViewerControl::OnCreate() {
  // The mode must be known before OnActivate, because a derived class may lay out its window there
  // and ask IsUserMode.
  isUserMode_ = Site.AskUserMode();
  Site.TellActivation(true);
  OnActivate();
}

void CViewerControl::OnDestroy() {
  OnDeactivate();
  Site.TellActivation(false);
}

HRESULT CViewerControl::ChangeProperty(const char16_t* name, const std::function<void()>& store,
                                       const std::function<void()>& react) {
  const auto held = Hold();
  // The result is used unchecked, so the name must be one of the class's members.
  const DISPID property = class_.Members.Find(name)->id;
  // Any answer but S_OK stops the change, even a success code such as S_FALSE.
  if (const HRESULT answer = sinks_.RequestEdit(property); answer != S_OK) return answer;
  store();
  // The value is stored and marked before anyone is told, so a sink that reads the property back
  // gets the new one.
  persistence_.SetDirty();
  sinks_.TellChanged(property);
  if (react) react();
  sinks_.TellDataChange();
  return S_OK;
}

void CViewerControl::FireViewChange() {
  Window().Invalidate();
  Site.TellViewChange();
}

void CViewerControl::RaiseClick() { Events.Fire(Event::Click); }
void CViewerControl::RaiseDblClick() { Events.Fire(Event::DblClick); }
void CViewerControl::RaiseStatusChange() { Events.Fire(Event::StatusChange); }
void CViewerControl::RaiseCloseButtonClick() { Events.Fire(Event::CloseButtonClick); }

void CViewerControl::RaiseKeyDown(std::int32_t shift, std::int32_t key) {
  Events.Fire(Event::KeyDown, shift, key);
}

void CViewerControl::RaiseKeyPress(char32_t character) {
  // The byte is passed as signed: U+0041 arrives as 65, but U+20AC as -84, from its lowest byte
  // 0xAC.
  Events.Fire(Event::KeyPress, VARIANT{.vt = VT_I1, .i1 = static_cast<std::int8_t>(character)});
}

void CViewerControl::RaiseKeyUp(std::int32_t shift, std::int32_t key) {
  Events.Fire(Event::KeyUp, shift, key);
}

void CViewerControl::RaiseMouseDown(const ZRReuse::MouseEvent& mouse) {
  Events.Fire(Event::MouseDown, std::int32_t{mouse.Button}, mouse.Shift, mouse.At.x, mouse.At.y);
}

void CViewerControl::RaiseMouseUp(const ZRReuse::MouseEvent& mouse) {
  Events.Fire(Event::MouseUp, std::int32_t{mouse.Button}, mouse.Shift, mouse.At.x, mouse.At.y);
}

void CViewerControl::RaiseMouseMove(const ZRReuse::MouseEvent& mouse) {
  Events.Fire(Event::MouseMove, mouse.Shift, mouse.At.x, mouse.At.y);
}

void CViewerControl::RaiseCustomButtonClick(std::int32_t id) {
  Events.Fire(Event::CustomButtonClick, id);
}

void CViewerControl::RaiseToolbarCommandClick(std::int32_t command) {
  Events.Fire(Event::ToolbarCommandClick, command);
}

}  // namespace ZRViewer
