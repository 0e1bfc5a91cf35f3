#!/usr/bin/env python3
"""Writes the packaged episodes: their maps, with who waits where and what there is to be won.

    tools/episodes/tables.py
"""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1]))
from game_tables import TABLES, Enum, row  # noqa: E402

NAMES = Enum("items/kinds/eCharacterNames.h")
RARITY = Enum("items/kinds/eRarity.h")
ITEM = Enum("items/eItemCategory.h")
CURRENCY = Enum("items/kinds/eCurrency.h")
AI = Enum("roster/kinds/eAiBalanceInfo.h")
ABILITY = Enum("roster/kinds/eCharacterAbility.h")
TRIGGER = Enum("roster/kinds/eAbilityTriggerType.h")
ENHANCEMENT = Enum("roster/kinds/eEnhancementType.h")
NODE = Enum("fight/episodes/eNodeType.h")
FIGHT = Enum("fight/kinds/eFightType.h")
MATCH = Enum("fight/kinds/eMatchType.h")


def opponent(name, level=0, skill=10, stars="STAR_1"):
    """Whose computer plays that well, in percent."""
    return {"m_eName": NAMES[name], "m_eRarityType": RARITY[stars], "m_level": level, "m_aiBehaviour": AI.B1_Normal, "m_aiDifficulty": skill}


def reward(cash, xp):
    return {"m_ItemList": [{"m_ItemCategory": ITEM.CURRENCY, "m_subType1": CURRENCY.Cash, "m_quantity": cash},
                           {"m_ItemCategory": ITEM.XP, "m_quantity": xp}]}


def ability(kind, trigger, for_opponent):
    return {"m_abilityGroupList": [{"m_ability": ABILITY[kind], "m_abilityTrigger": TRIGGER[trigger], "m_isForOpponent": for_opponent}]}


def enhancement(kind, factor):
    """For both sides."""
    return {"enhancementType": ENHANCEMENT[kind], "value": factor}


def fight(*opponents, kind="FIGHT_1v1", rules="STANDARD", cash=0, xp=0, **node):
    fight = {"m_fightType": FIGHT[kind], "m_matchType": MATCH[rules], "m_opponentList": list(opponents)}
    if cash:
        fight["m_reward"] = reward(cash, xp)
    return {"m_nodeType": NODE.FIGHT_REWARD, "m_nodeFightList": [fight], **node}


def write(name, nodes, target=0, **episode):
    """The target is the rating of a team that is good enough; 0: as good as all opponents together."""
    file = TABLES / f"12_ProgressionData/PveEpisodes/{name}.txt"
    file.parent.mkdir(parents=True, exist_ok=True)
    members = "".join(f" {row(key)}: {row(value)},\n" for key, value in episode.items())
    file.write_text("{\n" + members + ' "m_episodeDifficulty": [{' + (f'"m_targetRating": {target}, ' if target else "") + '"Nodes": [\n' + ",\n".join("  " + row(node) for node in nodes) + "\n ]}]\n}\n")


def story(name, *seasons, **rewards):
    """Each season is a list of episodes."""
    file = TABLES / f"12_ProgressionData/Stories/{name}.txt"
    file.parent.mkdir(parents=True, exist_ok=True)
    rows = [{"m_id": i, "m_episodes": episodes} for i, episodes in enumerate(seasons)]
    members = "".join(f" {row(key)}: {row(value)},\n" for key, value in rewards.items())
    file.write_text("{\n" + members + ' "m_seasons": [\n' + ",\n".join("  " + row(each) for each in rows) + "\n ]\n}\n")


# A new player has one man and one woman: they take turns, and then fight together.
write("FirstNights", [
    fight(opponent("Falcon", skill=6), cash=150, xp=40),
    fight(opponent("Comet", level=1, skill=9), cash=200, xp=50, m_dynamicAbility=ability("HEALTH_REGEN", "PIN_BREAK", for_opponent=False),
          m_enhancement=enhancement("ENHANCE_GAMEPLAY_DAMAGE_SIGNATURE", 1.25)),
    fight(opponent("Polar", level=1, skill=12), opponent("Granite", level=2, skill=12), kind="FIGHT_2v2_MIX_TAG", cash=400, xp=80),
], target=200, m_traversalCost=1)
# Its opponent comes from elsewhere.
write("PvP_1v1", [fight()])

story("SeasonList", ["FirstNights"])
