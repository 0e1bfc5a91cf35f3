#!/usr/bin/env python3
"""Makes the places in which the ring stands, content/arenas/halls/*: for each a model, and where its spectators are.

    /usr/bin/python3 tools/art/halls.py Theatre      # without names, all of them

Every hall has the same floor around the ring, a ramp that leads to a stage, and a big screen above it. The game moves
its big screen to the object "ScreenPlace", gives the lamps in meshes named "...Lamps" halos, and shows the light in the air
from each "Beam" to its "End".
"""
import json
import sys
from pathlib import Path

import numpy as np

HERE = Path(__file__).resolve().parent
sys.path.append(str(HERE))
import pictures  # noqa: E402
from arena import FLOOR, KINDS, LEANING, LOOKS, NEAR, RED, SIDES, at, lens  # noqa: E402
from gltf import Writer, linear  # noqa: E402
from shapes import Shapes, color_of  # noqa: E402

OUT = HERE.parents[1] / "content/arenas/halls"
BARRIER = 6.3  # metres from the ring's centre to the barrier
SCREEN = (12.0, 5.0)  # width and height of the big screen's picture in metres, before a hall scales it


# Pictures -------------------------------------------------------------------------------------------------------------
def people_picture(width=1024, height=256, rows=7, seats=46, phones=0.045, dark=0.38, seed=11):
    """Rows of people far away in the dark, with a small light here and there. The strip repeats after its width."""
    picture = np.zeros((height, width, 3))
    random = np.random.RandomState(seed)
    across, down = np.meshgrid(np.arange(width) + 0.5, np.arange(height) + 0.5)
    size = 7 * height / 256 / rows  # of a person, as a part of the one in a picture with seven rows
    for row in range(rows):
        base, bright = height * (row + 1.05) / rows, dark + (1 - dark) * row / (rows - 1)
        for seat in range(seats):
            if random.rand() < 0.08:
                continue
            middle = (seat + 0.5 * (row % 2) + random.uniform(-0.15, 0.15)) * width / seats
            top = base - (27 - random.uniform(-3, 5)) * size
            shirt = ("#8e2a31", "#33508f", "#a98432", "#33664b", "#8d8f96", "#4d3a74", "#3a3e4a")[random.randint(7)]
            skin = ("#b98a6b", "#7c5238", "#caa083", "#5b3c2b")[random.randint(4)]
            near = np.arange(int(middle - 16 * size), int(middle + 16 * size) + 1) % width
            part = slice(max(int(top - 8 * size), 0), min(int(base + 4), height))
            here, dx = picture[part, near], (across[part, near] - middle + width / 2) % width - width / 2
            y = down[part, near]
            body = np.maximum(abs(dx) - 8.5 * size, top + (9 + 6 * (abs(dx) / 8.5 / size) ** 3) * size - y)  # with round shoulders
            pictures.paint(here, shirt, np.clip(0.5 - body / 2, 0, 1) * bright)
            pictures.paint(here, skin, np.clip(0.5 - (np.hypot(dx, (y - top - 4 * size) * 0.85) - 4.6 * size) / 1.5, 0, 1) * bright)
            pictures.paint(here, ("#1a1210", "#3a2416", "#8a6a3a")[random.randint(3)],
                           np.clip(0.5 - (np.hypot(dx, (y - top - 1.2 * size)) - 4.4 * size) / 1.5, 0, 1) * (y < top + 2.2 * size) * bright)
            if random.rand() < phones:
                pictures.paint(here, "#eaf4ff", np.exp(-(np.hypot(dx - 6 * size, y - top + 2) / max(2.6 * size, 1.5)) ** 2))
            picture[part, near] = here
        shade = np.clip((down - base + 6 * size) / (6 * size), 0, 1) * (down < base + 2)
        pictures.paint(picture, "#05060a", shade * 0.8)
    return picture


