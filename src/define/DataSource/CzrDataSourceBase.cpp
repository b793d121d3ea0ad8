/*
 * Chooses the data source class for a connection and holds what the classes share: putting
 * parameters into a query, naming the target in messages, and handing rows on. The derived
 * FetchData calls these, with RealizeQuery before the query runs and TakeRows once it is open.
 */
#include "define/DataSource/CzrDataSourceBase.h"

#include "Reuse/Messages/Language.h"
#include "Reuse/Messages/Messages.h"
#include "Reuse/ZRDataSource/DataSourceKind.h"
#include "define/DataSource/CzrDataSourceByDriver.h"
#include "define/DataSource/CzrDataSourceOleDBD.h"
#include "define/DataSource/CzrDataSourceXmlJson.h"
#include "define/Report/CZRReport.h"
#include "user_texts.h"

namespace ZRDefine {

std::unique_ptr<CzrDataSourceBase> CreateDataSource(DataRequest request) {
  using ZRReuse::ZRDataSourceKind;
  // The kind is read before the request is moved away, as its connection text is gone afterwards.
  const auto kind = ZRReuse::DataSourceKindOf(request.connection);
  switch (kind) {
    case ZRDataSourceKind::None: return nullptr;
    case ZRDataSourceKind::Database:
      return std::make_unique<CzrDataSourceOleDBD>(std::move(request));
    case ZRDataSourceKind::DataText:
      return std::make_unique<CzrDataSourceXmlJson>(std::move(request));
    default: return std::make_unique<CzrDataSourceByDriver>(std::move(request), kind);
  }
}

std::u16string CzrDataSourceBase::DataSourceTargetLabel() const {
  if (!request_.recordset) return ZRReuse::GetLangString(TextId::ReportItself);
  const bool isChart = request_.recordset->OwnerKind == RecordsetOwner::Chart;
  return ZRReuse::GetLangString(isChart ? TextId::ChartRecordset : TextId::DetailRecordset);
}

ZRReuse::RealizedQuery CzrDataSourceBase::RealizeQuery(std::u16string_view query,
                                                       const ZRReuse::SqlDialect& dialect) const {
  using ZRReuse::QueryValue;
  // Called back for each reference in the query. An answer of nullopt means that there is no value
  // for it.
  const auto valueOf = [this](std::u16string_view name,
                              const ZRReuse::SqlPlace& place) -> std::optional<QueryValue> {
    const auto* const parameter = request_.report.ParameterByName(name);
    if (parameter) {
      QueryValue value{parameter->GetSQLText(place)};
      // Outside quotes and raw places the plain text replaces the SQL literal, while the rest of
      // the value stays as it was built.
      if (!place.quote && !place.isRaw) value.text = parameter->QueryText();
      return value;
    }
    if (place.quote) return std::nullopt;  // A quoted text may just look like a reference.
    const auto message = ZRReuse::GetLangString(TextId::UnknownParameter, {name});
    if (request_.recordset) {
      ZRReuse::ShowErrorMessageIfEnabled(message);
    } else {
      // Without a recordset only the report's own values are at stake, so the message is mere
      // information.
      ZRReuse::ShowMessageIfEnabled(message, ZRReuse::MessageStyle::Information);
    }
    return std::nullopt;
  };
  try {
    return ZRReuse::OLEDB_RealizeQuerySQL(query, dialect, valueOf);
  } catch (const ZRReuse::CZRException& exception) {
    ZRReuse::ShowExceptionMessageIfEnabled(exception);
  } catch (...) {
    ZRReuse::ShowInternalErrorAtIfEnabled(
        {"..\\Reuse\\ZRDataSource", "OLEDB_RealizeQuerySQL", 572});
  }
  // After a failure has been shown, the query goes on as it was written, and the database judges
  // it.
  return {std::u16string(query), {}, {}};
}

void CzrDataSourceBase::TakeRows(QueryRows& rows) const {
  // A recordset gets all rows appended. Without one the rows set values of the report itself.
  if (request_.recordset) {
    AppendRows(rows, *request_.recordset);
  } else {
    SetReportValues(rows, request_.report);
  }
}

}  // namespace ZRDefine
