// The report of print/grid_report.h, exported as a file of cells:
//
//   Prepare<CZRE2CSVOption>(zretCSV).QuoteText = u"";
//   EXPECT_EQ(Export({{u"Rome", 1}}), "City,Amount\r\nRome,1\r\n");
#pragma once

#include <gmock/gmock.h>

#include "Export/ExportRun.h"
#include "Print/grid_report.h"
#include "support/recorded_messages.h"

namespace testing_support {

struct CellReport : GridReport, testing::Test {
  struct Sale {
    std::u16string city;
    double amount = 1;
  };

  RecordedMessages messages;
  ZRReuse::CTaskMemBuffer output;

  // Replaces the option that Export writes with, and so ends the use of references from earlier
  // calls. Option must be the class that belongs to the type, or the cast throws std::bad_cast.
  template <class Option>
  Option& Prepare(ZRExportType type) {
    option_ = ZRDefine::CZRExportOption::Create(type);
    return dynamic_cast<Option&>(*option_);
  }

  // Answers the files one after the other, and nothing when the export fails.
  std::string Export(const std::vector<Sale>& sales = {}) {
    // A report whose detail grid was deleted has no place for records, so sales is ignored then.
    if (report->DetailGrid) Load(sales);
    output = {};
    return ZRExport::ExportRun(*report, *option_, output) ? std::string(output.Bytes()) : "";
  }

  // Lengths are pixels in both.
  ZRDefine::CZRReportHeader& AddHeader(double height) {
    auto& header = *report->InsertReportHeader();
    // The report measures in inches and 96 pixels make one, so 24 becomes 0.25.
    header.Height = height / 96;
    return header;
  }
  static ZRDefine::CZRControl& Add(ZRDefine::CZRSection& section, ZRControlType type, Rect place) {
    auto& control = *section.Controls->Add(type);
    control.SetBounds(place.left / 96.0, place.top / 96.0, place.right / 96.0, place.bottom / 96.0);
    return control;
  }
  static ZRDefine::CZRStaticBox& Add(ZRDefine::CZRSection& section, std::u16string_view text,
                                     Rect place) {
    // Passing zrctStaticBox on is what makes this cast hold.
    auto& box = dynamic_cast<ZRDefine::CZRStaticBox&>(Add(section, zrctStaticBox, place));
    box.Text = text;
    return box;
  }

 private:
  // PrepareLoadData comes before the first record. Each record is begun by Append and finished by
  // Post, with its two fields set in between.
  void Load(const std::vector<Sale>& sales) {
    auto& records = *grid.Recordset;
    report->PrepareLoadData();
    for (const auto& [city, amount] : sales) {
      records.Append();
      records.FieldByName(u"City")->SetAsString(city);
      records.FieldByName(u"Amount")->SetAsFloat(amount);
      records.Post();
    }
  }

  platform::ComPtr<ZRDefine::CZRExportOption> option_;
};

}  // namespace testing_support
