"""How classes of wrestlers seize the opponent before a special: drawn instead of GrappleInit2, HeadlockInit2 and so on,
with which the fight computes. So each has the same length as these, blows at the same moments, and roots that travel the
same way. Other parts of a special that differ by class are in openings.py, answers.py and relish.py."""
from alone import fist
from holds import grapple_init1, headlock_init1, wrist_init1
from pairs import Move
from stances import DAZED, HEAVY, LIMP, trunk
from starts import pull_init1

# seconds: the blow in the grapple, the blows in the headlock, and the end of both clips
BLOW, BLOWS, END = 0.94, (0.42, 0.76), 1.3

# the attacker after the last blow: leans to the opponent, whose neck one hand still holds
CLINCH = {**HEAVY, **trunk(-0.22, 28, 10, 8, -4)}
FREE = dict.fromkeys(("A.L", "A.R", "B.L", "B.R"))  # all hands let go


def by_class(name, *moves):
    """The moves by the names of their clips: powerhouse_pull belongs to the class POWERHOUSE."""
    return {f"grips/{move.__name__.split('_')[0].upper()}/{name}": move for move in moves}


def grapple(kind):
    return Move(f"grips/{kind}/GrappleInit2", END, roots="GrappleInit2").after(grapple_init1())


def headlock(kind):
    return Move(f"grips/{kind}/HeadlockInit2", END, roots="HeadlockInit2").after(headlock_init1())


def powerhouse_grapple():
    """Takes the opponent round the waist, lifts the body off the mat, lets the feet look for the ground, and answers with a
    headbutt."""
    m = grapple("POWERHOUSE")
    m.phase(0.12, A={**trunk(-0.28, 20, 8, 6, 2), "hand.x": 0.46, "hand.y": 0.2, "hand.z": 0.5, "elbow": 2}, B={**trunk(-0.08, 8, 4, 4, 10), "headfree": 1, "nod.pitch": 10, "hand.x": 0.4, "hand.y": 0.1, "hand.z": 0.3}, grips=FREE)
    m.phase(0.26, A={**trunk(-0.36, 22, 8, 6, 4), "hips.z": 0.1}, B={**trunk(-0.12, 2, 4, 4), "hips.z": 0.1}, grips={"A.L": "Spine.back", "A.R": "Spine.back", "B.L": "ArmR.top@0.3", "B.R": "ArmL.top@0.3"})
    m.phase(0.56, A=trunk(-0.06, -10, -4, -2, 6), B={**LIMP, "loose": 0, "leg.flex": 4, "leg.knee": 14, "leg.point": 30, "hand.x": 0.3, "hand.y": 0.1, "hand.z": 0.3, "nod.pitch": -8}, on=("Chest.front", "Spine.front"), shift=(0, 0.02, 0), turn=(0, -4, 0))
    m.phase(0.68, B={"legL.flex": 24, "legL.knee": 44, "legR.flex": -8, "legR.knee": 12}, turn=(0, -2, 3))
    m.phase(0.80, A={"hips.pitch": -12, "chest.pitch": -8, "head.pitch": -20}, B={"legL.flex": -6, "legL.knee": 10, "legR.flex": 24, "legR.knee": 40}, turn=(0, 2, -3))
    m.phase(BLOW, A={"hips.pitch": -4, "chest.pitch": 6, "head.pitch": 22}, B={"leg.flex": 6, "leg.knee": 10}, hit={"B": 1}, lands={"Head": "Head.front"}, turn=(0, 4, 0), grips=FREE)
    m.phase(1.10, A=trunk(-0.14, 14, 4, 4, 6), B={**DAZED, "at": (0, 0.34, 0), "loose": 0, "free": 0, "headfree": 1, "nod.pitch": -10}, on=None, turn=(0, 0, 0))
    return m.home(END, B=DAZED)


