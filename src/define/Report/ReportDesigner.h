// The base class of CZRReport with the members that only a designer program calls.
//
// A designer moves single elements through keyword texts: between Begin and End it calls _ObjSave
// or _ObjLoad of each. End resets the report on which it is called, so the designer calls it on the
// proxy report, which all designers of a thread share.
#pragma once

#include <cstdint>

#include "platform/com/pointer.h"
#include "zregn6.h"

namespace ZRDefine {

class CZRReport;

class ReportDesigner {
 public:
  void _AttachDesigner(IDispatch* designer) { designer_ = designer; }
  bool HasOwnDesigner() const { return designer_ != nullptr; }
  // Answers the report's own designer, else that of the nearest report around it, else null.
  IDispatch* GetAttachedDesigner() const;
  void Design(VARIANT_BOOL /*modal*/, VARIANT_BOOL /*maximized*/) {}  // It has no effect.

  // These answer addresses: of a built-in picture object, of the names of an amount's places, and
  // of the loaded language library, which is 0 while the engine's own texts are in use.
  std::uint64_t _SystemImage(ZRSystemImage image) const;
  std::uint64_t _GetMoneyLabelVarHandle() const;
  std::uint64_t _ResHinst() const;

  platform::ComPtr<CZRReport> _CreateProxyReport();
  void _DestroyProxyReport();
  void _ObjSaveBegin();
  HRESULT _ObjSaveEnd(std::uint64_t& address, std::int32_t& size);  // The caller frees the block.
  void _ObjLoadBegin(std::uint64_t address, std::int32_t size);
  bool _ObjLoadEof() const;
  void _ObjLoadEnd();

 protected:
  explicit ReportDesigner(CZRReport& report) : report_(report) {}

 private:
  CZRReport& report_;
  IDispatch* designer_ = nullptr;  // The report holds no reference to it.
};

}  // namespace ZRDefine
