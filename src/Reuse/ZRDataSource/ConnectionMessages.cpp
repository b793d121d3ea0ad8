/*
 * Builds the texts for failed connections and queries. ShowConnectionFailure masks the connection
 * text item by item, replaces quoted copies of the values that CredentialsIn finds in the
 * database's reason, and shows the result; FormatQueryFailure only returns its text. Masking and
 * searching share the test in IsCredential, and both descend into items that hold further items.
 */
#include "Reuse/ZRDataSource/ConnectionMessages.h"

#include <algorithm>

#include "Reuse/Messages/Messages.h"
#include "Reuse/Messages/ShownLocation.h"
#include "platform/database/connection_text.h"
#include "platform/text/locale.h"
#include "user_texts.h"

namespace ZRReuse {
namespace {

using platform::ConnectionItem;
using platform::SameName;

// PostgreSQL's driver takes further settings in this one, a password among them.
constexpr std::u16string_view kPostgreSqlOptions = u"pqopt";

bool IsCredential(const ConnectionItem& item) {
  constexpr std::u16string_view kNames[] = {
      u"User", u"User ID", u"UserID", u"User Name", u"Username", u"UID", kPostgreSqlOptions};
  const auto isName = [&](auto name) { return SameName(item.name, name); };
  // An item without a written value hides nothing, so "User=;" stays as it is.
  return !item.written.empty() && (std::ranges::any_of(kNames, isName) || IsSecretName(item.name));
}

// A connection text in the form of a web address has its items behind "?" and "&".
std::u16string WithArgumentsAsItems(std::u16string_view connectionText) {
  std::u16string text(connectionText);
  if (text.find(u"://") < text.find(u'=')) {
    std::ranges::replace_if(
        text, [](char16_t c) { return c == u'?' || c == u'&'; }, u';');
  }
  return text;
}

std::vector<std::u16string> CredentialsIn(std::u16string_view connectionText) {
  std::vector<std::u16string> values;
  for (const auto& item : platform::ConnectionItems(connectionText)) {
    auto value = item.Value();
    const bool hasOptions = SameName(item.name, kPostgreSqlOptions);
    // The settings inside are separated by spaces, so "user=a password=b" has to become
    // "user=a;password=b" before it can be read as items. The test for options comes before
    // IsCredential, which would match too and yield the whole value as one credential.
    if (hasOptions) std::ranges::replace(value, u' ', u';');
    if (hasOptions || SameName(item.name, u"Extended Properties")) {
      std::ranges::move(CredentialsIn(value), std::back_inserter(values));
    } else if (IsCredential(item)) {
      values.push_back(std::move(value));
    }
  }
  return values;
}

// A database that refuses a user names that user in its reason, in quotes.
std::u16string WithoutCredentials(std::u16string reason, std::u16string_view connectionText) {
  for (const auto& credential : CredentialsIn(connectionText)) {
    for (const char16_t quote : {u'"', u'\''}) {
      const auto value = quote + credential + quote;
      // The quotes belong to the search text, so a short user name such as "a" does not blot out
      // letters inside other words.
      for (std::size_t at; (at = reason.find(value)) != reason.npos;) {
        reason.replace(at, value.size(), kHiddenValue);
      }
    }
  }
  return reason;
}

std::u16string Message(std::u16string_view target, std::u16string text,
                       std::u16string_view reason) {
  if (!target.empty()) text = GetLangString(TextId::FailureOfRecordset, {target, text});
  if (!reason.empty()) text.append(u"\n\n").append(reason);
  return text;
}

}  // namespace

std::u16string MaskCredentials(std::u16string_view connectionText) {
  std::u16string masked;
  std::size_t copied = 0;
  const std::u16string asItems = WithArgumentsAsItems(connectionText);
  for (const auto& item : platform::ConnectionItems(asItems)) {
    const bool holdsItems = SameName(item.name, u"Extended Properties");
    if (!holdsItems && !IsCredential(item)) continue;
    // The item's view points into asItems, so this is the offset of its value, valid in
    // connectionText as well. In "Server=s;Password=abc;Database=d" it is 18; the text up to there
    // is copied, the mask follows, and copying resumes at 21.
    const std::size_t start = item.written.data() - asItems.data();
    masked += connectionText.substr(copied, start - copied);
    // A nested list keeps its harmless items readable. It is quoted again because its own
    // semicolons would otherwise end the outer item.
    masked +=
        holdsItems ? u'"' + MaskCredentials(item.Value()) + u'"' : std::u16string(kHiddenValue);
    copied = start + item.written.size();
  }
  return ShownLocation(masked += connectionText.substr(copied));
}

void ShowConnectionFailure(std::u16string_view connectionText, std::u16string_view target,
                           std::u16string_view reason) {
  const auto text = GetLangString(TextId::ConnectionFailed, {MaskCredentials(connectionText)});
  ShowMessageIfEnabled(
      Message(target, text, WithoutCredentials(std::u16string(reason), connectionText)),
      MessageStyle::Information);
}

std::u16string FormatQueryFailure(std::u16string_view query, std::u16string_view target,
                                  std::u16string_view reason) {
  return Message(target, GetLangString(TextId::QueryFailed, {query}), reason);
}

}  // namespace ZRReuse
