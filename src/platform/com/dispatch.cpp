// Calls by name or id: finds the member in the interface's table, converts the arguments and
// calls the function in the object's virtual table.
#include <ffi.h>

#include <cstring>
#include <vector>

#include "platform/com/type_info.h"
#include "platform/com/variant.h"
#include "platform/text/locale.h"

// Turns a call known only at run time into a native call through libffi. InvokeMember picks the
// member by DISPID and flags, CallMember sets out the converted arguments, and CallSlot makes the
// call. The Argument objects outlive that call, because libffi gets pointers into them. The two
// Find functions are plain lookups that walk from an interface to its bases, so the nearest
// declaration wins.
const MemberInfo* InterfaceInfo::Find(std::u16string_view member) const {
  for (const InterfaceInfo* info = this; info; info = info->base) {
    for (const MemberInfo& candidate : info->members) {
      if (platform::SameName(candidate.name, member)) return &candidate;
    }
  }
  return nullptr;
}

// Flags play no part here: where a getter and a putter share an id, the one that stands first is
// found. FindKind tells them apart.
const MemberInfo* InterfaceInfo::Find(DISPID wanted) const {
  for (const InterfaceInfo* info = this; info; info = info->base) {
    for (const MemberInfo& candidate : info->members) {
      if (candidate.id == wanted) return &candidate;
    }
  }
  return nullptr;
}

namespace platform {
namespace {

// Pairs the machine type in which libffi passes a kind with the VARIANT type to which the argument
// is converted first.
struct KindTraits {
  ffi_type* ffi;
  VARTYPE type;
};

KindTraits TraitsOf(ValueKind kind) {
  switch (kind) {
    case ValueKind::I1: return {&ffi_type_sint8, VT_I1};
    case ValueKind::I2: return {&ffi_type_sint16, VT_I2};
    case ValueKind::I4: return {&ffi_type_sint32, VT_I4};
    case ValueKind::UI4: return {&ffi_type_uint32, VT_UI4};
    case ValueKind::I8: return {&ffi_type_sint64, VT_I8};
    case ValueKind::R4: return {&ffi_type_float, VT_R4};
    case ValueKind::R8: return {&ffi_type_double, VT_R8};
    case ValueKind::Currency: return {&ffi_type_sint64, VT_CY};
    case ValueKind::Date: return {&ffi_type_double, VT_DATE};
    case ValueKind::Bool: return {&ffi_type_sint16, VT_BOOL};
    case ValueKind::Bstr: return {&ffi_type_pointer, VT_BSTR};
    case ValueKind::Variant: return {&ffi_type_pointer, VT_VARIANT};
    case ValueKind::Pointer: return {&ffi_type_uint64, VT_UI8};
    case ValueKind::Dispatch: return {&ffi_type_pointer, VT_DISPATCH};
    // An interface result is labelled VT_DISPATCH too, which lets InvokeMember call Invoke on a
    // collection that a getter returned.
    case ValueKind::Interface: return {&ffi_type_pointer, VT_DISPATCH};
    case ValueKind::Unknown: return {&ffi_type_pointer, VT_UNKNOWN};
    case ValueKind::None: break;
  }
  return {&ffi_type_void, VT_EMPTY};
}

// One argument of the call: the converted value, and where the function finds it.
struct Argument {
  Variant value;               // The value owns whatever the call uses.
  ComPtr<IUnknown> interface;  // An object is held here, as the interface that the parameter wants.
  void* address = nullptr;     // This is passed where the function takes a pointer.

  HRESULT Take(const ValueInfo& info, const VARIANT& given) {
    if (info.kind == ValueKind::Variant) {
      value = Variant(Dereferenced(given));
      address = static_cast<VARIANT*>(&value);
      return S_OK;
    }
    if (info.kind == ValueKind::Interface || info.kind == ValueKind::Dispatch ||
        info.kind == ValueKind::Unknown) {
      return TakeObject(info, Dereferenced(given));
    }
    // Scripts and many hosts have only signed integers, in which a system colour is negative.
    if (info.kind == ValueKind::UI4 && Dereferenced(given).vt == VT_I4) {
      // The bits stay as they are: -2147483640 reaches the function as 2147483656, which is
      // 0x80000008. Only the tag remains VT_I4, and the call does not look at it.
      value = Variant(Dereferenced(given));
      return S_OK;
    }
    const HRESULT converted = VariantChangeType(value, given, TraitsOf(info.kind).type);
    return FAILED(converted) ? DISP_E_TYPEMISMATCH : S_OK;
  }

