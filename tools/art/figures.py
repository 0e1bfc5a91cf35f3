"""Makes content/characters/<Name>.glb for the rows of characters.py.
Run: blender -b --factory-startup -P tools/art/figures.py [-- Name ...]"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import bpy
import numpy as np

import body
import faces
import flex
import kit
import pictures
import skeleton
import surface
from characters import CAST, MANAGERS
from lively import rise
from skeleton import ARM, PALM, THUMB
from skin import DARK, PICTURE
from texels import shaded, spread, texels

OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/characters/")
# Every figure's picture is arranged alike: (x, y, width, height) from the bottom left, in pixels.
BOXES = {"Leg": (0, 0, 300, 364), "Arm": (600, 0, 212, 364), "Torso": (0, 364, 620, 340), "Sole": (620, 364, 202, 46), "Foot": (620, 410, 202, 294),
         "Head": (0, 704, 620, 320), "Hand": (620, 704, 202, 180), "Extra": (620, 884, 404, 140)}


MOST_TRIANGLES = 8000
AROUND = 9  # triangles among which the most usual colour is searched
WORN = ("hair", "braid", "beard", "hat", "horns")


def edge_lengths(field, joints, scale):
    """How long triangles' edges are: short on face, hands and hems, longer elsewhere."""
    face, palm = joints["Head"] + np.array([0, 0.07, 0.06]) * scale, joints["HandL"] + ARM * 0.1 * scale
    toes = joints["ToeL"]

    def size(points):
        head, hand = np.linalg.norm(points - face, axis=1), np.linalg.norm(points - palm, axis=1)
        shoulder = np.linalg.norm(points - joints["ArmL"], axis=1)
        length = np.minimum(0.036, 0.025 + 0.1 * np.maximum(shoulder / scale - 0.13, 0)) * scale
        length = np.where(head < 0.32 * scale, np.minimum(length, 0.028 * scale), length)
        length = np.minimum(length, 0.0118 * scale + 0.2 * np.maximum(head - 0.07 * scale, 0))
        length = np.minimum(length, 0.024 * scale + 0.3 * np.maximum(np.linalg.norm(points - toes, axis=1) - 0.08 * scale, 0))
        # near a hem, edges are shorter than the hem is thick
        length = np.minimum(length, 0.021 * scale + np.maximum(field.hem(points) - 0.015 * scale, 0))
        # only braids hang so far behind the body, and they need short edges
        length = np.where(points[:, 2] < -0.17 * scale, np.minimum(length, 0.02 * scale), length)
        length = np.minimum(length, 0.0135 * scale + 0.25 * np.maximum(hand - 0.1 * scale, 0))
        # close pictures show the outline of what sits on the head
        worn = np.min([near for part, near in field.part_distances(points).items() if part in WORN] or [np.full(len(points), 9)], axis=0)
        length = np.minimum(length, 0.0175 * scale + 0.5 * np.maximum(worn - 0.004 * scale, 0))
        finger = np.min([np.linalg.norm(points - end, axis=1) for end in field.ends], axis=0)
        return np.minimum(length, 0.0082 * scale + 0.12 * np.maximum(finger - 0.01 * scale, 0))

    return size


def within_budget(points, quads, size, triangles):
    """The same lengths, stretched so that the whole figure has about that many triangles."""
    a, b, c, d = points[quads].transpose(1, 0, 2)
    area = np.linalg.norm(np.cross(c - a, d - b), axis=1) / 2
    expected = 2 * 1.8 * (area / size((a + c) / 2) ** 2).sum()  # 1.8 was found by trying
    return lambda places: size(places) * (expected / triangles) ** 0.5


