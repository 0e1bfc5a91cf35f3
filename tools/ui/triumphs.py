#!/usr/bin/env python3
"""Composes the pictures that explain collections and triumphs, as shows.py does: for authors, not for players.

    tools/ui/triumphs.py
"""
from PIL import ImageDraw

from news import add, save
from shows import BLUE, BLUE_CASE, GOLD, RED, RED_CASE, night, thing

GREEN, VIOLET = (26, 116, 84), (92, 52, 168)
CASE, GOLDEN = ["LootBasicBase", "LootSeal"], (245, 184, 46)
WEIGHTS, BELT, FOR_ALL = ["LevelMat", "LevelMatShine"], ["RankMat", "RankMatShine"], (92, 120, 199)


def rows(picture, states, things):
    """Tasks below each other: done, current, or still to come."""
    draw = ImageDraw.Draw(picture)
    for place, (state, (names, color)) in enumerate(zip(states, things)):
        top = 42 + 118 * place
        plate, rim = {"done": ((22, 70, 58), (107, 227, 138)), "now": ((36, 62, 132), (255, 255, 255)), "later": ((16, 22, 44), (70, 84, 120))}[state]
        draw.rounded_rectangle([70, top, 695, top + 100], 14, fill=plate, outline=rim, width=6 if state == "now" else 3)
        share = {"done": 1.0, "now": 0.55, "later": 0.0}[state]
        draw.rounded_rectangle([200, top + 38, 540, top + 62], 12, fill=(10, 14, 32))
        if share:
            draw.rounded_rectangle([200, top + 38, 200 + 340 * share, top + 62], 12, fill=GOLDEN)
        if state == "done":
            draw.line([(110, top + 52), (128, top + 70), (160, top + 32)], fill=(107, 227, 138), width=12, joint="curve")
        dim = 0.35 if state == "later" else 1.0
        thing(picture, names, 618, top + 50, 74, tuple(round(part * dim) for part in color))


def main():
    white = (255, 255, 255)
    cash, gold = (["IconCash"], white), (["IconGold"], white)
    base, use, asked, upgrade = night(BLUE), night(GOLD), night(RED), night(GREEN)
    rows(base, ("done", "done", "done"), (cash, gold, (CASE, GOLDEN)))
    for names, x, y, height, color in ((WEIGHTS, 150, 250, 150, FOR_ALL), (["IconCash"], 300, 180, 170, white), (["IconGold"], 470, 250, 170, white), (BELT, 630, 180, 150, FOR_ALL)):
        thing(use, names, x, y, height, color)
    for who, x, height, light in (("Titan", 130, 330, 1.05), ("Velvet", 300, 330, 1.05), ("Comet", 470, 330, 0.25), ("Juniper", 640, 320, 1.05)):
        add(asked, who, x, height, x > 400, light)
    thing(upgrade, CASE, 160, 250, 230, BLUE_CASE)
    add(upgrade, "Falcon", 430, 400, True, 1.1)
    thing(upgrade, WEIGHTS, 655, 220, 150, FOR_ALL)
    task, activate, order, triumph = night(VIOLET), night(GREEN), night(BLUE), night(GOLD)
    rows(task, ("now", "later", "later"), (cash, (WEIGHTS, FOR_ALL), gold))
    rows(activate, ("later", "now", "later"), ((CASE, RED_CASE), (CASE, GOLDEN), (CASE, BLUE_CASE)))
    rows(order, ("done", "now", "later"), (cash, (BELT, FOR_ALL), gold))
    for who, x, height in (("Oak", 150, 320), ("Ray", 615, 320)):
        add(triumph, who, x, height, x > 400)
    thing(triumph, CASE, 382, 220, 300, GOLDEN)
    pictures = {"Base": base, "Use": use, "PowerStat": asked, "Upgrade": upgrade, "Task": task, "Activate": activate, "TaskSeq": order, "Triumph": triumph}
    for name, picture in pictures.items():
        save(f"Popup/ObjCollectionInfo{name}", picture)


if __name__ == "__main__":
    main()
