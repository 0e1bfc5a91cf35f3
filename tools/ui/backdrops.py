#!/usr/bin/env python3
"""Paints what lies behind the menus' sections, each in the colours that sprites.py gives its panels: for authors, not for
players.

    tools/ui/backdrops.py [Story ...]

The middle three quarters are always seen; cards lie there, so shapes are faint. Wide windows show the rest.
"""
import math
import pathlib
import sys

import numpy as np
from PIL import Image, ImageDraw, ImageFilter

from rays import ray

MENU = pathlib.Path(__file__).resolve().parents[2] / "content/03_UI_Assets/Textures/Menu"
WIDTH, HEIGHT = SIZE = (1734, 800)
FINE = 2  # shapes are drawn this much larger, for smooth edges
Y, X = np.mgrid[0:HEIGHT, 0:WIDTH].astype(float)
MIDDLE = WIDTH / 2


def shape(*polygons, blur=0.0):
    """Polygons as a mask from 0 to 1."""
    mask = Image.new("L", (WIDTH * FINE, HEIGHT * FINE))
    for points in polygons:
        ImageDraw.Draw(mask).polygon([(x * FINE, y * FINE) for x, y in points], fill=255)
    mask = mask.resize(SIZE, Image.LANCZOS)
    return np.asarray(mask.filter(ImageFilter.GaussianBlur(blur)) if blur else mask, float) / 255


def disc(x, y, radius, width=None):
    """A disc, or a ring of that width."""
    away = np.hypot(X - x, Y - y) - radius
    return np.clip(0.5 - (np.abs(away) - width / 2 if width else away), 0, 1)


def glow(x, y, reach, flat=1.0):
    return np.clip(1 - np.hypot(X - x, (Y - y) * flat) / reach, 0, 1) ** 2


def dots(share, cell=18):
    """Halftone: dots that grow with the share, from 0 to 1, in rows that are turned by 45 degrees."""
    u, v = (X + Y) / math.sqrt(2), (X - Y) / math.sqrt(2)
    away = np.hypot(u % cell - cell / 2, v % cell - cell / 2)
    return np.clip(cell * 0.72 * np.clip(share, 0, 1) - away, 0, 1)


class Painting:
    def __init__(self, top, bottom):
        part = (Y / HEIGHT)[..., None]
        self.color = np.array(top, float) * (1 - part) + np.array(bottom, float) * part

    def lay(self, mask, color, strength=1.0):
        mask = (mask * strength)[..., None]
        self.color = self.color * (1 - mask) + np.array(color, float) * mask

    def light(self, mask, color, strength=1.0):
        self.color += (mask * strength)[..., None] * np.array(color, float)

    def hall(self, strength):
        """The hall, out of focus."""
        hall = Image.open(MENU / "Backdrop.jpg").convert("L").resize(SIZE, Image.BICUBIC)
        self.color *= (1 - strength + strength * np.asarray(hall, float) / 60)[..., None]

    def save(self, name):
        away = np.hypot((X - MIDDLE) / WIDTH * 1.5, (Y - HEIGHT / 2) / HEIGHT * 1.25)
        self.color *= (0.8 - 0.5 * np.clip(away - 0.28, 0, 1))[..., None]
        # noise, since the gradients would otherwise show bands
        self.color += np.random.default_rng(7).normal(0, 1.2, SIZE[::-1])[..., None]
        Image.fromarray(np.clip(self.color, 0, 255).astype(np.uint8)).save(MENU / f"Backdrop{name}.jpg", quality=86, optimize=True)


