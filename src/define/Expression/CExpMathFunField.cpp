/*
 * Computes mathematical functions from a table whose rows couple a name and its argument limits
 * with a lambda over the argument values. Find looks up a row, and the constructor binds it to the
 * parsed arguments. GetValue checks the number of arguments, evaluates them into a buffer and
 * hands that to the row's lambda, so a wrong number shows only on evaluation, not on construction.
 */
#include "define/Expression/CExpMathFunField.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "Reuse/Messages/CZRException.h"
#include "Reuse/Numbers/Rounding.h"
#include "Reuse/Numbers/TruncateToInteger.h"
#include "define/Recordset/CZRField.h"
#include "platform/text/locale.h"
#include "user_texts.h"

namespace ZRDefine {

using Values = std::span<const double>;

struct MathFunction {
  std::u16string_view name;
  std::size_t fewest, most;  // The function takes so many arguments.
  double (*calculate)(Values);
};

namespace {

constexpr std::size_t kAny = SIZE_MAX;

// The lambdas index v unchecked, and maxArray and minArray dereference what they find, so the
// limits in a row must cover what its lambda reads.
constexpr MathFunction kFunctions[] = {
    {u"round45", 2, 2,
     [](Values v) { return ZRReuse::Round45(v[0], ZRReuse::TruncateToInteger(v[1])); }},
    {u"round465", 2, 2,
     [](Values v) { return ZRReuse::Round465(v[0], ZRReuse::TruncateToInteger(v[1])); }},
    {u"abs", 1, 1, [](Values v) { return std::fabs(v[0]); }},
    {u"acos", 1, 1, [](Values v) { return std::acos(v[0]); }},
    {u"asin", 1, 1, [](Values v) { return std::asin(v[0]); }},
    {u"atan", 1, 1, [](Values v) { return std::atan(v[0]); }},
    {u"atan2", 2, 2, [](Values v) { return std::atan2(v[0], v[1]); }},
    {u"ceil", 1, 1, [](Values v) { return std::ceil(v[0]); }},
    {u"cos", 1, 1, [](Values v) { return std::cos(v[0]); }},
    {u"exp", 1, 1, [](Values v) { return std::exp(v[0]); }},
    {u"floor", 1, 1, [](Values v) { return std::floor(v[0]); }},
    {u"log", 1, 1, [](Values v) { return std::log(v[0]); }},
    {u"maxArray", 2, kAny, [](Values v) { return *std::ranges::max_element(v); }},
    {u"minArray", 2, kAny, [](Values v) { return *std::ranges::min_element(v); }},
    {u"pow", 2, 2, [](Values v) { return std::pow(v[0], v[1]); }},
    {u"round", 1, 1, [](Values v) { return std::round(v[0]); }},
    {u"sin", 1, 1, [](Values v) { return std::sin(v[0]); }},
    {u"sqrt", 1, 1, [](Values v) { return std::sqrt(v[0]); }},
    {u"tan", 1, 1, [](Values v) { return std::tan(v[0]); }},
};

}  // namespace

// The answer points into the static table, so the reference that an operand keeps of it stays
// valid. Null means that no row matches.
const MathFunction* CExpMathFunField::Find(std::u16string_view name) {
  const auto found = std::ranges::find_if(kFunctions, [&](const MathFunction& function) {
    return platform::SameName(function.name, name);
  });
  return found == std::end(kFunctions) ? nullptr : found;
}

// The parameter has been moved from when values_ is sized, so the size comes from arguments_,
// which must stay declared before values_.
CExpMathFunField::CExpMathFunField(const MathFunction& function, Arguments arguments)
    : function_(function), arguments_(std::move(arguments)), values_(arguments_.size()) {}

double CExpMathFunField::GetValue() {
  if (arguments_.size() < function_.fewest || arguments_.size() > function_.most) {
    throw ZRReuse::CZRException(TextId::WrongArguments, {function_.name});
  }
  std::ranges::transform(arguments_, values_.begin(),
                         [](auto& argument) { return argument->Evaluate(); });
  return function_.calculate(values_);
}

bool CExpMathFunField::IsNull() {
  return std::ranges::any_of(arguments_, [](auto& argument) { return argument->HasNullOperand(); });
}

std::u16string CExpMathFunField::GetName() const {
  std::u16string text(function_.name);
  text += u'(';
  for (const auto& argument : arguments_) {
    // This compares pointers, so of two arguments that read alike the second still gets its comma.
    if (argument != arguments_.front()) text += u',';
    text += argument->Text();
  }
  return text += u')';
}

// abs(Amount) can take the format of Amount, but pow(Rate,2) has two arguments and takes none.
CZRField* CExpMathFunField::FormatField() const {
  return arguments_.size() == 1 ? arguments_[0]->OnlyField() : nullptr;
}

}  // namespace ZRDefine
