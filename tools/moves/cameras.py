#!/usr/bin/env python3
"""Writes the camera's way through each special, grip and cheer, as clips under content/cameras. Run it after their clips have changed,
and commit the files. It keeps everybody in the picture whom the move moves.

    tools/moves/cameras.py [Name ...]

A way's places are metres from the attacker, who looks along z, with his opponent before him; x points to the audience that the camera
belongs to. Needs what tools/art/strips.py needs.
"""
import math
import sys

import numpy as np

from moves import CONTENT, GRIPS, HAND_OVER, LADDER_CHEERS, REVERSALS, SPECIALS, STYLES, TITLE_CHEER, WEAPONS, WRESTLERS

sys.path.insert(0, str(CONTENT.parent / "tools/art"))
from characters import CAST
from gltf import Writer
from strips import clips_of
from turns import about, quaternions, turn

FPS = 30
FACING = 270  # degrees that the camera hangs turned by on the joint that the clip moves
FIELD = 38  # degrees from its lower edge to the upper one
SLOPE = math.tan(math.radians(FIELD / 2))
SIDE, ABOVE, BELOW = SLOPE * 16 / 9 * 0.94, SLOPE * 0.84, SLOPE * 0.94  # what bars and buttons leave of the picture
NEAREST, LOWEST = 2.2, 0.3
AHEAD = 0.3  # seconds that it sees coming
LARGEST = "Titan"  # whoever suffers it, there is room for him

# Degrees to the side (beyond the opponent, who is at 90) and upwards: from, to
WAYS = {
    "Orbit": ((24, 8), (-16, 5)),
    "Low": ((16, -4), (-8, 4)),
    "High": ((-14, 22), (12, 7)),
    "Grip": ((26, 5), (8, 3)),
    "Reversal": ((-26, 5), (-12, 3)),  # over the shoulder of the one who is turned round
    "Cheer": ((16, -3), (4, 4)),
    "Entrance": ((13, -4), (6, 3)),
}
LOWEST_SEEN = {"Grip": 0.55, "Reversal": 0.55, "Entrance": 0.7}  # metres above the mat: the rest may be cut off
AHEAD_OF_HIM = {"Entrance": 0.55, "Cheer": 0.6}  # metres to the picture's middle: the big screen has something to say, too
ALONE = {"LadderSplash": (1.7, 3.8)}  # seconds in which only the attacker is worth seeing: he climbs
LOW = {"PressSlam", "ChokeSlam", "PowerBomb", "DoubleBomb", "RunningKnee", "SpinKick", "Headbutt", "BellyBump", "AirplaneSpin",
       "HammerAndNail", "ClimbingRose", "Thunderclap"}
HIGH = {"DropKick", "ElbowDrop", "GiantSwing", "Drill", "SkySplash", "Meteor", "LadderSplash", "WeatherVane"}


def way_of(clip):
    return "Low" if clip in LOW else "High" if clip in HIGH else "Orbit"


def plan():
    """Clips, and the way that the camera takes through each."""
    ways = {clip: way_of(clip) for clips in [*SPECIALS.values(), WEAPONS, [HAND_OVER]] for clip in clips}
    ways |= {f"{grip}Init2": "Grip" for _, _, grip, _ in GRIPS}
    ways |= {clip: "Reversal" for clip in REVERSALS}
    ways |= {clip: "Cheer" for clip in (TITLE_CHEER, *LADDER_CHEERS.values())}
    return ways | {clip: way for entry, cheer, *_ in STYLES.values() for clip, way in ((entry, "Entrance"), (cheer, "Cheer"))}


def tallest(clip):
    """Of those who play it."""
    manner = WEAPONS[clip][3] if clip in WEAPONS else ""
    owners = [name for name, row in WRESTLERS.items() if clip in (*row["specials"], row["charge"], *STYLES[name]) or row["manner"] == manner]
    return max(owners or [LARGEST], key=lambda name: CAST[name]["height"])


