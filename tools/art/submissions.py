"""How each style makes the opponent give up: entry, loop, the taps, and the escape. The technician's hold is in
holds.py."""
import functools

from alone import RAISED
from holds import ON_SIDE, turn_over
from pairs import LYING, Move
from stances import HEAVY, LIMP, ON_BACK, trunk

FACE_UP = dict(B={**ON_BACK, "lie": 0, "loose": 0.2}, on=("mat", "Hips.back"), turn=(0, 0, 0), shift=(0, 0, LYING))


AHEAD = {"hand.x": 0.4, "hand.y": 0.32, "hand.z": 0.05}  # arms that are out of the way during a roll


def go_on(name, seconds, init, **more):
    return Move(name, seconds, **more).after(init)


def taps(m, hand="R", ready=None):
    """Three slaps on the mat."""
    up, down = ready or ({f"hand{hand}.z": -0.1}, {f"hand{hand}.z": 0.14})
    for k in range(3):
        m.phase(0.30 + 0.36 * k, B=up).phase(0.46 + 0.36 * k, B=down, hit={"B": 0.1})
    return m


def back(init, who, *channels):
    """The pose at the end of the entry, so that the loop closes."""
    return {channel: init.state[who].get(channel, 0.0) for channel in channels}


def cheer(m, time, grips):
    """Lets go and shows both arms, while the opponent rolls onto the back."""
    m.phase(time, A={**trunk(-0.3, 16, 8, 4, 6), "at": (0, 0.5, 0), "free": 0, "headfree": 0, "hand.x": 0.3, "hand.y": 0, "hand.z": 0.2}, B={**AHEAD, "leg.knee": 10, "leg.flex": 0, "spine.pitch": 0, "chest.pitch": 0}, grips=grips)
    m.phase(time + 0.35, **ON_SIDE)
    return m.phase(time + 0.70, A={**trunk(0, -4, -6, -10, -16), **RAISED}, **FACE_UP).phase(time + 1.15, A={"hand.y": 0.62})


# Powerhouse: sits on the back and pulls the chin up -------------------------------------------------------------------
ASTRIDE = {**LIMP, "loose": 0, "free": 1, "headfree": 0, "leg.flex": 42, "leg.knee": 122, "leg.spread": 34, "leg.point": 30, "hips.x": 0, "hips.y": -0.55, "hips.z": 0.56}


@functools.cache
def hold_chin_init():
    """Steps over the opponent, sits down on the back, and puts both hands under the chin."""
    m = turn_over("HoldChinInit", 2.7, ("Titan", "Falcon"))
    m.phase(1.60, A={**trunk(-0.1, 14, 8, 6, 20), "at": (0, 0.75, 0), "hand.x": 0.35, "hand.y": 0.0}, B={"legR.knee": 8, "legR.spread": 8}, grips={"A.L": None, "A.R": None})
    m.phase(2.00, A={**ASTRIDE, "hips.pitch": 14, "spine.pitch": 12, "hand.x": 0.2, "hand.y": -0.1, "hand.z": 0.4}, hit={"B": 0.4})
    m.phase(2.30, A={"hips.pitch": 34, "chest.pitch": 14}, grips={"A.L": "Neck.front", "A.R": "Neck.front"})
    return m.phase(2.70, A={"hips.pitch": -2, "spine.pitch": 0, "chest.pitch": 0, "head.pitch": 20}, B={"spine.pitch": -24, "chest.pitch": -28, "nod.pitch": -34, "hand.y": 0.1, "hand.z": 0.2})


def hold_chin_loop():
    """Pulls, relaxes, and pulls again."""
    init = hold_chin_init()
    m = go_on("HoldChinLoop", 1.4, init, loop=True)
    m.phase(0.40, A={"hips.pitch": -10}, B={"spine.pitch": -28, "chest.pitch": -32, "handL.y": 0.3, "handL.z": 0.0, "legL.knee": 30})
    m.phase(0.90, A={"hips.pitch": 4}, B={"spine.pitch": -20, "chest.pitch": -24, "handL.y": 0.1, "legR.knee": 40, "legL.knee": 10})
    return m.phase(1.40, A=back(init, "A", "hips.pitch"), B=back(init, "B", "spine.pitch", "chest.pitch", "handL.y", "handL.z", "legL.knee", "legR.knee"))


def hold_chin_success():
    """Three slaps on the mat: the opponent gives up."""
    return cheer(taps(go_on("HoldChinSuccess", 3.6, hold_chin_init())), 1.60, {"A.L": None, "A.R": None}).home(3.5)


