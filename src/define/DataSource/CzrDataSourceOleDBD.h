// The data source for databases that ODBC reaches. Its connection text may be written for ODBC, OLE
// DB or ADO.
#pragma once

#include "define/DataSource/CzrDataSourceBase.h"
#include "platform/database/database.h"

namespace ZRDefine {

class CzrDataSourceOleDBD : public CzrDataSourceBase {
 public:
  using CzrDataSourceBase::CzrDataSourceBase;
  void FetchData() override;

 private:
  std::unique_ptr<platform::DatabaseRows> Run(platform::Database& database,
                                              std::u16string_view statement) const;
};

}  // namespace ZRDefine
