"""How classes of wrestlers strike first before a special, instead of seizing the opponent: drawn as grips.py says."""
import functools

from grips import FREE, by_class
from holds import REACH, STEP
from pairs import Move
from stances import DAZED, HEAVY, LIMP, trunk
from starts import HANG, bent_double, doubles_up, shoved, straightened


# Before a run-up: a push, and what each class does with the opponent, whom one hand still holds ----------------------------
def shove(kind, first, second, **more):
    return shoved(Move(f"grips/{kind}/ShoveInit2", 1.2, roots="ShoveInit2"), first, second, **more)


def steps_up(kind, way="Shove", cast=("Oak", "Falcon")):
    return Move(f"grips/{kind}/{way}Init1", 0.6, cast=cast, roots=f"{way}Init1").start(gap=REACH)


@functools.cache
def powerhouse_barge():
    """Storms in behind a shoulder."""
    m = steps_up("POWERHOUSE")
    m.phase(0.28, A={**trunk(-0.28, 26, 8, 4, -4), "at": (0, 0.5, 0), "hips.yaw": 34, "chest.yaw": 16, "handR.x": -0.1, "handR.y": 0.0, "handR.z": 0.24, "handL.x": 0.3, "handL.y": -0.2, "handL.z": 0.0, "fist": 1}, B={"hand.y": 0.2, "hand.z": 0.34})
    return m.phase(0.50, A={"at": (0, 0.24 + STEP, 0), "hips.yaw": 66, "hips.y": -0.22, "hips.pitch": 2, "spine.pitch": 0, "chest.pitch": 0}, B={"hips.pitch": 4}, lands={"ArmR": "Chest.front"}).phase(0.6)


@functools.cache
def highflyer_back_kick():
    """Turns round on one foot, and kicks backwards at the chest."""
    m = steps_up("HIGHFLYER")
    m.phase(0.28, A={"at": (0, 0.56, 150), "hips.y": -0.12, "hips.pitch": 14, "hand.x": 0.3, "hand.y": 0.1, "hand.z": 0.2, "freeR": 1, "legR.flex": 60, "legR.knee": 96, "legR.spread": 2}, B={"hand.y": 0.2, "hand.z": 0.34})
    return m.phase(0.48, A={"at": (0, 0.56, 184), "hips.y": -0.08, "hips.pitch": 56, "spine.pitch": 6, "head.pitch": 10, "legR.flex": -26, "legR.knee": 20, "hand.x": 0.36, "hand.y": 0.1, "hand.z": 0.36}, B={"hips.pitch": 6}, lands={"FootR": "Chest.front"}).phase(0.6)


@functools.cache
def showman_palm():
    """Comes as if to shake hands, and lays a palm on the face."""
    m = steps_up("SHOWMAN")
    m.phase(0.30, A={**trunk(-0.08, 4, 2, 0, 0), "at": (0, 0.5, 0), "handR.x": -0.14, "handR.y": 0.0, "handR.z": 0.44, "fistR": 0, "handL.x": 0.34, "handL.y": -0.28, "handL.z": -0.08}, B={"handR.x": -0.1, "handR.y": 0.0, "handR.z": 0.4, "handL.y": -0.1})
    return m.phase(0.50, A={"at": (0, 0.2 + STEP, 0), "hips.yaw": 16, "chest.yaw": 12, "handR.x": -0.02, "handR.y": 0.34, "handR.z": 0.46, "handR.bend": -50}, B={"hips.pitch": 2, "headfree": 1, "nod.pitch": -8}, lands={"HandR": "Head.front"}).phase(0.6)


@functools.cache
def wildcard_ram():
    """Rams the head into the chest."""
    m = steps_up("WILDCARD")
    m.phase(0.30, A={**trunk(-0.24, 24, 8, 4, -10), "at": (0, 0.5, 0), "hand.x": 0.4, "hand.y": -0.2, "hand.z": -0.06, "fist": 1}, B={"hand.y": 0.16, "hand.z": 0.34})
    return m.phase(0.50, A={"at": (0, 0.16 + STEP, 0), "hips.pitch": 50, "spine.pitch": 12, "chest.pitch": 10, "head.pitch": 66}, B={"hips.pitch": 4, "hand.x": 0.34}, lands={"Head": "Chest.front"}).phase(0.6)


