#!/usr/bin/env python3
"""Writes the tables of what players own, earn, buy and open.

    tools/shop/tables.py
"""
import json
import sys
from datetime import date, timedelta
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1]))
from game_tables import DATA, ROOT, TABLES, Enum, balance, record, row, some, write  # noqa: E402
from wrestlers import WRESTLERS  # noqa: E402

CATEGORY = Enum("items/eItemCategory.h")
TIERS = Enum("items/kinds/eTierType.h")
COLORS = Enum("items/kinds/eCharacterColors.h")
RARITY = Enum("items/kinds/eRarity.h")
NAMES = Enum("items/kinds/eCharacterNames.h")
CURRENCY = Enum("items/kinds/eCurrency.h")
RANK_UP = Enum("items/kinds/eRankUpMaterialTypes.h")
KITS = Enum("items/kinds/eHealKitType.h")
REFILLS = Enum("items/kinds/eEnergyRefillsTypes.h")
ENERGY = Enum("items/kinds/eEnergyMode.h")
BOOSTS = Enum("items/kinds/eBoostID.h")
VERSUS_BOOSTS = Enum("items/kinds/eVSBoostID.h")
CASES = Enum("items/kinds/GachaType.h")
POOLS = Enum("items/kinds/eGachaItemPoolType.h")
KEYS = Enum("items/kinds/eGachaSharedKeysType.h")
OUTFITS = Enum("items/kinds/eCharOutFitIDs.h")
MANAGERS = Enum("items/kinds/eTeamManagerName.h")
BUNDLES = Enum("items/kinds/eBundleCollectionType.h")
DIFFICULTIES = Enum("items/kinds/eDifficulty.h")
CONTRACTS = Enum("items/kinds/eMgrContractMatTier.h")
HIRED = ["Baron", "Professor", "Magpie", "Duchess"]  # all managers
GRADES = ["SILVER", "GOLD", "PLATINUM", "DIAMOND"]  # grades of the cards that raise a manager's rank
CLASSES = ["BRAWLER", "WILDCARD", "TECHNICAL", "POWERHOUSE", "HIGHFLYER", "SHOWMAN"]
FIGHTERS = sorted(WRESTLERS, key=lambda name: -WRESTLERS[name]["loot"])
# the champions of the story's seasons, whose title matches are between men
RIVALS = ["Walrus", "Falcon", "Baker", "Polar", "Anvil", "Ray", "Scarecrow"]
STARS = ["STAR_1", "STAR_3", "STAR_5", "STAR_7"]  # the stars that wrestlers can have


# Things ---------------------------------------------------------------------------------------------------------------
def item(category, quantity, subtype1=0, subtype2=0, **more):
    return {"m_ItemCategory": CATEGORY[category], "m_subType1": subtype1, "m_subType2": subtype2, "m_quantity": quantity, **more}


def money(currency, amount, **more):
    return item("CURRENCY", amount, CURRENCY[currency], **more)


def fighter(name, stars, **more):
    return item("CHARACTERS", 1, NAMES[name], RARITY[stars], **more)


def training(tier, quantity, color="TRANSPERENT", **more):
    return item("CHAR_LEVELUP_MATERIAL", quantity, TIERS[f"TIER_{tier}"], COLORS[color], **more)


def rank_up(tier, quantity, kind="BASIC", **more):
    return item("CHAR_RANKUP_MATERIAL", quantity, TIERS[f"TIER_{tier}"], RANK_UP[kind], **more)


def shards(case, quantity, **more):
    return item("GACHA_SHARDS", quantity, CASES[case], **more)


def contract(tier, quantity, **more):
    return item("MGR_CONTRACT_MATERIAL", quantity, CONTRACTS[f"CONTRACT_{tier}"], **more)


def card(manager, grade, quantity, **more):
    return item("MGR_RANKUP_CARDS", quantity, number_of_card(manager, grade), **more)


def number_of_card(manager, grade):
    return 4 * MANAGERS[manager] + GRADES.index(grade)


def stone(stars, color, **more):
    return item("OVERDRIVE_MATERIAL", 1, RARITY[stars], COLORS[color], **more)


def drink(name, **more):
    return item("BOOSTS", 1, BOOSTS[name], **more)


