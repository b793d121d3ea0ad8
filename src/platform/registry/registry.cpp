/*
 * Keeps keys with their values in memory and as UTF-8 text, where a line such as [CLSID/x] opens a
 * key and the name=value lines after it belong to that key. Load turns the file into a snapshot;
 * Create, Set and DeleteTree alter just that copy. To store something, a caller passes such edits
 * to Change, which loads, edits and rewrites the whole file under one lock.
 */
#include "platform/registry/registry.h"

#include <sys/file.h>

#include <algorithm>
#include <cerrno>

#include "platform/files/descriptor.h"
#include "platform/files/read_file.h"
#include "platform/files/replace_file.h"
#include "platform/files/user_folders.h"
#include "platform/text/encoding.h"
#include "platform/text/escapes.h"
#include "platform/text/locale.h"

namespace platform {

namespace {

namespace fs = std::filesystem;

// One program at a time holds the lock; the system lets go when the program ends.
class Lock {
 public:
  explicit Lock(const fs::path& file) : descriptor_(file, O_RDWR | O_CREAT) {
    while (flock(descriptor_.number(), LOCK_EX) != 0) {
      if (errno == EINTR) continue;
      throw fs::filesystem_error("cannot lock", file, {errno, std::generic_category()});
    }
  }

 private:
  const Descriptor descriptor_;
};

}  // namespace

fs::path Registry::File() { return DataFolder() / "zregn/registry"; }

Registry Registry::Load() {
  Registry registry;
  Values* values = nullptr;
  const fs::path file = File();
  std::error_code error;
  if (!fs::exists(file, error)) return registry;
  const std::u16string text = FromUtf8(ReadFile(file));
  for (std::u16string_view rest = text; !rest.empty();) {
    const auto line = rest.substr(0, rest.find(u'\n'));
    // The last line may lack its line break: for a rest of "a=b" the sum is 4, but just 3
    // characters are left to remove.
    rest.remove_prefix(std::min(line.size() + 1, rest.size()));
    if (line.starts_with(u'[') && line.ends_with(u']')) {
      // The pointer stays good while more keys are added, for a std::map doesn't move its
      // elements.
      values = &registry.keys_[std::u16string(line.substr(1, line.size() - 2))];
    } else if (const auto sign = line.find(u'='); values && sign != line.npos) {
      values->insert_or_assign(std::u16string(line.substr(0, sign)),
                               WithoutBackslashEscapes(line.substr(sign + 1)));
    }
  }
  return registry;
}

void Registry::Change(const std::function<void(Registry&)>& change) {
  const fs::path file = File();
  fs::create_directories(file.parent_path());
  const Lock lock(file.native() + ".lock");
  // Loading under the lock keeps what another program has stored just before. The change must not
  // call Change itself: the second lock would wait for the first without end.
  Registry registry = Load();
  change(registry);
  std::u16string text;
  for (const auto& [key, values] : registry.keys_) {
    text.append(u"[").append(key).append(u"]\n");
    for (const auto& [name, value] : values) {
      text.append(name).append(u"=").append(WithBackslashEscapes(value)).append(u"\n");
    }
  }
  ReplaceFile(file, ToUtf8(text));
}

bool Registry::Has(std::u16string_view key) const { return keys_.contains(key); }

std::optional<std::u16string> Registry::Value(std::u16string_view key,
                                              std::u16string_view name) const {
  const auto values = keys_.find(key);
  if (values == keys_.end()) return {};
  const auto value = values->second.find(name);
  if (value == values->second.end()) return {};
  return value->second;
}

void Registry::Create(std::u16string_view key) {
  // For a/b/c this makes a, then a/b. Keys that exist keep their values.
  for (auto end = key.find(u'/'); end != key.npos; end = key.find(u'/', end + 1)) {
    keys_.try_emplace(std::u16string(key.substr(0, end)));
  }
  keys_.try_emplace(std::u16string(key));
}

void Registry::Set(std::u16string_view key, std::u16string_view name, std::u16string_view value) {
  Create(key);
  keys_.find(key)->second.insert_or_assign(std::u16string(name), std::u16string(value));
}

void Registry::DeleteTree(std::u16string_view key) {
  std::erase_if(keys_, [key](const auto& entry) {
    const std::u16string_view name = entry.first;
    // For a/b this takes a/b and a/b/c but not a/bc, where the next character is c. Comparing the
    // sizes first keeps the index within the name.
    return StartsWithName(name, key) && (name.size() == key.size() || name[key.size()] == u'/');
  });
}

}  // namespace platform
