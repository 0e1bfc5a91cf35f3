"""How classes of wrestlers begin a hold, or a run-up: drawn instead of GrappleInit2, HeadlockInit2 and so on, with which
the fight computes. So each has the same length as these, blows at the same moments, and roots that travel the same
way."""
import functools

from alone import fist
from holds import REACH, STEP, grapple_init1, headlock_init1, wrist_init1
from pairs import RUN_UP, Move
from stances import DAZED, HEAVY, LIMP, POISED, trunk
from starts import HANG, STORMS, bent_double, doubles_up, pull_init1, shoved, straightened
from throws import REELS, TOTTERS

# seconds: the blow in the grapple, the blows in the headlock, and the end of both clips
BLOW, BLOWS, END = 0.94, (0.42, 0.76), 1.3

# the attacker after the last blow: leans to the opponent, whose neck one hand still holds
CLINCH = {**HEAVY, **trunk(-0.22, 28, 10, 8, -4)}
FREE = dict.fromkeys(("A.L", "A.R", "B.L", "B.R"))  # all hands let go


def grapple(kind):
    return Move(f"grips/{kind}/GrappleInit2", END, roots="GrappleInit2").after(grapple_init1())


def headlock(kind):
    return Move(f"grips/{kind}/HeadlockInit2", END, roots="HeadlockInit2").after(headlock_init1())


def powerhouse_grapple():
    """Lifts the opponent by the armpits, face to face, lets the opponent kick the air, and answers with a headbutt."""
    m = grapple("POWERHOUSE")
    m.phase(0.16, A={**trunk(-0.26, 18, 8, 6, -4), "hand.x": 0.22, "hand.y": -0.1, "hand.z": 0.4, "elbow": 1.6}, B={**trunk(-0.08, 8, 4, 4, 10), "headfree": 1, "nod.pitch": 10, "hand.x": 0.36, "hand.y": -0.1, "hand.z": 0.3}, grips={"A.L": None, "A.R": None, "B.L": None, "B.R": None})
    m.phase(0.28, grips={"A.L": "Chest.right@0.2", "A.R": "Chest.left@0.2"})
    m.phase(0.44, A=trunk(-0.2, 8, 4, 2, -4), B={**LIMP, "loose": 0.2, "leg.flex": 10, "leg.knee": 24, "hand.x": 0.3, "hand.y": 0.0, "hand.z": 0.3, "nod.pitch": -8}, on=("Chest.front", "Chest.front"), shift=(0, 0.03, 0.22), turn=(0, 2, 0), grips={"B.L": "ForearmR.top@0.7", "B.R": "ForearmL.top@0.7"})
    m.phase(0.66, A=trunk(-0.03, -10, -4, -4, -2), B={"legL.flex": 52, "legL.knee": 84, "legR.flex": -6, "legR.knee": 30}, shift=(0, 0.08, 0.2))
    m.phase(0.76, B={"legL.flex": -6, "legL.knee": 30, "legR.flex": 56, "legR.knee": 84}, turn=(0, 0, 4))
    m.phase(0.84, A={"hips.pitch": -12, "chest.pitch": -8, "head.pitch": -22}, B={"legL.flex": 44, "legL.knee": 70, "legR.flex": 0, "legR.knee": 30}, turn=(0, 0, -3))
    m.phase(BLOW, A={"hips.pitch": -2, "chest.pitch": 8, "head.pitch": 26}, hit={"B": 1}, lands={"Head": "Head.front"}, shift=(0, 0.04, 0.26), grips={"A.L": None, "A.R": None, "B.L": None, "B.R": None})
    m.phase(1.10, A={**trunk(-0.1, 12, 4, 4, 6)}, B={**DAZED, "loose": 0, "free": 0, "headfree": 1, "nod.pitch": -10}, on=None, turn=(0, 0, 0))
    return m.home(END, B=DAZED)


def brawler_grapple():
    """Holds the opponent's neck, swings far back, and drives a fist into the belly."""
    m = grapple("BRAWLER")
    m.phase(0.34, A={**trunk(-0.16, 16, 8, 6, 2), "hips.yaw": -10, "handR.x": -0.34, "handR.y": 0.0, "handR.z": 0.2, "fistR": 1}, B={**trunk(-0.24, 50, 12, 8, 16), "hand.y": -0.05, "hand.z": 0.36}, grips={"A.L": "Neck.back", "A.R": None, "B.L": None, "B.R": None})
    m.phase(0.54, A={"hips.y": -0.12, "hips.x": 0.05}, B={"hips.pitch": 54, "hips.x": -0.05})
    m.phase(0.74, A={"hips.yaw": -40, "chest.yaw": -22, "hips.pitch": 16, "hips.y": -0.2, "hips.x": -0.04, "handR.x": -0.5, "handR.y": -0.06, "handR.z": -0.06, "elbowR": 1.4}, B={"hips.pitch": 46, "hips.x": 0})
    m.phase(BLOW, A={"hips.yaw": 26, "chest.yaw": 18, "hips.y": -0.1, "hips.z": 0.06, **fist("R", 0.02, 0.0, 0.6)}, B={"hips.pitch": 42, "spine.pitch": 18, "hips.z": -0.12, "hips.y": -0.1}, hit={"B": 1}, lands={"HandR": "Spine.front"})
    m.phase(1.10, A={"hips.yaw": 10, "hips.z": 0, "aimR": 0}, B={"hips.pitch": 30, "hand.y": -0.2, "hand.z": 0.36, "hand.x": 0.2}, grips={"A.L": None})
    return m.home(END, B=DAZED)


def highflyer_grapple():
    """Takes the opponent's head in both hands, jumps, and lifts a knee into the chest."""
    m = grapple("HIGHFLYER")
    m.phase(0.22, A={**trunk(-0.12, 8, 4, 4, 8), "hand.y": 0.26, "hand.z": 0.5}, B={**trunk(-0.18, 26, 12, 8, 16), "hand.y": -0.02, "hand.z": 0.34}, grips={"A.L": "Neck.right", "A.R": "Neck.left", "B.L": None, "B.R": None})
    m.phase(0.44, A={"hips.x": 0.08, "hips.y": -0.08}, B={"hips.x": 0.08, "hips.roll": -6})
    m.phase(0.64, A={"hips.x": -0.04, "hips.y": -0.14}, B={"hips.x": -0.06, "hips.roll": 6})
    m.phase(0.74, A={"hips.x": 0, "hips.y": -0.3, "hips.pitch": 22}, B={"hips.x": 0, "hips.roll": 0})
    m.phase(0.85, A={"hips.y": -0.02, "hips.pitch": 4, "hips.z": 0.06, "footL.pitch": 40, "freeR": 1, "legR.flex": 50, "legR.knee": 90, "legR.spread": 2})
    m.phase(BLOW, A={**trunk(0.06, -14, 6, 6, 10), "hips.z": 0.1, "freeL": 1, "legR.flex": 108, "legR.knee": 118, "legL.flex": -6, "legL.knee": 46}, B={"hips.pitch": 40, "hips.z": -0.1, "spine.pitch": 16}, hit={"B": 1}, lands={"ShinR": "Chest.front"})
    m.phase(1.12, A={"free": 0, **trunk(-0.14, 12, 6, 4, 6)}, B={"hand.y": -0.2, "hand.z": 0.2}, grips={"A.L": None, "A.R": None}).leap(0.85, 1.12)
    return m.home(END, B=DAZED)


def technical_grapple():
    """Turns the opponent's arm aside, steps in, and strikes the chin with a forearm from below."""
    m = grapple("TECHNICAL")
    m.phase(0.20, A={**trunk(-0.16, 14, 6, 4, 8), "hips.x": 0.05}, B={**trunk(-0.16, 18, 8, 6, 8), "handL.x": 0.24, "handL.y": 0.14, "handL.z": 0.46, "headfree": 1}, grips={**FREE, "A.L": "ForearmL.top@0.8", "A.R": "Neck.left", "B.R": "Neck.back"})
    m.phase(0.46, A={"hips.x": -0.08, "hips.yaw": 20, "chest.yaw": 10, "hips.y": -0.24}, B={"hips.x": -0.1, "hips.roll": 12, "hips.pitch": 28, "handL.x": 0.4, "handL.y": 0.0})
    m.phase(0.62, A={"hips.x": 0.02, "hips.yaw": -10}, B={"hips.x": 0.06, "hips.roll": -6, "hips.pitch": 18}, grips={"B.R": None})
    m.phase(0.78, A={"hips.y": -0.32, "hips.pitch": 26, "hips.yaw": -38, "chest.yaw": -18, "handR.x": -0.3, "handR.y": -0.3, "handR.z": 0.0, "elbowR": 1, "fistR": 1}, B={"hips.x": 0, "hips.roll": 0, "hips.pitch": 24}, grips={"A.R": None})
    m.phase(BLOW, A={**trunk(0.0, -4, -2, -6, 0), "hips.yaw": 26, "chest.yaw": 20, "hips.z": 0.1, "handR.x": 0.0, "handR.y": 0.4, "handR.z": 0.34, "elbowR": 1.6}, B={"hips.pitch": 14}, hit={"B": 1.1}, lands={"ForearmR": "Head.front"}, grips=FREE)
    m.phase(1.08, A={"handR.y": 0.5}, B={"hips.z": -0.12, "hips.pitch": -10, "chest.pitch": -8, "nod.pitch": -20, "hand.x": 0.46, "hand.y": 0.1, "hand.z": 0.24})
    return m.home(END, B=DAZED)


