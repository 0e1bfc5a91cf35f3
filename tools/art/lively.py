"""The joints of a figure that no clip moves: the jaw, and what swings after its moves, such as hair, beards, bellies and a
kilt. The game lets the ends of the latter swing (src/fight/presentation/LooseParts.h)."""
import numpy as np

from skeleton import JOINTS, LIVELY, NAMES

HINGE = (0, 0.062, 0.012)  # place of the jaw's hinge; all places here are seen from the head's joint, in head units
# By garment and style: the joint, from where to where the part swings, and up to where it is stiff.
LOOSE = {
    ("hair", "comet"): ("Hair", (0, 0.2, 0.0), (0, 0.46, -0.18), 0.03), ("hair", "beehive"): ("Hair", (0, 0.2, -0.01), (0, 0.43, -0.05), 0.03),
    ("hair", "topknot"): ("Hair", (0, 0.25, -0.03), (0, 0.39, 0.0), 0.03), ("hair", "long"): ("Hair", (0, 0.1, -0.06), (0, -0.09, -0.09), 0.04),
    ("hair", "afro"): ("Hair", (0, 0.1, -0.02), (0, 0.3, -0.03), 0.04), ("hair", "braid"): ("Braid", (0, 0.06, -0.15), (0, -0.56, -0.2), 0.02),
    ("hat", "toque"): ("HatTip", (0, 0.24, -0.01), (0, 0.41, -0.015), 0.01), ("hat", "straw"): ("HatTip", (0, 0.25, -0.01), (0, 0.37, -0.09), 0.01),
    ("beard", "long"): ("Beard", (0, 0.0, 0.08), (0, -0.14, 0.105), 0.01), ("beard", "fork"): ("Beard", (0, 0.0, 0.085), (0, -0.145, 0.12), 0.01),
}
SKULL = (0, 0.128, 0)  # a hat turns about the skull's middle, so that it never leaves the head
TIPPING = ("toque", "straw", "campaign", "captain", "horns")  # hats that aren't tied on
LEAST_FAT = 0.3  # on bodies with less fat, the belly doesn't shake


def rise(value, start, end):
    t = np.clip((value - start) / (end - start), 0, 1)
    return t * t * (3 - 2 * t)


def in_head(points, joints, scale, row):
    """Places from the head's joint, in head units."""
    return (points - joints["Head"]) / (scale * row.get("head", 1.0))


def places(joints, scale, row):
    """Where these joints are, and the ends of those that swing."""
    def at(place):
        return joints["Head"] + np.array(place) * scale * row.get("head", 1.0)

    found = {"Jaw": (at(HINGE), None)}
    if row.get("hat", {}).get("style") in TIPPING:
        found["Hat"] = at(SKULL), None
    for (garment, style), (joint, start, end, _) in LOOSE.items():
        if row.get(garment, {}).get("style") == style:
            found[joint] = at(start), at(end)
    if row.get("fat", 0) >= LEAST_FAT:
        middle = joints["Spine"] + (0, -0.005 * scale, 0)
        found["Belly"] = middle, middle + (0, 0, (0.16 + 0.1 * row["fat"]) * scale)
    if "kilt" in row:
        for side in "LR":
            thigh = joints["Thigh" + side] + (0, 0.03 * scale, 0)
            for joint, ahead in (("KiltFront", 1), ("KiltBack", -1)):
                found[joint + side] = thigh + (0, 0, 0.09 * ahead * scale), thigh + (0, -0.32 * scale, 0.13 * ahead * scale)
    return found


def jaw(at, near, nearest, row):
    """All below the mouth, but neither throat nor moustache."""
    share = rise(at[:, 1], 0.0435, 0.0335) * rise(at[:, 2] + 0.25 * np.clip(0.04 - at[:, 1], 0, 0.1), 0.01, 0.066)
    share *= np.where(nearest == "beard", 1, rise(near["neck"] - near["head"], -0.012, 0.006))
    moving = {"head", "neck"} | ({"beard"} if row.get("beard", {}).get("style") not in ("moustache", "walrus") else set())
    return np.where(np.isin(nearest, list(moving)), share, 0)


def jaw_shares(bones, weights):
    """How far the jaw moves each point, from 0 to 1."""
    return np.where(bones == len(JOINTS), weights, 0).sum(1)  # the jaw is the first joint after the skeleton's


