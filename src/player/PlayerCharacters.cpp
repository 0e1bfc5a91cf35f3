// How the player gets and loses characters.
#include "game/GameManager.h"
#include "player/COwnedCharacter.h"
#include "player/GameStatsEvents.h"
#include "player/PlayerData.h"
#include "player/rewards/LootOpening.h"
#include "roster/CharacterDetails.h"
#include "services/analytics/Reports.h"
#include "services/logging/GameLog.h"

#include <algorithm>

std::string PlayerData::KeyOf(eCharacterNames name, eRarity rarity) { return SquadInfo{name, rarity}.Key(); }

PlayerData::OwnedCharacter PlayerData::GetOwnedCharacter(eCharacterNames name, eRarity rarity) const
{
    auto owned = m_ownedCharacters.find(KeyOf(name, rarity));
    return owned == m_ownedCharacters.end() ? nullptr : owned->second;
}

CharacterDetails* PlayerData::GetOwnedCharacterDetails(eCharacterNames name, eRarity rarity) const
{
    OwnedCharacter owned = GetOwnedCharacter(name, rarity);
    return owned ? owned->m_character.get() : nullptr;
}

bool PlayerData::IsCharacterOwned(eCharacterNames name, eRarity rarity) const
{
    return m_ownedCharacters.contains(KeyOf(name, rarity));
}

int PlayerData::ReturnCharacterCount(eCharacterNames name, eRarity rarity) const
{
    OwnedCharacter owned = GetOwnedCharacter(name, rarity);
    return owned ? owned->GetQuantity() : 0;
}

static void ReportRoster()
{
    GameStatsEvents::RecordTotalZaruveroze();
    GameStatsEvents::RecordHighestRating();
    GameStatsEvents::RecordTotalBaseRating();
}

bool PlayerData::AddedCharactersToOwnedList(eCharacterNames name, eRarity rarity, int qty, const std::string& source)
{
    OwnedCharacter owned = GetOwnedCharacter(name, rarity);
    if (!owned) {
        owned = COwnedCharacter::Make(name, rarity);
        if (!owned) {
            GameLog::Error("There is no character " + KeyOf(name, rarity) + " to be given");
            return false;
        }
        m_ownedCharacters[KeyOf(name, rarity)] = owned;
        m_newOwnedCharacters.push_back(owned->m_character->GetCharacterKey());
    }
    bool isNew = owned->GetQuantity() == 0;
    Reports::Record("On_Character_Added", {{"who", *owned->m_character}, {"isOwned", !isNew}, {"source", source}});
    owned->SetQuantity(owned->GetQuantity() + qty);
    const int overdrive = owned->m_character->m_OverDriveLevel;
    // computes the character's numbers again, since each copy makes the character stronger
    owned->m_character->InitCharacterDetails(true);
    if (const int steps = owned->m_character->m_OverDriveLevel - overdrive; steps > 0)
        COwnedCharacter::OnOverdriven(*owned->m_character, steps, false);
    if (isNew) ReportRoster();
    SetTopCharacter();
    LootOpening::CallWhenFinal([who = owned->m_character] { COwnedCharacter::OnReceived(*who); });
    Reports::Record("OnTopZaruvEroze");
    return true;
}

void PlayerData::RemoveCharacterFromOwnedList(eCharacterNames name, eRarity rarity, int count)
{
    OwnedCharacter owned = GetOwnedCharacter(name, rarity);
    if (!owned) return;
    owned->SetQuantity(owned->GetQuantity() - count);
    if (owned->GetQuantity() > 0) {
        owned->m_character->CalculateCharStatsForCurrentRankLevel(true);
    } else {
        std::erase(m_newOwnedCharacters, owned->m_character->GetCharacterKey());
        m_ownedCharacters.erase(KeyOf(name, rarity));
    }
    if (m_bestCharacter.ID == name && m_bestCharacter.Rarity == rarity) SetTopCharacter();
}
