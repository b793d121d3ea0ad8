/*
 * Finds the picture that a box shows for the current record and draws it. Loading goes two ways:
 * while the report runs, a loaded picture is noted for this box and record, and otherwise it
 * replaces the stored picture. DrawContent asks GetPicture, which goes through the sources by rank
 * and answers a picture or a built-in image. Cover, Fill and Uncover change ImageIndex and the
 * stored picture for a while. They call UpdatedContent before they touch either, so that what was
 * given to the box since the last such change isn't lost.
 */
#include "define/Control/CZRPictureBox.h"

#include <optional>

#include "Reuse/Draw/CDrawDevice.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Messages/Messages.h"
#include "Reuse/Text/Base64.h"
#include "Reuse/ZRDataSource/HttpTransfer.h"
#include "define/Picture/PictureFailures.h"
#include "define/Report/CZRReport.h"
#include "define/Utility/CZRBinaryObject.h"
#include "define/Utility/HostMemory.h"
#include "enum_names.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"
#include "shells/IZRPictureBox.h"

namespace ZRDefine {

namespace {
// This ImageIndex keeps the box's picture out of the template.
constexpr std::int32_t kPictureNotStored = -1000;
// LoadFromText takes a longer text for Base64 at once and doesn't try to load it as a location.
constexpr std::size_t kLongestLocation = 1024;
constexpr std::size_t kLongestLocationInField = 256;
// The lowest 32-bit number, -2147483648, has 11 characters, so every index fits.
constexpr std::size_t kLongestNumber = 12;
// A field's text this short is read as a number and not tried as a name, so "12" is position 12 of
// the image list.
constexpr std::size_t kLongestNumberInField = 4;
}  // namespace

const PropertyTable<CZRPictureBox>& CZRPictureBox::Properties() {
  using Box = CZRPictureBox;
  static const PropertyTable<Box> table{
      Include(CZRControl::Properties()),
      EnumProperty(u"Alignment", &Box::Alignment, ZRReuse::ZRPictureAlignmentNames),
      EnumProperty(u"SizeMode", &Box::SizeMode, ZRReuse::ZRPictureSizeModeNames),
      EnumProperty(u"TransparentMode", &Box::TransparentMode,
                   ZRReuse::ZRPictureTransparentModeNames),
      EnumProperty(u"RotateMode", &Box::RotateMode, ZRReuse::ZRPictureRotateModeNames),
      StringProperty(u"DataField", &Box::DataField),
      Property(u"ImageIndex",
               GetSet([](Box& box) { return box.UpdatedContent().Given().imageIndex; },
                      [](Box& box, std::int32_t index) { box.ImageIndex = index; }),
               0),
      StringProperty(u"ImageFile", &Box::ImageFile),
      When(
          [](Box& box) {
            // The given content counts here and not ImageIndex itself, because Cover or Fill may
            // have laid the value of a record over it.
            return box.ImageFile.empty() &&
                   box.UpdatedContent().Given().imageIndex != kPictureNotStored;
          },
          BinaryProperty(
              u"Picture",
              [](Box& box) {
                return std::string_view(box.UpdatedContent().Given().picture->Bytes());
              },
              [](Box& box, std::string bytes) { box.picture_->SetBytes(std::move(bytes)); })),
      ReadOnly(Property(u"Transparent", OnRead<VARIANT_BOOL>([](Box& box, VARIANT_BOOL isOn) {
                          // An old flag is turned into a mode as it is read: any value but 0 gives
                          // zrptmOverlying.
                          box.TransparentMode = isOn ? zrptmOverlying : zrptmNone;
                        }))),
  };
  return table;
}

platform::ComPtr<CZRPictureBox> CZRPictureBox::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRPictureBox>(owner);
}

void CZRPictureBox::AssignProperties(CZRObject& object) {
  ControlKind::AssignProperties(object);
  if (const auto* const other = dynamic_cast<CZRPictureBox*>(&object)) {
    // The box gets a picture object of its own, so that a later SetBytes on one box doesn't change
    // the other.
    picture_ = other->picture_->Copy();
    content_ = other->content_;
  }
}

void CZRPictureBox::SetPicture(CZRPicture* picture) {
  if (picture) {
    picture_ = picture;
  } else {
    // Other methods use picture_ without a check, so null must not get into it. The object is
    // emptied in place instead.
    picture_->SetBytes({});
  }
}

// --- loading ---------------------------------------------------------------------------------