def showman_grapple():
    """Takes the opponent by the chin, asks the audience with the other hand behind the ear, and slaps the face."""
    m = grapple("SHOWMAN")
    m.phase(0.22, A={**trunk(-0.16, 18, 8, 4, -12), "handL.x": 0.1, "handL.y": 0.28, "handL.z": 0.5, "handR.x": -0.4, "handR.y": 0.0, "handR.z": 0.2}, B={**trunk(-0.2, 20, 10, 8, -10), "headfree": 1, "nod.pitch": -12, "hand.x": 0.34, "hand.y": -0.24, "hand.z": 0.2}, grips={"A.L": "Neck.front", "A.R": None, "B.L": None, "B.R": None})
    m.phase(0.42, A={"hips.yaw": -26, "chest.yaw": -20, "head.yaw": -60, "hips.x": 0.04, "handR.x": -0.24, "handR.y": 0.42, "handR.z": 0.1, "elbowR": 3, "fistR": 0}, B={"hips.x": 0.03, "nod.yaw": 10})
    m.phase(0.62, A={"hips.x": 0.06, "head.roll": 8, "handR.y": 0.44}, B={"hips.x": -0.02, "nod.yaw": -8})
    m.phase(0.78, A={"hips.yaw": -34, "chest.yaw": -26, "head.yaw": 0, "head.roll": 0, "handR.x": -0.56, "handR.y": 0.32, "handR.z": 0.0, "elbowR": 1}, B={"hips.x": 0, "nod.yaw": 0})
    m.phase(BLOW, A={"hips.x": 0, "hips.z": 0.12, "hips.yaw": 22, "chest.yaw": 24, "handR.x": 0.04, "handR.y": 0.34, "handR.z": 0.5}, B={"nod.pitch": 0}, hit={"B": 1}, lands={"HandR": "Head.left"}, grips={"A.L": None})
    m.phase(1.08, A={"hips.yaw": 30, "hips.z": 0, "handR.x": 0.2}, B={"nod.yaw": 34, "hips.roll": 6, "hips.pitch": 12})
    return m.home(END, B=DAZED)


def wildcard_grapple():
    """Takes the opponent by both ears, looks the opponent in the eyes, and knocks the heads together."""
    m = grapple("WILDCARD")
    m.phase(0.22, A={**trunk(-0.2, 10, 8, 8, 4), "hand.y": 0.3, "hand.z": 0.46}, B={**trunk(-0.16, 18, 8, 6, 0), "headfree": 0, "hand.y": -0.05, "hand.z": 0.3}, grips={"A.L": "Head.right", "A.R": "Head.left", "B.L": None, "B.R": None})
    m.phase(0.42, A={"head.roll": 16, "hips.x": 0.05}, B={"head.roll": -14, "hips.x": 0.05})
    m.phase(0.62, A={"head.roll": -16, "hips.x": -0.05}, B={"head.roll": 14, "hips.x": -0.05})
    m.phase(0.78, A={"head.roll": 0, "hips.x": 0, "hips.pitch": -8, "chest.pitch": -8, "head.pitch": -20}, B={"head.roll": 0, "hips.x": 0})
    m.phase(BLOW, A={**trunk(-0.12, 18, 10, 8, 30), "hips.z": 0.12}, B={"head.pitch": -6}, hit={"B": 1}, lands={"Head": "Head.front"}, grips={"A.L": None, "A.R": None})
    m.phase(1.08, A={"hips.pitch": 6, "hips.z": 0, "head.pitch": 6}, B={"headfree": 1, "hips.z": -0.1, "hips.pitch": -8, "chest.pitch": -8})
    return m.home(END, B=DAZED)


def powerhouse_headlock():
    """Holds the opponent's neck down, and clubs the back with the other arm: first briefly, then with the whole body."""
    m = headlock("POWERHOUSE")
    m.phase(0.24, A={**trunk(-0.12, 8, 4, 0, 16), "at": (0.1, 0.62, -20), "handR.x": -0.36, "handR.y": 0.36, "handR.z": 0.2, "elbowR": 1.8, "fistR": 1}, B={**trunk(-0.2, 56, 14, 8, 20), "headfree": 1, "hand.x": 0.2, "hand.y": 0.1, "hand.z": 0.34}, grips={"A.R": None})
    m.phase(BLOWS[0], A={"hips.pitch": 18, "spine.pitch": 8, "chest.pitch": 10, "chest.yaw": 10, "handR.x": 0.0, "handR.y": 0.06, "handR.z": 0.46}, B={"hips.y": -0.24, "hips.pitch": 60}, hit={"B": 0.5}, lands={"ForearmR": "Chest.back"})
    m.phase(0.62, A={**trunk(-0.06, 6, 2, -4, 14), "hips.yaw": -16, "chest.yaw": -14, "handR.x": -0.2, "handR.y": 0.74, "handR.z": -0.02, "elbowR": 1.4}, B={"hips.y": -0.18, "hips.pitch": 54})
    m.phase(BLOWS[1], A={**trunk(-0.3, 34, 14, 18, 24), "chest.yaw": 18, "handR.x": 0.0, "handR.y": 0.06, "handR.z": 0.46}, B={"hips.y": -0.36, "hips.pitch": 70}, hit={"B": 1.2}, lands={"ForearmR": "Chest.back"})
    m.phase(0.92, A={"hips.y": -0.26, "hips.pitch": 28, "handR.x": -0.12, "handR.y": 0.0}, B={"hips.y": -0.38, "hips.pitch": 66})
    m.phase(1.1, A={**CLINCH, "at": (0, 0.45, -10)}, B={"hips.y": -0.3, "hips.pitch": 38}, grips={"A.L": None})
    return m.home(END, B=DAZED)


def brawler_headlock():
    """Strikes the face of the opponent under one arm, who pushes at the hips and is dragged back."""
    m = headlock("BRAWLER")
    drawn = {"hips.yaw": 0, "chest.yaw": -10, "chest.pitch": 0, "handR.x": -0.4, "handR.y": 0.38, "handR.z": 0.04, "elbowR": 1.6, "fistR": 1}
    m.phase(0.22, A={**trunk(-0.2, 16, 8, 4, 0), **drawn, "at": (0.3, 0.8, -78), "hips.roll": -6, "elbowL": 3}, B={**trunk(-0.1, 60, 12, 6), "headfree": 1, "hand.z": 0.3, "hand.y": -0.1}, grips={"A.L": "Neck.left", "A.R": None, "B.L": "Hips.front"})
    for time, aside in zip(BLOWS, (0.08, 0.0)):
        m.phase(time, A={"hips.yaw": 14, "chest.yaw": 18, "chest.pitch": 14, "handR.x": 0.16, "handR.y": -0.06, "handR.z": 0.3}, B={"hips.x": 0, "hips.y": -0.18, "hips.pitch": 64}, hit={"B": 0.8}, lands={"HandR": "Head.front"})
        m.phase(time + 0.17, A={**drawn, "hips.x": aside}, B={"hips.x": aside, "hips.y": -0.06, "hips.pitch": 48, "hips.roll": 100 * aside})
    m.phase(1.1, A={**HEAVY, "at": (0, 0.45, -20)}, B={"hips.pitch": 34, "hips.roll": 0}, grips={"A.L": None, "B.L": None})
    return m.home(1.3, B=DAZED)


def highflyer_headlock():
    """Holds the neck with both hands, and lifts one knee after the other."""
    m = headlock("HIGHFLYER")
    m.phase(0.20, A={**trunk(-0.14, 12, 8, 6, 12), "at": (0, 0.68, 0), "hand.y": 0.16, "hand.z": 0.5}, B={**trunk(-0.16, 40, 14, 8, 16), "headfree": 1, "hand.x": 0.3, "hand.y": 0.0, "hand.z": 0.34}, grips={"A.R": "Neck.right"})
    for time, side, way in zip(BLOWS, "RL", (1, -1)):
        m.phase(time, A={"hips.pitch": -8, "hips.y": -0.02, "hips.x": 0.07 * way, "free" + side: 1, f"leg{side}.flex": 98, f"leg{side}.knee": 116}, B={"hips.pitch": 46, "hips.z": -0.1, "hips.y": -0.1}, hit={"B": 0.8}, lands={"Shin" + side: "Chest.front"})
        m.phase(time + 0.17, A={"hips.pitch": 12, "hips.y": -0.14, "hips.x": 0, "free" + side: 0}, B={"hips.pitch": 38, "hips.z": 0, "hips.y": -0.16})
    m.phase(1.1, A={**CLINCH, "at": (0, 0.6, 0)}, B={"hips.pitch": 30}, grips={"A.L": None, "A.R": None})
    return m.home(END, B=DAZED)


