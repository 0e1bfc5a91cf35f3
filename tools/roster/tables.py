#!/usr/bin/env python3
"""Writes the tables of the roster: the wrestlers, their ranks, synergies, talents and teams.

    tools/roster/tables.py
"""
import json
import sys
from pathlib import Path

TOOLS = Path(__file__).resolve().parents[1]
sys.path += [str(TOOLS), str(TOOLS / "moves")]
from game_tables import ROOT, Enum, balance, row, some, write  # noqa: E402
from moves import SPECIALS, button  # noqa: E402
from wrestlers import WRESTLERS, gender_of  # noqa: E402


NAMES = Enum("items/kinds/eCharacterNames.h")
RARITY = Enum("items/kinds/eRarity.h")
COLORS = Enum("items/kinds/eCharacterColors.h")
SHOWS = Enum("roster/kinds/eShowType.h")
AI = Enum("roster/kinds/eAiBalanceInfo.h")
LADDERS = Enum("roster/kinds/eRankConfigName.h")
SYNERGIES = Enum("roster/kinds/eSynergyID.h")
STATS = Enum("roster/kinds/eCharStatTypeID.h")
TALENTS = Enum("roster/kinds/eTalentType.h")
CATEGORIES = Enum("roster/kinds/eTalentCategoryType.h")
TRAINING = Enum("items/kinds/eTrainingTypes.h")
PREFERRED = Enum("items/kinds/ePreferredMove.h")
ABILITY = Enum("roster/kinds/eCharacterAbility.h")
TRIGGER = Enum("roster/kinds/eAbilityTriggerType.h")
DEED = Enum("roster/abilities/eAdvanceAbilityTriggerType.h")
MANAGER_NAMES = Enum("items/kinds/eTeamManagerName.h")
MANAGER_CLASSES = Enum("roster/managers/TeamManager.h", "eTeamManagerClass")
POWERS = Enum("roster/managers/TeamManager.h", "eMgrStatsType")
BUTTON = Enum("fight/kinds/eMyButton.h")

# Characters -----------------------------------------------------------------------------------------------------------
AI_OF_CLASS = {"BRAWLER": "BC_Brawler", "WILDCARD": "BC_Wildcard", "TECHNICAL": "BC_Technician", "POWERHOUSE": "BC_Powerhouse",
               "HIGHFLYER": "BC_HighFlyer", "SHOWMAN": "BC_Showman"}
# For each number of stars: ladder, and the lowest and highest health, damage and rating
STARS = {
    "STAR_1": ("RankConfig_Star_1", (500, 1100), (60, 132), (100, 700)),
    "STAR_3": ("RankConfig_Star_3", (1000, 2200), (120, 264), (500, 1700)),
    "STAR_5": ("RankConfig_Star_5", (2000, 4400), (240, 528), (1300, 3500)),
    "STAR_7": ("RankConfig_Star_7", (2800, 5000), (330, 600), (2000, 3900)),
}
# More stars bring more ranks: each rank beyond the third one is worth as much as those before
RANKS = {"STAR_1": 3, "STAR_3": 4, "STAR_5": 5, "STAR_7": 5}
LEGENDS = ["Polar"]  # wrestlers who can have seven stars, and so have a road to glory


def sequence(deeds, kind, seconds, strength):
    return {
        "m_eAdvanceAbility": 0, "requiredMoveSequence": [DEED[deed] for deed in deeds], "m_AdvAbilityList": [ABILITY[kind]],
        "m_probability": 70, "m_probabilityMax": 100, "m_DurationSecsMin": seconds[0], "m_DurationSecsMax": seconds[1],
        "m_Param1Min": [strength[0]], "m_Param1Max": [strength[1]], "m_ParamPassive": [0],
    }


# The tags of wrestlers by category: the texts k_TAG_1 and on
TAGS = {"ERA": ["OLD", "NEW"], "FACTION": ["EARTH", "SKY"], "SPECIALIST": ["STRIKE", "CHARGE", "SPECIAL", "SIGNATURE", "SUBMISSION"],
        "WRESTLING_STYLE": ["Heavy", "Light"]}
TAG_CATEGORIES = Enum("roster/master/SuperStarTags.h", "eTagCategory")


def tags_of(wrestler):
    own = {"OLD" if wrestler["number"] < 10 else "NEW", "EARTH" if wrestler["weight"] > 190 else "SKY", wrestler["best"], wrestler["stance"]}
    return [number for number, tag in enumerate(sum(TAGS.values(), []), 1) if tag in own]


