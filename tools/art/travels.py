"""The ways of roots in moves whose poses have changed since, and how far apart they begin. A fight computes with the
roots, so it stays the same as long as they do: recorded fights and devices with another version need that. Before you
change only the looks of a move, keep its ways: python3 tools/art/travels.py HeadlockInit2"""
import json
import os
import sys

import numpy as np

from gltf import Reader

FOLDER = os.path.dirname(os.path.abspath(__file__))
FILE, CLIPS = os.path.join(FOLDER, "travels.json"), os.path.join(FOLDER, "../../content/animations/")
with open(FILE) as file:
    KEPT = json.load(file)


def kept(clip, frames):
    """The places of the root in each frame, from where it begins; None if it follows the hips."""
    if clip in KEPT and len(KEPT[clip]) != frames:
        sys.exit(f"{clip} has another length than in travels.json: delete its line there. Matches will change")
    return np.float32(KEPT[clip]) if clip in KEPT else None


def apart(move):
    """Metres between the two roots when the move begins; None if they follow the hips."""
    return KEPT.get(move)


def travel(clip):
    file = Reader(f"{CLIPS}{clip}.glb")
    animation = file.json["animations"][0]
    root = next(channel for channel in animation["channels"] if channel["target"]["path"] == "translation" and file.json["nodes"][channel["target"]["node"]]["name"] == "Root")
    return [[float(str(value)) for value in place] for place in file.array(animation["samplers"][root["sampler"]]["output"])]


def main():
    for name in sys.argv[1:]:
        if os.path.exists(f"{CLIPS}{name}.glb"):  # a move of a single wrestler
            KEPT[name + "Action"] = travel(name)
            continue
        KEPT.update({name + suffix: travel(name + suffix) for suffix in ("Action", "Reaction")})
        with open(f"{CLIPS}{name}Action.json") as notes:
            KEPT[name] = json.load(notes)["apart"]
    with open(FILE, "w") as out:
        out.write("{\n" + ",\n".join(f"  {json.dumps(clip)}: {json.dumps(KEPT[clip])}" for clip in sorted(KEPT)) + "\n}\n")


if __name__ == "__main__":
    main()
