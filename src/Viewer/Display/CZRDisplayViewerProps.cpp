#include "Viewer/Display/CZRDisplayViewerProps.h"

#include "Reuse/Window/FormItems.h"
#include "Viewer/CPropertyPage.h"
#include "zregn6.h"

namespace {

enum : std::int32_t {
  kSelectionBackColor = 1002,
  kSelectionForeColor,
  kShowHeader = 20207,
  kShowFooter,
  kBorderStyle,
  kGridTitle3D,
  kAlwaysShowHScrollBar,
  kAlwaysShowVScrollBar,
  kRowSelection,
  kResortable,
  kResortCaseSensitive,
  kSelectionFollowScroll,
  kResortDefaultAsc,
  kLeftGap,
  kRightGap,
  kTopGap,
  kBottomGap,
  kColumnResize,
  kColumnMove,
  kSearchable,
  kGridCenterView,
};

ZRReuse::FormItem MakeContent() {
  using namespace ZRReuse::forms;
  const auto borderStyles = DropDownList(
      kBorderStyle,
      {{u"Fixed3D", zrvbsFixed3D}, {u"FixedSingle", zrvbsFixedSingle}, {u"None", zrvbsNone}});
  const auto look =
      Group(28186, {Fields({Label(28187), borderStyles, Label(28188), NumericEdit(kLeftGap),
                            Label(28189), NumericEdit(kRightGap), Label(28190),
                            NumericEdit(kTopGap), Label(28191), NumericEdit(kBottomGap)}),
                    CheckBox(kShowHeader, 28192), CheckBox(kShowFooter, 28193),
                    CheckBox(kGridTitle3D, 28194), CheckBox(kAlwaysShowHScrollBar, 28195),
                    CheckBox(kAlwaysShowVScrollBar, 28196), CheckBox(kGridCenterView, 28197)});
  const auto selection =
      Group(28198, {CheckBox(kRowSelection, 28199), CheckBox(kSelectionFollowScroll, 28200),
                    Fields({Label(28201), ColorButton(kSelectionBackColor), Label(28202),
                            ColorButton(kSelectionForeColor)})});
  const auto sorting =
      Group(28203, {CheckBox(kResortable, 28204), CheckBox(kResortCaseSensitive, 28205),
                    CheckBox(kResortDefaultAsc, 28206)});
  const auto others = Group(28207, {CheckBox(kColumnResize, 28208), CheckBox(kColumnMove, 28209),
                                    CheckBox(kSearchable, 28210)});
  return Row({look, Column({selection, sorting, others})});
}

constexpr ZRViewer::PageProperty kProperties[] = {
    {kShowHeader, u"ShowHeader"},
    {kShowFooter, u"ShowFooter"},
    {kBorderStyle, u"BorderStyle"},
    {kLeftGap, u"LeftGap"},
    {kRightGap, u"RightGap"},
    {kTopGap, u"TopGap"},
    {kBottomGap, u"BottomGap"},
    {kGridTitle3D, u"GridTitle3D"},
    {kAlwaysShowHScrollBar, u"AlwaysShowHScrollBar"},
    {kAlwaysShowVScrollBar, u"AlwaysShowVScrollBar"},
    {kRowSelection, u"RowSelection"},
    {kSelectionFollowScroll, u"SelectionFollowScroll"},
    {kSelectionBackColor, u"SelectionBackColor"},
    {kSelectionForeColor, u"SelectionForeColor"},
    {kResortable, u"Resortable"},
    {kResortCaseSensitive, u"ResortCaseSensitive"},
    {kResortDefaultAsc, u"ResortDefaultAsc"},
    {kColumnMove, u"ColumnMove"},
    {kColumnResize, u"ColumnResize"},
    {kSearchable, u"Searchable"},
    {kGridCenterView, u"GridCenterView"},
};

const ZRViewer::PropertyPageClass kPage{IZRDisplayViewer::iid, 29126, 29124, MakeContent,
                                        kProperties};

}  // namespace

HRESULT CreateDisplayViewerProps(IUnknown* outer, const IID& id, void** result) {
  return CreatePropertyPage(kPage, outer, id, result);
}
