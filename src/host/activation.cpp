/*
 * Calls the engine through functions that are looked up by name at run time. CreateObject turns a
 * program id into a class, and EngineFunction loads the library for that class and finds the entry
 * point in it. ProcessEvents and UseLocale take the same path with the default class. A missing
 * class, library or function is thrown as std::runtime_error with the reason.
 */
#include "host/activation.h"

#include <dlfcn.h>
#include <unicode/uloc.h>

#include <algorithm>
#include <filesystem>
#include <stdexcept>
#include <string>

#include "platform/com/control.h"
#include "platform/com/text.h"
#include "platform/files/path.h"
#include "platform/registry/registry.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"
#include "zregn6.h"

namespace {

constexpr char kLibrary[] = "libzregn6.so";

const zregn6LibClass* FindClass(std::u16string_view programId) {
  for (const auto& known : zregn6LibClasses) {
    const std::u16string_view full = known.programId;
    // A full id of the form a.B.1 also matches as a.B, cut at its last dot. The first entry that
    // fits wins.
    if (platform::SameName(programId, full) ||
        platform::SameName(programId, full.substr(0, full.rfind(u'.')))) {
      return &known;
    }
  }
  return nullptr;
}

// The library stays loaded until the program ends.
void* LoadEngine(const CLSID& classId) {
  const auto registered = platform::Registry::Load().Value(
      u"CLSID/" + platform::TextOfGuid(classId) + u"/InprocServer32");
  std::error_code error;  // Some confined processes have no /proc.
  const auto program = std::filesystem::read_symlink("/proc/self/exe", error);
  std::string failures;
  // The first file that loads wins, and the reason of each failure is kept for the message. If the
  // link could not be read, program is empty and the second entry is the bare library name, which
  // dlopen seeks on the loader's path.
  for (const std::filesystem::path& file :
       {platform::NativePath(registered.value_or(u"")), program.parent_path() / kLibrary,
        program.parent_path() / ZR_LIBRARY_FOLDER / kLibrary, std::filesystem::path(kLibrary)}) {
    if (file.empty()) continue;
    if (void* library = dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL)) return library;
    failures.append("\n  ").append(dlerror());
  }
  throw std::runtime_error("the engine cannot be loaded:" + failures);
}

template <class Function>
Function* EngineFunction(const char* name, const CLSID& classId = CLSID_ZorbelReport) {
  void* const function = dlsym(LoadEngine(classId), name);
  if (!function) throw std::runtime_error(std::string("the engine has no ") + name);
  return reinterpret_cast<Function*>(function);
}

std::uint32_t CodePageOf(std::string_view locale) {
  constexpr std::pair<std::string_view, std::uint32_t> kPages[] = {
      {"zh_TW", 950}, {"zh_HK", 950}, {"zh", 936}, {"ja", 932}, {"ko", 949}, {"ru", 1251}};
  // The first beginning that fits wins, so zh_TW and zh_HK must stand before zh: zh_TW gives 950,
  // while zh_CN goes on to 936.
  for (const auto& [beginning, page] : kPages) {
    if (locale.starts_with(beginning)) return page;
  }
  return 1252;
}

}  // namespace

platform::ComPtr<IDispatch> CreateObject(std::u16string_view programId) {
  const std::string name = platform::ToUtf8(programId);
  const zregn6LibClass* wanted = FindClass(programId);
  if (!wanted) throw std::runtime_error("there is no class " + name);

  const auto getClassObject =
      EngineFunction<decltype(DllGetClassObject)>("DllGetClassObject", wanted->id);
  void* factory = nullptr;
  void* object = nullptr;
  if (SUCCEEDED(getClassObject(wanted->id, IClassFactory::iid, &factory))) {
    const auto owner = platform::ComPtr<IClassFactory>::Adopt(static_cast<IClassFactory*>(factory));
    owner->CreateInstance(nullptr, IDispatch::iid, &object);
  }
  // The object is tested rather than the codes, so a call that got no factory ends here too.
  if (!object) throw std::runtime_error("the engine cannot create " + name);
  return platform::ComPtr<IDispatch>::Adopt(static_cast<IDispatch*>(object));
}

void ProcessEvents(std::int32_t milliseconds) {
  // The function is looked up at the first call and kept. If that throws, the static stays unset
  // and the next call tries again.
  static const auto process = EngineFunction<decltype(ZRProcessEvents)>("ZRProcessEvents");
  process(milliseconds);
}

void UseLocale(const std::string& name) {
  std::string id = name;
  std::ranges::replace(id, '-', '_');  // Of other names the library reads the language alone.
  const auto language = static_cast<platform::LANGID>(uloc_getLCID(id.c_str()));
  // This test stands before the first setter, so an unknown name changes neither this program's
  // locale nor the engine's.
  if (!language) throw std::runtime_error("there is no locale " + name + "; try one such as en-US");
  // This program has a locale apart from the engine's, by which it converts its script's values.
  platform::SetLocale(language);
  EngineFunction<decltype(ZRSetLocale)>("ZRSetLocale")(language);
  EngineFunction<decltype(ZRSetAnsiCodePage)>("ZRSetAnsiCodePage")(
      CodePageOf(platform::NameOfLocale(language)));
}
