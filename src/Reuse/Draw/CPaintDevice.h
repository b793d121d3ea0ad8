// What the devices that paint have in common, on a bitmap as in a PDF document.
//
// Every text becomes lines, by way of the layout engine, and ends in DrawLayoutLine; every
// picture ends in PaintPicture at its final place.
#pragma once

#include <vector>

#include "Reuse/Draw/CDrawDevice.h"

namespace ZRReuse {

struct CMarkupPiece;
struct CPlacedText;

class CPaintDevice : public CDrawDevice {
 public:
  void DrawLabelText(std::u16string_view text, std::int32_t x, std::int32_t y) override;
  void DrawRotateText(std::u16string_view text, std::int32_t x, std::int32_t y,
                      double angle) override;
  void DrawTextInRect(std::u16string_view text, const Rect& rect,
                      const CTextFormatData& format) override;
  void DrawFormatText(std::u16string_view text, const Rect& rect, const CTextFormatData& format,
                      bool firstStartsParagraph, bool lastEndsParagraph) override;
  void DrawOrientedText(std::u16string_view text, const Rect& rect,
                        const CTextFormatData& format) override;
  void DrawMarkupText(const CMarkupTextSource& source, const Rect& rect,
                      bool lastEndsParagraph) override;
  void DrawAngleText(std::u16string_view text, const Rect& rect,
                     const CTextFormatData& format) override;
  void DrawLayoutLine(const CTextLine& line) override = 0;

  void DrawSystemImage(ZRSystemImage image, const Rect& rect,
                       const CPictureFormat& format) override;
  void DrawPicture(const platform::Picture* picture, const Rect& rect,
                   const CPictureFormat& format) override;

  void SelectTextColor(OLE_COLOR color) override;
  void RestoreTextColor() override { textColors_.pop_back(); }
  void SelectFillColor(OLE_COLOR color) override { fillColors_.push_back(color); }
  void RestoreFillColor() override { fillColors_.pop_back(); }

  void PushClipRect(const Rect& rect) override;
  void PopClipRect() override;
  void ResetClip() override;

 protected:
  OLE_COLOR TextColor() const { return textColors_.back(); }
  OLE_COLOR FillColor() const { return fillColors_.back(); }

  // Null ends clipping.
  virtual void SetClip(const Rect* clip) = 0;
  virtual void PaintPicture(const platform::Picture& picture, const Rect& place,
                            const CPictureFormat& format) = 0;

 private:
  void DrawPlacedText(const CPlacedText& text, const Rect& rect);
  void DrawAmountMark(const Rect& rect);
  void DrawMarkupPiece(const CMarkupPiece& piece, const CMarkupTextSource& source);

  std::vector<OLE_COLOR> textColors_{0};
  std::vector<OLE_COLOR> fillColors_{kWhite};
  std::vector<Rect> clips_;
};

}  // namespace ZRReuse
