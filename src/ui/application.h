#pragma once

// True when the calling thread can make windows. Creates the Qt application at the first need,
// when the host has none.
bool CanMakeWindows();
// True when a user would also see them.
bool CanShowWindows();
