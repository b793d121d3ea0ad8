// A picture: the template's own, one of the report's list, a built-in one, a file's, or that of
// the current record.
#pragma once

#include "define/Control/ControlKind.h"
#include "define/Picture/CZRPicture.h"
#include "define/Recordset/CZRField.h"

namespace ZRDefine {

class CZRBinaryObject;

struct PictureBoxSettings {
  ZRPictureAlignment Alignment = zrpaCenter;
  ZRPictureSizeMode SizeMode = zrpsmZoom;
  ZRPictureTransparentMode TransparentMode = zrptmNone;
  ZRPictureRotateMode RotateMode = zrprmNone;
  platform::Text DataField;
  std::int32_t ImageIndex = 0;  // in the report's list; a built-in picture below 0
  platform::Text ImageFile;
};

class CZRPictureBox : public ControlKind<CZRPictureBox, CZRControl, PictureBoxSettings> {
 public:
  using Interface = IZRPictureBox;
  static platform::ComPtr<CZRPictureBox> Create(ControlOwner& owner);
  explicit CZRPictureBox(ControlOwner& owner) : ControlKind(zrctPictureBox, owner) {}

  // The template's own. Copies of the box share it; none empties it.
  CZRPicture* Picture() const { return picture_.get(); }
  void SetPicture(CZRPicture* picture);

  // While the report runs, the loaded picture is that of the current record.
  void LoadFromFile(std::u16string_view location);
  void LoadFromBinary(const CZRBinaryObject* object);
  void LoadFromMemory(std::uint64_t address, std::int32_t size);
  void LoadBytes(std::string bytes);
  HRESULT LoadBmpPicture(IUnknown* picture) { return picture_->SetOlePicture(picture); }
  void AttachSystemImage(ZRSystemImage image) { ImageIndex = image; }
  // A number for ImageIndex, a path or web address, or a picture in Base64.
  void LoadFromText(std::u16string_view text);

  static const PropertyTable<CZRPictureBox>& Properties();

 protected:
  void AssignProperties(CZRObject& other) override;
  void Prepare(CZRReport& report) override;
  void DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) override;

 private:
  struct Shown {
    platform::ComPtr<CZRPicture> picture;
    ZRSystemImage systemImage{};  // when there is no picture
  };
  Shown GetPicture(CZRReport& report);
  Shown PictureAt(CZRReport& report, std::int32_t index) const;
  Shown PictureOfField(CZRReport& report, CZRField& field) const;
  CZRPicture* LoadedPicture(CZRReport& report, std::u16string_view location) const;
  std::uint32_t CurrentRecord(const CZRReport& report) const;

  platform::ComPtr<CZRPicture> picture_ = CZRPicture::Create();
  platform::WeakPtr<CZRField> field_;
};

}  // namespace ZRDefine
