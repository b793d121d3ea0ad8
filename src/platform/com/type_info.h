// What the type library knows of an interface at run time: the table from which calls by
// name are made, for hosts and scripts alike. The tables are written by the build from
// res/zregn6.idl.
#pragma once

#include <span>
#include <string_view>

#include "platform/com/abi.h"

enum class ValueKind : std::uint8_t {
  None,
  I1,
  I2,
  I4,
  UI4,
  I8,
  R4,
  R8,
  Currency,
  Date,
  Bool,
  Bstr,
  Variant,
  Pointer,  // It is a raw address in 64 bits.
  Dispatch,
  Unknown,
  Interface,  // It is an interface of the type library.
};

struct ValueInfo {
  ValueKind kind = ValueKind::None;
  bool out = false;
  bool optional = false;
  const IID* interfaceId = nullptr;  // Only the kind Interface has an id.
  const char16_t* name = nullptr;    // Only a parameter has a name.
};

enum MemberFlags : std::uint8_t {
  kMemberGet = 1,
  kMemberPut = 2,
  kMemberMethod = 4,
  kMemberRaw = 8,  // The member takes or gives raw addresses, so it is not for scripts.
};

struct MemberInfo {
  const char16_t* name;
  DISPID id;
  std::uint8_t flags;
  std::uint16_t slot;  // The slot counts in the virtual table. A property's put follows its get.
  ValueInfo result;    // This describes a property's value or a method's answer.
  std::span<const ValueInfo> parameters;
};

struct InterfaceInfo {
  const char16_t* name;
  const IID& id;
  const InterfaceInfo* base;  // It is null for a direct heir of IDispatch or IUnknown.
  std::span<const MemberInfo> members;

  // Both search this interface, then its bases. Names fold A to Z only.
  const MemberInfo* Find(std::u16string_view member) const;
  const MemberInfo* Find(DISPID id) const;
};

namespace platform {

// Calls a member of the interface that info describes through its virtual table, after converting
// the arguments. It is the body of every object's IDispatch::Invoke.
HRESULT InvokeMember(IDispatch* object, const InterfaceInfo& info, DISPID id, std::uint16_t flags,
                     const DISPPARAMS& arguments, VARIANT* result);

}  // namespace platform
