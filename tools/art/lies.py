"""How fallen wrestlers lie on the mat, by what hurts them, and how they get up from there. Both are only drawn: the fight
computes with wrestlers who lie on their back, and who get up from it in 1.4 seconds. Each way to lie begins on the back,
or on the face, on which wrestlers fall whom the ropes have thrown back. After the end, it goes on at LOOP."""
from alone import alone, getting_up
from stances import HEAVY, ON_BACK, ON_FRONT, trunk

SECONDS, LOOP = 2.1, 0.7
# Curled up on the side that is nearer to the viewer
ON_SIDE = {"lie": 1, "loose": 0, "hips.over": -78, "hips.x": -0.14, "spine.pitch": 24, "chest.pitch": 18, "nod.pitch": 2, "nod.yaw": 6,
           "legL.flex": 84, "legL.knee": 104, "legL.spread": -6, "legR.flex": 64, "legR.knee": 92, "legR.spread": 4, "elbowL": 0.1}
# Face down: one arm reaches out over the mat, the other one lies beside the hips
ON_FACE = {"lie": 1, "loose": 0.1, "hips.over": -160, "hips.x": -0.3, "spine.pitch": -4, "chest.pitch": -4, "chest.yaw": -14, "nod.yaw": 58, "nod.pitch": -6,
           "legL.flex": 44, "legL.knee": 70, "legL.spread": 34, "legR.flex": 0, "legR.knee": 6, "legR.spread": 8, "leg.point": 40,
           "handL.x": 0.3, "handL.y": 0.54, "handL.z": 0.08, "elbowL": 1, "handR.x": -0.38, "handR.y": -0.34, "handR.z": 0.08, "elbowR": 0.2, "fist": 0.2}


def take(m, poses):
    """Takes these poses, {time: pose}. With "grips", hands hold the own body."""
    for time, pose in poses.items():
        m.phase(time, A={channel: value for channel, value in pose.items() if channel != "grips"}, grips=pose.get("grips"))
    return m


def foot_on_mat(side, flex):
    """A leg of somebody on the back, drawn up until the sole stands on the mat."""
    return {f"leg{side}.flex": flex, f"leg{side}.knee": 2 * flex + 8}


def lie(name, comes, *writhes, start=ON_BACK):
    """Comes to lie as `comes` says, {time: pose}. Then the body writhes from one of these poses to the next, and back."""
    m = take(alone(f"lies/{name}", SECONDS, start), comes)
    still = dict(m.state["A"])
    span = (SECONDS - LOOP) / len(writhes)
    for k, pose in enumerate(writhes):
        m.phase(LOOP + k * span, A={**still, **pose})
    return m.phase(SECONDS, A={**still, **writhes[0]})


def curled():
    """Rolls onto the side and curls up around the belly."""
    return lie("Curled", {0.14: {"nod.yaw": -10, "hips.over": -20, "leg.flex": 44, "leg.knee": 90, "hand.x": 0.16, "hand.y": -0.24, "hand.z": 0.22, "elbow": 1}, 0.38: {**ON_SIDE, "grips": {"A.L": "Spine.front", "A.R": "Hips.front"}}},
               {"hips.over": -86, "legL.flex": 98, "legR.flex": 72, "chest.pitch": 26, "nod.pitch": 14, "nod.yaw": -6}, {"hips.over": -68, "legL.flex": 66, "legL.knee": 90, "legR.flex": 46, "legR.knee": 66, "chest.pitch": 8, "nod.pitch": -18, "nod.yaw": 16})


def prone():
    """Rolls over onto the face, with an arm stretched out and a knee drawn up."""
    return lie("Prone", {0.2: {"hips.over": -60, "hips.x": -0.12, "nod.yaw": -20, "legL.flex": 50, "legL.knee": 70, "legR.flex": 10, "handL.x": 0.1, "handL.y": 0.3, "handL.z": 0.44}, 0.42: ON_FACE},
               {"chest.pitch": -16, "nod.pitch": -20, "nod.yaw": 44, "handL.y": 0.4, "legL.flex": 58}, {"chest.pitch": 2, "legL.flex": 32, "nod.yaw": 66, "handL.y": 0.6, "hips.over": -166})


