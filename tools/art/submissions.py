"""How each style makes the opponent give up: entry, loop, the taps, and the escape. The technician's hold is in
holds.py."""
import functools

import numpy as np

from alone import cheer_beside, step_off
from holds import ON_SIDE, PRONE
from pairs import LYING, Move
from stances import DAZED, HEAVY, LIMP, ON_BACK, trunk
from throws import CATCHING, ROUND_WAIST

FACE_UP = dict(B={**ON_BACK, "lie": 0, "loose": 0.2}, on=("mat", "Hips.back"), turn=(0, 0, 0), shift=(0, 0, LYING))


AHEAD = {"hand.x": 0.4, "hand.y": 0.32, "hand.z": 0.05}  # arms that are out of the way during a roll


def go_on(name, seconds, init, **more):
    return Move(name, seconds, **more).after(init)


def taps(m, hand="R", ready=None):
    """Three slaps on the mat, while the attacker pulls as hard as possible."""
    up, down = ready or ({f"hand{hand}.z": -0.1}, {f"hand{hand}.z": 0.14})
    pull, nod = m.state["A"]["hips.pitch"] - 12, m.state["B"]["nod.pitch"]
    for k in range(3):
        m.phase(0.30 + 0.36 * k, A={"hips.pitch": pull}, B={**up, "nod.pitch": nod - 10}).phase(0.46 + 0.36 * k, A={"hips.pitch": pull + 5}, B={**down, "nod.pitch": nod + 10}, hit={"B": 0.1})
    return m


def dismount(m, time, z, yaw):
    """Gets up from the opponent's back, swings a leg over it, and cheers beside the opponent, who rolls onto the back."""
    step_off(m, time, z, yaw, B={**AHEAD, "leg.flex": 0, "leg.knee": 10, "leg.turn": 0, "spine.pitch": 0, "chest.pitch": 0})
    m.phase(time + 0.80, **ON_SIDE)
    return cheer_beside(m, time + 1.15, 1.05, z - 0.1, **FACE_UP)


def on_belly(m):
    """Writes the pose of an opponent who turned round and fell forward as that of one who fell back and was rolled over:
    it is the same, and every clip that follows goes on from there."""
    m.state["B"] |= {"root.yaw": 0.0, "hips.pitch": -90.0}
    m.now = {**m.now, "turn": (0, 0, 180)}
    return m


# Powerhouse: sits on the back and pulls the chin up -------------------------------------------------------------------
ASTRIDE = {**LIMP, "loose": 0, "free": 1, "headfree": 0, "leg.flex": 50, "leg.knee": 122, "leg.spread": 46, "leg.point": 30, "hips.x": 0, "hips.y": -0.56, "hips.z": 0.8}


@functools.cache
def take_down_heave():
    """Drags the opponent round by an arm, and heaves the body off the mat from behind."""
    m = Move("TakeDownHeave", 0.9, cast=("Titan", "Falcon"), roots="TakeDown").start(B=DAZED)
    m.phase(0.10, A={"at": (0, 0.16, 0), "hips.y": -0.22, "hips.pitch": 14, "hips.yaw": 16, "fist": 0.2}, B={"handR.x": -0.24, "handR.y": 0.0, "handR.z": 0.48}, grips={"A.L": "ArmR.back@0.6"})
    m.phase(0.16, grips={"A.R": "ForearmR.under@0.7"})
    # the arm is drawn across the attacker's chest; the shoulder follows it, then the hips, and last the feet
    m.phase(0.28, A={"at": (0, 0.26, 0), "hips.yaw": -8, "chest.yaw": -10, "hips.z": -0.04}, B={**trunk(-0.16, 10, 10, 6), "at": (0, 0.08, 46), "hips.yaw": 10, "spine.yaw": 12, "chest.yaw": 20, "headfree": 1, "nod.pitch": 6, "nod.yaw": -16, "handR.x": -0.1, "handR.y": 0.04, "handR.z": 0.5, "handL.x": 0.5, "handL.y": 0.0, "handL.z": 0.2})
    m.phase(0.44, A={"at": (0, 0.4, 0), "hips.y": -0.28, "hips.pitch": 18, "spine.pitch": 5, "chest.pitch": 4, "hips.yaw": -30, "chest.yaw": -20}, B={**trunk(-0.14, 4, 4, 4), "at": (0, 0.08, 122), "chest.yaw": 16, "nod.yaw": -20, "handR.x": -0.5, "handR.y": -0.06, "handR.z": 0.1}, grips={"A.L": None})
    m.phase(0.54, grips={"A.L": "Spine.front"})
    m.phase(0.62, A={**trunk(-0.30, 19, 5, 4, 4), "at": (0, 0.5, 0)}, B={"at": (0, 0, 180), "hips.y": -0.2, "hips.yaw": 0, "spine.yaw": 0, "chest.yaw": 0, "nod.yaw": 0, "hand.x": 0.5, "hand.y": 0.0, "hand.z": 0.2}, grips={"A.R": "Spine.front"})
    return m.phase(0.90, A=trunk(-0.04, -10, -4, -2, 4), B={**LIMP, "loose": 0.3, "leg.flex": 30, "leg.knee": 50, "hand.x": 0.3, "hand.y": 0.1, "hand.z": 0.5, "nod.pitch": 14}, on=("Chest.front", "Spine.back"), shift=(0, 0.06, 0), turn=(0, -8, 0))


