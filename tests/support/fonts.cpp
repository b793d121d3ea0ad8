// Gives every test program the fonts of scripts/packages, whatever else is installed, and also the
// programs that it starts.
#include <cstdlib>

#include "support/folders.h"

[[maybe_unused]] static const int kSetting =
    setenv("FONTCONFIG_FILE", TEST_DATA "/fonts/fonts.conf", true);
