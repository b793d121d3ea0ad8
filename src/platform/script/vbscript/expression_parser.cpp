/*
 * Builds expression trees from tokens by climbing precedence levels. Read enters ReadOperation,
 * which takes an operand from ReadOperand and joins it with the infix operators behind it that
 * bind strongly enough; operands call back for signs, parentheses and arguments. Nodes with
 * operands come from Make, which limits their height, while Nesting limits the recursion.
 * ReadCallOf depends on lastList_, so it has to follow directly on the ReadChain that made its
 * chain.
 */
#include "platform/script/vbscript/expression_parser.h"

#include <algorithm>

namespace platform::vbscript {

namespace {

using enum Operator;

// The two limits differ: 1 + 2 + 3 returns to the same depth after each term, yet its tree grows
// by a level with every operator.
constexpr int kDeepestNesting = 100, kHighestTree = 1000;
// Both levels fall in gaps of the table below. Not takes comparisons but leaves And, so Not a = b
// And c is (Not (a = b)) And c. A sign takes powers alone, so -a ^ 2 is -(a ^ 2).
constexpr int kNotLevel = 6, kSignLevel = 13;

struct Infix {
  std::u16string_view text;
  Operator op;
  int level;  // Higher levels bind first.
};

constexpr Infix kInfixes[] = {{u"Imp", Imp, 1},
                              {u"Eqv", Eqv, 2},
                              {u"Xor", Xor, 3},
                              {u"Or", Or, 4},
                              {u"And", And, 5},
                              {u"=", Equal, 7},
                              {u"<>", Unequal, 7},
                              {u"><", Unequal, 7},
                              {u"<", Less, 7},
                              {u">", Greater, 7},
                              {u"<=", LessOrEqual, 7},
                              {u"=<", LessOrEqual, 7},
                              {u"Is", Is, 7},
                              {u">=", GreaterOrEqual, 7},
                              {u"=>", GreaterOrEqual, 7},
                              {u"&", Concatenate, 8},
                              {u"+", Add, 9},
                              {u"-", Subtract, 9},
                              {u"Mod", Modulo, 10},
                              {u"\\", DivideWhole, 11},
                              {u"*", Multiply, 12},
                              {u"/", Divide, 12},
                              {u"^", Power, 14}};

const Infix* InfixAt(const Tokens& tokens) {
  const auto found = std::ranges::find_if(kInfixes, [&](auto& i) { return tokens.Is(i.text); });
  return found == std::end(kInfixes) ? nullptr : found;
}

std::optional<Value> TakeLiteral(Tokens& tokens) {
  if (tokens.Peek().kind == Token::Literal) return tokens.Next().value;
  if (tokens.Take(u"True")) return Value(true);
  if (tokens.Take(u"False")) return Value(false);
  if (tokens.Take(u"Empty")) return Value();
  if (tokens.Take(u"Null")) return Value::Null();
  if (tokens.Take(u"Nothing")) return Value::Object(nullptr);
  return std::nullopt;
}

std::vector<Expression> ListOf(Expression first) {
  std::vector<Expression> list;
  list.push_back(std::move(first));
  return list;
}

}  // namespace

Nesting::Nesting(int& depth, const Tokens& tokens) : depth_(depth) {
  // Fails before the count rises, because the destructor does not run for an object whose
  // constructor threw.
  if (depth >= kDeepestNesting) FailSyntax(tokens.Peek().line, u"the script is nested too deeply");
  ++depth;
}

Expression ExpressionParser::Make(Expression::Kind kind, std::vector<Expression> operands) const {
  Expression made{kind, std::move(operands)};
  for (const Expression& inner : made.operands)
    made.height = std::max(made.height, inner.height + 1);
  if (made.height > kHighestTree) FailSyntax(tokens_.Peek().line, u"an expression is too long");
  return made;
}

Expression ExpressionParser::Wrap(Expression::Kind kind, Expression operand) const {
  return Make(kind, ListOf(std::move(operand)));
}

Expression ExpressionParser::NameOf(std::u16string_view name) {
  Symbol& symbol = symbols_.Of(name);
  // The size is read before the insertion, so new names get 0, 1, 2 and a known one keeps its
  // slot.
  const std::size_t slot = slots_.try_emplace(&symbol, slots_.size()).first->second;
  return {.kind = Expression::Name, .symbol = &symbol, .slot = slot};
}

bool ExpressionParser::IsAtStatementEnd() const {
  return tokens_.Peek().kind >= Token::LineEnd || tokens_.Is(u":") || tokens_.Is(u"Else") ||
         tokens_.Is(u"End");
}

Expression ExpressionParser::ReadOperation(int lowestLevel) {
  const Nesting nesting(Depth, tokens_);
  Expression left = ReadOperand();
  for (const Infix* infix; (infix = InfixAt(tokens_)) && infix->level >= lowestLevel;) {
    tokens_.Next();
    auto operands = ListOf(std::move(left));
    // One level higher makes equal operators group from the left: in 9 - 4 - 3 the right side
    // stops at 4, and the loop then subtracts 3 from that result.
    operands.push_back(ReadOperation(infix->level + 1));
    left = Make(Expression::Binary, std::move(operands));
    left.op = infix->op;
  }
  return left;
}

Expression ExpressionParser::ReadOperand() {
  if (tokens_.Take(u"Not")) return Wrap(Expression::Inversion, ReadOperation(kNotLevel));
  if (tokens_.Take(u"+")) return Wrap(Expression::Parentheses, ReadOperation(kSignLevel));
  if (tokens_.Take(u"-")) {
    Expression operand = ReadOperation(kSignLevel);
    const VARTYPE type = operand.value.Type();
    // Folding the sign lets -1 pass where the parser demands a literal, as after Const. In -2 ^ 2
    // the operand is a Binary, so the Negation stays.
    if (operand.kind == Expression::Literal && (type == VT_I2 || type == VT_I4 || type == VT_R8)) {
      return {.kind = Expression::Literal, .value = Negate(operand.value)};
    }
    return Wrap(Expression::Negation, std::move(operand));
  }
  if (tokens_.Take(u"New")) return {.kind = Expression::New, .symbol = ReadName().symbol};
  if (auto value = TakeLiteral(tokens_)) return {.kind = Expression::Literal, .value = *value};
  if (tokens_.Take(u"(")) {
    Expression inner = Wrap(Expression::Parentheses, Read());
    tokens_.Expect(u")");
    return ReadLinks(std::move(inner));
  }
  if (!tokens_.IsAtName() && !tokens_.Is(u".")) tokens_.FailExpecting(u"an expression");
  return ReadChain();
}

Expression ExpressionParser::ReadChain() {
  return ReadLinks(tokens_.Is(u".") ? Expression{Expression::WithObject} : ReadName());
}

// In "Print .Name" the dot begins an argument, for a blank stands before it.
Expression ExpressionParser::ReadLinks(Expression chain) {
  for (;;) {
    const std::size_t position = tokens_.Position;
    const bool mayBeMember = !tokens_.Peek().followsBlank || chain.kind == Expression::WithObject;
    if (mayBeMember && tokens_.Take(u".")) {
      chain = Wrap(Expression::Member, std::move(chain));
      chain.symbol = &symbols_.Of(tokens_.ExpectName());
    } else if (tokens_.Take(u"(")) {
      auto operands = ReadList();
      operands.insert(operands.begin(), std::move(chain));
      chain = Make(Expression::Call, std::move(operands));
      // Set after ReadList, since chains among the arguments set it too: for f(g(1)) it must end
      // at the parenthesis of f.
      lastList_ = position;
    } else {
      return chain;
    }
  }
}

void ExpressionParser::ReadArguments(std::vector<Expression>& arguments) {
  do {
    // An argument can be left out before a comma, so 1, , 3 gives three with a Missing in the
    // middle. After the last comma Read demands an expression.
    arguments.push_back(tokens_.Is(u",") ? Expression{Expression::Missing} : Read());
  } while (tokens_.Take(u","));
}

std::vector<Expression> ExpressionParser::ReadList() {
  std::vector<Expression> list;
  if (!tokens_.Is(u")")) ReadArguments(list);
  tokens_.Expect(u")");
  return list;
}

Expression ExpressionParser::ReadCallOf(Expression chain) {
  // In "Add (a) * 2, b" and in "Add (a)" the parentheses belong to the first argument.
  const bool endsWithOneArgument = chain.kind == Expression::Call && chain.operands.size() == 2;
  // For Add (a) * 2 the chain came as the call Add(a), whose operands are the callee and one
  // argument. The position goes back to the parenthesis, and ReadArguments then reads (a) * 2 as a
  // whole. Reading names again does no harm, as NameOf gives them the same slots. Add (a, b) has
  // three operands and stays as it is.
  if (endsWithOneArgument && (IsAtStatementEnd() || tokens_.Is(u",") || InfixAt(tokens_))) {
    tokens_.Position = lastList_;
    // The temporary takes the callee out first, because the assignment replaces the operands that
    // hold it.
    chain = Expression(std::move(chain.operands.front()));
  }
  if (IsAtStatementEnd()) return chain;
  auto operands = ListOf(std::move(chain));
  ReadArguments(operands);
  return Make(Expression::Call, std::move(operands));
}

}  // namespace platform::vbscript