@functools.cache
def hold_chin_init():
    """Throws the opponent on the belly, drops onto the back, and pulls the chin up with both hands."""
    m = Move("HoldChinInit", 1.2).after(take_down_heave())
    m.phase(0.36, A={**trunk(-0.34, 44, 14, 8, 20), "at": (0, 0.66, 0)}, B={**PRONE, "hips.pitch": 90}, on=("mat", "Hips.front"), turn=(0, 0, 0), shift=(0, 0, LYING), hit={"B": 1.2}, grips={"A.L": None, "A.R": None})
    over_legs = {**trunk(-0.34, 26, 10, 8, 20), "at": (0, 1.16, 0), "footL.x": 0.4, "footL.z": 0.2, "footL.yaw": 12, "footR.x": -0.4, "footR.z": -0.1, "footR.yaw": -12, "hand.x": 0.3, "hand.y": -0.1, "hand.z": 0.3}
    m.phase(0.58, A=over_legs, B=AHEAD)
    m.phase(0.76, A={**ASTRIDE, "at": (0, 0.75, 0), "hips.pitch": 14, "spine.pitch": 12, "hand.x": 0.2, "hand.y": -0.1, "hand.z": 0.4}, B={"leg.knee": 6, "leg.spread": 0}, hit={"B": 0.6})
    m.phase(0.94, A={"hips.pitch": 34, "chest.pitch": 14, "elbow": 3}, grips={"A.L": "Head.chin", "A.R": "Head.chin"})
    return on_belly(m.phase(1.20, A={"hips.pitch": 12, "spine.pitch": 8, "chest.pitch": 8, "head.pitch": 20}, B={"spine.pitch": -24, "chest.pitch": -26, "nod.pitch": -24, "hand.x": 0.48, "hand.y": 0.12, "hand.z": 0.26, "elbow": 1}))


def hold_chin_loop():
    """Throws the whole weight back; the opponent kicks, slaps the mat and reaches for the ropes."""
    m = go_on("HoldChinLoop", 1.4, hold_chin_init(), loop=True)
    m.phase(0.20, A={"hips.pitch": 20}, B={"spine.pitch": -18, "chest.pitch": -20, "handR.y": 0.36, "handR.z": 0.06})
    m.phase(0.40, A={"hips.pitch": 2, "spine.pitch": 6, "chest.pitch": 10, "head.pitch": 0}, B={"spine.pitch": -32, "chest.pitch": -36, "nod.pitch": -16, "handR.y": 0.3, "handR.z": 0.2, "leg.knee": 60, "leg.flex": -10}, hit={"B": 0.3})
    m.phase(0.66, A={"hips.pitch": 5}, B={"legL.knee": 16, "handL.y": 0.56, "handL.z": 0.0})
    m.phase(0.96, A={"hips.pitch": 14, "spine.pitch": 8, "chest.pitch": 8}, B={"spine.pitch": -22, "chest.pitch": -24, "nod.pitch": -20, "handL.y": 0.62, "handL.z": 0.12, "legR.knee": 14, "legL.knee": 54})
    return m.close()


