// Newspaper columns: the detail grid goes on beside itself before it needs another page. A grid
// without them has one.
#pragma once

#include "Print/PrintEngine/CPageRun.h"

namespace ZRPrint {

struct CPageColumns {
  std::int32_t Count = 1;
  std::int32_t Spacing = 0;
  ZRPageColumnDirection Direction = zrpcdDownAcross;
  // Each instance of the innermost proper group has columns of its own.
  bool PerGroup = false;
  // Neighbours have one border line between them, of that width.
  bool ShareBorders = false;
  std::int32_t BorderWidth = 0;

  std::int32_t Current = 0;
  bool IsLast() const { return Current + 1 >= Count; }
  // How many rows stand side by side.
  std::int32_t GetAcross() const { return Direction == zrpcdAcrossDown ? Count : 1; }
  // They begin and end together on a page; else each has a frame that ends with its rows.
  bool IsFramedAsWhole() const { return GetAcross() > 1 || PerGroup; }

  std::int32_t GetWidth(std::int32_t contentWidth) const;
  // What the widths leave of the content; negative when they take more.
  std::int32_t GetRemainder(std::int32_t contentWidth) const;
  HorizontalSpan GetBounds(std::int32_t column, HorizontalSpan content) const;

 private:
  std::int32_t GetSharedWidth(std::int32_t contentWidth) const;
};

}  // namespace ZRPrint
