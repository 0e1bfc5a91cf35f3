"""The vault behind the menus, and the loot cases that open in it. Run (no Blender needed):
  python3 tools/art/vault.py   ->  content/props/Vault.glb, VaultStep.glb and LootCase.glb
The wall with the round door is at z = 0, between the hall in front and the treasure behind it. A case stands on its
origin and opens at "Lid". Its parts named "...Tint" and "...Trim" are white: the game colours them."""
import os

import numpy as np

import arena
import pictures
from gltf import Writer, linear
from shapes import Shapes, color_of

OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/props/")
STEEL, IRON, DARK, NIGHT, GOLD, BRIGHT, RED = "#8f9cb0", "#4a5468", "#262d3d", "#151a28", "#e39a1c", "#ffcb47", arena.RED
MIDDLE, HOLE = 1.75, 1.66  # the height of the door's middle, and the radius of the opening


def brushed(color, angle, strength=0.55, streaks=2):
    """Brushed metal reflects light in a few rays."""
    return color_of(color) * (1 - strength + 2 * strength * abs(np.cos(streaks * angle / 2 + 0.6)) ** 3)


def lathe(s, center, profile, colors, sides=48, axis="z", metal=0.0, start=0.0, end=2 * np.pi):
    """Turns a line of (radius, height) points about an axis; the outside is on the left of the line's direction. One
    colour per step."""
    center, angles = np.array(center, float), np.linspace(start, end, sides + 1)

    def place(radius, height, angle):
        x, y = radius * np.cos(angle), radius * np.sin(angle)
        return center + ((x, y, height) if axis == "z" else (x, height, -y))

    for (r1, h1), (r2, h2), color in zip(profile, profile[1:], colors):
        along = np.array([r2 - r1, h2 - h1])
        out, up = np.array([-along[1], along[0]]) / (np.linalg.norm(along) or 1)
        points, normals, shades, triangles = [], [], [], []
        for k, angle in enumerate(angles):
            normal = place(out, up, angle) - center
            for r, h in ((r1, h1), (r2, h2)):
                points.append(place(r, h, angle))
                normals.append(normal)
                shades.append(brushed(color, angle, metal) if metal else color_of(color))
            if k < sides:
                a = 2 * k
                triangles += [(a, a + 1, a + 3), (a, a + 3, a + 2)]
        s._append(points, normals, shades, triangles)


def rounded(half, corner, inset, pieces=1):
    """A rectangle with round corners, smaller by `inset`, and the directions out of it. Straight edges have `pieces`."""
    turns = np.linspace(0, np.pi / 2, 6)
    angles = np.concatenate([turns + k * np.pi / 2 for k in range(4)])
    out = np.stack([np.cos(angles), np.sin(angles)], 1)
    places = np.repeat([(1, 1), (-1, 1), (-1, -1), (1, -1)], len(turns), 0) * (half - corner) + out * (corner - inset)
    steps = np.concatenate([[k] if (k + 1) % len(turns) else k + np.arange(pieces) / pieces for k in range(len(places))])
    before, part = steps.astype(int), (steps % 1)[:, None]
    return places[before] * (1 - part) + places[(before + 1) % len(places)] * part, out[before]


def sheet(s, corner, along, up, columns, rows, color):
    """A flat wall in small pieces, since light is computed at corners. `color(column, row)` may shade it."""
    corner, along, up = (np.array(v, float) for v in (corner, along, up))
    for i in range(columns):
        for k in range(rows):
            a, b, c, d = i / columns, (i + 1) / columns, k / rows, (k + 1) / rows
            s.face([corner + along * a + up * c, corner + along * b + up * c, corner + along * b + up * d, corner + along * a + up * d],
                   color(i, k) if callable(color) else color)


# The room --------------------------------------------------------------------------------------------------------------
WIDE, HIGH, LOW = 9.5, 6.4, -0.2  # the wall's edges, in metres from the door's foot
TOWER, BANNER, TRUSS = 2.78, 4.5, 5.3  # how far towers and banners are from the middle; the height of the beam with the lamps
LAMPS = (-6.9, -4.5, -2.1, 2.1, 4.5, 6.9)