def bind(item, joints, scale):
    """Weights by the heat that each bone gives off; four joints a vertex at most."""
    armature = bpy.data.objects.new("bones", bpy.data.armatures.new("bones"))
    bpy.context.collection.objects.link(armature)
    bpy.context.view_layer.objects.active = armature
    bpy.ops.object.mode_set(mode="EDIT")
    ends = {"Head": (0, 0.2, 0), "FingerTips": ARM * 0.045, "Thumb": ARM * 0.06 + (0, 0, 0.03), "Toe": (0, 0, 0.07)}
    tails = {"Hips": "Spine", "Spine": "Chest", "Chest": "Neck", "Neck": "Head", "Shoulder": "Arm", "Arm": "Forearm", "Forearm": "Hand",
             "Hand": "Fingers", "Fingers": "FingerTips", "Thigh": "Shin", "Shin": "Foot", "Foot": "Toe"}
    for name in skeleton.NAMES[1:]:
        bone = armature.data.edit_bones.new(name)
        kind, side = (name[:-1], name[-1]) if name[-1] in "LR" else (name, "")
        bone.head = joints[name]
        mirror = (-1, 1, 1) if side == "R" else (1, 1, 1)
        bone.tail = joints[tails[kind] + side] if kind in tails else joints[name] + np.array(ends[kind]) * mirror * scale
        if kind == "Chest":
            bone.tail = joints["Chest"] + (joints["Neck"] - joints["Chest"]) * 0.8
    bpy.ops.object.mode_set(mode="OBJECT")
    item.select_set(True)
    armature.select_set(True)
    bpy.ops.object.parent_set(type="ARMATURE_AUTO")
    weights = np.zeros((len(item.data.vertices), len(skeleton.JOINTS)))
    order = [skeleton.JOINTS.index(group.name) for group in item.vertex_groups]
    for vertex in item.data.vertices:
        for group in vertex.groups:
            weights[vertex.index, order[group.group]] = group.weight
    bpy.data.objects.remove(armature)
    if (weights.sum(1) < 1e-3).any():
        raise SystemExit(f"{(weights.sum(1) < 1e-3).sum()} vertices have no bone")
    return weights


# Parts that don't bend follow one joint, or the same mixture of joints everywhere; "S" stands for the side.
STIFF = {"hat": {"Head": 1}, "hair": {"Head": 1}, "beard": {"Head": 1}, "crest": {"Head": 1}, "pads": {"ArmCapS": 1}, "flares": {"ShinS": 1}, "cuffs": {"ShinS": 1}}


def shoulders(weights, points, field, joints, scale):
    """Heat leaves the cap of a shoulder to the trunk, where it would collapse below a raised arm. Skin that is nearer to the
    arm than to the trunk follows the arm here, and does so in steps: half of its swing, all of it, and at last its twist."""
    near = field.part_distances(points)
    arm, trunk, fur = (np.min([near.get(part, np.full(len(points), 9)) for part in parts], axis=0)
                       for parts in (("arm", "forearm", "hand", "tape", "elbowpad"), ("torso", "neck", "hips"), ("collar",)))
    # fur around the neck lies on the shoulders, and lets the arms move below it
    swung = rise((trunk - arm) / scale, -0.06, 0.04) * rise((fur - np.minimum(arm, trunk)) / scale, -0.03, 0)
    wholly = rise((trunk - arm) / scale, -0.01, 0.1)
    trunks, arms = ([skeleton.JOINTS.index(name) for name in names] for names in (("Chest", "ShoulderL", "ShoulderR"), ("ArmL", "ArmR")))
    both = weights[:, trunks + arms].sum(1)
    weights[:, arms] = 0
    weights[:, trunks] *= ((1 - swung) * both / np.maximum(weights[:, trunks].sum(1), 1e-6))[:, None]
    for side, here in (("L", points[:, 0] >= 0), ("R", points[:, 0] < 0)):
        twisted = rise((points - joints["Arm" + side]) @ skeleton.along("Arm" + side) / scale, 0.05, 0.24)
        for joint, share in (("ArmCap", 1 - wholly), ("ArmTop", wholly * (1 - twisted)), ("Arm", wholly * twisted)):
            weights[here, skeleton.JOINTS.index(joint + side)] = (both * swung * share)[here]


