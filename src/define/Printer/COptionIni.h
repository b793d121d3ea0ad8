// What is remembered on this computer between reports: how far each printer's output is moved, and
// the folder of the last export.
//
// The file is read at the first need and written whole at each change. Sections of other programs
// in it stay. When the file can't be read or written, the values last only as long as the
// process, and nothing fails.
// Any thread may call.
#pragma once

#include <filesystem>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "platform/com/text.h"
#include "zregn6.h"

namespace ZRDefine {

class COptionIni {
 public:
  static COptionIni& OfProcess();
  explicit COptionIni(std::filesystem::path file) : file_(std::move(file)) {}

  // Answers false, and leaves x and y alone, for a printer that has no offsets.
  bool GetPrintOffset(std::u16string_view printer, ZRUnit unit, double& x, double& y);
  void SetPrintOffset(std::u16string_view printer, ZRUnit unit, double x, double y);

  std::u16string GetExportPath();
  void SetExportPath(std::u16string_view path);

 private:
  struct PrintOffset {
    std::u16string printer;
    std::int32_t x, y;  // They are thousandths of a centimetre.
  };

  void Load();
  void ReadSection(const std::vector<std::u16string_view>& lines);
  void Save() const;
  std::vector<PrintOffset>::iterator Find(std::u16string_view printer);

  const std::filesystem::path file_;
  std::mutex mutex_;  // It guards the fields below.
  bool isLoaded_ = false;
  bool isUnreadable_ = false;         // A file that can't be read is never replaced.
  std::vector<PrintOffset> offsets_;  // The oldest comes first.
  std::u16string exportPath_;
  std::u16string foreignLines_;
};

}  // namespace ZRDefine
