#!/usr/bin/env python3
"""Draws the widgets' atlases, content/ui/sprites/*.png with their .json: for authors, not for players.

    apt-get install python3-numpy python3-pil
    tools/ui/sprites.py

A family of screens with signs of its own gets an atlas of its own: a function that draws them, named in ATLASES below.

Shapes are given by their distance from each pixel, negative inside, so that edges, borders and glows come from one field.
All lengths are in units of the 1080 units high screen, and y goes down. What takes a widget's colour is drawn in white.
"""
import colorsys
import json
import math
import pathlib

import numpy as np
from PIL import Image

OUT = pathlib.Path(__file__).resolve().parents[2] / "content/ui/sprites"
SCALE = 2  # pixels per unit
MARGIN = 1  # units left free around a shape, for its soft edge
SPACE = 8  # free pixels between sprites, so that neighbours don't mix in smaller versions of the picture

WHITE = (255, 255, 255)
BLACK = (0, 0, 0)
NAVY, NAVY_LIGHT, NAVY_DARK = (23, 37, 84), (52, 78, 150), (9, 15, 38)
STEEL, GOLD, GOLD_LIGHT, CRIMSON = (126, 152, 214), (245, 184, 46), (255, 228, 130), (200, 26, 52)


class Canvas:
    """One sprite being drawn: layers laid over each other."""

    def __init__(self, width, height):
        self.width, self.height = width, height
        rows, columns = height * SCALE, width * SCALE
        self.y, self.x = (np.mgrid[0:rows, 0:columns] + 0.5) / SCALE
        self.color = np.zeros((rows, columns, 3))  # colours, multiplied by alpha
        self.alpha = np.zeros((rows, columns))

    def paint(self, coverage, color, alpha=1.0):
        """A colour may be a pair: for the top and the bottom of the sprite."""
        coverage = np.clip(coverage, 0.0, 1.0) * alpha
        if isinstance(color[0], tuple):
            part = (self.y / self.height)[..., None]
            color = np.array(color[0]) * (1.0 - part) + np.array(color[1]) * part
        color = np.asarray(color, dtype=float) / 255.0
        self.color = self.color * (1.0 - coverage)[..., None] + color * coverage[..., None]
        self.alpha = self.alpha * (1.0 - coverage) + coverage
        return self

    def fill(self, distance, color, alpha=1.0):
        return self.paint(0.5 - distance * SCALE, color, alpha)

    def line(self, distance, width, color, alpha=1.0):
        """A line along the edge, on its inner side."""
        return self.fill(np.maximum(distance, -distance - width), color, alpha)

    def glow(self, distance, width, color, alpha=1.0):
        """A glow that fades outwards from the edge."""
        fade = np.clip(1.0 - distance / width, 0.0, 1.0)
        return self.paint(fade * fade * (3.0 - 2.0 * fade), color, alpha)

    def erase(self, distance):
        kept = 1.0 - np.clip(0.5 - distance * SCALE, 0.0, 1.0)
        self.color *= kept[..., None]
        self.alpha *= kept
        return self

    def image(self):
        visible = self.alpha > 0.0
        color = np.zeros_like(self.color)
        color[visible] = self.color[visible] / self.alpha[visible][..., None]
        # Free pixels take the shape's mean colour, or its edges would darken when the picture is made smaller.
        color[~visible] = self.color.sum((0, 1)) / max(self.alpha.sum(), 1e-6)
        pixels = np.concatenate([color, self.alpha[..., None]], axis=2)
        return (np.clip(pixels, 0.0, 1.0) * 255.0 + 0.5).astype(np.uint8)

    # --- Distances

    def plate(self, cuts=(0, 0, 0, 0), inset=0.0):
        """A rectangle with its corners cut at 45 degrees: top left, top right, bottom right, bottom left."""
        low = MARGIN + inset
        x0, y0, x1, y1 = self.x - low, self.y - low, self.width - low - self.x, self.height - low - self.y
        distance = np.maximum(np.maximum(-x0, -x1), np.maximum(-y0, -y1))
        for cut, across, along in zip(cuts, (x0, x1, x1, x0), (y0, y0, y1, y1)):
            reach = cut - inset * (2.0 - math.sqrt(2.0))  # keeps the width of borders even around the corner
            if cut > 0:
                distance = np.maximum(distance, (reach - across - along) / math.sqrt(2.0))
        return distance

    def rounded(self, radius, inset=0.0):
        half = np.array([self.width, self.height]) / 2.0 - MARGIN - inset
        radius = min(radius, *half)
        x = np.abs(self.x - self.width / 2.0) - half[0] + radius
        y = np.abs(self.y - self.height / 2.0) - half[1] + radius
        return np.hypot(np.maximum(x, 0.0), np.maximum(y, 0.0)) + np.minimum(np.maximum(x, y), 0.0) - radius

    def circle(self, radius, x=None, y=None):
        x, y = self.width / 2.0 if x is None else x, self.height / 2.0 if y is None else y
        return np.hypot(self.x - x, self.y - y) - radius

    def stroke(self, points, width):
        """An open line with round ends."""
        return np.min([self.segment(a, b) for a, b in zip(points, points[1:])], axis=0) - width / 2.0

    def polygon(self, points):
        inside = np.zeros(self.x.shape, dtype=bool)
        nearest = np.full(self.x.shape, np.inf)
        for (ax, ay), (bx, by) in zip(points, points[1:] + points[:1]):
            nearest = np.minimum(nearest, self.segment((ax, ay), (bx, by)))
            crosses = (ay > self.y) != (by > self.y)
            at = ax + (self.y - ay) / (by - ay if by != ay else 1.0) * (bx - ax)
            inside ^= crosses & (self.x < at)
        return np.where(inside, -nearest, nearest)

    def segment(self, a, b):
        way = np.subtract(b, a)
        part = ((self.x - a[0]) * way[0] + (self.y - a[1]) * way[1]) / max(way @ way, 1e-9)
        part = np.clip(part, 0.0, 1.0)
        return np.hypot(self.x - a[0] - part * way[0], self.y - a[1] - part * way[1])


SPRITES = {}


def sprite(name, canvas, border=0, edges_repeat=False):
    """The border is one number, or left, bottom, right, top."""
    border = [border] * 4 if isinstance(border, (int, float)) else list(border)
    SPRITES[name] = (canvas.image(), [round(side * SCALE) for side in border], edges_repeat)


