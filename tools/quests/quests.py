#!/usr/bin/env python3
"""Writes the quests: the tasks of each day and of the first days, collections and achievements, and when the shows
compete.

    tools/quests/quests.py

Saves identify tasks, collections and achievements by their position, and triumphs by their number, so add new ones at
the end. If a task of a collection changes, give it a new "version".
"""
import random
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1]))
from game_tables import ROOT, TABLES, Enum, row, rows_of, some, write  # noqa: E402
from shop.tables import card, contract, item, money, rank_up, training  # noqa: E402
from wrestlers import WRESTLERS  # noqa: E402

TYPES = Enum("roster/kinds/eQuestTaskTypes.h", "eQuestTaskTypes")
SECTIONS = Enum("roster/kinds/eQuestTaskTypes.h", "eQuestVisitSectionType")
ACTIONS = Enum("roster/kinds/eQuestTaskTypes.h", "eTaskAction")
MODES = Enum("game/kinds/eGameMode.h")
FINISH = Enum("fight/kinds/eQTEType.h")
CATEGORY = Enum("items/eItemCategory.h")
RARITY = Enum("items/kinds/eRarity.h")
CLASSES = Enum("items/kinds/eCharacterColors.h")
SHOWS = Enum("roster/kinds/eShowType.h")
CASES = Enum("items/kinds/GachaType.h")

# The value that stands for "any" in each criterion.
ANY = {"mode": 0, "character": -1, "rarity": -1, "color": 0, "show": -1, "finish": 0, "difficulty": 13, "fightType": -1, "matchType": -1}


def places():
    """For each kind of task, which number is which criterion. "anyKind" is the kind that stands for all.
    Kinds without criteria aren't there."""
    return {each["type"]: {title: int(each[title]) for title in (*ANY, "kind") if each[title] != "0"} |
            ({"anyKind": int(each["anyKind"])} if each["anyKind"].isdigit() else {}) for each in rows_of("modes/quests/TaskRules.inc")}


PLACES = places()


def keys(count):
    """Keys for the loot case that is being filled; the game knows which one."""
    return item("GACHA_SHARDS", count, CASES.RANDOM1068)


def task(what, count, *rewards, level=1, points=0, flag=False, tag="", bonus=(), numbers=(0, 0), version=0, **criteria):
    """Criteria that aren't given allow anything. For an episode of the story, the count says which story: the career
    (-1) or a tour (from 0 on)."""
    if (count <= 0 and what != "COMPLETE_SP_STORY_EPISODE") or any(reward["m_quantity"] <= 0 for reward in rewards):
        sys.exit(f"{what} asks for nothing, or gives nothing")
    asked = [0] * 11
    known = PLACES.get(TYPES.known(what), {})
    for criterion, place in known.items():
        if criterion in ANY:
            asked[place - 1] = criteria.pop(criterion, ANY[criterion])
    if "kind" in known:
        asked[known["kind"] - 1] = criteria.pop("kind", known.get("anyKind", CASES.MAX if what == "OPEN_LOOTCASE" else 0))
    if what == "USE_ITEM":
        asked[0] = criteria.pop("category", 0)
    if criteria:
        sys.exit(f"{what} doesn't ask for {', '.join(criteria)}")
    asked[9] = level
    is_damage = what == "INFLICT_DAMAGE"
    return {"m_eTaskType": TYPES[what], **{f"m_EnumParam{i}": value for i, value in enumerate(asked, 1)},
            "m_floatParam1": count if is_damage else 0, "m_intParam1": 0 if is_damage else count, "m_intParam2": numbers[0], "m_intParam3": numbers[1],
            "m_strParam1": tag, "m_RwdPoints": points, "m_BoolParam1": flag, "m_BasicRwds": list(rewards), **some(m_BonusRwds=bonus),
            **({"m_Version": version} if version else {})}


