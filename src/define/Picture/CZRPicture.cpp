/*
 * Holds an image's bytes in a shared constant platform::Picture, and loads, draws and saves them.
 * A load puts a new picture in picture_ and leaves the old one alone, so copies and devices that
 * share the old one keep it. Having no bytes is stored as a picture over an empty string, not as
 * null, because Bytes, Type and the sizes read through the pointer unchecked. Loads accept bytes
 * that are no image, and IsValid tells the difference afterwards.
 */
#include "define/Picture/CZRPicture.h"

#include <map>

#include "Reuse/Draw/CDCDevice.h"
#include "Reuse/Draw/SystemImages.h"
#include "Reuse/Messages/ShownLocation.h"
#include "define/Picture/PictureFailures.h"
#include "define/Report/CZRReport.h"
#include "define/Utility/CZRBinaryObject.h"
#include "define/Utility/HostMemory.h"
#include "define/Utility/LocatedBytes.h"
#include "shells/IZRPicture.h"

namespace ZRDefine {

platform::ComPtr<CZRPicture> CZRPicture::Create(std::string bytes) {
  return platform::MakeObject<CZRPicture>(std::move(bytes));
}

CZRPicture::CZRPicture(std::string bytes) { SetBytes(std::move(bytes)); }

void CZRPicture::SetBytes(std::string bytes) {
  picture_ = std::make_shared<const platform::Picture>(std::move(bytes));
}

platform::ComPtr<CZRPicture> CZRPicture::Copy() const {
  auto copy = Create();
  // Only the pointer is shared, so no image bytes are duplicated. The copy does not get the
  // Report.
  copy->picture_ = picture_;
  return copy;
}

platform::ComPtr<CZRPicture> CZRPicture::CreateFromFile(std::u16string_view location) {
  return CreateFromBytesOf(location, ReadLocatedBytes(location));
}

platform::ComPtr<CZRPicture> CZRPicture::CreateFromBytesOf(std::u16string_view location,
                                                           std::string bytes) {
  // Null stands for missing bytes only. Unreadable bytes still give a picture, after the message,
  // so a caller can keep it and need not read the location again.
  if (bytes.empty()) return nullptr;
  auto picture = Create(std::move(bytes));
  if (!picture->IsValid()) ShowPictureFailure(*picture, ZRReuse::ShownLocation(location));
  return picture;
}

CZRPicture* CZRPicture::OfSystem(ZRSystemImage image) {
  thread_local std::map<ZRSystemImage, platform::ComPtr<CZRPicture>> pictures;
  const auto* const source = ZRReuse::GetSystemImage(image);
  // An unknown image returns before the map is touched, so it leaves no empty entry there.
  if (!source) return nullptr;
  auto& picture = pictures[image];
  if (!picture) {
    picture = Create(source->Bytes());
    picture->LeaveModuleUnlocked();
  }
  return picture.get();
}

HRESULT CZRPicture::SetOlePicture(IUnknown* picture) {
  const auto* const source = platform::EngineObject<CZRPicture>(picture);
  // Null is allowed and empties the picture. An object of another class is refused, and the old
  // picture stays.
  if (picture && !source) return E_INVALIDARG;
  picture_ = source ? source->picture_ : std::make_shared<const platform::Picture>(std::string());
  return S_OK;
}

void CZRPicture::Render(std::uint64_t context, std::int32_t left, std::int32_t top,
                        std::int32_t width, std::int32_t height, ZRPictureAlignment alignment,
                        ZRPictureSizeMode sizeMode, OLE_COLOR backColor, VARIANT_BOOL fillBack,
                        ZRPictureTransparentMode transparentMode,
                        ZRPictureRotateMode rotateMode) const {
  if (!context) return;
  ZRReuse::CDCDevice device(*reinterpret_cast<platform::DeviceContext*>(context));
  // The rectangle needs edges, not sizes: left 10 and width 50 give a right edge of 60.
  device.DrawPicture(picture_.get(), {left, top, left + width, top + height},
                     {alignment, sizeMode, backColor, fillBack ? zrbkNormal : zrbkTransparent,
                      transparentMode, rotateMode});
}

bool CZRPicture::LoadFromFile(std::u16string_view location) {
  const auto loaded = CreateFromFile(location);
  // A location without bytes empties this picture, whereas LoadFromBinary keeps the old one when
  // it gets no bytes.
  picture_ = (loaded ? loaded : Create())->picture_;
  return IsValid();
}

bool CZRPicture::LoadFromBinary(const CZRBinaryObject* object) {
  if (!object || object->Bytes().empty()) return false;
  SetBytes(object->Bytes());
  return IsValid();
}

bool CZRPicture::LoadFromField(std::u16string_view name) {
  const auto bytes = CZRBinaryObject::Create();
  // The order matters: Report is tested before FieldByName is called through it. If any step fails
  // for want of bytes, the old picture stays.
  return Report && bytes->LoadFromField(Report->FieldByName(name)) && LoadFromBinary(bytes.get());
}

void CZRPicture::LoadFromMemory(std::uint64_t address, std::int32_t size) {
  // Whatever BytesAt gives replaces the old picture, even if it is empty. Callers learn the
  // outcome from IsValid.
  SetBytes(BytesAt(address, size));
}

bool CZRPicture::SaveToFile(std::u16string_view location) const {
  return !Bytes().empty() && WriteLocatedBytes(location, Bytes());
}

void CZRPicture::_GetDataBuffer(std::uint64_t& address, std::int32_t& size) const {
  // The address points into the picture's own bytes, not into a copy. It is good only while that
  // platform::Picture lives, which a later load may end.
  address = reinterpret_cast<std::uintptr_t>(Bytes().data());
  size = static_cast<std::int32_t>(Bytes().size());
}

}  // namespace ZRDefine
