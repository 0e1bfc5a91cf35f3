#!/usr/bin/env python3
"""Writes the camera's path for each special, grip and cheer, as clips under content/cameras. Run it after their clips
have changed, and commit the files. The camera keeps everybody who takes part in the picture.

    tools/moves/cameras.py [Name ...]

Places are in metres from the attacker, who looks along z towards the opponent; x points to the audience on the camera's
side. Needs the same packages as tools/art/strips.py.
"""
import functools
import math
import sys

import numpy as np

from moves import CHEERS, CONTENT, DUCK, ENTRANCES, GRIPS, HAND_OVER, LADDER_CHEERS, REVERSALS, SPECIALS, TITLE_CHEER, WEAPONS, WRESTLERS, entrances_of, frames, hardest

sys.path.insert(0, str(CONTENT.parent / "tools/art"))
from characters import CAST
from gltf import Writer
from skeleton import JOINTS
from strips import clips_of
from turns import about, quaternions, turn, unit

FPS = 30
CUT = 0.008  # seconds after a clip's frame at which the camera cuts, so that this happens between two steps of the fight
FACING = 270  # degrees by which the camera is turned on the joint that the clip moves
FIELD = 38  # degrees from the picture's lower edge to the upper one
SLOPE = math.tan(math.radians(FIELD / 2))
# the part of the picture that bars and buttons leave free
SIDE, ABOVE, BELOW = SLOPE * 16 / 9 * 0.94, SLOPE * 0.84, SLOPE * 0.94
NEAREST, LOWEST = 2.2, 0.3
AROUND_HEAD = 0.55  # metres that a close-up shows
# seconds by which the camera is ahead of the fighters; fewer where a body lands, so that the camera comes closer with
# the fall
AHEAD, AT_IMPACT = 0.3, 0.12
LARGEST = "Titan"  # the largest victim: a picture with room for this one has room for all others

# The camera's direction at the beginning and at the end: degrees to the side (the opponent is at 90) and upwards
WAYS = {
    "Orbit": ((24, 8), (-16, 5)),
    "Low": ((16, -4), (-8, 4)),
    "High": ((-14, 22), (12, 7)),
    "Sweep": ((-38, 4), (6, 10)),
    "Rise": ((34, -3), (22, 14)),
    "GripGrapple": ((26, 5), (8, 3)),
    "GripHeadlock": ((-20, 0), (-6, 6)),
    "GripClinch": ((12, 14), (24, 4)),
    "GripWrist": ((-8, -3), (14, 5)),
    "GripKick": ((-14, 6), (10, 2)),
    "GripPull": ((10, -2), (-12, 6)),
    "GripShove": ((4, 2), (14, -2)),
    "Reversal": ((-26, 5), (-12, 3)),  # over the shoulder of the attacker whose move is reversed
    "Cheer": ((16, -3), (12, 4)),
    "Entrance": ((13, -4), (6, 3)),
    # Where great specials land: a second angle, so near that arms and legs may be cut off, and a close look at the
    # victim
    "ImpactLeft": ((-46, 0), (-42, 2)),
    "ImpactRight": ((48, 2), (43, 3)),
    "ImpactAbove": ((-24, 34), (-20, 30)),
    "Face": ((20, 16), (8, 22)),
}
LOWEST_SEEN = {"Reversal": 0.55, "Entrance": 0.7} | {way: 0.55 for way in WAYS if way.startswith("Grip")}  # metres above the mat: the rest may be cut off
WHOLE = {"entrances/Falcon"}  # entrances that show the wrestler down to the feet, since a hand comes down to the mat
# metres from the wrestler to the picture's middle, so that the big screen is seen, too
AHEAD_OF_HIM = {"Entrance": 0.55, "Cheer": 0.6}
ALONE = {"LadderSplash": (1.7, 3.8)}  # seconds in which only the attacker is worth seeing, who climbs
# moves in which the face can't be seen, since it is behind an arm or turned down
COVERED = {"LastDance", "HammerAndNail"}
HELD = {"BearHug": (1.05, 2.25), "Origami": (1.75, 3.0), "LastDance": (1.0, 2.0)}  # seconds in which faces tell the most
SUITS = {"Orbit": {"RisingKnee"},  # seen from the side: the victim's back would hide the knee
         "Low": {"PressSlam", "ChokeSlam", "PowerBomb", "DoubleBomb", "RunningKnee", "SpinKick", "Headbutt", "BellyBump", "AirplaneSpin", "HammerAndNail", "ClimbingRose", "Thunderclap"},
         "High": {"DropKick", "ElbowDrop", "GiantSwing", "Drill", "SkySplash", "Meteor", "LadderSplash", "WeatherVane"}}
