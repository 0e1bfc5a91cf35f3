"""Writes the places of all spots that moves hold, and the volumes of all bones, for every figure. With them, the game fits
hands and bodies to other figures than those of the clip. Run it after a new move or figure: python3 tools/art/spots.py"""
import glob
import json

from characters import CAST
import numpy as np
from motion import OUT, other_side
from skeleton import NAMES
from skin import CHARACTERS, ENDS, Figure

LIMBS = ("Arm", "Forearm", "Thigh", "Shin")
SLICES = {"Hips": 1, "Spine": 2, "Chest": 3}  # how many capsules each joint of the trunk has


def named():
    """All spots in the notes of the clips, with those of the other side."""
    spots = set()
    for path in glob.glob(OUT + "**/*.json", recursive=True):
        notes = json.load(open(path))
        spots |= {grip[1] for grip in notes.get("grips", [])} | {spot for contact in notes.get("contacts", []) for spot in contact[1:]}
        spots |= {blow[2] for blow in notes.get("blows", [])}
    spots.discard("")  # the empty name stands for ladders, which are no figures
    return sorted(spots | {other_side(spot) for spot in spots})


def halves(figure, joint, start, end):
    """A limb is thicker at its upper half than at the lower one, so that each has a capsule."""
    own, way = figure.points[figure.main == NAMES.index(joint)] - figure.rest[joint] - start, end - start
    along = own @ way / (way @ way)
    thick = np.linalg.norm(own - np.outer(along, way), axis=1)
    middle = (start + end) / 2
    first = 0.38 if joint[:-1] == "Arm" else 0.1  # a shoulder is thicker than the arm that hands hold below it
    return [(*ends, np.median(thick[(along > low) & (along < high)])) for low, high, ends in ((first, 0.5, (start, middle)), (0.55, 0.95, (middle, end)))]


def slices(figure, joint):
    """A trunk is wider than deep, and a waist is narrower than a chest, so that several capsules lie across, one above
    the other. At the top, neck and shoulders move most of its skin."""
    parts = [*SLICES, "Neck", "ShoulderL", "ShoulderR"]
    body = figure.points[~figure.hangs & np.isin(figure.main, [NAMES.index(part) for part in parts])]
    body = body[abs(body[:, 0]) < figure.rest["ArmL"][0] * 2 / 3]
    low, high = figure.rest[joint][1], figure.rest[ENDS[joint]][1]
    for k in range(SLICES[joint]):
        height = low + (high - low) * (k + 0.5) / SLICES[joint]
        near = body[abs(body[:, 1] - height) < 0.045]
        back, front = np.percentile(near[:, 2], (4, 96))
        radius = (front - back) / 2
        wide = np.array([max(np.percentile(abs(near[:, 0]), 95) - radius, 0.01), 0, 0])
        middle = np.array([0, height, (back + front) / 2]) - figure.rest[joint]
        yield middle - wide, middle + wide, radius


def volumes(figure):
    """The capsules of each bone: both ends, seen from the joint, and the radius. Those of the clips leave out the
    shoulders and the fists, and have only one capsule for each joint of the trunk."""
    capsules, rest = {joint: (start, end, radius) for joint, start, end, radius in figure.capsules}, figure.rest
    for side in "LR":
        arm = rest["Arm" + side] + (0, 0.02, 0)
        capsules["Shoulder" + side] = *(arm * (share, 1, 1) - rest["Shoulder" + side] for share in (0.35, 0.95)), 0.3 * abs(arm[0])
        fist = rest["Fingers" + side] - rest["Hand" + side]
        capsules["Hand" + side] = 0.3 * fist, 0.9 * fist, 0.5 * np.linalg.norm(fist)
    start, end, _ = capsules["Neck"]  # without the slopes to the shoulders
    capsules["Neck"] = start, end, np.percentile(np.hypot(*(figure.points[figure.main == NAMES.index("Neck")] - rest["Neck"])[:, [0, 2]].T), 25)
    parts = {joint: slices(figure, joint) if joint in SLICES else halves(figure, joint, *capsule[:2]) if joint[:-1] in LIMBS else [capsule] for joint, capsule in capsules.items()}
    return {joint: [round(float(value), 3) for start, end, radius in part for value in (*start, *end, radius)] for joint, part in parts.items()}


def main():
    rows = []
    for name in CAST:
        figure = Figure(name)
        places = {spot: [round(float(value), 3) for value in figure.surface(spot)[1]] for spot in named()}
        rows.append(f'  "{name}": {json.dumps(places | volumes(figure))}')
    with open(CHARACTERS + "Skin.json", "w") as file:
        file.write("{\n" + ",\n".join(rows) + "\n}\n")


if __name__ == "__main__":
    main()