def waist(weights, points, joints, scale):
    """Thighs move nothing above the hips, or a bent leg would pull down the belt."""
    thighs, hips = [skeleton.JOINTS.index("Thigh" + side) for side in "LR"], skeleton.JOINTS.index("Hips")
    kept = rise((points[:, 1] - joints["Hips"][1]) / scale, 0.025, -0.05)
    weights[:, hips] += weights[:, thighs].sum(1) * (1 - kept)
    weights[:, thighs] *= kept[:, None]


def stiffen(weights, points, field, joints, scale):
    parts = field.part_distances(points)
    nearest = np.array(list(parts))[np.argmin(list(parts.values()), axis=0)]
    for part, shares in STIFF.items():
        for side, here in (("L", points[:, 0] >= 0), ("R", points[:, 0] < 0)):
            chosen = (nearest == part) & here
            weights[chosen] = 0
            for joint, share in shares.items():
                weights[chosen, skeleton.JOINTS.index(joint[:-1] + side if joint[-1] == "S" else joint)] = share
    grip(weights, points, nearest, joints, scale)
    drape(weights, points, nearest, joints, scale)
    # A braid swings with the head at its top and lies on the chest's motion further down.
    chosen = nearest == "braid"
    share = np.clip((joints["Head"][1] + 0.05 - points[chosen, 1]) / 0.3, 0, 0.8)
    weights[chosen] = 0
    weights[chosen, skeleton.JOINTS.index("Head")], weights[chosen, skeleton.JOINTS.index("Chest")] = 1 - share, share


def drape(weights, points, nearest, joints, scale):
    """A kilt lies on the thighs, and hangs down between them and behind them."""
    chosen = nearest == "kilt"
    x, y, z = points[chosen].T / scale
    thigh = joints["ThighL"] / scale
    left = np.clip(0.5 + x / (1.6 * thigh[0]), 0, 1)
    down = np.clip((joints["Hips"][1] / scale + 0.02 - y) / 0.2, 0, 1)
    between = np.clip(1 - abs(x) / thigh[0], 0, 1)
    behind = np.clip(0.5 - z / 0.1, 0, 1)
    share = down * (0.95 - 0.5 * between) * (1 - 0.35 * behind)
    weights[chosen] = 0
    for joint, part in (("Hips", 1 - share), ("ThighL", share * left), ("ThighR", share * (1 - left))):
        weights[chosen, skeleton.JOINTS.index(joint)] = part


def grip(weights, points, nearest, joints, scale):
    """Fingers bend at their knuckles and nowhere else, or no hand would close to a fist."""
    chosen = np.isin(nearest, ("hand", "tape", "forearm"))
    q = (points[chosen] * np.where(points[chosen, :1] < 0, (-1, 1, 1), 1) - joints["HandL"]) / scale
    out, side, palm = (q @ axis for axis in (ARM, THUMB, PALM))
    there = np.flatnonzero(chosen)[out > -0.045]
    out, side, palm = (values[out > -0.045] for values in (out, side, palm))

    knuckle, middle = ((joints[name] - joints["HandL"]) @ ARM / scale for name in ("FingersL", "FingerTipsL"))
    base = (joints["ThumbL"] - joints["HandL"]) / scale
    along, size = (out - base @ ARM) * 0.78 + (side - base @ THUMB) * 0.62, base @ ARM / 0.03
    # the line between thumb and forefinger
    border = np.interp(out / size, (0.02, 0.05, 0.066, 0.112, 0.12), (0.024, 0.036, 0.046, 0.05, 0.08)) * size
    thumb = rise(along, -0.004, 0.022) * rise(side, border - 0.004, border + 0.004)
    fingers, tips = rise(out, knuckle - 0.009, knuckle + 0.007) * (1 - thumb), rise(out, middle - 0.006, middle + 0.006) * (1 - thumb)
    hand = rise(out, -0.04, 0.012)
    shares = {"Forearm": 1 - hand, "Hand": hand * (1 - thumb) - fingers, "Fingers": fingers - tips, "FingerTips": tips, "Thumb": hand * thumb}
    weights[there] = 0
    for left, name in ((True, "L"), (False, "R")):
        here = (points[there, 0] >= 0) == left
        for joint, share in shares.items():
            weights[there[here], skeleton.JOINTS.index(joint + name)] = share[here]