def wall_picture(width=2560):
    """Steel plates in the arena's colours, with a banner on each side, in the light of the lamps above."""
    height = round(width * (HIGH - LOW) / (2 * WIDE))
    x, y = pictures.grid(width, height)
    x, y = x * (HIGH - LOW), (y + 0.5) * (HIGH - LOW) + LOW
    pixel = (HIGH - LOW) / height
    picture = np.zeros((height, width, 3))

    def inside(distance):
        return np.clip(0.5 - distance / pixel, 0, 1)

    pictures.paint(picture, "#42557f", np.ones_like(x))
    brushed = pictures.noise(height, width, 300, 1) * 0.5 + pictures.noise(height, width, 24, 2)
    across, up = (x / 1.5 + 0.5) % 1 * 1.5 - 0.75, (y / 1.45) % 1 * 1.45 - 0.725
    edge = np.maximum(abs(across) - 0.75, abs(up) - 0.725)
    pictures.paint(picture, "#7d93c8", inside(abs(edge + 0.055) - 0.012) * np.where(up - across > 0, 0.9, 0.15))
    pictures.paint(picture, "#0b1022", inside(abs(edge) - 0.022))
    rivet = np.hypot(abs(across) - 0.64, abs(up) - 0.615)
    pictures.paint(picture, "#141b33", inside(rivet - 0.042))
    pictures.paint(picture, "#93a5d2", inside(np.hypot(abs(across) - 0.64, abs(up) - 0.615 - 0.006 * np.sign(up)) - 0.028))
    for height_of, half, color in ((0.62, 0.05, RED), (0.71, 0.016, GOLD)):
        pictures.paint(picture, color, inside(abs(y - height_of) - half))
    pictures.paint(picture, "#12182b", inside(y - 0.56))
    for side in (-1, 1):
        banner(picture, x - side * BANNER, y, pixel)
    light = 0.34 + 0.06 * brushed
    for lamp in LAMPS:
        below = np.maximum(TRUSS - y, 0)
        light = light + 1.15 * np.exp(-((x - lamp) / (0.3 + 0.24 * below)) ** 2) / (1 + 0.16 * below) * inside(y - TRUSS)
    radius = np.hypot(x, y - MIDDLE)
    light *= 1 - 0.6 * np.exp(-np.maximum(radius - HOLE - 0.5, 0) / 0.22)
    picture *= light[..., None]
    for side in (-1, 1):  # what the towers of light throw onto the wall
        picture += 0.3 * np.exp(-(abs(x - side * TOWER) / 0.55))[..., None] * np.array([0.18, 0.42, 1.0])
    return picture


def banner(picture, x, y, pixel):
    """The arena's emblem on cloth, with its name below."""
    half, top, foot = 0.92, 4.95, 1.15
    columns = np.where((abs(x) < half).any(0))[0]
    rows = np.where(((y < top) & (y > foot)).any(1))[0]
    part = slice(rows[0], rows[-1] + 1), slice(columns[0], columns[-1] + 1)
    cloth, x, y = picture[part], x[part], y[part]
    pictures.paint(cloth, "#0d1530", np.ones_like(x))
    arena.emblem(cloth, x / 3.4, (y - 3.45) / 3.4, pixel / 3.4)
    pictures.paint(cloth, "#f4f0e2", pictures.word(x.shape, "KRAVIX", (0, -0.3), 0.085))
    for inset, width, color in ((0.03, 0.035, RED), (0.09, 0.012, GOLD)):
        pictures.paint(cloth, color, np.clip(0.5 - (abs(half - inset - abs(x)) - width) / pixel, 0, 1))
    cloth *= (1 + 0.13 * np.sin(x * 9 + 0.4 * y))[..., None]  # its folds


def wall(s, rings=7, sides=64):
    """Steel around a round hole: rings that grow into a rectangle."""
    def place(part, angle):
        x, y = np.cos(angle), np.sin(angle)
        to_edge = min(WIDE / max(abs(x), 1e-6), ((HIGH - MIDDLE) if y > 0 else MIDDLE - LOW) / max(abs(y), 1e-6))
        radius = HOLE + (to_edge - HOLE) * part
        return np.array([x * radius, MIDDLE + y * radius, 0])

    def on_picture(point):
        return (point[0] + WIDE) / (2 * WIDE), (HIGH - point[1]) / (HIGH - LOW)

    corners = np.arctan2([HIGH - MIDDLE, HIGH - MIDDLE, LOW - MIDDLE, LOW - MIDDLE], [WIDE, -WIDE, -WIDE, WIDE])
    angles = np.unique(np.concatenate([np.linspace(-np.pi, np.pi, sides + 1), corners]))
    parts = np.linspace(0, 1, rings + 1) ** 1.5
    for a, b in zip(angles, angles[1:]):
        for c, d in zip(parts, parts[1:]):
            points = [place(c, a), place(d, a), place(d, b), place(c, b)]
            s.face(points, "#ffffff", [on_picture(point) for point in points])


