#!/usr/bin/env python3
"""Writes the quests that come with events into the calendar of leagues: a season, tasks for points, and single quests.

    tools/quests/quest_events.py
"""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1] / "episodes"))
from leagues import WEEK, calendar, contest, gold, league  # noqa: E402
from quests import ACTIONS, CASES, CLASSES, FINISH, MODES, SHOWS, item, money, quest, rank_up, task, training  # noqa: E402


def from_level(level):
    return {"eligibility": {"level": str(level)}}


def season():
    """A task opens each day for four weeks. Players with the pass also get the second reward."""
    week = [lambda n: task("FIGHT_WIN_FIGHT_TYPE", 1 + n, money("Cash", 100 + 50 * n), bonus=[money("Gold", 5 + n)]),
            lambda n: task("PERFORM_SPECIALS", 5 + 3 * n, training(1, 3 + n), bonus=[training(2, 2 + n)]),
            lambda n: task("OPEN_LOOTCASE", 1, money("Cash", 120 + 50 * n), bonus=[money("Gold", 5 + n)]),
            lambda n: task("PERFORM_ACTION", 15 + 10 * n, money("Cash", 120 + 50 * n), kind=ACTIONS.STRIKES_SUCCESS, bonus=[rank_up(1, 1 + n)]),
            lambda n: task("CHAR_LVL_UP", 3 + n, money("Cash", 150 + 50 * n), bonus=[money("Gold", 6 + n)]),
            lambda n: task("FIGHT_WIN_FIGHT_TYPE", 2 + n, training(2, 1 + n), finish=FINISH.PIN_DOWN, bonus=[money("Gold", 8 + n)]),
            lambda n: task("EPISODE_COMPLETION", 1, money("Gold", 2 + n), bonus=[money("Gold", 15 + 5 * n)])]
    return league("SeasonQuest", {
        "English": ("Kravix season", "A new task every day."), "German": ("Kravix-Saison", "Jeden Tag eine neue Aufgabe."), "Arabic": ("موسم كرافيكس", "مهمة جديدة كل يوم."),
    }, "QUEST", 4 * WEEK, modeData=from_level(3), subMode="SEASON_PASS_QUEST", missionData=quest("SeasonQuest", [each(n) for n in range(4) for each in week]))


def for_points(name, texts, lasts, best, milestones, *tasks):
    """Tasks that can be repeated. Enough of them can be done on a player's first evening."""
    places = {1: [gold(10)], 3: [gold(5)], 10: [gold(2)]}
    return contest({points: [gold(amount)] for points, amount in milestones.items()}, places, name, texts, "QUEST", lasts, best=best, modeData=from_level(5), subMode="NONE",
                   missionData=quest(name, tasks))


def aim(name, texts, kind, only, level=3, **more):
    return league(name, texts, "QUEST", WEEK, modeData=from_level(level), subMode=kind, missionData=quest(name, [only]), **more)


calendar("quests", [
    season(),
    for_points("BrawlWeek", {
        "English": ("Brawl week", "Whatever you do in the ring earns points."), "German": ("Prügelwoche", "Alles, was du im Ring tust, bringt Punkte."),
        "Arabic": ("أسبوع العراك", "كل ما تفعله في الحلبة يمنحك نقاطًا."),
    }, WEEK, 900, {50: 1, 150: 2, 350: 2, 700: 3, 1200: 5},
        task("FIGHT_WIN_FIGHT_TYPE", 1, points=20), task("PERFORM_SPECIALS", 5, points=10), task("PERFORM_ACTION", 20, kind=ACTIONS.STRIKES_SUCCESS, points=5)),
    for_points("ManagersCup", {
        "English": ("Managers' cup", "Train, promote and open loot cases for points."), "German": ("Manager-Pokal", "Punkte gibt es für Training, Aufstiege und Beutekisten."),
        "Arabic": ("كأس المديرين", "درّب ورقِّ وافتح الصناديق لتكسب النقاط."),
    }, 2 * WEEK, 600, {50: 1, 150: 2, 400: 3, 900: 5},
        task("CHAR_LVL_UP", 2, points=10), task("CHAR_RANK_UP", 1, points=50), task("OPEN_LOOTCASE", 1, points=15)),
    aim("WeeklyAim", {
        "English": ("This week's aim", "One task, one prize."), "German": ("Ziel der Woche", "Eine Aufgabe, eine Belohnung."), "Arabic": ("هدف الأسبوع", "مهمة واحدة وجائزة واحدة."),
    }, "SINGLE_OBJ_QUEST", task("FIGHT_WIN_FIGHT_TYPE", 7, money("Gold", 3), training(2, 1))),
    aim("ShowPride", {
        "English": ("For the show", "Your show counts on you."), "German": ("Für die Show", "Deine Show zählt auf dich."), "Arabic": ("من أجل العرض", "عرضك يعتمد عليك."),
    }, "SINGLE_OBJ_QUEST", task("FIGHT_WIN_FIGHT_TYPE", 5, money("Gold", 2), item("GACHA_SHARDS", 10, CASES.COLLECTION_TORVEL), show=SHOWS.TORVEL), 6, teamSelect="true"),
    league("BestOfAll", {
        "English": ("Among the best", "Score in any event, and finish near the top."), "German": ("Unter den Besten", "Hol Punkte in einem Event und lande am Ende weit vorn."),
        "Arabic": ("بين الأفضل", "اكسب النقاط في أي فعالية وكن بين الأوائل عند نهايتها."),
    }, "QUEST", 4 * WEEK, begins=3 * 24, modeData=from_level(4), subMode="SINGLE_OBJ_QUEST",
        missionData=quest("BestOfAll", [task("REACH_LB_RANK", 1, money("Gold", 5), numbers=(10, 0))])),
    aim("IronChallenge", {
        "English": ("Iron challenge", "For those who want more."), "German": ("Eiserne Prüfung", "Für alle, die mehr wollen."), "Arabic": ("التحدي الحديدي", "لمن يريد المزيد."),
    }, "CHALLENGES_SINGLE_OBJ_QUEST", task("FIGHT_WIN_FIGHT_TYPE", 25, money("Gold", 10), item("GACHA", 1, 6)), 15),
    aim("StrongEvening", {
        "English": ("Powerhouse Night", "Powerhouses show what they can do in the Open Ring."), "German": ("Abend der Kraftpakete", "Kraftpakete zeigen im Offenen Ring, was sie können."),
        "Arabic": ("أمسية الأقوياء", "أصحاب القوة يُظهرون ما عندهم في الحلبة المفتوحة."),
    }, "CHALLENGES_SINGLE_OBJ_QUEST", task("FIGHT_WIN_FIGHT_TYPE", 3, money("Gold", 5), mode=MODES.PVE_EVENT, color=CLASSES.POWERHOUSE, difficulty=0, tag="OpenRing"), 15, event_tag="OpenRing")])
