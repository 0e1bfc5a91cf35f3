#!/usr/bin/env python3
"""Composes the pictures of events, campaigns and their kinds from portraits, as news.py does: for authors, not for players.

    tools/ui/events.py
"""
from PIL import Image, ImageDraw

from news import SIZE, add, save, stage, wire

BLUE, RED, GREEN, GOLD, VIOLET, TEAL, STEEL, ROSE = ((28, 92, 170), (170, 34, 46), (34, 120, 70), (176, 118, 20), (92, 44, 160), (22, 120, 130), (70, 78, 98), (176, 52, 120))


def poster(color, *who, bars=False, rope=None):
    """The last wrestler stands in front."""
    picture = stage(color, tuple(part // 6 for part in color), tuple(min(255, part + 130) for part in color))
    for line in range(3 if rope else 0):  # the ropes of the ring behind the wrestlers, light above and dark below
        for offset, width, shade in ((0, 13, 0.45), (-1, 10, 0.75), (-3, 4, 1.0)):
            y = 172 + 62 * line + offset
            ImageDraw.Draw(picture).line([(0, y), (SIZE[0], y)], fill=tuple(round(part * shade) for part in rope), width=width)
    places = {1: [382], 2: [230, 540], 3: [150, 615, 382]}[len(who)]
    for place, (name, x) in enumerate(zip(who, places)):
        add(picture, name, x, 400 if place == len(who) - 1 else 350, x > SIZE[0] / 2, 1.05 if place == len(who) - 1 else 0.9)
    if bars:
        wire(picture)
    return picture


POSTERS = {
    "OpenRing": poster(TEAL, "Baker", "Comet", "Oak", rope=(240, 240, 250)),
    "PowerhouseWeek": poster(RED, "Oak", "Polar", "Titan"),
    "TechnicalWeek": poster(GREEN, "Comet", "Juniper"),
    "SkeldaWeek": poster(VIOLET, "Anvil", "Scarecrow", "Titan"),
    "TorvelWeek": poster(BLUE, "Ray", "Polar", "Walrus"),
    "TorvelWall": poster(BLUE, "Mantis", "Thunder", "Granite"),
    "SkeldaWall": poster(VIOLET, "Thistle", "Velvet", "Comet"),
    "MondayShift": poster(STEEL, "Comet", "Baker"),
    "NoRules": poster(RED, "Granite", "Falcon"),
    "CageNight": poster(STEEL, "Granite", "Oak", bars=True),
    "TwoByTwo": poster(BLUE, "Granite", "Comet", "Baker"),
    "LastOnes": poster(VIOLET, "Falcon", "Comet", "Polar"),
    "PrizeNight": poster(GOLD, "Polar", rope=(255, 220, 120)),
    "GrowingPains": poster(ROSE, "Granite", "Polar"),
    "LongNight": poster(BLUE, "Thunder", "Granite", "Velvet", rope=(240, 240, 250)),
    "HomeGround": poster(GREEN, "Titan", "Juniper", "Baker"),
    "TheWall": poster(RED, "Walrus", bars=True),
    "TenForThree": poster(STEEL, "Walrus", "Granite", "Oak"),
    "ThreeTowns": poster(GOLD, "Granite", "Oak", "Falcon"),
    "CampaignBannerCommonBg": poster(GOLD, "Polar", "Baker"),
}


def war(size=(1308, 246)):
    """Two sides, on a separate card."""
    ours, theirs = (stage(color, tuple(part // 6 for part in color), tuple(min(255, part + 130) for part in color), size) for color in (BLUE, RED))
    for picture, (front, back), places in ((ours, ("Oak", "Comet"), (340, 130)), (theirs, ("Titan", "Juniper"), (968, 1178))):
        add(picture, back, places[1], 270, picture is theirs, 0.9)
        add(picture, front, places[0], 300, picture is theirs, 1.05)
    half = Image.new("L", size)
    ImageDraw.Draw(half).polygon([(size[0] / 2 + 40, 0), (size[0], 0), (size[0], size[1]), (size[0] / 2 - 40, size[1])], fill=255)
    ours.paste(theirs, mask=half)
    return ours


POSTERS["WarBannerCommonBg"] = war()
for name, picture in POSTERS.items():
    save(f"Events/{name}", picture)
