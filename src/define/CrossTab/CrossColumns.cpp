/*
 * Adds a generated column for a designed one and a key, and makes its controls show generated
 * fields instead of the source's. Add copies the column and its content, gives it a unique name,
 * and then passes each designed control together with its copy to Rebind, which chooses by kind.
 * Field boxes, summaries and texts look up their value in fields_, and hand groups_ a description
 * of how a group sums them up. Texts that have no single generated field are rewritten, operand by
 * operand, over the fields that do exist. The controls of the group sections are copied last.
 */
#include "define/CrossTab/CrossColumns.h"

#include <algorithm>

#include "Reuse/Text/AppendInteger.h"
#include "define/Control/CZRBarcode.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRPictureBox.h"
#include "define/Control/CZRRichTextBox.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Control/CZRSubReport.h"
#include "define/CrossTab/ControlsWithin.h"
#include "define/CrossTab/CountedRecords.h"
#include "define/CrossTab/CountedSummaries.h"
#include "define/Expression/NamedOperands.h"
#include "define/FreeGrid/CZRFreeGrid.h"

namespace ZRDefine {

namespace {

using ZRReuse::CZRExpression;

// A field named Amount gives [#Amount#]. NameToText writes the name as an expression needs it.
std::u16string TextShowing(std::u16string_view field) {
  return u"[#" + CZRExpression::NameToText(field) + u"#]";
}

// The parameter still has its old name, by which rich texts find it.
void RenameParameterReferences(CZRControl& control, std::u16string_view oldName,
                               std::u16string_view newName) {
  // The text is assigned only when the name was found in it.
  const auto renameIn = [&](platform::Text& text) {
    if (auto renamed = ReplaceBracedNameInText(text, oldName, newName)) text = *renamed;
  };
  if (auto* const memo = dynamic_cast<CZRMemoBox*>(&control)) {
    renameIn(memo->Text);
  } else if (auto* const barcode = dynamic_cast<CZRBarcode*>(&control)) {
    renameIn(barcode->Text);
  } else if (auto* const rich = dynamic_cast<CZRRichTextBox*>(&control)) {
    const auto& text = rich->ParsedText().Text();
    // Only the expressions of a rich text are renamed. Each piece is cut from the parsed text,
    // renamed by itself and written back in its place.
    rich->TakeText(*rich, [&](const CExpressionText::Piece& piece) -> CExpressionText::Written {
      platform::Text expression(text.substr(piece.start, piece.end - piece.start));
      renameIn(expression);
      return {expression.str()};
    });
  } else if (auto* const box = dynamic_cast<CZRStaticBox*>(&control)) {
    if (box->Parameter == oldName) box->Parameter = newName;
  } else if (const auto* const grid = dynamic_cast<CZRFreeGrid*>(&control)) {
    for (const auto* const cell : grid->ListCells()) {  // Reports list no boxes of plain cells.
      if (auto* const text = cell->TextBox()) RenameParameterReferences(*text, oldName, newName);
    }
  }
}

}  // namespace

// The colon belongs to the reference, so only a date with a format counts, and a field whose name
// merely begins alike doesn't match.
static std::u16string DateReference(const CZRField& date) { return u"[#" + date.Name.str() + u':'; }

static bool BeginsWithDate(const CZRMemoBox& memo, const CZRField& date) {
  return memo.Text.view().starts_with(DateReference(date));
}

// Only the name is exchanged, and the rest from the colon on is kept. With the date field Day,
// [#Day:dd#] begins with a reference of 6 characters, so the text from position 5, :dd#], follows
// the new name.
void RebindMemoDateReference(CZRMemoBox& memo, const CZRField& date, std::u16string_view newName) {
  if (!BeginsWithDate(memo, date)) return;
  memo.Text =
      u"[#" + std::u16string(newName) + memo.Text.str().substr(DateReference(date).size() - 1);
}

CZRColumn& CrossColumns::Add(const DesignedColumn& designed, const CrossKey& key) {
  CZRColumn& column = *grid_.Columns->Add();
  column.Assign(designed.column.get());
  // Assign has copied the designed name as well, which columns of other keys share, so the new
  // name must come after it.
  column.Name = NewName(designed, key);
  column.ContentCell()->Assign(designed.content.get());
  // A list column belongs to no key. For the others the range of keys is the one that LatestKeys
  // answers right now, so a column must be added before later keys change it.
  if (counted_ && key.kind != ColumnKind::List) {
    const auto [first, end] = fields_.LatestKeys(key.kind);
    counted_->Summaries->AddColumn(column.Name.str(), {SummaryPlace::Group, &designed, first, end});
  }

  const ColumnCopy copy{designed, key, column};
  // Both lists are complete and hold their controls before the first Rebind, so the walk isn't
  // disturbed when RebindSummary changes the kind of a control.
  ForEachCopy(ControlsWithin(*designed.content->Controls),
              ControlsWithin(*column.ContentCell()->Controls),
              [&](auto& original, auto& control) { Rebind(original, control, copy); });
  groups_.CopyGroupSectionControls(copy);
  return column;
}

// The sums of groups find their columns by name, so no two may have the same.
std::u16string CrossColumns::NewName(const DesignedColumn& designed, const CrossKey& key) {
  const auto wanted = designed.column->Name.str() + key.suffix;
  auto name = wanted;
  // If Qty is taken, the next column becomes Qty#2 and the one after it Qty#3. A column without
  // name or suffix becomes #2, since an empty name is not even tried.
  for (int number = 2; name.empty() || !names_.insert(name).second; ++number) {
    name = wanted + u'#' + ZRReuse::IntegerText(number);
  }
  return name;
}

void CrossColumns::Rebind(CZRControl& designed, CZRControl& control, const ColumnCopy& copy) {
  if (auto* const box = dynamic_cast<CZRFieldBox*>(&control)) {
    RebindField(*box, copy);
  } else if (auto* const summary = dynamic_cast<CZRSummaryBox*>(&designed)) {
    RebindSummary(*summary, control, copy);
  } else if (dynamic_cast<ExpressionControl*>(&designed)) {
    // In a list column, pictures and sub-reports keep the names they were designed with. Summaries
    // and texts come before this test, because they may hold a summary there too.
    RebindText(designed, control, copy);
  } else if (copy.key.kind == ColumnKind::List) {
    return;
  } else if (auto* const picture = dynamic_cast<CZRPictureBox*>(&control)) {
    const auto* const field = design_.Grid.Recordset->FieldByName(picture->DataField);
    const auto* const shown = ValueOfField(field, copy).shown;
    // Unlike a field box, which is emptied, a picture without a generated field keeps its designed
    // one.
    if (shown) picture->DataField = shown->Name;
  } else if (auto* const subReport = dynamic_cast<CZRSubReport*>(&control)) {
    RenameParameters(*subReport->Report(), copy.key);
  }
}

// --- fields ----------------------------------------------------------------------------------

CrossValue CrossColumns::ValueOfField(const CZRField* field, const ColumnCopy& copy) const {
  if (!field) return {};
  const auto& column = copy.designed;
  // An item's field shows its sum, or a share if the column has percents. If there is no such
  // value, the plain field for this kind of column is tried below.
  if (IsSummed(*field, column)) {
    const auto value =
        fields_.ValueOf(*design_.Items.OfField(field), column.kind, kSum, column.percents);
    if (value.shown) return value;
  }
  auto* const shown = fields_.FieldFor(*field, column.kind);
  // Groups sum up a numeric field in a total column. Elsewhere they do so only if the key has a
  // field of its own, not if it shows the one that belongs to the whole row.
  const bool isSummed = shown && shown->IsNumeric() &&
                        (column.kind == ColumnKind::Total || shown != fields_.FieldOfRow(*field));
  return {shown, shown, {isSummed ? shown : nullptr}};
}

void CrossColumns::RebindField(CZRFieldBox& box, const ColumnCopy& copy) {
  const auto* const field = design_.Grid.Recordset->FieldByName(box.DataField);
  if (copy.key.kind == ColumnKind::List) return;
  const auto value = ValueOfField(field, copy);
  // A field that the column can't show leaves the box empty. A name that the source doesn't know
  // stays as it is.
  if (field) box.DataField = value.shown ? value.shown->Name : platform::Text();
  AddGroupSum(box, value, design_.Items.OfField(field), copy);
}

void CrossColumns::AddGroupSum(CZRTextBox& box, const CrossValue& value, const CrossItem* item,
                               const ColumnCopy& copy, std::u16string_view format) {
  CrossGroups::Sum sum{box, value.ofGroup};
  // The box's own format comes first. Counts and sums over records otherwise take that of the
  // shown field, and the rest leave the format unset.
  if (!format.empty()) {
    sum.format = format;
  } else if (value.ofGroup.count || value.ofGroup.ofRecords) {
    sum.format = value.shown->Format;
  }
  // A shown field other than the number is a share, and shares don't add up. Rows with 1 of 2 and
  // 1 of 8 show 50% and 12.5%, but their group has 2 of 10, which is 20%. So the group is told the
  // item.
  if (value.shown != value.number) sum.shareOfItem = item;
  groups_.AddGroupSums(copy, sum);
}

// The row has the summary in a field already, so a field box shows it. Other boxes may show the
// same summary in formats of their own.
void CrossColumns::RebindSummary(CZRSummaryBox& designed, CZRControl& control,
                                 const ColumnCopy& copy) {
  // The copy turns into a field box here, so the summary is read from the designed box below, and
  // only the box that ChangeKind answers is used from now on.
  auto& box = static_cast<CZRFieldBox&>(
      control.Parent()->OwnedControls().ChangeKind(control, zrctFieldBox));
  const auto call = ListSummaryCalls(designed)[0];
  const auto value = fields_.ValueOf(call, copy.designed);
  const auto format = OwnFormatIn(copy.designed, designed);
  // A format of its own needs a field of its own, which shows the same value differently.
  auto* const shown =
      value.shown && !format.empty() ? &fields_.ShownAs(*value.shown, format) : value.shown;
  box.DataField = shown ? shown->Name : platform::Text();
  // A value of a single record isn't summed up, even if it is a number.
  AddGroupSum(box, call.displayField ? CrossValue() : value, design_.Items.Of(call), copy, format);
}

// --- texts with expressions ------------------------------------------------------------------

// A memo or barcode that is an item has a generated field in each key. If it is a number, it also
// has one in each subtotal, and in a total that adds the cells up. In other columns its text is
// rewritten over the generated fields.
CrossValue CrossColumns::ValueOfControl(const CZRControl& designed, const ColumnCopy& copy) const {
  const auto* const item = design_.Items.OfControl(designed);
  const auto kind = copy.key.kind;
  if (!item || kind == ColumnKind::List) return {};
  // Texts can't be added up, so an item that isn't a number has a value only in the columns of
  // keys.
  if (!item->isNumeric && kind != ColumnKind::Cross) return {};
  return fields_.ValueOf(*item, kind, kSum, item->isNumeric ? copy.designed.percents : Percents());
}

void CrossColumns::RebindText(CZRControl& designed, CZRControl& control, const ColumnCopy& copy) {
  auto& original = dynamic_cast<ExpressionControl&>(designed);
  const auto& text = original.ParsedText();
  auto* const memo = dynamic_cast<CZRMemoBox*>(&control);
  const CZRField* const date = design_.IsCalendar() ? design_.Roles.horizontal[0].get() : nullptr;
  // Every day has its date, also without records.
  const bool showsDay = memo && date && BeginsWithDate(*memo, *date);
  // A memo that shows the day is rewritten like any other text, even if it is an item, because the
  // field of an item would be empty on days without records.
  const auto value = showsDay ? CrossValue() : ValueOfControl(designed, copy);
  if (value.shown && memo) {
    memo->Text = TextShowing(value.shown->Name);
    return AddGroupSum(*memo, value, design_.Items.OfControl(designed), copy);
  }
  if (value.shown) {
    // What has a value here and is no memo must be a barcode. Groups get no sum for it.
    static_cast<CZRBarcode&>(control).Text = TextShowing(value.shown->Name);
    return;
  }
  // The fields of a list column keep their names, so a text without summaries is right already.
  if (copy.key.kind == ColumnKind::List && !HasSummaries(text)) return;

  // The cast holds because ForEachCopy passes only pairs of the same control type.
  const bool isOneNumber =
      memo && !showsDay && static_cast<CZRMemoBox&>(designed).IsSingleExpression();
  auto& copied = dynamic_cast<ExpressionControl&>(control);
  copied.TakeText(original, RewriterFor(text, isOneNumber, copy).WriterFor(text));
  // A key without records leaves its cell blank instead of showing the text around the values. The
  // day's memo is exempt.
  copied.IsEmptyWithoutValues = copy.key.kind == ColumnKind::Cross && !showsDay;
  if (isOneNumber) {
    // A single number can be summed up or computed anew by the groups. Any other memo is passed to
    // them without a value or an expression.
    AddGroupSum(*memo, text, copy);
  } else if (memo && !showsDay) {
    groups_.AddGroupSums(copy, {*memo});
  }
}

// In a text that is one number, a field outside a summary means the total of the row. So
// Sum(Amount)/Amount is the key's share of it.
ExpressionRewriter CrossColumns::RewriterFor(const CExpressionText& text, bool isOneNumber,
                                             const ColumnCopy& copy) const {
  const auto& column = copy.designed;
  const auto nameOf = [](const CZRField* found, const CZRField& source) {
    return CZRExpression::NameToText(found ? found->Name : source.Name);
  };
  // For example, if the key has an Amount of 30 and the row one of 120, Sum(Amount)/Amount becomes
  // a quotient of two fields, 30/120, or 0.25. In other texts the field means that of the column.
  const auto fieldText = [this, nameOf, isOneNumber, &column](const CZRField& field) {
    const auto* const ofRow = isOneNumber ? fields_.FieldOfRow(field) : nullptr;
    return nameOf(ofRow ? ofRow : fields_.FieldFor(field, column.kind), field);
  };
  const auto summaryText = [this, nameOf, &text, &column](const CExpSummaryFunField& call) {
    // The number is taken and not what is shown, because an expression must not compute with a
    // share.
    const auto* const number = fields_.ValueOf(CallIn(text, call), column).number;
    if (number) return nameOf(number, *number);
    // The row has the summaries of the fields, and the expression is computed of them.
    const ExpressionRewriter argument{[&](const CZRField& field) {
      const auto* const item = design_.Items.OfField(&field);
      const auto* const summary =
          item ? fields_.ValueOf(*item, column.kind, KeySummaryOf(call.Function), column.percents)
                     .number
               : nullptr;
      return nameOf(summary ? summary : fields_.FieldFor(field, column.kind), field);
    }};
    const auto written = argument.Rewrite(*call.Argument);
    // The brackets keep the argument together once the function around it is gone: Sum(A+B)*2 must
    // become (A+B)*2 and not A+B*2.
    return call.Argument->Tokens().size() > 1 ? u'(' + written + u')' : written;
  };
  return {fieldText, summaryText, !column.percents.vertical, true};
}

// --- sums of expressions ---------------------------------------------------------------------

// The other fields have one value for the whole row.
bool CrossColumns::IsSummed(const CZRField& field, const DesignedColumn& column) const {
  const bool isOfRow = column.kind == ColumnKind::Total && design_.MakesRows(field);
  return design_.Items.OfField(&field) && !isOfRow;
}

// The sums of means, extremes and quotients mean nothing, so groups compute these anew.
bool CrossColumns::NeedsGroupSums(const CZRRunTimeExpression& expression,
                                  const CExpressionText& text, const DesignedColumn& column) const {
  const auto isSummary = [](const CExpressionField& operand) {
    return dynamic_cast<const CExpSummaryFunField*>(&operand) != nullptr;
  };
  const auto isSummed = [&](const CExpressionField& operand) {
    const auto* const field = dynamic_cast<const CExpRecordsetField*>(&operand);
    return field && IsSummed(field->Field, column);
  };
  // Quotients show why. Rows with 10/2 and 30/10 give 5 and 3, which add up to 8, while the group
  // as a whole has 40/12. In the column of a key, dividing by a plain field doesn't count as such
  // a case.
  if (DividesBy(expression, isSummary)) return true;
  if (column.kind != ColumnKind::Cross && DividesBy(expression, isSummed)) return true;
  return std::ranges::any_of(ListSummaries(expression), [&](const auto* call) {
    // Any summary that groups don't simply add up, such as one that needs a count or the records,
    // also forces the whole expression to be computed anew.
    const auto sum = fields_.ValueOf(CallIn(text, *call), column).ofGroup;
    return sum.function != zrsfSum || sum.count || sum.ofRecords;
  });
}

ExpressionRewriter CrossColumns::GroupRewriterFor(const CExpressionText& text,
                                                  const ColumnCopy& copy) const {
  // The lambdas hold this rewriter by value, since it ends with this method. They refer to the
  // text and the copy, so the result must be used while both exist.
  const auto ofRow = RewriterFor(text, true, copy);
  const auto fieldText = [this, ofRow, &copy](CZRField& field) {
    const auto name = ofRow.fieldText(field);
    // Fields that are summed become sums over the group's rows. One that has the same value in the
    // whole row stays bare.
    return IsSummed(field, copy.designed) ? u"Sum(" + name + u')' : name;
  };
  const auto summaryText = [this, ofRow, &text, &copy](const CExpSummaryFunField& call) {
    const auto sum = fields_.ValueOf(CallIn(text, call), copy.designed).ofGroup;
    // If the summary has a field for groups, that field decides how they compute it. Otherwise
    // what the row shows for it is added up.
    return sum.field ? groups_.TextOf(sum) : u"Sum(" + ofRow.summaryText(call) + u')';
  };
  return {fieldText, summaryText};
}

void CrossColumns::AddGroupSum(CZRMemoBox& memo, const CExpressionText& text,
                               const ColumnCopy& copy) {
  // The caller has made sure that the memo is a single expression, so the first piece is the whole
  // text.
  const auto& piece = text.Pieces()[0];
  const auto rewriter = RewriterFor(text, true, copy);
  CrossGroups::Sum sum{memo};
  sum.format = rewriter.FormatOf(text, piece);
  const auto* const call = dynamic_cast<const CExpSummaryFunField*>(
      piece.expression->OnlyOperand(CZRExpression::Kind::Function));
  if (call) sum.value = fields_.ValueOf(CallIn(text, *call), copy.designed).ofGroup;
  // Only a memo that is nothing but one summary can use that summary's field. Otherwise groups get
  // an expression: one made of sums if it must be computed anew, or else the row's own, whose
  // results they can add.
  if (!sum.value.field) {
    sum.hasSummaries = NeedsGroupSums(*piece.expression, text, copy.designed);
    sum.expression =
        (sum.hasSummaries ? GroupRewriterFor(text, copy) : rewriter).Rewrite(*piece.expression);
  }
  groups_.AddGroupSums(copy, sum);
}

// --- sub-reports -----------------------------------------------------------------------------

// A sub-report's parameters take the values of the fields that have their names.
void CrossColumns::RenameParameters(CZRReport& child, const CrossKey& key) const {
  for (const auto& parameter : *child.Parameters) {
    const auto oldName = parameter->Name.str();
    // A parameter that matches no field of the source, or whose field keeps its name, is left
    // alone. The others take the generated field's name, so that each column's sub-report reads
    // the value of its own key.
    const auto* const field = design_.Grid.Recordset->FieldByName(oldName);
    const auto* const shown = field ? fields_.FieldFor(*field, key.kind) : nullptr;
    if (!shown || shown->Name.view() == oldName) continue;
    for (const auto& control : child.AllControls()) {
      RenameParameterReferences(*control, oldName, shown->Name);
    }
    parameter->Name = shown->Name;
  }
}

}  // namespace ZRDefine