def hold_chin_success():
    """Three slaps on the mat: the opponent gives up."""
    m = taps(go_on("HoldChinSuccess", 3.6, hold_chin_init()), ready=({"handR.y": 0.1, "handR.z": 0.06}, {"handR.y": -0.05, "handR.z": 0.3}))
    m.phase(1.28, grips={"A.L": None, "A.R": None})
    return dismount(m, 1.62, 1.5, 0)


def hold_chin_break():
    """The opponent kneels and bucks. The attacker lets go, pushes off the opponent's back, gets both feet under the
    body, and steps back over the legs."""
    m = go_on("HoldChinBreak", 1.8, hold_chin_init())
    m.phase(0.22, A={"hips.pitch": 10}, B={"spine.pitch": -18, "chest.pitch": -20, "leg.knee": 40, "hand.y": -0.1, "hand.z": 0.25}, grips={"A.L": None, "A.R": None})
    m.phase(0.46, A={"hips.pitch": -12, "hand.x": 0.46, "hand.y": 0.4, "hand.z": -0.05}, B={**AHEAD, "leg.knee": 30, "spine.pitch": 6, "chest.pitch": -4}, hit={"A": 0.3})
    m.phase(0.68, A={"hips.pitch": 34, "spine.pitch": 14, "chest.pitch": 10, "head.pitch": 24, "freeL": 0, "footL.x": 0.42, "footL.z": 1.75, "footL.yaw": 14, "handL.x": 0.24, "handL.y": -0.1, "handL.z": 0.34, "handR.x": -0.2, "handR.y": -0.3, "handR.z": 0.46}, B={"leg.knee": 6})
    m.phase(0.90, A={**trunk(-0.3, 40, 12, 8, 16), "free": 0, "at": (0, 1.28, 0), "footL.x": 0.4, "footL.z": 0.44, "footR.x": -0.4, "footR.z": 0.02, "footL.yaw": 12, "footR.yaw": -24})
    m.phase(1.12, A={**HEAVY, "at": (0, 0.72, 0), "footL.x": 0.36, "footR.x": -0.36, "hips.y": -0.22}, B={"handL.x": 0.02, "handR.x": -0.16, "hand.y": 0.6, "hand.z": 0.1}, turn=(0, 0, 126), shift=(0, 0.1, LYING))
    m.phase(1.40, A={"at": (0, 0.3, 0)}, **{**ON_SIDE, "B": {**ON_SIDE["B"], "leg.flex": 64, "leg.knee": 90}, "turn": (0, 0, 70), "shift": (0, 0.17, LYING)})
    return m.phase(1.78, A={"at": (0, 0, 0)}, **FACE_UP).home(1.8)


# Acrobat: lies across, and pulls the arm between both legs ------------------------------------------------------------
STRETCHED = {**LIMP, "loose": 0, "free": 1, "headfree": 1, "nod.pitch": 24, "leg.flex": 40, "leg.knee": 24, "leg.spread": 9, "leg.point": 10}
# the attacker's pose on the way up
TUCKED = {"hips.y": -0.58, "hips.z": 0.0, "hips.pitch": 16, "leg.flex": 100, "leg.knee": 122}
WRIST = {"A.L": "ForearmR.top@0.85", "A.R": "ForearmR.under@0.85"}
LET_GO = {"A.L": None, "A.R": None, "A.FootL": None, "A.FootR": None}
DRAGGED = -42  # degrees by which the attacker's fall drags the opponent round, so that the camera sees both from the side


def dragged(x, z):
    """A place beside the opponent, after both have turned about the opponent's chest."""
    chest, angle = LYING + 0.3, np.radians(DRAGGED)
    return float(x * np.cos(angle) + (z - chest) * np.sin(angle)), float(chest - x * np.sin(angle) + (z - chest) * np.cos(angle))


