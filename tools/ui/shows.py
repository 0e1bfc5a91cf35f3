#!/usr/bin/env python3
"""Composes the pictures that explain the competition of the two shows, from portraits and items, as news.py does. For
authors, not for players.

    tools/ui/shows.py
"""
import json
import sys
from pathlib import Path

from PIL import Image, ImageChops, ImageDraw

from news import SIZE, add, save, stage

sys.path.append(str(Path(__file__).resolve().parents[1]))
from wrestlers import WRESTLERS  # noqa: E402

SPRITES = Path(__file__).resolve().parents[2] / "content/ui/sprites"
TORVEL, SKELDA = ([name for name, row in WRESTLERS.items() if row["show"] == show] for show in ("TORVEL", "SKELDA"))
RED, BLUE, GOLD = (176, 40, 50), (40, 84, 176), (176, 118, 20)
RED_CASE, BLUE_CASE = (216, 67, 78), (63, 123, 224)


def night(color):
    return stage(color, tuple(part // 6 for part in color), tuple(min(255, part + 130) for part in color))


def thing(picture, names, x, y, height, color=(255, 255, 255), atlas="Items"):
    """Items on top of each other; the first one gets the colour. Cases have a star on their seal."""
    places = json.loads((SPRITES / f"{atlas}.json").read_text())
    atlas = Image.open(SPRITES / f"{atlas}.png").convert("RGBA")
    for name in names:
        left, top, width, tall = places["sprites"][name]["rect"]
        part = atlas.crop((left, top, left + width, top + tall))
        if name == names[0]:
            part = ImageChops.multiply(part, Image.new("RGBA", part.size, (*color, 255)))
        scale = height / tall if name == names[0] else scale
        part = part.resize((round(width * scale), round(tall * scale)), Image.LANCZOS)
        picture.paste(part, (round(x - part.width / 2), round(y - part.height / 2)), part)
    if "LootSeal" in names:
        left, top, width, tall = json.loads((SPRITES / "Cards.json").read_text())["sprites"]["SquadStar"]["rect"]
        star = Image.open(SPRITES / "Cards.png").convert("RGBA").crop((left, top, left + width, top + tall))
        star = star.resize((round(height / 4), round(height / 4)), Image.LANCZOS)
        picture.paste(star, (round(x - star.width / 2), round(y - star.height / 2)), star)


def both(bright=(1.05, 1.05)):
    """Each show on its side of the picture."""
    picture, other = night(RED), night(BLUE)
    half = Image.new("L", SIZE)
    ImageDraw.Draw(half).polygon([(SIZE[0] / 2 + 40, 0), (SIZE[0], 0), SIZE, (SIZE[0] / 2 - 40, SIZE[1])], fill=255)
    picture.paste(other, mask=half)
    for crew, places, light in ((TORVEL, (70, 290, 180), bright[0]), (SKELDA, (695, 475, 585), bright[1])):
        for who, x, height in zip((crew[2], crew[1], crew[0]), places, (290, 300, 370)):
            add(picture, who, x, height, x > 400, light)
    ImageDraw.Draw(picture).line([(SIZE[0] / 2 + 40, 0), (SIZE[0] / 2 - 40, SIZE[1])], fill=(245, 214, 122), width=6)
    return picture


def main():
    end = night(GOLD)
    add(end, SKELDA[1], 690, 290, True, 0.55)
    for who, x, height in ((TORVEL[0], 330, 410), (TORVEL[1], 120, 320), (TORVEL[2], 525, 330)):
        add(end, who, x, height, x > 400, 1.1)
    asked = night(BLUE)
    for who, x, height in zip(SKELDA, (385, 190, 580, 80), (390, 330, 330, 270)):
        add(asked, who, x, height, x > 400)
    reward = both((0.5, 0.5))
    daily = night(GOLD)
    thing(reward, ["LootBasicBase", "LootSeal"], 200, 220, 230, RED_CASE)
    thing(reward, ["LootBasicBase", "LootSeal"], 565, 220, 230, BLUE_CASE)
    for day in range(7):
        x, y = 130 + 168 * (day % 4) + 84 * (day // 4), 130 + 165 * (day // 4)
        ImageDraw.Draw(daily).rounded_rectangle([x - 70, y - 70, x + 70, y + 70], 14, fill=(23, 37, 84), outline=(126, 152, 214), width=4)
        if day == 5:
            thing(daily, ["ShardBase"], x, y, 110, RED_CASE)
        else:
            thing(daily, ["LootBasicBase", "LootSeal"] if day == 6 else ["IconCash"], x, y, 90, (245, 184, 46) if day == 6 else (255, 255, 255))
    for name, picture in {"Choose": both(), "End": end, "Req": asked, "Reward": reward, "Daily": daily}.items():
        save(f"Popup/BrandInfo{name}", picture)


if __name__ == "__main__":
    main()
