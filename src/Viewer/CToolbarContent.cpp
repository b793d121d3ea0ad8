/*
 * Turns a host's choice of commands into toolbar items and into the export and mail menus. The
 * content is one ordered list of commands; how a command looks comes from a table of standard
 * buttons joined with those of the export formats, or from the host's own buttons. MakeItems walks
 * the list and leaves what is neither a separator nor a host's button to the placer, for which
 * PlaceButton does the standard case. CommandOfId goes the other way, from an id to its command.
 */
#include "Viewer/CToolbarContent.h"

#include <algorithm>
#include <span>

#include "Reuse/Messages/Language.h"
#include "define/Export/ExportFormats.h"
#include "define/Utility/LocatedBytes.h"
#include "platform/imaging/image.h"
#include "user_texts.h"
#include "zregn6.h"

namespace ZRViewer {

using namespace ZRReuse;
using ZRDefine::ExportFormat, ZRDefine::ExportFormats, ZRDefine::FileMenuItem;

namespace {

// Both viewers also begin with the items of the two menus in their content.
// clang-format off
constexpr ToolCommand kPreviewContent[] = {
    zrtctBookmark, zrtctSep,
    zrtctPrint, zrtctPageSetup, zrtctPrinterSetup, zrtctSep,
    zrtctExport, zrtctExportXLSBtn, zrtctExportPDFBtn, zrtctMail, zrtctSep,
    zrtctContinuousPage, zrtctSinglePage, zrtctMultiPage, zrtctSep,
    zrtctZoomIn, zrtctZoomOut, zrtctZoomPercent, zrtctSep,
    zrtctFirstPage, zrtctPriorPage, zrtctCurPageNo, zrtctNextPage, zrtctLastPage, zrtctSep,
    zrtctClip};
// Add and MakeItems compare with zrtctSep only, so zrdtctSep must have the same value. Otherwise
// Add would keep just the first separator of this list.
constexpr ToolCommand kDisplayContent[] = {
    zrdtctPrint, zrdtctPrintPreview, zrdtctPageSetup, zrdtctPrinterSetup, zrdtctPostLayout,
    zrdtctSep,
    zrdtctExport, zrdtctExportXLSBtn, zrdtctExportPDFBtn, zrdtctMail, zrdtctSep,
    zrdtctDividePage, zrdtctFirstPage, zrdtctPriorPage, zrdtctCurPageNo, zrdtctNextPage,
    zrdtctLastPage, zrdtctSep,
    zrdtctFindTextBox, zrdtctFind, zrdtctFindAgain, zrdtctFindDlg, zrdtctSep,
    zrdtctColumnVisible};
// clang-format on

struct StandardButton {
  ToolCommand command;
  std::int32_t id;
  Glyph image;
  // Empty means that both kinds of viewer have the button.
  std::optional<ViewerKind> onlyIn{};
};

// Rows for both viewers are written with the zrtct names and also serve the display, whose
// commands have equal values. Refresh and Close have a button here but are in neither default
// content, so a host has to add them.
constexpr StandardButton kButtons[] = {
    {zrtctPrint, kPrintButton, glyphs::kPrint},
    {zrdtctPrintPreview, kPrintPreviewButton, glyphs::kPrintPreview, ViewerKind::Display},
    {zrtctPageSetup, kPageSetupButton, glyphs::kPageSetup},
    {zrtctPrinterSetup, kPrinterSetupButton, glyphs::kPrinterSetup},
    {zrtctExport, kExportButton, glyphs::kExport},
    {zrtctMail, kMailButton, glyphs::kMail},
    {zrtctContinuousPage, kContinuousPageButton, glyphs::kContinuousPages, ViewerKind::Preview},
    {zrtctSinglePage, kSinglePageButton, glyphs::kSinglePage, ViewerKind::Preview},
    {zrtctMultiPage, kMultiPageButton, glyphs::kMultiplePages, ViewerKind::Preview},
    {zrtctBookmark, kBookmarkButton, glyphs::kBookmarks, ViewerKind::Preview},
    {zrtctZoomIn, kZoomInButton, glyphs::kZoomIn, ViewerKind::Preview},
    {zrtctZoomOut, kZoomOutButton, glyphs::kZoomOut, ViewerKind::Preview},
    {zrtctFirstPage, kFirstPageButton, glyphs::kFirstPage},
    {zrtctPriorPage, kPriorPageButton, glyphs::kPriorPage},
    {zrtctNextPage, kNextPageButton, glyphs::kNextPage},
    {zrtctLastPage, kLastPageButton, glyphs::kLastPage},
    {zrdtctFind, kFindButton, glyphs::kFind, ViewerKind::Display},
    {zrdtctFindAgain, kFindAgainButton, glyphs::kFindAgain, ViewerKind::Display},
    {zrdtctFindDlg, kFindDialogButton, glyphs::kFindDialog, ViewerKind::Display},
    {zrdtctColumnVisible, kColumnsButton, glyphs::kColumns, ViewerKind::Display},
    {zrtctRefresh, kRefreshButton, glyphs::kRefresh},
    {zrtctClose, kCloseButton, glyphs::kClose},
};

// The formats of exports have more buttons.
const std::vector<StandardButton>& StandardButtons() {
  // The list is built at the first call and kept, so the reference stays valid and every caller
  // sees the same buttons.
  static const std::vector<StandardButton> buttons = [] {
    std::vector<StandardButton> all(std::begin(kButtons), std::end(kButtons));
    for (const ExportFormat& format : ExportFormats()) {
      if (const auto& button = format.Button) {
        all.push_back({button->Command, IdOfButton(button->Tooltip), button->Image});
      }
    }
    return all;
  }();
  return buttons;
}

// In both menus the first item is the default and the last one is the document file. The display
// makes no pages, so it offers none.
std::vector<FileMenuItem> ItemsOfMenu(ToolId button, ViewerKind viewer) {
  const bool mails = button == kMailButton;
  std::vector<FileMenuItem> items;
  for (const ExportFormat& format : ExportFormats()) {
    items.push_back(mails ? format.MailItem : format.ExportItem);
  }
  // The display's list is thus the preview's without its last item, which CommandOfId relies on.
  if (viewer == ViewerKind::Display) return items;
  items.push_back(mails ? FileMenuItem{zrtctMailSaveDocument, 32839, TextId::MailDocumentItem}
                        : FileMenuItem{zrtctSaveDocument, 25053, TextId::SaveDocumentItem});
  return items;
}

// Ids near the end of the range wrap around rather than overflow.
ToolCommand CommandOfCustomButton(std::int32_t id) {
  // The host's id 5 becomes command 30005. The sum is made unsigned because signed overflow would
  // be undefined: 2147483647 becomes -2147453649.
  return static_cast<ToolCommand>(static_cast<std::uint32_t>(id) + kFirstCustomId);
}

}  // namespace

std::u16string TooltipOfButton(std::int32_t id) { return GetLangString(static_cast<TextId>(id)); }

std::optional<ToolCommand> CommandOfId(std::int32_t id) {
  for (const StandardButton& button : StandardButtons()) {
    if (button.id == id) return button.command;
  }
  for (const ToolId menu : {kExportButton, kMailButton}) {
    // The preview's menus hold all that the display's hold and the document file besides, so one
    // search does for both viewers.
    for (const FileMenuItem& item : ItemsOfMenu(menu, ViewerKind::Preview)) {
      if (item.Id == id) return item.Command;
    }
  }
  return std::nullopt;
}

ToolItem MakeEditBox(std::int32_t id, std::int32_t width, std::int32_t maxLength) {
  return {.Kind = ToolKind::EditBox, .Id = id, .Characters = width, .MaxLength = maxLength};
}

bool CToolbarContent::Contains(ToolCommand command) const {
  return std::ranges::find(commands_, command) != commands_.end();
}

void CToolbarContent::Add(ToolCommand command) {
  if (command == zrtctSep || !Contains(command)) commands_.push_back(command);
}

void CToolbarContent::AddCustomButton(std::int32_t id, std::u16string_view fileName,
                                      std::u16string_view tooltip) {
  customButtons_.push_back({id, std::u16string(fileName), std::u16string(tooltip), nullptr});
  // The list of commands gives the button its place, and the entry in customButtons_ its look.
  // MakeItems joins the two again by this number.
  Add(CommandOfCustomButton(id));
}

void CToolbarContent::Remove(ToolCommand command) {
  // Only the first match goes. That matters for separators, the one command that the list can hold
  // more than once.
  const auto found = std::ranges::find(commands_, command);
  if (found != commands_.end()) commands_.erase(found);
}

void CToolbarContent::Clear() {
  commands_.clear();
  customButtons_.clear();
}

void CToolbarContent::Reset() {
  Clear();
  using Commands = std::span<const ToolCommand>;
  const bool isPreview = viewer_ == ViewerKind::Preview;
  for (const ToolCommand command :
       isPreview ? Commands(kPreviewContent) : Commands(kDisplayContent))
    Add(command);
  // These commands are what MakeMenu looks for in the content. Without them both menus would be
  // empty.
  for (const ToolId menu : {kExportButton, kMailButton}) {
    for (const FileMenuItem& item : ItemsOfMenu(menu, viewer_)) Add(item.Command);
  }
}

// The host runs on while a failure is shown, and may change the buttons meanwhile.
void CToolbarContent::LoadPictures() {
  for (std::size_t i = 0; i < customButtons_.size(); ++i) {
    // The copy and the loop by index are needed because a reference or an iterator would dangle if
    // the host added or cleared buttons during the load.
    const CustomButton button = customButtons_[i];
    if (button.picture || button.fileName.empty()) continue;
    platform::Bitmap picture = platform::DecodeImage(ZRDefine::ReadLocatedBytes(button.fileName));
    // The size is checked again because the host may have cleared the buttons meanwhile. A picture
    // that failed stays null, so the next MakeItems tries it once more.
    if (picture.IsEmpty() || i >= customButtons_.size()) continue;
    customButtons_[i].picture = std::make_shared<platform::Bitmap>(std::move(picture));
  }
}

std::vector<ToolItem> CToolbarContent::MakeItems(const Placer& place) {
  // This comes before the walk over commands_, since the host may change that list while a failure
  // is shown.
  LoadPictures();
  std::vector<ToolItem> items;
  for (const ToolCommand command : commands_) {
    const auto custom = std::ranges::find_if(customButtons_, [=](const CustomButton& button) {
      return CommandOfCustomButton(button.id) == command;
    });
    if (command == zrtctSep) {
      // The last item placed decides, not the last command. Where a command between two separators
      // shows nothing, just one separator is left. One at the very end stays.
      if (!items.empty() && items.back().Kind != ToolKind::Separator) items.emplace_back();
    } else if (custom != customButtons_.end()) {
      // Only the preview shows a button whose picture could not be loaded.
      if (!custom->picture && viewer_ == ViewerKind::Display) continue;
      // The item's id is the command itself, such as 30005, from which CViewerFrame::OnCommand
      // works out the host's number.
      items.push_back({ToolKind::Button, command, custom->tooltip, {}, custom->picture});
    } else {
      place(command, items);
    }
  }
  return items;
}

void CToolbarContent::PlaceButton(ToolCommand command, std::vector<ToolItem>& items) const {
  const auto& buttons = StandardButtons();
  const auto button = std::ranges::find(buttons, command, &StandardButton::command);
  // A row without a viewer takes the current one as its value and so passes the test.
  if (button == buttons.end() || button->onlyIn.value_or(viewer_) != viewer_) return;
  items.push_back({command == zrtctBookmark ? ToolKind::CheckButton : ToolKind::Button, button->id,
                   TooltipOfButton(button->id), button->image});
}

std::vector<MenuItem> CToolbarContent::MakeMenu(ToolId button) const {
  const std::vector<FileMenuItem> all = ItemsOfMenu(button, viewer_);
  std::vector<MenuItem> menu;
  for (const FileMenuItem& item : all) {
    if (!Contains(item.Command)) continue;
    // The default is the first item of the full list, found by its address. If the host has
    // removed that type of file, no item of the menu is the default.
    menu.push_back(
        {.Id = item.Id, .Text = GetLangString(item.Text), .IsDefault = &item == &all[0]});
  }
  return menu;
}

}  // namespace ZRViewer