def packed(one):
    """A task as quests contain it: a single text."""
    def rewards(items):
        return "~".join("#".join(str(each[key]) for key in ("m_ItemCategory", "m_subType1", "m_subType2", "m_quantity")) for each in items)
    amounts = [one["m_intParam1"], one["m_intParam2"], one["m_intParam3"], one["m_strParam1"]]
    return "|".join([str(one["m_eTaskType"]), "~".join(str(one[f"m_EnumParam{i}"]) for i in range(1, 12)), str(one["m_floatParam1"]),
                     "~".join(map(str, amounts)), str(one["m_RwdPoints"]), str(one["m_BoolParam1"]), rewards(one["m_BasicRwds"]), rewards(one.get("m_BonusRwds", []))])


def quest(name, tasks, progressive=False, opens_every=86400):
    """`progressive`: the tasks are steps of a single one."""
    what = ["m_eTaskType", *(f"m_EnumParam{i}" for i in range(1, 7))]
    if progressive and len({tuple(each[key] for key in what) for each in tasks}) > 1:
        sys.exit(f"the steps of {name} ask for different things")
    return "<Q>".join([name, "<T>".join(map(packed, tasks)), str(int(progressive)), str(opens_every), ""])


# Of every day, and of the first days ------------------------------------------------------------------------------------
def write_set(name, tasks):
    (TABLES / f"02_PlayerData/{name}.txt").write_text(row({"m_questData": quest(name, tasks)}) + "\n")


def sets():
    """Most experience comes from fights. Without these daily tasks, a player would stop making progress after a week,
    since generated seasons bring none."""
    write_set("DailyQuest", [
        task("FIGHT_WIN_FIGHT_TYPE", 1, money("Cash", 80), keys(1), item("XP", 20)),
        task("PERFORM_SPECIALS", 5, money("Cash", 60), keys(1)),
        task("PERFORM_ACTION", 15, money("Cash", 60), keys(1), kind=ACTIONS.STRIKES_SUCCESS),
        task("OPEN_LOOTCASE", 1, training(1, 3), keys(1)),
        task("CHAR_LVL_UP", 3, money("Cash", 100), keys(1)),
        task("FIGHT_WIN_FIGHT_TYPE", 3, money("Cash", 160), keys(2), item("XP", 40)),
        task("EPISODE_COMPLETION", 1, training(2, 2), keys(2), item("XP", 120)),
        task("QUEST_COMPLETER", 1, money("Gold", 2), keys(3), item("XP", 50))])
    write_set("BeginnerQuest", [
        task("PLAY_ONE_MATCH", 1, money("Cash", 120), keys(1)),
        task("VISIT_SECTION", 1, training(1, 5), keys(1), kind=SECTIONS.TEAM_PAGE),
        task("CHAR_LVL_UP", 1, money("Cash", 120), keys(1)),
        task("OPEN_LOOTCASE", 1, money("Gold", 2), keys(1)),
        task("VISIT_SECTION", 1, money("Cash", 80), keys(1), kind=SECTIONS.PLAYER_PROFILE),
        task("PLAY_ONE_MATCH", 3, training(1, 5), keys(1), mode=MODES.STORY_MODE),
        task("VISIT_SECTION", 1, money("Cash", 80), keys(1), kind=SECTIONS.STORE),
        task("CHAR_LVL_UP", 5, rank_up(1, 2), keys(2)),
        task("VISIT_SECTION", 1, money("Cash", 80), keys(1), kind=SECTIONS.MAIL),
        task("OPEN_LOOTCASE", 3, money("Gold", 2), keys(2)),
        task("CHAR_RANK_UP", 1, money("Cash", 400), keys(3)),
        task("PLAY_ONE_MATCH", 10, money("Gold", 6), keys(15))])


# Long aims --------------------------------------------------------------------------------------------------------------
def wins(count, *rewards, **criteria):
    return task("FIGHT_WIN_FIGHT_TYPE", count, *rewards, **criteria)


def action(name, count, *rewards):
    return task("PERFORM_ACTION", count, *rewards, kind=ACTIONS[name])


