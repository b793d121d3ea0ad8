// What a host has chosen for a control's toolbar: an ordered list of commands, and its own buttons.
//
// A command is a value of ZRToolControlType or ZRToolControlType2, which agree wherever both have
// it. Buttons and menu items are known by other numbers, their ids.
#pragma once

#include <functional>
#include <optional>

#include "Reuse/Window/ViewWindow.h"
#include "user_texts.h"
#include "zregn6.h"

namespace ZRViewer {

using ToolCommand = std::int32_t;

// The id of a standard button is the number of its tooltip's text.
constexpr std::int32_t IdOfButton(TextId tooltip) { return static_cast<std::int32_t>(tooltip); }
std::u16string TooltipOfButton(std::int32_t id);

// Each of these buttons stands for one command, and so do those of the formats in ExportFormats.h.
enum ToolId : std::int32_t {
  kExportButton = IdOfButton(TextId::ExportReport),
  kMailButton = IdOfButton(TextId::SendByMail),
  kCloseButton = IdOfButton(TextId::Close),
  kFirstPageButton = IdOfButton(TextId::FirstPage),
  kLastPageButton = IdOfButton(TextId::LastPage),
  kPrintPreviewButton = IdOfButton(TextId::PrintPreview),
  kFindButton = IdOfButton(TextId::Find),
  kFindAgainButton = IdOfButton(TextId::FindNext),
  kFindDialogButton = IdOfButton(TextId::OpenFindDialog),
  kBookmarkButton = IdOfButton(TextId::Bookmarks),
  kRefreshButton = IdOfButton(TextId::Refresh),
  kPrintButton = IdOfButton(TextId::Print),
  kPageSetupButton = IdOfButton(TextId::PageSetup),
  kPrinterSetupButton = IdOfButton(TextId::PrinterSetup),
  kSinglePageButton = IdOfButton(TextId::SinglePage),
  kMultiPageButton = IdOfButton(TextId::SeveralPages),
  kZoomInButton = IdOfButton(TextId::ZoomIn),
  kZoomOutButton = IdOfButton(TextId::ZoomOut),
  kPriorPageButton = IdOfButton(TextId::PreviousPage),
  kNextPageButton = IdOfButton(TextId::NextPage),
  kContinuousPageButton = IdOfButton(TextId::ContinuousPages),
  kColumnsButton = IdOfButton(TextId::ChooseColumns),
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
