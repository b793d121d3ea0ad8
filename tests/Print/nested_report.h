// Helps the tests of free grids and sub-reports. Their report has the paper of GridReport: the
// content of a page lies between 30 and 270, which is ten rows of 24 pixels.
#pragma once

#include "Print/grid_report.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRSubReport.h"
#include "define/FreeGrid/CZRFreeGrid.h"
#include "support/recorded_messages.h"

namespace testing_support {

inline constexpr double kPixel = 1.0 / 96;

inline ZRDefine::CZRMemoBox& AddMemo(ZRDefine::CZRSection& section, std::u16string_view text) {
  section.Height = 0.25;
  auto& box = dynamic_cast<ZRDefine::CZRMemoBox&>(*section.Controls->Add(zrctMemoBox));
  box.SetBounds(0, 0, 1.5, 0.25);
  box.Text = text;
  return box;
}

// It has one column, and a row of 24 pixels for each text.
inline ZRDefine::CZRFreeGrid& AddFreeGrid(ZRDefine::CZRControls& controls,
                                          const std::vector<std::u16string>& texts) {
  auto& grid = dynamic_cast<ZRDefine::CZRFreeGrid&>(*controls.Add(zrctFreeGrid));
  grid.Dock = zrdsFill;
  grid.ColumnCount = 1;
  grid.RowCount = 0;
  for (const auto& text : texts) {
    grid.RowAt(++grid.RowCount)->Height = 0.25;
    grid.CellAt(grid.RowCount, 1)->SetText(text);
  }
  return grid;
}

// The controls of the amounts' cell take the place of its field.
inline ZRDefine::CZRControls& ControlsInRow(GridReport& sales) {
  auto& column = *sales.grid.Columns->ItemAt(2);
  column.Width = 2;
  column.ContentCell()->SetFreeCell(1);
  return *column.ContentCell()->Controls;
}

// Runs the report as an export does. Answers the texts of each page on a line, from the top.
inline std::string RunToTexts(ZRDefine::CZRReport& report) {
  auto data = report.GenerateData();
  if (!data) return "no data";
  const GeneratedPages pages(report);
  data.End();
  std::string result = pages.done ? "" : "failed";
  for (std::size_t page = 0; page < pages.Count(); ++page) {
    auto texts = pages.TextsOf(page);
    std::ranges::stable_sort(texts, {}, [](const auto& text) { return text.rect.top / 12; });
    for (const auto& text : texts) result += text.text + (&text == &texts.back() ? "" : " ");
    result += '\n';
  }
  return result;
}

}  // namespace testing_support
