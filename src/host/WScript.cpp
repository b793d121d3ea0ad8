/*
 * Answers a script's calls on its host object. Invoke gets a member number and leads it to a
 * helper, which checks the arguments and answers with an HRESULT. Since arguments are stored last
 * first, the helpers find the first one at the highest index. Echo writes to stdout, while event
 * connections and the end of the run go to the script engine that the object refers to. Controls
 * that got a window are held in shown_ until the window ends or this object is destroyed.
 */
#include "host/WScript.h"

#include <cstdio>
#include <stdexcept>

#include "host/ShownControl.h"
#include "host/activation.h"
#include "platform/text/encoding.h"

namespace {

using platform::Variant;

enum : DISPID {
  kEcho = 1,
  kArguments,
  kConnectObject,
  kDisconnectObject,
  kQuit,
  kShowControl,
  kSleep,
  kLength
};

constexpr MemberInfo kMembers[] = {
    {u"Echo", kEcho, kMemberMethod, 0, {}, {}},
    {u"Arguments", kArguments, kMemberGet, 0, {}, {}},
    {u"ConnectObject", kConnectObject, kMemberMethod, 0, {}, {}},
    {u"DisconnectObject", kDisconnectObject, kMemberMethod, 0, {}, {}},
    {u"Quit", kQuit, kMemberMethod, 0, {}, {}},
    {u"ShowControl", kShowControl, kMemberMethod, 0, {}, {}},
    {u"Sleep", kSleep, kMemberMethod, 0, {}, {}},
};
constexpr InterfaceInfo kInfo{u"WScript", IDispatch::iid, nullptr, kMembers};

constexpr ValueInfo kIndex[] = {{ValueKind::I4}};
// Item is the default member through DISPID_VALUE. length and Count share one id, so a single
// branch of Invoke serves both.
constexpr MemberInfo kArgumentMembers[] = {
    {u"Item", DISPID_VALUE, kMemberGet, 0, {}, kIndex},
    {u"length", kLength, kMemberGet, 0, {}, {}},
    {u"Count", kLength, kMemberGet, 0, {}, {}},
};
constexpr InterfaceInfo kArgumentInfo{u"Arguments", IDispatch::iid, nullptr, kArgumentMembers};

class Arguments final : public platform::DispatchObject {
 public:
  explicit Arguments(std::vector<std::u16string> texts)
      : DispatchObject(kArgumentInfo), texts_(std::move(texts)) {}

 private:
  HRESULT Invoke(DISPID member, std::uint16_t flags, const DISPPARAMS& arguments,
                 VARIANT* result) override {
    // A plain read may pass get and method together, 1 + 2 = 3, so the put bit is tested by itself
    // instead of comparing all of flags.
    if (flags & DISPATCH_PROPERTYPUT) return DISP_E_MEMBERNOTFOUND;
    if (member == kLength) {
      *result = Variant(static_cast<std::int32_t>(texts_.size())).Detach();
      return S_OK;
    }
    Variant index;
    if (arguments.count != 1) return DISP_E_BADPARAMCOUNT;
    if (FAILED(VariantChangeType(index, arguments.arguments[0], VT_I4))) return DISP_E_TYPEMISMATCH;
    // With two texts the indexes 0 and 1 pass, while 2 and -1 give E_INVALIDARG.
    if (index.i4 < 0 || static_cast<std::size_t>(index.i4) >= texts_.size()) return E_INVALIDARG;
    *result = Variant(texts_[static_cast<std::size_t>(index.i4)]).Detach();
    return S_OK;
  }

  const std::vector<std::u16string> texts_;
};

std::string TextOf(const VARIANT& value) {
  switch (value.vt) {
    case VT_EMPTY: return "undefined";
    case VT_NULL: return "null";
    case VT_BOOL: return value.boolean ? "true" : "false";
    case VT_DISPATCH: {
      const InterfaceInfo* info = nullptr;
      value.dispatch->GetTypeInfo(&info);
      return "[object " + (info ? platform::ToUtf8(info->name) : "Object") + "]";
    }
  }
  Variant text;
  VariantChangeType(text, value, VT_BSTR);
  return platform::ToUtf8(platform::ViewOf(text.vt == VT_BSTR ? text.bstr : nullptr));
}

HRESULT Echo(const DISPPARAMS& arguments) {
  std::string line;
  // Counts down because the first argument is stored last. For Echo("a", 5) the count is 2: i = 1
  // adds "a" and a space, then i = 0 adds "5" and the newline.
  for (std::uint32_t i = arguments.count; i-- > 0;) {
    line += TextOf(arguments.arguments[i]);
    line += i ? ' ' : '\n';
  }
  if (line.empty()) line = '\n';
  std::fwrite(line.data(), 1, line.size(), stdout);
  return std::fflush(stdout) == 0 && !std::ferror(stdout) ? S_OK : E_FAIL;
}

HRESULT Sleep(const DISPPARAMS& arguments) {
  if (arguments.count != 1) return DISP_E_BADPARAMCOUNT;
  Variant time;
  if (FAILED(VariantChangeType(time, arguments.arguments[0], VT_I4))) return DISP_E_TYPEMISMATCH;
  ProcessEvents(time.i4);
  return S_OK;
}

}  // namespace

