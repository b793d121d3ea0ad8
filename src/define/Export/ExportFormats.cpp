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

namespace ZRDefine {

using namespace ZRReuse;
using namespace ZRReuse::forms;

namespace {

class CE2CellOptionDlg : public CE2BaseOptionDlg {
 protected:
  static constexpr std::int32_t kPageSections = 242, kOnlyGrid = 243;

  CE2CellOptionDlg(CZRE2CellOption& option, std::uint32_t titleId)
      : CE2BaseOptionDlg(option, titleId), option_(option) {}

  FormItem PageRows() {
    constexpr std::uint32_t kWithoutCorrections = 27831;
    FormItem rows = Column({Bound(CheckBox(250, 28228), option_.SameAsPrint),
                            Bound(CheckBox(248, 28085), option_.ExportPageBreak),
                            Bound(CheckBox(kPageSections, 28084), option_.ExportPageHeaderFooter),
                            Bound(CheckBox(kOnlyGrid, 28083), option_.OnlyExportDetailGrid)});
    // These files are made of the data, not of the pages that the user has seen.
    if (option_.Report && option_.Report->Pages->HasCorrectedTexts()) {
      rows.Items.insert(rows.Items.begin(), Label(kWithoutCorrections));
    }
    return rows;
  }
  FormItem PureTextRow() { return Bound(CheckBox(247, 28101), option_.OnlyExportPureText); }
  FormItem EmptyLinesRow() { return Bound(CheckBox(244, 28086), option_.SupressEmptyLines); }

  void EnableControls() override {
    (*this)[kOnlyGrid].IsEnabled = option_.Report && option_.Report->DetailGrid;
    (*this)[kPageSections].IsEnabled = !(*this)[kOnlyGrid].IsChecked;
  }

 private:
  CZRE2CellOption& option_;
};

FormItem EncodingList(ZRTextEncodeMode& encoding) {
  return Row({Bound(DropDownList(20209, {{u"ANSI", 1}, {u"UTF-8", 2}, {u"Unicode", 3}}), encoding),
              Space()});
}

class CE2TXTOptionDlg : public CE2CellOptionDlg {
 public:
  explicit CE2TXTOptionDlg(CZRE2TXTOption& option) : CE2CellOptionDlg(option, 28096) {
    Content = Column({FileRows(), PageRows(), EmptyLinesRow(),
                      Bound(CheckBox(247, 28097), option.UsingTabChar),
                      Fields({Label(28230), EncodingList(option.TextEncode)})});
  }
};

class CE2CSVOptionDlg : public CE2CellOptionDlg {
 public:
  explicit CE2CSVOptionDlg(CZRE2CSVOption& option)
      : CE2CellOptionDlg(option, 28080), option_(option) {
    Content = Column({FileRows(), PageRows(), EmptyLinesRow(),
                      Fields({Label(28087), Edit(kDelimiter, 4),                    //
                              Label(28089), Bound(Edit(220, 4), option.QuoteText),  //
                              Label(28230), EncodingList(option.TextEncode)})});
    (*this)[kDelimiter].MaxLength = 1;
    if (option.DelimiterChar)
      (*this)[kDelimiter].Text = platform::FromBytes({&option.DelimiterChar, 1}, 0);
  }

 private:
  static constexpr std::int32_t kDelimiter = 219;

  std::string Delimiter() { return platform::ToBytes((*this)[kDelimiter].Text, 0); }

  bool ValidateOptions() override {
    const std::u16string& text = (*this)[kDelimiter].Text;
    if (text.empty()) return Refuse(26004, kDelimiter);
    return (platform::Encodable(text, 0) && Delimiter().size() == 1) || Refuse(26210, kDelimiter);
  }
  void ControlsToOptions() override { option_.DelimiterChar = Delimiter().front(); }

