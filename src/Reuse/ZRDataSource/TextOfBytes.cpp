#include "Reuse/ZRDataSource/TextOfBytes.h"

#include "Reuse/Text/Base64.h"
#include "platform/imaging/image.h"
#include "platform/text/encoding.h"

namespace ZRReuse {

static const char* MediaTypeOf(platform::ImageFormat format) {
  using platform::ImageFormat;
  switch (format) {
    case ImageFormat::Unknown: break;
    case ImageFormat::Emf: return "emf";
    case ImageFormat::Bmp: return "bmp";
    case ImageFormat::Gif: return "gif";
    case ImageFormat::Jpeg: return "jpeg";
    case ImageFormat::Png: return "png";
    case ImageFormat::Icon: return "x-icon";
    case ImageFormat::Tiff: return "tiff";
    case ImageFormat::Wmf: return "wmf";
  }
  return nullptr;
}

std::u16string TextOfBytes(std::string_view bytes) {
  // A text such as "BMW 320" may begin like a picture, but it has no byte of 0.
  const bool isText = bytes.find('\0') == bytes.npos;
  const char* const type = isText ? nullptr : MediaTypeOf(platform::RecognizeImage(bytes));
  if (!type) return platform::FromUtf8(bytes);
  return platform::FromUtf8("data:image/" + std::string(type) + ";base64," +
                            Base64EncodeBytes(bytes));
}

}  // namespace ZRReuse
