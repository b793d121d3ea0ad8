// What a report template says of the report itself, apart from its sections, font and printer.
#pragma once

#include "Reuse/Draw/CPictureFormat.h"
#include "define/Picture/CZRPicture.h"
#include "platform/com/text.h"
#include "zregn6.h"

namespace ZRDefine {

struct ReportSettings {
  ZRLockType Lock = zrltNone;  // what designers may change
  platform::Text Title;        // also the name of exported files
  platform::Text Author;
  platform::Text Description;

  ZRUnit Unit = zrmuCm;  // of all lengths in the report
  ZRScriptType ScriptType = zrstJScript;
  std::int32_t CodePage = 65001;

  // How the template is saved.
  ZRStorageFormat StorageFormat = zrsfText;
  ZRTextEncodeMode TextEncode = zrtemUTF8;
  ZRDocType DocType = zrdtJSON;

  // For designers.
  VARIANT_BOOL AlignToGrid = 1;
  VARIANT_BOOL ShowGrid = 1;
  std::int32_t GridColsPerUnit = 5;
  std::int32_t GridRowsPerUnit = 5;

  OLE_COLOR BackColor = ZRReuse::kWhite;
  platform::ComPtr<CZRPicture> BackImage;  // goes before BackImageFile
  platform::Text BackImageFile;
  VARIANT_BOOL BackImagePreview = 0;
  VARIANT_BOOL BackImagePrint = 0;
  platform::ComPtr<CZRPicture> Watermark;
  ZRPictureAlignment WatermarkAlignment = zrpaCenter;
  ZRPictureSizeMode WatermarkSizeMode = zrpsmClip;

  std::int32_t PageDivideCount = 1;  // report pages side by side on a printed sheet
  double PageDivideSpacing = 0;
  VARIANT_BOOL PageDivideLine = 0;
  VARIANT_BOOL PrintAsDesignPaper = 1;
  VARIANT_BOOL MonoPrint = 0;
  VARIANT_BOOL MirrorMargins = 0;  // left and right change places on even pages
  VARIANT_BOOL ContinuePrint = 0;
  std::int32_t SharePrintSetupOptions = 0;  // bits of ZRSharePrintSetupOption

  // Texts that show an amount digit by digit.
  std::int32_t ShowMoneyDigit = 12;
  double ShowMoneyWidth = 0;
  OLE_COLOR ShowMoneyLineColor = 0x808000;
  OLE_COLOR ShowMoneySepLineColor = 0x800080;

  platform::Text GlobalScript;
  platform::Text InitializeScript;
  platform::Text ProcessBeginScript;
  platform::Text ProcessEndScript;
  platform::Text PageStartScript;
  platform::Text PageEndScript;
  platform::Text BeforeSortScript;
  platform::Text ExportBeginScript;
  platform::Text ExportEndScript;
  platform::Text PrintBeginScript;
  platform::Text PrintEndScript;
  platform::Text PrintPageScript;
  platform::Text GeneratePagesBeginScript;
  platform::Text GeneratePagesEndScript;
  platform::Text ShowPreviewWndScript;

  platform::Text ConnectionString;
  platform::Text QuerySQL;
  platform::Text XmlTableName;
  VARIANT_BOOL SkipQuery = 0;  // while no designer is attached
};

}  // namespace ZRDefine
