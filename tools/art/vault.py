"""The vault behind the menus, and the loot cases that open in it. Run (no Blender needed):
  python3 tools/art/vault.py   ->  content/props/Vault.glb, LootCrate.glb, LootChest.glb ...
The wall with the round door is at z = 0, between the hall in front and the treasure behind it. A case stands on its
origin and opens at "Lid". Its parts named "...Tint" and "...Trim" are white: the game colours them."""
import os

import numpy as np

import arena
import pictures
from gltf import Writer, linear
from shapes import Shapes, color_of

OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/props/")
STEEL, IRON, DARK, NIGHT, GOLD, BRIGHT, RED = "#8f9cb0", "#4a5468", "#262d3d", "#151a28", "#d9a520", "#f7dc6b", arena.RED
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
    lathe(s, (0, MIDDLE, 0), [(HOLE, -0.75), (HOLE, -0.4), (HOLE, 0.05)], ["#5a4a30", "#7a6640"], sides=48, metal=0.25)
    lathe(s, (0, MIDDLE, 0), [(HOLE - 0.05, -0.45), (HOLE - 0.05, -0.38)], [GOLD], sides=48)


def inside_of_door(plate):
    """What is seen while the door stands open: a brass rim with bolts, and rods that a gear in the middle drives."""
    lathe(plate, (0, 0, 0), [(1.655, -0.42), (1.56, -0.44), (1.53, -0.5), (1.4, -0.5), (1.37, -0.44), (0.74, -0.44), (0.71, -0.54), (0.58, -0.54), (0.55, -0.46), (0.3, -0.46), (0.27, -0.6), (0, -0.62)],
          [STEEL, GOLD, BRIGHT, GOLD, "#46546e", GOLD, BRIGHT, GOLD, "#2c3549", STEEL, STEEL], sides=56, metal=0.42)
    for k in range(24):
        angle = 2 * np.pi * k / 24
        plate.ball((1.465 * np.cos(angle), 1.465 * np.sin(angle), -0.5), (0.08, 0.08, 0.06), STEEL, sides=6, rings=4)
    for k in range(12):
        angle = 2 * np.pi * (k + 0.5) / 12
        out, behind = np.array([np.cos(angle), np.sin(angle), 0]), (0, 0, -0.5)
        plate.tube(out * 0.66 + behind, out * 1.4 + behind, 0.05, STEEL, sides=7)
        for at in (0.86, 1.2):
            plate.tube(out * at + behind, out * (at + 0.07) + behind, 0.085, GOLD, sides=8, caps=True)
        plate.box(out * 0.42 + (0, 0, -0.5), (0.1, 0.1, 0.08), GOLD)


def door():
    """Turns about its right edge. Its wheel and bolts are separate parts."""
    plate, wheel, bolts = Shapes(), Shapes(), Shapes()
    lathe(plate, (0, 0, 0), [(0, 0.2), (0.3, 0.2), (0.36, 0.1), (0.62, 0.1), (0.64, 0.15), (0.7, 0.15), (0.72, 0.08), (1.12, 0.08), (1.15, 0.16), (1.24, 0.16), (1.27, 0.1), (1.52, 0.1), (1.6, 0.04), (1.6, -0.1), (1.655, -0.2), (1.655, -0.42)],
          [STEEL, IRON, "#6c7a92", GOLD, BRIGHT, GOLD, "#8190a8", GOLD, BRIGHT, GOLD, "#75839b", STEEL, IRON, IRON, "#5b6880"], sides=56, metal=0.42)
    inside_of_door(plate)
    for k in range(24):
        angle = 2 * np.pi * k / 24
        plate.ball((1.4 * np.cos(angle), 1.4 * np.sin(angle), 0.1), (0.09, 0.09, 0.06), BRIGHT if k % 3 == 0 else STEEL, sides=6, rings=4)
    for k in range(8):
        angle = 2 * np.pi * (k + 0.5) / 8
        out = np.array([np.cos(angle), np.sin(angle), 0])
        plate.tube(out * 0.74 + (0, 0, 0.09), out * 1.12 + (0, 0, 0.09), 0.045, IRON, sides=6)
        plate.tube(out * 0.92 + (0, 0, 0.09), out * 1.14 + (0, 0, 0.09), 0.062, STEEL, sides=7)
    for k in range(12):
        angle = 2 * np.pi * (k + 0.5) / 12
        out = np.array([np.cos(angle), np.sin(angle), 0])
        bolts.tube(out * 1.3 + (0, 0, -0.27), out * 1.63 + (0, 0, -0.27), 0.065, BRIGHT, sides=8, caps=True)
    rim = [np.array([0.46 * np.cos(a), 0.46 * np.sin(a), 0.16]) for a in np.linspace(0, 2 * np.pi, 31)]
    for a, b in zip(rim, rim[1:]):
        wheel.tube(a, b, 0.035, BRIGHT, sides=6)
    lathe(wheel, (0, 0, 0), [(0, 0.2), (0.08, 0.19), (0.14, 0.14), (0.15, 0)], [BRIGHT, GOLD, GOLD], sides=20, metal=0.3)
    for k in range(5):
        angle = 2 * np.pi * k / 5 + np.pi / 2
        out = np.array([np.cos(angle), np.sin(angle), 0])
        wheel.tube(out * 0.1 + (0, 0, 0.1), out * 0.64 + (0, 0, 0.2), 0.032, STEEL, sides=7)
        wheel.ball(out * 0.66 + (0, 0, 0.2), (0.13, 0.13, 0.13), "#c4202c", sides=8, rings=5)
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