# What there is to see ---------------------------------------------------------------------------------------------------
def bodies(name, times, lowest):
    """Some skin of everybody at each moment, and how far the attacker's root has come by then."""
    people, seen, travel = clips_of(name) + clips_of(name, tallest(name), LARGEST), [], []
    begin, end = ALONE.get(name, (0, 0))
    for time in times:
        skins = []
        for k, (film, looks, place, facing) in enumerate(people):
            if k % 2 and begin < time < end:
                continue
            turns, places = film.pose(time, looks)
            skin = looks.posed(turns, places)[0][::23] @ facing.T + place
            skins.append(skin[skin[:, 1] > lowest])
            if k == 0:
                travel.append(places["Root"][2])
        seen.append(np.concatenate(skins) * (-1, 1, 1))  # x to the audience
    return seen, np.array(travel)


def smooth(values, seconds):
    reach = np.arange(-int(3 * seconds * FPS), int(3 * seconds * FPS) + 1) / FPS
    weights = np.exp(-0.5 * (reach / seconds) ** 2)
    padded = np.concatenate([values[:1].repeat(len(reach) // 2, 0), values, values[-1:].repeat(len(reach) // 2, 0)])
    return np.stack([np.convolve(column, weights / weights.sum(), "valid") for column in padded.reshape(len(padded), -1).T], 1).reshape(values.shape)


def around(k, count):
    reach = int(AHEAD * FPS)
    return range(max(k - reach, 0), min(k + reach + 1, count))


def distance(points, centre, look):
    """From where all of them are in the picture of a camera that looks that way at the centre."""
    seen = (points - centre) @ look  # to the right, up, towards it
    high = np.where(seen[:, 1] > 0, seen[:, 1] / ABOVE, -seen[:, 1] / BELOW)
    return (np.maximum(abs(seen[:, 0]) / SIDE, high) + seen[:, 2]).max()


# The way ----------------------------------------------------------------------------------------------------------------
def way_through(name, way):
    """Where the camera is, as seen from the attacker, and which way it looks. It starts and ends gently."""
    length = clips_of(name)[0][0].times.max()
    times = np.linspace(0, length, round(length * FPS) + 1)
    seen, travel = bodies(name, times, LOWEST_SEEN.get(way, -1))
    count = len(times)
    corners = np.array([(skin.min(0), skin.max(0)) for skin in seen])
    middles = [(corners[around(k, count), 0].min(0) + corners[around(k, count), 1].max(0)) / 2 for k in range(count)]
    centres = smooth(np.array(middles), AHEAD) + (0, 0, AHEAD_OF_HIM.get(way, 0))
    begin, end = WAYS[way]
    looks, needed = [], []
    for k, part in enumerate(times / length):
        side, up = (a + (b - a) * part * part * (3 - 2 * part) for a, b in zip(begin, end))
        looks.append(turn(90 - side) @ about((1, 0, 0), -up))
        needed.append(max(distance(seen[other], centres[k], looks[k]) for other in around(k, count)))
    away = np.maximum(smooth(np.array(needed), AHEAD), NEAREST)
    places = centres + np.array([look[:, 2] * far for look, far in zip(looks, away)])
    places[:, 1] = np.maximum(places[:, 1], LOWEST)
    return places - np.outer(travel, (0, 0, 1)), looks


def write(name, way):
    """The file's x goes the other way than the game's."""
    places, looks = way_through(name, way)
    turns = quaternions(look @ turn(180 - FACING) for look in looks)
    writer = Writer()
    node = writer.node("Camera")
    writer.animate(name, np.arange(len(places)) / FPS,
                   [(node, "translation", np.float32(places * (-1, 1, 1))), (node, "rotation", np.float32(turns * (1, -1, -1, 1)))])
    writer.save(f"{CONTENT}/cameras/{name}.glb")


if __name__ == "__main__":
    for name, way in plan().items():
        if not sys.argv[1:] or name in sys.argv[1:]:
            write(name, way)
