/*
 * Renders a two-pixel picture through its IZRPicture interface into a larger area of a white page
 * and checks pixels inside and outside it.
 */
#include <gtest/gtest.h>

#include "define/Picture/CZRPicture.h"
#include "platform/graphics/device_context.h"

namespace {

TEST(Picture, HostsRenderItOntoAContext) {
  const auto picture = ZRDefine::CZRPicture::Create(
      EncodeImage(platform::Bitmap(2, 1, 0xFF0000FF), platform::ImageFormat::Png));
  const auto face = platform::QueryFor<IZRPicture>(picture.get());
  ASSERT_TRUE(face);

  platform::Bitmap page(6, 4, 0xFFFFFFFF);
  platform::DeviceContext context(page);
  // The context travels as an integer holding its address. The area starts at column 1, row 1 and
  // is 4 by 2 pixels.
  ASSERT_EQ(face->Render(reinterpret_cast<std::uintptr_t>(&context), 1, 1, 4, 2, zrpaTopLeft,
                         zrpsmClip, 0x00FF00, 1, zrptmNone, zrprmNone),
            S_OK);
  const std::uint32_t white = 0xFFFFFFFF, blue = 0xFF0000FF, green = 0xFF00FF00;
  // The two row pointers enclose just row 1: two picture pixels unscaled, then the background up
  // to the area's edge.
  EXPECT_EQ(std::vector(page.Row(1), page.Row(2)),
            (std::vector{white, blue, blue, green, green, white}));
  EXPECT_EQ(std::vector(page.Row(3), page.Row(4)), std::vector(6, white));
}

}  // namespace
