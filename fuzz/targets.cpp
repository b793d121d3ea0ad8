/*
 * Runs raw input through the report engine as templates, row data, documents, expressions or
 * pictures. Broken input is expected: the loaders may refuse it, and the engine's own CZRException
 * is caught where it is a proper answer. A broken promise is different: Require throws a
 * std::logic_error, which nothing here catches, so that the fuzzer sees a crash. Templates and
 * expressions are fed with kRecords, while row data and expressions share the report that
 * ReportForData builds.
 */
#include "targets.h"

#include <algorithm>
#include <regex>
#include <stdexcept>

#include "Export/ExportToCell.h"
#include "Export/ExportToPDF.h"
#include "Export/PdfSheetWriter.h"
#include "Export/Text/CE2RTFWriter.h"
#include "Export/Text/CE2TXTWriter.h"
#include "Export/Workbook/CE2XLSWriter.h"
#include "Print/Document/DocumentBytes.h"
#include "Print/Document/DocumentData.h"
#include "Print/PrintEngine/CPrintEngine.h"
#include "Reuse/Files/TextFile.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRStaticBox.h"
#include "define/DataSource/CzrTextDataLoadAdaptor.h"
#include "define/Report/CZRReport.h"
#include "platform/compression/zlib.h"
#include "platform/imaging/picture.h"
#include "platform/text/encoding.h"
#include "support/recorded_messages.h"
#include "user_texts.h"

namespace fuzz {
namespace {

using namespace ZRDefine;
using ZRReuse::TextDataKind;

// The rows hold a line break, a negative and a largest count, a huge weight, a leap day, absent
// fields and an empty row. The names match the fields of ReportForData, so the same text serves
// there and for templates. In the raw string, \n stays two characters until JSON is read.
constexpr std::u16string_view kRecords =
    uR"({"Region": "North", "Rows": [
  {"Name": "Tea 茶", "City": "Ulm", "Count": 3, "Weight": 0.25, "Price": 12.5, "Paid": true, "Day": "2024-02-29"},
  {"Name": "A name that is too long for one line of its cell\nand has a second", "City": "Ulm", "Count": -7},
  {"City": "北京", "Count": 2147483647, "Weight": 1e300, "Price": -0.0001, "Day": "1899-12-30 23:59:59"},
  {}]})";

// A section may be thousands of pages high; writing them takes long and shows nothing new.
constexpr std::size_t kMostPagesExported = 100;

void Require(bool holds, const char* promise) {
  if (!holds) throw std::logic_error(promise);
}

bool Load(CZRReport& report, std::string_view bytes) {
  return report.LoadFromVariant(platform::Variant::Bytes(bytes.data(), bytes.size()));
}

// The report keeps the format and type that are set here, so a later save of it uses them too.
std::u16string SavedAs(CZRReport& report, ZRDocType type) {
  report.StorageFormat = zrsfText;
  report.DocType = type;
  return report.SaveToStr();
}

// Templates may run scripts, read files and ask servers: not those of a fuzzer.
bool ReachesOutside(CZRReport& report) {
  auto text = SavedAs(report, zrdtObject);
  if (text.empty()) return true;         // nobody can tell
  // Setting this bit turns S into s and leaves the equals sign as it is, for it has the bit
  // already. Other characters may change, but the text is only searched.
  for (auto& unit : text) unit |= 0x20;  // Latin letters become small
  // The words are found anywhere, even in a caption that merely mentions http. Such a template is
  // skipped as well.
  return std::ranges::any_of(
      std::initializer_list<std::u16string_view>{u"script=", u"file=", u"querysql=", u"http",
                                                 u"src"},
      [&](auto word) { return text.find(word) != text.npos; });
}

bool HasSystemColor(CZRReport& report) {
  // The first of eight digits must be 8 or more, which means that the top bit is set: 80000005
  // matches and 00FF0000 does not.
  static const std::regex kSystemColor("Color=[89A-F][0-9A-F]{7}");
  return std::regex_search(platform::ToUtf8(SavedAs(report, zrdtObject)), kSystemColor);
}

