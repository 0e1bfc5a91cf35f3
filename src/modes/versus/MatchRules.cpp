#include "modes/versus/MatchRules.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "modes/versus/TagEvent.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"

#include <algorithm>

namespace {

/// Returns the key of the score that holds a player's average rating for wrestlers with these stars.
const char* ScoreFor(eRarity rarity, bool isMale)
{
    static constexpr const char* men[] = {"x1", "x2", "x3", "x4", "x4", "x5", "x7", "x9", "x5"};
    static constexpr const char* women[] = {"x16", "x17", "x18", "x19", "x19", "x20", "x20", "x20", "x20"};
    const auto place = static_cast<size_t>(rarity);
    // for other rarities: the average rating of all the player's wrestlers ("rp"), or of all women ("x15")
    if (place >= std::size(men)) return isMale ? "rp" : "x15";
    return isMale ? men[place] : women[place];
}

/// Returns rules by which the servers look for players whose score named `score` differs from `value` by at most `part`
/// of `value`. `set` and `id` name the servers' own rule that this one replaces.
MatchRules::Rules Make(const char* set, const char* id, const char* score, double value, double part)
{
    const Json range = Json::Items{Text::Exact(value - value * part), Text::Exact(value + value * part)};
    MatchRules::Rules rules;
    if (*set) rules["rule_set"] = set;
    rules["override_rule_id"] = id;
    rules["target_field"] = score;
    rules["src_field"] = score;
    rules["src_val"] = Text::Exact(value);
    rules["target_range"] = range.Write();
    return rules;
}

/// Returns the highest number of stars among these rarities. The rarity HERO is left out, since it says little about a
/// wrestler's strength.
template <class Rarities> eRarity Highest(const Rarities& rarities)
{
    eRarity highest = eRarity::STAR_1;
    for (const eRarity rarity : rarities)
        if (rarity != eRarity::HERO) highest = std::max(highest, rarity);
    return highest;
}

}

MatchRules::Rules MatchRules::ForSingle(const CharacterDetails& player)
{
    const bool isMale = player.m_IsMale;
    const eRarity rarity = player.m_characterRarity;
    return Make(isMale ? "single" : "single_female", isMale ? "7" : "29", ScoreFor(rarity, isMale),
                PlayerData::Current().GetAverageCharacterRating(rarity, isMale),
                GameVariables::Instance().m_PvP_1v1_Config.PlayerMatchMakingVariations);
}

MatchRules::Rules MatchRules::ForTeam(const CharacterDetails::Squad& team, const TagEvent& event)
{
    const bool isMale = team.front()->m_IsMale, isUsual = team.size() == 2 || team.size() == 3;
    const PlayerData& player = PlayerData::Current();
    eRarity rarity = Highest(event.Mode.entry.rarityList);
    if (player.GetCharCount(rarity) == 0) {
        std::vector<eRarity> own;
        for (const CharacterDetails* member : team) own.push_back(member->m_characterRarity);
        rarity = Highest(own);
    }
    constexpr double apart = 0.2;
    return Make(!isUsual ? ""
                : isMale ? "VersusTrail"
                         : "VersusTrialFemale",
                !isUsual ? "11"
                : isMale ? "43"
                         : "46",
                ScoreFor(rarity, isMale), player.GetAverageCharacterRating(rarity, isMale), apart);
}

MatchRules::Rules MatchRules::ForRivals()
{
    const PlayerData& player = PlayerData::Current();
    const int places = player.m_teamSystem->m_pvpRivalTeam.GetUnlockedSlotCount();
    return Make("rivals", "15", "x6", player.GetTotalTopCharacterRating(places),
                GameVariables::Instance().m_PvP_Rivals_Config.PlayerMatchMakingVariations);
}
