// A text with expressions in it:  Total: [#Sum(Amount):#,##0.00#] yuan
//
// What stands between "[#" and "#]" without being an expression stays as it is written.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "define/Expression/CZRMemoBoxExpression.h"

namespace ZRDefine {

class SummaryCollector;

class CExpressionText {
 public:
  struct Piece {
    std::size_t start, end;  // The range counts in the text and includes "[#" and "#]".
    std::unique_ptr<CZRMemoBoxExpression> expression;
  };

  // An expression that is longer with its marks stays text.
  void Parse(ExpressionNames& names, std::u16string_view text,
             std::size_t longest = std::u16string_view::npos);
  void Clear();
  // Tells that the text was made from a designed one by putting values into it. Expressions in
  // these values are mere text.
  void SetOrigin(std::u16string_view text, std::u16string_view designed);
  const std::u16string& Text() const { return text_; }
  const std::vector<Piece>& Pieces() const { return pieces_; }
  bool IsSingleExpression() const;

  // Builds the text for the current record. A value keeps its colour tag only when the text is
  // nothing but that value.
  std::u16string BuildText() const;
  std::u16string BuildDigits() const;  // It differs as TextSource::SourceDigits does.

  bool UsesPageNumbers() const;  // Such a text shows only on pages.
  // Asks for the summaries, and for the parameters as each instance of a group has them.
  void CollectSummaries(SummaryCollector& collector) const;
  std::vector<CZRField*> CollectFields() const;  // The fields inside of summaries are included.

 private:
  // Puts what the function makes of an expression in its place.
  template <class Show>
  std::u16string WithExpressions(const Show& show) const;

  std::u16string text_;
  std::vector<Piece> pieces_;
  std::u16string madeText_, designedText_;
};

// Answers the text with each {old name} in its expressions renamed, or nothing when it has none.
std::optional<std::u16string> ReplaceBracedNameInText(std::u16string_view text,
                                                      std::u16string_view oldName,
                                                      std::u16string_view newName);

}  // namespace ZRDefine
