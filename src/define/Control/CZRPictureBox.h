// The control that shows a picture. It takes the first of these that it has: what its field holds
// or names, the picture of ImageIndex, one that a handler has loaded, that of ImageFile, or the one
// stored in the template.
#pragma once

#include "define/Control/BoundField.h"
#include "define/Control/ControlKind.h"
#include "define/Element/GivenValue.h"
#include "define/Picture/CZRPicture.h"

namespace ZRDefine {

class CZRBinaryObject;

struct PictureBoxSettings {
  ZRPictureAlignment Alignment = zrpaCenter;
  ZRPictureSizeMode SizeMode = zrpsmZoom;
  ZRPictureTransparentMode TransparentMode = zrptmNone;
  ZRPictureRotateMode RotateMode = zrprmNone;
  platform::Text DataField;
  // Above 0 this is a position in the report's image list, and below 0 a ZRSystemImage.
  std::int32_t ImageIndex = 0;
  platform::Text ImageFile;
};

class CZRPictureBox : public ControlKind<CZRPictureBox, CZRControl, PictureBoxSettings> {
 public:
  using Interface = IZRPictureBox;
  static platform::ComPtr<CZRPictureBox> Create(ControlOwner& owner);
  explicit CZRPictureBox(ControlOwner& owner) : ControlKind(zrctPictureBox, owner) {}

  // This is the picture stored in the template. Setting null empties it.
  CZRPicture* Picture() const { return picture_.get(); }
  void SetPicture(CZRPicture* picture);

  // These replace the stored picture. While the report runs, they give a picture for the current
  // record only.
  void LoadFromFile(std::u16string_view location);
  void LoadFromBinary(const CZRBinaryObject* object);
  void LoadFromMemory(std::uint64_t address, std::int32_t size);
  void LoadBytes(std::string bytes);
  HRESULT LoadBmpPicture(IUnknown* picture) { return picture_->SetOlePicture(picture); }
  void AttachSystemImage(ZRSystemImage image) { ImageIndex = image; }

  // These do for ImageIndex and the stored picture what GivenValue does for other values. A text is
  // a number for ImageIndex, a path or web address, or a picture in Base64. Null stands for no
  // picture.
  void Cover(const VARIANT& value);
  void Fill(std::u16string_view text);
  void Uncover();
  void GiveShown() { UpdatedContent().GiveShown(); }

  static const PropertyTable<CZRPictureBox>& Properties();

 protected:
  void AssignProperties(CZRObject& other) override;
  void Prepare(CZRReport& report) override;
  bool HasChanged() const override { return !field_.HasName(DataField); }
  void DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) override;

 private:
  struct Shown {
    platform::ComPtr<CZRPicture> picture;
    ZRSystemImage systemImage{};  // It is 0 unless a built-in picture is shown.
  };
  Shown GetPicture(CZRReport& report);
  Shown PictureAt(CZRReport& report, std::int32_t index) const;
  Shown PictureOfField(CZRReport& report, CZRField& field) const;
  // Answers null unless a handler has loaded a picture for the current record.
  CZRPicture* PictureOfHandler(const CZRReport& report) const;
  std::uint32_t CurrentRecord(const CZRReport& report) const;

  struct Content {
    std::int32_t imageIndex = 0;
    std::shared_ptr<const platform::Picture> picture{};
  };
  Content ShownContent() const { return {ImageIndex, picture_->Picture()}; }
  // What differs from the content that was shown last has been given to the box since.
  GivenValue<Content>& UpdatedContent();
  void LoadFromText(std::u16string_view text);

  GivenValue<Content> content_;
  platform::ComPtr<CZRPicture> picture_ = CZRPicture::Create();
  BoundField field_;
};

}  // namespace ZRDefine
