/*
 * Describes in one table how a report is stored: each row ties a name in the template to a member
 * or child object, and the same rows serve saving and loading. Pictures pass through as bytes, and
 * child objects bring their own properties. Some rows only read, so that templates with another
 * layout still load without that layout being written again.
 */
#include "define/Report/ReportTemplate.h"

#include "define/Report/CZRReport.h"
#include "enum_names.h"

namespace ZRDefine {

namespace {

// The member pointer lets one helper serve both BackImage and Watermark. The lambdas capture by
// value because they live on in the static table, long after this call has returned.
auto PictureProperty(std::u16string_view name, platform::ComPtr<CZRPicture> ReportSettings::*at) {
  return BinaryProperty(
      name,
      [=](CZRReport& report) {
        const auto& picture = report.*at;
        // The view borrows the bytes of the picture, so it must be used before the picture is
        // replaced. A missing picture gives an empty view.
        return picture ? std::string_view(picture->Bytes()) : std::string_view();
      },
      [=](CZRReport& report, std::string bytes) {
        // Empty bytes clear the member instead of creating an empty picture, so that tests for a
        // null picture keep working after a load.
        report.*at = bytes.empty() ? nullptr : CZRPicture::Create(std::move(bytes));
      });
}

// Early versions kept all sections in one list, each with its type in the first line.
CZRPageSection* InsertSection(CZRReport& report, std::optional<std::int32_t> type) {
  // A type that could not be read counts as a page footer, and so does a value without a case of
  // its own.
  switch (type.value_or(zrstPageFooter)) {
    case zrstPageHeader: return report.InsertPageHeader();
    case zrstReportHeader: return report.InsertReportHeader();
    case zrstReportFooter: return report.InsertReportFooter();
    default: return report.InsertPageFooter();
  }
}

bool LoadSections(CRPropertyDecoderBase& reader, CZRReport& report) {
  while (reader.ReadNext() && reader.IsItem()) {
    // The type has to be read first, because it decides which section is created, and only that
    // section can then load the remaining lines. An item without even this first line makes the
    // load fail.
    if (!reader.ReadNext()) return false;
    auto* const section = InsertSection(report, reader.GetEnum(ZRReuse::ZRSectionTypeNames));
    if (!section->LoadProperties(reader)) return false;
  }
  // The loop stops at anything that isn't another item, and also when reading fails. Only a proper
  // end of the list counts as success.
  return reader.IsEnd();
}

}  // namespace

const PropertyTable<CZRReport>& ReportProperties() {
  using Report = CZRReport;
  // These two belong together in rows that are only for reading: the condition never asks for the
  // row to be saved, and the writer has nothing to write.
  constexpr row::Never kNever;
  constexpr auto kNothing = [](CRPropertyEncoderBase&, CZRReport&) {};

  // The table is built at the first call and shared by all reports, so its rows must hold member
  // pointers and functions, never a particular report. A new setting needs a row here to be saved
  // and loaded. StorageFormat, TextEncode and DocType have none on purpose, since loading takes
  // them from the form it finds. The detail grid, page header and page footer may be absent from a
  // report, so their rows also name the function that inserts them. PrintToStretch has no member
  // behind it, and its row only keeps the name known.
  static const PropertyTable<Report> table{
      EnumProperty(u"Lock", &Report::Lock, ZRReuse::ZRLockTypeNames),
      TextProperty(u"Tag", &Report::Tag),
      StringProperty(u"Title", &Report::Title),
      StringProperty(u"Author", &Report::Author),
      TextProperty(u"Description", &Report::Description),
      EnumProperty(u"Unit", &Report::Unit, ZRReuse::ZRUnitNames),
      EnumProperty(u"ScriptType", &Report::ScriptType, ZRReuse::ZRScriptTypeNames),
      Property(u"CodePage", &Report::CodePage),
      Property(u"AlignToGrid", &Report::AlignToGrid),
      Property(u"GridColsPerUnit", &Report::GridColsPerUnit),
      Property(u"GridRowsPerUnit", &Report::GridRowsPerUnit),
      Property(u"ShowGrid", &Report::ShowGrid),
      Property(u"BackColor", &Report::BackColor),
      Property(u"PageDivideCount", &Report::PageDivideCount),
      Property(u"PageDivideSpacing", &Report::PageDivideSpacing),
      Property(u"PageDivideLine", &Report::PageDivideLine),
      Property(u"PrintAsDesignPaper", &Report::PrintAsDesignPaper),
      IgnoredProperty(u"PrintToStretch"),
      Property(u"MonoPrint", &Report::MonoPrint),
      Property(u"MirrorMargins", &Report::MirrorMargins),
      FlagsProperty(u"SharePrintSetupOptions", &Report::SharePrintSetupOptions,
                    ZRReuse::ZRSharePrintSetupOptionNames),
      Property(u"ContinuePrint", &Report::ContinuePrint),
      NestedObject(u"Font", &Report::Font),

      TextProperty(u"GlobalScript", &Report::GlobalScript),
      TextProperty(u"InitializeScript", &Report::InitializeScript),
      TextProperty(u"ProcessBeginScript", &Report::ProcessBeginScript),
      TextProperty(u"ProcessEndScript", &Report::ProcessEndScript),
      TextProperty(u"PageStartScript", &Report::PageStartScript),
      TextProperty(u"PageEndScript", &Report::PageEndScript),
      TextProperty(u"BeforeSortScript", &Report::BeforeSortScript),
      TextProperty(u"ExportBeginScript", &Report::ExportBeginScript),
      TextProperty(u"ExportEndScript", &Report::ExportEndScript),
      TextProperty(u"PrintBeginScript", &Report::PrintBeginScript),
      TextProperty(u"PrintEndScript", &Report::PrintEndScript),
      TextProperty(u"PrintPageScript", &Report::PrintPageScript),
      TextProperty(u"GeneratePagesBeginScript", &Report::GeneratePagesBeginScript),
      TextProperty(u"GeneratePagesEndScript", &Report::GeneratePagesEndScript),
      TextProperty(u"ShowPreviewWndScript", &Report::ShowPreviewWndScript),

      StringProperty(u"BackImageFile", &Report::BackImageFile),
      PictureProperty(u"BackImage", &Report::BackImage),
      Property(u"BackImagePreview", &Report::BackImagePreview),
      Property(u"BackImagePrint", &Report::BackImagePrint),
      EnumProperty(u"WatermarkAlignment", &Report::WatermarkAlignment,
                   ZRReuse::ZRPictureAlignmentNames),
      EnumProperty(u"WatermarkSizeMode", &Report::WatermarkSizeMode,
                   ZRReuse::ZRPictureSizeModeNames),
      PictureProperty(u"Watermark", &Report::Watermark),
      Property(u"ShowMoneyDigit", &Report::ShowMoneyDigit),
      Property(u"ShowMoneyWidth", &Report::ShowMoneyWidth),
      Property(u"ShowMoneyLineColor", &Report::ShowMoneyLineColor),
      Property(u"ShowMoneySepLineColor", &Report::ShowMoneySepLineColor),
      TextProperty(u"ConnectionString", &Report::ConnectionString),
      TextProperty(u"QuerySQL", &Report::QuerySQL),
      StringProperty(u"XmlTableName", &Report::XmlTableName),
      Property(u"SkipQuery", &Report::SkipQuery),

      NestedObject(u"Printer", &Report::Printer),
      CustomObject(
          u"ImageList", [](Report& report) { return report.ImageList->HasBytes(); },
          [](CRPropertyEncoderBase& writer, Report& report) {
            // This runs only if the list has bytes, so a report without images gets no ImageList
            // in its template.
            report.ImageList->SaveWithOpening(writer);
          },
          [](CRPropertyDecoderBase& reader, Report& report) {
            // The images go into the list that the report already has, and a false answer from it
            // is passed on as a failed load.
            return report.ImageList->LoadProperties(reader);
          }),
      CustomItems(u"ImageList", kNever, kNothing,
                  [](CRPropertyDecoderBase& reader, Report& report) {
                    // ImageList has a second row because templates may also hold it as a list of
                    // items. That form is read here but never written, so saving such a report
                    // turns it into the object form above.
                    return report.ImageList->LoadItems(reader);
                  }),
      NestedObject(u"DetailGrid", &Report::DetailGrid, &Report::InsertDetailGrid),
      NestedObject(u"PageHeader", &Report::PageHeader, &Report::InsertPageHeader),
      NestedObject(u"PageFooter", &Report::PageFooter, &Report::InsertPageFooter),
      CustomItems(u"Section", kNever, kNothing, LoadSections),
      NestedItems(u"Parameter", &Report::Parameters),
      NestedItems(u"ReportHeader", &Report::ReportHeaders),
      NestedItems(u"ReportFooter", &Report::ReportFooters),
      ControlItems(&Report::FloatControls),
  };
  return table;
}

}  // namespace ZRDefine
