// The base of everything that stands on pages in bands: the sections of the report, the rows of
// the detail grid.
//
// Generate() puts the section once at the present place of the page, in both passes of a run. On
// its way it runs the format script, measures what can grow, looks for room, breaks the page, and
// in the drawing pass draws. A derived class says by overriding how much room there is, how its
// cells are laid out, and what differs in the steps.
//
// Most sections stand on the pages many times. The measure key names the occurrence: heights
// found in the counting pass are found again by it in the drawing pass.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Print/PageTree/KeyTable.h"
#include "Print/PrintEngine/CPageRun.h"
#include "Print/Recorders/CellRecorder.h"
#include "define/Expression/CExpressionText.h"

namespace ZRPrint {

class CPrntCellRoot;
class CPrntControl;
class CPrntSubReport;

// A section that is higher than the room by no more is not worth a break.
inline constexpr std::int32_t kToleratedExcess = 4;

class CPrntSectionRoot {
 public:
  explicit CPrntSectionRoot(CPrntReport& tree);
  CPrntSectionRoot(const CPrntSectionRoot&) = delete;
  CPrntSectionRoot& operator=(const CPrntSectionRoot&) = delete;
  virtual ~CPrntSectionRoot() = default;

  CPrntReport& Tree;
  CPageRun& Run;

  enum class State { Idle, Preparing, Placing, Placed };
  State GetState() const { return state_; }
  // Of a section that is too high for the page: which of its pieces is being placed, else -1.
  std::int32_t GetPieceIndex() const { return pieceIndex_; }

  // --- what the owner calls ------------------------------------------------------------------

  virtual void Generate();
  // Brings the height up to date for the present occurrence.
  virtual void Measure();
  void DropMeasure();
  // The drawing pass must not rely on what the counting pass has measured.
  void RemeasureWhenDrawing() { remeasuresWhenDrawing_ = true; }
  bool IsMeasuring() const { return !Run.Drawing || remeasuresWhenDrawing_; }
  virtual std::int32_t GetHeight() const { return Height; }

  // --- what the section is -------------------------------------------------------------------

  virtual bool IsVisible() const = 0;
  // Names the occurrence: 0 none, the row from 1, or minus the page of the pass for a section that
  // repeats on every page.
  virtual std::int32_t GetMeasureKey() const = 0;
  // Repeated on every page: never breaks it, and leaves it fresh.
  virtual bool IsPageRepeated() const { return false; }
  virtual bool NeedsClip() const = 0;  // a control stands out of the section
  // Within the detail grid, not on the page itself.
  virtual bool IsInGrid() const { return false; }
  virtual bool PrintsGridBorder() const { return false; }  // stands within the grid's frame
  virtual GridPens GetGridPens() const { return {}; }

  // Places the controls; called after every change of the height.
  virtual void LayoutCells() = 0;

  // --- room ----------------------------------------------------------------------------------

  // What the page has left for this section.
  virtual std::int32_t GetHeightLimit();
  // What stands above and below the section on each page that it continues on.
  virtual std::int32_t GetReservedTop() { return 0; }
  virtual std::int32_t GetReservedBottom() { return 0; }
  // Where in the section the page ends that shows this place of it.
  std::int32_t GetPageEnd(std::int32_t y);
  // The frame of the detail grid covers so much of the top of what goes on on another page.
  virtual std::int32_t GetCoveredTop() const { return 0; }
  // Answers the number of the page on which the present occurrence begins.
  std::int32_t GetFirstPageNumber() const;
  // The same while a piece is drawn, with both places as the view counts at the moment.
  std::int32_t GetPageEndInView(std::int32_t y);
  // How far down in the section the cells are drawn that stand so far to the right.
  virtual std::int32_t GetTopOfCells(std::int32_t /*x*/) const { return 0; }

  virtual void NewPage();  // unless the page is fresh
  virtual void ForceNewPage() { Run.NewPage(); }

  // --- bookmarks -----------------------------------------------------------------------------

  // A wide grid is drawn in several passes. Only one of them adds the section's bookmark.
  virtual bool IsBookmarkedInPass() const { return Run.GetPass() == 0; }
  // The bookmarks of nested content stand below that of the section, if it has one.
  std::int32_t GetChildBookmarkLevel() { return GetBookmarkLevel() + !GetBookmarkText().empty(); }

