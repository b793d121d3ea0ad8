/*
 * Ties each export type to its menu items, its option class and its dialog, and builds those
 * dialogs. ExportFormatOf finds the row of a type; the row's CreateOption makes the option, and
 * its CreateDialog makes the dialog that edits it. Items are bound to fields of the option, or are
 * converted by hand in ControlsToOptions where the shown value differs from the stored one. The
 * static_asserts compare the table with the enumerations when the program is built.
 */
#include "define/Export/ExportFormats.h"

#include <algorithm>

#include "Reuse/Files/FolderPaths.h"
#include "Reuse/Messages/Language.h"
#include "Reuse/Window/FormItems.h"
#include "define/Report/CZRReport.h"
#include "enum_values.h"
#include "platform/text/encoding.h"
#include "shells/IZRE2CSVOption.h"
#include "shells/IZRE2HTMOption.h"
#include "shells/IZRE2IMGOption.h"
#include "shells/IZRE2PDFOption.h"
#include "shells/IZRE2RTFOption.h"
#include "shells/IZRE2TXTOption.h"
#include "shells/IZRE2XLSOption.h"
#include "user_texts.h"

namespace ZRDefine {

using namespace ZRReuse;
using namespace ZRReuse::forms;

namespace {

// Holds the rows that the dialogs for files of cells share. A derived constructor puts them into
// its Content, and must do so before it looks up an item by its id.
class CE2CellOptionDlg : public CE2BaseOptionDlg {
 protected:
  static constexpr std::int32_t kPageSections = 242, kOnlyGrid = 243;

  // The base keeps its own reference private and of the general type, so this class needs a second
  // one to reach the fields for cells.
  CE2CellOptionDlg(CZRE2CellOption& option, TextId title)
      : CE2BaseOptionDlg(option, title), option_(option) {}

  FormItem PageRows() {
    FormItem rows =
        Column({Bound(CheckBox(250, TextId::SameAsPrint), option_.SameAsPrint),
                Bound(CheckBox(248, TextId::SeparatePages), option_.ExportPageBreak),
                Bound(CheckBox(kPageSections, TextId::PageHeadersAndFooters),
                      option_.ExportPageHeaderFooter),
                Bound(CheckBox(kOnlyGrid, TextId::OnlyDetailGrid), option_.OnlyExportDetailGrid)});
    // These files are made of the data, not of the pages that the user has seen.
    if (option_.Report && option_.Report->Pages->HasCorrectedTexts()) {
      rows.Items.insert(rows.Items.begin(), Label(TextId::NoCorrectionsInFile));
    }
    return rows;
  }
  FormItem PureTextRow() {
    return Bound(CheckBox(247, TextId::OnlyPlainText), option_.OnlyExportPureText);
  }
  FormItem EmptyLinesRow() {
    return Bound(CheckBox(244, TextId::OmitEmptyRows), option_.SupressEmptyLines);
  }

  // Without a report, or with one that has no detail grid, there is nothing to restrict the export
  // to. While only the grid is wanted, the choice of page headers and footers has no use.
  void EnableControls() override {
    (*this)[kOnlyGrid].IsEnabled = option_.Report && option_.Report->DetailGrid;
    (*this)[kPageSections].IsEnabled = !(*this)[kOnlyGrid].IsChecked;
  }

 private:
  CZRE2CellOption& option_;
};

// The numbers beside the names are what the bound field gets, so they have to agree with
// ZRTextEncodeMode.
FormItem EncodingList(ZRTextEncodeMode& encoding) {
  return Row({Bound(DropDownList(20209, {{u"ANSI", 1}, {u"UTF-8", 2}, {u"Unicode", 3}}), encoding),
              Space()});
}

class CE2TXTOptionDlg : public CE2CellOptionDlg {
 public:
  explicit CE2TXTOptionDlg(CZRE2TXTOption& option)
      : CE2CellOptionDlg(option, TextId::TextExportTitle) {
    // The box for tabs has the id 247, which PureTextRow uses too, so this dialog cannot show
    // both.
    Content = Column({FileRows(), PageRows(), EmptyLinesRow(),
                      Bound(CheckBox(247, TextId::AlignWithTabs), option.UsingTabChar),
                      Fields({Label(TextId::TextEncoding), EncodingList(option.TextEncode)})});
  }
};

// The delimiter is not bound, because the item holds UTF-16 text and the option a single byte. The
// constructor converts it one way, and ControlsToOptions the other.
class CE2CSVOptionDlg : public CE2CellOptionDlg {
 public:
  explicit CE2CSVOptionDlg(CZRE2CSVOption& option)
      : CE2CellOptionDlg(option, TextId::CsvExportTitle), option_(option) {
    Content = Column({FileRows(), PageRows(), EmptyLinesRow(),
                      Fields({Label(TextId::CsvDelimiter), Edit(kDelimiter, 4),                 //
                              Label(TextId::CsvQuotes), Bound(Edit(220, 4), option.QuoteText),  //
                              Label(TextId::TextEncoding), EncodingList(option.TextEncode)})});
    (*this)[kDelimiter].MaxLength = 1;
    // A delimiter of 0 leaves the item empty, and ValidateOptions then refuses until the user has
    // typed one.
    if (option.DelimiterChar)
      (*this)[kDelimiter].Text = platform::FromBytes({&option.DelimiterChar, 1}, 0);
  }

