"""What a player can own, as rendered objects: coins, money, kits, drinks, loot cases ... Run:
  blender -b --factory-startup -P tools/art/items.py -- [IconGold HealKit ...]   ->  content/ui/sprites/Items.png and Items.json
Without names, it renders all objects, which takes some minutes. To try an object: ... -- /tmp/items/ IconGold

An object lies around the origin, x to the right, z up, and the camera looks along y. It is turned by `posed`. The game
gives some objects a colour of its own: they are painted with DYE. Their second sprite, "...Shine", repeats what the
colour doesn't reach, such as metal and reflections, and is laid over the first one."""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "../ui"))
import bmesh
import bpy
import numpy as np
from mathutils import Euler, Matrix, Vector
from PIL import Image, ImageFilter

import sprites
from gltf import linear

SIZE = 96  # units; the sprites' scale gives the pixels
FINE = 2  # rendered pixels for each of the sprite's, along each side
SAMPLES = 64
FONT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/ui/fonts/BarlowCondensed-ExtraBoldItalic.ttf")

# Colours and metals are those of the vault
GOLD, BRIGHT, STEEL, IRON, INK = "#ffc23e", "#ffdc50", "#c3ccdc", "#5b6880", "#10162c"
WHITE, CREAM, RED, GREEN, BLUE, PURPLE, ORANGE, TEAL = "#e6e9f2", "#f3e6c4", "#d3182c", "#18a34a", "#1c74ea", "#8a3fe0", "#f0641a", "#0f9aa4"
DYE = "dye"


# Materials --------------------------------------------------------------------------------------------------------------
def material(color, metal=0.0, rough=0.3, glow=0.0):
    name = f"{color} {metal} {rough} {glow}"
    if name in bpy.data.materials:
        return bpy.data.materials[name]
    made = bpy.data.materials.new(name)
    made.use_nodes = True
    looks = made.node_tree.nodes["Principled BSDF"].inputs
    looks["Base Color"].default_value = (*linear("#dde0e6" if color == DYE else color), 1)
    looks["Metallic"].default_value, looks["Roughness"].default_value = metal, rough
    looks["Clearcoat"].default_value = 0.0 if metal else 0.6
    looks["Clearcoat Roughness"].default_value = 0.08
    if glow:
        looks["Emission"].default_value, looks["Emission Strength"].default_value = (*linear(color), 1), glow
    return made


def gold(rough=0.22):
    return material(GOLD, 0.85, rough)


def steel(rough=0.25):
    return material(STEEL, 1.0, rough)


# Shapes -----------------------------------------------------------------------------------------------------------------
def thing(data, paint, at=(0, 0, 0), turn=(0, 0, 0)):
    """Puts a mesh or a curve into the scene. Turns are in degrees."""
    made = bpy.data.objects.new("part", data)
    data.materials.append(paint)
    made.matrix_world = Matrix.Translation(at) @ Euler(np.radians(turn)).to_matrix().to_4x4()
    bpy.context.collection.objects.link(made)
    return made


def mesh_of(shape, smooth=True):
    data = bpy.data.meshes.new("part")
    bmesh.ops.recalc_face_normals(shape, faces=shape.faces)
    shape.to_mesh(data)
    shape.free()
    data.polygons.foreach_set("use_smooth", [smooth] * len(data.polygons))
    data.use_auto_smooth, data.auto_smooth_angle = True, np.radians(38)
    return data


def round_edges(made, width, steps=3):
    bevel = made.modifiers.new("bevel", "BEVEL")
    bevel.width, bevel.segments, bevel.limit_method, bevel.angle_limit = width, steps, "ANGLE", np.radians(35)
    made.data.use_auto_smooth = True
    return made


def block(size, paint, at=(0, 0, 0), turn=(0, 0, 0), edge=0.06):
    shape = bmesh.new()
    bmesh.ops.create_cube(shape, size=1)
    bmesh.ops.scale(shape, vec=size, verts=shape.verts)
    return round_edges(thing(mesh_of(shape), paint, at, turn), edge, 4)


def turned(profile, paint, at=(0, 0, 0), turn=(0, 0, 0), sides=72):
    """Turns a line of (radius, height) points about the z axis."""
    shape = bmesh.new()
    corners = [shape.verts.new((radius, 0, height)) for radius, height in profile]
    edges = [shape.edges.new(pair) for pair in zip(corners, corners[1:])]
    bmesh.ops.spin(shape, geom=corners + edges, axis=(0, 0, 1), cent=(0, 0, 0), steps=sides, angle=2 * np.pi)
    bmesh.ops.remove_doubles(shape, verts=shape.verts, dist=1e-4)
    return thing(mesh_of(shape), paint, at, turn)


def plate(outlines, depth, paint, at=(0, 0, 0), turn=(0, 0, 0), edge=0.02):
    """A flat piece that faces the viewer, with round edges. Outlines inside others are holes."""
    return thing(outlined(outlines, depth, edge), paint, at, np.add(turn, (90, 0, 0)))


def outlined(outlines, depth, edge):
    data = bpy.data.curves.new("part", "CURVE")
    data.dimensions, data.fill_mode = "2D", "BOTH"
    data.extrude, data.bevel_depth, data.bevel_resolution, data.offset = max(depth / 2 - edge, 0), edge, 2, -edge
    for points in outlines:
        line = data.splines.new("POLY")
        line.points.add(len(points) - 1)
        line.points.foreach_set("co", np.array([(x, y, 0, 1) for x, y in points], float).ravel())
        line.use_cyclic_u = True
    return data


