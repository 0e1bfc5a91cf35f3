#!/usr/bin/env python3
"""Composes the pictures that explain talents, as shows.py does: for authors, not for players.

    tools/ui/talents.py
"""
from PIL import ImageDraw

from news import add, save
from shows import BLUE, GOLD, RED, night, thing

PLACES = ((130, 122), (130, 300), (382, 211), (634, 211))  # the talents, tier by tier
LEVELS = 5


def tree(picture, levels, marked):
    """Talents with their levels; None: still closed. One of them is marked as the next step."""
    draw = ImageDraw.Draw(picture)
    for x in (256, 508):
        draw.line([(x - 9, 189), (x + 11, 211), (x - 9, 233)], fill=(168, 188, 236), width=9, joint="curve")
    for place, ((x, y), level) in enumerate(zip(PLACES, levels)):
        is_open = level is not None
        frame = (255, 255, 255) if place == marked else (107, 227, 138) if level else (70, 84, 120)
        draw.rounded_rectangle([x - 100, y - 72, x + 100, y + 72], 14, fill=(140, 40, 46) if is_open else (16, 22, 44), outline=frame, width=8 if place == marked else 3)
        thing(picture, ["AbilityDamage"], x, y - 18, 76, (255, 255, 255) if is_open else (84, 96, 130), "Fight")
        for step in range(LEVELS):
            left = x - 78 + 32 * step
            draw.rounded_rectangle([left, y + 38, left + 27, y + 54], 5, fill=(245, 184, 46) if step < (level or 0) else (10, 14, 32))


def main():
    team, first, following = night(GOLD), night(BLUE), night(RED)
    for who, x, height in (("Juniper", 130, 330), ("Oak", 635, 330), ("Titan", 382, 400)):
        add(team, who, x, height, x > 400, 1.05)
    for x, y in ((130, 62), (382, 44), (635, 62)):
        thing(team, ["IconTalentPoint"], x, y, 84)
    tree(first, (1, 0, None, None), 0)
    thing(first, ["IconTalentPoint"], 226, 54, 92)
    tree(following, (3, None, 0, None), 2)
    for name, picture in {"Team": team, "First": first, "Next": following}.items():
        save(f"Popup/TalentInfo{name}", picture)


if __name__ == "__main__":
    main()
