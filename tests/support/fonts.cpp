// Gives every test program the fonts of scripts/packages, whatever else is installed, and also the
// programs that it starts. The user's own settings neither decide a test nor are changed by it.
#include <cstdlib>

#include "support/folders.h"

[[maybe_unused]] static const int kSettings[] = {
    setenv("FONTCONFIG_FILE", TEST_DATA "/fonts/fonts.conf", true),
    setenv("HOME", BUILD_FOLDER "/tests", true), unsetenv("XDG_DATA_HOME"),
    unsetenv("XDG_CONFIG_HOME")};
