/*
 * Gives every nameless or repeated column a fresh name on construction and puts the former names
 * back on destruction.
 */
#include "define/Column/DistinctColumnNames.h"

#include <set>

#include "Reuse/Text/AppendInteger.h"
#include "platform/text/locale.h"

namespace ZRDefine {

DistinctColumnNames::DistinctColumnNames(const CZRColumns& columns) {
  std::set<std::u16string, platform::NameLess> taken;
  for (const auto& column : columns) {
    if (column->Name.empty() || !taken.insert(column->Name.str()).second) {
      formerNames_.emplace_back(column, column->Name);
    }
  }
  // All names that stay are reserved by now, and one counter serves all renamed columns: Code,
  // Code and a nameless one become Code, Code_1 and Column2.
  int number = 0;
  for (const auto& [column, former] : formerNames_) {
    std::u16string name;
    do {
      name = former.empty() ? u"Column" : former.str() + u'_';
      ZRReuse::AppendInteger(name, ++number);
    } while (!taken.insert(name).second);
    column->Name = name;
  }
}

DistinctColumnNames::~DistinctColumnNames() {
  for (auto& [column, former] : formerNames_) column->Name = std::move(former);
}

}  // namespace ZRDefine