def showman_headlock():
    """Leans in, lifts the chin of the opponent, who tugs at the hand, and slaps one cheek and the other."""
    m = headlock("SHOWMAN")
    back = {"hips.yaw": -22, "chest.yaw": -22, "handR.x": -0.54, "handR.y": 0.32, "handR.z": 0.04, "elbowR": 1, "fistR": 0}
    across = {"hips.yaw": 8, "chest.yaw": 10, "handR.x": 0.2, "handR.y": 0.32, "handR.z": 0.4, "elbowR": 2}
    m.phase(0.05, grips={"A.R": None})
    m.phase(0.22, A={**trunk(-0.18, 20, 8, 4, -12), **back, "at": (0, 0.86, 0), "handL.x": 0.1, "handL.y": 0.24, "handL.z": 0.48}, B={**trunk(-0.2, 22, 10, 8, -10), "headfree": 1, "nod.pitch": -12, "hand.x": 0.34, "hand.y": -0.22, "hand.z": 0.2}, grips={"A.L": "Neck.front"})
    m.phase(0.34, grips={"B.R": "ForearmL.top@0.7"})
    m.phase(BLOWS[0], A={"hips.yaw": 8, "chest.yaw": 10, "handR.x": 0.02, "handR.z": 0.52}, hit={"B": 0.7}, lands={"HandR": "Head.left"})
    m.phase(0.58, A=across, B={"nod.yaw": 26, "hips.roll": 5})
    m.phase(BLOWS[1], A={"hips.yaw": 0, "chest.yaw": 4, "handR.x": -0.02, "handR.z": 0.54}, B={"nod.yaw": 10}, hit={"B": 0.8}, lands={"HandR": "Head.right"})
    m.phase(0.92, A=back, B={"nod.yaw": -28, "hips.roll": -5}, grips={"A.L": None, "B.R": None})
    m.phase(1.1, A={**CLINCH, "at": (0, 0.62, 0)}, B={"nod.yaw": 0, "hips.roll": 0})
    return m.home(END, B=DAZED)


def technical_headlock():
    """Grinds the neck under one arm, from side to side, while the opponent pushes at the hips, and lifts a knee."""
    m = headlock("TECHNICAL")
    m.phase(0.20, A={**trunk(-0.2, 20, 8, 4, 6), "at": (0.2, 0.76, -64), "hips.roll": -6, "elbowL": 3}, B={**trunk(-0.12, 60, 12, 6), "headfree": 1, "hand.z": 0.3, "hand.y": 0.0}, grips={"A.L": "Neck.left", "A.R": "Head.front", "B.L": "Hips.front"})
    m.phase(BLOWS[0], A={"hips.yaw": 24, "chest.yaw": 10, "hips.y": -0.26}, B={"hips.x": 0.1, "hips.roll": 8, "hips.y": -0.2}, hit={"B": 0.5})
    m.phase(0.60, A={"hips.yaw": -16, "chest.yaw": -8, "hips.y": -0.14}, B={"hips.x": -0.06, "hips.roll": -6, "hips.y": -0.1})
    m.phase(BLOWS[1], A={"hips.yaw": 20, "hips.y": -0.06, "hips.pitch": 8, "freeR": 1, "legR.flex": 96, "legR.knee": 112, "legR.spread": 2}, B={"hips.x": 0, "hips.roll": 0, "hips.y": -0.12}, hit={"B": 1}, lands={"ShinR": "Chest.front"}, grips={"A.R": None, "B.L": None})
    m.phase(0.94, A={"freeR": 0, "hips.y": -0.14, "hips.yaw": 0})
    m.phase(1.1, A={**HEAVY, "at": (0, 0.45, -20)}, B={"hips.pitch": 34}, grips={"A.L": None})
    return m.home(1.3, B=DAZED)


def wildcard_headlock():
    """Rubs the head under one arm with the knuckles, and knocks on it."""
    m = headlock("WILDCARD")
    m.phase(0.22, A={**trunk(-0.2, 16, 8, 4, 0), "at": (0.3, 0.8, -78), "hips.roll": -6, "elbowL": 3, "handR.x": -0.02, "handR.y": 0.04, "handR.z": 0.36, "elbowR": 2, "fistR": 1}, B={**trunk(-0.1, 62, 12, 6), "headfree": 1, "hand.z": 0.3, "hand.y": -0.1}, grips={"A.L": "Neck.left", "A.R": None, "B.L": "Hips.front"})
    m.phase(0.30, A={"handR.x": 0.1}, B={"hips.x": 0.05})
    m.phase(BLOWS[0], A={"handR.x": -0.02, "chest.pitch": 10}, B={"hips.x": -0.05, "hips.y": -0.14}, hit={"B": 0.5}, lands={"HandR": "Head.back"})
    m.phase(0.50, A={"handR.x": 0.1}, B={"hips.x": 0.05})
    m.phase(0.62, A={"handR.x": -0.3, "handR.y": 0.56, "handR.z": 0.1, "chest.pitch": -4, "hips.pitch": 8}, B={"hips.x": -0.02})
    m.phase(BLOWS[1], A={"handR.x": 0.1, "handR.y": 0.0, "handR.z": 0.32, "chest.pitch": 16, "hips.pitch": 18}, B={"hips.x": 0, "hips.y": -0.18}, hit={"B": 1}, lands={"HandR": "Head.back"}, grips={"B.L": None})
    m.phase(0.92, A={"handR.x": -0.34, "handR.y": 0.3, "handR.z": 0.06})
    m.phase(1.1, A={**HEAVY, "at": (0, 0.45, -20)}, B={"hips.pitch": 34}, grips={"A.L": None})
    return m.home(1.3, B=DAZED)


# Before a submission hold: both have seized each other by neck and arm ---------------------------------------------------
THROWN = 1.05  # the second of the blow


def wrist(kind):
    return Move(f"grips/{kind}/WristInit2", 1.5, roots="WristInit2").after(wrist_init1())


def powerhouse_wrist():
    """Presses the opponent, who gets up once more, down onto one knee, and clubs the back."""
    m = wrist("POWERHOUSE")
    kneels = {**trunk(-0.46, 16, 8, 4, -6), "footR.z": -0.52, "footR.pitch": 60}
    m.phase(0.16, A=trunk(-0.06, 16, 8, 6, 16), B=trunk(-0.18, 14, 8, 4, -4), grips={"A.L": "Neck.right", "A.R": "Neck.left", "B.L": "ForearmR.top@0.6", "B.R": "ForearmL.top@0.6"})
    m.phase(0.38, A=trunk(-0.16, 34, 12, 8, 14), B={"hips.y": -0.4, "hips.z": -0.05})
    m.phase(0.54, A={"hips.pitch": 16, "hips.y": -0.06, "hips.x": 0.04}, B={"hips.y": -0.16, "hips.x": 0.05})
    m.phase(0.74, A={"hips.pitch": 38, "hips.y": -0.2, "hips.x": 0}, B={**kneels})
    m.let_go("A.R", 0.74)
    m.phase(0.90, A={**trunk(-0.08, 10, 2, -4, 16), "hips.yaw": -20, "chest.yaw": -14, "handR.x": -0.24, "handR.y": 0.7, "handR.z": 0.0, "elbowR": 1.6, "fistR": 1})
    m.phase(THROWN, A={**trunk(-0.26, 36, 12, 12, 20), "chest.yaw": 16, "handR.x": 0.02, "handR.y": 0.04, "handR.z": 0.46}, B={"hips.pitch": 40, "spine.pitch": 18}, hit={"B": 0.9}, lands={"ForearmR": "Chest.back"}, grips=FREE)
    m.phase(1.22, A={**HEAVY, "hips.pitch": 18}, B={"hips.y": -0.36, "hand.y": -0.2, "hand.z": 0.3})
    return m.home(1.5, B=DAZED)


def brawler_wrist():
    """Holds the neck, and strikes three times into the ribs of the opponent, who bends aside."""
    m = wrist("BRAWLER")
    back = {"hips.yaw": -34, "chest.yaw": -18, "hips.pitch": 14, "handR.x": -0.46, "handR.y": -0.14, "handR.z": -0.04, "elbowR": 1.2, "fistR": 1}
    blow = {"hips.yaw": 14, "chest.yaw": 14, "hips.pitch": 20, "handR.x": -0.1, "handR.y": -0.12, "handR.z": 0.5}
    m.phase(0.16, A={**trunk(-0.14, 14, 8, 6, 8), **back}, B={**trunk(-0.18, 24, 10, 8, 10), "headfree": 1}, grips={"A.R": None, "B.L": "ForearmL.top@0.6", "B.R": "ForearmL.under@0.6"})
    for time, strength in ((0.34, 0), (0.66, 0), (THROWN, 1)):
        m.phase(time, A=blow, B={"hips.x": -0.1, "hips.roll": 12, "hips.pitch": 20 + 16 * strength}, lands={"HandR": "Spine.left"}, **({"hit": {"B": 1}, "grips": FREE} if strength else {}))
        if not strength:
            m.phase(time + 0.17, A=back, B={"hips.x": 0.03, "hips.roll": -4, "hips.pitch": 24})
    m.phase(1.22, A={**HEAVY, "hips.pitch": 16}, B={"hips.x": 0, "hips.roll": 6, "hand.x": 0.1, "hand.y": -0.2, "hand.z": 0.24})
    return m.home(1.5, B=DAZED)


