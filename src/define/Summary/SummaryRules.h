// What the summary functions differ in: one row for each, in one table.
//
// A new function is a value of ZRSummaryFun, whose row the compiler then asks for. Whoever treats
// one function unlike another asks here.
#pragma once

#include <cstdint>

#include "zregn6.h"

namespace ZRDefine {

class CSummaryAccumulator;
class CZRRunTimeExpression;

struct SummaryRules {
  enum Looks { Number, LikeField, Text };  // A number may look like the field that it is made of.
  // A record without a value counts like any other, or as 0 or an empty text, or not at all.
  enum Nulls { Counted, Empty, LeftOut };
  enum Traits {
    FindsRecord = 1,  // The result is the value of one record, so that this can be shown.
    HasRank = 2,
    Joins = 4,            // The result is a list of texts, whose separator is a matter of taste.
    IsRunning = 8,        // The total goes on from one instance of a group to the next.
    RestartsInGroup = 16  // It begins anew with each instance of the outer group.
  };

  // Takes the current record, whose position is given.
  void (*Gather)(CSummaryAccumulator& item, std::int32_t record);
  // Makes the result of what was gathered.
  void (*Finish)(CSummaryAccumulator& item);
  Looks Look;
  Nulls Null;
  // Answers what a record adds. It is null where the results of parts don't add up to that of the
  // whole.
  double (*Part)(CZRRunTimeExpression& argument);
  int Also = 0;  // These are Traits.

  constexpr bool Has(Traits trait) const { return Also & trait; }
};

SummaryRules RulesOf(ZRSummaryFun function);

inline bool FindsRecord(ZRSummaryFun function) {
  return RulesOf(function).Has(SummaryRules::FindsRecord);
}
inline bool HasRank(ZRSummaryFun function) { return RulesOf(function).Has(SummaryRules::HasRank); }
inline bool JoinsTexts(ZRSummaryFun function) { return RulesOf(function).Has(SummaryRules::Joins); }
inline bool IsRunningTotal(ZRSummaryFun function) {
  return RulesOf(function).Has(SummaryRules::IsRunning);
}
inline bool RestartsInGroup(ZRSummaryFun function) {
  return RulesOf(function).Has(SummaryRules::RestartsInGroup);
}
inline bool YieldsText(ZRSummaryFun function) {
  return RulesOf(function).Look == SummaryRules::Text;
}
inline bool SummaryFunUsesFieldFormat(ZRSummaryFun function) {
  return RulesOf(function).Look == SummaryRules::LikeField;
}

}  // namespace ZRDefine