# What is used up ------------------------------------------------------------------------------------------------------
def materials():
    write("ItemCollections/LevelUpMaterials/LevelUpCollection", m_LevelUpMaterialCollection=[
        {"m_tier": TIERS[f"TIER_{tier}"], "m_color": COLORS[color], "m_xp": xp, "m_classBonusXp": xp * 3 // 2, "m_maxQty": 999,
         "m_SellingCost": xp // 10}
        for tier, xp in ((1, 100), (2, 500), (3, 2500)) for color in ["TRANSPERENT"] + CLASSES])
    write("ItemCollections/RankUpMaterials/RankUpCollection", m_rankUpMatCollection=[
        {"m_MatType": RANK_UP[kind], "m_tier": TIERS[f"TIER_{tier}"], "m_maxQty": 999, "m_SellingCost": 20 * tier}
        for tier in (1, 2, 3) for kind in ["BASIC", "ADVANCED"] + CLASSES])
    for_stars = [{"m_eRarity": RARITY[stars], "m_eWrestlerCat": COLORS[color], "m_maxQty": 99, "m_SellingCost": cost}
                 for stars, cost in zip(STARS, (50, 250, 1000, 3000)) for color in ["TRANSPERENT"] + CLASSES]
    write("ItemCollections/OverDriveMaterials/OverDriveCollection",
          m_ODMatCollection=[{**one, "m_iOverDriveLevels": 1} for one in for_stars])
    for kind in "Smashing", "Style", "Steal":
        write(f"ItemCollections/Skills/{kind}SkillsCollection", **{f"m_{kind}SkillsCollection": for_stars})
    write("ItemCollections/TeamManager/MgrContractMaterialCollection", m_MgrContractMaterialList=[
        {"m_eMgrContractMatTier": CONTRACTS[tier], "m_xp": xp, "m_maxQty": 99, "m_SellingCost": xp // 10}
        for tier, xp in zip(("CONTRACT_L", "CONTRACT_XL", "CONTRACT_XXL", "CONTRACT_3XL", "CONTRACT_4XL"), (100, 300, 1000, 3000, 10000))])
    write("ItemCollections/TeamManager/MgrRankUpCardCollection", m_MgrRankUpCardList=[
        {"m_eMgrRankUpTier": number_of_card(name, grade), "IsForFemale": name in ("Magpie", "Duchess"), "m_maxQty": 99, "m_SellingCost": 20 * (place + 1)}
        for name in HIRED for place, grade in enumerate(GRADES)])


PER_CENT = 0  # the value of a kit, which is an item that heals, is a percentage of the fighter's health


def consumables():
    kits = [name for name, number in KITS.items() if 0 <= number < KITS.MAX_COUNT]
    write("ItemCollections/HealReviveKits/HealReviveCollection", m_HealReviveList=[
        {"m_eHealReviveKitType": KITS[name], "m_HealReviveKitValueType": PER_CENT, "m_HealValue": 25 * (place % 4 + 1),
         "m_HealReviveKitMaxLimit": 50, "m_SellingCost": 10 * (place % 4 + 1)} for place, name in enumerate(kits)])
    write("ItemCollections/AllianceHealReviveKits/AllianceHealReviveCollection", m_AllianceHealReviveList=[
        {"m_eAllianceHealReviveKitType": KITS[name], "m_AllianceHealReviveKitValueType": PER_CENT, "m_HealValue": 25 * (place % 4 + 1),
         "m_AllianceHealReviveKitMaxLimit": 50, "m_SellingCost": 10 * (place % 4 + 1)} for place, name in enumerate(kits)])
    write("ItemCollections/EnergyRefills/EnergyRefillsCollection", m_ListEnergyRefills=[
        {"m_eEnergyRefillsTypes": REFILLS[kind], "m_eEnergyMode": ENERGY[mode], "m_EnergyUnits": units, "m_MaxUnits": 20, "m_SellingCost": 25}
        for kind, units in (("ENERGY_REFILLS_UNITS", 3), ("ENERGY_REFILLS_MAX", 0)) for mode in ("DEFAULT", "ALLIANCE_EVENTS", "ALLIANCE_WAR")])
    write("ItemCollections/AutoWinTicket/AutoWinTicketCollection", m_autoWinTicketCollection=[
        {"m_diffType": number, "m_maxQty": 99, "m_SellingCost": 5} for name, number in DIFFICULTIES.items() if name != "MAX"])
    write("Event System/VexholdToken/VHTokenCollection", m_VH_TokenCollection=[{"m_maxQty": 99, "m_SellingCost": 10}])


# By name: the kind (boosts of different kinds can run at the same time), and percent.
BOOSTED = {"HP_BOOST_1": (0, 20), "ATK_BOOST_1": (1, 20), "SUPER_BOOST_1": (2, 15), "XP_BOOST_1": (3, 50), "CASH_MULTIPLIER_1": (4, 50)}


def boosts():
    write("ItemCollections/Boosts/BoostCollection", m_BoostList=[
        {"m_eBoostID": BOOSTS[name], "m_eBoostType": kind, "m_Param1": value, "m_ActiveDuration": 3600, "m_strEffectiveCharKey": "NONE",
         "m_InventoryMaxCount": 20, "m_SellingCost": 50} for name, (kind, value) in BOOSTED.items()])
    write("ItemCollections/Boosts/VersusBoostCollection", m_BoostList=[
        {"m_eVSBoostID": VERSUS_BOOSTS[name], "m_Param1": value, "m_ActiveDuration": 3600, "m_InventoryMaxCount": 20, "m_SellingCost": 50}
        for name, value in (("VS_BOOST_1", 25), ("VS_BOOST_4", 50))])


def collectables():
    write("TitleSystem/TitleCollection", m_TitleCollection=[{"m_eTitle": place, "m_TitleRarity": place} for place in range(5)])
    write("ProfileIconSystem/ProfileIconCollection", m_ProfileIconCollection=[
        {"m_eProfileIcon": place, "m_IconPath": f"Profile_{place + 1:02}"} for place in range(8)])
    week, month = 7 * 86400, 30 * 86400
    write("ItemCollections/Badges/BadgeDataCollection", m_BadgeList=[
        {"name": "Champion", "type": 1, "expiryTimeSeconds": month}, {"name": "Rival", "type": 2, "expiryTimeSeconds": week},
        {"name": "Founder", "type": 3, "expiryTimeSeconds": 0}])
    write("Bundle/bundle_collection", m_BundlePackCollectionList=[
        {"m_eBundleCollectionType": BUNDLES[f"BUNDLE_{number}"], "m_BundleItems": things} for number, things in enumerate((
            [money("Cash", 2500), training(2, 5), rank_up(1, 5), item("BOOSTS", 2, BOOSTS.XP_BOOST_1)],
            [item("GACHA", 1, CASES.MAIN_EVENT), money("Cash", 750), training(2, 3)],
            [item("GACHA", 1, CASES.MAIN_EVENT), money("Cash", 1000), rank_up(1, 3), item("BOOSTS", 2, BOOSTS.CASH_MULTIPLIER_1)],
            [item("GACHA", 2, CASES.MAIN_EVENT), money("Cash", 1500), rank_up(2, 3, "ADVANCED")],
            [training(2, 6), training(3, 1), drink("XP_BOOST_1")],  # the player chooses one of these three
            [rank_up(1, 5), rank_up(2, 2, "ADVANCED")],
            [money("Cash", 1500), drink("CASH_MULTIPLIER_1")],
            [item("GACHA", 1, CASES.MAIN_EVENT), money("Cash", 500)],  # for VIPs
            [money("Cash", 500), money("Cash", 250, isRecursive=True), training(1, 2, isRecursive=True)],  # for members
            [item("GACHA", 1, CASES.MAIN_EVENT), drink("CASH_MULTIPLIER_1")],  # useful at any level
            [item("GACHA", 1, CASES.MAIN_EVENT), money("Cash", 600), training(1, 5)],  # after a new level
            [training(2, 6), rank_up(1, 4)],
            [item("GACHA", 2, CASES.MAIN_EVENT)],
            [item("GACHA", 1, CASES.MAIN_EVENT), money("Cash", 800), training(1, 8)],  # for newcomers
            # for the most loyal players
            [item("GACHA", 3, CASES.MAIN_EVENT), money("Cash", 1800), training(2, 4), rank_up(1, 4)]), 1)])


def outfits():
    """The outfits of wrestlers. Each needs a figure of that name in content/06_CharacterAssets."""
    wearers = {"TitanCrimson": "Titan", "FalconNight": "Falcon", "JuniperRoyal": "Juniper"}
    (TABLES / "CharacterFiles/CharOutFits").mkdir(exist_ok=True)
    write("CharacterFiles/CharOutFits/CharOutFitCollection", m_OutFitCollection=[
        {"m_eOutFitID": OUTFITS[name], "m_eCharName": NAMES[who], "m_lstCharName": [NAMES[who]], "m_lstCharRarity": [RARITY.NONE],
         "m_strOutfitName": f"k_OUTFIT_{name.upper()}", "m_strOutfitDesc": f"k_OUTFIT_{name.upper()}_INFO", "m_strPrefabName": name, "m_strIcon": name} for name, who in wearers.items()])


# Loot cases: chances add up to 100, in an option and among its items ---------------------------------------------------
def chosen(chance, value, *items):
    return {"m_eGachaItemOptionType": 0, "m_ItemCategory": items[0]["m_ItemCategory"], "m_probablity": chance, "m_value": value,
            "m_probabilityShown": True, "m_GachaItem": list(items)}


def pool(chance, value, name):
    return {"m_eGachaItemOptionType": 1, "m_eGachaItemPoolType": POOLS[name], "m_probablity": chance, "m_value": value, "m_probabilityShown": True}


# The colour of each loot case, and the sign on it
LOOKS = {"HOURLY": ("9DB4DC", "IconClock"), "DAILY": ("51C1FF", "NavEvents"), "MAIN_EVENT": ("F5B82E", "SquadStar"),
         "STORY_SHARDS": ("4FC98A", "NavStory"), "EVENT_SHARDS": ("F08A3C", "NavEvents"), "VERSUS_SHARDS": ("E8505F", "NavVersus"),
         "ALLIANCE_SHARDS": ("4A86F0", "NavAlliance"), "PREMIUM_SHARDS": ("B070F0", "SquadStar"),
         "DAILY_QUEST_SHARDS1": ("C98A4F", "IconTick"), "DAILY_QUEST_SHARDS2": ("C4CEDC", "IconTick"), "DAILY_QUEST_SHARDS3": ("F5C84B", "IconTick"),
         "RANDOM1068": ("5BD0B8", "IconTick"), "CHAMPIONS_SHARED": ("C4202C", "NavChampionship"), "COLLECTION_TORVEL": ("D8503F", "SquadStar"),
         "COLLECTION_SKELDA": ("3F6FD8", "SquadStar"), "PICKER_STYLE": ("D070C8", "ItemBadgeOutfit"), "CHOICE_WRESTLERS": ("5BC85B", "NavSquad"),
         "FTUE1": ("F5B82E", "NavSquad"), "FTUE2": ("E8505F", "NavSquad")}
TRIM = "D9A520"  # gold


def look(name):
    color, sign = LOOKS[name]
    return {"m_Path2DBase": "LootBasicBase", "m_Path2DOverlay1": "LootSeal", "m_Path2DOverlay2": sign, "m_ColorBase": color,
            "m_PathShardBase": "ShardBase", "m_PathShardOverlay2": sign, "m_Path3D": "Case", "m_Color3D": color, "m_Color3DOverlay": TRIM}


def case(name, options, place, **more):
    return {"m_eGachaCollectionType": CASES[name], **look(name), "m_eGachaCategory": 0, "m_eGachaTab": 0, "AvoidDuplicates": False, "PityTimer": False,
            "AvailableForReRoll": True, "m_DisplayOrder": place, "m_GachaOption": options, **more}


def of_shards(name, place, **more):
    drinks = [chosen(5, 1, item("VERSUS_BOOST", 1, VERSUS_BOOSTS.VS_BOOST_1, m_probability=100))] if name == "VERSUS_SHARDS" else []
    return case(name, [
        *drinks, pool(30 if drinks else 35, 0, "CHAR_LEVELUP_MATERIAL_POOL_1"), pool(15, 0, "CHAR_RANKUP_MATERIAL_POOL_1"),
        chosen(30, 1, money("Cash", 500, m_probability=60), money("Cash", 1500, m_probability=30), money("Gold", 10, m_probability=10)),
        pool(17, 2, "CHARACTER_POOL_STAR3"), pool(3, 3, "CHARACTER_POOL_STAR5")],
        place, m_eGachaTab=1, m_IsShardGacha=True, m_MaxShardLimit=100, m_ShowTicker=True, **more)


def of_tasks(name, place, cash, gold, stars):
    """A loot case that is filled with keys from tasks."""
    return case(name, [
        chosen(45, 0, money("Cash", cash, m_probability=70), money("Gold", gold, m_probability=30)),
        pool(30, 1, "CHAR_LEVELUP_MATERIAL_POOL_1"), pool(15, 2, "CHAR_RANKUP_MATERIAL_POOL_1"), pool(10, 3, f"CHARACTER_POOL_STAR{stars}")],
        place, m_eGachaTab=1, m_IsShardGacha=True, m_MaxShardLimit=10, HideInMenu=True, m_PathShardBase="ShardKey", m_PathShardOverlay2="")


def timed(name, seconds, options, place):
    return case(name, options, place, m_eGachaCategory=2, m_TimeInSecond=seconds, AvailableForReRoll=False)


def of_show(name, place):
    """A loot case with the wrestlers of one show only."""
    mine = [who for who in FIGHTERS if WRESTLERS[who]["show"] == name]
    equal = [100 // len(mine) + (k < 100 % len(mine)) for k in range(len(mine))]
    everybody = lambda stars: [fighter(who, stars, m_probability=weight) for who, weight in zip(mine, equal)]
    return case(f"COLLECTION_{name}", [chosen(85, 0, *everybody("STAR_3")), chosen(15, 1, *everybody("STAR_5"))], place,
                m_eGachaTab=3, m_IsShardGacha=True, m_MaxShardLimit=50)


def of_newcomers():
    """The loot case with a new player's first wrestlers. Other wrestlers also pass on the reel."""
    return [case(name, [chosen(100, 0, fighter(who, "STAR_1", m_probability=100), fighter(other, "STAR_1", m_probability=0))], place,
                 AvailableForReRoll=False, HideInMenu=True, HideRates=True)
            for name, who, other, place in (("FTUE1", "Titan", "Juniper", 91), ("FTUE2", "Juniper", "Titan", 90))]


def of_first_days():
    """Loot cases for keys from the first tasks, and from some levels: each contains a wrestler whom the player
    lacks."""
    known = ("Falcon", "Comet", "Baker", "Oak", "Polar")
    return case("RANDOM1068", [chosen(100, 2, *(fighter(who, "STAR_1", m_probability=100 // len(known)) for who in known))], 66, AvoidDuplicates=True,
                m_eGachaTab=1, m_IsShardGacha=True, m_MaxShardLimit=10, AvailableForReRoll=False, HideInMenu=True, m_PathShardBase="ShardKey", m_PathShardOverlay2="")


def to_choose():
    """One lets the player choose any outfit, or gives gold if none is missing; the other offers a choice of three
    wrestlers."""
    looks = [item("CHAR_OUTFIT", 1, OUTFITS[name], m_probability=weight) for name, weight in (("TitanCrimson", 34), ("FalconNight", 33), ("JuniperRoyal", 33))]
    return [case("PICKER_STYLE", [chosen(100, 0, *looks), chosen(0, 0, money("Gold", 20, m_probability=100))], 64, m_Picker=True, AvailableForReRoll=False, HideInMenu=True),
            case("CHOICE_WRESTLERS", [pool(80, 0, "CHARACTER_POOL_STAR3"), pool(20, 1, "CHARACTER_POOL_STAR5")], 65, m_ChoiceCase=True, m_OptionCount=3,
                 AvailableForReRoll=False, HideInMenu=True)]


def chances():
    """How likely a loot case contains each wrestler, in percent, the most likely first."""
    whole = sum(WRESTLERS[name]["loot"] for name in FIGHTERS)
    reached = 0
    for name in FIGHTERS:
        before, reached = reached, reached + WRESTLERS[name]["loot"]
        yield name, round(100 * reached / whole) - round(100 * before / whole)


def loot_cases():
    write("Gacha/GachaPoolCollection", m_GachaPoolCollectionList=[
        *({"m_eGachaPoolType": POOLS[f"CHARACTER_POOL_STAR{stars}"], "m_ePoolItemCategoryType": CATEGORY.CHARACTERS, "m_GachaItem":
           [fighter(name, f"STAR_{stars}", m_Weight=weight) for name, weight in chances()]} for stars in (3, 5)),
        {"m_eGachaPoolType": POOLS.CHAR_LEVELUP_MATERIAL_POOL_1, "m_ePoolItemCategoryType": CATEGORY.CHAR_LEVELUP_MATERIAL, "m_GachaItem": [
            training(1, 3, m_Weight=40), training(1, 8, m_Weight=20), training(2, 2, m_Weight=25),
            training(2, 5, m_Weight=10, XpLevelRequired=10), training(3, 2, m_Weight=5, XpLevelRequired=20)]},
        {"m_eGachaPoolType": POOLS.CHAR_RANKUP_MATERIAL_POOL_1, "m_ePoolItemCategoryType": CATEGORY.CHAR_RANKUP_MATERIAL, "m_GachaItem": [
            rank_up(1, 3, m_Weight=30), rank_up(2, 1, "ADVANCED", m_Weight=40), *(rank_up(2, 2, name, m_Weight=10, XpLevelRequired=10) for name in CLASSES)]},
        {"m_eGachaPoolType": POOLS.SKILL_MATERIAL_POOL_1, "m_ePoolItemCategoryType": CATEGORY.SKILL_MATERIAL_STEAL, "m_GachaItem": [
            money("Gold", 25, m_Weight=1, XpLevelMaxCap=9),  # beginners have no wrestler who could use it
            *(item("SKILL_MATERIAL_STEAL", 1, RARITY[stars], COLORS[name], m_Weight=weight, XpLevelRequired=10)
              for stars, weight in (("STAR_3", 2), ("STAR_5", 1)) for name in CLASSES),
            item("SKILL_MATERIAL_STEAL", 1, RARITY.STAR_7, COLORS[WRESTLERS["Polar"]["kind"]], m_Weight=2, XpLevelRequired=10)]},
        {"m_eGachaPoolType": POOLS.STORY_RIVAL_POOL, "m_ePoolItemCategoryType": CATEGORY.CHARACTERS, "m_GachaItem": [
            fighter(name, "STAR_3", m_Weight=25) for name in RIVALS]}])
    small = [chosen(50, 0, money("Cash", 150, m_probability=70), money("Cash", 300, m_probability=30)),
             chosen(15, 0, *(item("HEAL_REVIVE_KIT", 1, KITS[name], m_probability=weight) for name, weight in (("HEAL_KIT", 35), ("REVIVE_KIT", 35), ("TEAM_HEAL_KIT", 15), ("TEAM_REVIVE_KIT", 15)))),
             chosen(35, 1, training(1, 2, m_probability=55), rank_up(1, 1, m_probability=20), money("Gold", 3, m_probability=25))]
    daily = [chosen(50, 0, money("Cash", 400, m_probability=60), money("Gold", 5, m_probability=40)),
             pool(30, 1, "CHAR_LEVELUP_MATERIAL_POOL_1"), pool(12, 2, "CHAR_RANKUP_MATERIAL_POOL_1"), pool(8, 3, "CHARACTER_POOL_STAR3")]
    looks = chosen(3, 2, *(item("CHAR_OUTFIT", 1, OUTFITS[name], m_probability=weight)
                           for name, weight in (("TitanCrimson", 34), ("FalconNight", 33), ("JuniperRoyal", 33))))
    contracts = chosen(8, 0, contract("L", 3, m_probability=60), contract("XL", 2, m_probability=30), contract("XXL", 1, m_probability=10))
    cards = chosen(5, 1, *(card(name, grade, count, m_probability=weight) for grade, count, weight in (("SILVER", 3, 20), ("GOLD", 2, 5)) for name in HIRED))
    stones = chosen(4, 2, stone("STAR_3", "TRANSPERENT", m_probability=70), stone("STAR_5", "TRANSPERENT", m_probability=25),
                    stone("STAR_7", "TRANSPERENT", m_probability=5))
    # enough for a level, since this case costs as much as some fights
    gear = chosen(38, 0, training(1, 8, m_probability=55), training(2, 4, m_probability=45))
    on_sale = [gear, pool(18, 0, "CHAR_RANKUP_MATERIAL_POOL_1"), pool(14, 1, "CHARACTER_POOL_STAR3"), looks, stones, pool(4, 3, "CHARACTER_POOL_STAR5"),
               chosen(1, 3, fighter("Polar", "STAR_7", m_probability=100)), contracts, cards, pool(4, 2, "SKILL_MATERIAL_POOL_1"), chosen(1, 2, item("FREE_AGENT", 1, m_probability=100))]
    stones_of_champions = chosen(15, 1, stone("STAR_5", "TRANSPERENT", m_probability=100))
    money_of_champions = chosen(10, 1, money("Gold", 25, m_probability=100))
    write("Gacha/GachaCollection", m_GachaCollectionList=[
        timed("HOURLY", 3600, small, 80), timed("DAILY", 18 * 3600, daily, 70), case("MAIN_EVENT", on_sale, 60, m_ShowTicker=True),
        of_shards("STORY_SHARDS", 50), *(of_shards(name, place, HideInMenu=True) for name, place in (
            ("EVENT_SHARDS", 40), ("VERSUS_SHARDS", 30), ("ALLIANCE_SHARDS", 20), ("PREMIUM_SHARDS", 10))),
        of_tasks("DAILY_QUEST_SHARDS1", 69, 300, 3, 3), of_tasks("DAILY_QUEST_SHARDS2", 68, 450, 4, 3), of_tasks("DAILY_QUEST_SHARDS3", 67, 700, 6, 5),
        of_first_days(),
        case("CHAMPIONS_SHARED", [pool(45, 0, "CHARACTER_POOL_STAR3"), pool(30, 2, "CHARACTER_POOL_STAR5"), stones_of_champions, money_of_champions], 61,
             m_UsesOnlySharedKeys=True, m_UsesSharedKeyType=KEYS.STAR5_S_KEYS, m_MaxShardLimit=3, AvailableForReRoll=False, m_ShowTicker=True),
        of_show("TORVEL", 55), of_show("SKELDA", 54), *to_choose(), *of_newcomers()])
    write("Gacha/GachaSharedKeysCollection", m_GachaSharedKeysCollectionList=[
        {"m_eGachaSharedKeysType": KEYS.STAR5_S_KEYS, "CompatibleGachas": [CASES.CHAMPIONS_SHARED], "m_PathShardBase": "ShardKey", "m_ColorBase": "F5C84B"}])
    write("Gacha/GachaFilterCollection", m_GachaFilterCollectionList=[
        {"FilterText": f"k_SHOW_{name}", "m_GachaTypeList": [CASES[f"COLLECTION_{name}"]]} for name in ("TORVEL", "SKELDA")])


# Rewards --------------------------------------------------------------------------------------------------------------
def always(*items):
    return [{"m_rewardOptionType": 0, "m_probability": 1.0, "m_rewardItem": one} for one in items]


def one_of(*items):
    """One of these, chosen by weight."""
    return [{"m_rewardOptionType": 0, "m_probability": weight, "m_rewardItem": one} for weight, one in items]


def rewards(*options):
    return {"m_rewardItemOptionList": [option for part in options for option in part]}


def of_difficulty(place, case, richer=1.0):
    """The rewards for a won fight, a node and a belt. Stories also have a list for a whole difficulty."""
    worth, tier = place + 1, min(1 + place // 2, 3)
    return {"m_rewardTypes": [
        rewards(always(item("XP", 40 + 20 * place), money("Cash", round(richer * (150 + 50 * place)))),
                one_of((55, shards(case, 10 + 5 * place)), (25, rank_up(1, 1) if tier == 1 else rank_up(2, 1, "ADVANCED")), (15, money("Gold", 1 + place)), (5, drink("XP_BOOST_1")))),
        rewards(always(money("Cash", 150 * worth), training(min(1 + place // 3, 3), 2), shards(case, 10 * worth))),
        *([rewards(always(money("Cash", 400 * worth), money("Gold", 3 + place), shards(case, 30 * worth)))] if case == "STORY_SHARDS" else []),
        rewards(always(money("Cash", 100 * worth)))]}


def lessons():
    """The rewards of the lessons, and those for players who skip them: less, the more lessons they have already
    played."""
    balance("_GameVariables", TutorialData={"TutorialChar_1": NAMES.Titan, "Tutorial_CostType": CURRENCY["None"], "Tutorial_BlockCount": 2, "SkipFtue": True})
    groups = [[money("Cash", 800), training(1, 6)], [money("Cash", 600), training(1, 4)], [money("Cash", 400), training(1, 3)]]
    (TABLES / "19_FTUE").mkdir(exist_ok=True)
    record("19_FTUE/TutorialSkipRewardData", **{f"m_RewardGroup{number}": {"m_rewardItems": [{"m_rewardItem": one} for one in group]}
                                                for number, group in enumerate(groups, 1)})


def boxes():
    """By tier: the certain contents, and the possible ones."""
    def of_tier(tier, kit):
        always_there = [money("Cash", 200 * tier, m_probability=1.0)]
        by_chance = [training(tier, 3, m_probability=0.4), money("Gold", 3 * tier, m_probability=0.3), item("HEAL_REVIVE_KIT", 1, KITS[kit], m_probability=0.3)]
        return [{"m_rewardTier": tier, "m_reward": one} for one in always_there + by_chance]
    kits = enumerate(("HEAL_KIT_XL", "REVIVE_KIT", "TEAM_REVIVE_KIT"), 1)
    tiers = [entry for tier, kit in kits for entry in of_tier(tier, kit)]
    for name in "RewardBoxData", "RewardBoxDataInstant":
        write(f"ItemCollections/RewardBox/{name}", m_rewardBoxList=tiers)


TALENT_POINT = 1  # number that stands for the tokens for talents


def levels():
    """The experience needed for the next level. The first few take an hour, those up to 40 one or two visits each, so
    that players who come every third day reach them within two months, and later ones two to four days."""
    def needed(level):
        return min(max(100 * (level - 1), 50 * (level + 1)), 700) if level < 40 else min(900 + 100 * (level - 39), 3000)
    rows = [{"m_xpLevel": level, "m_xpValue": needed(level)} for level in range(1, 80)]
    (ROOT / "content/02_PlayerData/PlayerXpLevel.json").write_text('{\n  "XpCurveBaseData": [\n' + ",\n".join("    " + row(each) for each in rows) + "\n  ]\n}\n")


def from_levels():
    """The first group that contains a level applies, so groups with special rewards come before the others. No early
    level gives more than six kinds of things, since they are all new to the player."""
    talent_point = item("TOKEN", 1, TALENT_POINT)
    groups = [(2, 10, [money("Cash", 300), rank_up(1, 1), money("Gold", 5), talent_point]),
              (11, 30, [training(2, 3), rank_up(2, 1, "ADVANCED"), money("Gold", 8), item("GACHA_REROLL", 2), talent_point]),
              (31, 160, [training(3, 2), rank_up(2, 2, "ADVANCED"), money("Gold", 10), item("GACHA_REROLL", 3), talent_point])]
    # These levels give wrestlers in loot cases, not directly, since this makes a better entrance.
    case_of = lambda name: [item("GACHA", 1, CASES[name]), item("GACHA_REROLL", 2)]
    special = {2: [rank_up(1, 2)], 3: case_of("RANDOM1068"), 5: case_of("MAIN_EVENT"), 7: case_of("RANDOM1068"), 9: [item("GACHA_REROLL", 2)],
               **{level: [item("GACHA", 1, CASES.CHOICE_WRESTLERS)] for level in (10, 14, 17, 20)}}  # from 11 on, levels take days
    for name, level in (("Baron", 4), ("Magpie", 12), ("Duchess", 18)):
        special.setdefault(level, []).extend([item("TEAM_MANAGER", 1, MANAGERS[name]), contract("L", 2)])
    for place, level in enumerate((2, 10, 20, 40, 80)):
        special.setdefault(level, []).append(item("TITLE", 1, place))
    for place, level in enumerate((2, 6, 8, 12, 16, 25, 35, 50)):
        special.setdefault(level, []).append(item("PROFILE_ICONS", 1, place))
    with_special = [(level, level, things + more) for level, more in sorted(special.items())
                    for first, last, things in groups if first <= level <= last]
    write("Reward/XpLevelUpRewards", m_ListOfLevelUpRewardGroup=[
        {"m_minLevel": first, "m_maxLevel": last, "m_RewardList": rewards(always(*things))} for first, last, things in with_special + groups])


def from_modes():
    for name, case in ("StoryMode", "STORY_SHARDS"), ("PvEEvent", "EVENT_SHARDS"), ("AllianceEvent", "ALLIANCE_SHARDS"):
        write(f"Reward/{name}RewardCollection", m_RewardList=[
            {"m_startXPLevel": first, "m_endXPLevel": last, "m_difficulty": [of_difficulty(place, case, richer) for place in range(DIFFICULTIES.MAX)],
             "m_storyModeRivalRewardList": one_of((60, money("Cash", 250)), (30, training(1, 3)), (10, money("Gold", 2)))}
            # rewards rise with the player's level, since training costs more and more, too
            for first, last, richer in ((0, 9, 1.0), (10, 14, 1.6), (15, 19, 2.4), (20, 160, 3.2))])
    # Each win also brings some of the 100 shards that open a loot case.
    balance("_GameVariables", SecProgressionShardsFightRewards={
        f"{mode}ModeShards{name.capitalize()}": 15 + 5 * place
        for mode in ("Story", "Event", "Alliance") for name, place in DIFFICULTIES.items() if place <= DIFFICULTIES.UNDISPUTED})
    for name, xp, cash in ("PVP_1v1_Rewards", 40, 120), ("PVP_Tag_Rewards", 60, 200):
        record(f"Reward/{name}", m_RewardList=rewards(always(item("XP", xp), money("Cash", cash))))
    # rewards for beating each defender, and for beating all of them
    write("Reward/PvPRivalsRewards", m_ListOfRewardList=[
        rewards(always(item("XP", 30), money("Cash", 80))), rewards(always(money("Cash", 250), money("Gold", 2), training(1, 2)))])
    for_copies = {stars: [money("Cash", cash)] for stars, cash in zip(STARS, (200, 1000, 4000, 8000))}
    copies = {name: [some(m_ItemList=for_copies.get(stars, []) + ([stone(stars, name)] if stars in STARS[1:] else []))
                     for stars, number in RARITY.items() if 0 <= number < RARITY.MAX] for name in CLASSES}
    write("OverDriveRewards/OverDriveRewards", **{f"m_CharRarityRwds{name.capitalize()}": copies[name] for name in CLASSES},
          # for each of the two competing shows
          **{f"m_TeamSystemRwds{end}": [{"m_ItemList": items}] * 2 for end, items in (
              ("", [money("Gold", 8), item("GACHA", 1, CASES.MAIN_EVENT)]), ("_Participate", [money("Cash", 200), training(1, 3)]), ("_Lose", [money("Gold", 4)]))})


# The store ------------------------------------------------------------------------------------------------------------
APPLICATION = "com.quovanegames.kravix."
DAY = 86400
FAR_END = 4102444800  # the year 2100
VAULT, HOME_SCREEN, FTUE_END, CHARACTER_RANKUP, STORE, CHARACTER_OVERDRIVE, LEVEL_UP = 1, 2, 3, 9, 10, 11, 14  # where offers are made
WEEK = 7 * 24  # in hours


def product(key, text, currency, price, quantity, what, discount=0, **more):
    """The price goes into the price list, everything else into the catalogue. No purchase happens by a single press:
    the game asks before it takes gold, and shows what costs cash first."""
    less = {"IsDiscounted": "y", "DiscountValue": str(discount)} if discount else {}
    prices.append({"ItemName": APPLICATION + key, "Category": what[0], "OnSale": "y", "Currency": {"Currency1": currency},
                   "Price": {"Price1": price}, "Order": len(prices) + 1, "Quantity": quantity, **less})
    of_vips = {"m_VipPointBonus": price} if currency == "GOLD" else {}
    return {"m_ItemID": APPLICATION + key, "PackName": text, "m_ItemCategory": CATEGORY[what[0]], "m_subType1": what[1],
            "m_subType2": what[2] if len(what) > 2 else 0, "m_PopupItem": currency == "CASH", **of_vips, **more}


prices = []


def section(name, groups, **more):
    return {"m_StoreSectionID": name, "m_StoreSectionDisplay": 2, **more,
            **some(m_StoreSectionGroup=[{"m_StoreGroupID": group, "m_StoreDataItemList": products} for group, products in groups.items()])}


def hidden(products):
    return [{**one, "m_HideItem": True} for one in products]


def price_list():
    (DATA / "pricing_tool_data/pricing_data_android.txt").write_text(
        '{\n "Items": [\n' + ",\n".join("  " + row(one) for one in prices) + "\n ]\n}\n")


def thing(currency, price, quantity, category, first, second=None, **more):
    """A product that is named after its contents."""
    first_name, second_name, number = NAMES_OF[category](first, second)
    key = ".".join(name for name in (category, first_name, second_name) if name).lower()
    return product(key, "", currency, price, quantity, (category, *number), **more)


NAMES_OF = {"CHARACTERS": lambda name, stars: (name, stars, (NAMES[name], RARITY[stars])),
            "CHAR_LEVELUP_MATERIAL": lambda tier, color: (f"TIER_{tier}", color, (TIERS[f"TIER_{tier}"], COLORS[color])),
            "CHAR_RANKUP_MATERIAL": lambda tier, kind: (f"TIER_{tier}", kind, (TIERS[f"TIER_{tier}"], RANK_UP[kind])),
            "BOOSTS": lambda name, _: (name, "", (BOOSTS[name],)),
            "VERSUS_BOOST": lambda name, _: (name, "", (VERSUS_BOOSTS[name],)),
            "CHAR_OUTFIT": lambda name, _: (name, "", (OUTFITS[name],)),
            "TEAM_MANAGER": lambda name, _: (name, "", (MANAGERS[name],)),
            "MGR_CONTRACT_MATERIAL": lambda tier, _: (f"CONTRACT_{tier}", "", (CONTRACTS[f"CONTRACT_{tier}"],)),
            "MGR_RANKUP_CARDS": lambda name, grade: (f"{name}_{grade}", "", (number_of_card(name, grade),)),
            "OVERDRIVE_MATERIAL": lambda stars, color: (stars, color, (RARITY[stars], COLORS[color]))}


def road_of_the_week():
    """Five steps, which are new every week. Each is a separate product."""
    steps = [product("road.1", "", "REWARD", 1, 150, ("CURRENCY", CURRENCY.Cash)),
             product("road.2", "", "CASH", 250, 8, ("CHAR_LEVELUP_MATERIAL", TIERS.TIER_1, COLORS.TRANSPERENT)),
             product("road.3", "", "REWARD", 1, 1, ("BOOSTS", BOOSTS.XP_BOOST_1)),
             product("road.4", "", "GOLD", 6, 1, ("GACHA", CASES.MAIN_EVENT), m_IsAvailableOnAds=True),
             product("road.5", "", "REWARD", 1, 3, ("CHAR_RANKUP_MATERIAL", TIERS.TIER_1, RANK_UP.BASIC))]
    chain = product("road", "k_PACK_ROAD", "REWARD", 1, 1, ("CHAINED_OFFER", 0), m_PurchaseLimitDurationHrs=WEEK,
                    m_chainedOfferItemDataList=[{"m_BundleID": step["m_ItemID"]} for step in steps])
    return [chain, *hidden(steps)]


def special_offers():
    bundle = BUNDLES.BUNDLE_1
    choice = ["TRAINING", "PROMOTION", "MONEY"]
    return [
        product("item_bundle.bundle_1", "k_PACK_STARTER", "GOLD", 25, 1, ("ITEM_BUNDLE", bundle), m_PurchaseLimitCount=1, m_IsFeatured=True),
        *road_of_the_week(),
        product("choice", "k_PACK_CHOICE", "GOLD", 15, 1, ("CONTAINER", 0), m_PurchaseLimitCount=1, m_PurchaseLimitDurationHrs=WEEK,
                containerBundleList=[BUNDLES[f"BUNDLE_{number}"] for number in (5, 6, 7)],
                containerBundleNameDescList=[f"k_PACK_CHOICE_{name}" for name in choice]),
        product("cash_chest", "k_PACK_CASH", "GOLD", 10, 1000, ("CURRENCY", CURRENCY.Cash), m_PurchaseLimitCount=5, m_PurchaseLimitDurationHrs=24, m_IsFeatured=True),
        product("membership", "k_PACK_MEMBERSHIP", "GOLD", 20, 1, ("ITEM_BUNDLE", BUNDLES.BUNDLE_9), m_inhouseSubscription=True, m_inhouseSubscriptionDays=7),
        product("vip_treat", "k_PACK_VIP_TREAT", "GOLD", 8, 1, ("ITEM_BUNDLE", BUNDLES.BUNDLE_8), m_RequieredVipPass=1, m_PurchaseLimitCount=1, m_PurchaseLimitDurationHrs=24)]


def pack(key, text, price, bundle, **more):
    return product(key, text, "GOLD", price, 1, ("ITEM_BUNDLE", BUNDLES[f"BUNDLE_{bundle}"]), m_PurchaseLimitCount=1, m_IsSimpleDisplay=True, **more)


def in_game_offers():
    """Offers that appear at certain moments, for a limited time."""
    # Offers for two days after the lessons, shown when the player leaves the game. The second one needs a score.
    newcomers = [{"m_OfferId": number, "m_OfferPlacement": FTUE_END, "m_minLevel": 4, "m_DurationHrs": 48, "m_maxLifeTimeCount": 1, "m_SessionFreq": 1000,
                  "m_lstStoreDataItem": [sold]}
                 for number, sold in ((40, pack("item_bundle.bundle2023_5d_76", "k_PACK_NEWCOMER", 10, 14)),
                                      (41, pack("item_bundle.bundle2023_10d_229", "k_PACK_NEWCOMER_LARGE", 25, 15)))]
    # Offers for three days after a new level, in which everybody can earn as much. The game announces each once; then
    # the home screen lists it. None comes at a level that opens a mode or a drill.
    after_progress = [
        {"m_OfferId": number, "m_OfferPlacement": HOME_SCREEN, "m_minLevel": level, "m_DurationHrs": 72, "m_maxLifeTimeCount": 1, "m_SessionFreq": 1000,
         "m_lstStoreDataItem": [pack(f"item_bundle.bundle_{number + 1}", f"k_PACK_LEVEL_{number}", price, number + 1)]}
        for number, (level, price) in enumerate(((12, 12), (15, 15), (18, 20)), 1)]
    # Once for each class, when the player leaves the screen of a wrestler who lacks materials for the next rank
    of_class = [
        (10, {"m_OfferPlacement": CHARACTER_RANKUP, "m_Rarity": RARITY.STAR_1},
         product("promotion", "k_PACK_PROMOTION", "GOLD", 6, 6, ("CHAR_RANKUP_MATERIAL", TIERS.TIER_1, RANK_UP.BASIC))),
        (30, {"m_OfferPlacement": CHARACTER_OVERDRIVE, "m_Rarity": RARITY.STAR_3},
         product("stone", "", "GOLD", 25, 1, ("OVERDRIVE_MATERIAL", RARITY.STAR_3, COLORS.TRANSPERENT), discount=28))]
    for_wrestlers = [{"m_OfferId": first + place, **moment, "m_StarSuperstarClass": COLORS[name], "m_DurationHrs": 24, "m_maxLifeTimeCount": 1, "m_lstStoreDataItem": [sold]}
                     for first, moment, sold in of_class for place, name in enumerate(CLASSES)]
    levels = [{"m_OfferId": 20, "m_OfferPlacement": LEVEL_UP, "m_LevelUpNo": 11, "m_DurationHrs": 24, "m_maxLifeTimeCount": 1,
               "m_lstStoreDataItem": [pack("party.5", "k_PACK_PARTY", 12, 11)]},
              {"m_OfferId": 21, "m_OfferPlacement": LEVEL_UP, "m_LevelUpNo": 13, "m_DurationHrs": 24, "m_maxLifeTimeCount": 1,
               "m_lstStoreDataItem": [pack("party.8.gym", "k_PACK_PARTY_GYM", 14, 12), pack("party.8.vault", "k_PACK_PARTY_VAULT", 14, 13)]}]
    # For players who have found a wrestler with three stars, and for those who look around in the store
    others = [{"m_OfferId": 22, "m_OfferPlacement": VAULT, "m_Rarity": RARITY.STAR_3, "m_DurationHrs": 12, "m_lifeTimeFrequency": 3,
               "m_lstStoreDataItem": [product("welcome", "k_PACK_WELCOME", "CASH", 700, 4, ("CHAR_LEVELUP_MATERIAL", TIERS.TIER_2, COLORS.TRANSPERENT), discount=25)]},
              {"m_OfferId": 23, "m_OfferPlacement": STORE, "m_minLevel": 3, "m_DurationHrs": 12, "m_lifeTimeFrequency": 3,
               "m_lstStoreDataItem": [pack("night_out", "k_PACK_NIGHT_OUT", 15, 10, discount=20)]}]
    return [*newcomers, *after_progress, *for_wrestlers, *levels, *others]


def store():
    gear = {
        "training": [
            thing("CASH", 200, 5, "CHAR_LEVELUP_MATERIAL", 1, "TRANSPERENT"), thing("CASH", 700, 3, "CHAR_LEVELUP_MATERIAL", 2, "TRANSPERENT"),
            thing("CASH", 250, 2, "MGR_CONTRACT_MATERIAL", "L"), thing("CASH", 700, 2, "MGR_CONTRACT_MATERIAL", "XL"),
            *(thing("CASH", 800 * (place + 1), 5, "MGR_RANKUP_CARDS", name, grade, m_HideItem=True) for name in HIRED for place, grade in enumerate(GRADES))],
        "promotion": [
            thing("CASH", 600, 3, "CHAR_RANKUP_MATERIAL", 1, "BASIC", m_IsFeatured=True), thing("CASH", 2000, 3, "CHAR_RANKUP_MATERIAL", 2, "ADVANCED"),
            *(product(f"belts.{name}".lower(), "", "CASH", 2500, 2, ("CHAR_RANKUP_MATERIAL", TIERS.TIER_2, RANK_UP[name])) for name in CLASSES),
            *(thing("GOLD", 60, 5, "CHAR_RANKUP_MATERIAL", 2, name, m_HideItem=True) for name in CLASSES)],
        "drinks": [
            thing("GOLD", 5, 1, "BOOSTS", "XP_BOOST_1", m_IsFeatured=True, m_IsAvailableOnAds=True), thing("GOLD", 5, 1, "BOOSTS", "CASH_MULTIPLIER_1"), thing("GOLD", 6, 1, "BOOSTS", "SUPER_BOOST_1"),
            *(thing("GOLD", 8, 1, "BOOSTS", name) for name in ("ATK_BOOST_1", "HP_BOOST_1")),
            thing("GOLD", 5, 1, "VERSUS_BOOST", "VS_BOOST_1", m_PurchaseEligibleMinXpLevel=5), thing("GOLD", 9, 1, "VERSUS_BOOST", "VS_BOOST_4", m_PurchaseEligibleMinXpLevel=5),
            *(thing("CASH", price, 1, "OVERDRIVE_MATERIAL", stars, "TRANSPERENT") for stars, price in (("STAR_3", 3000), ("STAR_5", 10000), ("STAR_7", 25000)))]}
    wrestlers = {
        "today": [thing("GOLD", 200, 1, "CHARACTERS", name, "STAR_5", m_dayOfWeek=place % 7, m_IsFeatured=True) for place, name in enumerate(FIGHTERS)],
        "rookies": [thing("GOLD", 50, 1, "CHARACTERS", name, "STAR_3") for name in FIGHTERS],
        "legends": [thing("GOLD", 400, 1, "CHARACTERS", "Polar", "STAR_7")],  # also opens a road to glory
        "scouted": [product("scout", "", "GOLD", 220, 1, ("CHARACTERS", NAMES[FIGHTERS[0]], RARITY.STAR_5), m_PopupItem=True, m_PurchaseLimitCount=1, m_PurchaseLimitDurationHrs=WEEK,
                            m_RefreshCharAd=True, m_RefreshCharPool=POOLS.CHARACTER_POOL_STAR5, m_RefreshCharCooldownHrs=24)]}
    style = [thing("GOLD", 30, 1, "CHAR_OUTFIT", name, m_PurchaseLimitCount=1, m_IsFeatured=name != "JuniperRoyal") for name in ("TitanCrimson", "FalconNight", "JuniperRoyal")]
    special = {
        "offers": special_offers(),
        "cases": [
            product("gacha.main_event", "k_LOOT_MAIN_EVENT", "GOLD", 10, 1, ("GACHA", CASES.MAIN_EVENT), m_IsFeatured=True),
            product("gacha.daily", "", "REWARD", 1, 1, ("GACHA", CASES.DAILY)), product("gacha.hourly", "", "REWARD", 1, 1, ("GACHA", CASES.HOURLY))],
        "corner": [
            *(thing("GOLD", 60, 1, "TEAM_MANAGER", name, m_PurchaseLimitCount=1) for name in HIRED),
            product("free_gold", "k_FREE_GOLD", "REWARD", 1, 1, ("CURRENCY", CURRENCY.Gold), m_IsAvailableOnAds=True, m_AdOnlyItem=True),
            product("free_agent", "", "GOLD", 15, 1, ("FREE_AGENT", 0)), product("gacha_reroll", "", "GOLD", 3, 1, ("GACHA_REROLL", 0)),
            # Products for money, and those that are sold on a screen of their own
            *hidden([product("season_pass", "k_PACK_SEASON_PASS", "GOLD", 120, 1, ("SEASON_PASS", 0), m_PurchaseEligibleMinXpLevel=5, m_PurchaseLimitCount=1),
                     product("vip_pass_basic", "k_PACK_VIP_PASS", "IAP", 1, 1, ("SUBSCRIPTION_VIP_PASS", 1), m_PurchaseType=3, m_SubscriptionDays=30, m_IsSubscriptionVipPass=True),
                     product("kravix_pass", "k_PACK_SEASON_PASS", "IAP", 1, 1, ("SUBSCRIPTION_KRAVIX_PASS", 0), m_PurchaseType=3, m_SubscriptionDays=30)])]}
    misc = {
        "firstaid": [
            product("heal_revive_kit.heal_kit", "k_PACK_HEAL", "CASH", 40, 1, ("HEAL_REVIVE_KIT", KITS.HEAL_KIT), m_IsAvailableOnAds=True),
            product("heal_revive_kit.revive_kit", "k_PACK_REVIVE", "CASH", 60, 1, ("HEAL_REVIVE_KIT", KITS.REVIVE_KIT), m_IsAvailableOnAds=True),
            product("heal_revive_kit.team_revive_kit", "k_PACK_TEAM_REVIVE", "CASH", 100, 1, ("HEAL_REVIVE_KIT", KITS.TEAM_REVIVE_KIT)),
            product("heal_revive_kit.team_heal_kit", "k_PACK_TEAM_HEAL", "CASH", 70, 1, ("HEAL_REVIVE_KIT", KITS.TEAM_HEAL_KIT)),
            # In alliance fights, only these kits heal, and they are sold only there.
            *hidden(product("alliance_heal_revive_kit." + name, text, "CASH", price, 1, ("ALLIANCE_HEAL_REVIVE_KIT", kit)) for name, text, price, kit in (
                ("heal_kit", "k_PACK_HEAL", 40, KITS.HEAL_KIT), ("revive_kit", "k_PACK_REVIVE", 60, KITS.REVIVE_KIT),
                ("team_revive_kit", "k_PACK_TEAM_REVIVE", 100, KITS.TEAM_REVIVE_KIT), ("team_heal_kit", "k_PACK_TEAM_HEAL", 70, KITS.TEAM_HEAL_KIT)))],
        "tickets": [
            product("energy_refills.energy_refills_units.default", "k_PACK_ENERGY", "GOLD", 5, 1, ("ENERGY_REFILLS", 0, 0), m_IsAvailableOnAds=True),
            product("vh_token", "", "GOLD", 5, 1, ("VH_TOKEN", 0), m_PurchaseEligibleMinXpLevel=8), # when the cage opens
            product("vh_token.five", "", "GOLD", 20, 5, ("VH_TOKEN", 0), m_PurchaseEligibleMinXpLevel=8)]}
    write("StoreData/store_data", m_StoreSectionList=[
        section("featured", {}), section("wrestlers", wrestlers), section("special", special, m_StoreSectionOffer=True),
        section("gear", gear, m_StoreSectionDefault=True), section("style", {"night": style[:2], "royal": style[2:]}), section("k_STORE_MISC", misc)])
    (TABLES / "Basket").mkdir(exist_ok=True)
    write("Basket/basket_collection", m_BasketCollection=[
        {"m_eBasketCollectionType": 0, "m_BItemIDs": [APPLICATION + "item_bundle.bundle_1", APPLICATION + "cash_chest"]}])
    write("Offers/ingame_offer_data", m_IngameOfferItemList=in_game_offers())
    write("StoreData/incrementalpricing", m_PriceTierLst=[{"TierName": "DEARER", "isMultiplier": True, "priceList": [1.5, 2, 3]}])
    write("StoreData/tieredcountry", m_TiersArr=[
        {"tier": 1, "Countries": "US, CA, GB, DE, FR, AU, JP, KR"}, {"tier": 2, "Countries": "ES, IT, PL, SA, AE"}, {"tier": 3, "Countries": "BR, MX, TR, EG"}])


# Offers: an ordinary one for each day, and bundles for gold after progress and before title fights ----------------------
def for_gold(*groups):
    """Groups of rewards with their normal price and first level; offers cost two thirds of that price."""
    return [{"m_CostBase": cost, "m_Weight": weight, "m_RewardList": {"m_rewardItemOptionList": one_of(*((1.0, one) for one in items))},
             "m_ListOfTiers": [{"m_ValueTier": 1, "m_XpRequired": level, "m_XpMaxCap": 0, "m_GoldValue": cost * 2 // 3, "m_Weight": 1}]}
            for cost, level, weight, items in groups]


def offers():
    def from_level(first):
        return for_gold((6, first, 60, [training(1, 15), rank_up(1, 3), drink("SUPER_BOOST_1"), money("Cash", 600)]),  # what helps in the next match
                        (12, first, 30, [training(2, 5), item("BOOSTS", 2, BOOSTS.SUPER_BOOST_1)]),
                        # only from level 10 on: before, none of the player's characters has come so far
                        (13, 10, 10, [rank_up(2, 2, "ADVANCED")]))
    groups = from_level(0)
    after_defeats = from_level(8)  # new players who have lost get help instead of an offer
    write("TitleOffer/TitleOfferRewards", m_ListOfTiers=groups)
    write("UpgradeOffer/UpgradeOfferRewards", m_ListOfTiers=after_defeats)
    (TABLES / "UnownedCharacterOffers").mkdir(exist_ok=True)
    # the character, or the loot case that contains it
    write("UnownedCharacterOffers/UnownedCharacterOffers", m_ListOfSuperstarOffers=[
        {"charName": NAMES[name], "rarity": RARITY[stars], "offerId": [f"{APPLICATION}characters.{name}.{stars}".lower(), APPLICATION + "gacha.main_event"]}
        for stars in ("STAR_3", "STAR_5") for name in FIGHTERS])
    week = [(10, 20, 1, "GACHA", CASES.MAIN_EVENT), (5, 20, 1, "BOOSTS", BOOSTS.XP_BOOST_1), (5, 20, 1, "BOOSTS", BOOSTS.CASH_MULTIPLIER_1),
            (30, 30, 3, "GACHA", CASES.MAIN_EVENT), (5, 20, 13, "CHAR_LEVELUP_MATERIAL", TIERS.TIER_1, COLORS.TRANSPERENT),
            (10, 20, 2, "BOOSTS", BOOSTS.XP_BOOST_1), (10, 20, 1, "GACHA", CASES.MAIN_EVENT)]
    write("Offers/daily_offer_data", m_StoreDailyOfferItemList=[
        {"m_Day": day, "m_showInNewsFeed": day in (3, 6), "m_StoreDataItem": product(f"day.{day}", "", "GOLD", price, quantity, what, discount=less)}
        for day, (price, less, quantity, *what) in enumerate(week)])


def sponsors():
    """Prizes that the game only shows."""
    write("ItemCollections/SponsoredEvents/SponsorEvents/SponsorRwdCollection", m_SponsorRwdItemCollection=[
        {"m_eItemID": number, "m_Icon": icon, "m_RwdText": f"k_SPONSOR_PRIZE_{number}"} for number, icon in enumerate(("Tickets", "Boots", "Shirt"), 1)])


# Passes: subscriptions of an app store, but for the season's ------------------------------------------------------
def passes():
    write("SeasonPass/SeasonPassCollection", m_SeasonPassCollectionList=[
        {"m_eSeasonPassCollectionType": 0, "m_StartTime": 1, "m_EndTime": FAR_END,
         "m_NameKey": "k_PACK_SEASON_PASS", "m_OfferId": APPLICATION + "season_pass", "m_PassUniqueID": 1}])
    write("SeasonPass/SubscriptionKravixPassCollection", m_SubscriptionKravixPassCollectionList=[
        {"m_eSubscriptionKravixPassType": 0, "m_OfferId": APPLICATION + "kravix_pass", "m_isActive": True}])
    balance("_GameVariables", m_SeasonPassVariable={"m_DefaultEnergyFastRecharge": 0.75, "m_AllianceEnergyFastRecharge": 0.75, "m_InventoryIncreasePercentage": 0.5})
    write("VIPSystem/SubscriptionVipPass", m_SubscriptionVipPassCollectionList=[
        {"m_eSubscriptionVipPassType": 1, "m_OfferId": APPLICATION + "vip_pass_basic", "m_isActive": True}])
    write("VipPassSystem/VipPerks", m_VipPerksList=[
        {"m_eVipPassType": number, "m_VipStageRewards": True, "m_CashPayoutMultiplier": 1 + place / 4, "m_HourlyLootCase": False,
         "m_VipPointsPayoutMultiplier": 1 + place / 2, "m_VipVaultAccess": False, "m_VipEventAccess": place > 0, "m_VipQuestAccess": place > 1,
         "m_VipLoginCalendar": True, "m_HustlePayoutMultiplier": 1, "m_DailyLootCase": False, "m_PlayerProfile": True}
        for number in range(1, 7) for place in [(number - 1) % 3 + 1]])
    # points for a product that costs money; for one that costs gold, each piece of gold is a point
    balance("_GameVariables", m_VipPassData={"DefaultVipPoints": 100})
    write("VipPassSystem/VipPointsStagesRewards", m_VipPointStageData=[
        {"VipStage": stage, "ReqVipPoints": 100 * (stage + 1), "StageLevelUpRewards": [money("Cash", 500 * (stage + 1)), training(1 + stage // 4, 3)]}
        for stage in range(10)])
    calendar = {"m_vipCalendarData": {"m_dayLength": DAY, "m_calendarLength": 30, "m_listReward": [
        {"RewardItem": money("Gold", 5) if day % 7 == 6 else money("Cash", 100 + 20 * day)} for day in range(30)]}}
    (TABLES / "VIPSystem/VIPCalendarData.txt").write_text(json.dumps(calendar, indent=1) + "\n")


# Calendars ------------------------------------------------------------------------------------------------------------
def gift(category, quantity, subtype1=0, subtype2=0):
    """An item with the member names of these tables."""
    return {"ItemCat": CATEGORY[category], "SubType1": subtype1, "SubType2": subtype2, "Quantity": quantity}


def cash(quantity):
    return gift("CURRENCY", quantity, CURRENCY.Cash)


def gold(quantity):
    return gift("CURRENCY", quantity, CURRENCY.Gold)


def of_month(day):
    """Money, which increases during the month, and a loot case at the end of each week."""
    if day % 7 == 6:
        return gift("GACHA", 1, (CASES.MAIN_EVENT, CASES.CHOICE_WRESTLERS, CASES.MAIN_EVENT, CASES.PICKER_STYLE)[day // 7])
    if day % 7 == 4:  # by the end of the month, the keys open a case, and the shards make one
        return gift("GACHA_SHARED_KEYS", 1, KEYS.STAR5_S_KEYS)
    if day % 7 == 3:
        return gift("GACHA_SHARDS", 15, (CASES.COLLECTION_TORVEL, CASES.COLLECTION_SKELDA)[day // 7 % 2])
    if day in (12, 26):  # shards of loot cases that follow the player's show
        return gift("GACHA_SHARDS", 15, CASES.PREMIUM_SHARDS)
    return gold(5 + day // 7) if day % 7 == 2 else cash(200 + 20 * day)


def of_week(day):
    """Materials that make wrestlers stronger."""
    weights, plates = gift("CHAR_LEVELUP_MATERIAL", 4, TIERS.TIER_1), gift("CHAR_RANKUP_MATERIAL", 2, TIERS.TIER_1, RANK_UP.BASIC)
    return [weights, plates, weights, plates, gift("CHAR_LEVELUP_MATERIAL", 2, TIERS.TIER_2), plates, gold(20)][day]


def of_holidays(day):
    """Drinks and gold, for the holidays."""
    return [gold(5), gift("BOOSTS", 1, BOOSTS.XP_BOOST_1), gold(10), gift("BOOSTS", 1, BOOSTS.CASH_MULTIPLIER_1)][day % 4]


def of_beginners(day):
    return [cash(300), gold(5), gift("TEAM_MANAGER", 1, MANAGERS.Professor), gift("CHAR_LEVELUP_MATERIAL", 5, TIERS.TIER_1),
            cash(500), gold(5), gift("GACHA", 1, CASES.MAIN_EVENT)][day]


def days(count, item_of):
    return [{"RewardsList": [{"key": f"Day {day + 1}", "index": day, "RewardItem": item_of(day)} for day in range(count)]}]


def yearly(name, first, after, item_of):
    """Dates without a year return every year."""
    return {"SetKey": name, "ResetKey": name, "StartDate": f"{first:%d %b}", "EndDate": f"{after:%d %b}", "SetDataCollection": days((after - first).days, item_of)}


def write_calendar(name, title, sets, **more):
    settings = {"DailyRewardUnlockInterval": 0, "DailyRewardUserReturnDuration": DAY, "CycleRestartSetKey": sets[0]["SetKey"], "IsCalendarBased": True, "StartTime": "01 Jan 2026 00:00:00", "RewardTitle": title, **more}
    (TABLES / f"DailyRewards/{name}.txt").write_text(
        f'{{\n "Configuration": {row(settings)},\n "DailyRewardSetDataCollection": [\n' + ",\n".join("  " + row(one) for one in sets) + "\n ]\n}\n")


def calendars():
    """The game has these four. Gifts for certain days of the year are sets of the holidays' calendar."""
    names = ["RewardData_Month", "RewardData_Week", "RewardData_Holiday", "RewardData_Beginner"]
    (TABLES / "DailyRewards").mkdir(exist_ok=True)
    (TABLES / "DailyRewards/DailyRewardIndex.txt").write_text(row({"FileNames": names}) + "\n")
    # in a year without a 29th of February, which is a holiday
    firsts = [date(2026, month, 1) for month in range(1, 13)]
    write_calendar(names[0], "k_DAILY_REWARD_MONTH", [
        yearly(f"month_{first:%m}", first, (first + timedelta(31)).replace(day=1), of_month) for first in firsts])
    # One after another, so long as the player comes each day: where the next one isn't there yet, it waits for the next
    # visit
    write_calendar(names[1], "k_DAILY_REWARD_WEEK", [{"SetKey": "week", "ResetKey": "week", "SetDataCollection": days(7, of_week)}],
                   IsCalendarBased=False, DailyRewardUnlockInterval=16 * 3600, DailyRewardUserReturnDuration=2 * DAY)
    write_calendar(names[2], "k_DAILY_REWARD_HOLIDAY", [
        yearly("holiday", date(2026, 12, 20), date(2027, 1, 3), of_holidays),
        yearly("leap_day", date(2028, 2, 29), date(2028, 3, 1), lambda day: gold(29))]) # the month's calendar has nothing for it
    write_calendar(names[3], "k_DAILY_REWARD_BEGINNER", [{"SetKey": "beginner", "ResetKey": "beginner", "SetDataCollection": days(7, of_beginners)}])


# Videos paid by advertisers: what a video brings in each place, as times, minutes or pieces. After a fight, one is
# offered every few victories
WORTH_OF_VIDEOS = {"RewardDoubler": "2", "SpeedUp_HOURLY": "30", "SpeedUp_DAILY": "180", "SpeedUp_Versus": "30", "FreeBoost": "1", "FreeHealthKit": "1",
                   "FreeReviveKit": "1", "FreeEnergy": "3", "FreeUpgrade": "3", "FreeGold": "3", "ChainedOffer": "1", "Fight_reward": "3", "AllianceStore_Char_Refresh": "1", "HSAdsRwdCoolDownMins": "360", "Ad_Quest": "1"}


def prizes_on_home():
    always = [money("Cash", 500, m_probability=0.6), training(1, 3, m_probability=0.3), money("Gold", 5, m_probability=0.1)]
    lucky = [item("BOOSTS", 1, BOOSTS.XP_BOOST_1, m_probability=0.7), item("GACHA", 1, CASES.MAIN_EVENT, m_probability=0.3)]
    write("HomeScreenAds/HomeScreenAdsReward", m_HomeAdsRewardPoolList=[
        {"m_RewardItemList": always, "probability": 100}, {"m_RewardItemList": lucky, "probability": 20}])


# Balancing: only what differs from the game's own numbers ---------------------------------------------------------------
def balancing():
    cash = {"currencyId": 1, "startTime": 0, "endTime": FAR_END, "conversionRate": 1.0, "convetCurrency": CURRENCY.Cash}
    balance("_GameVariables", GachaCharacterReceivedStarRatingIndex=[5] * 9, **{f"m_Special{number}Currency": cash for number in ("", 2, 3, 4, 5, 6)},
            m_StarterPackOssineScoreAB=True, CharUpgradeData={"LEVEL_UP_COST_FACTOR": 1.2}, m_TALENT_TREE_DATA={"ResetCurrency": CURRENCY.Cash, "ResetCostPerTalentPoint": 100})
    # Announced at the game's start: an event, how often, how many hours apart, and with which words
    news = [("ThreeTowns", 3, 336, "CAMPAIGN"), ("OpenRing", 2, 672, "EV"), ("PrizeNight", 3, 168, "EV")]
    promotions = "~".join(f"{name};{name};{times};{hours};-1;-1;k_POP_NEWS_{words}_INFO_1;{place}" for place, (name, times, hours, words) in enumerate(news))
    file = DATA / "game_variable_api_files/game_variable_android.txt"
    switches = json.loads(file.read_text())
    switches["gameVariables"] |= {"DAILY_QUEST_DISABLED": "0", "ENABLE_BEGINNER_QUEST": "1", "ENABLE_BEGINNER_CALENDAR": "1", "ENABLE_DAILY_OFFERS": "1",
                                  "ENABLE_INGAME_OFFERS": "1", "INGAME_OFFERS_PAUSE_MINS": "60", "ENABLE_UPGRADE_OFFERS": "1", "UPGRADE_OFFERS_DURATION_MINS": "60", "ENABLE_TITLE_MATCH_OFFERS": "1",
                                  "ACTIVE_BASKET_OFFER": "BASKET_1", "EVENT_PROMO_PAYLOAD": promotions, "LAUNCH_PROMO_OFFER_COUNT": "1",
                                  "WHATSNEW_PROMO_PAYLOAD": "2;;1;0;-1;-1;k_NEWS_UPDATE_DESC;0",
                                  # A gift for new players: its number, until when it is given, and for how many days
                                  "LOCAL_REWARD_PUSH": f"1,0,{FAR_END},-1,7,-1,-1,ALL,-1,-1,,CURRENCY;Gold;;25~BOOSTS;XP_BOOST_1;;1,k_GIFT_WELCOME_TITLE,k_GIFT_WELCOME",
                                  "ENABLE_TIME_GACHA_WIDGET": "1", "AD_INTERSTITIAL_REWARDED_THRESHOLD": "-1&-1", **WORTH_OF_VIDEOS, "LOOT_DROP_RATES_ACTIVE": "1", "PROFILE_EDITICON_ENABLED": "1",
                                  "ENABLE_RTG_EVENT_TITLE": "1", "SPECIAL_THEME_ENABLED": "0"}
    file.write_text(json.dumps(switches, indent=2) + "\n")


def main():
    materials()
    consumables()
    boosts()
    collectables()
    outfits()
    loot_cases()
    levels()
    from_levels()
    from_modes()
    lessons()
    boxes()
    store()
    offers()
    price_list()
    passes()
    sponsors()
    calendars()
    prizes_on_home()
    balancing()


if __name__ == "__main__":
    main()