WScript::WScript(platform::ScriptEngine& engine, std::vector<std::u16string> arguments)
    : DispatchObject(kInfo),
      engine_(engine),
      arguments_(platform::ComPtr<IDispatch>::Adopt(new Arguments(std::move(arguments)))) {}

WScript::~WScript() {
  // Each entry holds its control while the control holds the entry as its site. LetGo breaks that
  // ring; dropping the list alone could leave both alive.
  for (const auto& control : shown_) control->LetGo();
}

HRESULT WScript::Invoke(DISPID member, std::uint16_t flags, const DISPPARAMS& arguments,
                        VARIANT* result) {
  if (flags & DISPATCH_PROPERTYPUT) return DISP_E_MEMBERNOTFOUND;
  if (member == kEcho) return Echo(arguments);
  if (member == kArguments) {
    *result = Variant(arguments_.get()).Detach();
    return S_OK;
  }
  if (member == kQuit) return Quit(arguments);
  if (member == kShowControl) return ShowControl(arguments);
  if (member == kSleep) return Sleep(arguments);

  // The remaining two members, ConnectObject and DisconnectObject, take an object first.
  const std::uint32_t count = member == kConnectObject ? 2 : 1;
  if (arguments.count != count) return DISP_E_BADPARAMCOUNT;
  // ConnectObject(object, "prefix_") has the object at index 1 and the prefix at 0, while
  // DisconnectObject(object) has it at 0; count - 1 fits both.
  const VARIANT& object = arguments.arguments[count - 1];
  if (object.vt != VT_DISPATCH || !object.dispatch) return DISP_E_TYPEMISMATCH;
  if (member == kDisconnectObject) {
    engine_.DisconnectEvents(object.dispatch);
    return S_OK;
  }
  const VARIANT& prefix = arguments.arguments[0];
  if (prefix.vt != VT_BSTR) return DISP_E_TYPEMISMATCH;
  return engine_.ConnectEvents(object.dispatch, platform::ViewOf(prefix.bstr));
}

// The arguments are the control, its width and its height.
HRESULT WScript::ShowControl(const DISPPARAMS& arguments) {
  if (arguments.count != 3) return DISP_E_BADPARAMCOUNT;
  const VARIANT& object = arguments.arguments[2];
  const auto control =
      platform::QueryFor<IControlWindow>(object.vt == VT_DISPATCH ? object.dispatch : nullptr);
  Variant width, height;
  if (!control || FAILED(VariantChangeType(width, arguments.arguments[1], VT_I4)) ||
      FAILED(VariantChangeType(height, arguments.arguments[0], VT_I4))) {
    return DISP_E_TYPEMISMATCH;
  }
  // The window has to be made first, since ShownControl::Keep needs a control that already has
  // one.
  const HRESULT answer = control->CreateControlWindow(nullptr, width.i4, height.i4, nullptr);
  // The script gets the exception's text as its error.
  if (answer == E_FAIL) {
    throw std::runtime_error("WScript.ShowControl: there is no display, or no libzregn6ui.so");
  }
  if (SUCCEEDED(answer)) {
    // An entry whose window has ended has let go of its control but stays in the list, so such
    // entries are swept out before a new one is added.
    std::erase_if(shown_, [](const auto& shown) { return !shown->HasWindow(); });
    shown_.push_back(ShownControl::Keep(*control));
  }
  return answer;
}

HRESULT WScript::Quit(const DISPPARAMS& arguments) {
  Variant code(0);
  if (arguments.count > 0 && FAILED(VariantChangeType(code, arguments.arguments[0], VT_I4))) {
    return DISP_E_TYPEMISMATCH;
  }
  // This is reached only after the conversion worked, so a refused Quit leaves the run going.
  // Quit() without a code stores 0, which still marks the optional as set for RunScripts.
  exitCode = code.i4;
  engine_.Stop();
  return S_OK;
}
