/*
 * Gathers text in pending_ and moves it to bytes_ in encoded form, either when a line ends with at
 * least 4096 characters waiting or when Bytes is called.
 */
#include "Export/Text/CEncodedText.h"

#include "Reuse/Files/TextFile.h"
#include "Reuse/Text/AppendInteger.h"
#include "platform/memory/large_pages.h"
#include "platform/text/encoding.h"

namespace ZRExport {

CEncodedText& CEncodedText::operator<<(std::int32_t number) {
  ZRReuse::AppendInteger(pending_, number);
  return *this;
}

void CEncodedText::Repeat(char16_t character, std::int32_t count) {
  if (count > 0) pending_.append(count, character);
}

void CEncodedText::EndLine() {
  constexpr std::size_t kWorthEncoding = 4096;
  pending_ += u"\r\n";
  if (pending_.size() >= kWorthEncoding) Bytes();
}

void CEncodedText::LeaveAnsi() {
  // What was encoded so far is decoded and encoded anew, so that one encoding holds for the whole
  // file.
  bytes_ = ZRReuse::EncodeTextForFile(platform::FromBytes(bytes_, 0), zrtemUTF8);
  mode_ = zrtemUTF8;
}

const std::string& CEncodedText::Bytes() {
  if (pending_.empty()) return bytes_;
  const bool isAnsi = mode_ != zrtemUnicode && mode_ != zrtemUTF8 && mode_ != zrtemUTF8Pure;
  // This has to come before the mark is measured and the piece encoded, because LeaveAnsi changes
  // mode_.
  if (isAnsi && !platform::Encodable(pending_, 0)) LeaveAnsi();
  // Only the first piece keeps the mark of the encoding.
  const std::size_t mark = mode_ == zrtemUnicode ? ZRReuse::kUtf16Mark.size()
                           : mode_ == zrtemUTF8  ? ZRReuse::kUtf8Mark.size()
                                                 : 0;
  const std::string piece = ZRReuse::EncodeTextForFile(pending_, mode_);
  platform::GrowInLargePages(bytes_, piece.size());
  bytes_.append(piece, bytes_.empty() ? 0 : mark);
  pending_.clear();
  return bytes_;
}

}  // namespace ZRExport