def monitor(s, signs):
    """The frame around the picture, which the game hangs into it: 2.6 by 0.87 metres, 4.37 above the floor."""
    half, tall, y = 1.34, 0.47, 4.37
    s.box((0, y, 0.08), (2 * half + 0.1, 2 * tall + 0.1, 0.18), NIGHT)
    for side in (-1, 1):
        s.box((0, y + side * (tall + 0.05), 0.16), (2 * half + 0.3, 0.1, 0.22), GOLD, bottom="#8a6414")
        s.box((side * (half + 0.07), y, 0.16), (0.14, 2 * tall + 0.2, 0.22), GOLD, bottom="#8a6414")
        for k in (-1, 1):
            s.ball((side * (half + 0.07), y + k * (tall + 0.05), 0.27), (0.12, 0.12, 0.08), BRIGHT, sides=14, rings=5)
        s.tube((side * 0.9, y + tall + 0.1, 0.12), (side * 0.9, 5.2, 0.08), 0.05, IRON, sides=6)
    for k in range(13):
        x = (k - 6) * 0.215
        for side in (-1, 1):
            bulb(signs, (x, y + side * (tall + 0.05), 0.275), 0.034)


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
    room, warm, steel, signs = (Shapes() for _ in range(4))
    wall(steel)
    rig(room, signs)
    frame(room, signs)
    treasure(room, warm)
    monitor(room, signs)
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
    room.write(writer, "Room", painted, root)
    warm.write(writer, "WarmLamps", white, root)
    plate, wheel, bolts = door()
    hinge = writer.node("Door", root, (HOLE + 0.1, MIDDLE, 0.14))
    middle = writer.node("DoorMiddle", hinge, (-HOLE - 0.1, 0, 0.0))
    plate.write(writer, "DoorPlate", painted, middle)
    wheel.write(writer, "Wheel", painted, middle, translation=[0, 0, 0.16])
    bolts.write(writer, "Bolts", painted, middle)
    writer.save(OUT + "Vault.glb")


# Cases -----------------------------------------------------------------------------------------------------------------
WHITE, SHADE = "#ffffff", "#b9b9b9"


def edges(s, size, radius, color, bottom=0.0, open_top=False):
    """Bars along a box's edges and balls at its corners."""
    (w, h, d), low = np.array(size) / (2, 1, 2), bottom
    for x in (-w, w):
        for z in (-d, d):
            s.tube((x, low, z), (x, low + h, z), radius, color, sides=6)
    for y in (low, low + h):
        for z in (-d, d):
            s.tube((-w, y, z), (w, y, z), radius, color, sides=6)
        for x in (-w, w):
            s.tube((x, y, -d), (x, y, d), radius, color, sides=6)
            for z in (-d, d):
                s.ball((x, y, z), (3.4 * radius,) * 3, color, sides=8, rings=5)


