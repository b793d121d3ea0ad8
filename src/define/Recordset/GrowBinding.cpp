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
  texts.reserve(wrapped.size());  // the lines refer to the texts
  std::size_t recordCount = 1;
  for (const auto& [field, breakLines] : wrapped) {
    auto& entry = texts.emplace_back(field, field->AsString().str());
    if (!entry.text.empty()) entry.lines = breakLines(entry.text);
    recordCount = std::max(recordCount, entry.lines.size());
  }
  std::vector<platform::Variant> values;
  for (CZRField* field : carried) values.push_back(field->Value());

  for (std::size_t i = 0; i < recordCount; ++i) {
    if (i > 0) {
      recordset.StartAppend();
      for (std::size_t k = 0; k < carried.size(); ++k) carried[k]->SetValue(values[k]);
    }
    for (const auto& [field, text, lines] : texts) {
      if (i < lines.size()) field->SetAsString(lines[i]);
    }
    recordset.AskAndStoreRecord();
  }
}

}  // namespace ZRDefine
