#!/usr/bin/env python3
"""Makes the overlays for the best graphics, in the folder of the settings that name them, content/PostProcessSettings:
colour tables, and the dust on the lens.

    /usr/bin/python3 tools/art/looks.py
"""
from pathlib import Path

import numpy as np
from PIL import Image

import pictures

OUT = Path(__file__).resolve().parents[2] / "content/PostProcessSettings"
SIDE = 16  # steps of each colour
# How far dark and bright parts shift towards a colour, and how much darker and brighter they become
GRADES = {"Grade": ((-0.012, 0.0, 0.022), (0.02, 0.008, -0.016), 0.10), "GradeSpecial": ((-0.025, 0.004, 0.045), (0.05, 0.018, -0.04), 0.22)}


def table(dark, bright, contrast):
    """16 squares, one for each blue, with red to the right and green down."""
    steps = np.linspace(0, 1, SIDE)
    green, blue, red = np.meshgrid(steps, steps, steps, indexing="ij")
    colors = np.stack([red, green, blue], -1)
    light = (colors @ (0.299, 0.587, 0.114))[..., None]
    curved = colors * colors * (3 - 2 * colors)
    leaning = np.array(dark) * 4 * light * (1 - light) ** 2 * 1.7 + np.array(bright) * 4 * light ** 2 * (1 - light) * 1.7
    return np.clip(colors + (curved - colors) * contrast + leaning, 0, 1).reshape(SIDE, SIDE * SIDE, 3)


def dust(width=512, height=288):
    """Specks, rings where drops have dried, and a smear or two."""
    x, y = pictures.grid(width, height)
    random, light = np.random.RandomState(3), np.zeros_like(x)
    for _ in range(150):
        middle, radius = random.uniform((-0.9, -0.5), (0.9, 0.5)), random.uniform(0.004, 0.05)
        away = np.hypot(x - middle[0], y - middle[1]) / radius
        light += random.uniform(0.1, 0.5) * np.clip(1.6 - 1.6 * away, 0, 1) * (0.4 + 0.6 * np.clip(away, 0, 1) ** 4)
    for _ in range(9):
        middle, angle = random.uniform((-0.9, -0.5), (0.9, 0.5)), random.uniform(0, np.pi)
        along, across = (x - middle[0]) * np.cos(angle) + (y - middle[1]) * np.sin(angle), (y - middle[1]) * np.cos(angle) - (x - middle[0]) * np.sin(angle)
        light += 0.22 * np.exp(-(along / 0.3) ** 2 - (across / 0.02) ** 2)
    return np.clip(light * (0.75 + 0.25 * pictures.noise(height, width, 40, 5)), 0, 1)[..., None].repeat(3, -1)


def main():
    for name, picture in {**{name: table(*grade) for name, grade in GRADES.items()}, "Dust": dust()}.items():
        Image.fromarray(np.uint8(np.round(picture * 255))).save(OUT / f"{name}.png", optimize=True)


if __name__ == "__main__":
    main()
