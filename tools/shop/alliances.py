#!/usr/bin/env python3
"""Writes the rules of alliances, and what their members may give each other. For authors, not for players.

    tools/shop/alliances.py
"""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1]))
from game_tables import Enum, balance, record, write  # noqa: E402

ITEMS = Enum("items/eItemCategory.h")
KITS = Enum("items/kinds/eAllianceHealKitType.h")
BOOSTS = Enum("items/kinds/eBoostID.h")
CURRENCY = Enum("items/kinds/eCurrency.h")

balance("_GameVariables",
        m_allianceData={"AllowInAllCountries": True, "EnableInvites": True, "PredictiveUserSearching": True,
                        "ShowCustomActivites": True, "ShowSeasonActivities": True, "ShowEventActivities": True,
                        "m_InboxRewardExpiryTimeInMin": 0,  # the rewards never expire, however long a member was away
                        "m_ClanRewardExpiryTimeInMin": 30 * 24 * 60},
        m_AllianceEvtScoreConfig={"AllianceMultiplierStart": 1.0, "AllianceMultiplierIncrease": 0.1,
                                  "PlayerBonusIncrease": 5, "CompletionStatMax": 2, "DiffDisplayMax": 30,
                                  **{f"{map}ReplayMax": 2 for map in ("Easy", "Medium", "Hard")},
                                  **{f"{map}StatMax": 1.3 for map in ("Easy", "Medium", "Hard")}},
        Treasury={"DonationStepLimit": 10, "AllianceDonationStartTime": 1704067200,  # a Monday, as leagues begin
                  "AllianceDonationEndDurationInSecs": 7 * 24 * 3600})

# News are fetched as often as the game allows, since no chat reports them.
record("Alliance/_ClanRulesDataList", costType=CURRENCY.Cash, cost=500,
       createRules={"clanMaxMembers": 30, "clanMinMembers": 1}, requestExpiryTimeInSeconds=86400,
       inviteExpiryTimeInSeconds=86400, activity_refresh_time_sec=30, members_refresh_time_sec=50,
       notifications_poll_time_sec=120, InventoryRefreshUpdateTime=120, InviteRefreshTime=120,
       InviteReceiveRefreshTime=300, join_req_refresh_time_sec=60, join_restriction_old_clan_sec=28800,
       refresh_boost_time_sec=60)

HOUR = 3600  # in seconds
write("ItemCollections/AllianceData/AlliancePointMultiplier", m_ListAlliancePointMultiplierItems=[
    {"m_eAlliancePointMultiplierItemType": 0, "m_InventoryExpiryTimeValue": 72 * HOUR, "m_ValidActiveTimeValue": HOUR,
     "m_maxQty": 99}])


def gift(category, kind, cash):
    """A gift with a weight keeps the price that is given here, in one currency."""
    return {"Item": {"m_ItemCategory": ITEMS[category], "m_subType1": kind, "m_subType2": 0,
                     "XpLevelRequired": CURRENCY.Cash, "m_quantity": cash, "m_Weight": 1.0},
            "DonorReward": {"XPEarned": 0, "LoyaltyEarned": 0}}


GIFTS = {1: [gift("ALLIANCE_HEAL_REVIVE_KIT", KITS.ALLIANCE_HEAL_KIT, 40), gift("ALLIANCE_HEAL_REVIVE_KIT", KITS.ALLIANCE_REVIVE_KIT, 60),
             gift("ALLIANCE_HEAL_REVIVE_KIT", KITS.ALLIANCE_TEAM_HEAL_KIT, 70)],
         10: [gift("ALLIANCE_HEAL_REVIVE_KIT", KITS.ALLIANCE_HEAL_KIT_XL, 80), gift("ALLIANCE_HEAL_REVIVE_KIT", KITS.ALLIANCE_TEAM_REVIVE_KIT, 100),
              gift("BOOSTS", BOOSTS.XP_BOOST_1, 250)],
         20: [gift("ALLIANCE_HEAL_REVIVE_KIT", KITS.ALLIANCE_TEAM_HEAL_KIT_XL, 140), gift("ALLIANCE_HEAL_REVIVE_KIT", KITS.ALLIANCE_TEAM_REVIVE_KIT_XL, 200),
              gift("BOOSTS", BOOSTS.SUPER_BOOST_1, 300)]}
record("Alliance/DonationData", DonorConfig={"MaxGifts": 5},
       ItemRequestData=[{"DonationFilter": 1, "MinValue": level, "MaxValue": -1, "ItemRequests": gifts}
                        for level, gifts in GIFTS.items()])
