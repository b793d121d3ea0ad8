/*
 * Keeps the definition of a report whole while it is cleared, copied, loaded or converted to
 * another unit. Reset is the common ground: Clear checks first and then calls it, and both
 * AssignProperties and _ObjLoad go through Clear, so that the former definition does not mix with
 * the new one. Parts that live as long as the report are emptied in place, whereas the page
 * header, page footer and detail grid are dropped and made again by the Insert methods. After a
 * copy or a load the printer is told of the new margins.
 */
#include "define/Report/CZRReport.h"

#include <algorithm>

#include "Reuse/Messages/Language.h"
#include "Reuse/Messages/Messages.h"
#include "Reuse/Model/ModuleVersion.h"
#include "Reuse/Numbers/LengthUnit.h"
#include "Reuse/Numbers/TruncateToInteger.h"
#include "define/Printer/CZRSharePrintSetupObject.h"
#include "define/Report/CAbout.h"
#include "define/Report/ReportTemplate.h"
#include "define/Report/UpperLayers.h"
#include "define/Section/NewPageStyle.h"
#include "define/Template/CurrentCoders.h"
#include "define/Template/TemplateText.h"
#include "define/Utility/CZRBinaryObject.h"
#include "define/Utility/CZRUtility.h"
#include "define/Utility/HostMemory.h"
#include "shells/IZorbelReport.h"

