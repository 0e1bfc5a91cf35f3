#include "localmp/match/LocalMpAccountGateWire.h"

#include "items/tables/Boosts.h"
#include "localmp/protocol/LobbyMessages.h"
#include "localmp/protocol/LocalMpNetConstants.h"
#include "localmp/session/LocalMpSessionService.h"
#include "localmp/transports/LocalMpProfileIcon.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/talents/TalentCollection.h"
#include "roster/talents/TalentTreeManager.h"
#include "roster/teams/TeamSystem.h"

#include <algorithm>

using LocalMpProtocol::FighterSpec;
using LocalMpProtocol::TalentSpec;

namespace {

const CharacterDetails* Preferred(PlayerData& player)
{
    Team* team = player.m_teamSystem ? player.m_teamSystem->GetTeam(eGameMode::LOCAL_MULTIPLAYER) : nullptr;
    return team ? team->GetCharacterForSlot(0) : nullptr;
}

/// A replacement for a wrestler whom the player doesn't own: the same one with other stars, or else any wrestler of the
/// player.
const CharacterDetails* OwnedInPlaceOf(const PlayerData& player, eCharacterNames name)
{
    const CharacterDetails* first = nullptr;
    for (const auto& [key, owned] : player.m_ownedCharacters) {
        const CharacterDetails* details = owned ? owned->m_character.get() : nullptr;
        if (details && details->m_eNames == name) return details;
        if (!first) first = details;
    }
    return first;
}

int BoostId(eBoostType type)
{
    const BoostBase* boost = PlayerData::Current().m_inventory->GetActiveBoostOfType(type);
    return boost ? static_cast<int>(boost->m_eBoostID) : 0;
}

/// The number of the active super boost; 0 if it doesn't help this wrestler, since many super boosts only help one
/// class.
int SuperBoostId(const CharacterDetails& who)
{
    const BoostBase* boost = PlayerData::Current().m_inventory->GetActiveBoostOfType(eBoostType::SUPER_BOOST);
    const bool helps = boost && boost->IsFor(who.m_characterColors, who.m_characterRarity, who.GetCharacterKey());
    return helps ? static_cast<int>(boost->m_eBoostID) : 0;
}

void AddOwned(FighterSpec& spec, const CharacterDetails& owned)
{
    spec.rank = owned.m_currentRank;
    spec.level = owned.m_currentLevel;
    spec.overDriveLevel = owned.m_OverDriveLevel;
    spec.rating = owned.m_CharRating;
    spec.outfit = static_cast<int>(owned.m_eAppliedOutFit);
    const std::shared_ptr<CharacterDetails> copy = owned.ForQuickMatch();
    copy->CalculateCharStatsForCurrentRankLevel(true);
    spec.ownedHealth = copy->m_Health;
    spec.ownedDamage = copy->m_Damage;
    spec.boostHpId = BoostId(eBoostType::HP_BOOST);
    spec.boostAtkId = BoostId(eBoostType::ATK_BOOST);
    spec.boostXpId = BoostId(eBoostType::XP_BOOST);
    spec.boostSuperId = SuperBoostId(owned);
    spec.boostClassId = 0; // always 0, since a boost for one class is a super boost, which boostSuperId names
}

/// Whether this fighter fits into the message that tells the other device which fighter the player has chosen.
bool FitsIntoLock(const FighterSpec& spec)
{
    constexpr size_t longestName = 64; // in bytes
    LocalMpProtocol::CharacterLockedPayload lock{std::string(longestName, 'x'), spec.character, spec.rarity, spec};
    return LocalMpProtocol::BuildJson(lock, lock.type).size() <= LocalMpNetConstants::MaxPayloadBytes;
}

}

void LocalMpAccountGateWire::Wire()
{
    LocalMpSessionService::ResolveLocalFighter = ResolveLocalFighter;
    LocalMpSessionService::ResolveLocalProfileIcon = ResolveLocalProfileIcon;
}

FighterSpec LocalMpAccountGateWire::ResolveLocalFighter(bool isHost)
{
    PlayerData& player = PlayerData::Current();
    const CharacterDetails* fighter = Preferred(player);
    const eCharacterNames usual = isHost ? DefaultHostCharacter : DefaultJoinerCharacter;
    if (!fighter) fighter = player.GetOwnedCharacterDetails(usual, eRarity::STAR_1);
    if (!fighter) fighter = OwnedInPlaceOf(player, usual);
    return fighter ? BuildSpec(fighter->m_eNames, fighter->m_characterRarity) : BuildSpec(usual, eRarity::STAR_1);
}

std::string LocalMpAccountGateWire::ResolveLocalProfileIcon()
{
    const PlayerData& player = PlayerData::Current();
    if (!player.m_customProfileIcon.empty()) return LocalMpProfileIcon::Custom(player.m_customProfileIcon);
    const PlayerData::OwnedCharacters best = player.GetTopCharacters(1);
    const CharacterDetails* character = best.empty() ? nullptr : best.front()->m_character.get();
    if (!character) return {};
    return LocalMpProfileIcon::Character(character->GetCharacterIcon(true),
                                         static_cast<int>(character->m_characterRarity));
}

FighterSpec LocalMpAccountGateWire::BuildSpec(eCharacterNames name, eRarity rarity)
{
    FighterSpec spec;
    spec.character = static_cast<int>(name);
    spec.rarity = static_cast<int>(rarity);
    if (const CharacterDetails* owned = PlayerData::Current().GetOwnedCharacterDetails(name, rarity))
        AddOwned(spec, *owned);
    spec.talents = LocalMpProtocol::EncodeTalents(BuildTalents());
    // the message has no room for the talents, so the wrestler fights without them
    if (!FitsIntoLock(spec)) spec.talents.clear();
    return spec;
}

std::vector<TalentSpec> LocalMpAccountGateWire::BuildTalents()
{
    using enum eTalentType;
    constexpr eTalentType outsideFights[] = {NONE, INCREASE_XP_GAIN, INCREASE_CASH_AND_GOLD_REWARD,
                                             INCREASE_TAG_IN_ENERGY_RATE};
    std::vector<TalentSpec> specs;
    for (const CategoryToTalentTierMap& category : TalentTreeManager::Current().m_PlayerTalentData.UnlockedTalents)
        for (const TierToTalentNodeInfoMap& node : category.m_TierToTalentBaseMaps) {
            const TalentBase* talent = Warehouse::Current().m_TalentCollection.GetTalent(node.TalentType);
            if (!talent || std::ranges::count(outsideFights, node.TalentType) > 0) continue;
            const int level = std::min(node.Level, talent->MaxLevel);
            TalentSpec& spec = specs.emplace_back(TalentSpec{.type = static_cast<int>(node.TalentType)});
            for (int i = 0; i < std::ssize(talent->talentParameters); ++i)
                spec.param.push_back(talent->GetParamPercentageToBeApplied(i, level));
            spec.duration = talent->GetDurationToBeApplied(level);
        }
    return specs;
}
