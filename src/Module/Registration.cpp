/*
 * Writes and removes the registry entries by which hosts find the engine's classes, its
 * application id and its type library. Both public functions put their edits into one lambda,
 * which ChangeRegistry runs and whose exceptions it turns into a message and E_FAIL. Registering a
 * class first removes its old entries, so it can be repeated.
 */
#include "Module/Registration.h"

#include <string>

#include "Reuse/Messages/Messages.h"
#include "platform/com/text.h"
#include "platform/files/module_file.h"
#include "platform/files/path.h"
#include "platform/registry/registry.h"
#include "user_texts.h"
#include "zregn6.h"

namespace {

using platform::Registry;
using platform::TextOfGuid;

// These bits tell containers how to treat both controls.
constexpr std::u16string_view kControlStatus = u"131473";

// The application and the type library have one id.
const std::u16string& LibraryId() {
  static const std::u16string id = TextOfGuid(LIBID_zregn6Lib);
  return id;
}
std::u16string ApplicationKey() { return u"AppID/" + LibraryId(); }
std::u16string TypeLibraryKey() { return u"TypeLib/" + LibraryId(); }
std::u16string ClassKey(const CreatableClass& creatable) {
  return u"CLSID/" + TextOfGuid(creatable.id);
}
std::u16string_view WithoutVersion(std::u16string_view programId) {
  // Cuts at the last point: "Lib.Thing.6" becomes "Lib.Thing". Without a point, rfind gives npos
  // and the whole id stays. The result is a view into the argument's text, which must outlive it.
  return programId.substr(0, programId.rfind(u'.'));
}

// A class owns three trees: the program id with version, the one without, and the class id. A new
// key outside of them in RegisterClass needs its removal here too.
void UnregisterClass(Registry& registry, const CreatableClass& creatable) {
  registry.DeleteTree(creatable.programId);
  registry.DeleteTree(WithoutVersion(creatable.programId));
  registry.DeleteTree(ClassKey(creatable));
}

void RegisterClass(Registry& registry, const CreatableClass& creatable,
                   const std::u16string& module) {
  // Clearing first keeps keys of an earlier registration from surviving, such as Insertable for a
  // class that no longer has it.
  UnregisterClass(registry, creatable);
  const std::u16string classId = TextOfGuid(creatable.id);
  const std::u16string programId(creatable.programId);
  const std::u16string anyVersion(WithoutVersion(programId));
  registry.Set(programId, creatable.description);
  registry.Set(programId + u"/CLSID", classId);
  registry.Set(anyVersion, creatable.description);
  registry.Set(anyVersion + u"/CLSID", classId);
  // This leads from the id without a version to the current one, so hosts that name no version
  // find this class.
  registry.Set(anyVersion + u"/CurVer", programId);

  const std::u16string key = ClassKey(creatable);
  registry.Set(key, creatable.description);
  registry.Set(key, u"AppID", LibraryId());
  registry.Set(key + u"/ProgID", programId);
  registry.Set(key + u"/VersionIndependentProgID", anyVersion);
  registry.Set(key + u"/InprocServer32", module);
  // Apartment tells COM to create and call the object within one single-threaded apartment, so a
  // call from another apartment has to be marshalled.
  registry.Set(key + u"/InprocServer32", u"ThreadingModel", u"Apartment");
  registry.Set(key + u"/TypeLib", LibraryId());
  if (creatable.programmable) registry.Create(key + u"/Programmable");
  if (creatable.insertable) {
    registry.Create(programId + u"/Insertable");
    registry.Create(key + u"/Insertable");
  }
  // What follows is for controls alone. Entries meant for all classes must stand above this
  // return.
  if (creatable.toolboxBitmap.empty()) return;
  registry.Create(key + u"/Control");
  // The value is the library's path, a comma and the bitmap's resource number, as in "<path>,
  // 206".
  registry.Set(key + u"/ToolboxBitmap32", module + u", " + std::u16string(creatable.toolboxBitmap));
  registry.Set(key + u"/MiscStatus", u"0");
  registry.Set(key + u"/MiscStatus/1", kControlStatus);
  registry.Set(key + u"/Version", u"6.0");
}

template <class Change>
HRESULT ChangeRegistry(Change change) {
  // No standard exception leaves this function. The file error has to be caught before
  // std::exception, its base, or its message with the path would never be shown.
  try {
    Registry::Change(change);
    return S_OK;
  } catch (const std::filesystem::filesystem_error& error) {
    ZRReuse::ShowErrorMessageIfEnabled(
        ZRReuse::GetLangString(TextId::FileNotWritten, {platform::TextOfPath(error.path1())}));
  } catch (const std::exception&) {
    ZRReuse::ShowErrorMessageByIdIfEnabled(TextId::UnknownError);
  }
  return E_FAIL;
}

}  // namespace

HRESULT RegisterClasses(std::span<const CreatableClass> classes) {
  return ChangeRegistry([classes](Registry& registry) {
    // The path is taken inside the lambda, so a failure to find it is reported like a failed
    // write.
    const std::u16string module = platform::TextOfPath(platform::ModuleFile());
    registry.Set(ApplicationKey(), u"zregn6");
    registry.Set(u"AppID/zregn6.DLL", u"AppID", LibraryId());
    for (const CreatableClass& creatable : classes) RegisterClass(registry, creatable, module);
    registry.Set(TypeLibraryKey() + u"/6.0", u"zregn6Lib");
    registry.Set(TypeLibraryKey() + u"/6.0", u"File", module);
  });
}

HRESULT UnregisterClasses(std::span<const CreatableClass> classes) {
  return ChangeRegistry([classes](Registry& registry) {
    for (const CreatableClass& creatable : classes) UnregisterClass(registry, creatable);
    registry.DeleteTree(TypeLibraryKey());
    registry.DeleteTree(ApplicationKey());
    registry.DeleteTree(u"AppID/zregn6.DLL");
  });
}
