// The functions that convert values, ask for their types and deal with arrays, and the few that
// reach outside of the script.
#include "platform/script/members.h"
#include "platform/script/vbscript/builtins.h"
#include "platform/script/vbscript/world.h"

namespace platform::vbscript {

namespace {

template <VARTYPE type>
Value Convert(const Arguments& a) {
  return a[0].As(type);
}

// Compares the exact type and converts nothing, so the text "1" is no number here.
template <VARTYPE type>
Value HasType(const Arguments& a) {
  return a[0].Type() == type;
}

// Tries the conversion and drops its result. Just an Error counts as a no, and other exceptions
// pass through.
bool Converts(const Value& value, VARTYPE type) try {
  value.As(type);
  return true;
} catch (const Error&) {
  return false;
}

// A date is ruled out before the conversion is tried.
Value IsNumeric(const Arguments& a) { return a[0].Type() != VT_DATE && Converts(a[0], VT_R8); }
Value IsDate(const Arguments& a) {
  // Besides dates, just texts are tried, so a plain number is no date.
  return a[0].Type() == VT_DATE || (a[0].IsText() && Converts(a[0], VT_DATE));
}

Value TypeName(const Arguments& a) {
  switch (a[0].Type()) {
    case VT_EMPTY: return u"Empty";
    case VT_NULL: return u"Null";
    case VT_BOOL: return u"Boolean";
    case VT_UI1: return u"Byte";
    case VT_I2: return u"Integer";
    case VT_I4: return u"Long";
    case VT_R4: return u"Single";
    case VT_R8: return u"Double";
    case VT_CY: return u"Currency";
    case VT_DATE: return u"Date";
    case VT_BSTR: return u"String";
    // An object gives the name of its interface, and an empty reference gives "Nothing". Types
    // without a case here end as "Error".
    case VT_DISPATCH: return a[0].GetObject() ? InterfaceOf(*a[0].GetObject()).name : u"Nothing";
    case VT_ARRAY | VT_VARIANT: return u"Variant()";
    case VT_ARRAY | VT_UI1: return u"Byte()";
  }
  return u"Error";
}

Value MakeArray(const Arguments& a) {
  std::vector<Value> items;
  // The items keep the order of the arguments. Without arguments the array is empty.
  for (std::size_t i = 0; i < a.Count(); ++i) items.push_back(a[i]);
  return Array::Of(std::move(items));
}

Value UpperBound(const Arguments& a) {
  const Indexes& bounds = a[0].GetArray().UpperBounds;
  const std::int32_t dimension = a.Long(1, 1);
  // Dimensions count from 1 and have one upper bound each. With the bounds 3 and 4, dimension 2
  // reads bounds[1] and gives 4, while 0 and 3 fail.
  if (dimension < 1 || dimension > std::ssize(bounds)) Fail(kOutOfRange);
  return bounds[dimension - 1];
}

Value LowerBound(const Arguments& a) {
  // The call is made for its checks alone, so LBound fails for the same arguments as UBound. The
  // lower bound itself is 0 in each dimension.
  UpperBound(a);
  return 0;
}

Value ShowMessage(const Arguments& a) {
  // The callback is optional. Without it the text isn't even read, and the script goes on with the
  // same answer.
  if (a.Shared.Options.showMessage) a.Shared.Options.showMessage(a.Text(0));
  return Value::Whole(1);  // The answer is vbOK, the only button.
}

// Stands in the table for functions that are known by name but fail with this number when they are
// called.
template <ErrorNumber number>
Value Refuse(const Arguments&) {
  Fail(number);
}

using enum Builtin::Kind;

// The rows with TakesObjects examine the value itself or, as Array does, keep it. VarType gives
// the VARTYPE as a number, so a text gives 8. MsgBox accepts five arguments but uses the first.
// The refused functions ask for no argument, so a call without one gets their own error too.
constexpr Builtin kFunctions[] = {
    {u"CBool", 1, 1, Convert<VT_BOOL>},
    {u"CByte", 1, 1, Convert<VT_UI1>},
    {u"CInt", 1, 1, Convert<VT_I2>},
    {u"CLng", 1, 1, Convert<VT_I4>},
    {u"CSng", 1, 1, Convert<VT_R4>},
    {u"CDbl", 1, 1, Convert<VT_R8>},
    {u"CCur", 1, 1, Convert<VT_CY>},
    {u"CDate", 1, 1, Convert<VT_DATE>},
    {u"CStr", 1, 1, Convert<VT_BSTR>},
    {u"IsEmpty", 1, 1, HasType<VT_EMPTY>, TakesObjects},
    {u"IsNull", 1, 1, HasType<VT_NULL>, TakesObjects},
    {u"IsObject", 1, 1, HasType<VT_DISPATCH>, TakesObjects},
    {u"IsArray", 1, 1, HasType<VT_ARRAY | VT_VARIANT>, TakesObjects},
    {u"IsNumeric", 1, 1, IsNumeric, TakesObjects},
    {u"IsDate", 1, 1, IsDate, TakesObjects},
    {u"TypeName", 1, 1, TypeName, TakesObjects},
    {u"VarType", 1, 1, [](const Arguments& a) { return Value::Whole(a[0].Type()); }, TakesObjects},
    {u"Array", 0, SIZE_MAX, MakeArray, TakesObjects},
    {u"LBound", 1, 2, LowerBound},
    {u"UBound", 1, 2, UpperBound},
    {u"MsgBox", 1, 5, ShowMessage},
    {u"CreateObject", 0, 2, Refuse<kCannotCreateObject>},
    {u"GetObject", 0, 2, Refuse<kCannotCreateObject>},
    {u"Eval", 0, 1, Refuse<kNotSupported>},
    {u"Execute", 0, 1, Refuse<kNotSupported>},
    {u"ExecuteGlobal", 0, 1, Refuse<kNotSupported>},
    {u"GetRef", 0, 1, Refuse<kNotSupported>},
};

}  // namespace

std::span<const Builtin> TypeFunctions() { return kFunctions; }

}  // namespace platform::vbscript
