// How objects behind IDispatch appear in a script: each as one script object (a proxy) whose
// members follow from the interface's table. Names are found without regard to case, indexed
// properties are called, a collection is called for its default member.
//
// Duktape leaves a native function by longjmp when it raises an error, and knows nothing of C++
// exceptions. So every native function has two layers: the outer one holds plain data only and
// calls Duktape, the inner one (a step, see Answer) is C++ and calls nothing of Duktape that can
// raise an error.
//
// The script objects form a weak table. It learns of their end from the heap's own free function,
// for a proxy has no finalizer, and one on the proxy's target may run too late.
#pragma once

#include <duktape.h>

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "platform/com/type_info.h"
#include "platform/com/variant.h"
#include "platform/script/engine.h"
#include "platform/script/values.h"

namespace platform {

// Runs a body of plain data that calls Duktape, for callers with destructors. Answers false when
// the body raised an error. That error, or the results, are on the stack.
template <class Body>
bool RunProtected(duk_context* heap, duk_idx_t results, Body body) {
  const auto call = [](duk_context* inner, void* data) {
    return (*static_cast<Body*>(data))(inner);
  };
  return duk_safe_call(heap, call, &body, 0, results) == DUK_EXEC_SUCCESS;
}

class ScriptBinding {
 public:
  explicit ScriptBinding(ScriptOptions options);
  ScriptBinding(const ScriptBinding&) = delete;
  ScriptBinding& operator=(const ScriptBinding&) = delete;

  duk_context* Heap() const { return heap_.get(); }
  // Answers the member that scripts reach by a name, or null.
  const MemberInfo* FindMember(const InterfaceInfo& info, std::u16string_view name) const;

  // The functions below may raise an error, so only frames without destructors may call them.
  static void Push(duk_context* heap, const VARIANT& value);
  static void Lend(duk_context* heap, IDispatch* object, const char* name, bool isSender);
  // Calls the function below the arguments. The last of them lends its members first meanwhile.
  static void CallAsSender(duk_context* heap, duk_idx_t argumentCount);
  static void ShowLentMembers(duk_context* heap, bool show);
  // Raises the error that a handler has left, or the one that ends a stopped script.
  static void RaisePending(duk_context* heap);

  // Pushes the object that has the lineNumber and fileName of an error.
  static void PushPlaceOf(duk_context* heap, duk_idx_t error);
  // The error on top of the stack goes on in the script that caused the event.
  static void KeepHandlerError(duk_context* heap);
  void Stop() { stopped_ = true; }

  // Lets go of the objects whose script objects are gone. They are kept until then because the
  // heap frees its objects in the midst of its work, and their destructors may do anything.
  void ReleaseFreed() noexcept;

 private:
  // A type holds what the script objects of one interface share.
  struct Type {
    const InterfaceInfo* info;
    bool callable = false;  // The default member takes arguments.
    void* handler = nullptr;
    void* target = nullptr;
    // For each spelling that was used it has a function, or a property's MemberInfo.
    void* members = nullptr;
  };
  struct Entry {
    ComPtr<IDispatch> object;
    IUnknown* identity;
    Type* type;
  };
  struct HeapEnd {
    void operator()(duk_context* heap) const { duk_destroy_heap(heap); }
  };

  static ScriptBinding& Of(duk_context* heap);
  static void Free(void* binding, void* block);
  void Prepare();

  template <class Step>
  static duk_ret_t Answer(duk_context* heap, Step step);
  template <class Step>
  bool Try(Step& step) noexcept;

  static duk_ret_t ReadMember(duk_context* heap);
  static duk_ret_t WriteMember(duk_context* heap);
  static duk_ret_t HasMember(duk_context* heap);
  static duk_ret_t ListMembers(duk_context* heap);
  template <std::uint16_t flags>
  static duk_ret_t CallMember(duk_context* heap);
  static duk_ret_t CallDefault(duk_context* heap);
  static duk_ret_t CreateObject(duk_context* heap);
  static duk_ret_t LocalOffset(duk_context* heap);
  static duk_ret_t ParseDate(duk_context* heap);
  static duk_ret_t LocalText(duk_context* heap);
  static duk_ret_t LocalNumber(duk_context* heap);

  static void PushObject(duk_context* heap, IDispatch* object);
  static void MakeHandler(duk_context* heap, Type& type);
  static bool PushMember(duk_context* heap, const Type& type, duk_idx_t name);

  static bool TakesArguments(const MemberInfo& member);
  bool Reaches(const MemberInfo& member) const;
  const MemberInfo* FindSpelling(const InterfaceInfo& info, std::string_view name,
                                 bool& put) const noexcept;
  Type* TypeOf(IDispatch* object) noexcept;
  const Entry* Find(const void* scriptObject) const;
  void* ScriptObjectOf(IDispatch* object) const noexcept;
  bool Remember(void* scriptObject, IDispatch* object, Type& type) noexcept;

  // Converts the value at that index of the stack, as objects take it.
  Variant Value(duk_idx_t index);
  Variant Invoke(IDispatch* object, const InterfaceInfo& info, const MemberInfo& member,
                 std::uint16_t flags, duk_idx_t first, duk_idx_t count);

  const ScriptOptions options_;
  std::unordered_map<const InterfaceInfo*, Type> types_;
  std::unordered_map<const void*, Entry> entries_;  // The key is the script object.
  std::unordered_map<IUnknown*, void*> scriptObjects_;
  std::vector<ComPtr<IDispatch>> freed_;
  duk_uarridx_t handlerCount_ = 0;
  bool stopped_ = false, handlerFailed_ = false;

  // A step leaves these three for its outer layer.
  Variant result_;
  std::string text_;  // It is the text of the result or of the failure.
  HRESULT failureCode_ = S_OK;

  // These are functions of prelude.h.
  void *makeDate_ = nullptr, *plainValue_ = nullptr, *lend_ = nullptr, *makePlaces_ = nullptr,
       *callAsSender_ = nullptr;

  std::unique_ptr<duk_context, HeapEnd> heap_;  // It stands last, so that it ends first.
};

}  // namespace platform
