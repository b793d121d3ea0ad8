/*
 * Puts together a modal form from a drawn picture and a text with the build details, and blocks
 * the caller until the user closes it.
 */
#include "define/Report/CAbout.h"

#include "Reuse/Messages/Language.h"
#include "Reuse/Model/ModuleVersion.h"
#include "Reuse/Window/FormItems.h"
#include "platform/graphics/device_context.h"
#include "user_texts.h"

namespace ZRDefine {

using namespace ZRReuse;

namespace {

// A page with a title, a chart and a grid.
void PaintReport(platform::DeviceContext& context, const platform::Rect&) {
  // Blue is in the highest byte and red in the lowest: kOrange, 0x3C8CE0, has red E0, green 8C and
  // blue 3C.
  constexpr platform::Color kEdge = 0x707070, kPaper = 0xFFFFFF, kBlue = 0xB06A2E,
                            kGreen = 0x5A9E3C, kOrange = 0x3C8CE0, kLine = 0xC8C8C8;
  context.FillRect({4, 0, 52, 60}, kEdge);
  // The paper is one unit smaller on each side than the rectangle under it, which leaves a thin
  // grey frame.
  context.FillRect({5, 1, 51, 59}, kPaper);
  context.FillRect({10, 6, 34, 10}, kBlue);
  context.FillRect({12, 22, 20, 34}, kBlue);
  context.FillRect({24, 15, 32, 34}, kGreen);
  context.FillRect({36, 26, 44, 34}, kOrange);
  context.FillRect({10, 34, 46, 35}, kEdge);
  // This draws four lines, at 40, 45, 50 and 55, and the last one ends above the paper's lower
  // edge at 59.
  for (std::int32_t y = 40; y < 56; y += 5) context.FillRect({10, y, 46, y + 1}, kLine);
}

class CAbout : public Form {
 public:
  CAbout() {
    Title = GetLangString(TextId::AboutTitle);
    const std::u16string build = FillText(
        u"[Build:%s - %s] (%s)",
        {GetModuleProductVersionText(), GetBuildDateText(), GetLangString(TextId::SixtyFourBit)});
    Content = forms::Row({forms::Picture(0, {56, 60}, PaintReport),
                          forms::Label(GetLangString(TextId::AboutText) + u"\n\n" + build, 297)});
    Buttons.pop_back();  // There is nothing to cancel.
  }
};

}  // namespace

void ShowAboutBox() { CAbout().DoModal(); }

}  // namespace ZRDefine