def tags():
    numbers = iter(range(1, 231))
    record = {"tagDict": [{"tag": next(numbers), "category": TAG_CATEGORIES[category]} for category, names in TAGS.items() for _ in names]}
    (ROOT / "content/02_PlayerData/SuperStarTags.json").write_text(json.dumps(record, indent=1) + "\n")


def passive_of(wrestler):
    """The ability that the wrestler's first overdrive unlocks."""
    return "CRITICAL_DAMAGE" if ("CRITICAL_RATE", "PASSIVE") in wrestler["abilities"] else "CRITICAL_RATE"


def character(name, stars):
    wrestler = WRESTLERS[name]
    health = wrestler["health"]
    damage = wrestler.get("evened", 1) / health
    ladder, *ranges = STARS[stars]
    ranges = [(low, round(low + (high - low) * (5 * RANKS[stars] - 1) / 14)) for low, high in ranges]
    (low_health, high_health), (low_damage, high_damage), (low_rating, high_rating) = ranges
    signature = BUTTON[button(SPECIALS[name][1])]
    return {
        "m_name": name, "m_nameLast": f"k_ROSTER_NAME_{name.upper()}", "m_eNames": NAMES[name], "m_IsActualChar": NAMES[name], "m_IsMale": gender_of(name) == "Male",
        "m_characterRarity": RARITY[stars], "m_characterColors": COLORS[wrestler["kind"]], "m_aiType": AI[AI_OF_CLASS[wrestler["kind"]]],
        "m_currentDeckKey": f"Deck_{name}", "m_icon": name, "m_charAssetName": name, "m_prefabName": name,
        "m_eRankConfigName": LADDERS[ladder], "m_PreferredMove": PREFERRED[wrestler["best"]], "m_ShowList": [SHOWS[wrestler["show"]]],
        "m_MinHealth": round(low_health * health), "m_MaxHealth": round(high_health * health),
        "m_MinDamage": round(low_damage * damage), "m_MaxDamage": round(high_damage * damage),
        "m_MinCritPercent": 0.08, "m_MaxCritPercent": 0.16, "m_MinCritDamage": 0.8, "m_MaxCritDamage": 1.4,
        "m_MinEnergyGain": 0.2, "m_MaxEnergyGain": 0.6, "m_MinBlockPrevent": 0.2, "m_MaxBlockPrevent": 0.6,
        "m_MinHealthRegen": 0.01, "m_MaxHealthRegen": 0.03, "m_MinCharRating": low_rating, "m_MaxCharRating": high_rating,
        **{f"m_SharedAbility{i}": {"abilityName": ABILITY[kind], "abilityTrigger": TRIGGER[trigger]} for i, (kind, trigger) in enumerate(wrestler["abilities"], 1)},
        **({"m_PassiveAbility": ABILITY[passive_of(wrestler)]} if stars != "STAR_1" else {}),
        "m_SigMoveAbility1": {"abilityName": ABILITY.HEALTH_BLEED, "abilityMove": signature},
        **({"m_AdvanceAbilityData": [sequence(*wrestler["sequence"])]} if "sequence" in wrestler else {}),
        **some(m_SynergyList=[{"m_eSynergyID": number_of(synergy)} for synergy in wrestler.get("synergies", [])]),
        "m_IsAuthority": wrestler.get("authority", False), "m_ShowTicker": stars in ("STAR_5", "STAR_7"), "m_characterTagList": tags_of(wrestler),
    }


# Synergies ------------------------------------------------------------------------------------------------------------
def number_of(synergy):
    return SYNERGIES[synergy] if isinstance(synergy, str) else synergy


def offering(synergy):
    """The wrestlers who activate a synergy."""
    return [name for name, wrestler in WRESTLERS.items() if synergy in wrestler.get("synergies", [])]


# What one percent of a synergy adds to a rating, in percent, measured by victories in even matches: a tenth more power
# wins 6 more in a hundred, the energy of six such synergies 4, and abilities that last two and a half times as long 3
WORTH = {"Damage": 0.5, "Health": 0.5, "EnergyGain": 0.1, "AbilityDuration": 0.02}


def synergy(number, stat, boost, most, enabling=(), **members):
    return {"m_eSynergyID": number, "m_eStatType": STATS[stat], "m_fStatBoost": boost, "m_fStatBoostMax": most, "m_fRatingBoost": round(boost * WORTH[stat], 2),
            "m_fRatingBoostMax": round(most * WORTH[stat], 2), "m_eReqShowType": -1, **some(m_eBonusEnabledCharacters=[NAMES[name] for name in enabling]), **members}