MIDDLE = (0, 0, 5.4)  # middle of the ring, seen from the place of a round's camera
# Seconds, and from where to where the camera flies in before the bell (see fly)
FLIGHTS = {
    "ArenaIntro": (2.65, ((-4.5, 3.4, -3.5), (0, 1.8, 9)), ((-2, 1.4, -2.2), (0, 0.9, 7))),
    "ArenaIntroTitle": (4.3, ((5.5, 3.4, -1), (-1, 1.5, 8.5)), ((3, 2.2, -3.5), (-0.4, 1.6, 8)), ((0, 1, -2.5), (0, 1, 7))),
    "ArenaIntroCageTop": (4.3, ((-3.6, 4.6, 1), (0, 0, 5.4)), ((-3.8, 3.2, -3), (0, 0.5, 5.4)), ((-1, 1, -2), (0, 0.3, 5.4))),
}
BEFORE_IMPACT, AFTER_IMPACT, SHORTEST, LONGEST_FACE = 0.4, 0.6, 0.5, 0.9  # seconds
# Moves that spin the victim until the blow, and how many seconds before it the picture cuts: earlier, the legs would
# point at the camera and hide the head.
SPUN = {"LastDance": 0.27, "Windmill": 0.27}


def choose(clips, ways, suits=None):
    """Chooses a way for each clip, so that no two specials of one wrestler look alike."""
    chosen = {}
    for number, clip in enumerate(clips):
        taken = {chosen.get(other) for row in WRESTLERS.values() if clip in row["specials"] for other in row["specials"]}
        wanted = [way for way in ways if clip in (suits or {}).get(way, ())] + ways[number % len(ways):] + ways
        chosen[clip] = next(way for way in wanted if way not in taken)
    return chosen


def plan():
    """Clips, and the shots of each: first second, way, and whether only the victim's head and chest must be visible."""
    specials = list(dict.fromkeys(clip for clips in SPECIALS.values() for clip in clips)) + [*WEAPONS, HAND_OVER]
    dear = {clip for clips in SPECIALS.values() for clip in clips[1:]} | set(WEAPONS)
    ways, angles = choose(specials, ["Orbit", "Low", "High", "Sweep", "Rise"], SUITS), choose(specials, ["ImpactLeft", "ImpactRight", "ImpactAbove"])
    shots = {clip: [(0, way, False)] for clip, way in ways.items()}
    for clip in dear:
        shots[clip] += closer_shots(clip, ways[clip], angles[clip])
    shots |= {f"{grip}Init2": [(0, f"Grip{grip}", False)] for _, _, grip, _ in GRIPS}
    shots |= {clip: [(0, "Reversal", False)] for clip in [DUCK, *REVERSALS.values()]}
    shots |= {clip: [(0, "Cheer", False)] for clip in ("Victory", TITLE_CHEER, *LADDER_CHEERS.values(), *CHEERS.values())}
    own = [f"entrances/{path.stem}" for path in sorted((CONTENT / "animations/entrances").glob("*.glb"))]
    return shots | {clip: [(0, "Entrance", False)] for clips in (*ENTRANCES.values(), own) for clip in clips}


def closer_shots(clip, way, angle):
    """The hold, the hardest blow, and then its effect on the victim."""
    lands = hardest(f"{clip}Action") / FPS
    end, shots = frames(f"{clip}Action") / FPS, []
    impact, lies = lands - SPUN.get(clip, BEFORE_IMPACT), lands + AFTER_IMPACT
    if clip in HELD:
        shots.append((HELD[clip][0], "Face", True))
        if impact - HELD[clip][1] > SHORTEST:
            shots.append((HELD[clip][1], way, False))
    if impact > SHORTEST:
        shots.append((impact, angle, False))
    if end - lies > SHORTEST and clip not in COVERED and is_up(clip, lies):
        shots.append((lies, "Face", True))
        lies += LONGEST_FACE
    if end - lies > SHORTEST:  # in the remaining time, the other wrestler still moves
        shots.append((lies, way, False))
    return shots


