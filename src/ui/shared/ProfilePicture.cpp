#include "ui/shared/ProfilePicture.h"

#include "engine/data/Resources.h"
#include "engine/render/Texture.h"
#include "engine/ui/widgets/Sprite.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/profile/PlayerProfileData.h"
#include "roster/CharacterDetails.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

std::shared_ptr<Texture> ProfilePicture::FindByName(const std::string& name)
{
    return name.empty() ? nullptr : Resources::Load<Texture>("03_UI_Assets/Textures/Profile/" + name);
}

std::shared_ptr<Texture> ProfilePicture::PictureOf(const PlayerData& player)
{
    if (auto chosen = FindByName(player.m_customProfileIcon)) return chosen;
    return OfBest(player);
}

std::shared_ptr<Texture> ProfilePicture::PictureOf(const PlayerProfileData& profile)
{
    if (auto chosen = FindByName(profile.CustomProfileIcon)) return chosen;
    const auto best = profile.GetTopCharacters(1).front();
    return PanelMenuSquadObject::GetCharacterTexture(best ? best->m_character.get() : nullptr);
}

std::shared_ptr<Texture> ProfilePicture::OfBest(const PlayerData& player)
{
    const auto best = player.GetTopCharacters(1);
    return PanelMenuSquadObject::GetCharacterTexture(best.empty() ? nullptr : best.front()->m_character.get());
}

void ProfilePicture::ShowFrame(Sprite& frame, const CharacterDetails* wrestler)
{
    PanelMenuSquadObject::SetCharacterFrame(frame, wrestler ? wrestler->m_characterRarity : eRarity::STAR_1);
    if (!wrestler) frame.SetColor(Color());
}