namespace ZRDefine {

platform::ComPtr<CZRReport> CZRReport::Create() {
  UpperLayers::Get();  // The engine must have started up before the first font is made.
  return platform::MakeObject<CZRReport>();
}

// Base classes come first and then the members in the order of their declaration, not of this
// list. A part that gets *this here must not reach for one that is declared after it. The printer
// is attached in the body, when all parts exist.
CZRReport::CZRReport()
    : ReportNames(*this),
      ReportData(*this),
      ReportEvents(*this),
      ReportFiles(*this),
      ReportPrinting(*this),
      ReportExport(*this),
      ReportDesigner(*this),
      Font(CZRFont::Create()),
      Printer(CZRPrinter::Create()),
      ImageList(CZRImageList::Create()),
      ReportHeaders(CZRReportHeaders::Create(*this)),
      ReportFooters(CZRReportFooters::Create(*this)),
      Parameters(CZRParameters::Create()),
      FloatControls(CZRControls::Create(*this)),
      Pages(UpperLayers::Get().CreatePageGeneration(*this)) {
  Printer->AttachToReport(*this);
}

void CZRReport::About() { ShowAboutBox(); }

std::u16string CZRReport::Version() const { return ZRReuse::GetModuleProductVersionText(); }

std::int32_t CZRReport::Language() const { return ZRReuse::CurrentLanguage(); }

void CZRReport::SetLanguage(std::int32_t language) {
  ZRReuse::SelectLanguage(static_cast<ZRReuse::LANGID>(language));
}

// --- clearing and copying --------------------------------------------------------------------

void CZRReport::Clear() {
  // The check throws before anything has changed, so a refused Clear leaves the definition as it
  // was.
  ThrowIfNotReplaceable();
  Reset();
}

void CZRReport::Reset() {
  // Reset may come during a run, and then it leaves the result pages alone.
  if (!Running()) Pages->FreeResultPages();
  Tag = {};
  ReportSettings::operator=({});
  CloseScripts();
  // The picture and the mark go together. With the old mark, a new BackImageFile might not be
  // tried before the next load of data.
  fileBackImage_.reset();
  backImageTried_ = -1;
  Font->SetOwnFont(platform::DefaultReportFont()->Description());
  DetailGrid.reset();
  PageHeader.reset();
  PageFooter.reset();
  // These collections are emptied, not replaced, because the report's pointers to them are const.
  // Whoever holds one of them still has the report's own collection.
  FloatControls->RemoveAll();
  ReportHeaders->RemoveAll();
  ReportFooters->RemoveAll();
  Parameters->RemoveAll();
  ImageList->RemoveAll();
  Printer->ResetDesignSettings();
  Printer->AttachToReport(*this);
}

template <class Elements>
static void AddCopies(Elements& elements, const Elements& others) {
  // The element is added first and filled afterwards, so it is made by the collection that will
  // own it. The order of the others is kept.
  for (const auto& other : others) elements.Add()->Assign(other.get());
}

void CZRReport::AssignProperties(CZRObject& object) {
  // The other may be the report in one of this report's own controls.
  const platform::ComPtr<CZRReport> other(dynamic_cast<CZRReport*>(&object));
  // An object that is no report is ignored. This comes before Clear, so the present definition
  // survives such a call.
  if (!other) return;
  Clear();
  Tag = other->Tag;
  ReportSettings::operator=(*other);
  for (auto* const picture : {&BackImage, &Watermark}) {
    // Assigning the settings has copied pointers only, so both reports refer to the same pictures
    // up to here. From now on each has its own.
    if (*picture) *picture = (*picture)->Copy();
  }
  Font->AssignProperties(*other->Font);
  Printer->AssignSettings(*other->Printer);
  ImageList->Assign(other->ImageList.get());
  if (other->DetailGrid) InsertDetailGrid()->Assign(other->DetailGrid.get());
  if (other->PageHeader) InsertPageHeader()->Assign(other->PageHeader.get());
  if (other->PageFooter) InsertPageFooter()->Assign(other->PageFooter.get());
  AddCopies(*ReportHeaders, *other->ReportHeaders);
  AddCopies(*ReportFooters, *other->ReportFooters);
  AddCopies(*Parameters, *other->Parameters);
  ExpectCoveredValues();
  FloatControls->AddCopies(*other->FloatControls);
  Printer->OnDesignMarginChanged();
}

// --- in templates -------------------------------------------------------------------------------

void CZRReport::SaveProperties(CRPropertyEncoderBase& writer) {
  ReportProperties().Save(writer, *this);
}

bool CZRReport::LoadProperties(CRPropertyDecoderBase& reader) {
  // This must come before Load, which can still replace it with a value from the template.
  // Afterwards it would overwrite such a value.
  if (reader.Version < 6) PrintAsDesignPaper = 0;
  const bool loaded = ReportProperties().Load(reader, *this);
  Printer->OnDesignMarginChanged();
  // A template written by hand may name a usual paper by its number alone.
  if (Printer->HasUsualPaperSize()) Printer->TakeSizeOfNumberedPaper();
  return loaded;
}

HRESULT CZRReport::_ObjSave() {
  if (!CurrentPropertyEncoder) return E_UNEXPECTED;
  WriteTemplateHeader(*CurrentPropertyEncoder);
  SaveProperties(*CurrentPropertyEncoder);
  return S_OK;
}

HRESULT CZRReport::_ObjLoad() {
  if (!CurrentPropertyDecoder) return E_UNEXPECTED;
  // Without a decoder nothing is touched, but from here on the former definition is gone. If the
  // header cannot be read, the caller gets E_FAIL and an empty report.
  Clear();
  if (!ReadTemplateHeader(*CurrentPropertyDecoder)) return E_FAIL;
  LoadProperties(*CurrentPropertyDecoder);
  return S_OK;
}

// --- parts -----------------------------------------------------------------------------------

CZRDetailGrid* CZRReport::InsertDetailGrid() {
  // Inserting again answers the present grid with its contents. Whoever wants a fresh one must
  // delete the grid first.
  if (DetailGrid) return DetailGrid.get();
  if (!Running()) DiscardGeneratedData();  // Such data belong to a former grid.
  DetailGrid = CZRDetailGrid::Create(*this);
  return DetailGrid.get();
}

CZRPageHeader* CZRReport::InsertPageHeader() {
  if (!PageHeader) PageHeader = CZRPageHeader::Create(*this);
  return PageHeader.get();
}

CZRPageFooter* CZRReport::InsertPageFooter() {
  if (!PageFooter) PageFooter = CZRPageFooter::Create(*this);
  return PageFooter.get();
}

CZRReportHeader* CZRReport::InsertReportHeader() { return ReportHeaders->Add(); }
CZRReportFooter* CZRReport::InsertReportFooter() { return ReportFooters->Add(); }
void CZRReport::DeleteReportHeader(const VARIANT& index) { ReportHeaders->Remove(index); }
void CZRReport::DeleteReportFooter(const VARIANT& index) { ReportFooters->Remove(index); }

CZRParameter* CZRReport::AddParameter(std::u16string_view name, ZRParameterDataType type) {
  auto* const parameter = Parameters->Add();
  parameter->Name = name;
  parameter->DataType = type;
  return parameter;
}

// Floating controls, parameters and settings do not count, so a report that has nothing else is
// still blank.
bool CZRReport::IsBlank() const {
  return !DetailGrid && !PageHeader && !PageFooter && ReportHeaders->empty() &&
         ReportFooters->empty();
}

std::vector<CZRPageSection*> CZRReport::CollectSections() const {
  std::vector<CZRPageSection*> sections;
  for (const auto& header : *ReportHeaders) sections.push_back(header.get());
  for (const auto& footer : *ReportFooters) sections.push_back(footer.get());
  if (PageHeader) sections.push_back(PageHeader.get());
  if (PageFooter) sections.push_back(PageFooter.get());
  return sections;
}

// The first part alone decides, in the order report header, detail grid, report footer. If a
// report header asks for no break, the answer is false even when the grid after it asks for one.
bool CZRReport::StartsWithNewPage() const {
  if (!ReportHeaders->empty()) return BreaksBefore((*ReportHeaders->begin())->NewPage);
  if (DetailGrid) return BreaksBefore(DetailGrid->NewPage);
  return !ReportFooters->empty() && BreaksBefore((*ReportFooters->begin())->NewPage);
}

// This mirrors StartsWithNewPage from the end. std::prev needs a collection that is not empty,
// hence the test before each use.
bool CZRReport::EndsWithNewPage() const {
  if (!ReportFooters->empty()) return BreaksAfter((*std::prev(ReportFooters->end()))->NewPage);
  if (DetailGrid) return BreaksAfter(DetailGrid->NewPage);
  return !ReportHeaders->empty() && BreaksAfter((*std::prev(ReportHeaders->end()))->NewPage);
}

// --- lengths ---------------------------------------------------------------------------------

void CZRReport::SetUnit(ZRUnit unit) {
  // Unit has its new value before the parts are converted, so they are given both units and must
  // not take the old one from the report. For example, a PageDivideSpacing of 2.54 in centimetres
  // becomes 1 in inches.
  const auto from = std::exchange(Unit, unit);
  if (from == unit) return;
  Printer->ConvertUnit(from, unit);
  if (DetailGrid) DetailGrid->ChangeUnit(from, unit);
  for (auto* const section : CollectSections()) section->ChangeUnit(from, unit);
  FloatControls->ChangeUnit(from, unit);
  for (double* const length : {&PageDivideSpacing, &ShowMoneyWidth}) {
    *length = ZRReuse::ConvertLengthUnit(*length, from, unit);
  }
}

std::int32_t CZRReport::UnitToPixels(double length) const {
  // Lengths are cut at 34 metres, so that their sums cannot overflow and no single section makes
  // pages without end.
  constexpr std::int32_t kFarthest = 1 << 17;
  // Adding a half before the cut rounds positive lengths: 1 cm is 37.8 pixels, which becomes 38.3
  // and then 38. The upper limit applies while the value is still a double, so a huge length
  // cannot overflow the integer.
  const double pixels = std::min<double>(length * PixelsPerUnit() + 0.5, kFarthest);
  return std::max(ZRReuse::TruncateToInteger(pixels), -kFarthest);
}

CZRReport::PrintableSize CZRReport::GetPrintableSize() const {
  PrintableSize paper{Printer->DesignPaperWidth, Printer->DesignPaperLength};
  // The paper's width and length are stored for upright paper, while the margins are not turned.
  // Paper of 21 by 29.7 in landscape with margins of 2 gives 25.7 by 17.
  if (Printer->DesignPaperOrientation == zrpoLandscape) std::swap(paper.width, paper.height);
  return {paper.width - Printer->DesignLeftMargin - Printer->DesignRightMargin,
          paper.height - Printer->DesignTopMargin - Printer->DesignBottomMargin};
}

double CZRReport::PageBlankHeight() const { return Pages->PageBlankHeight() / PixelsPerUnit(); }

CZRGraphics* CZRReport::Graphics() {
  if (!graphics_) graphics_ = CZRGraphics::Create(*this);
  return graphics_.get();
}

CZRUtility* CZRReport::Utility() {
  auto& utility = CZRUtility::Instance();
  utility.CurrentReport = this;
  return &utility;
}

// --- shared print setup ----------------------------------------------------------------------

void CZRReport::SharePrintSetupSetOptionEnabled(ZRSharePrintSetupOption option,
                                                VARIANT_BOOL enabled) {
  if (enabled) {
    SharePrintSetupOptions |= option;
  } else {
    SharePrintSetupOptions &= ~option;
  }
}

bool CZRReport::SharePrintSetupGetOptionEnabled(ZRSharePrintSetupOption option) const {
  // If the argument combines several options, one that is enabled is enough for true.
  return (SharePrintSetupOptions & option) != 0;
}

// --- pictures --------------------------------------------------------------------------------

void CZRReport::SetBackImageFile(std::u16string_view location) {
  // Setting the same location again keeps the loaded picture, and also the mark of a try that has
  // failed.
  if (BackImageFile != location) {
    fileBackImage_.reset();
    backImageTried_ = -1;
  }
  BackImageFile = location;
}

CZRPicture* CZRReport::GetBackImagePicture() {
  if (BackImage) return BackImage.get();
  const bool isWanted = !fileBackImage_ && !BackImageFile.empty();
  // The exchange marks this generation as tried and answers the one tried before. In generation 3
  // the first call finds -1 and loads. If that fails, the next call finds 3 and does not touch the
  // file, until generation 4 allows another try. A picture once loaded is kept over generations.
  if (isWanted && std::exchange(backImageTried_, Run.generation) != Run.generation) {
    fileBackImage_ = CZRPicture::CreateFromFile(BackImageFile);
  }
  return fileBackImage_.get();
}

CZRPicture* CZRReport::FindBackImage(VARIANT_BOOL ReportSettings::*shown) {
  for (CZRReport* report = this; report; report = report->ParentReport.get()) {
    // Each report is judged by its own flag. One that does not show its picture, or has none, is
    // passed over, and the search goes on with its parent.
    auto* const picture = report->*shown ? report->GetBackImagePicture() : nullptr;
    if (picture) return picture;
  }
  return nullptr;
}

static HRESULT LoadPicture(platform::ComPtr<CZRPicture>& picture, std::u16string_view location) {
  // A null location leaves the present picture alone. A file that gives no picture does not,
  // because the result is stored before it is tested.
  if (!location.data()) return E_INVALIDARG;
  picture = CZRPicture::CreateFromFile(location);
  return picture ? S_OK : E_FAIL;
}

static HRESULT LoadPicture(platform::ComPtr<CZRPicture>& picture, std::string bytes) {
  // No bytes means an invalid argument, and the present picture stays.
  if (bytes.empty()) return E_INVALIDARG;
  picture = CZRPicture::Create(std::move(bytes));
  return S_OK;
}

HRESULT CZRReport::LoadBackImageFromFile(std::u16string_view location) {
  return LoadPicture(BackImage, location);
}
HRESULT CZRReport::LoadBackImageFromMemory(std::uint64_t address, std::int32_t size) {
  return LoadPicture(BackImage, BytesAt(address, size));
}
HRESULT CZRReport::LoadWatermarkFromFile(std::u16string_view location) {
  return LoadPicture(Watermark, location);
}
HRESULT CZRReport::LoadWatermarkFromMemory(std::uint64_t address, std::int32_t size) {
  return LoadPicture(Watermark, BytesAt(address, size));
}

}  // namespace ZRDefine