 private:
  static constexpr std::int32_t kDelimiter = 219;

  // This may give no byte or several, so its callers have to check the size or rely on
  // ValidateOptions.
  std::string Delimiter() { return platform::ToBytes((*this)[kDelimiter].Text, 0); }

  bool ValidateOptions() override {
    const std::u16string& text = (*this)[kDelimiter].Text;
    if (text.empty()) return Refuse(TextId::NoDelimiter, kDelimiter);
    // One character can still need two bytes, which DelimiterChar cannot hold, so the bytes are
    // counted as well. Refuse stands behind the || and answers false, so its message shows only
    // when the test fails.
    return (platform::Encodable(text, 0) && Delimiter().size() == 1) ||
           Refuse(TextId::WrongDelimiter, kDelimiter);
  }
  // front() needs at least one byte, so this must not run before ValidateOptions has agreed.
  void ControlsToOptions() override { option_.DelimiterChar = Delimiter().front(); }

  CZRE2CSVOption& option_;
};

// The box for the old format means the opposite of ToXlsxFormat. It is therefore not bound, but
// inverted in the constructor and again in ControlsToOptions.
class CE2XLSOptionDlg : public CE2CellOptionDlg {
 public:
  explicit CE2XLSOptionDlg(CZRE2XLSOption& option)
      : CE2CellOptionDlg(option, TextId::ExcelExportTitle), option_(option) {
    Content = Column(
        {FileRows(), CheckBox(kOldFormat, TextId::OldExcelFormat), PageRows(),
         Bound(CheckBox(251, TextId::ColumnTitlesOnce), option.ColumnTitleForbidRepeat),
         PureTextRow(), EmptyLinesRow(),
         Bound(CheckBox(245, TextId::ColumnsOfDetailGrid), option.ColumnAsDetailGrid),
         Bound(CheckBox(246, TextId::ExpandRows), option.ExpandRowHeight),
         Fields({Label(TextId::LeastColumnWidth), Bound(NumericEdit(kWidth), option.MinColumnWidth),
                 Label(TextId::LeastRowHeight), Bound(NumericEdit(kHeight), option.MinRowHeight),
                 Label(TextId::RowsPerSheet), Bound(NumericEdit(222), option.NewSheetRows)})});
    (*this)[kOldFormat].IsChecked = !option.ToXlsxFormat;
  }

 private:
  static constexpr std::int32_t kWidth = 219, kHeight = 220, kOldFormat = 252;

  // Follows the box and not the option, which keeps its old value until the user accepts.
  // Otherwise the extension would lag behind the choice on the screen.
  FileTextIds GetFileTextResID() override {
    return CZRE2XLSOption::FileTextsOf(!(*this)[kOldFormat].IsChecked);
  }
  // The base has to run first, since it sets the same item. This format offers the grid switch
  // even where the base would disable it.
  void EnableControls() override {
    CE2CellOptionDlg::EnableControls();
    (*this)[kOnlyGrid].IsEnabled = true;
  }
  void OnCommand(std::int32_t id) override {
    // A name that has no extension yet stays as it was typed.
    if (id == kOldFormat && HasFileExtension(FileName())) RenewExtension();
    CE2CellOptionDlg::OnCommand(id);
  }
  // The limits 1 and 20 are themselves allowed. The width is checked before the height, and the
  // first wrong value gets the keyboard.
  bool ValidateOptions() override {
    for (const std::int32_t id : {kWidth, kHeight}) {
      const std::int32_t value = *GetInteger((*this)[id]);
      if (value < 1 || value > 20) return Refuse(TextId::WrongLeastCellSize, id);
    }
    return true;
  }
  void ControlsToOptions() override { option_.ToXlsxFormat = !(*this)[kOldFormat].IsChecked; }

