// What receives the values that the readers of data texts find.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/http/http.h"
#include "platform/text/locale.h"

namespace ZRReuse {

struct TextTable {
  std::size_t recordCount = 0;
  std::vector<std::u16string> fieldNames;  // in the order of platform::NameLess
};
using TextTables = std::map<std::u16string, TextTable, platform::NameLess>;

class IzrXmlAdaptorBase {
 public:
  virtual ~IzrXmlAdaptorBase() = default;
  virtual void SetParameterValue(std::u16string_view name, std::u16string_view value) = 0;
  virtual void BeginTable(std::u16string_view name) = 0;  // the records that follow belong to it
  virtual void AppendRecord() = 0;
  virtual void SetFieldValue(std::u16string_view name, std::u16string_view value) = 0;
  virtual void PostRecord() = 0;
};

class IzrTextDataAdaptorBase : public IzrXmlAdaptorBase {
 public:
  // One of these comes before the first record. After PrepareTable all records replace those of
  // the adaptor's recordset, whatever table they belong to; after PrepareCSVTable they join them;
  // after PrepareTables each table goes where it fits.
  virtual void PrepareTable() = 0;
  virtual void PrepareCSVTable() = 0;
  virtual void PrepareTables(TextTables tables) = 0;

  virtual void SetFieldValueAt(std::size_t position, std::u16string_view value) = 0;  // from 0
  virtual void CancelRecord() = 0;    // nothing when no record is being appended
  virtual void EmptyRecordset() = 0;  // after a text that turned out to be damaged

  virtual bool HasRecordset() const = 0;
  // True when the data feed a report itself, not one chart or recordset.
  virtual bool AcceptsParameters() const = 0;

  virtual void ReadBatchTotal(const platform::HttpResponse& response) = 0;
  virtual void ShowProgressText(std::uint32_t id) = 0;
  virtual void EndProgress() = 0;
};

}  // namespace ZRReuse