void CZRPictureBox::LoadFromFile(std::u16string_view location) {
  // Only a view without data is turned away here; an empty string that has data goes on.
  if (!location.data()) return;
  auto* const report = OwnerReport();
  if (!report || !report->Running()) {
    picture_->LoadFromFile(location);
    return;
  }
  // A missing file is noted too, so that the picture that was loaded before doesn't stand in for
  // it.
  auto& pictures = report->Run.pictures;
  pictures.Set(*this, CurrentRecord(*report), pictures.FromLocation(location));
}

void CZRPictureBox::LoadFromBinary(const CZRBinaryObject* object) {
  if (object) LoadBytes(object->Bytes());
}

void CZRPictureBox::LoadFromMemory(std::uint64_t address, std::int32_t size) {
  LoadBytes(BytesAt(address, size));
}

static void Check(CZRPicture& picture, CZRPictureBox& box) {
  if (auto* const report = box.OwnerReport()) CheckPicture(picture, box, box.Name, *report);
}

void CZRPictureBox::LoadBytes(std::string bytes) {
  // Empty bytes leave the picture that was there, unlike SetPicture with null.
  if (bytes.empty()) return;
  const auto picture = CZRPicture::Create(std::move(bytes));
  Check(*picture, *this);
  auto* const report = OwnerReport();
  if (report && report->Running()) {
    report->Run.pictures.Set(*this, CurrentRecord(*report), picture);
  } else {
    // Only the content changes hands. picture_ stays the same object, so whoever holds it sees the
    // new picture.
    picture_->SetPicture(picture->Picture());
  }
}

static bool IsDataUrl(std::u16string_view text) {
  return platform::StartsWithName(text, u"data:image");
}

void CZRPictureBox::LoadFromText(std::u16string_view text) {
  if (text.empty()) return;
  // One leading minus is skipped for the test only: "-5" is tested as "5", but ImageIndex becomes
  // -5. The empty text has returned above, as front() needs at least one character.
  const auto digits = text.substr(text.front() == u'-');
  if (text.size() <= kLongestNumber && digits.find_first_not_of(u"0123456789.") == digits.npos) {
    ImageIndex = platform::LeadingInteger(text);
    return;
  }
  std::string bytes;
  std::optional<ZRReuse::CZRException> failure;
  if (text.size() <= kLongestLocation && !IsDataUrl(text)) {
    try {
      bytes = ZRReuse::LoadBytesNamedByData(text);
    } catch (const ZRReuse::CZRException& exception) {
      // The failure is kept back, since the text may still turn out to be Base64.
      failure = exception;
    }
  }
  // This is reached with no bytes after a failed load and also when no load was tried. Where no
  // payload is found, the whole text is decoded, and a text that can't be decoded gives no bytes.
  if (bytes.empty()) {
    const auto payload = ZRReuse::GetImageBase64Payload(text);
    bytes = ZRReuse::DecodeBase64Text(payload.data() ? payload : text).value_or(std::string());
  }
  // This happens even without bytes, so that a bad text empties the box and doesn't leave an
  // earlier picture in it.
  picture_->SetBytes(std::move(bytes));
  // A text that is a picture in Base64 names no file.
  if (failure && !picture_->IsValid()) return ZRReuse::ShowExceptionMessageIfEnabled(*failure);
  Check(*picture_, *this);
}

// Compares what the box holds now with what it was last known to show, each part by itself. If
// Cover showed index 3 and the box now has 5, then 5 becomes the given index, while a covering
// picture that nobody replaced isn't taken for a given one. Pictures are compared by address and
// not by their bytes.
auto CZRPictureBox::UpdatedContent() -> GivenValue<Content>& {
  const Content shown = ShownContent();
  const bool hasNewIndex = shown.imageIndex != content_.imageIndex;
  const bool hasNewPicture = shown.picture != content_.picture;
  content_.GivePart([&](Content& content) {
    if (hasNewIndex) content.imageIndex = shown.imageIndex;
    if (hasNewPicture) content.picture = shown.picture;
  });
  return content_;
}

void CZRPictureBox::Cover(const VARIANT& value) {
  // This must come before the changes below, or they would pass for content given to the box.
  auto& content = UpdatedContent();
  const auto bytes = platform::BytesOf(value);
  if (value.vt == VT_EMPTY || value.vt == VT_NULL) {
    ImageIndex = 0;
    picture_->SetBytes({});
  } else if (bytes) {
    picture_->SetBytes(std::string(*bytes));
    Check(*picture_, *this);
  } else if (platform::Variant text; SUCCEEDED(VariantChangeType(text, value, VT_BSTR))) {
    LoadFromText(platform::ViewOf(text.bstr));
  }
  // Noting the result as shown keeps the next UpdatedContent from finding a difference.
  content.Cover(ShownContent());
}