@functools.cache
def take_down_sweep():
    """Draws the opponent aside by the wrist, who pulls at it with both arms, and kicks both legs away from behind."""
    m = Move("TakeDownSweep", 0.9, cast=("Comet", "Juniper"), roots="TakeDown").start(B=DAZED)
    m.phase(0.10, A={"hips.y": -0.2}, B={"handR.x": -0.34, "handR.y": 0.0, "handR.z": 0.46}, grips={"A.L": "ForearmR.top@0.6", "A.R": "ForearmR.under@0.85"})
    m.phase(0.24, A={**trunk(-0.16, 0, 4, 4, 8), "at": (0.36, 0.14, 0)}, B={"hips.pitch": 2, "hips.z": -0.03, "spine.pitch": 8, "chest.pitch": 6, "handL.x": -0.14, "handL.y": 0.02, "handL.z": 0.34, "elbowL": 1.6, "fistL": 0.8})
    m.phase(0.44, A={**trunk(-0.12, 4, 2, 2, 6), "at": (0.66, 0.94, -70)}, B={"hips.pitch": -4, "hips.z": 0, "hips.roll": 10, "hips.yaw": -6, "spine.pitch": 4, "chest.pitch": 0, "headfree": 1, "nod.pitch": -10, "nod.yaw": -24, "handR.x": -0.3, "handR.y": 0.1, "handR.z": 0.42, "handL.y": 0.12})
    m.phase(0.58, A={"hips.pitch": 12, "hips.z": 0.1, "freeL": 1, "legL.flex": 44, "legL.spread": -20, "legL.knee": 20}, B={"freeR": 1, "legR.flex": 40, "legR.knee": 30, "hips.pitch": -22, "hips.yaw": 0, "hips.z": -0.08, "hips.y": -0.16, "nod.yaw": 0}, hit={"B": 0.6}, grips={"A.R": "Chest.front"})
    m.phase(0.72, A={"hips.pitch": 34, "hips.y": -0.24, "legL.flex": 20, "legL.spread": -34}, B={**LIMP, "loose": 0, "hips.pitch": -50, "hips.roll": 0, "legR.flex": 90, "legR.knee": 20, "legL.flex": 50, "legL.knee": 60, "nod.pitch": 26, "handR.x": -0.6, "handR.y": 0.2, "handR.z": 0.3, "handL.x": 0.5, "handL.y": -0.2, "handL.z": -0.1}, on=("mat", "Hips.back"), shift=(0, 0.24, 1.42), kind="throw")
    return m.phase(0.84, A={**trunk(-0.34, 44, 14, 8, 30), "freeL": 0, "at": (0.7, 1.2, -80)}, B={"hips.pitch": -90, "legR.flex": 60, "legR.knee": 40, "legL.flex": 30, "legL.knee": 56, "nod.pitch": 10}, shift=(0, 0, LYING), kind="throw", hit={"B": 1.2}).phase(0.90, grips={"A.R": "ForearmR.under@0.85"})


@functools.cache
def hold_arm_init():
    """Steps to the shoulder with the wrist in both hands, and falls back with it, one leg across the chest and one across
    the neck."""
    m = Move("HoldArmInit", 1.2).after(take_down_sweep())
    m.phase(0.40, A={**trunk(-0.34, 44, 16, 10, 30), "at": (0.87, 1.99, -90)}, B={**FACE_UP["B"], "handR.x": -0.5, "handR.y": 0.16, "handR.z": 0.3, "loose": 0.1}, grips=WRIST)
    x, z = dragged(0, LYING)
    m.phase(0.84, A={**STRETCHED, "at": (*dragged(0.87, 1.99), DRAGGED - 90), "hips.y": -0.84, "hips.z": 0.12, "hips.pitch": -40, "leg.flex": 70, "leg.knee": 50, "spine.pitch": 8, "chest.pitch": 8}, B={"handR.x": -0.62, "handR.z": 0.16, "leg.flex": 20, "leg.knee": 34},
            turn=(DRAGGED, 0, 0), shift=(x, 0, z), hit={"B": 0.6}, grips={"A.FootL": "Chest.front", "A.FootR": "Neck.front"})
    return m.phase(1.20, A={"hips.z": 0.16, "hips.pitch": -62, "leg.flex": 46, "leg.knee": 30})


