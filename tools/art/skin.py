"""The wrestlers' bodies as moves need them: rest pose, weight, skin to hold, and capsules for their volume."""
import os

import numpy as np

import skeleton
from characters import CAST
from gltf import Reader
from skeleton import JOINTS, NAMES, bone_of, moved_by
from turns import unit

CHARACTERS = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/characters/")
AVERAGE = skeleton.rest()[0]
WAYS = {"front": (0, 0, 1), "back": (0, 0, -1), "left": (1, 0, 0), "right": (-1, 0, 0), "top": (0, 1, 0), "under": (0, -1, 0), "chin": (0, -1, 0)}
PICTURE = 1024  # pixels along each side of a figure's picture
DARK = (0, 170, 10, 14)  # the picture's area for what is inside a kilt: x, y, width and height from the bottom left
TRUNK = ("Hips", "Spine", "Chest", "Head")
HANGING = ("Hair", "Braid", "Beard", "Hat", "HatTip")  # joints of what hangs on a body without being a part of it
ENDS = {"Hips": "Spine", "Spine": "Chest", "Chest": "Neck", "Neck": "Head"}  # where a joint's bone ends
for _s in "LR":
    ENDS.update({"Arm" + _s: "Forearm" + _s, "Forearm" + _s: "Hand" + _s, "Thigh" + _s: "Shin" + _s, "Shin" + _s: "Foot" + _s, "Foot" + _s: "Toe" + _s})


class Build:
    """A rest pose and its size against the average one."""

    def __init__(self, rest):
        self.rest, self.capsules = rest, []
        self.size = rest["Hips"][1] / AVERAGE["Hips"][1]
        self.arms = np.linalg.norm(rest["HandL"] - rest["ArmL"]) / np.linalg.norm(AVERAGE["HandL"] - AVERAGE["ArmL"])


