// What the frame windows of both viewers have in common: the report, a border, and a toolbar with
// its commands above the area that the derived class fills. The public members are those of the
// two controls' interfaces.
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
  void SetReport(ZRDefine::CZRReport* report);  // refused with a message while the control runs
  bool Running = false;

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
  void ResetToolbarContent() { ToolbarContent.Reset(); }
  void ResetToolbar() { ToolbarContent.Reset(defaults_.Toolbar); }
  void UpdateToolbar();
  void UpdateLanguage() { UpdateToolbar(); }

  // A host clears this in ToolbarCommandClick to take the command over.
  VARIANT_BOOL DefaultToolbarCommand = 1;
  // Runs the command's own action, if the toolbar's content holds the command.
  void DoToolbarCommand(ToolCommand command);
  // The user has given the command: the host hears of it first.
  void OnToolbarCommand(ToolCommand command);
  // Serves the standard buttons, both menus and the host's buttons. A derived class handles the
  // ids of its own items and leaves the others to this one.
  void OnCommand(std::int32_t id) override;

  CToolbarContent ToolbarContent;
  ZRReuse::Toolbar& GetToolbar() const { return *toolbar_; }
  // Places the toolbar and then calls LayoutView, while the window exists.
  void RecalcLayout();

 protected:
  struct Defaults {
    std::span<const ToolCommand> Toolbar;
    VARIANT_BOOL ShowToolbar;
    std::int32_t Options;
    bool OffersDocumentFile;  // in the export and the mail menu
  };
  CViewerFrame(const ControlClass& controlClass, const Defaults& defaults);
  ~CViewerFrame() override;

  virtual void CreateChildren() = 0;
  // The area lies inside the border and below the toolbar. In design mode the children must hide.
  virtual void LayoutView(const platform::Rect& area) = 0;
  // The window has been made or resized and is laid out, so a Start that waited can run.
  virtual void OnLaidOut() = 0;

  // Appends what the command shows on the toolbar; ButtonOfCommand has the standard buttons.
  virtual void PlaceTool(ToolCommand command, std::vector<ZRReuse::ToolItem>& items) = 0;
  virtual void OnToolbarBuilt() = 0;  // its items are new, and wait for their state
  virtual void RunCommand(ToolCommand command) = 0;

  void OnPaint(platform::DeviceContext& context, const platform::Rect& exposed) override;

 private:
  void OnActivate() final;
  void OnSize() final;
  void ShowFileMenu(ToolId button);

  const Defaults defaults_;
  std::int32_t options_;
  std::unique_ptr<ZRReuse::Toolbar> toolbar_ = std::make_unique<ZRReuse::Toolbar>();
};

}  // namespace ZRViewer
