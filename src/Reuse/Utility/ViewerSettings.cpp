/*
 * Holds the one settings object, created at the first call.
 */
#include "Reuse/Utility/ViewerSettings.h"

namespace ZRReuse {

CViewerSettings& ViewerSettings() {
  static CViewerSettings settings;
  return settings;
}

}  // namespace ZRReuse
