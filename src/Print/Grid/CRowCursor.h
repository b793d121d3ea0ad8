// Knows which row of the detail grid is being placed, and keeps the report's data on it.
//
// Only this class changes the row. Whoever needs another one for a moment makes an Excursion. The
// page is held meanwhile: it cannot end, because a break would be made with the wrong data.
#pragma once

#include <optional>

#include "Print/Grid/Sections/CPrntDetailChildSectionBase.h"
#include "Reuse/Model/ScopedValue.h"

namespace ZRPrint {

class CRowCursor {
 public:
  // It throws if the rows name more groups than the grid has.
  CRowCursor(ZRDefine::CZRDetailGrid& grid, std::size_t groupCount);

  // --- the row list ----------------------------------------------------------------------------

  std::int32_t Count() const { return static_cast<std::int32_t>(rows_.size()); }
  const ZRDefine::DetailRowEntry& operator[](std::int32_t row) const { return rows_[row]; }
  bool IsRecord(std::int32_t row) const {
    return rows_[row].kind == ZRDefine::DetailRowKind::Content;
  }
  // Counts the records that follow one another from that row on.
  std::int32_t CountRecordsFrom(std::int32_t row, std::int32_t atMost) const;
  // Answers the last one of the group footers that follow one another from that row on.
  std::int32_t GetLastFooterFrom(std::int32_t row) const;
  // The "last footers" are the group footers after the last record.
  std::int32_t GetFirstOfLastFooters() const { return firstOfLastFooters_; }

  // --- the present row -------------------------------------------------------------------------

  std::int32_t Current() const { return grid_.CurrentRow; }  // It is -1 before the first row.
  bool IsLast() const { return Current() + 1 >= Count(); }
  // Answers whether the present row, or one so many rows later, comes after the last record.
  bool IsAmongLastFooters(std::int64_t rowsLater = 0) const;
  // Answers whether a group header stands directly above the present row.
  bool IsBelowHeader() const {
    return Current() > 0 && rows_[Current() - 1].kind == ZRDefine::DetailRowKind::GroupHeader;
  }
  // Answers the first row that is not on a page yet. That is the present one until it is placed.
  std::int32_t GetComingRow() const;
  // Answers the last row that is on a page, be it in part; -1 if there is none.
  std::int32_t GetPlacedRow() const;

  // Makes the row the present one, and lets every control show its values.
  void ShowRow(std::int32_t row);
  // Lets the controls show an instance of a group as its header or its footer does. The present row
  // stays.
  void ShowInstance(std::size_t group, std::int32_t instance,
                    ZRDefine::DetailRowKind as = ZRDefine::DetailRowKind::GroupHeader);

  // --- the section of the present row ----------------------------------------------------------

  CPrntDetailChildSectionBase* GetSection() const { return section_; }  // It is null between rows.
  // It is false while the section is only measured ahead, or repeated during a break.
  bool IsPlacing(const CPrntDetailChildSectionBase& section) const;
  // An earlier piece of the present row stands on a page already.
  bool IsPlacedInPart() const { return section_ && section_->GetPieceIndex() > 0; }
  // Answers the section if it has begun to look for room and none of it is placed yet; else null.
  CPrntDetailChildSectionBase* GetWaitingSection() const;

  // --- scopes ----------------------------------------------------------------------------------

  // The grid walks over its rows until the end of the scope, beginning before the first one.
  class Walk {
   public:
    explicit Walk(CRowCursor& rows)
        : row_(rows.grid_.CurrentRow, -1), walking_(rows.isWalking_, true) {}

   private:
    const ZRReuse::ScopedValue<std::int32_t> row_;
    const ZRReuse::ScopedValue<bool> walking_;
  };
  bool IsWalking() const { return isWalking_; }

  // The section is that of the present row until the end of the scope.
  struct Placing : ZRReuse::ScopedValue<CPrntDetailChildSectionBase*> {
    Placing(CRowCursor& rows, CPrntDetailChildSectionBase& section)
        : ScopedValue(rows.section_, &section) {}
  };

  // No page and no page column ends until the end of the scope.
  struct Hold : ZRReuse::ScopedValue<bool> {
    explicit Hold(CRowCursor& rows) : ScopedValue(rows.holdsPage_, true) {}
  };
  bool HoldsPage() const { return holdsPage_; }

  // A page or a page column begins with the row, which is not on it yet. It becomes the present
  // one.
  class Entering {
   public:
    Entering(CRowCursor& rows, std::int32_t row) : coming_(rows.coming_, row) { rows.ShowRow(row); }

   private:
    const ZRReuse::ScopedValue<std::optional<std::int32_t>> coming_;
  };

  // The data stands on the row and returns at the end of the scope. The page is held.
  class Excursion {
   public:
    Excursion(CRowCursor& rows, std::int32_t row);
    ~Excursion();

   private:
    CRowCursor& rows_;
    const std::int32_t present_;
    const Hold hold_;
  };

 private:
  ZRDefine::CZRDetailGrid& grid_;
  const ZRDefine::DetailRowList rows_;  // It is a copy, since handlers may change the data.
  std::int32_t firstOfLastFooters_;
  CPrntDetailChildSectionBase* section_ = nullptr;
  bool isWalking_ = false, holdsPage_ = false;
  std::optional<std::int32_t> coming_;  // It is set while a page or a page column begins.
};

}  // namespace ZRPrint
