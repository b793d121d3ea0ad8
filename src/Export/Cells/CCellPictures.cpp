/*
 * Records drawings, finds equal ones by their bytes, and later paints them as JPEG files. A
 * drawing's number is its index among the sources and also that of its page, so both lists must
 * stay in step. Two caches save work: one by source and cell size avoids painting again, and one
 * by the finished bytes joins files that turn out equal.
 */
#include "Export/Cells/CCellPictures.h"

#include <algorithm>

#include "Print/Pages/PageReplay.h"
#include "Reuse/Draw/CDCDevice.h"
#include "Reuse/Draw/PicturePlacement.h"
#include "Reuse/Draw/Selections.h"
#include "platform/imaging/image.h"

namespace ZRExport {

using platform::Bitmap;
using platform::Rect;
using platform::Size;
using platform::Transform;

std::uint32_t CCellPictures::AddSource(const Rect& rect, OLE_COLOR backColor, bool stretches,
                                       const std::function<void(ZRReuse::CDrawDevice&)>& draw) {
  recorder_.StartPage();
  // Positions are recorded relative to the rectangle's corner, so that the same drawing can be
  // recognized in another place.
  recorder_.SetViewOrigin(rect.left, rect.top);
  {
    const ZRReuse::ClipSelection clip(recorder_, rect);
    draw(recorder_);
  }
  recorder_.EndPage(nullptr);

  const auto& records = static_cast<const ZRPrint::CPageRecords&>(*pages_.Pages.back().Content);
  const Source source{records.Bytes(), rect.Width(), rect.Height(), backColor, stretches};
  const auto [entry, isNew] = indexes_.try_emplace(source, sources_.size());
  if (isNew) {
    sources_.push_back(source);
  } else {
    // The index keeps its older key, which views the records of the older page, so the new page
    // can go.
    pages_.Pages.pop_back();
  }
  return entry->second;
}

const CellPicture* CCellPictures::GetPicture(std::uint32_t source, Size cell) {
  const auto [entry, isNew] = bySize_.try_emplace({source, cell.width, cell.height});
  // A failure is remembered as null and isn't tried again.
  if (isNew) entry->second = AddFile(Paint(source, cell));
  return entry->second;
}

Bitmap CCellPictures::Paint(std::uint32_t index, Size cell) const {
  const auto fits = [&](std::int64_t factor) {
    return factor * std::max(cell.width, cell.height) <= Bitmap::kLongestSide &&
           factor * factor * cell.width * cell.height <= Bitmap::kMostPixels / 4;
  };
  // A cell of 300 by 100 gets 600 by 200 pixels, or only its own size if twice that would pass a
  // limit. If even this is too large, the empty bitmap makes AddFile answer null.
  const std::int32_t factor = fits(2) ? 2 : 1;
  if (!fits(factor)) return {};
  Bitmap bitmap(cell.width * factor, cell.height * factor);
  platform::DeviceContext context(bitmap);
  const Source& source = sources_[index];
  ZRReuse::CDCDevice(context).FillRect({0, 0, bitmap.Width(), bitmap.Height()}, source.backColor);

  const Rect place = ZRReuse::PlacePicture(
      {source.width * factor, source.height * factor}, {0, 0, bitmap.Width(), bitmap.Height()},
      {.Alignment = zrpaCenter, .SizeMode = source.stretches ? zrpsmStretch : zrpsmEnsureFullView});
  if (place.IsEmpty()) return bitmap;
  context.SetTransform(Transform::Scale(static_cast<double>(place.Width()) / source.width,
                                        static_cast<double>(place.Height()) / source.height)
                           .Then(Transform::Translation(place.left, place.top)));
  context.SetClip(place);
  {
    ZRReuse::CDCDevice device(context);
    ZRPrint::PlayPageRecords(pages_.Pages[index], device);
  }
  return bitmap;
}

const CellPicture* CCellPictures::AddFile(const Bitmap& bitmap) {
  if (bitmap.IsEmpty()) return nullptr;
  std::string jpeg = platform::EncodeImage(bitmap, platform::ImageFormat::Jpeg);
  if (jpeg.empty()) return nullptr;
  if (const auto equal = byBytes_.find(jpeg); equal != byBytes_.end()) return equal->second;
  files_.push_back({files_.size() + 1, {bitmap.Width(), bitmap.Height()}, std::move(jpeg)});
  // The key must view the stored string, not the local one. A deque leaves its elements in place
  // as it grows at the end, so keys and pointers stay valid.
  return byBytes_[files_.back().Jpeg] = &files_.back();
}

}  // namespace ZRExport
