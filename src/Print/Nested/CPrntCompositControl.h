// The base of the controls that lay out a content of their own: sub-reports and free grids.
//
// Measuring such a control makes a nested run, whose pages have the room that the control will have
// on the pages of its section. The control keeps those pages as its pieces, by the section's
// measure key, and drawing only copies them. In a section that repeats on every page the content
// has one piece, and it is laid out anew for drawing, because the data have moved on since.
// Otherwise the content runs again only where its section moves, where it has asked for the page
// count or the pass, and in each pass over a wide grid's columns. How long a sub-report keeps its
// records is told in define/SubReport/SubReportData.h.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "Print/PageTree/CPrntControl.h"
#include "Print/PrintEngine/CPageRun.h"

namespace ZRPrint {

class CPrntCompositControl : public CPrntControl {
 public:
  CPrntCompositControl(CPrntCellRoot& cell, ZRDefine::CZRControl& control);

  bool SpansPages() const override { return true; }
  bool HasNestedContent() const override { return true; }
  void DropKeyState(std::int32_t key) override;
  std::int32_t GetLeastHeight(bool stretches) override;
  std::int32_t GetGrowthOverPages() override;
  std::optional<Shown> GetShown() override;
  void EndOccurrence() override;

 protected:
  // One page of the parent shows this of the content. Places count from the top of the control.
  struct Piece {
    std::int32_t top = 0, pageEnd = 0;
    std::int32_t bottom = 0;  // It lies below the content with its padding and border.
    CGeneratedPage page;
  };
  struct Content {
    std::vector<Piece> pieces;  // There are none when the control has nothing to show.
    std::vector<CBookmark> bookmarks;
    Size size;                     // It includes the border and the paddings.
    std::int32_t titleHeight = 0;  // Each further piece begins with titles of that height.
  };

  // Lays the content out for the present occurrence, by a call of RunNested.
  virtual Content GenerateNested() = 0;
  enum class Numbering { Own, OfParent };
  Content RunNested(ZRDefine::CZRReport& report, std::int32_t width, Numbering numbering,
                    const std::function<void(CPageRun&)>& generate);
  // Answers where the border ends on the page of a piece, within the section.
  virtual std::int32_t GetFrameBottom(const Piece& piece, bool isLast) const {
    return isLast ? Rectangle.bottom : Rectangle.top + piece.pageEnd;
  }

  bool IsBlank(const Piece& piece) const;  // The parent's page had no room for the content.
  bool IsEmpty();  // The present occurrence was measured, and has nothing to show.
  // A control that stands with columns of another pass has an empty rectangle in this one.
  std::int32_t GetPlacedWidth() const { return Rectangle.Width() > 0 ? Rectangle.Width() : Width; }

  Size GetGrowSize() override;
  void OutputOnPage() override;
  ExportKind GetExportKind() const override { return ExportKind::Content; }

 private:
  // Tells whether the content may go on over pages, which that of a repeated section may not.
  bool MayGoOn() const;
  CPageLayout GetNestedLayout(std::int32_t width) const;
  Piece MakePieceAfter(const Piece* before) const;
  std::int32_t GetFirstPageNumber() const;

  void DrawContent(const Content& content);
  // Fills the background, lets the function draw, and draws the border over both.
  void DrawFramed(Rect frame, const std::function<void()>& draw);
  void DrawPiece(const Content& content, const Piece& piece);
  // Answers between which heights a page in this place is shown, with its own header and footer.
  CzrPageDevice::Heights GetShownHeights(const MarginUse& margins, Point offset, const Rect& place);

  KeyTable<std::unique_ptr<Content>> contents_;
  // All runs of the control record here, so that their small pages share blocks of memory.
  CPageSet pages_;
  std::unique_ptr<CzrPageDevice> device_;
};

}  // namespace ZRPrint
