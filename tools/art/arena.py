#!/usr/bin/env python3
"""Makes the ring, content/arenas/Ring.glb, and the kinds of people in the crowd, Crowd.glb. What is around the ring comes
from halls.py.

    /usr/bin/python3 tools/art/arena.py
"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import numpy as np

import pictures
from gltf import Writer, linear
from shapes import Shapes, color_of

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


def ring(writer, canvas, signs, painted, shiny, leather):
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
        posts, pads, bands = Shapes(), Shapes(), Shapes()
        foot = np.array([sx * (MAT - 0.11), FLOOR, sz * (MAT - 0.11)])
        top = foot * (1, 0, 1) + (0, 1.5, 0)
        posts.tube(foot, top, 0.065, "#2a2f3a", sides=8, caps=False)
        posts.ball(top, (0.15, 0.1, 0.15), GOLD, sides=8, rings=4)
        for height in ROPES.values():
            rope = np.array([sx * ROPE, height, sz * ROPE])
            posts.tube(rope, foot * (1, 0, 1) + (0, height, 0), 0.022, STEEL, sides=5)
            pads.box(rope - (sx * 0.02, 0, sz * 0.02), (0.34, 0.24, 0.15), "#ffffff", yaw=45 * sx * sz, taper=(0.94, 0.9))
            bands.box(rope - (sx * 0.022, 0, sz * 0.022), (0.348, 0.05, 0.158), "#f4f1e8", yaw=45 * sx * sz, skip="tb")
        posts.write(writer, f"Post{number}", shiny, root)
        mesh = writer.mesh(f"Turnbuckles{number}", [writer.primitive(each.positions, each.normals, each.triangles, material, colors=each.colors)
                                                    for each, material in ((pads, leather[sx * sz > 0]), (bands, painted))])
        writer.node(f"Turnbuckles{number}", root, mesh=mesh)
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


KINDS = [0.12, 0.08, 0.13, 0.08, 0.12, 0.025, 0.025, 0.08, 0.1, 0.1, 0.03, 0.11]  # how common each kind of spectator is; three kinds hold something up
# number of kinds for the near seats; as many further kinds are the same people, drawn more plainly for the far seats
NEAR = len(KINDS)
LEANING = range(2 * NEAR, 2 * NEAR + 4)  # people who lean on the barrier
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
        trunk(shapes, hip, 4, ((-0.04, 0.15, 0.09, SHADE), (0.34, 0.205, 0.11, 1), (0.47, 0.18, 0.09, LIGHT), (0.56, 0.05, 0.05, SHADE)))
        first = len(shapes.colors)
        shapes.ball((0, top, 0.01), (0.23, 0.3, 0.24), SKIN, sides=5, rings=3)
        shapes.positions[first] = (0, top + 0.115, 0.0)  # or the head would be pointed
        for k in range(first, first + 6):  # the crown and the uppermost ring are hair
            shapes.colors[k] = color_of(SHIRT if worn == "cap" else hair)
        shapes.face([(-0.07, top - 0.012, 0.112), (0.07, top - 0.012, 0.112), (0.06, top + 0.03, 0.118), (-0.06, top + 0.03, 0.118)], toned(SKIN, 0.6))
    else:
        if leans:
            pass  # draws no legs, since the barrier hides them
        elif standing:
            shapes.front((0, 0.42, 0), (0.3, 0.86, 0.19), trousers)
        else:
            shapes.box((0, 0.47, 0.2), (0.34, 0.15, 0.48), trousers, skip="bk")
            shapes.box((0, 0.2, 0.4), (0.3, 0.42, 0.12), trousers, skip="tbk")
        trunk(shapes, hip, 6, ((-0.05, 0.155, 0.095, SHADE), (0.31, 0.195, 0.118, 1), (0.42, 0.215, 0.105, LIGHT), (0.5, 0.15, 0.08, LIGHT),
                               (0.55, 0.05, 0.05, SHADE)))
        shapes.tube((0, shoulder - 0.05, 0), (0, top - 0.08, 0.01), 0.055, toned(SKIN, SHADE), sides=5, caps=False)
        if look % 3 != 1:  # a print on the shirt, or an open jacket
            low, high, wide = (hip + 0.16, hip + 0.32, 0.1) if look % 3 else (hip + 0.01, hip + 0.4, 0.045)
            shapes.face([(-wide, low, 0.104), (wide, low, 0.104), (wide, high, 0.122), (-wide, high, 0.122)], BOARD if look % 3 else "#cfc9bd")
        shapes.ball((0, top, 0.01), (0.2, 0.28, 0.22), SKIN, sides=6, rings=4)
        head(shapes, worn, top, hair, any(pose in ("high", "wide", "fist", "board") for pose in arms))
    for sign, pose in zip((-1, 1), arms):
        if leans:  # leans on both forearms; they are placed before the body is bent
            elbow, hand = (0.3, -0.25, 0.16), (0.05, -0.07, 0.34)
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


def trunk(shapes, hip, columns, levels):
    """The smooth front half of an upper body: for each level its height above the hips, half its width and depth, and how
    light the shirt is there."""
    angles = np.radians(np.linspace(-105, 105, columns))
    height, wide, deep, light = np.array(levels).T
    widens, deepens = np.gradient(wide, height) / wide, np.gradient(deep, height) / deep
    points = [(w * np.sin(a), hip + y, d * np.cos(a)) for y, w, d in zip(height, wide, deep) for a in angles]
    normals = np.array([(np.sin(a) / w, -np.sin(a) ** 2 * dw - np.cos(a) ** 2 * dd, np.cos(a) / d) for w, d, dw, dd in zip(wide, deep, widens, deepens) for a in angles])
    normals /= np.linalg.norm(normals, axis=1)[:, None]
    triangles = [t for r in range(len(levels) - 1) for c in range(columns - 1) for k in [r * columns + c]
                 for t in ((k, k + 1, k + columns + 1), (k, k + columns + 1, k + columns))]
    shapes._append(points, normals, [toned(SHIRT, tone) for tone in light for _ in angles], triangles)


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
    brow = toned(SKIN, 0.55)
    shapes.face([(-0.072, y + 0.008, 0.1), (0.072, y + 0.008, 0.1), (0.076, y + 0.036, 0.098), (-0.076, y + 0.036, 0.098)], brow)
    shapes.face([(-0.016, y - 0.018, 0.124), (0.016, y - 0.018, 0.124), (0, y + 0.034, 0.116)], toned(SKIN, 1.12))  # the nose
    if shouts:
        shapes.face([(-0.03, y - 0.045, 0.113), (0, y - 0.082, 0.105), (0.03, y - 0.045, 0.113)], "#6b2420")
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
    # the game gives the mat and the skirt the pictures of the arena's look, and the corners its colours
    arena = Writer()
    canvas, cloth = arena.material("Canvas", (0.64,) * 3, roughness=0.85), arena.material("Cloth", roughness=0.9)
    ring(arena, canvas, cloth, arena.material("Painted", roughness=0.8), arena.material("Shiny", roughness=0.35),
         [arena.material(name, roughness=0.8) for name in ("OtherCorners", "Corners")])
    for name, spot in {"Key": (1.6, 5.9, 5.2), "Fill": (-4.4, 4.4, 3.4), "Back": (-2.0, 6.2, -4.2)}.items():
        arena.node("Light_" + name, translation=spot)
    arena.save(OUT + "Ring.glb")

    crowd = Writer()
    cloth = crowd.material("Crowd", roughness=0.9)
    counts = []
    for kind in range(LEANING.stop):
        shapes = spectator(kind)
        counts.append(len(shapes.triangles))
        shapes.write(crowd, f"Fan{kind}", cloth)
    crowd.save(OUT + "Crowd.glb")
    print(f"triangles of each kind of spectator: {counts}")


if __name__ == "__main__":
    main()
