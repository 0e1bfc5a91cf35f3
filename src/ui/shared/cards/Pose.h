// Pictures of whole wrestlers, for pages and popups.
#pragma once

#include <memory>

class CharacterDetails;
class Texture;

/// Shows the whole wrestler, from head to foot. Null if there is no such picture.
std::shared_ptr<Texture> FigureOf(const CharacterDetails& wrestler);