def wire(points, radius, paint, closed=False, at=(0, 0, 0), turn=(0, 0, 0)):
    """A line with round sides."""
    data = bpy.data.curves.new("part", "CURVE")
    data.dimensions, data.bevel_depth, data.bevel_resolution, data.use_fill_caps = "3D", radius, 6, True
    line = data.splines.new("POLY")
    line.points.add(len(points) - 1)
    line.points.foreach_set("co", np.array([(*p, 1) for p in points], float).ravel())
    line.use_cyclic_u = closed
    return thing(data, paint, at, turn)


def ball(size, paint, at=(0, 0, 0)):
    shape = bmesh.new()
    bmesh.ops.create_uvsphere(shape, u_segments=32, v_segments=20, radius=0.5)
    bmesh.ops.scale(shape, vec=(size,) * 3 if np.isscalar(size) else size, verts=shape.verts)
    return thing(mesh_of(shape), paint, at)


# Signs: outlines in a square from -1 to 1 -------------------------------------------------------------------------------
def circle(radius, x=0.0, y=0.0, sides=40, begin=0.0, end=360.0):
    angles = np.radians(np.linspace(begin, end, sides, endpoint=end - begin < 360))
    return [(x + radius * np.cos(a), y + radius * np.sin(a)) for a in angles]


def box(width, height, x=0.0, y=0.0, corner=0.0):
    if not corner:
        return [(x - width, y - height), (x + width, y - height), (x + width, y + height), (x - width, y + height)]
    return [point for right, top, begin in ((1, 1, 0), (-1, 1, 90), (-1, -1, 180), (1, -1, 270))
            for point in circle(corner, x + right * (width - corner), y + top * (height - corner), 7, begin, begin + 90.001)]


def hexagon(radius=1.0):
    return [(radius * np.cos(a), radius * np.sin(a)) for a in np.radians(90 + 60 * np.arange(6))]


def arrow(y):
    return [(-0.75, y - 0.55), (0, y + 0.1), (0.75, y - 0.55), (0.75, y), (0, y + 0.65), (-0.75, y)]


STAR = [[(radius * np.cos(a), radius * np.sin(a)) for radius, a in zip((1, 0.46) * 5, np.radians(90 + 36 * np.arange(10)))]]
CROSS = [[(x * 0.9, y * 0.9) for x, y in ((-0.33, -1), (0.33, -1), (0.33, -0.33), (1, -0.33), (1, 0.33), (0.33, 0.33), (0.33, 1), (-0.33, 1), (-0.33, 0.33), (-1, 0.33), (-1, -0.33), (-0.33, -0.33))]]
BOLT = [[(0.25, 1.05), (-0.72, -0.12), (-0.1, -0.12), (-0.32, -1.05), (0.72, 0.24), (0.08, 0.24)]]
UP = [arrow(0.25), arrow(-0.45)]
FIST = [box(0.2, 0.42, x, 0.32, 0.17) for x in (-0.69, -0.23, 0.23, 0.69)] + [box(0.9, 0.34, 0, -0.52, 0.25)]
TICK = [[(-0.95, 0.05), (-0.62, 0.38), (-0.25, 0.02), (0.6, 0.86), (0.95, 0.5), (-0.25, -0.7)]]
NOTE = [box(1, 0.62, 0, 0, 0.12), circle(0.3)]
HEART = [[(0.95 * np.sin(a) ** 3, 0.08 + (13 * np.cos(a) - 5 * np.cos(2 * a) - 2 * np.cos(3 * a) - np.cos(4 * a)) / 16) for a in np.linspace(0, 2 * np.pi, 60, endpoint=False)]]
LINKS = [circle(0.62, -0.42), circle(0.34, -0.42)], [circle(0.62, 0.42), circle(0.34, 0.42)]
MICROPHONE = [[(0.0, 0.42), (0.42, 0.0), (-0.62, -0.92), (-0.9, -0.64)]], [circle(0.46, 0.42, 0.42)]
CROWN = [[(-1, 0.55), (-0.48, 0.05), (0, 0.85), (0.48, 0.05), (1, 0.55), (0.8, -0.7), (-0.8, -0.7)]]
AGAIN = [[*circle(0.85, 0, 0, 40, 70, 360), *circle(0.45, 0, 0, 40, 70, 360)[::-1]], [(0.02, 1.1), (0.72, 0.62), (0.02, 0.18)]]


def sign(outlines, size, paint, at, depth=0.08, turn=(0, 0, 0)):
    for k, each in enumerate(outlines if isinstance(outlines, tuple) else (outlines,)):
        plate([[(x * size, y * size) for x, y in line] for line in each], depth, paint, np.add(at, (0, -0.02 * k, 0)), turn, edge=min(0.018, depth / 3))


