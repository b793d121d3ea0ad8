// The property page of the display control.
#include "Reuse/Window/FormItems.h"
#include "Viewer/CPropertyPage.h"
#include "define/Module/DisplayViewerClasses.h"
#include "zregn6.h"

namespace {

ZRReuse::FormItem MakeContent() {
  using namespace ZRReuse::forms;
  const auto borderStyles = DropDownList(
      20209,
      {{u"Fixed3D", zrvbsFixed3D}, {u"FixedSingle", zrvbsFixedSingle}, {u"None", zrvbsNone}});
  const auto look =
      Group(28186, {Fields({Label(28187), borderStyles, Label(28188), NumericEdit(20218),
                            Label(28189), NumericEdit(20219), Label(28190), NumericEdit(20220),
                            Label(28191), NumericEdit(20221)}),
                    CheckBox(20207, 28192), CheckBox(20208, 28193), CheckBox(20210, 28194),
                    CheckBox(20211, 28195), CheckBox(20212, 28196), CheckBox(20225, 28197)});
  const auto selection =
      Group(28198, {CheckBox(20213, 28199), CheckBox(20216, 28200),
                    Fields({Label(28201), ColorButton(1002), Label(28202), ColorButton(1003)})});
  const auto sorting =
      Group(28203, {CheckBox(20214, 28204), CheckBox(20215, 28205), CheckBox(20217, 28206)});
  const auto others =
      Group(28207, {CheckBox(20222, 28208), CheckBox(20223, 28209), CheckBox(20224, 28210)});
  return Row({look, Column({selection, sorting, others})});
}

constexpr ZRViewer::PageProperty kProperties[] = {
    {20207, u"ShowHeader"},
    {20208, u"ShowFooter"},
    {20209, u"BorderStyle"},
    {20218, u"LeftGap"},
    {20219, u"RightGap"},
    {20220, u"TopGap"},
    {20221, u"BottomGap"},
    {20210, u"GridTitle3D"},
    {20211, u"AlwaysShowHScrollBar"},
    {20212, u"AlwaysShowVScrollBar"},
    {20213, u"RowSelection"},
    {20216, u"SelectionFollowScroll"},
    {1002, u"SelectionBackColor"},
    {1003, u"SelectionForeColor"},
    {20214, u"Resortable"},
    {20215, u"ResortCaseSensitive"},
    {20217, u"ResortDefaultAsc"},
    {20223, u"ColumnMove"},
    {20222, u"ColumnResize"},
    {20224, u"Searchable"},
    {20225, u"GridCenterView"},
};

const ZRViewer::PropertyPageClass kPage{IZRDisplayViewer::iid, 29126, 29124, MakeContent,
                                        kProperties};

}  // namespace

HRESULT CreateDisplayViewerProps(IUnknown* outer, const IID& id, void** result) {
  return CreatePropertyPage(kPage, outer, id, result);
}
