// Shows pictures from the web in place of packaged ones.
#pragma once

#include <functional>
#include <string>

class Picture;

namespace RemotePicture {

/// Shows the picture as soon as it is loaded; at once if it is already visible somewhere. Until then, and if the
/// address isn't safe, the widget stays as it is. Only the last call for each widget counts. So before the widget shows
/// something else, this must be called with an empty address.
void Show(Picture& where, const std::string& url, std::function<void()> onShown = {});

}
