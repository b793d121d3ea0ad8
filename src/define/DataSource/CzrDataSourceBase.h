// A query on the way from a connection text to the data of a report. It lives for one fetch.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Reuse/ZRDataSource/QueryParameters.h"
#include "define/DataSource/QueryRows.h"

namespace ZRDefine {

struct DataRequest {
  CZRReport& report;
  CZRRecordset* recordset = nullptr;  // to fill; without one the data are the report's own values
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
  // Whose data are wanted, for messages.
  std::u16string DataSourceTargetLabel() const;
  // The query, or one of its statements, with the report's parameters.
  ZRReuse::RealizedQuery RealizeQuery(std::u16string_view query,
                                      const ZRReuse::SqlDialect& dialect) const;
  void TakeRows(QueryRows& rows) const;

  const DataRequest request_;
};

// By the beginning of the connection text; null without one.
std::unique_ptr<CzrDataSourceBase> CreateDataSource(DataRequest request);

}  // namespace ZRDefine
