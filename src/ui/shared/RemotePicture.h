// Pictures of the web in the place of packaged ones.
#pragma once

#include <string>

class Picture;

namespace RemotePicture {

/// Once it is there; until then, and where the address isn't a safe one, everything stays as it is.
void Show(Picture& where, const std::string& url);

}