def rig(s, signs):
    """Towers of light beside the door, and the beam above it with the lamps, as in the arena."""
    for side in (-1, 1):
        x = side * TOWER
        s.box((x, 2.6, 0.12), (0.5, 5.2, 0.2), NIGHT)
        for edge in (-1, 1):
            s.tube((x + edge * 0.26, 0, 0.24), (x + edge * 0.26, 5.2, 0.24), 0.035, STEEL, sides=8, segments=8)
        signs.face([(x - 0.2, 0.1, 0.23), (x + 0.2, 0.1, 0.23), (x + 0.2, 5.1, 0.23), (x - 0.2, 5.1, 0.23)], "#ffffff",
                   [(0.497, 0.99), (0.497, 0.76), (0.003, 0.76), (0.003, 0.99)])
    for y, z in ((TRUSS, 0.5), (TRUSS + 0.4, 0.5), (TRUSS + 0.2, 0.15)):
        s.tube((-WIDE, y, z), (WIDE, y, z), 0.035, STEEL, sides=6, segments=12)
    ticks = np.linspace(-WIDE, WIDE, 39)
    for i, (a, b) in enumerate(zip(ticks, ticks[1:])):
        s.tube((a, TRUSS + 0.4 * (i % 2), 0.5), (b, TRUSS + 0.4 * ((i + 1) % 2), 0.5), 0.02, STEEL, sides=4)
    for x in LAMPS:
        s.tube((x, TRUSS + 0.02, 0.5), (x, TRUSS - 0.3, 0.62), 0.1, DARK, sides=16, end_radius=0.17)
        bulb(signs, (x, TRUSS - 0.305, 0.625), 0.155, 1.2)


def bulb(signs, center, radius, lean=0.0):
    """A round lamp that faces the hall; `lean` turns it down."""
    angles = np.linspace(0, 2 * np.pi, 16, endpoint=False)
    up, out = np.cos(lean), np.sin(lean)
    signs.face([np.array(center) + radius * np.array([np.cos(a), up * np.sin(a), out * np.sin(a)]) for a in angles], "#ffffff", arena.lens(angles))


def frame(s, signs):
    lathe(s, (0, MIDDLE, 0), [(HOLE, 0.05), (HOLE + 0.05, 0.16), (HOLE + 0.14, 0.2), (HOLE + 0.17, 0.17), (HOLE + 0.42, 0.17), (HOLE + 0.45, 0.21), (HOLE + 0.5, 0.21), (HOLE + 0.56, 0)],
          [GOLD, STEEL, IRON, "#39445b", GOLD, BRIGHT, IRON], sides=56, metal=0.3)
    for k in range(20):
        angle = 2 * np.pi * (k + 0.5) / 20
        out = np.array([np.cos(angle), np.sin(angle), 0])
        place = np.array([0, MIDDLE, 0.185]) + out * (HOLE + 0.295)
        bulb(signs, place, 0.062)
    # The way in
    lathe(s, (0, MIDDLE, 0), [(HOLE, -0.75), (HOLE, -0.4), (HOLE, 0.05)], ["#5a4a30", "#7a6640"], sides=56, metal=0.25)
    lathe(s, (0, MIDDLE, 0), [(HOLE - 0.05, -0.45), (HOLE - 0.05, -0.38)], [GOLD], sides=56)


def inside_of_door(plate):
    """What is seen while the door stands open: a brass rim with bolts, and rods that a gear in the middle drives."""
    lathe(plate, (0, 0, 0), [(1.655, -0.42), (1.56, -0.44), (1.53, -0.5), (1.4, -0.5), (1.37, -0.44), (0.74, -0.44), (0.71, -0.54), (0.58, -0.54), (0.55, -0.46), (0.3, -0.46), (0.27, -0.6), (0, -0.62)],
          [STEEL, GOLD, BRIGHT, GOLD, "#46546e", GOLD, BRIGHT, GOLD, "#2c3549", STEEL, STEEL], sides=56, metal=0.42)
    for k in range(24):
        angle = 2 * np.pi * k / 24
        plate.ball((1.465 * np.cos(angle), 1.465 * np.sin(angle), -0.5), (0.08, 0.08, 0.06), STEEL, sides=12, rings=7)
    for k in range(12):
        angle = 2 * np.pi * (k + 0.5) / 12
        out, behind = np.array([np.cos(angle), np.sin(angle), 0]), (0, 0, -0.5)
        plate.tube(out * 0.66 + behind, out * 1.4 + behind, 0.05, STEEL, sides=12)
        for at in (0.86, 1.2):
            plate.tube(out * at + behind, out * (at + 0.07) + behind, 0.085, GOLD, sides=14, caps=True)
        plate.box(out * 0.42 + (0, 0, -0.5), (0.1, 0.1, 0.08), GOLD)


