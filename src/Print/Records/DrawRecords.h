// The draw records, in one list: recording, replaying, copying and storing pages follow from it.
//
// A record is a call of the drawing interface, written down: a number, the same in documents, and
// the arguments in their order, a text last. Where the stored values differ from an operation's,
// a function stands between them, whose arguments they are.
//
// Texts are stored with their rectangle and format, not as lines. Every painting device breaks
// them by the same layout at 96 dpi, so that they replay alike on all, and a text of one line
// takes little more time than drawing it.
//
// A new kind of record is a line in the list and an override in the recorder (CzrMetaDevice.h).
#pragma once

#include <tuple>

#include "Print/Records/CRecordPlayer.h"
#include "Print/Records/RecordFields.h"

namespace ZRPrint {

// --- the functions between ---------------------------------------------------------------------

void PlayPlainText(CRecordPlayer&, std::u16string_view, const Rect&, const PlainFormat&);
void PlayPieceOfText(CRecordPlayer&, std::u16string_view, const Rect&, const PieceFormat&,
                     bool lastEndsParagraph);
void PlayAngleText(CRecordPlayer&, std::u16string_view, const Rect&, double angle);
void PlayMarkupText(CRecordPlayer&, std::u16string_view, const Rect&, const CTextFormatData&,
                    bool lastEndsParagraph, std::int32_t start);
void PlayRichText(CRecordPlayer&, const Rect&, std::int32_t first, std::int32_t last,
                  const StoredRichText&);
void PlaySystemImage(CRecordPlayer&, const Rect&, ZRSystemImage, const CPictureFormat&,
                     OLE_COLOR backColor);
void PlayPicture(CRecordPlayer&, const Rect&, const CPictureFormat&, ZRPictureRotateMode,
                 ShortNumber picture, OLE_COLOR backColor);
template <void (CDrawDevice::*draw)(const Rect&, std::int32_t, std::int32_t)>
void PlayRounded(CRecordPlayer& player, const Rect& rect, ShortNumber cornerWidth,
                 ShortNumber cornerHeight) {
  (player.Device.*draw)(rect, cornerWidth, cornerHeight);
}
void PlayPie(CRecordPlayer&, Point center, PieMode, ShortNumber radius, double start, double end);
void PlayPieOutline(CRecordPlayer&, Point center, PieMode unused, ShortNumber radius, double start,
                    double end);
void PlayAngleArc(CRecordPlayer&, Point center, ShortNumber unused, ShortNumber radius,
                  double start, double end);
void PlayEllipseArc(CRecordPlayer&, const Rect&, double start, double end, std::uint8_t flags);
inline constexpr std::uint8_t kArcAsPie = 1, kArcFilled = 2, kArcClockwise = 4;
void PlayBorderSides(CRecordPlayer&, const Rect&, ZRBorderStyles, const CPenData&);
void PlayBorder(CRecordPlayer&, const Rect&, ZRBorderStyles, const CPenData&,
                ShortNumber innerIndent, ZRBorderStyles innerStyles, const CPenData& innerPen,
                VARIANT_BOOL shadow, ShortNumber shadowWidth, OLE_COLOR shadowColor);
void PlayPixel(CRecordPlayer&, Point, OLE_COLOR);

void PlayBeginPath(CRecordPlayer&);
void PlayClosePath(CRecordPlayer&);
template <CRecordPlayer::Restoring end>
void PlayEndOfPath(CRecordPlayer& player) {
  (player.Device.*end)();
  player.Device.PathOpen = false;
}

void PlaySelectFont(CRecordPlayer&, std::int32_t number);
void PlaySelectNoFont(CRecordPlayer&);
// The rectangle is in pixels of the page, whatever the view origin.
void PlayPushClipRect(CRecordPlayer&, const Rect&);
void PlayMoveViewOrigin(CRecordPlayer&, Point);
void PlaySetViewOrigin(CRecordPlayer&, Point);

// --- how functions become records --------------------------------------------------------------

template <class Function>
struct ValuesOf;
template <class Result, class... Arguments>
struct ValuesOf<Result (CDrawDevice::*)(Arguments...)> {
  using Type = std::tuple<std::decay_t<Arguments>...>;
};
template <class... Arguments>
struct ValuesOf<void (*)(CRecordPlayer&, Arguments...)> {
  using Type = std::tuple<std::decay_t<Arguments>...>;
};

template <std::uint16_t number, auto draw>
struct Record {
  static constexpr std::uint16_t kNumber = number;
  using Draw = std::integral_constant<decltype(draw), draw>;
  using Values = typename ValuesOf<decltype(draw)>::Type;

