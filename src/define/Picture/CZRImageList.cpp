/*
 * Keeps an ordered list of pictures, fills it from files, memory and binary objects, and writes it
 * to and reads it from templates. Callers count positions from 1 while the vector counts from 0,
 * and PictureAt does the range check on which Item, GetImage and Remove rely. Raw bytes go through
 * AddBytes, which refuses empty ones but does not ask whether the rest is an image. Writing leaves
 * out pictures without bytes, so the pictures behind such a one have lower positions after
 * loading.
 */
#include "define/Picture/CZRImageList.h"

#include <algorithm>

#include "define/Template/CRPropertyDecoderBase.h"
#include "define/Template/CRPropertyEncoderBase.h"
#include "define/Utility/CZRBinaryObject.h"
#include "define/Utility/HostMemory.h"
#include "shells/IZRImageList.h"

namespace ZRDefine {

constexpr std::u16string_view kImageList = u"ImageList";
constexpr std::u16string_view kImage = u"Image";

platform::ComPtr<CZRImageList> CZRImageList::Create() {
  return platform::MakeObject<CZRImageList>();
}

CZRPicture* CZRImageList::PictureAt(std::int32_t position) const {
  return position >= 1 && position <= Count() ? pictures_[position - 1].get() : nullptr;
}

std::function<const platform::Picture*(std::int32_t)> CZRImageList::GetImage() const {
  // The function looks the picture up at each call, so it follows later additions and removals. It
  // holds only the bare pointer to the list.
  return [this](std::int32_t position) {
    const auto* const picture = PictureAt(position);
    return picture ? picture->Picture().get() : nullptr;
  };
}

CZRPicture* CZRImageList::Item(std::int32_t position) const {
  auto* const picture = PictureAt(position);
  if (!picture) throw platform::HResultError{E_INVALIDARG};
  return picture;
}

void CZRImageList::Add(CZRPicture* picture) {
  if (picture) pictures_.emplace_back(picture);
}

HRESULT CZRImageList::AddFromFile(std::u16string_view location) {
  // This refuses a view without a data pointer. An empty view that has one goes on to the read.
  if (!location.data()) return E_INVALIDARG;
  const auto picture = CZRPicture::CreateFromFile(location);
  Add(picture.get());
  // S_OK means that bytes were found, not that they are an image: CreateFromFile also answers a
  // picture for unreadable bytes, and that one is in the list by now.
  return picture ? S_OK : E_FAIL;
}

HRESULT CZRImageList::AddFromBinary(const CZRBinaryObject* object) {
  // A null object becomes an empty string, so AddBytes answers E_INVALIDARG for it as for an empty
  // one.
  return AddBytes(object ? object->Bytes() : std::string());
}

HRESULT CZRImageList::AddFromMemory(std::uint64_t address, std::int32_t size) {
  return AddBytes(BytesAt(address, size));
}

HRESULT CZRImageList::AddBytes(std::string bytes) {
  if (bytes.empty()) return E_INVALIDARG;
  pictures_.push_back(CZRPicture::Create(std::move(bytes)));
  return S_OK;
}

HRESULT CZRImageList::Remove(std::int32_t position) {
  if (!PictureAt(position)) return E_INVALIDARG;
  // Position 1 erases begin() + 0. All later pictures move down by one position.
  pictures_.erase(pictures_.begin() + position - 1);
  return S_OK;
}

void CZRImageList::AssignProperties(CZRObject& object) {
  const auto* const other = dynamic_cast<CZRImageList*>(&object);
  if (!other) return;
  // Each entry becomes an object of its own, so a load into one list's picture does not show in
  // the other's.
  for (const auto& picture : other->pictures_) pictures_.push_back(picture->Copy());
}

// --- in templates ----------------------------------------------------------------------------

bool CZRImageList::HasBytes() const {
  return std::ranges::any_of(pictures_, [](const auto& each) { return !each->Bytes().empty(); });
}

void CZRImageList::SaveProperties(CRPropertyEncoderBase& writer) {
  for (const auto& picture : pictures_) {
    if (!picture->Bytes().empty()) writer.WriteBinary(kImage, picture->Bytes());
  }
  // This closes the object that SaveWithOpening or another caller has begun.
  writer.End();
}

void CZRImageList::SaveWithOpening(CRPropertyEncoderBase& writer) {
  if (writer.DocType() == zrdtObject) {
    writer.BeginObject(kImageList);
    // SaveProperties writes the End of this object itself, so none follows here.
    SaveProperties(writer);
    return;
  }
  writer.BeginItems(kImageList);
  for (const auto& picture : pictures_) {
    if (picture->Bytes().empty()) continue;
    writer.BeginItem();
    writer.WriteBinary(kImage, picture->Bytes());
    writer.End();
  }
  writer.EndItems();
}

bool CZRImageList::LoadProperties(CRPropertyDecoderBase& reader) {
  return reader.ReadElements([&] {
    if (!reader.Is(ElementKind::Property, kImage)) return ReadResult::Unknown;
    auto bytes = reader.GetBinary();
    if (!bytes) return ReadResult::Failed;
    // The result is not looked at: an empty value adds no picture, and loading goes on.
    AddBytes(*std::move(bytes));
    return ReadResult::Done;
  });
}

bool CZRImageList::LoadItems(CRPropertyDecoderBase& reader) {
  // Each item must be exactly an item start, one property and an end. The property's name is not
  // compared, and a value that GetBinary can't give is passed over. The first element that is no
  // item stops the loop, and it must be the end of the collection.
  while (reader.ReadNext() && reader.IsItem()) {
    if (!reader.ReadNext() || !reader.IsProperty()) return false;
    if (auto bytes = reader.GetBinary()) AddBytes(*std::move(bytes));
    if (!reader.ReadNext() || !reader.IsEnd()) return false;
  }
  return reader.IsEnd();
}

}  // namespace ZRDefine
