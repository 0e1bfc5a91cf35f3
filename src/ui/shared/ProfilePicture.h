// The picture that stands for the player: the one that he chose, or the portrait of his best wrestler.
#pragma once

#include <memory>
#include <string>

class CharacterDetails;
class PlayerData;
class PlayerProfileData;
class Sprite;
class Texture;

namespace ProfilePicture {

std::shared_ptr<Texture> Of(const PlayerData& player);
/// Of another player.
std::shared_ptr<Texture> Of(const PlayerProfileData& profile);
std::shared_ptr<Texture> OfBest(const PlayerData& player);
/// By its name in the table of such pictures; null where there is none.
std::shared_ptr<Texture> Called(const std::string& name);
/// A wrestler's has the colour of his stars. Null: the player chose a picture in his place, whose frame has none.
void ShowFrame(Sprite& frame, const CharacterDetails* wrestler);

}
