/*
 * Reads a whole script, or a single body, into Procedures by recursive descent. ParseScript runs a
 * Parser over the global code, and each Sub or Function in it gets a Parser of its own on the same
 * tokens and symbols. ReadStatement leads to the method for a statement's first word, and
 * expressions go to the ExpressionParser, which also hands out the slots. ReadBlock leaves the
 * word that ended it to its caller, which takes or refuses it.
 */
#include "platform/script/vbscript/parser.h"

#include <algorithm>
#include <set>

#include "platform/script/vbscript/expression_parser.h"

namespace platform::vbscript {

namespace {

// Reads the statements of one procedure.
class Parser {
 public:
  // The procedures that stand in this one are added to the list. Without a list there may be none.
  Parser(Tokens& tokens, Symbols& symbols, Procedure head, std::vector<Procedure>* inner = nullptr)
      : tokens_(tokens),
        symbols_(symbols),
        expressions_(tokens, symbols),
        procedure_(std::move(head)),
        inner_(inner) {}

  void AddParameter(std::u16string_view name, bool isByValue) {
    procedure_.parameters.push_back({Declare(name).slot, isByValue});
  }

  Procedure ReadWholeText() {
    SkipEmptyStatements();
    if (tokens_.Take(u"Option")) {
      tokens_.Expect(u"Explicit");
      // Set before the body is read, as inner procedures copy it.
      procedure_.isExplicit = true;
    }
    Procedure whole = ReadBody();
    // ReadBlock stops at any word that can end a block, so a stray Loop or Else is refused here.
    if (tokens_.Peek().kind != Token::End) tokens_.FailExpecting(u"a statement");
    return whole;
  }

 private:
  using Action = decltype(Statement::action);

  int Line() const { return tokens_.Peek().line; }
  Expression Read() { return expressions_.Read(); }

  // Names get slots while the body is read, so the count is final only after it. The procedure is
  // moved out, which leaves this parser spent.
  Procedure ReadBody() {
    procedure_.body = ReadBlock();
    procedure_.slotCount = expressions_.SlotCount();
    return std::move(procedure_);
  }

  // --- blocks ----------------------------------------------------------------------------------

  void SkipEmptyStatements() {
    while (tokens_.Peek().kind == Token::LineEnd || tokens_.Is(u":")) tokens_.Next();
  }
  // These words end whichever block is open. The caller checks that the word fits: a Loop inside
  // an open If block makes ExpectEnd fail.
  bool IsAtBlockEnd() const {
    constexpr std::u16string_view kEnds[] = {u"End",  u"Else", u"ElseIf", u"Case",
                                             u"Next", u"Loop", u"Wend"};
    return tokens_.Peek().kind == Token::End ||
           std::ranges::any_of(kEnds, [this](auto word) { return tokens_.Is(word); });
  }
  void ExpectEnd(std::u16string_view word) {
    if (!tokens_.Is(u"End") || !tokens_.Is(word, 1)) {
      tokens_.FailExpecting(u"'End " + std::u16string(word) + u"'");
    }
    tokens_.Position += 2;
  }

  Block ReadBlock() {
    Block block;
    for (SkipEmptyStatements(); !IsAtBlockEnd(); SkipEmptyStatements()) ReadStatement(block);
    return block;
  }
  // Reads what a one-line If runs, up to an Else or the end of the line. Between two colons there
  // may be nothing.
  Block ReadRestOfLine() {
    Block block;
    do {
      if (!expressions_.IsAtStatementEnd()) ReadStatement(block);
    } while (tokens_.Take(u":"));
    return block;
  }
  // The count is raised while the body is read, and ReadExit looks at it to see whether there is a
  // loop to leave.
  Block ReadLoopBody(int& openLoops) {
    const Nesting loop(openLoops, tokens_);
    return ReadBlock();
  }

  void ReadStatement(Block& block) {
    // Statements and expressions share this depth, since their recursion shares one stack.
    const Nesting nesting(expressions_.Depth, tokens_);
    // Kept from the start, for Line gives the line of the next token.
    const int line = Line();
    // ReDim gets the block itself, as ReDim a(1), b(2) makes two statements. A declaration adds
    // none.
    if (tokens_.Take(u"ReDim")) {
      ReadReDims(block, line);
    } else if (!ReadDeclaration()) {
      block.push_back({line, ReadAction()});
    }
    if (!expressions_.IsAtStatementEnd()) tokens_.FailExpecting(u"the end of the statement");
  }

