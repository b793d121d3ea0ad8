// Gets the preview its pages, from the host's report or from a document file, and prints, exports
// and mails them.
//
// From Start to Stop the run holds one use of the report's data, so that page setup can make the
// pages again. A handler may stop or refresh the preview in the middle of any of this work; that
// takes effect when the work is over.
#pragma once

#include <functional>

#include "Print/Pages/CPageSet.h"
#include "Viewer/CToolbarContent.h"
#include "Viewer/CWorkQueue.h"
#include "define/Report/DataUse.h"

namespace ZRPrint {

class CPrintViewerWnd;

class CPreviewRun {
 public:
  explicit CPreviewRun(CPrintViewerWnd& frame);
  // The destructor lets go of pages and data without raising any event.
  ~CPreviewRun();

  // Without a report Start does nothing, and without a window it waits for OnWindowReady.
  void Start();
  void OnWindowReady();
  void Stop();
  // With keepsData the pages are made anew of the records that the report has.
  void Refresh(bool keepsData = false);

  // Answers false when the document can't be shown. The user has then been told why.
  bool LoadFromDocumentFile(std::u16string_view location);
  bool ShowsDocument() const { return document_ != nullptr; }
  // Gives the document's report while a document is shown, and else the host's, which may be
  // null.
  ZRDefine::CZRReport* GetCurrentReport() const;

  void PrintFromPreview(bool showsDialog, bool isCurrentPageOnly = false);
  void SetUpPage();
  void SetUpPrinter();
  void ExportReport(ZRViewer::ToolCommand command);
  // Asks the user for a file and gives its path, which is empty when nothing was saved.
  std::u16string SaveDocumentFile();
  void MailDocumentFile();

  void ShowAbout();
  // Writes the template and the records into files with which a failure can be shown elsewhere.
  void SaveTestData();

 private:
  using Report = ZRDefine::CZRReport;

  void StartNow(bool keepsData);
  void StopNow(bool keepsData);
  void GeneratePreviewPages();
  // The function shows a dialog, and answers whether the pages must be made anew.
  void SetUp(bool (*changesPages)(Report&));
  void FreePages();
  // Runs the work while the report's engine holds the pages that the user sees.
  void WorkOnShownPages(Report* report, const std::function<void(Report&)>& work);

  CPrintViewerWnd& frame_;
  // This report only holds the pages of a document file.
  platform::ComPtr<Report> document_;
  ZRDefine::DataUse data_;
  // The run has made these pages. They are null when it shows pages that the engine had before.
  std::shared_ptr<CPageSet> ownPages_;
  bool isStartPending_ = false;
  bool isRefreshing_ = false;
  bool isStarting_ = false;
  ZRViewer::CWorkQueue queue_;
};

}  // namespace ZRPrint