  // Makes the argument a place into which the function writes an out parameter or its result.
  void Receive(const ValueInfo& info) {
    // The function writes only the raw value, so the type has to be set here. A Variant is the
    // exception, since the function fills in its type as well.
    value.vt = TraitsOf(info.kind).type;
    // A function that fails without writing leaves a zero or a null pointer here, not a stray one
    // that would later be released.
    value.i8 = 0;
    address = &value.i8;
    if (info.kind == ValueKind::Variant) {
      value.vt = VT_EMPTY;
      address = static_cast<VARIANT*>(&value);
    }
  }

 private:
  HRESULT TakeObject(const ValueInfo& info, const VARIANT& given) {
    // Empty, Null and a null object leave `address` null, and the function receives a null
    // pointer.
    if (given.vt == VT_EMPTY || given.vt == VT_NULL || given.vt == VT_ERROR) return S_OK;
    if (given.vt != VT_DISPATCH && given.vt != VT_UNKNOWN) return DISP_E_TYPEMISMATCH;
    IUnknown* object = given.vt == VT_DISPATCH ? given.dispatch : given.unknown;
    if (!object) return S_OK;
    // The function calls straight through the pointer's virtual table, so it needs exactly the
    // interface that its parameter declares.
    const IID& id = info.kind == ValueKind::Interface  ? *info.interfaceId
                    : info.kind == ValueKind::Dispatch ? IDispatch::iid
                                                       : IUnknown::iid;
    if (FAILED(object->QueryInterface(id, &address))) return DISP_E_TYPEMISMATCH;
    // Takes over the reference that QueryInterface counted; it is released with the arguments,
    // after the call.
    interface = ComPtr<IUnknown>::Adopt(static_cast<IUnknown*>(address));
    return S_OK;
  }
};

bool PassesPointer(const ValueInfo& info) {
  return info.out || info.kind == ValueKind::Variant || info.kind == ValueKind::Interface ||
         info.kind == ValueKind::Dispatch || info.kind == ValueKind::Unknown;
}

// Calls a function of the virtual table; every argument is a machine value or a pointer.
HRESULT CallSlot(IDispatch* object, std::size_t slot, std::vector<ffi_type*>& types,
                 std::vector<void*>& values) {
  ffi_cif call;
  // `types` and `values` must have the same length and order, with the object first as the hidden
  // `this`.
  if (ffi_prep_cif(&call, FFI_DEFAULT_ABI, types.size(), &ffi_type_sint32, types.data()) !=
      FFI_OK) {
    return E_UNEXPECTED;
  }
  void** table;
  // The first word of the object is the pointer to its virtual table.
  std::memcpy(&table, static_cast<void*>(object), sizeof table);
  // libffi widens small integer results to a full ffi_arg, so a variable of only 32 bits could be
  // overrun.
  ffi_arg answer = 0;
  ffi_call(&call, FFI_FN(table[slot]), &answer, values.data());
  return static_cast<HRESULT>(answer);
}

HRESULT CallMember(IDispatch* object, const MemberInfo& member, bool put, const DISPPARAMS& given,
                   VARIANT* result) {
  // A put has one more argument, the new value, which member.result describes.
  const std::size_t count = member.parameters.size() + (put ? 1 : 0);
  if (given.count > count) return DISP_E_BADPARAMCOUNT;

  // The vector gets its full size at once, because `values` and `address` point into its elements
  // and growth would move them.
  std::vector<Argument> arguments(count + 1);  // The last one takes the result.
  std::vector<ffi_type*> types{&ffi_type_pointer};
  std::vector<void*> values{&object};
  for (std::size_t i = 0; i < count; ++i) {
    const ValueInfo& info = i < member.parameters.size() ? member.parameters[i] : member.result;
    Argument& argument = arguments[i];
    const VARIANT missing{VT_ERROR, {}};
    // DISPPARAMS holds the arguments last first: of three given, parameter 0 is arguments[2] and
    // parameter 2 is arguments[0]. Parameters beyond the given count read as `missing`.
    const VARIANT& value = i < given.count ? given.arguments[given.count - 1 - i] : missing;
    if (info.out) {
      argument.Receive(info);
    } else if (value.vt == VT_ERROR) {
      // VT_ERROR marks an argument as left out, whether the caller passed it or the list was
      // short. An optional one then arrives as zero or a null pointer.
      if (!info.optional) return DISP_E_BADPARAMCOUNT;
      argument.value.i8 = 0;
      if (info.kind == ValueKind::Variant)
        argument.address = static_cast<VARIANT*>(&argument.value);
    } else if (const HRESULT taken = argument.Take(info, value); FAILED(taken)) {
      return taken;
    }
    const bool pointer = PassesPointer(info);
    types.push_back(pointer ? &ffi_type_pointer : TraitsOf(info.kind).ffi);
    // libffi wants the address of each argument's value, so a pointer argument is passed as the
    // address of `address`.
    values.push_back(pointer ? static_cast<void*>(&argument.address) : &argument.value.i8);
  }
  Argument& answer = arguments[count];
  if (!put && member.result.kind != ValueKind::None) {
    // The function itself returns an HRESULT, so its result goes through one more pointer at the
    // end.
    answer.Receive(member.result);
    types.push_back(&ffi_type_pointer);
    values.push_back(&answer.address);
  }

  // A property's put follows its get.
  const std::size_t slot = member.slot + (put && (member.flags & kMemberGet) ? 1 : 0);
  const HRESULT called = CallSlot(object, slot, types, values);
  if (FAILED(called)) return called;
  for (std::size_t i = 0; i < given.count; ++i) {
    const VARIANT& target = given.arguments[given.count - 1 - i];
    // Only a by-reference Variant gets the out value back. VariantCopy makes a copy for it, and
    // the original ends with `arguments`.
    if (i < member.parameters.size() && member.parameters[i].out &&
        target.vt == (VT_BYREF | VT_VARIANT)) {
      VariantCopy(static_cast<VARIANT*>(target.byref), &arguments[i].value);
    }
  }
  // Ownership moves to the caller without a copy, and whatever `result` held is overwritten, not
  // freed.
  if (result) *result = answer.value.Detach();
  return called;
}

// A property may stand as two members, one to get and one to put.
const MemberInfo* FindKind(const InterfaceInfo& info, DISPID id, int kinds) {
  for (const InterfaceInfo* i = &info; i; i = i->base) {
    for (const MemberInfo& member : i->members) {
      if (member.id == id && (member.flags & kinds)) return &member;
    }
  }
  return nullptr;
}

}  // namespace

HRESULT InvokeMember(IDispatch* object, const InterfaceInfo& info, DISPID id, std::uint16_t flags,
                     const DISPPARAMS& arguments, VARIANT* result) {
  if (result) *result = {};
  // The call may drop the last outside reference to the object, which must last until the function
  // has returned.
  const ComPtr<IDispatch> keepAlive(object);
  if (flags & DISPATCH_PROPERTYPUT) {
    const MemberInfo* member = FindKind(info, id, kMemberPut);
    if (!member) return DISP_E_MEMBERNOTFOUND;
    // CallMember would accept too few arguments if the rest were optional; a put needs each index
    // and the value.
    if (arguments.count != member->parameters.size() + 1) return DISP_E_BADPARAMCOUNT;
    return CallMember(object, *member, true, arguments, nullptr);
  }
  const MemberInfo* member = FindKind(info, id, kMemberGet | kMemberMethod);
  if (!member) return DISP_E_MEMBERNOTFOUND;

  // Columns("Name") reads the property, then asks the collection for the item.
  if ((member->flags & kMemberGet) && member->parameters.empty() && arguments.count > 0) {
    Variant collection;
    const HRESULT read = CallMember(object, *member, false, {nullptr, 0}, &collection);
    if (FAILED(read)) return read;
    if (collection.vt != VT_DISPATCH || !collection.dispatch) return DISP_E_BADPARAMCOUNT;
    // `collection` holds its reference until this call returns, so the collection outlives the
    // lookup of its item.
    return collection.dispatch->Invoke(DISPID_VALUE, flags, arguments, result);
  }
  return CallMember(object, *member, false, arguments, result);
}

}  // namespace platform
