#include "Reuse/ZRDataSource/QueryParameters.h"

#include <algorithm>

#include "Reuse/Text/Identifier.h"
#include "Reuse/ZRDataSource/SqlScanner.h"

namespace ZRReuse {
namespace {

class QueryReader {
 public:
  QueryReader(std::u16string_view query, const SqlDialect& dialect,
              const ZRQueryParameterCallback& valueOf)
      : scanner_(query, dialect.backslashEscapes), dialect_(dialect), valueOf_(valueOf) {}

  RealizedQuery Read() {
    while (!scanner_.Rest().empty()) {
      if (const auto comment = scanner_.TakeComment(); !comment.empty()) {
        Copy(comment);
      } else if (!ReadReference()) {
        hasOwnQuestionMark_ |= !scanner_.Quote() && scanner_.Rest().front() == u'?';
        Copy(scanner_.TakeCharacter());
      }
    }
    // The database would take the query's own "?" for the place of one of our values.
    if (hasOwnQuestionMark_) result_.values.clear();
    return std::move(result_);
  }

 private:
  void Copy(std::u16string_view text) {
    result_.sql += text;
    result_.markedSql += text;
  }

  // A ":" before a digit, as in times, refers to nothing.
  bool ReadReference() {
    const auto rest = scanner_.Rest();
    if (rest.front() != u':') return false;
    const bool isRaw = rest.starts_with(u"::");
    const auto name = rest.substr(isRaw ? 2 : 1);
    if (name.empty() || !IsIdentifierStartChar(name.front())) {
      Copy(scanner_.Take(isRaw ? 2 : 1));
      return true;
    }
    const auto end = std::ranges::find_if_not(name, IsIdentifierChar);
    const std::size_t length = end - name.begin();
    const auto value = valueOf_(name.substr(0, length), {scanner_.Quote(), isRaw, dialect_});
    const auto reference = scanner_.Take(length + (isRaw ? 2 : 1));
    if (!value) {
      Copy(reference);
      return true;
    }
    if (!scanner_.Quote() && result_.sql.ends_with(u'-') && value->sql.starts_with(u'-')) {
      result_.sql += u' ';  // Two minus signs would make a comment of the rest.
      result_.markedSql += u' ';
    }
    result_.sql += value->sql;
    result_.markedSql += value->text ? u"?" : value->sql;
    if (value->text) result_.values.push_back(*value->text);
    return true;
  }

  SqlScanner scanner_;
  const SqlDialect dialect_;
  const ZRQueryParameterCallback& valueOf_;
  bool hasOwnQuestionMark_ = false;
  RealizedQuery result_;
};

}  // namespace

RealizedQuery OLEDB_RealizeQuerySQL(std::u16string_view query, const SqlDialect& dialect,
                                    const ZRQueryParameterCallback& valueOf) {
  return QueryReader(query, dialect, valueOf).Read();
}

}  // namespace ZRReuse
