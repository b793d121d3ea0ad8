// All threads share the fonts, and FreeType changes a face whenever it reads from it. So every
// call of FreeType or fontconfig stands in the scope of a FontLock, which a thread may take again.
// Font and Typeface take it themselves; measuring characters that were met before takes none.
#pragma once

namespace platform {

class FontLock {
 public:
  FontLock();
  FontLock(const FontLock&) = delete;
  FontLock& operator=(const FontLock&) = delete;
  ~FontLock();
};

}  // namespace platform
