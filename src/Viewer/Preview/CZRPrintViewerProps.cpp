/*
 * Builds the property page of the print preview from a tree of controls, a table that ties control
 * ids to property names, and a descriptor that joins both with the interface. The id is the only
 * link between an input in MakeContent and its property in kProperties, so a new setting needs an
 * entry in both. CreatePrintViewerProps hands the descriptor to the shared page code, which does
 * the rest.
 */
#include "Viewer/Preview/CZRPrintViewerProps.h"

#include "Reuse/Window/FormItems.h"
#include "Viewer/CPropertyPage.h"
#include "user_texts.h"
#include "zregn6.h"

namespace {

using namespace ZRReuse::forms;

// The ids count up from kViewMode in the order of declaration, so kColPages is 20211 and
// kShowBookmark is 20218. An id inserted in the middle shifts those after it.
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

ZRReuse::FormItem MakeContent() {
  const std::vector<ZRReuse::FormChoice> modes{{u"ContinuousPage", zrpvmContinuousPage},
                                               {u"MultiPage", zrpvmMultiPage},
                                               {u"SinglePage", zrpvmSinglePage}};
  const std::vector<ZRReuse::FormChoice> styles{{u"All", zrpgsAll},
                                                {u"OnlyContent", zrpgsOnlyContent},
                                                {u"OnlyForm", zrpgsOnlyForm},
                                                {u"PreviewAll", zrpgsPreviewAll}};
  // Fields takes labels and inputs in turn, so the number, its percent sign and the space are
  // joined into one row that counts as a single input.
  const auto percent = Row({NumericEdit(kZoomPercent), Label(u"%"), Space()});
  return Column({
      Fields({Label(TextId::ViewMode), DropDownList(kViewMode, modes),  //
              Label(TextId::ZoomPercent), percent,                      //
              Label(TextId::PagesDown), NumericEdit(kRowPages),         //
              Label(TextId::PagesAcross), NumericEdit(kColPages)}),
      CheckBox(kShowToolbar, TextId::ShowToolbar),
      CheckBox(kShowRuler, TextId::ShowRulers),
      CheckBox(kShowMarginCorner, TextId::ShowMargins),
      CheckBox(kShowBookmark, TextId::ShowBookmarks),
      Fields({Label(TextId::GenerateStyle), DropDownList(kGenerateStyle, styles)}),
  });
}

constexpr ZRViewer::PageProperty kProperties[] = {
    {kColPages, u"ColPages"},           {kRowPages, u"RowPages"},
    {kZoomPercent, u"ZoomPercent"},     {kShowToolbar, u"ShowToolbar"},
    {kShowRuler, u"ShowRuler"},         {kShowMarginCorner, u"ShowMarginCorner"},
    {kShowBookmark, u"ShowBookmark"},   {kViewMode, u"ViewMode"},
    {kGenerateStyle, u"GenerateStyle"},
};

// MakeContent is passed as a function and not called here, so constructing this constant builds no
// controls.
constexpr ZRViewer::PropertyPageClass kPage{IZRPrintViewer::iid, TextId::PreviewPropertiesTitle,
                                            TextId::PreviewPropertiesDescription, MakeContent,
                                            kProperties};

}  // namespace

HRESULT CreatePrintViewerProps(IUnknown* outer, const IID& id, void** result) {
  return ZRViewer::CreatePropertyPage(kPage, outer, id, result);
}
