// Gets the preview its pages, from the host's report or from a document file, and prints, exports
// and mails them.
//
// From Start to Stop the run holds one use of the report's data, so that page setup can make the
// pages again. A handler may stop or refresh the preview in the middle of any of this work; that
// takes effect when the work is over.
#pragma once

#include <functional>
#include <optional>

#include "Print/Pages/CPageSet.h"

namespace ZRPrint {

class CPrintViewerWnd;

class CPreviewRun {
 public:
  explicit CPreviewRun(CPrintViewerWnd& frame);
  ~CPreviewRun();  // lets go of pages and data without any event

  // Without a report it does nothing, and without a window it waits for OnWindowReady.
  void Start(bool keepsData = false);
  void OnWindowReady();
  void Stop(bool keepsData = false);
  void Refresh(bool keepsData = false);

  bool LoadFromDocumentFile(std::u16string_view location);  // false when the user was told why
  bool ShowsDocument() const { return document_ != nullptr; }
  // That of the document while one is shown, else the host's, which may be null.
  ZRDefine::CZRReport* GetCurrentReport() const;

  void PrintFromPreview(bool showsDialog, bool isCurrentPageOnly = false);
  void SetUpPage();
  void SetUpPrinter();
  void ExportReport(ZRExportType type);
  void MailReport(ZRExportType type);
  // Asks for the file. Its path is empty when nothing was saved.
  std::u16string SaveDocumentFile();
  void MailDocumentFile();

  void ShowAbout();
  void SaveTestData();  // writes template and records into files that show a failure elsewhere

 private:
  using Report = ZRDefine::CZRReport;

  // What handlers have asked for during some work.
  struct Deferred {
    bool keepsData = true;
    bool startsAgain = false;
  };

  void GeneratePreviewPages();
  void SetUp(bool (*changesPages)(Report&));  // the function shows a dialog
  void FreePages();
  void ReleaseData();
  void Work(const std::function<void()>& work);
  void WorkOnShownPages(Report* report, const std::function<void(Report&)>& work);
  void DoDeferred();

  CPrintViewerWnd& frame_;
  platform::ComPtr<Report> document_;  // holds the pages of a document file
  platform::ComPtr<Report> dataOwner_;
  std::shared_ptr<CPageSet> ownPages_;  // null when the run shows pages that the engine had before
  bool isStartPending_ = false;
  bool isRefreshing_ = false;
  bool isWorking_ = false;
  std::optional<Deferred> deferredStop_;
};

}  // namespace ZRPrint