// The three arguments must belong together. If the option made for type is not an Option, the cast
// throws std::bad_cast, which is not caught here.
template <ZRExportType type, class Writer, class Option>
void ExportCells(CZRReport& report) {
  report.LoadDataFromXML(kRecords);
  const auto option = report.CreateExportOption(type);
  ZRReuse::CTaskMemBuffer file;
  try {
    Writer writer(dynamic_cast<Option&>(*option), ZRExport::AverageCharWidthOf(report));
    ZRExport::ExportToCell(report, writer, file);
  } catch (const ZRReuse::CZRException&) {  // such as more columns than the format has
  }
}

// A field of every type, sorted and grouped, and parameters.
platform::ComPtr<CZRReport> ReportForData() {
  auto report = CZRReport::Create();
  CZRDetailGrid& grid = *report->InsertDetailGrid();
  const std::pair<std::u16string_view, ZRFieldType> fields[] = {
      {u"Name", zrftString},    {u"Count", zrftInteger}, {u"Weight", zrftFloat},
      {u"Price", zrftCurrency}, {u"Paid", zrftBoolean},  {u"Day", zrftDateTime},
      {u"Photo", zrftBinary},   {u"City", zrftString}};
  for (const auto& [name, type] : fields) grid.Recordset->AddField(name, type);
  grid.Recordset->SortFields = u"Weight DESC;Day;Name";
  grid.Groups->Add()->ByFields = u"City";
  report->AddParameter(u"Region", zrptString);
  report->AddParameter(u"Since", zrptDateTime);
  report->AddParameter(u"Limit", zrptFloat);
  return report;
}

void LoadData(std::string_view bytes, TextDataKind form) {
  const RecordedMessages user;
  const auto text = ZRReuse::DecodeTextBytes(bytes);
  // The text is read once in the form that the target names and once in the form that is detected,
  // each time into a new report.
  for (const auto kind : {form, TextDataKind::Detect}) {
    const auto report = ReportForData();
    CZRRecordset& records = *report->DetailGrid->Recordset;
    report->PrepareLoadData();
    CzrTextDataLoadAdaptor adaptor(report.get(), &records);
    ZRReuse::LoadTextData(adaptor, text, kind, {});
    // This must hold for broken text too, so the outcome of the loading is not asked for.
    Require(!records.IsBusy(), "loading leaves no record half done");
    const auto data = report->GenerateData();
    Require(static_cast<bool>(data), "whatever was loaded can be sorted and grouped");
    records.SaveDataToXML();
  }
}

}  // namespace

void LoadTemplate(std::string_view bytes) {
  const RecordedMessages user;
  const auto report = CZRReport::Create();
  if (!Load(*report, bytes)) return;
  for (const auto type : {zrdtJSON, zrdtObject}) {
    const auto saved = SavedAs(*report, type);
    const auto copy = CZRReport::Create();
    // The type of the copy is not set here. Equal texts in both forms therefore also show that
    // loading takes the type over.
    Require(copy->LoadFromStr(saved), "what a report saves can be loaded");
    // A null character ends a text when it is put. JSON has a system colour as the plain colour
    // that it stands for, and the copy leaves that out where it is the default.
    Require(copy->SaveToStr() == saved || saved.find(u"\\u0000") != saved.npos ||
                (type == zrdtJSON && HasSystemColor(*report)),
            "a template comes back from what it saves");
  }
}

void MakePages(std::string_view templateBytes) {
  const RecordedMessages user;
  const auto report = CZRReport::Create();
  // The check comes before any data is generated, because a script could run from then on.
  if (!Load(*report, templateBytes) || ReachesOutside(*report)) return;
  report->LoadDataFromXML(kRecords);
  auto data = report->GenerateData();
  if (!data) return;
  auto& engine = ZRPrint::CPrintEngine::Of(*report);
  // The pages are counted only if generating them succeeded. Otherwise isShort is false and no
  // export follows.
  const bool isShort = engine.GenerateRecordedPages(zrpgsAll) &&
                       engine.GetResultPages()->Pages.size() <= kMostPagesExported;
  if (isShort) {
    const auto option = report->CreateExportOption(zretPDF);
    ZRReuse::CTaskMemBuffer document;
    try {
      ZRExport::ExportToPDF(*engine.GetResultPages(), {}, dynamic_cast<CZRE2PDFOption&>(*option),
                            document);
    } catch (const ZRReuse::CZRException&) {  // such as paper that no document can hold
    }
  }
  // ExportCells loads rows into the same report, so this data has to be ended first.
  data.End();
  // The input's length chooses the format. HTML is left out, for it writes its pictures as files.
  constexpr void (*kExports[])(CZRReport&) = {
      ExportCells<zretXLS, ZRExport::CE2XLSWriter, CZRE2XLSOption>,
      ExportCells<zretRTF, ZRExport::CE2RTFWriter, CZRE2RTFOption>,
      ExportCells<zretTXT, ZRExport::CE2TXTWriter, CZRE2TXTOption>};
  // An input of 100 bytes gives 100 % 3 = 1, which is RTF.
  if (isShort) kExports[templateBytes.size() % std::size(kExports)](*report);
}

