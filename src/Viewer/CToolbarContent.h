// What a host has chosen for a control's toolbar: an ordered list of commands, and its own buttons.
//
// A command is a value of ZRToolControlType or ZRToolControlType2, which agree wherever both have
// it. Buttons and menu items have command ids; a button's id is also that of its tooltip's text.
#pragma once

#include <functional>
#include <optional>
#include <span>

#include "Reuse/Window/ViewWindow.h"
#include "zregn6.h"

namespace ZRViewer {

using ToolCommand = std::int32_t;

// The ids of the buttons that stand for one command each.
enum ToolId : std::int32_t {
  kExportButton = 25017,
  kMailButton = 25028,
  kCloseButton = 25031,
  kFirstPageButton = 25032,
  kLastPageButton = 25033,
  kPrintPreviewButton = 25034,
  kFindButton = 25035,
  kFindAgainButton = 25036,
  kFindDialogButton = 25037,
  kBookmarkButton = 25040,
  kRefreshButton = 25041,
  kWorkbookButton = 25042,
  kPdfButton = 25043,
  kPrintButton = 25044,
  kPageSetupButton = 25045,
  kPrinterSetupButton = 25046,
  kSinglePageButton = 25047,
  kMultiPageButton = 25048,
  kZoomInButton = 25049,
  kZoomOutButton = 25050,
  kPriorPageButton = 25051,
  kNextPageButton = 25052,
  kContinuousPageButton = 25054,
  kColumnsButton = 25157,
};

// A host's button stands in the content, and on the toolbar, as this plus the host's id.
inline constexpr std::int32_t kFirstCustomId = 30000, kLastCustomId = 31000;

// The button of a command that has one.
std::optional<ZRReuse::ToolItem> ButtonOfCommand(ToolCommand command);
// The command of a button, or of an item of the export or the mail menu.
std::optional<ToolCommand> CommandOfId(std::int32_t id);
// The type of file that a command exports or mails, if it does.
std::optional<ZRExportType> ExportTypeOfCommand(ToolCommand command);

class CToolbarContent {
 public:
  bool Contains(ToolCommand command) const;
  void Add(ToolCommand command);  // only separators may stand twice
  void AddCustomButton(std::int32_t id, std::u16string_view fileName, std::u16string_view tooltip);
  void Remove(ToolCommand command);
  // Forgets the host's buttons too.
  void Reset(std::span<const ToolCommand> commands = {});

  // The control appends what it shows for one command, which may be nothing.
  using Placer = std::function<void(ToolCommand command, std::vector<ZRReuse::ToolItem>& items)>;
  // Separators and the host's buttons are placed here. No separator leads or follows another.
  // Pictures that are still missing are loaded, and failures shown.
  std::vector<ZRReuse::ToolItem> MakeItems(const Placer& place);

  // The menu below kExportButton or kMailButton, with the types of file that the content holds.
  std::vector<ZRReuse::MenuItem> MakeMenu(ToolId button, bool offersDocument) const;

 private:
  struct CustomButton {
    std::int32_t id;
    std::u16string fileName, tooltip;
    std::shared_ptr<const platform::Bitmap> picture;  // null until it has been loaded
  };

  void LoadPictures();

  std::vector<ToolCommand> commands_;
  std::vector<CustomButton> customButtons_;
};

}  // namespace ZRViewer
