// The base of the five controls that show a plain text. A kind only says what its text is
// (GetValueText). This class lets handlers replace that text, and measures and draws it.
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
  VARIANT_BOOL ShrinkFontToFit = 0;  // It works on pages only, not in the grid on screen.
  // These turn the box into a grid of digits. ShowMoneyLabel draws the names of the places, and
  // ShowMoneyLine an amount digit by digit.
  VARIANT_BOOL ShowMoneyLabel = 0;
  VARIANT_BOOL ShowMoneyLine = 0;
  platform::Text GetDisplayTextScript;
};

// A cell of a workbook gets this beside the text of a box.
struct CellValue {
  double Value = 0;
  std::u16string_view Format = {};  // It lasts until the box or its field is changed.
  ZRFieldType Type{};               // It is 0 when the box has no value.
};

class CZRTextBox : public CZRControl, public TextBoxSettings, public TextSource {
 public:
  using CZRControl::CZRControl;

  const platform::ComPtr<CZRTextFormat> TextFormat = CZRTextFormat::Create();
  // This is neither stored in templates nor copied.
  VARIANT_BOOL SpanToNewPage = 0;

  // Answers the text for the current record: the one that a handler gives, also while it is still
  // running, else the kind's own. The view is null when there is none, and it ends with the next
  // change of the buffer or the box.
  std::u16string_view GetDisplayText(platform::Text& buffer);
  platform::Text DisplayText();
  // This has an effect only while the box's handlers run.
  void SetDisplayText(std::u16string_view text);

  // Asks the box's handlers for its text, and keeps their answer until the end of the scope. Who
  // shows a box begins with this, for what the handlers set holds for the text that they give.
  class AskedHandlers {
   public:
    explicit AskedHandlers(CZRTextBox& box);
    AskedHandlers(const AskedHandlers&) = delete;
    AskedHandlers& operator=(const AskedHandlers&) = delete;
    ~AskedHandlers();

   private:
    CZRTextBox& box_;
    const bool wereAsked_;
  };

  std::u16string SourceText() override { return DisplayText().str(); }
  std::u16string SourceDigits() override;
  std::optional<double> SourceNumber() override { return std::nullopt; }

  // While pages are made, the box is by so much narrower than it was designed, for its columns were
  // squeezed onto the page. A text that had room as designed gets smaller letters then, for a
  // figure must not lose digits.
  std::int32_t LostWidth = 0;

  virtual CellValue GetCellValue() { return {.Type = zrftString}; }
  // A device may ask this about the text that it is given: it is true for all of what the kind
  // shows, and false for a part of it or for a text of a handler.
  bool IsDrawingOwnText() const { return isDrawingOwnText_; }
  // Answers the number format for a workbook's cell, or null when the text is no single value.
  virtual platform::Text _ExportXlsFormat() { return {}; }
  HRESULT _FetchExportData(double& value, BSTR& format, ZRFieldType& type);

  // Answers the size that a box of that width needs for its text, with border and paddings. A box
  // that does not wrap is as wide as its text. Only the columns of an upright text ask for the
  // height that the box has; without one they are as long as their paragraphs.
  platform::Size CalcTextHeight(std::int32_t outerWidth, std::int32_t outerHeight = 0);
  // Answers that width, or 0 for a box that wraps.
  std::int32_t CalcTextWidth();

