// XML, JSON and comma-separated values, in a file or on a web server that the query names.
#pragma once

#include "define/DataSource/CzrDataSourceBase.h"

namespace ZRDefine {

class CzrDataSourceXmlJson : public CzrDataSourceBase {
 public:
  using CzrDataSourceBase::CzrDataSourceBase;
  void FetchData() override;
};

}  // namespace ZRDefine
