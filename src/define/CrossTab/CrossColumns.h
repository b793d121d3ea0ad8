// Copies a designed column for a key and binds the controls of its content cell to the key's
// fields.
//
// The copies only get texts. They prepare themselves once the generated grid runs, so whatever
// must be parsed here is read from the designed controls.
#pragma once

#include <set>

#include "define/CrossTab/CrossGroups.h"

namespace ZRDefine {

class CZRFieldBox;

class CrossColumns {
 public:
  CrossColumns(const CrossDesign& design, CrossFields& fields, CrossGroups& groups,
               CZRDetailGrid& generated, CountedRecords* counted)
      : design_(design), fields_(fields), groups_(groups), grid_(generated), counted_(counted) {}

  CZRColumn& Add(const DesignedColumn& designed, const CrossKey& key);

 private:
  std::u16string NewName(const DesignedColumn& designed, const CrossKey& key);
  void Rebind(CZRControl& designed, CZRControl& control, const ColumnCopy& copy);
  void RebindField(CZRFieldBox& box, const ColumnCopy& copy);
  void RebindSummary(CZRSummaryBox& designed, CZRControl& control, const ColumnCopy& copy);
  void RebindText(CZRControl& designed, CZRControl& control, const ColumnCopy& copy);
  void RenameParameters(CZRReport& child, const CrossKey& key) const;
  // Answers what the copy shows of a field, or of a control that is an item. It may be nothing.
  CrossValue ValueOfField(const CZRField* field, const ColumnCopy& copy) const;
  CrossValue ValueOfControl(const CZRControl& designed, const ColumnCopy& copy) const;
  // An empty format means that of the value.
  void AddGroupSum(CZRTextBox& box, const CrossValue& value, const CrossItem* item,
                   const ColumnCopy& copy, std::u16string_view format = {});
  void AddGroupSum(CZRMemoBox& memo, const CExpressionText& text, const ColumnCopy& copy);

  ExpressionRewriter RewriterFor(const CExpressionText& text, bool isOneNumber,
                                 const ColumnCopy& copy) const;
  ExpressionRewriter GroupRewriterFor(const CExpressionText& text, const ColumnCopy& copy) const;
  bool IsSummed(const CZRField& field, const DesignedColumn& column) const;
  bool NeedsGroupSums(const CZRRunTimeExpression& expression, const CExpressionText& text,
                      const DesignedColumn& column) const;

  const CrossDesign& design_;
  CrossFields& fields_;
  CrossGroups& groups_;
  CZRDetailGrid& grid_;
  CountedRecords* const counted_;                       // It may be null.
  std::set<std::u16string, platform::NameLess> names_;  // Generated columns have taken these.
};

// When a memo of a calendar begins with the date field and a format, this makes it show the field
// of the new name instead.
void RebindMemoDateReference(CZRMemoBox& memo, const CZRField& date, std::u16string_view newName);

}  // namespace ZRDefine
