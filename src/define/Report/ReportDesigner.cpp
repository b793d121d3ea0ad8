// Single elements as keyword texts, for designers.
#include <memory>
#include <string>

#include "Reuse/Draw/MoneyColumn.h"
#include "Reuse/Files/TextFile.h"
#include "define/Report/CZRReport.h"
#include "define/Template/CRPropertyDecoderVeltrane.h"
#include "define/Template/CRPropertyEncoderVeltrane.h"
#include "define/Template/CurrentCoders.h"
#include "define/Template/TemplateText.h"
#include "define/Utility/HostMemory.h"
#include "platform/text/locale.h"

namespace ZRDefine {

namespace {

thread_local struct {
  platform::ComPtr<CZRReport> report;
  int uses = 0;
} proxy;

// What _ObjSave and _ObjLoad of all elements work on, one at a time in each thread.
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
  for (platform::Object* const object : objects) object->LeaveModuleUnlocked();
  return report;
}

}  // namespace

std::uint64_t CZRReport::_SystemImage(ZRSystemImage image) const {
  auto* const picture = CZRPicture::OfSystem(image);
  return picture ? reinterpret_cast<std::uintptr_t>(picture->Dispatch()) : 0;
}

std::uint64_t CZRReport::_GetMoneyLabelVarHandle() const {
  return reinterpret_cast<std::uintptr_t>(ZRReuse::MoneyPlaceNames().data());
}

platform::ComPtr<CZRReport> CZRReport::_CreateProxyReport() {
  if (!proxy.report) proxy.report = ReportThatLeavesModuleUnlocked();
  ++proxy.uses;
  return proxy.report;
}

void CZRReport::_DestroyProxyReport() {
  if (proxy.uses > 0 && --proxy.uses == 0) proxy.report.reset();
}

void CZRReport::_ObjSaveBegin() {
  transfer.writer = std::make_unique<CRPropertyEncoderVeltrane>();
  CurrentPropertyEncoder = transfer.writer.get();
}

HRESULT CZRReport::_ObjSaveEnd(std::uint64_t& address, std::int32_t& size) {
  if (!transfer.writer) return E_UNEXPECTED;
  const auto text = transfer.writer->GetText();
  GiveBytes(BytesOfText(text), address, size);
  CurrentPropertyEncoder = nullptr;
  transfer.writer.reset();
  Reset();
  return S_OK;
}

void CZRReport::_ObjLoadBegin(std::uint64_t address, std::int32_t size) {
  transfer.text = ZRReuse::TextOfUtf16(BytesAt(address, size));
  // Without the last line's break the reader's end is that of the last element.
  transfer.reader = std::make_unique<CRPropertyDecoderVeltrane>(platform::Trim(transfer.text));
  CurrentPropertyDecoder = transfer.reader.get();
}

bool CZRReport::_ObjLoadEof() const { return !transfer.reader || transfer.reader->AtEndOfText(); }

void CZRReport::_ObjLoadEnd() {
  CurrentPropertyDecoder = nullptr;
  transfer.reader.reset();
  Reset();
}

HRESULT CZRReport::_ObjSave() {
  if (!CurrentPropertyEncoder) return E_UNEXPECTED;
  WriteTemplateHeader(*CurrentPropertyEncoder);
  SaveProperties(*CurrentPropertyEncoder);
  return S_OK;
}

HRESULT CZRReport::_ObjLoad() {
  if (!CurrentPropertyDecoder) return E_UNEXPECTED;
  Clear();
  if (!ReadTemplateHeader(*CurrentPropertyDecoder)) return E_FAIL;
  LoadProperties(*CurrentPropertyDecoder);
  return S_OK;
}

}  // namespace ZRDefine
