// The player's screen in the format of reports: "LOOT|GACHA|LIST". Unless only the name is wanted, the place in the
// current mode follows.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace QVA {

std::string GetCurrentScreen(bool onlyscreenName);
/// The previous screen.
std::string GetSourceScreen(bool onlyscreenName);
/// The previous screen, in shorter words.
std::string GetSourceScreen_New(bool onlyscreenName);
/// Splits the text at its bars and puts the parts into these fields. Fields without a part don't change.
void PutPieces(std::vector<std::string>& fields, std::string_view text, std::initializer_list<size_t> places);

}
