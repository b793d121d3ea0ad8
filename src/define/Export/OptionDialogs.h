// Each type of export has a dialog for its option.
#pragma once

#include <memory>

#include "define/Export/CE2BaseOptionDlg.h"

namespace ZRDefine {

// The option must outlive the dialog.
std::unique_ptr<CE2BaseOptionDlg> CreateOptionDialog(CZRExportOption& option);

}  // namespace ZRDefine
