// Where the player is, as reports write it: "LOOT|GACHA|LIST". Without the name alone, his place on the way through a
// mode stands behind it.
#pragma once

#include <string>

namespace QVA {

std::string GetCurrentScreen(bool onlyscreenName);
/// The screen before.
std::string GetSourceScreen(bool onlyscreenName);
/// The same in fewer words.
std::string GetSourceScreen_New(bool onlyscreenName);

}
