#!/usr/bin/env python3
"""Paints the large cards that lead to a kind of match, and the pages of modes that are still locked, with the figures of
tools/art/heroes.py: for authors, not for players.

    tools/ui/posters.py
"""
import math
import pathlib

from PIL import Image, ImageDraw, ImageFilter

from rays import ray

TEXTURES = pathlib.Path(__file__).resolve().parents[2] / "content/03_UI_Assets/Textures"
TALL, WIDE = (522, 978), (1266, 1068)  # one and a half times the size on a screen of 1080 lines
FINE = 2  # shapes are drawn this much larger, for smooth edges


def paint(size, top, bottom, accent, burst=(0.5, 0.62)):
    """A gradient with rays, slanted stripes and halftone dots."""
    large = size[0] * FINE, size[1] * FINE
    shade = Image.linear_gradient("L").resize(size)
    picture = Image.composite(Image.new("RGB", size, bottom), Image.new("RGB", size, top), shade)

    def lay(mask, color, strength):
        mask = mask.resize(size, Image.LANCZOS).point(lambda a: a * strength)
        picture.paste(Image.new("RGB", size, color), mask=mask)

    rays, center = Image.new("L", large), (large[0] * burst[0], large[1] * burst[1])
    for i in range(14):
        ImageDraw.Draw(rays).polygon(ray(center, i * math.pi / 7, 0.2, sum(large)), fill=255)
    lay(rays, accent, 0.2)
    stripes = Image.new("L", large)
    for start, width in ((0.08, 0.2), (0.31, 0.035), (0.72, 0.05), (0.8, 0.26)):
        x, lean = start * large[0], 0.16 * large[1]
        ImageDraw.Draw(stripes).polygon([(x + lean, 0), (x + width * large[0] + lean, 0), (x + width * large[0] - lean, large[1]), (x - lean, large[1])], fill=255)
    lay(stripes, accent, 0.16)
    dots, cell = Image.new("L", large), 15 * FINE
    for row in range(int(large[1] * 0.55 / cell * 2)):
        radius = cell * 0.48 * (1 - row * cell / 2 / (large[1] * 0.55))
        for column in range(large[0] // cell + 2):
            x, y = (column + row % 2 / 2) * cell, row * cell / 2
            ImageDraw.Draw(dots).ellipse([x - radius, y - radius, x + radius, y + radius], fill=255)
    lay(dots, tuple(part // 4 for part in top), 0.5)
    return picture


def add(picture, who, x, y, height, accent, mirrored=False, bright=1.0):
    """A figure with an edge in the card's colour. Its middle is at x and its head at y, as parts of the picture."""
    figure = Image.open(TEXTURES / f"Heroes/{who}.png").convert("RGBA")
    figure = figure.crop(figure.getbbox())
    scale = height * picture.height / figure.height
    figure = figure.resize((round(figure.width * scale), round(figure.height * scale)), Image.LANCZOS)
    if mirrored:
        figure = figure.transpose(Image.FLIP_LEFT_RIGHT)
    alpha = Image.new("L", picture.size)
    place = round(x * picture.width - figure.width / 2), round(y * picture.height)
    alpha.paste(figure.getchannel("A"), place)
    alpha = alpha.filter(ImageFilter.MaxFilter(5)).filter(ImageFilter.MinFilter(5))  # without pinholes in the figure
    edge = alpha.filter(ImageFilter.MaxFilter(9)).filter(ImageFilter.GaussianBlur(1))
    shadow = Image.new("L", picture.size)
    shadow.paste(edge, (16, 12))
    picture.paste((6, 6, 14), mask=shadow.filter(ImageFilter.GaussianBlur(5)).point(lambda a: a * 0.6))
    picture.paste(accent, mask=edge)
    body = Image.new("RGB", picture.size)
    body.paste(figure.convert("RGB").point(lambda c: min(255, int(c * bright * 1.08))), place)
    picture.paste(body, mask=alpha)


RED, BLUE, TEAL, GOLD, ROSE, VIOLET = ((206, 30, 44), (64, 8, 26)), ((34, 92, 206), (10, 20, 74)), ((12, 142, 138), (6, 38, 60)), ((236, 142, 30), (104, 30, 20)), ((206, 44, 142), (66, 10, 74)), ((112, 62, 208), (32, 12, 84))
POSTERS = {
    "PvpBanner1v1": (TALL, RED, (255, 214, 120), [("Granite", 0.62, 0.1, 0.82, True, 0.86), ("Titan", 0.44, 0.2, 1.05)]),
    "PvpBannerRivals": (TALL, BLUE, (130, 220, 255), [("Polar", 0.68, 0.1, 0.84, True, 0.82), ("Oak", 0.36, 0.24, 1.0)]),
    "CardMultiplayerBg": (TALL, TEAL, (150, 255, 214), [("Juniper", 0.7, 0.12, 0.84, True, 0.86), ("Comet", 0.36, 0.22, 1.0)]),
    "EventTypeStandardBg": (WIDE, ROSE, (255, 190, 240), [("Baker", 0.17, 0.18, 1.05), ("Thistle", 0.84, 0.16, 1.05, True), ("Ray", 0.5, 0.06, 1.16)]),
    "EventTypeCampaignBg": (WIDE, GOLD, (255, 232, 150), [("Walrus", 0.2, 0.2, 1.05), ("Velvet", 0.82, 0.14, 1.1, True), ("Falcon", 0.5, 0.1, 1.05)]),
}

# Pages have their texts on the left. Nobody stands further to the right than a narrow window shows.
PAGE = (1734, 800)
STEEL = (92, 104, 134), (18, 20, 32)
PAGES = {
    "Versus": (RED, (255, 186, 120), [("Thunder", 0.765, 0.13, 1.1, True), ("Falcon", 0.57, 0.27, 0.95)]),
    "Events": (GOLD, (255, 236, 160), [("Scarecrow", 0.775, 0.14, 1.1, True, 0.92), ("Ray", 0.605, 0.13, 1.05)]),
    "Alliance": (TEAL, (170, 255, 236), [("Anvil", 0.79, 0.14, 0.95, False, 0.85), ("Juniper", 0.49, 0.15, 0.95, False, 0.85), ("Walrus", 0.72, 0.23, 0.98, True, 0.95), ("Oak", 0.57, 0.21, 1.0)]),
    "Cage": (STEEL, (255, 158, 84), [("Granite", 0.54, 0.21, 1.0), ("Titan", 0.72, 0.14, 1.1)]),
}


def wire(picture):
    """The mesh of a cage in front of everything, with a post on each side of the fighters."""
    bars = Image.new("L", (picture.width * FINE, picture.height * FINE))
    draw, cell, thick = ImageDraw.Draw(bars), 84 * FINE, 4 * FINE
    for x in range(-bars.height, bars.width, cell):
        draw.line([(x, 0), (x + bars.height, bars.height)], fill=255, width=thick)
        draw.line([(x + bars.height, 0), (x, bars.height)], fill=255, width=thick)
    bars = bars.resize(picture.size, Image.LANCZOS)
    shadow = Image.new("L", picture.size)
    shadow.paste(bars, (4, 5))
    picture.paste((8, 8, 14), mask=shadow.point(lambda a: a * 0.5))
    picture.paste((168, 178, 200), mask=bars.point(lambda a: a * 0.75))


if __name__ == "__main__":
    for name, ((top, bottom), accent, figures) in PAGES.items():
        page = paint(PAGE, top, bottom, accent, (0.64, 0.55))
        for who, x, y, height, *look in figures:
            add(page, who, x, y, height, accent, *look)
        if name == "Cage":
            wire(page)
        page.save(TEXTURES / f"Menu/Locked{name}.jpg", quality=80, optimize=True)
    for name, (size, (top, bottom), accent, figures) in POSTERS.items():
        card = paint(size, top, bottom, accent)
        for who, x, y, height, *look in figures:
            add(card, who, x, y, height, accent, *look)
        card.save(TEXTURES / f"Events/{name}.jpg", quality=88, optimize=True)