# --- Plates

# The colours of the menu's sections: hue, and how saturated and bright everything is compared with the plain blue; then
# the accent on edges. The game wears a section's sprites, such as "Panel.Story", in place of those without its name.
SECTIONS = {
    "": (224, 1.0, 1.0, (84, 160, 255)),
    "Story": (340, 0.62, 0.7, (255, 158, 74)),
    "Versus": (350, 1.04, 0.88, (255, 92, 104)),
    "Events": (312, 0.92, 0.86, (255, 116, 226)),
    "Alliance": (186, 1.1, 0.78, (86, 232, 232)),
    "Cage": (215, 0.24, 0.72, (255, 122, 40)),
    "Loot": (262, 1.0, 1.0, (186, 130, 255)),
    "Store": (168, 0.82, 0.5, (92, 240, 168)),
}


def dyed(color, section):
    """A colour of the plain blue menu, as the section has it. Also takes a pair."""
    if isinstance(color[0], tuple):
        return tuple(dyed(part, section) for part in color)
    hue, saturated, bright, _ = SECTIONS[section]
    _, saturation, value = colorsys.rgb_to_hsv(*(channel / 255 for channel in color))
    return tuple(round(channel * 255) for channel in colorsys.hsv_to_rgb(hue / 360, min(saturation * saturated, 1), value * bright))


