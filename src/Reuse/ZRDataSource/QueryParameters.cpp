#include "Reuse/ZRDataSource/QueryParameters.h"

#include <algorithm>

#include "Reuse/Utility/Identifier.h"

namespace ZRReuse {
namespace {

class QueryReader {
 public:
  QueryReader(std::u16string_view query, const SqlDialect& dialect,
              const ZRQueryParameterCallback& valueOf)
      : rest_(query), dialect_(dialect), valueOf_(valueOf) {}

  RealizedQuery Read() {
    while (!rest_.empty()) {
      const std::size_t comment = quote_ ? 0 : CommentLength();
      if (comment > 0) {
        Copy(comment);
      } else if (!ReadReference()) {
        FollowQuotes();
        Copy(quote_ && escapes_ && rest_.front() == u'\\' ? 2 : 1);
      }
    }
    if (hasForeignMark_) result_.values.clear();
    return std::move(result_);
  }

 private:
  void Copy(std::size_t length) {
    const auto text = rest_.substr(0, length);
    result_.sql += text;
    result_.markedSql += text;
    rest_.remove_prefix(text.size());
  }

  std::size_t CommentLength() const {
    const auto upTo = [&](std::u16string_view end, std::size_t start) {
      return std::min(rest_.find(end, start), rest_.size() - end.size()) + end.size();
    };
    if (rest_.starts_with(u"/*")) return upTo(u"*/", 2);
    const bool toEndOfLine =
        rest_.starts_with(u"--") || (dialect_.backslashEscapes && rest_.front() == u'#');
    return toEndOfLine ? upTo(u"\n", 1) : 0;
  }

  void FollowQuotes() {
    const char16_t c = rest_.front();
    if (quote_) {
      if (c == quote_) quote_ = 0;
    } else if (c == u'\'' || c == u'"' || c == u'`') {
      quote_ = c;
      escapes_ = dialect_.backslashEscapes && c != u'`';
    } else if (c == u'[') {
      quote_ = u']';
      escapes_ = false;
    } else if (c == u'?') {
      hasForeignMark_ = true;
    }
  }

  // A ":" before a digit, as in times, refers to nothing.
  bool ReadReference() {
    if (rest_.front() != u':') return false;
    const bool isRaw = rest_.starts_with(u"::");
    const auto name = rest_.substr(isRaw ? 2 : 1);
    if (name.empty() || !IsIdentifierStartChar(name.front())) {
      Copy(isRaw ? 2 : 1);
      return true;
    }
    const auto end = std::ranges::find_if_not(name, IsIdentifierChar);
    const std::size_t length = end - name.begin();
    const auto value = valueOf_(name.substr(0, length), {quote_, isRaw, dialect_});
    if (!value) {
      Copy(length + (isRaw ? 2 : 1));
      return true;
    }
    rest_ = name.substr(length);
    if (!quote_ && result_.sql.ends_with(u'-') && value->sql.starts_with(u'-')) {
      result_.sql += u' ';  // "--" would make a comment of the rest
      result_.markedSql += u' ';
    }
    result_.sql += value->sql;
    result_.markedSql += value->text ? u"?" : value->sql;
    if (value->text) result_.values.push_back(*value->text);
    return true;
  }

  std::u16string_view rest_;
  const SqlDialect dialect_;
  const ZRQueryParameterCallback& valueOf_;
  char16_t quote_ = 0;    // ends what the rest begins in
  bool escapes_ = false;  // a backslash there takes the next character with it
  bool hasForeignMark_ = false;
  RealizedQuery result_;
};

}  // namespace

RealizedQuery OLEDB_RealizeQuerySQL(std::u16string_view query, const SqlDialect& dialect,
                                    const ZRQueryParameterCallback& valueOf) {
  return QueryReader(query, dialect, valueOf).Read();
}

}  // namespace ZRReuse
