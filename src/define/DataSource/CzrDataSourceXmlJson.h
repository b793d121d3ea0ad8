// The data source for XML, JSON and comma-separated values. Its query names a file or a web
// address.
#pragma once

#include "define/DataSource/CzrDataSourceBase.h"

namespace ZRDefine {

class CzrDataSourceXmlJson : public CzrDataSourceBase {
 public:
  using CzrDataSourceBase::CzrDataSourceBase;
  void FetchData() override;
};

}  // namespace ZRDefine
