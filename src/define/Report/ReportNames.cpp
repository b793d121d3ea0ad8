/*
 * Turns names into the controls, columns, parameters and fields of a report, puts data values into
 * them, and computes system variables. A value goes to the parameter of its name if there is one,
 * and otherwise to a control with a text or picture. SetTextByName fills the value for good, while
 * SetValueByName lays a cover over it and sets hasCoveredValues_, which tells UncoverValues that
 * there is something to take off. System variables are first reduced to a general kind and a group
 * number, then read from the pages, the running grid or its recordset. Group page numbers also
 * need PrepareGroupPageVar to be called in each generation, since a new one forgets the groups.
 */
#include "define/Report/ReportNames.h"

#include <cmath>

#include "Reuse/Messages/CZRException.h"
#include "define/Control/CZRBarcode.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRPictureBox.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Grid/GroupInstances.h"
#include "define/Report/CZRReport.h"
#include "platform/text/calendar.h"
#include "platform/text/stored_text.h"
#include "user_texts.h"

namespace ZRDefine {

CZRControl* ReportNames::ControlByName(std::u16string_view name) const {
  if (!name.data()) return nullptr;
  for (auto* const section : report_.CollectSections()) {
    if (auto* const found = section->Controls->FindControl(name)) return found;
  }
  // A report without a detail grid goes straight on to the floating controls, which come last and
  // so lose to any control of the same name found earlier.
  if (auto* const found = report_.DetailGrid ? report_.DetailGrid->FindControl(name) : nullptr)
    return found;
  return report_.FloatControls->FindControl(name);
}

CZRColumn* ReportNames::ColumnByName(std::u16string_view name) const {
  return report_.DetailGrid ? report_.DetailGrid->Columns->ItemByName(name) : nullptr;
}

CZRParameter* ReportNames::ParameterByName(std::u16string_view name) const {
  return report_.Parameters->ItemByName(name);
}

CZRControl* ReportNames::FindFirstControl() {
  // The position must go back to 0 together with the new list, or a walk that was broken off would
  // make this one start in the middle.
  foundControls_ = AllControls();
  nextControl_ = 0;
  return FindNextControl();
}

ControlList ReportNames::AllControls() const {
  ControlList controls;
  for (auto* const section : report_.CollectSections()) section->Controls->ListControls(controls);
  if (report_.DetailGrid) report_.DetailGrid->ListControls(controls);
  report_.FloatControls->ListControls(controls);
  return controls;
}

CZRControl* ReportNames::FindNextControl() {
  if (nextControl_ < foundControls_.size()) return foundControls_[nextControl_++].get();
  foundControls_.clear();
  return nullptr;
}

CZRField* ReportNames::FindRecordsetField(std::u16string_view name) const {
  const auto* const records = report_.DetailRecordset();
  return records ? records->FieldByName(name) : nullptr;
}

CZRField* ReportNames::FieldByDBName(std::u16string_view name) const {
  const auto* const records = report_.DetailRecordset();
  return records ? records->FieldByDBName(name) : nullptr;
}

// --- values from data ---------------------------------------------------------------------------

// Answers null for a control that has no text of its own.
static GivenValue<platform::Text>* TextOf(CZRControl* control) {
  // A null control is fine here, since dynamic_cast answers null for it and the function falls
  // through to its end. The result points into the control and is good only as long as that lives.
  if (auto* const staticBox = dynamic_cast<CZRStaticBox*>(control)) return &staticBox->Text;
  if (auto* const memoBox = dynamic_cast<CZRMemoBox*>(control)) return &memoBox->Text;
  if (auto* const barcode = dynamic_cast<CZRBarcode*>(control)) return &barcode->Text;
  return nullptr;
}

// A whole number of more than 64 bits would become another one.
static void RequireFit(const CZRParameter& parameter, const VARIANT& value) {
  // Only integer parameters are checked. Text must be readable as an integer, and a double must
  // lie strictly between -2^63 and 2^63, so 1e19 is refused, and so is NaN, as it compares false.
  // Other variant types pass unchecked. The callers run this before they change the parameter, so
  // a refused value leaves it as it was.
  if (parameter.DataType != zrptInteger) return;
  const bool isText = value.vt == VT_BSTR;
  const bool fits = isText ? platform::IntegerOfField(platform::ViewOf(value.bstr)).has_value()
                           : value.vt != VT_R8 || std::fabs(value.r8) < 0x1p63;
  if (!fits) throw ZRReuse::CZRException(TextId::ValueDoesNotFit, {parameter.Name, parameter.Name});
}

void ReportNames::SetTextByName(std::u16string_view name, std::u16string_view text) {
  if (auto* const parameter = ParameterByName(name)) {
    RequireFit(*parameter, platform::Variant(text));
    // SetAsString writes its result straight into the parameter's Value. The copy made beforehand
    // takes that result through Fill and then replaces Value, so that the new value arrives as
    // filled data and not as a plain assignment.
    auto given = parameter->Value;
    parameter->SetAsString(text);
    given.Fill(parameter->Value);
    parameter->Value = std::move(given);
    return;
  }
  // For an unknown name the control is null, both casts below give null, and the text is dropped
  // without an error.
  auto* const control = ControlByName(name);
  if (auto* const ownText = TextOf(control)) {
    ownText->Fill(text);
  } else if (auto* const pictureBox = dynamic_cast<CZRPictureBox*>(control)) {
    pictureBox->Fill(text);
  }
}

void ReportNames::SetValueByName(std::u16string_view name, const VARIANT& value) {
  // This is set before the lookup because the parameter branch returns early. If the name turns
  // out to be unknown, the only cost is one needless pass of UncoverValues.
  hasCoveredValues_ = true;
  if (auto* const parameter = ParameterByName(name)) {
    RequireFit(*parameter, value);
    return parameter->Value.Cover(value);
  }
  auto* const control = ControlByName(name);
  if (auto* const ownText = TextOf(control)) {
    // Empty and null values, and those that can't be converted to text, cover the control with an
    // empty text, so what it showed before doesn't remain. A number such as 12 is shown as "12".
    const bool isNull = value.vt == VT_EMPTY || value.vt == VT_NULL;
    platform::Variant text;
    const bool isText = !isNull && SUCCEEDED(VariantChangeType(text, value, VT_BSTR));
    ownText->Cover(isText ? platform::ViewOf(text.bstr) : std::u16string_view());
  } else if (auto* const pictureBox = dynamic_cast<CZRPictureBox*>(control)) {
    pictureBox->Cover(value);
  }
}

// Calls the function with each value of the report that data may cover.
static void ForEachGivenValue(const CZRReport& report, const auto& visit) {
  // Parameters, texts and picture boxes are of different types, so the visitor must be generic and
  // may use only functions that all of them have.
  for (const auto& parameter : *report.Parameters) visit(parameter->Value);
  for (const auto& control : report.AllControls()) {
    if (auto* const ownText = TextOf(control.get())) visit(*ownText);
    if (auto* const pictureBox = dynamic_cast<CZRPictureBox*>(control.get())) visit(*pictureBox);
  }
}

void ReportNames::UncoverValues() {
  // The exchange reads and clears the flag in one step, so a second call without new covers
  // returns at once and doesn't start another generation. The new generation below makes controls
  // prepare themselves again.
  if (!std::exchange(hasCoveredValues_, false)) return;
  ForEachGivenValue(report_, [](auto& value) { value.Uncover(); });
  report_.Run.BeginGeneration();  // The texts may have expressions again.
}

void ReportNames::GiveShownValues() {
  ForEachGivenValue(report_, [](auto& value) { value.GiveShown(); });
}

// --- system variables ---------------------------------------------------------------------------

static bool CountsGroupPages(ZRSystemVarType variable) {
  return variable == zrsvGroupPageNo || variable == zrsvGroupPageCount;
}

double ReportNames::CalcSystemVarValue(ZRSystemVarType variable, std::int32_t group) {
  // After this the switch needs to know only the general variables. For example,
  // zrsvGroup2PageNumber arrives there as zrsvGroupPageNo with group 2, whatever group the caller
  // passed.
  NormalizeSystemVar(variable, group);
  PageGeneration& pages = *report_.Pages;
  const auto* const grid = report_.RunningDetailGrid();
  auto* const records = report_.DetailRecordset();
  // The position counts from 0. An empty recordset isn't asked for one, and 0 is used instead.
  const std::int32_t recordNo = records && records->RecordCount() ? records->RecordNo() : 0;
  switch (variable) {
    case zrsvCurrentDateTime: return platform::CurrentDate();
    case zrsvPageCount: return static_cast<double>(pages.PageCount());
    case zrsvPageNumber: return static_cast<double>(pages.PageNumber());
    case zrsvRecordNo: return recordNo + 1;
    case zrsvRowNo: return grid ? grid->CurrentRow + 1 : 0;
    case zrsvRecordCount: return records ? records->RecordCount() : 0;
    default: {
      // Like the page count, these are known only when all pages have been counted.
      if (CountsGroupPages(variable)) pages.PageCount();
      // Without a grid, or when the grid has no instances for this group, the answer is 0. The
      // page count above is called for its effect alone, and must come before the instances are
      // read.
      auto* const instances = grid ? grid->InstancesOfGroup(group) : nullptr;
      return instances ? GroupVariable(*instances, variable, recordNo, pages.CurrentPageNo()) : 0;
    }
  }
}

void ReportNames::NormalizeSystemVar(ZRSystemVarType& variable, std::int32_t& group) const {
  const auto become = [&](ZRSystemVarType general, ZRSystemVarType ofFirstGroup) {
    // The group must be computed before the variable is overwritten. It relies on the variables of
    // groups 1 to 3 having consecutive values in the enumeration: zrsvGroup3RowNo lies two after
    // zrsvGroup1RowNo, and 2 + 1 gives group 3.
    group = variable - ofFirstGroup + 1;
    variable = general;
  };
  switch (variable) {
    case zrsvGroup1RowNo:
    case zrsvGroup2RowNo:
    case zrsvGroup3RowNo: return become(zrsvGroupRowNo, zrsvGroup1RowNo);
    case zrsvGroup1PageNumber:
    case zrsvGroup2PageNumber:
    case zrsvGroup3PageNumber: return become(zrsvGroupPageNo, zrsvGroup1PageNumber);
    case zrsvGroup1PageCount:
    case zrsvGroup2PageCount:
    case zrsvGroup3PageCount: return become(zrsvGroupPageCount, zrsvGroup1PageCount);
    case zrsvGroup1OrderNo:
    case zrsvGroup2OrderNo:
    case zrsvGroup3OrderNo: return become(zrsvGroupNo, zrsvGroup1OrderNo);
    case zrsvGroupOrderNo:  // It means the innermost group.
      // Groups count from 1, so their count is also the number of the innermost one: with three
      // groups it is 3. Without a detail grid the caller's group stays.
      if (report_.DetailGrid) group = report_.DetailGrid->Groups->Count();
      variable = zrsvGroupNo;
      return;
    default: return;
  }
}

static std::uint32_t GroupBit(std::int32_t group) {
  // Group 1 takes bit 0 and group 32 takes bit 31. Other numbers give 0, because shifting by a
  // negative count or by 32 is undefined. With 0, setting changes nothing and the test in
  // IsGroupPageTracked is false.
  return group >= 1 && group <= 32 ? 1U << (group - 1) : 0;
}

// This knows only the general variables. One such as zrsvGroup1PageCount must go through
// NormalizeSystemVar first, or nothing is marked.
void ReportNames::PrepareGroupPageVar(ZRSystemVarType variable, std::int32_t group) {
  if (CountsGroupPages(variable)) report_.Run.trackedGroups |= GroupBit(group);
}

bool ReportNames::IsGroupPageTracked(std::int32_t group) const {
  return (report_.Run.trackedGroups & GroupBit(group)) != 0;
}

}  // namespace ZRDefine
