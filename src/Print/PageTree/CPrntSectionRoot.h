// The base of everything that stands on pages in bands: the sections of the report, the rows of
// the detail grid.
//
// Generate() puts the section once at the present place of the page, in both passes of a run. These
// are its steps:
// - Format: handlers change the section, and what can grow is measured.
// - Break: it begins a new page where its settings ask for that.
// - Settle: CSectionDivider, and nobody else, moves it on until it stays, whole or divided.
// - Count: the sums of the page, among others, take it in.
// - Place: it gets its band, or bands on several pages. The drawing pass draws it there.
//
// A derived class says by overriding how much room there is, how its cells are laid out, and what
// differs in the steps.
//
// Most sections stand on the pages many times. The measure key names the occurrence: heights
// found in the counting pass are found again by it in the drawing pass, and so is what was decided
// for an occurrence that didn't fit its page (Division.h).
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "Print/PageTree/CSectionDivider.h"
#include "Print/PageTree/KeyTable.h"
#include "Print/PrintEngine/CPageRun.h"
#include "Print/Recorders/CellRecorder.h"
#include "define/Expression/CExpressionText.h"

namespace ZRPrint {

class CPrntCellRoot;
class CPrntControl;
class CPrntSubReport;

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

  CSectionDivider Divider{*this};
  std::int32_t GetPieceIndex() const { return Divider.GetPieceIndex(); }

  // --- what the owner calls ------------------------------------------------------------------

  virtual void Generate();
  // Brings the height up to date for the present occurrence.
  virtual void Measure();
  // Forgets what was measured for the present occurrence.
  void DropMeasure();
  // From now on the drawing pass does not rely on what the counting pass has measured.
  void RemeasureWhenDrawing() { remeasuresWhenDrawing_ = true; }
  bool IsMeasuring() const {
    return !Run.Drawing || remeasuresWhenDrawing_ || Divider.IsElsewhere();
  }
  virtual std::int32_t GetHeight() const { return Height; }
  // A row that is too wide may be wrapped into so many lines, each of which has the height.
  virtual std::int32_t GetTierCount() const { return 1; }

  // --- what the section is -------------------------------------------------------------------

  virtual bool IsVisible() const = 0;
  // The key names the present occurrence. It is the row from 1 in the detail grid, minus the page
  // of the pass for a section that repeats on every page, and 0 for a section that stands once.
  virtual std::int32_t GetMeasureKey() const = 0;
  // A section that repeats on every page never breaks the page, and leaves it fresh.
  virtual bool IsPageRepeated() const { return false; }
  virtual bool NeedsClip() const = 0;  // A control stands out of the section.
  // Nothing shows beyond the grid's frame.
  virtual BandView GetBandView() const { return {NeedsClip(), IsInGrid() ? 0 : kRoundingExcess}; }
  // Tells whether the section belongs to the detail grid.
  virtual bool IsInGrid() const { return false; }
  virtual bool PrintsGridBorder() const { return false; }  // It stands within the grid's frame.
  virtual GridPens GetGridPens() const { return {}; }
  const std::vector<CPrntCellRoot*>& GetCells() const { return Cells; }

  // Places the controls. It is called after every change of the height.
  virtual void LayoutCells() = 0;

  // --- room ----------------------------------------------------------------------------------

  // Answers the room that the page has left for this section.
  virtual std::int32_t GetHeightLimit();
  // These two answer the room that other sections take above and below this one, on each page that
  // it goes on on.
  virtual std::int32_t GetReservedTop() { return 0; }
  virtual std::int32_t GetReservedBottom() { return 0; }
  // The frame of the detail grid covers so much of the top of what goes on on another page.
  virtual std::int32_t GetCoveredTop() const { return 0; }
  // Answers how far down in the section the cells at x are drawn, for those of a wrapped row.
  virtual std::int32_t GetTopOfCells(std::int32_t /*x*/) const { return 0; }
  // A section that doesn't move with the columns of later passes and tiers places the controls that
  // are aligned with them. It has a line for each tier. The second function answers how far apart
  // the lines are.
  virtual bool StaysAtLeft() const { return !IsInGrid(); }
  virtual std::int32_t GetTierStep() const { return Aligned.bottom - Aligned.top; }
  // Tells whether controls are aligned with columns that other passes print than the given one.
  bool FollowsOtherPasses(std::int32_t pass) const;

  // Answers how many breaks, of pages and of page columns, have come before in the pass.
  virtual std::int32_t GetPlace() const { return Run.GetPagesInPass(); }
  virtual void NewPage();  // It does nothing on a fresh page.
  virtual void ForceNewPage() { Run.NewPage(); }

  // --- bookmarks -----------------------------------------------------------------------------

  // A wide grid is drawn in several passes. Only one of them adds the section's bookmark.
  virtual bool IsBookmarkedInPass() const { return Run.GetPass() == 0; }
  // The bookmarks of nested content stand below that of the section, if it has one.
  std::int32_t GetChildBookmarkLevel() { return GetBookmarkLevel() + !GetBookmarkText().empty(); }

 protected:
  // --- for the loaders of derived classes ------------------------------------------------------

