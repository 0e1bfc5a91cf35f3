#!/usr/bin/env python3
"""Writes the packaged events: the calendar in which their leagues return, and the episodes that are crossed in them.

    tools/episodes/events.py
"""
from tables import HARDER, TABLES, against, chest, gift, kit, row, stop, write

FIRST = 1704067200  # a Monday, from which on all leagues are counted
WEEK = 7 * 24


def league(name, hours, texts, **event):
    """As LeagueSource reads it. Each language has a name and a description; it begins anew as soon as it ends."""
    texts = {language: dict(zip(("name", "description"), words)) for language, words in texts.items()}
    return {"id": name, "first": FIRST, "everyHours": hours, "lastsHours": hours, **texts["English"],
            "configs": {"platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points", "lb_description": "points"}],
                        "localization": [texts], "custom": [{"mode": "PVE_EVENT", **event}]}}


def open_ring():
    """Can be played again and again. Its first difficulty is for whoever has just come to level 3."""
    file = "30_EndlessEvents/OpenRing"
    nodes = [against("Baker", part=0.8), gift(kit("TEAM_HEAL_KIT")), against("Juniper", part=0.9), chest(1), against("Titan")]
    write(file, *(stop(100 * factor, 8 + 10 * place, *nodes) for place, factor in enumerate(HARDER)), m_traversalCost=1, m_arenaType=2)
    return league("OpenRing", 4 * WEEK, {
        "English": ("Open Ring", "Come as often as you like. Every four weeks the big prizes are there again."),
        "German": ("Offener Ring", "Komm, so oft du willst. Alle vier Wochen gibt es die großen Preise neu."),
        "Arabic": ("الحلبة المفتوحة", "تعال كلما شئت. تعود الجوائز الكبرى كل أربعة أسابيع."),
    }, subMode="SPECIAL", category="SPECIAL", isEndlessEvent="true", missionData=file, extra={"sequentialDifficulty": "true"}, modeData={})


leagues = [open_ring()]
(TABLES / "Event System/LeagueCalendar.txt").write_text("[\n" + ",\n".join(" " + row(each) for each in leagues) + "\n]\n")