  CZRE2CSVOption& option_;
};

class CE2XLSOptionDlg : public CE2CellOptionDlg {
 public:
  explicit CE2XLSOptionDlg(CZRE2XLSOption& option)
      : CE2CellOptionDlg(option, 28100), option_(option) {
    Content = Column({FileRows(), CheckBox(kOldFormat, 28302), PageRows(),
                      Bound(CheckBox(251, 28098), option.ColumnTitleForbidRepeat), PureTextRow(),
                      EmptyLinesRow(), Bound(CheckBox(245, 28102), option.ColumnAsDetailGrid),
                      Bound(CheckBox(246, 28103), option.ExpandRowHeight),
                      Fields({Label(28104), Bound(NumericEdit(kWidth), option.MinColumnWidth),
                              Label(28105), Bound(NumericEdit(kHeight), option.MinRowHeight),
                              Label(28249), Bound(NumericEdit(222), option.NewSheetRows)})});
    (*this)[kOldFormat].IsChecked = !option.ToXlsxFormat;
  }

 private:
  static constexpr std::int32_t kWidth = 219, kHeight = 220, kOldFormat = 252;

  FileTextIds GetFileTextResID() override {
    return CZRE2XLSOption::FileTextsOf(!(*this)[kOldFormat].IsChecked);
  }
  void EnableControls() override {
    CE2CellOptionDlg::EnableControls();
    (*this)[kOnlyGrid].IsEnabled = true;
  }
  void OnCommand(std::int32_t id) override {
    if (id == kOldFormat && HasFileExtension(FileName())) RenewExtension();
    CE2CellOptionDlg::OnCommand(id);
  }
  bool ValidateOptions() override {
    for (const std::int32_t id : {kWidth, kHeight}) {
      const std::int32_t value = *GetInteger((*this)[id]);
      if (value < 1 || value > 20) return Refuse(26005, id);
    }
    return true;
  }
  void ControlsToOptions() override { option_.ToXlsxFormat = !(*this)[kOldFormat].IsChecked; }

  CZRE2XLSOption& option_;
};

class CE2HTMOptionDlg : public CE2CellOptionDlg {
 public:
  explicit CE2HTMOptionDlg(CZRE2HTMOption& option) : CE2CellOptionDlg(option, 28091) {
    Content = Column({FileRows(), PageRows(), PureTextRow(), EmptyLinesRow(),
                      Fields({Label(28229), Bound(Edit(283, 16), option.PicturePath)})});
  }
};

class CE2RTFOptionDlg : public CE2CellOptionDlg {
 public:
  explicit CE2RTFOptionDlg(CZRE2RTFOption& option) : CE2CellOptionDlg(option, 28095) {
    Content = Column({FileRows(), PageRows(), PureTextRow(), EmptyLinesRow()});
  }
};

class CE2IMGOptionDlg : public CE2BaseOptionDlg {
 public:
  explicit CE2IMGOptionDlg(CZRE2IMGOption& option)
      : CE2BaseOptionDlg(option, 28223), option_(option) {
    const FormItem types = DropDownList(kType, {{GetLangString(27005), zreitBMP},
                                                {GetLangString(27006), zreitPNG},
                                                {GetLangString(27007), zreitJPEG},
                                                {GetLangString(27011), zreitTIFF}});
    Content = Column({Row({Label(28092), Bound(types, option.ImageType), Space(), Label(28093),
                           ComboBox(kDpi, {{u"96"}, {u"192"}, {u"288"}})}),
                      Bound(CheckBox(kAllInOne, 28288), option.AllInOne), FileRows()});
    SetInteger((*this)[kDpi], option.DPI);
  }

 private:
  static constexpr std::int32_t kType = 220, kDpi = 222, kAllInOne = 261;

