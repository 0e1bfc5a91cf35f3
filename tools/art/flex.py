"""How the skin around a shoulder changes its shape when the arm moves: muscles bulge, and armpits fold and open. Joints alone
would let the shoulder collapse. For many directions of the arm, the body is modelled anew with the arm there, and the skin is
laid on it. The figure's file then has a few changes of shape, each of which the arm brings out as far as it points in one
direction. The game computes the same (src/engine/render/models/Flex.h)."""
import numpy as np

import body
from person import Person
from skeleton import ARM, JOINTS, NAMES, along, skinned
from skin import Build
from turns import share_of, unit

# Where the left arm points when each change is full, seen from the joint above it
TOWARDS = np.array([unit(np.array(way, float)) for way in (
    (0.2, -0.1, 1), (1, 0.05, 0), (0.35, 1, 0.1), (-0.65, -0.3, 0.7), (0.45, -0.35, -0.8), (-0.1, -1, 0.1), (0.1, 0.6, 0.75), (0.85, -0.1, 0.65))])
WIDTH = 0.62  # how far around its direction a change is still brought out
# Where the arm points in the poses that are modelled, seen from the chest
POSES = [unit(np.array(way, float)) for way in (
    (0.17, -0.98, 0.02), (0.35, -0.9, -0.25), (0.2, -0.9, 0.35), (0.71, -0.71, 0.02), (0.5, -0.7, 0.5), (0.1, -0.7, 0.7), (-0.3, -0.7, 0.65),
    (0.4, -0.6, -0.7), (0.75, -0.45, -0.5), (0.95, -0.3, 0.1), (1, 0, 0), (0.9, 0, -0.45), (0.55, -0.15, -0.8), (0.7, 0, 0.7), (0.12, 0, 1), (0.4, -0.3, 0.85),
    (-0.45, -0.2, 0.85), (-0.75, -0.1, 0.7), (-0.6, -0.45, 0.7), (0.85, 0.5, 0), (0.6, 0.5, 0.6), (0.1, 0.6, 0.8), (0.6, 0.8, 0), (0.2, 0.98, 0.05), (0.1, 0.9, 0.4), (0.5, 0.85, -0.2))]
ROUNDS = 80
REACH, TURN = 0.2, 2.0  # the greatest move in metres, and the greatest change of a normal
NUMBERS = 511  # the largest number that ten bits with a sign can hold


def posed(joints, way):
    """Rotations and places of all joints, seen from the resting chest, when the left arm points there as in clips."""
    person = Person(Build(joints), {})
    person.trunk(*person.stand())
    reach = 0.96 * sum(person.lengths("ArmL", "ForearmL", "HandL"))
    for side in "LR":
        person.arm(side, person.place["Chest"] + (joints["Arm" + side] - joints["Chest"] + way * reach) * (1 if side == "L" else -1, 1, 1))
    back = person.world["Chest"].T
    for side in "LR":
        for name in ("Thigh", "Shin", "Foot", "Toe"):
            person.put(name + side, person.world["Hips"])
    return {name: back @ person.world[name] for name in NAMES}, {name: joints["Chest"] + back @ (person.place[name] - person.place["Chest"]) for name in NAMES}


def brought_out(direction):
    """How far the left arm brings out each change when it points there."""
    return np.exp(-((TOWARDS - direction) ** 2).sum(-1) / (2 * WIDTH ** 2))


def free(points, field, joints, scale):
    """Which points of the left half may leave the places to which the joints take them."""
    near = field.part_distances(points)
    nearest = np.array(list(near))[np.argmin(list(near.values()), axis=0)]
    away = np.linalg.norm((points - joints["ArmL"]) * (1, 0.8, 1), axis=1)
    share = (points - joints["ArmL"]) @ ARM / np.linalg.norm(joints["ForearmL"] - joints["ArmL"])
    return np.isin(nearest, ("torso", "arm", "neck")) & (away < 0.36 * scale) & (share < 0.8) & (points[:, 0] > 0.03 * scale) & (points[:, 1] < joints["Head"][1] - 0.02 * scale)


def facing(field, points):
    """The normals of a body. Finer shapes than its triangles are painted, or they would look like stains."""
    return field.gradient(points, 0.012)


class Skin:
    """Points that keep the lengths of the edges between them as far as they can."""

    def __init__(self, points, triangles, loose):
        pairs = np.unique(np.sort(triangles[:, [0, 1, 1, 2, 2, 0]].reshape(-1, 2), axis=1), axis=0)
        pairs = np.concatenate([pairs, pairs[:, ::-1]])
        self.a, self.b = pairs[np.argsort(pairs[:, 0], kind="stable")].T
        self.first = np.flatnonzero(np.r_[True, self.a[1:] != self.a[:-1]])
        self.own, self.count = self.a[self.first], np.diff(np.r_[self.first, len(self.a)])[:, None]
        self.edges, self.moves = points[self.a] - points[self.b], loose[self.own]

    def lay(self, points, field):
        """Lays the loose points on the field's surface."""
        points, turns = points.copy(), np.tile(np.eye(3), (len(points), 1, 1))
        here = self.own[self.moves]
        for turn in range(ROUNDS):
            u, _, v = np.linalg.svd(np.add.reduceat(self.edges[:, :, None] * (points[self.a] - points[self.b])[:, None], self.first, 0))
            v[:, 2] *= np.sign(np.linalg.det(u @ v))[:, None]
            turns[self.own] = (u @ v).transpose(0, 2, 1)
            goals = points[self.b] + np.einsum("nij,nj->ni", turns[self.a] + turns[self.b], self.edges) / 2
            points[here] = (np.add.reduceat(goals, self.first, 0) / self.count)[self.moves]
            if turn % 3 == 2 or turn > ROUNDS - 4:
                points[here] = field.project(points[here])
        return points


