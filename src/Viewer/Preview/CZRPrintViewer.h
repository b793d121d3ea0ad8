// The print preview as hosts create and call it. All the work is its frame's.
#pragma once

#include "Viewer/Preview/CPrintViewerWnd.h"

namespace ZRPrint {

class CZRPrintViewer : public CPrintViewerWnd {
 public:
  using Interface = IZRPrintViewer;
  static platform::ComPtr<CZRPrintViewer> Create();
  CZRPrintViewer();

  void Start() { Run.Start(); }
  void Stop() { Run.Stop(); }
  void QuickRefresh() { Run.Refresh(true); }
  void Print(VARIANT_BOOL showPrintDialog) { Run.PrintFromPreview(showPrintDialog); }
  bool LoadFromDocumentFile(std::u16string_view name) { return Run.LoadFromDocumentFile(name); }

  std::int32_t PageCount() const;
  std::int32_t CurPageNo() const { return PageView.GetCurPage(); }
  void SetCurPageNo(std::int32_t page) { PageView.SetCurPage(page); }

  void ZoomToFit() { Tools.ZoomToFit(ZoomFit::Page); }
  void ZoomToWidth() { Tools.ZoomToFit(ZoomFit::Width); }
  void ZoomToHeight() { Tools.ZoomToFit(ZoomFit::Height); }

  // A container hears of the puts below.
  std::int32_t ZoomPercent() const { return PageView.GetZoomPercent(); }
  HRESULT SetZoomPercent(std::int32_t percent);
  ZRPrintViewMode ViewMode() const { return PageView.GetViewMode(); }
  HRESULT SetViewMode(ZRPrintViewMode mode);
  std::int32_t ColPages() const { return PageView.GetColPages(); }
  HRESULT SetColPages(std::int32_t count);
  std::int32_t RowPages() const { return PageView.GetRowPages(); }
  HRESULT SetRowPages(std::int32_t count);
  HRESULT SetEditMode(ZRPreviewEditMode mode);
  HRESULT SetGenerateStyle(ZRPrintGenerateStyle style);
  HRESULT SetShowRuler(VARIANT_BOOL shown);
  HRESULT SetShowMarginCorner(VARIANT_BOOL shown);
  HRESULT SetShowBookmark(VARIANT_BOOL shown);

  // The preview has no search. Hosts may call these, and their results stay as they were.
  VARIANT_BOOL Searchable = 1;
  HRESULT SetSearchable(VARIANT_BOOL isOn) { return PutProperty(u"Searchable", Searchable, isOn); }
  std::optional<bool> Search(std::u16string_view, VARIANT_BOOL, VARIANT_BOOL, VARIANT_BOOL,
                             VARIANT_BOOL, VARIANT_BOOL, VARIANT_BOOL) {
    return std::nullopt;
  }
  std::optional<bool> SearchAgain(VARIANT_BOOL) { return std::nullopt; }

 private:
  // Puts a property whose value the main view keeps, if the new value differs.
  HRESULT ChangeView(const char16_t* name, bool differs, const std::function<void()>& store);
};

}  // namespace ZRPrint
