// Readers of data texts, one for each form. A damaged text throws CZRException.
#pragma once

#include "Reuse/ZRDataSource/TextDataAdaptor.h"

namespace ZRReuse {

// Records are the elements under the root, with their values in child elements or attributes.
// Elements of several names are tables; where the values lie one level deeper, the elements under
// the root only group the records. The element "_zrparam" holds parameters.
void LoadXmlData(std::u16string_view text, IzrTextDataAdaptorBase& adaptor);

// An object: its arrays are tables of records, all else are parameters.
void LoadJsonData(std::u16string_view text, IzrTextDataAdaptorBase& adaptor);

// One record a line, without a headline; values go to the fields in their order.
void LoadCSVText(std::u16string_view text, IzrTextDataAdaptorBase& adaptor);

[[noreturn]] void ThrowDataFormatError(std::u16string_view reason);
// Shows the data from the place on.
[[noreturn]] void ThrowDataFormatErrorAt(std::u16string_view place);

// Lists the tables of a text in a first reading, before the adaptor decides where they go.
class TableCollector : public IzrXmlAdaptorBase {
 public:
  TextTables tables;

  void SetParameterValue(std::u16string_view, std::u16string_view) override {}
  void BeginTable(std::u16string_view name) override;
  void AppendRecord() override { ++table_->recordCount; }
  void SetFieldValue(std::u16string_view name, std::u16string_view value) override;
  void PostRecord() override {}

 private:
  TextTable* table_ = nullptr;
};

}  // namespace ZRReuse