def hold_arm_loop():
    """Leans back and pulls; the opponent kicks at the air."""
    m = go_on("HoldArmLoop", 1.4, hold_arm_init(), loop=True)
    m.phase(0.20, A={"hips.pitch": -54, "leg.flex": 52, "leg.knee": 36}, B={"nod.pitch": 4})
    m.phase(0.40, A={"hips.pitch": -70, "leg.flex": 36, "leg.knee": 18, "nod.pitch": 10}, B={"spine.pitch": -14, "leg.flex": 56, "leg.knee": 84, "nod.pitch": 34, "handL.x": 0.5, "handL.y": 0.3, "handL.z": 0.3}, hit={"B": 0.3})
    m.phase(0.66, A={"hips.pitch": -66, "leg.flex": 40}, B={"legL.flex": 14, "legL.knee": 20, "handL.x": 0.5, "handL.y": 0.1, "handL.z": -0.1})
    m.phase(0.96, A={"hips.pitch": -60, "leg.flex": 48, "leg.knee": 32}, B={"spine.pitch": 0, "legL.flex": 60, "legL.knee": 90, "legR.flex": 10, "legR.knee": 16, "nod.pitch": 10})
    return m.close()


def hold_arm_success():
    """Three slaps with the free hand."""
    m = taps(go_on("HoldArmSuccess", 3.6, hold_arm_init()), ready=({"handL.x": 0.4, "handL.y": 0.0, "handL.z": 0.2}, {"handL.z": -0.08}))
    m.phase(1.65, A={"hips.pitch": -24, "leg.flex": 104, "leg.knee": 112, "leg.point": -28}, B=ON_BACK, grips=LET_GO)
    m.phase(1.86, A=TUCKED)
    m.phase(2.10, A={**trunk(-0.4, 34, 12, 8, 20), "free": 0, "headfree": 0, "at": (0.46, 2.48, DRAGGED - 90)})
    m.phase(2.45, A={**trunk(-0.1, 8, 4, 4, 10), "at": (0.72, 2.64, -100)})
    return cheer_beside(m, 2.80, 0.86, 2.7)


def hold_arm_break():
    """The opponent rolls over the shoulder, out of the legs and away."""
    m = go_on("HoldArmBreak", 2.7, hold_arm_init())
    m.phase(0.30, B={"leg.flex": 50, "leg.knee": 90, "chest.yaw": -10})
    m.phase(0.50, A={"hips.pitch": -34, "leg.flex": 106, "leg.knee": 108, "leg.point": -28}, B={"handR.x": -0.3, "handR.z": 0.3, "chest.yaw": 16, "spine.yaw": 10}, hit={"A": 0.3}, grips=LET_GO)
    m.phase(0.76, A=TUCKED)
    m.phase(1.02, A={**trunk(-0.4, 34, 12, 8, 20), "free": 0, "headfree": 0, "at": (0.5, 2.5, DRAGGED - 90)})
    m.phase(1.70, A={**HEAVY, "at": (1.0, 1.4, -100)}, B=ON_BACK, turn=(0, 0, 0), shift=(0, 0, LYING))
    m.phase(2.04, A={"at": (0.9, 0.75, -80)}).phase(2.36, A={"at": (0.5, 0.2, -40)})
    return m.home(2.7, A={**HEAVY, "at": (0, 0, 0)}, B=ON_BACK)


# Showman: sits on the opponent's back, with a foot under each arm ------------------------------------------------------
SEATED = {"free": 1, "leg.flex": 84, "leg.knee": 96, "leg.spread": 46, "leg.point": -28}
ROLLED = {"hand.x": 0.16, "hand.y": 0.56, "hand.z": 0.1, "elbow": -1}  # the arms are still beside the head


