// The pictures of an export: shapes, charts, barcodes and whatever else no cell can hold as text.
//
// While the pages are made, what such a control draws is only recorded; equal drawings are one
// source. A source becomes a JPEG file when a writer asks for it, in the size that its cell has got
// in the grid. So a logo on every page is painted once, and no picture is distorted.
#pragma once

#include <deque>
#include <functional>
#include <map>
#include <tuple>

#include "Print/Recorders/CzrMetaDevice.h"

namespace ZRExport {

struct CellPicture {
  std::size_t Number;     // The files of an export count from 1.
  platform::Size Pixels;  // The picture has more pixels than its cell, so that it prints well.
  std::string Jpeg;
};

class CCellPictures {
 public:
  // Keeps what the function draws within the rectangle, and answers the number of that source. One
  // that stretches takes the shape of its cell; another keeps its own and stands in the middle.
  std::uint32_t AddSource(const platform::Rect& rect, OLE_COLOR backColor, bool stretches,
                          const std::function<void(ZRReuse::CDrawDevice&)>& draw);

  // Answers null when no file can be made. Equal files are one.
  const CellPicture* GetPicture(std::uint32_t source, platform::Size cell);
  const std::deque<CellPicture>& Files() const { return files_; }

 private:
  struct Source {
    std::string_view records;
    std::int32_t width, height;
    OLE_COLOR backColor;
    bool stretches;
    auto operator<=>(const Source&) const = default;
  };

  platform::Bitmap Paint(std::uint32_t source, platform::Size cell) const;
  const CellPicture* AddFile(const platform::Bitmap& bitmap);

  ZRPrint::CPageSet pages_{false};  // Each source is a page.
  ZRPrint::CzrMetaDevice recorder_{pages_};
  std::vector<Source> sources_;
  std::map<Source, std::uint32_t> indexes_;

  std::deque<CellPicture> files_;
  std::map<std::tuple<std::uint32_t, std::int32_t, std::int32_t>, const CellPicture*> bySize_;
  std::unordered_map<std::string_view, const CellPicture*> byBytes_;
};

}  // namespace ZRExport
