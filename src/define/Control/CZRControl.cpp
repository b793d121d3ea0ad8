#include "define/Control/CZRControl.h"

#include "Reuse/Utility/LengthUnit.h"
#include "platform/text/locale.h"

namespace ZRDefine {

void CZRControl::ChangeUnit(ZRUnit from, ZRUnit to) {
  for (double* length : {&Left, &Top, &Width, &Height}) {
    *length = ZRReuse::ConvertLengthUnit(*length, from, to);
  }
}

CZRControl* CZRControl::FindControl(std::u16string_view name) {
  return !Name.IsNull() && platform::SameName(Name, name) ? this : nullptr;
}

}  // namespace ZRDefine