def strongest(weights):
    joints = np.argsort(-weights, axis=1, kind="stable")[:, :4]
    values = np.take_along_axis(weights, joints, 1)
    values[values < 0.02] = 0
    joints[values == 0] = 0
    return joints, values / values.sum(1)[:, None]


def unsmear(uvs, corners, points, picture):
    """Triangles of the trunk that have hardly any room on the picture would smear the hem beside them over the shoulder. They take
    the most usual colour of those around, farther out if possible."""
    x, y, width, height = BOXES["Torso"]
    at = uvs.mean(1) * PICTURE
    trunk = np.flatnonzero((at >= (x, y)).all(1) & (at < (x + width, y + height)).all(1))
    corners, all_uvs, uvs = corners[trunk], uvs, uvs[trunk].copy()
    a, b, c = (points[corners[:, k]] for k in range(3))
    sizes = np.linalg.norm(np.cross(b - a, c - a), axis=1)
    ab, ac = uvs[:, 1] - uvs[:, 0], uvs[:, 2] - uvs[:, 0]
    room = abs(ab[:, 0] * ac[:, 1] - ab[:, 1] * ac[:, 0]) / sizes
    squeezed = room < 0.16 * np.median(room)
    free = np.flatnonzero(~np.isin(corners, corners[squeezed]).any(1))
    middle, ends = (a + b + c) / 3, points[corners[free]].mean(1)
    for triangle in np.flatnonzero(squeezed):
        here = middle[triangle]
        inwards = (ends[:, 0] * here[0] < 0) | (abs(ends[:, 0]) < abs(here[0]))
        near = free[np.argsort(np.linalg.norm(ends - here, axis=1) + 0.04 * inwards, kind="stable")[:AROUND]]
        u, v = np.clip(uvs[near].mean(1) * PICTURE, 0, PICTURE - 1).astype(int).T
        colors = picture[PICTURE - 1 - v, u]
        uvs[triangle] = uvs[near[np.argmin(abs(colors - np.median(colors, axis=0)).sum(1))]].mean(0)
    all_uvs[trunk] = uvs
    return all_uvs


def unfold(u, v, corners):
    """Draws a label smooth where it lies in folds, such as below fur or pads: triangles there would show the colours of others.
    The label is closed: its left and right edges meet."""
    used, ids = np.unique(corners, return_inverse=True)
    ids, places = ids.reshape(corners.shape), np.zeros((len(used), 2))
    places[ids] = np.stack([u, v], -1)
    a, b = np.concatenate([ids[:, pair] for pair in ((0, 1), (1, 2), (2, 0), (1, 0), (2, 1), (0, 2))]).T

    def between(start, end):
        way = end - start
        way[:, 0] -= np.round(way[:, 0])
        return way

    for _ in range(400):
        ab, ac = (between(places[ids[:, 0]], places[ids[:, k]]) for k in (1, 2))
        area = ab[:, 0] * ac[:, 1] - ab[:, 1] * ac[:, 0]
        folded = area * np.sign(np.median(area)) < 1e-7
        if not folded.any():
            break
        near = np.zeros(len(used))
        near[ids[folded]] = 1
        near = np.minimum(near + np.bincount(a, near[b], len(used)), 1)  # and their neighbours
        way, count = between(places[a], places[b]), np.bincount(a, minlength=len(used))
        places += 0.6 * near[:, None] * np.stack([np.bincount(a, way[:, k], len(used)) / count for k in (0, 1)], 1)
    middle = np.stack([u.mean(1), v.mean(1)], 1)
    smooth = np.stack([middle + between(middle, places[ids[:, k]]) for k in range(3)], 1)
    return smooth[..., 0], smooth[..., 1]


