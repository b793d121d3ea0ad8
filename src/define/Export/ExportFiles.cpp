/*
 * Completes the name of an export's file and stores the output under it. ExportDefaultFileName
 * fills the gaps in the option's name. WriteExportFiles cuts the output into its parts, asks the
 * option for the name of each, and resolves the option's name to tell local files from web
 * addresses.
 */
#include "define/Export/ExportFiles.h"

#include <filesystem>
#include <vector>

#include "Reuse/Files/FolderPaths.h"
#include "Reuse/Files/WholeFile.h"
#include "Reuse/Messages/Language.h"
#include "Reuse/ZRDataSource/DataLocation.h"
#include "Reuse/ZRDataSource/HttpTransfer.h"
#include "define/Printer/COptionIni.h"
#include "platform/files/path.h"
#include "platform/files/user_folders.h"

namespace ZRDefine {

namespace fs = std::filesystem;

static fs::path UsualFolder() {
  const std::u16string last = COptionIni::OfProcess().GetExportPath();
  if (!last.empty()) return platform::NativePath(last);
  const fs::path documents = platform::DocumentsFolder();
  // create_directories also answers false for a folder that exists, so the error is what counts.
  std::error_code error;
  fs::create_directories(documents, error);
  return error ? fs::current_path() : documents;
}

static fs::path NameFromTitle(std::u16string_view title) {
  const std::u16string name = ZRReuse::FileNameOfTitle(title);
  return name.empty() ? "ZorbelReport" : platform::NativePath(name);
}

void ExportDefaultFileName(CZRExportOption& option, std::u16string_view title, bool forMail) {
  const auto location = ZRReuse::ResolveDataURL(option.FileName);
  if (location && !location->isLocal) return;
  const fs::path given = location ? platform::NativePath(location->address) : fs::path();
  const fs::path folder = given.has_parent_path() ? given.parent_path()
                          : forMail               ? platform::NewTemporaryFolder()
                                                  : UsualFolder();
  const fs::path name = given.has_filename() ? given.filename() : NameFromTitle(title);
  std::u16string path = platform::TextOfPath(folder / name);
  // The given name is tested, not the new path: a title such as "Sales 1.5" may bring a dot that
  // starts no extension.
  if (!ZRReuse::HasFileExtension(platform::TextOfPath(given))) {
    path += u'.' + ZRReuse::GetLangString(option.FileTexts().extension);
  }
  option.FileName = path;
}

std::vector<std::u16string> WriteExportFiles(const CZRExportOption& option,
                                             const ZRReuse::CTaskMemBuffer& output) {
  std::vector<ZRReuse::FileBytes> files;
  // The parts lie one behind another: lengths of 100 and 50 give the bytes 0 to 99 and 100 to 149.
  // files.size() is the index of the part being named.
  for (std::size_t start = 0; const std::size_t length : output.PartLengths()) {
    files.push_back({option.NameOfFile(files.size()), output.Bytes().substr(start, length)});
    start += length;
  }
  // An output without parts is stored whole, as one file.
  if (files.empty()) files.push_back({option.FileName.str(), output.Bytes()});

  const auto location = ZRReuse::ResolveDataURL(option.FileName);
  if (location && location->isLocal) {
    ZRReuse::WriteFilesOrThrow(files);
  } else {
    // These are sent one by one, so a failure can leave earlier files stored.
    for (const auto& [address, bytes] : files) ZRReuse::SaveBytesToURL(address, bytes);
  }
  std::vector<std::u16string> names;
  for (ZRReuse::FileBytes& file : files) names.push_back(std::move(file.path));
  return names;
}

}  // namespace ZRDefine