def synergies():
    """Each wrestler of a team gives the synergy once for each other one who activates it: two together give it twice,
    but five of a kind 20 times."""
    write("SynergyFiles/SynergyCollection", m_SynergyList=[
        synergy(0, "Damage", 2, 3, offering(0)),
        synergy(1, "Health", 1.5, 2.5, offering(1)),
        synergy(SYNERGIES.CLASS_TECHNICAL, "AbilityDuration", 5, 15, offering("CLASS_TECHNICAL"), m_eReqClassType=COLORS.TECHNICAL),
        synergy(SYNERGIES.AUTHORITY, "EnergyGain", 2, 5),
    ])


# Ladders --------------------------------------------------------------------------------------------------------------
LEVELS = 5
# Materials for the next rank: tier, kind and number
RANK_UPS = [[(1, "BASIC", 3)], [(2, "ADVANCED", 3), (2, "CHAR_COLOR", 2)], [(2, "ADVANCED", 5), (2, "CHAR_COLOR", 4), (1, "BASIC", 5)],
            [(2, "ADVANCED", 8), (2, "CHAR_COLOR", 6), (1, "BASIC", 10)], []]
# experience for the first level of each rank, and the increase for each further one
XP = [(100, 50), (200, 50), (400, 100), (1600, 400), (6000, 1500)]


def ladders():
    folder = "08_CharacterDataAssets/CharacterStar"
    names = [ladder for ladder, *_ in STARS.values()]
    write("CharacterFiles/CharRankConfigCollection",
          m_ListRankConfigInfo=[{"m_eRankConfigName": LADDERS[name], "m_CharRankConfigResourcesPath": f"{folder}/{name}"} for name in names])
    for place, (stars, (name, *_)) in enumerate(STARS.items(), 1):
        ranks = RANKS[stars]
        write(f"CharacterFiles/RankConfigFiles/{name}", m_RankList=[
            {"m_strLevelUpConfigResPath": f"{folder}/Levels_{ranks}_{rank}", "m_strRankUpConfigResPath": f"{folder}/Req_{rank if rank < ranks else len(RANK_UPS)}",
             "m_rankUpCost": 0 if rank == ranks else 500 * rank * place} for rank in range(1, ranks + 1)])
    for ranks in sorted(set(RANKS.values())):
        for rank in range(ranks):
            first, more = XP[rank]
            write(f"CharacterFiles/LevelConfigFiles/Levels_{ranks}_{rank + 1}", m_LevelUpList=[
                {"m_id": level + 1, "m_upgradeXp": 0 if level + 1 == LEVELS else first + more * level,
                 "m_InterpMultiplier": round((rank * LEVELS + level) / (ranks * LEVELS - 1), 4)} for level in range(LEVELS)])
    for rank, needed in enumerate(RANK_UPS, 1):
        write(f"CharacterFiles/RankUpReqConfigFiles/Req_{rank}", **some(m_RankUpReqList=[
            {"m_tier": tier, "m_TrnType": TRAINING[kind], "m_quantity": quantity} for tier, kind, quantity in needed]))


def characters():
    entries = [(name, stars) for stars in STARS for name in (LEGENDS if stars == "STAR_7" else WRESTLERS)]
    write("CharacterFiles/Char_Master_Collection", m_CharDetailsList=[character(*entry) for entry in entries])


# Talents --------------------------------------------------------------------------------------------------------------
# By category, one list a tier. A level costs as many points as its tier says: together more than all levels of a player bring, one each
TREE = {
    "OFFENSE": [["INCREASE_ATTACK_DAMAGE", "INCREASE_CRIT_RATE"], ["INCREASE_CRIT_DAMAGE"], ["INCREASE_ATTACK_WHEN_HEALTH_BELOW_50_PERCENT"]],
    "DEFENCE": [["INCREASE_BASE_HEALTH", "INCREASE_BASE_BLOCK_RATE"], ["DECREASE_CRIT_DAMAGE_OVER_TIME"], ["REDUCE_DAMAGE_FROM_BLEED_POISON_STEAL_EFFECTS"]],
    "SPECIAL": [["INCREASE_XP_GAIN"], ["REDUCE_SP3_COST", "INCREASE_TAG_IN_ENERGY_RATE"], ["ENERGY_RETURN_ON_SP1"]],
}
TALENT_STEP, TALENT_SECONDS = 2, {"DECREASE_CRIT_DAMAGE_OVER_TIME": 5, "INCREASE_TAG_IN_ENERGY_RATE": 1}


