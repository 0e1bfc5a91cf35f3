// Where the player is, as reports write it: "LOOT|GACHA|LIST". Without the name alone, his place on the way through a
// mode stands behind it.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace QVA {

std::string GetCurrentScreen(bool onlyscreenName);
/// The screen before.
std::string GetSourceScreen(bool onlyscreenName);
/// The screen before, in fewer words.
std::string GetSourceScreen_New(bool onlyscreenName);
/// What stands between its bars goes into those fields, as far as there is something.
void PutPieces(std::vector<std::string>& fields, std::string_view text, std::initializer_list<size_t> places);

}
