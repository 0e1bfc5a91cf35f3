// For words that are kept: the player may have chosen another language before he reads them.
#pragma once

#include <functional>

namespace Texts {

/// Calls it while each language is the player's in turn, his own last. Nobody else hears of that. Main thread only.
void InEachLanguage(const std::function<void()>& write);

/// Reads them all before somebody writes in them: from any thread. What it returns keeps them, on the main thread.
std::function<void()> ReadEachLanguage();

}