def brawler_grapple():
    """Holds down the neck of the opponent, who pushes at the front leg and tugs to get free, swings far back, and drives a
    fist into the belly."""
    m = grapple("BRAWLER")
    m.phase(0.34, A={**trunk(-0.16, 16, 8, 6, 2), "hips.yaw": -10, "handR.x": -0.34, "handR.y": 0.0, "handR.z": 0.2, "fistR": 1}, B={**trunk(-0.24, 50, 12, 8, 16), "hand.y": -0.05, "hand.z": 0.36}, grips={"A.L": "Neck.back", "A.R": None, "B.L": "ThighL.front@0.7", "B.R": "ThighL.front@0.5"})
    m.phase(0.54, A={"hips.y": -0.12, "hips.x": 0.05}, B={"hips.pitch": 40, "hips.x": -0.08, "hips.z": -0.1, "hips.roll": 8})
    m.phase(0.74, A={"hips.yaw": -40, "chest.yaw": -22, "hips.pitch": 16, "hips.y": -0.2, "hips.x": -0.04, "handR.x": -0.5, "handR.y": -0.06, "handR.z": -0.06, "elbowR": 1.4}, B={"hips.pitch": 50, "hips.x": 0.06, "hips.z": 0, "hips.roll": -6}, grips={"B.L": None, "B.R": None})
    m.phase(BLOW, A={"hips.yaw": 26, "chest.yaw": 18, "hips.y": -0.1, "hips.z": 0.06, **fist("R", 0.02, 0.0, 0.6)}, B={"hips.pitch": 42, "hips.x": 0, "hips.roll": 0, "spine.pitch": 18, "hips.z": -0.12, "hips.y": -0.1}, hit={"B": 1}, lands={"HandR": "Spine.front"})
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
    m.phase(0.16, A={**trunk(-0.14, 14, 8, 6, 8), **back}, B={**trunk(-0.18, 24, 10, 8, 10), "headfree": 1}, grips={"A.R": None, "B.L": "Chest.front", "B.R": "ForearmL.top@0.6"})
    for time, strength in ((0.34, 0), (0.66, 0), (THROWN, 1)):
        m.phase(time, A=blow, B={"hips.x": -0.1, "hips.roll": 12, "hips.pitch": 20 + 16 * strength}, lands={"HandR": "Spine.left"}, **({"hit": {"B": 1}, "grips": FREE} if strength else {}))
        if not strength:
            m.phase(time + 0.17, A=back, B={"hips.x": 0.03, "hips.roll": -4, "hips.pitch": 24})
    m.phase(1.22, A={**HEAVY, "hips.pitch": 16}, B={"hips.x": 0, "hips.roll": 6, "hand.x": 0.1, "hand.y": -0.2, "hand.z": 0.24})
    return m.home(1.5, B=DAZED)


def highflyer_wrist():
    """Hangs on the neck of the opponent, who comes up again with both hands on these arms, and pulls the chest onto a knee."""
    m = wrist("HIGHFLYER")
    m.phase(0.16, A=trunk(-0.14, 14, 8, 6, 10), B=trunk(-0.18, 18, 8, 6, 8), grips={"A.L": "Neck.right", "A.R": "Neck.left", "B.L": "ForearmR.top@0.6", "B.R": "ForearmL.top@0.6"})
    m.phase(0.40, A={"hips.y": -0.3, "hips.z": -0.12, "hips.pitch": 10}, B={"hips.y": -0.24, "hips.z": 0.02, "hips.pitch": 38})
    m.phase(0.64, A={"hips.y": -0.1, "hips.z": 0, "hips.pitch": 14}, B={"hips.y": -0.12, "hips.x": 0.04, "hips.pitch": 14})
    m.phase(0.86, A={"hips.y": -0.18, "hips.z": -0.08, "hips.pitch": 16}, B={"hips.x": 0, "hips.pitch": 26}, grips={"B.L": None, "B.R": None})
    m.phase(THROWN, A={"hips.pitch": -8, "hips.y": -0.02, "hips.x": 0.07, "hips.z": 0.12, "freeR": 1, "legR.flex": 98, "legR.knee": 116}, B={"hips.pitch": 46, "hips.z": 0}, hit={"B": 0.9}, lands={"ShinR": "Chest.front"})
    m.phase(1.24, A={"freeR": 0, "hips.z": 0, "hips.pitch": 10, "hips.y": -0.14, "hips.x": 0.02}, B={"hips.pitch": 34, "hand.x": 0.1, "hand.y": -0.2, "hand.z": 0.24}, grips={"A.L": None, "A.R": None})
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


