/*
 * Fills the group sections of the generated grid, one column copy at a time. The constructor pairs
 * each generated group with its designed one and takes out the controls that the column copies
 * bring back. For each copy, CopyGroupSectionControls clones the designed controls and binds them
 * to the fields that CrossFields added last, while AddGroupSums puts a sum where nothing was
 * designed. Both note shares and the divisors of means in the shared GroupPercents.
 * LinkGroupTotals belongs after the last column, since only then is it known which shares still
 * lack a total.
 */
#include "define/CrossTab/CrossGroups.h"

#include <algorithm>

#include "Reuse/Text/NameList.h"
#include "define/Chart/CZRChart.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRMemoBox.h"
#include "define/CrossTab/ControlsWithin.h"
#include "define/CrossTab/CountedRecords.h"
#include "define/CrossTab/CountedSummaries.h"
#include "define/Recordset/RecordCopier.h"
#include "enum_names.h"

namespace ZRDefine {

namespace {

// A section lower than 0.1 counts as hidden even when it is Visible.
bool IsSectionShown(const CZRSection& section) { return section.Visible && section.Height >= 0.1; }

// The footer is preferred. A header serves only if it is shown and does not occupy columns.
// Callers must handle null, which means that the group has no fitting place.
CZRGroupSection* SectionForSums(const CZRGroup& group) {
  if (IsSectionShown(*group.Footer)) return group.Footer.get();
  const bool fits = IsSectionShown(*group.Header) && !group.Header->OccupyColumn;
  return fits ? group.Header.get() : nullptr;
}

// Positions start at 1, and the loop runs backwards because a removal moves the later controls
// down. Going forwards, the control behind a removed one would be skipped.
void RemoveCarriedControls(const CrossLayout& layout, CZRControls& controls) {
  for (auto position = controls.Count(); position > 0; --position) {
    if (layout.ColumnThatCarries(*controls.ItemAt(position))) {
      controls.Remove(platform::Variant(position));
    }
  }
}

// Charts keep the records that the host or a data text has given them.
void CopyRecordsOfCharts(const CZRControls& designed, const CZRControls& copies) {
  ForEachCopy(ControlsWithin(designed), ControlsWithin(copies), [](auto& original, auto& copy) {
    auto* const chart = dynamic_cast<CZRChart*>(&original);
    if (!chart || chart->Recordset->RecordCount() == 0) return;
    CZRRecordset& records = *static_cast<CZRChart&>(copy).Recordset;
    records.PrepareData();
    RecordCopier(*chart->Recordset, records).Copy(0, chart->Recordset->RecordCount());
  });
}

// The answer is null for a box without an argument as well as for one whose argument is more than
// a single field.
CZRField* OnlyFieldOf(CZRSummaryBox& box) {
  const auto argument = box.DescribeSummary().Argument;
  return argument ? argument->OnlyField() : nullptr;
}

}  // namespace

platform::Text OwnFormatIn(const DesignedColumn& column, CZRSummaryBox& designed) {
  // A format equal to the field's is taken as inherited. With 0.00 in both the field and the box,
  // a percentage column gets an empty format, while a box with 0.0 keeps its own there too.
  const auto* const field = OnlyFieldOf(designed);
  const bool showsOther = column.percents.horizontal || column.percents.vertical ||
                          designed.DescribeSummary().DisplayField;
  return showsOther && field && designed.Format == field->Format ? platform::Text()
                                                                 : designed.Format;
}

CrossGroups::CrossGroups(const CrossDesign& design, const CrossFields& fields,
                         CZRDetailGrid& generated, GroupPercents& percents, CountedRecords* counted)
    : design_(design), fields_(fields), percents_(percents), counted_(counted) {
  for (const auto& group : *generated.Groups) {
    const auto& designed =
        groups_.emplace_back(Group{design.Grid.Groups->ItemAt(group->Position()), group}).designed;
    // Charts are matched with their copies while both sections still hold the same controls, so
    // this has to come before the removals below.
    CopyRecordsOfCharts(*designed->Header->Controls, *group->Header->Controls);
    CopyRecordsOfCharts(*designed->Footer->Controls, *group->Footer->Controls);
    RemoveCarriedControls(design.Layout, *group->Footer->Controls);
    RemoveCarriedControls(design.Layout, *group->Header->Controls);
  }
}

// --- sums that nobody designed ---------------------------------------------------------------

bool CrossGroups::HasAlignedControl(const CZRGroupSection& section,
                                    const DesignedColumn& column) const {
  // Being aligned by either name is enough. A control in a hidden section does not count, so it
  // doesn't keep the column from getting an automatic sum.
  return IsSectionShown(section) && std::ranges::any_of(*section.Controls, [&](const auto& c) {
           return design_.Layout.FindColumn(c->AlignColumn) == &column ||
                  design_.Layout.FindColumn(c->AlignColumnEx) == &column;
         });
}

void CrossGroups::AddGroupSums(const ColumnCopy& copy, const Sum& sum) {
  if (!design_.Settings.GroupAutoSum || copy.key.kind == ColumnKind::List) return;
  if (sum.model.Parent()->HoldingControl()) return;  // What a free grid shows is not summed up.
  for (const auto& [designed, generated] : groups_) {
    auto* const section = SectionForSums(*generated);
    // The place for the sum is sought in the generated group, but existing controls in the
    // designed one, because the constructor has already taken them out of the generated sections.
    // One in either section suppresses the sum in both.
    if (!section || HasAlignedControl(*designed->Footer, copy.designed) ||
        HasAlignedControl(*designed->Header, copy.designed)) {
      continue;
    }
    // Under texts an empty box continues the column's line and colour.
    const auto kind = sum.hasSummaries                             ? zrctMemoBox
                      : sum.value.field || !sum.expression.empty() ? zrctSummaryBox
                                                                   : zrctStaticBox;
    // An expression with summaries of its own needs a memo box to evaluate it, whereas a summary
    // box adds up a field or a plain expression.
    auto* const control = section->Controls->Add(kind);
    DressLike(static_cast<CZRTextBox&>(*control), *section, copy, sum.model);
    if (auto* const memo = dynamic_cast<CZRMemoBox*>(control)) {
      // The format follows the expression behind a colon: Sum(A) with the format 0.0 becomes
      // [#Sum(A):0.0#], and without a format it is [#Sum(A)#].
      const auto format = sum.format.empty() ? sum.format : u':' + sum.format;
      memo->Text = u"[#" + sum.expression + format + u"#]";
    } else if (auto* const box = dynamic_cast<CZRSummaryBox*>(control)) {
      box->DataField = sum.expression;
      box->Format = sum.format;
      // SumUp replaces the expression that was just stored, so a value's field wins over an
      // expression if both are given.
      if (sum.value.field) {
        SumUp(*box, *generated, sum.value);
      } else if (counted_) {
        counted_->Summaries->LeaveToRows(*box);
      }
      // This comes last, because a share replaces the format that was set above with that of
      // percentages.
      if (sum.shareOfItem) ShowAsShare(*box, *generated, *sum.shareOfItem, copy.key);
    }
  }
}

// A summary of records takes precedence over the field, since the values of the rows would not add
// up to it. It brings its own argument, function and N.
void CrossGroups::SumUp(CZRSummaryBox& box, CZRGroup& group, const GroupSum& sum) {
  if (sum.ofRecords) {
    const SummaryItem summary = sum.ofRecords->Describe();
    box.DataField = summary.Argument->Text();
    box.SummaryFun = summary.Function;
    box.RankNo = static_cast<std::int32_t>(summary.N);
    return;
  }
  box.DataField = ZRReuse::CZRExpression::NameToText(sum.field->Name);
  box.SummaryFun = sum.function;
  // A mean is not averaged again. Cells with means of 10 over 3 records and 30 over 1 have the
  // sums 30 and 30, so the group shows 60 / 4 = 15 and not 20. The box therefore holds the sum,
  // and it is filed as a share under the name of the count's field, whose group total divides it.
  if (sum.count) percents_.Of(group, sum.count->Name.str()).shares.emplace_back(&box);
}

// This is the counterpart of SumUp for expressions, and both must choose alike or a text and a box
// would differ for the same value.
std::u16string CrossGroups::TextOf(const GroupSum& sum) const {
  if (sum.ofRecords) return sum.ofRecords->Text;
  const auto call = [](ZRSummaryFun function, const CZRField& field) {
    return std::u16string(ZRReuse::FindNameById(ZRReuse::ZRSummaryFunNames, function)) + u'(' +
           ZRReuse::CZRExpression::NameToText(field.Name) + u')';
  };
  const auto text = call(sum.function, *sum.field);
  // The parentheses keep a mean together inside a larger expression. With a sum of 60 and a count
  // of 4, 120/(60/4) is 8, while 120/60/4 would be 0.5.
  return sum.count ? u'(' + text + u'/' + call(zrsfSum, *sum.count) + u')' : text;
}

void CrossGroups::DressLike(CZRTextBox& box, const CZRGroupSection& section, const ColumnCopy& copy,
                            CZRTextBox& model) const {
  // Assign has to come first, since the lines below replace what the model brings along from its
  // cell, such as its docking and its column.
  box.Assign(&model);
  box.Dock = zrdsNone;
  box.AlignColumn = copy.column.Name;
  if (design_.Grid.ShowColLine) {
    // The box draws the grid's column line as its right border, and its other borders are dropped.
    // If the model had a right border, the widths add up, so 1 and 2 make 3, and the model's
    // colour stays. Otherwise the line has the grid's colour.
    const bool hasOwnLine = (model.BorderStyles() & zrbsDrawRight) && model.BorderWidth() > 0;
    box.BorderStyles() = zrbsDrawRight;
    box.BorderWidth() = design_.Grid.ColLineWidth() + (hasOwnLine ? model.BorderWidth() : 0);
    if (!hasOwnLine) box.BorderColor() = design_.Grid.ColLineColor();
  }
  const auto& cell = *copy.column.ContentCell();
  // Among several controls the box keeps the model's place and height. A single one stands for the
  // whole cell, so its sum fills the section's height and may carry on the cell's colour.
  if (cell.Controls->Count() > 1) return;
  box.Top = 0;
  box.Height = section.Height;
  box.Anchor = static_cast<ZRAnchorStyles>(zrasLeft | zrasTop | zrasBottom);
  // A section with a colour of its own keeps it, for the cell's colour is used only on a white
  // one.
  if (cell.BackColor != ZRReuse::kWhite && section.BackColor == ZRReuse::kWhite) {
    box.BackStyle = zrbkNormal;
    box.BackColor = cell.BackColor;
  }
}

// --- designed controls -----------------------------------------------------------------------

void CrossGroups::CopyGroupSectionControls(const ColumnCopy& copy) {
  // Controls of list columns were never taken out of the generated sections, so copying them here
  // would double them.
  if (copy.key.kind == ColumnKind::List) return;
  const auto copyControls = [&](const CZRGroupSection& designed, CZRGroupSection& generated) {
    if (!IsSectionShown(generated)) return;
    for (const auto& control : *designed.Controls) {
      // Each control is copied only for the column that carries it, so one that is aligned with
      // two columns still appears once for each key.
      if (design_.Layout.ColumnThatCarries(*control) != &copy.designed) continue;
      CopyControl(*control, generated, copy);
    }
  };
  for (const auto& [designed, generated] : groups_) {
    copyControls(*designed->Footer, *generated->Footer);
    copyControls(*designed->Header, *generated->Header);
    // Subtotal columns are copied under new names, so a header that occupies such a column must
    // list the copy too. The names are appended behind semicolons, and the designed ones stay in
    // the list.
    if (copy.key.kind != ColumnKind::Subtotal || !designed->Header->OccupyColumn) continue;
    const auto columnOf = [this](auto name) { return design_.Layout.FindColumn(name); };
    for (const auto* const column :
         ZRReuse::FindNamed(designed->Header->OccupiedColumns, columnOf)) {
      if (column != &copy.designed) continue;
      auto& occupied = generated->Header->OccupiedColumns;
      occupied = occupied.str() + u';' + copy.column.Name.str();
    }
  }
}

void CrossGroups::CopyControl(CZRControl& designed, CZRGroupSection& section,
                              const ColumnCopy& copy) {
  auto* const control = section.Controls->Add(designed.ControlType);
  control->Assign(&designed);
  // A name of the column being copied becomes that of the copy. Another designed column's name
  // gets the key's suffix, so with _2 the name ColB turns into ColB_2, and both alignments stay
  // within the same key. Names that the layout doesn't know are left alone.
  for (auto* const name : {&control->AlignColumn, &control->AlignColumnEx}) {
    if (design_.Layout.FindColumn(*name) == &copy.designed) {
      *name = copy.column.Name;
    } else if (design_.Layout.FindColumn(*name)) {
      *name = name->str() + copy.key.suffix;
    }
  }
  ForEachCopy(
      ControlsWithin(designed), ControlsWithin(*control),
      [&](auto& original, auto& copied) { Rebind(original, copied, *section.Group(), copy); });
}

// Controls of other types keep what Assign gave them. The field box looks its name up in the
// source's recordset, because DataField still holds the designed name here, and a name that is no
// field there stays.
void CrossGroups::Rebind(CZRControl& designed, CZRControl& control, CZRGroup& group,
                         const ColumnCopy& copy) {
  if (auto* const summary = dynamic_cast<CZRSummaryBox*>(&control)) {
    RebindSummary(static_cast<CZRSummaryBox&>(designed), *summary, group, copy);
  } else if (auto* const original = dynamic_cast<ExpressionControl*>(&designed)) {
    const auto& text = original->ParsedText();
    dynamic_cast<ExpressionControl&>(control).TakeText(*original,
                                                       RewriterFor(text, copy).WriterFor(text));
  } else if (auto* const box = dynamic_cast<CZRFieldBox*>(&control)) {
    const auto* const field = design_.Grid.Recordset->FieldByName(box->DataField);
    if (field) box->DataField = SummedName(*field, copy.designed);
  }
}

std::u16string CrossGroups::SummedName(const CZRField& field, const DesignedColumn& column) const {
  const auto* const item = design_.Items.OfField(&field);
  const auto* const sum =
      item ? fields_.ValueOf(*item, column.kind, kSum, column.percents).number : nullptr;
  const auto* const found = sum ? sum : fields_.FieldFor(field, column.kind);
  return found ? found->Name.str() : field.Name.str();
}

ExpressionRewriter CrossGroups::RewriterFor(const CExpressionText& text, const ColumnCopy& copy) {
  using ZRReuse::CZRExpression;
  const auto& column = copy.designed;
  const auto nameOf = [this, &column](const CZRField& field) {
    return CZRExpression::NameToText(SummedName(field, column));
  };
  // Outside of summaries, a field that stands for the whole row goes before that of the current
  // key. Arguments of summaries use nameOf alone, since they add up the values of the key.
  const auto fieldText = [this, nameOf](const CZRField& field) {
    const auto* const ofRow = fields_.FieldOfRow(field);
    return ofRow ? CZRExpression::NameToText(ofRow->Name) : nameOf(field);
  };
  const auto summaryText = [this, nameOf, &text, &copy](const CExpSummaryFunField& call) {
    const auto& column = copy.designed;
    const auto described = CallIn(text, call);
    const auto coverage = design_.Coverage.Of(described, {SummaryPlace::Group, &column});
    // A summary of records keeps its name, because its result does not come from the fields of the
    // rows.
    if (coverage.IsOfRecords()) return call.GetName();
    const bool areValues = coverage.counted == Coverage::Values;
    // For counts of rows or numbers the value stays empty on purpose, so the call is kept and just
    // the fields in its argument are renamed.
    const auto sum = areValues ? fields_.ValueOf(described, column).ofGroup : GroupSum();
    if (sum.field) return TextOf(sum);
    return WithArgument(call, ExpressionRewriter{nameOf}.Rewrite(*call.Argument));
  };
  return {fieldText, summaryText, !column.percents.vertical};
}

void CrossGroups::RebindSummary(CZRSummaryBox& designed, CZRSummaryBox& box, CZRGroup& group,
                                const ColumnCopy& copy) {
  const auto& column = copy.designed;
  // The first call is read without a check, so a summary box is expected to describe at least one.
  const auto call = ListSummaryCalls(designed)[0];
  const auto coverage = design_.Coverage.Of(call, {SummaryPlace::Group, &column});
  // Where rows or numbers are counted, the value stays empty, and the branches below then rewrite
  // the argument instead of summing a field.
  const bool isOfRows = coverage.counted == Coverage::Rows || coverage.counted == Coverage::Numbers;
  const auto value = isOfRows ? CrossValue() : fields_.ValueOf(call, column);
  if (coverage.IsOfRecords()) {
    box.DataField = designed.DataField;
  } else if (value.ofGroup.field) {
    SumUp(box, group, value.ofGroup);
  } else if (call.argument) {
    const ExpressionRewriter rewriter{[&](const CZRField& field) {
      return ZRReuse::CZRExpression::NameToText(SummedName(field, column));
    }};
    box.DataField = rewriter.Rewrite(*call.argument);
  }
  // The tag keeps the designed text, since DataField may name a generated field by now.
  box.Tag = designed.DataField;
  box.Format = OwnFormatIn(column, designed);
  const auto* const item =
      value.shown ? design_.Items.Of(call) : design_.Items.OfField(OnlyFieldOf(designed));
  // If the field that cells show is the plain number itself, the column has no share for this
  // value, so the group shows none either. A call without a value still becomes a share when its
  // argument is a field with an item.
  const bool isShare = column.percents.horizontal && (!value.shown || value.shown != value.number);
  if (item && isShare) ShowAsShare(box, group, *item, copy.key);
}

// --- shares ----------------------------------------------------------------------------------

void CrossGroups::ShowAsShare(CZRSummaryBox& box, CZRGroup& group, const CrossItem& item,
                              const CrossKey& key) {
  box.Format = design_.Settings.PercentFormat;
  // Shares and totals of an item meet under the name of its total field, or under the item's own
  // name if no such field was made. Boxes of total columns are the divisors, and those of the
  // other columns are divided by them.
  const auto* const total = fields_.ValueOf(item, ColumnKind::Total).number;
  auto& boxes = percents_.Of(group, total ? total->Name.str() : item.name);
  (key.kind == ColumnKind::Total ? boxes.totals : boxes.shares).emplace_back(&box);
}

void CrossGroups::LinkGroupTotals() {
  percents_.ForEach([](GroupPercents::Boxes& boxes, const std::u16string& totalField) {
    // A group whose total column already shows the sum needs no second box.
    if (!boxes.group || !boxes.totals.empty()) return;
    CZRGroupSection* section = SectionForSums(*boxes.group);
    if (!section) section = boxes.group->Header.get();  // The shares were designed in it.
    auto& box = static_cast<CZRSummaryBox&>(*section->Controls->Add(zrctSummaryBox));
    // The name under which the shares were filed is itself the field to add up. For a mean that is
    // the count, so its divisor is made here in the same way as the total of a percentage.
    box.DataField = ZRReuse::CZRExpression::NameToText(totalField);
    box.Visible = 0;
    boxes.totals.emplace_back(&box);
  });
}

}  // namespace ZRDefine