def around(outlines, size, paint, radius, height, depth=0.03):
    """A sign that lies around a can."""
    made = plate([[(x * size, y * size) for x, y in line] for line in outlines], 0.02, paint, edge=0)
    data = bpy.data.meshes.new_from_object(made.evaluated_get(bpy.context.evaluated_depsgraph_get()))
    bpy.data.objects.remove(made)
    shape = bmesh.new()
    shape.from_mesh(data)
    for x in np.linspace(-size, size, 19):
        bmesh.ops.bisect_plane(shape, geom=shape.verts[:] + shape.edges[:] + shape.faces[:], plane_co=(x, 0, 0), plane_no=(1, 0, 0))
    for corner in shape.verts:
        x, up, out = corner.co.x / radius, corner.co.y, radius + (depth if corner.co.z > 0 else -0.01)
        corner.co = out * np.sin(x), -out * np.cos(x), up + height
    thing(mesh_of(shape), paint)


# Objects ----------------------------------------------------------------------------------------------------------------
def coin(metal, face, sheen, draw):
    metal = material(metal, 0.8, 0.25)
    turned([(0, -0.13), (0.9, -0.13), (0.97, -0.1), (1, -0.05), (1, 0.05), (0.97, 0.1), (0.9, 0.13), (0.83, 0.13), (0.78, 0.07), (0.77, 0.05), (0, 0.05)], metal, turn=(90, 0, 0))
    turned([(0, 0.056), (0.765, 0.056)], material(face, 0.5, 0.35), turn=(90, 0, 0))
    sign(draw, 0.56, material(sheen, 0.3, 0.25), (0, -0.09, 0), 0.11)
    return 24, -8


def money():
    paper, edges, band = material("#2fae5c", 0, 0.5), material("#a8dcae", 0, 0.6), material(CREAM, 0, 0.45)
    for x, y, z, yaw in ((0, 0, -0.36, 6), (0.03, 0, 0.1, -7)):
        turn = (0, 0, yaw)
        place = Matrix.Translation((x, y, z)) @ Euler(np.radians(turn)).to_matrix().to_4x4()
        block((2.0, 1.06, 0.36), edges, (x, y, z), turn, 0.03)
        for k in range(3):
            block((2.02, 1.08, 0.028), material("#1c8c46", 0, 0.6), place @ Vector((0, 0, -0.1 + 0.1 * k)), turn, 0.01)
        block((2.02, 1.08, 0.03), paper, place @ Vector((0, 0, 0.185)), turn, 0.01)
        for outline in ([box(0.93, 0.46), box(0.87, 0.4)], [circle(0.17, -0.62)], [circle(0.17, 0.62)]):
            thing(outlined(outline, 0.01, 0), material("#d6f5d0", 0, 0.5), place @ Vector((0, 0, 0.205)), turn)
        block((0.46, 1.11, 0.42), band, (x, y, z), turn, 0.03)
        thing(outlined([[(0.15 * a, 0.15 * b) for a, b in STAR[0]]], 0.02, 0), gold(), place @ Vector((0, 0, 0.215)), turn)
    return 28, -36


def energy(color):
    plate(BOLT, 0.42, material(color, 0.1, 0.2, 0.25), edge=0.09)
    return 26, -6


def token(color, draw):
    plate([hexagon()], 0.24, gold(), edge=0.05)
    plate([hexagon(0.83)], 0.1, material(color, 0.1, 0.25), (0, -0.1, 0), edge=0.02)
    if callable(draw):
        draw()
    else:
        sign(draw, 0.47, material(WHITE, 0.1, 0.25), (0, -0.18, 0), 0.12)
    return 22, -8


def letters():
    data = bpy.data.curves.new("XP", "FONT")
    data.body, data.align_x, data.align_y, data.size = "XP", "CENTER", "CENTER", 1.05
    data.font, data.extrude, data.bevel_depth = bpy.data.fonts.load(FONT), 0.05, 0.015
    thing(data, material(WHITE, 0.1, 0.25), (-0.04, -0.18, 0), (90, 0, 0))


def can(color, draw):
    metal, paint = steel(0.2), material(color, 0.45 if color != DYE else 0.1, 0.24)
    turned([(0, -1.12), (0.44, -1.12), (0.5, -1.07), (0.62, -0.93)], metal)
    turned([(0.62, -0.93), (0.635, -0.9), (0.635, 0.8), (0.62, 0.84)], paint)
    turned([(0.62, 0.84), (0.51, 1.02), (0.53, 1.05), (0.53, 1.1), (0.49, 1.11), (0.47, 1.05), (0, 1.05)], metal)
    for height in (-0.78, 0.68):
        turned([(0.637, height - 0.045), (0.646, height - 0.04), (0.646, height + 0.04), (0.637, height + 0.045)], metal)
    thing(outlined([circle(0.16, 0, 0.05), circle(0.07, 0, 0.1)], 0.03, 0.008), metal, (0, -0.1, 1.09))
    around([circle(0.5)], 1, material(INK, 0.1, 0.3), 0.635, -0.05, 0.012)
    around(draw, 0.34, material(WHITE, 0, 0.3, 0.25), 0.645, -0.05, 0.03)
    return 0, -14


def kit(color, draw, shell=WHITE):
    shell = material(shell, 0, 0.28)
    block((2.0, 0.72, 1.42), shell, (0, 0, -0.14), edge=0.16)
    plate([box(1.01, 0.72, corner=0.18)], 0.06, steel(), (0, 0, -0.14))
    wire([(-0.42, 0, 0.5), (-0.42, 0, 0.78), (-0.33, 0, 0.88), (0.33, 0, 0.88), (0.42, 0, 0.78), (0.42, 0, 0.5)], 0.075, material(color, 0, 0.3))
    for x in (-0.72, 0.72):
        block((0.2, 0.2, 0.26), gold(), (x, -0.02, 0.55), edge=0.03)
    turned([(0, 0.08), (0.5, 0.08), (0.54, 0.05), (0.54, 0)], material(color, 0, 0.3), (0, -0.35, -0.16), (90, 0, 0))
    sign(draw, 0.34, material(WHITE, 0, 0.3, 0.2), (0, -0.46, -0.16), 0.08)
    return 24, -14


