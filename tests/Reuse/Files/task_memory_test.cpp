/*
 * Tests two growing byte stores, one that remembers the lengths of its parts and one that grows in
 * steps, up to the point where Detach gives their memory away. A cap on the largest block makes
 * allocation fail, and the tests then check that the old content is intact.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Reuse/Files/CMemoryStream.h"
#include "Reuse/Files/CTaskMemBuffer.h"
#include "Reuse/Messages/CZRException.h"

namespace {

struct MemoryLimit {
  // The destructor sets SIZE_MAX and not the former cap, so limits cannot be nested.
  explicit MemoryLimit(std::size_t size) { platform::SetLargestBlock(size); }
  ~MemoryLimit() { platform::SetLargestBlock(SIZE_MAX); }
};

TEST(TaskMemBuffer, KeepsPartsAndSurvivesLackOfMemory) {
  ZRReuse::CTaskMemBuffer buffer;
  buffer.Append("page");
  buffer.Append("picture");
  {
    // The 4 + 7 bytes held plus 5 more make 16, one above the cap.
    MemoryLimit limit(15);
    EXPECT_THROW(buffer.Append("large"), ZRReuse::CZRException);
  }
  EXPECT_EQ(buffer.Bytes(), "pagepicture");
  EXPECT_THAT(buffer.PartLengths(), testing::ElementsAre(4, 7));

  buffer.Assign("whole");
  EXPECT_TRUE(buffer.PartLengths().empty());
  std::size_t size = 0;
  const platform::TaskMemory block = buffer.Detach(size);
  EXPECT_EQ(std::string_view(reinterpret_cast<char*>(block.get()), size), "whole");
  EXPECT_EQ(buffer.Bytes(), "");
}

TEST(MemoryStream, GrowsInSteps) {
  zrcore::CMemoryStream stream;
  const std::string bytes(100000, 'x');
  EXPECT_EQ(stream.Write(bytes.data(), 51200), 0);
  EXPECT_EQ(stream.Capacity(), 102400);
  // Shrinks to exactly the bytes held, so that the next 10 must make the stream grow again, from
  // 51200 to 102400.
  stream.SetCapacity(51200);
  stream.Write(bytes.data(), 10);
  EXPECT_EQ(stream.Capacity(), 102400);
  stream.Clear();
  stream.Write(bytes.data(), 10);
  EXPECT_EQ(stream.Capacity(), 51200);
  {
    // 10 + 51200 bytes need the second step of 102400, which the cap refuses.
    MemoryLimit limit(60000);
    EXPECT_EQ(stream.Write(bytes.data(), 51200), 1);
    EXPECT_EQ(stream.Size(), 10);
  }
}

TEST(MemoryStream, HandsItsBytesOver) {
  zrcore::CMemoryStream stream;
  stream.Write("0123456789", 10);
  stream.Write("!", 1);
  std::size_t size = 0;
  const platform::TaskMemory block = stream.Detach(size);
  EXPECT_EQ(std::string_view(reinterpret_cast<char*>(block.get()), size), "0123456789!");
  EXPECT_EQ(stream.Capacity(), 0);
  EXPECT_EQ(stream.SetCapacity(0), 0);
}

}  // namespace
