// Pictures of wrestlers in a pose, for pages that celebrate or console.
#pragma once

#include <memory>

class CharacterDetails;
class Texture;

/// Shows the wrestler cheering or with a hanging head. Null if there is no such picture.
std::shared_ptr<Texture> PoseOf(const CharacterDetails& wrestler, bool hasWon);
/// Shows the whole wrestler, from head to foot. Null if there is no such picture.
std::shared_ptr<Texture> FigureOf(const CharacterDetails& wrestler);
