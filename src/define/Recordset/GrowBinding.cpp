#include "define/Recordset/GrowBinding.h"

#include <algorithm>

#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

void GrowBinding::Post(CZRRecordset& recordset) const {
  struct Lines {
    CZRField* field;
    std::u16string text;
    std::vector<std::u16string_view> lines;
  };
  std::vector<Lines> texts;
  texts.reserve(wrapped.size());  // The lines refer to the texts, which must not move.
  std::size_t recordCount = 1;
  for (const auto& [field, breakLines] : wrapped) {
    auto& entry = texts.emplace_back(Lines{field, field->AsString().str(), {}});
    if (!entry.text.empty()) entry.lines = breakLines(entry.text);
    recordCount = std::max(recordCount, entry.lines.size());
  }
  std::vector<std::pair<CZRField*, platform::Variant>> values;
  for (CZRField* field : carried) values.emplace_back(field, field->Value());

  // A handler may give the records back, and the fields may go with them.
  for (std::size_t i = 0; i < recordCount && recordset.GrowsBy(*this); ++i) {
    if (i > 0) {
      recordset.StartAppend();
      for (const auto& [field, value] : values) field->SetValue(value);
    }
    for (const auto& [field, text, lines] : texts) {
      if (i < lines.size()) field->SetAsString(lines[i]);
    }
    // When a handler cancels the first record, its further lines go with it.
    const bool isStored = recordset.AskAndStoreRecord();
    if (!isStored && i == 0) return;
    if (isStored && i > 0) recordset.MarkFurtherLine();
  }
}

}  // namespace ZRDefine
