/*
 * Gives the operands for fields, parameters, system variables and text controls their names, texts
 * and values. Names are written so that they can stand in an expression again, which
 * CZRRunTimeExpression uses when it takes a whole text for a name. Reading a text control may
 * evaluate further expressions that read other texts, so each reading marks its source as busy and
 * counts the depth on the current thread.
 */
#include "define/Expression/NamedOperands.h"

#include "Reuse/Expression/CZRExpression.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Text/AppendInteger.h"
#include "enum_names.h"
#include "platform/text/locale.h"
#include "platform/text/stored_text.h"
#include "user_texts.h"

namespace ZRDefine {

using ZRReuse::CZRExpression;

std::u16string CExpRecordsetField::GetName() const { return CZRExpression::NameToText(Field.Name); }

bool CExpRecordsetField::IsNumeric() const { return Field.IsNumeric(); }

// --- parameter -------------------------------------------------------------------------------

std::u16string CExpParameterField::GetName() const {
  // The braces are kept, since without them a name shared with a field would find the field.
  return CZRExpression::NameToText(inBraces_ ? u'{' + Parameter.Name.str() + u'}'
                                             : Parameter.Name.str());
}

std::u16string CExpParameterField::GetDisplayText() {
  // GetValue and IsNull choose between slot and parameter in the same way, so text, number and
  // null state agree.
  return ValueSlot ? ValueSlot->DisplayText().str() : Parameter.DisplayText();
}

// --- system variable -------------------------------------------------------------------------

CExpSystemVarField::CExpSystemVarField(ExpressionNames& report, ZRSystemVarType variable,
                                       std::int32_t group)
    : Variable(variable), report_(report), group_(group) {
  report.PrepareGroupPageVar(variable, group);
}

std::u16string CExpSystemVarField::GetName() const {
  const auto name = ZRReuse::FindNameById(ZRReuse::BasicSystemVarNames, Variable);
  if (name.empty()) return {};
  std::u16string text = u"SystemVar(" + std::u16string(name);
  // Group 1 is left out because BindSystemVar assumes it when no number is given. Group 2 ends the
  // text with ",2)".
  if (group_ != 1) {
    text += u',';
    ZRReuse::AppendInteger(text, group_);
  }
  return text += u')';
}

// --- text control ----------------------------------------------------------------------------

namespace {

// Counts the texts that are being read for each other. A very long chain of them would exhaust the
// stack, so it fails with a message.
class NestedReading {
 public:
  NestedReading(TextSource& source, std::u16string_view name)
      : reading_(source.IsBeingRead, true), nested_(depth_, depth_ + 1) {
    constexpr int kMostDepth = 200;
    // The count already includes this reading, so 200 nested ones pass and the 201st throws. Both
    // members are complete by then, so their destructors still run.
    if (depth_ > kMostDepth) throw ZRReuse::CZRException(TextId::ReferencesTooDeep, {name});
  }

 private:
  static inline thread_local int depth_ = 0;
  ZRReuse::ScopedValue<bool> reading_;
  ZRReuse::ScopedValue<int> nested_;
};

}  // namespace

// A text that is being read can't be read again, which ends a circle of texts that show each other.
bool CExpTextControlField::CanRead() const {
  // This test comes first because source_ is the same object as the control, and must not be
  // touched once that is gone.
  if (!control_) return false;
  source_.ReadsItself |= source_.IsBeingRead;
  return !source_.IsBeingRead;
}

double CExpTextControlField::GetValue() {
  if (!CanRead()) return 0;
  const platform::ComPtr kept(control_.get());  // The control's handlers may remove it.
  {
    // The block ends this reading before GetDigits starts its own. Otherwise CanRead would find
    // the source busy, and the text would come back empty.
    const NestedReading reading(source_, name_);
    if (const auto number = source_.SourceNumber()) return *number;
  }
  const auto text = GetDigits();
  if (double number; platform::DoubleOfStoredText(text, number)) return number;
  std::u16string digits;
  // If the text as a whole is no number, other characters are dropped: "EUR 1,234.50" becomes
  // "1234.50" and gives 1234.5.
  for (const char16_t c : text) {
    if (platform::IsDigit(c) || c == u'-' || c == u'.') digits += c;
  }
  return platform::LeadingDouble(digits);
}

std::u16string CExpTextControlField::GetName() const { return CZRExpression::NameToText(name_); }

std::u16string CExpTextControlField::Read(std::u16string (TextSource::*text)()) {
  if (!CanRead()) return {};
  // Being declared before the reading, this reference is released after it, so the busy mark is
  // reset in an object that still exists.
  const platform::ComPtr kept(control_.get());
  const NestedReading reading(source_, name_);
  return (source_.*text)();
}

}  // namespace ZRDefine
