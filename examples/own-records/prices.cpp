// A host that gives a report its records when the report asks for them, and writes ./prices.pdf.
//   prices [TEMPLATE]
#include <platform/com/pointer.h>
#include <platform/com/text.h>
#include <zregn6.h>

#include <filesystem>

using platform::BstrArg, platform::ComPtr;

// Events arrive as calls of Invoke, each with its own id. This sink outlives its connection, so it
// counts no references.
class Events final : public IDispatch {
 public:
  explicit Events(IZorbelReport& report) : report_(report) {}

  HRESULT Invoke(DISPID event, std::uint16_t, const DISPPARAMS&, VARIANT*) override {
    if (event == _IZorbelReportEvents::FetchRecord) AppendRecords();
    return S_OK;
  }

  HRESULT QueryInterface(const IID& id, void** result) override {
    *result = id == IUnknown::iid || id == IDispatch::iid ? this : nullptr;
    return *result ? S_OK : E_NOINTERFACE;
  }
  std::uint32_t AddRef() override { return 1; }
  std::uint32_t Release() override { return 1; }
  HRESULT GetTypeInfo(const InterfaceInfo**) override { return E_NOTIMPL; }
  HRESULT GetIDOfName(const char16_t*, DISPID*) override { return E_NOTIMPL; }

 private:
  void AppendRecords() {
    ComPtr<IZRDetailGrid> grid;
    ComPtr<IZRRecordset> records;
    ComPtr<IZRField> name, price;
    report_.get_DetailGrid(grid.Out());
    grid->get_Recordset(records.Out());
    records->FieldByName(BstrArg(u"Tea"), name.Out());
    records->FieldByName(BstrArg(u"Price"), price.Out());

    const struct {
      const char16_t* name;
      double price;
    } teas[] = {{u"Dragon Well", 38.5}, {u"Keemun Black", 18}, {u"Big Red Robe", 1250}};
    for (const auto& tea : teas) {
      records->Append();
      name->put_AsString(BstrArg(tea.name));
      price->put_AsFloat(tea.price);
      records->Post();
    }
  }

  IZorbelReport& report_;
};

int main(int count, char** arguments) {
  ZRSetLocale(0x409);  // English messages, and dollars for "$" in a format

  ComPtr<IClassFactory> factory;
  ComPtr<IZorbelReport> report;
  if (FAILED(DllGetClassObject(CLSID_ZorbelReport, IClassFactory::iid, (void**)factory.Out())) ||
      FAILED(factory->CreateInstance(nullptr, IZorbelReport::iid, (void**)report.Out()))) {
    return 1;
  }
  // Where a call answers false, the engine has told the user why.
  const std::filesystem::path file = count > 1 ? arguments[1] : "prices.zrf";
  VARIANT_BOOL succeeded = 0;
  report->LoadFromFile(BstrArg(file.u16string()), &succeeded);
  if (!succeeded) return 1;

  Events events(*report);
  ComPtr<IConnectionPoint> point;
  std::uint32_t cookie = 0;
  platform::QueryFor<IConnectionPointContainer>(report.get())
      ->FindConnectionPoint(IDispatch::iid, point.Out());
  point->Advise(&events, &cookie);
  report->ExportDirect(zretPDF, BstrArg(u"./prices.pdf"), false, false, &succeeded);
  point->Unadvise(cookie);
  return succeeded ? 0 : 1;
}
