#!/usr/bin/env python3
"""Writes the catalogue of abilities and the table of their categories. Run it after either enumeration has grown.

    tools/abilities/tables.py

A server may replace both: AbilityFiles/AbilitiesConfig.txt and AbilityFiles/AbilitiesCategoryConfig.txt look alike.
"""
import json
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1]))
from game_tables import ROOT, Enum, some  # noqa: E402

FOLDER = ROOT / "content/08_CharacterDataAssets/CharacterAbilities"


def enumeration(header):
    """The members of an enumeration in order, without the first and the last, which mean "none" and the end."""
    return list(Enum(f"roster/{header}.h"))[1:-1]


def words(text):
    return text.split()


CATEGORIES = enumeration("abilities/eAbilityCategoryType")
KINDS = enumeration("kinds/eCharacterAbility")

# The category of each kind whose category has a different name. Kinds without a category need a rule of their own.
CATEGORY_OF = {
    "ENERGY_GAIN_TAUNT": "ENERGY_GAIN", "ENERGY_GAIN_ALL": "ENERGY_GAIN", "ENERGY_BLEED_ALL": "ENERGY_BLEED",
    "ENERGY_STEAL_P": "ENERGY_STEAL", "HEALTH_REGEN_SIGNATURE": "HEALTH_REGEN", "HEALTH_REGEN_L": "HEALTH_REGEN",
    "REDUCE_DAMAGE_P": "REDUCE_DAMAGE", "DAMAGE_P": "DAMAGE", "STUN_LOW_HEALTH": "STUN", "START_ENERGY_1": "START_ENERGY",
    "START_ENERGY_2": "START_ENERGY", "START_ENERGY_3": "START_ENERGY", "BURST_ENERGY_SP": "BURST_ENERGY",
    "ENERGY_LIMIT_LOW": "ENERGY_LIMIT", "ENERGY_LIMIT_HIGH": "ENERGY_LIMIT", "OFFENSE_ENERGY_INCREASED": "OFFENCE_ENERGY_INCREASED",
}

# The abilities that the wrestlers start with: event, seconds, parameter.
STARTERS = {
    "ENERGY_GAIN_TAUNT": ("TAUNT_SUCCESS", 5, 0.25), "STUN_LOW_HEALTH": ("LOW_HEALTH", 3, 0), "DAMAGE": ("SHARED_SP_SUCCESS", 8, 0.25),
    "CRITICAL_RATE": ("PASSIVE", 0, 0.5), "CRITICAL_DAMAGE": ("PASSIVE", 0, 0.25), "REDUCE_DAMAGE": ("LOW_HEALTH", 10, 0.3), "HEALTH_BLEED": ("SIGNATURE_SUCCESS", 10, 0.5),
    "HEALTH_REGEN": ("PIN_BREAK", 10, 0.5), "ENERGY_STEAL": ("REVERSE_SUCCESS", 5, 0.2), "REFLECT_DMG": ("PARRY_SUCCESS", 6, 1),
    "MAX_HEALTH": ("FULL_ENERGY", 15, 0.2),
}
# The other abilities, by the beginning of their name: seconds, parameter.
FAMILIES = [
    ("SELF_", 10, 0.1), ("CRIT_", 8, 0.25), ("SAME_MOVE", 20, 0.1), ("INCREASE_DAMAGE", 8, 0.25), ("INCREASE_SUBMISSION", 20, 0.25),
    ("DECREASE_SUBMISSION", 20, 0.25), ("PIN_CHANCE", 20, 50), ("TAG_IN_HEALTH", 8, 0.2), ("INC_CHILD", 20, 0.05),
    ("NO_", 8, 1), ("START_ENERGY", 0, 1), ("ENERGY_LIMIT", 10, 5), ("BURST", 0, 0.1), ("TEMPORARY", 10, 0.2), ("PROTECTION", 8, 0.15),
    ("POISON", 10, 0.4), ("INFECTION", 10, 0.25), ("ATROPHY", 10, 0.4), ("MOVEMENT_POISON", 10, 0.01), ("HEALTH", 10, 0.5),
    ("ENERGY", 5, 0.2), ("STUN", 2, 0), ("REDUCE_BLOCK", 8, 0.7), ("INCREASE_BLOCK", 8, 1.2), ("REDUCE", 8, 0.25), ("CRITICAL", 8, 0.5),
    ("OFFEN", 8, 1.25), ("DEFENCE", 8, 1.25), ("TAP_SWIPE_HITCHAIN", 10, 0.1), ("SP_CUMULATIVE", 20, 0.1), ("DAMAGE", 8, 0.25), ("", 8, 1),
]

