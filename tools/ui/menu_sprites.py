#!/usr/bin/env python3
"""Draws the menus' atlas. sprites.py explains how to run it and what a canvas can do. card_sprites.py draws the cards of
wrestlers, and tools/art/items.py what the player can own."""
import math

import numpy as np

import sprites
from sprites import SECTIONS, STEEL, WHITE, Canvas, dyed, sprite, star_points

INK = (8, 13, 34)  # colour of the line around everything
PURPLE, ORANGE = (150, 84, 214), (232, 112, 34)


def lighter(color, by=60):
    return tuple(min(value + by, 255) for value in color)


def solid(canvas, distance, color, edge=3.5):
    """A part with round edges and a thin dark line around it."""
    canvas.fill(distance - 0.7 * edge, INK)
    return rounded(canvas, distance, color)


def rounded(canvas, distance, color, bend=9.0):
    """A part whose edges are round, `bend` units wide. The light comes from the upper left, as on the figures."""
    slope_y, slope_x = np.gradient(distance, 1 / sprites.SCALE)
    away = np.clip(1 + distance / bend, 0, 1) ** 1.5 / np.maximum(np.hypot(slope_x, slope_y), 1e-3)
    across, down = slope_x * away, slope_y * away
    towards = np.sqrt(np.clip(1 - across ** 2 - down ** 2, 0, 1))
    light = np.clip(-0.42 * across - 0.62 * down + 0.66 * towards, 0, 1)
    shine = np.clip(-0.24 * across - 0.38 * down + 0.89 * towards, 0, 1) ** 40
    part = (canvas.y / canvas.height)[..., None]
    base = np.array(lighter(color, 40), float) * (1 - part) + np.array(color, float) * part
    lit = base * (0.34 + 1.0 * light)[..., None] + 70 * (shine * (away > 0.02))[..., None]
    return canvas.fill(distance, np.clip(lit, 0, 255))


def box(canvas, x, y, half_width, half_height, radius=4):
    return np.hypot(np.maximum(np.abs(canvas.x - x) - half_width + radius, 0), np.maximum(np.abs(canvas.y - y) - half_height + radius, 0)) - radius


# --- The bar at the bottom