def city_picture(width=2048, height=512):
    """The sky above a city at night: three rows of houses, each nearer and darker than the last, with lit windows. The
    strip repeats after its width."""
    x, y = np.meshgrid((np.arange(width) + 0.5) / width, 1 - (np.arange(height) + 0.5) / height)
    picture = np.zeros((height, width, 3))
    pictures.paint(picture, "#080d24", np.ones_like(x))
    for top, color in ((0.95, "#101a42"), (0.72, "#27285e"), (0.52, "#5a3670"), (0.38, "#a04c66"), (0.27, "#d97a55")):
        pictures.paint(picture, color, np.clip((top - y) / 0.3, 0, 1) ** 1.6)
    random = np.random.RandomState(8)
    clouds = sum(np.sin(2 * np.pi * (k * x + random.rand()) + 9 * y * random.uniform(0.5, 1.5) * k ** 0.5) / k ** 0.7 for k in (2, 3, 5, 7, 11, 17))
    pictures.paint(picture, "#e08a72", np.clip(clouds - 0.7, 0, 1) * 0.35 * np.clip(1 - abs(y - 0.5) / 0.24, 0, 1))
    for _ in range(170):
        px, py = random.randint(width), random.randint(int(height * 0.45))
        picture[py, px] += random.uniform(0.1, 0.6) * (1 - py / height / 0.45)

    def houses(low, high, widths, body, foot, lit, window, gap):
        """A row of houses, whose heights are parts of the picture's."""
        left = 0
        while left < width:
            wide = min(random.randint(*widths), width - left)
            tall = int(height * random.uniform(low, high) ** 1.0)
            columns, top = slice(left, left + wide), height - tall
            block = picture[top:, columns]
            rise = (np.arange(tall) / max(tall, 1))[:, None] * np.ones(wide)
            pictures.paint(block, body, np.ones_like(rise))
            pictures.paint(block, foot, rise ** 2 * 0.6)
            pictures.paint(block, foot, (np.arange(wide) < 2)[None] * np.ones_like(rise) * 0.5)  # the edge that the city lights
            shares, tints = random.uniform(0.12, 0.5) * lit, (("#ffd27a", "#ffe9bd", "#ffb860") if random.rand() < 0.7 else ("#bfe4ff", "#e8f4ff", "#8fc6ff"))
            for wy in range(5, tall - 4, gap[1]):
                for wx in range(3, wide - window[0] - 1, gap[0]):
                    if random.rand() < shares:
                        pictures.paint(block[wy:wy + window[1], wx:wx + window[0]], tints[random.randint(3)], np.full((window[1], window[0]), random.uniform(0.35, 1)))
            if random.rand() < 0.4 and wide > 24 and top > 40:  # something on the roof
                mast, middle = random.randint(10, 34), left + wide // 2
                pictures.paint(picture[top - mast:top, middle - 1:middle + 1], body, np.ones((mast, 2)))
                pictures.paint(picture[top - mast - 2:top - mast + 2, middle - 2:middle + 2], "#ff4a3d", np.ones((4, 4)))
            elif random.rand() < 0.5 and wide > 30 and top > 20:
                step = random.randint(5, 16)
                pictures.paint(picture[top - step:top, left + wide // 5:left + 4 * wide // 5], body, np.ones((step, 4 * wide // 5 - wide // 5)))
            left += wide + (random.randint(0, 14) if random.rand() < 0.3 else 0)

    houses(0.24, 0.56, (34, 80), "#3b2f60", "#8a4a68", 0.7, (2, 2), (5, 7))
    houses(0.16, 0.42, (44, 110), "#1f1d44", "#4f3158", 1.0, (3, 4), (8, 10))
    wheel(picture, x, y)
    houses(0.07, 0.2, (60, 150), "#0d1028", "#241c3a", 1.2, (4, 5), (10, 13))
    return picture


def wheel(picture, x, y):
    """A big wheel, lit from its hub to its cabins."""
    height, width = x.shape
    px, py = (x - 0.2) * width / height, y - 0.33
    radius, angle = np.hypot(px, py), np.arctan2(py, px)
    spokes = abs((angle * 16 / 2 / np.pi + 0.5) % 1 - 0.5) * radius * 2 * np.pi / 16
    pictures.paint(picture, "#ff5fa8", np.exp(-((radius - 0.2) / 0.0045) ** 2))
    pictures.paint(picture, "#58d8ff", np.exp(-(spokes / 0.0022) ** 2) * (radius < 0.2) * 0.75)
    pictures.paint(picture, "#ffe3a0", np.exp(-((radius - 0.218) / 0.008) ** 2) * (abs((angle * 16 / 2 / np.pi) % 1 - 0.5) < 0.16))
    pictures.paint(picture, "#ffffff", np.exp(-(radius / 0.014) ** 2))


def theatre_picture(width=1024, height=512):
    """From the top: the front of a balcony, a papered wall, and wood. All repeat after their width."""
    picture = np.zeros((height, width, 3))
    x, y = pictures.grid(width, height // 2)
    front = picture[:height // 2]
    pictures.paint(front, "#7d1e26", np.ones_like(x))
    pictures.paint(front, "#5a1219", np.clip(0.5 + 0.5 * np.sin(x * 70), 0, 1) * 0.3)
    across = (x * 2) % 1 - 0.5  # one ornament for each half of the strip's height
    for height_, thick, color in ((0.42, 0.075, "#d9a845"), (0.42, 0.03, "#fbe2a0"), (-0.44, 0.06, "#c08d35"), (-0.44, 0.02, "#f3d08a"), (0.3, 0.012, "#e2b65c"), (-0.33, 0.012, "#e2b65c")):
        pictures.paint(front, color, np.clip((thick - abs(y - height_)) / 0.012, 0, 1))
    for side in (-1, 1):  # garlands between shields
        hang = 0.16 - 1.35 * (0.25 - (abs(across) - 0.25) ** 2 * 4) * 0.5
        pictures.paint(front, "#e8c06a", np.clip((0.028 - abs(y - hang)) / 0.01, 0, 1) * (abs(across) > 0.1))
    shield = np.maximum(abs(across) * 2.0 - 0.13 + np.maximum(-y, 0) * 0.35, abs(y) - 0.2)
    pictures.paint(front, "#f0cd7d", np.clip(0.5 - shield / 0.02, 0, 1))
    pictures.paint(front, "#a51d2a", np.clip(0.5 - (shield + 0.045) / 0.02, 0, 1))
    front *= (1.04 - 0.3 * np.clip(0.2 - y, 0, 1))[..., None]

    x, y = pictures.grid(width, height // 4)
    wall = picture[height // 2:3 * height // 4]
    pictures.paint(wall, "#4a151c", np.ones_like(x))
    u, v = (x * 4) % 1 - 0.5, (y * 4 + 0.5 * ((x * 4 // 1) % 2)) % 1 - 0.5
    leaf = abs(u) * 1.7 + abs(v) - 0.33 + 0.06 * np.cos(np.arctan2(v, u) * 6)
    pictures.paint(wall, "#6d2a2c", np.clip(0.5 - leaf / 0.06, 0, 1))
    pictures.paint(wall, "#8e4a38", np.clip(0.5 - abs(leaf + 0.1) / 0.03, 0, 1))

    wood = picture[3 * height // 4:]
    pictures.paint(wood, "#3a2012", np.ones_like(x))
    panel = np.maximum(abs((x * 2) % 1 - 0.5) - 0.4, abs(y) - 0.34)
    pictures.paint(wood, "#54301a", np.clip(0.5 - panel / 0.01, 0, 1))
    pictures.paint(wood, "#22120a", np.clip(1 - abs(panel) / 0.014, 0, 1))
    pictures.paint(wood, "#7a4a28", np.clip(1 - abs(panel + 0.03) / 0.008, 0, 1))
    wood *= (1 + 0.12 * pictures.noise(height // 4, width, 60, 6) * np.ones_like(x))[..., None]
    return picture


# Parts that halls share -----------------------------------------------------------------------------------------------
def sheet(shapes, points, colors, uvs=None):
    """A smooth surface through rows of points: to the right, and upwards as seen from its front."""
    points = np.array(points, float)
    rows, columns = points.shape[:2]
    across, up = np.gradient(points, axis=1), np.gradient(points, axis=0)
    normals = np.cross(across, up)
    normals /= np.maximum(np.linalg.norm(normals, axis=2), 1e-9)[..., None]
    colors = np.broadcast_to(np.array([color_of(c) for c in np.ravel(colors)]).reshape(np.shape(colors) + (3,)), points.shape) if not isinstance(colors, str) else \
        np.broadcast_to(color_of(colors), points.shape)
    triangles = [t for r in range(rows - 1) for c in range(columns - 1) for k in [r * columns + c]
                 for t in ((k, k + 1, k + columns + 1), (k, k + columns + 1, k + columns))]
    shapes._append(points.reshape(-1, 3), normals.reshape(-1, 3), colors.reshape(-1, 3), triangles, None if uvs is None else np.reshape(uvs, (-1, 2)))


class Hall:
    """The model of one hall, with its materials."""

    def __init__(self, far=None, lit=None, glow=(0.26, 0.28, 0.36)):
        self.model, self.places, self.random = Writer(), [], np.random.RandomState(7)
        self.painted, self.shiny = self.model.material("Painted", roughness=0.8), self.model.material("Shiny", roughness=0.35)
        # the game gives these two the picture of the arena's signs; the screen is darker than the wrestlers before it
        self.screen, self.lens = self.model.material("Screen", (0.25,) * 3, roughness=0.5, emissive=(0.125,) * 3), self.model.material("Lens", (0, 0, 0), emissive=(1, 0.94, 0.82))
        self.warm, self.strip = (self.model.material("Glow" + name, (0, 0, 0), emissive=linear(color)) for name, color in (("Warm", "#fff0cf"), ("Blue", "#5aa0ff")))
        if far is not None:
            self.far = self.model.material("Far", (0, 0, 0), texture=self.model.image(pictures.jpeg(far, 75), "image/jpeg"), emissive=glow)
        if lit is not None:
            self.lit = self.model.material("Lit", roughness=0.9, texture=self.model.image(pictures.jpeg(lit, 75), "image/jpeg"))

    def add(self, name, shapes, material, textured=False):
        shapes.write(self.model, name, material, textured=textured)

    def floor(self, tiles=("#23262e", "#1c1f26"), beyond="#0e0f13", outer=24):
        floor, pads = Shapes(), BARRIER
        edges = np.linspace(-pads, pads, 9)
        for i, (a, b) in enumerate(zip(edges, edges[1:])):
            for k, (c, d) in enumerate(zip(edges, edges[1:])):
                if max(abs(a + b), abs(c + d)) / 2 >= 2.5:  # nothing is seen under the ring
                    floor.face([(a, FLOOR, d), (b, FLOOR, d), (b, FLOOR, c), (a, FLOOR, c)], tiles[(i + k) % 2])
        for a, b, c, d in ((-outer, outer, pads, outer), (-outer, outer, -outer, -pads), (-outer, -pads, -pads, pads), (pads, outer, -pads, pads)):
            floor.face([(a, FLOOR, d), (b, FLOOR, d), (b, FLOOR, c), (a, FLOOR, c)], beyond)
        self.add("Floor", floor, self.painted)

    def barricades(self, panel="#15181f", rail="#30343d", stripe=RED):
        rails = Shapes()
        for side in SIDES:
            for start, end in (((-BARRIER, -1.9), (1.9, BARRIER)) if side == (0, -1) else ((-BARRIER, BARRIER),)):
                edges = np.linspace(start, end, max(2, round((end - start) / 2.1) + 1))
                for a, b in zip(edges, edges[1:]):
                    yaw = 0 if side[0] == 0 else 90
                    middle = at(side, BARRIER, (a + b) / 2, FLOOR + 0.5)
                    rails.box(middle, (b - a - 0.05, 1.0, 0.12), panel, yaw=yaw, skip="b")
                    rails.box(middle + (0, 0.52, 0), (b - a - 0.02, 0.07, 0.18), rail, yaw=yaw, skip="b")
                    rails.box(middle + (0, 0.18, 0), (b - a - 0.06, 0.07, 0.135), stripe, yaw=yaw, skip="tb")
        self.add("Barricades", rails, self.painted)
        for side in SIDES:  # some people have left their seats and lean on the barrier, in groups
            for middle in (-4.6, -2.9, 3.1, 4.9):
                for along in middle + np.arange(self.random.randint(1, 3)) * 0.62 + self.random.uniform(-0.15, 0.15):
                    self.seat(at(side, BARRIER + 0.49, along, FLOOR), self.random.choice(LEANING), towards=np.degrees(np.arctan2(-side[0], -side[1])), turn=9)

    def seat(self, spot, kind, towards=None, turn=17):
        """A spectator, who looks at the ring or in the given direction."""
        yaw = (np.degrees(np.arctan2(-spot[0], -spot[2])) if towards is None else towards) + self.random.uniform(-turn, turn)
        self.places.append({"x": round(spot[0], 2), "y": round(spot[1], 2), "z": round(spot[2], 2), "yaw": round(yaw, 1), "kind": int(kind)})

    def fan(self, is_far, standing=False):
        chances = np.array(KINDS) * [not standing or look[0] for look in LOOKS]
        kind = self.random.choice(NEAR, p=chances / chances.sum())
        return kind + NEAR * is_far

    def ramp(self, screen, deck=11.0, before="#171a22"):
        """The stage with the ramp that leads to the ring, and their lights. `screen` gets the surfaces that show signs."""
        stage, strips = Shapes(), Shapes()
        stage.box((0, FLOOR + 0.35, -15.4), (deck, 0.7, 5.2), before, skip="b")
        for sign in (-1, 1):
            stage.face([(sign * 1.7, FLOOR, -6.2), (sign * 1.7, FLOOR, -12.8), (sign * 1.7, FLOOR + 0.72, -12.8)][::sign], "#0d0f14")
            strips.box((sign * 1.78, FLOOR + 0.4, -9.5), (0.06, 0.06, 6.4), "#ffffff", skip="b")
        screen.face([(-1.7, FLOOR + 0.02, -6.2), (1.7, FLOOR + 0.02, -6.2), (1.7, FLOOR + 0.72, -12.8), (-1.7, FLOOR + 0.72, -12.8)], "#ffffff",
                    [(0.505, 0.995), (0.745, 0.995), (0.745, 0.255 + 0.5), (0.505, 0.255 + 0.5)])
        strips.box((0, FLOOR + 0.62, -12.78), (deck - 0.2, 0.05, 0.05), "#ffffff", skip="k")
        return stage, strips

    def sign(self, shapes, middle, z, scale):
        """The big screen's own picture. The game draws its other contents just before it."""
        wide, high = SCREEN[0] / 2 * scale, SCREEN[1] / 2 * scale
        shapes.face([(-wide, middle - high, z), (wide, middle - high, z), (wide, middle + high, z), (-wide, middle + high, z)], "#ffffff", [(0, 0.49), (1, 0.49), (1, 0.01), (0, 0.01)])
        self.model.node("ScreenPlace", translation=(0, middle, z + 0.1), scale=[scale] * 3)

    def light_wall(self, shapes, z, low, high, start, end):
        """Small lights on both sides, whose arrows point to the middle."""
        for sign in (-1, 1):
            corners = [(sign * end, low, z), (sign * start, low, z), (sign * start, high, z), (sign * end, high, z)]
            places = [(0.003, 0.99), (0.497, 0.99), (0.497, 0.76), (0.003, 0.76)]
            shapes.face(corners[::-sign], "#ffffff", places[::-sign])

    def floor_seats(self, standing=False):
        """Spectators on the floor beside the ramp, where the stage's light draws them."""
        for z in np.arange(-8.1, -12.4, -0.95):
            for x in np.arange(2.35, 6.4, 0.66):
                for sign in (-1, 1):
                    spot = (sign * x + self.random.uniform(-0.08, 0.08), FLOOR, z + self.random.uniform(-0.08, 0.08))
                    self.seat(spot, self.fan(z < -9, standing), turn=0)

    def stands(self, rows=9, rise=0.42, depth=0.95, low=0.25, first=8.2, colors=("#1a1d26", "#161922"), riser="#0b0c11", standing=False, detailed=0):
        """Rows of benches on all sides but the stage's middle. The first ones, up to `detailed`, have the finest people."""
        shapes, diagonal = Shapes(), 0.5 ** 0.5
        for row in range(rows):
            height, out, half = FLOOR + low + row * rise, first + row * depth, first - 2.6 + row * 0.72
            benches = [(side, out, -half, half, True) for side in SIDES if side != (0, -1)]
            benches += [((0, -1), out, start, end, False) for start, end in ((-half, -6.9), (6.9, half)) if end - start >= 1]
            for x in (-diagonal, diagonal):
                for z in (-diagonal, diagonal):  # rows in the corners, which join those of the four sides
                    benches.append(((x, z), (out + half) * diagonal, -(out - half) * diagonal - 0.1, (out - half) * diagonal + 0.1, False))
            for side, away, start, end, aisle in benches:
                near, far = away - 0.35, away - 0.35 + depth
                shapes.face([at(side, near, a, y) for a, y in ((start, height - rise), (end, height - rise), (end, height), (start, height))][::-1], riser)
                shapes.face([at(side, r, a, height) for r, a in ((near, start), (near, end), (far, end), (far, start))][::-1], colors[row % 2])
                for place in np.arange(start + 0.4, end - 0.2, 0.66):
                    if abs(place) < 0.5 and aisle or self.random.rand() < 0.06:
                        continue  # nobody sits in the aisle, and a few other seats are empty
                    spot = at(side, away + 0.12 + self.random.uniform(-0.05, 0.05), place + self.random.uniform(-0.06, 0.06), height)
                    self.seat(spot, self.fan(row > detailed, standing))
        self.add("Stands", shapes, self.painted)

    def lamp(self, shapes, spot, towards, radius, corners=10):
        """A round lamp that shines in a direction."""
        towards = np.array(towards, float) / np.linalg.norm(towards)
        axis = np.cross((0, 1, 0) if abs(towards[1]) < 0.9 else (0, 0, -1), towards)
        axis /= np.linalg.norm(axis)
        other, angles = np.cross(towards, axis), np.arange(corners) * 2 * np.pi / corners
        shapes.face([np.array(spot) + radius * (np.cos(a) * axis + np.sin(a) * other) for a in angles], "#ffffff", lens(angles))

    def beam(self, start, end):
        """Light that is seen in the haze; it fades on its way."""
        self.model.node("End", self.model.node("Beam", translation=start), translation=np.subtract(end, start))

    def lattice(self, shapes, start, end, size, color="#7d848e", step=0.8, bar=0.03, up=(0, 1, 0)):
        """A lattice beam with four bars."""
        start, end = np.array(start, float), np.array(end, float)
        along = end - start
        aside = np.cross(along, up)
        aside *= size / 2 / np.linalg.norm(aside)
        over = np.cross(aside, along)
        over *= size / 2 / np.linalg.norm(over)
        corners = [aside + over, aside - over, -aside - over, -aside + over]
        for corner in corners:
            shapes.tube(start + corner, end + corner, bar, color, sides=3)
        steps = np.linspace(0, 1, max(2, round(np.linalg.norm(along) / step) + 1))
        for k, (a, b) in enumerate(zip(steps, steps[1:])):
            for i in range(4):
                first, second = (corners[i], corners[(i + 1) % 4]) if k % 2 else (corners[(i + 1) % 4], corners[i])
                shapes.tube(start + along * a + first, start + along * b + second, bar * 0.6, color, sides=3)

    def truss(self, half=4.2, height=6.4):
        """A square of lattice beams above the ring, with lamps."""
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
                self.lamp(warm if k % 3 else lamps, spot + down * 0.165, down, 0.14, 8)
        self.add("Truss", beams, self.shiny)
        self.add("Lamps", warm, self.lens, textured=True)
        self.add("LampsBlue", lamps, self.strip)

    def bowl(self, outline, low, high, shapes, color, lean=1.0, inwards=1.0, turns=None):
        """A strip of wall along a closed outline of (x, z). With `turns`, its picture is repeated so often per metre."""
        for (ax, az), (bx, bz) in zip(outline, outline[1:] + outline[:1]):
            corners = [(bx * inwards, low, bz * inwards), (ax * inwards, low, az * inwards), (ax * lean, high, az * lean), (bx * lean, high, bz * lean)]
            wide = np.hypot(bx - ax, bz - az) * (turns or 0)
            shapes.face(corners, color, [(wide, 1), (0, 1), (-0.13 * wide, 0), (1.13 * wide, 0)] if turns else None)

    def save(self, name):
        OUT.mkdir(parents=True, exist_ok=True)
        self.model.save(OUT / f"{name}.glb")
        (OUT / f"{name}.json").write_text("[\n" + ",\n".join(json.dumps(place) for place in self.places) + "\n]\n")
        triangles = sum(self.model.json["accessors"][p["indices"]]["count"] // 3 for m in self.model.json["meshes"] for p in m["primitives"])
        print(f"{name}: {triangles} triangles, {len(self.places)} spectators, {(OUT / f'{name}.glb').stat().st_size // 1024} KB")


# The halls ------------------------------------------------------------------------------------------------------------
def octagon(half, out):
    return [(half, out), (out, half), (out, -half), (half, -out), (-half, -out), (-out, -half), (-out, half), (-half, out)]


def arena():
    """A modern hall: a wide screen between two towers of light, and a dark upper tier."""
    hall = Hall(far=people_picture())
    hall.floor()
    hall.barricades()
    screen = Shapes()
    stage, strips = hall.ramp(screen)
    hall.sign(screen, 3.1, -17.3, 1.0)
    hall.light_wall(screen, -17.25, FLOOR + 0.7, 0.5, 0, 6)
    hall.light_wall(screen, -12.79, FLOOR + 0.06, FLOOR + 0.6, 1.75, 5.4)
    stage.box((0, 5.9, -17.2), (14.2, 0.5, 0.8), "#10131b")
    for sign in (-1, 1):
        stage.box((sign * 6.6, 2.1, -17.2), (1.0, 6.4, 0.8), "#10131b", skip="b")
        tower = [(sign * 6.6 - 0.42, FLOOR + 0.2, -16.78), (sign * 6.6 + 0.42, FLOOR + 0.2, -16.78), (sign * 6.6 + 0.42, 5.2, -16.78), (sign * 6.6 - 0.42, 5.2, -16.78)]
        screen.face(tower, "#ffffff", [(0.497, 0.99), (0.497, 0.76), (0.003, 0.76), (0.003, 0.99)])
        strips.box((sign * 5.95, 2.1, -16.78), (0.1, 6.2, 0.05), "#ffffff", skip="k")
    for sign in (-1, 1):  # flags with the emblem hang from the roof
        for x, z, turn in ((8.9, -15.2, 0.22), (11.4, -13.6, 0.45), (13.7, -10.9, 0.8)):
            aside = np.array([np.cos(turn), 0, sign * np.sin(turn)]) * 0.95
            top, low = np.array([sign * x, 6.7, z]), np.array([sign * x, 4.55, z])
            screen.face([low - aside, low + aside, top + aside, top - aside], "#ffffff", [(0.315, 0.47), (0.685, 0.47), (0.685, 0.03), (0.315, 0.03)])
            stage.face([low - aside, low - (0, 0.7, 0), low + aside], "#1c3c8c")
            stage.face([top - aside, top + aside, top + aside + (0, 0.25, 0), top - aside + (0, 0.25, 0)], "#c4202c")
            stage.tube(top + (0, 0.25, 0), top + (0, 5.5, 0), 0.02, "#10131b", sides=3)
    hall.add("Stage", stage, hall.painted)
    hall.add("Screen", screen, hall.screen, textured=True)
    hall.add("StageLights", strips, hall.strip)
    hall.stands(detailed=1)
    hall.floor_seats()
    wall, ribbon, tier = Shapes(), Shapes(), Shapes()
    outline = octagon(12.5, 18.0)
    hall.bowl(outline, FLOOR, 3.1, wall, "#0b0d14")
    hall.bowl(outline, 3.1, 3.95, wall, "#1a2033")
    hall.bowl(outline, 3.4, 3.52, ribbon, "#ffffff", 0.995, 0.995)
    hall.bowl(outline, 3.95, 8.55, tier, "#ffffff", 1.26, 1.0, 1 / 25)
    hall.add("Wall", wall, hall.painted)
    hall.add("Ribbon", ribbon, hall.strip)
    hall.add("Balcony", tier, hall.far, textured=True)
    hall.truss()
    # The lattice in front of the stage, low enough for a camera in the ring, with lamps that point at the camera
    half, z, low, high = 9.6, -9.2, 5.35, 5.8
    beams, lamps = Shapes(), Shapes()
    for y, depth in ((low, 0), (high, 0), (high, -0.45)):
        beams.tube((-half, y, z + depth), (half, y, z + depth), 0.04, "#8d95a3", sides=3)
    ticks = np.linspace(-half, half, 25)
    for i, (a, b) in enumerate(zip(ticks, ticks[1:])):
        beams.tube((a, (low, high)[i % 2], z), (b, (high, low)[i % 2], z), 0.022, "#6f7785", sides=3)
    for x in (-4.4, -2.2, 0, 2.2, 4.4):  # further out, they would shine through the title
        beams.tube((x, low - 0.3, z - 0.2), (x, low - 0.38, z + 0.14), 0.12, "#20232a", sides=8, end_radius=0.23)
        hall.lamp(lamps, (x, low - 0.385, z + 0.15), (0, -0.24, 1), 0.2, 12)
    for sign in (-1, 1):
        hall.beam((sign * 4.4, low - 0.3, z), (sign * 9.5, -2.5, z + 1))
        hall.beam((sign * 8.6, low, z), (sign * 4.5, -3.0, z + 1))
    hall.add("Bridge", beams, hall.shiny)
    hall.add("BridgeLamps", lamps, hall.lens, textured=True)
    return hall


def square():
    """A city's square at night: a steel arch carries the screen, bulbs hang over the people, and houses shine behind."""
    hall = Hall(far=city_picture(), glow=(0.62,) * 3)
    hall.floor(("#2b2a38", "#24232f"), "#17161f", 30)
    hall.barricades("#1b1c28", "#3a3b4a", "#b3237c")
    screen = Shapes()
    stage, strips = hall.ramp(screen)
    scale, middle, z = 0.72, 3.75, -16.6
    hall.sign(screen, middle, z, scale)
    hall.light_wall(screen, -12.79, FLOOR + 0.06, FLOOR + 0.6, 1.75, 5.4)
    wide, high = SCREEN[0] / 2 * scale, SCREEN[1] / 2 * scale
    stage.box((0, middle, z - 0.3), (2 * wide + 0.24, 2 * high + 0.24, 0.4), "#0d0f18")
    for sign in (-1, 1):
        strips.box((sign * (wide + 0.09), middle, z + 0.02), (0.07, 2 * high + 0.24, 0.05), "#ffffff", skip="k")
        for k in range(7):  # loudspeakers hang in a curve beside the screen
            stage.box((sign * 5.35, 6.1 - 0.46 * k, -16.0 + 0.012 * k * k), (0.95, 0.43, 0.6), "#14151f", taper=(1, 0.9))
        stage.box((sign * 6.2, FLOOR + 1.0, -13.6), (1.3, 2.0, 1.0), "#12131c", skip="b")
    hall.add("Stage", stage, hall.painted)
    hall.add("Screen", screen, hall.screen, textured=True)
    hall.add("StageLights", strips, hall.strip)

    steel, lamps, bulbs = Shapes(), Shapes(), Shapes()
    foot, top = 7.1, 6.0
    for sign in (-1, 1):
        hall.lattice(steel, (sign * foot, FLOOR, -16.4), (sign * foot, top, -16.4), 0.7, "#a9b0bd", 1.1, up=(0, 0, 1))
    angles = np.linspace(0, np.pi, 9)
    arch = [np.array([foot * np.cos(a), top + 2.0 * np.sin(a), -16.4]) for a in angles]
    for a, b in zip(arch, arch[1:]):
        hall.lattice(steel, a, b, 0.55, "#a9b0bd", 1.5, up=(0, 0, 1))
    for a, b in zip(arch[1:-2], arch[2:-1]):
        spot = (a + b) / 2 + (0, -0.5, 0.3)
        steel.tube(spot - (0, -0.04, 0.3), spot, 0.13, "#20232a", sides=7, end_radius=0.22)
        hall.lamp(lamps, spot + (0, 0, 0.02), (-spot[0] * 0.1, -0.25, 1), 0.2, 10)
    # Strings of bulbs from the arch to the masts around the people
    masts = [(10.2, -8.6), (11.4, 0.5), (10.2, 9.5)]
    ends = [np.array([foot, top - 0.2, -16.2])] + [np.array([x, 5.0, z]) for x, z in masts]
    strings = [(np.array([-x, 5.0, z]), np.array([x, 5.0, z]), 0.75) for x, z in (masts[0],)]
    for sign in (-1, 1):
        points = [end * (sign, 1, 1) for end in ends]
        strings += [(a, b, 0.9) for a, b in zip(points, points[1:])]
        strings.append((points[0] * (0.25, 1, 1) + (0, 1.75, 0), points[1], 1.1))
        for x, z in masts:
            steel.tube((sign * x, FLOOR, z), (sign * x, 5.1, z), 0.07, "#3c4050", sides=5, end_radius=0.045)
    for a, b, sag in strings:
        count = round(np.linalg.norm(b - a) / 1.05)
        line = [a + (b - a) * t - (0, 4 * sag * t * (1 - t), 0) for t in np.linspace(0, 1, count + 1)]
        for p, q in zip(line, line[1:]):
            steel.tube(p, q, 0.012, "#12131a", sides=3)
        for p in line[1:-1]:
            hall.lamp(bulbs, p - (0, 0.1, 0), -p * (1, 0, 1) + (0, 0, 5), 0.07, 6)
    for sign in (-1, 1):
        hall.beam((sign * foot, top, -16.0), (sign * 3.5, -4.0, -8.5))
        hall.beam((sign * foot, top, -16.0), (sign * 13, -3.0, -9.0))
    hall.add("Steel", steel, hall.shiny)
    hall.add("ArchLamps", lamps, hall.lens, textured=True)
    hall.add("BulbLamps", bulbs, hall.lens, textured=True)
    hall.stands(6, 0.19, 0.95, 0.1, colors=("#1c1b26", "#181722"), riser="#121119", standing=True)
    hall.floor_seats(standing=True)
    hall.truss()

    sky, around = Shapes(), 24
    far, low, high = 52.0, -3.0, 24.2
    for k in range(around):  # the strip is seen three times around the square, its middle behind the stage
        (ax, az), (bx, bz) = ((far * np.sin(t), -far * np.cos(t)) for t in 2 * np.pi * (np.array([k, k + 1]) - 4) / around)
        u, v = k / around * 3, (k + 1) / around * 3
        sky.face([(ax, low, az), (bx, low, bz), (bx, high, bz), (ax, high, az)], "#ffffff", [(u, 1), (v, 1), (v, 0.004), (u, 0.004)])
        sky.face([(ax, high, az), (bx, high, bz), (0, 45, 0)], "#ffffff", [(u, 0.004), (v, 0.004), (u, 0.004)])
    hall.add("Sky", sky, hall.far, textured=True)
    return hall


def theatre():
    """An old theatre that has become a boxing club: a gilded arch with a velvet curtain, boxes and a balcony close to the
    ring, and lamps that hang low over the people."""
    hall = Hall(far=people_picture(rows=3, seats=24, phones=0.0, dark=0.6, seed=4), lit=theatre_picture(), glow=(0.30, 0.22, 0.16))
    hall.floor(("#3a2519", "#301e14"), "#1c110b", 16)
    hall.barricades("#2a1710", "#b98a3c", "#7d1e26")
    screen = Shapes()
    stage, strips = hall.ramp(screen, before="#2c1a10")
    scale, middle, z = 0.6, 3.05, -16.9
    hall.sign(screen, middle, z, scale)
    hall.add("Screen", screen, hall.screen, textured=True)
    hall.add("FootLights", strips, hall.warm)
    wide, high = SCREEN[0] / 2 * scale, SCREEN[1] / 2 * scale

    gilt, gold, old = Shapes(), "#c99a45", "#7a5522"
    for sign in (-1, 1):
        gilt.box((sign * (wide + 0.1), middle, z), (0.2, 2 * high + 0.4, 0.16), gold)
        gilt.box((0, middle + sign * (high + 0.1), z), (2 * wide + 0.4, 0.2, 0.16), gold)
        gilt.box((sign * 6.25, 1.9, -16.2), (0.95, 5.0, 0.7), old, bottom="#4a3216")  # the arch's columns
        for dx in (-0.3, 0, 0.3):
            gilt.tube((sign * 6.25 + dx, -0.3, -15.84), (sign * 6.25 + dx, 4.2, -15.84), 0.1, gold, sides=6)
        for y, size in ((-0.45, 1.25), (4.4, 1.25), (4.62, 1.4)):
            gilt.box((sign * 6.25, y, -16.1), (size, 0.22, 0.95), gold)
    # The arch itself: a flat curve over the stage, with a row of bulbs along its lower edge
    turns = np.linspace(-1, 1, 21)
    curve = np.stack([turns * 6.7, 4.75 + 0.95 * np.sqrt(1 - 0.8 * turns ** 2)], 1)
    for inner, outer, depth, color in ((0.0, 0.35, -15.75, gold), (0.35, 1.25, -15.95, old), (1.25, 1.5, -15.7, gold)):
        sheet(gilt, [[(x, y + inner, depth) for x, y in curve], [(x, y + outer, depth) for x, y in curve]], color)
    sheet(gilt, [[(x, y, -17.0) for x, y in curve], [(x, y, -15.75) for x, y in curve]], old)
    gilt.ball((0, 6.4, -15.8), (1.9, 1.3, 0.4), gold, sides=10, rings=6)
    gilt.ball((0, 6.4, -15.65), (1.3, 0.85, 0.35), "#8d1d28", sides=10, rings=6)
    hall.add("Gilt", gilt, hall.shiny)

    lamps = Shapes()
    for x, y in curve[1:-1]:
        hall.lamp(lamps, (x, y + 0.17, -15.7), (0, 0, 1), 0.085, 6)
    for sign in (-1, 1):
        for y in np.arange(-0.1, 4.2, 0.7):
            hall.lamp(lamps, (sign * 5.72, y, -15.8), (0, 0, 1), 0.085, 6)

    # The curtain falls in folds, and is drawn to the sides at its top
    folds = np.linspace(-6.0, 6.0, 145)
    levels = np.array([-0.45, 1.0, 2.6, 4.2, 5.9])
    depth = np.cos(folds * 2 * np.pi / 0.62) * 0.16 + np.cos(folds * 2 * np.pi / 1.7 + 1) * 0.07
    red = np.array([np.multiply(linear("#a3182a"), 0.35 + 0.85 * (0.5 + depth / 0.46)) for depth in depth])
    curtain = Shapes()
    sheet(curtain, [[(x, y, -17.35 + d * (1.15 - 0.1 * k)) for x, d in zip(folds, depth)] for k, y in enumerate(levels)], "#ffffff")
    curtain.colors = [tuple(c) for _ in levels for c in red]
    for sign in (-1, 1):  # a second one hangs before it at each side, tied with a golden cord
        columns = np.linspace(0, 1, 19)
        rows = [(5.9, 2.6), (4.6, 2.1), (3.0, 1.3), (1.6, 0.7), (1.2, 0.75), (-0.45, 1.2)][::-1]
        points = [[(sign * (5.95 - t * wide_), y, -16.7 + 0.13 * np.cos(t * 2 * np.pi * 4.5)) for t in columns[::-sign]] for y, wide_ in rows]
        start = len(curtain.colors)
        sheet(curtain, points, "#ffffff")
        shade = [np.multiply(linear("#b51f30"), 0.4 + 0.8 * (0.5 + 0.5 * np.cos(t * 2 * np.pi * 4.5))) for t in columns[::-sign]]
        curtain.colors[start:] = [tuple(c) for _ in rows for c in shade]
        curtain.box((sign * 5.6, 1.4, -16.55), (0.85, 0.14, 0.3), "#d9a845")
    hall.add("Curtain", curtain, hall.painted)

    # Walls, and a balcony that runs around the house and ends in boxes beside the stage
    walls, fronts, tops, crowd = Shapes(), Shapes(), Shapes(), Shapes()
    edge = [(7.0, -15.6), (8.3, -13.4), (9.6, -10.6), (10.3, -7.0), (10.6, -2.0), (10.6, 4.0), (10.2, 9.0), (8.0, 12.0), (0.0, 13.2)]
    away = [(7.2, -16.6), (10.4, -16.2), (13.0, -13.0), (13.6, -8.0), (13.9, -2.0), (13.9, 4.0), (13.4, 10.0), (10.4, 15.0), (0.0, 16.4)]
    for sign in (-1, 1):
        along = 0.0
        for k, ((ax, az), (bx, bz), (cx, cz), (dx, dz)) in enumerate(zip(edge, edge[1:], away, away[1:])):
            length = np.hypot(bx - ax, bz - az)
            u, v = along / 4.6, (along + length) / 4.6
            along += length
            for floor in (2.1, 5.3):
                def strip(shapes, points, uvs, color="#ffffff"):
                    order = slice(None, None, sign)
                    shapes.face([(sign * x, y, z) for x, y, z in points][order], color, uvs[order] if uvs else None)

                strip(fronts, [(ax, floor, az), (ax * 0.985, floor + 0.95, az), (bx * 0.985, floor + 0.95, bz), (bx, floor, bz)][::-1],
                      [(u, 0.495), (u, 0.005), (v, 0.005), (v, 0.495)][::-1])
                strip(tops, [(ax, floor, az), (bx, floor, bz), (dx, floor + 0.05, dz), (cx, floor + 0.05, cz)][::-1], None, "#20120c")
                strip(tops, [(ax * 0.985, floor + 0.95, az), (ax * 1.02, floor + 0.95, az), (bx * 1.02, floor + 0.95, bz), (bx * 0.985, floor + 0.95, bz)][::-1], None, "#8f2430")
                hall.lamp(lamps, (sign * (ax + bx) / 2 * 0.972, floor + 0.2, (az + bz) / 2), (-sign, 0.2, 0.6 if az < -9 else 0), 0.09, 6)
            strip(walls, [(cx, FLOOR, cz), (cx, FLOOR + 1.3, cz), (dx, FLOOR + 1.3, dz), (dx, FLOOR, dz)][::-1], [(u, 0.995), (u, 0.755), (v, 0.755), (v, 0.995)][::-1])
            for low, high_ in ((FLOOR + 1.3, 5.3), (5.3, 9.0)):
                strip(walls, [(cx, low, cz), (cx, high_, cz), (dx, high_, dz), (dx, low, dz)][::-1], [(u, 0.745), (u, 0.505), (v, 0.505), (v, 0.745)][::-1])
            # people in the upper balcony are only a picture
            strip(crowd, [(ax * 1.04, 6.1, az * 1.02), (cx * 0.98, 7.5, cz), (dx * 0.98, 7.5, dz), (bx * 1.04, 6.1, bz * 1.02)][::-1], [(u, 1), (u, 0), (v, 0), (v, 1)][::-1])
            for row, (out, up) in enumerate(((0.22, 0.12), (0.55, 0.42))):
                for t in np.arange(0.3, length - 0.1, 0.68) / length:
                    if hall.random.rand() < 0.1:
                        continue
                    front, back = np.array([ax + (bx - ax) * t, az + (bz - az) * t]), np.array([cx + (dx - cx) * t, cz + (dz - cz) * t])
                    x, z_ = front + (back - front) * out
                    hall.seat((sign * x, 2.1 + up, z_), hall.fan(True))
    walls.face([(-7.3, FLOOR, -17.6), (7.3, FLOOR, -17.6), (7.3, 9, -17.6), (-7.3, 9, -17.6)], "#3a2a24", [(0, 0.7), (3, 0.7), (3, 0.55), (0, 0.55)])
    for sign in (-1, 1):  # beside and above the arch
        walls.face([(sign * 6.6, FLOOR, -16.4), (sign * 9.4, FLOOR, -16.4), (sign * 9.4, 9, -16.4), (sign * 6.6, 9, -16.4)][::sign], "#ffffff",
                   [(0, 0.745), (0.6, 0.745), (0.6, 0.505), (0, 0.505)][::sign])
    hall.add("PaperedWall", walls, hall.lit, textured=True)
    hall.add("BalconyFront", fronts, hall.lit, textured=True)
    hall.add("BalconyFloor", tops, hall.painted)
    hall.add("Balcony", crowd, hall.far, textured=True)
    hall.add("Stage", stage, hall.painted)
    hall.add("BulbLamps", lamps, hall.lens, textured=True)

    shades, pendants = Shapes(), Shapes()
    for x, z_ in ((-7.6, -7.4), (-4.4, -8.2), (4.4, -8.2), (7.6, -7.4), (-8.2, -2.5), (8.2, -2.5), (-8.2, 3.0), (8.2, 3.0)):
        y = 4.35
        shades.tube((x, y + 0.4, z_), (x, 9.5, z_), 0.015, "#0d0b0a", sides=3)
        shades.tube((x, y, z_), (x, y + 0.34, z_), 0.5, "#14523f", sides=14, end_radius=0.12)
        shades.tube((x, y + 0.34, z_), (x, y + 0.34, z_ + 0.001), 0.5, "#e9dcc0", sides=14, end_radius=0.5)
        shades.tube((x, y + 0.32, z_), (x, y + 0.46, z_), 0.13, "#b98a3c", sides=8, end_radius=0.06)
        shades.tube((x, y + 0.01, z_), (x, y + 0.34, z_), 0.49, "#fff0d0", sides=14, end_radius=0.11)
        hall.lamp(pendants, (x, y + 0.03, z_), (0, -1, 0.35), 0.2, 10)
        hall.beam((x, y + 0.1, z_), (x, y - 6.0, z_))
    hall.add("Pendants", shades, hall.shiny)
    hall.add("PendantLamps", pendants, hall.lens, textured=True)
    hall.stands(4, 0.3, 0.95, 0.12, colors=("#2a1a12", "#22150e"), riser="#140c08")
    hall.floor_seats()
    hall.truss()
    return hall


def stadium():
    """An open stadium: three tiers full of people and small lights, bright rings between them, and masts with floodlights."""
    hall = Hall(far=people_picture(1024, 256, 8, 52, phones=0.12, dark=0.7, seed=21), glow=(0.5, 0.54, 0.66))
    hall.floor(("#1d2b33", "#18242b"), "#10171c", 30)
    hall.barricades("#12202a", "#41505c", "#1b8f86")
    screen = Shapes()
    stage, strips = hall.ramp(screen, 13.0)
    scale, middle, z = 0.8, 4.2, -15.6
    hall.sign(screen, middle, z, scale)
    hall.light_wall(screen, -12.79, FLOOR + 0.06, FLOOR + 0.6, 1.75, 6.4)
    hall.light_wall(screen, -17.0, FLOOR + 0.7, 1.75, 0, 6.4)
    wide, high = SCREEN[0] / 2 * scale, SCREEN[1] / 2 * scale
    stage.box((0, middle, z - 0.35), (2 * wide + 0.3, 2 * high + 0.3, 0.5), "#0b1016")
    for sign in (-1, 1):
        strips.box((0, middle + sign * (high + 0.1), z + 0.02), (2 * wide + 0.3, 0.07, 0.05), "#ffffff", skip="k")
        # two blades carry the screen
        stage.box((sign * 5.6, 2.4, z - 0.5), (0.5, 7.0, 0.9), "#1b2731", taper=(0.5, 0.8), skip="b")
        strips.box((sign * 5.6, 2.2, z - 0.02), (0.07, 6.0, 0.04), "#ffffff", skip="k")
    hall.add("Stage", stage, hall.painted)
    hall.add("Screen", screen, hall.screen, textured=True)
    hall.stands(7, 0.34, 0.95, 0.2, colors=("#182630", "#14202a"), riser="#0a1116", detailed=1)
    hall.floor_seats()

    def ellipse(x, z_, count=28):
        return [(x * np.cos(a), z_ * np.sin(a)) for a in -np.arange(count) * 2 * np.pi / count]

    wall, ribbon, tier = Shapes(), Shapes(), Shapes()
    inner, middle_, outer = ellipse(19, 20), ellipse(24.5, 25.5), ellipse(30, 31)
    hall.bowl(inner, FLOOR, 1.7, wall, "#0c141a")
    hall.bowl(inner, 1.8, 1.92, ribbon, "#ffffff", 0.998, 0.998)
    hall.bowl(inner, 2.0, 4.9, tier, "#ffffff", 1.24, 1.0, 1 / 16)
    hall.bowl(middle_, 4.9, 5.9, wall, "#16222b")
    hall.bowl(middle_, 5.35, 5.5, ribbon, "#ffffff", 0.998, 0.998)
    hall.bowl(middle_, 5.9, 10.4, tier, "#ffffff", 1.2, 1.0, 1 / 18)
    hall.bowl(outer, 10.4, 11.4, wall, "#16222b")
    hall.bowl(outer, 10.8, 11.2, ribbon, "#ffffff", 0.998, 0.998)
    hall.bowl(outer, 11.4, 12.6, wall, "#0a1016", 0.86)
    hall.add("Wall", wall, hall.painted)
    hall.add("Ribbon", ribbon, hall.strip)
    hall.add("Balcony", tier, hall.far, textured=True)
    hall.add("StageLights", strips, hall.strip)

    steel, lamps, glare = Shapes(), Shapes(), Shapes()
    for sign in (-1, 1):
        for x, z_, y in ((10.6, -17.5, 7.4), (17.0, 3.0, 9.5)):
            foot, head = np.array([sign * x, FLOOR, z_]), np.array([sign * x, y, z_])
            hall.lattice(steel, foot, head, 0.6, "#75838f", up=(0, 0, 1), step=1.1)
            towards = -head * (1, 0.7, 1) / np.linalg.norm(head)
            aside = np.cross(towards, (0, 1, 0))
            aside /= np.linalg.norm(aside)
            up = np.cross(aside, towards)
            for row in range(3):
                steel.tube(head + up * (0.62 * row + 0.1) - aside * 1.3, head + up * (0.62 * row + 0.1) + aside * 1.3, 0.05, "#3c464f", sides=3)
                for column in range(4):
                    hall.lamp(lamps, head + up * (0.62 * row + 0.1) + aside * (0.64 * column - 0.96) + towards * 0.1, towards, 0.25, 8)
            if z_ < 0:
                hall.beam(head + up * 0.7, np.array([sign * 3.0, -4.0, z_ * 0.45]))
            hall.lamp(glare, head + up * 0.72 + towards * 0.05, towards, 0.2, 6)  # one halo for all of them
    hall.add("Steel", steel, hall.shiny)
    hall.add("Floodlights", lamps, hall.lens, textured=True)
    hall.add("MastLamps", glare, hall.lens, textured=True)
    hall.truss()
    return hall


HALLS = {"Arena": arena, "Square": square, "Theatre": theatre, "Stadium": stadium}

if __name__ == "__main__":
    for name in sys.argv[1:] or HALLS:
        HALLS[name]().save(name)