  // --- declarations ----------------------------------------------------------------------------

  Expression Declare(std::u16string_view name) {
    Expression variable = expressions_.NameOf(name);
    // Mere use does not enter a name here, so it may stand above its Dim and keeps the slot it got
    // there.
    if (!declared_.insert(variable.symbol).second) {
      FailSyntax(Line(), u"'" + std::u16string(name) + u"' is declared twice");
    }
    return variable;
  }

  // When the answer is false no token has been taken, so ReadStatement can go on to ReadAction.
  // Public and Private can stand in place of Dim.
  bool ReadDeclaration() {
    if (tokens_.Is(u"Class")) FailSyntax(Line(), u"'Class' is not supported");
    const bool hasScope = tokens_.Take(u"Public") || tokens_.Take(u"Private");
    if (tokens_.Is(u"Sub") || tokens_.Is(u"Function")) {
      ReadInnerProcedure();
      return true;
    }
    const bool isConstant = tokens_.Take(u"Const");
    if (!isConstant && !hasScope && !tokens_.Take(u"Dim")) return false;
    do {
      Declaration declaration{Declare(tokens_.ExpectName()), Line()};
      if (isConstant) {
        tokens_.Expect(u"=");
        declaration.constant = LiteralOf(Read());
      } else if (tokens_.Take(u"(")) {
        declaration.upperBounds = ReadFixedBounds();
      }
      // A declaration belongs to the procedure and not to the block, even inside an If.
      procedure_.declarations.push_back(std::move(declaration));
    } while (tokens_.Take(u","));
    return true;
  }

  // Parentheses are opened, and a plus sign is read as parentheses, so (1) and +1 pass. 1 + 2 is a
  // Binary and fails.
  Value LiteralOf(const Expression& expression) const {
    if (expression.kind == Expression::Parentheses) return LiteralOf(expression.operands[0]);
    if (expression.kind != Expression::Literal) FailSyntax(Line(), u"expected a literal");
    return expression.value;
  }

  Indexes ReadFixedBounds() {
    Indexes bounds;
    for (const Expression& bound : expressions_.ReadList()) {
      const Value value = LiteralOf(bound);
      if (value.Type() != VT_I2 && value.Type() != VT_I4)
        FailSyntax(Line(), u"expected a whole number");
      bounds.push_back(value.ToLong());
    }
    return bounds;
  }

  void ReadReDims(Block& block, int line) {
    const bool preserves = tokens_.Take(u"Preserve");
    do {
      Expression variable = expressions_.ReadName();
      tokens_.Expect(u"(");
      // The bounds may be any expressions here, while ReadFixedBounds demands literals.
      block.push_back({line, ReDim{std::move(variable), expressions_.ReadList(), preserves}});
    } while (tokens_.Take(u","));
  }

  void ReadInnerProcedure() {
    // Only the parser of a whole script has a list, so a Sub inside a Sub fails, as does one in
    // the text of ParseBody.
    if (!inner_) FailSyntax(Line(), u"a Sub or Function must stand by itself in the global script");
    const bool isFunction = tokens_.Is(u"Function");
    tokens_.Next();
    const std::u16string_view name = tokens_.ExpectName();
    // Its own parser gives the procedure fresh slots, declared names and loop counts, so an Exit
    // Do in it cannot mean a loop outside.
    Parser parser(tokens_, symbols_,
                  {.file = procedure_.file,
                   .isExplicit = procedure_.isExplicit,
                   .symbol = &symbols_.Of(name)});
    // The name of a Function is also the variable for its result. Declared before the parameters,
    // it gets slot 0, and a parameter of the same name fails.
    if (isFunction) parser.procedure_.resultSlot = parser.Declare(name).slot;
    if (tokens_.Take(u"(") && !tokens_.Take(u")")) parser.ReadParameters();
    inner_->push_back(parser.ReadBody());
    ExpectEnd(isFunction ? u"Function" : u"Sub");
  }

