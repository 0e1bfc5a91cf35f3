#!/usr/bin/env python3
"""Paints the pictures on the arena's big screen for each kind of match: content/21_BigScreen/*.jpg. The fighters hide its
lower half. portraits.py makes those of the wrestlers.

    /usr/bin/python3 tools/art/big_screen.py
"""
import math
import sys
from pathlib import Path

import numpy as np
from PIL import Image

HERE = Path(__file__).resolve().parent
sys.path += [str(HERE), str(HERE.parent), str(HERE.parent / "ui")]
import pictures  # noqa: E402
import sprites  # noqa: E402
from sprites import CRIMSON, GOLD, GOLD_LIGHT, WHITE, Canvas  # noqa: E402

OUT = HERE.parents[1] / "content/21_BigScreen"
WIDE, HIGH = 512, 213  # units, with two pixels each: as large as the screen's own picture
INK = (6, 9, 22)
STEEL = ((236, 242, 252), (140, 154, 184))


class Screen(Canvas):
    """A drawing in a field of 96 units, as large as `at` says."""

    def __init__(self, color):
        super().__init__(WIDE, HIGH)
        self.sharp, self.all = 1.0, (self.x, self.y)
        x, y = self.x - WIDE / 2, self.y - 88
        radius = np.hypot(x, y)
        self.paint(np.ones_like(x), tuple(part // 7 for part in color))
        rays = np.clip(np.sin(np.arctan2(y, x) * 16 + 0.3) * radius / 9 + 0.5, 0, 1)
        self.paint(rays * np.exp(-radius / 210), color, 0.55)
        self.paint(np.exp(-(radius / 95) ** 2), tuple(min(255, part + 70) for part in color), 0.75)
        for y in (3, HIGH - 3):
            self.fill(np.abs(self.y - y) - 1.5, color, 0.9)

    def at(self, x, y, size):
        self.sharp = size / 96
        self.x, self.y = (self.all[0] - x) / self.sharp + 48, (self.all[1] - y) / self.sharp + 48
        self.height = 96
        return self

    def fill(self, distance, color, alpha=1.0):
        return self.paint(0.5 - distance * sprites.SCALE * self.sharp, color, alpha)

    def solid(self, distance, color):
        self.fill(distance - 3.5, INK)
        return self.fill(distance, color)

    def bars(self, lines, width, color):
        """All of them have one edge together."""
        lines = [self.stroke(line, width) for line in lines]
        return self.solid(np.minimum.reduce(lines), color)


def box(c, x, y, half_width, half_height, radius=3):
    return np.hypot(np.maximum(np.abs(c.x - x) - half_width + radius, 0), np.maximum(np.abs(c.y - y) - half_height + radius, 0)) - radius


def belt(name):
    def draw(c):
        """That of the results."""
        sprites.SPRITES.clear()
        sprites.belts()
        image = Image.fromarray(sprites.SPRITES[name][0])
        image = image.resize((round(image.width * 0.9), round(image.height * 0.9)), Image.LANCZOS)
        layer = Image.new("RGBA", (WIDE * 2, HIGH * 2))
        layer.paste(image, ((layer.width - image.width) // 2, 12))
        pixels = np.asarray(layer) / 255.0
        c.color = c.color * (1 - pixels[..., 3:]) + pixels[..., :3] * pixels[..., 3:]
    return draw


def chairs(c):
    """The weapon that every such match has."""
    for x in (186, 326):
        c.at(x, 84, 138)
        c.bars([[(30, 6), (66, 88)], [(52, 6), (78, 64)], [(66, 40), (30, 88)], [(30, 6), (52, 6)]], 6, STEEL)
        c.solid(c.polygon([(35, 12), (53, 12), (60, 29), (42, 29)]), CRIMSON)
        c.solid(c.polygon([(44, 44), (72, 44), (70, 52), (42, 52)]), CRIMSON)


def fist(c, color):
    for x in (30, 42, 54, 66):
        c.solid(box(c, x, 38, 7, 15, 6), color)
    c.solid(box(c, 48, 62, 26, 16, 8), color)
    c.solid(c.stroke([(24, 56), (48, 60)], 13), color)


def partners(c):
    for x, color in ((186, ((255, 120, 130), (176, 24, 44))), (326, ((140, 190, 255), (30, 78, 190)))):
        fist(c.at(x, 84, 140), color)
    c.at(256, 84, 120)
    c.bars([[(48, 34), (48, 62)], [(34, 48), (62, 48)]], 8, (GOLD_LIGHT, GOLD))


def hold(c):
    """Two linked rings."""
    c.at(256, 84, 190)
    gold, left, right = (GOLD_LIGHT, GOLD), *(np.abs(c.circle(22, x, 48)) - 6 for x in (34, 62))
    c.solid(left, gold)
    c.solid(right, STEEL)
    above = c.circle(14, 48, 31)  # where the first circle covers the second
    c.fill(np.maximum(left - 3.5, above), INK)
    c.fill(np.maximum(left, above), gold)


def ladder(c):
    c.at(256, 84, 152)
    c.bars([[(26, 94), (39, 4)], [(70, 94), (57, 4)], *[[(38 - 2.3 * k, 16 + 16 * k), (58 + 2.3 * k, 16 + 16 * k)] for k in range(5)]], 5, STEEL)


def cage(c):
    c.at(256, 84, 152)
    wires = [[(x, -10), (x + lean, 106)] for lean in (60, -60) for x in range(-160, 260, 20)]
    c.fill(np.minimum.reduce([c.stroke(wire, 2.2) for wire in wires]) - 1.2, INK, 0.7)
    c.fill(np.minimum.reduce([c.stroke(wire, 2.2) for wire in wires]), STEEL, 0.85)
    c.solid(np.maximum(np.abs(box(c, 48, 34, 15, 20, 15)) - 5, c.y - 46), STEEL)
    c.solid(box(c, 48, 62, 26, 22, 5), (GOLD_LIGHT, GOLD))
    c.fill(np.minimum(c.circle(6, 48, 57), c.stroke([(48, 58), (48, 72)], 6)), INK)


def last_one(c):
    c.at(256, 84, 152)
    c.bars([[(20, 20), (76, 76)], [(76, 20), (20, 76)]], 17, ((255, 110, 120), (170, 18, 40)))


def heart(c, x, size):
    c.at(x, 84, size)
    shape = np.minimum(np.minimum(c.circle(19, 31, 36), c.circle(19, 65, 36)), c.polygon([(13.5, 45), (82.5, 45), (48, 86)]))
    c.solid(np.minimum(shape, box(c, 48, 40, 18, 8)), ((150, 255, 160), (24, 150, 66)))


def anger(c, x, size):
    c.at(x, 84, size)
    star = [(48 + math.sin(i * math.pi / 9) * (27 if i % 2 else 46), 48 - math.cos(i * math.pi / 9) * (27 if i % 2 else 46)) for i in range(18)]
    c.solid(c.polygon(star), ((255, 170, 90), (200, 40, 20)))
    fist(c.at(x, 84, size * 0.5), WHITE)


RED, BLUE, AMBER, GREEN, VIOLET, GREY = (190, 30, 50), (40, 92, 214), (206, 132, 24), (24, 140, 80), (120, 60, 200), (92, 104, 136)
SCREENS = {
    "Title": (AMBER, belt("BeltKravix")), "Title_F": (AMBER, belt("BeltKravixF")), "NoDQ": (RED, chairs),
    "Tag": (VIOLET, partners), "SUBMISSION": (GREEN, hold), "LADDER": (BLUE, ladder), "CAGE": (GREY, cage), "ELIMINATION": (GREY, last_one),
    "BonusHealth": (GREEN, lambda c: heart(c, 256, 150)), "BonusDamage": (RED, lambda c: anger(c, 256, 160)),
    "BonusHealthDamage": (VIOLET, lambda c: (heart(c, 182, 132), anger(c, 330, 146))),
    # the rays behind a wrestler's face, in the colours of the corners
    "Red": (RED, lambda c: None), "Blue": (BLUE, lambda c: None),
    # before a fight, in the colours of the modes
    "Violet": (VIOLET, lambda c: None), "Green": (GREEN, lambda c: None), "Amber": (AMBER, lambda c: None),
}


def main():
    OUT.mkdir(exist_ok=True)
    for name, (color, draw) in SCREENS.items():
        screen = Screen(color)
        draw(screen)
        # the lamps that the screen consists of
        lamps = 0.86 + 0.14 * np.sin(screen.all[0] * math.pi) ** 2 * np.sin(screen.all[1] * math.pi) ** 2
        (OUT / f"{name}.jpg").write_bytes(pictures.jpeg(screen.color * lamps[..., None], 88))


if __name__ == "__main__":
    main()
