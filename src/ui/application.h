#pragma once

// True when the calling thread can show windows. Creates the Qt application at the first need,
// when the host has none.
bool CanShowWindows();
