#!/usr/bin/env python3
"""Writes what players are asked to do: the tasks of the day and those of their first days.

    tools/quests/quests.py

Saves know tasks by their place: new ones go to the end.
"""
import re
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1]))
from game_tables import ROOT, TABLES, Enum, row  # noqa: E402
from shop.tables import item, money, rank_up, training  # noqa: E402

TYPES = Enum("modes/quests/eQuestTaskTypes.h", "eQuestTaskTypes")
SECTIONS = Enum("modes/quests/eQuestTaskTypes.h", "eQuestVisitSectionType")
ACTIONS = Enum("modes/quests/eQuestTaskTypes.h", "eTaskAction")
MODES = Enum("game/kinds/eGameMode.h")

# What stands for "any" of each criterion.
ANY = {"mode": 0, "character": -1, "rarity": -1, "color": 0, "show": -1, "finish": 0, "difficulty": 13, "fightType": -1, "matchType": -1}


def places():
    """For each kind of task, which of its numbers is which criterion, as TaskRules.cpp has it."""
    text = (ROOT / "src/modes/quests/TaskRules.cpp").read_text()
    rows = re.findall(r"\{\.type = (\w+)([^{}]*)\}", text, re.S)
    return {name: {key: int(place) for key, place in re.findall(r"\.(\w+) = (-?\d+)", rest)} for name, rest in rows}


PLACES = places()
KEYS = "RANDOM1068"  # the game replaces it by the loot case that is being filled


def keys(count):
    return item("GACHA_SHARDS", count, Enum("items/kinds/GachaType.h")[KEYS])


def task(what, count, *rewards, level=1, points=0, flag=False, tag="", bonus=(), numbers=(0, 0), **criteria):
    """Whatever isn't asked for may be anything."""
    numbers_of_kind = [0] * 11
    known = PLACES[what]
    for criterion, place in known.items():
        if criterion in ANY:
            numbers_of_kind[place - 1] = criteria.pop(criterion, ANY[criterion])
    if "kind" in known:
        numbers_of_kind[known["kind"] - 1] = criteria.pop("kind", known.get("anyKind", 2781 if what == "OPEN_LOOTCASE" else 0))
    if what == "USE_ITEM":
        numbers_of_kind[0] = criteria.pop("category", 0)
    if criteria:
        sys.exit(f"{what} doesn't ask for {', '.join(criteria)}")
    numbers_of_kind[9] = level

    def packed(items):
        return "~".join("#".join(str(one[key]) for key in ("m_ItemCategory", "m_subType1", "m_subType2", "m_quantity")) for one in items)
    is_damage = what == "INFLICT_DAMAGE"
    return "|".join([str(TYPES[what]), "~".join(map(str, numbers_of_kind)), str(count if is_damage else 0),
                     "~".join(map(str, (0 if is_damage else count, *numbers, tag))), str(points), str(flag), packed(rewards), packed(bonus)])


def quest(name, tasks, progressive=False, opens_every=86400):
    return "<Q>".join([name, "<T>".join(tasks), str(int(progressive)), str(opens_every), ""])


def write(name, tasks):
    (TABLES / f"02_PlayerData/{name}.txt").write_text(row({"m_questData": quest(name, tasks)}) + "\n")


def main():
    write("DailyQuest", [
        task("FIGHT_WIN_FIGHT_TYPE", 1, money("Cash", 200), keys(1)),
        task("PERFORM_SPECIALS", 5, money("Cash", 150), keys(1)),
        task("PERFORM_ACTION", 15, money("Cash", 150), keys(1), kind=ACTIONS.STRIKES_SUCCESS),
        task("OPEN_LOOTCASE", 1, training(1, 3), keys(1)),
        task("CHAR_LVL_UP", 3, money("Cash", 250), keys(1)),
        task("FIGHT_WIN_FIGHT_TYPE", 3, money("Cash", 400), keys(2)),
        task("EPISODE_COMPLETION", 1, training(2, 2), keys(2)),
        task("QUEST_COMPLETER", 1, money("Gold", 10), keys(3))])
    write("BeginnerQuest", [
        task("PLAY_ONE_MATCH", 1, money("Cash", 300), keys(1)),
        task("VISIT_SECTION", 1, training(1, 5), keys(1), kind=SECTIONS.TEAM_PAGE),
        task("CHAR_LVL_UP", 1, money("Cash", 300), keys(1)),
        task("OPEN_LOOTCASE", 1, money("Gold", 5), keys(1)),
        task("VISIT_SECTION", 1, money("Cash", 200), keys(1), kind=SECTIONS.PLAYER_PROFILE),
        task("PLAY_ONE_MATCH", 3, training(1, 5), keys(1), mode=MODES.STORY_MODE),
        task("VISIT_SECTION", 1, money("Cash", 200), keys(1), kind=SECTIONS.STORE),
        task("CHAR_LVL_UP", 5, rank_up(1, 2), keys(2)),
        task("VISIT_SECTION", 1, money("Cash", 200), keys(1), kind=SECTIONS.MAIL),
        task("OPEN_LOOTCASE", 3, money("Gold", 10), keys(2)),
        task("CHAR_RANK_UP", 1, money("Cash", 1000), keys(3)),
        task("PLAY_ONE_MATCH", 10, money("Gold", 25), keys(5))])


if __name__ == "__main__":
    main()
