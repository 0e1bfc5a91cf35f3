/*
 * Finds out how much health the opponents at a node have, and spreads the damage of several
 * players over them. Full and remaining health come from the node's first fight, which is set up
 * on demand and then kept in the map's data. MostPoints builds a fight of its own instead, and
 * ApplyDamage writes the result into the map's saved progress.
 */
#include "social/events/NodeHealth.h"

#include "engine/base/Rounding.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "modes/story/MapProgression.h"

#include <algorithm>

/// Returns the opponents at the node. Sets up the fight for this, since their health is only known then.
static std::vector<OpponentData> OpponentsAt(EpisodeDifficulty& written, int node, const ModeProgression* mode)
{
    NodeFight* fight = written.GetFight(node, 0);
    if (!fight) return {};
    // A fight that is already set up is used as it is, so `mode` has an effect only on the first
    // call for a node.
    if (!fight->m_fight) written.GetNode(node)->SetFights(mode, written.m_dynamicAbility);
    return fight->Opponents();
}

static std::vector<OpponentData> OpponentsAt(MapProgression& map, int node)
{
    EpisodeDifficulty* written = map.Episode()->GetDifficulty(map.m_currentDifficultyIndex);
    return written ? OpponentsAt(*written, node, &map) : std::vector<OpponentData>();
}

static int HealthOf(const std::vector<OpponentData>& opponents)
{
    int health = 0;
    for (const OpponentData& opponent : opponents) health += opponent.m_health;
    return health;
}

int NodeHealth::FullHealth(MapProgression& map, int node) { return HealthOf(OpponentsAt(map, node)); }
int NodeHealth::FullHealth(EpisodeDifficulty& written, int node, const ModeProgression* mode)
{
    return HealthOf(OpponentsAt(written, node, mode));
}

float NodeHealth::RemainingHealth(MapProgression& map, int node)
{
    float left = 0.0f;
    int place = 0;
    // Saved health is matched to the opponents by their order. An opponent without a saved value
    // counts with full health.
    for (const OpponentData& opponent : OpponentsAt(map, node))
        left += map.GetOpponentHealth(node, 0, place++).value_or(static_cast<float>(opponent.m_health));
    return left;
}

int NodeHealth::MostPoints(const EpisodeDifficulty& written, int node, const ModeProgression* mode)
{
    constexpr float generous = 1.25f;
    const auto place = static_cast<size_t>(node);
    // A negative node becomes a huge number in the conversion to size_t, so the one comparison
    // refuses it as well.
    if (place >= written.Nodes.size() || written.Nodes[place].m_nodeFightList.empty()) return 0;
    FightBase fight;
    fight.Initialize(written.Nodes[place].m_nodeFightList.front(), node, 0, mode);
    fight.InitAllOpponents();
    float health = 0.0f;
    for (const OpponentData& opponent : fight.m_oppList) health += static_cast<float>(opponent.m_health);
    // Multipliers below 1 don't lower the limit. Opponents with 2000 health together give 2500
    // points at a multiplier of 0.8, and 5000 at 2.
    return RoundUp(generous * health * std::max(written.m_diffMultiplier, 1.0f));
}

void NodeHealth::ApplyDamage(MapProgression& map, int node, int taken)
{
    NodeProgressionData* record = map.CurrentMap() ? map.CurrentMap()->GetNodeData(node) : nullptr;
    if (!record || record->m_fightDataList.empty()) return;
    std::vector<OpponentSaveData>& opponents = record->m_fightDataList.front().m_opponentDataList;
    // `taken` is the whole damage so far, not an addition to earlier calls, so the old values are
    // dropped first.
    opponents.clear();
    if (taken <= 0) return;
    for (const OpponentData& opponent : OpponentsAt(map, node)) {
        // The inner minimum keeps an opponent who has less than leastHealth from gaining health.
        // If leastHealth were 1, damage of 600 to opponents with 500 and 300 would leave the first
        // with 1 and pass on 101, which leaves the second with 199.
        const int left = std::max(opponent.m_health - taken, std::min(MapProgression::leastHealth, opponent.m_health));
        taken = std::max(0, taken - (opponent.m_health - left));
        opponents.push_back(OpponentSaveData::Of(opponent));
        opponents.back().m_health = left;
    }
}