def hold_chin_break():
    """The opponent kneels and bucks, and the attacker falls off."""
    m = go_on("HoldChinBreak", 1.8, hold_chin_init())
    m.phase(0.30, B={"spine.pitch": -8, "chest.pitch": -10, "leg.knee": 40, "hand.y": -0.1, "hand.z": 0.25})
    m.phase(0.46, A={"hips.pitch": -12, "hand.x": 0.5, "hand.y": 0.2}, B={**AHEAD, "leg.knee": 30, "spine.pitch": 6}, hit={"A": 0.3}, grips={"A.L": None, "A.R": None})
    m.phase(0.64, A={"hips.y": -0.2, "hips.z": 0.4, "leg.flex": 40, "leg.knee": 96, "leg.spread": 40}, B={"leg.knee": 6})  # passes above the legs
    m.phase(0.85, A={**HEAVY, "free": 0, "headfree": 0, "at": (0, 0.1, 0), "hips.y": -0.28}, **ON_SIDE | {"B": {**ON_SIDE["B"], "leg.flex": 64, "leg.knee": 90}})
    return m.phase(1.25, **FACE_UP).home(1.8)


# Acrobat: pulls the arm, with both legs across ------------------------------------------------------------------------
STRETCHED = {**LIMP, "loose": 0, "free": 1, "headfree": 1, "nod.pitch": 20, "leg.flex": 84, "leg.knee": 14, "leg.spread": 6, "leg.point": 40}
# the attacker's pose on the way up
TUCKED = {"hips.y": -0.58, "hips.z": 0.0, "hips.pitch": 16, "leg.flex": 100, "leg.knee": 122}


@functools.cache
def hold_arm_init():
    """Walks round to the shoulder, takes the wrist and falls back with it, legs across the chest."""
    m = Move("HoldArmInit", 2.0, cast=("Comet", "Juniper"), lead="B").start(B=ON_BACK, gap=LYING)
    m.phase(0.40, A={"at": (0.5, 0.9, -30)})
    m.phase(0.85, A={**trunk(-0.34, 44, 16, 10, 30), "at": (0.62, 1.9, -90)}, B={"handR.x": -0.5, "handR.y": 0.16, "handR.z": 0.2, "loose": 0.1}, grips={"A.L": "ForearmR.top@0.8", "A.R": "ForearmR.under@0.8"})
    m.phase(1.25, A={**trunk(-0.3, 0, 8, 6), "hips.z": -0.1}, B={"handR.z": 0.4})
    m.phase(1.60, A={**STRETCHED, "hips.y": -0.84, "hips.z": 0.14, "hips.pitch": -44, "leg.flex": 88, "leg.knee": 42, "spine.pitch": 8, "chest.pitch": 8}, B={"handR.x": -0.58, "handR.z": 0.16, "leg.flex": 20, "leg.knee": 34}, hit={"B": 0.4}, grips={"A.FootL": "Spine.front", "A.FootR": "Spine.front"})
    return m.phase(2.00, A={"hips.z": 0.2, "hips.pitch": -64, "leg.flex": 64, "leg.knee": 50})


def hold_arm_loop():
    """Leans back and pulls; the opponent kicks at the air."""
    init = hold_arm_init()
    m = go_on("HoldArmLoop", 1.4, init, lead="B", loop=True)
    m.phase(0.40, A={"hips.pitch": -72, "leg.flex": 56}, B={"legL.flex": 40, "legL.knee": 70, "nod.pitch": 20, "handL.y": 0.3, "handL.z": 0.2})
    m.phase(0.90, A={"hips.pitch": -60, "leg.flex": 68}, B={"legL.flex": 14, "legR.flex": 36, "legR.knee": 64, "nod.pitch": 6})
    return m.phase(1.40, A=back(init, "A", "hips.pitch", "legL.flex", "legR.flex"), B=back(init, "B", "legL.flex", "legL.knee", "legR.flex", "legR.knee", "nod.pitch", "handL.y", "handL.z"))


def hold_arm_success():
    """Three slaps with the free hand."""
    m = taps(go_on("HoldArmSuccess", 3.6, hold_arm_init(), lead="B"), ready=({"handL.x": 0.4, "handL.y": 0.0, "handL.z": 0.2}, {"handL.z": -0.08}))
    m.phase(1.65, A={"hips.pitch": -24, "leg.flex": 104, "leg.knee": 112}, B=ON_BACK, grips={"A.L": None, "A.R": None, "A.FootL": None, "A.FootR": None})
    m.phase(1.84, A=TUCKED)
    m.phase(2.00, A={**trunk(-0.4, 34, 12, 8, 20), "free": 0, "headfree": 0, "at": (0.8, 1.7, -90)})
    m.phase(2.40, A={**trunk(0, -4, -6, -8, -14), **RAISED, "at": (0.7, 1.2, -80)}).phase(2.80, A={"hand.y": 0.62})
    return m.home(3.5, A={**HEAVY, "at": (0, 0, 0)}, B=ON_BACK)