  void EnableControls() override { (*this)[kAllInOne].IsEnabled = option_.ImageType != zreitTIFF; }
  void OnCommand(std::int32_t id) override {
    if (const auto type = (*this)[kType].Value; id == kType && type) {
      option_.ImageType = static_cast<ZRExportImageType>(*type);  // Cancel does not undo this.
      RenewExtension();
    }
    CE2BaseOptionDlg::OnCommand(id);
  }
  void ControlsToOptions() override {
    option_.DPI = std::clamp(*GetInteger((*this)[kDpi]), 50, 600);
  }

  CZRE2IMGOption& option_;
};

class CE2PDFOptionDlg : public CE2BaseOptionDlg {
 public:
  explicit CE2PDFOptionDlg(CZRE2PDFOption& option)
      : CE2BaseOptionDlg(option, 28094), option_(option) {
    Content = Column({FileRows(), Bound(CheckBox(262, 28270), option.Compressed),
                      Bound(CheckBox(263, 28303), option.FontEmbedding)});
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
  return {type,
          exportItem,
          mailItem,
          button,
          []() -> platform::ComPtr<CZRExportOption> { return platform::MakeObject<Option>(); },
          [](CZRExportOption& option) -> std::unique_ptr<CE2BaseOptionDlg> {
            return std::make_unique<Dialog>(static_cast<Option&>(option));
          }};
}

constexpr ExportFormat kFormats[] = {
    Format<CZRE2XLSOption, CE2XLSOptionDlg>(
        zretXLS, {zrtctExportXLS, 32789, 28138}, {zrtctMailXLS, 32813, 28146},
        FileButton{zrtctExportXLSBtn, 25042, glyphs::kWorkbook}),
    Format<CZRE2RTFOption, CE2RTFOptionDlg>(zretRTF, {zrtctExportRTF, 32834, 28139},
                                            {zrtctMailRTF, 32836, 28147}),
    Format<CZRE2PDFOption, CE2PDFOptionDlg>(zretPDF, {zrtctExportPDF, 32799, 28140},
                                            {zrtctMailPDF, 32814, 28148},
                                            FileButton{zrtctExportPDFBtn, 25043, glyphs::kPdf}),
    Format<CZRE2HTMOption, CE2HTMOptionDlg>(zretHTM, {zrtctExportHTM, 32790, 28141},
                                            {zrtctMailHTM, 32815, 28149}),
    Format<CZRE2CSVOption, CE2CSVOptionDlg>(zretCSV, {zrtctExportCSV, 32792, 28142},
                                            {zrtctMailCSV, 32816, 28150}),
    Format<CZRE2TXTOption, CE2TXTOptionDlg>(zretTXT, {zrtctExportTXT, 32791, 28143},
                                            {zrtctMailTXT, 32817, 28151}),
    Format<CZRE2IMGOption, CE2IMGOptionDlg>(zretIMG, {zrtctExportIMG, 32796, 28144},
                                            {zrtctMailIMG, 32818, 28152}),
};

constexpr bool HasRow(ZRExportType type) {
  return std::ranges::count(kFormats, type, &ExportFormat::Type) == 1;
}
static_assert(std::ranges::all_of(ZRExportTypeValues, HasRow), "each ZRExportType needs a row");

constexpr bool IsOfDisplay(std::int32_t command) {
  return std::ranges::count_if(ZRToolControlType2Values,
                               [=](auto value) { return value == command; }) == 1;
}
constexpr bool HasBothToolbars(const ExportFormat& format) {
  return IsOfDisplay(format.ExportItem.Command) && IsOfDisplay(format.MailItem.Command) &&
         (!format.Button || IsOfDisplay(format.Button->Command));
}
static_assert(std::ranges::all_of(kFormats, HasBothToolbars),
              "ZRToolControlType2 needs the commands of each format too");

}  // namespace

std::span<const ExportFormat> ExportFormats() { return kFormats; }

const ExportFormat& ExportFormatOf(ZRExportType type) {
  const auto* const format = std::ranges::find(kFormats, type, &ExportFormat::Type);
  return format == std::end(kFormats) ? ExportFormatOf(zretIMG) : *format;
}

}  // namespace ZRDefine