def spread():
    """Lies flat, with all limbs thrown out."""
    star = {"legL.flex": 4, "legL.knee": 10, "legL.spread": 30, **foot_on_mat("R", 16), "legR.spread": 26, "nod.yaw": -34,
            "handL.x": 0.6, "handL.y": 0.14, "handL.z": 0.0, "handR.x": -0.56, "handR.y": 0.3, "handR.z": 0.0, "elbow": 2, "fist": 0.1}
    return lie("Spread", {0.34: star}, {"nod.yaw": 10, "chest.pitch": -10, "spine.pitch": -4, **foot_on_mat("R", 30)}, {"nod.yaw": -52, "chest.pitch": 4, "handL.y": 0.24})


def head():
    """Holds the head with both hands, and rocks with the knees up."""
    holds = {"lie": 1, "loose": 0, "hips.over": -14, "spine.pitch": 8, "chest.pitch": 10, "nod.pitch": 24, "nod.yaw": -16, **foot_on_mat("L", 52), **foot_on_mat("R", 40), "leg.spread": 8}
    return lie("Head", {0.18: {"hand.x": 0.26, "hand.y": 0.14, "hand.z": 0.36, "elbow": 1, "leg.flex": 40, "leg.knee": 80}, 0.42: {**holds, "grips": {"A.L": "Head.left", "A.R": "Head.right"}}},
               {"hips.over": -30, "nod.yaw": -26, **foot_on_mat("L", 60), **foot_on_mat("R", 24)}, {"hips.over": 6, "nod.yaw": 4, **foot_on_mat("L", 36), **foot_on_mat("R", 50)})


def back():
    """Turns away from the viewer, arches, and holds the small of the back."""
    arch = {"lie": 1, "loose": 0, "hips.over": 58, "hips.x": 0.1, "hips.pitch": -80, "spine.pitch": -10, "chest.pitch": -8, "nod.pitch": -22, "nod.yaw": -34, "legR.flex": 44, "legR.knee": 84, "legR.spread": -4, "legL.flex": 14, "legL.knee": 40, "legL.spread": 6,
            "handL.x": 0.3, "handL.y": 0.3, "handL.z": 0.3, "elbowL": 1, "elbowR": 1}
    return lie("Back", {0.2: {"hips.over": 20, "handR.x": -0.4, "handR.y": -0.2, "handR.z": 0.1, "elbowR": 1}, 0.4: {**arch, "grips": {"A.R": "Hips.back"}}},
               {"spine.pitch": -20, "chest.pitch": -14, "legR.flex": 22, "legR.knee": 56, "nod.pitch": -30}, {"spine.pitch": -2, "hips.over": 48, "legR.flex": 58, "legL.flex": 30, "legL.knee": 64, "nod.yaw": -52, "nod.pitch": -8})


def knee():
    """Pulls a knee to the chest with both hands."""
    holds = {"lie": 1, "loose": 0, "hips.over": -20, "spine.pitch": 18, "chest.pitch": 16, "nod.pitch": 22, "nod.yaw": -10, "legL.flex": 104, "legL.knee": 112, "legL.spread": 2, "legR.flex": 8, "legR.knee": 16, "legR.spread": 14}
    return lie("Knee", {0.4: {**holds, "grips": {"A.L": "ShinL.front@0.2", "A.R": "ThighL.back@0.85"}}},
               {"hips.over": -34, "legR.flex": 24, "legR.knee": 44, "nod.pitch": 30, "nod.yaw": -24}, {"hips.over": -6, "legR.flex": 0, "nod.pitch": -4, "nod.yaw": 10})


def arm():
    """Presses an aching arm to the chest."""
    holds = {"lie": 1, "loose": 0, "hips.over": -26, "spine.pitch": 10, "chest.pitch": 12, "nod.pitch": 18, "nod.yaw": -16, **foot_on_mat("L", 50), **foot_on_mat("R", 8), "leg.spread": 8,
             "handL.x": -0.02, "handL.y": -0.04, "handL.z": 0.24, "elbowL": 0.6}
    return lie("Arm", {0.4: {**holds, "grips": {"A.R": "ForearmL.top"}}},
               {"hips.over": -44, **foot_on_mat("L", 58), "nod.pitch": 28}, {"hips.over": -10, **foot_on_mat("L", 38), **foot_on_mat("R", 20), "nod.pitch": 0, "nod.yaw": 12})


