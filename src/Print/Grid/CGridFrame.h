// The border around the detail grid's rows on a page, or in a page column.
//
// The first section that stands within the frame begins it, and takes the top border into its own
// height. The frame is drawn when it is closed: before every break, at the end of the grid, and
// above a group section that stands outside it. So no frame is open when a page begins.
#pragma once

#include "Print/Grid/CPageColumnCursor.h"
#include "Print/Grid/Sections/CPrntColumnContent.h"

namespace ZRPrint {

class CGridFrame {
 public:
  CGridFrame(CPrntColumnContent& content, CPageColumnCursor& pageColumn);

  std::int32_t TopBorder() const;
  std::int32_t BottomBorder() const;
  // The bottom border takes the place of the line below the last row, and needs so much more.
  std::int32_t BottomBeyondLine() const;
  bool GrowsToBottom() const { return grid_.GrowToBottom && !run_.PageSet.Endless; }

  bool HasBegun() const { return hasBegun_; }
  // Answers how much border the next section within the frame will have above it.
  std::int32_t GetPendingTopBorder() const { return hasBegun_ ? 0 : TopBorder(); }
  // Answers whether other rows stand between the top border and the band that is being drawn.
  bool HasRowsAboveBand() const { return run_.BandOrigin().y > top_ + TopBorder(); }

  // Begins the frame at the top of the present band, unless it has begun. Answers how far down the
  // top border moves the band's section.
  std::int32_t Begin();
  // Leaves so much room empty below the last row. If the grid grows to the bottom, its column lines
  // cross that room.
  void ExtendRows(std::int32_t height);
  // Does the same above a footer, which gets a row line above it.
  void ExtendRowsToFooter(std::int32_t height);
  // Draws the frame down to the present height, if it has begun.
  void Close();

  // Lets the caller try out what would happen to the room, without drawing anything. The frame and
  // the run's height are as before at the end of the scope.
  class Trial {
   public:
    explicit Trial(CGridFrame& frame)
        : frame_(frame), height_(frame.run_), hasBegun_(frame.hasBegun_, frame.hasBegun_) {}
    void Place(std::int32_t height);
    void Close();

   private:
    CGridFrame& frame_;
    const CPageRun::Trial height_;
    const ZRReuse::ScopedValue<bool> hasBegun_;
  };

 private:
  void Draw();
  void DrawEmptyRows(std::int32_t top);

  CPageRun& run_;
  const CPrntColumns& columns_;
  const ZRDefine::CZRDetailGrid& grid_;
  CPrntColumnContent& content_;
  CPageColumnCursor& pageColumn_;
  bool hasBegun_ = false;
  std::int32_t top_ = 0;
};

}  // namespace ZRPrint