def parcel(color, ribbon):
    paper, ribbon = material(color, 0.0, 0.3), material(ribbon, 0.8 if ribbon == GOLD else 0.1, 0.25)
    block((1.56, 1.56, 1.1), paper, (0, 0, -0.42), edge=0.05)
    block((1.74, 1.74, 0.36), paper, (0, 0, 0.2), edge=0.06)
    for turn in (0, 90):
        block((0.32, 1.59, 1.12), ribbon, (0, 0, -0.42), (0, 0, turn), 0.03)
        block((0.33, 1.77, 0.39), ribbon, (0, 0, 0.2), (0, 0, turn), 0.03)
    for way in (-1, 1):
        loop = [(way * 0.414 * (1 - np.cos(a)), 0, 0.5 + 0.26 * np.sin(a) + 0.1 * (1 - np.cos(a))) for a in np.linspace(0, 2 * np.pi, 28, endpoint=False)]
        wire(loop, 0.085, ribbon, True, turn=(0, 0, -32))
    ball((0.3, 0.3, 0.26), ribbon, (0, 0, 0.5))
    return 32, -22


def weights():
    """A dumbbell, whose rubber takes the colour."""
    rubber, metal = material(DYE, 0, 0.32), steel(0.2)
    turned([(0, -1.3), (0.1, -1.3), (0.1, -0.4), (0.14, -0.3), (0.14, 0.3), (0.1, 0.4), (0.1, 1.3), (0, 1.3)], metal, turn=(0, 90, 0))
    for way in (-1, 1):
        for at, radius, wide in ((0.66, 0.66, 0.24), (0.93, 0.48, 0.2)):
            turned([(0, -wide / 2), (radius - 0.05, -wide / 2), (radius, -wide / 2 + 0.05), (radius, wide / 2 - 0.05), (radius - 0.05, wide / 2), (0, wide / 2)], rubber, (way * at, 0, 0), (0, 90, 0))
            turned([(radius * 0.62, -wide / 2 - 0.012), (radius * 0.62, wide / 2 + 0.012), (radius * 0.5, wide / 2 + 0.012), (radius * 0.5, -wide / 2 - 0.012)], metal, (way * at, 0, 0), (0, 90, 0))
        turned([(0, -0.09), (0.17, -0.09), (0.2, -0.06), (0.2, 0.06), (0.17, 0.09), (0, 0.09)], metal, (way * 1.12, 0, 0), (0, 90, 0))
    return 28, -16, 16


def belt():
    """A champion's belt, whose plates take the colour."""
    leather = material("#1a1c26", 0, 0.45)
    ends = np.linspace(-1.25, 1.25, 31)
    for a, b in zip(ends, ends[1:]):
        points = [np.array((1.0 * np.sin(x), 0.62 * (1 - np.cos(x)) * 1.3)) for x in (a, b)]
        way = points[1] - points[0]
        block((np.hypot(*way) + 0.02, 0.07, 0.62), leather, (*(points[0] + points[1]) / 2, 0), (0, 0, np.degrees(np.arctan2(way[1], way[0]))), 0.01)
    for side in (-1, 1):
        x = side * 0.78
        turn = np.degrees(np.arctan2(0.806 * np.sin(x), np.cos(x)))
        at = (np.sin(x), 0.806 * (1 - np.cos(x)) - 0.07, 0)
        plate([circle(0.27)], 0.07, gold(), at, (0, 0, turn))
        plate([circle(0.19)], 0.1, material(DYE, 0.1, 0.25), at, (0, 0, turn))
    shield = [(-0.5, 0.56), (-0.2, 0.66), (0, 0.8), (0.2, 0.66), (0.5, 0.56), (0.64, 0.1), (0.5, -0.42), (0, -0.78), (-0.5, -0.42), (-0.64, 0.1)]
    plate([shield], 0.14, gold(), (0, -0.12, 0), edge=0.04)
    plate([[(x * 0.8, y * 0.8) for x, y in shield]], 0.08, material(DYE, 0.1, 0.25), (0, -0.19, 0))
    sign(STAR, 0.4, gold(0.15), (0, -0.26, 0.02), 0.1)
    return 0, -8


def crystal(points):
    """The hull around some points, with flat faces."""
    shape = bmesh.new()
    for point in points:
        shape.verts.new(point)
    bmesh.ops.convex_hull(shape, input=shape.verts)
    round_edges(thing(mesh_of(shape, False), material(DYE, 0.1, 0.12)), 0.02, 2)


def spire(height, radius, x, lean, sides=6, foot=-0.9):
    points = [(x + radius * 0.7 * np.cos(a), radius * 0.7 * np.sin(a), foot) for a in np.linspace(0, 2 * np.pi, sides, endpoint=False)]
    points += [(x + lean * 0.6 + radius * np.cos(a), radius * np.sin(a), foot + height * 0.6) for a in np.linspace(0, 2 * np.pi, sides, endpoint=False)]
    return points + [(x + lean, 0, foot + height)]