void CZRPictureBox::Fill(std::u16string_view text) {
  auto& content = UpdatedContent();
  LoadFromText(text);
  content.Fill(ShownContent());
}

void CZRPictureBox::Uncover() {
  auto& content = UpdatedContent();
  content.Uncover();
  // Both parts are written back to the box, which is what GetPicture reads.
  ImageIndex = content.imageIndex;
  picture_->SetPicture(content.picture);
}

// --- the picture of the current record -------------------------------------------------------

void CZRPictureBox::Prepare(CZRReport& report) { field_.Bind(report, DataField); }

std::uint32_t CZRPictureBox::CurrentRecord(const CZRReport& report) const {
  // A box that isn't bound to records uses 0 throughout, so a picture loaded by a handler holds
  // for all of them.
  const auto* const records = IsRecordBound() ? report.DetailRecordset() : nullptr;
  return records && records->Store() ? records->Store()->CurrentRecord() : 0;
}

CZRPicture* CZRPictureBox::PictureOfHandler(const CZRReport& report) const {
  return report.Run.pictures.Find(*this, CurrentRecord(report));
}

CZRPictureBox::Shown CZRPictureBox::GetPicture(CZRReport& report) {
  PrepareIfChanged();
  // A bound field has the last word: if it is null, the box shows nothing and doesn't fall back on
  // ImageIndex or the stored picture.
  if (auto* const field = field_.get()) return PictureOfField(report, *field);
  if (ImageIndex != 0) return PictureAt(report, ImageIndex);
  if (auto* const given = PictureOfHandler(report)) return {given};
  return {ImageFile.empty() ? picture_ : report.Run.pictures.FromLocation(ImageFile)};
}

CZRPictureBox::Shown CZRPictureBox::PictureAt(CZRReport& report, std::int32_t index) const {
  if (index < 0) return {nullptr, static_cast<ZRSystemImage>(index)};
  return {report.ImageList->PictureAt(index)};
}

// Answers the picture that the text itself holds, or nothing when it names one.
static std::optional<std::string> PictureInText(std::u16string_view text) {
  // A database has given bytes that are no picture the engine knows.
  if (text.find(u'\0') != text.npos) return platform::ToUtf8(text);
  // A text of up to 256 characters that is no data URL is left to be looked up as a name.
  if (!IsDataUrl(text) && text.size() <= kLongestLocationInField) return {};
  return ZRReuse::DecodeBase64Text(ZRReuse::GetImageBase64Payload(text));
}

CZRPictureBox::Shown CZRPictureBox::PictureOfField(CZRReport& report, CZRField& field) const {
  // The check gets the field and its name here, where the loading methods pass the box.
  const auto pictureOf = [&](std::string bytes) -> Shown {
    const auto picture = CZRPicture::Create(std::move(bytes));
    CheckPicture(*picture, field, field.Name, report);
    return {picture};
  };
  if (field.IsNull()) return {};
  if (field.FieldType() == zrftBinary) {
    const auto bytes = field.Bytes();
    return pictureOf({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
  }
  if (field.FieldType() != zrftString) {
    const std::int32_t index = field.AsInteger();
    // True is -1 or 1, depending on where it comes from.
    const bool isTrue = field.FieldType() == zrftBoolean && index > 0;
    // True as 1 shows the first picture of the list if there is one, and otherwise the built-in
    // check mark. True as -1 goes on to PictureAt, which takes it for a built-in image.
    if (isTrue && !report.ImageList->PictureAt(index)) return {nullptr, zrsiChecked};
    return PictureAt(report, index);
  }

  const platform::Text text = field.AsString();
  if (text.size() <= kLongestNumberInField) {
    return PictureAt(report, platform::LeadingInteger(text));
  }
  if (auto bytes = PictureInText(text)) return pictureOf(std::move(*bytes));
  auto* const given = PictureOfHandler(report);
  // A handler's picture goes before the one that the text names. A data URL that couldn't be
  // decoded isn't looked up as a location.
  return {given || IsDataUrl(text) ? given : report.Run.pictures.FromData(text)};
}

void CZRPictureBox::DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) {
  auto* const report = OwnerReport();
  if (!report) return;
  const auto [picture, systemImage] = GetPicture(*report);
  const ZRReuse::CPictureFormat format{Alignment, SizeMode,        GetEffectiveBackColor(),
                                       BackStyle, TransparentMode, RotateMode};
  // A built-in image comes without a picture, so it must be tested first.
  if (systemImage) {
    device.DrawSystemImage(systemImage, content, format);
  } else {
    device.DrawPicture(picture ? picture->Picture().get() : nullptr, content, format);
  }
}

}  // namespace ZRDefine
