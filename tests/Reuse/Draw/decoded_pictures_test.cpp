/*
 * Checks how long decoded pixels stay in the shared store, using weak pointers that watch them
 * without keeping them alive.
 */
#include "platform/imaging/decoded_pictures.h"

#include <gtest/gtest.h>

namespace {

using platform::Bitmap;
using platform::Picture;

TEST(DecodedPictures, ThoseDrawnLongestAgoMakeRoomAndComeBackWhenNeeded) {
  const std::string file = EncodeImage(Bitmap(2, 2, 0xFF123456), platform::ImageFormat::Png);
  const Picture forgotten(file), drawnAgain(file), photographs[] = {Picture(""), Picture("")};
  const std::weak_ptr forgottenPixels = forgotten.Pixels(), keptPixels = drawnAgain.Pixels();
  for (const Picture& photograph : photographs) {  // 40 MB each
    // Asking for pixels counts as a use, so this picture stays more recent than the forgotten one,
    // which is dropped first.
    drawnAgain.Pixels();
    platform::DecodedPictures::Shared()->Keep(photograph, {}, std::make_shared<Bitmap>(5000, 2000));
  }
  EXPECT_TRUE(forgottenPixels.expired());
  EXPECT_FALSE(keptPixels.expired());
  // The picture decodes its file again once its pixels are gone.
  EXPECT_EQ(*forgotten.Pixels()->Row(1), 0xFF123456);
}

TEST(DecodedPictures, PixelsGoWithTheirPicture) {
  std::weak_ptr<const Bitmap> turned;
  {
    const Picture picture(EncodeImage(Bitmap(2, 3, 0xFF123456), platform::ImageFormat::Png));
    // Turning 2 by 3 pixels left makes them 3 wide; this turned copy must also go when the picture
    // does.
    turned = picture.Pixels({.turn = platform::Turn::Left});
    EXPECT_EQ(turned.lock()->Width(), 3);
  }
  EXPECT_TRUE(turned.expired());
}

}  // namespace
