// The pictures of a document, each stored once however often it is drawn.
#pragma once

#include <deque>
#include <map>
#include <memory>
#include <span>
#include <utility>
#include <vector>

#include "Export/PDFHaruWrite/CPDFDocument.h"
#include "platform/imaging/packed_pixels.h"
#include "platform/imaging/picture.h"

namespace ZRExport {

struct CPDFImage {
  std::string Name;  // Pages call the picture by this name.
  PdfObject Object = nullptr;
  // A photo is stored as its file has it. Whoever draws it turns it so, one after the other.
  std::span<const platform::Turn> Turns{};
};

class CPDFImages {
 public:
  explicit CPDFImages(CPDFDocument& document) : document_(document) {}

  const CPDFImage& Of(const platform::Picture& picture, const platform::PictureChange& change);

 private:
  CPDFImage Add(const platform::Picture& picture, const platform::PictureChange& change);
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