def fit(points, normals, triangles, bones, weights, joints, row):
    """For each point and each of TOWARDS, how far the change moves it and its normal: two arrays (points, changes, 3)."""
    field, _, scale = body.build(row)
    left = points[:, 0] > -1e-5
    loose = left & free(points, field, joints, scale)
    skin, here = Skin(points, triangles[left[triangles].all(1)], loose), np.flatnonzero(loose)
    amounts, moved, turned = [brought_out(ARM)], [np.zeros((len(here), 3))], [np.zeros((len(here), 3))]
    for way in POSES:
        world, place = posed(joints, way)
        swing = world["ShoulderL"].T @ world["ArmL"]
        start = skinned(points, bones, weights, world, place, joints)
        shape, _, _ = body.build(row, (world["ShoulderL"] @ share_of(swing, ARM, 1, 0.5), place["ArmL"]))
        ends = skin.lay(start, shape)[here]
        # what brings the points there, if it is added before the joints move them
        no_place = dict.fromkeys(NAMES, np.zeros(3))
        blend = np.stack([skinned(np.tile(axis, (len(here), 1)), bones[here], weights[here], world, no_place, no_place) for axis in np.eye(3)], 2)
        back = np.linalg.solve(blend.transpose(0, 2, 1) @ blend + 0.05 * np.eye(3), blend.transpose(0, 2, 1))
        out = np.einsum("nij,nj->ni", back, facing(shape, ends))
        amounts.append(brought_out(swing @ ARM))
        moved.append(np.einsum("nij,nj->ni", back, ends - start[here]))
        turned.append(out / np.linalg.norm(out, axis=1)[:, None] - normals[here])
    amounts, certain = np.array(amounts), np.r_[6, np.ones(len(POSES))][:, None]  # at rest, nothing may change
    solve = np.linalg.solve(amounts.T @ (certain * amounts) + 0.03 * np.eye(len(TOWARDS)), (certain * amounts).T)
    moves, turns = np.zeros((2, len(points), len(TOWARDS), 3))
    border = skin_border(skin, loose)[here, None, None]
    moves[here], turns[here] = (np.einsum("ks,snc->nkc", solve, np.array(values)) * border for values in (moved, turned))
    places = {tuple(place): vertex for vertex, place in enumerate(np.round(points * 1e5).astype(int).tolist())}
    for vertex in here:
        x, y, z = np.round(points[vertex] * 1e5).astype(int).tolist()
        other = places[-x, y, z]
        moves[other], turns[other] = (values[vertex] * (-1, 1, 1) for values in (moves, turns))
    return moves, turns


def skin_border(skin, loose):
    """Fades the changes out towards the points that don't move."""
    share = loose.astype(float)
    for _ in range(2):
        share[skin.own] = np.minimum(share[skin.own], (np.add.reduceat(share[skin.b], skin.first) / skin.count[:, 0]) * 0.5 + 0.5 * share[skin.own])
    return share


def packed(moves, turns):
    """The changes as the file has them: for each of TOWARDS, a number for the move and one for the turn of the normal, with ten
    bits for each direction. The highest bits of the first number say which of LIMBS brings the changes out."""
    whole = np.stack([moves / REACH, turns / TURN], 2).reshape(len(moves), -1, 3)
    whole = np.clip(np.round(whole * NUMBERS), -NUMBERS, NUMBERS).astype(np.int64) & 0x3ff
    numbers = whole[..., 0] | whole[..., 1] << 10 | whole[..., 2] << 20
    return numbers.astype(np.uint32)


def unpacked(numbers):
    """The moves and the turns again."""
    whole = np.stack([numbers.astype(np.int64) >> bits & 0x3ff for bits in (0, 10, 20)], -1)
    values = np.where(whole > NUMBERS, whole - 0x400, whole) / NUMBERS
    return values[:, 0::2] * REACH, values[:, 1::2] * TURN


def write(writer, primitive, points, changes):
    """Adds the changes of the points that have any, with each point's number."""
    chosen = np.flatnonzero(changes.any(1))
    if len(chosen):
        limbs = np.where(points[chosen, 0] > 0, 0, 1).astype(np.uint32) << 30
        rows = changes[chosen] & 0x3fffffff
        rows[:, 0] |= limbs
        primitive["extras"] = {"flex": {"points": writer.accessor(np.uint16(chosen)), "changes": writer.accessor(rows.reshape(-1, 4))}}


def read(file, primitive, count):
    changes = np.zeros((count, 2 * len(TOWARDS)), np.uint32)
    if "extras" in primitive:
        own = primitive["extras"]["flex"]
        changes[file.array(own["points"])] = file.array(own["changes"]).reshape(-1, changes.shape[1]) & 0x3fffffff
    return changes


def changed(points, normals, changes, turns):
    """Points and normals of the skin as the arms change it. `turns` are the rotations of both arms, seen from the joints above them."""
    moves, leans = unpacked(changes)
    amounts = [brought_out(turns["Arm" + side] @ along("Arm" + side) * (sign, 1, 1)) for side, sign in (("L", 1), ("R", -1))]
    amounts = np.where(points[:, :1] > 0, *amounts)
    return points + np.einsum("nk,nkc->nc", amounts, moves), normals + np.einsum("nk,nkc->nc", amounts, leans)


def described():
    """What the game must know of the limbs: where they point in the rest pose, and when each change is full."""
    def floats(values):
        return np.round(np.asarray(values, float), 5).tolist()

    return [{"joint": "Arm" + side, "along": floats(along("Arm" + side)), "towards": floats(TOWARDS * (sign, 1, 1))} for side, sign in (("L", 1), ("R", -1))]