@functools.cache
def technical_forearm():
    """Lays a forearm across the chest, and a foot behind the opponent's."""
    m = steps_up("TECHNICAL")
    m.phase(0.30, A={"at": (0, 0.5, 0), "hips.y": -0.2, "hips.pitch": 14, "hips.yaw": -20, "handR.x": -0.3, "handR.y": 0.2, "handR.z": 0.2, "elbowR": 2.4, "fistR": 1}, B={"hand.y": 0.16, "hand.z": 0.34})
    return m.phase(0.50, A={"at": (0, 0.22 + STEP, 0), "hips.yaw": 30, "chest.yaw": 16, "handR.x": 0.12, "handR.y": 0.2, "handR.z": 0.32, "elbowR": 3}, B={"hips.pitch": 4, "hand.x": 0.34, "hand.y": 0.14}, lands={"ForearmR": "Chest.front"}).phase(0.6)


def powerhouse_shove():
    """Spreads the other arm and roars."""
    return shove("POWERHOUSE", {**trunk(-0.06, -4, -4, -6, -12), "handR.x": -0.6, "handR.y": 0.14, "handR.z": 0.1, "elbowR": 1.6, "fistR": 1}, {"chest.pitch": -10, "head.pitch": -20, "handR.y": 0.24},
                 begins=powerhouse_barge(), lands={"ArmR": "Chest.front"}, push={"hips.z": 0.16, "hips.yaw": 76, "chest.yaw": 20})


def brawler_shove():
    """Shows the opponent a fist."""
    return shove("BRAWLER", {"hips.yaw": -20, "hips.pitch": 14, "handR.x": -0.16, "handR.y": 0.0, "handR.z": 0.36, "elbowR": 1.2, "fistR": 1}, {"handR.x": -0.08, "handR.y": 0.28, "handR.z": 0.42, "head.pitch": 12})


def highflyer_shove():
    """Turns on, takes an arm, and spreads the other one like a wing."""
    return shove("HIGHFLYER", {"hips.yaw": -26, "hips.y": -0.24, "hips.pitch": 16, "handR.x": -0.62, "handR.y": 0.06, "handR.z": -0.06, "elbowR": 1.2, "fistR": 0}, {"hips.y": -0.3, "handR.y": 0.3, "handR.z": -0.14},
                 begins=highflyer_back_kick(), lands={"FootR": "Chest.front"}, push={"hips.z": -0.1, "hips.pitch": 62, "legR.flex": -30, "legR.knee": 2}, near=0.56, apart=1.25, caught=0.3, holds="ForearmR.top@0.85")


def showman_shove():
    """Listens to the audience with a hand behind the ear."""
    return shove("SHOWMAN", {**trunk(-0.08, 4, 2, -2, 0), "hips.yaw": -30, "chest.yaw": -16, "head.yaw": -60, "handR.x": -0.24, "handR.y": 0.42, "handR.z": 0.1, "elbowR": 3, "fistR": 0}, {"hips.roll": 6, "head.roll": 8},
                 begins=showman_palm(), lands={"HandR": "Head.front"}, push={"hips.z": 0.12, "hips.yaw": 24, "chest.yaw": 24, "handR.y": 0.4, "handR.z": 0.62})


def technical_shove():
    """Keeps the opponent at arm's length, and takes aim along the arm."""
    return shove("TECHNICAL", {"hips.y": -0.2, "hips.yaw": -30, "chest.yaw": -16, "handR.x": -0.3, "handR.y": 0.3, "handR.z": 0.1, "elbowR": 2.4, "fistR": 1}, {"hips.y": -0.26, "hips.z": -0.05, "handR.z": -0.04},
                 begins=technical_forearm(), lands={"ForearmR": "Chest.front"}, push={"hips.z": 0.12, "hips.yaw": 46, "chest.yaw": 28})