def is_up(clip, time):
    """Whether the attacker is on both feet, and not about to get up from the mat."""
    film, looks = clips_of(clip)[0][:2]
    return looks.jointed(*film.pose(time, looks))[1]["Hips"][1] > 0.75 * looks.rest["Hips"][1]


def tallest(clip):
    """The tallest wrestler who uses the clip."""
    manner = WEAPONS[clip][3] if clip in WEAPONS else ""
    owners = [name for name, row in WRESTLERS.items() if clip in (*row["specials"], row["charge"], CHEERS[name], *entrances_of(name), f"entrances/{name}") or row["manner"] == manner]
    return max(owners or [LARGEST], key=lambda name: CAST[name]["height"])


# What must be visible ---------------------------------------------------------------------------------------------------
def drawn_instead_of(name):
    """The clips that some wrestlers have instead."""
    folder = CONTENT / "animations"
    return [str(path.relative_to(folder)).removesuffix("Action.glb") for path in sorted(folder.glob(f"grips/*/{name}Action.glb"))]


def bodies(name, times, lowest, only_victim, with_limbs=True):
    """Some points of everybody's skin at each moment, and how far the attacker's root has moved by then."""
    people, seen, travel = clips_of(name) + clips_of(name, tallest(name), LARGEST), [], []
    shared = len(people)  # of what is drawn for some wrestlers instead, heads and trunks are enough
    people += [person for clip in drawn_instead_of(name) for person in clips_of(clip)]
    begin, end = ALONE.get(name, (0, 0))
    for time in times:
        skins = []
        for k, (film, looks, place, facing) in enumerate(people):
            if k % 2 and begin < time < end:
                continue
            turns, places = film.pose(time, looks)
            if k == 0:
                travel.append(places["Root"][2])
            if only_victim and k % 2 == 0:
                continue
            skin = looks.posed(turns, places)[0][::23]
            if not with_limbs or k >= shared:
                skin = skin[is_trunk(looks)[::23]]
            if only_victim:
                skin = skin[np.linalg.norm(skin - looks.jointed(turns, places)[1]["Head"], axis=1) < AROUND_HEAD]
            skin = skin @ facing.T + place
            skins.append(skin[skin[:, 1] > lowest])
        seen.append(np.concatenate(skins) * (-1, 1, 1))  # x to the audience
    return seen, np.array(travel)


@functools.cache
def is_trunk(looks):
    """Whether each point of the skin belongs to head or trunk."""
    main = looks.joints[np.arange(len(looks.joints)), looks.weights.argmax(1)]
    return np.array([name[-1] not in "LR" for name in JOINTS])[main]


