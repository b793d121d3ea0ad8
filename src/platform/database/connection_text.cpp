#include "platform/database/connection_text.h"

#include <algorithm>
#include <array>
#include <deque>
#include <mutex>
#include <optional>

#include "platform/database/database.h"
#include "platform/database/odbc.h"
#include "platform/text/locale.h"

namespace platform {
namespace {

struct Setting {
  std::u16string_view name, value;
};

// A family of databases is recognised by parts of the names that their drivers and OLE DB providers
// have.
struct DatabaseFamily {
  std::array<std::u16string_view, 4> names;
  // These name its drivers on this system, the better one first.
  std::array<std::u16string_view, 2> installed;
  std::u16string_view source;     // Its drivers have this name for OLE DB's "Data Source".
  std::vector<Setting> settings;  // These are added unless the text has its own.
};

const DatabaseFamily kFamilies[] = {
    // A path that does not exist is an error, not a new database. With both settings for names a
    // column is called what the query calls it. The driver would cut its name at a point otherwise.
    {{u"sqlite"},
     {u"sqlite3"},
     u"Database",
     {{u"StepAPI", u"1"}, {u"NoCreat", u"1"}, {u"LongNames", u"1"}, {u"ShortNames", u"1"}}},
    // Its driver could fetch the rows by a cursor, which takes less memory. But then a connection
    // that breaks on the way ends the process.
    {{u"postgres", u"psqlodbc", u"pgnp"}, {u"postgresql unicode", u"postgres"}, u"Server", {}},
    {{u"mysql", u"maria"}, {u"maria", u"mysql"}, u"Server", {{u"CONN_TIMEOUT", u"15"}}},
    {{u"sql server", u"sqloledb", u"sqlncli", u"msoledbsql"},
     {u"sql server", u"freetds"},
     u"Server",
     {}},
    {{u"oracle", u"oraoledb", u"msdaora"}, {u"oracle"}, u"DBQ", {}},
};
const DatabaseFamily &kSqlite = kFamilies[0], &kMariaDb = kFamilies[2];

bool Contains(std::u16string_view text, std::u16string_view part) {
  const auto same = [](char16_t a, char16_t b) { return FoldAscii(a) == FoldAscii(b); };
  return !part.empty() &&
         std::search(text.begin(), text.end(), part.begin(), part.end(), same) != text.end();
}

const DatabaseFamily* FamilyOf(std::u16string_view name) {
  for (const auto& family : kFamilies) {
    for (const auto part : family.names) {
      if (Contains(name, part)) return &family;
    }
  }
  return nullptr;
}

using DriverNames = std::vector<std::u16string>;

DriverNames InstalledDrivers() {
  DriverNames drivers;
  const OdbcHandle environment(SQL_HANDLE_ENV);
  char name[256];
  SQLSMALLINT length;
  SQLUSMALLINT direction = SQL_FETCH_FIRST;
  while (SQL_SUCCEEDED(SQLDrivers(environment, direction, Narrow(name), sizeof name, &length,
                                  nullptr, 0, nullptr))) {
    drivers.push_back(FromUtf8(name));
    direction = SQL_FETCH_NEXT;
  }
  return drivers;
}

// An ANSI driver can't read all texts, so another one of its family goes before it.
std::optional<std::u16string> FindDriver(const DriverNames& drivers, std::u16string_view wanted,
                                         const DatabaseFamily* family) {
  const bool isAnsi = family && Contains(wanted, u"ansi");
  for (const auto& driver : drivers) {
    if (!isAnsi && SameName(driver, wanted)) return driver;
  }
  if (!family) return std::nullopt;
  for (const auto part : family->installed) {
    const auto isFitting = [&](const auto& driver) { return Contains(driver, part); };
    const auto found = std::ranges::find_if(drivers, isFitting);
    if (found != drivers.end()) return *found;
  }
  return std::nullopt;
}

// Templates name the driver of the system that they were made on. The driver manager keeps each
// list that it gives for some time and gets slower by it, so it is asked again only for a driver
// that the last list lacks.
std::u16string DriverHere(const std::u16string& wanted, const DatabaseFamily* family) {
  if (wanted.find(u'/') != wanted.npos) return wanted;  // The text names the driver's file.
  static std::mutex mutex;
  static DriverNames known;
  const std::lock_guard lock(mutex);
  if (auto driver = FindDriver(known, wanted, family)) return *driver;
  known = InstalledDrivers();
  if (auto driver = FindDriver(known, wanted, family)) return *driver;
  throw DatabaseError{u"No ODBC driver is installed for \"" + wanted + u"\""};
}

// Writes a value for a connection text. Unusual characters need braces, which the drivers take off.
std::u16string Written(std::u16string_view value) {
  constexpr std::u16string_view kPlain = u"/\\.:-_, ";
  const bool isPlain = std::ranges::all_of(value, [&](char16_t c) {
    return IsDigit(c) || IsAsciiLetter(c) || c > 0x7F || kPlain.find(c) != kPlain.npos;
  });
  if (isPlain) return std::u16string(value);
  std::u16string text = u"{";
  for (const char16_t c : value) text.append(c == u'}' ? 2 : 1, c);
  return text += u'}';
}

// Answers the name that ODBC drivers have for an item of OLE DB.
std::u16string_view OdbcName(std::u16string_view name, std::u16string_view source) {
  if (SameName(name, u"Data Source")) return source;
  if (SameName(name, u"Initial Catalog") || SameName(name, u"Location")) return u"Database";
  if (SameName(name, u"User ID")) return u"UID";
  if (SameName(name, u"Password")) return u"PWD";
  return name;
}

std::u16string ValueOf(const std::vector<ConnectionItem>& items, std::u16string_view name) {
  const auto item = std::ranges::find_if(
      items, [&](const ConnectionItem& item) { return SameName(item.name, name); });
  return item == items.end() ? std::u16string() : item->Value();
}

}  // namespace

std::u16string ConnectionItem::Value() const {
  const char16_t open = written.empty() ? u'\0' : written.front();
  if (open != u'"' && open != u'\'' && open != u'{') return std::u16string(written);
  const char16_t close = open == u'{' ? u'}' : open;
  std::u16string value;
  for (std::size_t i = 1; i < written.size(); ++i) {
    if (written[i] == close && (++i == written.size() || written[i] != close)) break;
    value += written[i];
  }
  return value;
}

std::vector<ConnectionItem> ConnectionItems(std::u16string_view text) {
  std::vector<ConnectionItem> items;
  while (!text.empty()) {
    const std::size_t nameEnd = text.find_first_of(u"=;");
    if (nameEnd == text.npos) break;
    const auto name = Trim(text.substr(0, nameEnd));
    const bool hasValue = text[nameEnd] == u'=';
    text.remove_prefix(nameEnd + 1);
    if (!hasValue) continue;

    std::size_t end = 0;
    while (end < text.size() && IsWhiteSpace(text[end])) ++end;
    const std::size_t open = std::u16string_view(u"\"'{").find(end < text.size() ? text[end] : 0);
    if (open != text.npos) {
      // A doubled closing mark closes and opens again.
      const char16_t close = u"\"'}"[open];
      do {
        end = std::min(text.find(close, end + 1), text.size() - 1) + 1;
      } while (end < text.size() && text[end] == close);
    }
    end = std::min(text.find(u';', end), text.size());
    items.push_back({name, Trim(text.substr(0, end))});
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return items;
}

// The data link dialog puts the items of an ODBC text into one of its own. The values of such items
// are views into the list of texts.
static std::vector<ConnectionItem> AllItems(std::u16string_view text,
                                            std::deque<std::u16string>& nestedTexts) {
  std::vector<ConnectionItem> items;
  for (const auto& item : ConnectionItems(text)) {
    if (SameName(item.name, u"Extended Properties")) {
      std::ranges::copy(AllItems(nestedTexts.emplace_back(item.Value()), nestedTexts),
                        std::back_inserter(items));
    } else {
      items.push_back(item);
    }
  }
  return items;
}

std::u16string OdbcConnectionText(std::u16string_view text) {
  std::deque<std::u16string> nestedTexts;
  const auto items = AllItems(text, nestedTexts);
  const auto provider = ValueOf(items, u"Provider");
  const auto driver = items.empty() ? u"SQLite3" : ValueOf(items, u"Driver");
  const bool isOdbc = provider.empty() || Contains(provider, u"msdasql");
  const auto* const family = FamilyOf(isOdbc ? driver : provider);

  std::u16string result;
  const auto add = [&](std::u16string_view name, std::u16string_view value) {
    result.append(name).append(u"=").append(value).append(u";");
  };
  const bool hasDriver = !isOdbc || !driver.empty();
  if (hasDriver) {
    add(u"Driver", u'{' + DriverHere(isOdbc ? driver : provider, family) + u'}');
  }
  if (items.empty()) add(kSqlite.source, text);
  for (const auto& item : items) {
    if (SameName(item.name, u"Provider") || SameName(item.name, u"Driver")) continue;
    const auto name = OdbcName(item.name, family ? family->source : u"DSN");
    add(name, name == item.name ? std::u16string(item.written) : Written(item.Value()));
  }
  // The name of a data source doesn't tell its driver. Others than MariaDB's ignore that limit.
  if (const auto* const known = hasDriver ? family : &kMariaDb) {
    for (const auto& [name, value] : known->settings) {
      if (ValueOf(items, name).empty()) add(name, value);
    }
  }
  return result;
}

}  // namespace platform