HARMFUL = set(words("""
    ENERGY_BLEED ENERGY_STEAL HEALTH_BLEED HEALTH_STEAL REDUCE_DAMAGE REDUCE_DAMAGE_LIGHT REDUCE_DAMAGE_HEAVY REDUCE_DAMAGE_T2T
    REDUCE_DAMAGE_CHARGE REDUCE_DAMAGE_SPECIAL REDUCE_DAMAGE_SUPER REDUCE_DAMAGE_SIGNATURE REDUCE_BLOCK REDUCE_CRITICAL_DAMAGE
    REDUCE_CRITICAL_RATE NO_REVERSE_ALL NO_REVERSE_CHARGE NO_REVERSE_SIGNATURE NO_REVERSE_SPECIAL PIN_EARLY RANDOM_DEBUFF
    REDUCE_CRITICAL_ALL STUN NO_oBUFFS PIN_NO_LAST_CHANCE DECK_NO_SIGNATURE DECK_NO_SPECIAL DECK_NO_SUPER DECK_INCREASE_COST
    RANDOM_NO_REVERSE NO_ENERGY_GAIN_MANAGER REDUCE_TAUNT_ENERGY_GAIN_MANAGER REDUCE_CRITICAL_RATE_MANAGER POISON INFECTION ATROPHY
    NO_DAMAGE_BUFF NO_ENERGY_GAIN NO_CRITICAL_DAMAGE NO_CRITICAL_RATE NO_CHARGE_UNBLOCKABLE NO_TAG NO_HEALTH_REGEN
    NO_CRITICAL_NEXT_ALL REDUCE_BLOCK_LIGHT REDUCE_BLOCK_HEAVY MOVEMENT_POISON BURST_BLEED REDUCE_DEFENCE_ENERGY
    REDUCE_DAMAGE_T2T_CHARGE ENERGY_LIMIT BURST_HEALTH_STEAL BURST_ENERGY_STEAL INCREASE_SUBMISSION_DURATION HEALTH_BLEED_ON_CRIT
    STUN_OPP_CLASS TAUNT_MOVE IDLE_AFTER_MOVE OPP_ABILITY_PROB CHARGE_MOVE REFLECT_ALL_DEBUFFS MASK DISABLE_SIGNATURE DISABLE_SPECIAL
    DISABLE_SUPER SELF_BURST_BLEED ENERGY_BLOCK SELF_HEALTH_BLEED_ZORED STOP_PASSIVE PASSIVE_STEAL REMOVE_OPP_ACTIVE_ABILITIES
    DISABLE_OPP_ABILITIES_DYNAMIC RANDOM_NO_oBUFF NO_PIN
"""))
assert HARMFUL <= set(CATEGORIES), HARMFUL - set(CATEGORIES)

HARMS, HELPS = 0, 1  # colours of the signs for abilities: red for those that harm, green for those that help
# What belongs to which subject: word of the category's name, sprite, enhancements (their numbers), synergies.
SUBJECTS = [
    ("RANDOM", "AbilityRandom", [], [35]), ("CRITICAL_NEXT", "AbilityCritical", [10, 52], [22, 34]),
    ("CRITICAL_RATE", "AbilityCritical", [10, 52], [22]), ("CRITICAL_DAMAGE", "AbilityCritical", [11, 52], [22]),
    ("CRIT", "AbilityCritical", [10, 11, 52], [22]), ("HEALTH_BLEED", "AbilityBleed", [7, 50], [20, 32]),
    ("POISON", "AbilityBleed", [7, 50], [32]), ("INFECTION", "AbilityBleed", [7, 50], [32]), ("ATROPHY", "AbilityBleed", [7, 50], [32]),
    ("HEAL", "AbilityHealth", [6, 50], [20]), ("ENERGY_BLEED", "AbilityEnergy", [9, 51], [21]), ("ENERGY", "AbilityEnergy", [8, 51], [21]),
    ("REVERSE", "AbilityReversal", [], [33]), ("BLOCK", "AbilityBlock", [], []), ("PARRY", "AbilityBlock", [], []),
    ("REFLECT", "AbilityBlock", [], []), ("PROTECTION", "AbilityBlock", [], []), ("STUN", "AbilityStun", [], []),
    ("PIN", "AbilityPin", [], []), ("SUBMISSION", "AbilityPin", [], []), ("DAMAGE_T2T", "AbilityDamage", [12, 13, 53], [23, 24]),
    ("CHARGE", "AbilityDamage", [12, 14, 54], [23, 25]), ("SPECIAL", "AbilityDamage", [12, 15, 55], [23, 26]),
    ("SIGNATURE", "AbilityDamage", [12, 16, 56], [23, 27]), ("DAMAGE", "AbilityDamage", [12], [23]), ("DMG", "AbilityDamage", [12], [23]),
    ("", "AbilityOther", [], []),
]
PARAM = 2


