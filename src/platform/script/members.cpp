/*
 * Words the errors that a script sees when a member fails, and answers which members it may use.
 * DescribeFailedCall joins interface, member and reason, and ReasonOf words some codes differently
 * for a put.
 */
#include "platform/script/members.h"

#include <cstdio>

#include "platform/text/encoding.h"

namespace platform {

namespace {

// InterfaceOf returns a reference to this, so it must outlive the call.
constexpr InterfaceInfo kNoMembers{u"Object", IDispatch::iid, nullptr, {}};

std::string ReasonOf(HRESULT code, bool put) {
  switch (code) {
    case E_NOTIMPL: return " is not implemented";
    case E_OUTOFMEMORY: return ": out of memory";
    case E_INVALIDARG: return ": a value is not allowed";
    case CONNECT_E_NOCONNECTION: return ": the object has no events";
    case DISP_E_OVERFLOW: return ": a value is too large";
    case DISP_E_BADPARAMCOUNT: return ": wrong number of arguments";
    case DISP_E_TYPEMISMATCH:
      return put ? ": the value has the wrong type" : ": an argument has the wrong type";
    case DISP_E_MEMBERNOTFOUND: return put ? " cannot be set" : " cannot be read";
  }
  // The longest result, such as " failed (0x80004005)", takes 20 characters and a terminator.
  char reason[32];
  std::snprintf(reason, sizeof reason, " failed (0x%08X)", static_cast<unsigned>(code));
  return reason;
}

}  // namespace

const InterfaceInfo& InterfaceOf(IDispatch& object) {
  const InterfaceInfo* info = nullptr;
  // A failed query and a successful one that leaves a null pointer both give the empty list.
  return SUCCEEDED(object.GetTypeInfo(&info)) && info ? *info : kNoMembers;
}

bool IsForScripts(const MemberInfo& member, bool withUnderscore) {
  return !(member.flags & kMemberRaw) && (withUnderscore || member.name[0] != u'_');
}

std::u16string DescribeFailedCall(const InterfaceInfo& info, const MemberInfo& member, HRESULT code,
                                  bool isPut) {
  return std::u16string(info.name) + u'.' + member.name + FromUtf8(ReasonOf(code, isPut));
}

}  // namespace platform
