#!/usr/bin/env python3
"""Writes the packaged episodes that belong to no story, and has what episodes are made of.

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


def opponent(name, level=0, skill=10, stars="STAR_1", **more):
    """Whose computer plays that well, in percent."""
    return {"m_eName": NAMES[name], "m_eRarityType": RARITY[stars], "m_level": level, "m_aiBehaviour": AI.B1_Normal, "m_aiDifficulty": skill, **more}


def reward(cash, xp, *more):
    return {"m_ItemList": [{"m_ItemCategory": ITEM.CURRENCY, "m_subType1": CURRENCY.Cash, "m_quantity": cash},
                           *([{"m_ItemCategory": ITEM.XP, "m_quantity": xp}] if xp else []), *more]}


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


def write(name, *difficulties, **episode):
    """Each difficulty is a list of nodes, or a record with one."""
    maps = [each if isinstance(each, dict) else {"Nodes": each} for each in difficulties]
    file = TABLES / f"12_ProgressionData/PveEpisodes/{name}.txt"
    file.parent.mkdir(parents=True, exist_ok=True)
    members = "".join(f" {row(key)}: {row(value)},\n" for key, value in episode.items())
    texts = ['{' + "".join(f'{row(key)}: {row(value)}, ' for key, value in each.items() if key != "Nodes") + '"Nodes": [\n' + ",\n".join("  " + row(node) for node in each["Nodes"]) + "\n ]}" for each in maps]
    file.write_text("{\n" + members + ' "m_episodeDifficulty": [' + ", ".join(texts) + "]\n}\n")


if __name__ == "__main__":
    write("PvP_1v1", [fight()])  # its opponent comes from elsewhere
