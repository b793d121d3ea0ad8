// The device that a report is laid out on for a file of cells. It ignores figures, lines and
// fillings, and makes a CCellPage of the texts and pictures of each page.
#pragma once

#include "Export/Cells/CellCollection.h"
#include "Export/Cells/CellRecord.h"
#include "Print/Recorders/CzrPageDevice.h"

namespace ZRExport {

class CzrCellDevice final : public ZRPrint::CzrPageDevice, public ZRPrint::CellRecorder {
 public:
  using Format = ZRReuse::CTextFormatData;

  // The page set and the collection live longer than the device.
  CzrCellDevice(ZRPrint::CPageSet& pageSet, CellCollection& collection)
      : CzrPageDevice(pageSet), collection_(collection) {}

  ZRReuse::DeviceKind GetDeviceKind() const override { return ZRReuse::DeviceKind::CellExport; }
  CellRecorder* GetCellRecorder() override { return this; }
  std::unique_ptr<CzrPageDevice> CreateNestedDevice(ZRPrint::CPageSet& pageSet) const override {
    return std::make_unique<CzrCellDevice>(pageSet, collection_);
  }

  const ZRPrint::CellLayout& Layout() const override { return collection_.Layout; }
  void AddBandRecord(const ZRPrint::ExportedBand& band) override;
  void AddFreeCellRecord(const Rect& place, const GridPens& lines, OLE_COLOR backColor) override;
  void AddPictureRecord(const ZRPrint::ExportedControl& control,
                        const std::function<void(CDrawDevice&)>& draw) override;
  void AddSheetReport(ZRDefine::CZRReport& report) override;

  // A cell knows no orientation, angle or spacing, so all texts are alike.
  void DrawTextInRect(std::u16string_view text, const Rect& rect, const Format& format) override;
  void DrawFormatText(std::u16string_view text, const Rect& rect, const Format& format, bool,
                      bool) override {
    DrawTextInRect(text, rect, format);
  }
  void DrawOrientedText(std::u16string_view text, const Rect& rect, const Format& format) override {
    DrawTextInRect(text, rect, format);
  }
  void DrawAngleText(std::u16string_view text, const Rect& rect, const Format& format) override {
    DrawTextInRect(text, rect, format);
  }
  void DrawMarkupText(const ZRReuse::CMarkupTextSource& source, const Rect& rect, bool) override;
  void DrawRichText(const ZRReuse::CRichText& text, const Rect& rect, std::int32_t,
                    std::int32_t) override;

  void SelectTextColor(OLE_COLOR color) override {
    textColors_.push_back(color ? color : textColors_.back());
  }
  void RestoreTextColor() override { textColors_.pop_back(); }
  bool BeginFineMode() override { return false; }
  bool IsScaled() const override { return false; }

 protected:
  std::unique_ptr<ZRPrint::PageContent> TakeContent() override;
  void InsertContent(const ZRPrint::PageContent& content) override;

 private:
  Rect VisiblePart(const Rect& rect) const;  // The result is in pixels of the page.
  // Moves the record onto the page. Answers false when nothing is left of it, or too little for an
  // empty cell.
  bool Place(CellRecord& record, bool isEmpty) const;
  void ReachLines(CellRecord& record, const ZRPrint::ExportedControl& control) const;
  std::uint32_t AddStyle(const ZRPrint::ExportedControl& control, CellStyle style);
  // Makes a band of a control that holds others. Answers false for any other.
  bool AddFrame(const ZRPrint::ExportedControl& control);
  void AddBand(const Rect& place, const BandStyle& style);
  void AddRecord(const CellRecord& record);
  void AddText(CellRecord record, std::u16string_view text);

  CellCollection& collection_;
  CCellPage page_;
  std::vector<OLE_COLOR> textColors_{0};
};

}  // namespace ZRExport