def technical_pull():
    """Seizes the neck, too, and pulls down the opponent, who holds on to that arm and pushes back, until a forearm ends it."""
    m = pull("TECHNICAL")
    m.phase(0.16, A={**trunk(-0.18, 16, 8, 6, 8), "handL.x": 0.16, "handL.y": 0.0, "handL.z": 0.44}, B={**trunk(-0.18, 18, 8, 6, 8), "handR.x": -0.16, "handR.y": 0.0, "handR.z": 0.44}, grips={"A.R": "Neck.left", "B.L": "ForearmR.top@0.6"})
    m.phase(0.36, A={"hips.z": -0.1, "hips.y": -0.26, "hips.pitch": 10}, B={"hips.z": 0.04, "hips.pitch": 36, "hips.y": -0.24})
    m.phase(0.54, A={"hips.z": 0, "hips.y": -0.2, "hips.pitch": 18}, B={"hips.z": -0.04, "hips.pitch": 16, "hips.y": -0.16})
    m.phase(0.70, A={"hips.yaw": -34, "chest.yaw": -18, "hips.z": -0.08, "hips.y": -0.24, "handR.x": -0.46, "handR.y": 0.26, "handR.z": -0.04, "elbowR": 1.6, "fistR": 1}, B={"hips.pitch": 20, "hips.z": 0.04}, grips={"A.R": None, "B.L": None})
    m.phase(PULLED, A={"at": (0, 0.74, 0), "hips.yaw": 36, "chest.yaw": 26, "hips.z": 0.08, "hips.y": -0.12, "hips.pitch": 14, "handR.x": 0.04, "handR.y": 0.28, "handR.z": 0.3, "elbowR": 3.2}, B=RETURNS, hit={"B": 1.1}, lands={"ForearmR": "Head.front"})
    m.phase(1.02, A={**HEAVY, "at": (0, 0.7, 0)}, B={"hips.z": -0.14, "hips.pitch": -8, "headfree": 1, "hand.x": 0.4, "hand.y": -0.1}, grips={"A.L": None})
    return m.home(1.3, B=DAZED)


def showman_pull():
    """Leads the opponent round below the lifted hand, and kicks the dizzy one in the belly."""
    m = pull("SHOWMAN")
    m.phase(0.12, A={**trunk(-0.06, 2, 0, -2, 0), "handL.x": 0.08, "handL.y": 0.5, "handL.z": 0.36, "handR.x": -0.4, "handR.y": -0.1, "handR.z": 0.1}, B={**trunk(-0.08, 6, 4, 2, 4), "handR.x": -0.1, "handR.y": 0.5, "handR.z": 0.3, "headfree": 1, "at": (0, 0.06, 24)}, grips={"A.R": None})
    # close enough for the lifted hand to lead the arm all the way round
    m.phase(0.40, A={"hips.x": -0.05, "hips.roll": 6, "hips.z": 0.08, "handL.y": 0.56, "handL.z": 0.5, "handR.x": -0.6, "handR.y": 0.16, "fistR": 0}, B={"at": (0, 0.16, 170), "hips.z": 0, "handR.x": 0.0, "handR.y": 0.6, "handR.z": -0.1, "handL.x": 0.5, "handL.y": 0.1, "handL.z": 0.2})
    m.phase(0.58, A={"hips.x": 0.04, "hips.roll": -6, "hips.z": 0}, B={"at": (0, 0.12, 275), "hips.roll": 6, "handR.x": -0.1, "handR.y": 0.4, "handR.z": 0.36})
    m.phase(0.73, A={"hips.roll": 0, "hips.x": 0.08, "hips.y": -0.08, "freeR": 1, "legR.flex": 98, "legR.knee": 112, "legR.spread": 2, "handL.y": 0.3, "handR.y": 0.3}, B={"at": (0, 0.08, 360), "hips.roll": -4})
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


MOVES = (by_class("GrappleInit2", powerhouse_grapple, brawler_grapple, highflyer_grapple, technical_grapple, showman_grapple, wildcard_grapple)
         | by_class("HeadlockInit2", powerhouse_headlock, brawler_headlock, highflyer_headlock, technical_headlock, showman_headlock, wildcard_headlock)
         | by_class("WristInit2", powerhouse_wrist, brawler_wrist, highflyer_wrist, technical_wrist, showman_wrist, wildcard_wrist)
         | by_class("PullInit2", powerhouse_pull, brawler_pull, technical_pull, showman_pull, wildcard_pull))