  static void Play(CRecordPlayer& player, const auto&... values) {
    if constexpr (std::is_member_function_pointer_v<decltype(draw)>) {
      (player.Device.*draw)(values...);
    } else {
      draw(player, values...);
    }
  }
};

// This stands for two records: the second one takes back what the first one selected.
template <std::uint16_t number, auto draw, std::uint16_t restoringNumber,
          CRecordPlayer::Restoring restore>
struct Selecting : Record<number, draw> {
  static constexpr std::uint16_t kRestoringNumber = restoringNumber;

  static void Play(CRecordPlayer& player, const auto&... values) {
    Record<number, draw>::Play(player, values...);
    player.Selected(restoringNumber, restore);
  }
};

// --- the list ----------------------------------------------------------------------------------

// clang-format off
using Device = CDrawDevice;
using DrawRecords = std::tuple<
    Record<1, &Device::DrawLabelText>,
    Record<2, &Device::DrawRotateText>,
    Record<3, PlayPlainText>,
    Record<4, &Device::DrawOrientedText>,
    Record<5, PlayAngleText>,
    Record<6, PlayRichText>,
    Record<7, PlayPieceOfText>,
    Record<8, PlayMarkupText>,
    Record<10, PlaySystemImage>,
    Record<11, PlayPicture>,
    Record<20, &Device::MoveTo>,
    Record<21, &Device::LineTo>,
    Record<22, &Device::FillRect>,
    Record<23, &Device::Rectangle>,
    Record<24, &Device::FrameRectangle>,
    Record<25, PlayRounded<&Device::RoundRect>>,
    Record<26, PlayRounded<&Device::FrameRoundRect>>,
    Record<27, PlayPie>,
    Record<29, &Device::Ellipse>,
    Record<30, &Device::FrameEllipse>,
    Record<31, PlayAngleArc>,
    Record<32, PlayEllipseArc>,
    Record<33, &Device::DrawBorderHLine>,
    Record<34, &Device::DrawBorderVLine>,
    Record<35, PlayBorderSides>,
    Record<36, PlayBorder>,
    Record<37, PlayPixel>,
    Record<38, &Device::CurveTo>,
    Record<44, PlayClosePath>,
    Record<45, PlayBeginPath>,
    Record<46, PlayEndOfPath<&Device::EndPath>>,
    Record<47, PlayEndOfPath<&Device::StrokePath>>,
    Record<48, PlayEndOfPath<&Device::FillPath>>,
    Record<49, PlayEndOfPath<&Device::StrokeAndFillPath>>,
    Selecting<50, PlaySelectFont, 52, &Device::PopFont>,
    Selecting<53, &Device::SelectTextColor, 54, &Device::RestoreTextColor>,
    Selecting<55, &Device::PushPen, 56, &Device::PopPen>,
    Selecting<57, &Device::SelectFillColor, 58, &Device::RestoreFillColor>,
    Selecting<70, PlayPushClipRect, 71, &Device::PopClipRect>,
    Selecting<85, &Device::BeginScaled, 86, &Device::EndScaled>,
    Record<87, &Device::FillScaledRect>,
    // The recorder writes none of the following records, but a document may hold them.
    Record<28, PlayPieOutline>,
    Selecting<51, PlaySelectNoFont, 52, &Device::PopFont>,
    Selecting<59, &Device::SelectSmallerFont, 60, &Device::RestoreSmallerFont>,
    Record<72, &Device::ResetClip>,
    Record<80, PlayMoveViewOrigin>,
    Record<81, PlaySetViewOrigin>,
    Selecting<82, &Device::BeginFineMode, 83, &Device::EndFineMode>>;
// clang-format on

}  // namespace ZRPrint
