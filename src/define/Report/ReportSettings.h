// What a report template says of the report itself, apart from its sections, font and printer.
#pragma once

#include "Reuse/Draw/CPictureFormat.h"
#include "define/Picture/CZRPicture.h"
#include "platform/com/text.h"
#include "zregn6.h"

namespace ZRDefine {

struct ReportSettings {
  ZRLockType Lock = zrltNone;  // It tells designers what they may change.
  platform::Text Title;        // It also names exported files and print jobs.
  platform::Text Author;
  platform::Text Description;

  ZRUnit Unit = zrmuCm;  // All lengths of the report are in this unit.
  ZRScriptType ScriptType = zrstJScript;
  std::int32_t CodePage = 65001;

  // These say how the template is saved. Loading sets them to the form that it finds.
  ZRStorageFormat StorageFormat = zrsfText;
  ZRTextEncodeMode TextEncode = zrtemUTF8;
  ZRDocType DocType = zrdtJSON;

  // Only designers use these.
  VARIANT_BOOL AlignToGrid = 1;
  VARIANT_BOOL ShowGrid = 1;
  std::int32_t GridColsPerUnit = 5;
  std::int32_t GridRowsPerUnit = 5;

  OLE_COLOR BackColor = ZRReuse::kWhite;
  platform::ComPtr<CZRPicture> BackImage;  // If it is set, BackImageFile is not used.
  platform::Text BackImageFile;
  VARIANT_BOOL BackImagePreview = 0;
  VARIANT_BOOL BackImagePrint = 0;
  platform::ComPtr<CZRPicture> Watermark;
  ZRPictureAlignment WatermarkAlignment = zrpaCenter;
  ZRPictureSizeMode WatermarkSizeMode = zrpsmClip;

  std::int32_t PageDivideCount = 1;  // So many pages stand side by side on one paper.
  double PageDivideSpacing = 0;
  VARIANT_BOOL PageDivideLine = 0;
  VARIANT_BOOL PrintAsDesignPaper = 1;
  VARIANT_BOOL MonoPrint = 0;
  VARIANT_BOOL MirrorMargins = 0;  // Left and right change places on even pages.
  VARIANT_BOOL ContinuePrint = 0;
  std::int32_t SharePrintSetupOptions = 0;  // It holds bits of ZRSharePrintSetupOption.

  // These apply to texts that show an amount digit by digit, between lines.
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
  VARIANT_BOOL SkipQuery = 0;  // It has no effect while a designer is attached.
};

}  // namespace ZRDefine
