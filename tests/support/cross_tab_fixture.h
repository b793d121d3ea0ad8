// A cross tab to be designed and run in a test, read as the texts of the generated grid.
#pragma once

#include <gtest/gtest.h>

#include "Reuse/Text/SplitText.h"
#include "define/Control/CZRBarcode.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRRichTextBox.h"
#include "define/Control/CZRSummaryBox.h"
#include "define/FreeGrid/CZRFreeGrid.h"
#include "define/Report/CZRReport.h"
#include "platform/text/encoding.h"
#include "support/recorded_messages.h"

namespace ZRDefine {

using platform::ToUtf8;
using Lines = std::vector<std::string>;
using View = std::u16string_view;

template <class Control>
Control& Add(CZRControls& controls, ZRControlType type) {
  return dynamic_cast<Control&>(*controls.Add(type));
}

inline std::string TextOf(const CZRControls& controls, const CZRColumn* alignedTo = nullptr) {
  std::string text;
  for (const auto& control : controls) {
    if (alignedTo && control->AlignColumn != alignedTo->Name) continue;
    if (auto* const box = dynamic_cast<CZRTextBox*>(control.get())) {
      text += ToUtf8(box->DisplayText());
    } else if (auto* const barcode = dynamic_cast<CZRBarcode*>(control.get())) {
      text += ToUtf8(barcode->DisplayText());
    } else if (auto* const rich = dynamic_cast<CZRRichTextBox*>(control.get())) {
      const auto content = rich->CurrentText()->Content.Text;
      text += ToUtf8(content.substr(0, content.size() - 1));  // The mark of the paragraph is last.
    } else if (const auto* const table = dynamic_cast<CZRFreeGrid*>(control.get())) {
      for (const auto* const cell : table->ListCells()) text += TextOf(*cell->Controls);
    }
  }
  return text;
}

// Such as "City 2023(Jan Feb) All".
inline std::string TextOf(const CZRColumnTitleCells& titles) {
  std::string text;
  for (const auto& title : titles) {
    text += (title == *titles.begin() ? "" : " ") + TextOf(*title->Controls);
    if (title->GroupTitle()) text += '(' + TextOf(*title->SubTitles()) + ')';
  }
  return text;
}

// Records are separated by ";", their values by ",". A "-" is no value.
inline void LoadRecords(CZRReport& report, View records) {
  CZRRecordset& source = *report.DetailGrid->Recordset;
  if (!source.Store()) report.PrepareLoadData();
  for (const auto record : ZRReuse::SplitText(records, u";")) {
    source.Append();
    std::int32_t field = 0;
    for (const auto value : ZRReuse::SplitText(record, u",")) {
      source.Fields->ItemAt(++field)->SetAsString(value == u"-" ? u"" : value);
    }
    source.Post();
  }
}

struct CrossTab : testing::Test {
  RecordedMessages messages;
  platform::ComPtr<CZRReport> report = CZRReport::Create();
  CZRDetailGrid& grid = *report->InsertDetailGrid();
  CZRRecordset& source = *grid.Recordset;
  CZRCrossTab& cross = (grid.SetIsCrossTab(1), *grid.CrossTab);

  CrossTab() {
    source.AddField(u"City", zrftString);
    source.AddField(u"When", zrftString);
    source.AddField(u"Amount", zrftCurrency);
    source.AddField(u"Note", zrftString);
    cross.VCrossFields = u"City";
    cross.HCrossFields = u"When";
    Column(u"City", u"City", u"City");
  }

  // The content is a field's name, a memo's text, or empty for a free cell without controls.
  CZRColumn& Column(View name, View title, View content, CZRColumnTitleCell* group = nullptr) {
    auto& column = *grid.AddColumn(name, title, content, 2);
    auto& cell = *column.ContentCell();
    if (content.empty() || content.find(u"[#") != content.npos) cell.SetFreeCell(1);
    if (cell.FreeCell() && !content.empty())
      Add<CZRMemoBox>(*cell.Controls, zrctMemoBox).Text = content;
    if (group) group->SubTitles()->TakeCell(*column.TitleCell());
    return column;
  }
  CZRSummaryBox& SummaryColumn(View name, ZRSummaryFun function, View field = u"Amount") {
    auto& box =
        Add<CZRSummaryBox>(*Column(name, name, u"").ContentCell()->Controls, zrctSummaryBox);
    box.SummaryFun = function;
    box.DataField = field;
    return box;
  }
  CZRGroup& Group(View fields) {
    auto& group = *grid.Groups->Add();
    group.ByFields = fields;
    group.Header->Visible = 0;
    return group;
  }
  void UsePeriods(ZRPeriodType type, View first, View last) {
    source.FieldByName(u"When")->SetFieldType(zrftDateTime);
    source.FieldByName(u"When")->SetFormat(u"MM-dd");
    cross.HCrossPeriodType = type;
    cross.BeginDateParameter = u"From";
    cross.EndDateParameter = u"To";
    report->Parameters->RemoveAll();
    report->AddParameter(u"From", zrptDateTime)->SetAsString(first);
    report->AddParameter(u"To", zrptDateTime)->SetAsString(last);
  }

  void Load(View records) { LoadRecords(*report, records); }

  // The titles, then each row with its cells. Headers begin with "<", footers with ">".
  Lines Sheet() {
    auto& generated = *report->RunningDetailGrid();
    Lines lines{TextOf(*generated.ColumnTitle->TitleCells)};
    const auto columns = generated.ColumnsInShowOrder();
    for (const auto& row : generated.RowList) {
      generated.MoveToRow(row);
      const auto* const group = generated.Groups->ItemAt(row.group + 1);
      const bool isHeader = row.kind == DetailRowKind::GroupHeader;
      std::string line = !group ? "" : isHeader ? "<" : ">";
      for (const auto* const column : columns) {
        if (column != columns[0]) line += '|';
        line += !group     ? TextOf(*column->ContentCell()->Controls)
                : isHeader ? TextOf(*group->Header->Controls, column)
                           : TextOf(*group->Footer->Controls, column);
      }
      lines.push_back(line);
    }
    return lines;
  }
  Lines Run(View records) {
    Load(records);
    const auto data = report->GenerateData();
    return data ? Sheet() : Lines{"failed"};
  }
};

}  // namespace ZRDefine
