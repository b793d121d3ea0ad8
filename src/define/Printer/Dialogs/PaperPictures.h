// The small pictures of sheets in the printer's dialogs. Each follows the box or the button that it
// explains, which must be in the same form.
#pragma once

#include "Reuse/Window/Form.h"

namespace ZRDefine {

// Shows one sheet, which is upright while that radio button is checked.
ZRReuse::FormItem OrientationPicture(std::int32_t id, ZRReuse::Form& form, std::int32_t portraitId);
// Shows two copies of three numbered pages, in the order that the check box asks for.
ZRReuse::FormItem CollatePicture(std::int32_t id, ZRReuse::Form& form, std::int32_t collateId);

}  // namespace ZRDefine
