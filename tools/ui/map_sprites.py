#!/usr/bin/env python3
"""Draws the atlas of the maps. sprites.py explains how to run it and what a canvas can do."""
import numpy as np

import menu_sprites
from menu_sprites import INK, box
from sprites import BLACK, GOLD, GOLD_LIGHT, SECTIONS, WHITE, Canvas, dyed, sprite, star_points


def nodes():
    """The bases of nodes. White parts get the colour of the node's status."""
    done = Canvas(96, 96)
    done.fill(done.circle(46), INK)
    done.fill(done.circle(42), ((96, 214, 112), (20, 120, 58)))
    done.line(done.circle(42), 3, WHITE, 0.55)
    done.fill(done.stroke([(29, 50), (43, 64), (69, 33)], 11), WHITE)
    sprite("NodeActive", done)
    open_ = Canvas(96, 96)
    open_.fill(open_.circle(46), BLACK, 0.75)
    open_.line(open_.circle(43), 7, WHITE)
    open_.line(open_.circle(33), 1.5, WHITE, 0.35)
    sprite("NodeInactive", open_)
    pointer = Canvas(80, 64)
    arrow = pointer.polygon([(10, 12), (40, 24), (70, 12), (40, 56)])
    pointer.fill(arrow - 5, INK)
    pointer.fill(arrow - 1, (GOLD_LIGHT, GOLD))
    pointer.fill(np.maximum(arrow - 1, pointer.x - 40), WHITE, 0.3)
    sprite("NodePointer", pointer)


def lines():
    plain = Canvas(48, 20)
    plain.fill(plain.rounded(8), BLACK, 0.5)
    plain.fill(plain.rounded(8, 3), WHITE)
    sprite("NodeLineInactive", plain, (10, 0, 10, 0))
    dashed = Canvas(36, 20)
    dashed.fill(box(dashed, 18, 10, 11, 5, 4) - 2, BLACK, 0.4)
    dashed.fill(box(dashed, 18, 10, 11, 5, 4), WHITE, 0.75)
    sprite("NodeLineInactiveDashed", dashed, edges_repeat=True)
    done = Canvas(48, 28)
    done.glow(done.rounded(6, 9), 8, (80, 230, 110), 0.8)
    done.fill(done.rounded(6, 8), ((170, 255, 170), (60, 200, 90)))
    sprite("NodeLineActive", done, (14, 0, 14, 0))


def road():
    """One tile of the ramp to the ring, seen from above its edge, with a lamp on both sides. Each section has its own."""
    for section in SECTIONS:
        c = Canvas(128, 260)
        c.paint(np.ones_like(c.x), dyed(((30, 44, 96), (12, 19, 48)), section))
        c.paint(np.clip(1.0 - np.abs(c.y - 130) / 110, 0, 1) ** 2, dyed((92, 134, 240), section), 0.28)
        for seam in (0, 128):
            c.fill(np.abs(c.x - seam) - 1, BLACK, 0.4)
        for edge, way in ((8, 1), (252, -1)):
            c.fill(np.abs(c.y - edge) - 7, INK)
            c.fill(np.abs(c.y - edge) - 2, (GOLD_LIGHT, GOLD), 0.9)
            c.paint(np.clip(1.0 - np.hypot((c.x - 64) / 1.7, c.y - edge - 10 * way) / 26, 0, 1) ** 2, (255, 226, 150), 0.75)
            c.fill(box(c, 64, edge + 8 * way, 16, 3, 3), (255, 250, 225))
        sprite(f"MapRoad.{section}" if section else "MapRoad", c, edges_repeat=True)
    beam = Canvas(256, 512)  # light from a lamp above
    half = 16 + beam.y * 0.2
    across = np.clip(1.0 - np.abs(beam.x - 128) / half, 0, 1)
    beam.paint(across ** 1.4 * np.clip(beam.y / 60, 0, 1) * np.clip((512 - beam.y) / 300, 0, 1), WHITE)
    sprite("MapBeam", beam)


def signs():
    lock = Canvas(64, 64)
    lock.fill(np.maximum(np.abs(lock.stroke([(20, 22), (20, 30)], 27)) - 3.5, np.maximum(lock.y - 34, -(lock.x + 60))), WHITE)
    lock.fill(np.maximum(np.abs(lock.x - 36) - 20, np.abs(lock.y - 43) - 14) - 3, WHITE)
    lock.erase(lock.circle(5, 36, 42))
    sprite("IconLockOpen", lock)
    choice = Canvas(64, 64)  # a fork in the way
    for way in (-1, 1):
        choice.fill(choice.stroke([(32, 56), (32, 38), (32 + 17 * way, 22)], 8), WHITE)
        choice.fill(choice.polygon([(32 + 24 * way, 12), (32 + 25 * way, 30), (32 + 9 * way, 15)]) - 2, WHITE)
    sprite("IconChoice", choice)
    for name, size in (("MatchCircle", 3.5), ("MatchCircleMix", 6)):
        ring = Canvas(64, 64)
        ring.line(ring.circle(30), size, WHITE)
        sprite(name, ring)

    def icon(name, draw):
        c = Canvas(64, 64)
        draw(c)
        sprite(name, c)

    def people(*places):
        def draw(c):
            for x, size in places:
                c.fill(c.circle(6.5 * size, x, 24), WHITE)
                c.fill(np.maximum(c.circle(11 * size, x, 24 + 19 * size), c.y - 46), WHITE)
        return draw
    icon("MatchTag", people((22, 1), (43, 1)))
    icon("MatchTagMix", people((22, 1.1), (43, 0.9)))
    icon("MatchCoop", people((14, 0.8), (50, 0.8), (32, 1.1)))
    icon("MatchHandicap", people((16, 1), (40, 0.8), (53, 0.8)))
    icon("MatchElimination", lambda c: [c.fill(c.stroke([(20, 20), (44, 44)], 8), WHITE), c.fill(c.stroke([(44, 20), (20, 44)], 8), WHITE)])
    icon("MatchLadder", lambda c: [c.fill(c.stroke(list(p), 5), WHITE) for p in
                                   (((22, 52), (27, 12)), ((42, 52), (37, 12)), ((25, 22), (39, 22)), ((24, 32), (40, 32)), ((23, 42), (41, 42)))])
    icon("MatchSubmission", lambda c: [c.line(c.circle(13, 25, 32), 6, WHITE), c.line(c.circle(13, 40, 32), 6, WHITE)])
    icon("MatchDQ", lambda c: [c.fill(c.stroke(list(p), size), WHITE) for size, *p in  # a folding chair
                               ((5, (20, 12), (42, 53)), (5, (43, 34), (22, 53)), (7, (28, 33), (46, 33)), (9, (20, 13), (25, 23)))])
    icon("MatchEnhance", lambda c: [c.fill(c.stroke([(17, y + 13), (32, y), (47, y + 13)], 8), WHITE) for y in (15, 31)])
    icon("MatchGiant", lambda c: [c.fill(c.polygon([(32, 10), (50, 30), (39, 30), (39, 52), (25, 52), (25, 30), (14, 30)]) - 1, WHITE)])
    icon("MatchCage", lambda c: [c.fill(c.stroke([(x, 14), (x, 50)], 4), WHITE) for x in (16, 27, 37, 48)] + [c.fill(c.stroke([(14, y), (50, y)], 4), WHITE) for y in (18, 46)])
    icon("IconAbilities", lambda c: c.fill(c.polygon(star_points(64, 24, 11)) - 1, WHITE))


if __name__ == "__main__":
    menu_sprites.make("Map", (nodes, lines, road, signs))