def story():
    """A road towards mountains and the setting sun."""
    p = Painting((92, 26, 40), (214, 98, 40))
    sky = 470
    p.light(glow(MIDDLE, sky - 60, 760), (110, 62, 10))
    sun = disc(MIDDLE, 330, 215)
    for i in range(6):  # bands that grow towards the horizon
        y = 330 + i * 34
        sun *= 1 - np.clip(0.5 - (np.abs(Y - y) - 2 - i * 2.2), 0, 1)
    p.lay(sun, (244, 140, 58), 0.72)
    for height, color, points in ((150, (120, 42, 46), 9), (95, (78, 28, 42), 13)):
        rng = np.random.default_rng(height)
        ridge = [(WIDTH * i / points, sky - height * (0.35 + 0.65 * rng.random()) * (1 if i % 2 else 0.45)) for i in range(points + 1)]
        p.lay(shape([(0, HEIGHT), *ridge, (WIDTH, HEIGHT)]), color)
    p.lay(np.clip(Y - sky + 20, 0, 1), (58, 22, 32))
    p.lay(shape([(MIDDLE - 14, sky - 20), (MIDDLE + 14, sky - 20), (MIDDLE + 620, HEIGHT), (MIDDLE - 620, HEIGHT)]), (34, 16, 28))
    for near, far in ((0.02, 0.05), (0.09, 0.16), (0.24, 0.38), (0.52, 0.78)):
        y0, y1 = sky - 20 + near * 350, sky - 20 + far * 350
        p.lay(shape([(MIDDLE - 22 * near - 1, y0), (MIDDLE + 22 * near + 1, y0), (MIDDLE + 22 * far + 1, y1), (MIDDLE - 22 * far - 1, y1)]), (255, 190, 96), 0.8)
    p.lay(dots(1.1 - Y / 330) * (1 - sun), (60, 14, 34), 0.4)
    return p


def versus():
    """Two corners that clash."""
    p = Painting((150, 22, 40), (70, 8, 24))
    edge = [(MIDDLE + 210, 0), (MIDDLE + 60, 300), (MIDDLE + 120, 318), (MIDDLE - 70, 560), (MIDDLE - 12, 574), (MIDDLE - 190, HEIGHT)]
    blue = shape([*edge, (WIDTH, HEIGHT), (WIDTH, 0)])
    p.lay(blue, (20, 52, 140))
    p.lay(blue * np.clip(Y / HEIGHT, 0, 1), (8, 20, 66))
    p.hall(0.5)
    p.lay(dots((MIDDLE - 130 - X) / 700) * (1 - blue), (255, 84, 74), 0.34)
    p.lay(dots((X - MIDDLE - 130) / 700) * blue, (70, 150, 255), 0.34)
    for i in range(-7, 8):
        for turn in (0, math.pi):
            beam = shape(ray((MIDDLE, 400), i * 0.22 + turn, 0.07, 1300))
            p.light(beam * np.clip(np.hypot(X - MIDDLE, Y - 400) / 900, 0, 1), (60, 40, 60), 0.6)
    crack = shape([*edge, *[(x + 16 - abs(y - 400) / 30, y) for x, y in reversed(edge)]])
    p.light(shape([*edge, *[(x + 30, y) for x, y in reversed(edge)]], blur=26), (255, 190, 130), 0.8)
    p.lay(crack, (255, 220, 190), 0.7)
    return p


def events():
    """A festival: lights from above, bunting and confetti."""
    p = Painting((48, 12, 66), (104, 22, 84))
    p.hall(0.55)
    for i, x in enumerate((-640, -330, 0, 330, 640)):
        lean = -x * 0.35 + (90 if i % 2 else -90)
        beam = shape([(MIDDLE + x - 12, 0), (MIDDLE + x + 12, 0), (MIDDLE + x + lean + 170, HEIGHT), (MIDDLE + x + lean - 170, HEIGHT)], blur=7)
        p.light(beam * (1 - Y / HEIGHT * 0.75), ((255, 150, 90), (255, 90, 200))[i % 2], 0.34)
    colors = ((255, 206, 74), (86, 222, 232), (255, 104, 150), (246, 240, 255))
    for row, (top, sag) in enumerate(((86, 100), (60, 190))):
        line = [(x, top + sag * (1 - ((x % 578) / 289 - 1) ** 2)) for x in range(-20, WIDTH + 40, 34)]
        for i, ((ax, ay), (bx, by)) in enumerate(zip(line, line[1:])):
            if abs(ax - MIDDLE) < 330:
                continue  # draws nothing where the pages' titles stand
            p.lay(shape([(ax + 3, ay), (bx - 3, by), ((ax + bx) / 2, (ay + by) / 2 + 36)]), colors[(i + row) % 4], 0.62 if row == 0 else 0.3)
    rng = np.random.default_rng(3)
    for _ in range(130):
        x, y, a, size = rng.random() * WIDTH, rng.random() * HEIGHT, rng.random() * 3, 4 + rng.random() * 6
        if abs(x - MIDDLE) < 420 and y < 260:
            continue
        corners = [(x + size * math.cos(a + t) * (1.6 if t % 3.14 < 1 else 1), y + size * math.sin(a + t)) for t in (0.4, 2.74, 3.54, 5.88)]
        p.lay(shape(corners), colors[rng.integers(4)], 0.5)
    return p


