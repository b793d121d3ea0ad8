// A member that an engine class lacks, or has in a form that its shell can't call, compiles all the
// same and answers "not implemented". So this test calls every member of the type library as a host
// does, on a live object of every class.
#include <gmock/gmock.h>

#include <set>

#include "define/Report/CZRReport.h"
#include "enum_values.h"
#include "platform/com/control.h"
#include "platform/script/engine.h"
#include "platform/text/encoding.h"
#include "support/bitmap_window.h"
#include "support/temporary_folder.h"
#include "type_library.h"
#include "user_texts.h"

using platform::ComPtr, platform::ToUtf8, platform::Variant;

namespace {

constexpr char16_t kSampleScript[] =
    uR"(
  var grid = report.InsertDetailGrid(), records = grid.Recordset;
  records.AddField('City', 1);
  records.FetchRecordScript = 'Sender.Append(); Sender.Fields(1).Value = "Suzhou"; Sender.Post();';
  var column = grid.AddColumn('City', 'City', 'City', 3);
  var group = grid.Groups.Add();
  group.ByFields = 'City';
  report.InsertReportHeader();

  function control(type) { return report.ReportHeader(1).Controls.Add(type); }
  function crossTab() { return grid.IsCrossTab = true, grid.CrossTab; }
  // The field has a value, and its record is open for changes.
  function field(type) {
    var added = records.AddField('Sample', type);
    report.PrepareLoadData();
    records.Append();
    added.AsString = type == 7 ? 'AAAA' : type == 6 ? '2024-01-31' : '1';
    return added;
  }
  function printViewer() { return new ActiveXObject('print'); }
  function displayViewer() { return new ActiveXObject('display'); }
  function running(viewer) { return viewer.Report = report, viewer.Start(), viewer; }
)";

// Each of these expressions gives an object when it follows the script above.
std::vector<std::string> Samples() {
  // clang-format off
  std::vector<std::string> samples = {
      "report", "report.Font", "report.Printer", "report.SharePrintSetupObject", "report.Graphics",
      "report.ImageList", "report.Parameters", "report.Parameters.Add()",
      "report.InsertPageHeader()", "report.InsertPageFooter()", "report.ReportHeaders",
      "report.ReportHeader(1)", "report.ReportFooters", "report.InsertReportFooter()",
      "report.FloatControls",

      "report.Utility", "report.Utility.CreatePicture()", "report.Utility.CreateDateTime()",
      "report.Utility.CreateBinaryObject()", "report.Utility.CreateTextFormat()",

      "grid", "grid.Border", "grid.Border.Pen", "grid.Columns", "column", "column.TitleCell",
      "column.ContentCell", "grid.AddGroupTitle('Place', 'Place')", "grid.ColumnTitle",
      "grid.ColumnTitle.TitleCells", "grid.ColumnContent", "grid.ColumnContent.ContentCells",
      "grid.Groups", "group", "group.Header", "group.Footer", "crossTab()", "records",
      "records.Fields",

      "control(11).XAxis", "control(11).Series", "control(11).Series.Add()",
      "control(13).ColumnAt(1)", "control(13).RowAt(1)", "control(13).CellAt(1, 1)",

      "printViewer()", "running(printViewer())", "displayViewer()", "running(displayViewer())"};
  // clang-format on
  for (const auto& [call, last] :
       {std::pair{"control", 13},
        {"field", 7},
        {"report.PrepareExport", int{std::size(ZRReuse::ZRExportTypeValues)}}}) {
    for (int type = 1; type <= last; ++type) {
      samples.push_back(std::string(call) + '(' + std::to_string(type) + ')');
    }
  }
  return samples;
}

// Creates one of the two viewers with its window.
ComPtr<IDispatch> CreateControl(std::u16string_view name) {
  ComPtr<IClassFactory> factory;
  DllGetClassObject(name == u"print" ? CLSID_ZRPrintViewer : CLSID_ZRDisplayViewer,
                    IClassFactory::iid, (void**)factory.Out());
  ComPtr<IDispatch> viewer;
  factory->CreateInstance(nullptr, IDispatch::iid, (void**)viewer.Out());
  platform::QueryFor<IControlWindow>(viewer.get())->CreateControlWindow(nullptr, 400, 300, nullptr);
  return viewer;
}

// Makes the sample's object in a report of its own.
class LiveObject {
 public:
  explicit LiveObject(const std::string& sample) {
    script_.AddItem(u"report", report_->Dispatch());
    script_.AddItem(u"result", result_->Dispatch());
    const auto error =
        script_.Run(kSampleScript + platform::FromUtf8("result.Value = " + sample), u"sample");
    if (error) throw std::runtime_error(sample + ": " + ToUtf8(error->description));
    if (result_->Value.vt != VT_DISPATCH) throw std::runtime_error(sample + " gives no object");
  }

  IDispatch& Get() const { return *result_->Value.dispatch; }

 private:
  const ComPtr<ZRDefine::CZRReport> report_ = ZRDefine::CZRReport::Create();
  const ComPtr<ZRDefine::CZRParameter> result_ = ZRDefine::CZRParameter::Create();
  platform::ScriptEngine script_{{.createObject = CreateControl, .interfaces = AllInterfaces()}};
};