def stone():
    """Crystals on a metal base: the overdrive stone."""
    crystal(spire(2.0, 0.42, 0, 0.05))
    crystal(spire(1.35, 0.3, -0.42, -0.32))
    crystal(spire(1.2, 0.28, 0.42, 0.3))
    turned([(0, -1.12), (0.72, -1.12), (0.8, -1.05), (0.8, -0.92), (0.7, -0.82), (0, -0.82)], gold(), sides=8)
    return 20, -12


def shard():
    """A broken piece, on which the game writes where it comes from."""
    outline = [(-0.28, 1.0), (0.42, 0.68), (0.74, -0.2), (0.12, -1.0), (-0.62, -0.46), (-0.66, 0.42)]
    crystal([(x, 0.12, y) for x, y in outline] + [(x * 0.52, -0.3, y * 0.52) for x, y in outline] + [(x * 0.6, 0.3, y * 0.6) for x, y in outline])
    return 0, -4


def key():
    metal = material(DYE, 0.35, 0.2)
    plate([circle(0.46, 0, 0.58), circle(0.24, 0, 0.58)], 0.22, metal, edge=0.05)
    turned([(0, -1.05), (0.1, -1.05), (0.13, -1.0), (0.13, 0.1), (0.2, 0.12), (0.2, 0.2), (0, 0.2)], metal)
    for y, wide in ((-0.88, 0.42), (-0.58, 0.32)):
        block((wide, 0.16, 0.18), metal, (wide / 2, 0, y), edge=0.03)
    return 24, -6, -24


def case():
    """A loot case, whose shell takes the colour. On its seal, the game writes where it comes from."""
    shell, metal = material(DYE, 0, 0.3), steel(0.22)
    block((2.06, 0.8, 1.5), shell, (0, 0, 0), edge=0.13)
    plate([box(1.05, 0.77, corner=0.16)], 0.1, gold())
    for x in (-0.7, 0.7):
        block((0.2, 0.84, 1.54), metal, (x, 0, 0), edge=0.05)
        for z in (-0.64, 0.64):
            ball((0.1, 0.06, 0.1), gold(), (x, -0.43, z))
    wire([(-0.4, 0, 0.7), (-0.4, 0, 0.86), (-0.34, 0, 0.92), (0.34, 0, 0.92), (0.4, 0, 0.86), (0.4, 0, 0.7)], 0.07, metal)
    turned([(0.5, 0.0), (0.5, 0.1), (0.47, 0.13), (0.42, 0.13), (0.4, 0.08)], gold(0.15), (0, -0.36, 0.1), (90, 0, 0))
    turned([(0, 0.08), (0.41, 0.08)], material(INK, 0.2, 0.3), (0, -0.36, 0.1), (90, 0, 0))
    return 0, -6


def padlock():
    block((1.4, 0.6, 1.15), gold(), (0, 0, -0.4), edge=0.14)
    wire([(-0.45, 0, 0.1), *[(-0.45 * np.cos(a), 0, 0.45 + 0.5 * np.sin(a)) for a in np.linspace(0, np.pi, 16)], (0.45, 0, 0.1)], 0.13, steel(0.15))
    plate([circle(0.17, 0, 0.08)], 0.06, material(INK), (0, -0.3, -0.4))
    plate([[(-0.07, 0.02), (0.07, 0.02), (0.13, -0.34), (-0.13, -0.34)]], 0.06, material(INK), (0, -0.3, -0.4))
    return 24, -8


def ticket(color):
    def outline(wide, high, bite):
        side = [(wide + bite * np.cos(a) * 1.0, bite * np.sin(a)) for a in np.radians(np.linspace(270, 90, 14))]
        return [(-wide, -high), (wide, -high), *side, (wide, high), (-wide, high), *[(-x, -y) for x, y in side]]
    for k, (paint, lean) in enumerate(((material(color, 0.1, 0.3), 12), (material(color, 0.1, 0.28), -6))):
        at = (0, 0.2 - 0.2 * k, 0.2 - 0.26 * k)
        plate([outline(1.1, 0.58, 0.17)], 0.08, gold(), at, (0, lean, 0))
        plate([outline(1.03, 0.5, 0.2)], 0.1, paint, at, (0, lean, 0))
    for k in range(5):
        plate([circle(0.035, 0.5, -0.36 + 0.18 * k)], 0.13, material(CREAM), at, (0, lean, 0), 0.0)
    sign(STAR, 0.36, gold(0.15), np.add(at, (-0.22, -0.06, -0.03)), 0.1, (0, lean, 0))
    return 16, -8


def contract():
    plate([box(0.8, 1.05, corner=0.08)], 0.1, material("#7a3b1a", 0, 0.4), (0, 0.08, -0.02))
    plate([box(0.69, 0.92, corner=0.02)], 0.04, material(CREAM, 0, 0.6), (0, 0, -0.06), edge=0.005)
    block((0.52, 0.16, 0.2), steel(), (0, 0, 0.93), edge=0.04)
    for k, wide in enumerate((0.5, 0.5, 0.5, 0.3)):
        plate([box(wide, 0.045, wide - 0.5, 0.45 - 0.24 * k)], 0.02, material(IRON, 0, 0.6), (0, -0.025, 0), edge=0.002)
    turned([(0, 0.1), (0.2, 0.1), (0.24, 0.06), (0.26, 0)], material(RED, 0, 0.25), (0.34, -0.02, -0.62), (90, 0, 0), 9)
    sign(STAR, 0.13, gold(), (0.34, -0.13, -0.62), 0.04)
    return 22, -8