def unwrap(item, field, joints, scale):
    """Rolls each part of the body off like a label: u runs around it, v along it. Returns uvs by triangle and corner."""
    corners = np.array([polygon.vertices for polygon in item.data.polygons])
    points = np.array([vertex.co for vertex in item.data.vertices])
    centers = points[corners].mean(1)
    left = np.stack([abs(centers[:, 0]), centers[:, 1], centers[:, 2]], 1)
    near = field.part_distances(left)
    extra = np.min([near.pop(part) for part in ("braid", "hat") if part in near] or [np.full(len(left), 9)], axis=0)
    extra = extra < np.min(list(near.values()), axis=0)
    limb = np.min([near.pop(part) for part in ("arm", "forearm", "hand", "tape", "elbowpad", "pads") if part in near], axis=0) < np.min(list(near.values()), axis=0)
    hand = limb & ((left - joints["HandL"]) @ ARM > 0.004 * scale)
    arm = limb & ~hand
    limb &= ~extra
    head = ~extra & (left[:, 1] > joints["Head"][1] - 0.015 * scale - 0.3 * np.minimum(left[:, 2], 0)) & ~limb
    # A throat lies behind the chin, seen from the middle of the head, and broad shoulders reach as high as the chin.
    trunk = np.minimum(near["neck"], near["torso"]) <= np.min(list(near.values()), axis=0)
    chin = (near["head"] <= np.min(list(near.values()), axis=0)) & (left[:, 2] > 0)
    head = (head | chin) & ~trunk
    around = field.part_distances(points * np.where(points[:, :1] < 0, (-1, 1, 1), 1))
    neck = rise((around["torso"] - around["neck"]) / scale, -0.01, 0.01)  # how far each point belongs to the neck
    if "beard" in near:  # a beard hangs in front of the neck, which has its own place on the picture
        head |= (near["beard"] <= np.min(list(near.values()), axis=0)) & ~extra
    low = left[:, 1] < joints["FootL"][1] + 0.035 * scale
    sole = points[corners][..., 1].max(1) < 0.004 * scale
    foot = low & ~sole
    crotch = joints["ThighL"][1] - 0.085 * scale
    dark = field.dark(left) & ~arm & ~hand & ~extra
    kilted = near.get("kilt", np.full(len(left), 9)) <= np.min(list(near.values()), axis=0)
    a, b, c = points[corners].transpose(1, 0, 2)
    normals = np.cross(b - a, c - a)
    # what looks outwards inside a kilt is a leg that touches it
    kilted &= ~(dark & (((centers - joints["Hips"]) * (1, 0, 1) * normals).sum(1) > 0))
    dark &= kilted
    leg = (left[:, 1] < crotch + 0.35 * left[:, 0]) & ~low & ~arm & ~hand & ~extra & ~dark
    torso = ~(hand | head | arm | low | leg | extra | dark)
    uvs = np.zeros((len(corners), 3, 2))

    def roll(name, chosen, origin, axis, middle, column=0, ends=0.0):
        """`middle` is what lies in the centre of the label; `ends` gives room to the surfaces that close the part."""
        side = np.cross(axis, middle)
        q, center = points[corners[chosen]] - origin, centers[chosen] - origin
        turn = np.arctan2(center @ side, center @ middle)[:, None]
        cos, sin = np.cos(turn), np.sin(turn)
        forward, sideways = (q @ middle) * cos + (q @ side) * sin, (q @ side) * cos - (q @ middle) * sin
        u = (turn + np.arctan2(sideways, np.maximum(forward, 0.002))) / (2 * np.pi)
        # Toes are far from the axis and need room. A face gets more room than the back of the head.
        u = u + {"Foot": 0.11, "Head": 0.08}.get(name, 0) * np.sin(2 * np.pi * u)
        along, radius = q @ axis, np.hypot(forward, sideways)
        if name == "Leg" and dark.any():  # cloth has this place on the picture; legs below it show the skin next to its hem
            hem = points[corners[dark]][..., 1].min() - 0.045 * scale
            along = np.where(kilted[chosen][:, None] | (along < hem), along, hem + 0.1 * (along - hem))
        if name == "Torso":  # the neck widens again towards the head, and would be rolled over itself
            radius -= neck[corners[chosen]] * np.maximum(radius - 0.05 * scale, 0)
        if name == "Head":
            v = np.arctan2(along, radius * 0.8)
        else:
            middle_of, half = (along.max() + along.min()) / 2, np.ptp(along) / 2
            v = along + ends * (radius.max() - radius) * np.clip(1.5 * (along - middle_of) / half, -1, 1) ** 3
        v = (v - v.min()) / np.ptp(v)
        x, y, width, height = BOXES[name]
        if name in ("Torso", "Arm"):
            u, v = unfold(u, v, corners[chosen])
        u = np.clip(u, -0.54, 0.54)  # a large triangle at the label's edge would reach into the next label
        uvs[chosen] = np.stack([x + width * (column + 0.5 + u * 0.86), y + 4 + v * (height - 8)], -1) / PICTURE

    def mirrored(vector, sign):
        return np.asarray(vector, float) * (sign, 1, 1)

    roll("Head", head, joints["Head"] + np.array([0, 0.09, 0]) * scale, np.array([0, 1.0, 0]), np.array([0, 0, 1.0]))
    roll("Torso", torso, joints["Chest"] * (0, 1, 1), np.array([0, 1.0, 0]), np.array([0, 0, 1.0]), ends=0.9)
    for column, sign in ((0, 1), (1, -1)):
        here = centers[:, 0] * sign > 0
        out = mirrored((0.766, 0.643, 0), sign)
        roll("Arm", arm & here, mirrored(joints["ArmL"], sign), -mirrored(ARM, sign), out, column)
        roll("Hand", hand & here, mirrored(joints["HandL"], sign), -mirrored(ARM, sign), out, column)
        roll("Leg", leg & here, mirrored((joints["ShinL"][0], 0, 0), sign), np.array([0, 1.0, 0]), mirrored((1, 0, 0), sign), column)
        roll("Foot", foot & here, mirrored(joints["FootL"] * (1, 0, 1), sign), np.array([0, 1.0, 0]), np.array([0, 0, 1.0]), column, 0.8)
        under = points[corners[sole & here]] - mirrored(joints["FootL"], sign)  # soles are seen from below
        x, y, width, height = BOXES["Sole"]
        uvs[sole & here] = np.stack([x + width * (column + 0.3) + under[..., 2] / scale * 480, y + height / 2 + under[..., 0] / scale * 300], -1) / PICTURE
    x, y, width, height = DARK
    uvs[dark] = np.add((x + width / 2, y + height / 2), ((0, 0), (1, 0), (0, 1))) / PICTURE
    if extra.any():
        roll("Extra", extra, centers[extra].mean(0) * (0, 1, 1), np.array([0, 1.0, 0]), np.array([0, 0, -1.0]), ends=0.8)
    return uvs, corners


