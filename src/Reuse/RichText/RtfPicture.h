// Pictures in RTF, which holds metafiles and bitmaps without the headers of their files.
#pragma once

#include "Reuse/RichText/CRichText.h"
#include "Reuse/RichText/RtfTokens.h"

namespace ZRReuse {

// Collects what a \pict group says.
class RtfPicture {
 public:
  void TakeWord(const RtfToken& word);
  void TakeDigit(char16_t digit);
  void TakeBytes(std::u16string_view bytes) { bytes_.append(bytes.begin(), bytes.end()); }

  // Puts the picture and its size into the style, or answers false when there is nothing to show.
  bool MoveInto(RichStyle& style);

 private:
  enum class Form { File, Metafile, Bitmap };

  Form form_ = Form::File;
  std::string bytes_;
  bool isHalfByte_ = false;
  platform::Size own_, goal_, percents_{100, 100};
};

std::string RtfOfPicture(const platform::Picture& picture, platform::Size twips);

}  // namespace ZRReuse
