"""The one skeleton: joint names, parents and rest positions. Every joint's rest rotation is none at all, so a clip's
rotations mean the same on every figure; only lengths differ."""
import numpy as np

from turns import quaternion, share_of

PARENTS = {"Root": None, "Hips": "Root", "Spine": "Hips", "Chest": "Spine", "Neck": "Chest", "Head": "Neck"}
for _s in "LR":
    PARENTS.update({"Shoulder" + _s: "Chest", "Arm" + _s: "Shoulder" + _s, "Forearm" + _s: "Arm" + _s,
                    "Hand" + _s: "Forearm" + _s, "Fingers" + _s: "Hand" + _s, "FingerTips" + _s: "Fingers" + _s,
                    "Thumb" + _s: "Hand" + _s})
for _s in "LR":
    PARENTS.update({"Thigh" + _s: "Hips", "Shin" + _s: "Thigh" + _s, "Foot" + _s: "Shin" + _s, "Toe" + _s: "Foot" + _s})
NAMES = list(PARENTS)
LIVELY = {"Jaw": "Head", "Hair": "Head", "Hat": "Head", "HatTip": "Hat", "Beard": "Jaw", "Braid": "Chest", "Belly": "Spine",
          "KiltFrontL": "ThighL", "KiltFrontR": "ThighR", "KiltBackL": "ThighL", "KiltBackR": "ThighR"}  # joints of some figures that no clip moves


# Joints that take only a part of an arm's swing and of its twist. The skin between trunk and arm hangs on them, or it would
# collapse when the arm is raised or turned.
PARTLY = {name + side: shares for side in "LR" for name, shares in {"ArmCap": (0.5, 0.0), "ArmTop": (1.0, 0.5)}.items()}
JOINTS = NAMES + list(PARTLY)  # what moves the skin of every figure


def moved_by(name):
    """The one of JOINTS that moves this joint in clips."""
    return moved_by(LIVELY[name]) if name in LIVELY else name


def bone_of(name):
    """The joint of the skeleton to which one of JOINTS belongs."""
    return "Arm" + name[-1] if name in PARTLY else name


ARM = np.array([0.6428, -0.7660, 0.0])  # where the left arm points in the rest pose: 50 degrees below level
PALM = np.array([-0.7660, -0.6428, 0.0])  # where the left palm looks in the rest pose
THUMB = np.array([0.0, 0.0, 1.0])  # the side of the hand where the thumb is


def along(arm):
    """Where this arm points in the rest pose."""
    return ARM * (1 if arm[-1] == "L" else -1, 1, 1)


def grip(hands=1.0, muscle=1.0, **_):
    """How large the hands are, before the figure's scale."""
    return hands * (1.06 + 0.12 * muscle)


def rest(height=1.83, legs=1.0, torso=1.0, shoulders=1.0, arms=1.0, hips=1.0, neck=1.0, head=1.0, **row):
    """World positions of all joints in the rest pose. The factors are ratios to an average build."""
    trunk = 0.53 * torso
    # Everything below the hips is scaled alike, so that the feet of every figure stay on the floor.
    p = {"Root": (0, 0, 0), "ThighL": (0.095 * hips, 0.93 * legs, 0), "ShinL": (0.115 * hips, 0.505 * legs, 0.012 * legs),
         "FootL": (0.13 * hips, 0.088 * legs, -0.025 * legs), "ToeL": (0.137 * hips, 0.03 * legs, 0.115 * legs)}
    floor = 0.98 * legs
    p.update({"Hips": (0, floor, 0), "Spine": (0, floor + 0.19 * trunk, -0.005), "Chest": (0, floor + 0.5 * trunk, -0.015),
              "Neck": (0, floor + trunk, -0.02)})
    p["Head"] = (0, floor + trunk + 0.09 * neck, 0.0)
    arm = np.array([0.185 * shoulders, floor + trunk - 0.055, -0.015])
    p["ShoulderL"] = (0.03 * shoulders, arm[1] + 0.01, 0.0)
    p["ArmL"] = arm
    p["ForearmL"] = arm + ARM * 0.285 * arms
    p["HandL"] = arm + ARM * 0.54 * arms
    for name, (out, side, palm) in {"Fingers": (0.091, 0, 0.002), "FingerTips": (0.131, 0, 0.004), "Thumb": (0.03, 0.034, 0.01)}.items():
        p[name + "L"] = p["HandL"] + (ARM * out + THUMB * side + PALM * palm) * grip(**row)
    p = {name: np.array(v, float) for name, v in p.items()}
    for name in NAMES:
        if name.endswith("R"):
            p[name] = p[name[:-1] + "L"] * (-1, 1, 1)
    scale = height / (p["Head"][1] + 0.215 * head)
    return {name: p[name] * scale for name in NAMES}, scale


def add_nodes(writer, positions):
    """The skeleton as nodes; returns their indices in the order of NAMES."""
    index = {}
    for name in NAMES:
        parent = PARENTS[name]
        offset = positions[name] - (positions[parent] if parent else 0)
        index[name] = writer.node(name, index.get(parent), offset)
    return [index[name] for name in NAMES]


def add_partly(writer, nodes):
    """Adds the joints of PARTLY to `nodes`, the skeleton's."""
    for name, (swing, twist) in PARTLY.items():
        limb = bone_of(name)
        nodes.append(writer.node(name, nodes[NAMES.index(limb)], extras={"limb": limb, "along": along(limb).tolist(), "swing": swing, "twist": twist}))


def skinned(points, joints, weights, world, place, rest):
    """The points where the joints take them. `joints` are places in JOINTS; `world` and `place` are the rotations and places
    of the skeleton's joints."""
    turns = [world[name] for name in NAMES]
    for name, shares in PARTLY.items():
        limb, above = bone_of(name), world["Shoulder" + name[-1]]
        turns.append(above @ share_of(above.T @ world[limb], along(limb), *shares))
    moves = [place[bone_of(name)] - turned @ rest[bone_of(name)] for name, turned in zip(JOINTS, turns)]
    moved = np.einsum("nkij,nj->nki", np.array(turns)[joints], points) + np.array(moves)[joints]
    return (moved * weights[..., None]).sum(1)


def palm(side, positions):
    """Where a weapon lies in the hand, and how: y goes out of the fist beside the thumb, z the way the right arm points. The left one mirrors it."""
    sign, hand = 1 if side == "L" else -1, "Hand" + side
    out, mirror = np.linalg.norm(positions["Fingers" + side] - positions[hand]), np.array([sign, 1, 1])
    along = -sign * ARM * mirror
    return (ARM * 0.85 + PALM * 0.35) * mirror * out, np.stack([np.cross(THUMB, along), THUMB, along], 1)


def add_palms(writer, nodes, positions):
    """The objects that the fight hangs weapons on."""
    for side in "LR":
        place, axes = palm(side, positions)
        writer.node(f"zpl {side} Hand", nodes[NAMES.index("Hand" + side)], place, rotation=[round(float(v), 6) for v in quaternion(axes)])