def paint(field, joints, scale, row, uvs, corners, points):
    position, covered = texels(uvs, corners, points, (PICTURE, PICTURE))
    at = field.project(position[covered])
    picture = np.zeros((PICTURE, PICTURE, 3), np.float32)
    picture[covered] = kit.colors(kit.Surface(at, field.part_distances(at), joints, scale, row), row)
    picture = spread(picture, covered, 8)
    if field.dark(points).any():
        x, y, width, height = DARK
        inside = picture[y:y + height, x:x + width]
        pictures.paint(inside, row["kilt"]["color"], np.ones((height, width)))
        # the inside of the kilt, which is in the shade
        pictures.paint(inside, row["kilt"]["trim"], np.full((height, width), 0.6))

    half = PICTURE // 2  # light and shade are soft: half the resolution is plenty
    position, covered = texels(uvs, corners, points, (half, half))
    at = field.project(position[covered])
    shade = np.ones((half, half, 3), np.float32)
    shade[covered] = shaded(field, at, joints, scale)
    shade = spread(shade, covered, 6).repeat(2, 0).repeat(2, 1)
    for axis in (0, 1):
        shade = (np.roll(shade, 1, axis) + 2 * shade + np.roll(shade, -1, axis)) / 4
    return np.clip(picture * shade, 0, 1)[::-1]