def wildcard_shove():
    """Scrapes the mat with a foot like a bull, the head low."""
    low = {**trunk(-0.2, 24, 10, 8, 8), "handR.x": -0.4, "handR.y": -0.16, "handR.z": -0.04, "elbowR": 1.6, "fistR": 1}
    return shove("WILDCARD", {**low, "freeR": 1, "legR.flex": -6, "legR.knee": 40, "hips.x": 0.06}, {"legR.flex": 40, "legR.knee": 50, "head.pitch": 12},
                 begins=wildcard_ram(), lands={"Head": "Chest.front"}, push={"hips.z": 0.16, "hips.pitch": 30, "head.pitch": 10})


# After a blow in the belly: what each class, or a single wrestler, does with an opponent who is bent double ------------
STRUCK = 0.78  # the second of the blow
FLANKS = {"A.L": "Spine.right", "A.R": "Spine.left"}  # arms don't reach round the belly from above
PUSHES = {"B.L": "ThighR.front@0.3", "B.R": "ThighL.front@0.3"}  # the opponent, against the attacker's thighs


def kick(kind, near=0.74, first=None):
    """`near`: how far the attacker steps up, usually so that the opponent's hands reach the attacker, too."""
    return bent_double(Move(f"grips/{kind}/KickInit2", 1.2, roots="KickInit2"), near, first)


@functools.cache
def powerhouse_fist():
    """Drives a fist from below into the belly."""
    return doubles_up(steps_up("POWERHOUSE", "Kick"),
                      {"at": (0, 0.5, 0), "hips.y": -0.26, "hips.pitch": 20, "hips.yaw": -40, "chest.yaw": -16, "handR.x": -0.4, "handR.y": -0.3, "handR.z": -0.1, "fistR": 1},
                      {"at": (0, 0.7, 0), "hips.y": -0.16, "hips.yaw": 28, "chest.yaw": 16, "hips.pitch": 12, "handR.x": -0.02, "handR.y": -0.06, "handR.z": 0.5, "aimR": 1, "handR.twist": -70}, {"HandR": "Spine.front"},
                      {"hips.yaw": 10, "hips.pitch": 10, "handR.z": 0.3, "aimR": 0, "handR.twist": 0})


@functools.cache
def highflyer_knee():
    """Leaps knee first into the belly."""
    return doubles_up(steps_up("HIGHFLYER", "Kick"),
                      {"at": (0, 0.56, 0), "hips.y": -0.2, "hips.pitch": 14, "hand.x": 0.3, "hand.y": 0.2, "hand.z": 0.4},
                      {"at": (0, 0.72, 0), "hips.y": 0.08, "hips.pitch": -14, "free": 1, "legR.flex": 104, "legR.knee": 118, "legR.spread": 2, "legL.flex": -10, "legL.knee": 50, "hand.x": 0.44, "hand.y": 0.24, "hand.z": 0.1}, {"ShinR": "Spine.front"},
                      {"free": 0, "hips.y": -0.2, "hips.pitch": 14, "hand.y": 0.0}).leap(0.16, 0.3)


@functools.cache
def technical_round_kick():
    """Turns the hip in, and kicks the belly from the side."""
    return doubles_up(steps_up("TECHNICAL", "Kick"),
                      {"at": (0, 0.46, 0), "hips.y": -0.1, "hips.yaw": -10, "hips.roll": -8, "hips.x": 0.08, "freeR": 1, "legR.flex": 50, "legR.spread": 40, "legR.knee": 100, "hand.x": 0.34, "hand.y": 0.16, "hand.z": 0.24},
                      {"hips.y": -0.06, "hips.yaw": 56, "hips.roll": -14, "chest.yaw": -30, "legR.flex": 62, "legR.spread": 34, "legR.knee": 10, "handR.x": -0.5, "handR.y": -0.1, "handR.z": -0.1}, {"FootR": "Spine.left"},
                      {"hips.yaw": 20, "hips.roll": 0, "chest.yaw": 0, "legR.spread": 10, "legR.flex": 50, "legR.knee": 80})


