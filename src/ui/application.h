// The Qt application: the host's own, or else one that this module makes.
#pragma once

class QWidget;

// Answers whether the calling thread can make windows. Where the host has no Qt application, the
// first call creates one.
bool CanMakeWindows();
// Answers whether a user would also see those windows.
bool CanShowWindows();

// Gives the window above which a new dialog belongs, or null where there is none.
QWidget* OwnerOfNewWindow();