def highflyer_wrist():
    """Spins round below the opponent's lifted arm, and kicks the belly."""
    m = wrist("HIGHFLYER")
    m.phase(0.20, A={**trunk(-0.1, 8, 4, 2, 0), "handL.x": 0.16, "handL.y": 0.3, "handL.z": 0.46}, B={**trunk(-0.12, 10, 6, 4, 6), "handR.x": -0.1, "handR.y": 0.2, "handR.z": 0.46}, grips={**FREE, "A.L": "ForearmR.top@0.9"})
    m.phase(0.42, A={"at": (0, 0.56, 176), "hips.y": -0.2, "handL.x": 0.04, "handL.y": 0.62, "handL.z": 0.0, "handR.x": -0.5, "handR.y": 0.0, "handR.z": 0.1}, B={"hips.pitch": 16, "hips.x": 0.05, "handR.y": 0.44, "handR.z": 0.4, "handL.x": 0.5, "handL.y": 0.1})
    m.phase(0.66, A={"at": (0, 0.56, 360), "hips.y": -0.22, "hips.pitch": 16, "handL.x": 0.1, "handL.y": 0.16, "handL.z": 0.52}, B={"hips.pitch": 24, "hips.x": -0.05, "hips.roll": 8, "handR.y": 0.06, "handR.z": 0.5})
    m.phase(0.86, A={"hips.y": -0.1, "hips.x": 0.08, "hips.pitch": 4, "freeR": 1, "legR.flex": 96, "legR.knee": 110, "legR.spread": 2}, B={"hips.x": 0, "hips.roll": 0, "hips.pitch": 14})
    m.phase(THROWN, A={"hips.pitch": -20, "hips.z": 0.08, "chest.pitch": 14, "legR.flex": 76, "legR.knee": 8}, B={"hips.pitch": 40, "spine.pitch": 18, "hips.z": -0.1}, hit={"B": 0.9}, lands={"FootR": "Spine.front"}, grips=FREE)
    m.phase(1.24, A={"freeR": 0, "hips.pitch": 8, "hips.z": 0, "hips.x": 0.02}, B={"hand.x": 0.1, "hand.y": -0.2, "hand.z": 0.24})
    return m.home(1.5, B=DAZED)


def technical_wrist():
    """Wrings an arm up and down, which takes the opponent onto tiptoe and into a bow, and kicks the belly."""
    m = wrist("TECHNICAL")
    m.phase(0.18, A=trunk(-0.14, 14, 6, 4, 8), B={**trunk(-0.14, 14, 8, 6, 10), "headfree": 1, "handL.x": 0.2, "handL.y": 0.1, "handL.z": 0.46}, grips={"A.L": "ForearmL.top@0.6", "A.R": "ForearmL.top@0.9", "B.L": None, "B.R": None})
    m.phase(0.42, A={**trunk(-0.02, -4, -2, -4, -6), "hips.x": -0.06}, B={**trunk(-0.04, 2, 0, -2), "hips.roll": -14, "foot.pitch": 36, "nod.pitch": -14, "handL.x": 0.26, "handL.y": 0.5, "handL.z": 0.26, "handR.x": -0.5, "handR.y": 0.14, "handR.z": 0.2})
    m.phase(0.68, A={**trunk(-0.26, 26, 12, 8, 10), "hips.x": 0.04}, B={**trunk(-0.3, 44, 14, 8), "hips.roll": -18, "foot.pitch": 0, "nod.pitch": 8, "handL.x": 0.3, "handL.y": 0.3, "handL.z": 0.34}, grips={"B.R": "ForearmL.top@0.6"})
    m.phase(0.88, A={**trunk(-0.1, 4, 4, 2, 8), "hips.x": 0.08, "freeR": 1, "legR.flex": 90, "legR.knee": 104, "legR.spread": 2}, B={"hips.pitch": 34, "hips.roll": -8})
    m.phase(THROWN, A={"hips.pitch": -18, "chest.pitch": 12, "legR.flex": 72, "legR.knee": 10}, B={"hips.pitch": 42, "spine.pitch": 22, "hips.z": -0.08, "hips.roll": 0}, hit={"B": 0.9}, lands={"FootR": "Spine.front"}, grips=FREE)
    m.phase(1.24, A={"freeR": 0, "hips.pitch": 8, "hips.x": 0.02}, B={"hand.x": 0.1, "hand.y": -0.2, "hand.z": 0.24})
    return m.home(1.5, B=DAZED)


def showman_wrist():
    """Takes the hand of the opponent, who wants it back, bows to kiss it, and slaps the face."""
    m = wrist("SHOWMAN")
    m.phase(0.24, A={**trunk(-0.06, 4, 2, 0, 0), "handL.x": 0.08, "handL.y": 0.06, "handL.z": 0.46, "handR.x": -0.3, "handR.y": 0.0, "handR.z": 0.2}, B={**trunk(-0.12, 4, 6, 4, 0), "hips.z": -0.1, "handR.x": -0.06, "handR.y": 0.04, "handR.z": 0.52, "handL.x": 0.36, "handL.y": -0.1, "handL.z": 0.2}, grips={**FREE, "A.L": "ForearmR.top@0.9"})
    m.phase(0.50, A={**trunk(-0.22, 38, 16, 10, 20), "handL.y": 0.12, "handL.z": 0.5, "handR.x": -0.62, "handR.y": 0.12, "handR.z": -0.1, "fistR": 0, "elbowR": 1}, B={"hips.pitch": -4, "hips.z": -0.16, "head.pitch": 14, "handR.y": -0.02})
    m.phase(0.68, A={"hips.pitch": 42}, B={"hips.z": -0.2, "hips.pitch": -8, "hips.x": 0.05, "handL.x": 0.5, "handL.y": 0.1})
    m.phase(0.88, A={**trunk(-0.1, 4, 2, 0, 0), "hips.yaw": -34, "chest.yaw": -26, "handR.x": -0.56, "handR.y": 0.32, "handR.z": 0.0}, B={"hips.z": -0.08, "hips.x": 0, "hips.pitch": 6, "head.pitch": 0})
    m.phase(THROWN, A={"hips.z": 0.12, "hips.yaw": 22, "chest.yaw": 24, "handR.x": 0.04, "handR.y": 0.34, "handR.z": 0.5}, B={"headfree": 1}, hit={"B": 1}, lands={"HandR": "Head.left"}, grips=FREE)
    m.phase(1.22, A={"hips.yaw": 30, "hips.z": 0, "handR.x": 0.2}, B={"nod.yaw": 34, "hips.roll": 6, "hips.pitch": 12, "hand.y": -0.1})
    return m.home(1.5, B=DAZED)


def wildcard_wrist():
    """Shakes the opponent like a rug, and ends it with a headbutt."""
    m = wrist("WILDCARD")
    pulled = {"hips.pitch": 34, "spine.pitch": 14, "chest.pitch": 12, "hips.z": -0.02, "nod.pitch": 24, "hand.x": 0.4, "hand.y": -0.1, "hand.z": 0.4}
    pushed = {"hips.pitch": -6, "spine.pitch": -2, "chest.pitch": -6, "hips.z": -0.09, "nod.pitch": -26, "hand.x": 0.5, "hand.y": 0.2, "hand.z": 0.3}
    m.phase(0.18, A=trunk(-0.14, 10, 6, 4, 6), B={**trunk(-0.16, 16, 8, 6), "headfree": 1}, grips={**FREE, "A.L": "ArmR.top@0.3", "A.R": "ArmL.top@0.3"})
    for time, x in ((0.30, 0.05), (0.58, -0.05)):
        m.phase(time, A={"hips.z": -0.14, "hips.pitch": 2, "hips.x": x}, B={**pulled, "hips.x": x})
        m.phase(time + 0.14, A={"hips.z": 0.08, "hips.pitch": 26}, B=pushed)
    m.phase(0.88, A={"hips.x": 0, "hips.z": -0.1, "hips.pitch": -10, "chest.pitch": -10, "head.pitch": -22}, B={**pulled, "hips.pitch": 14, "nod.pitch": 0, "hips.x": 0})
    m.phase(THROWN, A={**trunk(-0.14, 20, 10, 10, 30), "hips.z": 0.1}, B={"nod.pitch": -4}, hit={"B": 1}, lands={"Head": "Head.front"}, grips=FREE)
    m.phase(1.22, A={"hips.pitch": 6, "hips.z": 0, "head.pitch": 6}, B={**pushed, "hand.y": 0.0})
    return m.home(1.5, B=DAZED)


# Before a throw from a pull at the wrist: the attacker has the opponent's near wrist in both hands ------------------------
PULLED = 0.84  # the second of the blow
# the opponent, who is swung away at arm's length, and pulled back
SWUNG = {"at": (0, -0.42, 0), "hips.z": -0.1, "hips.pitch": -8, "headfree": 1, "nod.pitch": 14, "handR.x": -0.04, "handR.y": 0.16, "handR.z": 0.62, "handL.x": 0.62, "handL.y": 0.26, "handL.z": 0.0}
RETURNS = {"at": (0, 0.02, 0), "hips.z": 0.02, "hips.pitch": 10, "nod.pitch": -10, "handL.y": 0.1, "handL.z": 0.3}


def pull(kind):
    return Move(f"grips/{kind}/PullInit2", 1.3, roots="PullInit2").after(pull_init1())


