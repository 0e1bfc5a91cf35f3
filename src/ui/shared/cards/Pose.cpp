/*
 * Loads the picture whose path is the heroes folder plus the wrestler's icon name.
 */
#include "ui/shared/cards/Pose.h"

#include "engine/data/Resources.h"
#include "engine/render/Texture.h"
#include "roster/CharacterDetails.h"

std::shared_ptr<Texture> FigureOf(const CharacterDetails& wrestler)
{
    return Resources::Load<Texture>("03_UI_Assets/Textures/Heroes/" + wrestler.GetCharacterIcon(false));
}
