/*
 * Paints small sheets from filled rectangles, in fixed coordinates that fit the sizes given to the
 * picture items. The painting functions keep a reference to the form and look up the button or box
 * each time they run, so the form must outlive its pictures.
 */
#include "define/Printer/Dialogs/PaperPictures.h"

#include "Reuse/Draw/CDCDevice.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Window/FormItems.h"

namespace ZRDefine {
namespace {

using platform::DeviceContext, platform::Rect;
using ZRReuse::Form, ZRReuse::FormItem;

constexpr platform::Color kPaper = 0xFFFFFF, kEdge = 0x707070, kWriting = 0xB0B0B0;

// The whole area gets the edge colour, and the paper then covers all but a border one unit wide.
void PaintSheet(DeviceContext& context, const Rect& sheet) {
  context.FillRect(sheet, kEdge);
  context.FillRect({sheet.left + 1, sheet.top + 1, sheet.right - 1, sheet.bottom - 1}, kPaper);
}

void PaintWrittenSheet(DeviceContext& context, bool isPortrait) {
  // Both sheets measure 34 by 48 and are centred in the 48 by 48 picture, with 7 left over on
  // either side of the short way.
  const Rect sheet = isPortrait ? Rect{7, 0, 41, 48} : Rect{0, 7, 48, 41};
  PaintSheet(context, sheet);
  for (std::int32_t y = sheet.top + 6; y < sheet.bottom - 6; y += 5) {
    context.FillRect({sheet.left + 6, y, sheet.right - 6, y + 1}, kWriting);
  }
}

// A stack is given by the numbers of its pages, from the front one on.
void PaintStacks(DeviceContext& context, const std::vector<std::u16string_view>& stacks) {
  // These sizes must fit the 106 by 46 picture. Three stacks of two take 3 * 31 + 2 * 6 = 105
  // across, and a stack of three reaches up to 46 - 2 * 9 - 28 = 0.
  constexpr std::int32_t kWidth = 22, kHeight = 28, kStep = 9, kGap = 6, kBottom = 46;
  ZRReuse::CDCDevice device(context);
  platform::FontDescription description{u"Arial"};
  description.size.units = 7'5000;
  const ZRReuse::FontSelection font(device, platform::Font::Get(description));
  std::int32_t left = 0;
  for (const std::u16string_view pages : stacks) {
    const auto last = static_cast<std::int32_t>(pages.size()) - 1;
    // The rear page is painted first, so that nearer ones cover it. Its number starts 8 from the
    // right edge, within the strip of 9 that the page in front leaves visible.
    for (std::int32_t page = last; page >= 0; --page) {
      const std::int32_t right = left + page * kStep + kWidth, bottom = kBottom - page * kStep;
      PaintSheet(context, {right - kWidth, bottom - kHeight, right, bottom});
      device.DrawLabelText(pages.substr(page, 1), right - 8, bottom - 13);
    }
    left += last * kStep + kWidth + kGap;
  }
}

}  // namespace

FormItem OrientationPicture(std::int32_t id, Form& form, std::int32_t portraitId) {
  return ZRReuse::forms::Picture(id, {48, 48},
                                 [&form, portraitId](DeviceContext& context, const Rect&) {
                                   PaintWrittenSheet(context, form[portraitId].IsChecked);
                                 });
}

FormItem CollatePicture(std::int32_t id, Form& form, std::int32_t collateId) {
  return ZRReuse::forms::Picture(
      id, {106, 46}, [&form, collateId](DeviceContext& context, const Rect&) {
        form[collateId].IsChecked ? PaintStacks(context, {u"123", u"123"})
                                  : PaintStacks(context, {u"11", u"22", u"33"});
      });
}

}  // namespace ZRDefine