def navigation():
    def plates(off_name, off_colors, line, on_name, on_colors, edge):
        off = Canvas(64, 112)
        off.paint(np.ones_like(off.x), off_colors, 0.94)
        off.fill(np.abs(off.x) - 1, line, 0.22)
        off.fill(off.y - 2.5, line, 0.4)
        sprite(off_name, off, (6, 8, 6, 8), edges_repeat=True)
        on = Canvas(64, 112)
        on.paint(np.ones_like(on.x), on_colors)
        on.fill(on.y - 6, edge)
        sprite(on_name, on, (6, 8, 6, 8), edges_repeat=True)

    for section, (*_, accent) in SECTIONS.items():
        end = f".{section}" if section else ""
        plates("NavButtonOff" + end, dyed(((16, 26, 64), (7, 12, 34)), section), dyed(STEEL, section),
               "NavButtonOnYellow" + end, tuple(tuple(int(channel * part) for channel in accent) for part in (0.8, 0.4)), accent)
    plates("NavButtonOffHalloween", ((44, 16, 62), (20, 7, 32)), PURPLE, "NavButtonOnHalloween", ((158, 84, 224), (84, 30, 128)), ((255, 190, 110), ORANGE))

    def candle(c):
        solid(c, box(c, 32, 47, 9, 15, 4), (244, 226, 196))
        c.glow(np.hypot((c.x - 32) * 1.6, c.y - 20) - 5, 16, ORANGE, 0.5)
        flame = np.hypot((c.x - 32) * (1.7 + (c.y < 21) * 0.9), c.y - 21) - 9
        c.fill(flame, ((255, 240, 170), ORANGE))
    lit = Canvas(64, 64)
    candle(lit)
    sprite("ThemeCandle", lit)

    def icon(name, draw):
        canvas = Canvas(64, 64)
        draw(canvas)
        sprite("Nav" + name, canvas)

    def home(c):
        c.fill(c.polygon([(32, 9), (57, 31), (50, 31), (50, 54), (14, 54), (14, 31), (7, 31)]) - 1.5, WHITE)
        c.erase(box(c, 32, 47, 6, 9, 2))

    def squad(c):
        for x, y, size in ((15, 27, 0.8), (49, 27, 0.8), (32, 22, 1.0)):
            c.erase(np.minimum(c.circle(9.5 * size + 3, x, y), np.maximum(c.circle(17 * size + 3, x, y + 29 * size), c.y - 57)))
            c.fill(c.circle(9.5 * size, x, y), WHITE)
            c.fill(np.maximum(c.circle(17 * size, x, y + 29 * size), c.y - 54), WHITE)

    def story(c):  # an open book
        for way in (-1, 1):
            page = [(32 + 2 * way, 17), (32 + 14 * way, 11), (32 + 26 * way, 14), (32 + 26 * way, 47), (32 + 14 * way, 45), (32 + 2 * way, 52)]
            c.fill(c.polygon(page) - 1, WHITE)

    def versus(c):  # two gloves that meet
        for way in (-1, 1):
            c.fill(c.circle(12.5, 32 + 13.5 * way, 32), WHITE)
            c.fill(c.stroke([(32 + 16 * way, 36), (32 + 27 * way, 50)], 12), WHITE)
            c.erase(c.stroke([(32 + 18 * way, 45), (32 + 29 * way, 39)], 3))
        for angle in (-50, -90, -130):
            way = (math.cos(math.radians(angle)), math.sin(math.radians(angle)))
            c.fill(c.stroke([(32 + way[0] * 16, 26 + way[1] * 7), (32 + way[0] * 24, 26 + way[1] * 17)], 4.5), WHITE)

    def events(c):
        c.fill(box(c, 32, 35, 24, 21, 5), WHITE)
        for x in (20, 44):
            c.fill(c.stroke([(x, 9), (x, 18)], 6.5), WHITE)
        c.erase(np.maximum(np.abs(c.y - 25) - 1.6, np.abs(c.x - 32) - 24))
        c.erase(c.polygon([(x * 0.4 + 19.2, y * 0.4 + 27) for x, y in star_points(64, 29, 13)]) - 0.5)

    def alliance(c):
        c.fill(c.polygon([(32, 8), (55, 16), (52, 38), (32, 57), (12, 38), (9, 16)]) - 1, WHITE)
        c.erase(c.stroke([(21, 32), (29, 40), (44, 23)], 6))

    def championship(c):  # a cage
        c.line(box(c, 32, 32, 24, 24, 4), 4, WHITE)
        for x in (23, 32, 41):
            c.fill(c.stroke([(x, 12), (x, 52)], 2), WHITE)
        c.fill(c.stroke([(10, 32), (54, 32)], 2), WHITE)

    def loot(c):
        c.fill(np.maximum(box(c, 32, 32, 25, 21, 7), c.y - 27), WHITE)
        c.fill(np.maximum(box(c, 32, 32, 25, 21, 5), 31 - c.y), WHITE)
        c.erase(box(c, 32, 31, 7, 8, 2))
        c.fill(box(c, 32, 31, 4, 5, 1), WHITE)

    def store(c):
        c.fill(c.polygon([(11, 22), (53, 22), (57, 55), (7, 55)]) - 1.5, WHITE)
        c.line(np.maximum(c.circle(13, 32, 21), c.y - 26), 4.5, WHITE)
        c.erase(c.polygon([(x * 0.42 + 18.6, y * 0.42 + 25) for x, y in star_points(64, 29, 13)]))

    for name, draw in {"Home": home, "Squad": squad, "Story": story, "Versus": versus, "Events": events, "Alliance": alliance,
                       "Championship": championship, "Loot": loot, "Store": store}.items():
        icon(name, draw)