def talent(name):
    percents = [TALENT_STEP * level for level in range(1, 6)]
    seconds = TALENT_SECONDS.get(name)
    return {"TalentType": TALENTS[name], "MaxLevel": 5, **some(perLevelDuration=[seconds] * 5 if seconds else []),
            "talentParameters": [{"perLevelProgressionPerc": percents, "baseParamPerc": percents[0], "titleKey": f"k_TALENT_TREE_{name}_PARAM"}]}


def talents():
    write("TalentFiles/TalentsConfig", m_ListTalents=[talent(name) for tiers in TREE.values() for tier in tiers for name in tier])
    write("TalentFiles/TalentTreeConfig", m_ListTalents=[
        {"TalentCategoryType": CATEGORIES[category], "TalentTiers": [
            {"TierIndex": place, "TalentNodes": [{"TalentType": TALENTS[name], "TalentPointCost": place + 1} for name in tier]}
            for place, tier in enumerate(tiers)]} for category, tiers in TREE.items()])


# Teams ----------------------------------------------------------------------------------------------------------------
MODES = ["Story", "PvE", "PvP", "PvPRival", "Vexhold", "AllianceEvents", "AllianceWarDefense", "AllianceWarAttack", "CampaignEvent"]
SLOTS = 5


STORY_LEVELS = [1, 1, 3, 6, 10]  # the player's levels that open the slots of the story's team
# the player's levels that open the slots for defenders; rivals of a player get as many defenders as the player may have
DEFENSE_LEVELS = [5, 8, 11, 14, 17]
# the class that each defender's slot favours: BRAWLER, POWERHOUSE, TECHNICAL, HIGHFLYER, SHOWMAN
DEFENSE_CLASSES = [1, 4, 3, 5, 6]
DEFENSE_BONUS = 0.1


def teams():
    for layout in [f"CharacterSlots{mode}" for mode in MODES] + ["DefenseSquadPvP"]:
        levels = {"CharacterSlotsStory": STORY_LEVELS, "DefenseSquadPvP": DEFENSE_LEVELS}.get(layout, [1] * SLOTS)
        slots = [{"m_UnlockNewLevel": level, **({"m_unlocklevel": level} if level > 1 else {})} for level in levels]
        if layout == "DefenseSquadPvP":
            for slot, favoured in zip(slots, DEFENSE_CLASSES):
                slot.update(m_SlotColor=favoured, m_SlotBonus=DEFENSE_BONUS)
        write(f"02_PlayerData/{layout}", m_characterSlots=slots)


# Managers -------------------------------------------------------------------------------------------------------------
GRADES = ["SILVER", "GOLD", "PLATINUM", "DIAMOND"]  # grades of the cards that raise a manager's rank
POINTS = 10  # the value of one of the points below: a full meter has 100, and a usual match fills it twice
POWER_RANGES = {"SPECIAL_BOOST": {"m_SpecialBoostMin": 0.2, "m_SpecialBoostMax": 0.6}, "SPECIAL_DRAIN": {"m_SpecialDrainMin": 0.2, "m_SpecialDrainMax": 0.6},
                "INSTANT_HEAL": {"m_InstantHealMin": 0.1, "m_InstantHealMax": 0.4}, "SNEAK_ATTACK": {"m_SneakAttackMin": 0.06, "m_SneakAttackhMax": 0.2}}
# Class, power, points that fill its meter for each thing that a fighter does, and the abilities for the manager's
# fighters
MANAGERS = {
    "Baron": ("ADVOCATE", "SPECIAL_BOOST", [4, 2, 4, 2, 2, 4, 6, 8, 10, 1], ("DAMAGE", "SHARED_SP_SUCCESS", (4, 10), (0.1, 0.3))),
    "Professor": ("MASTERMIND", "SPECIAL_DRAIN", [2, 4, 8, 6, 6, 2, 4, 6, 8, 1], ("ENERGY_STEAL", "REVERSE_SUCCESS", (3, 6), (0.1, 0.25))),
    "Magpie": ("PRANKSTER", "SNEAK_ATTACK", [6, 2, 4, 4, 4, 8, 4, 6, 8, 2], ("CRITICAL_RATE", "TAUNT_SUCCESS", (5, 10), (0.2, 0.5))),
    "Duchess": ("INCITER", "INSTANT_HEAL", [4, 6, 4, 6, 4, 4, 4, 6, 8, 1], ("HEALTH_REGEN", "PIN_BREAK", (5, 10), (0.2, 0.6))),
}