def crossed():
    """Twisted at the waist, with one leg over the other and a hand on the belly."""
    twist = {"lie": 1, "loose": 0.1, "hips.over": -48, "hips.x": -0.08, "spine.yaw": 22, "chest.yaw": 20, "nod.yaw": 20, "nod.pitch": 4, "legL.flex": 52, "legL.knee": 66, "legL.spread": -20, "legR.flex": 2, "legR.knee": 8, "legR.spread": 0,
             "handR.x": -0.56, "handR.y": 0.06, "handR.z": 0.0, "elbowL": 1}
    return lie("Crossed", {0.4: {**twist, "grips": {"A.L": "Spine.front"}}}, {"hips.over": -56, "legL.flex": 62, "nod.yaw": 30}, {"hips.over": -38, "legL.flex": 40, "legL.knee": 50, "nod.yaw": 4, "chest.pitch": -6})


def capsized():
    """Too heavy to turn over: pushes with one foot, gets halfway to the side, and falls back."""
    flat = {"lie": 1, "loose": 0.1, "hips.over": -6, "spine.pitch": 4, "chest.pitch": 2, "nod.pitch": 12, "nod.yaw": -12, **foot_on_mat("L", 46), "legL.spread": 10, "legR.flex": 4, "legR.knee": 14, "legR.spread": 20,
            "handL.x": 0.5, "handL.y": -0.06, "handL.z": 0.0, "elbowL": 2}
    return lie("Capsized", {0.42: {**flat, "grips": {"A.R": "Spine.front"}}}, {"hips.over": -42, "chest.yaw": -12, "legL.flex": 26, "legL.knee": 94, "nod.yaw": -40, "nod.pitch": 22, "handL.x": 0.06, "handL.y": 0.12, "handL.z": 0.34},
               {"hips.over": 8, "chest.pitch": -6, "nod.yaw": 14, "nod.pitch": 0})


def heap():
    """Slumped on the side like a sack, the upper arm over the belly, panting."""
    sack = {"lie": 1, "loose": 0.2, "hips.over": -66, "hips.x": -0.12, "spine.pitch": 4, "chest.pitch": 4, "nod.yaw": 0, "nod.pitch": 14, "legL.flex": 48, "legL.knee": 60, "legL.spread": -8, "legR.flex": 20, "legR.knee": 44,
            "handR.x": -0.24, "handR.y": 0.46, "handR.z": 0.2, "handL.x": 0.14, "handL.y": -0.24, "handL.z": 0.36, "elbowL": 1}
    return lie("Heap", {0.2: {"hips.over": -30, "handR.x": -0.36, "handR.y": 0.16, "handR.z": 0.36, "elbowR": 1}, 0.42: sack}, {"chest.pitch": -6, "hips.over": -58, "nod.pitch": 0}, {"chest.pitch": 8, "hips.over": -72, "legL.flex": 58})


def face():
    """Fallen on the face: one arm reaches out, an elbow tries to lift the chest, and gives way."""
    flat = {**ON_FACE, "hips.over": 14, "hips.x": 0}
    return lie("Face", {0.4: flat}, {"chest.pitch": -18, "spine.pitch": -6, "nod.pitch": -16, "nod.yaw": 40, "handR.x": -0.34, "handR.y": 0.12, "handR.z": 0.2, "elbowR": 1, "legL.flex": 52, "legL.knee": 74},
               {"chest.pitch": 2, "nod.yaw": 64, "legL.flex": 34, "handL.y": 0.6}, start=ON_FRONT)


def face_head():
    """Fallen on the face: holds the back of the head, and drums with one foot."""
    flat = {**ON_FACE, "hips.over": -8, "hips.x": 0, "chest.yaw": 0, "nod.yaw": 30, "legL.flex": 8, "legL.knee": 20, "legL.spread": 14, "handR.x": -0.46, "handR.y": 0.3, "handR.z": 0.08, "elbowR": 1}
    return lie("FaceHead", {0.2: {"handL.x": 0.4, "handL.y": 0.36, "handL.z": -0.1, "elbowL": 1}, 0.42: {**flat, "handL.x": 0.12, "handL.y": 0.34, "handL.z": -0.16, "elbowL": 1}},
               {"legR.knee": 70, "nod.yaw": 16, "chest.pitch": -8}, {"legR.knee": 20, "nod.yaw": 44, "chest.pitch": 4}, start=ON_FRONT)


