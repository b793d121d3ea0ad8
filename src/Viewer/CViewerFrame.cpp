/*
 * Lays out a viewer as a border, a toolbar and the view below it, and carries commands from the
 * toolbar or the program to the viewer. Clicks enter at OnCommand, which opens a menu, raises the
 * event of a host's button, or goes on to OnToolbarCommand. There the host hears of the command
 * and may prevent it before RunFor carries it out. Changes to the toolbar go through
 * UpdateToolbar, which ends in a new layout.
 */
#include "Viewer/CViewerFrame.h"

#include "Reuse/Messages/Messages.h"
#include "Reuse/Text/AppendInteger.h"
#include "Viewer/UiPainting.h"
#include "define/Report/CZRReport.h"
#include "user_texts.h"

namespace ZRViewer {

CViewerFrame::CViewerFrame(const ControlClass& controlClass, ViewerKind kind, std::int32_t options)
    : CViewerControl(controlClass),
      ShowToolbar(kind == ViewerKind::Preview),
      ToolbarContent(kind),
      options_(options) {}

CViewerFrame::~CViewerFrame() = default;

void CViewerFrame::SetReport(ZRDefine::CZRReport* report) {
  if (Running) return ShowMessageById(TextId::ReportIsRunning, ZRReuse::MessageStyle::Information);
  Report = report;
}

HRESULT CViewerFrame::SetBorderStyle(ZRViewerBorderStyle style) {
  return PutProperty(u"BorderStyle", BorderStyle, style, [this] {
    RecalcLayout();
    FireViewChange();
  });
}

HRESULT CViewerFrame::SetShowToolbar(VARIANT_BOOL shown) {
  return PutProperty(u"ShowToolbar", ShowToolbar, shown, [this] {
    UpdateToolbar();
    FireViewChange();
  });
}

void CViewerFrame::SetOptionValue(std::int32_t option, VARIANT_BOOL isOn) {
  // With options 5, turning on 2 gives 7, and turning off 4 gives 1.
  options_ = isOn ? options_ | option : options_ & ~option;
}

// --- the window ----------------------------------------------------------------------------------

void CViewerFrame::OnActivate() {
  // The toolbar and the children must exist before UpdateToolbar, as its layout places the toolbar
  // and then calls LayoutView.
  toolbar_ = Window().CreateToolbar(*this);
  CreateChildren();
  UpdateToolbar();
  OnLaidOut();
}

void CViewerFrame::OnSize() {
  RecalcLayout();
  OnLaidOut();
}

void CViewerFrame::RecalcLayout() {
  // Properties can be set before there is a window. The toolbar does not exist then either, and
  // OnActivate does the layout later.
  if (!Window().Exists()) return;
  Rect area = ClientRect().ShrunkBy(GetViewerBorderWidth(BorderStyle));
  area.right = std::max(area.right, area.left);
  toolbar_->Show(ShowToolbar && IsUserMode());
  if (ShowToolbar) {
    toolbar_->SetRect({area.left, area.top, area.right, area.top + toolbar_->GetHeight()});
    area.top += toolbar_->GetHeight();
  }
  // A low window may have less room than the toolbar takes. With top at 28 and bottom at 18,
  // bottom becomes 28, so the view gets a height of zero and not a negative one.
  area.bottom = std::max(area.bottom, area.top);
  LayoutView(area);
  Window().Invalidate();
}

void CViewerFrame::OnPaint(DeviceContext& context, const Rect& exposed) {
  FillSolidRect(context, exposed, COLOR_WINDOW);
  if (toolbar_->IsShown()) {
    GradientFillUiLight(context, toolbar_->GetRect());
    DrawEdge(context, toolbar_->GetRect(), Edge::RaisedInner);
  }
  DrawViewerBorder(context, ClientRect(), BorderStyle);
}

// --- the toolbar ---------------------------------------------------------------------------------

void CViewerFrame::AddToolbarCustomButton(std::int32_t id, std::u16string_view fileName,
                                          std::u16string_view tooltip) {
  ToolbarContent.AddCustomButton(id, fileName, tooltip);
}

void CViewerFrame::UpdateToolbar() {
  if (!Window().Exists()) return;
  // MakeItems may show a failure to load a picture, and the host, which runs on meanwhile, may
  // release the control.
  const auto held = Hold();
  if (ShowToolbar) {
    const auto items = ToolbarContent.MakeItems(
        [this](ToolCommand command, auto& placed) { PlaceTool(command, placed); });
    toolbar_->SetItems(items, GetUiLightColor());
    OnToolbarBuilt();
  }
  // This is also needed when the toolbar is hidden, so that the view gets its room.
  RecalcLayout();
}

void CViewerFrame::ShowPageNumber(std::int32_t box, std::int32_t page, std::int32_t count,
                                  std::u16string_view suffix) {
  using ZRReuse::IntegerText;
  // On page 1 of 5 the first two buttons are off, the other two on, and the box shows 1/5 and the
  // suffix. With page and count both 0, all four are off.
  for (const ToolId id : {kFirstPageButton, kPriorPageButton}) toolbar_->Enable(id, page > 1);
  for (const ToolId id : {kNextPageButton, kLastPageButton}) toolbar_->Enable(id, page < count);
  toolbar_->SetText(box, (IntegerText(page) + u'/' + IntegerText(count)).append(suffix));
}

void CViewerFrame::OnCommand(std::int32_t id) {
  if (id == kExportButton || id == kMailButton) {
    ShowFileMenu(static_cast<ToolId>(id));
  } else if (id >= kFirstCustomId && id <= kLastCustomId) {
    // Button 30005 is reported as 5. The range covers the host's ids from 0 to 1000.
    RaiseCustomButtonClick(id - kFirstCustomId);
  } else if (const auto command = CommandOfId(id)) {
    OnToolbarCommand(*command);
  }
}

void CViewerFrame::ShowFileMenu(ToolId button) {
  const Rect place = toolbar_->GetItemRect(button);
  const auto menu = ToolbarContent.MakeMenu(button);
  // Zero means that nothing was chosen. Another id takes the same way as a click on a button, so
  // the host hears of it too.
  if (const std::int32_t id = Window().TrackMenu(menu, {place.left, place.bottom})) OnCommand(id);
}

void CViewerFrame::OnToolbarCommand(ToolCommand command) {
  const auto held = Hold();
  // The flag is set anew for each click, or a handler's zero would also hold back the commands
  // after it.
  DefaultToolbarCommand = 1;
  RaiseToolbarCommandClick(command);
  if (DefaultToolbarCommand) RunFor(By::User, command);
}

// The program's own call raises no event and does not look at DefaultToolbarCommand.
void CViewerFrame::DoToolbarCommand(ToolCommand command) { RunFor(By::Program, command); }

void CViewerFrame::RunFor(By whom, ToolCommand command) {
  const auto held = Hold();
  // A command that the host has taken out of the content does not run, whether the user or the
  // program asks for it.
  if (!ToolbarContent.Contains(command)) return;
  switch (command) {
    case zrtctFirstPage: return FirstPage();
    case zrtctPriorPage: return PriorPage();
    case zrtctNextPage: return NextPage();
    case zrtctLastPage: return LastPage();
    case zrtctRefresh: return Refresh();
    case zrtctClose: return AskToClose(whom);
    default: return RunCommand(command);
  }
}

}  // namespace ZRViewer
