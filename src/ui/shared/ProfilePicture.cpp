#include "ui/shared/ProfilePicture.h"

#include "engine/data/Resources.h"
#include "engine/render/Texture.h"
#include "player/PlayerData.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

std::shared_ptr<Texture> ProfilePicture::Called(const std::string& name)
{
    return name.empty() ? nullptr : Resources::Load<Texture>("03_UI_Assets/Textures/Profile/" + name);
}

std::shared_ptr<Texture> ProfilePicture::Of(const PlayerData& player)
{
    if (auto chosen = Called(player.m_customProfileIcon)) return chosen;
    const SquadInfo& best = player.m_bestCharacter;
    return PanelMenuSquadObject::GetCharacterTexture(player.GetOwnedCharacterDetails(best.ID, best.Rarity));
}