def panels():
    for section, (*_, accent) in SECTIONS.items():
        end = f".{section}" if section else ""
        cuts = (0, 30, 0, 30)
        panel = Canvas(112, 112)  # lighter than its background, with a dark edge around a bright one
        panel.fill(panel.plate(cuts), (4, 6, 16))
        panel.fill(panel.plate(cuts, 2), dyed(((128, 150, 214), (58, 80, 146)), section))
        face = panel.plate(cuts, 4)
        panel.fill(face, dyed(((58, 84, 162), (13, 20, 52)), section))
        panel.paint(np.clip(1 - (panel.y - 5) / 34, 0, 1) ** 2 * (face < 0), WHITE, 0.13)  # light falls on it from above
        panel.fill(np.maximum(face, panel.y - 7), WHITE, 0.28)
        panel.fill(np.maximum(panel.plate(cuts, 2), 70 - panel.x + panel.y), accent)  # the cut corner
        panel.fill(np.maximum(panel.plate(cuts, 2), 70 + panel.x - panel.y), accent)
        sprite("Panel" + end, panel, 46)
        if not section:
            sprite("PanelBlue", panel, 46)  # for the other side in versus
        panel.erase(panel.plate(cuts, 9))
        sprite("PanelEdge" + end, panel, 46)  # laid over a picture that fills the panel

        inner = Canvas(64, 64)
        cuts = (0, 12, 0, 12)
        inner.fill(inner.plate(cuts), dyed((6, 11, 30), section), 0.72)
        hollow = inner.plate(cuts)
        inner.paint(np.clip(1 - (inner.y - 1) / 15, 0, 1) ** 1.5 * (hollow < 0), BLACK, 0.55)  # the upper edge's shadow
        inner.line(hollow, 1.5, dyed(STEEL, section), 0.28)
        inner.fill(np.maximum(hollow, 61 - inner.y), dyed(STEEL, section), 0.3)
        sprite("PanelInner" + end, inner, 18)

        for name, colors, edge, strength in (("Row", ((62, 84, 150), (36, 51, 102)), STEEL, 0.5),
                                             ("RowSelected", ((92, 122, 206), (60, 86, 166)), WHITE, 1.0)):
            row = Canvas(64, 64)
            cuts = (0, 14, 0, 14)
            row.fill(row.plate(cuts), dyed(colors, section))
            row.fill(np.maximum(row.plate(cuts), 58 - row.y), BLACK, 0.42)  # its lower edge
            row.fill(np.maximum(row.plate(cuts, 1.5), row.y - 4.5), WHITE, 0.3)
            row.line(row.plate(cuts), 2 if strength == 1.0 else 1.5, edge if edge == WHITE else dyed(edge, section), strength)
            row.fill(np.maximum(row.plate(cuts), row.x - 7), accent)
            sprite(name + end, row, 20)

        cuts = (0, 18, 0, 0)
        tab = Canvas(72, 64)
        tab.fill(tab.plate(cuts), dyed(((24, 35, 76), (15, 23, 54)), section))
        tab.line(tab.plate(cuts), 1.5, dyed((62, 82, 138), section))
        sprite("Tab" + end, tab, (8, 8, 24, 24))
        active = Canvas(72, 64)
        active.fill(active.plate(cuts), (WHITE, tuple(190 + channel // 4 for channel in accent)))
        active.fill(np.maximum(active.plate(cuts), 57 - active.y), accent)
        sprite("TabActive" + end, active, (8, 8, 24, 24))

    shine = Canvas(64, 64)  # laid over a row under the pointer
    shine.fill(shine.plate((0, 14, 0, 14)), WHITE)
    sprite("RowShine", shine, 20)

    header = Canvas(120, 64)  # a banner with a slanted right end
    slant = header.polygon([(1, 1), (119, 1), (119 - 62 * 0.5, 63), (1, 63)])
    header.fill(slant, ((222, 38, 66), (150, 14, 38)))
    header.fill(np.maximum(slant, header.y - 3), WHITE, 0.25)
    sprite("Banner", header, (8, 0, 44, 0))

    # the plates of wrestlers who stand in the red and in the blue corner
    for name, colors in (("CornerRed", ((232, 52, 78), (134, 10, 34))), ("CornerBlue", ((58, 116, 240), (18, 42, 132)))):
        corner = Canvas(120, 64)
        plate = corner.polygon([(27, 1), (119, 1), (93, 63), (1, 63)])
        corner.fill(plate, colors)
        corner.line(plate, 2, WHITE, 0.45)
        sprite(name, corner, (44, 0, 44, 0))


def buttons():
    faces = {
        "Blue": ((66, 110, 214), (34, 62, 148)),
        "Yellow": ((255, 214, 92), (238, 158, 24)),
        "Red": ((232, 52, 78), (158, 14, 40)),
        "Green": ((82, 196, 104), (26, 128, 66)),
        "Silver": ((148, 162, 196), (90, 104, 142)),
        "Disabled": ((92, 100, 122), (66, 73, 94)),
    }
    cuts = (14, 0, 14, 0)
    for name, (top, bottom) in faces.items():
        for is_pressed in (False, True):
            if name == "Disabled" and is_pressed:
                continue
            button = Canvas(72, 72)
            lip = tuple(int(channel * 0.5) for channel in bottom)
            plate = button.plate(cuts)
            button.fill(plate, lip)
            if is_pressed:
                top, bottom = (tuple(int(channel * 0.82) for channel in color) for color in (bottom, top))
            face = np.maximum(button.plate(cuts, 1.5), button.y - (69 if is_pressed else 65))
            button.fill(face, (top, bottom))
            if not is_pressed:
                button.line(face, 1.5, WHITE, 0.35)
                button.fill(np.maximum(face, button.y - 30), WHITE, 0.08)
            sprite("Button" + name + ("Pressed" if is_pressed else ""), button, 22)


def frames():
    for name, width in (("Frame", 3), ("FrameThin", 1.5)):
        frame = Canvas(64, 64)
        frame.line(frame.plate((0, 14, 0, 14)), width, WHITE)
        sprite(name, frame, 20)
    shadow = Canvas(96, 96)
    shadow.glow(shadow.rounded(10, 26), 24, BLACK, 0.75)
    sprite("Shadow", shadow, 44)
    halo = Canvas(96, 96)
    halo.glow(np.abs(halo.rounded(8, 24)), 22, WHITE, 0.9)
    sprite("GlowFrame", halo, 44)


# --- Controls

def controls():
    field = Canvas(48, 48)
    field.fill(field.plate((0, 8, 0, 8)), (5, 9, 26), 0.9)
    field.line(field.plate((0, 8, 0, 8)), 2, STEEL, 0.7)
    sprite("InputField", field, 14)
    glow = Canvas(48, 48)
    glow.line(glow.plate((0, 8, 0, 8)), 2.5, WHITE)
    sprite("InputFieldGlow", glow, 14)

    check = Canvas(52, 52)
    check.fill(check.plate((0, 10, 0, 10)), (5, 9, 26), 0.9)
    check.line(check.plate((0, 10, 0, 10)), 2.5, STEEL)
    sprite("CheckBox", check, 16)

    for name, back, edge in (("SwitchOff", (48, 58, 88), (110, 124, 160)), ("SwitchOn", (46, 170, 88), (150, 240, 170))):
        switch = Canvas(104, 52)
        switch.fill(switch.rounded(26), back)
        switch.line(switch.rounded(26), 2, edge)
        sprite(name, switch, 25)
    knob = Canvas(48, 48)
    knob.fill(knob.circle(23), (96, 108, 140))
    knob.fill(knob.circle(21), (WHITE, (188, 198, 222)))
    sprite("Knob", knob)

    bar = Canvas(40, 28)
    bar.fill(bar.plate((0, 8, 0, 8)), (5, 9, 26), 0.92)
    bar.line(bar.plate((0, 8, 0, 8)), 1.5, STEEL, 0.6)
    sprite("BarBack", bar, (12, 12, 12, 12))
    fill = Canvas(40, 28)
    shape = fill.plate((0, 6, 0, 6), 2)
    fill.fill(shape, ((255, 255, 255), (196, 196, 196)))
    fill.fill(np.maximum(shape, fill.y - 10), WHITE, 0.6)
    sprite("BarFill", fill, (11, 0, 11, 0))

    track = Canvas(16, 32)
    track.fill(track.rounded(7), BLACK, 0.45)
    sprite("ScrollTrack", track, (7, 8, 7, 8))
    thumb = Canvas(16, 32)
    thumb.fill(thumb.rounded(7, 1), (GOLD_LIGHT, GOLD))
    sprite("ScrollThumb", thumb, (7, 8, 7, 8))


# --- Signs

def star_points(size, outer, inner):
    return [(size / 2 + math.sin(i * math.pi / 5) * (inner if i % 2 else outer),
             size / 2 + 3 - math.cos(i * math.pi / 5) * (inner if i % 2 else outer)) for i in range(10)]


def signs():
    def icon(name, draw):
        canvas = Canvas(64, 64)
        draw(canvas)
        sprite("Icon" + name, canvas)

    def stroke(*lines, width=9):
        return lambda c: [c.fill(c.stroke(list(points), width), WHITE) for points in lines]

    icon("Close", stroke([(15, 15), (49, 49)], [(49, 15), (15, 49)]))
    icon("Tick", stroke([(12, 34), (26, 48), (52, 17)]))
    icon("Plus", stroke([(32, 12), (32, 52)], [(12, 32), (52, 32)]))
    icon("Minus", stroke([(12, 32), (52, 32)]))
    # an arrow to the right; the others are made by turning or flipping it
    icon("Arrow", stroke([(24, 12), (44, 32), (24, 52)]))
    icon("ArrowDown", stroke([(12, 24), (32, 44), (52, 24)]))
    icon("Back", stroke([(12, 32), (53, 32)], [(30, 13), (11, 32), (30, 51)], width=8))
    icon("Menu", stroke([(12, 17), (52, 17)], [(12, 32), (52, 32)], [(12, 47), (52, 47)], width=7))

    def info(c):
        c.line(c.circle(28), 5, WHITE)
        c.fill(c.stroke([(32, 30), (32, 45)], 7), WHITE)
        c.fill(c.circle(4.5, 32, 19), WHITE)
    icon("Info", info)

    def warning(c):
        c.fill(c.polygon([(32, 9), (57, 53), (7, 53)]) - 3, WHITE)
        c.erase(c.stroke([(32, 24), (32, 38)], 6.5))
        c.erase(c.circle(3.8, 32, 47))
    icon("Warning", warning)

    def lock(c):
        c.fill(np.maximum(np.abs(c.stroke([(32, 22), (32, 34)], 27)) - 3.5, c.y - 34), WHITE)
        c.fill(np.maximum(np.abs(c.x - 32) - 21, np.abs(c.y - 43) - 15) - 3, WHITE)
        c.erase(c.circle(5, 32, 40))
        c.erase(c.stroke([(32, 42), (32, 50)], 4.5))
    icon("Lock", lock)

    def clock(c):
        c.line(c.circle(28), 6, WHITE)
        c.fill(c.stroke([(32, 18), (32, 33), (43, 39)], 5.5), WHITE)
    icon("Clock", clock)

    def search(c):
        c.line(c.circle(20, 27, 27), 6.5, WHITE)
        c.fill(c.stroke([(42, 42), (55, 55)], 9), WHITE)
    icon("Search", search)

    def gear(c):
        angle = np.arctan2(c.y - 32, c.x - 32)
        teeth = np.clip(np.cos(angle * 8) * 2.2 + 0.4, 0.0, 1.0) * 6.5
        c.fill(np.hypot(c.x - 32, c.y - 32) - 21.5 - teeth, WHITE)
        c.erase(c.circle(9))
    icon("Gear", gear)

    points = star_points(64, 29, 13)
    star = Canvas(64, 64)
    star.fill(star.polygon(points) - 1.5, (138, 74, 6))
    star.fill(star.polygon(points) + 1.5, ((255, 240, 150), (242, 160, 20)))
    star.fill(np.maximum(star.polygon(points) + 3, star.x - 32), WHITE, 0.22)
    sprite("Star", star)
    empty = Canvas(64, 64)
    empty.fill(empty.polygon(points) - 1.5, (6, 11, 30), 0.8)
    empty.line(empty.polygon(points) - 1.5, 3, STEEL, 0.6)
    sprite("StarEmpty", empty)

    def coin(name, rim, face, mark):
        c = Canvas(64, 64)
        c.fill(c.circle(30.5), rim)
        c.fill(c.circle(27.5), face)
        c.line(c.circle(23), 2.5, rim, 0.8)
        c.fill(c.polygon(star_points(64, 16, 7.5)) - 0.5, mark)
        c.fill(np.maximum(c.circle(27.5), c.x + c.y - 46), WHITE, 0.28)
        sprite(name, c)
    coin("CoinGold", (150, 84, 8), ((255, 226, 110), (236, 156, 22)), (158, 92, 10))
    coin("CoinSilver", (84, 94, 122), ((238, 243, 252), (158, 170, 198)), (98, 108, 138))

    gem = Canvas(64, 64)
    outline = [(16, 10), (48, 10), (61, 27), (32, 58), (3, 27)]
    gem.fill(gem.polygon(outline), (92, 6, 32))
    for part, color in (([(17, 13), (47, 13), (42, 27), (22, 27)], (255, 150, 168)),
                        ([(15, 14), (20, 27), (7, 27)], (238, 84, 112)), ([(49, 14), (57, 27), (44, 27)], (214, 44, 76)),
                        ([(7, 29), (20, 29), (30, 53)], (206, 34, 66)), ([(22, 29), (42, 29), (32, 55)], (238, 70, 100)),
                        ([(44, 29), (57, 29), (34, 53)], (168, 16, 48))):
        gem.fill(gem.polygon(part), color)
    sprite("Gem", gem)

    red, calm = ((244, 60, 84), (206, 22, 50)), ((92, 132, 226), (48, 78, 168))
    for name, color in (("Badge", red), ("BadgeCalm", calm)):
        badge = Canvas(42, 42)
        badge.fill(badge.circle(20), WHITE)
        badge.fill(badge.circle(17), color)
        sprite(name, badge, 20)
    dot = Canvas(20, 20)  # without a white edge, so that the badges with numbers stand out
    dot.fill(dot.circle(9), NAVY_DARK, 0.6)
    dot.fill(dot.circle(7), (150, 188, 255))
    sprite("BadgeDot", dot)
    shield = Canvas(80, 88)
    outline = [(8, 8), (40, 14), (72, 8), (72, 46), (64, 64), (40, 82), (16, 64), (8, 46)]
    shield.fill(shield.polygon(outline) - 4, (138, 80, 8))
    shield.fill(shield.polygon(outline) - 2, (GOLD_LIGHT, GOLD))
    shield.fill(shield.polygon(outline) + 4, (NAVY_LIGHT, NAVY))
    shield.fill(np.maximum(shield.polygon(outline) + 4, shield.x - 40), WHITE, 0.1)
    sprite("Shield", shield)


# --- Plain material

def material():
    white = Canvas(8, 8)
    white.paint(np.ones_like(white.x), WHITE)
    sprite("White", white, edges_repeat=True)
    for name, part in (("FadeUp", lambda c: c.y / c.height), ("FadeRight", lambda c: 1.0 - c.x / c.width)):
        size = (8, 128) if name == "FadeUp" else (128, 8)  # FadeUp is full at the bottom, FadeRight at the left
        fade = Canvas(*size)
        fade.paint(part(fade), WHITE)
        sprite(name, fade, edges_repeat=True)
    circle = Canvas(64, 64)
    circle.fill(circle.circle(31), WHITE)
    sprite("Circle", circle)
    ring = Canvas(128, 128)
    ring.line(ring.circle(62), 12, WHITE)
    sprite("Ring", ring)
    glow = Canvas(128, 128)
    fade = np.clip(1.0 - np.hypot(glow.x - 64, glow.y - 64) / 63.0, 0.0, 1.0)
    glow.paint(fade * fade, WHITE)
    sprite("Glow", glow)
    stripes = Canvas(64, 64)  # one tile of a striped pattern
    away = np.abs((stripes.x + stripes.y) % 32 - 16) / math.sqrt(2.0)
    stripes.fill(away - 8 / math.sqrt(2.0), WHITE)
    sprite("Stripes", stripes, edges_repeat=True)
    missing = Canvas(48, 48)  # replaces sprites that no atlas has
    missing.fill(missing.rounded(6), (150, 160, 190), 0.22)
    missing.line(missing.rounded(6), 1.5, WHITE, 0.35)
    sprite("Missing", missing, 12)


# --- The fight's signs

CLASSES = {"Brawler": (30, 150, 66), "Wildcard": (206, 32, 44), "Technical": (224, 176, 20), "Powerhouse": (24, 112, 214), "Highflyer": (232, 100, 16),
           "Showman": (186, 40, 206), "General": (116, 130, 164), "MgrAdvocate": (52, 150, 160), "MgrMastermind": (88, 92, 200), "MgrPrankster": (214, 84, 150),
           "MgrInciter": (206, 74, 44)}


def classes():
    """A white sign on a shield of the class's colour."""
    def lines(c, *strokes, width=6.5):
        for points in strokes:
            c.fill(c.stroke(list(points), width), WHITE)

    def brawler(c):  # a fist from the front
        for x in (21, 28.5, 36, 43.5):
            c.fill(c.stroke([(x, 24), (x, 33)], 6.6), WHITE)
        c.fill(c.stroke([(22, 40), (42, 40)], 8), WHITE)

    def wildcard(c):
        c.fill(c.polygon([(36, 12), (19, 35), (30, 35), (26, 53), (45, 28), (34, 28)]) - 1, WHITE)

    def technical(c):  # two links of a chain
        for x, y in ((26, 37), (38, 26)):
            c.line(c.circle(11, x, y), 5, WHITE)

    def powerhouse(c):
        lines(c, [(20, 32), (44, 32)], width=5)
        for x, high in ((18, 9), (25, 13), (39, 13), (46, 9)):
            c.fill(c.stroke([(x, 32 - high / 2), (x, 32 + high / 2)], 5.5), WHITE)

    def highflyer(c):  # a wing
        lines(c, [(16, 22), (34, 26), (49, 17)], [(20, 31), (34, 34), (45, 27)], [(25, 40), (34, 42), (41, 37)], width=6)

    def showman(c):
        c.fill(c.polygon([(x * 0.62 + 12, y * 0.62 + 10) for x, y in star_points(64, 29, 13)]) - 1, WHITE)

    def general(c):
        c.fill(c.polygon([(32, 17), (46, 31), (32, 45), (18, 31)]) - 1, WHITE)

    def advocate(c):
        lines(c, [(20, 31), (29, 40), (45, 22)])

    def mastermind(c):  # an eye
        c.fill(np.maximum(c.circle(20, 32, 42), c.circle(20, 32, 20)), WHITE)
        c.erase(c.circle(5.5, 32, 31))

    def prankster(c):
        for x in (24, 40):
            c.fill(c.circle(4, x, 25), WHITE)
        c.fill(np.maximum(np.abs(c.circle(13, 32, 29)) - 2.8, 33 - c.y), WHITE)

    def inciter(c):  # a flame
        c.fill(c.polygon([(33, 11), (45, 28), (44, 41), (32, 50), (20, 41), (20, 30), (26, 34), (27, 22)]) - 1, WHITE)

    draws = (brawler, wildcard, technical, powerhouse, highflyer, showman, general, advocate, mastermind, prankster, inciter)
    for (name, color), draw in zip(CLASSES.items(), draws):
        canvas = Canvas(64, 64)
        outline = [(7, 9), (57, 9), (57, 36), (46, 50), (32, 58), (18, 50), (7, 36)]
        canvas.fill(canvas.polygon(outline) - 4, (8, 13, 34))
        canvas.fill(canvas.polygon(outline) - 1.5, (tuple(min(int(v * 1.25) + 20, 255) for v in color), color))
        draw(canvas)
        sprite("Class" + name, canvas)


def specials():
    """The icons on the buttons of special moves, in white."""
    def icon(name, draw):
        canvas = Canvas(96, 96)
        draw(canvas)
        sprite("Special" + name, canvas)

    def arrow(c, points, width=9):
        c.fill(c.stroke(points, width), WHITE)
        (ax, ay), (bx, by) = points[-2:]
        way = np.array([bx - ax, by - ay]) / math.hypot(bx - ax, by - ay)
        side, tip = np.array([-way[1], way[0]]), np.array([bx, by]) + way * 12
        c.fill(c.polygon([tuple(tip), tuple(tip - way * 20 + side * 15), tuple(tip - way * 20 - side * 15)]) - 1, WHITE)

    def arc(x, y, radius, begin, end):
        return [(x + radius * math.cos(math.radians(a)), y + radius * math.sin(math.radians(a))) for a in np.linspace(begin, end, 14)]

    def person(c, x, y, lean):  # a head and a body, as on a road sign
        c.fill(c.circle(8.5, x, y), WHITE)
        c.fill(c.stroke([(x - 0.35 * lean, y + 16), (x - lean, y + 38)], 13), WHITE)

    def aerial(c):
        arrow(c, arc(46, 62, 34, 190, 330))
        c.fill(c.stroke([(14, 84), (82, 84)], 7), WHITE)

    def hold(c):
        c.fill(np.abs(c.circle(22, 35, 48)) - 5.5, WHITE)
        # the rings are linked: above, this one is in front of the other; below, it is behind
        c.erase(np.maximum(np.abs(c.circle(22, 61, 48)) - 9.5, c.y - 48))
        c.fill(np.maximum(np.abs(c.circle(22, 61, 48)) - 5.5, np.where(c.y < 48, -99.0, 9.5 - np.abs(c.circle(22, 35, 48)))), WHITE)

    def strike(c):
        for x in (28, 41.5, 55, 68.5):
            c.fill(c.stroke([(x, 34), (x, 50)], 12), WHITE)
        c.fill(c.stroke([(29, 64), (66, 64)], 15), WHITE)
        c.fill(c.stroke([(20, 44), (20, 62)], 10), WHITE)

    def throw(c):
        person(c, 28, 38, 0)
        arrow(c, arc(50, 50, 30, 215, 385))

    def smash(c):
        c.fill(c.polygon([(48 + math.sin(i * math.pi / 8) * (19 if i % 2 else 40), 48 - math.cos(i * math.pi / 8) * (19 if i % 2 else 40)) for i in range(16)]) - 1, WHITE)
        c.erase(c.circle(10, 48, 48))

    def kick(c):  # a boot
        c.fill(c.polygon([(30, 12), (54, 12), (54, 50), (80, 60), (82, 76), (30, 76)]) - 3, WHITE)
        c.erase(c.stroke([(30, 68), (84, 68)], 3.5))

    def choke(c):
        c.fill(c.circle(12, 48, 24), WHITE)
        c.fill(c.stroke([(48, 40), (48, 84)], 16), WHITE)
        for way in (-1, 1):
            c.erase(c.stroke([(48 + 40 * way, 52), (48 + 9 * way, 43)], 18))
            c.fill(c.stroke([(48 + 40 * way, 52), (48 + 9 * way, 43)], 11), WHITE)

    def weapon(c):  # a folding chair
        for points in ([(34, 12), (64, 84)], [(62, 46), (30, 84)], [(34, 12), (56, 12)], [(56, 12), (66, 46)], [(44, 46), (72, 46)]):
            c.fill(c.stroke(points, 8), WHITE)

    def table(c):
        for points in ([(12, 32), (84, 32)], [(24, 36), (38, 78)], [(72, 36), (58, 78)], [(30, 58), (66, 58)]):
            c.fill(c.stroke(points, 9), WHITE)

    def steal(c):  # a mask
        c.fill(np.maximum(np.abs(c.x - 48) - 36, np.abs(c.y - 46 - 0.004 * (c.x - 48) ** 2) - 15) - 3, WHITE)
        for x in (33, 63):
            c.erase(c.stroke([(x - 5, 48), (x + 5, 48)], 11))

    for name, draw in {"Aerial": aerial, "Hold": hold, "Strike": strike, "Throw": throw, "Smash": smash, "Kick": kick, "Choke": choke, "ModWeapon": weapon, "ModTable": table, "Steal": steal}.items():
        icon(name, draw)


def abilities():
    """The icons of what an active ability changes, in white: the game gives them their colour."""
    def icon(name, draw):
        canvas = Canvas(64, 64)
        draw(canvas)
        sprite("Ability" + name, canvas)

    def lines(c, *strokes, width=7):
        for points in strokes:
            c.fill(c.stroke(list(points), width), WHITE)

    def drop(c, x, y, size):
        c.fill(np.minimum(c.circle(size, x, y), c.polygon([(x, y - 2.3 * size), (x + 0.9 * size, y - 0.45 * size), (x - 0.9 * size, y - 0.45 * size)])), WHITE)

    def damage(c):  # a fist
        for x in (18, 27, 36, 45):
            c.fill(c.stroke([(x, 20), (x, 31)], 8), WHITE)
        lines(c, [(20, 42), (44, 42)], width=11)
        lines(c, [(12, 28), (12, 40)])

    def critical(c):
        c.fill(c.polygon([(32 + math.sin(i * math.pi / 8) * (13 if i % 2 else 28), 32 - math.cos(i * math.pi / 8) * (13 if i % 2 else 28)) for i in range(16)]) - 0.5, WHITE)
        c.erase(c.circle(6, 32, 32))

    def energy(c):
        c.fill(c.polygon([(38, 6), (14, 36), (29, 36), (24, 58), (50, 26), (34, 26)]) - 1, WHITE)

    def chance(c):  # a die
        c.fill(c.rounded(9, 7), WHITE)
        for x, y in ((21, 21), (43, 21), (32, 32), (21, 43), (43, 43)):
            c.erase(c.circle(4.5, x, y))

    def block(c):
        outline = [(32, 7), (54, 15), (52, 36), (32, 57), (12, 36), (10, 15)]
        c.fill(c.polygon(outline) - 1, WHITE)
        c.erase(np.abs(c.polygon(outline) + 8) - 1.8)

    def pin(c):  # one wrestler lies on the other
        for x, y, end in ((14, 47, 54), (24, 28, 52)):
            c.fill(c.circle(7, x, y), WHITE)
            lines(c, [(x + 14, y), (end, y)], width=11)

    def health(c):
        lines(c, [(32, 12), (32, 52)], [(12, 32), (52, 32)], width=15)

    def bleed(c):
        drop(c, 25, 40, 14)
        drop(c, 48, 27, 8)

    def reversal(c):  # two arrows, each after the other
        for way in (-1, 1):
            bow = [(32 + way * 21 * math.cos(a), 32 + way * 21 * math.sin(a)) for a in np.linspace(-2.5, -0.35, 12)]
            lines(c, bow)
            x, y = bow[-1]
            c.fill(c.polygon([(x - way * 12, y), (x + way * 11, y - way * 3), (x + way * 2, y + way * 13)]) - 0.5, WHITE)

    def stun(c):  # stars
        for x, y, size in ((23, 38, 0.62), (46, 19, 0.42)):
            c.fill(c.polygon([(x + (a - 32) * size, y + (b - 35) * size) for a, b in star_points(64, 30, 13)]) - 0.5, WHITE)

    def other(c):
        c.line(c.circle(26), 6, WHITE)
        c.fill(c.polygon([(32, 17), (47, 32), (32, 47), (17, 32)]) - 0.5, WHITE)

    for name, draw in {"Damage": damage, "Critical": critical, "Energy": energy, "Random": chance, "Block": block, "Pin": pin, "Health": health, "Bleed": bleed, "Reversal": reversal, "Stun": stun, "Other": other}.items():
        icon(name, draw)


# --- The results of a match

def belts():
    """A champion's belt, on black leather for men and on white for women."""
    for name, leather in {"BeltKravix": ((44, 44, 58), (14, 14, 22)), "BeltKravixF": ((250, 250, 255), (190, 196, 214))}.items():
        c = Canvas(460, 168)
        middle = 84 + ((c.x - 230) / 230) ** 2 * 14  # the middle hangs a little
        strap = np.maximum(np.abs(c.y - middle) - 40 + np.abs(c.x - 230) / 12, np.abs(c.x - 230) - 224)
        c.fill(strap, BLACK)
        c.fill(strap + 3, leather)
        c.line(strap + 8, 1.5, GOLD, 0.7)
        for side in (-1, 1):
            for away, size in ((118, 33), (178, 24)):
                x = 230 + side * away
                plate = c.circle(size, x, 84 + (away / 230) ** 2 * 14)
                metal(c, plate)
                c.fill(c.polygon([(x + (px - 32) * size / 46, y - 32 * size / 46 + 84 + (away / 230) ** 2 * 14) for px, y in
                                  ((a, b * size / 46) for a, b in star_points(64, 30, 13))]), CRIMSON)
        shield = c.polygon([(230 - 74, 20), (230 + 74, 20), (230 + 86, 84), (230 + 56, 136), (230, 158), (230 - 56, 136), (230 - 86, 84)]) - 4
        metal(c, shield)
        c.fill(shield + 13, ((200, 26, 52), (110, 10, 30)))
        c.line(shield + 13, 2.5, GOLD_LIGHT)
        letter = np.minimum(c.stroke([(212, 50), (212, 118)], 13), c.stroke([(250, 50), (218, 84), (250, 118)], 13))
        c.fill(letter - 2.5, BLACK, 0.5)
        c.fill(letter, GOLD_LIGHT)
        sprite(name, c)


def metal(canvas, distance):
    """Gold with a bright rim."""
    canvas.fill(distance - 3, BLACK, 0.8)
    canvas.fill(distance, ((255, 236, 160), (190, 120, 20)))
    canvas.line(distance + 3, 2, (255, 250, 220))


# --- What is printed on keys and gamepads

def buttons_in_hand():
    cap = Canvas(44, 44)
    cap.fill(cap.rounded(9), (8, 12, 28), 0.92)
    cap.line(cap.rounded(9), 2, WHITE, 0.85)
    sprite("KeyCap", cap, 14)

    def sign(name, draw):
        canvas = Canvas(40, 40)
        draw(canvas)
        sprite("Pad" + name, canvas)

    triangle = [(20, 7), (34, 31), (6, 31), (20, 7)]
    square = [(8, 8), (32, 8), (32, 32), (8, 32), (8, 8)]
    sign("Cross", lambda c: [c.fill(c.stroke(line, 5), WHITE) for line in ([(8, 8), (32, 32)], [(32, 8), (8, 32)])])
    sign("Circle", lambda c: c.line(c.circle(15.5), 5, WHITE))
    sign("Square", lambda c: c.fill(c.stroke(square, 4.5), WHITE))
    sign("Triangle", lambda c: c.fill(c.stroke(triangle, 4.5), WHITE))
    gestures()
    whole_pad()


def gestures():
    """What a finger or the mouse does: a touch is a dot, a longer one has a ring, a swipe draws an arrow."""
    def sign(name, *shapes):
        canvas = Canvas(40, 40)
        for shape in shapes:
            canvas.fill(shape(canvas), WHITE)
        sprite("Gesture" + name, canvas)

    def arrow(turn):
        return lambda c: np.minimum(c.stroke([turn(8, 20), turn(33, 20)], 5), c.stroke([turn(23, 9), turn(34, 20), turn(23, 31)], 5))

    def ring(c):
        return np.abs(c.circle(15)) - 2

    def screen(c):
        return c.stroke([(4, 8), (36, 8), (36, 32), (4, 32), (4, 8)], 3)

    sign("Tap", lambda c: c.circle(8))
    sign("Hold", lambda c: c.circle(8), ring)
    sign("Right", arrow(lambda x, y: (x, y)))
    sign("Left", arrow(lambda x, y: (40 - x, y)))
    sign("Up", arrow(lambda x, y: (y, 40 - x)))
    sign("Edge", screen, lambda c: c.stroke([(8, 12), (8, 28)], 9))


def whole_pad():
    """A gamepad from above. The labels of its buttons are separate."""
    pad = Canvas(320, 250)
    grips = [pad.stroke([(160 - side * 82, 124), (160 - side * 106, 204)], 68) for side in (-1, 1)]
    body = np.minimum.reduce([pad.stroke([(86, 116), (234, 116)], 122), pad.stroke([(110, 140), (210, 140)], 100), *grips])
    for x in (82, 238):
        # the trigger, and the shoulder button in front of it
        pad.fill(pad.stroke([(x - 24, 20), (x + 24, 20)], 22), NAVY_LIGHT)
        pad.fill(pad.stroke([(x - 26, 47), (x + 26, 47)], 24), STEEL)
    pad.fill(body, (NAVY_LIGHT, NAVY))
    pad.line(body, 3, STEEL)
    for x, y in ((238, 84), (238, 134), (213, 109), (263, 109)):
        pad.fill(pad.circle(15, x, y), NAVY_DARK)
    for x in (142, 178):
        pad.fill(pad.stroke([(x - 5, 92), (x + 5, 92)], 9), NAVY_DARK)
    stick_on(pad, 194, 156)
    sprite("Gamepad", pad)

    stick = Canvas(52, 52)
    stick_on(stick, 26, 26)
    sprite("GamepadStick", stick)
    cross = Canvas(52, 52)
    arms = np.minimum(cross.stroke([(12, 26), (40, 26)], 16), cross.stroke([(26, 12), (26, 40)], 16))
    cross.fill(arms, NAVY_DARK)
    cross.line(arms, 2, STEEL)
    sprite("GamepadCross", cross)


def stick_on(canvas, x, y):
    canvas.fill(canvas.circle(23, x, y), NAVY_DARK)
    canvas.line(canvas.circle(17, x, y), 3, STEEL)


def chances():
    """Signs before a fight: which side is stronger, and whose class has the advantage."""
    arc = Canvas(240, 128)
    ring = np.maximum(arc.circle(112, 120, 118), -arc.circle(78, 120, 118))
    ring = np.maximum(ring, arc.y - 118)
    arc.fill(ring, (8, 12, 30), 0.9)
    inner = ring + 6
    part = np.clip((arc.x - 40) / 160, 0.0, 1.0)
    for color, share in (((70, 130, 255), 1.0), ((230, 232, 245), np.clip(1.0 - np.abs(part - 0.5) * 3.0, 0, 1)), ((255, 64, 64), np.clip(part * 3.0 - 2.0, 0, 1))):
        arc.paint(np.clip(0.5 - inner * SCALE, 0, 1) * share, color)
    arc.line(ring, 2, (170, 186, 230), 0.8)
    sprite("MeterArc", arc)
    needle = Canvas(36, 120)
    hand = np.minimum(needle.polygon([(18, 4), (25, 100), (11, 100)]), needle.circle(13, 18, 103))
    needle.fill(hand - 2.5, BLACK, 0.7)
    needle.fill(hand, ((255, 255, 255), (214, 220, 240)))
    needle.fill(needle.circle(5, 18, 103), NAVY)
    sprite("MeterNeedle", needle)
    for name, turn in (("ClassAdvantageUp", 1), ("ClassAdvantageDown", -1)):
        sign = Canvas(44, 44)
        points = [(22, 5), (39, 22), (29, 22), (29, 39), (15, 39), (15, 22), (5, 22)]
        shape = sign.polygon([(x, y if turn > 0 else 44 - y) for x, y in points])
        sign.fill(shape - 2.5, BLACK, 0.6)
        sign.fill(shape, WHITE)
        sprite(name, sign)


def pack(width):
    """Places the sprites in rows, the highest first. Returns the picture and each sprite's place."""
    places, x, y, row = {}, SPACE, SPACE, 0
    for name, (image, _, edges_repeat) in sorted(SPRITES.items(), key=lambda item: (-item[1][0].shape[0], item[0])):
        high, wide = image.shape[:2]
        if x + wide + SPACE > width:
            x, y, row = SPACE, y + row + SPACE, 0
        places[name] = (x, y, wide, high)
        # Leaves more space beside sprites that repeat at their edges: these would show beside a neighbour where both
        # are drawn small.
        x, row = x + wide + SPACE * (3 if edges_repeat else 1), max(row, high)
    sheet = np.zeros((y + row + SPACE, width, 4), dtype=np.uint8)
    for name, (x, y, wide, high) in places.items():
        image, _, edges_repeat = SPRITES[name]
        near = SPACE // 2
        around = np.pad(image, ((near, near), (near, near), (0, 0)), mode="edge")
        if not edges_repeat:
            around[:near, :, 3] = around[-near:, :, 3] = around[:, :near, 3] = around[:, -near:, 3] = 0
        sheet[y - near:y + high + near, x - near:x + wide + near] = around
    return sheet, places


def bars():
    """Health and energy bars, whose inner ends lean outwards. Those of the right side are mirrored."""
    for name, height in (("Health", 54), ("Energy", 30)):
        back = Canvas(96, height)
        lean = height * 0.4
        def slanted(c, inset):
            return c.polygon([(inset, inset), (95 - inset * 1.4, inset), (95 - lean - inset * 0.7, height - inset), (inset, height - inset)])
        back.fill(slanted(back, 1), ((14, 20, 44), (5, 8, 22)), 0.94)
        back.line(slanted(back, 1), 2.5, ((232, 238, 252), (120, 136, 176)))
        sprite(name + "Back", back, (8, 0, 40, 0))
        fill = Canvas(96, height)
        shape = slanted(fill, 5)
        fill.fill(shape, ((255, 255, 255), (186, 186, 186)))
        fill.fill(np.maximum(shape, fill.y - height * 0.42), WHITE, 0.55)
        fill.fill(np.maximum(shape, height * 0.8 - fill.y), BLACK, 0.16)
        sprite(name + "Fill", fill, (10, 0, 44, 0))


def links():
    """The kinds of connection between two devices."""
    wifi = Canvas(128, 128)
    below = np.abs(wifi.x - 64) * 0.86 + wifi.y - 104  # the quarter that opens upwards
    wifi.fill(wifi.circle(11, 64, 98), WHITE)
    for radius in (31, 53, 75):
        wifi.fill(np.maximum(np.abs(wifi.circle(radius, 64, 98)) - 6, below), WHITE)
    sprite("IconWifi", wifi)
    bluetooth = Canvas(128, 128)
    bluetooth.fill(bluetooth.stroke([(36, 40), (90, 88), (64, 114), (64, 14), (90, 40), (36, 88)], 11), WHITE)
    sprite("IconBluetooth", bluetooth)


def teacher():
    """A gloved hand that points. Its fingertip is in the middle of the top edge."""
    hand = Canvas(118, 132)
    finger, folded = hand.stroke([(46, 22), (50, 82)], 23), [hand.stroke([(x, 62 + x * 0.08), (x + 1, 92)], 20) for x in (66, 82, 96)]
    palm = np.minimum(hand.polygon([(38, 72), (102, 78), (96, 112), (86, 124), (52, 124), (40, 106)]) - 3, hand.stroke([(22, 76), (44, 104)], 20))
    shape = np.minimum.reduce([finger, palm, *folded])
    hand.fill(shape - 4, (10, 16, 40))
    hand.fill(shape, (WHITE, (214, 222, 244)))
    for fold in folded:
        hand.fill(np.maximum(np.abs(fold) - 1.2, shape + 3), (120, 134, 176), 0.8)
    cuff = hand.polygon([(50, 114), (90, 114), (88, 127), (52, 127)])
    hand.fill(cuff, (GOLD_LIGHT, GOLD))
    sprite("Hand", hand)


ATLASES = {
    "Theme": (panels, buttons, frames, controls, signs, material),
    "Fight": (classes, specials, abilities, bars),
    "Controller": (buttons_in_hand,),
    "Results": (belts,),
    "Team": (chances,),
    "Links": (links,),
    "Lessons": (teacher,),
}


# sprites that are mirrored for languages written from right to left
DIRECTED = ("BubbleTip", "FadeRight", "IconArrow", "IconBack", "IconUnknown", "MeterArc")


def load(atlas):
    """Takes all sprites of an atlas as they are, so that some can be drawn again."""
    sheet = np.asarray(Image.open(OUT / f"{atlas}.png").convert("RGBA"))
    for name, value in json.loads((OUT / f"{atlas}.json").read_text())["sprites"].items():
        if isinstance(value, dict):
            x, y, wide, high = value["rect"]
            SPRITES[name] = sheet[y:y + high, x:x + wide], value.get("border", [0] * 4), False


def save(atlas, others=None):
    """Writes all sprites that were drawn, and other names for some of them."""
    sheet, places = pack(1024)
    OUT.mkdir(parents=True, exist_ok=True)
    Image.fromarray(sheet).save(OUT / f"{atlas}.png", optimize=True)
    sprites = {}
    for name in sorted(SPRITES):
        sprites[name] = {"rect": places[name]}
        x, y, wide, high = places[name]
        if sheet[y:y + high, x:x + wide].min() == 255:
            sprites[name]["isPlain"] = True  # drawn without a picture, which takes less time
        if any(SPRITES[name][1]):
            left, bottom, right, top = sprites[name]["border"] = SPRITES[name][1]
            middle = sheet[y + top:y + high - bottom, x + left:x + wide - right, 3]
            if middle.size and not middle.any():
                sprites[name]["isHollow"] = True
        if name in DIRECTED:
            sprites[name]["isDirected"] = True
    sprites |= dict(sorted((others or {}).items()))
    lines = ",\n".join(f"    {json.dumps(name)}: {json.dumps(value)}" for name, value in sprites.items())
    (OUT / f"{atlas}.json").write_text(f'{{\n  "pixelsPerUnit": {SCALE},\n  "sprites": {{\n{lines}\n  }}\n}}\n')


def main():
    for atlas, draws in ATLASES.items():
        SPRITES.clear()
        for draw in draws:
            draw()
        save(atlas)


if __name__ == "__main__":
    main()