def roll_over(m, legs, *steps):
    """Rolls the opponent onto the belly: one ankle is pulled over the other, the hips follow it, and last the shoulders.
    `legs`: the opponent's legs on the belly; `steps`: the attacker's poses in these four moments, with their times."""
    crossed = {"legR.flex": 62, "legR.spread": -22, "legR.knee": 20, "legL.flex": 44, "legL.spread": 14, "legL.knee": 34}
    lifted = {"legR.flex": 26, "legR.spread": 34, "legR.knee": 16, "legL.flex": 24, "legL.spread": 0, "legL.knee": 34}
    # what lies on the mat, and how high; how far the hips have turned, and by how much the shoulders are behind
    on_way = (("Hips.back", 0.02, 20, 24, crossed), ("Hips.left", 0.13, 94, 48, lifted), ("Hips.front", 0.08, 164, 44, legs))
    for (time, A), (spot, high, turned, behind, pulled) in zip(steps, on_way):
        twist = {"spine.yaw": -behind / 2, "chest.yaw": -behind / 2, "nod.yaw": -behind / 2}
        if pulled is legs:
            twist["handL.z"] = -0.15  # the arm below the body comes free when the shoulders follow
        m.phase(time, A=A, B={**ON_SIDE["B"], **pulled, **twist}, on=("mat", spot), turn=(0, 0, turned), shift=(0, high, LYING))
    time, A = steps[-1]
    return m.phase(time, A=A, B={**PRONE, **ROLLED, **legs, "spine.yaw": 0, "chest.yaw": 0}, on=("mat", "Hips.front"), turn=(0, 0, 180), shift=(0, 0, LYING))


@functools.cache
def take_down_trip():
    """Puts a foot behind the opponent's heel and a palm in the face, and pushes. Then seizes both ankles."""
    m = Move("TakeDownTrip", 0.9, cast=("Baker", "Falcon"), roots="TakeDown").start(B=DAZED)
    m.phase(0.10, A={"hips.yaw": -4, "handR.x": 0.0, "handR.y": 0.2, "handR.z": 0.5}, grips={"A.R": "Head.front"})
    m.phase(0.24, A={**trunk(-0.12, 4, 4, 2, 4), "at": (0.06, 0.3, 0), "hips.yaw": -10, "handL.x": 0.3, "handL.y": 0.0, "handL.z": 0.3}, B={**trunk(-0.1, -4, 2, 2), "headfree": 1, "nod.pitch": -10})
    m.phase(0.40, A={"at": (0.1, 0.74, 0), "hips.yaw": 16, "chest.yaw": 14, "hips.pitch": 20, "hips.z": 0.1, "footL.x": 0.12, "footL.z": 0.56, "footL.yaw": 0, "footR.x": -0.26, "footR.z": -0.1, "footR.yaw": -38}, B={"hips.pitch": -16, "hips.z": -0.12, "spine.pitch": -8, "chest.pitch": -8, "nod.pitch": -24, "handL.x": 0.56, "handL.y": 0.4, "handL.z": 0.1, "handR.x": -0.6, "handR.y": 0.1, "handR.z": 0.3})
    m.phase(0.58, A={**trunk(-0.3, 40, 14, 10, 20)}, B={**LIMP, "loose": 0, "hips.pitch": -44, "leg.flex": 50, "leg.knee": 40, "nod.pitch": 16, **CATCHING}, on=("mat", "Hips.back"), shift=(0, 0.3, 1.42), kind="throw", grips={"A.R": None, "A.L": "ThighR.back@0.7"})
    m.phase(0.72, A={**trunk(-0.42, 52, 16, 8, 16), "at": (0, 0.62, 0)}, B={"hips.pitch": -90, "leg.flex": 44, "leg.knee": 56, "hand.x": 0.5, "hand.y": 0.1, "hand.z": 0.1}, shift=(0, 0, LYING), kind="throw", hit={"B": 1.2})
    return m.phase(0.90, A={**trunk(-0.26, 26, 12, 8, 24), "at": (0, 0.5, 0)}, B={"leg.flex": 60, "leg.knee": 26, "hand.x": 0.24, "hand.y": 0.55, "hand.z": 0.05, "loose": 0.1}, grips={"A.L": "ShinR.right@0.8", "A.R": "ShinL.left@0.8"})