class Figure(Build):
    def __init__(self, name):
        row = CAST[name]
        super().__init__(skeleton.rest(**row)[0])
        self.name, self.found = name, {}
        self.mass = 82 * self.size ** 2 * row.get("muscle", 1) ** 0.6 * (1 + 0.25 * row.get("fat", 0))
        self.read_skin(Reader(CHARACTERS + name + ".glb"))
        self.capsules = self.trunk_capsules() + self.limb_capsules()

    def read_skin(self, file):
        parts = [p["attributes"] for mesh in file.json["meshes"] for p in mesh["primitives"] if "JOINTS_0" in p["attributes"]]
        points, joints, weights, uvs = (np.concatenate([file.array(part[key]) for part in parts]) for key in ("POSITION", "JOINTS_0", "WEIGHTS_0", "TEXCOORD_0"))
        x, y, width, height = DARK  # leaves out the inside of garments, which nobody touches
        at = (uvs * (1, -1) + (0, 1)) * PICTURE
        seen = ~((at >= (x, y)) & (at <= (x + width, y + height))).all(1)
        points, joints, weights = points[seen], joints[seen], weights[seen]
        names = [file.json["nodes"][node]["name"] for node in file.json["skins"][0]["joints"]]
        order, bones = np.array([JOINTS.index(moved_by(name)) for name in names]), np.array([NAMES.index(bone_of(name)) for name in JOINTS])
        self.points, self.joints, self.weights = points.astype(float), order[joints], weights.astype(float)
        own = joints[np.arange(len(points)), weights.argmax(1)]
        self.main, self.hangs = bones[order[own]], np.isin(names, HANGING)[own]

    def trunk_capsules(self):
        """(joint, start, end, radius), seen from that joint at rest. They lie across, since a trunk is wider than deep."""
        result = []
        for name in ("Hips", "Spine", "Chest"):
            middle = (self.rest[name] + self.rest[ENDS[name]]) / 2
            near = self.points[(abs(self.points[:, 1] - middle[1]) < 0.05) & np.isin(self.main, [NAMES.index(n) for n in ("Hips", "Spine", "Chest", "ThighL", "ThighR")])]
            if len(near) < 8:
                near = self.points[self.main == NAMES.index(name)]
            low, high = np.percentile(near[:, 2], 5), np.percentile(near[:, 2], 95)
            wide, radius = np.percentile(abs(near[:, 0]), 93), (high - low) / 2
            centre = np.array([0, middle[1], (low + high) / 2]) - self.rest[name]
            half = np.array([max(wide - radius, 0.01), 0, 0])
            result.append((name, centre - half, centre + half, radius))
        head = np.array([0, 0.1 * self.size, 0.01])
        return result + [("Head", head, head + (0, 0.01, 0), 0.105 * self.size)]

    def limb_capsules(self):
        result = []
        for name, end in ENDS.items():
            if name[-1] in "LR" or name == "Neck":
                bone = self.rest[end] - self.rest[name]
                own = self.points[self.main == NAMES.index(name)] - self.rest[name]
                along = own @ unit(bone)
                own, along = (values[(along > 0.25 * np.linalg.norm(bone)) & (along < 0.8 * np.linalg.norm(bone))] for values in (own, along))
                radius = np.median(np.linalg.norm(own - np.outer(along, unit(bone)), axis=1)) if len(own) else 0.06
                result.append((name, bone * 0.08, bone, radius))
        return result

    def on_limb(self, joint):
        """The points of this joint's arm or leg. The trunk and the other limbs are close, but aren't meant."""
        limb = next(names for names in (("Shoulder", "Arm", "Forearm", "Hand", "Finger", "Thumb"), ("Thigh", "Shin", "Foot", "Toe")) if joint.startswith(names))
        return np.array([name.startswith(limb) and name[-1] == joint[-1] for name in NAMES])[self.main]

    def on_arms(self):
        """The points of both arms, which hang beside the trunk."""
        return self.on_limb("ArmL") | self.on_limb("ArmR")

    def surface(self, spot):
        """'Chest.back' or 'ThighL.front@0.7' (how far along the bone): the joint, the place on the skin and the
        direction out of it."""
        if spot not in self.found:
            path, _, share = spot.partition("@")
            joint, way = path.split(".")
            a, b = self.rest[joint], self.rest.get(ENDS.get(joint), self.rest[joint] + (0, 0.1, 0))
            centre, out = a + (b - a) * float(share or 0.5), np.array(WAYS[way], float)
            if joint[-1] in "LR" and joint in ENDS:
                out = unit(out - unit(b - a) * (out @ unit(b - a)))
            gap = self.points - centre
            along = gap @ out
            aside = np.linalg.norm(gap - np.outer(along, out), axis=1)
            meant = (self.on_limb(joint) if joint[-1] in "LR" else ~self.on_arms()) & (along > 0) & (along < 0.35)
            # beside the armpits, the skin of the trunk begins farther below
            near = next((close for width in (0.05, 0.1, 0.15) if (close := meant & (aside < width)).any()), meant)
            highest = 85 if spot == "Hips.under" else 80  # between the legs, many points lie high above those that a hand holds
            place = centre + out * (np.percentile(along[near], highest) if near.any() else 0.08)
            if way == "chin":  # the lowest points at the front of the head
                front = self.points[(self.main == NAMES.index(joint)) & (abs(self.points[:, 0]) < 0.03) & (self.points[:, 2] > a[2] + 0.04)]
                place = front[front[:, 1] < np.percentile(front[:, 1], 15)].mean(0)
            self.found[spot] = joint, place - a, out
        return self.found[spot]


def inside(points, capsule):
    """How deep points are in a capsule (positive is inside), and the direction from its axis to them."""
    a, b, radius = capsule[:3]
    t = np.clip((points - a) @ (b - a) / max((b - a) @ (b - a), 1e-9), 0, 1)
    gap = points - a - t[:, None] * (b - a)
    return radius - np.linalg.norm(gap, axis=1), gap