def manager(metal, is_woman):
    """The card that raises a manager's rank."""
    metal, ink = material(metal, 0.9, 0.25), material(INK, 0, 0.35)
    plate([box(0.8, 1.08, corner=0.12)], 0.14, metal, edge=0.035)
    plate([box(0.66, 0.74, 0, 0.2, 0.06)], 0.04, material("#dfe6f5", 0, 0.35), (0, -0.075, 0), edge=0.01)
    chest = circle(0.5, 0, -0.52, 24, 0, 180.001)
    plate([chest], 0.05, ink, (0, -0.1, 0), edge=0.01)
    plate([circle(0.25, 0, 0.24)], 0.05, ink, (0, -0.1, 0), edge=0.01)
    if is_woman:
        plate([circle(0.17, 0, 0.6)], 0.05, ink, (0, -0.1, 0), edge=0.01)
    else:
        plate([box(0.4, 0.06, 0, 0.4, 0.05)], 0.06, ink, (0, -0.1, 0), edge=0.01)
        plate([box(0.24, 0.2, 0, 0.54, 0.08)], 0.05, ink, (0, -0.1, 0), edge=0.01)
    for x in (-0.36, 0, 0.36):
        sign(STAR, 0.15, gold(0.15), (x, -0.1, -0.8), 0.08)
    return 24, -8


def medal(metal, color):
    cloth = material(color, 0, 0.5)
    for way in (-1, 1):
        plate([[(0.02 * way, 0.1), (0.55 * way, 0.1), (0.68 * way, -1.12), (0.42 * way, -0.92), (0.14 * way, -1.08)]], 0.06, cloth, (0, 0.1, 0))
    outline = [((0.8 if k % 2 else 0.72) * np.cos(a), 0.32 + (0.8 if k % 2 else 0.72) * np.sin(a)) for k, a in enumerate(np.linspace(0, 2 * np.pi, 32, endpoint=False))]
    plate([outline], 0.2, material(metal, 1.0, 0.22), edge=0.04)
    plate([circle(0.56, 0, 0.32)], 0.06, material(color, 0.2, 0.25), (0, -0.1, 0))
    sign(STAR, 0.42, material(metal, 1.0, 0.18), (0, -0.17, 0.31), 0.1)
    return 20, -6


def die():
    block((1.5, 1.5, 1.5), material(WHITE, 0, 0.22), edge=0.22)
    def pip(x, y, turn):
        way = Euler(np.radians(turn)).to_matrix()
        turned([(0, 0.02), (0.14, 0.02), (0.17, -0.02)], material(RED, 0, 0.25), way @ Vector((x, y, 0.75)), turn)
    for x, y in ((-0.4, -0.4), (0.4, 0.4), (0, 0), (-0.4, 0.4), (0.4, -0.4)):
        pip(x, y, (90, 0, 0))
    for x, y in ((-0.38, -0.38), (0.38, 0.38), (0, 0)):
        pip(x, y, (0, 0, 0))
    for x, y in ((-0.38, 0.38), (0.38, -0.38)):
        pip(x, y, (90, 0, 90))
    return -35, -28


def skill(draw):
    """A case for the special's training; its shell takes the colour."""
    return kit(INK, draw, DYE)