class Members : public testing::Test {
 protected:
  // A truth value is true, so that a print asks first and is cancelled. A text names a file that
  // may be written. Addresses and objects are null, which every member must bear.
  Variant ValueFor(const ValueInfo& info) const {
    switch (info.kind) {
      case ValueKind::Bool: return true;
      case ValueKind::Bstr: return platform::FromUtf8((folder_.path / "file").string());
      case ValueKind::Pointer: return 0;
      case ValueKind::Dispatch:
      case ValueKind::Unknown:
      case ValueKind::Interface: return {};
      default: return 1;
    }
  }

  // A property gets the value that it has, since some are settings of the whole process.
  HRESULT Call(IDispatch& object, const MemberInfo& member, bool isPut) const {
    std::vector<Variant> values;  // Invoke takes the last argument first.
    for (const ValueInfo& each : member.parameters) values.insert(values.begin(), ValueFor(each));
    // A template that is saved into memory belongs to the caller.
    Variant memory;
    const std::u16string_view name = member.name;
    const bool givesMemory = name == u"SaveToMemory" || name == u"_ObjSaveEnd";
    if (givesMemory) {
      values.back().vt = VT_BYREF | VT_VARIANT;
      values.back().byref = &memory;
    }
    const auto invoke = [&](std::uint16_t flags, VARIANT* result) {
      return object.Invoke(member.id, flags, {values.data(), std::uint32_t(values.size())}, result);
    };
    Variant result;
    const HRESULT answer = invoke(DISPATCH_METHOD | DISPATCH_PROPERTYGET, &result);
    if (givesMemory) CoTaskMemFree(reinterpret_cast<void*>(memory.ui8));
    if (!isPut) return answer;
    values.insert(values.begin(), SUCCEEDED(answer) ? result : ValueFor(member.result));
    return invoke(DISPATCH_PROPERTYPUT, nullptr);
  }

  void CallMember(IDispatch& object, const std::string& sample, const InterfaceInfo& info,
                  const MemberInfo& member) {
    const std::string name = ToUtf8(info.name) + '.' + ToUtf8(member.name);
    for (const bool isPut : {false, true}) {
      if (!(member.flags & (isPut ? kMemberPut : kMemberGet | kMemberMethod))) continue;
      const HRESULT answer = Call(object, member, isPut);
      // These answers would mean that the call has not reached the member.
      EXPECT_THAT(answer, testing::Not(testing::AnyOf(DISP_E_MEMBERNOTFOUND, DISP_E_BADPARAMCOUNT,
                                                      DISP_E_TYPEMISMATCH)))
          << name << " of " << sample;
      if (answer == E_NOTIMPL) notImplemented[(isPut ? "put " : "") + name].insert(sample);
      // The engine has no text of its own for a failure that it did not expect.
      for (const auto& text : std::exchange(desktop_.texts, {})) {
        EXPECT_FALSE(text.starts_with(ZRReuse::GetLangString(TextId::UnknownError)))
            << name << " of " << sample;
      }
    }
  }

  std::map<std::string, std::set<std::string>> notImplemented;  // It lists samples by member.

 private:
  BitmapDesktop desktop_;  // Its user cancels every dialog.
  const TemporaryFolder folder_;
};

TEST_F(Members, OnlyTheKnownFewAreNotImplemented) {
  std::set<const InterfaceInfo*> called;
  std::set<std::string> controls;
  for (const std::string& sample : Samples()) {
    const std::int32_t objectsBefore = platform::ModuleLockCount();
    const InterfaceInfo* info = nullptr;
    std::optional<LiveObject> object(sample);
    ASSERT_EQ(object->Get().GetTypeInfo(&info), S_OK);
    for (; info; info = info->base) {
      called.insert(info);
      if (info->name == IZRControl::info.name) controls.insert(sample);
      for (const MemberInfo& member : info->members) {
        CallMember(object->Get(), sample, *info, member);
        // A method may have cleared, removed or stopped what the next call needs.
        if (member.flags & kMemberMethod) object.emplace(sample);
      }
    }
    object.reset();
    EXPECT_EQ(platform::ModuleLockCount(), objectsBefore) << "An object has outlived " << sample;
  }
  for (const InterfaceInfo* const info : AllInterfaces()) {
    const bool listsEvents = info->name[0] == u'_';
    EXPECT_TRUE(listsEvents || called.contains(info)) << "No sample has " << ToUtf8(info->name);
  }

  const std::set<std::string> binaryField{"field(7)"};
  decltype(notImplemented) known{{"put IZRField.AsFloat", binaryField}};
  for (const std::string access : {"", "put "}) {
    known[access + "IZorbelReport.SummaryAccept"] = {"report"};
    known[access + "IZorbelReport.MaxGenPages"] = {"report"};
    known[access + "IZRPrinter.PaperKind"] = {"report.Printer"};
    known[access + "IZRSharePrintSetupObject.PaperKind"] = {"report.SharePrintSetupObject"};
    known[access + "IZRControl.HyperlinkText"] = controls;
    for (const char* const type : {"Boolean", "Currency", "DateTime", "Integer"}) {
      known[access + "IZRField.As" + type] = binaryField;
    }
  }
  EXPECT_THAT(notImplemented, testing::ContainerEq(known));
}

}  // namespace
