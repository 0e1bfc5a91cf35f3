// The picture of a player: the chosen one, or the portrait of their best wrestler.
#pragma once

#include <memory>
#include <string>

class CharacterDetails;
class PlayerData;
class PlayerProfileData;
class Sprite;
class Texture;

namespace ProfilePicture {

std::shared_ptr<Texture> PictureOf(const PlayerData& player);
/// The picture of another player.
std::shared_ptr<Texture> PictureOf(const PlayerProfileData& profile);
std::shared_ptr<Texture> OfBest(const PlayerData& player);
/// The picture with this name in the game's table; null if there is none.
std::shared_ptr<Texture> FindByName(const std::string& name);
/// Colours the frame by the wrestler's stars. Null: the player has chosen another picture, whose frame has no colour.
void ShowFrame(Sprite& frame, const CharacterDetails* wrestler);

}
