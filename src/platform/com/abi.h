// The binary interface between the engine and its hosts: counted objects, dispatch by name,
// and the value kinds that cross it. Everything here is plain data or pure virtual, so that
// a host needs nothing of the engine's C++ classes.
//
// Ownership: a BSTR, a VARIANT or a task-memory block that is handed out belongs to the receiver,
// who frees it with the functions below. Interface pointers handed out carry one reference.
//
// Hosts also see control.h, and may use pointer.h, text.h and variant.h. The engine's side begins
// with object.h; shell.h puts the interfaces on its objects, and type_info.h calls them by name.
#pragma once

#include <compare>
#include <cstddef>
#include <cstdint>

using HRESULT = std::int32_t;
using DISPID = std::int32_t;
using VARIANT_BOOL = std::int16_t;  // The engine stores 1 for true; hosts usually put -1.
using OLE_COLOR = std::uint32_t;  // It is 0x00BBGGRR, or 0x80000000 + the index of a system colour.
using DATE = double;              // A date counts the days since 1899-12-30.
using BSTR = char16_t*;           // It is UTF-16 with a length before it. Null and empty differ.

inline constexpr HRESULT S_OK = 0;
inline constexpr HRESULT S_FALSE = 1;
inline constexpr HRESULT E_NOTIMPL = static_cast<HRESULT>(0x80004001);
inline constexpr HRESULT E_NOINTERFACE = static_cast<HRESULT>(0x80004002);
inline constexpr HRESULT E_POINTER = static_cast<HRESULT>(0x80004003);
inline constexpr HRESULT E_FAIL = static_cast<HRESULT>(0x80004005);
inline constexpr HRESULT E_UNEXPECTED = static_cast<HRESULT>(0x8000FFFF);
inline constexpr HRESULT E_OUTOFMEMORY = static_cast<HRESULT>(0x8007000E);
inline constexpr HRESULT E_INVALIDARG = static_cast<HRESULT>(0x80070057);
inline constexpr HRESULT CLASS_E_NOAGGREGATION = static_cast<HRESULT>(0x80040110);
inline constexpr HRESULT CLASS_E_CLASSNOTAVAILABLE = static_cast<HRESULT>(0x80040111);
inline constexpr HRESULT CONNECT_E_NOCONNECTION = static_cast<HRESULT>(0x80040200);
inline constexpr HRESULT TYPE_E_ELEMENTNOTFOUND = static_cast<HRESULT>(0x8002802B);
inline constexpr HRESULT DISP_E_MEMBERNOTFOUND = static_cast<HRESULT>(0x80020003);
inline constexpr HRESULT DISP_E_PARAMNOTFOUND = static_cast<HRESULT>(0x80020004);
inline constexpr HRESULT DISP_E_TYPEMISMATCH = static_cast<HRESULT>(0x80020005);
inline constexpr HRESULT DISP_E_UNKNOWNNAME = static_cast<HRESULT>(0x80020006);
inline constexpr HRESULT DISP_E_OVERFLOW = static_cast<HRESULT>(0x8002000A);
inline constexpr HRESULT DISP_E_BADPARAMCOUNT = static_cast<HRESULT>(0x8002000E);

constexpr bool SUCCEEDED(HRESULT code) { return code >= 0; }
constexpr bool FAILED(HRESULT code) { return code < 0; }

inline constexpr DISPID DISPID_VALUE = 0;
inline constexpr DISPID DISPID_NEWENUM = -4;

// These say how a member is called. A script's plain read passes get and method together.
inline constexpr std::uint16_t DISPATCH_METHOD = 1;
inline constexpr std::uint16_t DISPATCH_PROPERTYGET = 2;
inline constexpr std::uint16_t DISPATCH_PROPERTYPUT = 4;

struct GUID {
  std::uint32_t data1;
  std::uint16_t data2;
  std::uint16_t data3;
  std::uint8_t data4[8];
  bool operator==(const GUID&) const = default;
};
using IID = GUID;
using CLSID = GUID;

// Makes the ids of the interfaces in this folder; those of the engine stand in zregn6.h.
constexpr IID BaseInterfaceId(std::uint32_t number) {
  return {number, 0x7A72, 0x4E36, {0x9B, 0x51, 0x0D, 0x4C, 0x86, 0xE2, 0x17, 0xA3}};
}

struct CY {
  std::int64_t units;  // The units are the amount times 10000.
  auto operator<=>(const CY&) const = default;
};

// A one-dimensional array of bytes.
struct SAFEARRAY {
  std::int32_t lowerBound;
  std::uint32_t size;
  std::uint8_t* bytes;
};

using VARTYPE = std::uint16_t;
enum : VARTYPE {
  VT_EMPTY = 0,
  VT_NULL = 1,
  VT_I2 = 2,
  VT_I4 = 3,
  VT_R4 = 4,
  VT_R8 = 5,
  VT_CY = 6,
  VT_DATE = 7,
  VT_BSTR = 8,
  VT_DISPATCH = 9,
  VT_ERROR = 10,  // It stands for an argument that is left out.
  VT_BOOL = 11,
  VT_VARIANT = 12,
  VT_UNKNOWN = 13,
  VT_I1 = 16,
  VT_UI1 = 17,
  VT_UI4 = 19,
  VT_I8 = 20,
  VT_UI8 = 21,
  VT_GUID = 36,       // The variant points at the GUID.
  VT_ARRAY = 0x2000,  // It comes only together with VT_UI1.
  VT_BYREF = 0x4000,  // The value stands where byref points.
};