@functools.cache
def wildcard_butt():
    """Runs head first into the belly."""
    return doubles_up(steps_up("WILDCARD", "Kick"),
                      {**trunk(-0.3, 44, 12, 8, 20), "at": (0, 0.46, 0), "hand.x": 0.4, "hand.y": -0.2, "hand.z": -0.06, "fist": 1},
                      {"at": (0, 0.6, 0), "hips.y": -0.34, "hips.pitch": 66, "head.pitch": 80}, {"Head": "Spine.front"},
                      {"hips.y": -0.24, "hips.pitch": 30, "spine.pitch": 8, "chest.pitch": 4, "head.pitch": 0})


def powerhouse_kick():
    """Takes the opponent by the waist with both hands, lifts the body, whose feet kick the air, and drops it."""
    m = kick("POWERHOUSE", first=powerhouse_fist())
    m.phase(0.32, A={**trunk(-0.34, 46, 14, 8, 10), "at": (0.1, 0.8, 0)}, B={"hips.pitch": 70}, grips={**FLANKS, **PUSHES})
    m.phase(0.56, A=trunk(-0.14, 8, 6, 6, 0), B={**LIMP, "loose": 0.2, "legL.flex": 50, "legL.knee": 60, "legR.flex": 6, "legR.knee": 20, "hand.x": 0.3, "hand.y": 0.1, "hand.z": 0.4}, on=("Chest.front", "Hips.back"), turn=(0, -126, 0), shift=(0, -0.1, 0.04), grips={"B.L": None, "B.R": None})
    m.phase(0.66, A={"hips.pitch": 2}, B={"legL.flex": 6, "legL.knee": 20, "legR.flex": 54, "legR.knee": 60}, turn=(0, -132, 0))
    m.phase(STRUCK, A={**trunk(-0.3, 36, 12, 8, 10)}, B={**DAZED, "loose": 0, "free": 0, "hips.y": -0.4, "hips.pitch": 58, **HANG}, on=None, turn=(0, 0, 0), shift=(0, 0, 0), hit={"B": 1})
    return straightened(m)


def brawler_kick():
    """Pulls the head down, against which the opponent pushes, and strikes it up again with a fist from below."""
    m = kick("BRAWLER")
    m.phase(0.30, A={"hips.y": -0.14}, B={"hips.pitch": 50}, grips={"A.L": "Neck.back", **PUSHES})
    m.phase(0.42, A={"hips.z": -0.08, "hips.pitch": 6, "hips.x": 0.06}, B={"hips.pitch": 28, "hips.z": -0.1, "hips.y": -0.1, "hips.x": 0.08, "hips.roll": 6})
    m.phase(0.60, A={"hips.y": -0.32, "hips.x": 0, "hips.z": -0.04, "hips.pitch": 26, "hips.yaw": -42, "chest.yaw": -20, "handR.x": -0.42, "handR.y": -0.34, "handR.z": -0.1, "elbowR": 0.6, "fistR": 1}, B={"hips.pitch": 66, "hips.x": -0.03, "hips.y": -0.28, "hips.roll": 0}, grips={"B.L": None})
    m.phase(STRUCK, A={"hips.y": -0.06, "hips.pitch": 6, "hips.yaw": 26, "chest.yaw": 20, "chest.pitch": -6, "handR.x": 0.02, "handR.y": 0.06, "handR.z": 0.5, "aimR": 1, "handR.twist": -70}, B={"hips.pitch": 44, "headfree": 1}, hit={"B": 1.2}, lands={"HandR": "Head.front"}, grips=FREE)
    m.phase(0.94, A={"hips.y": 0, "handR.y": 0.5, "handR.z": 0.36}, B={**trunk(-0.1, -12, -4, -10), "hips.z": -0.12, "nod.pitch": -24, "hand.x": 0.46, "hand.y": 0.1, "hand.z": 0.26})
    return m.home(1.2, B=DAZED)