def hold_arm_break():
    """The opponent rolls over the shoulder, out of the legs and away."""
    m = go_on("HoldArmBreak", 2.0, hold_arm_init(), lead="B")
    m.phase(0.30, B={"leg.flex": 50, "leg.knee": 90, "chest.yaw": -10})
    m.phase(0.50, A={"hips.pitch": -34, "leg.flex": 106, "leg.knee": 108}, B={"handR.x": -0.3, "handR.z": 0.3, "chest.yaw": 16, "spine.yaw": 10}, hit={"A": 0.3}, grips={"A.L": None, "A.R": None, "A.FootL": None, "A.FootR": None})
    m.phase(0.76, A=TUCKED)
    m.phase(1.00, A={**trunk(-0.4, 34, 12, 8, 20), "free": 0, "headfree": 0, "at": (0.85, 1.6, -90)}, B=ON_BACK)
    m.phase(1.42, A={**HEAVY, "at": (0.7, 0.7, -50), "hips.y": -0.2})
    return m.home(2.0, A={**HEAVY, "at": (0, 0, 0)}, B=ON_BACK)


# Showman: sits down with the feet below both arms ---------------------------------------------------------------------
ASTRIDE_FEET = {"footL.x": 0.33, "footR.x": -0.33, "foot.z": 0.06, "foot.yaw": 18, "foot.pitch": 0, "knee": 0.3}


@functools.cache
def hold_crab_init():
    """Steps over the opponent, sits down on the back, and holds both feet."""
    m = turn_over("HoldCrabInit", 2.7, ("Baker", "Falcon"))
    m.phase(1.70, A={**trunk(-0.2, 30, 10, 8, 20), "at": (0, 1.1, -90)}, B={"leg.knee": 70, "leg.spread": 12}, grips={"A.L": "ShinR.back@0.8", "A.R": "ShinL.front@0.8"})
    m.phase(2.15, A={**trunk(-0.4, 24, 10, 8, 10), **ASTRIDE_FEET, "at": (0, 1.58, -180)}, B={"leg.knee": 100}, hit={"B": 0.3})
    return m.phase(2.70, A={**trunk(-0.5, 6, 2, 0, 4)}, B={"leg.flex": -22, "leg.knee": 104, "spine.pitch": -14, "chest.pitch": -16, "hand.y": 0.3, "hand.z": 0.1})


def hold_crab_loop():
    """Rocks on the opponent as on a chair."""
    init = hold_crab_init()
    m = go_on("HoldCrabLoop", 1.4, init, loop=True)
    m.phase(0.40, A={"hips.pitch": -4, "head.yaw": 20}, B={"leg.flex": -27, "spine.pitch": -18, "handL.y": 0.44, "handL.z": -0.04})
    m.phase(0.90, A={"hips.pitch": 10, "head.yaw": -10}, B={"leg.flex": -18, "spine.pitch": -10, "handL.y": 0.3, "handL.z": 0.12})
    return m.phase(1.40, A=back(init, "A", "hips.pitch", "head.yaw"), B=back(init, "B", "legL.flex", "legR.flex", "spine.pitch", "handL.y", "handL.z"))


def hold_crab_success():
    """Three slaps on the mat; the attacker gets up."""
    m = taps(go_on("HoldCrabSuccess", 3.8, hold_crab_init()))
    m.phase(1.55, A={**trunk(-0.2, 10, 6, 4, 6), "at": (0, 1.1, -90)}, B={"leg.flex": 0, "leg.knee": 30}, grips={"A.L": None, "A.R": None})
    return cheer(m, 1.90, {}).home(3.7)


def hold_crab_break():
    """The opponent straightens both legs, and throws the attacker off."""
    m = go_on("HoldCrabBreak", 2.0, hold_crab_init())
    m.phase(0.30, B={"leg.flex": -6, "leg.knee": 110})
    m.phase(0.48, A={"hips.pitch": 26, "hips.y": -0.32, "hand.x": 0.5, "hand.y": 0.2}, B={"leg.flex": 0, "leg.knee": 20}, hit={"A": 0.3}, grips={"A.L": None, "A.R": None})
    m.phase(0.95, A={**HEAVY, "at": (0, 0.5, -180), "hips.y": -0.2, "hips.pitch": 30}, **ON_SIDE)
    m.phase(1.35, A={"at": (0, 0.1, -60)}, **FACE_UP)
    return m.home(2.0)


MOVES = [hold_chin_init, hold_chin_loop, hold_chin_success, hold_chin_break, hold_arm_init, hold_arm_loop, hold_arm_success, hold_arm_break,
         hold_crab_init, hold_crab_loop, hold_crab_success, hold_crab_break]
