/*
 * Serves a designer program: it finds the designer in charge, hands out addresses as integers,
 * shares one proxy report per thread, and moves elements as text. The proxy and the transfer are
 * thread-local, so Begin, the elements' calls and End must come on the same thread. Begin sets the
 * current encoder or decoder that the elements use, and End clears it and resets the report.
 */
#include "define/Report/ReportDesigner.h"

#include <memory>
#include <string>

#include "Reuse/Draw/MoneyColumn.h"
#include "Reuse/Files/TextFile.h"
#include "Reuse/Messages/Language.h"
#include "define/Report/CZRReport.h"
#include "define/Template/CRPropertyDecoderVeltrane.h"
#include "define/Template/CRPropertyEncoderVeltrane.h"
#include "define/Template/CurrentCoders.h"
#include "define/Utility/HostMemory.h"
#include "platform/text/locale.h"

namespace ZRDefine {

namespace {

thread_local struct {
  platform::ComPtr<CZRReport> report;
  int uses = 0;
} proxy;

// _ObjSave and _ObjLoad of all elements work on these. A thread has one transfer at a time.
thread_local struct {
  std::unique_ptr<CRPropertyEncoderVeltrane> writer;
  std::u16string text;
  std::unique_ptr<CRPropertyDecoderVeltrane> reader;
} transfer;

// The engine itself keeps the proxy report, so it must not keep the engine loaded.
platform::ComPtr<CZRReport> ReportThatLeavesModuleUnlocked() {
  auto report = CZRReport::Create();
  const std::initializer_list<platform::Object*> objects = {report.get(),
                                                            report->Font.get(),
                                                            report->Printer.get(),
                                                            report->ImageList.get(),
                                                            report->ReportHeaders.get(),
                                                            report->ReportFooters.get(),
                                                            report->Parameters.get(),
                                                            report->FloatControls.get()};
  // The list holds the report and objects that belong to it. One that is left out could still keep
  // the engine loaded.
  for (platform::Object* const object : objects) object->LeaveModuleUnlocked();
  return report;
}

}  // namespace

IDispatch* ReportDesigner::GetAttachedDesigner() const {
  for (const CZRReport* report = &report_; report; report = report->ParentReport.get()) {
    if (report->designer_) return report->designer_;
  }
  return nullptr;
}

std::uint64_t ReportDesigner::_SystemImage(ZRSystemImage image) const {
  auto* const picture = CZRPicture::OfSystem(image);
  return picture ? reinterpret_cast<std::uintptr_t>(picture->Dispatch()) : 0;
}

std::uint64_t ReportDesigner::_GetMoneyLabelVarHandle() const {
  return reinterpret_cast<std::uintptr_t>(ZRReuse::MoneyPlaceNames().data());
}

std::uint64_t ReportDesigner::_ResHinst() const {
  return reinterpret_cast<std::uintptr_t>(ZRReuse::GetLanguageLibrary());
}

platform::ComPtr<CZRReport> ReportDesigner::_CreateProxyReport() {
  // Two designers bring uses to 2. The first _DestroyProxyReport leaves 1 and the report stays;
  // the second reaches 0 and releases it. A surplus call finds 0 and changes nothing.
  if (!proxy.report) proxy.report = ReportThatLeavesModuleUnlocked();
  ++proxy.uses;
  return proxy.report;
}

void ReportDesigner::_DestroyProxyReport() {
  if (proxy.uses > 0 && --proxy.uses == 0) proxy.report.reset();
}

void ReportDesigner::_ObjSaveBegin() {
  // A Begin without an End before it replaces the former writer, and the text gathered there is
  // lost.
  transfer.writer = std::make_unique<CRPropertyEncoderVeltrane>();
  CurrentPropertyEncoder = transfer.writer.get();
}

HRESULT ReportDesigner::_ObjSaveEnd(std::uint64_t& address, std::int32_t& size) {
  // Without a Begin the address and size stay untouched, and the report isn't reset.
  if (!transfer.writer) return E_UNEXPECTED;
  const auto text = transfer.writer->GetText();
  GiveBytes(BytesOfText(text), address, size);
  // The pointer is cleared before its writer is destroyed, so it doesn't point at a dead object.
  CurrentPropertyEncoder = nullptr;
  transfer.writer.reset();
  report_.Reset();
  return S_OK;
}

void ReportDesigner::_ObjLoadBegin(std::uint64_t address, std::int32_t size) {
  transfer.text = ZRReuse::TextOfUtf16(BytesAt(address, size));
  // Without the last line's break the reader's end is that of the last element.
  transfer.reader = std::make_unique<CRPropertyDecoderVeltrane>(platform::Trim(transfer.text));
  CurrentPropertyDecoder = transfer.reader.get();
}

bool ReportDesigner::_ObjLoadEof() const {
  // Without a reader this answers true, so a loop that loads until the end stops at once.
  return !transfer.reader || transfer.reader->AtEndOfText();
}

// Unlike _ObjSaveEnd, this resets the report even if no Begin came before.
void ReportDesigner::_ObjLoadEnd() {
  CurrentPropertyDecoder = nullptr;
  transfer.reader.reset();
  report_.Reset();
}

}  // namespace ZRDefine
