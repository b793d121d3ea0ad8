// The base of the controls that show a text.
#pragma once

#include <optional>
#include <string>

#include "Reuse/Draw/CMarkupTextSource.h"
#include "Reuse/Draw/TextLayout.h"
#include "define/Control/ControlKind.h"
#include "define/Element/CZRTextFormat.h"
#include "define/Expression/ExpressionNames.h"

namespace ZRDefine {

struct TextBoxSettings {
  VARIANT_BOOL CanGrow = 0;
  VARIANT_BOOL CanShrink = 0;
  VARIANT_BOOL ShrinkFontToFit = 0;  // in print
  // An amount digit by digit, each under the name of its place, or these names alone.
  VARIANT_BOOL ShowMoneyLabel = 0;
  VARIANT_BOOL ShowMoneyLine = 0;
  platform::Text GetDisplayTextScript;
};

// What the cell of a spreadsheet gets for the text of a box.
struct CellValue {
  double Value = 0;
  std::u16string_view Format = {};  // It lasts until the box or its field is changed.
  ZRFieldType Type{};               // 0: there is none
};

class CZRTextBox : public CZRControl, public TextBoxSettings, public TextSource {
 public:
  using CZRControl::CZRControl;

  const platform::ComPtr<CZRTextFormat> TextFormat = CZRTextFormat::Create();
  VARIANT_BOOL SpanToNewPage = 0;  // neither stored nor copied

  // The text for the current record: what a handler gives, else what the kind makes. The view
  // is null when there is none; it ends with the next change of the buffer or the box.
  std::u16string_view GetDisplayText(platform::Text& buffer);
  platform::Text DisplayText();
  // Counts while the box's handlers run.
  void SetDisplayText(std::u16string_view text);

  std::u16string SourceText() override { return DisplayText().str(); }
  std::optional<double> SourceNumber() override { return std::nullopt; }

  virtual CellValue GetCellValue() { return {.Type = zrftString}; }
  // A device may ask this about the text that it is given: it is true for all of what the kind
  // shows, and false for a part of it or for a text of a handler.
  bool IsDrawingOwnText() const { return isDrawingOwnText_; }
  // The number format of that cell; null when the text is no single value.
  virtual platform::Text _ExportXlsFormat() { return {}; }
  HRESULT _FetchExportData(double& value, BSTR& format, ZRFieldType& type);

  // The size of a box of that width that its text fills. One that does not wrap is as wide as
  // its text.
  platform::Size CalcTextHeight(std::int32_t outerWidth);
  std::int32_t CalcTextWidth();  // 0 for a box that wraps

  // A part of the text, for a box that goes on on the next page.
  struct TextPart {
    std::size_t start = 0, end = 0;
    bool startsParagraph = true, endsParagraph = true;
    std::u16string markupLead = {};  // It stands for the markup before the part.
  };
  // The part that begins where this one ends.
  TextPart PartAfter(std::u16string_view text, const TextPart& part) const;
  // How much of it fits a content of that size.
  ZRReuse::CTextFit FitPart(std::u16string_view text, const TextPart& part,
                            platform::Size content) const;
  // With border and paddings in the rectangle. Handlers that paint do so over it.
  void DrawPart(ZRReuse::CDrawDevice& device, const TextPart& part, const Rect& rect);

  VARIANT_BOOL WordWrap() const { return TextFormat->WordWrap; }
  void SetWordWrap(VARIANT_BOOL value) { TextFormat->WordWrap = value; }
  VARIANT_BOOL EndEllipsis() const { return TextFormat->EndEllipsis; }
  void SetEndEllipsis(VARIANT_BOOL value) { TextFormat->EndEllipsis = value; }
  ZRTextAlign TextAlign() const { return TextFormat->TextAlign; }
  void SetTextAlign(ZRTextAlign value) { TextFormat->TextAlign = value; }
  HRESULT _HasGetDisplayTextScript() const {
    return GetDisplayTextScript.IsNull() ? S_FALSE : S_OK;
  }

  // What a cell stores of the one box that it consists of; the cell holds the rest.
  static const PropertyTable<CZRTextBox>& CellProperties();

 protected:
  static const PropertyTable<CZRTextBox>& Properties();
  void AssignProperties(CZRObject& other) override;

  // What the kind shows, as GetDisplayText gives it.
  virtual std::u16string_view GetValueText(platform::Text& buffer) = 0;
  void DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) override;

 private:
  bool AskHandlers(platform::Text& text);  // Answers whether one of them gave a text.
  ZRReuse::CMarkupTextSource MarkupSource(std::u16string_view text) const;
  void DrawShownPart(ZRReuse::CDrawDevice& device, const Rect& content);
  void DrawMoney(ZRReuse::CDrawDevice& device, std::u16string_view text, const Rect& content,
                 const CZRReport& report) const;

  std::optional<platform::Text> textOfHandler_;
  bool handlersRun_ = false;
  bool isDrawingOwnText_ = false;
  const TextPart* shownPart_ = nullptr;  // while one is drawn, it is the content
};

}  // namespace ZRDefine
