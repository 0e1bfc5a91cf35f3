/*
 * Holds the running fight and answers questions about kinds of fights. Initialize copies rules and
 * opponents from the map and lets the mode alter the copies; InitAllOpponents then makes the
 * characters that GetAllOpponents hands out. Abilities have to reach the opponents between these
 * two steps, as EpisodeNode::SetFights does it.
 */
#include "fight/episodes/FightBase.h"

#include "engine/base/Fields.h"
#include "fight/episodes/NodeFight.h"
#include "fight/flow/ModeProgression.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/master/CharMasterCollection.h"
#include "services/logging/GameLog.h"

#include <algorithm>

void FightBase::Describe(Fields& f)
{
    MEMBERS(f, m_hitCount, m_spAttackCount, m_bStopHitCounter);
    SKIPPED(f, m_matchType, m_fightType, m_oppList, m_matchTime);
}

/// Returns the time limit of a kind of match in seconds; 0 for most kinds, which have none. The balancing tables have
/// no value for this, since each fight of a map can set its own time.
static int UsualSeconds(eMatchType type)
{
    constexpr int ofEvents = 60;
    return IsForSignatures(type) ? ofEvents : 0;
}

void FightBase::Initialize(const NodeFight& fight, int nodeIndex, int fightIndex, const ModeProgression* mode)
{
    m_fightType = fight.m_fightType;
    m_matchType = fight.m_matchType;
    // A time of 0 or less means that the map sets none: a match for signatures then gets 60
    // seconds, others get 0, which stands for no limit.
    m_matchTime = fight.m_matchTime > 0 ? fight.m_matchTime : UsualSeconds(fight.m_matchType);
    m_hitCount = m_spAttackCount = 0;
    m_oppList = fight.m_opponentList;
    // Cuts off surplus opponents: of three in a FIGHT_TAG, two stay. Taking the smaller number
    // keeps resize from filling up a short list with default opponents.
    m_oppList.resize(std::min(m_oppList.size(), static_cast<size_t>(GetPlayerCount(m_fightType))));
    const float multiplier = mode ? mode->GetOpponentMultiplier(mode->GetPlace().difficulty) : 1.0f;
    for (OpponentData& opponent : m_oppList) {
        // Starts from the map's own factor, so repeated calls don't add up: 1.5 with a mode's 2.0
        // gives 3.0 each time.
        opponent.m_scaledStatMultiplier = opponent.m_statMultiplier * multiplier;
        if (mode) mode->ChangeOpponent(opponent, nodeIndex, fightIndex, static_cast<int>(&opponent - m_oppList.data()));
    }
}

/// Replaces an unknown opponent by one with as many stars, always the same one.
static OpponentData ReplacementFor(OpponentData unknown)
{
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    for (const eRarity stars : {unknown.m_eRarityType, eRarity::STAR_1}) {
        const auto all = roster.GetCharactersByRarity(stars, false);
        if (all.empty()) continue;
        // The remainder makes the pick repeatable: a name with the value 17 among five characters
        // gives index 2. If neither rarity has anybody, the opponent is returned unchanged.
        unknown.m_eName = all[static_cast<size_t>(unknown.m_eName) % all.size()]->m_eNames;
        unknown.m_eRarityType = stars;
        break;
    }
    return unknown;
}

void FightBase::InitAllOpponents()
{
    // Kept because the loop below removes unknown opponents, and the first of them is needed to
    // find a substitute.
    const std::vector<OpponentData> wanted = m_oppList;
    std::erase_if(m_oppList, [](OpponentData& opponent) {
        const bool isUnknown = !opponent.MakeCharacter();
        if (isUnknown)
            GameLog::Error("Nobody in the roster is " + EnumText(opponent.m_eName) + " with " +
                           EnumText(opponent.m_eRarityType));
        return isUnknown;
    });
    if (!m_oppList.empty() || wanted.empty()) return;
    if (OpponentData other = ReplacementFor(wanted.front()); other.MakeCharacter()) m_oppList = {std::move(other)};
}

std::vector<std::shared_ptr<CharacterDetails>> FightBase::GetAllOpponents() const
{
    std::vector<std::shared_ptr<CharacterDetails>> characters;
    for (const OpponentData& opponent : m_oppList) characters.push_back(opponent.m_characterDetails);
    return characters;
}

// --- Kinds of fights

eFightType FightBase::KindFor(size_t members, size_t men)
{
    // Has to be checked first, since a pair with one man would otherwise become an ordinary
    // FIGHT_TAG. Three members give FIGHT_3v3_TAG whatever their gender.
    if (members == 2 && men == 1) return eFightType::FIGHT_2v2_MIX_TAG;
    return members > 2 ? eFightType::FIGHT_3v3_TAG : members > 1 ? eFightType::FIGHT_TAG : eFightType::FIGHT_1v1;
}

bool FightBase::GetFightSingle(eFightType type)
{
    return type == eFightType::FIGHT_1v1 || type == eFightType::FIGHT_1v1_TITLE ||
           type == eFightType::FIGHT_1v1_MODIFIED || type == eFightType::FIGHT_TITLE_MODIFIED ||
           type == eFightType::FIGHT_SURPRISE || type == eFightType::FIGHT_1v1_VEXHOLD;
}

bool FightBase::GetFightTag(eFightType type)
{
    return type == eFightType::FIGHT_TAG || type == eFightType::FIGHT_TAG_TITLE || type == eFightType::FIGHT_HANDICAP ||
           type == eFightType::FIGHT_2v2_MIX_TAG;
}

bool FightBase::GetFightTag3v3(eFightType type)
{
    // Relies on the order of the enumerators: kinds for teams of three must stay between these
    // two.
    return type >= eFightType::FIGHT_3v3_TAG && type <= eFightType::FIGHT_2v3_HANDICAP;
}

bool FightBase::GetFightTitle(eFightType type)
{
    return type == eFightType::FIGHT_1v1_TITLE || type == eFightType::FIGHT_TAG_TITLE ||
           type == eFightType::FIGHT_TITLE_MODIFIED || type == eFightType::FIGHT_3v3_TAG_TITLE;
}

int FightBase::GetFightPlayers(eFightType type, int opponents)
{
    switch (type) {
    case eFightType::FIGHT_HANDICAP:
    case eFightType::FIGHT_1v3_HANDICAP:
        return 1;
    case eFightType::FIGHT_2v3_HANDICAP:
        return 2;
    default:
        return opponents;
    }
}