def definition(kind):
    category = CATEGORY_OF.get(kind, kind)
    if category not in CATEGORIES:
        return None
    seconds, param = next((s, p) for prefix, s, p in FAMILIES if kind.startswith(prefix))
    trigger, seconds, param = STARTERS.get(kind, ("NONE", seconds, param))
    return {
        "m_eAbility": KINDS.index(kind) + 1, "m_eAbilityType": CATEGORIES.index(category) + 1, "m_duration": seconds, "m_durationMax": seconds,
        "m_AbilityParam1": param, "m_AbilityParam1Max": param, "m_AbilityParamPassive": param, "m_AbilityPassivePersistent": seconds == 0,
        "m_eTriggerType": TRIGGERS.index(trigger),
    }


def category(number, name):
    _, sprite, enhancements, synergies = next(subject for subject in SUBJECTS if subject[0] in name)
    color = HARMS if name in HARMFUL else HELPS
    return {
        "eAbilCategoryType": number, **some(synergyTypes=synergies, enhancementTypes=enhancements), "isBuff": name not in HARMFUL,
        "isDebuff": name in HARMFUL, "spriteName": sprite, "enhancementType": PARAM, "synergyType": PARAM,
        "abilityColor": color, "frameColor": color, "fillColor": color,
    }


def write(name, key, rows):
    FOLDER.mkdir(parents=True, exist_ok=True)
    lines = ",\n".join("  " + json.dumps(row) for row in rows)
    (FOLDER / f"{name}.json").write_text(f'{{"{key}": [\n{lines}\n]}}\n')


# Partners -------------------------------------------------------------------------------------------------------------
# Wrestlers who help their team from outside the ring: category, kind, percent, seconds
HIT, DEFENSE, HEAL = (1, 1), (2, 3), (3, 13)
HELPERS = {2: (HIT, 60, 0), 6: (DEFENSE, 50, 8), 11: (HEAL, 10, 0)}
STARS, AVERAGE = (0, 2, 5), 2
# Energy for a tap, a swipe, a charge, the three specials, a block, a parry and a reversal; a full bar has 200
GAINS = [4, 5, 12, 16, 22, 30, 6, 10, 20]


def helpers():
    folder = ROOT / "content/QuovaneGamesData/game_variable_api_files/cdn_files/AbilityFiles"
    folder.mkdir(exist_ok=True)
    cards = [{"m_SuperstarName": name, "m_SuperstarRarity": stars, "m_eAABarFillRate": AVERAGE, "m_AssistAbilityList": [
        {"m_Category": category, "m_SubType": kind, "m_ImpactPerc": percent, "m_ImpactDuration": seconds}]} for stars in STARS for name, ((category, kind), percent, seconds) in HELPERS.items()]
    rates = [0.5, 0.75, 1, 1.25, 1.5]
    (folder / "AssistAbilitiesConfig.txt").write_text(json.dumps({"m_AssistAbilityCardList": cards}, indent=1) + "\n")
    (folder / "AssistAbilityBarFillDataFile.txt").write_text(json.dumps({
        "aaBarMaxValue": 200, "m_AAFillBarActionDataList": [{"aaBrFilVal": [gain * rate for gain in GAINS]} for rate in rates],
        "m_AAFillBarReactionDataList": [{"aaBrFilVal": [gain * rate / 2 for gain in GAINS]} for rate in rates]}) + "\n")


helpers()
TRIGGERS = ["NONE"] + enumeration("kinds/eAbilityTriggerType")
write("AbilitiesCollection", "m_ListAbilities", [row for row in map(definition, KINDS) if row])
write("AbilityCategoryDetailsCollection", "m_ListAbilityCategoryParams", [category(i + 1, name) for i, name in enumerate(CATEGORIES)])
