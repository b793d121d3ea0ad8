// The interfaces between a host and the two viewer controls, beside their own in zregn6.h.
//
// A host that only wants to show a control needs IControlWindow and nothing else. The others serve
// containers such as form designers, which store a control's properties and show its property page.
#pragma once

#include "platform/com/abi.h"

class QWidget;

// A control and its window live apart, and the host may end either one first. The end of the
// window stops the control; a Start without a window waits for one.
struct IControlWindow : IUnknown {
  static constexpr IID iid = BaseInterfaceId(10);
  // With a parent, the window is a child widget for the host's layouts. Without one it appears on
  // the desktop at this size, and closing it destroys it. The window is handed out only when
  // `window` is not null. It answers E_FAIL where no window can be shown, and E_UNEXPECTED while
  // there is one.
  virtual HRESULT CreateControlWindow(QWidget* parent, std::int32_t width, std::int32_t height,
                                      QWidget** window) = 0;

 protected:
  ~IControlWindow() = default;
};

// Lets the engine's windows work for that long, for hosts that run no Qt event loop of their own.
// Without a display it sleeps.
extern "C" HRESULT ZRProcessEvents(std::int32_t milliseconds);

// --- what a container provides -------------------------------------------------------------------

struct IStream : IUnknown {
  static constexpr IID iid = BaseInterfaceId(11);
  virtual HRESULT Read(void* bytes, std::uint32_t count, std::uint32_t* read) = 0;
  virtual HRESULT Write(const void* bytes, std::uint32_t count) = 0;

 protected:
  ~IStream() = default;
};

struct IStorage : IUnknown {
  static constexpr IID iid = BaseInterfaceId(12);
  virtual HRESULT CreateStream(const char16_t* name, IStream** stream) = 0;
  virtual HRESULT OpenStream(const char16_t* name, IStream** stream) = 0;

 protected:
  ~IStorage() = default;
};

struct IPropertyBag : IUnknown {
  static constexpr IID iid = BaseInterfaceId(13);
  // The value arrives with the type that the control would like. A failure means that the bag
  // lacks the name; the property then keeps its value.
  virtual HRESULT Read(const char16_t* name, VARIANT* value) = 0;
  virtual HRESULT Write(const char16_t* name, const VARIANT& value) = 0;

 protected:
  ~IPropertyBag() = default;
};

struct IPropertyNotifySink : IUnknown {
  static constexpr IID iid = BaseInterfaceId(14);
  // Any answer but S_OK refuses the change, and goes back to whoever put the property.
  virtual HRESULT OnRequestEdit(DISPID property) = 0;
  virtual HRESULT OnChanged(DISPID property) = 0;

 protected:
  ~IPropertyNotifySink() = default;
};

struct IAdviseSink : IUnknown {
  static constexpr IID iid = BaseInterfaceId(15);
  virtual void OnViewChange() = 0;  // IViewObject::Draw would now draw something else.
  virtual void OnDataChange() = 0;

 protected:
  ~IAdviseSink() = default;
};

// A VT_BOOL false puts the control into design mode, in which its window shows only the border.
inline constexpr DISPID DISPID_AMBIENT_USERMODE = -709;

struct IOleClientSite : IUnknown {
  static constexpr IID iid = BaseInterfaceId(16);
  virtual HRESULT GetAmbientProperty(DISPID property, VARIANT* value) = 0;
  virtual HRESULT OnInPlaceActivate() = 0;    // The control has got its window.
  virtual HRESULT OnInPlaceDeactivate() = 0;  // The window has ended.
  virtual HRESULT OnFocus(bool hasFocus) = 0;
  virtual HRESULT ShowPropertyFrame() = 0;  // The container is asked to open the property page.

 protected:
  ~IOleClientSite() = default;
};

inline constexpr std::uint32_t PROPPAGESTATUS_DIRTY = 1, PROPPAGESTATUS_CLEAN = 4;

struct IPropertyPageSite : IUnknown {
  static constexpr IID iid = BaseInterfaceId(17);
  virtual HRESULT OnStatusChange(std::uint32_t status) = 0;

 protected:
  ~IPropertyPageSite() = default;
};

// --- what a control answers ----------------------------------------------------------------------

inline constexpr std::int32_t OLEIVERB_PRIMARY = 0, OLEIVERB_SHOW = -1, OLEIVERB_HIDE = -3,
                              OLEIVERB_UIACTIVATE = -4, OLEIVERB_INPLACEACTIVATE = -5,
                              OLEIVERB_PROPERTIES = -7;

struct IOleObject : IUnknown {
  static constexpr IID iid = BaseInterfaceId(20);
  virtual HRESULT SetClientSite(IOleClientSite* site) = 0;
  virtual HRESULT GetClientSite(IOleClientSite** site) = 0;
  // The verbs that activate make the window where there is none, as CreateControlWindow does.
  virtual HRESULT DoVerb(std::int32_t verb, QWidget* parent, std::int32_t width,
                         std::int32_t height) = 0;
  virtual HRESULT Close() = 0;  // Ends the window.

 protected:
  ~IOleObject() = default;
};

