#include "define/DataSource/CzrDataSourceXmlJson.h"

#include "define/Report/CZRReport.h"
#include "platform/text/locale.h"

namespace ZRDefine {

void CzrDataSourceXmlJson::FetchData() {
  using ZRReuse::TextDataKind;
  const auto mark = std::u16string_view(request_.connection).substr(0, 3);
  request_.report.LoadReportDataText(
      request_.recordset, request_.query, {},
      platform::SameName(mark, u"XML") ? TextDataKind::Detect : TextDataKind::Csv);
}

}  // namespace ZRDefine