def alliance():
    """Banners of a guild's hall."""
    p = Painting((8, 66, 86), (6, 34, 52))
    p.hall(0.6)
    p.light(glow(MIDDLE, 260, 620), (20, 110, 120))
    for x, width, drop in ((-690, 170, 560), (-450, 130, 430), (450, 130, 430), (690, 170, 560)):
        left, right = MIDDLE + x - width / 2, MIDDLE + x + width / 2
        p.lay(shape([(left + 14, 0), (right + 14, 0), (right + 14, drop + 12), (MIDDLE + x + 14, drop - 50), (left + 14, drop + 12)], blur=8), (0, 10, 20), 0.6)
        p.lay(shape([(left, 0), (right, 0), (right, drop), (MIDDLE + x, drop - 60), (left, drop)]), (18, 132, 142))
        p.lay(shape([(left + 12, 0), (left + 20, 0), (left + 20, drop - 22), (left + 12, drop - 18)], [(right - 12, 0), (right - 20, 0), (right - 20, drop - 22), (right - 12, drop - 18)]), (255, 206, 100), 0.8)
        star = [(MIDDLE + x + math.sin(i * math.pi / 5) * (16 if i % 2 else 38), drop * 0.5 - math.cos(i * math.pi / 5) * (16 if i % 2 else 38)) for i in range(10)]
        p.lay(shape(star), (255, 226, 150), 0.85)
    p.lay(dots((Y - 480) / 420), (4, 24, 38), 0.6)
    return p


def cage():
    """Wire before a glowing hall."""
    p = Painting((22, 24, 32), (120, 48, 14))
    p.hall(0.75)
    p.light(glow(MIDDLE, HEIGHT, 900, 1.5), (190, 84, 16), 0.75)
    cell = 92
    for u in (X + Y, X - Y):
        away = np.abs(u % cell - cell / 2) / math.sqrt(2)
        p.lay(np.clip(4.4 - away, 0, 1), (10, 10, 14), 0.85)
        p.lay(np.clip(1.6 - np.abs(away - 1.4), 0, 1), (176, 170, 170), 0.34)
    for x in (-780, -390, 390, 780):
        p.lay(np.clip(16 - np.abs(X - MIDDLE - x), 0, 1), (16, 16, 22))
        p.lay(np.clip(4 - np.abs(X - MIDDLE - x + 5), 0, 1), (196, 190, 188), 0.55)
    p.light(glow(MIDDLE, 60, 520), (70, 70, 84), 0.8)
    return p


def loot():
    """The vault's door."""
    p = Painting((50, 24, 110), (22, 10, 56))
    for i in range(18):
        p.light(shape(ray((MIDDLE, 390), i * math.pi / 9, 0.14, 1300)), (46, 24, 90), 0.45)
    p.light(glow(MIDDLE, 390, 700), (110, 60, 190), 0.4)
    for radius, width, color, strength in ((560, 70, (26, 12, 62), 0.85), (560, 54, (82, 52, 150), 0.9), (470, 8, (255, 200, 84), 0.6), (330, 36, (30, 14, 70), 0.7), (330, 22, (96, 64, 170), 0.8)):
        p.lay(disc(MIDDLE, 390, radius, width), color, strength)
    for i in range(24):
        a = (i + 0.5) * math.pi / 12
        x, y = MIDDLE + 560 * math.sin(a), 390 - 560 * math.cos(a)
        p.lay(disc(x + 2, y + 3, 15), (14, 6, 40), 0.8)
        p.lay(disc(x, y, 13), (255, 206, 96), 0.8)
        p.lay(disc(x - 3, y - 4, 5), (255, 244, 200), 0.8)
    return p