struct IOleControl : IUnknown {
  static constexpr IID iid = BaseInterfaceId(21);
  // Calls are counted. While a control is frozen its IPropertyNotifySinks hear nothing.
  virtual HRESULT FreezeEvents(bool freeze) = 0;

 protected:
  ~IOleControl() = default;
};

// This is the connection point of IPropertyNotifySink, which is no IDispatch as the sinks of events
// are.
struct IPropertyNotifyPoint : IUnknown {
  static constexpr IID iid = BaseInterfaceId(22);
  virtual HRESULT Advise(IPropertyNotifySink* sink, std::uint32_t* cookie) = 0;
  virtual HRESULT Unadvise(std::uint32_t cookie) = 0;

 protected:
  ~IPropertyNotifyPoint() = default;
};

struct IDataObject : IUnknown {
  static constexpr IID iid = BaseInterfaceId(23);
  virtual HRESULT DAdvise(IAdviseSink* sink, std::uint32_t* cookie) = 0;
  virtual HRESULT DUnadvise(std::uint32_t cookie) = 0;

 protected:
  ~IDataObject() = default;
};

// Draws a control that has no window, which is just its border.
struct IViewObject : IUnknown {
  static constexpr IID iid = BaseInterfaceId(24);
  // The pixels are 0xAARRGGBB, row after row. Those inside the border stay as they are.
  virtual HRESULT Draw(std::uint32_t* pixels, std::int32_t width, std::int32_t height) = 0;
  virtual HRESULT SetAdvise(IAdviseSink* sink) = 0;

 protected:
  ~IViewObject() = default;
};

// Does in one call what IOleObject::SetClientSite and the two kinds of Advise do. The site and each
// sink may be null.
struct IQuickActivate : IUnknown {
  static constexpr IID iid = BaseInterfaceId(25);
  virtual HRESULT QuickActivate(IOleClientSite* site, IDispatch* events, std::uint32_t* eventCookie,
                                IPropertyNotifySink* changes, std::uint32_t* changeCookie) = 0;

 protected:
  ~IQuickActivate() = default;
};

struct IProvideClassInfo2 : IUnknown {
  static constexpr IID iid = BaseInterfaceId(26);
  virtual HRESULT GetClassID(CLSID* classId) = 0;
  virtual HRESULT GetEventsID(IID* events) = 0;

 protected:
  ~IProvideClassInfo2() = default;
};

struct ISupportErrorInfo : IUnknown {
  static constexpr IID iid = BaseInterfaceId(27);
  virtual HRESULT InterfaceSupportsErrorInfo(const IID& id) = 0;  // Answers S_OK or S_FALSE.

 protected:
  ~ISupportErrorInfo() = default;
};

struct ISpecifyPropertyPages : IUnknown {
  static constexpr IID iid = BaseInterfaceId(28);
  virtual HRESULT GetPage(CLSID* pageClass) = 0;

 protected:
  ~ISpecifyPropertyPages() = default;
};

// The three stores hold the same properties. IsDirty answers S_OK or S_FALSE.
struct IPersistStreamInit : IUnknown {
  static constexpr IID iid = BaseInterfaceId(29);
  virtual HRESULT IsDirty() = 0;
  virtual HRESULT InitNew() = 0;
  virtual HRESULT Load(IStream* stream) = 0;
  virtual HRESULT Save(IStream* stream, bool clearDirty) = 0;
  virtual HRESULT GetSizeMax(std::uint64_t* size) = 0;

 protected:
  ~IPersistStreamInit() = default;
};

struct IPersistStorage : IUnknown {
  static constexpr IID iid = BaseInterfaceId(30);
  virtual HRESULT IsDirty() = 0;
  virtual HRESULT Load(IStorage* storage) = 0;
  virtual HRESULT Save(IStorage* storage, bool clearDirty) = 0;

 protected:
  ~IPersistStorage() = default;
};

struct IPersistPropertyBag : IUnknown {
  static constexpr IID iid = BaseInterfaceId(31);
  virtual HRESULT Load(IPropertyBag* bag) = 0;
  virtual HRESULT Save(IPropertyBag* bag, bool clearDirty) = 0;

 protected:
  ~IPersistPropertyBag() = default;
};

// The objects of the class that ISpecifyPropertyPages::GetPage names have this interface.
struct IPropertyPage : IUnknown {
  static constexpr IID iid = BaseInterfaceId(32);
  virtual HRESULT SetPageSite(IPropertyPageSite* site) = 0;
  virtual HRESULT GetPageInfo(BSTR* title, BSTR* description) = 0;
  // The page shows the values of the first control among them, and Apply writes to all.
  virtual HRESULT SetObjects(std::uint32_t count, IUnknown** objects) = 0;
  // Makes the page's window inside the parent. It is handed out only when `window` is not null.
  virtual HRESULT Activate(QWidget* parent, QWidget** window) = 0;
  virtual HRESULT Deactivate() = 0;
  virtual HRESULT IsPageDirty() = 0;  // Answers S_OK or S_FALSE.
  virtual HRESULT Apply() = 0;

 protected:
  ~IPropertyPage() = default;
};
