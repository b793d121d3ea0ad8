/*
 * Turns the designed column titles into those of the generated grid, one key at a time, with their
 * values fixed for the source's current record. The constructor empties the grid's columns and
 * titles and gathers the chains of group titles whose texts tell keys apart. Copy then walks down
 * the designed titles and either opens a new copy or puts the columns under the latest one. Both
 * Copy and IsSubtotalBreak compare with the texts remembered from earlier keys, so keys must come
 * in their final order, each with its record loaded first.
 */
#include "define/CrossTab/CrossTitles.h"

#include <algorithm>

#include "Reuse/Format/ColorTag.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRPictureBox.h"
#include "define/Control/CZRRichTextBox.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Control/CZRSummaryBox.h"
#include "define/CrossTab/ControlsWithin.h"
#include "platform/text/accents.h"

namespace ZRDefine {

namespace {

bool IsText(const CZRControl& control) {
  const auto kind = control.ControlType;
  return kind == zrctStaticBox || kind == zrctFieldBox || kind == zrctMemoBox ||
         kind == zrctRichTextBox;
}

// Keys are told apart by a title that is one text, or one free grid of texts. Of other titles the
// answer is empty.
ControlList TextsOf(const DesignedTitle& title) {
  const auto& controls = *title.cell->Controls;
  if (controls.Count() != 1) return {};
  auto texts = ControlsWithin(controls);
  const bool areTexts = std::ranges::all_of(texts, [](auto& text) { return IsText(*text); });
  return areTexts ? texts : ControlList();
}

// The line break after each text keeps different divisions apart: "ab" and "c" must not read like
// "a" and "bc". The cast to a text box relies on TextsOf, which lets only the four kinds of IsText
// through.
std::u16string ShownBy(const ControlList& texts) {
  std::u16string shown;
  for (const auto& text : texts) {
    auto* const rich = dynamic_cast<CZRRichTextBox*>(text.get());
    shown += rich ? rich->CurrentText()->Content.Text
                  : static_cast<CZRTextBox&>(*text).DisplayText().str();
    shown += u'\n';
  }
  return shown;
}

const DesignedTitle* FirstHolding(const std::vector<DesignedTitle>& titles, ColumnKind kind) {
  const auto found = std::ranges::find_if(titles, [&](auto& title) { return title.Holds(kind); });
  return found == titles.end() ? nullptr : &*found;
}

// The copy loses its data field first, so that it no longer follows the records. Without a field
// it gets no new picture.
void FixPicture(CZRPictureBox& picture, CZRField* field) {
  picture.DataField = {};
  if (!field) return;
  if (field->FieldType() == zrftBinary) {
    const auto bytes = field->Bytes();
    return picture.SetPicture(
        CZRPicture::Create({reinterpret_cast<const char*>(bytes.data()), bytes.size()}).get());
  }
  const auto text = field->DisplayText().str();
  if (text.empty()) return;
  // The test begins at the second character, so "-3" is an index like "3", while "3.png" names a
  // file. It needs the check for an empty text above.
  if (std::all_of(text.begin() + 1, text.end(), platform::IsDigit)) {
    picture.ImageIndex = field->AsInteger();
  } else {
    picture.ImageFile = text;
  }
}

// Puts the values into a title's text and leaves its summaries, which cover records that have not
// been read yet. A field beside a summary becomes its number.
void FixText(ExpressionControl& designed, ExpressionControl& copy) {
  const auto& text = designed.ParsedText();
  if (auto* const memo = dynamic_cast<CZRMemoBox*>(&designed)) {
    const platform::Text shown = memo->DisplayText();
    // A memo that shows something else than its parsed text yields was given that text by a
    // handler. It is taken over as it is, since evaluating the expressions again would lose it.
    const bool isOfHandler = shown.view() != platform::JoinAccents(text.BuildText());
    if (isOfHandler)
      return static_cast<CZRMemoBox&>(copy).SetMadeText({shown.str(), memo->Text.str()});
  }
  // A negative number gets parentheses, so that a minus in front of the field doesn't meet a
  // second one.
  const auto numberOf = [](CZRField& field) {
    const auto number = platform::FixedText(field.AsFloat(), 9);
    return field.AsFloat() < 0 ? u'(' + number + u')' : number;
  };
  // Summaries are answered by their own text. Without this second function the rewriter would also
  // turn the fields in their arguments into numbers.
  const ExpressionRewriter rewriter{numberOf, [](const auto& call) { return call.GetName(); }};
  copy.TakeText(designed, [&](const CExpressionText::Piece& piece) -> CExpressionText::Written {
    // One summary is enough to keep the whole piece an expression; other pieces become their
    // present value.
    if (!ListSummaries(*piece.expression).empty()) return {rewriter.Rewrite(text, piece)};
    const auto value = piece.expression->GetDisplayText();
    // A colour tag colours a text that is nothing but this value.
    return {text.IsSingleExpression() ? value : std::u16string(ZRReuse::WithoutColorTag(value)),
            true};
  });
}

}  // namespace

CrossTitles::CrossTitles(const CrossDesign& design, CrossColumns& columns, CZRDetailGrid& generated)
    : design_(design), columns_(columns), grid_(generated) {
  grid_.ClearColumns();
  grid_.ClearGroupTitles();
  for (const auto& top : design.Layout.Titles) {
    if (!top.Holds(ColumnKind::Cross)) continue;
    auto& chain = chains_.emplace_back();
    // The walk counts on each title over cross columns being a column's own title or having such a
    // title below it. Titles without comparable texts are passed over, so a chain may be shorter
    // than the way down, or empty.
    for (auto* title = &top; !title->column;
         title = FirstHolding(title->below, ColumnKind::Cross)) {
      if (auto texts = TextsOf(*title); !texts.empty()) chain.push_back({title, std::move(texts)});
    }
  }
  if (chains_.empty()) return;
  subtotalDepth_ = std::ranges::count_if(
      chains_[0], [](const Level& level) { return level.title->Holds(ColumnKind::Subtotal); });
}

bool CrossTitles::IsSubtotalBreak() {
  if (chains_.size() != 1) return false;
  // At least one level is compared, but no more than there are. With years over months and
  // subtotals under the year only, the depth is 1: a new month is no break, a new year is one. An
  // empty chain never breaks.
  const auto levels = std::min(std::max<std::size_t>(subtotalDepth_, 1), chains_[0].size());
  return std::ranges::any_of(std::span(chains_[0]).first(levels), [](const Level& level) {
    return level.text != ShownBy(level.controls);
  });
}

// --- the layout ------------------------------------------------------------------------------

void CrossTitles::Copy(const CrossKey& key) {
  for (const auto& title : design_.Layout.Titles) {
    CopyTitleCell(title, *grid_.ColumnTitle->TitleCells, key, true);
  }
}

void CrossTitles::CopyTitleCell(const DesignedTitle& title, CZRColumnTitleCells& target,
                                const CrossKey& key, bool mayMerge) {
  if (!title.Holds(key.kind)) return;
  if (title.column) {
    // Columns are never shared: each key gets a new one, whatever its title reads.
    const platform::ComPtr cell(columns_.Add(*title.column, key).TitleCell());
    target.TakeCell(*cell);
    return CopyTitleContent(*title.cell, *cell, key);
  }
  // Below a newly opened title nothing may merge. If May 2024 follows May 2023, the year is new,
  // so May needs a new copy although it reads the same.
  platform::ComPtr cell(mayMerge ? FindShared(title, key) : nullptr);
  const bool isShared = cell != nullptr;
  if (!isShared) {
    cell = target.AddGroup(u"", u"");
    CopyTitleContent(*title.cell, *cell, key);
    cell->SetName(std::u16string(title.cell->Name()) + key.suffix);
    // Only cross keys set the remembered text, so the next key is compared with the key before it
    // and not with a subtotal between them.
    auto* const level = key.kind == ColumnKind::Cross ? LevelOf(title) : nullptr;
    if (level) level->text = ShownBy(level->controls);
  }
  // A total's new copy isn't remembered, so keys that follow totals at the front don't join it.
  if (key.kind == ColumnKind::Cross || key.kind == ColumnKind::Subtotal) {
    latestCopies_[&title] = cell;
  }
  for (const auto& below : title.below) CopyTitleCell(below, *cell->SubTitles(), key, isShared);
}

// Answers the copy of a group title that the key's columns join, or null when they need their own.
CZRColumnTitleCell* CrossTitles::FindShared(const DesignedTitle& title, const CrossKey& key) {
  const auto ifItReads = [&](const Level& level, const ControlList& texts) {
    const bool readsSame = !texts.empty() && level.text == ShownBy(texts);
    return readsSame ? latestCopies_[level.title].get() : nullptr;
  };
  // A title without a level has no text to compare, so each key gets its own copy of it.
  if (key.kind == ColumnKind::Cross) {
    const auto* const level = LevelOf(title);
    return level ? ifItReads(*level, level->controls) : nullptr;
  }
  // Subtotals and totals stay under a title that they share with the columns before them.
  if (key.kind != ColumnKind::Subtotal || title.Holds(ColumnKind::Cross)) {
    // If the title has no copy yet, as with totals at the front, the map yields null and a new one
    // is opened.
    return latestCopies_[&title].get();
  }
  // A subtotal's own top title can still join the cross title beside it when both read the same:
  // if the latest copy there reads "2023" and so does this title, the subtotal's columns go under
  // it.
  const bool isTop = !title.cell->SupCell() && !chains_.back().empty() &&
                     !chains_.back()[0].title->cell->SupCell();
  return isTop ? ifItReads(chains_.back()[0], TextsOf(title)) : nullptr;
}

// The answer points into the chains, which don't change after the constructor. It is null for a
// title that is in none of them.
CrossTitles::Level* CrossTitles::LevelOf(const DesignedTitle& title) {
  for (auto& chain : chains_) {
    const auto level = std::ranges::find(chain, &title, &Level::title);
    if (level != chain.end()) return &*level;
  }
  return nullptr;
}

// --- what a title shows ----------------------------------------------------------------------

void CrossTitles::CopyTitleContent(CZRColumnTitleCell& designed, CZRColumnTitleCell& copy,
                                   const CrossKey& key) const {
  copy.AssignWithoutSubTitles(designed);
  ForEachCopy(ControlsWithin(*designed.Controls), ControlsWithin(*copy.Controls),
              [&](auto& original, auto& control) { FixContent(original, control, key); });
}

void CrossTitles::FixContent(CZRControl& designed, CZRControl& control, const CrossKey& key) const {
  // This test must come before the one for text boxes. A memo box is both, and as a static box it
  // would lose its summaries.
  if (auto* const original = dynamic_cast<ExpressionControl*>(&designed)) {
    FixText(*original, dynamic_cast<ExpressionControl&>(control));
  } else if (dynamic_cast<CZRSummaryBox*>(&control)) {
    return;  // It covers the records below the title.
  } else if (auto* const box = dynamic_cast<CZRTextBox*>(&designed)) {
    // A static box has no data field, so its text stays when other records become current. From
    // here on the replaced control must not be used, only the new one.
    auto& fixed = static_cast<CZRStaticBox&>(
        control.Parent()->OwnedControls().ChangeKind(control, zrctStaticBox));
    const auto* const fieldBox = dynamic_cast<CZRFieldBox*>(box);
    // The field itself holds just the first day of the period, so a box for it shows the caption
    // instead.
    const bool showsPeriod = !key.periodCaption.empty() && fieldBox &&
                             fieldBox->DataField == design_.Settings.HCrossFields;
    fixed.Text = showsPeriod ? platform::Text(key.periodCaption) : box->DisplayText();
  } else if (auto* const picture = dynamic_cast<CZRPictureBox*>(&control)) {
    // A picture without a data field is the same for all keys and stays as it was assigned.
    if (picture->DataField.empty()) return;
    FixPicture(*picture, design_.Grid.Recordset->FieldByName(picture->DataField));
  }
}

}  // namespace ZRDefine
