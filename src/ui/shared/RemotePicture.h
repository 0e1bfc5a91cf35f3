// Pictures of the web in the place of packaged ones.
#pragma once

#include <functional>
#include <string>

class Picture;

namespace RemotePicture {

/// Once it is there; until then, and where the address isn't a safe one, everything stays as it is. The last call for a
/// picture counts: whoever shows something else in it asks for that, even if it is none of the web's. What is on the
/// screen somewhere is there at once.
void Show(Picture& where, const std::string& url, std::function<void()> onShown = {});

}
