// A data source brings the result of a query into a report. It lives for one fetch.
//
// The beginning of the connection text chooses its class: a database through ODBC, a driver library
// beside the engine (src/drivers), or a data text. The rows of all databases go through the one
// loop of QueryRows.cpp. The query's parameters are bound where the database can bind values, and
// written as literals elsewhere (Reuse/ZRDataSource/QueryParameters.h).
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Reuse/ZRDataSource/QueryParameters.h"
#include "define/DataSource/QueryRows.h"

namespace ZRDefine {

struct DataRequest {
  CZRReport& report;
  // The rows fill this recordset. Without one, the first row sets the report's own values.
  CZRRecordset* recordset = nullptr;
  std::u16string connection;
  std::u16string query;
};

class CzrDataSourceBase {
 public:
  explicit CzrDataSourceBase(DataRequest request) : request_(std::move(request)) {}
  virtual ~CzrDataSourceBase() = default;

  // Every failure throws and so ends the run: a report without its data would look like one that
  // has none. A query without rows is no failure.
  virtual void FetchData() = 0;

 protected:
  // Says in a message whose data were wanted.
  std::u16string DataSourceTargetLabel() const;
  // Puts the report's parameters into the query, or into one of its statements.
  ZRReuse::RealizedQuery RealizeQuery(std::u16string_view query,
                                      const ZRReuse::SqlDialect& dialect) const;
  void TakeRows(QueryRows& rows) const;

  const DataRequest request_;
};

// Answers null for an empty connection text.
std::unique_ptr<CzrDataSourceBase> CreateDataSource(DataRequest request);

}  // namespace ZRDefine
