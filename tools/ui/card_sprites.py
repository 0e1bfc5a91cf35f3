#!/usr/bin/env python3
"""Draws the atlas of the cards of wrestlers and managers, as sprites.py draws the others. White parts get a colour in
the game: that of the stars, or of a manager's rank."""
import math

import numpy as np
from PIL import Image

import menu_sprites
from menu_sprites import INK, solid
from sprites import OUT, SPRITES, STEEL, WHITE, Canvas, sprite, star_points

# Sizes of the cut corners: top left, top right, bottom right, bottom left. Between 14 and 24 all frames fit the same
# background.
CUT = (14, 24, 14, 24)
DIAMOND = (24, 24, 24, 24)
# Cards with many stars have a shape and a metal of their own: light, colour and shade.
METALS = {
    "5Star": ((24, 24, 14, 14), (255, 214, 150), (214, 58, 62), (92, 10, 34)),
    "6Star": ((24, 24, 24, 24), (232, 204, 255), (132, 74, 232), (44, 14, 110)),
    "7Star": ((24, 24, 24, 24), (214, 255, 252), (22, 170, 206), (6, 52, 92)),
    "RisingStar": ((24, 14, 24, 14), (255, 240, 170), (238, 128, 34), (112, 36, 4)),
}


def band(canvas, cuts, light, color, shade):
    """A frame of bent metal: lit above, dark below, with an edge that shines."""
    canvas.fill(canvas.plate(cuts), INK)
    canvas.fill(canvas.plate(cuts, 1.5), (light, shade))
    canvas.fill(canvas.plate(cuts, 3.2), (color, color))
    canvas.fill(canvas.plate(cuts, 5.6), (shade, light))
    canvas.fill(canvas.plate(cuts, 7), INK)
    return canvas.erase(canvas.plate(cuts, 8.5))


def frames():
    sprite("SquadFrameBase", band(Canvas(112, 112), CUT, WHITE, (222, 222, 222), (120, 120, 120)), 40)
    sprite("SquadFrameLargeManagerDiamondBase", band(Canvas(112, 112), DIAMOND, WHITE, (222, 222, 222), (120, 120, 120)), 40)
    for name, (cuts, light, color, shade) in METALS.items():
        sprite(f"SquadFrame{name}Base", band(Canvas(112, 112), cuts, light, color, shade), 44)
    for name, cuts in (("", CUT), ("5Star", METALS["5Star"][0]), ("LargeManagerDiamond", DIAMOND)):
        gloss = Canvas(112, 112)  # drawn over the metal; without a colour, since it fits all metals
        gloss.line(gloss.plate(cuts, 1.5), 1, WHITE, 0.55)
        gloss.fill(np.maximum(np.maximum(gloss.plate(cuts, 1.5), -gloss.plate(cuts, 7)), gloss.y - 34), WHITE, 0.16)
        sprite(f"SquadFrame{name}NoTint", gloss, 40)

    for stars, color in ((6, (168, 104, 255)), (7, (84, 224, 255))):  # glows that pulse around cards with many stars
        halo = Canvas(112, 112)
        halo.glow(np.abs(halo.plate(METALS[f"{stars}Star"][0], 16)), 15, color, 0.8)
        sprite(f"SquadFrame{stars}StarAnim", halo.erase(halo.plate(METALS[f"{stars}Star"][0], 24)), 44)

    inside = Canvas(112, 112)  # behind the portrait
    inside.fill(inside.plate((18, 18, 18, 18), 5), ((58, 84, 158), (12, 20, 52)))
    sprite("SquadFrameInside", inside, 40)
    light = Canvas(112, 112)  # behind the portrait, in the colour of the character's class
    light.fill(light.plate((18, 18, 0, 0), 5), ((208, 208, 208), (62, 62, 76)))
    sprite("SquadFrameLight", light, 40)
    plate = Canvas(72, 84)  # behind the character's name
    plate.fill(plate.plate((0, 0, 10, 10), 0), ((22, 33, 78), (8, 13, 34)), 0.97)
    plate.fill(np.maximum(plate.plate((0, 0, 10, 10), 0), plate.y - 3), WHITE, 0.5)
    plate.line(plate.plate((0, 0, 10, 10), 0), 1.2, STEEL, 0.45)
    sprite("SquadFrameInfo", plate, (14, 16, 14, 6))


def selections():
    """Frames around the selected card, one for each size of card."""
    def select(name, cuts, across, along, light=(236, 244, 255), inner=(150, 196, 255)):
        c = Canvas(144, 144)
        outline = []
        for (x, y), cut, first in zip(((across, along), (144 - across, along), (144 - across, 144 - along), (across, 144 - along)), cuts, (1, 0, 1, 0)):
            ways = (math.copysign(cut, 72 - x), 0), (0, math.copysign(cut, 72 - y))
            outline += [(x + dx, y + dy) for dx, dy in (ways[first], ways[1 - first])]
        edge = c.polygon(outline)
        c.glow(np.abs(edge), min(across, along) - 1, light, 0.9)
        c.line(edge - 3, 4.5, light)
        c.line(edge - 1, 1.5, inner)
        c.erase(edge + 2.5)
        sprite(name, c, 54)
    violet, blue, amber = ((236, 214, 255), (170, 110, 255)), ((214, 255, 252), (60, 210, 240)), ((255, 236, 170), (255, 170, 60))
    select("SquadFrameSelect", CUT, 21, 17)
    select("SquadFrameSelect5Star", METALS["5Star"][0], 9, 11)
    select("SquadFrameSelect5StarLarge", METALS["5Star"][0], 6, 13)
    select("SquadFrameSelect6Star", METALS["6Star"][0], 14, 12, *violet)
    select("SquadFrameSelect6StarLarge", METALS["6Star"][0], 20, 24, *violet)
    select("SquadFrameSelect7Star", METALS["7Star"][0], 17, 18, *blue)
    select("SquadFrameSelectRisingStar", METALS["RisingStar"][0], 17, 8, *amber)
    select("SquadFrameSelectRisingStarLarge", METALS["RisingStar"][0], 27, 13, *amber)
    select("SquadFrameSelectManagerDiamondBase", DIAMOND, 10, 9)


