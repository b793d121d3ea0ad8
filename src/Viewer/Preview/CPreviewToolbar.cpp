/*
 * Builds the preview's toolbar items and context menu, and keeps their state in step with the main
 * view. A typed zoom arrives in OnBoxInput and a chosen one in OnZoomSelChange; when it can be
 * applied, SetZoom stores the fit, sets the view's percent and rewrites the zoom box, in that
 * order. Page numbers go to the view instead. Apart from the fit, the state is read anew from the
 * frame and its parts at each update, so callers only say which box may be rewritten.
 */
#include "Viewer/Preview/CPreviewToolbar.h"

#include "Reuse/Messages/Language.h"
#include "Reuse/Text/AppendInteger.h"
#include "Viewer/Preview/CPrintViewerWnd.h"
#include "define/Export/ExportFormats.h"

namespace ZRPrint {

using namespace ZRReuse;
using namespace ZRViewer;

namespace {

// The zoom box lists the fits, in the order of ZoomFit, and then these percents.
constexpr TextId kFitTexts[] = {TextId::FitPage, TextId::FitWidth, TextId::FitHeight};
constexpr std::int32_t kPercents[] = {100, 80, 60, 40, 20, 150, 200, 250, 300, 350, 400};

std::u16string PercentText(std::int32_t percent) { return IntegerText(percent) + u"%"; }

ToolItem ZoomBox() {
  ToolItem box{.Kind = ToolKind::ComboBox, .Id = kZoomBox, .Characters = 18, .MaxLength = 4};
  for (const TextId text : kFitTexts) box.Choices.push_back(GetLangString(text));
  for (const std::int32_t percent : kPercents) box.Choices.push_back(PercentText(percent));
  return box;
}

}  // namespace

// --- the items -----------------------------------------------------------------------------------

void CPreviewToolbar::PlaceTool(ToolCommand command, std::vector<ToolItem>& items) const {
  // The tooltip is worked out from the id. That suits these three ids, since IdOfButton made them
  // from a text id; the plain numbers of the two boxes have no such text.
  const auto addButton = [&](ToolKind kind, PreviewToolId id, const Glyph& image) {
    items.push_back({kind, id, TooltipOfButton(id), image});
  };
  switch (command) {
    case zrtctZoomPercent: items.push_back(ZoomBox()); break;
    case zrtctCurPageNo: items.push_back(MakePageBox(kPageBox)); break;
    case zrtctClip:
      addButton(ToolKind::CheckButton, kMouseDragButton, glyphs::kMouseDrag);
      addButton(ToolKind::CheckButton, kMouseSelectButton, glyphs::kMouseSelect);
      addButton(ToolKind::Button, kCopyButton, glyphs::kCopy);
      break;
    default: frame_.ToolbarContent.PlaceButton(command, items);
  }
}

std::vector<MenuItem> CPreviewToolbar::MakeContextMenu() const {
  const CPrntPageViewWnd& view = frame_.PageView;
  const CToolbarContent& content = frame_.ToolbarContent;
  std::vector<MenuItem> menu;
  if (content.Contains(zrtctClip)) {
    // The empty last item separates this group from the zoom items, which are there in any case.
    menu = {
        {kCopyButton, GetLangString(TextId::CopyItem), view.HasSelectedText(), false, true},
        {kToggleSelectionItem, GetLangString(TextId::SelectTextItem), true, view.IsSelectionMode()},
        {}};
  }
  menu.push_back({kZoomInButton, GetLangString(TextId::ZoomInItem), view.CanZoomIn()});
  menu.push_back({kZoomOutButton, GetLangString(TextId::ZoomOutItem), view.CanZoomOut()});
  // One separator serves both groups below, and it is left out when neither follows.
  if (content.Contains(zrtctPrint) || content.Contains(zrtctPageSetup)) menu.emplace_back();
  if (content.Contains(zrtctPrint)) {
    menu.push_back({kPrintButton, GetLangString(TextId::PrintItem)});
    menu.push_back({kPrintCurrentPageItem, GetLangString(TextId::PrintThisPageItem)});
  }
  if (content.Contains(zrtctPageSetup)) {
    menu.push_back(
        {kPageSetupButton, GetLangString(TextId::PageSetupItem), !frame_.Run.ShowsDocument()});
  }
  return menu;
}

// --- their state ---------------------------------------------------------------------------------

void CPreviewToolbar::UpdateToolbarState(ViewChanges changes) {
  Toolbar& toolbar = frame_.GetToolbar();
  const CPrntPageViewWnd& view = frame_.PageView;
  // This is also true while the host has set no report. Only a shown document file turns these
  // buttons off.
  const bool hasReport = !frame_.Run.ShowsDocument();
  for (const ToolId id : {kPageSetupButton, kPrinterSetupButton, kExportButton, kMailButton}) {
    toolbar.Enable(id, hasReport);
  }
  for (const auto& format : ZRDefine::ExportFormats()) {
    if (format.Button) toolbar.Enable(IdOfButton(format.Button->Tooltip), hasReport);
  }
  toolbar.Enable(kZoomInButton, view.CanZoomIn());
  toolbar.Enable(kZoomOutButton, view.CanZoomOut());
  toolbar.Enable(kZoomBox, !view.IsMultiPage());
  if (changes & kZoomChanged) {
    // The fit's value serves as the index in the list, so ZoomFit, kFitTexts and the box must keep
    // the same order.
    fit_ ? toolbar.SetChoice(kZoomBox, static_cast<std::int32_t>(*fit_))
         : toolbar.SetText(kZoomBox, PercentText(view.GetZoomPercent()));
  }
  if (changes & kPageChanged)
    frame_.ShowPageNumber(kPageBox, view.GetCurPage(), view.Pages().GetCount());
  UpdateToolbarChecks();
}

// OnShowBookmarkChanged calls this by itself. It writes to neither box, so that what the user is
// typing stays.
void CPreviewToolbar::UpdateToolbarChecks() {
  Toolbar& toolbar = frame_.GetToolbar();
  toolbar.SetChecked(kMouseDragButton, !frame_.PageView.IsSelectionMode());
  toolbar.SetChecked(kMouseSelectButton, frame_.PageView.IsSelectionMode());
  toolbar.Enable(kCopyButton, frame_.PageView.HasSelectedText());
  toolbar.SetChecked(kBookmarkButton, frame_.ShowBookmark);
}

// --- zoom and the two boxes ----------------------------------------------------------------------

void CPreviewToolbar::SetZoom(std::int32_t percent, std::optional<ZoomFit> fit) {
  const auto held = frame_.Hold();
  // The fit must be stored before the view changes. The view's report comes back through
  // OnViewChanged to UpdateToolbarState, which would otherwise write the box from the old fit.
  fit_ = fit;
  frame_.PageView.SetZoomPercent(percent);
  // The view reports no change when a fit gives the percent that it had.
  UpdateToolbarState(kZoomChanged);
}

void CPreviewToolbar::ZoomTo(std::int32_t percent) { SetZoom(percent, std::nullopt); }

void CPreviewToolbar::ZoomToFit(ZoomFit fit) {
  // When no fitting percent can be given, the zoom and the stored fit stay as they were.
  if (const auto percent = frame_.PageView.GetFittingZoom(fit)) SetZoom(*percent, fit);
}

void CPreviewToolbar::OnControlSize() {
  // A fit is followed only while the box still has an entry chosen. Without one, a new size leaves
  // the zoom and the text in the box alone.
  if (fit_ && frame_.GetToolbar().GetChoice(kZoomBox) >= 0) ZoomToFit(*fit_);
}

void CPreviewToolbar::OnZoomSelChange(std::int32_t index) {
  const std::int32_t fitCount = std::size(kFitTexts);
  // The percents follow the three fits, so index 3 gives kPercents[0], which is 100, and index 7
  // gives 20.
  if (index >= fitCount) return ZoomTo(kPercents[index - fitCount]);
  if (index >= 0) ZoomToFit(static_cast<ZoomFit>(index));
  // This puts the box back to the zoom in force when the index was negative or the fit gave no
  // percent.
  UpdateToolbarState(kZoomChanged);
}

void CPreviewToolbar::OnBoxInput(std::int32_t id, const BoxInput& input) {
  if (input.IsByEnter) frame_.Window().SetFocus();  // The next keys are for the pages.
  if (!input.IsModified) return;
  const std::int32_t number = platform::LeadingInteger(input.Text);
  // A text such as 150% counts as 150. Without a positive number nothing is applied, and the
  // update below restores the box.
  if (number > 0) id == kZoomBox ? ZoomTo(number) : frame_.PageView.SetCurPage(number);
  // The view reports nothing when its page stays the same. If 99 is typed on the last page of 12,
  // SetCurPage limits it to 12 and returns, and only this line replaces the 99.
  UpdateToolbarState(id == kZoomBox ? kZoomChanged : kPageChanged);
}

}  // namespace ZRPrint
