/*
 * Copies all rows of a query into a recordset, or just the first into a report's values. Both ways
 * pair columns by name, and take the names before the first call of Next.
 */
#include "define/DataSource/QueryRows.h"

#include "Reuse/Messages/CZRException.h"
#include "define/Report/CZRReport.h"
#include "user_texts.h"

namespace ZRDefine {

// An ordinal of 7 gives the digits 7 / 10 = 0 and 7 % 10 = 7, so Exp07.
std::u16string DefaultColumnName(std::u16string_view name, std::size_t ordinal) {
  if (!name.empty()) return std::u16string(name);
  return {u'E', u'x', u'p', static_cast<char16_t>(u'0' + ordinal / 10),
          static_cast<char16_t>(u'0' + ordinal % 10)};
}

void ThrowDoesNotFit(const CZRField& field, std::u16string_view column) {
  throw ZRReuse::CZRException(TextId::ValueDoesNotFit, {field.Name, column});
}

void AppendRows(QueryRows& rows, CZRRecordset& recordset) {
  struct Binding {
    std::size_t column;
    platform::ComPtr<CZRField> field;  // It is held, because a handler may remove it.
  };
  // Fields are looked up once, before the rows. Columns without a field drop out here, so each
  // binding keeps its column's own index.
  std::vector<Binding> bindings;
  const auto names = rows.ColumnNames();
  for (std::size_t i = 0; i < names.size(); ++i) {
    if (names[i].IsNull()) continue;
    if (auto* const field = recordset.FieldByDBName(DefaultColumnName(names[i], i + 1))) {
      bindings.push_back({i, field});
    }
  }
  while (rows.Next()) {
    recordset.Append();
    for (const auto& [column, field] : bindings) {
      try {
        rows.PutValue(column, *field);
      } catch (const platform::HResultError&) {
        // The half-filled record is dropped before the exception leaves, while rows posted earlier
        // stay.
        recordset.Cancel();
        ThrowDoesNotFit(*field, names[column]);
      }
    }
    recordset.Post();
  }
}

void SetReportValues(QueryRows& rows, CZRReport& report) {
  const auto names = rows.ColumnNames();
  // Without a row the report keeps its values, and no new generation begins.
  if (!rows.Next()) return;
  for (std::size_t i = 0; i < names.size(); ++i) {
    if (!names[i].IsNull()) {
      report.SetValueByName(DefaultColumnName(names[i], i + 1), rows.Value(i));
    }
  }
  report.Run.BeginGeneration();  // The texts may have been read before, for their expressions.
}

}  // namespace ZRDefine
