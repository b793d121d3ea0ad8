// The built-in pictures of check boxes, marks and arrows, 16 pixels each way.
#pragma once

#include "platform/imaging/picture.h"
#include "zregn6.h"

namespace ZRReuse {

// Answers null for a number that stands for no picture. The picture lives as long as the calling
// thread.
const platform::Picture* GetSystemImage(ZRSystemImage image);

}  // namespace ZRReuse