  // The derived class owns the cells, and lists here all that measuring looks at.
  std::vector<CPrntCellRoot*> Cells;
  // Finds out what the cells hold. The derived class calls it once they have their controls.
  void ScanCacheFlags();
  bool HasGrowableContent() const { return cachesHeights_; }
  CPrntSubReport* FindSubReport() const;  // It answers the first one, or null.
  // It is set when the section is one cell that holds nothing but a sub-report.
  CPrntSubReport* LoneSubReport = nullptr;
  // A section is left out when it holds nothing but sub-reports that are hidden because they are
  // empty. It is known once the occurrence has been measured.
  bool IsHiddenWithSubReport() const;
  bool DependsOnPosition() const { return dependsOnPosition_; }
  void LoadHeight() { Height = DefinitionHeight = GetDefinitionHeight(); }

  bool KeepTogether = true;
  ZRNewPageStyle NewPageStyle = zrnpsNone;

  std::int32_t Height = 0;  // The section has this height after growing or shrinking.
  std::int32_t DefinitionHeight = 0;

  // The controls that are aligned with columns are designed between these heights. The last of them
  // stands in this tier.
  struct {
    std::int32_t top = INT32_MAX, bottom = 0, lastTier = 0;
  } Aligned;

  // --- the steps, in their order ---------------------------------------------------------------

  virtual bool ShouldGenerate() { return true; }
  // Formats and measures the section, and makes the breaks that settings ask for.
  virtual void Prepare();
  // Does what comes first on the page on which the section is settled. Answers true if that may
  // have taken its room, so that it is settled once more.
  virtual bool OutputBefore() { return false; }
  virtual void Count() {}  // From now on it is certain on which page the section begins.
  void Format();           // It lets handlers change the section, and follows them.
  virtual void RunFormatScript() = 0;
  virtual std::int32_t GetDefinitionHeight() const = 0;  // It answers pixels.
  void FitToDefinition();  // It takes the height that a handler may have changed.
  virtual bool NeedsNewPageBefore() const;
  virtual void FitToContent() = 0;  // It measures the cells, sets Height and lays out.
  // Does the same for an occurrence that has not been measured at this place yet.
  virtual void FitToContentAnew() { FitToContent(); }
  // Places the section, or a piece of it, at the present place of the page.
  struct Piece {
    std::int32_t height, sectionHeight, offset;  // The offset counts from the top of the section.
  };
  void PlacePiece(const Piece& piece);
  virtual void CountBand() {}  // The counting pass calls it in place of drawing.
  // The section is about to be placed in pieces.
  virtual void BeginPieces() {}
  // A wrapped row shows the fixed columns in each tier. This answers where a piece that begins at
  // the top may end at the latest, so that no page cuts what they show again.
  virtual std::int32_t GetEndAboveRepeated(std::int32_t /*top*/, std::int32_t end) { return end; }
  // Calls use() for each occurrence that is divided together with the present one, which comes
  // first. The section is laid out for it meanwhile.
  virtual void ForEachSideBySide(const std::function<void()>& use) { use(); }
  // Answers how high the section's last piece must be, for what stands beside it.
  virtual std::int32_t GetHeightBeside() { return 0; }
  // Places what goes on over pages beside the section. It is called for each piece of the section,
  // once that stands on its page, and answers whether something of the others comes below it.
  virtual bool OutputBeside(const Piece& /*piece*/) { return false; }
  // Gives the section at least that height.
  void KeepHeight(std::int32_t height);
  void EndOccurrence();  // The nested content of the present occurrence has been placed.
  void DrawSection();
  virtual const Font* GetFont() const = 0;
  virtual void DrawCells() = 0;
  virtual void AfterGenerate();
  virtual bool AllowsNewPageAfter() { return false; }

  virtual std::int32_t GetBookmarkLevel() { return 0; }
  virtual std::u16string_view GetBookmarkText() const { return {}; }
  virtual ZRDefine::ControlOwner* GetBookmarkPlace() const { return nullptr; }
  std::u16string BuildBookmarkText();
  void AddBookmark();

  // Answers the room that a new page loses to what every page repeats.
  virtual std::int32_t GetRepeatedHeight();
  // A nested run may begin low on its parent's page. Such a page is fresh, yet a new one has more
  // room.
  virtual bool IsFreshOnUsedPage() const { return Run.IsPageFresh() && Run.IsOnUsedPage(); }
  // The section would leave alone what stands above it.
  virtual bool StandsWithTitle() const { return false; }

 private:
  friend CSectionDivider;

  struct Measured {
    static constexpr std::int32_t kNever = INT32_MIN;
    std::int32_t position = kNever;  // This is the y on the page, or 0 where it doesn't matter.
    std::int32_t height = 0;
    std::int32_t pass = 0;  // It is 0 for the counting pass; the drawing passes count from 1.
  };

  std::int32_t GetPassNumber() const { return Run.Drawing ? Run.GetPass() + 1 : 0; }
  void MeasureContent(bool isAtNewPlace);

  std::int32_t GetPosition(std::int32_t key) const;
  bool IsValid(const Measured& measured, std::int32_t key) const;

  State state_ = State::Idle;
  bool cachesHeights_ = false;      // Something in the section can grow or shrink.
  bool dependsOnPosition_ = false;  // Its content can go on on the next page.
  bool isMeasured_ = false;         // An occurrence without a key has been measured.
  KeyTable<Measured> measured_;
  bool remeasuresWhenDrawing_ = false;
  std::vector<CPrntControl*> nested_;  // These are the sub-reports and free grids in the cells.
  // It has the controls of a section that holds nothing but sub-reports, and else none.
  std::vector<CPrntSubReport*> onlySubReports_;
  std::optional<ZRDefine::CExpressionText> bookmark_;
};

}  // namespace ZRPrint