 protected:
  // --- for the loaders of derived classes ------------------------------------------------------

  // All cells that measuring looks at, owned by the derived class.
  std::vector<CPrntCellRoot*> Cells;
  // After the cells have their controls.
  void ScanCacheFlags();
  bool HasGrowableContent() const { return cachesHeights_; }
  CPrntSubReport* FindSubReport() const;  // the first one, if there is any
  // It is set when the section is one cell with nothing else in it.
  CPrntSubReport* LoneSubReport = nullptr;
  bool IsHiddenWithSubReport() const;  // It is known once the occurrence has been measured.
  bool DependsOnPosition() const { return dependsOnPosition_; }
  void LoadHeight() { Height = DefinitionHeight = GetDefinitionHeight(); }

  bool KeepTogether = true;
  ZRNewPageStyle NewPageStyle = zrnpsNone;

  std::int32_t Height = 0;            // after growing or shrinking
  std::int32_t DefinitionHeight = 0;  // before

  // --- the steps, in their order ---------------------------------------------------------------

  virtual bool ShouldGenerate() { return true; }
  virtual void Output();  // everything up to placing
  void Format();          // lets handlers change the section, and follows them
  virtual void RunFormatScript() = 0;
  virtual std::int32_t GetDefinitionHeight() const = 0;  // at the moment, in pixels
  void FitToDefinition();                                // which a handler may have changed
  virtual bool NeedsNewPageBefore() const;
  virtual void FitToContent() = 0;  // measures the cells, sets Height and lays out
  // The same for an occurrence that has not been measured at this place.
  virtual void FitToContentAnew() { FitToContent(); }
  void KeepOnPage();  // moves on to where it fits
  void OutputBands();
  virtual void CountBand() {}  // in place of drawing, in the counting pass
  void DrawSection();
  virtual const Font* GetFont() const = 0;
  virtual void DrawCells() = 0;
  virtual void AfterGenerate();
  virtual bool AllowsNewPageAfter() { return false; }

  virtual std::int32_t GetBookmarkLevel() { return 0; }
  virtual std::u16string_view GetBookmarkText() const { return {}; }
  std::u16string BuildBookmarkText();
  void AddBookmark();

  // What repeats on every page and so is no room for a section that moves to the next one.
  virtual std::int32_t GetRepeatedHeight();
  // The page counts as fresh, yet a new one may have more room.
  virtual bool IsFreshOnUsedPage() const { return Run.IsPageFresh() && Run.IsOnUsedPage(); }

 private:
  struct Measured {
    static constexpr std::int32_t kNever = INT32_MIN;
    std::int32_t position = kNever;  // on the page, where it matters
    std::int32_t height = 0;
    std::int32_t pass = 0;  // It is 0 for the counting pass; the drawing passes count from 1.
  };

  std::int32_t GetPassNumber() const { return Run.Drawing ? Run.GetPass() + 1 : 0; }
  bool WasCountedElsewhere(std::int32_t available);
  void MeasureContent(bool isAtNewPlace);

  std::int32_t GetPosition(std::int32_t key) const;
  bool IsValid(const Measured& measured, std::int32_t key) const;
  void KeepAtLeast(std::int32_t height);
  std::int32_t GetWholePage();
  std::int32_t GetRoomAfterBreak();
  void OutputPieces(std::int32_t available);
  std::int32_t FollowPageEnd(std::int32_t end);

  State state_ = State::Idle;
  std::int32_t pieceIndex_ = -1;
  bool cachesHeights_ = false;      // else nothing in the section can grow
  bool dependsOnPosition_ = false;  // its content can go on on the next page
  // Of the pieces so far and the present one, while a section is placed in pieces.
  std::vector<std::int32_t> pageEnds_;
  std::int32_t firstPageNumber_ = 0;  // of a section in pieces
  KeyTable<Measured> measured_;
  bool remeasuresWhenDrawing_ = false;
  std::vector<CPrntControl*> nested_;  // the sub-reports and free grids in the cells
  KeyTable<std::int32_t>
      firstRooms_;  // With nested content, the room that each occurrence began in.
  std::optional<ZRDefine::CExpressionText> bookmark_;
};

}  // namespace ZRPrint
