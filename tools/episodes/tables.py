#!/usr/bin/env python3
"""Writes the packaged episodes that belong to no story, and provides the parts of episodes to the other scripts.

    tools/episodes/tables.py
"""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1]))
from game_tables import TABLES, Enum, row, some  # noqa: E402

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
TIERS = Enum("items/kinds/eTierType.h")
KITS = Enum("items/kinds/eHealKitType.h")
HALLS = (0, 1, 2, 4)  # numbers of arenas (m_arenaType) in different halls: the theatre, the square, the arena and the stadium


def opponent(name, level=0, skill=10, stars="STAR_1", **more):
    """`skill` is how well the computer plays, in percent."""
    return {"m_eName": NAMES[name], "m_eRarityType": RARITY[stars], "m_level": level, "m_aiBehaviour": AI.B1_Normal, "m_aiDifficulty": skill, **more}


def reward(cash, xp, *more):
    return {"m_ItemList": [{"m_ItemCategory": ITEM.CURRENCY, "m_subType1": CURRENCY.Cash, "m_quantity": cash},
                           *([{"m_ItemCategory": ITEM.XP, "m_quantity": xp}] if xp else []), *more]}


def ability(kind, trigger, for_opponent):
    return {"m_abilityGroupList": [{"m_ability": ABILITY[kind], "m_abilityTrigger": TRIGGER[trigger], "m_isForOpponent": for_opponent}]}


def enhancement(kind, factor):
    """A change that applies to both sides."""
    return {"enhancementType": ENHANCEMENT[kind], "value": factor}


def fight(*opponents, kind="FIGHT_1v1", rules="STANDARD", cash=0, xp=0, **node):
    """The weakest and the strongest opponent determine how well the computer plays."""
    skills = [each.pop("m_aiDifficulty") for each in opponents]
    skill = {"m_aiDiffPercentageMin": min(skills), "m_aiDiffPercentageMax": max(skills)} if skills else {}
    fight = {**skill, "m_fightType": FIGHT[kind], "m_matchType": MATCH[rules], **some(m_opponentList=opponents)}
    if cash:
        fight["m_reward"] = reward(cash, xp)
    return {"m_nodeType": NODE.FIGHT_REWARD, "m_nodeFightList": [fight], **node}


# Prizes ---------------------------------------------------------------------------------------------------------------
def item(category, quantity, subtype1=0, subtype2=0):
    return {"m_ItemCategory": ITEM[category], "m_subType1": subtype1, "m_subType2": subtype2, "m_quantity": quantity}


def kit(name, category="HEAL_REVIVE_KIT"):
    return item(category, 1, KITS[name])


def found(*things):
    """A node with items and without a fight."""
    return {"m_nodeType": NODE.REWARD_ONLY, "m_nodeReward": some(m_ItemList=things)}


def box(tier, quantity=2, category="REWARD_BOX"):
    return {"m_nodeType": NODE[category], "m_nodeReward": {"m_ItemList": [item(category, quantity, tier)]}}


# Opponents ------------------------------------------------------------------------------------------------------------
# Ratings at the bottom and at the top of each ladder, and how many ranks of five levels it has
LADDERS = {"STAR_1": (100, 700, 3), "STAR_3": (500, 2129, 4), "STAR_5": (1300, 5071, 5)}


def rated(name, rating, skill, **more):
    """An opponent with this rating, and with as few stars as possible."""
    stars = next((stars for stars, (_, highest, _) in LADDERS.items() if rating <= highest), "STAR_5")
    low, high, ranks = LADDERS[stars]
    last = 5 * ranks - 1
    step = min(max(round((rating - low) / (high - low) * last), 0), last)
    # raises the character beyond the last rank if the rating is higher than that
    over = {"m_OverDrivelevel": round((rating / high - 1) / 0.02)} if rating > high else {}
    return opponent(name, step % 5, skill, stars, m_rank=step // 5, **over, **more)


# The stops of a map -------------------------------------------------------------------------------------------------
def stop(rating, skill, *nodes, worth=1, shards=2):
    """The rewards of fights come from the table for the player's level."""
    return {"m_difficultyReward": reward(round(500 * worth), 0, item("GACHA_SHARDS", 40, shards)), "m_completionReward": reward(round(800 * worth), 0, item("CURRENCY", 10, CURRENCY.Gold)),
            "Nodes": [node(rating, skill) for node in nodes]}


def against(*names, part=1.0, **kind):
    return lambda rating, skill: fight(*(rated(name, rating * part, skill) for name in names), **kind)


def gift(*things):
    return lambda *_: found(*things)


def chest(tier, category="REWARD_BOX"):
    return lambda *_: box(tier, category=category)


def layout(ways, places, difficulties):
    """The connections between nodes, and their places."""
    links = "85;".join(f"{node}84;" + "83;".join(map(str, others)) for node, others in ways.items())
    spots = "84;".join(f"{node}83;{x}83;{y}" for node, (x, y) in enumerate(places))
    return "82;".join([f"081;{links}86;{spots}"] * difficulties)


# The files ------------------------------------------------------------------------------------------------------------
def write(name, *difficulties, **episode):
    """Each difficulty is a list of nodes, or a record with one."""
    maps = [each if isinstance(each, dict) else {"Nodes": each} for each in difficulties]
    file = TABLES / f"12_ProgressionData/PveEpisodes/{name}.txt"
    file.parent.mkdir(parents=True, exist_ok=True)
    members = "".join(f" {row(key)}: {row(value)},\n" for key, value in episode.items())
    texts = ['{' + "".join(f'{row(key)}: {row(value)}, ' for key, value in each.items() if key != "Nodes") + '"Nodes": [\n' + ",\n".join("  " + row(node) for node in each["Nodes"]) + "\n ]}" for each in maps]
    file.write_text("{\n" + members + ' "m_episodeDifficulty": [' + ", ".join(texts) + "]\n}\n")


if __name__ == "__main__":
    write("PvP_1v1", [fight()])  # the mode replaces the opponent