def door():
    """Turns about its right edge. Its wheel and bolts are separate parts."""
    plate, wheel, bolts = Shapes(), Shapes(), Shapes()
    lathe(plate, (0, 0, 0), [(0, 0.2), (0.3, 0.2), (0.36, 0.1), (0.62, 0.1), (0.64, 0.15), (0.7, 0.15), (0.72, 0.08), (1.12, 0.08), (1.15, 0.16), (1.24, 0.16), (1.27, 0.1), (1.52, 0.1), (1.6, 0.04), (1.6, -0.1), (1.655, -0.2), (1.655, -0.42)],
          [STEEL, IRON, "#6c7a92", GOLD, BRIGHT, GOLD, "#8190a8", GOLD, BRIGHT, GOLD, "#75839b", STEEL, IRON, IRON, "#5b6880"], sides=56, metal=0.42)
    inside_of_door(plate)
    for k in range(24):
        angle = 2 * np.pi * k / 24
        plate.ball((1.4 * np.cos(angle), 1.4 * np.sin(angle), 0.1), (0.09, 0.09, 0.06), BRIGHT if k % 3 == 0 else STEEL, sides=12, rings=7)
    for k in range(8):
        angle = 2 * np.pi * (k + 0.5) / 8
        out = np.array([np.cos(angle), np.sin(angle), 0])
        plate.tube(out * 0.74 + (0, 0, 0.09), out * 1.12 + (0, 0, 0.09), 0.045, IRON, sides=12)
        plate.tube(out * 0.92 + (0, 0, 0.09), out * 1.14 + (0, 0, 0.09), 0.062, STEEL, sides=12, caps=True)
    for k in range(12):
        angle = 2 * np.pi * (k + 0.5) / 12
        out = np.array([np.cos(angle), np.sin(angle), 0])
        bolts.tube(out * 1.3 + (0, 0, -0.27), out * 1.63 + (0, 0, -0.27), 0.065, BRIGHT, sides=14, caps=True)
    wheel.ring((0, 0, 0.16), 0.46, 0.038, BRIGHT)
    lathe(wheel, (0, 0, 0), [(0, 0.2), (0.08, 0.19), (0.14, 0.14), (0.15, 0)], [BRIGHT, GOLD, GOLD], sides=20, metal=0.3)
    for k in range(5):
        angle = 2 * np.pi * k / 5 + np.pi / 2
        out = np.array([np.cos(angle), np.sin(angle), 0])
        wheel.tube(out * 0.1 + (0, 0, 0.1), out * 0.64 + (0, 0, 0.2), 0.032, STEEL, sides=12)
        wheel.ball(out * 0.66 + (0, 0, 0.2), (0.13, 0.13, 0.13), "#c4202c", sides=16, rings=9)
    return plate, wheel, bolts


