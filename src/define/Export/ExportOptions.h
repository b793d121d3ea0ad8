// An option holds the settings of one export, and there is a class for each type of file.
//
// The report makes the option and keeps it until the export ends. The host sets it, and so may the
// user in a dialog (ExportFormats.cpp). The writers in Export/ read it and make the files in
// memory, and ExportFiles.h names and writes them.
#pragma once

#include <cstdint>
#include <memory>

#include "platform/com/object.h"
#include "platform/com/text.h"
#include "zregn6.h"

enum class TextId : std::uint32_t;

namespace ZRDefine {

class CWebPictures;
class CZRReport;

// The texts for a type of file: its extension, and what users call it. An unknown type has none.
struct FileTextIds {
  TextId extension{}, description{};
};

class CZRExportOption : public platform::Object {
 public:
  // An unknown type gets the option for pictures.
  static platform::ComPtr<CZRExportOption> Create(ZRExportType type);

  platform::WeakPtr<CZRReport> Report;  // This report has made the option.
  platform::Text FileName;
  VARIANT_BOOL MailExportFile = 0;
  platform::Text MailTo, MailSubject, MailText;
  VARIANT_BOOL AbortShowOptionDlg = 0;  // The next ShowOptionDlg agrees without a dialog.
  VARIANT_BOOL AbortOpenFile = 0;
  // The user has picked the folder in the dialog, so the next export with this option remembers it.
  bool ExportPathPicked = false;

  ZRExportType ExportType() const { return type_; }
  virtual FileTextIds FileTexts() const = 0;
  void _GetFileTextResID(std::uint32_t& extension, std::uint32_t& description) const {
    const FileTextIds texts = FileTexts();
    extension = static_cast<std::uint32_t>(texts.extension);
    description = static_cast<std::uint32_t>(texts.description);
  }

  platform::ComPtr<IZRE2CellOption> AsE2CellOption() { return As<IZRE2CellOption>(); }
  platform::ComPtr<IZRE2XLSOption> AsE2XLSOption() { return As<IZRE2XLSOption>(); }
  platform::ComPtr<IZRE2TXTOption> AsE2TXTOption() { return As<IZRE2TXTOption>(); }
  platform::ComPtr<IZRE2HTMOption> AsE2HTMOption() { return As<IZRE2HTMOption>(); }
  platform::ComPtr<IZRE2RTFOption> AsE2RTFOption() { return As<IZRE2RTFOption>(); }
  platform::ComPtr<IZRE2PDFOption> AsE2PDFOption() { return As<IZRE2PDFOption>(); }
  platform::ComPtr<IZRE2CSVOption> AsE2CSVOption() { return As<IZRE2CSVOption>(); }
  platform::ComPtr<IZRE2IMGOption> AsE2IMGOption() { return As<IZRE2IMGOption>(); }

  // Answers whether the user has accepted the dialog.
  bool ShowOptionDlg();

  // An export may make several files. The one with index 0 has the name that was asked for.
  virtual std::u16string NameOfFile(std::size_t index) const;
  // These two stand around an export to files, once the first one has its name.
  virtual void BeginFiles() {}
  virtual void EndFiles(bool /*areWritten*/) {}

 private:
  template <class I>
  platform::ComPtr<I> As() {
    if (auto option = platform::QueryFor<I>(this)) return option;
    throw platform::HResultError{E_NOINTERFACE};
  }

  ZRExportType type_ = {};
};

// All types but PDF and pictures are files of cells.
class CZRE2CellOption : public CZRExportOption {
 public:
  explicit CZRE2CellOption(bool looksLikePages)
      : ExportPageBreak(looksLikePages),
        ExportPageHeaderFooter(looksLikePages),
        SameAsPrint(looksLikePages) {}

  VARIANT_BOOL ExportPageBreak;
  VARIANT_BOOL ExportPageHeaderFooter;
  VARIANT_BOOL OnlyExportDetailGrid = 0;
  VARIANT_BOOL SupressEmptyLines = 0;
  VARIANT_BOOL ColumnAsDetailGrid = 0;
  VARIANT_BOOL OnlyExportPureText = 0;
  VARIANT_BOOL SameAsPrint;
};

class CZRE2XLSOption : public CZRE2CellOption {
 public:
  using Interface = IZRE2XLSOption;
  CZRE2XLSOption() : CZRE2CellOption(true) {}