  // A box that goes on over several pages shows one part of its text on each. A text that flows
  // through several boxes has one in each of them.
  struct TextPart {
    CZRTextBox* textOf = nullptr;  // It is set when the text flows in from another box.
    std::size_t start = 0, end = 0;
    bool startsParagraph = true, endsParagraph = true;
    std::u16string markupLead = {};  // It stands for the markup before the part.
    // These replace what the boxes were designed with, where a flowing text had to shrink.
    std::optional<double> widthRatio = {}, points = {};
  };
  // Answers the whole text that the part belongs to. The view lasts as that of GetDisplayText does.
  std::u16string_view GetWholeText(const TextPart& part, platform::Text& buffer) {
    return (part.textOf ? *part.textOf : *this).GetDisplayText(buffer);
  }
  // Answers the characters that the positions of a part count: those of a plain text begin behind
  // its colour tag.
  std::u16string_view CountedText(std::u16string_view text, const TextPart& part) const;
  // Answers the part that begins where this one ends. Its end is still open.
  TextPart PartAfter(std::u16string_view text, const TextPart& part) const;
  // Answers how much of the text, from the part's start on, fits a content of that size.
  ZRReuse::CTextFit FitPart(std::u16string_view text, const TextPart& part,
                            platform::Size content) const;
  // Answers the size that a box of that width needs for all of the text from the part's start on.
  platform::Size CalcPartSize(std::u16string_view text, const TextPart& part,
                              std::int32_t outerWidth) const;
  // The rectangle includes border and paddings. Handlers of CustomDraw paint over the part.
  void DrawPart(ZRReuse::CDrawDevice& device, const TextPart& part, const Rect& rect);
  // Draws a part of a flowing text, which is aligned as its box was designed.
  void DrawFlowingPart(ZRReuse::CDrawDevice& device, std::u16string_view text, const TextPart& part,
                       const Rect& rect) const;

  VARIANT_BOOL WordWrap() const { return TextFormat->WordWrap; }
  void SetWordWrap(VARIANT_BOOL value) { TextFormat->WordWrap = value; }
  VARIANT_BOOL EndEllipsis() const { return TextFormat->EndEllipsis; }
  void SetEndEllipsis(VARIANT_BOOL value) { TextFormat->EndEllipsis = value; }
  ZRTextAlign TextAlign() const { return TextFormat->TextAlign; }
  void SetTextAlign(ZRTextAlign value) { TextFormat->TextAlign = value; }
  HRESULT _HasGetDisplayTextScript() const {
    return GetDisplayTextScript.IsNull() ? S_FALSE : S_OK;
  }

  // A plain cell stores these properties of its box among its own.
  static const PropertyTable<CZRTextBox>& CellProperties();

 protected:
  static const PropertyTable<CZRTextBox>& Properties();
  void AssignProperties(CZRObject& other) override;

  // Answers the kind's own text. The view lasts as that of GetDisplayText does.
  virtual std::u16string_view GetValueText(platform::Text& buffer) = 0;
  bool WantsDigits() const { return wantsDigits_; }  // The text is for SourceDigits.
  void DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) override;

 private:
  bool AskHandlers(platform::Text& text);  // Answers whether one of them gave a text.
  void RunHandlers();
  ZRReuse::CMarkupTextSource SourceOf(std::u16string_view text,
                                      const ZRReuse::CTextFormatData& format) const;
  bool HadRoomAsDesigned(const ZRReuse::CMarkupTextSource& source, platform::Size room) const;
  ZRReuse::CTextFormatData FormatOf(const TextPart& part) const;
  const platform::Font* FontOf(const TextPart& part) const;
  void DrawShownPart(ZRReuse::CDrawDevice& device, const Rect& content);
  void DrawTextOfPart(ZRReuse::CDrawDevice& device, std::u16string_view text, const TextPart& part,
                      const Rect& content, const ZRReuse::CTextFormatData& format,
                      bool isPlain) const;
  void DrawMoney(ZRReuse::CDrawDevice& device, std::u16string_view text, const Rect& content,
                 const CZRReport& report) const;

  std::optional<platform::Text> textOfHandler_;
  bool handlersRun_ = false;
  bool handlersWereAsked_ = false;  // Their answer still holds.
  bool isDrawingOwnText_ = false;
  bool wantsDigits_ = false;
  // While DrawPart runs, this part is the box's content, also for DrawDefault.
  const TextPart* shownPart_ = nullptr;
};

}  // namespace ZRDefine
