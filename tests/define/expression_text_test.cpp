/*
 * Checks how expressions bind names to fields, parameters, controls and system variables, and how
 * a text replaces its [#...#] tags with formatted values. Names plays the report: it answers
 * lookups from one record whose number fields have distinct values, so a result shows which
 * operand was bound. Expressions are evaluated directly; a CExpressionText goes through Parse,
 * CollectSummaries where groups matter, and then BuildText.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Reuse/Messages/CZRException.h"
#include "define/Control/CZRControl.h"
#include "define/Expression/CExpSummaryFunField.h"
#include "define/Expression/CExpressionText.h"
#include "define/Expression/NamedOperands.h"
#include "define/Recordset/CZRRecordset.h"
#include "define/Report/CZRReport.h"
#include "platform/text/locale.h"
#include "shells/IZRObject.h"

namespace ZRDefine {
namespace {

using platform::ComPtr;
using testing::ElementsAre;

// Supplies a text but no number, so a calculation has to find the number in the text: "No 12-"
// counts as 12, and Box*2 gives 24.
struct TextBox : CZRControl, TextSource {
  using Interface = IZRObject;
  explicit TextBox(ControlOwner& owner) : CZRControl(zrctStaticBox, owner) {}
  void SaveProperties(CRPropertyEncoderBase&) override {}
  bool LoadProperties(CRPropertyDecoderBase&) override { return true; }
  void AssignProperties(CZRObject&) override {}
  std::u16string SourceText() override { return itself ? itself->BuildText() : u"No 12-"; }
  std::optional<double> SourceNumber() override { return std::nullopt; }
  // Borrowed, and must stay valid while the box is asked for its text. When set, it closes the
  // loop of a text that shows itself.
  CExpressionText* itself = nullptr;
};

// A report with a record, two parameters and a text box.
struct Names : ExpressionNames {
  ComPtr<CZRRecordset> recordset = CZRRecordset::Create(RecordsetOwner::Host);
  ComPtr<CZRParameter> region = CZRParameter::Create(), today = CZRParameter::Create();
  ComPtr<CZRParameter> rate = CZRParameter::Create();
  ComPtr<CZRReport> report = CZRReport::Create();
  ComPtr<TextBox> box = platform::MakeObject<TextBox>(*report);
  mutable std::vector<std::pair<int, int>> variables;

  Names() {
    recordset->AddField(u"Qty", zrftFloat)->SetFormat(u"0.0");
    recordset->AddField(u"Unit Price", zrftFloat);
    recordset->AddField(u"a-b", zrftInteger);
    recordset->AddField(u"a:b", zrftInteger);
    recordset->AddField(u"Region", zrftString);
    recordset->AddField(u"Day", zrftDateTime)->SetFormat(u"yyyy/M/d");
    recordset->AddField(u"Empty", zrftFloat);
    const auto oddNames = {u"2024", u"2024-01", u"1月",       u"VAT-Rate", u"Amount (EUR)",
                           u"a) b", u"a,b",     u"Qty-Empty", u" No."};
    for (const auto name : oddNames) recordset->AddField(name, zrftFloat);
    recordset->PrepareData();
    recordset->Append();
    // The counter runs on through both lists: Qty is 3, a:b is 6, 2024 is 7 and " No." is 15. A
    // name inserted in between shifts the expected numbers of those behind it. Empty gets no value
    // and stays null.
    int value = 3;
    for (const auto name : {u"Qty", u"Unit Price", u"a-b", u"a:b"})
      FindRecordsetField(name)->SetAsFloat(value++);
    for (const auto name : oddNames) FindRecordsetField(name)->SetAsFloat(value++);
    FindRecordsetField(u"Region")->SetAsString(u"North");
    FindRecordsetField(u"Day")->SetAsDateTime(45000);
    // Shares its name with a field but holds South instead of North, so results tell {Region} from
    // Region. VAT-Rate is doubled likewise, 10 as a field and 19 as a parameter.
    region->Name = u"Region";
    region->Value = u"South";
    today->Name = u"Today";
    today->DataType = zrptDateTime;
    today->Value = platform::Variant::Date(45000);
    rate->Name = u"VAT-Rate";
    rate->Value = u"19";
    for (const auto& parameter : {region, today, rate}) parameter->PrepareFormat();
  }

  CZRField* FindRecordsetField(std::u16string_view name) const override {
    return recordset->FieldByName(name);
  }
  CZRParameter* ParameterByName(std::u16string_view name) const override {
    // The list holds copies of the smart pointers and ends with the loop. The raw pointer returned
    // stays valid because the members hold the same objects.
    for (const auto& parameter : {region, today, rate}) {
      if (platform::SameName(parameter->Name, name)) return parameter.get();
    }
    return nullptr;
  }
  CZRControl* ControlByName(std::u16string_view name) const override {
    return name == u"Box" ? box.get() : nullptr;
  }
  void NormalizeSystemVar(ZRSystemVarType& variable, std::int32_t& group) const override {
    if (variable == zrsvGroup2RowNo) variable = zrsvGroupRowNo, group = 2;
  }
  void PrepareGroupPageVar(ZRSystemVarType variable, std::int32_t group) override {
    variables.emplace_back(variable, group);
  }
  // Packs both arguments into one result: 301 is variable 3 with group 1, which applies when the
  // expression names no group. Group2RowNo is first normalized to variable 22 with group 2, hence
  // 2202.
  double CalcSystemVarValue(ZRSystemVarType variable, std::int32_t group) override {
    return variable == zrsvCurrentDateTime ? 45000.5 : variable * 100 + group;
  }
};

TEST(ReportExpression, BindsFunctionsAndNames) {
  Names names;
  // For 2.5, round45 gives 3 but Round465 goes to the even 2, and round(-2.5) goes away from zero.
  // Sum(Qty) is valid yet stays 0, as no summary was collected.
  const std::pair<const char16_t*, double> cases[] = {
      {u"Qty*[Unit Price]", 12},
      {u"[a-b] - 1", 4},
      {u"pow(2,10)", 1024},
      {u"maxArray(1, 5,,2)", 5},
      {u"minArray(4,-1,3)", -1},
      {u"round45(2.5,0)", 3},
      {u"Round465(2.5,0)", 2},
      {u"round(-2.5)", -3},
      {u"abs(minArray(1,-Qty))", 3},
      {u"systemvar(pagenumber)", 301},
      {u"SystemVar(GroupNo, 2)", 2002},
      {u"SystemVar(Group2RowNo)", 2202},
      {u"Box*2", 24},
      {u"Sum(Qty)", 0},
  };
  for (const auto& [text, value] : cases) {
    CZRRunTimeExpression expression(names, text);
    EXPECT_TRUE(expression.IsValid()) << testing::PrintToString(text);
    EXPECT_EQ(expression.Evaluate(), value) << testing::PrintToString(text);
  }
  EXPECT_THAT(names.variables, ElementsAre(std::pair(3, 1), std::pair(20, 2), std::pair(22, 2)));
  // Braces mean a parameter and nothing else, so {Qty} and {Box} fail although a field and a
  // control have these names.
  for (const auto text : {u"Nothing", u"SystemVar(Nothing)", u"{Qty}", u"{Box}", u"Nothing(1)"}) {
    EXPECT_FALSE(CZRRunTimeExpression(names, text).IsValid()) << testing::PrintToString(text);
  }
  EXPECT_THROW(CZRRunTimeExpression(names, u"1+pow(2)").Evaluate(), ZRReuse::CZRException);
  // Nests 100000 unclosed calls. A parser that recursed for each level without a limit could
  // exhaust the stack; the expected outcome is a plain 0.
  std::u16string nested;
  for (int i = 0; i < 100000; ++i) nested += u"abs(";
  EXPECT_EQ(CZRRunTimeExpression(names, nested + u"1").Evaluate(), 0);
}

// Only a text that means nothing else is a name though it looks like an expression.
TEST(ReportExpression, FindsFieldsWithTheNamesOfRealData) {
  Names names;
  // Alone, 2024 is the field with value 7, but inside pow(2024, 1) it is the number. Qty-Empty can
  // be calculated, 3 minus a null that counts as 0, so it takes brackets to reach the field with
  // 14. Blanks around a bare name are dropped, while those inside brackets belong to the name.
  const std::pair<const char16_t*, double> cases[] = {
      {u"2024", 7},
      {u"2024-01", 8},
      {u" 1月 ", 9},
      {u"VAT-Rate", 10},
      {u"{VAT-Rate}", 19},
      {u"Amount (EUR)", 11},
      {u"[2024]+[a) b]+[a,b]", 32},
      {u"Qty-Empty", 3},
      {u"[Qty-Empty]", 14},
      {u"[ No.]", 15},
      {u"maxArray([a,b], VAT-Rate)", 13},
      {u"abs([a) b])", 12},
      {u"pow(2024, 1)", 2024},
      {u"round45([2024] / 6, 2)", 1.17},
  };
  for (const auto& [text, value] : cases) {
    EXPECT_EQ(CZRRunTimeExpression(names, text).Evaluate(), value) << testing::PrintToString(text);
  }
}

TEST(ReportExpression, ValuesAsTexts) {
  Names names;
  // A lone field is shown in its own format, so Qty gives 3.0, while calculated values get nine
  // decimals here.
  const std::pair<const char16_t*, const char16_t*> cases[] = {
      {u"Region", u"North"},         {u"{Region}", u"South"},    {u"Qty", u"3.0"},
      {u"Qty*1.25", u"3.750000000"}, {u"-Qty", u"-3.000000000"}, {u"Box", u"No 12-"},
      {u"abs(-Qty)", u"3.000000000"}};
  for (const auto& [text, shown] : cases) {
    EXPECT_EQ(CZRRunTimeExpression(names, text).GetValueText(), shown);
  }
  EXPECT_TRUE(CZRRunTimeExpression(names, u"Qty+Empty").HasNullOperand());
  EXPECT_FALSE(CZRRunTimeExpression(names, u"Qty+1").HasNullOperand());
}

// What is written back means the same.
TEST(ReportExpression, TokensKeepTheirMeaningAsText) {
  Names names;
  const std::u16string source =
      u"[a-b]+[a:b]+Qty*{Region}-MinN(Qty, "
      u"3)+Max(Qty,Region)+SystemVar(GroupNo,2)+SystemVar(RowNo)+abs( "
      u"Qty )+Unit Price+Sum( 2024 )+Max(VAT-Rate, [a,b])";
  const CZRRunTimeExpression expression(names, source);
  std::u16string text;
  for (const auto& token : expression.Tokens()) text += ZRReuse::CZRExpression::TokenToText(token);
  // Brackets are added where a bare name could be read otherwise, as in Sum([2024]). {Region}
  // keeps its braces, since without them it would mean the field.
  EXPECT_EQ(
      text,
      u"[a-b]+[a:b]+Qty*{Region}-MinN(Qty,3)+Max(Qty,Region)+SystemVar(GroupNo,2)+SystemVar(RowNo)+"
      u"abs(Qty)+Unit Price+Sum([2024])+Max([VAT-Rate],[a,b])");
  EXPECT_TRUE(CZRRunTimeExpression(names, text).IsValid());
}

TEST(ExpressionText, PutsFormattedValuesIntoTheText) {
  Names names;
  // The first colon outside brackets starts the format, so HH:mm keeps its own colon and [a:b]
  // remains a name. A null shows nothing even with a format. Unknown, empty or unclosed tags stay
  // as written. A colour becomes a prefix when the tag is the whole text and is dropped after a
  // leading =.
  const std::pair<const char16_t*, const char16_t*> cases[] = {
      {u"Qty: [#Qty#] pcs", u"Qty: 3.0 pcs"},
      {u"[#Qty*1.1:0.00#]", u"3.30"},
      {u"[#Today:yyyy-MM-dd#]", u"2023-03-15"},
      {u"[#SystemVar(CurrentDateTime):HH:mm#]", u"12:00"},
      {u"[#abs(Qty)#]/[#abs(Qty*2)#]", u"3.0/6.0"},
      {u"[#Empty:0.00#]|", u"|"},
      {u"[#[a:b]#] [#[a:b]:0.0#] [#Qty:[0]#]", u"6 6.0 [3]"},
      {u"[#Nothing#] and [##] and [#Qty", u"[#Nothing#] and [##] and [#Qty"},
      {u"[#Qty:rgb(255,0,0)0#]", u"[_color#=rgb(255,0,0)]3"},
      {u"=[#Qty:rgb(255,0,0)0#]", u"=3"},
      {u"", u""},
  };
  for (const auto& [text, shown] : cases) {
    CExpressionText parsed;
    parsed.Parse(names, text);
    EXPECT_EQ(parsed.BuildText(), shown) << testing::PrintToString(text);
  }
}

TEST(ExpressionText, ATextThatShowsItselfEnds) {
  Names names;
  CExpressionText text;
  names.box->itself = &text;
  // The outer pass asks the box, which builds the same text again. In that inner pass the box
  // counts as empty, so it gives <1>, with Box+1 as 0+1. The outer pass inserts <1> and reads its
  // 1 for Box+1, which makes 2.
  text.Parse(names, u"<[#Box#][#Box+1#]>");
  EXPECT_EQ(text.BuildText(), u"<<1>2>");
}

TEST(ExpressionText, GroupsGiveSummariesAndParametersTheirValues) {
  Names names;
  CExpressionText text;
  text.Parse(names,
             u"[#Join(Region):, #] [#round45(Sum(Qty)*2,0)#] [#{Region}#] [#Avg([a-b])/2#] "
             u"p[#SystemVar(PageCount)#]");
  // Answers in two ways: Join and Sum get their outcome written into item.Result, while Avg is
  // answered with a field, whose 5 is then halved to 2.5. The parameter is also answered with a
  // field, so {Region} shows North, not South.
  struct : SummaryCollector {
    SummaryValue AddSummary(const SummaryItem& item) override {
      if (item.Function == zrsfJoin) item.Result->Text = u"A;B\\;C";
      if (item.Function == zrsfSum && item.Argument->Text() == u"Qty") item.Result->Number = 7;
      return {platform::ComPtr(item.Function == zrsfAvg ? average : nullptr), item.Result};
    }
    CZRField* AddParameter(CZRParameter& found) override {
      EXPECT_EQ(found.Name, u"Region");
      return parameter;
    }
    CZRField *average, *parameter;
  } collector;
  collector.average = names.FindRecordsetField(u"a-b");
  collector.parameter = names.FindRecordsetField(u"Region");
  // Has to come after Parse, which finds the summaries, and before BuildText, which shows their
  // results. Both pointers of the collector must be set by then.
  text.CollectSummaries(collector);
  EXPECT_EQ(text.BuildText(), u"A, B;C 14 North 2.5 p201");
  EXPECT_TRUE(text.UsesPageNumbers());
  EXPECT_THAT(text.CollectFields(),
              ElementsAre(names.FindRecordsetField(u"Region"), names.FindRecordsetField(u"Qty"),
                          names.FindRecordsetField(u"a-b")));
}

TEST(ExpressionText, SeparatorsAndRenamedParameters) {
  EXPECT_EQ(FormatTextValue(u"A;B\\;C;D\\\\", u"\\n\\\\\\x"), u"A\n\\\\xB;C\n\\\\xD\\");
  EXPECT_EQ(FormatTextValue(u"A;B", u""), u"AB");
  // Renames {P} only in the expression part of a tag. Text outside tags, the format after the
  // colon and {p} in another case stay. If nothing was renamed, the result is nullopt.
  EXPECT_EQ(ReplaceBracedNameInText(u"{P} [#{p}#] [#{Q}+[a:b]*{P}:{P}#]", u"P", u"New"),
            u"{P} [#{p}#] [#{Q}+[a:b]*{New}:{P}#]");
  EXPECT_EQ(ReplaceBracedNameInText(u"{P} [#P#]", u"P", u"New"), std::nullopt);
}

}  // namespace
}  // namespace ZRDefine
