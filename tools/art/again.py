"""Other ways to begin a special: drawn if the special before it has begun in the same way, so that no fight shows one
twice in a row. The fight computes with the usual clips, so each has the same length as these, blows at the same moments,
and roots that travel the same way."""
import functools

from holds import REACH, STEP
from pairs import Move
from stances import DAZED, HEAVY, LIMP, POISED, trunk
from starts import bent_double, doubles_up, shoved, straightened


def again(name, seconds):
    return Move(f"grips/AGAIN/{name}", seconds, cast=("Oak", "Falcon"), roots=name)


# Before a run-up: a boot against the chest instead of both hands --------------------------------------------------------
@functools.cache
def boot_init1():
    m = again("ShoveInit1", 0.6).start(gap=REACH)
    m.phase(0.26, A={"at": (0, 0.4, 0), "hips.y": -0.1, "hips.pitch": 2, "hips.x": 0.07, "freeR": 1, "legR.flex": 98, "legR.knee": 112, "legR.spread": 2, "hand.x": 0.4, "hand.y": 0.14, "hand.z": 0.24}, B={"hand.y": 0.2, "hand.z": 0.34})
    return m.phase(0.46, A={"hips.y": -0.06, "hips.z": 0.06, "hips.pitch": -20, "chest.pitch": 14, "legR.flex": 88, "legR.knee": 40}, B={"hips.pitch": 6}, lands={"FootR": "Chest.front"}).phase(0.6)


def boot_init2():
    return shoved(again("ShoveInit2", 1.2), {"handR.x": -0.34, "handR.y": 0.3, "handR.z": 0.06, "elbowR": 1.6}, {"hips.y": -0.24, "handR.y": 0.1},
                  begins=boot_init1(), lands={"FootR": "Chest.front"}, push={"hips.z": 0.14, "hips.pitch": -28, "chest.pitch": 16, "legR.flex": 82, "legR.knee": 4})


# Instead of a lock by neck and arm: both arms round the waist ------------------------------------------------------------
@functools.cache
def waist_init1(name):
    """Ducks under the arms."""
    m = again(f"{name}Init1", 0.6).start(gap=REACH)
    m.phase(0.30, A={**trunk(-0.34, 34, 10, 6, -4), "at": (0, 0.5, 0), "hand.x": 0.36, "hand.y": -0.06, "hand.z": 0.42, "fist": 0.2, "elbow": 1.4}, B={"hand.y": 0.24, "hand.z": 0.4})
    return m.phase(0.50, A={**trunk(-0.32, 26, 8, 4, 8), "at": (0, 0.42 + STEP, 0)}, B={**trunk(-0.1, 4, 4, 4, 10), "hips.z": -0.06}, grips={"A.L": "Spine.right", "A.R": "Spine.left", "B.L": "ArmR.top@0.3", "B.R": "ArmL.top@0.3"}).phase(0.6)


def waist_init2(name, seconds, blow):
    """Sways with the opponent, who pushes against the shoulders, lifts the opponent up, and drops the opponent."""
    m = again(f"{name}Init2", seconds).after(waist_init1(name))
    m.phase(0.22, A={"hips.x": 0.06, "hips.y": -0.26}, B={"hips.x": -0.06, "hips.pitch": 12})
    m.phase(0.44, A={"hips.x": -0.05, "hips.y": -0.38}, B={"hips.x": 0.05, "hips.pitch": 0})
    m.phase(blow - 0.22, A={**trunk(-0.04, -10, -4, -2, 6)}, B={**LIMP, "loose": 0.2, "leg.flex": 20, "leg.knee": 40, "hand.x": 0.3, "hand.y": 0.1, "hand.z": 0.3}, on=("Chest.front", "Spine.front"), shift=(0, 0.03, 0))
    m.phase(blow, A=trunk(-0.3, 26, 10, 8, 16), B={**DAZED, "loose": 0, "free": 0, "hips.y": -0.34, "hips.pitch": 24}, on=None, hit={"B": 1}, grips={"A.L": None, "A.R": None, "B.L": None, "B.R": None})
    m.phase(blow + 0.14, A={**HEAVY, "at": (0, 0.62, 0), "hips.pitch": 16}, B={"hips.y": -0.2, "hips.pitch": 16})
    return m.home(seconds, B=DAZED)


# Instead of a boot or a fist in the belly: a knee, and the head under one arm ----------------------------------------------
@functools.cache
def knee_init1():
    """Takes both shoulders, and lifts a knee into the belly."""
    return doubles_up(again("KickInit1", 0.6).start(gap=REACH),
                      {"at": (0, 0.6, 0), "hips.y": -0.16, "hips.pitch": 12, "hand.x": 0.2, "hand.y": 0.2, "hand.z": 0.46, "fist": 0.2},
                      {"at": (0, 0.78, 0), "hips.y": -0.04, "hips.pitch": -8, "hips.x": 0.06, "freeR": 1, "legR.flex": 100, "legR.knee": 116, "legR.spread": 2}, {"ShinR": "Spine.front"},
                      {"freeR": 0, "hips.y": -0.14, "hips.x": 0, "hips.pitch": 12})


def knee_init2():
    """Drags the opponent, who pushes and stumbles, to and fro by the head, and lifts the knee again."""
    m = bent_double(again("KickInit2", 1.2), 0.78, knee_init1())
    m.phase(0.32, A={**trunk(-0.18, 16, 8, 4, 4), "hips.x": 0.05, "elbowL": 2}, B={"hips.pitch": 58}, grips={"A.L": "Neck.back", "A.R": "Neck.left", "B.L": "ThighR.front@0.3", "B.R": "ThighL.front@0.3"})
    m.phase(0.46, A={"at": (0.1, 0.8, 14), "hips.x": 0.06}, B={"at": (-0.18, 0.04, 0), "hips.roll": 8, "hips.pitch": 50})
    m.phase(0.62, A={"at": (-0.08, 0.76, -10), "hips.x": -0.06}, B={"at": (0.16, 0.04, 0), "hips.roll": -8, "hips.pitch": 60})
    m.phase(0.78, A={"at": (0, 0.76, 0), "hips.y": -0.02, "hips.x": 0.07, "hips.pitch": -6, "freeR": 1, "legR.flex": 98, "legR.knee": 114, "legR.spread": 2}, B={"at": (0, 0, 0), "hips.roll": 0, "hips.pitch": 50, "hips.y": -0.14}, hit={"B": 1}, lands={"ShinR": "Chest.front"}, grips={"B.L": None, "B.R": None})
    m.phase(0.90, A={"freeR": 0, "hips.x": 0, "hips.y": -0.14, "hips.pitch": 12})
    return straightened(m)


MOVES = {"grips/AGAIN/KickInit1": knee_init1, "grips/AGAIN/KickInit2": knee_init2, "grips/AGAIN/ShoveInit1": boot_init1, "grips/AGAIN/ShoveInit2": boot_init2}
for _name, _seconds, _blow in (("Grapple", 1.3, 0.94), ("Wrist", 1.5, 1.05)):
    MOVES |= {f"grips/AGAIN/{_name}Init1": functools.partial(waist_init1, _name), f"grips/AGAIN/{_name}Init2": functools.partial(waist_init2, _name, _seconds, _blow)}
