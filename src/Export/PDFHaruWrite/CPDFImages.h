// The pictures of a document, each stored once however often it is drawn.
#pragma once

#include <deque>
#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "Export/PDFHaruWrite/CPDFDocument.h"
#include "platform/imaging/packed_pixels.h"
#include "platform/imaging/picture.h"

namespace ZRExport {

struct CPDFImage {
  std::string Name;  // Pages call the picture by this name.
  PdfObject Object = nullptr;
};

class CPDFImages {
 public:
  explicit CPDFImages(CPDFDocument& document) : document_(document) {}

  const CPDFImage& Of(const platform::Picture& picture, const platform::PictureChange& change);

 private:
  PdfObject Add(const platform::Picture& picture, const platform::PictureChange& change);
  std::string ColorSpaceOf(const platform::PackedPixels& pixels);
  PdfObject AddPixels(const platform::PackedPixels& pixels, const std::string& colorSpace,
                      const std::string& furtherEntries);

  CPDFDocument& document_;
  std::deque<CPDFImage> images_;
  std::map<std::pair<const platform::Picture*, platform::PictureChange>, const CPDFImage*> known_;
  // The known pictures are kept alive, so that no other one can take the address of one.
  std::vector<std::shared_ptr<const platform::Picture>> kept_;
};

}  // namespace ZRExport
