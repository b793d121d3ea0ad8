/*
 * Leaves the loading to the report and only picks the format: a connection that begins with XML
 * has its kind detected from the data, and any other is read as comma-separated values.
 */
#include "define/DataSource/CzrDataSourceXmlJson.h"

#include "Reuse/Messages/CZRException.h"
#include "define/Report/CZRReport.h"
#include "platform/text/locale.h"

namespace ZRDefine {

void CzrDataSourceXmlJson::FetchData() {
  using ZRReuse::TextDataKind;
  const auto mark = std::u16string_view(request_.connection).substr(0, 3);
  const bool isLoaded = request_.report.LoadReportDataText(
      request_.recordset, request_.query, {},
      platform::SameName(mark, u"XML") ? TextDataKind::Detect : TextDataKind::Csv);
  if (!isLoaded) throw ZRReuse::CZRException::AlreadyShown();
}

}  // namespace ZRDefine
