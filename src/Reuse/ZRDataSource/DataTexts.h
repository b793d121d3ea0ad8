// The readers of data texts, one for each form. They throw CZRException for a damaged text.
#pragma once

#include "Reuse/ZRDataSource/TextDataAdaptor.h"

namespace ZRReuse {

// Records are the elements under the root, with their values in child elements or attributes.
// Elements of several names are tables; where the values lie one level deeper, the elements under
// the root only group the records. The element "_zrparam" holds parameters.
void LoadXmlData(std::u16string_view text, IzrTextDataAdaptorBase& adaptor);

// The text is one object. Its arrays are tables of records, and its other members are parameters.
void LoadJsonData(std::u16string_view text, IzrTextDataAdaptorBase& adaptor);

// Each line is a record, and there is no headline. The values go to the fields in their order.
void LoadCSVText(std::u16string_view text, IzrTextDataAdaptorBase& adaptor);

[[noreturn]] void ThrowDataFormatError(std::u16string_view reason);
// The message quotes the beginning of `place`, which is the text from the fault on.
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