def powerhouse_pull():
    """Pulls with both hands, as at a rope, and lets the opponent run into the belly."""
    m = pull("POWERHOUSE")
    m.phase(0.20, A={**trunk(-0.3, 20, 8, 4, 4), "hips.z": 0.04}, B={"hips.z": -0.16, "hips.pitch": -4, "hips.y": -0.2})
    m.phase(0.40, A={"hips.z": -0.12, "hips.pitch": -6, "hips.y": -0.26}, B={"hips.pitch": 18, "hips.z": -0.02, "handL.x": 0.5, "handL.y": 0.2, "handL.z": 0.1})
    m.phase(0.54, A={"hips.z": 0.04, "hips.pitch": 16}, B={"hips.z": -0.2, "hips.pitch": -8, "hips.y": -0.26})
    m.phase(0.70, A={"hips.z": -0.14, "hips.pitch": 4, "hips.y": -0.2, "hand.x": 0.5, "hand.y": 0.1, "hand.z": 0.1}, B={"hips.z": 0, "hips.pitch": 24, "at": (0, 0.06, 0), "handL.x": 0.5, "handL.y": 0.3, "handL.z": 0.2}, grips=FREE)
    m.phase(PULLED, A={**trunk(-0.04, -18, -8, -4, 6), "at": (0, 0.74, 0), "hips.z": 0.16, "hand.x": 0.56, "hand.y": 0.2, "hand.z": -0.1}, B={"hips.pitch": 14}, hit={"B": 1.2}, lands={"Belly": "Spine.front"})
    m.phase(1.02, A={**HEAVY, "at": (0, 0.7, 0)}, B={"hips.z": -0.16, "hips.pitch": -10, "headfree": 1, "nod.pitch": 10, "hand.x": 0.5, "hand.y": 0.1})
    return m.home(1.3, B=DAZED)


def brawler_pull():
    """Pulls the opponent, who leans back against it, into a fist."""
    m = pull("BRAWLER")
    m.phase(0.18, A={"hips.z": -0.08, "hips.pitch": 4}, B={"hips.z": -0.14, "hips.pitch": -6, "hips.y": -0.24}, grips={"A.R": None, "B.L": "ForearmL.top@0.6"})
    m.phase(0.42, A={"hips.yaw": -20, "chest.yaw": -10, "hips.z": 0.02, "handR.x": -0.4, "handR.y": 0.0, "handR.z": 0.0, "fistR": 1}, B={"hips.z": -0.2, "hips.pitch": -12, "hips.x": 0.06})
    m.phase(0.64, A={"hips.yaw": -44, "chest.yaw": -24, "hips.z": -0.1, "hips.y": -0.24, "handR.x": -0.56, "handR.y": 0.1, "handR.z": -0.14, "elbowR": 1.4}, B={"hips.z": -0.04, "hips.pitch": 14, "hips.x": 0}, grips={"B.L": None})
    m.phase(PULLED, A={"at": (0, 0.66, 0), "hips.yaw": 30, "chest.yaw": 26, "hips.z": 0.08, "hips.y": -0.12, **fist("R", 0.04, 0.28, 0.6)}, B=RETURNS, hit={"B": 1.1}, lands={"HandR": "Head.front"})
    m.phase(1.02, A={**HEAVY, "aimR": 0, "at": (0, 0.7, 0)}, B={"hips.z": -0.16, "hips.pitch": -10, "headfree": 1, "hand.x": 0.4, "hand.y": -0.1}, grips={"A.L": None})
    return m.home(1.3, B=DAZED)


def showman_pull():
    """Leads the opponent round below the lifted hand, and kicks the dizzy one in the belly."""
    m = pull("SHOWMAN")
    m.phase(0.20, A={**trunk(-0.06, 2, 0, -2, 0), "handL.x": 0.08, "handL.y": 0.5, "handL.z": 0.36, "handR.x": -0.4, "handR.y": -0.1, "handR.z": 0.1}, B={**trunk(-0.08, 6, 4, 2, 4), "handR.x": -0.1, "handR.y": 0.5, "handR.z": 0.3, "headfree": 1}, grips={"A.R": None})
    m.phase(0.40, A={"hips.x": -0.05, "hips.roll": 6, "handL.y": 0.66, "handR.x": -0.6, "handR.y": 0.16, "fistR": 0}, B={"at": (0, -0.06, 170), "handR.y": 0.66, "handR.z": 0.06, "handL.x": 0.5, "handL.y": 0.1, "handL.z": 0.2})
    m.phase(0.60, A={"hips.x": 0.04, "hips.roll": -6}, B={"at": (0, -0.06, 360), "hips.roll": 6, "handR.y": 0.4, "handR.z": 0.36})
    m.phase(0.72, A={"hips.roll": 0, "hips.x": 0.08, "hips.y": -0.08, "freeR": 1, "legR.flex": 98, "legR.knee": 112, "legR.spread": 2, "handL.y": 0.3, "handR.y": 0.3}, B={"hips.roll": -4})
    m.phase(PULLED, A={"hips.pitch": -22, "hips.z": 0.08, "chest.pitch": 14, "legR.flex": 84, "legR.knee": 6}, B={"hips.roll": 0, "hips.pitch": 30, "spine.pitch": 16, "hips.z": -0.1}, hit={"B": 1.1}, lands={"FootR": "Spine.front"}, grips=FREE)
    m.phase(1.02, A={**HEAVY, "freeR": 0, "at": (0, 0.7, 0)}, B={"hips.z": -0.2, "hips.pitch": 34, "hand.x": 0.3, "hand.y": 0.1, "hand.z": 0.5})
    return m.home(1.3, B=DAZED)


def wildcard_pull():
    """Jerks the arm up and down like a pump, and pulls the opponent into a headbutt."""
    m = pull("WILDCARD")
    for time, high in ((0.18, 1), (0.32, 0), (0.46, 1), (0.60, 0)):
        m.phase(time, A={"hips.pitch": -4 if high else 26, "hips.y": -0.06 if high else -0.28, "hand.y": 0.36 if high else -0.16, "hand.z": 0.44}, B={"hips.pitch": 0 if high else 32, "hips.y": -0.08 if high else -0.24, "handR.y": 0.4 if high else -0.1, "handR.z": 0.5, "handL.x": 0.5, "handL.y": 0.1 if high else -0.2, "headfree": 1, "nod.pitch": -14 if high else 16})
    m.phase(0.72, A={**trunk(-0.1, -8, -4, -8, -22), "hips.z": -0.06}, B={"hips.pitch": 10, "hips.y": -0.14, "nod.pitch": 0})
    m.phase(PULLED, A={**trunk(-0.14, 20, 10, 10, 30), "at": (0, 0.76, 0), "hips.z": 0.12}, B=RETURNS, hit={"B": 1.1}, lands={"Head": "Head.front"}, grips=FREE)
    m.phase(1.02, A={**HEAVY, "at": (0, 0.7, 0)}, B={"hips.z": -0.16, "hips.pitch": -10, "hand.x": 0.4, "hand.y": -0.1})
    return m.home(1.3, B=DAZED)


# Before a run-up: what each class does while the opponent staggers back ------------------------------------------------
def shove(kind, *steps, **more):
    return shoved(Move(f"grips/{kind}/ShoveInit2", 1.2, roots="ShoveInit2"), *steps, **more)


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
    """Spreads both arms and roars."""
    wide = {**trunk(-0.04, -6, -4, -8, -14), "hand.x": 0.56, "hand.y": 0.1, "hand.z": 0.14, "elbow": 1.6, "fist": 1}
    return shove("POWERHOUSE", {**HEAVY, "at": (0, 0.4, 0), "hips.y": -0.16, "hand.x": 0.2, "hand.y": -0.1, "hand.z": 0.3}, wide, {"chest.pitch": -12, "head.pitch": -20, "hand.x": 0.6, "hand.y": 0.16},
                 first=powerhouse_barge(), lands={"ArmR": "Chest.front"}, push={"hips.z": 0.16, "hips.yaw": 76, "chest.yaw": 20})


def brawler_shove():
    """Beckons the opponent with a fist."""
    return shove("BRAWLER", {**HEAVY, "at": (0, 0.4, 0), "hips.y": -0.16}, {**trunk(-0.1, 10, 6, 4, 0), "hips.yaw": -24, "handL.x": 0.1, "handL.y": 0.16, "handL.z": 0.56, "elbowL": 1, "fistL": 0.2, "handL.twist": -90, "handR.x": -0.34, "handR.y": -0.1, "handR.z": 0.04, "fistR": 1},
                 {"handL.y": 0.26, "handL.z": 0.34, "fistL": 1, "head.pitch": -8})


def highflyer_shove():
    """Turns on, takes a long step back, and spreads both arms like wings."""
    wings = {**HEAVY, "footR.z": -0.42, "hips.yaw": -24, "hips.pitch": 20, "hips.z": -0.06, "head.pitch": -6, "hand.x": 0.62, "hand.z": -0.06, "elbow": 1.2, "fist": 0}
    return shove("HIGHFLYER", {**HEAVY, "freeR": 0, "at": (0, 0.46, 360), "hips.y": -0.2, "hand.y": -0.1, "hand.z": 0.2}, {**wings, "at": (0, 0.28, 360), "hips.y": -0.24, "hand.y": 0.04},
                 {"hips.y": -0.32, "hips.pitch": 28, "chest.pitch": 2, "hand.y": 0.26, "hand.z": -0.14}, first=highflyer_back_kick(), lands={"FootR": "Chest.front"}, push={"hips.z": -0.1, "hips.pitch": 62, "legR.flex": -30, "legR.knee": 2})


