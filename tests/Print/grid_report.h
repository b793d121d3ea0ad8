// A report of sales with a detail grid, for tests of its pages:
//
//   GridReport sales;
//   sales.grid.AppendBlankRow = 1;
//   EXPECT_EQ(sales.Pages("Rome 1, Rome 2"), "City Amount | Rome 1 | Rome 2\n");
//
// Rows are a quarter of an inch high, 24 pixels. A page has room for ten of them.
#pragma once

#include <map>
#include <sstream>

#include "Print/generated_pages.h"
#include "define/Control/CZRStaticBox.h"
#include "platform/text/encoding.h"

namespace testing_support {

inline constexpr std::u16string_view kSales =
    uR"({
"Version":"6.8.0.0", "Unit":"Inch",
"Printer":{"Size":256, "Width":4, "Height":3.125,
  "LeftMargin":0.3125, "TopMargin":0.3125, "RightMargin":0.3125, "BottomMargin":0.3125},
"DetailGrid":{
  "Recordset":{"Field":[{"Name":"City"}, {"Name":"Amount", "Type":"Float"}]},
  "Column":[{"Name":"City", "Width":1}, {"Name":"Amount", "Width":0.75}],
  "ColumnContent":{"Height":0.25, "ColumnContentCell":[
    {"Column":"City", "DataField":"City"},
    {"Column":"Amount", "TextAlign":"MiddleRight", "DataField":"Amount"}]},
  "ColumnTitle":{"Height":0.25, "ColumnTitleCell":[
    {"GroupTitle":false, "Column":"City", "Text":"City"},
    {"GroupTitle":false, "Column":"Amount", "TextAlign":"MiddleRight", "Text":"Amount"}]}}
})";

struct GridReport {
  platform::ComPtr<ZRDefine::CZRReport> report = ZRDefine::CZRReport::Create();
  ZRDefine::CZRDetailGrid& grid;

  explicit GridReport(std::u16string_view text = kSales) : grid(Load(*report, text)) {}

  // A group of the cities, whose header and footer show the text and the city.
  ZRDefine::CZRGroup& AddGroup(std::u16string_view fields, std::u16string_view text) {
    auto& group = *grid.Groups->Add();
    group.ByFields = fields;
    AddText(*group.Header, text);
    AddText(*group.Footer, std::u16string(u"/") + std::u16string(text));
    return group;
  }
  template <class Section>
  static Section& AddText(Section& section, std::u16string_view text) {
    section.Height = 0.25;
    auto& box = dynamic_cast<ZRDefine::CZRStaticBox&>(*section.Controls->Add(zrctStaticBox));
    box.SetBounds(0, 0, 1, 0.25);
    box.Text = text;
    return section;
  }

  // Records such as "Rome 1, Rome 2".
  void Fill(std::string_view sales) {
    grid.DestroyData();
    ++report->Run.generation;
    grid.PrepareRecordset();
    std::istringstream text{std::string(sales)};
    for (std::string city; text >> city;) {
      double amount;
      text >> amount;
      text.ignore(1);
      grid.Recordset->Append();
      grid.Recordset->FieldByName(u"City")->SetAsString(platform::FromUtf8(city));
      grid.Recordset->FieldByName(u"Amount")->SetAsFloat(amount);
      grid.Recordset->Post();
    }
    grid.PrepareData();
  }

  // A page a line: its rows from the top, each as its texts from the left, "-" for a blank one.
  std::string Pages(std::string_view sales, ZRPrintGenerateStyle style = zrpgsAll) {
    Fill(sales);
    const GeneratedPages pages(*report, style);
    std::string result;
    for (std::size_t page = 0; page < pages.Count(); ++page) {
      result += Rows(pages, page) + '\n';
    }
    return result;
  }

 private:
  static ZRDefine::CZRDetailGrid& Load(ZRDefine::CZRReport& report, std::u16string_view text) {
    EXPECT_TRUE(report.LoadFromStr(text));
    return *report.DetailGrid;
  }

  static std::string Rows(const GeneratedPages& pages, std::size_t page) {
    std::map<std::pair<int, int>, std::string> texts;  // by row and left
    int rows = 0;
    for (const auto& [text, rect] : pages.TextsOf(page)) {
      texts[{(rect.top - kTop) / kRow, rect.left}] = text;
      rows = std::max(rows, (rect.top + kRow - kTop) / kRow);
    }
    std::istringstream lines(pages.Calls(page));
    for (std::string line; std::getline(lines, line);) {
      std::string call;
      Rect frame;
      std::istringstream(line) >> call >> frame.left >> frame.top >> frame.right >> frame.bottom;
      if (call == "DrawBorderSides") rows = std::max(rows, (frame.bottom - kTop) / kRow);
    }
    std::string result;
    for (int row = 0; row < rows; ++row) {
      std::string text;
      for (auto at = texts.lower_bound({row, 0}); at != texts.end() && at->first.first == row;
           ++at) {
        text += (text.empty() ? "" : " ") + at->second;
      }
      result += (row ? " | " : "") + (text.empty() ? "-" : text);
    }
    return result;
  }
  static constexpr int kTop = 30, kRow = 24;
};

}  // namespace testing_support
