/*
 * Keeps print offsets and the export folder in memory and mirrors them in a text file of sections
 * with bracketed headers. The getters and setters lock the mutex, which is not recursive, so the
 * private methods rely on the lock and must not take it themselves. Load runs before the first
 * access and sorts the lines into offsets, export folder and foreign text. Save writes the file
 * anew from these three.
 */
#include "define/Printer/COptionIni.h"

#include <algorithm>

#include "Reuse/Numbers/LengthUnit.h"
#include "Reuse/Numbers/TruncateToInteger.h"
#include "Reuse/Text/AppendInteger.h"
#include "Reuse/Text/SplitText.h"
#include "platform/files/read_file.h"
#include "platform/files/replace_file.h"
#include "platform/files/user_folders.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"

namespace ZRDefine {

constexpr std::size_t kMostPrinters = 11;
constexpr std::u16string_view kPrintOffset = u"[PrintOffset]", kExportPath = u"[ExportPath]";

COptionIni& COptionIni::OfProcess() {
  static COptionIni options(platform::DataFolder() / "Veltrane/ZorbelReport/option.ini");
  return options;
}

// --- print offsets ---------------------------------------------------------------------------

std::vector<COptionIni::PrintOffset>::iterator COptionIni::Find(std::u16string_view printer) {
  Load();
  return std::ranges::find(offsets_, printer, &PrintOffset::printer);
}

bool COptionIni::GetPrintOffset(std::u16string_view printer, ZRUnit unit, double& x, double& y) {
  const std::lock_guard lock(mutex_);
  const auto offset = Find(printer);
  if (offset == offsets_.end()) return false;
  // A stored 1500 is 1.5 cm, which is then converted to the caller's unit.
  x = ZRReuse::CmToUnit(offset->x / 1000.0, unit);
  y = ZRReuse::CmToUnit(offset->y / 1000.0, unit);
  return true;
}

void COptionIni::SetPrintOffset(std::u16string_view printer, ZRUnit unit, double x, double y) {
  const auto stored = [&](double length) {
    return ZRReuse::TruncateToInteger(ZRReuse::ConvertLengthUnit(length, unit, zrmuCm) * 1000);
  };
  const std::lock_guard lock(mutex_);
  auto offset = Find(printer);
  if (offset == offsets_.end()) {
    // The twelfth printer pushes out the one that was added first. New offsets for a known printer
    // do not move it to the end.
    if (offsets_.size() >= kMostPrinters) offsets_.erase(offsets_.begin());
    offset = offsets_.insert(offsets_.end(), {std::u16string(printer), 0, 0});
  }
  offset->x = stored(x);
  offset->y = stored(y);
  Save();
}

// --- export folder ---------------------------------------------------------------------------

std::u16string COptionIni::GetExportPath() {
  const std::lock_guard lock(mutex_);
  Load();
  return exportPath_;
}

void COptionIni::SetExportPath(std::u16string_view path) {
  const std::lock_guard lock(mutex_);
  Load();
  if (path == exportPath_) return;
  exportPath_ = path;
  Save();
}

// --- the file --------------------------------------------------------------------------------

static bool IsHeader(std::u16string_view line) {
  // There must be at least three characters between the brackets, so a line like [ab] is content.
  return line.size() >= 5 && line.starts_with(u'[') && line.ends_with(u']');
}

void COptionIni::Load() {
  // The flag is set before reading, so a missing or unreadable file is not tried again.
  if (std::exchange(isLoaded_, true)) return;
  std::error_code error;
  if (!std::filesystem::exists(file_, error)) return;
  std::u16string text;
  try {
    text = platform::FromUtf8(platform::ReadFile(file_));
  } catch (const std::exception&) {
    isUnreadable_ = true;
    return;
  }
  std::vector<std::u16string_view> section;
  for (std::u16string_view line : ZRReuse::SplitLines(text)) {
    // A line of blanks only gives npos, which the minimum turns into the line's length, so the
    // line becomes empty and is skipped.
    line.remove_prefix(std::min(line.find_first_not_of(u" \t"), line.size()));
    if (line.empty()) continue;
    // A header ends the section before it. Lines above the first header form a section too, which
    // is kept as foreign text. The views point into text, so they must not outlive this method.
    if (IsHeader(line)) ReadSection(std::exchange(section, {}));
    section.push_back(line);
  }
  // No header follows the last section, so it is read here.
  ReadSection(section);
}

void COptionIni::ReadSection(const std::vector<std::u16string_view>& lines) {
  if (lines.empty()) return;
  if (lines[0] == kPrintOffset) {
    // A section needs its header, the printer, x and y.
    if (lines.size() < 4) return;
    offsets_.push_back({std::u16string(lines[1]), platform::LeadingInteger(lines[2]),
                        platform::LeadingInteger(lines[3])});
  } else if (lines[0] == kExportPath) {
    if (lines.size() > 1) exportPath_ = lines[1];
  } else {
    for (const auto line : lines) foreignLines_.append(line).append(u"\r\n");
  }
}

void COptionIni::Save() const {
  if (isUnreadable_) return;
  std::u16string text;
  const auto addLine = [&](const auto& line) {
    if constexpr (std::is_integral_v<std::decay_t<decltype(line)>>) {
      ZRReuse::AppendInteger(text, line);
    } else {
      text += line;
    }
    text += u"\r\n";
  };
  for (const auto& [printer, x, y] : offsets_) {
    addLine(kPrintOffset);
    addLine(printer);
    addLine(x);
    addLine(y);
    addLine(u"");
  }
  // Without a section the path is read back as empty, so an empty one needs none.
  if (!exportPath_.empty()) {
    addLine(kExportPath);
    addLine(exportPath_);
    addLine(u"");
  }
  // Foreign sections come last, wherever they stood before, and without their blank lines.
  text += foreignLines_;
  try {
    std::filesystem::create_directories(file_.parent_path());
    platform::ReplaceFile(file_, platform::ToUtf8(text));
  } catch (const std::filesystem::filesystem_error&) {
  }
}

}  // namespace ZRDefine