def highflyer_kick():
    """Jumps, with a hand on the opponent's back, and comes down on it with an elbow."""
    m = kick("HIGHFLYER", first=highflyer_knee())
    m.phase(0.32, A={"hips.y": -0.3, "hips.pitch": 24, "handR.x": -0.3, "handR.y": -0.2, "handR.z": -0.1}, B={"hips.x": 0.04}, grips={"A.L": "Chest.back", **PUSHES})
    m.phase(0.42, A={"hips.y": -0.02, "hips.pitch": 4, "foot.pitch": 40, "handR.x": -0.26, "handR.y": 0.5, "handR.z": 0.1}, B={"hips.pitch": 48, "hips.x": -0.03}, grips={"B.L": None, "B.R": None})
    m.phase(0.60, A={"free": 1, "legL.flex": 40, "legL.knee": 100, "legR.flex": 10, "legR.knee": 96, "leg.spread": 10, "hips.pitch": -8, "chest.pitch": -10, "chest.yaw": -24, "handR.y": 0.7, "handR.z": 0.0, "elbowR": 1.8, "fistR": 1}, B={"hips.pitch": 52, "hand.z": 0.34, "hand.y": 0.1})
    m.phase(STRUCK, A={**trunk(-0.14, 34, 14, 14, 20), "hips.z": 0.06, "chest.yaw": 16, "free": 0, "foot.pitch": 0, "handR.x": 0.04, "handR.y": 0.06, "handR.z": 0.4, "elbowR": 2}, B={"hips.y": -0.38, "hips.pitch": 70, **HANG}, hit={"B": 1}, lands={"ForearmR": "Chest.back"}).leap(0.42, STRUCK)
    return straightened(m)


def technical_kick():
    """Wrings one arm up behind the opponent's back, and strikes the shoulder."""
    m = kick("TECHNICAL", first=technical_round_kick())
    m.phase(0.32, A={"at": (0.06, 0.76, 0), "hips.pitch": 24}, B={"hips.pitch": 44, "handL.x": 0.3, "handL.y": 0.12, "handL.z": 0.34}, grips={"A.L": "ForearmL.top@0.7", "A.R": "ForearmL.under@0.85", "B.R": "ThighL.front@0.3"})
    m.phase(0.50, A={"at": (0.14, 0.8, 0), "hips.y": -0.04, "hips.pitch": 0, "spine.pitch": 0, "chest.pitch": -4}, B={"hips.pitch": 60, "hips.roll": -16, "hips.y": -0.06, "foot.pitch": 34, "handL.x": 0.34, "handL.y": 0.42, "handL.z": -0.16, "elbowL": 1.6})
    m.phase(0.64, A={"hips.yaw": -16, "chest.yaw": -14, "handR.x": -0.3, "handR.y": 0.62, "handR.z": 0.06, "elbowR": 2, "fistR": 1}, B={"hips.roll": -8, "hips.x": 0.05, "handL.z": -0.24}, grips={"A.R": None, "B.R": None})
    m.phase(STRUCK, A={"hips.y": -0.22, "hips.pitch": 26, "hips.yaw": 6, "chest.pitch": 14, "chest.yaw": 18, "handR.x": 0.0, "handR.y": 0.1, "handR.z": 0.44}, B={"hips.y": -0.36, "hips.pitch": 70, "hips.roll": -10, "foot.pitch": 0}, hit={"B": 0.9}, lands={"ForearmR": "Chest.back"})
    m.phase(0.90, B={"hips.roll": 0, **HANG}, grips={"A.L": None})
    return straightened(m)