def treasure(s, lamps):
    """The contents of the vault: deposit boxes, shelves of gold and money, and the stand in the middle."""
    wide, high, near, far = 3.0, 3.7, -0.75, -5.6
    sheet(s, (-wide, 0, near), (2 * wide, 0, 0), (0, 0, far - near), 10, 8, lambda i, k: "#4b3f2c" if (i + k) % 2 else "#5c4d35")
    sheet(s, (-wide, high, far), (2 * wide, 0, 0), (0, 0, near - far), 6, 5, "#3c3a40")
    for side in (-1, 1):
        x = side * wide
        ends = (near, far) if side < 0 else (far, near)
        sheet(s, (x, 0, ends[0]), (0, 0, ends[1] - ends[0]), (0, high, 0), 6, 5, "#4a4438")
    sheet(s, (-wide, 0, far), (2 * wide, 0, 0), (0, high, 0), 10, 6, "#4a4438")
    random = np.random.RandomState(4)
    for row in range(7):
        for column in range(11):
            x, y = (column - 5) * 0.53, 0.3 + row * 0.51
            shade = random.uniform(0.75, 1.15)
            s.box((x, y, far + 0.05), (0.48, 0.46, 0.12), color_of("#a08a5c" if (row + column) % 5 else "#c9a04a") * shade, skip="k", taper=(0.97, 1))
            s.ball((x + 0.14, y, far + 0.13), (0.07, 0.07, 0.05), BRIGHT, sides=5, rings=3)
    for side in (-1, 1):
        for level, y in enumerate((0.45, 1.25, 2.05)):
            s.box((side * (wide - 0.35), y, -3.2), (0.7, 0.06, 4.2), "#6b5836")
            for k in range(7):
                z = -1.45 - 0.58 * k
                if (k + level) % 3 == 2:  # bundles of money
                    for layer in range(2 + (k + side) % 2):
                        s.box((side * (wide - 0.42), y + 0.09 + 0.1 * layer, z), (0.4, 0.09, 0.34), "#6fa36b", yaw=5 * layer)
                        s.box((side * (wide - 0.42), y + 0.09 + 0.1 * layer, z), (0.12, 0.095, 0.35), "#f2eedc", yaw=5 * layer)
                else:  # bars of gold
                    for layer, count in enumerate((3, 2, 1)):
                        for one in range(count):
                            s.box((side * (wide - 0.42), y + 0.08 + 0.1 * layer, z + (one - (count - 1) / 2) * 0.15), (0.4, 0.1, 0.14), BRIGHT, taper=(0.85, 0.65), bottom=GOLD)
    for x in (-1.3, 1.3):
        lamps.box((x, high - 0.04, -3.2), (0.16, 0.05, 4.0), "#ffffff")
    # The stand
    lathe(s, (0, 0, -2.7), [(0, 0.25), (0.7, 0.25), (0.84, 0.25), (0.88, 0.22), (0.9, 0.1), (0.98, 0.08), (0.98, 0)],
          ["#5b6880", "#8190a8", BRIGHT, "#39445b", GOLD, IRON], sides=40, axis="y", metal=0.3)
    lathe(lamps, (0, 0, -2.7), [(0.905, 0.19), (0.915, 0.12)], ["#ffffff"], sides=40, axis="y")


def gilded(normals):
    """Polished gold: the lamps above, a dark horizon, and the warm floor below are reflected in it."""
    toward = normals @ np.array([-0.25, 0.82, 0.52])
    shades = [linear(color) for color in ("#7a3f08", "#d98a16", "#8a4a0a", "#f0a51f", "#ffd65a", "#fff6cf", "#ffd65a")]
    return np.stack([np.interp(toward, (-0.95, -0.55, -0.05, 0.35, 0.7, 0.88, 1), channel) for channel in zip(*shades)], 1)


def golden_bar(s, half, corner, radius, center):
    """A smooth round bar along a rectangle with round corners."""
    places, out = rounded(half, corner, 0, 16)
    angles = np.linspace(-0.2 * np.pi, 1.2 * np.pi, 15)
    count, points, normals, triangles = len(places), [], [], []
    for angle in angles:
        ways = np.column_stack([out * np.cos(angle), np.full(count, np.sin(angle))])
        points += list(np.column_stack([places, np.zeros(count)]) + ways * radius + center)
        normals += list(ways)
    for ring in range(len(angles) - 1):
        for k in range(count):
            a, b = ring * count + k, ring * count + (k + 1) % count
            triangles += [(a, b, b + count), (a, b + count, a + count)]
    s._append(points, normals, gilded(np.array(normals)), triangles)


def monitor(s, lamps):
    """The frame around the picture, which the game hangs into it: 2.66 by 0.89 metres, 4.37 above the floor. Lamps run
    around it between two golden bars, and a pointer hangs over the prize in the middle."""
    half, center = np.array([1.405, 0.52]), np.array([0, 4.37, 0.25])  # the middle of the row of lamps
    s.box(center - (0, 0, 0.13), (2 * half[0], 2 * half[1], 0.18), NIGHT)
    for side in (-1, 1):
        s.tube((side * 0.9, center[1] + half[1], 0.12), (side * 0.9, 5.2, 0.08), 0.05, IRON, sides=6)
    outer, inner = (rounded(half + wider, 0.1 + wider, 0, 16)[0] for wider in (0.06, -0.06))
    for k in range(len(outer)):
        after = (k + 1) % len(outer)
        s.face([(*place, 0) + center for place in (inner[k], outer[k], outer[after], inner[after])], "#7d1022")
    golden_bar(s, half + 0.085, 0.185, 0.045, center)
    golden_bar(s, half - 0.065, 0.035, 0.022, center + (0, 0, 0.012))
    row = rounded(half, 0.1, 0)[0]
    row = np.concatenate([row, row[:1]])
    way = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(row, axis=0), axis=1))])
    count = 36
    for k, at in enumerate(np.arange(count) * way[-1] / count):
        place = center + (np.interp(at, way, row[:, 0]), np.interp(at, way, row[:, 1]), 0.02)
        s.ball(place, (0.074, 0.074, 0.016), "#5a2c0c", sides=12, rings=3)
        bulb(lamps[k % len(lamps)], place + (0, 0, 0.012), 0.036)
    pointer(s, center + (0, half[1] + 0.07, 0.06))


