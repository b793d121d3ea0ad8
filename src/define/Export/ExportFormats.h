// What the formats of exports differ in: one row for each ZRExportType, in one table.
//
// A viewer's menus and buttons follow from the rows. Export/ExportRun.cpp chooses the writers.
#pragma once

#include <memory>
#include <optional>
#include <span>

#include "Reuse/Window/Glyphs.h"
#include "define/Export/CE2BaseOptionDlg.h"

namespace ZRDefine {

// An item of a viewer's menu of files. The command is a value of ZRToolControlType.
struct FileMenuItem {
  std::int32_t Command, Id;
  TextId Text;
};

// A button for one format.
struct FileButton {
  std::int32_t Command;
  TextId Tooltip;
  ZRReuse::Glyph Image;
};

struct ExportFormat {
  ZRExportType Type;
  FileMenuItem ExportItem, MailItem;
  std::optional<FileButton> Button;
  platform::ComPtr<CZRExportOption> (*CreateOption)();
  // The option must outlive the dialog.
  std::unique_ptr<CE2BaseOptionDlg> (*CreateDialog)(CZRExportOption& option);
};

// The menus show the formats in this order.
std::span<const ExportFormat> ExportFormats();
// An unknown type gets the format of pictures.
const ExportFormat& ExportFormatOf(ZRExportType type);

}  // namespace ZRDefine
