/*
 * Works out a set's reward from the groups' percentages and the maps' rewards. Each group feeds
 * three separate sums: a share by percentage, the completion reward from 100 percent on, and the
 * conqueror reward for the last node, which doesn't depend on the percentage.
 */
#include "social/events/EventSetRewards.h"

#include "engine/base/Rounding.h"
#include "fight/episodes/EpisodeData.h"
#include "social/events/EventSetData.h"

#include <algorithm>

/// Adds the reward's guaranteed items to `sum`, with their quantities multiplied by `part`.
static void AddPart(const Reward& reward, float part, Reward& sum)
{
    // Each item is a copy, so scaling leaves the map's own reward unchanged. Rounding comes before
    // adding: 3 items at 50 percent give 1, and two such groups give 2, not 3.
    for (RewardItem item : reward.m_ItemList) {
        item.m_quantity = RoundDown(static_cast<float>(item.m_quantity) * part);
        if (!item.IsAlwaysGiven() || item.m_quantity < 1) continue;
        const auto same =
            std::ranges::find_if(sum.m_ItemList, [&](const RewardItem& other) { return other.IsSame(item); });
        if (same == sum.m_ItemList.end())
            sum.m_ItemList.push_back(item);
        else
            same->m_quantity += item.m_quantity;
    }
}

std::string EventSetRewards::Of(const EventSetData& set, EpisodeData& maps, bool isConquered)
{
    Reward parts, completions, conquests;
    for (const BattleGroupData& group : set.m_BattleGroupList) {
        const EpisodeDifficulty& map = *maps.GetDifficulty(group.m_mapIndex);
        AddPart(map.m_percentageCompletionReward, group.PercentageCompletion / whole, parts);
        if (group.PercentageCompletion >= whole) AddPart(map.m_completionReward, 1.0f, completions);
        if (isConquered || group.IsCompleted(static_cast<int>(map.Nodes.size()) - 1))
            AddPart(map.m_conquerorReward, 1.0f, conquests);
    }
    std::string text;
    // An empty list still writes its "#", so the lists keep their places; a set without rewards
    // gives "###".
    for (const Reward* reward : {&parts, &completions, &conquests}) {
        for (const RewardItem& item : reward->m_ItemList) text += item.Pack() + std::string(itemEnd);
        text += listEnd;
    }
    return text;
}
