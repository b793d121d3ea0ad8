// Writes down what is drawn on it, as the draw records of a page.
//
// What is selected reaches the records at the first drawing that needs it, and only when it
// differs from what the records have selected already: a thousand texts in one font select it
// once. What the clip hides is not recorded. Coordinates in records are pixels of the page.
#pragma once

#include <functional>

#include "Print/Recorders/CGridLines.h"
#include "Print/Recorders/CzrPageDevice.h"
#include "Print/Records/CPageRecords.h"
#include "Print/Records/RecordBuffer.h"
#include "platform/memory/chunks.h"

namespace ZRPrint {

class CzrMetaDevice final : public CzrPageDevice {
 public:
  // Empty texts are recorded for a preview in which they can be edited.
  explicit CzrMetaDevice(CPageSet& pageSet, bool recordEmptyTexts = false,
                         RecordForm form = RecordForm::Memory)
      : CzrPageDevice(pageSet), recordEmptyTexts_(recordEmptyTexts), records_(form) {}

  DeviceKind GetDeviceKind() const override { return DeviceKind::PageRecorder; }
  std::unique_ptr<CzrPageDevice> CreateNestedDevice(CPageSet& pageSet) const override {
    return std::make_unique<CzrMetaDevice>(pageSet, recordEmptyTexts_);
  }

  void Rectangle(const Rect& rect) override;
  void FrameRectangle(const Rect& rect) override;
  void RoundRect(const Rect& rect, std::int32_t cornerWidth, std::int32_t cornerHeight) override;
  void FrameRoundRect(const Rect& rect, std::int32_t cornerWidth,
                      std::int32_t cornerHeight) override;
  void Ellipse(const Rect& rect) override;
  void FrameEllipse(const Rect& rect) override;
  void Pie(Point center, std::int32_t radius, double startAngle, double endAngle,
           PieMode mode) override;
  void AngleArc(Point center, std::int32_t radius, double startAngle, double endAngle) override;
  void EllipseArc(const Rect& rect, double startAngle, double endAngle, bool asPie, bool filled,
                  bool clockwise) override;
  void CurveTo(Point control1, Point control2, Point end) override;
  void MoveTo(std::int32_t x, std::int32_t y) override;
  void LineTo(std::int32_t x, std::int32_t y) override;

  void FillRect(const Rect& rect, OLE_COLOR color) override;
  void DrawPixel(double x, double y, OLE_COLOR color) override;
  void FillScaledRect(const Rect& rect, OLE_COLOR color) override;
  void DrawBorderSides(const Rect& rect, const CPenData& pen, ZRBorderStyles sides) override;
  void DrawBorderHLine(std::int32_t y, std::int32_t x1, std::int32_t x2,
                       const CPenData& pen) override;
  void DrawBorderVLine(std::int32_t x, std::int32_t y1, std::int32_t y2,
                       const CPenData& pen) override;
  void DrawRectSides(const Rect& rect, ZRBorderStyles sides, const CPenData& pen) override {
    DrawBorderSides(rect, pen, sides);
  }
  void DrawPenHLine(std::int32_t y, std::int32_t x1, std::int32_t x2,
                    const CPenData& pen) override {
    DrawBorderHLine(y, x1, x2, pen);
  }
  void DrawPenVLine(std::int32_t x, std::int32_t y1, std::int32_t y2,
                    const CPenData& pen) override {
    DrawBorderVLine(x, y1, y2, pen);
  }
  void DrawBorder(const Rect& rect, const CBorderData& border) override;
  void DrawGridHLine(std::int32_t y, std::int32_t x1, std::int32_t x2,
                     const CPenData& pen) override;
  void DrawGridVLine(std::int32_t x, std::int32_t y1, std::int32_t y2,
                     const CPenData& pen) override;

  void DrawSystemImage(ZRSystemImage image, const Rect& rect,
                       const CPictureFormat& format) override;
  void DrawPicture(const platform::Picture* picture, const Rect& rect,
                   const CPictureFormat& format) override;

  void DrawLabelText(std::u16string_view text, std::int32_t x, std::int32_t y) override;
  void DrawRotateText(std::u16string_view text, std::int32_t x, std::int32_t y,
                      double angle) override;
  void DrawTextInRect(std::u16string_view text, const Rect& rect,
                      const CTextFormatData& format) override;
  void DrawFormatText(std::u16string_view text, const Rect& rect, const CTextFormatData& format,
                      bool firstStartsParagraph, bool lastEndsParagraph) override;
  void DrawOrientedText(std::u16string_view text, const Rect& rect,
                        const CTextFormatData& format) override;
  void DrawAngleText(std::u16string_view text, const Rect& rect,
                     const CTextFormatData& format) override;
  void DrawRichText(const CRichText& text, const Rect& rect, std::int32_t first,
                    std::int32_t last) override;
  void DrawMarkupText(const CMarkupTextSource& source, const Rect& rect,
                      bool lastEndsParagraph) override;

  void SelectTextColor(OLE_COLOR color) override;
  void RestoreTextColor() override { textColors_.pop_back(); }
  void SelectFillColor(OLE_COLOR color) override { fillColors_.push_back(color); }
  void RestoreFillColor() override { fillColors_.pop_back(); }

  void BeginPath() override;
  void ClosePath() override;
  void EndPath() override;
  void StrokePath() override;
  void FillPath() override;
  void StrokeAndFillPath() override;

 protected:
  std::unique_ptr<PageContent> TakeContent() override;
  void InsertContent(const PageContent& content) override;

 private:
  // This is what the records written so far leave selected.
  struct Selected {
    const Font* font = nullptr;
    OLE_COLOR textColor = 0, fillColor = ZRReuse::kWhite;
    CPenData pen;
    Rect clip = kEverything;
    std::int32_t scale = 0;
  };

  // These two lead from the caller's coordinates to those of the records.
  Point At(std::int32_t x, std::int32_t y) const;
  Rect At(const Rect& rect) const;

  // These two record the selections that a drawing needs. They answer false when it is not to be
  // recorded.
  bool PrepareRect(const Rect& rect);
  bool PrepareText(std::u16string_view text, const Rect& rect);

  void SelectForFigure();
  void SelectView(const Rect& drawn);
  void SelectClip(const Rect& drawn);
  void SelectRecordedFont(const Font* font);
  void SelectNothing();
  template <auto select, class T, class Stored = std::identity>
  void Reselect(T Selected::*what, const T& wanted, Stored stored = {});

  template <auto draw>
  void Put(const auto&... values);
  template <auto draw>
  void PutFigure(const auto&... values);
  // Records the beginning of a path, or the call that paints it.
  template <auto draw>
  void PutPathLimit();
  void PutGridLines();

  const bool recordEmptyTexts_;
  RecordBuffer records_;
  platform::Chunks pages_;  // The records of finished pages are stored here.
  CGridLines gridLines_;
  std::vector<OLE_COLOR> textColors_{0}, fillColors_{ZRReuse::kWhite};
  Selected selected_;
};

}  // namespace ZRPrint
