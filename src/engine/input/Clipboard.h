// The text that was copied last: the system's clipboard if there is a window, otherwise the game's own.
#pragma once

#include <string>

namespace Clipboard {

std::string Text();
void SetText(std::string text);

}
