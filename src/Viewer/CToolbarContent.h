// What a host has chosen for a control's toolbar: an ordered list of commands, and its own buttons.
//
// A command is a value of ZRToolControlType or ZRToolControlType2, which agree wherever both have
// it. Buttons and menu items are known by other numbers, their ids. A button's id is also that of
// its tooltip's text.
#pragma once

#include <functional>
#include <optional>

#include "Reuse/Window/ViewWindow.h"
#include "zregn6.h"

namespace ZRViewer {

using ToolCommand = std::int32_t;

// Each of these buttons stands for one command, and so do those of the formats in ExportFormats.h.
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

enum class ViewerKind { Preview, Display };

// Gives the command of a button, or of an item of the export or the mail menu.
std::optional<ToolCommand> CommandOfId(std::int32_t id);

// The width counts average characters, and the length limits what the user types.
ZRReuse::ToolItem MakeEditBox(std::int32_t id, std::int32_t width, std::int32_t maxLength);
inline ZRReuse::ToolItem MakePageBox(std::int32_t id) { return MakeEditBox(id, 10, 8); }

class CToolbarContent {
 public:
  explicit CToolbarContent(ViewerKind viewer) : viewer_(viewer) { Reset(); }

  bool Contains(ToolCommand command) const;
  // A command that is there already is not added again, unless it is a separator.
  void Add(ToolCommand command);
  void AddCustomButton(std::int32_t id, std::u16string_view fileName, std::u16string_view tooltip);
  void Remove(ToolCommand command);
  // Clear leaves nothing and Reset the viewer's default content. Both forget the host's buttons.
  void Clear();
  void Reset();

  // A placer appends what the viewer shows for one command, which may be nothing.
  using Placer = std::function<void(ToolCommand command, std::vector<ZRReuse::ToolItem>& items)>;
  // Places the separators and the host's buttons itself, and leaves the other commands to the
  // placer. No separator leads or follows another. Pictures that are still missing are loaded, and
  // failures are shown to the user.
  std::vector<ZRReuse::ToolItem> MakeItems(const Placer& place);
  // Appends the command's standard button, if this kind of viewer has one for it.
  void PlaceButton(ToolCommand command, std::vector<ZRReuse::ToolItem>& items) const;

  // Makes the menu below kExportButton or kMailButton, with the types of file that the content
  // holds.
  std::vector<ZRReuse::MenuItem> MakeMenu(ToolId button) const;

 private:
  struct CustomButton {
    std::int32_t id;
    std::u16string fileName, tooltip;
    // The picture is null until it has been loaded.
    std::shared_ptr<const platform::Bitmap> picture;
  };

  void LoadPictures();

  const ViewerKind viewer_;
  std::vector<ToolCommand> commands_;
  std::vector<CustomButton> customButtons_;
};

}  // namespace ZRViewer
