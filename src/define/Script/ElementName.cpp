/*
 * Finds the words that name an element in a message. The element is tried as a control, a field, a
 * group and a section of a group, and each kind has its own source for a name. Where that source
 * is empty, the name of the element's interface serves instead, without its prefix.
 */
#include "define/Script/ElementName.h"

#include "define/Report/CZRReport.h"
#include "platform/com/type_info.h"
#include "type_library.h"

namespace ZRDefine {
namespace {

// An object answers for its own interface, such as IZRMemoBox, and for those from which that is
// derived. They are declared before it.
std::u16string_view KindOf(platform::Object& element) {
  // The last interface that answers wins, so a memo box ends with "IZRMemoBox" and gives
  // "MemoBox". Starting from the bare prefix makes the result empty, not an exception from substr,
  // if none answers.
  constexpr std::u16string_view kPrefix = u"IZR";
  std::u16string_view name = kPrefix;
  for (const InterfaceInfo* const info : AllInterfaces()) {
    platform::ComPtr<IUnknown> answer;
    const HRESULT result =
        element.QueryInterface(info->id, reinterpret_cast<void**>(answer.Out()));
    if (SUCCEEDED(result)) name = info->name;
  }
  return name.substr(kPrefix.size());
}

// The cell may be null or another kind of owner, such as a section. The casts then fail and the
// name is empty.
std::u16string_view NameOfCell(const ControlOwner* cell) {
  if (const auto* const content = dynamic_cast<const CZRColumnContentCell*>(cell))
    return content->Name();
  if (const auto* const title = dynamic_cast<const CZRColumnTitleCell*>(cell)) return title->Name();
  return {};
}

std::u16string_view NameOfGroup(const CZRGroup& group) {
  // A group without a name goes by the fields that it groups by.
  return (group.Name.empty() ? group.ByFields : group.Name).view();
}

}  // namespace

std::u16string NameOfElement(platform::Object& element) {
  std::u16string_view name;
  if (const auto* const control = dynamic_cast<CZRControl*>(&element)) {
    name = control->Name.empty() ? NameOfCell(control->Parent()) : control->Name.view();
  } else if (const auto* const field = dynamic_cast<CZRField*>(&element)) {
    name = field->Name;
  } else if (const auto* const group = dynamic_cast<CZRGroup*>(&element)) {
    name = NameOfGroup(*group);
  } else if (const auto* const section = dynamic_cast<CZRGroupSection*>(&element)) {
    const auto* const group = section->Group();
    const auto ofGroup = group ? NameOfGroup(*group) : std::u16string_view();
    // A section without a group, or whose group has neither name nor fields, is called by its kind
    // alone.
    if (!ofGroup.empty()) return std::u16string(ofGroup).append(u".").append(KindOf(element));
  }
  return std::u16string(name.empty() ? KindOf(element) : name);
}

}  // namespace ZRDefine
