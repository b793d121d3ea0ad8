/*
 * Words the message about a picture that can't be shown, and limits it to one for each source in a
 * run. The outermost report's run pictures serve as the memory of what the user has been told.
 */
#include "define/Picture/PictureFailures.h"

#include "Reuse/Messages/Messages.h"
#include "define/Report/CZRReport.h"
#include "platform/imaging/image_head.h"
#include "user_texts.h"

namespace ZRDefine {

void ShowPictureFailure(const CZRPicture& picture, std::u16string_view source) {
  const bool isTooLarge = platform::IsTooLarge(picture.Bytes());
  ZRReuse::ShowErrorMessageIfEnabled(ZRReuse::GetLangString(
      isTooLarge ? TextId::PictureTooLarge : TextId::PictureNotReadable, {source}));
}

void CheckPicture(CZRPicture& picture, CZRObject& source, std::u16string_view name,
                  CZRReport& report) {
  if (picture.Bytes().empty() || picture.IsValid()) return;
  // Climbing to the top gives nested reports one common memory, so a source is not reported again
  // for each of them.
  CZRReport* outermost = &report;
  while (auto* const parent = outermost->ParentReport.get()) outermost = parent;
  // The run keeps the first such picture of each source, beside those of its records.
  constexpr std::uint32_t kNoRecord = UINT32_MAX;
  auto& pictures = outermost->Run.pictures;
  if (pictures.Find(source, kNoRecord)) return;
  // The entry is made before the message appears, so the source already counts as reported by
  // then.
  pictures.Set(source, kNoRecord, platform::ComPtr(&picture));
  ShowPictureFailure(picture, name);
}

}  // namespace ZRDefine
