// The ways to search the report's grid: at once, again, and through this dialog, which is not
// modal.
#pragma once

#include <memory>

#include "Reuse/Window/Form.h"
#include "Viewer/Display/Grid/CDispGridSearch.h"

namespace ZRDisplay {

class CDisplayViewerWnd;

class CDisplaySearchDlg final : private ZRReuse::Form {
 public:
  explicit CDisplaySearchDlg(CDisplayViewerWnd& frame) : frame_(frame) {}

  // Without a grid these answer false. On request a message then says so, or that nothing was
  // found.
  bool Search(const SearchRequest& request, bool fromSelection, bool showsMessages);
  // Before the first search this opens the dialog.
  bool SearchAgain(bool showsMessages);
  // A dialog that is open stays as it is.
  bool Open(const SearchRequest& request, bool fromSelection, bool showsMessages);
  void Close() { window_.reset(); }

 private:
  bool OnOK() override;
  void OnCommand(std::int32_t id) override;
  bool HasGrid(bool showsMessages) const;
  bool SearchGrid(bool showsMessages, const std::function<bool(CDispGridSearch&)>& search);
  void UncoverHit();

  CDisplayViewerWnd& frame_;
  std::unique_ptr<ZRReuse::FormWindow> window_;
};

}  // namespace ZRDisplay