OBJECTS = {
    "IconGold": (coin, GOLD, "#d96c00", BRIGHT, STAR),
    "IconCurrencyAlliance": (coin, "#5aa2ff", "#0f4fc0", "#d4e8ff", LINKS),
    "IconCurrencyMic": (coin, "#d8dfec", "#4c5874", WHITE, MICROPHONE),
    "IconRespect": (coin, "#ff5a50", "#a00c1e", "#ffd8cc", FIST),
    "IconTalentResetToken": (coin, "#c08cff", "#5a22b0", "#f0e0ff", AGAIN),
    **{f"IconSpecial{'' if k == 1 else k}": (coin, metal, face, WHITE, STAR) for k, (metal, face) in enumerate(
        (("#ff6cc0", "#b0146c"), ("#48d8dc", "#0a6c7a"), ("#ffa050", "#b04c08"), ("#a8d850", "#46800c"), ("#7c90ff", "#2438b0"), ("#cc7cff", "#6a1ca8")), 1)},
    "IconCash": (money,),
    "IconStaminaSmall": (energy, "#ffc414"), "IconStaminaAlliance": (energy, "#1c8cff"),
    "IconXP": (token, BLUE, letters), "IconToken": (token, ORANGE, STAR), "IconTalentPoint": (token, PURPLE, CROSS), "IconLoyalty": (token, TEAL, TICK),
    "IconVIPPoints": (token, "#7a1fb8", CROWN),
    "LevelMat": (weights,), "RankMat": (belt,), "OverdriveMat": (stone,), "ShardBase": (shard,), "ShardKey": (key,), "LootBasicBase": (case,),
    "HealKit": (kit, GREEN, CROSS), "ReviveKit": (kit, RED, BOLT), "HealTeamKit": (kit, TEAL, CROSS), "ReviveTeamKit": (kit, "#a81c8c", BOLT),
    "SkillMatSmash1": (skill, FIST), "SkillSteal": (skill, UP),
    **{"Boost" + name: (can, color, draw) for name, color, draw in (
        ("Brawler", "#f0641a", UP), ("Wildcard", PURPLE, UP), ("Technical", GREEN, UP), ("Powerhouse", "#e02a20", UP), ("Highflyer", "#1890ea", UP),
        ("Showman", "#f0a814", UP), ("XP", BLUE, UP), ("Health", GREEN, HEART), ("Attack", RED, FIST), ("Super", PURPLE, BOLT), ("Cash", TEAL, NOTE))},
    "EnergyRefill1": (can, "#ffb80c", BOLT), "EnergyRefillAlliance": (can, "#1c8cff", BOLT), "VersusBoostBase": (can, DYE, STAR),
    "BundleGold": (parcel, RED, GOLD), "EventRewardBox8": (parcel, "#1c50d0", GOLD), "EventRewardBoxBase": (parcel, DYE, GOLD),
    "LootBasicLock": (padlock,), "GachaReroll": (die,), "MgrContractMat": (contract,),
    "SeasonPass": (ticket, RED), "VIPPass": (ticket, "#3338b8"),
    **{f"MgrRankUpMat{grade}{sex}": (manager, metal, bool(sex)) for grade, metal in enumerate((STEEL, GOLD, "#8a6cf0", "#40c4dc"), 1) for sex in ("", "F")},
    **{"Title" + name: (medal, metal, color) for name, metal, color in (
        ("Common", "#c3ccdc", "#5b6880"), ("Uncommon", "#a8e4ff", "#1c8cc8"), ("Rare", "#ffb070", "#d8520c"), ("Epic", "#d8a8ff", "#7a28c8"), ("Legend", "#ffc83c", "#c81c2c"))},
}
# The name of the second sprite, for objects which the game gives a colour
SHINES = {"LevelMat": "LevelMatShine", "RankMat": "RankMatShine", "OverdriveMat": "OverdriveMatShine", "SkillMatSmash1": "SkillMatSmashShine", "SkillSteal": "SkillStealShine",
          "LootBasicBase": "LootSeal", "VersusBoostBase": "VersusBoostOverlay", "EventRewardBoxBase": "EventRewardBoxOverlay", "ShardBase": None, "ShardKey": None}


# Pictures ---------------------------------------------------------------------------------------------------------------
def softbox(at, size, power, color):
    data = bpy.data.lights.new("light", "AREA")
    data.size, data.energy, data.color = size, power, color
    lamp = bpy.data.objects.new("light", data)
    lamp.location, lamp.rotation_euler = at, (-Vector(at)).to_track_quat("-Z", "Y").to_euler()
    bpy.context.collection.objects.link(lamp)


def studio():
    """The lamps of the vault: warm from the upper left, cool from the right, and an edge of light from behind."""
    softbox((-3.2, -4.5, 4.6), 2.6, 430, (1, 0.93, 0.82))
    softbox((4.6, -2.6, 1.0), 2.4, 170, (0.6, 0.76, 1))
    softbox((0, -5.5, -3.5), 3, 60, (0.75, 0.8, 1))
    for side in (-1, 1):
        softbox((3.4 * side, 3.4, 2.6), 2, 260, (0.9, 0.95, 1))
    world = bpy.context.scene.world = bpy.data.worlds.new("world")
    world.use_nodes = True
    nodes, links = world.node_tree.nodes, world.node_tree.links
    place, split, shades = (nodes.new("ShaderNode" + kind) for kind in ("TexCoord", "SeparateXYZ", "ValToRGB"))
    links.new(place.outputs["Generated"], split.inputs[0])
    links.new(split.outputs["Z"], shades.inputs[0])
    links.new(shades.outputs[0], nodes["Background"].inputs[0])
    for at, color in ((0.0, (0.2, 0.22, 0.32, 1)), (0.4, (0.7, 0.7, 0.74, 1)), (0.55, (1.25, 1.2, 1.12, 1)), (1.0, (0.6, 0.64, 0.74, 1))):
        stop = shades.color_ramp.elements[0] if at == 0 else shades.color_ramp.elements[1] if at == 1 else shades.color_ramp.elements.new(at)
        stop.position, stop.color = at, color


def posed(yaw, pitch, roll=0.0):
    """Turns everything and fits the camera to it."""
    turn = Matrix.Rotation(np.radians(-pitch), 4, "X") @ Matrix.Rotation(np.radians(roll), 4, "Y") @ Matrix.Rotation(np.radians(yaw), 4, "Z")
    scene, points = bpy.context.scene, []
    parts = [each for each in scene.objects if each.type != "LIGHT"]
    for each in parts:
        each.matrix_world = turn @ each.matrix_world
    bpy.context.view_layer.update()
    for each in parts:
        data = each.evaluated_get(bpy.context.evaluated_depsgraph_get()).to_mesh()
        points += [each.matrix_world @ corner.co for corner in data.vertices]
    points = np.array(points)
    low, high = points.min(0), points.max(0)
    middle = (low + high) / 2
    camera = scene.camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    camera.data.type, camera.data.ortho_scale = "ORTHO", max(high[0] - low[0], high[2] - low[2]) * 1.06
    camera.location, camera.rotation_euler = (middle[0], -12, middle[2]), (np.pi / 2, 0, 0)
    scene.collection.objects.link(camera)