def showman_shove():
    """Listens to the audience with a hand behind the ear."""
    ear = {**trunk(-0.08, 4, 2, -2, 0), "hips.yaw": -34, "chest.yaw": -22, "head.yaw": -64, "handR.x": -0.24, "handR.y": 0.42, "handR.z": 0.1, "elbowR": 3, "fistR": 0, "handL.x": 0.3, "handL.y": -0.2, "handL.z": 0.1}
    return shove("SHOWMAN", {**HEAVY, "at": (0, 0.38, 0), "hips.y": -0.16}, ear, {"hips.roll": 6, "head.roll": 8},
                 first=showman_palm(), lands={"HandR": "Head.front"}, push={"hips.z": 0.12, "hips.yaw": 24, "chest.yaw": 24, "handR.y": 0.4, "handR.z": 0.62})


def technical_shove():
    """Takes aim at the opponent along an outstretched arm."""
    aims = {**HEAVY, "hips.y": -0.2, "hips.yaw": -36, "chest.yaw": -20, "handL.x": 0.14, "handL.y": 0.3, "handL.z": 0.58, "elbowL": 1, "fistL": 0, "handR.x": -0.3, "handR.y": 0.3, "handR.z": 0.1, "elbowR": 2.4, "fistR": 1}
    return shove("TECHNICAL", {**HEAVY, "at": (0, 0.4, 0), "hips.y": -0.16}, {**aims, "at": (0, 0.24, 0)}, {"hips.y": -0.28, "hips.z": -0.08, "handR.z": -0.04},
                 first=technical_forearm(), lands={"ForearmR": "Chest.front"}, push={"hips.z": 0.12, "hips.yaw": 46, "chest.yaw": 28})


def wildcard_shove():
    """Scrapes the mat with a foot like a bull, the head low."""
    low = {**trunk(-0.22, 38, 12, 8, 8), "hand.x": 0.34, "hand.y": -0.16, "hand.z": 0.1, "elbow": 1.6, "fist": 1}
    return shove("WILDCARD", {**HEAVY, **low, "at": (0, 0.36, 0)}, {"freeR": 1, "legR.flex": -6, "legR.knee": 40, "hips.x": 0.08}, {"legR.flex": 40, "legR.knee": 50, "hips.y": -0.2, "head.pitch": 16},
                 first=wildcard_ram(), lands={"Head": "Chest.front"}, push={"hips.z": 0.16, "hips.pitch": 30, "head.pitch": 10})


# After a blow in the belly: what each class, or a single wrestler, does with an opponent who is bent double ------------
STRUCK = 0.78  # the second of the blow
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
    """Lifts the opponent, who kicks the air, by the armpits, and drops the opponent."""
    m = kick("POWERHOUSE", first=powerhouse_fist())
    m.phase(0.32, A={**trunk(-0.24, 30, 10, 6, 4), "at": (0.12, 0.78, 0)}, B={"hips.pitch": 66}, grips={"A.L": "Chest.right", "A.R": "Chest.left", **PUSHES})
    m.phase(0.56, A={**trunk(-0.04, -8, -4, -2, 0)}, B={**LIMP, "loose": 0.2, "hips.y": 0.16, "hips.pitch": 74, "legL.flex": 60, "legL.knee": 70, "legR.flex": 0, "legR.knee": 20, "hand.x": 0.3, "hand.y": 0.1, "hand.z": 0.4}, grips={"B.L": None, "B.R": None})
    m.phase(0.66, B={"hips.y": 0.18, "legL.flex": 6, "legL.knee": 20, "legR.flex": 64, "legR.knee": 70})
    m.phase(STRUCK, A={**trunk(-0.3, 36, 12, 8, 10)}, B={**DAZED, "loose": 0, "free": 0, "hips.y": -0.4, "hips.pitch": 58, **HANG}, hit={"B": 1})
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
    m.phase(0.30, A={**trunk(-0.08, 4, 2, 0, 0), "hips.x": 0.05}, B={**trunk(-0.08, 16, 6, 4, 10), "handR.x": -0.2, "handR.y": 0.4, "handR.z": 0.3}, grips={"A.L": "ForearmR.top@0.9"})
    m.phase(0.44, A={"hips.x": -0.06, "hips.roll": 6, "handL.x": 0.1, "handL.y": 0.7, "handL.z": 0.3, "handR.x": -0.6, "handR.y": 0.2, "handR.z": 0.1, "fistR": 0}, B={"at": (0, 0, 170), "headfree": 1, "handR.x": -0.1, "handR.y": 0.66, "handR.z": 0.06, "handL.x": 0.5, "handL.y": 0.1, "handL.z": 0.2})
    m.phase(0.62, A={"hips.x": 0.06, "hips.roll": -6, "hips.yaw": -30, "chest.yaw": -20, "handR.x": -0.56, "handR.y": 0.34, "handR.z": 0.0}, B={"at": (0, 0, 360), "hips.roll": 6})
    m.phase(STRUCK, A={"hips.x": 0, "hips.roll": 0, "hips.z": 0.1, "hips.yaw": 22, "chest.yaw": 24, "handR.x": 0.04, "handR.y": 0.34, "handR.z": 0.5}, B={"hips.roll": 0}, hit={"B": 1}, lands={"HandR": "Head.left"}, grips=FREE)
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
    """Shakes the opponent's head, leans far back, and straightens the opponent with the belly."""
    m = kick("Baker")
    m.phase(0.32, A={**trunk(-0.16, 10, 4, 2, 4), "hand.x": 0.3, "hand.y": 0.0, "hand.z": 0.44}, B={"hips.pitch": 50}, grips={"A.L": "Neck.right", "A.R": "Neck.left", **PUSHES})
    m.phase(0.42, A={"hips.x": 0.07, "chest.roll": -8}, B={"hips.x": -0.1, "chest.roll": 10})
    m.phase(0.52, A={"hips.x": -0.05, "chest.roll": 8}, B={"hips.x": 0.08, "chest.roll": -10})
    m.phase(0.64, A={"hips.x": 0, "hips.z": -0.16, "hips.y": -0.22, "hips.pitch": 14, "chest.roll": 0, "hand.x": 0.62, "hand.y": 0.2, "hand.z": 0.0, "fist": 0.1}, B={"hips.pitch": 42, "hips.x": 0, "chest.roll": 0}, grips=FREE)
    m.phase(STRUCK, A={**trunk(-0.04, -22, -8, -4, 10), "hips.z": 0.26, "hand.x": 0.6, "hand.y": 0.3, "hand.z": -0.1}, B={"hips.pitch": 36, "headfree": 1}, hit={"B": 1.2}, lands={"Belly": "Head.front"})
    m.phase(0.94, A={"hips.z": 0.06, "hips.pitch": -6}, B={**trunk(-0.12, -10, -2, -6), "hips.z": -0.16, "nod.pitch": -20, "hand.x": 0.5, "hand.y": 0.1, "hand.z": 0.3})
    return m.home(1.2, B=DAZED)


def baker_kick():
    """Leans far back, and straightens the opponent with the belly."""
    m = kick("Baker")
    m.phase(0.36, A={**trunk(-0.18, 10, 4, 2, 4), "hand.x": 0.3, "hand.y": 0.0, "hand.z": 0.44}, B={"hips.pitch": 50}, grips={"A.L": "Neck.right", "A.R": "Neck.left", **PUSHES})
    m.phase(0.60, A={"hips.z": -0.16, "hips.y": -0.22, "hips.pitch": 14, "hand.x": 0.62, "hand.y": 0.2, "hand.z": 0.0, "fist": 0.1}, B={"hips.pitch": 42, "hips.x": 0.04}, grips=FREE)
    m.phase(STRUCK, A={**trunk(-0.04, -22, -8, -4, 10), "hips.z": 0.26, "hand.x": 0.6, "hand.y": 0.3, "hand.z": -0.1}, B={"hips.x": 0, "hips.pitch": 36, "headfree": 1}, hit={"B": 1.2}, lands={"Belly": "Head.front"})
    m.phase(0.94, A={"hips.z": 0.06, "hips.pitch": -6}, B={**trunk(-0.12, -10, -2, -6), "hips.z": -0.16, "nod.pitch": -20, "hand.x": 0.5, "hand.y": 0.1, "hand.z": 0.3})
    return m.home(1.2, B=DAZED)