# --- Small things of all menus

def details():
    pill = Canvas(64, 56)
    pill.fill(pill.plate((0, 14, 0, 14)), (7, 12, 34), 0.86)
    pill.line(pill.plate((0, 14, 0, 14)), 1.5, STEEL, 0.5)
    sprite("Pill", pill, (22, 22, 22, 22))
    bubble = Canvas(64, 64)
    bubble.fill(bubble.rounded(12), WHITE)
    bubble.fill(bubble.rounded(10, 2.5), (14, 22, 52))
    sprite("Bubble", bubble, 20)
    tip = Canvas(40, 40)  # a speech bubble's tip, which points to the left
    tip.fill(tip.polygon([(4, 20), (28, 5), (28, 35)]) - 1, WHITE)
    sprite("BubbleTip", tip)
    dot = Canvas(24, 24)
    dot.fill(dot.circle(10), WHITE)
    sprite("Dot", dot)
    rays = Canvas(256, 256)
    angle = np.arctan2(rays.y - 128, rays.x - 128)
    away = np.hypot(rays.x - 128, rays.y - 128)
    # soft at their sides, since pages draw them up to eight times as large, and a plain glow where they would meet
    def smooth(part):
        part = np.clip(part, 0, 1)
        return part * part * (3 - 2 * part)
    light, apart = smooth(np.sin(angle * 12) * 0.75 + 0.45), smooth(away / 48)
    rays.paint((0.85 + (light - 0.85) * apart) * smooth(1 - away / 126), WHITE)
    sprite("Rays", rays)
    person = Canvas(64, 64)
    person.fill(person.circle(12, 32, 21), WHITE)
    person.fill(np.maximum(person.circle(23, 32, 58), person.y - 54), WHITE)
    sprite("IconPlayer", person)
    music = Canvas(64, 64)
    for x, y in ((20, 47), (46, 42)):
        music.fill(music.circle(8, x, y), WHITE)
    for line in ([(26, 47), (26, 17)], [(52, 42), (52, 12)], [(26, 17), (52, 12)]):
        music.fill(music.stroke(line, 6), WHITE)
    sprite("IconMusic", music)
    sound = Canvas(64, 64)
    sound.fill(sound.polygon([(8, 24), (19, 24), (33, 11), (33, 53), (19, 40), (8, 40)]) - 1, WHITE)
    for radius in (13, 23):
        sound.fill(np.maximum(np.abs(sound.circle(radius, 33, 32)) - 2.8, 39 - sound.x + np.abs(sound.y - 32) * 0.2), WHITE)
    sprite("IconSound", sound)
    mail = Canvas(64, 64)
    mail.fill(box(mail, 32, 33, 26, 19, 5), WHITE)
    mail.erase(mail.stroke([(8, 20), (32, 38), (56, 20)], 4.5))
    sprite("IconMail", mail)
    aim = Canvas(64, 64)
    aim.line(aim.circle(25), 6, WHITE)
    aim.line(aim.circle(13), 5, WHITE)
    aim.fill(aim.circle(4.5), WHITE)
    sprite("IconObjectives", aim)
    cup = Canvas(64, 64)
    cup.fill(cup.polygon([(17, 9), (47, 9), (43, 33), (36, 40), (28, 40), (21, 33)]) - 1, WHITE)
    for way in (-1, 1):
        cup.line(cup.circle(9, 32 + 17 * way, 20), 4.5, WHITE)
    cup.fill(cup.stroke([(32, 38), (32, 49)], 6), WHITE)
    cup.fill(box(cup, 32, 52, 14, 4, 2), WHITE)
    sprite("IconCollection", cup)


def make(atlas, draws, others=None):
    sprites.SPRITES.clear()
    for draw in draws:
        draw()
    sprites.save(atlas, others)


if __name__ == "__main__":
    make("Menu", (navigation, details))
