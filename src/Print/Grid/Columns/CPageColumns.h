// Says how the page is divided into page columns, as in a newspaper: the detail grid goes on beside
// itself before it needs another page. A grid without them has one.
#pragma once

#include "Print/PrintEngine/CPageRun.h"

namespace ZRPrint {

struct CPageColumns {
  std::int32_t Count = 1;
  std::int32_t Spacing = 0;
  ZRPageColumnDirection Direction = zrpcdDownAcross;
  // Each instance of the innermost ordinary group (see CPrntGroup) has page columns of its own.
  bool PerGroup = false;
  // Neighbours may have a single border line between them, which is then so wide.
  bool ShareBorders = false;
  std::int32_t BorderWidth = 0;

  std::int32_t Current = 0;  // CPageColumnCursor moves it.
  bool IsLast() const { return Current + 1 >= Count; }
  // Answers how many records stand side by side in one row.
  std::int32_t GetAcross() const { return Direction == zrpcdAcrossDown ? Count : 1; }
  bool FillsAcross() const { return GetAcross() > 1; }
  // Answers whether they begin and end at the same height. Else each ends with its own rows.
  bool EndTogether() const { return FillsAcross() || PerGroup; }

  std::int32_t GetWidth(std::int32_t contentWidth) const;
  // Answers what their rounded widths leave of the content. It is negative when they take more.
  std::int32_t GetRemainder(std::int32_t contentWidth) const;
  HorizontalSpan GetBounds(std::int32_t column, HorizontalSpan content) const;

 private:
  std::int32_t GetSharedWidth(std::int32_t contentWidth) const;
};

}  // namespace ZRPrint
