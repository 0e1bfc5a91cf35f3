"""The calendar of leagues, in which events, quests and versus events return. Each script writes its own ones:

    from leagues import DAY, calendar, league
    calendar("quests", [league("Training", {"English": ("Training", "Three tasks for today")}, "QUEST", lasts=DAY, missionData=...)])
"""
import json

from tables import TABLES, row

MONDAY = 1704067200  # the Monday from which all leagues are counted
HOUR, DAY, WEEK = 1, 24, 7 * 24


def league(name, texts, mode, lasts, every=None, begins=0, rewards=None, best=None, **event):
    """A league as LeagueSource reads it. It begins so many hours after that Monday, and again when it ends, or every so
    many hours. Each language has a name and a description. `best` is the score of the best generated rival."""
    texts = {language: dict(zip(("name", "description"), words)) for language, words in texts.items()}
    boards = [{"lb_id": "points", "lb_description": "points"}]
    configs = {"platform": [{"game_id": "any"}], "leaderboards": boards, "localization": [texts], "custom": [{"mode": mode, "missionData": "", **event}]}
    return {"id": name, "first": round(MONDAY + 3600 * begins), "everyHours": every or lasts, "lastsHours": lasts, **({"rivalScore": best} if best else {}),
            **texts["English"], "configs": {**configs, **({"rewards": [rewards]} if rewards else {})}}


def prize(item, quantity, subtype="", subtype2=""):
    return {"rwItem": item, "subType1": subtype, "subType2": subtype2, "qty": str(quantity)}


def cash(quantity):
    return prize("CURRENCY", quantity, "Cash")


def gold(quantity):
    return prize("CURRENCY", quantity, "Gold")


def contest(points, places, name, texts, mode, lasts, **more):
    """A league with prizes for points, and for ranks."""
    made = league(name, texts, mode, lasts, progress_lb_tag="points", ranked_lb_tag="points", **more)
    made["configs"]["rewards"] = [{"progressRewards": [{"cond": f"score;>=;{limit}", "rwds": prizes} for limit, prizes in points.items()]},
                                  {"rankRewards": [{"cond": f"top;<=;{place}", "rwds": prizes} for place, prizes in places.items()]}]
    return made


def calendar(author, leagues):
    """Replaces this author's leagues, and keeps those of the other scripts."""
    file = TABLES / "Event System/LeagueCalendar.txt"
    others = [each for each in json.loads(file.read_text()) if each.get("author", "events") != author] if file.exists() else []
    rows = sorted(others + [{"author": author, **each} for each in leagues], key=lambda each: each.get("author", "events"))
    file.write_text("[\n" + ",\n".join(" " + row(each) for each in rows) + "\n]\n")