def store():
    """A stall with its awning, and bulbs between the scallops. Headings stand below them."""
    p = Painting((8, 70, 56), (6, 34, 34))
    p.hall(0.5)
    p.light(glow(MIDDLE, 330, 760, 1.3), (40, 120, 76), 0.8)
    width, drop = 96, 150
    for i in range(-1, WIDTH // width + 2):
        x = i * width + (MIDDLE % width) - width / 2
        color = (232, 244, 232) if i % 2 else (26, 150, 98)
        near = MIDDLE + (x - MIDDLE) * 1.06, MIDDLE + (x + width - MIDDLE) * 1.06
        hem = [((near[0] + near[1]) / 2 + (near[1] - near[0]) / 2 * math.cos(t), drop + 30 * math.sin(t)) for t in np.linspace(0, math.pi, 12)]
        p.lay(shape([(x, 0), (x + width, 0), *hem]), color, 0.8)
    p.lay(np.clip(1 - np.abs(Y - drop - 34) / 46, 0, 1) * (Y > drop + 10), (0, 20, 18), 0.35)
    for i in range(18):
        x, y = MIDDLE + (i - 8.5) * width * 1.06, drop + 12
        p.light(glow(x, y, 74), (255, 214, 120), 0.75)
        p.lay(disc(x, y, 8), (255, 248, 214))
    p.lay(dots((Y - 470) / 460), (4, 26, 26), 0.6)
    return p


def plain():
    """The changing room for all other pages, in grey: the game gives it the theme's colour."""
    p = Painting((120, 120, 120), (74, 74, 74))
    floor, width = 660, 118
    for i in range(-8, 9):
        left = MIDDLE + (i - 0.5) * width
        inside = np.clip(np.minimum(np.minimum(X - left - 4, left + width - 4 - X), np.minimum(Y - 96, floor - Y)), 0, 1)
        p.lay(inside, (104 + 16 * (i % 2),) * 3)
        p.light(inside * np.clip(1 - (X - left - 5) / 5, 0, 1), (70, 70, 70))  # the door's edge
        for y in range(150, 200, 14):
            p.lay(np.clip(np.minimum(30 - np.abs(X - left - width / 2), 2.5 - np.abs(Y - y)), 0, 1), (36, 36, 36))
        p.lay(np.clip(np.minimum(5 - np.abs(X - left - width + 20), 20 - np.abs(Y - 390)), 0, 1), (214, 214, 214), 0.7)
        for low, high in ((528, 548), (556, 564)):  # a painted stripe along all doors
            p.lay(inside * (Y > low) * (Y < high), (196, 196, 196), 0.4)
        p.lay(np.clip(np.minimum(left + width - X, X - left) + 2, 0, 2) * (np.minimum(np.abs(X - left), np.abs(X - left - width)) < 3) * (Y > 96) * (Y < floor), (22, 22, 22), 0.5)
    p.lay(np.clip(Y - floor, 0, 1), (46, 46, 46))
    p.light(np.clip(Y - floor, 0, 1) * np.clip(1 - (Y - floor) / 140, 0, 1), (34, 34, 34))
    bench = shape([(MIDDLE - 560, 640), (MIDDLE + 560, 640), (MIDDLE + 590, 672), (MIDDLE - 590, 672)], *[[(MIDDLE + x - 10, 672), (MIDDLE + x + 10, 672), (MIDDLE + x + 10, 742), (MIDDLE + x - 10, 742)] for x in (-500, 0, 500)])
    p.lay(bench, (24, 24, 24), 0.8)
    p.lay(shape([(MIDDLE - 560, 640), (MIDDLE + 560, 640), (MIDDLE + 563, 645), (MIDDLE - 563, 645)]), (190, 190, 190), 0.7)
    for x in (-520, 0, 520):  # lamps
        p.light(glow(MIDDLE + x, 60, 430, 0.8), (80, 80, 80))
    return p


BACKDROPS = {"Plain": plain, "Story": story, "Versus": versus, "Events": events, "Alliance": alliance, "Cage": cage, "Loot": loot, "Store": store}

if __name__ == "__main__":
    for name in sys.argv[1:] or BACKDROPS:
        BACKDROPS[name]().save(name)