def manager(name, place):
    kind, power, points, (ability, trigger, seconds, strength) = MANAGERS[name]
    return {
        "m_nameLast": f"k_MANAGER_NAME_{place + 1}", "m_eNames": MANAGER_NAMES[name], "m_IsMale": name in ("Baron", "Professor"), "m_ManagerClass": MANAGER_CLASSES[kind],
        "m_icon": name, "m_GymIcon": name, "m_eRankConfigName": MANAGER_NAMES[name] + 1, "MgrStatsType": POWERS[power], "m_PowerStatsActionList": [POINTS * point for point in points], **POWER_RANGES[power],
        "m_MinManagerRating": 500, "m_MaxManagerRating": 3100,
        "m_teamManagerAbilities": {"m_TeamManagerAbilityList": [
            {"m_ability": ABILITY[ability], "m_abilityTrigger": TRIGGER[trigger], "m_probabilityMin": 40, "m_probabilityMax": 80, "m_durationMin": seconds[0], "m_durationMax": seconds[1],
             "m_paramterMin": strength[0], "m_paramterMax": strength[1]}]},
    }


def managers():
    folder, ranks, levels = "ItemCollections/TeamManager", len(GRADES) + 1, 4
    write("CharacterFiles/TeamManager/TeamManagerCollection", m_TeamManagerList=[manager(name, place) for place, name in enumerate(MANAGERS)])
    write(f"{folder}/MgrRankConfigCollection", m_ListRankConfigInfo=[
        {"m_eMgrRankConfigName": MANAGER_NAMES[name] + 1, "m_MgrRankConfigResourcesPath": f"{folder}/RankConfig_{name}"} for name in MANAGERS])
    for rank in range(ranks):
        write(f"{folder}/LevelConfigFiles/MgrLevels_{rank + 1}", m_LevelUpList=[
            {"m_id": level + 1, "m_upgradeXp": 0 if level + 1 == levels else 200 * (rank + 1) + 100 * level, "m_InterpMultiplier": round((rank * levels + level) / (ranks * levels - 1), 4)}
            for level in range(levels)])
    for name in MANAGERS:
        write(f"CharacterFiles/RankConfigFiles/RankConfig_{name}", m_RankList=[
            {"m_strLevelUpConfigResPath": f"{folder}/MgrLevels_{rank + 1}", "m_strRankUpConfigResPath": f"{folder}/MgrReq_{name}_{rank + 1}", "m_rankUpCost": 0 if rank + 1 == ranks else 750 * (rank + 1)}
            for rank in range(ranks)])
        for rank in range(ranks):
            write(f"{folder}/RankUpReqConfigFiles/MgrReq_{name}_{rank + 1}",
                  **some(m_RankUpReqList=[{"m_tier": 4 * MANAGER_NAMES[name] + rank, "m_quantity": 5 + 5 * rank}] if rank + 1 < ranks else []))


# Weights --------------------------------------------------------------------------------------------------------------
def weights():
    """The weight of a character in versus teams, from the lowest rank on."""
    stars, ranks = ["STAR_1", "STAR_2", "STAR_3", "STAR_4", "HERO", "STAR_5", "STAR_6", "STAR_7", "RISING_STAR"], range(1, 8)
    base = {"HERO": 0.45, "RISING_STAR": 0.35}
    rows = [{"cells": [f"{100 * min(base.get(name, 0.1 * (int(name[-1]) if name[-1].isdigit() else 0)) + 0.05 * (rank - 1), 1):.0f}" for rank in ranks]} for name in stars]
    folder = ROOT / "content/29_VS_Revamp"
    folder.mkdir(exist_ok=True)
    lines = ",\n".join("  " + row(each) for each in rows)
    (folder / "VS_CHAR_WEIGHTS.json").write_text(
        f'{{\n "title": "VS_CHAR_WEIGHTS",\n "columns": {row([str(rank) for rank in ranks])},\n "rows": {row(stars)},\n "cells": [\n{lines}\n ]\n}}\n')


def class_bonus():
    """Percentages for fights against the class that one's own beats, and against the class that beats it."""
    balance("_GameVariables", ClassBonusConfig={
        name: {f"m_f{stat}Percent": percent for stat in ("Health", "Damage", "Rating")} for name, percent in (("PositiveBonus", 10), ("NegativeBonus", -5))})


def main():
    characters()
    tags()
    synergies()
    ladders()
    talents()
    teams()
    managers()
    weights()
    class_bonus()


if __name__ == "__main__":
    main()