# Reversals: what each class does with an attacker who swings at the head ---------------------------------------------------
ANSWERED = 0.66  # the second of the blow
SWINGS = {"at": (0, 0.08, 0), "hips.yaw": -34, "chest.yaw": -20, "hips.pitch": 4, "handR.x": -0.56, "handR.y": 0.26, "handR.z": -0.06, "elbowR": 1.2, "fistR": 1}
MISSES = {"at": (0, 0.15, 0), "hips.yaw": 20, "chest.yaw": 20, "hips.pitch": 16, "handR.x": 0.0, "handR.y": 0.3, "handR.z": 0.6}
TURNS = {"hips.yaw": 58, "chest.yaw": 30, "hips.pitch": 26, "hips.x": 0.06, "handR.x": 0.36, "handR.y": 0.1, "handR.z": 0.4, "handL.x": 0.56, "handL.y": 0.1, "handL.z": -0.1}
STRUCK_BACK = {"hips.yaw": 0, "chest.yaw": 0, "hips.pitch": -8, "chest.pitch": -14, "hips.x": 0, "hips.z": -0.08, "hand.x": 0.4, "hand.y": 0.1, "hand.z": 0.3, "elbowR": 1}


def duck(kind):
    return Move(f"grips/{kind}/ReversalDuck", 1.4, cast=("Comet", "Granite"), roots="ReversalDuck").start(A=DAZED)


def powerhouse_duck():
    """Catches the fist, presses the attacker down by it, and answers with the forehead."""
    m = duck("POWERHOUSE")
    m.phase(0.14, A={**HEAVY, "handL.x": 0.14, "handL.y": 0.26, "handL.z": 0.4, "fistL": 0}, B=SWINGS)
    m.phase(0.28, A={"hips.pitch": 10, "handL.y": 0.34, "handL.z": 0.44}, B={**MISSES, "headfree": 1}, grips={"A.L": "ForearmR.top@0.95"})
    m.phase(0.52, A={**trunk(-0.06, 4, 0, -8, -20), "handL.y": 0.12, "handL.z": 0.42, "hips.z": -0.04}, B={"hips.y": -0.36, "hips.yaw": 0, "chest.yaw": 0, "hips.pitch": 4, "nod.pitch": -16, "handR.y": 0.24, "handR.z": 0.46, "handL.x": 0.5, "handL.y": 0.2})
    m.phase(ANSWERED, A={**trunk(-0.2, 28, 12, 10, 36), "at": (0, 0.25, 0), "hips.z": 0.06}, B={"hips.y": -0.26}, hit={"B": 1.3}, lands={"Head": "Head.front"}, grips={"A.L": None})
    m.phase(0.84, A={"hips.pitch": 10, "head.pitch": 8}, B=STRUCK_BACK)
    return m.home(1.4, B=DAZED)


def highflyer_duck():
    """Ducks, and jumps up with a knee."""
    m = duck("HIGHFLYER")
    m.phase(0.14, A={**trunk(-0.24, 20, 10, 6, 10), "hand.y": 0.1, "hand.z": 0.3}, B=SWINGS)
    m.phase(0.28, A={**trunk(-0.48, 42, 14, 8, 30), "hips.x": -0.05}, B=MISSES)
    m.phase(0.46, A={"hips.y": -0.4, "hips.pitch": 24, "at": (0, 0.2, 0), "hand.x": 0.36, "hand.y": -0.2, "hand.z": -0.06}, B=TURNS)
    m.phase(ANSWERED, A={**trunk(0.2, -10, 0, -4, 4), "free": 1, "legR.flex": 112, "legR.knee": 122, "legR.spread": 2, "legL.flex": -8, "legL.knee": 60, "hand.x": 0.44, "hand.y": 0.3, "hand.z": 0.1}, B={"hips.yaw": 14, "chest.yaw": 0, "hips.pitch": 20, "headfree": 1}, hit={"B": 1.3}, lands={"ShinR": "Head.front"}).leap(0.46, ANSWERED)
    m.phase(0.90, A={**HEAVY, "free": 0, "hips.y": -0.24}, B=STRUCK_BACK)
    return m.home(1.4, B=DAZED)


def technical_duck():
    """Steps under the arm, takes it along, and strikes the back that it turns up."""
    m = duck("TECHNICAL")
    m.phase(0.14, A={**trunk(-0.2, 16, 8, 6, 10), "handL.x": 0.2, "handL.y": 0.26, "handL.z": 0.4}, B=SWINGS)
    m.phase(0.30, A={"hips.x": -0.12, "hips.y": -0.26}, B=MISSES, grips={"A.L": "ForearmR.top@0.7"})
    m.phase(0.50, A={"hips.x": -0.14, "hips.y": -0.1, "hips.pitch": 2, "hips.yaw": -24, "chest.yaw": -18, "handR.x": -0.3, "handR.y": 0.6, "handR.z": 0.0, "elbowR": 1.8, "fistR": 1}, B={**TURNS, "hips.yaw": 74, "hips.pitch": 44, "spine.pitch": 16})
    m.phase(ANSWERED, A={**trunk(-0.24, 26, 10, 12, 16), "hips.x": -0.08, "chest.yaw": 18, "handR.x": 0.0, "handR.y": 0.08, "handR.z": 0.44}, B={"hips.y": -0.26, "hips.pitch": 54}, hit={"B": 1.2}, lands={"ForearmR": "Chest.back"})
    m.phase(0.90, A={**HEAVY, "at": (0, 0.25, 0)}, B={"hips.yaw": 20, "chest.yaw": 0, "hips.pitch": 40, "hips.x": 0, "hand.x": 0.2, "hand.y": -0.1, "hand.z": 0.4}, grips={"A.L": None})
    return m.home(1.4, B=DAZED)


def showman_duck():
    """Leans back, lets the attacker spin round, and slaps the face that comes by."""
    m = duck("SHOWMAN")
    m.phase(0.14, A={**trunk(-0.14, 2, 2, 0, 0), "hand.x": 0.36, "hand.y": 0.0, "hand.z": 0.2}, B=SWINGS)
    m.phase(0.28, A={**trunk(-0.2, -26, -10, -10, 0), "hips.z": 0.06, "hand.x": 0.6, "hand.y": 0.2, "hand.z": 0.0, "fist": 0}, B=MISSES)
    m.phase(0.40, A={"hips.pitch": -14, "hips.x": 0.04}, B={"at": (0, 0.15, 170), "hips.yaw": 0, "chest.yaw": 0, "handR.x": -0.5, "handR.y": 0.2, "handR.z": 0.2, "handL.x": 0.56, "handL.y": 0.2, "handL.z": 0.0})
    m.phase(0.54, A={**trunk(-0.1, 2, 0, 0, 0), "hips.yaw": -34, "chest.yaw": -26, "handR.x": -0.56, "handR.y": 0.32, "handR.z": 0.0}, B={"at": (0, 0.15, 360), "hips.roll": 8, "headfree": 1})
    m.phase(ANSWERED, A={"at": (0, 0.25, 0), "hips.yaw": 22, "chest.yaw": 24, "handR.x": 0.04, "handR.y": 0.34, "handR.z": 0.52}, B={"hips.roll": 0}, hit={"B": 1.2}, lands={"HandR": "Head.left"})
    m.phase(0.86, A={"hips.yaw": 30, "handR.x": 0.2}, B={"nod.yaw": 36, "hips.roll": 8, "hips.pitch": 10, "hand.y": -0.1})
    return m.home(1.4, B=DAZED)


# The same with an attacker who runs in
STOPPED = 0.58  # the second of the blow


def stop(kind):
    return Move(f"grips/{kind}/ReversalElbow", 1.4, cast=("Falcon", "Oak"), roots="ReversalElbow").start(A=DAZED, B=POISED, gap=RUN_UP)


def powerhouse_stop():
    """Spreads both arms, and lets the attacker bounce off the belly."""
    m = stop("POWERHOUSE")
    m.phase(0.22, A={**trunk(-0.08, 2, 0, -4, 0), "hand.x": 0.58, "hand.y": 0.1, "hand.z": 0.1, "fist": 0.1, "elbow": 1}, B={**STORMS, "at": (0, 0.24, 0)})
    m.phase(0.44, A={"hips.y": -0.2, "hips.pitch": 12, "hips.z": -0.06}, B={"at": (0, 0.56, 0), "hand.y": 0.2, "hand.z": 0.44})
    m.phase(STOPPED, A={**trunk(-0.04, -18, -8, -4, 6), "at": (0, 0.3, 0), "hips.z": 0.1, "hand.z": -0.1}, hit={"B": 1.3}, lands={"Belly": "Chest.front"})
    m.phase(0.74, A={"hips.pitch": -8}, B={"headfree": 1, "hips.pitch": -14, "chest.pitch": -8, "hips.z": -0.16, "hand.x": 0.5, "hand.y": 0.3, "hand.z": 0.2})
    return m.home(1.4, B=DAZED)


def highflyer_stop():
    """Jumps, and meets the attacker with both soles."""
    m = stop("HIGHFLYER")
    m.phase(0.22, A={**HEAVY, "at": (0, 0, 0), "hips.y": -0.24}, B={**STORMS, "at": (0, 0.2, 0)})
    m.phase(0.40, A={"hips.y": -0.12, "hips.pitch": 4, "hand.x": 0.4, "hand.y": 0.2, "hand.z": 0.2}, B={"at": (0, 0.42, 0), "hand.y": 0.2, "hand.z": 0.44})
    m.phase(STOPPED, A={**trunk(0.12, -38, 10, 10, 10), "free": 1, "leg.flex": 84, "leg.knee": 40, "leg.spread": 4, "hand.x": 0.56, "hand.y": 0.1, "hand.z": 0.0}, hit={"B": 1.3}, lands={"FootL": "Chest.front", "FootR": "Chest.front"})
    m.phase(0.80, A={**HEAVY, "free": 0, "at": (0, 0, 0), "hips.y": -0.28, "hips.pitch": 16}, B={"headfree": 1, "hips.pitch": -10, "hips.z": -0.16, "hand.x": 0.5, "hand.y": 0.3, "hand.z": 0.2}).leap(0.40, 0.80)
    return m.home(1.4, B=DAZED)


