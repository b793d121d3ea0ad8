// The pictures of a binary workbook. Their files stand once among the book's own records, and each
// sheet that shows any has a drawing, with a shape for each place.
//
// Both are trees of records of another kind, which lie inside the records of the workbook.
#pragma once

#include "Export/Workbook/Binary/CRecordStream.h"
#include "Export/Workbook/CXlsBook.h"

namespace ZRExport {

class CBinaryDrawings {
 public:
  explicit CBinaryDrawings(const CXlsBook& book);  // The book lives longer than the drawings.

  // Both write nothing where there are no pictures.
  void WritePictures(CRecordStream& stream) const;
  void WriteShapes(std::size_t sheet, CRecordStream& stream) const;

 private:
  struct Drawing {
    U32 id = 0;          // It is 0 for a sheet without pictures.
    U32 firstShape = 0;  // This is the id of the group that holds the others, which follow it.
    U32 shapes = 0;      // The group counts too.
  };

  std::string ListOfDrawings() const;

  const CXlsBook& book_;
  std::vector<Drawing> drawings_;  // Each sheet has one.
  std::vector<U32> uses_;          // Each picture is shown so many times.
};

}  // namespace ZRExport
