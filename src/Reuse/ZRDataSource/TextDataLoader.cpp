#include "Reuse/ZRDataSource/TextDataLoader.h"

#include <algorithm>
#include <new>

#include "Reuse/Json/JsonText.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Messages/Messages.h"
#include "Reuse/ZRDataSource/DataTexts.h"
#include "Reuse/ZRDataSource/HttpTransfer.h"
#include "Reuse/ZRDataSource/UnreadData.h"
#include "platform/com/object.h"
#include "platform/text/locale.h"
#include "user_texts.h"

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

// The text begins with a declaration, or with two tags of which the first is never closed.
bool IsCutXml(std::u16string_view text) {
  if (text.starts_with(u"<?xml")) return true;
  const std::size_t tagEnd = text.find(u'>');
  if (!text.starts_with(u'<') || tagEnd == text.npos || text[tagEnd - 1] == u'/') return false;
  if (!WithoutBlanks(text.substr(tagEnd + 1)).starts_with(u'<')) return false;
  const auto nameAt = [&](std::size_t start) {
    const auto rest = text.substr(start);
    return rest.substr(0, rest.find_first_of(u" \t\r\n<>"));
  };
  const auto root = nameAt(1);
  if (root.empty() || root.starts_with(u'/') || platform::IsDigit(root.front())) return false;
  const std::size_t lastEnd = text.rfind(u'>');
  int open = 0;
  for (std::size_t tag = 0; tag < lastEnd; tag = text.find(u'<', tag + 1)) {
    const auto name = nameAt(tag + 1);
    if (name == root) ++open;
    if (name.starts_with(u'/') && name.substr(1) == root && --open == 0) return false;
  }
  return true;
}

bool BeginsWithJsonMember(std::u16string_view text) {
  if (!text.starts_with(u'{')) return false;
  text = WithoutBlanks(text.substr(1));
  return text.starts_with(u'"') &&
         WithoutBlanks(text.substr(veltrane::EndOfJsonString(text))).starts_with(u':');
}

// Tells whether the brace or bracket with which the text begins is closed anywhere.
bool ClosesWhatItOpens(std::u16string_view text) {
  for (int open = 0; !text.empty();
       text.remove_prefix(text.front() == u'"' ? veltrane::EndOfJsonString(text) : 1)) {
    if (text.front() == u'{' || text.front() == u'[') ++open;
    if ((text.front() == u'}' || text.front() == u']') && --open == 0) return true;
  }
  return false;
}

// A JSON object is empty, or it begins with a member and is either whole or cut.
bool LooksLikeJsonObject(std::u16string_view text) {
  const bool isInBraces = veltrane::IsJsonObjectText(text);
  if (isInBraces && WithoutBlanks(text.substr(1)) == u"}") return true;
  return BeginsWithJsonMember(text) && (isInBraces || !ClosesWhatItOpens(text));
}

// A JSON array of records is empty, or it begins with a record and is either whole or cut.
bool LooksLikeJsonArray(std::u16string_view text) {
  if (!text.starts_with(u'[')) return false;
  const auto items = WithoutBlanks(text.substr(1));
  if (items == u"]") return true;
  return BeginsWithJsonMember(items) && (text.ends_with(u']') || !ClosesWhatItOpens(text));
}

// A cut text and a bare array go to the reader of their form, which refuses them. As
// comma-separated values they would load as records of nonsense.
TextDataKind Detected(std::u16string_view text) {
  if (LooksLikeXml(text) || IsCutXml(text)) return TextDataKind::Xml;
  return LooksLikeJsonObject(text) || LooksLikeJsonArray(text) ? TextDataKind::Json
                                                               : TextDataKind::Csv;
}

void Load(IzrTextDataAdaptorBase& adaptor, std::u16string_view text, TextDataKind kind) {
  const std::u16string_view content = WithoutBlanks(text);
  if (kind == TextDataKind::Detect) kind = Detected(content);
  switch (kind) {
    case TextDataKind::Xml: return LoadXmlData(content, adaptor);
    case TextDataKind::Csv:
      return LoadCSVText(text, adaptor);  // Its first and last value keep their blanks.
    default: return LoadJsonData(content, adaptor);
  }
}

}  // namespace

bool LoadTextData(IzrTextDataAdaptorBase& adaptor, std::u16string_view text, TextDataKind kind,
                  std::u16string_view location) {
  // Hosts hand over texts with the byte order mark of their file, or with a terminating zero.
  if (text.starts_with(u'\uFEFF')) text.remove_prefix(1);
  if (text.ends_with(u'\0')) text.remove_suffix(1);
  if (WithoutBlanks(text).empty()) return true;
  adaptor.ShowProgressText(TextId::ReadingServerData);
  std::u16string error;
  try {
    Load(adaptor, text, kind);
    if (auto* const unread = dynamic_cast<UnreadData*>(&adaptor)) unread->EndText();
    return true;
  } catch (const CZRException& exception) {
    error = exception.Text();
  } catch (const std::bad_alloc&) {
    error = GetLangString(TextId::OutOfMemory);
  } catch (const platform::HResultError&) {  // A handler has left the recordset unfit for more.
    error = GetLangString(TextId::UnknownError);
  }
  adaptor.CancelRecord();
  ShowTextDataParseFailMessage(location, error, text);
  return false;
}

bool LoadDataFromURL(IzrTextDataAdaptorBase& adaptor, std::u16string_view location,
                     std::u16string_view requestText, TextDataKind kind) {
  if (location.empty()) return false;
  adaptor.ShowProgressText(TextId::FetchingServerData);
  struct ProgressEnd {
    IzrTextDataAdaptorBase& adaptor;
    ~ProgressEnd() { adaptor.EndProgress(); }
  } progressEnd{adaptor};
  const auto loaded = LoadTextFromURL(adaptor, location, requestText);
  return loaded && LoadTextData(adaptor, loaded->text, kind, loaded->address);
}

}  // namespace ZRReuse
