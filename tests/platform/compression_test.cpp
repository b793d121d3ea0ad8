/*
 * Packs a text and unpacks it again whole, without its header, under a size limit and damaged.
 */
#include <gtest/gtest.h>

#include "platform/compression/zlib.h"

namespace platform {
namespace {

TEST(Compression, TakesEveryFormAndRefusesDamage) {
  std::string text;
  for (int i = 0; i < 5000; ++i) text += std::to_string(i);
  const std::string packed = Deflate(text);
  ASSERT_LT(packed.size(), text.size());
  EXPECT_EQ(Inflate(packed), text);
  EXPECT_EQ(Inflate(std::string_view(packed).substr(2)), text);  // without zlib's header
  // The limit is inclusive: one byte less gives nullopt, not a shortened text.
  EXPECT_EQ(Inflate(packed, text.size()), text);
  EXPECT_EQ(Inflate(packed, text.size() - 1), std::nullopt);
  EXPECT_EQ(Inflate(std::string_view(packed).substr(0, packed.size() / 2)), std::nullopt);
  EXPECT_EQ(Inflate("not packed"), std::nullopt);
  // No input at all is damage, while a packed empty text is valid.
  EXPECT_EQ(Inflate(""), std::nullopt);
  EXPECT_EQ(Inflate(Deflate("")), "");
}

}  // namespace
}  // namespace platform
