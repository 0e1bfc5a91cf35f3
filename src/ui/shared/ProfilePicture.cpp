#include "ui/shared/ProfilePicture.h"

#include "engine/data/Resources.h"
#include "engine/render/Texture.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

std::shared_ptr<Texture> ProfilePicture::Called(const std::string& name)
{
    return name.empty() ? nullptr : Resources::Load<Texture>("03_UI_Assets/Textures/Profile/" + name);
}

std::shared_ptr<Texture> ProfilePicture::Of(const PlayerData& player)
{
    if (auto chosen = Called(player.m_customProfileIcon)) return chosen;
    return OfFirst(player);
}

std::shared_ptr<Texture> ProfilePicture::OfFirst(const PlayerData& player)
{
    const bool hasAny = !player.m_ownedCharacters.empty();
    return PanelMenuSquadObject::GetCharacterTexture(
        hasAny ? player.m_ownedCharacters.begin()->second->m_character.get() : nullptr);
}