def pointer(s, top):
    """A red stone in gold that points down."""
    def layer(inset, ahead):
        shape = [(-0.19, 0.04), (-0.15, 0.08), (0.15, 0.08), (0.19, 0.04), (0.19, -0.04), (0, -0.27), (-0.19, -0.04)]
        middle = np.array([0, -0.04])
        return [(*(middle + (np.array(place) - middle) * (1 - inset)), ahead) + top for place in shape][::-1]

    def slope(lower, upper, shade):
        for k in range(len(lower)):
            after = (k + 1) % len(lower)
            corners = [lower[k], lower[after], upper[after], upper[k]]
            normal = np.cross(corners[1] - corners[0], corners[3] - corners[0])
            s.face(corners, shade(normal / np.linalg.norm(normal)))

    def ruby(normal):
        return color_of("#c4142c") * (0.75 + 0.9 * max(normal @ np.array([-0.4, 0.8, 0.45]), 0))

    def gold(normal):
        return gilded(normal[None])[0]

    slope(layer(0, -0.05), layer(0, 0.03), gold)
    slope(layer(0, 0.03), layer(0.13, 0.06), gold)
    slope(layer(0.13, 0.06), layer(0.26, 0.045), gold)
    slope(layer(0.26, 0.045), layer(0.55, 0.085), ruby)
    s.face(layer(0.55, 0.085), "#e8283f")