  CZRE2XLSOption& option_;
};

// Adds the folder of the pictures, from which CZRE2HTMOption later makes their names and links.
class CE2HTMOptionDlg : public CE2CellOptionDlg {
 public:
  explicit CE2HTMOptionDlg(CZRE2HTMOption& option)
      : CE2CellOptionDlg(option, TextId::HtmlExportTitle) {
    Content =
        Column({FileRows(), PageRows(), PureTextRow(), EmptyLinesRow(),
                Fields({Label(TextId::PictureFolder), Bound(Edit(283, 16), option.PicturePath)})});
  }
};

class CE2RTFOptionDlg : public CE2CellOptionDlg {
 public:
  explicit CE2RTFOptionDlg(CZRE2RTFOption& option)
      : CE2CellOptionDlg(option, TextId::RtfExportTitle) {
    Content = Column({FileRows(), PageRows(), PureTextRow(), EmptyLinesRow()});
  }
};

// Here the chosen type goes into the option at once, because the file texts and the state of the
// box for one image are derived from it while the dialog is open.
class CE2IMGOptionDlg : public CE2BaseOptionDlg {
 public:
  explicit CE2IMGOptionDlg(CZRE2IMGOption& option)
      : CE2BaseOptionDlg(option, TextId::ImageExportTitle), option_(option) {
    const FormItem types = DropDownList(kType, {{GetLangString(TextId::BmpFiles), zreitBMP},
                                                {GetLangString(TextId::PngFiles), zreitPNG},
                                                {GetLangString(TextId::JpegFiles), zreitJPEG},
                                                {GetLangString(TextId::TiffFiles), zreitTIFF}});
    Content = Column({Row({Label(TextId::ImageType), Bound(types, option.ImageType), Space(),
                           Label(TextId::ImageDpi), ComboBox(kDpi, {{u"96"}, {u"192"}, {u"288"}})}),
                      Bound(CheckBox(kAllInOne, TextId::AllPagesInOneImage), option.AllInOne),
                      FileRows()});
    // The resolution is not bound, so that ControlsToOptions can limit it before it is stored.
    SetInteger((*this)[kDpi], option.DPI);
  }

 private:
  static constexpr std::int32_t kType = 220, kDpi = 222, kAllInOne = 261;

  // The box is read directly, but the type comes from WrittenType, so the typed name counts too:
  // with the usual type, pages.png makes several files and pages.tif does not.
  bool MakesSeveralFiles() override {
    return !(*this)[kAllInOne].IsChecked && option_.WrittenType() != zreitTIFF;
  }
  void EnableControls() override { (*this)[kAllInOne].IsEnabled = option_.ImageType != zreitTIFF; }
  void OnCommand(std::int32_t id) override {
    // The value is empty while no type is selected. The new type must be stored before
    // RenewExtension runs, because FileTexts chooses the extension by ImageType.
    if (const auto type = (*this)[kType].Value; id == kType && type) {
      option_.ImageType = static_cast<ZRExportImageType>(*type);  // Cancel does not undo this.
      RenewExtension();
    }
    CE2BaseOptionDlg::OnCommand(id);
  }
  void ControlsToOptions() override {
    // A resolution out of range is corrected without a message: 20 becomes 50, and 1200 becomes
    // 600.
    option_.DPI = std::clamp(*GetInteger((*this)[kDpi]), 50, 600);
  }

  CZRE2IMGOption& option_;
};

class CE2PDFOptionDlg : public CE2BaseOptionDlg {
 public:
  explicit CE2PDFOptionDlg(CZRE2PDFOption& option)
      : CE2BaseOptionDlg(option, TextId::PdfExportTitle), option_(option) {
    Content = Column({FileRows(), Bound(CheckBox(262, TextId::CompressData), option.Compressed),
                      Bound(CheckBox(263, TextId::EmbedFonts), option.FontEmbedding)});
  }

 private:
  // The dialog has no box for this switch, but stores it as 1 or 0 like the others.
  void ControlsToOptions() override { option_.AnsiTextMode = option_.AnsiTextMode != 0; }

