#include "platform/script/vbscript/err_object.h"

#include "platform/com/variant.h"

namespace platform::vbscript {

namespace {

enum Member : DISPID { kNumber = DISPID_VALUE, kDescription, kSource, kClear, kRaise };

constexpr MemberInfo kMembers[] = {
    {u"Number", kNumber, kMemberGet | kMemberPut, 0, {}, {}},
    {u"Description", kDescription, kMemberGet | kMemberPut, 0, {}, {}},
    {u"Source", kSource, kMemberGet | kMemberPut, 0, {}, {}},
    {u"Clear", kClear, kMemberMethod, 0, {}, {}},
    {u"Raise", kRaise, kMemberMethod, 0, {}, {}}};
constexpr InterfaceInfo kInfo{u"Err", IDispatch::iid, nullptr, kMembers};

// Gives the argument at that place, from 0, as that type. It is empty when it can't be had so.
Variant ArgumentAs(const DISPPARAMS& arguments, std::uint32_t place, VARTYPE type) {
  Variant value;
  if (place < arguments.count) {
    VariantChangeType(value, arguments.arguments[arguments.count - 1 - place], type);
  }
  return value;
}

}  // namespace

ErrObject::ErrObject() : DispatchObject(kInfo) {}

HRESULT ErrObject::Raise(const DISPPARAMS& arguments) {
  const Variant number = ArgumentAs(arguments, 0, VT_I4);
  if (!number.vt || number.i4 == 0) return E_INVALIDARG;
  const auto text = [&](std::uint32_t place, std::u16string_view whenMissing) {
    const Variant given = ArgumentAs(arguments, place, VT_BSTR);
    return std::u16string(given.vt ? ViewOf(given.bstr) : whenMissing);
  };
  Last = {.number = number.i4,
          .description = text(2, DescriptionOf(number.i4)),
          .source = text(1, u"")};
  return kRaised;
}

HRESULT ErrObject::Invoke(DISPID member, std::uint16_t flags, const DISPPARAMS& arguments,
                          VARIANT* result) {
  if (member == kRaise) return Raise(arguments);
  std::u16string& text = member == kSource ? Last.source : Last.description;
  if (member == kClear) {
    Last = {};
  } else if (flags & DISPATCH_PROPERTYPUT) {
    const Variant value = ArgumentAs(arguments, 0, member == kNumber ? VT_I4 : VT_BSTR);
    if (!value.vt) return DISP_E_TYPEMISMATCH;
    member == kNumber ? void(Last.number = value.i4) : void(text = ViewOf(value.bstr));
  } else if (result) {
    *result = (member == kNumber ? Variant(Last.number) : Variant(text)).Detach();
  }
  return S_OK;
}

}  // namespace platform::vbscript
