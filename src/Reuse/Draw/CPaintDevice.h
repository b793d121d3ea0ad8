// What the devices that paint have in common, on a bitmap as in a PDF document.
//
// Figures are the business of the base class. Every text becomes lines, by way of the layout
// engine, and ends in DrawLayoutLine; every picture ends in PaintPicture at its final place.
#pragma once

#include <vector>

#include "Reuse/Draw/CFigureDevice.h"

namespace platform {
struct PictureChange;
}

namespace ZRReuse {

class CPaintDevice : public CFigureDevice {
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
  void DrawRichText(const CRichText& text, const Rect& rect, std::int32_t first,
                    std::int32_t last) override;
  void DrawLayoutLine(const CTextLine& line) override = 0;

  void DrawSystemImage(ZRSystemImage image, const Rect& rect,
                       const CPictureFormat& format) override;
  void DrawPicture(const platform::Picture* picture, const Rect& rect,
                   const CPictureFormat& format) override;

  void SelectTextColor(OLE_COLOR color) override;
  void RestoreTextColor() override { textColors_.pop_back(); }
  void PushClipRect(const Rect& rect) override;
  void PopClipRect() override;
  void ResetClip() override;

  void MoveViewOrigin(std::int32_t dx, std::int32_t dy) override;
  void SetViewOrigin(std::int32_t x, std::int32_t y) override;
  void BeginScaled(std::int32_t factor) override;
  void EndScaled() override;

 protected:
  using CFigureDevice::CFigureDevice;

  OLE_COLOR TextColor() const { return textColors_.back(); }

  // It is called when the view offset or the scale factor has changed.
  virtual void UpdateView() = 0;
  // The clip is in pixels of the page, whatever the view is. Null ends clipping.
  virtual void SetClip(const Rect* clip) = 0;
  virtual void PaintPicture(const platform::Picture& picture, const platform::PictureChange& change,
                            const Rect& place, platform::Blend blend) = 0;

 private:
  void FillAround(const Rect& hole, const Rect& rect, OLE_COLOR color);

  std::vector<OLE_COLOR> textColors_{0};
  std::vector<Rect> clips_;
  std::vector<CTextLine> lines_;  // The lines of the last text leave their room to the next.
};

}  // namespace ZRReuse