def collection(name, level, tasks, *rewards):
    return {"m_strCollnID": name, "m_UnlockLevel": level, "m_eCollnType": 0, "m_CollnTaskDefn": tasks, "m_CompletionRwds": {"m_ItemList": list(rewards)}}


def triumph(number, name, collections, *rewards):
    return {"m_strTriumphID": name, "m_eTriumph": number, "m_CollnDefn": collections, "m_CompletionRwds": {"m_ItemList": list(rewards)}}


def crew(name, show, each, *rewards):
    """A collection for a show: each of its wrestlers has to win."""
    faces = [row["number"] for row in WRESTLERS.values() if row["show"] == show][:4]
    return collection(name, 5, [wins(2, each, character=who, rarity=RARITY.STAR_3, version=1) for who in faces], *rewards)


def collections():
    """Each task must give something. Collections open at levels that bring nothing else, so that no two windows follow
    each other."""
    def cash(amount):
        return money("Cash", amount)

    def gold(amount):
        return money("Gold", amount)
    write("TriumphCollection/TriumphCollection", TriumphDefinations=[
        triumph(0, "k_TRIUMPH_NEWCOMER", [
            collection("k_COLLECTION_ROPES", 1, [
                wins(2, cash(120)), action("BLOCK_SUCCESS", 10, cash(120)), task("PERFORM_SPECIALS", 10, training(1, 5)),
                action("STRIKES_SUCCESS", 50, cash(160)), wins(5, gold(2))], gold(5)),
            collection("k_COLLECTION_GYM", 1, [
                task("CHAR_LVL_UP", 3, cash(120)), task("OPEN_LOOTCASE", 2, training(1, 5)), task("CHAR_LVL_UP", 10, rank_up(1, 2)),
                task("CHAR_RANK_UP", 1, cash(240)), task("CHAR_LVL_UP", 15, gold(2))], gold(5)),
            collection("k_COLLECTION_ROAD", 1, [
                wins(3, cash(160), mode=MODES.STORY_MODE), task("EPISODE_COMPLETION", 1, training(2, 2)), wins(8, cash(240), mode=MODES.STORY_MODE),
                task("EPISODE_COMPLETION", 2, rank_up(1, 2)), task("EPISODE_COMPLETION", 3, gold(3))], gold(6))],
            gold(12), item("GACHA", 1, CASES.MAIN_EVENT)),
        triumph(1, "k_TRIUMPH_CONTENDER", [
            collection("k_COLLECTION_FINISHER", 5, [
                wins(3, cash(200), finish=FINISH.PIN_DOWN), wins(2, cash(240), finish=FINISH.SUBMISSION_TAPOUT), action("PARRY_SUCCESS", 10, training(2, 3)),
                task("PERFORM_SPECIALS", 40, gold(2)), wins(10, gold(3), finish=FINISH.PIN_DOWN)], gold(8), contract("L", 3), card("Baron", "SILVER", 3)),
            collection("k_COLLECTION_SHOWTIME", 5, [
                action("TAUNT_SUCCESS", 10, cash(200)), task("PERFORM_SPECIALS", 10, cash(240), flag=True), action("DODGE_SUCCESS", 15, training(2, 3)),
                action("TAUNT_SUCCESS", 30, gold(2)), wins(15, gold(3))], gold(8), card("Professor", "SILVER", 3)),
            collection("k_COLLECTION_EVENTS", 5, [
                wins(3, cash(240), mode=MODES.PVE_EVENT), task("EPISODE_COMPLETION", 1, training(2, 3), mode=MODES.PVE_EVENT), wins(8, cash(360), mode=MODES.PVE_EVENT),
                task("USE_ITEM", 3, gold(2), category=CATEGORY.BOOSTS, numbers=(-1, -1)), task("EPISODE_COMPLETION", 3, gold(3), mode=MODES.PVE_EVENT)], gold(8), card("Magpie", "SILVER", 3))],
            gold(15), item("GACHA", 1, CASES.MAIN_EVENT)),
        triumph(2, "k_TRIUMPH_CHAMPION", [
            collection("k_COLLECTION_STARS", 12, [
                wins(5, cash(400), rarity=RARITY.STAR_3), task("CHAR_LVL_UP", 15, training(3, 2), rarity=RARITY.STAR_3), task("CHAR_RANK_UP", 2, gold(3)),
                task("OPEN_LOOTCASE", 15, rank_up(2, 2, "ADVANCED")), wins(15, gold(6), rarity=RARITY.STAR_3)], gold(12), contract("XL", 3), card("Duchess", "SILVER", 3)),
            collection("k_COLLECTION_LEGEND", 12, [
                task("EPISODE_COMPLETION", 5, cash(480)), task("PERFORM_SPECIALS", 100, training(3, 2)), wins(25, gold(5)),
                action("PIN_BREAK_SUCCESS", 10, rank_up(2, 2, "ADVANCED")), wins(50, gold(10))], gold(15)),
            collection("k_COLLECTION_FORTUNE", 12, [
                task("USE_ITEM", 10000, gold(3), category=CATEGORY.CURRENCY, numbers=(1, -1)), task("OPEN_LOOTCASE", 10, cash(600)),
                task("USE_ITEM", 5, gold(3), category=CATEGORY.BOOSTS, numbers=(-1, -1)), task("CHAR_LVL_UP", 40, training(3, 4)),
                task("USE_ITEM", 30000, gold(10), category=CATEGORY.CURRENCY, numbers=(1, -1))], gold(15))],
            gold(30), item("GACHA", 2, CASES.MAIN_EVENT)),
        triumph(3, "k_TRIUMPH_SHOWS", [
            crew("k_COLLECTION_OF_TORVEL", "TORVEL", cash(160), gold(5)), crew("k_COLLECTION_OF_SKELDA", "SKELDA", cash(160), gold(5))],
            gold(10), item("GACHA", 1, CASES.MAIN_EVENT))])


