#include "Viewer/Preview/CZRPrintViewerProps.h"

#include "Reuse/Window/FormItems.h"
#include "Viewer/CPropertyPage.h"
#include "zregn6.h"

namespace {

using namespace ZRReuse::forms;

enum : std::int32_t {
  kViewMode = 20210,
  kColPages,
  kGenerateStyle,
  kRowPages,
  kZoomPercent,
  kShowToolbar,
  kShowRuler,
  kShowMarginCorner,
  kShowBookmark,
};

// The label 28213 says "pages in each row", which is the number of columns.
ZRReuse::FormItem MakeContent() {
  const std::vector<ZRReuse::FormChoice> modes{{u"ContinuousPage", zrpvmContinuousPage},
                                               {u"MultiPage", zrpvmMultiPage},
                                               {u"SinglePage", zrpvmSinglePage}};
  const std::vector<ZRReuse::FormChoice> styles{{u"All", zrpgsAll},
                                                {u"OnlyContent", zrpgsOnlyContent},
                                                {u"OnlyForm", zrpgsOnlyForm},
                                                {u"PreviewAll", zrpgsPreviewAll}};
  return Column({
      Fields({Label(28211), DropDownList(kViewMode, modes),                          //
              Label(28212), Row({NumericEdit(kZoomPercent), Label(u"%"), Space()}),  //
              Label(28214), NumericEdit(kRowPages),                                  //
              Label(28213), NumericEdit(kColPages)}),
      CheckBox(kShowToolbar, 28163),
      CheckBox(kShowRuler, 28167),
      CheckBox(kShowMarginCorner, 28225),
      CheckBox(kShowBookmark, 28216),
      Fields({Label(28217), DropDownList(kGenerateStyle, styles)}),
  });
}

constexpr ZRViewer::PageProperty kProperties[] = {
    {kColPages, u"ColPages"},           {kRowPages, u"RowPages"},
    {kZoomPercent, u"ZoomPercent"},     {kShowToolbar, u"ShowToolbar"},
    {kShowRuler, u"ShowRuler"},         {kShowMarginCorner, u"ShowMarginCorner"},
    {kShowBookmark, u"ShowBookmark"},   {kViewMode, u"ViewMode"},
    {kGenerateStyle, u"GenerateStyle"},
};

constexpr ZRViewer::PropertyPageClass kPage{IZRPrintViewer::iid, 29131, 29133, MakeContent,
                                            kProperties};

}  // namespace

HRESULT CreatePrintViewerProps(IUnknown* outer, const IID& id, void** result) {
  return ZRViewer::CreatePropertyPage(kPage, outer, id, result);
}