def wildcard_kick():
    """Drums with both fists on the back of the opponent, who pushes and staggers."""
    m = kick("WILDCARD", first=wildcard_butt())
    for time, side, other in ((0.40, "L", "R"), (0.59, "R", "L"), (STRUCK, "L", "R")):
        m.phase(time, A={"hips.pitch": 22, "hips.y": -0.14, f"hand{side}.x": 0.1 if side == "L" else -0.1, f"hand{side}.y": 0.02, f"hand{side}.z": 0.5, f"hand{other}.y": 0.56, f"hand{other}.z": 0.2, "elbow": 1.4, "fist": 1},
                B={"hips.y": -0.26 if time == STRUCK else -0.18, "hips.x": 0.06 if side == "L" else -0.06, "hips.roll": 6 if side == "L" else -6}, lands={"Hand" + side: "Chest.back"},
                **({"hit": {"B": 0.9}} if time == STRUCK else {}), grips=PUSHES if time == 0.40 else FREE if time == STRUCK else {})
    return straightened(m)


def ray_kick():
    """Turns the opponent round below a lifted hand as in a dance, and slaps the dizzy one."""
    m = kick("Ray", 0.56)
    m.phase(0.32, A={**trunk(-0.08, 4, 2, 0, 0), "hips.x": 0.05}, B={**trunk(-0.08, 16, 6, 4, 10), "handR.x": -0.2, "handR.y": 0.4, "handR.z": 0.3, "at": (0, 0.06, 50)}, grips={"A.L": "ForearmR.top@0.9"})
    # close enough for the lifted hand to lead the arm all the way round
    m.phase(0.50, A={"hips.x": -0.06, "hips.roll": 6, "hips.z": 0.08, "handL.x": 0.1, "handL.y": 0.56, "handL.z": 0.5, "handR.x": -0.6, "handR.y": 0.2, "handR.z": 0.1, "fistR": 0}, B={"at": (0, 0.2, 185), "headfree": 1, "hips.z": 0, "handR.x": 0.0, "handR.y": 0.6, "handR.z": -0.1, "handL.x": 0.5, "handL.y": 0.1, "handL.z": 0.2})
    m.phase(0.67, A={"hips.x": 0.06, "hips.roll": -6, "hips.z": 0, "hips.yaw": -30, "chest.yaw": -20, "handR.x": -0.56, "handR.y": 0.34, "handR.z": 0.0}, B={"at": (0, 0.14, 315), "hips.roll": 6, "handR.x": -0.1, "handR.y": 0.5, "handR.z": 0.3})
    m.phase(STRUCK, A={"hips.x": 0, "hips.roll": 0, "hips.z": 0.1, "hips.yaw": 22, "chest.yaw": 24, "handR.x": 0.04, "handR.y": 0.34, "handR.z": 0.5}, B={"at": (0, 0.08, 360), "hips.roll": 0}, hit={"B": 1}, lands={"HandR": "Head.left"}, grips=FREE)
    m.phase(0.96, A={"hips.z": 0, "hips.yaw": 30, "handR.x": 0.2}, B={"nod.yaw": 34, "hips.roll": 8, "hips.pitch": 12, "handR.y": -0.1, "handL.y": -0.1})
    return m.home(1.2, B=DAZED)