def achievements():
    """Those of which the roster has enough: with one star, the first days bring seven, and nothing else does. A kind's levels are
    five types in a row."""
    families = [each["name"] for each in rows_of("modes/quests/Achievements.inc")]
    gold = (1, 2, 3, 5, 8)
    owned, maxed = (1, 2, 4, 6, 8), (1, 2, 3, 5, 8)
    steps = {"StoryAccomplish": (3, 6, 10, 16, 24), "SomethingSpecial": (10, 50, 200, 500, 1500), "Starman": (3, 4, 5, 6, 7),
             "ThreesACrowd": owned, "FiveStarOwnLvl": owned, "OneToWatch": (1, 2, 3, 5, 7), "ThirdGeneration": maxed, "MaxFiveStarLvl": maxed, "PowerUp": (1, 5, 15, 30, 60)}
    rows = [{"type": families.index(name) * 5 + level + 1, "threshold": threshold, "goldRwd": gold[level]}
            for name, thresholds in steps.items() for level, threshold in enumerate(thresholds)]
    file = ROOT / "content/25_Achievements/AchievementConfigData.json"
    file.parent.mkdir(exist_ok=True)
    file.write_text('{\n "m_lstAchievements": [\n' + ",\n".join("  " + row(each) for each in rows) + "\n ]\n}\n")


def shows():
    """Torvel and Skelda compete each month. The winner is fixed from the start."""
    winners = random.Random(7)
    lines = ["# id | who competes | switched on | begin | end, UTC | who has won"]
    for month in range(12 * 2026, 12 * 2061):
        begin, end = (f"{each % 12 + 1:02}-01-{each // 12} 00:00:00" for each in (month, month + 1))
        lines.append(f"{month // 12}_{month % 12 + 1:02}|TORVEL_SKELDA|YES|{begin}|{end}|{winners.choice(('TORVEL', 'SKELDA'))}")
    file = TABLES / "PlayerTeamSystem/PlayerTeamConfig.txt"
    file.parent.mkdir(exist_ok=True)
    file.write_text("\n".join(lines) + "\n")


if __name__ == "__main__":
    shows()
    sets()
    collections()
    achievements()