struct IUnknown;
struct IDispatch;
struct InterfaceInfo;

struct VARIANT {
  VARTYPE vt;
  union {
    std::int8_t i1;
    std::uint8_t ui1;
    std::int16_t i2;
    std::int32_t i4;
    std::uint32_t ui4;
    std::int64_t i8;
    std::uint64_t ui8;
    float r4;
    double r8;
    VARIANT_BOOL boolean;
    CY cy;
    DATE date;
    BSTR bstr;
    IDispatch* dispatch;
    IUnknown* unknown;
    SAFEARRAY* array;
    GUID* guid;
    void* byref;
  };
};

struct DISPPARAMS {
  // The last argument comes first. The value of a put is the last argument.
  const VARIANT* arguments;
  std::uint32_t count;
};

struct IUnknown {
  static constexpr IID iid = BaseInterfaceId(1);
  virtual HRESULT QueryInterface(const IID& id, void** result) = 0;
  virtual std::uint32_t AddRef() = 0;
  virtual std::uint32_t Release() = 0;

 protected:
  ~IUnknown() = default;
};

struct IDispatch : IUnknown {
  static constexpr IID iid = BaseInterfaceId(2);
  // Describes the members, or gives null when the object has none to describe.
  virtual HRESULT GetTypeInfo(const InterfaceInfo** info) = 0;
  // Names are found without regard to the case of A to Z.
  virtual HRESULT GetIDOfName(const char16_t* name, DISPID* id) = 0;
  virtual HRESULT Invoke(DISPID member, std::uint16_t flags, const DISPPARAMS& arguments,
                         VARIANT* result) = 0;

 protected:
  ~IDispatch() = default;
};

struct IClassFactory : IUnknown {
  static constexpr IID iid = BaseInterfaceId(3);
  virtual HRESULT CreateInstance(IUnknown* outer, const IID& id, void** result) = 0;
  virtual HRESULT LockServer(bool lock) = 0;

 protected:
  ~IClassFactory() = default;
};

struct IEnumVARIANT : IUnknown {
  static constexpr IID iid = BaseInterfaceId(4);
  // Answers S_FALSE when fewer than count items were left.
  virtual HRESULT Next(std::uint32_t count, VARIANT* items, std::uint32_t* fetched) = 0;
  virtual HRESULT Skip(std::uint32_t count) = 0;
  virtual HRESULT Reset() = 0;
  virtual HRESULT Clone(IEnumVARIANT** copy) = 0;

 protected:
  ~IEnumVARIANT() = default;
};

// Here an object raises the events of one event interface.
struct IConnectionPoint : IUnknown {
  static constexpr IID iid = BaseInterfaceId(5);
  virtual HRESULT GetEventInfo(const InterfaceInfo** info) = 0;
  virtual HRESULT Advise(IDispatch* sink, std::uint32_t* cookie) = 0;
  virtual HRESULT Unadvise(std::uint32_t cookie) = 0;

 protected:
  ~IConnectionPoint() = default;
};

struct IConnectionPointContainer : IUnknown {
  static constexpr IID iid = BaseInterfaceId(6);
  // The id of IDispatch finds the point of the object's main event interface.
  virtual HRESULT FindConnectionPoint(const IID& events, IConnectionPoint** point) = 0;

 protected:
  ~IConnectionPointContainer() = default;
};

// A sink may answer this too, to be spared the events that it does not handle; it is asked
// once, when it connects.
struct IEventFilter : IUnknown {
  static constexpr IID iid = BaseInterfaceId(7);
  virtual bool HandlesEvent(DISPID event) = 0;

 protected:
  ~IEventFilter() = default;
};

extern "C" {
void* CoTaskMemAlloc(std::size_t size);
void* CoTaskMemRealloc(void* block, std::size_t size);
void CoTaskMemFree(void* block);

// A null text gives that many zeros.
BSTR SysAllocStringLen(const char16_t* text, std::size_t length);
BSTR SysAllocString(const char16_t* text);  // A null text gives null.
void SysFreeString(BSTR text);
std::uint32_t SysStringLen(const char16_t* text);  // A null text has the length 0.

SAFEARRAY* SafeArrayCreateBytes(std::uint32_t size);
void SafeArrayDestroy(SAFEARRAY* array);

HRESULT VariantClear(VARIANT* value);
HRESULT VariantCopy(VARIANT* target, const VARIANT* source);

// These are the entry points of the engine library.
HRESULT DllGetClassObject(const CLSID& classId, const IID& id, void** result);
HRESULT DllCanUnloadNow();
HRESULT DllRegisterServer();
HRESULT DllUnregisterServer();
// These two hold for the whole process. The locale (0x0804 unless set) decides how numbers and
// dates are written and texts are sorted, and the language as the Language of a report does. The
// code page (936 unless set) is that of texts which name none; an unknown one answers E_INVALIDARG.
HRESULT ZRSetLocale(std::uint16_t language);
HRESULT ZRSetAnsiCodePage(std::uint32_t codePage);
}
