// Places what the detail grid repeats at a break, in its order: titles, the sections of page
// groups, and the headers and footers of the instances that go on over the break.
//
// The instances of a page group are the pages, or the page columns if each has its own frame. The
// counting pass forms them and the other passes find them again by their number. Each has its
// headers once and its footers once, however often they are asked for.
#pragma once

#include "Print/Grid/CPrntOccupyRanges.h"
#include "Print/Grid/CTitlePlacer.h"

namespace ZRPrint {

class CRepeatedSections {
 public:
  CRepeatedSections(const CPrntColumns& columns, const CPrntGroups& groups, CRowCursor& rows,
                    CPrntOccupyRanges& ranges, CGridRoom& room, CTitlePlacer& titles);

  void BeginPass();

  // A new page begins with both, in this order; a further page column only with the first.
  void OutputTopOfPageColumn();
  void OutputTopOfPage();

  void OutputPageGroupHeaders();
  // Adds the present record to the summaries of its page.
  void AddRecordToPageGroups();
  void OutputPageGroupFooters();
  // Places those footers now if a page group lies directly within the group, whose own footer is
  // about to end the page.
  void OutputPageGroupFootersInside(const CPrntGroup& group);
  // They show the last record of the instance that the page ends with.
  void OutputRepeatedFooters();

 private:
  bool HasMoreRows() const;
  // Answers whether the footer's instance goes on after the present row, or waits with its footer.
  bool EndsPage(const CPrntGroupFooter& footer) const;
  void OutputRepeatedHeaders(bool areAboveTitle);

  const CPageRun& run_;
  const CPrntColumns& columns_;
  const CPrntGroups& groups_;
  CRowCursor& rows_;
  CPrntOccupyRanges& ranges_;
  CGridRoom& room_;
  CTitlePlacer& titles_;
  std::int32_t pageInstance_ = -1;
};

}  // namespace ZRPrint