def face_belly():
    """Fallen on the face: pulls both knees up below the belly, with the forehead on the mat."""
    heap = {"lie": 1, "loose": 0, "hips.over": 0, "hips.pitch": 76, "spine.pitch": 18, "chest.pitch": 12, "nod.pitch": 16, "nod.yaw": 20, "leg.flex": 96, "leg.knee": 118, "leg.spread": 16, "leg.point": 40,
            "handL.x": 0.14, "handL.y": -0.2, "handL.z": 0.24, "handR.x": -0.3, "handR.y": 0.44, "handR.z": 0.16, "elbow": 1}
    return lie("FaceBelly", {0.5: heap}, {"hips.over": 8, "spine.pitch": 26, "nod.yaw": 0, "leg.flex": 104}, {"hips.over": -8, "spine.pitch": 10, "nod.yaw": 34, "leg.flex": 86}, start=ON_FRONT)


def rise(name, start, poses):
    """Gets up from the pose `start`."""
    return take(getting_up(f"rises/{name}", 1.4, start), poses).home(1.4)


def from_front():
    """Pushes up to hands and knees, and turns to the opponent on the way to the feet."""
    start = {**ON_FACE, "loose": 0, "hips.yaw": -180, "hips.pitch": 90, "hips.over": 20}  # the same as in ON_FACE, but ready to turn
    fours = {"lie": 0, "hips.over": 0, "hips.pitch": 78, "hips.y": -0.5, "hips.x": -0.24, "spine.pitch": 2, "chest.pitch": 0, "chest.yaw": 0, "nod.yaw": 0, "nod.pitch": 24, "leg.flex": 78, "leg.knee": 88, "leg.spread": 8, "leg.point": 40,
             "hand.x": 0.24, "hand.y": 0.1, "hand.z": 0.5, "elbow": 1, "fist": 0}
    return rise("Front", start, {0.26: {"lie": 0, "hips.over": 6, "hips.y": -0.74, "hips.pitch": 74, "chest.yaw": 0, "nod.yaw": 20, "hand.x": 0.3, "hand.y": 0.14, "hand.z": 0.34, "legR.flex": 30, "legR.knee": 50},
                0.54: {**fours, "hips.yaw": -160},
                0.88: {**trunk(-0.52, 44, 20, 14, 30), "hips.yaw": -62, "hips.x": -0.08, "free": 0, "headfree": 0, "footL.x": 0.18, "footL.z": 0.3, "footL.yaw": 0, "footR.x": -0.18, "footR.z": -0.34, "footR.yaw": -20, "footR.pitch": 60,
                        "handR.x": -0.24, "handR.y": -0.36, "handR.z": 0.3, "handL.x": 0.12, "handL.y": -0.24, "handL.z": 0.42},
                1.16: {**HEAVY, "hips.y": -0.3, "hips.pitch": 30, "spine.pitch": 18, "hand.y": -0.28, "hand.z": 0.34}})


def from_side():
    """Comes up over an elbow and a knee, with the other hand on the belly."""
    start = {**ON_SIDE, "handL.x": 0.06, "handL.y": -0.26, "handL.z": 0.2, "handR.x": -0.2, "handR.y": -0.1, "handR.z": 0.34, "elbowR": 1}
    elbow = {"lie": 0, "hips.over": -44, "hips.pitch": -62, "hips.yaw": -24, "hips.y": -0.8, "spine.pitch": 14, "spine.roll": -14, "chest.roll": -16, "chest.pitch": 10, "nod.pitch": 16, "nod.roll": 14, "handR.x": -0.34, "handR.y": -0.24, "handR.z": 0.2, "elbowR": 1.4}
    return rise("Side", start, {0.42: {**elbow, "grips": {"A.L": "Spine.front"}},
                0.84: {**trunk(-0.54, 34, 24, 16, 34), "spine.roll": 0, "chest.roll": 0, "hips.over": 0, "hips.yaw": -30, "free": 0, "headfree": 0, "footL.x": 0.18, "footL.z": 0.3, "footL.yaw": 10, "footR.x": -0.18, "footR.z": -0.38, "footR.yaw": -8, "footR.pitch": 66,
                        "handR.x": -0.3, "handR.y": -0.4, "handR.z": 0.16},
                1.14: {**HEAVY, "hips.y": -0.24, "hips.pitch": 34, "spine.pitch": 22, "chest.pitch": 16, "head.pitch": 10, "handR.y": -0.2, "grips": {"A.L": None}, "handL.x": 0.14, "handL.y": -0.2, "handL.z": 0.26}})


MOVES = {f"lies/{move.__name__.title().replace('_', '')}": move for move in (curled, prone, spread, head, back, knee, arm, crossed, capsized, heap, face, face_head, face_belly)}
MOVES |= {"rises/Front": from_front, "rises/Side": from_side}