def taken(size):
    """The picture of the scene, as numbers from 0 to 1."""
    scene = bpy.context.scene
    scene.render.engine, scene.cycles.samples, scene.cycles.seed = "CYCLES", SAMPLES, 1
    scene.cycles.use_denoising, scene.cycles.use_adaptive_sampling, scene.cycles.sample_clamp_indirect = False, False, 3
    scene.cycles.max_bounces = 5
    scene.render.film_transparent, scene.view_settings.view_transform = True, "Standard"
    scene.render.resolution_x = scene.render.resolution_y = size * FINE
    scene.render.image_settings.color_mode = "RGBA"
    scene.render.filepath = f"{bpy.app.tempdir}item.png"
    bpy.ops.render.render(write_still=True)
    fine = Image.open(scene.render.filepath).convert("RGBa")  # colours multiplied by alpha, as they must be to be mixed
    return np.asarray(fine.reduce(FINE).convert("RGBA")).astype(float) / 255


def outlined_in_dark(picture):
    """A soft dark edge, so that light things are seen on light areas, too."""
    edge = Image.fromarray(np.uint8(picture[..., 3] * 255)).filter(ImageFilter.MaxFilter(5)).filter(ImageFilter.GaussianBlur(1.6))
    below = np.asarray(edge) / 255 * 0.72
    alpha = picture[..., 3] + below * (1 - picture[..., 3])
    ink = np.array([int(INK[i:i + 2], 16) for i in (1, 3, 5)]) / 255
    color = picture[..., :3] * picture[..., 3:] + ink * (below * (1 - picture[..., 3]))[..., None]
    return np.dstack([color / np.maximum(alpha, 1e-4)[..., None], alpha])


def pictures_of(name):
    """The object's sprites, by name."""
    bpy.ops.wm.read_factory_settings(use_empty=True)
    make, *looks = OBJECTS[name]
    turn = make(*looks)
    studio()
    posed(*turn)
    plain = taken(SIZE * sprites.SCALE)
    found = {name: outlined_in_dark(plain)}
    if SHINES.get(name):
        for paint in bpy.data.materials:
            if paint.name.startswith(DYE):
                paint.node_tree.nodes["Principled BSDF"].inputs["Base Color"].default_value = (0, 0, 0, 1)
        undyed = taken(SIZE * sprites.SCALE)
        kept = undyed[..., :3].max(2) / np.maximum(plain[..., :3].max(2), 1e-3)
        found[SHINES[name]] = np.dstack([plain[..., :3], plain[..., 3] * np.clip(kept, 0, 1)])
    return {each: np.uint8(np.round(np.clip(picture, 0, 1) * 255)) for each, picture in found.items()}


def other_names():
    """Sprites that look like others, by name."""
    def numbered(prefix, target, numbers):
        return {f"{prefix}{i}": target for i in numbers}

    coins = ("IconGold", "IconCash", "IconCurrencyAlliance", "IconCurrencyMic", "IconRespect", "IconTalentResetToken", "IconToken", "IconTalentPoint",
             "IconSpecial", "IconSpecial2", "IconSpecial3", "IconSpecial4", "IconSpecial5", "IconSpecial6")
    return {
        "Check": "ItemNone", "MultiplierAlliance": "BoostXP", "KravixM": "TitleRare", "InstantRewardBox1": "EventRewardBox8",
        "VIPPassDisable": "VIPPass", "VIPPassPlus": "VIPPass", "VIPPassPremium": "VIPPass", "ItemBadgeKey": "LootBasicLock", "ItemBadgeReroll": "GachaReroll",
        "ItemBadgeOutfit": "TitleUncommon", "ItemBadgeAlliance": "IconLoyalty", "BonusHealth": "BoostHealth", "BonusDamage": "BoostAttack",
        **{name + "Small": name for name in coins},
        **numbered("LevelMatMisc", "LevelMat", range(1, 6)), **numbered("RankMatMisc", "RankMat", range(1, 7)), **numbered("RankMatAdvance", "RankMat", range(1, 7)),
        **{f"{kit}{i}": kit for kit in ("HealKit", "ReviveKit", "HealTeamKit", "ReviveTeamKit") for i in range(1, 5)},
        **{f"Boost{kind}{i}": f"Boost{kind}" for kind in ("XP", "Health", "Attack", "Super") for i in (1, 2)}, **numbered("BoostCash", "BoostCash", range(1, 10)),
        **numbered("EventRewardBox", "EventRewardBox8", range(9, 20)), **numbered("OverdriveMat", "OverdriveMat", range(0, 9)),
        **numbered("MgrContractMat", "MgrContractMat", range(1, 6)),
    }


def empty_place():
    canvas = sprites.Canvas(SIZE, SIZE)
    return canvas.line(canvas.rounded(8, 13), 4, sprites.STEEL, 0.5)


def main():
    asked = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    trial = asked.pop(0) if asked and "/" in asked[0] else None
    if asked and not trial:
        sprites.load("Items")
    sprites.sprite("ItemNone", empty_place())
    for name in asked or OBJECTS:
        for each, picture in pictures_of(name).items():
            sprites.SPRITES[each] = picture, [0] * 4, False
            if trial:
                Image.fromarray(picture).save(f"{trial}/{each}.png")
    if not trial:
        sprites.save("Items", other_names())


if __name__ == "__main__":
    main()
