// A text with expressions in it:  Total: [#Sum(Amount):#,##0.00#] yuan
//
// What stands between "[#" and "#]" without being an expression stays as it is written.
#pragma once

#include <functional>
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

  // Says what stands in the place of an expression: a value, or another expression.
  struct Written {
    std::u16string text;
    bool isValue = false;
  };
  using Writer = std::function<Written(const Piece&)>;
  // A text that was made of another one. What values hold is text, even if it looks like an
  // expression, so all expressions stand in the part without them.
  struct Made {
    std::u16string text, withoutValues;
  };

  // An expression that is longer with its marks stays text.
  void Parse(ExpressionNames& names, std::u16string_view text,
             std::size_t longest = std::u16string_view::npos);
  void Clear();
  // Tells how the next text was made.
  void SetOrigin(Made made) { made_ = std::move(made); }
  Made With(const Writer& write) const;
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
  // The fields inside of functions are included.
  const std::vector<CZRField*>& CollectFields() const { return fields_; }
  bool LacksValues() const;  // It reads fields, and all of them are null.

 private:
  // Puts what the function makes of an expression in its place.
  template <class Show>
  std::u16string WithExpressions(const Show& show) const;

  std::u16string text_;
  std::vector<Piece> pieces_;
  std::vector<CZRField*> fields_;
  Made made_;
};

// Answers the text with each {old name} in its expressions renamed, or nothing when it has none.
std::optional<std::u16string> ReplaceBracedNameInText(std::u16string_view text,
                                                      std::u16string_view oldName,
                                                      std::u16string_view newName);

}  // namespace ZRDefine