def open_jaw(points, shares, degrees, joints, scale, row):
    """Where the points are while the jaw is open by so many degrees."""
    hinge = joints["Head"] + np.array(HINGE) * scale * row.get("head", 1.0)
    (y, z), angle = (points - hinge).T[1:], np.radians(degrees)
    turned = np.stack([0 * y, y * np.cos(angle) - z * np.sin(angle) - y, y * np.sin(angle) + z * np.cos(angle) - z], 1)
    return points + turned * shares[:, None]


def hat(near):
    """The whole hat, up to where it sits on the head."""
    worn = np.min([near[part] for part in ("hat", "horns") if part in near], axis=0)
    bare = np.min([distance for part, distance in near.items() if part not in ("hat", "horns")], axis=0)
    return rise(bare - worn, 0, 0.012)


def hang(points, bones, weights, nearest, joints, scale, row):
    """The front and the back of a kilt lie on the thighs, and can hang away from them. At the sides, they stay there. Between the
    thighs, cloth only follows the joints that hang, since a point can't follow both thighs as well: the cloth would tear."""
    order = list(places(joints, scale, row))
    for vertex in np.flatnonzero(nearest == "kilt"):
        ahead, down = (points[vertex] - joints["Hips"])[2] / scale, (joints["Hips"] - points[vertex])[1] / scale
        aside, own = abs(points[vertex, 0]) / joints["ThighL"][0], "L" if points[vertex, 0] >= 0 else "R"
        between = rise(aside, 0.8, 0.4) * rise(abs(ahead), 0.0, 0.05)
        for side in "LR":
            slot = np.flatnonzero((bones[vertex] == NAMES.index("Thigh" + side)) & (weights[vertex] > 0))
            share = max(rise(abs(ahead), 0.0, 0.09) * rise(down, 0.08, 0.22), between) if side == own else 1
            if len(slot) and share > 0.02:
                hanging, moved = len(JOINTS) + order.index(("KiltFront" if ahead > 0 else "KiltBack") + side), weights[vertex, slot[0]] * share
                free = slot[0] if share > 0.98 else int(np.argmin(weights[vertex]))
                weights[vertex, slot[0]] -= moved
                bones[vertex, free], weights[vertex, free] = hanging, moved


def bind(points, bones, weights, field, joints, scale, row):
    """Gives each of these joints its share of the points; four joints a vertex at most."""
    at, near = in_head(points, joints, scale, row), field.part_distances(points)
    nearest = np.array(list(near))[np.argmin(list(near.values()), axis=0)]
    bones, weights = bones.copy(), weights.copy()
    if "kilt" in row:
        hang(points, bones, weights, nearest, joints, scale, row)
    for k, (joint, (start, end)) in enumerate(places(joints, scale, row).items()):
        if joint.startswith("Kilt"):
            continue
        if joint == "Jaw":
            share = jaw(at, near, nearest, row)
        elif joint == "Hat":
            share = hat(near)
        elif joint == "Belly":
            away = np.linalg.norm((points - end) / (np.array([0.19, 0.17, 0.16]) * scale), axis=1)
            share = np.where(np.isin(nearest, ("torso", "hips")), rise(away, 1.15, 0.2), 0) * 0.9
        else:
            garment, stiff = next((part, stiff) for (part, style), (name, *_, stiff) in LOOSE.items() if name == joint and row.get(part, {}).get("style") == style)
            along = (points - start) @ (end - start) / np.linalg.norm(end - start)
            share = np.where(nearest == ("braid" if joint == "Braid" else garment), rise(along, stiff * scale, np.linalg.norm(end - start)), 0)
        for vertex in np.flatnonzero(share > 0.02):
            weights[vertex] *= 1 - share[vertex]
            slot = int(np.argmin(weights[vertex]))
            bones[vertex, slot], weights[vertex, slot] = len(JOINTS) + k, share[vertex]
    return bones, weights / weights.sum(1)[:, None]


def add_nodes(writer, nodes, joints, scale, row):
    """Adds these joints to those of `nodes`, and returns their places. What swings has a node at its end."""
    found, index = places(joints, scale, row), dict(zip(NAMES, nodes))
    for joint, (start, end) in found.items():
        parent = LIVELY[joint]
        index[joint] = writer.node(joint, index[parent], start - (found[parent][0] if parent in found else joints[parent]))
        nodes.append(index[joint])
        if end is not None:
            writer.node(joint + "End", index[joint], end - start)
    return [start for start, _ in found.values()]