def smooth(values, seconds):
    reach = np.arange(-int(3 * seconds * FPS), int(3 * seconds * FPS) + 1) / FPS
    weights = np.exp(-0.5 * (reach / seconds) ** 2)
    padded = np.concatenate([values[:1].repeat(len(reach) // 2, 0), values, values[-1:].repeat(len(reach) // 2, 0)])
    return np.stack([np.convolve(column, weights / weights.sum(), "valid") for column in padded.reshape(len(padded), -1).T], 1).reshape(values.shape)


def around(k, count, seconds):
    reach = int(seconds * FPS)
    return range(max(k - reach, 0), min(k + reach + 1, count))


def distance(points, centre, look):
    """How far away a camera with this direction must be to have all points in the picture."""
    seen = (points - centre) @ look  # coordinates to the right, up, and towards the camera
    high = np.where(seen[:, 1] > 0, seen[:, 1] / ABOVE, -seen[:, 1] / BELOW)
    return (np.maximum(abs(seen[:, 0]) / SIDE, high) + seen[:, 2]).max()


# The camera's path ------------------------------------------------------------------------------------------------------
def way_through(name, times, way, only_victim):
    """The camera's places, as seen from the attacker, and its directions. It starts and ends gently."""
    lands = way.startswith("Impact")
    ahead = AT_IMPACT if lands else AHEAD
    seen, travel = bodies(name, times, -1 if name in WHOLE else LOWEST_SEEN.get(way, -1), only_victim, with_limbs=not lands)
    count = len(times)
    corners = np.array([(skin.min(0), skin.max(0)) for skin in seen])
    middles = [(corners[around(k, count, ahead), 0].min(0) + corners[around(k, count, ahead), 1].max(0)) / 2 for k in range(count)]
    centres = smooth(np.array(middles), ahead) + (0, 0, AHEAD_OF_HIM.get(way, 0))
    begin, end = WAYS[way]
    looks, needed = [], []
    for k, part in enumerate(np.linspace(0, 1, count)):
        side, up = (a + (b - a) * part * part * (3 - 2 * part) for a, b in zip(begin, end))
        looks.append(turn(90 - side) @ about((1, 0, 0), -up))
        needed.append(max(distance(seen[other], centres[k], looks[k]) for other in around(k, count, ahead)))
    away = np.maximum(smooth(np.array(needed), ahead), NEAREST * (0.6 if only_victim else 1))
    places = centres + np.array([look[:, 2] * far for look, far in zip(looks, away)])
    places[:, 1] = np.maximum(places[:, 1], LOWEST)
    return places - np.outer(travel, (0, 0, 1)), looks


def film(name, shots):
    """All shots in order. A cut is between two steps of the fight, so that the camera is never seen on its way."""
    last, times, places, looks = frames_of(name), [], [], []
    begins = [round(begin * FPS) for begin, *_ in shots] + [last]
    for (_, way, only_victim), begin, end in zip(shots, begins, begins[1:]):
        own = np.arange(begin, end + 1) / FPS
        shot_places, shot_looks = way_through(name, own, way, only_victim)
        own[0] += CUT if begin else 0
        own[-1] += CUT / 2 if end < last else 0
        times, places, looks = [*times, *own], [*places, *shot_places], [*looks, *shot_looks]
    return np.array(times), np.array(places), looks


def frames_of(name):
    return round(clips_of(name)[0][0].times.max() * FPS)


def write(name, shots):
    times, places, looks = film(name, shots)
    save(name, times, places, [look @ turn(180 - FACING) for look in looks])


# Into the arena, while the count-down runs -------------------------------------------------------------------------------
def fly(name, seconds, way):
    """The camera's places and what it looks at, as seen from its last place: x to the right, y up, z ahead."""
    times = np.arange(round(seconds * FPS) + 1) / FPS
    part = np.linspace(0, 1, len(times))
    part = (1 - (1 - part) ** 2) ** 1.5  # starts fast and slows down at the end
    keys = np.array([np.concatenate(stop) for stop in (*way, ((0, 0, 0), MIDDLE))])
    places, seen = np.split(np.stack([spline(part, column) for column in keys.T], 1), 2, 1)
    rotations = []
    for ahead in seen - places:
        right = np.cross((0, 1, 0), ahead)
        rotations.append(np.stack([unit(right), unit(np.cross(ahead, right)), unit(ahead)], 1))
    save(name, times, places, rotations)


def spline(part, stops):
    """A curve through all stops at constant speed."""
    at = part * (len(stops) - 1)
    k = np.minimum(at.astype(int), len(stops) - 2)
    padded = np.concatenate([[2 * stops[0] - stops[1]], stops, [stops[-1]]])
    a, b, c, d = (padded[k + n] for n in range(4))
    t = at - k
    return b + 0.5 * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)))


def save(name, times, places, rotations):
    """The x axis of the file is opposite to the game's."""
    writer = Writer()
    node = writer.node("Camera")
    writer.animate(name, times, [(node, "translation", np.float32(places * (-1, 1, 1))), (node, "rotation", np.float32(quaternions(rotations) * (1, -1, -1, 1)))])
    writer.save(f"{CONTENT}/cameras/{name}.glb")


if __name__ == "__main__":
    for name, shots in plan().items():
        if not sys.argv[1:] or name in sys.argv[1:]:
            write(name, shots)
    for name, (seconds, *way) in FLIGHTS.items():
        if not sys.argv[1:] or name in sys.argv[1:]:
            fly(name, seconds, way)
