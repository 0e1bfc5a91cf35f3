#!/usr/bin/env python3
"""Writes the wars of alliances: the map on which members place their defenders, the worth of its nodes, and the prizes
of each tier.

    tools/episodes/wars.py
"""
from tables import CURRENCY, FIGHT, ITEM, MATCH, NODE, Enum, item, layout, reward, write

from game_tables import record  # noqa: E402

ALLIANCE_SHARDS = Enum("items/kinds/GachaType.h").ALLIANCE_SHARDS

# The alliance's members can take three ways at a time, which begin after the first fight and meet before the last ones.
# The middle way is between the other two, so that everything fits on a phone, above the player's team.
WAYS = {0: [3], 1: [4], 2: [5], 3: [4, 5, 6], 4: [7], 5: [8], 6: [7, 8, 9], 7: [10], 8: [10], 9: [10], 10: [11]}
PLACES = [(0, 0), *((110 + 190 * column + x, y) for column in range(3) for x, y in ((0, -68), (0, 68), (95, 0))), (700, 0), (810, 0)]
# The lowest rating of each tier
LOWEST = [0, 200, 500, 900, 1400, 2000, 2700, 3500, 4400, 5400]


def battlefield():
    node = {"m_nodeType": NODE.PLACEMENT_NODE,
            "m_nodeFightList": [{"m_fightType": FIGHT.FIGHT_1v1, "m_matchType": MATCH.STANDARD, "m_reward": reward(200, 20)}]}
    prizes = {"m_difficultyReward": reward(1000, 0, item("GACHA_SHARDS", 20, ALLIANCE_SHARDS)), "m_completionReward": reward(2000, 0, item("CURRENCY", 20, CURRENCY.Gold))}
    write("34_AllianceWars/Battlefield", {"Nodes": [node] * len(PLACES), **prizes}, m_traversalCost=0, m_arenaType=2, m_nodeLinkData=layout(WAYS, PLACES, 1))


def always(*items):
    return {"m_rewardItemOptionList": [{"m_rewardOptionType": 0, "m_probability": 1.0, "m_rewardItem": each} for each in items]}


def tiers():
    """Both bounds of a tier are exclusive."""
    ends = [*LOWEST[1:], -1]
    record("Alliance/AllianceWar/AllianceWarScoringData", NodeTransitionValue=100, AttackBonusValue=[50, 40, 30, 20, 10],
           F_const=9, G_const=40,  # ten victories promote a single member by a division; a full alliance needs three
           AllianceTierInfoList=[{"m_eAllianceWarTier": tier, "MinRange": low - 1, "MaxRange": end, "MuliplierVal": round(1 + 0.1 * tier, 1)}
                                 for tier, (low, end) in enumerate(zip(LOWEST, ends))])


def prizes(tier):
    part = 1 + tier / 2

    def pays(share, *more):
        return always({"m_ItemCategory": ITEM.CURRENCY, "m_subType1": CURRENCY.Cash, "m_quantity": round(share * part) * 100},
                      item("GACHA_SHARDS", round(share * part), ALLIANCE_SHARDS), *more)
    return {"m_eAllianceTier": tier, "m_VictoryRewardList": pays(20, item("CURRENCY", 10 + 5 * tier, CURRENCY.Gold)), "m_DefeatRewardList": pays(8),
            "m_ParticipationRewardList": always(item("CURRENCY", round(5 * part) * 100, CURRENCY.Cash))}


battlefield()
tiers()
record("Alliance/AllianceWar/AllianceWarRewardsData", m_AllianceWarRewardsList=[prizes(tier) for tier in range(len(LOWEST))])