class Case:
    """A body and a lid, each with tinted parts, trim, and plain metal."""

    def __init__(self, width, height, depth):
        self.size = width, height, depth
        self.tint, self.trim, self.metal = Shapes(), Shapes(), Shapes()
        self.lid_tint, self.lid_trim, self.lid_metal = Shapes(), Shapes(), Shapes()

    def hull(self, wall=0.04):
        """An open box with a dark inside."""
        w, h, d = self.size
        self.tint.box((0, h / 2, 0), (w, h, d), WHITE, skip="t", bottom=SHADE)
        inside = "#1d1712"
        sheet(self.metal, (-w / 2 + wall, 0.04, d / 2 - wall), (w - 2 * wall, 0, 0), (0, 0, -d + 2 * wall), 1, 1, inside)
        for x in (-1, 1):
            self.metal.box((x * (w / 2 - wall / 2 - 0.006), h / 2, 0), (wall, h, d - 0.02), "#5c5346", skip="b")
        for z in (-1, 1):
            self.metal.box((0, h / 2, z * (d / 2 - wall / 2 - 0.006)), (w - 0.02, h - 0.003, wall), "#5c5346", skip="b")

    def write(self, name, sign):
        """`sign` is the place and the size of the picture with the case's kind."""
        writer = Writer()
        plain = writer.material("Painted", roughness=0.45)
        root = writer.node("Case")
        for part, shapes in (("Tint", self.tint), ("Trim", self.trim), ("Metal", self.metal)):
            shapes.write(writer, "Body" + part, plain, root)
        w, h, d = self.size
        lid = writer.node("Lid", root, (0, h, -d / 2))
        for part, shapes in (("Tint", self.lid_tint), ("Trim", self.lid_trim), ("Metal", self.lid_metal)):
            shapes.positions = [tuple(np.array(p) - (0, h, -d / 2)) for p in shapes.positions]
            if shapes.positions:
                shapes.write(writer, "Lid" + part, plain, lid)
        place, size = sign
        picture = Shapes()
        half = size / 2
        picture.face([(-half, -half, 0), (half, -half, 0), (half, half, 0), (-half, half, 0)], WHITE, [(0, 1), (1, 1), (1, 0), (0, 0)])
        picture.write(writer, "Sign", plain, root, textured=True, translation=[round(float(v), 4) for v in place])
        writer.save(f"{OUT}{name}.glb")


def crate():
    """Boards with iron at the corners."""
    case = Case(0.92, 0.56, 0.66)
    w, h, d = case.size
    case.hull()
    for k in range(3):
        y = 0.1 + 0.18 * k
        for z in (-1, 1):
            case.tint.box((0, y, z * (d / 2 + 0.01)), (w - 0.02, 0.155, 0.03), WHITE, bottom=SHADE)
        for x in (-1, 1):
            case.tint.box((x * (w / 2 + 0.01), y, 0), (0.03, 0.155, d - 0.02), WHITE, bottom=SHADE)
    for x in (-1, 1):
        case.trim.box((x * (w / 2 - 0.08), h / 2, 0), (0.1, h, d + 0.1), WHITE, skip="t", bottom=SHADE)
        case.lid_trim.box((x * (w / 2 - 0.08), h + 0.05, 0), (0.1, 0.11, d + 0.1), WHITE, bottom=SHADE)
    for k in range(4):
        case.lid_tint.box((0, h + 0.045, (k - 1.5) * 0.17), (w + 0.06, 0.07, 0.155), WHITE, bottom=SHADE)
    case.lid_metal.box((0, h + 0.01, 0), (w, 0.02, d), "#3a332a")
    case.lid_metal.box((0, h - 0.02, d / 2 + 0.06), (0.16, 0.16, 0.04), STEEL)
    case.write("LootCrate", ((0, 0.25, d / 2 + 0.034), 0.34))


def chest():
    """A round lid and golden bands."""
    case = Case(0.96, 0.42, 0.62)
    w, h, d = case.size
    case.hull()
    edges(case.trim, (w, h, d), 0.022, WHITE)
    radius = d / 2
    for x1, x2, grow, shapes in ((-w / 2, w / 2, 0.0, case.lid_tint), (-w / 2 - 0.01, -w / 2 + 0.1, 0.02, case.lid_trim), (w / 2 - 0.1, w / 2 + 0.01, 0.02, case.lid_trim), (-0.07, 0.07, 0.02, case.lid_trim)):
        steps = np.linspace(0, np.pi, 13)
        at = lambda x, a: (x, h + 0.01 + (radius + grow) * 0.85 * np.sin(a), (radius + grow) * np.cos(a))
        for a, b in zip(steps, steps[1:]):
            shade = color_of(WHITE) * (0.6 + 0.4 * np.sin((a + b) / 2))
            shapes.face([at(x1, a), at(x2, a), at(x2, b), at(x1, b)], shade)
        for x, order in ((x1, 1), (x2, -1)):
            shapes.face([at(x, a) for a in steps[::-order]], SHADE)
    case.lid_metal.box((0, h + 0.005, 0), (w - 0.02, 0.02, d - 0.02), "#3a332a")
    case.lid_metal.box((0, h - 0.02, d / 2 + 0.03), (0.17, 0.2, 0.05), BRIGHT, bottom=GOLD)
    case.lid_metal.box((0, h - 0.03, d / 2 + 0.06), (0.035, 0.07, 0.02), DARK)
    case.write("LootChest", ((0, 0.17, d / 2 + 0.03), 0.26))


