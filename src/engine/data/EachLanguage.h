// Writes texts in every language, for texts that are stored: the player may change the language before reading them.
#pragma once

#include <functional>

namespace Texts {

/// Calls `write` once for each language, with that language set; the player's own comes last. Listeners to language
/// changes aren't told. Main thread only.
void InEachLanguage(const std::function<void()>& write);

}
