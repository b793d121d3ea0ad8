/*
 * Matches a column to a field by database name first, then by the form that the name takes in XML.
 */
#include "define/DataSource/FieldOfColumn.h"

#include <algorithm>

#include "Reuse/Text/MarkupEscape.h"
#include "define/Recordset/CZRRecordset.h"
#include "platform/text/locale.h"

namespace ZRDefine {

CZRField* FieldOfColumn(const CZRRecordset& recordset, std::u16string_view column) {
  if (CZRField* const field = recordset.FieldByDBName(column)) return field;
  // Escaped names contain _x, as in _x0020_ for a space, so other columns skip encoding each
  // field's name.
  if (column.find(u"_x") == column.npos) return nullptr;
  const auto found = std::ranges::find_if(*recordset.Fields, [&](const auto& field) {
    return platform::SameName(ZRReuse::XmlNameOf(field->DBFieldName()), column);
  });
  return found == recordset.Fields->end() ? nullptr : found->get();
}

}  // namespace ZRDefine
