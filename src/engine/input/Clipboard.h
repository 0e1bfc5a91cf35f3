// The text that was last copied: the system's where there is a window, otherwise the game's own.
#pragma once

#include <string>

namespace Clipboard {

std::string Text();
void SetText(std::string text);

}
