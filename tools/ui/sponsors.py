#!/usr/bin/env python3
"""Draws the prizes of the sponsors that the game knows: for authors, not for players.

    apt-get install python3-pil
    tools/ui/sponsors.py
"""
import pathlib

from PIL import Image, ImageDraw

OUT = pathlib.Path(__file__).resolve().parents[2] / "content/03_UI_Assets/Textures/SponsoredEvents"
SIZE, LARGE = 256, 1024  # drawn larger, for smooth edges
INK, GOLD, CREAM, RED, BLUE, LEATHER = "#0a0e22", "#f5b82e", "#fff3d6", "#d8344a", "#3a6ce0", "#8a4a24"


def shape(draw, points, fill):
    """A shape with a dark outline."""
    draw.polygon(points, fill=fill)
    draw.line([*points, points[0], points[1]], fill=INK, width=26, joint="curve")


def tickets(draw):
    for by, fill in ((0, BLUE), (150, GOLD)):
        shape(draw, [(110 + by, 330 + by), (700 + by, 190 + by), (770 + by, 480 + by), (180 + by, 620 + by)], fill)
        draw.line([(250 + by, 300 + by), (320 + by, 580 + by)], fill=CREAM, width=16)
        for row in (0, 1, 2):
            draw.line([(370 + by + 16 * row, 370 + by + 62 * row), (620 + by + 16 * row, 310 + by + 62 * row)], fill=CREAM, width=24)


def boots(draw):
    for x, fill in ((0, "#a83048"), (330, RED)):
        shape(draw, [(150 + x, 170), (390 + x, 170), (400 + x, 600), (560 + x, 700), (570 + x, 820), (140 + x, 820)], fill)
        draw.rectangle([(140 + x, 790), (572 + x, 850)], fill=CREAM, outline=INK, width=20)
        for row in range(5):
            draw.line([(250 + x, 240 + 80 * row), (390 + x, 220 + 80 * row)], fill=CREAM, width=20)


def shirt(draw):
    shape(draw, [(330, 170), (420, 220), (604, 220), (694, 170), (940, 330), (840, 500), (740, 440), (740, 870), (284, 870), (284, 440), (184, 500), (84, 330)], BLUE)
    draw.polygon([(420, 220), (512, 330), (604, 220)], fill=CREAM, outline=INK)
    draw.ellipse([(392, 450), (632, 690)], fill=GOLD, outline=INK, width=20)
    draw.rectangle([(452, 540), (572, 630)], fill=LEATHER)
    draw.arc([(462, 480), (562, 600)], 180, 360, fill=LEATHER, width=22)


OUT.mkdir(parents=True, exist_ok=True)
for name, drawing in (("Tickets", tickets), ("Boots", boots), ("Shirt", shirt)):
    picture = Image.new("RGBA", (LARGE, LARGE))
    drawing(ImageDraw.Draw(picture))
    picture.resize((SIZE, SIZE), Image.LANCZOS).save(OUT / f"{name}.png", optimize=True)