def stars():
    def star(name, light, color, edge):
        points = star_points(64, 29, 13)
        c = Canvas(64, 64)
        c.fill(c.polygon(points) - 2.5, edge)
        c.fill(c.polygon(points) + 1, (light, color))
        c.fill(np.maximum(c.polygon(points) + 3, c.x - 32), WHITE, 0.25)
        sprite(name, c)
    star("SquadStar", (255, 240, 150), (242, 160, 20), (90, 44, 4))
    star("SquadStarOverdrive", (255, 190, 250), (206, 50, 214), (66, 8, 76))
    star("SquadStarDisabled", (128, 138, 164), (70, 80, 108), (24, 28, 44))

    def emblem(name, light, color):
        c = Canvas(96, 64)
        wings = [(6, 20), (34, 24), (48, 6), (62, 24), (90, 20), (70, 40), (74, 58), (48, 50), (22, 58), (26, 40)]
        c.fill(c.polygon(wings) - 2.5, INK)
        c.fill(c.polygon(wings) + 1, (light, color))
        c.fill(c.circle(8, 48, 33), INK)
        c.fill(c.circle(5, 48, 33), light)
        sprite(name, c)
    emblem("StarHero", (255, 150, 150), (206, 20, 36))
    emblem("StarHeroOverdrive", (255, 190, 250), (206, 50, 214))
    emblem("RisingStar", (255, 232, 150), (236, 130, 20))
    emblem("RisingStarOverdrive", (190, 240, 255), (30, 130, 220))


def signs():
    funnel = Canvas(64, 64)
    funnel.fill(funnel.polygon([(9, 13), (55, 13), (38, 33), (38, 53), (26, 46), (26, 33)]) - 2, WHITE)
    sprite("Filter", funnel)
    unknown = Canvas(96, 96)
    solid(unknown, np.minimum(unknown.stroke([(30, 34), (32, 24), (41, 17), (53, 17), (63, 25), (64, 35), (58, 44), (49, 51), (48, 61)], 13), unknown.circle(8, 48, 79)), (116, 150, 240), 3)
    sprite("IconUnknown", unknown)
    for name, tilt in (("IconMaleWhite", True), ("IconFemaleWhite", False)):
        c = Canvas(64, 64)
        x, y = (27, 38) if tilt else (32, 25)
        c.line(c.circle(15, x, y), 6, WHITE)
        for line in ([(38, 27), (53, 12)], [(40, 11), (54, 11)], [(54, 11), (54, 25)]) if tilt else ([(32, 40), (32, 58)], [(23, 50), (41, 50)]):
            c.fill(c.stroke(line, 6), WHITE)
        sprite(name, c)

    def show(name, color, letter):
        """A round badge with the show's letter."""
        c = Canvas(64, 64)
        solid(c, c.circle(26), color)
        c.line(c.circle(21), 2, WHITE, 0.6)
        for line in letter:
            c.fill(c.stroke(line, 5), WHITE)
        sprite(f"Icon{name}Small", c)
    show("Torvel", (206, 30, 44), ([(22, 22), (42, 22)], [(32, 22), (32, 44)]))
    show("Skelda", (24, 84, 200), ([(41, 23), (25, 23), (25, 31), (40, 33), (40, 42), (23, 42)],))
    show("Plovan", (214, 150, 20), ([(26, 44), (26, 21)], [(26, 22), (40, 24), (40, 32), (27, 34)]))
    show("Legends", (120, 126, 146), ([(26, 21), (26, 43), (41, 43)],))
    show("Kravix", (20, 26, 52), ([(25, 21), (25, 44)], [(41, 21), (26, 33), (41, 44)]))
    show("Zombies", (52, 130, 52), ([(23, 22), (41, 22), (23, 43), (41, 43)],))
    show("Honours", (150, 84, 214), ([(24, 21), (24, 44)], [(40, 21), (40, 44)], [(24, 32), (40, 32)]))

    for name, color, way in (("Up", (60, 220, 110), -1), ("Down", (240, 60, 70), 1)):
        c = Canvas(48, 48)
        solid(c, c.polygon([(24, 24 + 17 * way), (42, 24 - 2 * way), (32, 24 - 2 * way), (32, 24 - 17 * way), (16, 24 - 17 * way), (16, 24 - 2 * way), (6, 24 - 2 * way)]) - 1, color, 3)
        sprite("Advantage" + name, c)


ALIASES = {
    "SquadFrameLargeBase": "SquadFrameBase", "SquadFrame3": "SquadFrameBase", "SquadFrameLargeNoTint": "SquadFrameNoTint", "SquadFrameLarge5StarNoTint": "SquadFrame5StarNoTint",
    "SquadFrame": "SquadFrameBase", "SquadFrameLarge": "SquadFrameBase",
    **{f"SquadFrameLarge{metal}Base": f"SquadFrame{metal}Base" for metal in METALS},
    **{f"SquadFrame{size}{metal}": f"SquadFrame{metal}Base" for metal in METALS if metal != "7Star" for size in ("", "Large")},
}

if __name__ == "__main__":
    menu_sprites.make("Cards", (frames, selections, stars, signs), ALIASES)
    # also the icon of the game's window
    Image.fromarray(SPRITES["IconKravixSmall"][0]).save(OUT.parent / "Icon.png", optimize=True)