  CZRE2PDFOption& option_;
};

// --- the table ---------------------------------------------------------------------------------

template <class Option, class Dialog>
constexpr ExportFormat Format(ZRExportType type, FileMenuItem exportItem, FileMenuItem mailItem,
                              std::optional<FileButton> button = {}) {
  // The lambdas capture nothing, so they convert to the plain function pointers of ExportFormat
  // and the table can be constexpr. A row without a button leaves that field empty.
  return {type,
          exportItem,
          mailItem,
          button,
          []() -> platform::ComPtr<CZRExportOption> { return platform::MakeObject<Option>(); },
          [](CZRExportOption& option) -> std::unique_ptr<CE2BaseOptionDlg> {
            // The cast is not checked at run time, so the option must be of the class that this
            // row's CreateOption makes.
            return std::make_unique<Dialog>(static_cast<Option&>(option));
          }};
}

// In each item the command comes first, then the id and the text. A new format needs its row here,
// and its commands in ZRToolControlType2 as well.
constexpr ExportFormat kFormats[] = {
    Format<CZRE2XLSOption, CE2XLSOptionDlg>(
        zretXLS, {zrtctExportXLS, 32789, TextId::ExportExcelItem},
        {zrtctMailXLS, 32813, TextId::MailExcelItem},
        FileButton{zrtctExportXLSBtn, TextId::ExportToExcel, glyphs::kWorkbook}),
    Format<CZRE2RTFOption, CE2RTFOptionDlg>(zretRTF, {zrtctExportRTF, 32834, TextId::ExportRtfItem},
                                            {zrtctMailRTF, 32836, TextId::MailRtfItem}),
    Format<CZRE2PDFOption, CE2PDFOptionDlg>(
        zretPDF, {zrtctExportPDF, 32799, TextId::ExportPdfItem},
        {zrtctMailPDF, 32814, TextId::MailPdfItem},
        FileButton{zrtctExportPDFBtn, TextId::ExportToPdf, glyphs::kPdf}),
    Format<CZRE2HTMOption, CE2HTMOptionDlg>(zretHTM,
                                            {zrtctExportHTM, 32790, TextId::ExportHtmlItem},
                                            {zrtctMailHTM, 32815, TextId::MailHtmlItem}),
    Format<CZRE2CSVOption, CE2CSVOptionDlg>(zretCSV, {zrtctExportCSV, 32792, TextId::ExportCsvItem},
                                            {zrtctMailCSV, 32816, TextId::MailCsvItem}),
    Format<CZRE2TXTOption, CE2TXTOptionDlg>(zretTXT,
                                            {zrtctExportTXT, 32791, TextId::ExportTextItem},
                                            {zrtctMailTXT, 32817, TextId::MailTextItem}),
    Format<CZRE2IMGOption, CE2IMGOptionDlg>(zretIMG,
                                            {zrtctExportIMG, 32796, TextId::ExportImageItem},
                                            {zrtctMailIMG, 32818, TextId::MailImageItem}),
};

// Asking for exactly one also catches a type that was entered twice, where ExportFormatOf would
// find just the first row.
constexpr bool HasRow(ZRExportType type) {
  return std::ranges::count(kFormats, type, &ExportFormat::Type) == 1;
}
static_assert(std::ranges::all_of(ZRExportTypeValues, HasRow), "each ZRExportType needs a row");

// The values are compared as numbers, because a row stores its command as an integer and not as
// this enumeration.
constexpr bool IsOfDisplay(std::int32_t command) {
  return std::ranges::count_if(ZRToolControlType2Values,
                               [=](auto value) { return value == command; }) == 1;
}
// A missing button passes, as RTF, HTML, CSV, text and pictures have none.
constexpr bool HasBothToolbars(const ExportFormat& format) {
  return IsOfDisplay(format.ExportItem.Command) && IsOfDisplay(format.MailItem.Command) &&
         (!format.Button || IsOfDisplay(format.Button->Command));
}
static_assert(std::ranges::all_of(kFormats, HasBothToolbars),
              "ZRToolControlType2 needs the commands of each format too");

}  // namespace

std::span<const ExportFormat> ExportFormats() { return kFormats; }

// The second call ends the search, since the table has a row for zretIMG. The reference points
// into the constant table and stays valid.
const ExportFormat& ExportFormatOf(ZRExportType type) {
  const auto* const format = std::ranges::find(kFormats, type, &ExportFormat::Type);
  return format == std::end(kFormats) ? ExportFormatOf(zretIMG) : *format;
}

}  // namespace ZRDefine
