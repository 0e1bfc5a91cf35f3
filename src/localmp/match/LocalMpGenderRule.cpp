/*
 * Compares the local player's pick with the other player's by their m_IsMale flags. The verdict
 * stays Unknown as long as either pick can't be looked up, so callers have three cases to handle,
 * not two.
 */
#include "localmp/match/LocalMpGenderRule.h"

#include "engine/base/EnumTable.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/teams/TeamSystem.h"

bool LocalMpGenderRule::IsMan(int character)
{
    return Warehouse::Current().m_CharMasterCollection.GetCharacterMale(static_cast<eCharacterNames>(character));
}

// The reason is written only along with Unknown; otherwise the caller's string keeps its old
// content. Null is allowed for it.
LocalMpGenderRule::Verdict LocalMpGenderRule::Evaluate(int peerCharacter, int peerRarity, std::string* why)
{
    const auto unknown = [why](const std::string& reason) {
        if (why) *why = reason;
        return Verdict::Unknown;
    };
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    const PlayerData& player = PlayerData::Current();
    if (!player.m_teamSystem || !roster.IsInitialized()) return unknown("game data not ready");
    const CharacterDetails* own = player.m_teamSystem->GetTeam(eGameMode::LOCAL_MULTIPLAYER)->GetCharacterForSlot(0);
    if (!own) return unknown("no local pick in slot 0");
    const std::string pick = std::to_string(peerCharacter) + "/" + std::to_string(peerRarity);
    // Either negative number makes the pick unset: 7 with rarity -1 is reported as 7/-1. Past this
    // check, the rarity no longer affects the verdict.
    if (peerCharacter < 0 || peerRarity < 0) return unknown("peer pick unset (" + pick + ")");
    const auto name = static_cast<eCharacterNames>(peerCharacter);
    const CharacterDetails* theirs = roster.GetCharacterByCharacterName(name);
    if (!theirs) return unknown("peer pick not in the roster (" + pick + ")");
    return own->m_IsMale == theirs->m_IsMale ? Verdict::Allowed : Verdict::CrossGender;
}
