// The toolbox of hosts and scripts. Each thread has its own; the settings that it offers are the
// whole process's.
#pragma once

#include <optional>
#include <vector>

#include "Reuse/Draw/CTextRules.h"
#include "Reuse/Draw/DrawShape.h"
#include "Reuse/Draw/MoneyColumn.h"
#include "Reuse/Json/JsonDocument.h"
#include "Reuse/Messages/Messages.h"
#include "Reuse/Numbers/Rounding.h"
#include "Reuse/Window/ViewerSettings.h"
#include "define/Element/CZRFont.h"
#include "define/Element/CZRTextFormat.h"
#include "define/Picture/CZRPicture.h"
#include "define/Recordset/CZRRecordset.h"
#include "define/Utility/CZRBinaryObject.h"
#include "define/Utility/CZRDateTime.h"
#include "platform/printing/printer.h"

namespace ZRDefine {

class CZRUtility : public platform::Object {
 public:
  using Interface = IZRUtility;
  static CZRUtility& Instance();

  // This report was asked for the utility object last. New pictures and recordsets belong to it.
  platform::WeakPtr<CZRReport> CurrentReport;

  platform::ComPtr<CZRPicture> CreatePicture() const;
  platform::ComPtr<CZRRecordset> CreateRecordset() const;
  platform::ComPtr<CZRTextFormat> CreateTextFormat() const { return CZRTextFormat::Create(); }
  platform::ComPtr<CZRBinaryObject> CreateBinaryObject() const { return CZRBinaryObject::Create(); }
  platform::ComPtr<CZRDateTime> CreateDateTime() const { return CZRDateTime::Create(); }

  // --- numbers, dates, colours ---------------------------------------------------------------

  std::u16string NumberFormat(double value, std::u16string_view format) const;
  platform::Text NumberFormatToEnglish(double) const { return {}; }  // It has no effect.
  std::u16string NumberFormatToBigHZ(double value, std::int32_t decimals) const;
  std::u16string NumberFormatToBigHZAmount(double value) const;
  double NumberRound45(double value, std::int32_t decimals) const {
    return ZRReuse::Round45(value, decimals);
  }
  double NumberRound465(double value, std::int32_t decimals) const {
    return ZRReuse::Round465(value, decimals);
  }
  std::u16string DateTimeFormat(DATE date, std::u16string_view format) const;
  OLE_COLOR ColorFromRGB(std::int32_t red, std::int32_t green, std::int32_t blue) const;

  // --- bytes and requests --------------------------------------------------------------------

  // These two take byte arrays, and answer an empty value for anything else. The form is zlib's.
  platform::Variant GZCompress(const VARIANT& value) const;
  platform::Variant GZUncompress(const VARIANT& value) const;
  void HTTPRequestSend(std::u16string_view url, const VARIANT& data) const;

  // These add members to one JSON object. TransferResponse answers its text and empties it.
  void AppendResponseString(std::u16string_view name, std::u16string_view value);
  void AppendResponseNumber(std::u16string_view name, double value);
  void AppendResponseBoolean(std::u16string_view name, VARIANT_BOOL value);
  std::u16string TransferResponse();

  // --- the user ------------------------------------------------------------------------------

  static void Alert(std::u16string_view text);
  std::u16string _GetResString(std::int32_t id) const;
  // These answer the chosen path, which is empty when the user cancels.
  std::u16string ShowFolderDialog() const;
  std::u16string ShowOpenFileDialog(std::u16string_view type, std::u16string_view extension,
                                    std::u16string_view proposed) const;
  std::u16string ShowSaveFileDialog(std::u16string_view type, std::u16string_view extension,
                                    std::u16string_view proposed) const;

  // --- printers, counted from 1 --------------------------------------------------------------

  std::int32_t GetPrinterCount() const;
  platform::Text GetPrinterName(std::int32_t index) const;
  std::int32_t GetPrinterPaperCount(std::u16string_view printer);
  // Names a paper of the printer whose papers were counted last.
  platform::Text GetPrinterPaperName(std::int32_t index) const;

  // --- texts, in pixels ----------------------------------------------------------------------

  std::int32_t FormatTextHeight(std::u16string_view text, std::int32_t width,
                                const CZRTextFormat* format, const CZRFont* font) const;
  std::int32_t FormatTextWidth(std::u16string_view text, const CZRTextFormat* format,
                               const CZRFont* font) const;
  std::int32_t FormatTextOutLen(std::u16string_view text, std::int32_t width, std::int32_t height,
                                const CZRTextFormat* format, const CZRFont* font) const;

  void CalcCurveControlPoints(double firstX, double firstY, double x, double y, double afterX,
                              double afterY);
  double CCPInnerX() const { return bend_.before.x; }
  double CCPInnerY() const { return bend_.before.y; }
  double CCPOuterX() const { return bend_.after.x; }
  double CCPOuterY() const { return bend_.after.y; }

  // --- settings of the process ---------------------------------------------------------------

  bool& DisableNormalMsg() const { return ZRReuse::Switches().DisableNormalMsg; }
  bool& DisableExceptionMsg() const { return ZRReuse::Switches().DisableExceptionMsg; }
  bool& DisableHttpFailedMsg() const { return ZRReuse::Switches().DisableHttpFailedMsg; }
  void DisableDebug() const { ZRReuse::Switches().DebugMode = false; }

  bool& TextWrapByWord() const { return ZRReuse::TextRules().TextWrapByWord; }
  bool& TextWrapToJustify() const { return ZRReuse::TextRules().TextWrapToJustify; }
  auto& TextLeftPunctuations() const { return ZRReuse::TextRules().TextLeftPunctuations; }
  auto& TextRightPunctuations() const { return ZRReuse::TextRules().TextRightPunctuations; }
  double ShrinkFontMinWidthRatio() const { return ZRReuse::TextRules().ShrinkFontMinWidthRatio; }
  void SetShrinkFontMinWidthRatio(double value) const;  // The value is kept between 0.5 and 1.
  void SetMoneyLabelText(std::u16string_view names) const { ZRReuse::SetMoneyPlaceNames(names); }

  std::int32_t& TooltipHoverTime() const { return ZRReuse::ViewerSettings().TooltipHoverTime; }
  void GetSkin(std::int32_t& red, std::int32_t& green, std::int32_t& blue,
               std::int32_t& style) const;
  void SetSkin(std::int32_t red, std::int32_t green, std::int32_t blue, std::int32_t style);
  void SetHyperlinkClickedColor(OLE_COLOR) {}             // It has no effect.
  void LoadDefaultPreviewWinIcon(std::u16string_view) {}  // It has no effect.

 private:
  veltrane::CObjectJson response_;
  ZRReuse::CurveBend bend_;
  // The printer whose papers were counted last, and those papers.
  std::optional<std::u16string> paperPrinter_;
  std::vector<platform::PrinterPaper> papers_;
};

}  // namespace ZRDefine