# Shadows below the nose and below the chin: place from the head's joint, size, and how much of the shade is removed
SHADED = ((((0, 0.058, 0.1), (0.03, 0.02, 0.06)), 1.0), (((0, -0.002, 0.085), (0.05, 0.03, 0.05)), 0.6))


def facing(field, points, joints, scale, row):
    """The normals. Below a nose and a chin they look ahead, not down: their shade would look like a beard."""
    small = (points[:, 1] > joints["Head"][1]) | (np.linalg.norm(abs(points) * (1, 1, 0) + (0, 0, 1) * points - joints["FingersL"], axis=1) < 0.17 * scale)
    normals = np.where(small[:, None], field.gradient(points, 0.006), flex.facing(field, points))
    if "beard" in row:
        return normals
    for (place, reach), share in SHADED:
        away = np.linalg.norm(((points - joints["Head"]) / scale - place) / reach, axis=1)
        below = share * np.clip(1.6 - away, 0, 1)[:, None]
        turned = normals * (1 - below) + (normals * (1, 0, 1) + (0, 0, 0.3)) * below
        normals = np.where(below > 0, turned / np.linalg.norm(turned, axis=1)[:, None], normals)
    return normals


def make(name, row):
    field, joints, scale = body.build(row)
    points, quads = surface.extract(field, (0, -0.03, -0.5), (1.25, row["height"] + 0.35, 0.5))
    for triangles in (7600, 7300, 7000):
        bm = surface.remesh(field, points, quads, within_budget(points, quads, edge_lengths(field, joints, scale), triangles))
        if len(bm.faces) <= MOST_TRIANGLES:
            break
    mesh = bpy.data.meshes.new(name)
    bm.to_mesh(mesh)
    item = bpy.data.objects.new(name, mesh)
    bpy.context.collection.objects.link(item)
    weights = bind(item, joints, scale)
    points = np.array([vertex.co for vertex in mesh.vertices])
    shoulders(weights, points, field, joints, scale)
    waist(weights, points, joints, scale)
    stiffen(weights, points, field, joints, scale)
    uvs, corners = unwrap(item, field, joints, scale)
    picture = paint(field, joints, scale, row, uvs, corners, points)
    uvs = unsmear(uvs, corners, points, picture)

    # One vertex for each corner with a different place on the picture.
    uvs[..., 1] = 1 - uvs[..., 1]
    keys = np.concatenate([corners.reshape(-1, 1), np.round(uvs.reshape(-1, 2) * 8192)], 1)
    _, first, triangles = np.unique(keys, axis=0, return_index=True, return_inverse=True)
    source = corners.ravel()[first]
    bones, shares = strongest(weights)
    normals = facing(field, points, joints, scale, row)
    changes = flex.packed(*flex.fit(points, normals, corners, bones, shares, joints, row))
    quality = next(q for q in (82, 76, 70, 64) if len(pictures.jpeg(picture, q)) < 190_000 or q == 64)  # patterned clothes need a lower quality to stay below this size
    faces.save(name, row, field, joints, scale, pictures.jpeg(picture, quality), points[source], normals[source], uvs.reshape(-1, 2)[first],
               triangles.reshape(-1, 3), bones[source], shares[source], changes[source])
    size = os.path.getsize(OUT + name + ".glb") // 1024
    print(f"{name}: {len(corners)} triangles, {len(source)} vertices, {size} KB, hips at {joints['Hips'][1]:.3f} m")
    if os.environ.get("PICTURE"):
        open(os.environ["PICTURE"], "wb").write(pictures.jpeg(picture))


def main():
    chosen = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else list(CAST)
    for name in chosen:
        bpy.ops.wm.read_factory_settings(use_empty=True)
        make(name, (CAST | MANAGERS)[name])


main()
