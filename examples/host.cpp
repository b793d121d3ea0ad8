// The invoice of another order, from C++.
#include <platform/com/pointer.h>
#include <platform/com/text.h>
#include <zregn6.h>

using platform::BstrArg, platform::ComPtr;

int main() {
  ComPtr<IClassFactory> factory;
  ComPtr<IZorbelReport> report;
  if (FAILED(DllGetClassObject(CLSID_ZorbelReport, IClassFactory::iid, (void**)factory.Out())) ||
      FAILED(factory->CreateInstance(nullptr, IZorbelReport::iid, (void**)report.Out()))) {
    return 1;
  }

  // Where a call answers false, the engine has told the user why.
  VARIANT_BOOL succeeded = 0;
  report->LoadFromFile(BstrArg(u"examples/invoice.zrf"), &succeeded);
  if (!succeeded) return 1;

  ComPtr<IZRParameter> order;
  report->ParameterByName(BstrArg(u"OrderNo"), order.Out());
  order->put_AsInteger(26112);

  ComPtr<IZRExportOption> option;
  report->PrepareExport(zretPDF, option.Out());
  option->put_FileName(BstrArg(u"out/invoice-26112.pdf"));
  platform::QueryFor<IZRE2PDFOption>(option.get())->put_FontEmbedding(true);
  report->Export(false, &succeeded);
  return succeeded ? 0 : 1;
}
