/*
 * Builds the display's toolbar items, keeps their state in step with the frame, and carries out
 * commands and box input. The frame's RowsPerPage drives the paging items: negative means pages
 * that fit the window, 0 means no pages, and a positive number is the rows of each page. Input
 * changes the frame first, and UpdatePageIndicator then writes the frame's values back into the
 * boxes.
 */
#include "Viewer/Display/CDisplayToolbar.h"

#include "Reuse/Messages/Language.h"
#include "Reuse/Text/AppendInteger.h"
#include "Viewer/Display/CDisplayViewerWnd.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"
#include "Viewer/Display/Grid/CLentColumnLayout.h"
#include "Viewer/ExportCommands.h"
#include "platform/text/locale.h"
#include "user_texts.h"

namespace ZRDisplay {

using namespace ZRReuse;
using namespace ZRViewer;

namespace {

enum PageMode : std::int32_t { kNoPages, kAdaptivePages, kPagesOfRows };

bool IsForPages(ToolCommand command) {
  // This relies on the order of the enumeration: any command whose value lies between these two
  // counts as one for pages and vanishes when there are none.
  return command >= zrdtctPriorPage && command <= zrdtctCurPageNo;
}

}  // namespace

void CDisplayToolbar::PlaceTool(ToolCommand command, std::vector<ToolItem>& items) const {
  if (IsForPages(command) && frame_.RowsPerPage == 0) return;
  switch (command) {
    case zrdtctCurPageNo: return items.push_back(MakePageBox(kPageBox));
    case zrdtctFindTextBox: return items.push_back(MakeEditBox(kFindBox, 28, 127));
    case zrdtctPostLayout:
      return items.push_back(
          {ToolKind::CheckBox, kPostLayoutBox, GetLangString(TextId::PrintThisLayout)});
    case zrdtctDividePage:
      // The choices must keep the order of PageMode, because their index is what SetChoice and
      // OnPageModeChanged exchange.
      items.push_back(
          {.Kind = ToolKind::DropDownList,
           .Id = kPageModeBox,
           .Characters = 18,
           .Choices = {GetLangString(TextId::NoPages), GetLangString(TextId::FittingPages),
                       GetLangString(TextId::PagesOfRows)}});
      return items.push_back(MakeEditBox(kRowsBox, 6, 4));
    default: return frame_.ToolbarContent.PlaceButton(command, items);
  }
}

void CDisplayToolbar::UpdatePageIndicator() {
  if (!frame_.ShowToolbar) return;
  Toolbar& toolbar = frame_.GetToolbar();
  const CDispDetailGrid* const grid = frame_.View.Grid();
  // The general state comes first, since the calls below refine it for single items and it would
  // overwrite them.
  toolbar.EnableAll(frame_.Running);
  for (const std::int32_t id : std::initializer_list<std::int32_t>{
           kFindButton, kFindAgainButton, kFindDialogButton, kColumnsButton, kFindBox,
           kPostLayoutBox, kPageModeBox}) {
    toolbar.Enable(id, grid);
  }
  toolbar.SetChecked(kPostLayoutBox, frame_.ToPostColumnLayout);

  const bool awaitsBatches = grid && grid->HasMoreBatches();
  // While batches are outstanding the count is only an estimate, shown for example as "3/12+" if
  // it may still grow.
  const StatusPageCount pages = awaitsBatches ? grid->Pages().EstimatePageCount(frame_.TotalRecord)
                                              : StatusPageCount{frame_.PageCount()};
  frame_.ShowPageNumber(kPageBox, frame_.CurPageNo(), pages.Count, pages.MayGrow ? u"+" : u"");
  // This must follow ShowPageNumber, which sets the same buttons from the count. Next stays
  // enabled on the last loaded page because more rows can come, but the true last page isn't known
  // yet.
  if (awaitsBatches) {
    toolbar.Enable(kNextPageButton, true);
    toolbar.Enable(kLastPageButton, false);
  }

  const std::int32_t rows = frame_.RowsPerPage;
  toolbar.SetChoice(kPageModeBox, rows < 0 ? kAdaptivePages : rows == 0 ? kNoPages : kPagesOfRows);
  toolbar.Enable(kRowsBox, rows > 0 && grid);
  if (rows > 0) toolbar.SetText(kRowsBox, IntegerText(rows));
}

// --- commands ------------------------------------------------------------------------------------

void CDisplayToolbar::RunCommand(ToolCommand command) {
  switch (command) {
    case zrdtctFind: return SearchFromFindBox();
    case zrdtctFindAgain: return void(frame_.SearchDlg.SearchAgain(true));
    case zrdtctFindDlg: return void(frame_.SearchDlg.Open({}, false, true));
    case zrdtctColumnVisible: return frame_.ShowColumnVisibleDlg();
    default: return RunReportCommand(command);
  }
}

void CDisplayToolbar::RunReportCommand(ToolCommand command) {
  // This copy keeps the report alive even if a handler gives the frame another one meanwhile.
  const auto report = frame_.Report;
  if (!report) return;
  if (command == zrdtctPageSetup) return void(report->Printer->PageSetupDialog());
  if (command == zrdtctPrinterSetup) return void(report->Printer->PrinterSetupDialog());
  if (!IsExportCommand(command) && command != zrdtctPrint && command != zrdtctPrintPreview) return;
  // Declared out here so that it lasts through the print, preview or export below, and not just
  // through the call that fills it.
  std::optional<CLentColumnLayout> lent;
  if (frame_.ToPostColumnLayout)
    frame_.TryOnGrid([&](CDispDetailGrid& grid) { lent.emplace(grid.Columns); });
  if (command == zrdtctPrint) return report->Print(true);
  if (command == zrdtctPrintPreview) return report->PrintPreview(true);
  RunExportCommand(*report, command);
}

// --- boxes ---------------------------------------------------------------------------------------

void CDisplayToolbar::OnBoxInput(std::int32_t id, const BoxInput& input) {
  // Merely leaving the find box starts no search.
  if (id == kFindBox) return input.IsByEnter ? SearchFromFindBox() : void();
  if (input.IsByEnter) frame_.Window().SetFocus();  // The next keys are for the grid.
  if (!input.IsModified) return;
  // The leading number is enough, so "7/20" in the page box goes to page 7. Text without one, or a
  // 0, changes nothing.
  if (const std::int32_t number = platform::LeadingInteger(input.Text); number > 0) {
    id == kPageBox ? frame_.SetCurPageNo(number) : ChooseRowsPerPage(number);
  }
  // Replaces whatever was typed by the value that now holds, also after input that was refused.
  UpdatePageIndicator();
}

void CDisplayToolbar::OnPageModeChanged(std::int32_t choice) {
  // Going back to pages of rows restores the number used last.
  ChooseRowsPerPage(choice == kPagesOfRows     ? frame_.LastRowsPerPage
                    : choice == kAdaptivePages ? -1
                                               : 0);
}

void CDisplayToolbar::ChooseRowsPerPage(std::int32_t rows) {
  if (rows != frame_.RowsPerPage)
    frame_.OnRowsPerPageChanged(std::exchange(frame_.RowsPerPage, rows));
}

void CDisplayToolbar::SearchFromFindBox() {
  const std::u16string text = frame_.GetToolbar().GetText(kFindBox);
  if (!text.empty()) frame_.SearchDlg.Search({text}, true, true);
}

}  // namespace ZRDisplay
