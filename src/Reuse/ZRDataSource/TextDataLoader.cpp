#include "Reuse/ZRDataSource/TextDataLoader.h"

#include <algorithm>
#include <new>

#include "Reuse/Json/JsonText.h"
#include "Reuse/Utility/CZRException.h"
#include "Reuse/Utility/Messages.h"
#include "Reuse/ZRDataSource/DataTexts.h"
#include "Reuse/ZRDataSource/HttpTransfer.h"
#include "platform/com/object.h"

namespace ZRReuse {
namespace {

std::u16string_view WithoutBlanks(std::u16string_view text) {
  while (!text.empty() && veltrane::IsJsonSpace(text.front())) text.remove_prefix(1);
  while (!text.empty() && veltrane::IsJsonSpace(text.back())) text.remove_suffix(1);
  return text;
}

// Comma-separated values can start with "<" as well: a closing tag near the end decides.
bool LooksLikeXml(std::u16string_view text) {
  constexpr std::size_t kLongestEnd = 129;
  if (!text.starts_with(u'<') || !text.ends_with(u'>')) return false;
  const std::size_t tail = text.size() - std::min(text.size(), kLongestEnd);
  return text.ends_with(u"/>") || text.substr(tail).find(u"</") != text.npos;
}

// An object that is empty or starts with a name.
bool LooksLikeJson(std::u16string_view text) {
  if (!veltrane::IsJsonObjectText(text)) return false;
  text = WithoutBlanks(text.substr(1));
  if (text == u"}") return true;
  if (!text.starts_with(u'"')) return false;
  std::size_t end = 1;
  while (end < text.size() && text[end] != u'"') end += text[end] == u'\\' ? 2 : 1;
  return WithoutBlanks(text.substr(std::min(end + 1, text.size()))).starts_with(u':');
}

TextDataKind Detected(std::u16string_view text) {
  if (LooksLikeXml(text)) return TextDataKind::Xml;
  return LooksLikeJson(text) ? TextDataKind::Json : TextDataKind::Csv;
}

void Load(IzrTextDataAdaptorBase& adaptor, std::u16string_view text, TextDataKind kind) {
  const std::u16string_view content = WithoutBlanks(text);
  if (kind == TextDataKind::Detect) kind = Detected(content);
  switch (kind) {
    case TextDataKind::Xml: return LoadXmlData(content, adaptor);
    case TextDataKind::Csv:
      return LoadCSVText(text, adaptor);  // a value may start or end with blanks
    default: return LoadJsonData(content, adaptor);
  }
}

}  // namespace

bool LoadTextData(IzrTextDataAdaptorBase& adaptor, std::u16string_view text, TextDataKind kind,
                  std::u16string_view location) {
  if (text.ends_with(u'\0')) text.remove_suffix(1);  // hosts hand over texts with their end mark
  if (WithoutBlanks(text).empty()) return true;
  adaptor.ShowProgressText(26058);
  std::u16string error;
  try {
    Load(adaptor, text, kind);
    return true;
  } catch (const CZRException& exception) {
    error = exception.Text();
  } catch (const std::bad_alloc&) {
    error = GetLangString(26065);
  } catch (const platform::HResultError&) {  // a handler left the recordset unfit for more
    error = GetLangString(26001);
  }
  adaptor.CancelRecord();
  ShowTextDataParseFailMessage(location, error, text);
  return false;
}

bool LoadDataFromURL(IzrTextDataAdaptorBase& adaptor, std::u16string_view location,
                     std::u16string_view requestText, TextDataKind kind,
                     std::u16string_view hostPage) {
  if (location.empty()) return false;
  adaptor.ShowProgressText(26057);
  struct ProgressEnd {
    IzrTextDataAdaptorBase& adaptor;
    ~ProgressEnd() { adaptor.EndProgress(); }
  } progressEnd{adaptor};
  const auto loaded = LoadTextFromURL(adaptor, location, requestText, hostPage);
  return loaded && LoadTextData(adaptor, loaded->text, kind, loaded->address);
}

}  // namespace ZRReuse
