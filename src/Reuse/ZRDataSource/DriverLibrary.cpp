/*
 * Loads the driver library and binds its functions by name. LoadDriverLibrary picks the file,
 * MySqlLibrary loads it once under a mutex, and FunctionsOf fills the table. The library is never
 * closed, so the function pointers and the returned reference stay valid.
 */
#include "Reuse/ZRDataSource/DriverLibrary.h"

#include <dlfcn.h>

#include <mutex>
#include <optional>

#include "Reuse/Messages/Messages.h"
#include "platform/files/module_file.h"
#include "platform/files/path.h"
#include "user_texts.h"

namespace ZRReuse {

static DriverLibrary FunctionsOf(void* library) {
  DriverLibrary found;
  const auto find = [&](const char* name, auto& entry) {
    // A missing name keeps the entry's default function, which answers 0, so callers need no test
    // for null.
    if (void* const function = dlsym(library, name)) {
      entry.function = reinterpret_cast<decltype(entry.function)>(function);
    }
  };
  find("Connect", found.Connect);
  find("Disconnect", found.Disconnect);
  find("Open", found.Open);
  find("Close", found.Close);
  find("LastError", found.LastError);
  find("FetchRow", found.FetchRow);
  find("FieldCount", found.FieldCount);
  find("FieldName", found.FieldName);
  find("IsNull", found.IsNull);
  find("IsText", found.IsText);
  find("FieldAsBSTR", found.FieldAsBSTR);
  find("FieldAsBlob", found.FieldAsBlob);
  find("FieldAsBoolean", found.FieldAsBoolean);
  find("FieldAsDateTime", found.FieldAsDateTime);
  find("FieldAsDouble", found.FieldAsDouble);
  find("FieldAsInt64", found.FieldAsInt64);
  find("FieldAsVariant", found.FieldAsVariant);
  return found;
}

// Answers null while the file can't be loaded.
static const DriverLibrary* MySqlLibrary(const std::filesystem::path& file) {
  static std::mutex mutex;
  static std::optional<DriverLibrary> loaded;
  const std::lock_guard lock(mutex);
  if (!loaded) {
    void* const library = dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL);
    // A failure is not remembered, so the next call tries the file again.
    if (!library) return nullptr;
    loaded = FunctionsOf(library);
  }
  return &*loaded;
}

const DriverLibrary& LoadDriverLibrary(ZRDataSourceKind kind) {
  // This table has only default functions: its Connect answers the handle 0, which callers see as
  // a failed connection.
  static const DriverLibrary none;
  if (kind == ZRDataSourceKind::OracleLibrary) {
    ShowErrorMessageById(TextId::NoOracleDriver);
    return none;
  }
  const auto file = platform::ModuleFile().parent_path() / "libzrmysql6x64.so";
  if (const auto* const library = MySqlLibrary(file)) return *library;
  ShowErrorMessage(GetLangString(TextId::NoDriverLibrary, {platform::TextOfPath(file)}));
  return none;
}

}  // namespace ZRReuse