def velvet_kick():
    """Leads the opponent, who tugs at her hand on tiptoe, to and fro by an ear, and slaps the face."""
    m = kick("Velvet")
    m.phase(0.32, A={**trunk(-0.06, -2, 0, -4, -6), "handL.y": 0.2, "handL.z": 0.44, "handR.x": -0.3, "handR.y": -0.3, "handR.z": 0.04, "elbowR": 3}, B={**trunk(-0.12, 30, 10, 6, 0), "hips.z": -0.1, "foot.pitch": 30, "headfree": 1, "nod.roll": 20}, grips={"A.L": "Head.right", "B.L": "ForearmL.under@0.6", "B.R": "ForearmL.top@0.7"})
    m.phase(0.47, A={"hips.x": 0.1, "hips.yaw": 16, "chest.yaw": 10, "head.yaw": -40}, B={"at": (-0.16, 0.06, 0), "hips.x": -0.06, "hips.roll": 12, "hips.pitch": 22, "handL.x": 0.5, "handL.y": 0.1, "handL.z": 0.3})
    m.phase(0.64, A={"hips.x": -0.05, "hips.yaw": -30, "chest.yaw": -16, "head.yaw": 0, "handR.x": -0.58, "handR.y": 0.3, "handR.z": 0.0, "fistR": 0, "elbowR": 1}, B={"at": (0.08, 0, 0), "hips.x": 0.04, "hips.roll": -12, "hips.pitch": 16, "handL.x": 0.4, "handL.y": -0.1})
    m.phase(STRUCK, A={"hips.x": 0, "hips.z": 0.1, "hips.yaw": 22, "chest.yaw": 24, "handR.x": 0.04, "handR.y": 0.3, "handR.z": 0.5}, B={"hips.roll": 0, "nod.roll": 0, "foot.pitch": 0}, hit={"B": 1}, lands={"HandR": "Head.left"}, grips=FREE)
    m.phase(0.96, A={"hips.z": 0, "hips.yaw": 30, "handR.x": 0.2}, B={"nod.yaw": 34, "hips.roll": 8, "hips.pitch": 12, "hand.y": -0.1})
    return m.home(1.2, B=DAZED)


def baker_kick():
    """Shakes the opponent like a sack of flour, leans far back, and straightens the opponent with the belly."""
    m = kick("Baker")
    m.phase(0.32, A={**trunk(-0.16, 10, 4, 2, 4), "hand.x": 0.3, "hand.y": 0.0, "hand.z": 0.44}, B={"hips.pitch": 50}, grips={"A.L": "Neck.right", "A.R": "Neck.left", **PUSHES})
    m.phase(0.42, A={"hips.y": -0.04, "hips.pitch": 0, "hips.x": 0.05}, B={"hips.pitch": 26, "hips.y": -0.1, "hips.x": -0.06})
    m.phase(0.53, A={"hips.y": -0.26, "hips.pitch": 22, "hips.x": -0.04}, B={"hips.pitch": 64, "hips.y": -0.24, "hips.x": 0.05})
    m.phase(0.64, A={"hips.x": 0, "hips.z": -0.16, "hips.y": -0.22, "hips.pitch": 14, "hand.x": 0.62, "hand.y": 0.2, "hand.z": 0.0, "fist": 0.1}, B={"hips.pitch": 42, "hips.x": 0}, grips=FREE)
    m.phase(STRUCK, A={**trunk(-0.04, -22, -8, -4, 10), "hips.z": 0.26, "hand.x": 0.6, "hand.y": 0.3, "hand.z": -0.1}, B={"hips.pitch": 36, "headfree": 1}, hit={"B": 1.2}, lands={"Belly": "Head.front"})
    m.phase(0.94, A={"hips.z": 0.06, "hips.pitch": -6}, B={**trunk(-0.12, -10, -2, -6), "hips.z": -0.16, "nod.pitch": -20, "hand.x": 0.5, "hand.y": 0.1, "hand.z": 0.3})
    return m.home(1.2, B=DAZED)


MOVES = (by_class("ShoveInit1", powerhouse_barge, highflyer_back_kick, technical_forearm, showman_palm, wildcard_ram)
         | by_class("ShoveInit2", powerhouse_shove, brawler_shove, highflyer_shove, technical_shove, showman_shove, wildcard_shove)
         | by_class("KickInit1", powerhouse_fist, highflyer_knee, technical_round_kick, wildcard_butt)
         | by_class("KickInit2", powerhouse_kick, brawler_kick, highflyer_kick, technical_kick, wildcard_kick)
         | {"grips/Baker/KickInit2": baker_kick, "grips/Ray/KickInit2": ray_kick, "grips/Velvet/KickInit2": velvet_kick})
