// Pictures as PDF documents hold them.
#pragma once

#include <memory>

#include "platform/imaging/packed_pixels.h"
#include "platform/imaging/picture.h"

namespace ZRExport {

// A server prints the same logo on every invoice, from a new report each time. So the process keeps
// the small pictures that were packed last and finds them by their content, for all threads.
std::shared_ptr<const platform::PackedPicture> PackPicture(const platform::Picture& picture,
                                                           const platform::PictureChange& change);

}  // namespace ZRExport
