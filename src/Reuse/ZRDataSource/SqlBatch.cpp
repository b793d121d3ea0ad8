#include "Reuse/ZRDataSource/SqlBatch.h"

#include "Reuse/Text/Identifier.h"
#include "Reuse/ZRDataSource/SqlScanner.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

using platform::SameName;
using platform::Trim;

bool TakeWord(std::u16string_view& text, std::u16string_view word) {
  const auto rest = text.substr(std::min(word.size(), text.size()));
  if (!platform::StartsWithName(text, word)) return false;
  if (!rest.empty() && IsIdentifierChar(rest.front())) return false;
  text = Trim(rest);
  return true;
}

// A trigger's body holds statements with semicolons, and END stands alone behind the last one.
bool IsUnfinishedTrigger(std::u16string_view statement) {
  statement = Trim(statement);
  if (!TakeWord(statement, u"create")) return false;
  if (!TakeWord(statement, u"temp")) TakeWord(statement, u"temporary");
  if (!TakeWord(statement, u"trigger")) return false;
  return !SameName(Trim(statement.substr(statement.rfind(u';') + 1)), u"end");
}

}  // namespace

std::vector<std::u16string> SplitSqlBatch(std::u16string_view batch) {
  std::vector<std::u16string> statements(1);
  for (SqlScanner scanner(batch, false); !scanner.Rest().empty();) {
    std::u16string& statement = statements.back();
    if (!scanner.TakeComment().empty()) {
      statement += u' ';
    } else if (!scanner.Quote() && scanner.Rest().front() == u';' &&
               !IsUnfinishedTrigger(statement)) {
      scanner.Take(1);
      statements.emplace_back();
    } else {
      statement += scanner.TakeCharacter();
    }
  }
  std::erase_if(statements, [](const auto& statement) { return Trim(statement).empty(); });
  return statements;
}

std::u16string WithoutHashComments(std::u16string_view query, bool backslashEscapes) {
  std::u16string result;
  for (SqlScanner scanner(query, backslashEscapes); !scanner.Rest().empty();) {
    if (const auto comment = scanner.TakeComment(); !comment.empty()) {
      result += comment;
    } else if (!scanner.Quote() && scanner.Rest().front() == u'#') {
      scanner.Take(scanner.Rest().find(u'\n'));
    } else {
      result += scanner.TakeCharacter();
    }
  }
  return result;
}

}  // namespace ZRReuse