  // Edges that are at most so many average characters apart become one.
  std::int32_t MinColumnWidth = 2, MinRowHeight = 1;
  VARIANT_BOOL ExpandRowHeight = 0;
  std::int32_t NewSheetRows = 0;  // A new sheet begins after so many rows, unless this is 0.
  VARIANT_BOOL ColumnTitleForbidRepeat = 0;
  VARIANT_BOOL ToXlsxFormat = 0;
  bool WritesXml() const;  // A file whose name ends in .xlsx has that form too.
  // A margin that is not above 0 follows from the report's. At the right there is none then.
  double PageLeftMargin = 0, PageRightMargin = 0;
  double PageTopMargin = 0, PageBottomMargin = 0;

  FileTextIds FileTexts() const override { return FileTextsOf(ToXlsxFormat); }
  static FileTextIds FileTextsOf(bool isXlsx);
};

class CZRE2TXTOption : public CZRE2CellOption {
 public:
  using Interface = IZRE2TXTOption;
  CZRE2TXTOption() : CZRE2CellOption(false) {}

  VARIANT_BOOL UsingTabChar = 1;
  ZRTextEncodeMode TextEncode = zrtemAnsi;

  FileTextIds FileTexts() const override;
};

class CZRE2HTMOption : public CZRE2CellOption {
 public:
  using Interface = IZRE2HTMOption;
  CZRE2HTMOption() : CZRE2CellOption(false) {}

  VARIANT_BOOL MultiPage = 0,
               ShowNavLink = 0;  // Hosts may set these two, but no export reads them.
  platform::Text PicturePath = u"img";
  platform::Text Title;

  // The files after the first are the page's pictures, in the folder PicturePath.
  CWebPictures& Pictures() const;
  std::u16string NameOfFile(std::size_t index) const override;
  void BeginFiles() override;
  void EndFiles(bool areWritten) override;
  FileTextIds FileTexts() const override;

 private:
  mutable std::shared_ptr<CWebPictures> pictures_;  // They belong to the present export.
};

class CZRE2RTFOption : public CZRE2CellOption {
 public:
  using Interface = IZRE2RTFOption;
  CZRE2RTFOption() : CZRE2CellOption(true) {}

  platform::Text Author;
  platform::Text Creator;  // Hosts may set it, but no export reads it.

  FileTextIds FileTexts() const override;
};

class CZRE2PDFOption : public CZRExportOption {
 public:
  using Interface = IZRE2PDFOption;

  platform::Text Author, Creator, Subject, Producer, Keywords;
  // Hosts may set these two, but no export reads them.
  VARIANT_BOOL AnsiTextMode = 1, AutoShrinkFont = 0;
  VARIANT_BOOL Compressed = 1;
  VARIANT_BOOL FontEmbedding = 0;
  platform::Text OwnerPassword, UserPassword;

  bool GetDocPermission(ZRPDFDocPermission permission) const;
  void SetDocPermission(ZRPDFDocPermission permission, VARIANT_BOOL enabled);

  FileTextIds FileTexts() const override;

 private:
  std::uint32_t permissions_ = 0xFFFFFFFF;
};

class CZRE2CSVOption : public CZRE2CellOption {
 public:
  using Interface = IZRE2CSVOption;
  CZRE2CSVOption() : CZRE2CellOption(false) {}

  char DelimiterChar = ',';
  platform::Text QuoteText = u"\"";  // It stands before and after each field.
  ZRTextEncodeMode TextEncode = zrtemAnsi;

  FileTextIds FileTexts() const override;
};

class CZRE2IMGOption : public CZRExportOption {
 public:
  using Interface = IZRE2IMGOption;

  static constexpr ZRExportImageType kUsualType = zreitTIFF;
  ZRExportImageType ImageType = kUsualType;
  ZRExportImageType WrittenType() const;  // The file's name may choose another than the usual one.
  std::int32_t DPI = 96;
  VARIANT_BOOL DrawPageBox = 1;
  VARIANT_BOOL AllInOne = 0;  // All pages stand below one another, except in a TIFF file.
  std::int32_t VertGap = 0;   // So many pixels lie between those pages.

  FileTextIds FileTexts() const override;
};

}  // namespace ZRDefine
