#!/usr/bin/env python3
"""Draws the menus' atlases, Menu and Items. sprites.py explains how to run it and what a canvas can do. card_sprites.py
draws the cards of wrestlers."""
import json
import math

import numpy as np

import sprites
from sprites import CRIMSON, GOLD, GOLD_LIGHT, SECTIONS, STEEL, WHITE, Canvas, dyed, sprite, star_points

INK = (8, 13, 34)  # colour of the line around everything
GREEN, BLUE, PURPLE, ORANGE, TEAL = (52, 178, 96), (48, 140, 232), (150, 84, 214), (232, 112, 34), (40, 170, 176)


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


def scaled(points, size, x=0.0, y=0.0):
    return [(px * size + x, py * size + y) for px, py in points]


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
    rays.paint(np.clip(np.sin(angle * 12) * 6 + 0.5, 0, 1) * np.clip(1 - away / 126, 0, 1), WHITE)
    sprite("Rays", rays)
    crown = Canvas(64, 64)
    solid(crown, crown.polygon([(8, 20), (21, 32), (32, 12), (43, 32), (56, 20), (51, 50), (13, 50)]), GOLD)
    sprite("IconVIPPoints", crown)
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


# --- What the player owns

def coin(name, rim, face, draw):
    c = Canvas(96, 96)
    solid(c, c.circle(42.5), lighter(rim, 20), 2.5)
    c.fill(c.circle(34.5), rim)
    rounded(c, c.circle(33.5), face, 14)
    draw(c, rim)
    c.fill(np.maximum(c.circle(41), c.x + c.y - 66), WHITE, 0.2)
    sprite(name, c)


