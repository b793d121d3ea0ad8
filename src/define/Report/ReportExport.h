// The base class of CZRReport that turns the report into files, and hands them to the user's
// programs for opening and mailing. An export answers false when it failed or was cancelled.
#pragma once

#include <string_view>

#include "define/Export/ExportOptions.h"

namespace ZRDefine {

class CZRReport;

class ReportExport {
 public:
  // Handlers of ExportBegin may change the option. When they call AbortExport, the answer is true.
  bool ExportDirect(ZRExportType type, std::u16string_view fileName, VARIANT_BOOL showOptionDlg,
                    VARIANT_BOOL doneOpen);
  // This does the same with an option that the caller has made and set.
  bool ExportWithOption(CZRExportOption& option, bool showsOptionDlg, bool opens);
  void AbortExport();

  // These export in steps. The prepared option serves for any number of files, or for none after
  // AbortExport.
  CZRExportOption* PrepareExport(ZRExportType type);
  bool Export(VARIANT_BOOL doneOpen);
  void UnprepareExport() { preparedExport_.reset(); }

  // Makes an option whose defaults suit this report.
  platform::ComPtr<CZRExportOption> CreateExportOption(ZRExportType type);

 protected:
  explicit ReportExport(CZRReport& report) : report_(report) {}

 private:
  bool DoExportToFile(CZRExportOption& option, bool opens);

  CZRReport& report_;
  platform::ComPtr<CZRExportOption> preparedExport_;
};

}  // namespace ZRDefine