def showman_stop():
    """Holds up a palm, into which the attacker runs."""
    m = stop("SHOWMAN")
    m.phase(0.22, A={**trunk(-0.06, 0, 0, 0, 0), "hips.yaw": -20, "handR.x": -0.1, "handR.y": 0.26, "handR.z": 0.3, "fistR": 0, "handL.x": 0.34, "handL.y": -0.28, "handL.z": -0.06}, B={**STORMS, "at": (0, 0.24, 0)})
    m.phase(0.44, A={"hips.yaw": 20, "chest.yaw": 16, "handR.x": 0.0, "handR.y": 0.34, "handR.z": 0.6, "handR.bend": -60}, B={"at": (0, 0.44, 0), "hand.y": 0.2, "hand.z": 0.44})
    m.phase(STOPPED, A={"at": (0, 0.2, 0)}, B={"at": (0, 0.5, 0), "hips.pitch": -6}, hit={"B": 1.1}, lands={"HandR": "Head.front"})
    m.phase(0.74, B={"headfree": 1, "nod.pitch": -26, "chest.pitch": -12, "hips.pitch": -22, "hips.z": 0.1, "hips.y": -0.24, "hand.x": 0.5, "hand.y": 0.2, "hand.z": 0.3})
    m.phase(0.96, A={"handR.bend": 0, "handR.z": 0.3}, B={"hips.pitch": 0, "hips.z": -0.06, "nod.pitch": 0})
    return m.home(1.4, B=DAZED)


# Before a great special: the attacker, who holds the neck of the opponent, has a second for the audience ----------------
def relish(kind, looks, first, second, **more):
    """`first` and `second`: what the free arm does. The opponent pushes, and is pressed down again."""
    m = Move(f"grips/{kind}/Relish", 1.0).start(B=DAZED)
    m.phase(0.18, A={**first, **looks}, B={"hips.pitch": 8, "hips.y": -0.12}, grips={"A.L": "Neck.back", "B.R": "ForearmL.top@0.6"})
    m.phase(0.34, A=second, B={"hips.pitch": -2, "hips.x": 0.07, "hips.roll": 5}, grips={"B.L": "Hips.right"}, **more)
    m.phase(0.50, A={**first, "hips.y": -0.2}, B={"hips.pitch": 30, "hips.x": -0.02, "hips.y": -0.3, "hips.roll": 0})
    m.phase(0.66, A={**second, "hips.y": -0.13}, B={"hips.pitch": 14, "hips.x": -0.07, "hips.roll": -5, "hips.y": -0.2}, **more)
    m.phase(0.82, A={"head.yaw": 0}, B={"hips.pitch": 24}, grips={"B.L": None, "B.R": None})
    m.let_go("A.L", 0.96)
    return m.home(1.0, B=DAZED)


AUDIENCE = {"hips.yaw": -30, "chest.yaw": -12, "head.yaw": -58, "hips.pitch": 4, "spine.pitch": 2, "chest.pitch": -4}  # looks there


def powerhouse_relish():
    """Pumps a fist overhead."""
    return relish("POWERHOUSE", AUDIENCE, {"handR.x": -0.4, "handR.y": 0.44, "handR.z": 0.1, "elbowR": 1.4, "fistR": 1}, {"handR.x": -0.34, "handR.y": 0.74, "handR.z": 0.04})


def brawler_relish():
    """Shakes a fist below the opponent's nose."""
    return relish("BRAWLER", {"hips.pitch": 16, "head.pitch": 22}, {"handR.x": -0.2, "handR.y": -0.08, "handR.z": 0.34, "elbowR": 1.2, "fistR": 1}, {"handR.x": -0.08, "handR.y": 0.26, "handR.z": 0.42})


def highflyer_relish():
    """Points up to where the jump will lead."""
    return relish("HIGHFLYER", {**AUDIENCE, "head.pitch": -24}, {"handR.x": -0.3, "handR.y": 0.3, "handR.z": 0.3, "elbowR": 1, "fistR": 0.7}, {"handR.x": -0.22, "handR.y": 0.78, "handR.z": 0.12})


def technical_relish():
    """Taps the forehead: this one was planned."""
    return relish("TECHNICAL", AUDIENCE, {"handR.x": -0.4, "handR.y": 0.36, "handR.z": 0.08, "elbowR": 2.6, "fistR": 0.6}, {"handR.x": -0.24, "handR.y": 0.44, "handR.z": 0.04})


def showman_relish():
    """Blows kisses to the audience."""
    return relish("SHOWMAN", AUDIENCE, {"handR.x": -0.12, "handR.y": 0.3, "handR.z": 0.2, "elbowR": 1.6, "fistR": 0.1}, {"handR.x": -0.6, "handR.y": 0.34, "handR.z": 0.2, "fistR": 0})


def wildcard_relish():
    """Pats the opponent's head."""
    return relish("WILDCARD", {"hips.pitch": 14, "head.pitch": 12, "head.roll": 12}, {"handR.x": -0.08, "handR.y": 0.42, "handR.z": 0.36, "elbowR": 1.4, "fistR": 0}, {"handR.x": 0.02, "handR.y": 0.2, "handR.z": 0.46}, lands={"HandR": "Head.back"})


def relish_afar(kind, first, second):
    """The same before a run-up: both arms are free, and the opponent totters."""
    m = Move(f"grips/{kind}/RelishAfar", 1.0).start(A=POISED, B=DAZED, gap=RUN_UP)
    m.phase(0.24, A={**AUDIENCE, "hips.y": -0.1, **first}, B=REELS)
    m.phase(0.42, A=second, B=TOTTERS)
    m.phase(0.60, A=first, B={**REELS, "hips.roll": -8, "hips.x": -0.06})
    m.phase(0.76, A=second, B=TOTTERS)
    return m.home(1.0, A=POISED, B=DAZED, gap=RUN_UP)


def powerhouse_relish_afar():
    """Drums on the belly."""
    return relish_afar("POWERHOUSE", {"hand.x": 0.44, "hand.y": -0.04, "hand.z": 0.3, "elbow": 1.4, "fist": 0}, {"hand.x": 0.12, "hand.y": -0.3, "hand.z": 0.34})


def highflyer_relish_afar():
    """Claps overhead, so that the audience does the same."""
    return relish_afar("HIGHFLYER", {"hand.x": 0.36, "hand.y": 0.62, "hand.z": 0.1, "elbow": 1, "fist": 0}, {"hand.x": 0.04, "hand.y": 0.7, "hand.z": 0.16})


GRAPPLES = [powerhouse_grapple, brawler_grapple, highflyer_grapple, technical_grapple, showman_grapple, wildcard_grapple]
HEADLOCKS = [powerhouse_headlock, brawler_headlock, highflyer_headlock, technical_headlock, showman_headlock, wildcard_headlock]
WRISTS = [powerhouse_wrist, brawler_wrist, highflyer_wrist, technical_wrist, showman_wrist, wildcard_wrist]
DUCKS = [powerhouse_duck, highflyer_duck, technical_duck, showman_duck]
STOPS = [powerhouse_stop, highflyer_stop, showman_stop]
RELISHES = [powerhouse_relish, brawler_relish, highflyer_relish, technical_relish, showman_relish, wildcard_relish]
PULLS = [powerhouse_pull, brawler_pull, showman_pull, wildcard_pull]
KICKS = [powerhouse_kick, brawler_kick, highflyer_kick, technical_kick, wildcard_kick]
OWN_KICKS = [baker_kick, ray_kick, velvet_kick]  # of single wrestlers
SHOVES = [powerhouse_shove, brawler_shove, highflyer_shove, technical_shove, showman_shove, wildcard_shove]
MOVES = {f"grips/{kind.title() if move in OWN_KICKS else kind.upper()}/{hold.title()}Init2": move
         for move in GRAPPLES + HEADLOCKS + WRISTS + PULLS + KICKS + OWN_KICKS + SHOVES for kind, hold in [move.__name__.split("_")]}
MOVES |= {first().name: first for first in (powerhouse_barge, highflyer_back_kick, technical_forearm, showman_palm, wildcard_ram,
                                             powerhouse_fist, highflyer_knee, technical_round_kick, wildcard_butt)}
MOVES |= {f"grips/{move.__name__.split('_')[0].upper()}/Relish": move for move in RELISHES}
MOVES |= {"grips/POWERHOUSE/RelishAfar": powerhouse_relish_afar, "grips/HIGHFLYER/RelishAfar": highflyer_relish_afar}
MOVES |= {f"grips/{move.__name__.split('_')[0].upper()}/ReversalDuck": move for move in DUCKS}
MOVES |= {f"grips/{move.__name__.split('_')[0].upper()}/ReversalElbow": move for move in STOPS}
