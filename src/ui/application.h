// The Qt application: the host's own, or else one that this module makes.
#pragma once

// Answers whether the calling thread can make windows. Where the host has no Qt application, the
// first call creates one.
bool CanMakeWindows();
// Answers whether a user would also see those windows.
bool CanShowWindows();
