/*
 * Makes the options, shows their dialogs and answers what follows from their settings, such as
 * file names, extensions and the type really written. Create and ShowOptionDlg both go through the
 * table of formats, so the stored type has to fit the class of the option. A web page also holds a
 * CWebPictures for one export: BeginFiles makes it, NameOfFile draws names from it, and EndFiles
 * keeps or drops its files.
 */
#include "define/Export/ExportOptions.h"

#include <utility>

#include "Reuse/Files/FolderPaths.h"
#include "Reuse/Text/AppendInteger.h"
#include "define/Export/CWebPictures.h"
#include "define/Export/ExportFormats.h"
#include "platform/text/locale.h"
#include "user_texts.h"

namespace ZRDefine {

platform::ComPtr<CZRExportOption> CZRExportOption::Create(ZRExportType type) {
  const ExportFormat& format = ExportFormatOf(type);
  auto option = format.CreateOption();
  // The type is taken from the row and not from the argument. An unknown type thus becomes that of
  // pictures, and ShowOptionDlg later finds the dialog that fits this object.
  option->type_ = format.Type;
  return option;
}

bool CZRExportOption::ShowOptionDlg() {
  // The exchange clears the flag, so it skips one dialog and the next call shows it again.
  if (std::exchange(AbortShowOptionDlg, 0)) return true;
  // The host runs on while the dialog shows, and may release the option meanwhile.
  const platform::ComPtr<CZRExportOption> kept(this);
  return ExportFormatOf(ExportType()).CreateDialog(*this)->Run();
}

std::u16string CZRExportOption::NameOfFile(std::size_t index) const {
  const std::u16string_view file = FileName;
  if (index == 0) return std::u16string(file);
  // A dot in a folder's name must not count, so rfind is used only if the file has an extension.
  // For index 2, report.png becomes report_2.png, and report becomes report_2.
  const std::size_t point = ZRReuse::HasFileExtension(file) ? file.rfind(u'.') : file.size();
  std::u16string name(file.substr(0, point));
  name += u'_';
  ZRReuse::AppendInteger(name, index);
  return name.append(file.substr(point));
}

static bool HasExtension(std::u16string_view file, std::u16string_view extension) {
  const auto name = ZRReuse::GetFileNameOfPath(file);
  const std::size_t point = name.rfind(u'.');
  return point != name.npos && platform::SameName(name.substr(point + 1), extension);
}

bool CZRE2XLSOption::WritesXml() const { return ToXlsxFormat || HasExtension(FileName, u"xlsx"); }

ZRExportImageType CZRE2IMGOption::WrittenType() const {
  constexpr std::pair<std::u16string_view, ZRExportImageType> kTypes[] = {
      {u"png", zreitPNG}, {u"jpg", zreitJPEG}, {u"jpeg", zreitJPEG}, {u"bmp", zreitBMP}};
  // The name has a say only while the type is the usual one, TIFF: then a.png is written as PNG,
  // and a.dat stays TIFF. With BMP chosen, a.png is still written as BMP.
  if (ImageType != kUsualType) return ImageType;
  for (const auto& [extension, type] : kTypes) {
    if (HasExtension(FileName, extension)) return type;
  }
  return ImageType;
}

// --- web pages ---------------------------------------------------------------------------------

CWebPictures& CZRE2HTMOption::Pictures() const {
  // The names are read when the object is made, so a later change of FileName or PicturePath has
  // no effect until BeginFiles.
  if (!pictures_) pictures_ = std::make_shared<CWebPictures>(FileName, PicturePath);
  return *pictures_;
}

std::u16string CZRE2HTMOption::NameOfFile(std::size_t index) const {
  return index == 0 ? FileName.str() : Pictures().FileOf(index);
}

void CZRE2HTMOption::BeginFiles() {
  // The old object goes first, so its destructor gives back unkept numbers before the new one
  // looks for its own.
  pictures_.reset();
  Pictures();
}

void CZRE2HTMOption::EndFiles(bool areWritten) {
  if (areWritten) Pictures().Keep();
  // Without Keep, this removes the picture files that the failed export has made.
  pictures_.reset();
}

// -----------------------------------------------------------------------------------------------

bool CZRE2PDFOption::GetDocPermission(ZRPDFDocPermission permission) const {
  // The range is checked before the shift, so an unknown permission is answered with false. All
  // bits are set at first, which grants each known one.
  return permission >= zrpdpPrint && permission <= zrpdpEdit && permissions_ >> permission & 1;
}

void CZRE2PDFOption::SetDocPermission(ZRPDFDocPermission permission, VARIANT_BOOL enabled) {
  if (permission < zrpdpPrint || permission > zrpdpEdit) return;
  const std::uint32_t bit = 1u << permission;
  // Any value but 0 grants the permission, so both 1 and the -1 of VARIANT_TRUE work.
  permissions_ = enabled ? permissions_ | bit : permissions_ & ~bit;
}

// --- what files are called ---------------------------------------------------------------------

FileTextIds CZRE2XLSOption::FileTextsOf(bool isXlsx) {
  // Being static, this also serves the dialog, which asks for a format that the option does not
  // have yet.
  return isXlsx ? FileTextIds{TextId::XlsxExtension, TextId::XlsxFiles}
                : FileTextIds{TextId::XlsExtension, TextId::XlsFiles};
}
FileTextIds CZRE2TXTOption::FileTexts() const { return {TextId::TextExtension, TextId::TextFiles}; }
FileTextIds CZRE2HTMOption::FileTexts() const { return {TextId::HtmlExtension, TextId::HtmlFiles}; }
FileTextIds CZRE2RTFOption::FileTexts() const { return {TextId::RtfExtension, TextId::RtfFiles}; }
FileTextIds CZRE2PDFOption::FileTexts() const { return {TextId::PdfExtension, TextId::PdfFiles}; }
FileTextIds CZRE2CSVOption::FileTexts() const { return {TextId::CsvExtension, TextId::CsvFiles}; }
FileTextIds CZRE2IMGOption::FileTexts() const {
  switch (ImageType) {
    case zreitBMP: return {TextId::BmpExtension, TextId::BmpFiles};
    case zreitPNG: return {TextId::PngExtension, TextId::PngFiles};
    case zreitJPEG: return {TextId::JpegExtension, TextId::JpegFiles};
    case zreitTIFF: return {TextId::TiffExtension, TextId::TiffFiles};
    case zreitGIF: break;  // No export writes this type.
  }
  return {};
}

}  // namespace ZRDefine
