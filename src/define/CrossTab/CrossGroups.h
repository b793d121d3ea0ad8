// Gives the headers and footers of the generated groups their controls for each generated column:
// copies of those that were designed under it, or else a sum.
#pragma once

#include "define/CrossTab/CrossFields.h"
#include "define/CrossTab/GroupPercents.h"

namespace ZRDefine {

// A column copy pairs a designed column with the one that is being made of it for a key.
struct ColumnCopy {
  const DesignedColumn& designed;
  const CrossKey& key;
  CZRColumn& column;
};

class CrossGroups {
 public:
  // Describes what a group shows under a control of a generated content cell.
  struct Sum {
    CZRTextBox& model;  // The sum looks like this control.
    // One of these says what to sum up. Both are empty where the control shows no number.
    GroupSum value = {};
    std::u16string expression = {};  // It is added up, unless it has summaries itself.
    bool hasSummaries = false;
    std::u16string format = {};              // If it is empty, the sum takes that of its field.
    const CrossItem* shareOfItem = nullptr;  // The sum is shown as a share of this item's total.
  };

  // The generated groups begin as copies of the designed ones. They lose the controls that are
  // aligned with cross, subtotal and total columns, since each copy of such a column brings its
  // own.
  CrossGroups(const CrossDesign& design, const CrossFields& fields, CZRDetailGrid& generated,
              GroupPercents& percents, CountedRecords* counted);

  void AddGroupSums(const ColumnCopy& copy, const Sum& sum);
  void CopyGroupSectionControls(const ColumnCopy& copy);
  // Writes a value's sum for an expression of a group.
  std::u16string TextOf(const GroupSum& sum) const;
  // Shares need the group's total. Where no column shows it, a hidden box adds it up.
  void LinkGroupTotals();

 private:
  struct Group {
    platform::ComPtr<CZRGroup> designed, generated;
  };

  bool HasAlignedControl(const CZRGroupSection& section, const DesignedColumn& column) const;
  void DressLike(CZRTextBox& box, const CZRGroupSection& section, const ColumnCopy& copy,
                 CZRTextBox& model) const;
  void CopyControl(CZRControl& designed, CZRGroupSection& section, const ColumnCopy& copy);
  void Rebind(CZRControl& designed, CZRControl& control, CZRGroup& group, const ColumnCopy& copy);
  std::u16string SummedName(const CZRField& field, const DesignedColumn& column) const;
  ExpressionRewriter RewriterFor(const CExpressionText& text, const ColumnCopy& copy);
  void RebindSummary(CZRSummaryBox& designed, CZRSummaryBox& box, CZRGroup& group,
                     const ColumnCopy& copy);
  void SumUp(CZRSummaryBox& box, CZRGroup& group, const GroupSum& sum);
  void ShowAsShare(CZRSummaryBox& box, CZRGroup& group, const CrossItem& item, const CrossKey& key);

  const CrossDesign& design_;
  const CrossFields& fields_;
  GroupPercents& percents_;
  CountedRecords* const counted_;  // It may be null.
  std::vector<Group> groups_;
};

// Answers the format of a summary box for its copy in the column. One that the box took from its
// field suits neither percentages nor what a DisplayField shows, so there the answer is empty.
platform::Text OwnFormatIn(const DesignedColumn& column, CZRSummaryBox& designed);

}  // namespace ZRDefine
