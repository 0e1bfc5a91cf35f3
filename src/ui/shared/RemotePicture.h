// Shows pictures from the web in place of packaged ones.
#pragma once

#include <functional>
#include <string>

class Picture;

namespace RemotePicture {

/// Shows the picture when it is loaded; at once if it is visible somewhere already. Until then, and if the address
/// isn't safe, nothing changes. Only the last call for each widget counts, so that it must also be called, with an
/// empty address, before the widget shows something else.
void Show(Picture& where, const std::string& url, std::function<void()> onShown = {});

}