  void ReadParameters() {
    do {
      // Without either word the parameter is by reference.
      const bool isByValue = !tokens_.Take(u"ByRef") && tokens_.Take(u"ByVal");
      AddParameter(tokens_.ExpectName(), isByValue);
      // Empty parentheses behind a parameter are accepted but not recorded.
      if (tokens_.Take(u"(")) tokens_.Expect(u")");
    } while (tokens_.Take(u","));
    tokens_.Expect(u")");
  }

  // --- actions ---------------------------------------------------------------------------------

  Action ReadAction() {
    if (tokens_.Take(u"If")) return ReadIf();
    if (tokens_.Take(u"Select")) return ReadSelect();
    if (tokens_.Take(u"For")) return tokens_.Take(u"Each") ? Action(ReadForEach()) : ReadFor();
    if (tokens_.Take(u"Do")) return ReadDo();
    // While is left in place, because ReadLoopCondition takes it.
    if (tokens_.Is(u"While")) return ReadWhile();
    if (tokens_.Take(u"With")) return ReadWith();
    if (tokens_.Take(u"Exit")) return ReadExit();
    if (tokens_.Take(u"On")) return ReadOnError();
    if (tokens_.Take(u"Erase")) return Erase{expressions_.ReadName()};
    if (tokens_.Take(u"Call")) return Invocation{expressions_.ReadChain()};

    const bool isSet = tokens_.Take(u"Set");
    if (!tokens_.IsAtName() && !tokens_.Is(u".")) tokens_.FailExpecting(u"a statement");
    Expression chain = expressions_.ReadChain();
    // ReadChain stops before the sign, so x = y = 3 assigns the comparison y = 3 to x. Without the
    // sign or Set the statement is a call.
    if (!isSet && !tokens_.Is(u"=")) return Invocation{expressions_.ReadCallOf(std::move(chain))};
    tokens_.Expect(u"=");
    return Assignment{std::move(chain), Read(), isSet};
  }

  Branch ReadCondition() {
    Branch branch{Line(), {}, {}};
    branch.tests.push_back(Read());
    tokens_.Expect(u"Then");
    return branch;
  }

  If ReadIf() {
    If choice;
    choice.branches.push_back(ReadCondition());
    // Anything behind Then on its line makes this the one-line form, whose End If may be left out.
    // In If a Then If b Then x Else y the inner If takes the Else.
    if (tokens_.Peek().kind < Token::LineEnd) {
      choice.branches.back().body = ReadRestOfLine();
      if (tokens_.Take(u"Else")) choice.branches.push_back({Line(), {}, ReadRestOfLine()});
      if (tokens_.Is(u"End") && tokens_.Is(u"If", 1)) ExpectEnd(u"If");
      return choice;
    }
    choice.branches.back().body = ReadBlock();
    while (tokens_.Take(u"ElseIf")) {
      choice.branches.push_back(ReadCondition());
      choice.branches.back().body = ReadBlock();
    }
    // A branch without tests stands for Else, here as in ReadSelect.
    if (tokens_.Take(u"Else")) choice.branches.push_back({Line(), {}, ReadBlock()});
    ExpectEnd(u"If");
    return choice;
  }

  Select ReadSelect() {
    tokens_.Expect(u"Case");
    Select select{Read(), {}};
    SkipEmptyStatements();
    // The loop ends after Case Else, so a further Case fails at ExpectEnd.
    for (bool isLast = false; !isLast && tokens_.Take(u"Case");) {
      Branch branch{Line(), {}, {}};
      isLast = tokens_.Take(u"Else");
      if (!isLast) {
        do branch.tests.push_back(Read());
        while (tokens_.Take(u","));
      }
      branch.body = ReadBlock();
      select.branches.push_back(std::move(branch));
    }
    ExpectEnd(u"Select");
    return select;
  }

  Block ReadForBody() {
    Block body = ReadLoopBody(openFors_);
    // Next takes no name: in Next i the i fails at the end of ReadStatement.
    tokens_.Expect(u"Next");
    return body;
  }

