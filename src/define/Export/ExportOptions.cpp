#include "define/Export/ExportOptions.h"

#include "shells/IZRE2CSVOption.h"
#include "shells/IZRE2HTMOption.h"
#include "shells/IZRE2IMGOption.h"
#include "shells/IZRE2PDFOption.h"
#include "shells/IZRE2RTFOption.h"
#include "shells/IZRE2TXTOption.h"
#include "shells/IZRE2XLSOption.h"

namespace ZRDefine {

platform::ComPtr<CZRExportOption> CZRExportOption::Create(ZRExportType type) {
  switch (type) {
    case zretXLS: return platform::MakeObject<CZRE2XLSOption>();
    case zretTXT: return platform::MakeObject<CZRE2TXTOption>();
    case zretHTM: return platform::MakeObject<CZRE2HTMOption>();
    case zretRTF: return platform::MakeObject<CZRE2RTFOption>();
    case zretPDF: return platform::MakeObject<CZRE2PDFOption>();
    case zretCSV: return platform::MakeObject<CZRE2CSVOption>();
    case zretIMG: break;
  }
  return platform::MakeObject<CZRE2IMGOption>();
}

bool CZRExportOption::ShowOptionDlg() {
  const bool agreed = AbortShowOptionDlg;
  AbortShowOptionDlg = 0;
  return agreed;
}

bool CZRE2PDFOption::GetDocPermission(ZRPDFDocPermission permission) const {
  return permission >= zrpdpPrint && permission <= zrpdpEdit && permissions_ >> permission & 1;
}

void CZRE2PDFOption::SetDocPermission(ZRPDFDocPermission permission, VARIANT_BOOL enabled) {
  if (permission < zrpdpPrint || permission > zrpdpEdit) return;
  const std::uint32_t bit = 1u << permission;
  permissions_ = enabled ? permissions_ | bit : permissions_ & ~bit;
}

FileTextIds CZRE2IMGOption::FileTexts() const {
  switch (ImageType) {
    case zreitBMP: return {27022, 27005};
    case zreitPNG: return {27028, 27006};
    case zreitJPEG: return {27026, 27007};
    case zreitTIFF: return {27030, 27011};
    case zreitGIF: break;  // can't be written
  }
  return {};
}

}  // namespace ZRDefine
