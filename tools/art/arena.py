"""Makes content/arenas/Arena.glb, Crowd.glb and Crowd.json. Run: blender -b --factory-startup -P tools/art/arena.py"""
import json
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import numpy as np

import pictures
from gltf import Writer, linear
from shapes import Shapes

OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/arenas/")
FLOOR = -1.1
MAT = 3.45  # metres from the ring's middle to the edge of its platform; the ropes run at ROPE
ROPE = 3.05
ROPES = {"RopesTop": 1.28, "RopesMiddle": 0.88, "RopesBottom": 0.48}
RED, GOLD, NAVY, STEEL = "#c4202c", "#f2b632", "#161c2e", "#9aa3ad"
# directions to the ring's sides as (x, z): towards the camera, the figures' left, the stage, right
SIDES = [(0, 1), (1, 0), (0, -1), (-1, 0)]


def mat_picture(size=2048, flat=4):
    """Canvas with a border, the emblem, seams, scuffs and the pool of light that the lamps give. The camera looks along it
    from low down, so it has fewer rows than columns: with as many, the graphics would blur both."""
    x, y = pictures.grid(size, size)
    picture = np.ones((size, size, 3)) * np.array([0.78, 0.78, 0.77])
    edge, pixel = np.maximum(abs(x), abs(y)), 1.5 / size
    radius = np.hypot(x, y)

    def inside(distance):
        return np.clip(0.5 - distance / pixel, 0, 1)

    pictures.paint(picture, "#1c2744", inside(0.425 - edge))
    pictures.paint(picture, RED, inside(abs(edge - 0.419) - 0.005))
    pictures.paint(picture, GOLD, inside(abs(edge - 0.4285) - 0.0014))
    for turn in range(4):  # four blades point at the corners
        angle = np.pi / 4 + turn * np.pi / 2
        along, across = x * np.cos(angle) + y * np.sin(angle), -x * np.sin(angle) + y * np.cos(angle)
        for start, width, color in ((0.24, 0.06, "#1c2744"), (0.275, 0.03, RED)):
            blade = np.maximum(np.maximum(abs(across) - width * (0.37 - along) / 0.13, start - along), along - 0.37)
            pictures.paint(picture, color, inside(blade))
    pictures.paint(picture, "#1c2744", inside(radius - 0.232))
    pictures.paint(picture, GOLD, inside(abs(radius - 0.217) - 0.0045))
    pictures.paint(picture, "#a81c28", inside(radius - 0.2))
    rays = np.clip(np.sin(np.arctan2(y, x) * 16) * radius * 90 + 0.5, 0, 1) * inside(radius - 0.2)
    pictures.paint(picture, "#bf2430", rays)
    for outline, color in ((0.017, "#131a30"), (0.0125, GOLD), (0.006, "#131a30"), (0, "#f4f1e8")):
        pictures.paint(picture, color, pictures.word(x.shape, "KRAVIX", (0, 0), 0.094, outline))
    # Dirt that many fights have left on the mat
    grime = 0.5 * pictures.noise(size, size, 9, 1) + 0.3 * pictures.noise(size, size, 31, 2) + 0.2 * pictures.noise(size, size, 120, 3)
    random, scuffs = np.random.RandomState(5), np.zeros_like(x)
    for _ in range(130):
        angle, middle = random.uniform(0, np.pi), random.normal(0, 0.17, 2)
        along, across = (x - middle[0]) * np.cos(angle) + (y - middle[1]) * np.sin(angle), (y - middle[1]) * np.cos(angle) - (x - middle[0]) * np.sin(angle)
        length, bow = random.uniform(0.01, 0.05), random.uniform(-4, 4)
        scuffs += np.exp(-(along / length) ** 2 - ((across - bow * along ** 2) / random.uniform(0.0008, 0.0025)) ** 2) * random.uniform(0.2, 1)
    scuffs *= np.clip(0.6 + pictures.noise(size, size, 200, 4), 0, 1)
    pictures.paint(picture, "#4a4742", 0.34 * np.clip(scuffs, 0, 1))
    seams = np.minimum(abs(abs(x) - 0.142), 9)
    shade = 1 + 0.075 * grime - 0.16 * np.clip(1 - seams / 0.0016, 0, 1) + 0.06 * np.clip(1 - abs(seams - 0.003) / 0.002, 0, 1)
    light = 1.03 - 0.38 * np.clip(edge * 2, 0, 1) ** 2
    return (picture * (light * shade)[..., None]).reshape(size // flat, flat, size, 3).mean(1)


def emblem(picture, x, y, pixel):
    """Two ropes cross on a disc, rays behind it and a row of stars to each side."""
    def inside(distance):
        return np.clip(0.5 - distance / pixel, 0, 1)

    radius = np.hypot(x, y)
    rays = np.clip(np.sin(np.arctan2(y, x) * 14 + 0.4) * radius * 60 + 0.5, 0, 1)
    pictures.paint(picture, "#2a53b8", rays * np.exp(-radius * 1.1))
    pictures.paint(picture, GOLD, np.exp(-np.maximum(radius - 0.19, 0) * 16) * 0.5)
    pictures.paint(picture, "#0d1530", inside(radius - 0.205))
    pictures.paint(picture, GOLD, inside(radius - 0.195))
    pictures.paint(picture, RED, inside(radius - 0.172))
    for way in (1, -1):
        along, across = (x + way * y) * 0.5 ** 0.5, (x - way * y) * 0.5 ** 0.5
        rope = np.maximum(abs(across) - 0.03, radius - 0.162)
        pictures.paint(picture, "#0d1530", inside(rope - 0.009))
        pictures.paint(picture, "#f4f0e2", inside(rope))
        pictures.paint(picture, "#a9a293", inside(rope) * np.clip(np.sin((along + across * 0.9) * 190) * 2, 0, 1) * 0.8)
    for k, size in enumerate((0.05, 0.037, 0.026)):
        dx, dy = abs(x) - 0.29 - 0.105 * k, y
        angle = (np.arctan2(dx * np.sign(x), dy) + np.pi / 5) % (2 * np.pi / 5) - np.pi / 5
        star = np.hypot(dx, dy) * (np.cos(angle) + 1.35 * abs(np.sin(angle))) - size
        pictures.paint(picture, GOLD, inside(star))


def balcony_picture(width=1024, height=256):
    """Rows of people far away in the dark, with a small light here and there."""
    picture = np.zeros((height, width, 3))
    random = np.random.RandomState(11)
    rows, seats = 7, 46
    across, down = np.meshgrid(np.arange(width) + 0.5, np.arange(height) + 0.5)
    for row in range(rows):
        base, bright = height * (row + 1.05) / rows, 0.38 + 0.62 * row / (rows - 1)
        for seat in range(seats):
            if random.rand() < 0.08:
                continue
            middle = (seat + 0.5 * (row % 2) + random.uniform(-0.15, 0.15)) * width / seats
            dx = (across - middle + width / 2) % width - width / 2  # the strip repeats around the arena
            top = base - 27 + random.uniform(-5, 3)
            shirt = ("#8e2a31", "#33508f", "#a98432", "#33664b", "#8d8f96", "#4d3a74", "#3a3e4a")[random.randint(7)]
            skin = ("#b98a6b", "#7c5238", "#caa083", "#5b3c2b")[random.randint(4)]
            body = np.maximum(abs(dx) - 8.5, top + 9 - down)
            pictures.paint(picture, shirt, np.clip(0.5 - body / 2, 0, 1) * bright)
            pictures.paint(picture, skin, np.clip(0.5 - (np.hypot(dx, (down - top - 4) * 0.85) - 4.6) / 1.5, 0, 1) * bright)
            if random.rand() < 0.045:
                pictures.paint(picture, "#eaf4ff", np.exp(-(np.hypot(dx - 6, down - top + 2) / 2.6) ** 2))
        shade = np.clip((down - base + 6) / 6, 0, 1) * (down < base + 2)
        pictures.paint(picture, "#05060a", shade * 0.8)
    return picture


def sign_picture(size=1024):
    """The signs around the ring, from the top: the screen, the ring's skirt, and below them a light wall, the ramp and
    a lamp."""
    picture = np.zeros((size, size, 3))
    half, quarter = size // 2, size // 4
    x, y = pictures.grid(size, half)
    screen = picture[:half]
    pictures.paint(screen, "#0d1530", np.ones_like(x))
    emblem(screen, x * 0.6, y / 2, 0.75 / half)  # the screen is less wide than its half of the picture

    x, y = pictures.grid(size, quarter)
    skirt, pixel = picture[half:half + quarter], 1.5 / quarter
    pictures.paint(skirt, "#12172a", np.ones_like(x))
    for height, width, color in ((0.45, 0.022, RED), (-0.42, 0.012, GOLD)):
        pictures.paint(skirt, color, abs(y - height) < width)
    pictures.paint(skirt, "#e9ebf0", pictures.word(x.shape, "KRAVIX", (0, 0), 0.52))
    for side in (-1, 1):
        for k in range(3):
            slash = abs(x * side - 1.0 - k * 0.18 - y * 0.35) - 0.045
            pictures.paint(skirt, RED, (abs(y) < 0.22) * np.clip(0.5 - slash / pixel, 0, 1))
    skirt *= (1 - 0.16 * (0.5 + 0.5 * np.sin(x * 35)) * np.clip(1 - y * 1.5, 0, 1))[..., None]

    x, y = pictures.grid(half, quarter)
    wall = picture[half + quarter:, :half]
    pictures.paint(wall, "#0a1230", np.ones_like(x))
    chevron = (abs(y) * 0.8 + x + 2) % 0.4
    pictures.paint(wall, "#2f6bff", np.clip(1 - chevron / 0.3, 0, 1) ** 2 * 0.9)
    pictures.paint(wall, "#cfe2ff", np.clip(1 - chevron / 0.03, 0, 1))
    # the wall consists of small lights
    wall *= (0.55 + 0.45 * np.clip(np.sin(x * 200) * np.sin(y * 200) * 2 + 0.8, 0, 1))[..., None]

    x, y = pictures.grid(quarter, quarter)
    ramp = picture[half + quarter:, half:half + quarter]
    pictures.paint(ramp, "#10131f", np.ones_like(x))
    arrow = (y + abs(x) * 0.7 + 2) % 0.5
    pictures.paint(ramp, RED, (abs(x) < 0.4) * np.clip(1 - arrow / 0.2, 0, 1))
    pictures.paint(ramp, GOLD, (abs(x) < 0.4) * (arrow < 0.035))
    pictures.paint(ramp, "#5aa0ff", np.clip(1 - abs(abs(x) - 0.46) / 0.02, 0, 1))

    lamp, radius = picture[half + quarter:, half + quarter:], np.hypot(x, y)
    pictures.paint(lamp, "#1a1c22", np.ones_like(x))
    pictures.paint(lamp, "#b9791f", np.clip((0.45 - radius) / 0.02, 0, 1))
    pictures.paint(lamp, "#ffcf70", np.clip((0.4 - radius) / 0.03, 0, 1) * (0.55 + 0.45 * np.sin(radius * 110)))
    pictures.paint(lamp, "#fffbea", np.exp(-(radius / 0.17) ** 2))
    return picture


def lens(turns):
    """The places of a round lamp's corners on that picture."""
    return [(0.875 + 0.118 * np.cos(a), 0.875 + 0.118 * np.sin(a)) for a in turns]


def at(side, out, along, y):
    """A point `out` metres from the centre towards a side and `along` metres to that side's right, seen from outside."""
    x, z = side
    return np.array([x * out + z * along, y, z * out - x * along])


def ring(writer, canvas, signs, painted, shiny):
    root = writer.node("Ring")
    mat = Shapes()
    steps = np.linspace(-MAT, MAT, 7)  # several quads, so that light per vertex can fall off across the mat
    for a, b in zip(steps, steps[1:]):
        for c, d in zip(steps, steps[1:]):
            corners = [(a, d), (b, d), (b, c), (a, c)]
            mat.face([(x, 0, z) for x, z in corners], "#ffffff", [(x / MAT / 2 + 0.5, z / MAT / 2 + 0.5) for x, z in corners])
    mat.write(writer, "Mat", canvas, root, textured=True)
    apron = Shapes()
    for side in SIDES:
        low, high = FLOOR, -0.1
        apron.face([at(side, MAT - 0.02, a, y) for a, y in ((-MAT, low), (MAT, low), (MAT, high), (-MAT, high))], "#ffffff",
                   [(0, 0.748), (1, 0.748), (1, 0.502), (0, 0.502)])
    apron.write(writer, "Apron", signs, root, textured=True)
    frame = Shapes()
    for side in SIDES:
        frame.face([at(side, MAT, a, y) for a, y in ((-MAT, -0.1), (MAT, -0.1), (MAT, 0), (-MAT, 0))], "#0c0e14")
    frame.write(writer, "Frame", painted, root)
    # separate objects, since the game may hide one that blocks the camera
    for number, (sx, sz) in enumerate([(1, 1), (1, -1), (-1, -1), (-1, 1)]):
        posts, pads = Shapes(), Shapes()
        foot = np.array([sx * (MAT - 0.11), FLOOR, sz * (MAT - 0.11)])
        top = foot * (1, 0, 1) + (0, 1.5, 0)
        posts.tube(foot, top, 0.065, "#2a2f3a", sides=8, caps=False)
        posts.ball(top, (0.15, 0.1, 0.15), GOLD, sides=8, rings=4)
        for height in ROPES.values():
            rope = np.array([sx * ROPE, height, sz * ROPE])
            posts.tube(rope, foot * (1, 0, 1) + (0, height, 0), 0.022, STEEL, sides=5)
            pads.box(rope - (sx * 0.02, 0, sz * 0.02), (0.34, 0.24, 0.15), RED if sx * sz > 0 else "#2450a8", yaw=45 * sx * sz, taper=(0.94, 0.9))
            pads.box(rope - (sx * 0.022, 0, sz * 0.022), (0.348, 0.05, 0.158), "#f4f1e8", yaw=45 * sx * sz, skip="tb")
        posts.write(writer, f"Post{number}", shiny, root)
        pads.write(writer, f"Turnbuckles{number}", painted, root)
    for (name, height), color in zip(ROPES.items(), ("#e8e9ec", RED, "#e8e9ec")):
        ropes = Shapes()
        for side in SIDES:
            ropes.tube(at(side, ROPE, -ROPE, height), at(side, ROPE, ROPE, height), 0.024, color, sides=6, segments=6)
        ropes.write(writer, name, shiny, root)
    steps = Shapes()
    for sign in (-1, 1):  # at the corners right of the camera and left of the stage
        for k in range(3):
            depth = 0.3 * (3 - k)
            edge, top = sign * (MAT + 0.02 + depth), FLOOR + 0.28 * (k + 1)
            steps.box((edge - sign * depth / 2, top - 0.14, sign * 2.55), (depth, 0.28, 0.95), "#4b5362", skip="b", bottom="#22262e")
            steps.box((edge - sign * 0.15, top + 0.005, sign * 2.55), (0.24, 0.01, 0.87), "#14171e", skip="b")  # rubber
            steps.box((edge, top - 0.02, sign * 2.55), (0.02, 0.045, 0.96), GOLD, skip="b")
    steps.write(writer, "Steps", shiny, root)


def hall(writer, painted, shiny, signs, glow):
    floor = Shapes()
    ground = FLOOR
    pads = 6.3
    tiles = np.linspace(-pads, pads, 9)
    for i, (a, b) in enumerate(zip(tiles, tiles[1:])):
        for k, (c, d) in enumerate(zip(tiles, tiles[1:])):
            if max(abs(a + b), abs(c + d)) / 2 < 2.5:
                continue  # no crowd under the ring
            floor.face([(a, ground, d), (b, ground, d), (b, ground, c), (a, ground, c)], "#23262e" if (i + k) % 2 else "#1c1f26")
    outer = 24
    for a, b, c, d in ((-outer, outer, pads, outer), (-outer, outer, -outer, -pads), (-outer, -pads, -pads, pads), (pads, outer, -pads, pads)):
        floor.face([(a, ground, d), (b, ground, d), (b, ground, c), (a, ground, c)], "#0e0f13")
    floor.write(writer, "Floor", painted)

    rails = Shapes()
    for side in SIDES:
        for start, end in (((-BARRIER, -1.9), (1.9, BARRIER)) if side == (0, -1) else ((-BARRIER, BARRIER),)):
            edges = np.linspace(start, end, max(2, round((end - start) / 2.1) + 1))
            for a, b in zip(edges, edges[1:]):
                yaw = 0 if side[0] == 0 else 90
                middle = at(side, BARRIER, (a + b) / 2, FLOOR + 0.5)
                rails.box(middle, (b - a - 0.05, 1.0, 0.12), "#15181f", yaw=yaw, skip="b")
                rails.box(middle + (0, 0.52, 0), (b - a - 0.02, 0.07, 0.18), "#30343d", yaw=yaw, skip="b")
                rails.box(middle + (0, 0.18, 0), (b - a - 0.06, 0.07, 0.135), RED, yaw=yaw, skip="tb")
    rails.write(writer, "Barricades", painted)

    stage = Shapes()
    stage.box((0, FLOOR + 0.35, -15.4), (11, 0.7, 5.2), "#171a22", skip="b")
    ramp = [(-1.7, FLOOR + 0.02, -6.2), (1.7, FLOOR + 0.02, -6.2), (1.7, FLOOR + 0.72, -12.8), (-1.7, FLOOR + 0.72, -12.8)]
    for sign in (-1, 1):
        stage.face([(sign * 1.7, FLOOR, -6.2), (sign * 1.7, FLOOR, -12.8), (sign * 1.7, FLOOR + 0.72, -12.8)][::sign], "#0d0f14")
        stage.box((sign * 6.6, 2.1, -17.2), (1.0, 6.4, 0.8), "#10131b", skip="b")
    stage.box((0, 5.9, -17.2), (14.2, 0.5, 0.8), "#10131b")
    stage.write(writer, "Stage", painted)
    screen = Shapes()
    screen.face([(-6, 0.6, -17.3), (6, 0.6, -17.3), (6, 5.6, -17.3), (-6, 5.6, -17.3)], "#ffffff", [(0, 0.49), (1, 0.49), (1, 0.01), (0, 0.01)])
    screen.face(ramp, "#ffffff", [(0.505, 0.995), (0.745, 0.995), (0.745, 0.255 + 0.5), (0.505, 0.255 + 0.5)])
    for sign in (-1, 1):  # walls of light: below the screen, before the stage and up its towers; all point to the middle
        for width, z, low, high, start in ((6, -17.25, FLOOR + 0.7, 0.5, 0), (5.4, -12.79, FLOOR + 0.06, FLOOR + 0.6, 1.75)):
            near, far = sign * start, sign * width
            corners = [(far, low, z), (near, low, z), (near, high, z), (far, high, z)]
            places = [(0.003, 0.99), (0.497, 0.99), (0.497, 0.76), (0.003, 0.76)]
            screen.face(corners[::-sign], "#ffffff", places[::-sign])
        tower = [(sign * 6.6 - 0.42, FLOOR + 0.2, -16.78), (sign * 6.6 + 0.42, FLOOR + 0.2, -16.78), (sign * 6.6 + 0.42, 5.2, -16.78), (sign * 6.6 - 0.42, 5.2, -16.78)]
        screen.face(tower, "#ffffff", [(0.497, 0.99), (0.497, 0.76), (0.003, 0.76), (0.003, 0.99)])
    screen.write(writer, "Screen", signs, textured=True)

    strips = Shapes()
    for sign in (-1, 1):
        strips.box((sign * 1.78, FLOOR + 0.4, -9.5), (0.06, 0.06, 6.4), "#ffffff", skip="b")
        strips.box((sign * 5.95, 2.1, -16.78), (0.1, 6.2, 0.05), "#ffffff", skip="k")
    strips.box((0, FLOOR + 0.62, -12.78), (10.8, 0.05, 0.05), "#ffffff", skip="k")
    strips.write(writer, "StageLights", glow["blue"])


ROWS, ROW_DEPTH, ROW_RISE, FIRST_ROW = 9, 0.95, 0.42, 8.2


KINDS = [0.12, 0.08, 0.13, 0.08, 0.12, 0.025, 0.025, 0.08, 0.1, 0.1, 0.03, 0.11]  # how common each kind of spectator is; three kinds hold something up
# number of kinds for the near seats; as many further kinds are the same people, drawn more plainly for the far seats
NEAR = len(KINDS)
LEANING = range(2 * NEAR, 2 * NEAR + 4)  # people who lean on the barrier
BARRIER = 6.3  # metres from the ring's centre to the barrier


def rows(row):
    """The benches of a row: side, distance, start and end, and whether an aisle divides them."""
    out, half = FIRST_ROW + row * ROW_DEPTH, 5.6 + row * 0.72
    for side in SIDES:
        if side == (0, -1):  # the stage takes up the middle of this side
            yield from ((side, out, start, end, False) for start, end in ((-half, -6.9), (6.9, half)) if end - start >= 1)
        else:
            yield side, out, -half, half, True
    diagonal = 0.5 ** 0.5
    for x in (-diagonal, diagonal):
        for z in (-diagonal, diagonal):  # rows of seats in the corners, which join those of the four sides
            yield (x, z), (out + half) * diagonal, -(out - half) * diagonal - 0.1, (out - half) * diagonal + 0.1, False


def stands(writer, painted):
    """Rows of benches around the ring. Returns the places."""
    shapes, places = Shapes(), []
    random = np.random.RandomState(7)
    for row in range(ROWS):
        height, shade = FLOOR + 0.25 + row * ROW_RISE, "#1a1d26" if row % 2 else "#161922"
        for side, out, start, end, aisle in rows(row):
            near, far = out - 0.35, out - 0.35 + ROW_DEPTH
            shapes.face([at(side, near, a, y) for a, y in ((start, height - ROW_RISE), (end, height - ROW_RISE), (end, height), (start, height))][::-1],
                        "#0b0c11")
            shapes.face([at(side, r, a, height) for r, a in ((near, start), (near, end), (far, end), (far, start))][::-1], shade)
            for place in np.arange(start + 0.4, end - 0.2, 0.66):
                if abs(place) < 0.5 and aisle or random.rand() < 0.06:
                    continue  # nobody sits in the aisle, and a few other seats are empty
                spot = at(side, out + 0.12 + random.uniform(-0.05, 0.05), place + random.uniform(-0.06, 0.06), height)
                yaw = np.degrees(np.arctan2(-spot[0], -spot[2])) + random.uniform(-17, 17)
                places.append({"x": round(spot[0], 2), "y": round(spot[1], 2), "z": round(spot[2], 2), "yaw": round(yaw, 1),
                               "kind": int(random.choice(NEAR, p=KINDS) + NEAR * (row > 1))})
    shapes.write(writer, "Stands", painted)
    for z in np.arange(-8.1, -12.4, -0.95):  # on the floor beside the ramp, where the stage's light draws them
        for x in np.arange(2.35, 6.4, 0.66):
            for sign in (-1, 1):
                spot = (sign * x + random.uniform(-0.08, 0.08), FLOOR, z + random.uniform(-0.08, 0.08))
                places.append({"x": round(spot[0], 2), "y": round(spot[1], 2), "z": round(spot[2], 2), "yaw": round(np.degrees(np.arctan2(-spot[0], -spot[2])), 1),
                               "kind": int(random.choice(NEAR, p=KINDS) + NEAR * (z < -9))})
    return places + at_the_barrier(random)


def at_the_barrier(random):
    """Some people have left their seats and lean on the barrier, in groups."""
    places = []
    for side in SIDES:
        for middle in (-4.6, -2.9, 3.1, 4.9):
            for along in middle + np.arange(random.randint(1, 3)) * 0.62 + random.uniform(-0.15, 0.15):
                spot = at(side, BARRIER + 0.4, along, FLOOR)
                places.append({"x": round(spot[0], 2), "y": round(spot[1], 2), "z": round(spot[2], 2), "yaw": round(np.degrees(np.arctan2(-side[0], -side[1])) + random.uniform(-9, 9), 1),
                               "kind": int(random.choice(LEANING))})
    return places


def balcony(writer, painted, people, glow):
    """Closes the arena behind the stands: a wall, a ribbon of light, and an upper tier that is only a picture."""
    out, half, low, high = 18.0, 12.5, 3.1, 3.95
    outline = [(half, out), (out, half), (out, -half), (half, -out), (-half, -out), (-out, -half), (-out, half), (-half, out)]
    wall, ribbon, tier = Shapes(), Shapes(), Shapes()
    for (ax, az), (bx, bz) in zip(outline, outline[1:] + outline[:1]):
        def strip(shapes, bottom, top, color, lean=1.0, inwards=1.0, uvs=None):
            corners = [(bx * inwards, bottom, bz * inwards), (ax * inwards, bottom, az * inwards), (ax * lean, top, az * lean), (bx * lean, top, bz * lean)]
            shapes.face(corners, color, uvs)

        strip(wall, FLOOR, low, "#0b0d14")
        strip(wall, low, high, "#1a2033")
        strip(ribbon, low + 0.3, low + 0.42, "#ffffff", 0.995, 0.995)
        turns = np.hypot(bx - ax, bz - az) / 25
        strip(tier, high, high + 4.6, "#ffffff", 1.26, 1.0, [(turns, 1), (0, 1), (-0.13 * turns, 0), (1.13 * turns, 0)])
    wall.write(writer, "Wall", painted)
    ribbon.write(writer, "Ribbon", glow["blue"])
    tier.write(writer, "Balcony", people, textured=True)


def bridge(writer, shiny, glow):
    """The lattice in front of the stage, low enough for a camera in the ring, with lamps that point at the camera."""
    half, z, low, high = 9.6, -9.2, 5.35, 5.8
    beams, lamps = Shapes(), Shapes()
    for y, depth in ((low, 0), (high, 0), (high, -0.45)):
        beams.tube((-half, y, z + depth), (half, y, z + depth), 0.04, "#8d95a3", sides=3)
    ticks = np.linspace(-half, half, 25)
    for i, (a, b) in enumerate(zip(ticks, ticks[1:])):
        beams.tube((a, (low, high)[i % 2], z), (b, (high, low)[i % 2], z), 0.022, "#6f7785", sides=3)
    for x in (-4.4, -2.2, 0, 2.2, 4.4):  # lamps; further out, they would shine through the title
        beams.tube((x, low - 0.3, z - 0.2), (x, low - 0.38, z + 0.14), 0.12, "#20232a", sides=8, end_radius=0.23)
        angles = np.arange(12) * 2 * np.pi / 12
        lamps.face([(x + 0.2 * np.cos(a), low - 0.385 + 0.2 * np.sin(a), z + 0.15 + 0.05 * np.sin(a)) for a in angles], "#ffffff", lens(angles))
    beams.write(writer, "Bridge", shiny)
    lamps.write(writer, "BridgeLamps", glow["lens"], textured=True)


def truss(writer, shiny, glow):
    """A square of lattice beams above the ring with lamps; the empties Light_* mark where real lights hang."""
    half, height = 4.2, 6.4
    beams, lamps, warm = Shapes(), Shapes(), Shapes()
    for side in SIDES:
        for y, out in ((height, half), (height + 0.45, half), (height + 0.22, half + 0.35)):
            beams.tube(at(side, out, -half - 0.3, y), at(side, out, half + 0.3, y), 0.035, "#7d848e", sides=3)
        ticks = np.linspace(-half, half, 9)
        for i, (a, b) in enumerate(zip(ticks, ticks[1:])):
            low, high = (a, b) if i % 2 else (b, a)
            beams.tube(at(side, half, low, height), at(side, half, high, height + 0.45), 0.02, "#7d848e", sides=3)
        for k, along in enumerate((-3, -1, 1, 3)):
            spot = at(side, half, along, height - 0.28)
            down = -spot * (0.5, 0, 0.5) + (0, -5.0, 0)
            down /= np.linalg.norm(down)
            beams.tube(spot - down * 0.2, spot + down * 0.16, 0.09, "#20232a", sides=7, end_radius=0.15)
            target = warm if k % 3 else lamps
            axis = np.cross(down, (0, 0, 1)) if abs(down[2]) < 0.9 else np.cross(down, (1, 0, 0))
            axis /= np.linalg.norm(axis)
            other = np.cross(down, axis)
            angles = np.arange(8) * 2 * np.pi / 8
            target.face([spot + down * 0.165 + 0.14 * (np.cos(a) * axis + np.sin(a) * other) for a in angles], "#ffffff", lens(angles))
    beams.write(writer, "Truss", shiny)
    warm.write(writer, "Lamps", glow["lens"], textured=True)
    lamps.write(writer, "LampsBlue", glow["blue"])
    for name, spot in {"Key": (1.6, 5.9, 5.2), "Fill": (-4.4, 4.4, 3.4), "Back": (-2.0, 6.2, -4.2), "Stage": (0, 5.0, -14.5)}.items():
        writer.node("Light_" + name, translation=spot)


# Each spectator has another shirt, board and skin: alpha marks what src/engine/render/SceneShaders.cpp dyes.
SHIRT, BOARD, SKIN = ((0.7, 0.7, 0.7, mark) for mark in (0.0, 0.25, 0.5))
# For each look: whether it stands, what each arm does, what both hold up, trousers, hair, and what is on the head
LOOKS = [
    (False, ("clap", "clap"), None, "#22304e", "#2a1c14", "beard"), (True, ("high", "wide"), None, "#3a3f4a", "#15100d", "short"),
    (False, ("rest", "rest"), None, "#2b2b30", "#8c5a2b", "long"), (True, ("fist", "rest"), None, "#2d3a2e", "#1b1512", "cap"),
    (False, ("fold", "fold"), None, "#20242e", "#c79a4b", "long"), (True, ("board", "board"), "bars", "#45484f", "#120d0b", "short"),
    (False, ("board", "board"), "star", "#1f2a44", "#5a2f1c", "short"), (True, ("rest", "point"), None, "#50402f", "#2f2018", "cap"),
    (True, ("clap", "clap"), None, "#2a2d38", "#7a3a1c", "long"), (False, ("phone", "rest"), None, "#33405a", "#0f0d0c", "short"),
    (True, ("wide", "wide"), "scarf", "#26282e", "#3a2a1e", "short"), (True, ("high", "fist"), None, "#3c4658", "#b8b2a8", "beard")]
# Where elbow and hand are, from the shoulder's height: to the side, up and ahead
ARMS = {"rest": ((0.26, -0.32, 0.0), (0.17, -0.42, 0.24)), "clap": ((0.27, -0.3, 0.08), (0.04, -0.14, 0.3)), "fold": ((0.29, -0.27, 0.05), (-0.08, -0.25, 0.22)),
        "high": ((0.28, 0.17, 0.04), (0.2, 0.5, 0.06)), "wide": ((0.4, 0.09, 0.04), (0.46, 0.42, 0.06)), "fist": ((0.36, 0.0, 0.12), (0.28, 0.32, 0.17)),
        "point": ((0.28, -0.06, 0.22), (0.2, 0.07, 0.5)), "phone": ((0.25, -0.1, 0.2), (0.09, 0.14, 0.32)), "board": ((0.32, 0.15, 0.08), (0.25, 0.45, 0.1))}


def spectator(kind):
    """A person in the crowd: seated or standing, cheering, with a sign, or leaning on the barrier. Those far from the
    ring have neither legs nor a face."""
    leans, far, look = kind in LEANING, NEAR <= kind < 2 * NEAR, ((kind * 3 + 1) if kind in LEANING else kind) % NEAR
    stands_up, arms, held, trousers, hair, worn = LOOKS[look]
    standing = leans or stands_up
    shapes = Shapes()
    hip = 0.85 if standing else 0.46
    shoulder = hip + 0.52
    top = shoulder + 0.19
    if far:
        shapes.front((0, hip + 0.2, 0), (0.32, 0.48, 0.2), SHIRT, taper=(1.35, 1.0), columns=4)
        shapes.front((0, hip + 0.49, 0), (0.432, 0.1, 0.2), toned(SHIRT, LIGHT), taper=(0.4, 0.5), bottom=SHIRT, columns=4)
        shapes.ball((0, top - 0.01, 0.01), (0.2, 0.28, 0.2), SKIN, sides=4, rings=2)
        shapes.front((0, top + 0.08, 0), (0.21, 0.12, 0.22), SHIRT if worn == "cap" else hair, taper=(0.6, 0.4), columns=4)
    else:
        if leans:
            pass  # draws no legs, since the barrier hides them
        elif standing:
            shapes.front((0, 0.42, 0), (0.3, 0.86, 0.19), trousers)
        else:
            shapes.box((0, 0.47, 0.2), (0.34, 0.15, 0.48), trousers, skip="bk")
            shapes.box((0, 0.2, 0.4), (0.3, 0.42, 0.12), trousers, skip="tbk")
        shapes.front((0, hip + 0.2, 0), (0.32, 0.4, 0.21), SHIRT, taper=(1.22, 1.0), bottom=toned(SHIRT, SHADE))
        shapes.ball((0, shoulder - 0.09, 0), (0.44, 0.2, 0.2), toned(SHIRT, LIGHT), sides=8, rings=4)  # round shoulders
        shapes.tube((0, shoulder - 0.05, 0), (0, top - 0.08, 0.01), 0.055, toned(SKIN, SHADE), sides=5, caps=False)
        if look % 3 != 1:  # a print on the shirt, or an open jacket
            low, high, wide = (hip + 0.16, hip + 0.32, 0.1) if look % 3 else (hip + 0.01, hip + 0.4, 0.045)
            shapes.face([(-wide, low, 0.104), (wide, low, 0.104), (wide, high, 0.108), (-wide, high, 0.108)], BOARD if look % 3 else "#cfc9bd")
        shapes.ball((0, top, 0.01), (0.2, 0.28, 0.22), SKIN, sides=6, rings=4)
        head(shapes, worn, top, hair, any(pose in ("high", "wide", "fist", "board") for pose in arms))
    for sign, pose in zip((-1, 1), arms):
        if leans:  # leans on both forearms; they are placed before the body is bent
            elbow, hand = (0.3, -0.3, 0.16), (0.05, -0.16, 0.36)
        elif far and pose in ("rest", "clap", "fold"):
            continue
        else:
            elbow, hand = ARMS[pose]
        start, elbow, hand = (np.array([sign * x, shoulder + y, z]) for x, y, z in ((0.19, -0.08, 0), elbow, hand))
        shapes.tube(start, elbow, 0.055, SHIRT if far else toned(SHIRT, SHADE), sides=3, end_radius=0.045)  # stands out against the body
        shapes.tube(elbow, hand, 0.04, SKIN, sides=3, end_radius=0.035)
    if not leans:
        hold_up(shapes, held, shoulder)
    if leans:
        bend(shapes, hip, 24)
    dim(shapes)
    return shapes


def hold_up(shapes, held, shoulder):
    """A sign with lines or a star, or a scarf."""
    if held == "scarf":
        shapes.face([(-0.5, shoulder + 0.36, 0.1), (0, shoulder + 0.31, 0.12), (0.5, shoulder + 0.36, 0.1), (0.5, shoulder + 0.48, 0.1), (0, shoulder + 0.43, 0.12), (-0.5, shoulder + 0.48, 0.1)], BOARD)
    if held not in ("bars", "star"):
        return
    low, high, wide = shoulder + 0.42, shoulder + (0.8 if held == "bars" else 0.88), 0.36 if held == "bars" else 0.27
    board = [(-wide, low, 0.12), (wide, low, 0.12), (wide, high, 0.1), (-wide, high, 0.1)]
    shapes.face(board, "#f4efe0" if held == "bars" else BOARD)
    shapes.face(board[::-1], "#b9b4a6")
    if held == "star":
        angles = np.pi / 2 + np.arange(10) * np.pi / 5
        points = [(0.19 * np.cos(a) * (1, 0.42)[k % 2], (low + high) / 2 + 0.19 * np.sin(a) * (1, 0.42)[k % 2], 0.13) for k, a in enumerate(angles)]
        for k in range(0, 10, 2):
            shapes.face([(0, (low + high) / 2, 0.13), points[k - 1], points[k], points[k + 1]], "#f6f1e2")
        return
    for k, width in enumerate((0.26, 0.2)):
        y = high - 0.12 - k * 0.14
        shapes.face([(-width, y - 0.04, 0.125), (width, y - 0.04, 0.125), (width, y + 0.04, 0.125), (-width, y + 0.04, 0.125)], BOARD)


LIGHT, SHADE = 1.18, 0.72  # factors for a colour's brightness, as people see it


def toned(color, part):
    """A lighter or darker tone of the colour."""
    if isinstance(color, str):
        color = linear(color)
    return (*np.multiply(color[:3], part ** 2), *color[3:])


def bend(shapes, hip, degrees):
    """Leans everything above the hips forward."""
    c, s = np.cos(np.radians(degrees)), np.sin(np.radians(degrees))
    shapes.positions = [(x, hip + (y - hip) * c - z * s, (y - hip) * s + z * c) for x, y, z in shapes.positions]
    shapes.normals = [(x, y * c - z * s, y * s + z * c) for x, y, z in shapes.normals]


def dim(shapes):
    """Darkens people towards their feet: they stand in each other's shade."""
    for k, ((_, y, _), color) in enumerate(zip(shapes.positions, shapes.colors)):
        part = np.clip((y - 0.35) / 1.4, 0, 1)
        mark = color[3] if len(color) > 3 else 1
        shapes.colors[k] = (*np.multiply(color[:3], (0.3 + 0.85 * part * part * (3 - 2 * part)) ** 2), mark)


def head(shapes, worn, y, hair, shouts):
    """Eyes, an open mouth, and hair or a cap."""
    for sign in (-1, 1):
        shapes.face([(sign * 0.045 - 0.018, y + 0.012, 0.118), (sign * 0.045 + 0.018, y + 0.012, 0.118), (sign * 0.045, y + 0.04, 0.114)], "#1a100c")
    if shouts:
        shapes.face([(-0.024, y - 0.035, 0.117), (0, y - 0.075, 0.112), (0.024, y - 0.035, 0.117)], "#5a1512")
    if worn == "cap":
        shapes.ball((0, y + 0.07, 0), (0.222, 0.18, 0.235), BOARD, sides=6, rings=3)
        shapes.face([(-0.08, y + 0.062, 0.1), (0.08, y + 0.062, 0.1), (0.06, y + 0.05, 0.2), (-0.06, y + 0.05, 0.2)][::-1], BOARD)
    else:
        shapes.ball((0, y + 0.06, -0.02), (0.222, 0.2, 0.225), hair, sides=6, rings=3)
    if worn == "long":
        shapes.ball((0, y - 0.03, -0.06), (0.26, 0.36, 0.14), hair, sides=6, rings=3)
    if worn == "beard":
        shapes.box((0, y - 0.09, 0.045), (0.13, 0.09, 0.14), hair, taper=(1.25, 1.0), skip="k")


def main():
    arena = Writer()
    canvas = arena.material("Canvas", (0.64,) * 3, roughness=0.85, texture=arena.image(pictures.jpeg(mat_picture(), 80), "image/jpeg"))
    picture = arena.image(pictures.jpeg(sign_picture(), 80), "image/jpeg")
    cloth = arena.material("Cloth", roughness=0.9, texture=picture)
    # the screen and the mat are darker than the wrestlers, who stand out against them
    screen = arena.material("Screen", (0.25,) * 3, roughness=0.5, texture=picture, emissive=(0.125,) * 3)
    arena.json["materials"][screen]["emissiveTexture"] = {"index": picture}
    far = arena.image(pictures.jpeg(balcony_picture(), 75), "image/jpeg")
    people = arena.material("People", (0, 0, 0), texture=far, emissive=(0.26, 0.28, 0.36))
    arena.json["materials"][people]["emissiveTexture"] = {"index": far}
    painted, shiny = arena.material("Painted", roughness=0.8), arena.material("Shiny", roughness=0.35)
    glow = {"warm": arena.material("GlowWarm", (0, 0, 0), emissive=linear("#fff0cf")), "blue": arena.material("GlowBlue", (0, 0, 0), emissive=linear("#5aa0ff"))}
    glow["lens"] = arena.material("GlowLens", (0, 0, 0), texture=picture, emissive=(1, 0.94, 0.82))
    ring(arena, canvas, cloth, painted, shiny)
    hall(arena, painted, shiny, screen, glow)
    places = stands(arena, painted)
    balcony(arena, painted, people, glow)
    truss(arena, shiny, glow)
    bridge(arena, shiny, glow)
    arena.save(OUT + "Arena.glb")
    triangles = sum(arena.json["accessors"][p["indices"]]["count"] // 3 for m in arena.json["meshes"] for p in m["primitives"])

    crowd = Writer()
    cloth = crowd.material("Crowd", roughness=0.9)
    counts = []
    for kind in range(LEANING.stop):
        shapes = spectator(kind)
        counts.append(len(shapes.triangles))
        shapes.write(crowd, f"Fan{kind}", cloth)
    crowd.save(OUT + "Crowd.glb")
    with open(OUT + "Crowd.json", "w") as file:
        file.write("[\n" + ",\n".join(json.dumps(place) for place in places) + "\n]\n")
    print(f"arena: {triangles} triangles; crowd: {len(places)} places, {sum(counts[place['kind']] for place in places)} triangles, by kind {counts}")


if __name__ == "__main__":
    main()
