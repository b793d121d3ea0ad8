/*
 * Copies the text piece by piece and writes the page's number for each picture in place of the
 * report's, while the start position follows the change in length.
 */
#include "Print/Recorders/MarkupPictures.h"

#include "Reuse/Draw/CMarkupTagParser.h"
#include "Reuse/Text/AppendInteger.h"
#include "platform/text/locale.h"

namespace ZRPrint {

CStoredMarkup StoreMarkupPictures(const CMarkupTextSource& source, CPageResources& resources) {
  const std::u16string_view text = source.Text;
  CStoredMarkup stored{{}, static_cast<std::int32_t>(source.Start)};
  std::size_t copied = 0;
  ZRReuse::CMarkupTagParser parser(text);
  for (std::size_t tag = text.find(u"<img>"); tag != text.npos;
       tag = text.find(u"<img>", tag + 1)) {
    parser.Parse(tag);
    if (parser.Value().empty()) continue;
    const std::int32_t number = platform::LeadingInteger(parser.Value());
    const Picture* const picture = source.GetImage ? source.GetImage(number) : nullptr;

    constexpr std::size_t kTag = std::u16string_view(u"<img>").size();
    stored.Text += text.substr(copied, tag + kTag - copied);
    // Numbers are written from 1, so that 0 can stand for a picture that wasn't found.
    // PlayMarkupText takes the 1 off again.
    ZRReuse::AppendInteger(stored.Text, picture ? resources.AddPicture(*picture) + 1 : 0);
    copied = tag + kTag + parser.Value().find(u',');
    // For a tag at 0 whose number 12 becomes 3, copied is 7 and the new text is 6 long, so a start
    // of 20 becomes 19.
    if (copied <= source.Start)
      stored.Start = static_cast<std::int32_t>(stored.Text.size() + source.Start - copied);
  }
  stored.Text += text.substr(copied);
  return stored;
}

}  // namespace ZRPrint
