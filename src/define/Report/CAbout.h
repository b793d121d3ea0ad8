#pragma once

namespace ZRDefine {

// Shows the engine's name, version and build date, until the user closes the box.
void ShowAboutBox();

}  // namespace ZRDefine
