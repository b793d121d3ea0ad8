// The data source for databases that one of the engine's driver libraries reads (DriverLibrary.h).
#pragma once

#include "Reuse/ZRDataSource/DataSourceKind.h"
#include "define/DataSource/CzrDataSourceBase.h"

namespace ZRDefine {

class CzrDataSourceByDriver : public CzrDataSourceBase {
 public:
  CzrDataSourceByDriver(DataRequest request, ZRReuse::ZRDataSourceKind kind)
      : CzrDataSourceBase(std::move(request)), kind_(kind) {}
  void FetchData() override;

 private:
  const ZRReuse::ZRDataSourceKind kind_;
};

}  // namespace ZRDefine
