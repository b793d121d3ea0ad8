// A picture for hosts: an image file's bytes, decoded at the first need.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "platform/com/object.h"
#include "platform/imaging/picture.h"
#include "zregn6.h"

namespace ZRDefine {

class CZRBinaryObject;
class CZRReport;

class CZRPicture : public platform::Object {
 public:
  using Interface = IZRPicture;
  static platform::ComPtr<CZRPicture> Create(std::string bytes = {});
  // Answers null when the location gives no bytes. The user has then seen why.
  static platform::ComPtr<CZRPicture> CreateFromFile(std::u16string_view location);
  // Takes the bytes of the file or answer at that location. Tells the user if they are no picture.
  static platform::ComPtr<CZRPicture> CreateFromBytesOf(std::u16string_view location,
                                                        std::string bytes);
  // Answers a built-in picture, which lives as long as the thread, or null for an unknown one.
  static CZRPicture* OfSystem(ZRSystemImage image);
  explicit CZRPicture(std::string bytes);
  // The copy has the same picture until one of them gets another.
  platform::ComPtr<CZRPicture> Copy() const;

  // LoadFromField reads this report's fields. Only pictures that a host has created have a report.
  platform::WeakPtr<CZRReport> Report;

  // Devices draw this. It never changes: a load puts another one in its place.
  const std::shared_ptr<const platform::Picture>& Picture() const { return picture_; }
  const std::string& Bytes() const { return picture_->Bytes(); }
  void SetBytes(std::string bytes);
  void SetPicture(std::shared_ptr<const platform::Picture> picture) {
    picture_ = std::move(picture);
  }
  bool IsValid() const { return Type() != zrptUnknown; }

  ZRPictureType Type() const { return static_cast<ZRPictureType>(picture_->Format()); }
  std::int32_t Width() const { return picture_->Size().width; }
  std::int32_t Height() const { return picture_->Size().height; }

  // There is no system class of pictures here, so these two give and take objects of this class.
  CZRPicture* OlePicture() { return Bytes().empty() ? nullptr : this; }
  HRESULT SetOlePicture(IUnknown* picture);

  // Draws on the platform::DeviceContext at that address.
  void Render(std::uint64_t context, std::int32_t left, std::int32_t top, std::int32_t width,
              std::int32_t height, ZRPictureAlignment alignment, ZRPictureSizeMode sizeMode,
              OLE_COLOR backColor, VARIANT_BOOL fillBack, ZRPictureTransparentMode transparentMode,
              ZRPictureRotateMode rotateMode) const;
  // These answer true when the bytes that they have loaded are a picture.
  bool LoadFromFile(std::u16string_view location);
  bool LoadFromBinary(const CZRBinaryObject* bytes);
  bool LoadFromField(std::u16string_view name);
  void LoadFromMemory(std::uint64_t address, std::int32_t size);
  bool SaveToFile(std::u16string_view location) const;
  void _GetDataBuffer(std::uint64_t& address, std::int32_t& size) const;

 private:
  std::shared_ptr<const platform::Picture> picture_;
};

}  // namespace ZRDefine
