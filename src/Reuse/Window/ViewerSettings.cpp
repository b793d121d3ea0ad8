/*
 * Keeps one settings object for the process, built at the first call.
 */
#include "Reuse/Window/ViewerSettings.h"

namespace ZRReuse {

CViewerSettings& ViewerSettings() {
  static CViewerSettings settings;
  return settings;
}

}  // namespace ZRReuse