def trunk():
    """A show's transport case: plates, rails, balls at its corners."""
    case = Case(1.04, 0.5, 0.7)
    w, h, d = case.size
    case.hull()
    edges(case.trim, (w, h, d), 0.026, WHITE)
    lid = 0.2
    case.lid_tint.box((0, h + lid / 2 + 0.02, 0), (w, lid, d), WHITE, taper=(0.97, 0.95), bottom=SHADE)
    edges(case.lid_trim, (w, lid, d), 0.026, WHITE, bottom=h + 0.02)
    for x in (-0.32, 0.32):
        case.lid_metal.box((x, h + 0.02, d / 2 + 0.02), (0.12, 0.14, 0.04), STEEL, bottom=IRON)
        case.lid_metal.ball((x, h + 0.02, d / 2 + 0.045), (0.06, 0.06, 0.03), BRIGHT, sides=8, rings=4)
    for x in (-1, 1):
        case.metal.tube((x * (w / 2 + 0.05), 0.28, -0.12), (x * (w / 2 + 0.05), 0.28, 0.12), 0.02, STEEL, sides=6, caps=True)
        for z in (-0.12, 0.12):
            case.metal.tube((x * (w / 2), 0.28, z), (x * (w / 2 + 0.05), 0.28, z), 0.02, STEEL, sides=6)
    case.write("LootTrunk", ((0, 0.23, d / 2 + 0.012), 0.36))


def briefcase():
    """A hard shell with ribs and a handle."""
    case = Case(1.0, 0.24, 0.72)
    w, h, d = case.size
    case.hull()
    for x in np.linspace(-w / 2 + 0.1, w / 2 - 0.1, 7):
        case.lid_tint.box((x, h + 0.23, 0), (0.07, 0.03, d - 0.12), WHITE, taper=(0.6, 1), bottom=SHADE)
    case.lid_tint.box((0, h + 0.11, 0), (w, 0.22, d), WHITE, taper=(0.95, 0.93), bottom=SHADE)
    case.trim.box((0, h - 0.02, 0), (w + 0.04, 0.05, d + 0.04), WHITE, skip="tb", bottom=SHADE)
    case.lid_trim.box((0, h + 0.03, 0), (w + 0.04, 0.05, d + 0.04), WHITE, bottom=SHADE)
    for x in (-1, 1):
        case.metal.tube((x * 0.13, h - 0.05, d / 2), (x * 0.13, h - 0.05, d / 2 + 0.11), 0.018, STEEL, sides=6)
        case.lid_metal.box((x * 0.34, h, d / 2 + 0.03), (0.1, 0.12, 0.03), BRIGHT, bottom=GOLD)
        for z in (-1, 1):
            case.metal.ball((x * (w / 2 - 0.02), 0.04, z * (d / 2 - 0.02)), (0.12, 0.1, 0.12), IRON, sides=8, rings=4)
    case.metal.tube((-0.15, h - 0.05, d / 2 + 0.11), (0.15, h - 0.05, d / 2 + 0.11), 0.026, DARK, sides=8, caps=True)
    case.write("LootCase", ((0, h + 0.145, d / 2 + 0.008), 0.19))


def strongbox():
    """Thick plates, studs, and a dial."""
    case = Case(0.78, 0.6, 0.66)
    w, h, d = case.size
    case.hull(0.07)
    for y in (0.05, h - 0.05):
        case.trim.box((0, y, 0), (w + 0.05, 0.1, d + 0.05), WHITE, skip="tb", bottom=SHADE)
    for x in (-1, 1):
        for z in (-1, 1):
            case.trim.box((x * (w / 2 - 0.03), h / 2, z * (d / 2 - 0.03)), (0.11, h, 0.11), WHITE, skip="tb", bottom=SHADE)
    case.lid_tint.box((0, h + 0.07, 0), (w + 0.05, 0.12, d + 0.05), WHITE, taper=(0.88, 0.86), bottom=SHADE)
    case.lid_trim.box((0, h + 0.015, 0), (w + 0.08, 0.04, d + 0.08), WHITE, bottom=SHADE)
    lathe(case.lid_metal, (0, h + 0.13, 0), [(0, 0.09), (0.04, 0.09), (0.05, 0.04), (0.15, 0.04), (0.17, 0)], [BRIGHT, GOLD, BRIGHT, GOLD], sides=20, axis="y", metal=0.3)
    for x in (-0.26, 0, 0.26):
        for y in (0.05, h - 0.05):
            case.metal.ball((x, y, d / 2 + 0.03), (0.05, 0.05, 0.04), BRIGHT, sides=6, rings=4)
    case.write("LootStrongbox", ((0, 0.3, d / 2 + 0.012), 0.32))


if __name__ == "__main__":
    for make in (vault, crate, chest, trunk, briefcase, strongbox):
        make()
