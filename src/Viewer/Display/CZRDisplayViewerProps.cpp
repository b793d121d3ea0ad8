/*
 * Builds the property page on which a designer edits the settings of the display control.
 * MakeContent lays out the inputs, each with an id, and kProperties ties the same ids to the names
 * of properties. Both go into kPage, from which the shared page code makes the page. A new setting
 * therefore needs an id, an input and an entry in the table.
 */
#include "Viewer/Display/CZRDisplayViewerProps.h"

#include "Reuse/Window/FormItems.h"
#include "Viewer/CPropertyPage.h"
#include "user_texts.h"
#include "zregn6.h"

namespace {

// The ids run on from 1002 and from 20207, so kSelectionForeColor is 1003 and kGridCenterView is
// 20225. An id put in the middle would shift all that follow it in its run.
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

// The appearance group stands on the left, and the other three are stacked to its right.
ZRReuse::FormItem MakeContent() {
  using namespace ZRReuse::forms;
  // Each entry pairs the text in the list with the value of the property. These texts are
  // literals, unlike the labels, which come from TextId.
  const auto borderStyles = DropDownList(
      kBorderStyle,
      {{u"Fixed3D", zrvbsFixed3D}, {u"FixedSingle", zrvbsFixedSingle}, {u"None", zrvbsNone}});
  // Fields takes labels and inputs in turn, so a new input there needs its label just before it.
  const auto look =
      Group(TextId::Appearance,
            {Fields({Label(TextId::BorderStyle), borderStyles, Label(TextId::LeftGap),
                     NumericEdit(kLeftGap), Label(TextId::RightGap), NumericEdit(kRightGap),
                     Label(TextId::TopGap), NumericEdit(kTopGap), Label(TextId::BottomGap),
                     NumericEdit(kBottomGap)}),
             CheckBox(kShowHeader, TextId::ShowReportHeaders),
             CheckBox(kShowFooter, TextId::ShowReportFooters),
             CheckBox(kGridTitle3D, TextId::ColumnTitles3D),
             CheckBox(kAlwaysShowHScrollBar, TextId::AlwaysShowHScrollBar),
             CheckBox(kAlwaysShowVScrollBar, TextId::AlwaysShowVScrollBar),
             CheckBox(kGridCenterView, TextId::CentreGrid)});
  const auto selection =
      Group(TextId::Selection,
            {CheckBox(kRowSelection, TextId::SelectWholeRows),
             CheckBox(kSelectionFollowScroll, TextId::SelectionFollowsScrolling),
             Fields({Label(TextId::SelectionBackColor), ColorButton(kSelectionBackColor),
                     Label(TextId::SelectionTextColor), ColorButton(kSelectionForeColor)})});
  const auto sorting =
      Group(TextId::Sorting, {CheckBox(kResortable, TextId::SortByTitleClick),
                              CheckBox(kResortCaseSensitive, TextId::SortingMindsCase),
                              CheckBox(kResortDefaultAsc, TextId::SortAscendingFirst)});
  const auto others =
      Group(TextId::OtherSettings, {CheckBox(kColumnResize, TextId::ResizableColumns),
                                    CheckBox(kColumnMove, TextId::MovableColumns),
                                    CheckBox(kSearchable, TextId::SearchableText)});
  return Row({look, Column({selection, sorting, others})});
}

// Each id must belong to an input of MakeContent, and each name to a property of the control. Not
// every stored property has an entry: RowsPerPage and BackgroundColor, for example, cannot be
// edited here.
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

// MakeContent is handed over as a function, so the form is not built until the page code calls it.
const ZRViewer::PropertyPageClass kPage{IZRDisplayViewer::iid, TextId::GridPropertiesTitle,
                                        TextId::GridPropertiesDescription, MakeContent,
                                        kProperties};

}  // namespace

// The arguments are those with which COM creates an object: outer is the aggregating object or
// null, and id is the interface wanted in result.
HRESULT CreateDisplayViewerProps(IUnknown* outer, const IID& id, void** result) {
  return CreatePropertyPage(kPage, outer, id, result);
}
