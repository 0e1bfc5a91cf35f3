"""How heavy, tired and badly hurt wrestlers get up: drawn instead of StandUpBack, like rises.py, but in stops, and as late
as the fight allows. Each way goes with what has felled the wrestler."""
from alone import getting_up
from lies import ON_FACE, ON_SIDE, take
from rises import ON_HIP, ON_KNEE, ROLLS
from stances import HEAVY, trunk

SECONDS = 1.8
ON_ELBOW = {**ON_HIP, "hips.pitch": -66, "hips.yaw": -22, "handR.x": -0.34, "handR.y": -0.2, "handR.z": 0.1, "elbowR": 1.4, "nod.pitch": 26, "handL.x": 0.2, "handL.y": -0.2, "handL.z": 0.3}
KNEELS = {**trunk(-0.54, 30, 20, 14, 44), **ON_KNEE, "handR.x": -0.24, "handR.y": -0.16, "handR.z": 0.5, "elbowR": 1}
ON_FOURS = {"lie": 0, "hips.over": 0, "hips.pitch": 78, "hips.y": -0.5, "spine.pitch": 2, "chest.pitch": 0, "chest.yaw": 0, "leg.flex": 78, "leg.knee": 88, "leg.spread": 8, "leg.point": 40, "hand.x": 0.24, "hand.y": 0.1, "hand.z": 0.5, "elbow": 1, "fist": 0}
STOOPS = {**HEAVY, "hips.y": -0.24, "hips.pitch": 40, "spine.pitch": 20, "chest.pitch": 12, "head.pitch": 34, "handR.x": -0.2, "handR.y": -0.18, "handR.z": 0.46}
ON_THIGH = {"A.L": "ThighL.front@0.8"}


def recover(name, poses, start=None):
    """Takes these poses, {time: pose}; hands may hold the own body ("grips")."""
    return take(getting_up(f"recoveries/{name}", SECONDS, start or {}), poses).home(SECONDS)


def back():
    """After a throw: over an elbow onto one knee, then up with a hand on the thigh and the other one on the back."""
    return recover("Back", {0.34: ROLLS, 0.72: ON_ELBOW,
                            1.06: {**KNEELS, "grips": ON_THIGH}, 1.18: {"head.pitch": 52, "hips.y": -0.56},
                            1.36: {**STOOPS, "elbowR": 3, "grips": {"A.R": "Hips.back"}}, 1.54: {"hips.y": -0.16, "hips.pitch": 12, "spine.pitch": 0, "head.pitch": 0, "grips": {"A.L": None}}, 1.62: {"grips": {"A.R": None}}})


def head():
    """After a blow to the head: over an elbow and a hand, holds the head with the other one, and shakes it."""
    sits = {**ON_HIP, "hips.yaw": -26, "hips.pitch": -46, "spine.pitch": 24, "nod.pitch": 34}
    return recover("Head", {0.34: {**ROLLS, "grips": {"A.L": "Head.left"}}, 0.74: sits, 0.82: {"nod.yaw": 18}, 0.92: {"nod.yaw": -14},
                            1.14: {**KNEELS, "nod.yaw": 0}, 1.26: {"hips.y": -0.57, "head.pitch": 50},
                            1.44: {**STOOPS, "handL.x": 0.2, "handL.y": -0.34, "handL.z": 0.3, "grips": {"A.L": None}}, 1.56: {"head.yaw": 16, "hips.pitch": 30}, 1.66: {"head.yaw": -8, "hips.pitch": 20}})


def leg():
    """After a hold that hurts a leg: keeps it stretched, and comes up on the other one."""
    stretched = {"legL.flex": 50, "legL.knee": 14, "legL.spread": 12}
    holds = {"A.L": "ThighL.front@0.9"}
    return recover("Leg", {0.34: {**ROLLS, **stretched, "legL.flex": 14}, 0.74: {**ON_HIP, **stretched, "hips.pitch": -44, "nod.pitch": 36, "grips": holds},
                           1.06: {**KNEELS, "footL.x": 0.26, "footL.z": 0.44, "footL.pitch": -14}, 1.20: {"hips.y": -0.56, "head.pitch": 54},
                           1.40: {**STOOPS, "hips.x": -0.09, "footL.pitch": 16, "hips.roll": 4}, 1.58: {"hips.y": -0.16, "hips.pitch": 24, "head.pitch": 8, "hips.roll": 0, "footL.pitch": 0, "grips": {"A.L": None}}})


def front():
    """From the face: elbows, hands and knees with a hanging head, one knee, up."""
    start = {**ON_FACE, "loose": 0, "hips.yaw": -180, "hips.pitch": 90, "hips.over": 20}  # as in lies.py
    elbows = {"lie": 0, "hips.over": 6, "hips.y": -0.76, "hips.pitch": 72, "chest.yaw": 0, "spine.pitch": -10, "chest.pitch": -12, "nod.yaw": 10, "nod.pitch": 30, "hand.x": 0.22, "hand.y": 0.16, "hand.z": 0.34, "elbow": 1, "legR.flex": 24, "legR.knee": 40}
    return recover("Front", {0.28: elbows, 0.42: {"nod.pitch": 40}, 0.68: {**ON_FOURS, "hips.x": -0.24, "hips.yaw": -166, "nod.yaw": 0, "nod.pitch": 40}, 0.78: {"nod.yaw": 24}, 0.88: {"nod.yaw": -22, "hips.y": -0.52},
                             1.16: {**KNEELS, "hips.yaw": -62, "hips.x": -0.08, "grips": ON_THIGH}, 1.34: {"hips.y": -0.57, "head.pitch": 50}, 1.56: {**STOOPS, "grips": {"A.L": None}, "handL.x": 0.2, "handL.y": -0.3, "handL.z": 0.32}}, start)


def side():
    """From the side: one arm stays round the belly until the wrestler stands."""
    start = {**ON_SIDE, "handL.x": 0.06, "handL.y": -0.26, "handL.z": 0.2, "handR.x": -0.2, "handR.y": -0.1, "handR.z": 0.34, "elbowR": 1}
    elbow = {"lie": 0, "hips.over": -44, "hips.pitch": -62, "hips.yaw": -24, "hips.y": -0.8, "spine.pitch": 18, "spine.roll": -14, "chest.roll": -16, "chest.pitch": 14, "nod.pitch": 20, "nod.roll": 14, "handR.x": -0.34, "handR.y": -0.24, "handR.z": 0.2, "elbowR": 1.4}
    return recover("Side", {0.42: {**elbow, "grips": {"A.L": "Spine.front"}}, 0.58: {"nod.pitch": 38, "spine.pitch": 24},
                            0.92: {**KNEELS, "spine.roll": 0, "chest.roll": 0, "hips.over": 0, "hips.yaw": -20}, 1.12: {"hips.y": -0.57, "chest.pitch": 24, "head.pitch": 54},
                            1.42: {**STOOPS, "hips.pitch": 36}, 1.58: {"hips.y": -0.18, "hips.pitch": 22, "head.pitch": 10, "grips": {"A.L": None}, "handL.x": 0.14, "handL.y": -0.2, "handL.z": 0.26}}, start)


MOVES = {f"recoveries/{move.__name__.title()}": move for move in (back, head, leg, front, side)}