def currencies():
    def star(c, ink):
        c.fill(c.polygon([(x * 0.8 + 22.4, y * 0.8 + 21) for x, y in star_points(64, 29, 13)]) - 1, ink)
    coin("IconGold", (176, 98, 8), (246, 176, 34), star)

    cash = Canvas(96, 96)
    for i, tilt in enumerate((10, 4, -2)):
        y = 62 - i * 14
        note = [(10, y - 12 + tilt), (86, y - 12 - tilt), (86, y + 12 - tilt), (10, y + 12 + tilt)]
        solid(cash, cash.polygon(note) - 2, (38, 150, 84))
        cash.fill(np.abs(cash.polygon(note) + 4) - 1, (190, 240, 200), 0.7)
    cash.fill(cash.circle(8, 48, 34), (210, 250, 216))
    sprite("IconCash", cash)

    def hands(c, ink):
        for x in (38, 58):
            c.line(c.circle(14, x, 48), 6, ink)
    coin("IconCurrencyAlliance", (28, 84, 170), (86, 160, 244), hands)

    def mic(c, ink):
        c.fill(c.circle(11, 55, 37), ink)
        c.fill(c.stroke([(48, 46), (33, 64)], 8), ink)
    coin("IconCurrencyMic", (110, 118, 140), (206, 214, 232), mic)

    def fist(c, ink):
        for x in (35, 43.5, 52, 60.5):
            c.fill(c.stroke([(x, 37), (x, 48)], 7.5), ink)
        c.fill(c.stroke([(36, 57), (60, 57)], 10), ink)
    coin("IconRespect", (150, 28, 44), (232, 78, 88), fist)

    def turn(c, ink):
        c.fill(np.maximum(np.abs(c.circle(17)) - 4, np.minimum(c.x - 52, c.y - 48)), ink)
        c.fill(c.polygon([(48, 22), (66, 32), (48, 42)]), ink)
    coin("IconTalentResetToken", (90, 50, 150), (170, 120, 232), turn)
    for i, color in enumerate(((204, 60, 140), (40, 150, 160), (216, 110, 30), (100, 150, 40), (70, 90, 200), (150, 70, 200))):
        coin("IconSpecial" + (str(i + 1) if i else ""), tuple(v // 2 for v in color), color, star)

    energy = Canvas(96, 96)
    solid(energy, energy.polygon([(56, 6), (18, 54), (43, 54), (36, 90), (78, 38), (52, 38)]) - 2, GOLD)
    sprite("IconStaminaSmall", energy)
    other = Canvas(96, 96)
    solid(other, other.polygon([(56, 6), (18, 54), (43, 54), (36, 90), (78, 38), (52, 38)]) - 2, BLUE)
    sprite("IconStaminaAlliance", other)

    def token(name, color, draw):
        c = Canvas(96, 96)
        solid(c, c.polygon([(48, 6), (85, 27), (85, 69), (48, 90), (11, 69), (11, 27)]) - 1, color)
        c.line(c.polygon([(48, 6), (85, 27), (85, 69), (48, 90), (11, 69), (11, 27)]) + 6, 2.5, WHITE, 0.5)
        draw(c)
        sprite(name, c)

    def letters(c):  # "XP"
        for line in ([(27, 36), (43, 62)], [(43, 36), (27, 62)], [(54, 36), (54, 62)]):
            c.fill(c.stroke(line, 6.5), WHITE)
        c.line(np.maximum(c.circle(10.5, 59, 44), 54 - c.x), 5.5, WHITE)
    token("IconXP", (40, 110, 220), letters)
    token("IconToken", (196, 140, 24), lambda c: c.fill(c.polygon([(x * 0.85 + 20.8, y * 0.85 + 19) for x, y in star_points(64, 29, 13)]), WHITE))
    token("IconTalentPoint", (130, 64, 204), lambda c: [c.fill(c.stroke(line, 7), WHITE) for line in ([(48, 28), (48, 68)], [(28, 48), (68, 48)])])
    token("IconLoyalty", (30, 130, 150), lambda c: c.fill(c.stroke([(30, 48), (43, 61), (67, 35)], 8), WHITE))


def goods():
    def item(name, draw, *args):
        canvas = Canvas(96, 96)
        draw(canvas, *args)
        sprite(name, canvas)

    def none(c):
        c.line(box(c, 48, 48, 34, 34, 8), 4, STEEL, 0.5)

    def weights(c):  # pale, so that the game can give it a colour
        solid(c, c.stroke([(20, 48), (76, 48)], 9), (214, 214, 214), 3)
        for x, high in ((16, 18), (27, 27), (69, 27), (80, 18)):
            solid(c, box(c, x, 48, 5.8, high, 3), (214, 214, 214), 3)

    def belt(c):
        solid(c, box(c, 48, 50, 42, 13, 5), (100, 100, 112))
        solid(c, c.polygon([(48, 16), (76, 32), (76, 68), (48, 84), (20, 68), (20, 32)]) + 2.5, (210, 210, 210))
        c.fill(c.polygon([(x * 0.66 + 26.9, y * 0.66 + 27) for x, y in star_points(64, 29, 13)]), INK, 0.75)

    def kit(c, color, sign):
        solid(c, np.maximum(np.abs(box(c, 48, 24, 15, 10, 5)) - 2.5, c.y - 30), (200, 206, 220), 3)
        solid(c, box(c, 48, 54, 38, 29, 8), (226, 232, 242))
        c.fill(c.circle(20, 48, 54), color)
        sign(c)

    def cross(c):
        for line in ([(48, 43), (48, 65)], [(37, 54), (59, 54)]):
            c.fill(c.stroke(line, 7.5), WHITE)

    def bolt(c):
        c.fill(c.polygon([(52, 39), (37, 57), (46, 57), (43, 70), (59, 50), (50, 50)]) - 1, WHITE)

    def tin(c, color):
        solid(c, box(c, 48, 52, 22, 34, 8), color)

    def can(c, color, sign):
        tin(c, color)
        label(c, sign)

    def label(c, sign):
        c.fill(box(c, 48, 17, 17, 4, 2), (214, 220, 232))
        c.fill(np.maximum(box(c, 48, 52, 22, 34, 8), np.abs(c.y - 54) - 16), INK, 0.55)
        c.fill(np.maximum(box(c, 48, 52, 20, 32, 8), np.abs(c.x - 35) - 3), WHITE, 0.35)
        sign(c)

    def up(c):
        for y in (60, 50):
            c.fill(c.stroke([(37, y), (48, y - 10), (59, y)], 6), WHITE)

    def star(c):
        c.fill(c.polygon([(x * 0.42 + 34.6, y * 0.42 + 41) for x, y in star_points(64, 29, 13)]), WHITE)

    def heart(c):
        c.fill(np.minimum(np.minimum(c.circle(7, 42, 50), c.circle(7, 54, 50)), c.polygon([(36, 53), (60, 53), (48, 67)])), WHITE)

    def fist(c):
        for x in (38, 45, 52, 59):
            c.fill(c.stroke([(x, 46), (x, 53)], 6), WHITE)
        c.fill(c.stroke([(39, 60), (57, 60)], 8), WHITE)

    def note(c):
        c.fill(box(c, 48, 54, 13, 8, 2), WHITE)
        c.erase(c.circle(3.5, 48, 54))

    def case(c):  # pale, so that the game can give it a colour
        solid(c, box(c, 48, 52, 39.5, 31.5, 8), (120, 120, 120))
        rounded(c, np.maximum(box(c, 48, 52, 39.5, 31.5, 8), c.y - 45), (214, 214, 214), 12)
        rounded(c, np.maximum(box(c, 48, 52, 39.5, 31.5, 8), 47 - c.y), (178, 178, 178))
        for x in (22, 74):  # bands
            rounded(c, np.maximum(box(c, 48, 52, 39.5, 31.5, 8), np.abs(c.x - x) - 5), (120, 120, 120), 4)
        c.fill(np.maximum(box(c, 48, 52, 39.5, 31.5, 8), np.abs(c.y - 46) - 1.2), INK)

    def lock(c):
        solid(c, box(c, 48, 47, 10, 11, 2), GOLD)
        c.fill(c.circle(3.2, 48, 45), INK)
        c.fill(c.stroke([(48, 46), (48, 52)], 3), INK)

    def seal(c):  # a seal for loot cases, on which the game writes where the case comes from
        c.fill(c.circle(19, 48, 49), INK)
        c.line(c.circle(19, 48, 49), 2.5, GOLD_LIGHT)

    def shard(c):  # pale, so that the game can give it a colour
        c.fill(c.polygon([(40, 8), (70, 24), (82, 58), (52, 88), (20, 66), (18, 30)]), INK)
        c.fill(c.polygon([(41, 13), (66, 27), (48, 48)]), WHITE)
        c.fill(c.polygon([(68, 29), (77, 56), (51, 50)]), (206, 206, 206))
        c.fill(c.polygon([(76, 59), (52, 82), (50, 53)]), (150, 150, 150))
        c.fill(c.polygon([(48, 81), (24, 64), (46, 52)]), (178, 178, 178))
        c.fill(c.polygon([(23, 60), (23, 33), (45, 49)]), (220, 220, 220))
        c.fill(c.polygon([(25, 30), (38, 14), (45, 45)]), (240, 240, 240))

    def key(c):  # pale, so that the game can give it a colour
        ring = np.abs(c.circle(14, 48, 26)) - 6
        teeth = [c.stroke([(48, y), (65, y)], 10) for y in (66, 82)]
        solid(c, np.minimum.reduce([ring, c.stroke([(48, 46), (48, 86)], 12), *teeth]), (214, 214, 214))

    def carton(c, color):
        solid(c, box(c, 48, 57, 34, 27, 4), color)
        solid(c, box(c, 48, 35, 39, 9, 3), lighter(color, 20))

    def bow(c, ribbon):
        rounded(c, np.maximum(np.abs(c.x - 48) - 6, np.abs(c.y - 55) - 29), ribbon, 5)
        for way in (-1, 1):
            solid(c, np.abs(c.circle(7, 48 + 10 * way, 19)) - 3, ribbon, 2)

    def parcel(c, color, ribbon):
        carton(c, color)
        bow(c, ribbon)

    def flame(c):
        solid(c, c.polygon([(50, 6), (74, 40), (72, 66), (48, 88), (24, 66), (24, 44), (36, 52), (38, 30)]), (210, 210, 210))
        c.fill(c.polygon([(50, 44), (60, 62), (48, 78), (37, 64)]), INK, 0.45)

    def ticket(c, color):
        solid(c, np.maximum(box(c, 48, 48, 41, 25, 5), -np.minimum(c.circle(8, 5, 48), c.circle(8, 91, 48))), color)
        for y in range(30, 70, 9):
            c.fill(c.circle(1.8, 66, y), INK, 0.6)
        c.fill(c.polygon([(x * 0.55 + 21, y * 0.55 + 29) for x, y in star_points(64, 29, 13)]), WHITE)

    def paper(c):
        solid(c, box(c, 48, 48, 29, 38, 4), (228, 220, 200))
        for y in (28, 39, 50):
            c.fill(c.stroke([(30, y), (66, y)], 3.5), INK, 0.4)
        c.fill(c.circle(9, 60, 69), CRIMSON)

    def card(c, color, is_woman):  # the card that raises a manager's rank
        solid(c, box(c, 48, 48, 30, 39, 6), color)
        c.fill(box(c, 48, 43, 22, 24, 4), lighter(color, 45))
        c.fill(np.maximum(box(c, 48, 66, 17, 16, 12), c.y - 67), INK)
        c.fill(c.circle(9, 48, 41), INK)
        if is_woman:
            c.fill(np.minimum(c.circle(6.5, 48, 27), box(c, 48, 42, 12, 9, 8)), INK)
        else:
            c.fill(np.minimum(np.maximum(c.circle(10, 48, 34), c.y - 35), box(c, 48, 35, 15, 2, 2)), INK)
        for x in (36, 48, 60):
            c.fill(c.circle(3.2, x, 78), WHITE)

    def ribbon(c, color):
        for way in (-1, 1):
            solid(c, c.polygon([(48 + 4 * way, 50), (48 + 24 * way, 50), (48 + 26 * way, 90), (48 + 15 * way, 80), (48 + 6 * way, 88)]), tuple(v // 2 for v in color), 3)
        solid(c, c.circle(29, 48, 38), color)
        c.line(c.circle(22, 48, 38), 2.5, WHITE, 0.6)
        c.fill(c.polygon([(x * 0.62 + 28, y * 0.62 + 17) for x, y in star_points(64, 29, 13)]), WHITE)

    def reroll(c):
        solid(c, box(c, 48, 48, 31, 31, 8), (228, 232, 244))
        for x, y in ((35, 35), (61, 61), (48, 48), (61, 35), (35, 61)):
            c.fill(c.circle(5.5, x, y), CRIMSON)

    item("ItemNone", none)
    item("LevelMat", weights)
    item("RankMat", belt)
    for name, color, sign in (("HealKit", GREEN, cross), ("ReviveKit", CRIMSON, bolt), ("HealTeamKit", (20, 130, 110), cross), ("ReviveTeamKit", (150, 40, 120), bolt)):
        item(name, kit, color, sign)
    for name, color, sign in (("Brawler", (214, 96, 30), up), ("Wildcard", (156, 84, 214), up), ("Technical", (52, 168, 92), up), ("Powerhouse", (214, 52, 48), up),
                              ("Highflyer", (40, 146, 220), up), ("Showman", (232, 164, 24), up), ("XP", BLUE, up), ("Health", GREEN, heart), ("Attack", CRIMSON, fist),
                              ("Super", PURPLE, bolt), ("Cash", TEAL, note)):
        item("Boost" + name, can, color, sign)
    item("VersusBoostBase", tin, (226, 226, 226))  # pale, so that the game can give it a colour
    item("VersusBoostOverlay", label, star)
    item("EnergyRefill1", can, GOLD, bolt)
    item("EnergyRefillAlliance", can, BLUE, bolt)
    item("LootBasicBase", case)
    item("LootBasicLock", lock)
    item("LootSeal", seal)
    item("ShardBase", shard)
    item("ShardKey", key)
    item("BundleGold", parcel, (206, 50, 62), GOLD_LIGHT)
    item("EventRewardBox8", parcel, (60, 100, 200), WHITE)
    item("EventRewardBoxBase", carton, (206, 206, 206))  # pale, so that the game can give it a colour
    item("EventRewardBoxOverlay", bow, GOLD_LIGHT)
    item("OverdriveMat", flame)
    item("SkillMatSmash1", kit, ORANGE, fist)
    item("SkillSteal", kit, PURPLE, up)
    item("SeasonPass", ticket, (206, 60, 60))
    item("VIPPass", ticket, (60, 70, 160))
    item("MgrContractMat", paper)
    for grade, color in enumerate(((150, 162, 184), (222, 164, 30), (128, 112, 206), (70, 176, 196)), 1):
        for sex in ("", "F"):
            item(f"MgrRankUpMat{grade}{sex}", card, color, sex == "F")
    for name, color in (("Common", (120, 130, 156)), ("Uncommon", (62, 168, 204)), ("Rare", ORANGE), ("Epic", PURPLE), ("Legend", (230, 150, 20))):
        item("Title" + name, ribbon, color)
    item("GachaReroll", reroll)


def numbered(prefix, target, numbers):
    return {f"{prefix}{i}": target for i in numbers}


ALIASES = {
    "Items": {
        "Check": "ItemNone", "MultiplierAlliance": "BoostXP", "KravixM": "TitleRare", "InstantRewardBox1": "EventRewardBox8",
        "VIPPassDisable": "VIPPass", "VIPPassPlus": "VIPPass", "VIPPassPremium": "VIPPass", "ItemBadgeKey": "LootBasicLock", "ItemBadgeReroll": "GachaReroll",
        "ItemBadgeOutfit": "TitleUncommon", "ItemBadgeAlliance": "IconLoyalty", "BonusHealth": "BoostHealth", "BonusDamage": "BoostAttack",
        **{name + "Small": name for name in ("IconGold", "IconCash", "IconCurrencyAlliance", "IconCurrencyMic", "IconRespect", "IconTalentResetToken", "IconToken",
                                              "IconTalentPoint", "IconSpecial", "IconSpecial2", "IconSpecial3", "IconSpecial4", "IconSpecial5", "IconSpecial6")},
        **numbered("LevelMatMisc", "LevelMat", range(1, 6)), **numbered("RankMatMisc", "RankMat", range(1, 7)), **numbered("RankMatAdvance", "RankMat", range(1, 7)),
        **{f"{kit}{i}": kit for kit in ("HealKit", "ReviveKit", "HealTeamKit", "ReviveTeamKit") for i in range(1, 5)},
        **{f"Boost{kind}{i}": f"Boost{kind}" for kind in ("XP", "Health", "Attack", "Super") for i in (1, 2)}, **numbered("BoostCash", "BoostCash", range(1, 10)),
        **numbered("EventRewardBox", "EventRewardBox8", range(9, 20)), **numbered("OverdriveMat", "OverdriveMat", range(0, 9)),
        **numbered("MgrContractMat", "MgrContractMat", range(1, 6)),
    },
}


def make(atlas, draws):
    sprites.SPRITES.clear()
    for draw in draws:
        draw()
    sprites.save(atlas)
    if others := ALIASES.get(atlas):
        path = sprites.OUT / f"{atlas}.json"
        lines = ",\n".join(f"    {json.dumps(name)}: {json.dumps(other)}" for name, other in sorted(others.items()))
        path.write_text(path.read_text().replace("\n  }\n}\n", f",\n{lines}\n  }}\n}}\n"))


if __name__ == "__main__":
    make("Menu", (navigation, details))
    make("Items", (currencies, goods))
