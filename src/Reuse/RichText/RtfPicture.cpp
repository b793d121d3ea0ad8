/*
 * Rebuilds a picture file from the words and hex digits of a picture group, and writes such a file
 * back as a group. TakeWord and TakeDigit gather the form, the sizes and the bytes, and then
 * MoveInto puts back the file header that RTF leaves out, recognizes the format and works out the
 * size in twips. RtfOfPicture goes the other way and cuts that header off.
 */
#include "Reuse/RichText/RtfPicture.h"

#include <algorithm>

#include "Reuse/Text/HexDigits.h"
#include "platform/imaging/image_head.h"
#include "platform/memory/little_endian.h"

namespace ZRReuse {

namespace {

using platform::AppendLittleEndian, platform::ImageFormat, platform::LittleEndian, platform::Size;

constexpr std::size_t kBitmapFileHeader = 14, kPlaceableHeader = 22;
constexpr std::string_view kPlaceableKey = "\xD7\xCD\xC6\x9A";
constexpr std::int32_t kLongestSide = 31680;

// The last field tells where the pixels begin, which is behind both headers and the color table.
// With 8 bits and no color count the table has 256 entries, so that is 14 + 40 + 256 * 4 = 1078.
// Three masks of 4 bytes follow a 40-byte info header that announces them.
std::string BitmapFileHeader(std::string_view bitmap) {
  constexpr std::uint32_t kShortestInfo = 40, kWithMasks = 3;
  const std::uint32_t info = LittleEndian(bitmap, 0, 4), depth = LittleEndian(bitmap, 14, 2);
  std::uint32_t colors = LittleEndian(bitmap, 32, 4);
  if (colors == 0 && depth <= 8) colors = 1u << depth;
  if (info == kShortestInfo && LittleEndian(bitmap, 16, 4) == kWithMasks) colors += 3;
  std::string header = "BM";
  for (const std::size_t field :
       {kBitmapFileHeader + bitmap.size(), std::size_t{0}, kBitmapFileHeader + info + colors * 4}) {
    AppendLittleEndian(header, field, 4);
  }
  return header;
}

// This header tells the size, without which a small drawing would be taken for a large one.
std::string PlaceableHeader(Size twips) {
  std::string header(kPlaceableKey);
  // The box runs from 0, 0 to the size, and 1440 units to the inch make its units twips.
  for (const std::int32_t field : {0, 0, 0, twips.width, twips.height, 1440, 0, 0})
    AppendLittleEndian(header, field, 2);
  // The checksum is the XOR of the ten words before it. It completes the header: 4 + 8 * 2 + 2 =
  // 22 bytes.
  std::uint16_t checksum = 0;
  for (std::size_t i = 0; i < header.size(); i += 2) checksum ^= LittleEndian(header, i, 2);
  AppendLittleEndian(header, checksum, 2);
  return header;
}

}  // namespace

void RtfPicture::TakeWord(const RtfToken& word) {
  if (word.Word == "wmetafile") form_ = Form::Metafile;
  if (word.Word == "dibitmap") form_ = Form::Bitmap;
  const std::pair<std::string_view, std::int32_t&> numbers[] = {
      {"picw", own_.width},       {"pich", own_.height},          {"picwgoal", goal_.width},
      {"pichgoal", goal_.height}, {"picscalex", percents_.width}, {"picscaley", percents_.height}};
  for (const auto& [name, number] : numbers) {
    if (word.Word == name) number = word.Length();
  }
}

// The first digit fills the upper half of a byte and the second is merged in, so 4 and D give
// 0x40, then 0x4D. Blanks between them change nothing.
void RtfPicture::TakeDigit(char16_t digit) {
  const int value = HexDigit(digit);
  if (value < 0) return;
  isHalfByte_ && !bytes_.empty() ? void(bytes_.back() |= static_cast<char>(value))
                                 : void(bytes_ += static_cast<char>(value << 4));
  isHalfByte_ = !isHalfByte_;
}

bool RtfPicture::MoveInto(RichStyle& style) {
  const auto hasGoal = [this] { return goal_.width > 0 && goal_.height > 0; };
  // A metafile's own size is in hundredths of a millimetre.
  if (form_ == Form::Metafile && !hasGoal())
    goal_ = {own_.width * 1440 / 2540, own_.height * 1440 / 2540};
  if (form_ == Form::Metafile && !bytes_.starts_with(kPlaceableKey))
    bytes_.insert(0, PlaceableHeader(goal_));
  if (form_ == Form::Bitmap) bytes_.insert(0, BitmapFileHeader(bytes_));
  const auto format = platform::RecognizeImage(bytes_);
  if (format == ImageFormat::Unknown) return false;
  // The text gives a photo the size that its file has before it is turned.
  if (format == ImageFormat::Jpeg) platform::KeepAsStored(bytes_);

  // The bytes move out here, so one RtfPicture serves one picture.
  style.Picture = std::make_shared<const platform::Picture>(std::move(bytes_));
  const Size pixels = hasGoal() ? Size{} : style.Picture->Size();
  // A goal of 2880 at 50 percent gives 1440. Without a goal the pixels are converted instead, in
  // 64 bits, and the limit applies after scaling.
  const auto scaled = [&](std::int32_t goal, std::int64_t own, std::int32_t percent) {
    return static_cast<std::int32_t>(std::min<std::int64_t>(
        (hasGoal() ? goal : own * kTwipsPerPixel) * percent / 100, kLongestSide));
  };
  style.PictureSize = {scaled(goal_.width, pixels.width, percents_.width),
                       scaled(goal_.height, pixels.height, percents_.height)};
  // A scale of 0 or less fails here, when the style has already been changed, so the caller must
  // drop it.
  return style.PictureSize.width > 0 && style.PictureSize.height > 0;
}

std::string RtfOfPicture(const platform::Picture& picture, Size twips) {
  std::string_view bytes = picture.Bytes();
  std::string rtf = "{\\pict\\";
  switch (platform::RecognizeImage(bytes)) {
    case ImageFormat::Jpeg: rtf += "jpegblip"; break;
    case ImageFormat::Emf: rtf += "emfblip"; break;
    case ImageFormat::Wmf:
      rtf += "wmetafile8";
      // MoveInto makes this header anew from the goal size.
      if (bytes.starts_with(kPlaceableKey))
        bytes.remove_prefix(std::min(kPlaceableHeader, bytes.size()));
      break;
    case ImageFormat::Bmp:
      rtf += "dibitmap0";
      bytes.remove_prefix(std::min(kBitmapFileHeader, bytes.size()));
      break;
    default: rtf += "pngblip";
  }
  rtf += "\\picwgoal" + std::to_string(twips.width) + "\\pichgoal" + std::to_string(twips.height) +
         ' ';
  for (const char byte : bytes) rtf += ByteToHexDigits(byte);
  return rtf += '}';
}

}  // namespace ZRReuse
