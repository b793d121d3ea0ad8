/*
 * Ties a viewer control to its container: it holds the client site and the view sink, manages the
 * control's window, paints its border into given pixels and answers for the ids of its class.
 * DoVerb turns a verb into a window from CreateControlWindow or into the container's property
 * frame.
 */
#include "Viewer/CControlSite.h"

#include "Reuse/Window/UserInterface.h"
#include "Viewer/CViewerControl.h"
#include "Viewer/UiPainting.h"
#include "platform/com/shell.h"

namespace ZRViewer {

using platform::ComPtr;
using platform::shell::Guard;

namespace {

HRESULT GiveId(const GUID& id, GUID* result) {
  if (!result) return E_POINTER;
  *result = id;
  return S_OK;
}

}  // namespace

CControlSite::CControlSite(CViewerControl& control, const ControlClass& controlClass)
    : InnerInterfaces(control), control_(control), class_(controlClass) {}

// Each call holds its own reference, for the container may replace the site in the middle of it.
bool CControlSite::AskUserMode() const {
  platform::Variant answer;
  const auto site = site_;
  // A missing site, a failed query and an answer of another type all count as user mode.
  if (!site || FAILED(site->GetAmbientProperty(DISPID_AMBIENT_USERMODE, &answer))) return true;
  return answer.vt != VT_BOOL || answer.boolean;
}

void CControlSite::TellActivation(bool isActive) const {
  if (const auto site = site_) isActive ? site->OnInPlaceActivate() : site->OnInPlaceDeactivate();
}

void CControlSite::TellFocus(bool hasFocus) const {
  if (const auto site = site_) site->OnFocus(hasFocus);
}

void CControlSite::TellViewChange() const {
  if (const auto sink = viewSink_) sink->OnViewChange();
}

HRESULT CControlSite::CreateControlWindow(QWidget* parent, std::int32_t width, std::int32_t height,
                                          QWidget** window) {
  if (window) *window = nullptr;
  if (control_.Window().Exists()) return E_UNEXPECTED;
  if (width < 0 || height < 0) return E_INVALIDARG;
  // The container may drop its last reference while the window is made, and control_ must outlive
  // the steps below.
  const ComPtr<platform::Object> kept(&Owner());
  return Guard([&] {
    auto frame =
        ZRReuse::UserInterfaceOfControls().CreateFrame(control_, Owner(), parent, {width, height});
    if (!frame) return E_FAIL;
    // Attached before it is shown, for control_.Window() is the new frame only from here on.
    control_.Attach(std::move(frame));
    control_.Window().Show(true);
    if (window) *window = control_.Window().GetWidget();
    return S_OK;
  });
}

HRESULT CControlSite::SetClientSite(IOleClientSite* site) {
  site_ = site;
  return S_OK;
}

// Detach passes the caller a reference of its own, which the caller must release. Without a site
// the result is null, and the answer is still S_OK.
HRESULT CControlSite::GetClientSite(IOleClientSite** site) {
  if (!site) return E_POINTER;
  *site = ComPtr(site_).Detach();
  return S_OK;
}

HRESULT CControlSite::DoVerb(std::int32_t verb, QWidget* parent, std::int32_t width,
                             std::int32_t height) {
  const ComPtr<platform::Object> kept(&Owner());
  // The primary verb depends on the mode: in user mode it activates the control, and in design it
  // opens the properties.
  if (verb == OLEIVERB_PRIMARY) verb = AskUserMode() ? OLEIVERB_UIACTIVATE : OLEIVERB_PROPERTIES;
  switch (verb) {
    case OLEIVERB_PROPERTIES: return site_ ? ComPtr(site_)->ShowPropertyFrame() : E_FAIL;
    case OLEIVERB_HIDE: control_.Window().Show(false); return S_OK;
    case OLEIVERB_SHOW:
    case OLEIVERB_UIACTIVATE:
    case OLEIVERB_INPLACEACTIVATE: break;
    default: return E_NOTIMPL;
  }
  // Parent and size matter only for a new window. A hidden one is kept, and shown again below.
  if (!control_.Window().Exists()) {
    const HRESULT code = CreateControlWindow(parent, width, height, nullptr);
    if (FAILED(code)) return code;
  }
  control_.Window().Show(true);
  if (verb == OLEIVERB_UIACTIVATE) control_.Window().SetFocus();
  return S_OK;
}

HRESULT CControlSite::Close() {
  const ComPtr<platform::Object> kept(&Owner());
  control_.Window().Destroy();
  return S_OK;
}

HRESULT CControlSite::Draw(std::uint32_t* pixels, std::int32_t width, std::int32_t height) {
  if (!pixels) return E_POINTER;
  if (width <= 0 || height <= 0) return E_INVALIDARG;
  return Guard([&] {
    platform::Bitmap bitmap(width, height);
    // Widened before the product, for 50000 x 50000 is 2500000000 and exceeds a signed 32-bit
    // integer.
    const std::size_t count = static_cast<std::size_t>(width) * static_cast<std::size_t>(height);
    // The given pixels go in first so that the border is drawn over them. They are written back
    // only at the end, so a throw before that leaves them untouched. Both sides hold their rows
    // without gaps.
    std::copy_n(pixels, count, bitmap.Row(0));
    DeviceContext context(bitmap);
    DrawViewerBorder(context, {0, 0, width, height}, control_.BorderStyle);
    std::copy_n(bitmap.Row(0), count, pixels);
    return S_OK;
  });
}

HRESULT CControlSite::SetAdvise(IAdviseSink* sink) {
  viewSink_ = sink;
  return S_OK;
}

HRESULT CControlSite::QuickActivate(IOleClientSite* site, IDispatch* events,
                                    std::uint32_t* eventCookie, IPropertyNotifySink* changes,
                                    std::uint32_t* changeCookie) {
  // Checked before the site is stored, so that this error changes nothing.
  if ((events && !eventCookie) || (changes && !changeCookie)) return E_POINTER;
  site_ = site;
  HRESULT code = S_OK;
  if (events) code = platform::QueryFor<IConnectionPoint>(&Owner())->Advise(events, eventCookie);
  // The second connection is tried only when the first has worked or was not wanted.
  if (changes && SUCCEEDED(code)) {
    code = platform::QueryFor<IPropertyNotifyPoint>(&Owner())->Advise(changes, changeCookie);
  }
  return code;
}

HRESULT CControlSite::GetClassID(CLSID* classId) { return GiveId(class_.Id, classId); }
HRESULT CControlSite::GetEventsID(IID* events) { return GiveId(class_.Events.id, events); }
HRESULT CControlSite::GetPage(CLSID* pageClass) { return GiveId(class_.PropertyPage, pageClass); }

HRESULT CControlSite::InterfaceSupportsErrorInfo(const IID& id) {
  return id == class_.Members.id ? S_OK : S_FALSE;
}

}  // namespace ZRViewer
