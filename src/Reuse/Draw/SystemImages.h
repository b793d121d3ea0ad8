// The built-in pictures of check boxes, marks and arrows, 16 pixels each way.
#pragma once

#include "platform/imaging/picture.h"
#include "zregn6.h"

namespace ZRReuse {

// Null for a number that stands for no picture. Lives as long as the process.
const platform::Picture* GetSystemImage(ZRSystemImage image);

}  // namespace ZRReuse
