/*
 * Puts the host's properties into effect on the preview and reports the changes. Values that the
 * main view keeps go through ChangeView, which compares first and then stores by a callback;
 * values that are fields of the control go through PutProperty. Each setter adds only the
 * follow-up that its property needs, such as a new layout, a repaint or a view change event.
 */
#include "Viewer/Preview/CZRPrintViewer.h"

#include "Print/PrintEngine/CPrintEngine.h"
#include "define/Report/CZRReport.h"
#include "shells/IZRPrintViewer.h"

namespace ZRPrint {

namespace {

constexpr ZRViewer::StoredProperty kStoredProperties[] = {
    {u"BorderStyle", VT_I4},    {u"ColPages", VT_I2},     {u"RowPages", VT_I2},
    {u"ZoomPercent", VT_I2},    {u"ShowRuler", VT_BOOL},  {u"ShowToolbar", VT_BOOL},
    {u"GenerateStyle", VT_I4},  {u"ViewMode", VT_I4},     {u"ShowMarginCorner", VT_BOOL},
    {u"ShowBookmark", VT_BOOL}, {u"Searchable", VT_BOOL},
};

constexpr ZRViewer::ControlClass kClass{CLSID_ZRPrintViewer, IZRPrintViewer::info,
                                        _IZRPrintViewerEvents::info, CLSID_ZRPrintViewerProps,
                                        kStoredProperties};

}  // namespace

platform::ComPtr<CZRPrintViewer> CZRPrintViewer::Create() {
  return platform::MakeObject<CZRPrintViewer>();
}

CZRPrintViewer::CZRPrintViewer() : CPrintViewerWnd(kClass) {}

// While the preview shows nothing, it counts the pages that the report's engine holds.
std::int32_t CZRPrintViewer::PageCount() const {
  // A shown set takes precedence over the engine's result, and without a report the count is 0.
  if (Pages().GetSet() || !Report) return Pages().GetCount();
  const auto& pages = CPrintEngine::Of(*Report).GetResultPages();
  return pages ? static_cast<std::int32_t>(pages->Pages.size()) : 0;
}

HRESULT CZRPrintViewer::ChangeView(const char16_t* name, bool differs,
                                   const std::function<void()>& store) {
  // Putting the present value succeeds without storing anything or firing an event.
  return differs ? ChangeProperty(name, store, [this] { FireViewChange(); }) : S_OK;
}

HRESULT CZRPrintViewer::SetZoomPercent(std::int32_t percent) {
  // The zoom is read from PageView but set through Tools, unlike the other view values, which go
  // straight to PageView.
  return ChangeView(u"ZoomPercent", percent != ZoomPercent(), [&] { Tools.ZoomTo(percent); });
}

HRESULT CZRPrintViewer::SetViewMode(ZRPrintViewMode mode) {
  return ChangeView(u"ViewMode", mode != ViewMode(), [&] { PageView.SetViewMode(mode); });
}

HRESULT CZRPrintViewer::SetColPages(std::int32_t count) {
  return ChangeView(u"ColPages", count != ColPages(), [&] { PageView.SetColPages(count); });
}

HRESULT CZRPrintViewer::SetRowPages(std::int32_t count) {
  return ChangeView(u"RowPages", count != RowPages(), [&] { PageView.SetRowPages(count); });
}

HRESULT CZRPrintViewer::SetEditMode(ZRPreviewEditMode mode) {
  return PutProperty(u"EditMode", EditMode, mode, [this] { FireViewChange(); });
}

HRESULT CZRPrintViewer::SetGenerateStyle(ZRPrintGenerateStyle style) {
  // No follow-up is passed, so a new style by itself neither repaints the preview nor fires a view
  // change.
  return PutProperty(u"GenerateStyle", GenerateStyle, style);
}

HRESULT CZRPrintViewer::SetShowRuler(VARIANT_BOOL shown) {
  // The ruler takes room from the main view, so the layout is computed anew before the host hears
  // of the change.
  return PutProperty(u"ShowRuler", ShowRuler, shown, [this] {
    RecalcLayout();
    FireViewChange();
  });
}

HRESULT CZRPrintViewer::SetShowMarginCorner(VARIANT_BOOL shown) {
  // This changes only what is drawn on the pages, so a repaint is enough and the layout stays.
  return PutProperty(u"ShowMarginCorner", ShowMarginCorner, shown, [this] { InvalidatePages(); });
}

HRESULT CZRPrintViewer::SetShowBookmark(VARIANT_BOOL shown) {
  return PutProperty(u"ShowBookmark", ShowBookmark, shown, [this] { OnShowBookmarkChanged(); });
}

}  // namespace ZRPrint