  For ReadFor() {
    For loop;
    loop.variable = expressions_.ReadName();
    tokens_.Expect(u"=");
    loop.first = Read();
    tokens_.Expect(u"To");
    loop.last = Read();
    // An absent Step becomes the literal 1, so the tree has a step in either case.
    loop.step = tokens_.Take(u"Step")
                    ? Read()
                    : Expression{.kind = Expression::Literal, .value = Value::Whole(1)};
    loop.body = ReadForBody();
    return loop;
  }

  ForEach ReadForEach() {
    ForEach loop;
    loop.variable = expressions_.ReadName();
    tokens_.Expect(u"In");
    loop.collection = Read();
    loop.body = ReadForBody();
    return loop;
  }

  void ReadLoopCondition(Loop& loop) {
    loop.conditionLine = Line();
    loop.isUntil = tokens_.Take(u"Until");
    if (loop.isUntil || tokens_.Take(u"While")) loop.condition = Read();
  }

  Loop ReadDo() {
    Loop loop;
    ReadLoopCondition(loop);
    loop.body = ReadLoopBody(openDos_);
    tokens_.Expect(u"Loop");
    // A condition is looked for behind Loop when Do had none. A plain Do and Loop therefore counts
    // as tested after, with no condition set.
    loop.isTestedAfter = !loop.condition;
    if (loop.isTestedAfter) ReadLoopCondition(loop);
    return loop;
  }

  Loop ReadWhile() {
    Loop loop;
    loop.isDo = false;
    ReadLoopCondition(loop);
    // While does not raise openDos_, so an Exit Do in it means a Do around it and fails without
    // one.
    loop.body = ReadBlock();
    tokens_.Expect(u"Wend");
    return loop;
  }

  With ReadWith() {
    // Braces evaluate from left to right, so the object is read before the block.
    With with{Read(), ReadBlock()};
    ExpectEnd(u"With");
    return with;
  }

  Exit ReadExit() {
    if (openDos_ > 0 && tokens_.Take(u"Do")) return Exit::Do;
    if (openFors_ > 0 && tokens_.Take(u"For")) return Exit::For;
    // resultSlot tells a Function from a Sub, and the word must fit. Global code has no procedure
    // to leave.
    if (!procedure_.isGlobal && tokens_.Take(procedure_.resultSlot ? u"Function" : u"Sub")) {
      return Exit::Procedure;
    }
    FailSyntax(Line(), u"'Exit' names nothing that is open here");
  }

  OnError ReadOnError() {
    tokens_.Expect(u"Error");
    if (tokens_.Take(u"Resume")) {
      tokens_.Expect(u"Next");
      return {true};
    }
    tokens_.Expect(u"GoTo");
    if (tokens_.Peek().text != u"0") tokens_.FailExpecting(u"0");
    tokens_.Next();
    return {false};
  }

  Tokens& tokens_;
  Symbols& symbols_;
  ExpressionParser expressions_;
  Procedure procedure_;
  std::vector<Procedure>* const inner_;
  std::set<const Symbol*> declared_;
  // These count the loops whose bodies are being read; For and For Each share one count.
  int openDos_ = 0, openFors_ = 0;
};

}  // namespace

std::vector<Procedure> ParseScript(std::u16string_view text, std::u16string_view file,
                                   Symbols& symbols) {
  Tokens tokens(text);
  std::vector<Procedure> procedures;
  Parser parser(tokens, symbols, {.file = std::u16string(file), .isGlobal = true}, &procedures);
  Procedure outside = parser.ReadWholeText();
  // The global code comes last in the list, behind the procedures in the order of the text.
  procedures.push_back(std::move(outside));
  return procedures;
}

Procedure ParseBody(std::u16string_view text, std::u16string_view file,
                    std::span<const std::u16string_view> parameters, Symbols& symbols) {
  Tokens tokens(text);
  Parser parser(tokens, symbols, {.file = std::u16string(file)});
  // Declared before the text is read, the parameters take slots 0, 1, 2 in their order. They are
  // passed by value.
  for (const std::u16string_view name : parameters) parser.AddParameter(name, true);
  return parser.ReadWholeText();
}

}  // namespace platform::vbscript