// The input is a document's content before it is compressed: a change to the compressed bytes would
// only ever fail zlib's checksum.
void LoadDocument(std::string_view content) {
  ZRPrint::DocumentWriter file;
  // The size that goes ahead is that of the content before compression.
  file.Put<std::uint32_t>(content.size());
  file.Bytes += platform::Deflate(content, 0);
  ZRPrint::Document document;
  try {
    document = ZRPrint::UnpackDocument(file.Bytes);
  } catch (const ZRReuse::CZRException& failure) {
    // Refusing the content is fine, but only with the message for a wrong file format. Any other
    // text of the exception breaks the promise.
    return Require(failure.Text() == ZRReuse::GetLangString(TextId::WrongFileFormat),
                   "damage is told as such");
  }
  const auto& pages = document.Pages->Pages;
  if (pages.size() > kMostPagesExported) return;
  // Packing and unpacking once more is compared by the number of pages, not by what they show.
  Require(ZRPrint::UnpackDocument(PackDocument(document)).Pages->Pages.size() == pages.size(),
          "a document that was loaded can be saved");
  const auto sheets = ZRExport::CreatePdfSheetWriter(document.Title);
  sheets->BeginSheet({.Raster = {{595, 842, 9, 9, 203, 203}}, .Width = 595, .Height = 842});
  // All pages are drawn on the one sheet, over each other. The result is dropped, as only the
  // drawing is tried.
  for (const auto& page : pages) sheets->PrintPageOnPrinter(page, {}, ZRPrint::PageColors::Gray);
  sheets->EndSheet();
}

void LoadXml(std::string_view bytes) { LoadData(bytes, TextDataKind::Xml); }
void LoadJson(std::string_view bytes) { LoadData(bytes, TextDataKind::Json); }
void LoadCsv(std::string_view bytes) { LoadData(bytes, TextDataKind::Csv); }

// The input is what stands between "[#" and "#]": an expression with or without a format.
void EvaluateExpression(std::string_view bytes) {
  const RecordedMessages user;
  const auto report = ReportForData();
  const auto text = u"[#" + platform::FromUtf8(bytes) + u"#]";
  const auto addBox = [&](CZRControls& controls, std::u16string_view name) {
    auto* const box = dynamic_cast<CZRMemoBox*>(controls.Add(zrctMemoBox));
    box->Name = name;
    box->Text = text;
    return box;
  };
  // The same expression stands in the report's footer and in that of the City group, so it is
  // evaluated over all records and over a part of them. Groups count from 1.
  CZRMemoBox* const boxes[] = {
      addBox(*report->InsertReportFooter()->Controls, u"Total"),
      addBox(*report->DetailGrid->Groups->ItemAt(1)->Footer->Controls, u"Part")};
  report->LoadDataFromXML(kRecords);
  const auto data = report->GenerateData();
  if (!data) return;
  CZRRecordset& records = *report->DetailGrid->Recordset;
  // Both boxes are asked again at each record, since a field in the expression changes with it.
  for (records.First(); !records.Eof(); records.Next()) {
    for (CZRMemoBox* box : boxes) {
      // The try is inside the loops, so a failure ends the work on one box and the next still gets
      // its turn.
      try {
        box->DisplayText();
        box->_ExportXlsFormat();
      } catch (const ZRReuse::CZRException&) {  // a text that refers to itself
      }
    }
  }
}

void DecodePicture(std::string_view bytes) {
  // The picture gets its own copy of the bytes. No exception is caught here, so damaged pictures
  // must be answered without one.
  const platform::Picture picture{std::string(bytes)};
  picture.Format();
  picture.Size();
  picture.Pixels();
}

}  // namespace fuzz
