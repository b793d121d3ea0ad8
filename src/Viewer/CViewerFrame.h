// The base of the two controls that show a report on screen: the print preview
// (Preview/CPrintViewerWnd.h) and the grid display (Display/CDisplayViewerWnd.h). It has what they
// share: the report, a border, and a toolbar with its commands above the area that the derived
// class fills. Most of its public members belong to both controls' interfaces.
//
// The rules of a viewer are arithmetic, so both live in the engine and paint with the devices that
// make pictures and PDF. They reach the screen only through the handles of
// Reuse/Window/ViewWindow.h, which src/ui implements with Qt and tests implement with bitmaps.
// Hosts get a control's widget through platform/com/control.h; CViewerControl.h has all else that a
// container asks for. A dialog is a Reuse/Window/Form.h: a tree of items with its logic.
#pragma once

#include "Viewer/CToolbarContent.h"
#include "Viewer/CViewerControl.h"

namespace ZRDefine {
class CZRReport;
}

namespace ZRViewer {

class CViewerFrame : public CViewerControl, public ZRReuse::ToolbarHandler {
 public:
  platform::ComPtr<ZRDefine::CZRReport> Report;
  // While the control runs, it keeps its report and tells the user so.
  void SetReport(ZRDefine::CZRReport* report);
  bool Running = false;
  virtual void Refresh() = 0;

  virtual void FirstPage() = 0;
  virtual void PriorPage() = 0;
  virtual void NextPage() = 0;
  virtual void LastPage() = 0;

  HRESULT SetBorderStyle(ZRViewerBorderStyle style);
  VARIANT_BOOL ShowToolbar;
  HRESULT SetShowToolbar(VARIANT_BOOL shown);

  bool GetOptionValue(std::int32_t option) const { return (options_ & option) != 0; }
  void SetOptionValue(std::int32_t option, VARIANT_BOOL isOn);

  // The toolbar shows changes of its content from the next UpdateToolbar on.
  void AddToolbarControl(ToolCommand command) { ToolbarContent.Add(command); }
  void AddToolbarCustomButton(std::int32_t id, std::u16string_view fileName,
                              std::u16string_view tooltip);
  void RemoveToolbarControl(ToolCommand command) { ToolbarContent.Remove(command); }
  void ResetToolbarContent() { ToolbarContent.Clear(); }
  void ResetToolbar() { ToolbarContent.Reset(); }
  void UpdateToolbar();
  void UpdateLanguage() { UpdateToolbar(); }

  // A host clears this in ToolbarCommandClick to take the command over.
  VARIANT_BOOL DefaultToolbarCommand = 1;
  // Runs the command's own action, if the toolbar's content holds the command.
  void DoToolbarCommand(ToolCommand command);
  // Tells the host that the user has given the command, and runs it unless the host takes it over.
  void OnToolbarCommand(ToolCommand command);
  // Serves the standard buttons, both menus and the host's buttons. A derived class handles the
  // ids of its own items and leaves the others to this one.
  void OnCommand(std::int32_t id) override;

  CToolbarContent ToolbarContent;
  ZRReuse::Toolbar& GetToolbar() const { return *toolbar_; }
  // Writes "page/count" into the box, and enables the four buttons that can turn the page from
  // there.
  void ShowPageNumber(std::int32_t box, std::int32_t page, std::int32_t count,
                      std::u16string_view suffix = {});
  // Places the toolbar and then calls LayoutView, while the window exists.
  void RecalcLayout();

 protected:
  CViewerFrame(const ControlClass& controlClass, ViewerKind kind, std::int32_t options);
  ~CViewerFrame() override;

  virtual void CreateChildren() = 0;
  // The area lies inside the border and below the toolbar. In design mode the children must hide.
  virtual void LayoutView(const platform::Rect& area) = 0;
  // Runs when the window has been made or resized and is laid out. A Start that waited can run now.
  virtual void OnLaidOut() = 0;

  // Appends what the command shows on the toolbar.
  virtual void PlaceTool(ToolCommand command, std::vector<ZRReuse::ToolItem>& items) = 0;
  // Runs when the toolbar has new items, which still lack their state.
  virtual void OnToolbarBuilt() = 0;
  // Runs a command other than those that turn the page, refresh or close.
  virtual void RunCommand(ToolCommand command) = 0;
  enum class By { User, Program };
  virtual void AskToClose(By) { RaiseCloseButtonClick(); }

  void OnPaint(platform::DeviceContext& context, const platform::Rect& exposed) override;

 private:
  void RunFor(By whom, ToolCommand command);
  void OnActivate() final;
  void OnSize() final;
  void ShowFileMenu(ToolId button);

  std::int32_t options_;
  std::unique_ptr<ZRReuse::Toolbar> toolbar_ = std::make_unique<ZRReuse::Toolbar>();
};

}  // namespace ZRViewer