def hall(s):
    """The floor, brighter where the lamps shine, and a carpet that leads to the door."""
    def shade(x, z):
        return 0.5 + 1.1 * np.exp(-((z - 1.2) / 1.6) ** 2) * (0.6 + 0.4 * np.cos(2 * np.pi * (x - LAMPS[0]) / 2.4))

    def strip(left, right, height, columns, color):
        step = (right - left) / columns
        for i in range(columns):
            for k in range(24):
                x, z = left + step * i, 0.375 * k
                corners = [(x, z + 0.375), (x + step, z + 0.375), (x + step, z), (x, z)]
                s.face([(a, height, b) for a, b in corners], [color_of(color(i, k)) * shade(a, b) for a, b in corners])

    strip(-WIDE, WIDE, 0, 38, lambda i, k: "#26335a" if (i // 2 + k // 2) % 2 else "#2f3f6c")
    strip(-1.25, 1.25, 0.012, 4, lambda i, k: RED)
    for side in (-1, 1):
        strip(side * 1.31 - 0.06, side * 1.31 + 0.06, 0.014, 1, lambda i, k: GOLD)


def vault():
    room, warm, steel, signs, *running = (Shapes() for _ in range(7))
    wall(steel)
    rig(room, signs)
    frame(room, signs)
    treasure(room, warm)
    monitor(room, running)
    hall(room)
    writer = Writer()
    painted = writer.material("Painted", roughness=0.5)
    white = writer.material("WarmLamps", color=(0.2, 0.16, 0.1), emissive=linear("#ffe9b8"))
    plates = writer.material("Wall", roughness=0.5, texture=writer.image(pictures.jpeg(wall_picture(), 80), "image/jpeg"))
    picture = writer.image(pictures.jpeg(arena.sign_picture()), "image/jpeg")
    glowing = writer.material("Signs", (0, 0, 0), texture=picture, emissive=(0.9, 0.9, 0.9))
    writer.json["materials"][glowing]["emissiveTexture"] = {"index": picture}
    root = writer.node("Vault")
    steel.write(writer, "Wall", plates, root, textured=True)
    signs.write(writer, "Signs", glowing, root, textured=True)
    for k, lamps in enumerate(running):
        lamps.write(writer, f"lamps{k}", glowing, root, textured=True)
    room.write(writer, "Room", painted, root)
    warm.write(writer, "WarmLamps", white, root)
    plate, wheel, bolts = door()
    hinge = writer.node("Door", root, (HOLE + 0.1, MIDDLE, 0.14))
    middle = writer.node("DoorMiddle", hinge, (-HOLE - 0.1, 0, 0.0))
    plate.write(writer, "DoorPlate", painted, middle)
    wheel.write(writer, "Wheel", painted, middle, translation=[0, 0, 0.16])
    bolts.write(writer, "Bolts", painted, middle)
    writer.save(OUT + "Vault.glb")


def step():
    """What several cases stand on. The game makes the upper step from the same model."""
    half, corner = np.array([2.15, 1.03]), 0.3
    turns = np.linspace(0, 2 * np.pi, 41)[:-1]
    out = np.stack([np.cos(turns), np.sin(turns)], 1)
    middles = np.where(out >= -1e-9, 1, -1) * (half - corner)
    plain, lamps = Shapes(), Shapes()

    def edge(inset, height):
        return [(x, height, -z) for x, z in middles + out * (corner - inset)]

    def side(s, lower, upper, color):
        below, above = edge(*lower), edge(*upper)
        for k in range(len(below)):
            after = (k + 1) % len(below)
            s.face([below[k], below[after], above[after], above[k]], color)

    profile = [(0, 0), (0, 0.08), (0.08, 0.1), (0.1, 0.25), (0.14, 0.28), (0.2, 0.28)]
    for lower, upper, color in zip(profile, profile[1:], (IRON, GOLD, "#39445b", BRIGHT, GOLD)):
        side(plain, lower, upper, color)
    plain.face(edge(0.2, 0.28), VELVET)
    side(lamps, (0.075, 0.13), (0.085, 0.2), "#ffffff")
    writer = Writer()
    root = writer.node("Step")
    plain.write(writer, "Step", writer.material("Painted", roughness=0.5), root)
    lamps.write(writer, "Lamps", writer.material("WarmLamps", color=(0.2, 0.16, 0.1), emissive=linear("#ffe9b8")), root)
    writer.save(OUT + "VaultStep.glb")


# The loot case: the suitcase that all menus show (case() of items.py) ------------------------------------------------------
WHITE, VELVET, LINING = "#ffffff", "#a3182c", "#5d0f1c"
HALF, CORNER, DEEP = np.array([0.49, 0.35]), 0.1, 0.19  # half of its width and height, its round corners, and the depth of each half


def outline(inset):
    """Its shape from the front, smaller by `inset`, and the directions out of it."""
    places, out = rounded(HALF, CORNER, inset)
    return places + (0, HALF[1]), out


def skin(s, profile, color):
    """Smooth walls along the outline, through points of (inset, z). They face to the left of the profile's direction."""
    profile = np.array(profile, float)
    steps = np.diff(profile, axis=0)
    across = np.stack([steps[:, 1], steps[:, 0]], 1) / np.linalg.norm(steps, axis=1)[:, None]
    across = np.concatenate([across[:1], (across[:-1] + across[1:]) / 2, across[-1:]])
    points, normals, triangles = [], [], []
    for (inset, z), (out, ahead) in zip(profile, across):
        places, ways = outline(inset)
        points += [(x, y, z) for x, y in places]
        normals += [(x * out, y * out, ahead) for x, y in ways]
    count = len(places)
    for ring in range(len(profile) - 1):
        for k in range(count):
            a, b = ring * count + k, ring * count + (k + 1) % count
            triangles += [(a, b, b + count), (a, b + count, a + count)]
    s._append(points, normals, [color_of(color)] * len(points), triangles)


def cap(s, inset, z, color, faces=1):
    places = [(x, y, z) for x, y in outline(inset)[0]]
    s.face(places[::faces], color)


def half_of_case(way):
    """One half of the shell, open in the middle: `way` is 1 for the front and -1 for the back."""
    tint, metal = Shapes(), Shapes()

    def along(profile):
        return [(inset, way * z) for inset, z in profile][::way]

    skin(tint, along([(0, 0.02), (0, 0.12), (0.012, 0.16), (0.04, 0.185), (0.07, DEEP)]), WHITE)
    cap(tint, 0.07, way * DEEP, WHITE, way)
    skin(metal, along([(-0.014, 0), (-0.014, 0.03)]), BRIGHT)
    skin(metal, along([(-0.014, 0.03), (0.002, 0.03)]), GOLD)
    skin(metal, along([(0.035, 0), (-0.014, 0)]), BRIGHT)  # the edge, which is seen while the case is open
    skin(metal, along([(0.035, 0.15), (0.035, 0)]), LINING)
    cap(metal, 0.035, way * 0.15, VELVET, -way)
    high = 2 * HALF[1]
    for x in (-0.33, 0.33):
        path = np.array([(high + 0.012, 0.03), (high + 0.012, 0.125), (high - 0.01, 0.175), (high - 0.06, 0.204), (0.06, 0.204), (0.01, 0.175), (-0.012, 0.125), (-0.012, 0.03)])
        for (y1, z1), (y2, z2) in zip(path, path[1:]):
            corners = [(x - 0.048, y1, way * z1), (x - 0.048, y2, way * z2), (x + 0.048, y2, way * z2), (x + 0.048, y1, way * z1)]
            metal.face(corners[::way], "#c3ccdc")
            for side in (-1, 1):
                edge = [(x + side * 0.048, y, way * z) for y, z in ((y1, z1), (y2, z2), (y2 * 0.95 + 0.018, z2 - 0.02), (y1 * 0.95 + 0.018, z1 - 0.02))]
                metal.face(edge[::side * way], IRON)
        for y in (0.06, high - 0.06):
            metal.ball((x, y, way * 0.204), (0.06, 0.06, 0.035), BRIGHT, sides=12, rings=6)
    return tint, metal


def contents(s):
    """Bundles of money and bars of gold, which face whoever opens the case."""
    for row, y in enumerate((0.13, 0.28, 0.43, 0.58)):
        for column, x in enumerate((-0.33, -0.11, 0.11, 0.33)):
            if (row + column) % 2:
                s.box((x, y, -0.07), (0.2, 0.125, 0.13), "#58b368", bottom="#3f8c4e")
                s.box((x, y, -0.068), (0.06, 0.128, 0.134), "#f7f1dd")
            else:
                for part in (-1, 1):
                    s.box((x, y + part * 0.032, -0.07), (0.195, 0.058, 0.14), "#ffd34a", bottom="#e89a16", taper=(0.92, 0.9))


def suitcase():
    """It stands upright, and its front falls towards the viewer."""
    writer = Writer()
    plain, shining = writer.material("Painted", roughness=0.4), writer.material("Treasure", roughness=0.35, emissive=(0.16, 0.11, 0.03))
    root = writer.node("Case")
    hinge = np.array([0, 0.03, DEEP])
    lid = writer.node("Lid", root, [float(v) for v in hinge])
    for way, parent, name, away in ((-1, root, "Body", 0), (1, lid, "Lid", hinge)):
        tint, metal = half_of_case(way)
        if way > 0:
            seal = (0, HALF[1] + 0.02, DEEP)
            lathe(metal, seal, [(0.19, 0.03), (0.2, 0.055), (0.225, 0.055), (0.24, 0.04), (0.24, 0)], [GOLD, BRIGHT, BRIGHT, GOLD], sides=40)
            lathe(metal, seal, [(0, 0.032), (0.195, 0.032)], ["#10162c"], sides=40)
        else:
            grip = [(-0.19, 0.68), (-0.19, 0.76), (-0.15, 0.8), (0.15, 0.8), (0.19, 0.76), (0.19, 0.68)]
            for (x1, y1), (x2, y2) in zip(grip, grip[1:]):
                metal.tube((x1, y1, -0.05), (x2, y2, -0.05), 0.03, "#c3ccdc", sides=12)
                metal.ball((x2, y2, -0.05), (0.06, 0.06, 0.06), "#c3ccdc", sides=12, rings=8)
        for part, shapes in (("Tint", tint), ("Metal", metal)):
            shapes.positions = [tuple(np.array(place) - away) for place in shapes.positions]
            shapes.write(writer, name + part, plain, parent)
    treasure_ = Shapes()
    contents(treasure_)
    treasure_.write(writer, "Treasure", shining, root)
    picture = Shapes()
    picture.face([(-0.14, -0.14, 0), (0.14, -0.14, 0), (0.14, 0.14, 0), (-0.14, 0.14, 0)], WHITE, [(0, 1), (1, 1), (1, 0), (0, 0)])
    picture.write(writer, "Sign", plain, lid, textured=True, translation=[0, round(float(HALF[1] + 0.02 - hinge[1]), 4), 0.04])
    writer.save(OUT + "LootCase.glb")


if __name__ == "__main__":
    vault()
    step()
    suitcase()