@functools.cache
def hold_crab_init():
    """Rolls the opponent over with an ankle under each arm, and sits down on the back."""
    m = Move("HoldCrabInit", 1.2).after(take_down_trip())
    m.phase(0.08, grips={"A.R": "ShinR.front@0.8"})
    roll_over(m, {"leg.flex": -20, "leg.spread": 10, "leg.turn": 10, "leg.knee": 90}, (0.16, {"hips.pitch": 28, "hips.yaw": 18, "chest.yaw": 12}), (0.34, {**trunk(-0.2, 24, 10, 8, 20), "at": (0, 0.95, -80)}),
              (0.50, {**trunk(-0.14, 24, 10, 8, 14), "at": (0, 1.5, -130)}), (0.66, {**trunk(-0.1, 24, 10, 8, 10), "at": (0, 1.95, -180), "foot.x": 0.42, "foot.z": 0.1, "foot.yaw": 20}))
    m.let_go("A.R", 0.34)
    m.phase(0.78, A={**trunk(-0.6, 10, 4, 2, 4), **SEATED}, hit={"B": 0.5}, grips={"A.L": "ShinR.front@0.85", "A.R": "ShinL.front@0.85"})
    return m.phase(1.20, A={"hips.pitch": -6}, B={"leg.flex": -34, "leg.turn": 16, "leg.knee": 96, "spine.pitch": -14, "chest.pitch": -16, "hand.x": 0.4, "hand.y": 0.3, "hand.z": 0.1, "elbow": 1})


def hold_crab_loop():
    """Leans far back with both legs; the opponent slaps the mat and reaches for the ropes."""
    m = go_on("HoldCrabLoop", 1.4, hold_crab_init(), loop=True)
    m.phase(0.20, A={"hips.pitch": 4}, B={"leg.flex": -30, "handL.y": 0.44, "handL.z": -0.1})
    m.phase(0.40, A={"hips.pitch": -10, "head.pitch": -20}, B={"leg.flex": -43, "spine.pitch": -16, "chest.pitch": -14, "nod.pitch": -22, "handL.y": 0.4, "handL.z": 0.16}, hit={"B": 0.3})
    m.phase(0.66, A={"hips.pitch": -8, "head.yaw": 20}, B={"chest.yaw": 12, "handR.y": 0.56, "handR.z": 0.0})
    m.phase(0.96, A={"hips.pitch": -4, "head.pitch": 4}, B={"spine.pitch": -12, "chest.pitch": -14, "chest.yaw": -8, "handR.y": 0.62, "handR.z": 0.1})
    return m.close()


def hold_crab_success():
    """Three slaps on the mat; the attacker gets up."""
    m = taps(go_on("HoldCrabSuccess", 3.8, hold_crab_init()))
    m.phase(1.28, grips={"A.L": None, "A.R": None})
    return dismount(m, 1.70, 1.9, -180)


def hold_crab_break():
    """The opponent straightens both legs, and throws the attacker off."""
    m = go_on("HoldCrabBreak", 2.0, hold_crab_init())
    m.phase(0.30, B={"leg.flex": -6, "leg.knee": 110})
    m.phase(0.48, A={"hips.pitch": 26, "hips.y": -0.32, "free": 0, "hand.x": 0.4, "hand.y": 0.05, "hand.z": 0.3}, B={"leg.flex": 0, "leg.turn": 0, "leg.spread": 0, "leg.knee": 20}, hit={"A": 0.3}, grips={"A.L": None, "A.R": None})
    m.phase(0.95, A={**HEAVY, "at": (0, 0.4, -180), "hips.y": -0.2, "hips.pitch": 30})
    m.phase(1.32, A={"head.yaw": 30}, **ON_SIDE).phase(1.84, A={"at": (0, 0.1, -60), "head.yaw": 0}, **FACE_UP)
    return m.home(2.0)


MOVES = [take_down_heave, hold_chin_init, hold_chin_loop, hold_chin_success, hold_chin_break, take_down_sweep, hold_arm_init, hold_arm_loop, hold_arm_success, hold_arm_break,
         take_down_trip, hold_crab_init, hold_crab_loop, hold_crab_success, hold_crab_break]
