#!/usr/bin/env python3
"""Composes the pictures that explain the cage tournament, as news.py does: for authors, not for players.

    tools/ui/cage.py
"""
from PIL import Image, ImageDraw, ImageEnhance

from news import SIZE, add, save, stage, wire
from shows import thing

STEEL, GOLD, PALE = (60, 66, 84), (245, 184, 46), (126, 152, 214)


def cage(color=STEEL):
    return stage(color, tuple(part // 5 for part in color), (210, 220, 240))


def pairs(picture, backed):
    """Four matches. In each, one of the two wrestlers may have a frame."""
    for bout, (first, second) in enumerate((("Titan", "Oak"), ("Falcon", "Polar"), ("Baker", "Titan"), ("Oak", "Falcon"))):
        left, top = 60 + 350 * (bout % 2), 30 + 190 * (bout // 2)
        for place, who in enumerate((first, second)):
            x = left + 150 * place
            isBacked = backed and place == bout % 2
            card = Image.new("RGB", (136, 160), (44, 66, 140))
            add(card, who, 68, 150)
            card = card if isBacked or not backed else ImageEnhance.Brightness(card).enhance(0.45)
            picture.paste(card, (x, top))
            ImageDraw.Draw(picture).rectangle([x, top, x + 136, top + 160], outline=GOLD if isBacked else PALE, width=7 if isBacked else 3)


def main():
    title = cage()
    for who, x, height in (("Oak", 110, 310), ("Polar", 655, 310), ("Falcon", 240, 350), ("Baker", 525, 350), ("Titan", 385, 400)):
        add(title, who, x, height, x > 400)
    wire(title)
    selection = cage((40, 66, 150))
    pairs(selection, True)
    winner = cage((150, 100, 20))
    for who, x, height, bright in (("Oak", 610, 300, 0.4), ("Titan", 300, 410, 1.1)):
        add(winner, who, x, height, x > 400, bright)
    points = cage((30, 110, 104))
    for place, (who, tall) in enumerate((("Falcon", 110), ("Titan", 170), ("Baker", 70))):
        x = 165 + 220 * place
        above = points.crop((x - 120, 0, x + 120, SIZE[1] - tall))
        add(above, who, 120, 230)
        points.paste(above, (x - 120, 0))
        ImageDraw.Draw(points).rectangle([x - 100, SIZE[1] - tall, x + 100, SIZE[1]], fill=GOLD if place == 1 else PALE)
    again = cage((110, 40, 50))
    add(again, "Titan", 230, 400)
    thing(again, ["IconToken"], 560, 210, 230)
    prizes = cage((120, 80, 20))
    for name, x, height in (("IconCash", 170, 170), ("IconGold", 385, 210), ("IconToken", 600, 170)):
        thing(prizes, [name], x, 210, height)
    for name, picture in {"Title": title, "Selection": selection, "Winner": winner, "Leaderboard": points, "Retry": again, "Rewards": prizes}.items():
        save(f"Popup/ObjChampionshipInfo{name}", picture)


if __name__ == "__main__":
    main()
