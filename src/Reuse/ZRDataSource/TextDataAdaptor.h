// The readers of data texts know no recordset and no report. They tell an adaptor what they find.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/text/locale.h"

enum class TextId : std::uint32_t;
namespace platform {
struct HttpResponse;
}

namespace ZRReuse {

struct TextTable {
  std::size_t recordCount = 0;
  std::vector<std::u16string> fieldNames;  // They are sorted by platform::NameLess.
  bool joinsOthers = false;                // Its records may go where those of another table go.
  bool fillsGrid = false;  // The detail grid gets its records, whatever gets them besides.
};
bool SameNames(const std::vector<std::u16string>& a, const std::vector<std::u16string>& b);
using TextTables = std::map<std::u16string, TextTable, platform::NameLess>;

class IzrXmlAdaptorBase {
 public:
  virtual ~IzrXmlAdaptorBase() = default;
  virtual void SetParameterValue(std::u16string_view name, std::u16string_view value) = 0;
  virtual void BeginTable(std::u16string_view name) = 0;  // The following records belong to it.
  virtual void AppendRecord() = 0;
  virtual void SetFieldValue(std::u16string_view name, std::u16string_view value) = 0;
  virtual void PostRecord() = 0;
};

class IzrTextDataAdaptorBase : public IzrXmlAdaptorBase {
 public:
  // A reader calls one of these three before the first record. After PrepareTable, the records of
  // all tables replace those of the adaptor's recordset. After PrepareCSVTable they are added to
  // them. After PrepareTables, each table goes to the part of the report that it fits.
  virtual void PrepareTable() = 0;
  virtual void PrepareCSVTable() = 0;
  virtual void PrepareTables(TextTables tables) = 0;

  // Positions count from 0.
  virtual void SetFieldValueAt(std::size_t position, std::u16string_view value) = 0;
  virtual void CancelRecord() = 0;    // It does nothing unless a record is being appended.
  virtual void EmptyRecordset() = 0;  // A reader calls it when its text turns out to be damaged.

  virtual bool HasRecordset() const = 0;
  // Tells whether the text feeds a whole report, and not just one chart or recordset.
  virtual bool AcceptsParameters() const = 0;
  // Tells whether a part of that report asks for the table by name.
  virtual bool NamesTable(std::u16string_view) const { return false; }
  // Tells whether these tables belong to different parts of that report. Otherwise all records can
  // go to its recordset.
  virtual bool NeedsTables(const TextTables&) const { return false; }

  virtual void ReadBatchTotal(const platform::HttpResponse& response) = 0;
  virtual void ShowProgressText(TextId text) = 0;
  virtual void EndProgress() = 0;
};

}  // namespace ZRReuse
