// Tells the author of a template which element is meant. It is the name of a control or field, the
// column of a cell, the group of its sections, as in "Region.GroupFooter", and for anything else the
// kind, as in "ColumnContent".
#pragma once

#include <string>

#include "platform/com/object.h"

namespace ZRDefine {

std::u16string NameOfElement(platform::Object& element);

}  // namespace ZRDefine
