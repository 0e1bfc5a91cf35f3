"""How wrestlers seize each other, and how it ends: tie-ups, reversals and pins."""
import functools

from alone import cheer_beside
from pairs import LYING, STANDING, Move
from stances import DAZED, FLAT, HEAVY, LIMP, ON_BACK, OPEN, trunk

# Forehead to forehead: heads side by side would hide each other from the audience.
LOCKED = {**trunk(-0.2, 21, 10, 6, 12), "hips.z": -0.08, "hand.x": 0.2, "hand.y": 0.2, "hand.z": 0.45, "fist": 0.3, "elbow": 0.9}
KNEELING = {**OPEN, **trunk(0, 0, -6, -4), "footL.z": -0.62, "footR.z": -0.68, "footL.x": 0.17, "footR.x": -0.2, "foot.pitch": 62, "footL.yaw": 5, "footR.yaw": -5, "knee": 0.3,
            "headfree": 1, "nod.pitch": -25, "nod.yaw": -20}

STEP = 0.5  # metres forward, to seize an opponent who stands a little further away than in other moves
REACH = STANDING + STEP


@functools.cache
def grapple_init1():
    """One long step, then collar and elbow: both lean in, a hand behind the neck."""
    m = Move("GrappleInit1", 0.6, cast=("Oak", "Falcon")).start(gap=REACH)
    m.phase(0.32, A={"at": (0, 0.5, 0), "hips.y": -0.2, "hand.y": 0.24, "hand.z": 0.45, "elbow": 1.2, "fist": 0.3}, B={"hand.y": 0.26, "hand.z": 0.42, "elbow": 1.2, "fist": 0.3})
    return m.phase(0.50, A={**LOCKED, "at": (0, 0.12 + STEP, 0)}, B={**LOCKED, "at": (0, 0.08, 0)}, grips={"A.L": "Neck.back", "A.R": "ArmL.back@0.4", "B.L": "Neck.back", "B.R": "ArmL.back@0.4"}).phase(0.6)


def grapple_init2():
    """They push and turn until a knee finds the belly."""
    m = Move("GrappleInit2", 1.3).after(grapple_init1())
    m.phase(0.15, A={"hips.z": -0.12}, B={"hips.z": -0.06}, grips={"A.R": "ArmL.top@0.3", "B.R": "Neck.back", "B.L": "ArmR.back@0.4"})
    m.phase(0.36, A={"hips.y": -0.14, "hips.z": -0.04, "hips.x": 0.06}, B={"hips.y": -0.18, "hips.z": -0.14, "hips.x": -0.06})
    m.phase(0.60, A={"hips.y": -0.1, "hips.z": -0.14, "hips.x": -0.05}, B={"hips.y": -0.24, "hips.z": -0.03, "hips.x": 0.05})
    m.phase(0.78, A={"hips.y": -0.12, "hips.z": -0.04, "hips.x": 0.08, "hips.pitch": 18}, B={"hips.x": 0}, grips={"B.L": None, "B.R": None})
    m.phase(0.94, A={"hips.pitch": -4, "hips.y": -0.02, "freeR": 1, "legR.flex": 98, "legR.knee": 115, "legR.spread": 4}, B={"hips.pitch": 44, "hips.z": -0.12, "spine.pitch": 20}, hit={"B": 1}, grips={"A.R": None})
    m.phase(1.08, A={"freeR": 0, "hips.pitch": 8}, B={"hand.y": -0.26, "hand.z": 0.2, "hand.x": 0.12}, grips={"A.L": None})
    return m.home(1.3, B=DAZED)


@functools.cache
def headlock_init1():
    """Puts an arm round the opponent's neck, and the hand that the camera sees on its side."""
    m = Move("HeadlockInit1", 0.6, cast=("Oak", "Falcon")).start(gap=REACH)
    m.phase(0.32, A={"at": (0, 0.5, 0), "hips.y": -0.2, "handL.y": 0.34, "handL.z": 0.5, "fist": 0.2})
    return m.phase(0.50, A={**trunk(-0.16, 10, 6, 4, 10), "at": (0, 0.12 + STEP, -40)}, B={**trunk(-0.22, 46, 14, 10, 20), "hand.y": 0.0, "hand.z": 0.4, "fist": 0.3}, grips={"A.L": "Neck.back", "A.R": "Neck.left"}).phase(0.6)


def headlock_init2():
    """Turns to the audience with the opponent's head under one arm, and strikes with the free fist."""
    m = Move("HeadlockInit2", 1.3).after(headlock_init1())
    m.phase(0.22, A={"at": (0.3, 0.8, -78), "hips.y": -0.2, "hips.pitch": 16, "hips.roll": -6, "head.pitch": 0, "elbowL": 3, "handR.x": -0.3, "handR.y": 0.34, "handR.z": 0.1, "elbowR": 1.6, "fistR": 1},
            B={"hips.pitch": 62, "spine.pitch": 12, "chest.pitch": 6, "hips.y": -0.1, "headfree": 1, "hand.z": 0.3, "hand.y": -0.1}, grips={"A.L": "Neck.left", "A.R": None})
    for time in (0.42, 0.76):
        m.phase(time, A={"hips.yaw": 14, "chest.yaw": 18, "chest.pitch": 12, "handR.x": 0.16, "handR.y": -0.06, "handR.z": 0.3}, B={"hips.y": -0.13}, hit={"B": 0.8}, lands={"HandR": "Head.front"})
        m.phase(time + 0.16, A={"hips.yaw": 0, "chest.yaw": -4, "chest.pitch": 2, "handR.x": -0.34, "handR.y": 0.4, "handR.z": 0.06}, B={"hips.y": -0.1})
    m.phase(1.1, A={**HEAVY, "at": (0, 0.45, -20)}, B={"hips.pitch": 34}, grips={"A.L": None})
    return m.home(1.3, B=DAZED)


@functools.cache
def clinch_init1():
    """Puts both hands behind the opponent's head."""
    m = Move("ClinchInit1", 0.6, cast=("Falcon", "Oak")).start(gap=REACH)
    m.phase(0.32, A={"at": (0, 0.5, 0), "hips.y": -0.18, "hand.z": 0.46, "hand.y": 0.3, "fist": 0.2})
    return m.phase(0.48, A={**trunk(-0.14, 14, 8, 8, 10), "at": (0, 0.25 + STEP, 0)}, B={**trunk(-0.18, 34, 14, 8, 10), "hand.z": 0.4, "hand.y": 0.1, "fist": 0.3}, grips={"A.L": "Neck.back", "A.R": "Head.back"}).phase(0.6)


def clinch_init2():
    """Left knee, right knee, and a forearm across the jaw."""
    m = Move("ClinchInit2", 1.45).after(clinch_init1())
    for time, side, way in ((0.34, "R", 1), (0.74, "L", -1)):
        m.phase(time - 0.16, A={"hips.x": 0.05 * way, "hips.y": -0.14, "hips.pitch": 14})
        m.phase(time, A={"hips.pitch": -6, "hips.y": -0.02, "hips.x": 0.08 * way, "free" + side: 1, f"leg{side}.flex": 96, f"leg{side}.knee": 114}, B={"hips.pitch": 42, "hips.z": -0.08}, hit={"B": 0.7})
        m.phase(time + 0.16, A={"free" + side: 0, "hips.pitch": 10, "hips.x": 0}, B={"hips.pitch": 34, "hips.z": 0})
    m.phase(1.02, A={"hips.yaw": -30, "chest.yaw": -20, "handR.x": -0.2, "handR.y": 0.3, "handR.z": 0.14, "elbowR": 2.5}, B={"hips.pitch": 18}, grips={"A.L": None, "A.R": None})
    m.phase(1.17, A={"hips.z": 0.1, "hips.yaw": 32, "chest.yaw": 30, "handR.x": 0.06, "handR.y": 0.26, "handR.z": 0.28, "elbowR": 3.2}, B={"headfree": 1}, hit={"B": 1}, lands={"ForearmR": "Head.front"})
    return m.home(1.45, B=DAZED)


@functools.cache
def wrist_init1():
    """Collar and elbow from afar: both lean in with bent knees, a hand behind the neck and one on the upper arm."""
    m = Move("WristInit1", 0.6, cast=("Juniper", "Comet")).start(gap=REACH)
    m.phase(0.32, A={"at": (0, 0.5, 0), "hips.y": -0.2, "hand.y": 0.24, "hand.z": 0.45, "elbow": 1.2, "fist": 0.3}, B={"hand.y": 0.26, "hand.z": 0.42, "elbow": 1.2, "fist": 0.3})
    return m.phase(0.48, A={**LOCKED, "at": (0, 0.15 + STEP, 0)}, B=LOCKED, grips={"A.L": "Neck.back", "A.R": "ArmL.back@0.4", "B.L": "Neck.back", "B.R": "ArmL.back@0.4"}).phase(0.6)


def wrist_init2():
    """Both push and sway, until one pulls the other's wrist down and kicks the legs."""
    m = Move("WristInit2", 1.5).after(wrist_init1())
    m.phase(0.15, A={"hips.z": -0.08}, B={"hips.z": -0.08}, grips={"A.R": "ArmL.top@0.3", "B.R": "Neck.back", "B.L": "ArmR.back@0.4"})
    m.phase(0.38, A={"hips.y": -0.24, "hips.z": -0.04, "hips.x": 0.06}, B={"hips.y": -0.2, "hips.z": -0.08, "hips.x": -0.06})
    m.phase(0.62, A={"hips.y": -0.2, "hips.z": -0.08, "hips.x": -0.05}, B={"hips.y": -0.26, "hips.z": -0.04, "hips.x": 0.05})
    m.phase(0.88, A={"hips.z": -0.06, "hips.x": 0.08, "hips.pitch": 14, "hips.y": -0.14}, B={"hips.z": 0, "hips.x": 0, "hips.y": -0.2}, grips={"A.R": "ForearmL.top@0.7", "B.L": None, "B.R": None})
    m.phase(1.05, A={"hips.z": 0.1, "hips.yaw": 44, "hips.x": 0.12, "hips.pitch": -10, "hips.y": -0.06, "freeR": 1, "legR.flex": 66, "legR.spread": 10, "legR.knee": 16}, B={"hips.y": -0.24, "hips.pitch": 26, "hips.roll": 0}, hit={"B": 0.9}, grips={"A.L": None, "A.R": None})
    m.phase(1.24, A={"freeR": 0, "hips.yaw": 0, "hips.pitch": 8, "hips.x": 0.02})
    return m.home(1.5, B=DAZED)


def reversal_duck():
    """Ducks under a swing, which carries the other one round, slips past the arm, and comes up with a punch."""
    m = Move("ReversalDuck", 1.4, cast=("Comet", "Granite")).start(A=DAZED)
    m.phase(0.14, A={**trunk(-0.24, 20, 10, 6, 10), "hand.y": 0.1, "hand.z": 0.3}, B={"at": (0, 0.08, 0), "hips.yaw": -34, "chest.yaw": -20, "hips.pitch": 4, "handR.x": -0.56, "handR.y": 0.26, "handR.z": -0.06, "elbowR": 1.2, "fistR": 1})
    m.phase(0.28, A={**trunk(-0.48, 42, 14, 8, 30), "hips.x": -0.04, "hand.y": 0.2, "hand.z": 0.3}, B={"at": (0, 0.15, 0), "hips.yaw": 20, "chest.yaw": 20, "hips.pitch": 16, "handR.x": 0.0, "handR.y": 0.3, "handR.z": 0.6})
    m.phase(0.42, A={"hips.x": -0.12, "hips.y": -0.44, "hips.yaw": -14}, B={"hips.yaw": 58, "chest.yaw": 30, "hips.pitch": 26, "hips.x": 0.06, "head.yaw": 20, "handR.x": 0.36, "handR.y": 0.1, "handR.z": 0.4, "handL.x": 0.56, "handL.y": 0.1, "handL.z": -0.1})
    m.phase(0.54, A={"hips.x": -0.06, "hips.y": -0.32, "hips.pitch": 30, "hips.yaw": -36, "chest.yaw": -18, "handR.x": -0.26, "handR.y": -0.26, "handR.z": 0.06, "fistR": 1}, B={"hips.yaw": 30, "chest.yaw": 10, "hips.pitch": 14, "hips.x": 0, "head.yaw": 0, "handR.x": 0.0, "handR.y": -0.04, "handR.z": 0.34, "handL.z": 0.1})
    m.phase(0.66, A={"at": (0, 0.25, 0), "hips.x": 0, "hips.y": 0, "hips.pitch": -4, "hips.yaw": 28, "chest.yaw": 22, "chest.pitch": -8, "handR.x": 0.03, "handR.y": 0.5, "handR.z": 0.5, "aimR": 1, "handR.twist": -70}, B={"headfree": 1, "hips.pitch": 4, "hips.z": -0.1}, hit={"B": 1.3}, lands={"HandR": "Head.front"})
    m.phase(0.84, B={"hips.yaw": 0, "chest.yaw": 0, "hips.pitch": -8, "chest.pitch": -14, "hand.x": 0.36, "hand.y": 0.1, "hand.z": 0.34, "elbowR": 1})
    return m.home(1.4, B=DAZED)


def reversal():
    """Catches the arm, pulls the other one past by it, and strikes with the elbow; the attacker staggers."""
    m = Move("Reversal", 1.4, cast=("Falcon", "Oak")).start(A=DAZED)
    m.phase(0.16, A={**HEAVY, "hips.y": -0.18, "handL.x": 0.24, "handL.y": 0.26, "handL.z": 0.4}, B={"at": (0, 0.12, 0), "hips.yaw": -26, "chest.yaw": -14, "handR.x": -0.4, "handR.y": 0.3, "handR.z": 0.1, "fist": 0.3})
    m.phase(0.28, A={"hips.yaw": 6, "handL.x": 0.14, "handL.y": 0.3, "handL.z": 0.46}, B={"at": (0, 0.15, 0), "hips.yaw": 20, "chest.yaw": 16, "handR.x": -0.08, "handR.y": 0.26, "handR.z": 0.6}, grips={"A.L": "ForearmR.top@0.7"})
    m.phase(0.45, A={"hips.yaw": -38, "chest.yaw": -16, "hips.x": -0.05, "handR.x": -0.26, "handR.y": 0.3, "handR.z": 0.06, "elbowR": 2.5}, B={"hips.yaw": 34, "hips.pitch": 24, "hips.z": 0.06, "hips.x": 0.05, "handL.x": 0.56, "handL.y": 0.14, "handL.z": 0.1})
    m.phase(0.62, A={"at": (0, 0.3, 0), "hips.x": 0, "hips.yaw": 34, "chest.yaw": 34, "spine.yaw": 14, "chest.pitch": 10, "handR.x": 0.06, "handR.y": 0.26, "handR.z": 0.26, "elbowR": 3.2, "fistR": 1}, B={"hips.yaw": 10, "hips.pitch": 14, "hips.x": 0}, hit={"B": 1.2}, lands={"ForearmR": "Head.front"}, grips={"A.L": None})
    m.phase(0.76, B={"headfree": 1, "nod.pitch": -14, "nod.yaw": -20, "hips.yaw": 0, "hips.z": -0.08, "chest.pitch": -10, "hips.pitch": -6, "hand.x": 0.42, "hand.y": 0.1, "hand.z": 0.24})
    return m.home(1.4, B=DAZED)


@functools.cache
def pin_init():
    """Walks round to the opponent's side, lies down across the chest on both hands, and hooks a leg."""
    m = Move("PinInit", 1.7, lead="B").start(B=ON_BACK, gap=LYING)
    m.phase(0.42, A={"at": (0.68, 0.46, -40), "hips.y": -0.18})
    m.phase(0.80, A={"at": (0.94, 1.38, -85), "hips.y": -0.34, "hips.pitch": 28})
    m.grips += [(0.96, 1.04, "A", "L", "Chest.front"), (0.96, 1.2, "A", "R", "Hips.front")]
    m.phase(1.10, A={**KNEELING, "spine.pitch": -12, "chest.pitch": -16, "nod.pitch": -62, "nod.yaw": 0, "at": (0.70, 1.62, -90)}, on=("Chest.front", "Chest.front"), turn=(0, 0, 74), grips={"A.L": "ArmL.top@0.3"}, hit={"B": 0.4})
    m.phase(1.35, B={"legL.flex": 80, "legL.knee": 75, "loose": 0.3}, turn=(0, 0, 76), grips={"A.R": "ThighL.back@0.8"})
    return m.phase(1.70, B={"legL.flex": 95})


def pin_loop():
    """One count, while the opponent struggles."""
    m = Move("PinLoop", 1.0, lead="B", loop=True).after(pin_init())
    m.phase(0.35, B={"hips.pitch": -81, "chest.yaw": 15, "legR.flex": 60, "legR.knee": 92, "nod.pitch": 26}, turn=(0, 0, 71))
    m.phase(0.70, B={"chest.yaw": -10, "legR.flex": 12, "legR.knee": 22, "nod.pitch": 4}).event(0.5, "OnCount")
    return m.close(turn=(0, 0, 76))


def pin_success():
    """After the count of three: pushes off the opponent, and gets up with both arms raised."""
    m = Move("PinSuccess", 3.4, lead="B").after(pin_init()).event(0.2, "OnCount", number=3)
    m.phase(0.40, B={"leg.flex": 12, "leg.knee": 22, "loose": 0.5}, grips={"A.R": "Hips.front", "A.L": "Chest.front"})
    m.phase(0.95, A={**KNEELING, "at": (0.85, 1.55, -90), "hips.y": -0.5, "hips.z": -0.25, "headfree": 0, "spine.pitch": 8, "chest.pitch": 8}, on=None, turn=(0, 0, 30))
    for hand in ("A.L", "A.R"):
        m.let_go(hand, 0.84)
    m.phase(1.20, turn=(0, 0, 0))
    m.phase(1.50, A={**HEAVY, "at": (1.0, 1.5, -90), "hips.y": -0.3}, B=ON_BACK)
    return cheer_beside(m, 1.95, 1.2, 1.5)


def pin_break():
    """The opponent lifts a shoulder at the last moment, throws the attacker off, and falls back to breathe."""
    m = Move("PinBreak", 2.0, lead="B").after(pin_init())
    m.phase(0.25, B={"leg.flex": 95, "leg.knee": 95, "loose": 0.1}, grips={"B.L": "ArmR.front", "B.R": "Chest.right@0.2", "A.R": None})
    m.phase(0.45, B={"leg.flex": 5, "leg.knee": 45, "hips.pitch": -66, "hips.y": -0.78, "lie": 0, "chest.yaw": 24, "spine.yaw": 20, "nod.pitch": 25}, turn=(0, 0, 50), shift=(0, 0.08, 0), hit={"A": 0.4}, grips={"A.L": None, "B.L": None, "B.R": None})
    m.phase(0.85, A={**KNEELING, "at": (0.95, 1.4, -90), "hips.y": -0.5, "hips.z": -0.4, "headfree": 0, "spine.pitch": 10, "chest.pitch": 8, "hand.y": 0.35}, B={"hips.pitch": -86, "spine.yaw": 8, "chest.yaw": 10}, on=None, turn=(0, 0, 24), kind="throw")
    m.phase(1.00, B={**ON_BACK, "legL.flex": 50, "legL.knee": 80}, turn=(0, 0, 0))
    m.phase(1.40, A={**HEAVY, "at": (0.7, 0.6, -60), "hips.y": -0.3}, B=ON_BACK)
    return m.home(2.0, A={**HEAVY, "at": (0, 0, 0)}, B=ON_BACK)


PRONE = {**FLAT, "hips.pitch": -90, "hips.y": -0.85, "leg.flex": 0, "leg.knee": 0, "leg.point": 50, "hand.x": 0.4, "hand.y": 0.3, "hand.z": 0.05, "nod.yaw": 0, "nod.pitch": -20, "loose": 0.2}

# Half way over: the arms are beside the head, and the shoulder carries the weight.
ON_SIDE = dict(B={"handL.x": 0.02, "handR.x": -0.16, "hand.y": 0.6, "hand.z": 0.1, "loose": 0, "spine.pitch": 0, "chest.pitch": 0}, on=("mat", "Hips.left"), turn=(0, 0, 90), shift=(0, 0.13, LYING))


@functools.cache
def take_down():
    """Catches the foot of the dazed opponent, who kicks, lifts it while the opponent hops on the other one, and twists it.
    The fight computes with these roots however an opponent is taken down."""
    m = Move("TakeDown", 0.9, cast=("Oak", "Falcon")).start(B=DAZED)
    m.phase(0.05, grips={"A.L": "Neck.back"})
    m.phase(0.14, A={**trunk(-0.2, 8, 6, 4, 10), "hips.z": -0.1, "hand.x": 0.2, "hand.y": -0.1, "hand.z": 0.34, "fist": 0.1}, B={"hips.pitch": 6, "hips.roll": -4, "hips.y": -0.14}, grips={"A.L": None})
    m.phase(0.30, A={"hips.y": -0.24, "hips.pitch": 18}, B={"freeR": 1, "legR.flex": 70, "legR.knee": 22, "legR.spread": 4, "hips.pitch": -6, "hand.x": 0.5, "hand.y": 0.0, "hand.z": 0.3}, grips={"A.L": "ShinR.right@0.85", "A.R": "ShinR.left@0.7"})
    m.phase(0.48, A={**trunk(-0.1, 8, 6, 4, 8), "at": (0.08, 0.04, 0)}, B={"legR.flex": 84, "legR.knee": 14, "hips.pitch": -14, "hips.y": -0.06, "spine.pitch": 4, "chest.pitch": 0, "headfree": 1, "nod.pitch": 10, "hand.x": 0.6, "hand.y": 0.26, "hand.z": 0.16})
    m.phase(0.66, A={"hips.z": -0.08, "hips.pitch": 4, "hips.yaw": 16}, B={"at": (0, 0.1, 0), "hips.y": 0.0, "hips.roll": -6})
    return m.phase(0.90, A={"hips.yaw": -16, "chest.yaw": -10, "hips.y": -0.22, "hips.pitch": 22}, B={"hips.y": -0.3, "hips.roll": 0, "hips.pitch": -26, "legR.flex": 70, "handL.y": 0.0, "handL.z": 0.1, "handR.x": -0.3, "handR.y": 0.4, "handR.z": 0.3}, turn=(0, 0, 44))


@functools.cache
def hold_init():
    """Twists the foot until the opponent spins round and falls on the belly, and leans back with heel and toes."""
    m = Move("HoldInit", 0.9).after(take_down())
    m.phase(0.20, A={**trunk(-0.34, 40, 12, 8, 16), "hips.yaw": -24, "chest.yaw": -16, "at": (0.05, 0.3, 0)}, B={"hips.y": -0.56, "hips.pitch": -48, "handL.x": 0.02, "handR.x": -0.16, "hand.y": 0.56, "hand.z": 0.1}, turn=(0, 0, 84), grips={"A.R": "FootR.top@0.6"})
    m.phase(0.42, A={**trunk(-0.4, 34, 14, 10, 24), "at": (0, 0.55, 0)}, B={**PRONE, "leg.spread": 12, "leg.knee": 76, "hand.x": 0.16, "hand.y": 0.56, "hand.z": 0.1, "elbow": -1}, on=("mat", "Hips.front"), turn=(0, 0, 180), shift=(0, 0, LYING), hit={"B": 1.2}, grips={"A.L": "ShinR.back@0.85"})
    m.phase(0.58, A={"at": (0, 0.62, 0)})
    return m.phase(0.90, A={**trunk(-0.5, 12, 12, 10, 20), "at": (0, 0.64, 0)}, B={"legR.flex": -16, "legR.knee": 66, "legR.spread": 4, "legL.knee": 8, "legL.spread": 42, "hand.x": 0.4, "hand.y": 0.3, "hand.z": 0.05, "elbow": 1, "spine.pitch": -14, "chest.pitch": -18})


def hold_loop():
    """Wrenches the ankle with the whole weight; the opponent slaps the mat and reaches for the ropes."""
    m = Move("HoldLoop", 1.4, loop=True).after(hold_init())
    m.phase(0.20, A={"hips.yaw": 10, "hips.pitch": 20, "hips.y": -0.46}, B={"handL.y": 0.5, "handL.z": -0.12})
    m.phase(0.40, A={"hips.yaw": -22, "hips.pitch": -2, "hips.y": -0.54, "hips.z": -0.08, "head.pitch": -6}, B={"spine.pitch": -24, "chest.pitch": -28, "nod.pitch": -34, "handL.y": 0.42, "handL.z": 0.14, "legL.knee": 40}, hit={"B": 0.3})
    m.phase(0.62, A={"hips.yaw": -16, "hips.pitch": 0}, B={"chest.yaw": 14, "legL.knee": 10})
    m.phase(0.95, A={"hips.yaw": 6, "hips.pitch": 14, "hips.z": 0, "head.pitch": 20}, B={"spine.pitch": -12, "chest.pitch": -14, "chest.yaw": -12, "nod.pitch": -16, "handR.y": 0.62, "handR.z": 0.02, "legL.knee": 34})
    return m.close()


def hold_success():
    """Three slaps on the mat: the opponent gives up."""
    m = Move("HoldSuccess", 3.6).after(hold_init())
    for k in range(3):
        m.phase(0.30 + 0.36 * k, B={"handL.y": 0.5, "handL.z": -0.12}).phase(0.46 + 0.36 * k, B={"handL.z": 0.14}, hit={"B": 0.1})
    m.phase(1.30, grips={"A.L": None, "A.R": None})
    m.phase(1.60, A={**trunk(-0.1, 6, 4, 2, 10)}, B={"legR.knee": 10, "legR.flex": 0, "spine.pitch": 0, "chest.pitch": 0})
    m.phase(1.95, A={"at": (0.1, 0.2, -10), "hand.y": 0.0})
    m.phase(2.30, A={**trunk(-0.04, 0, 0, 0, 8), "at": (0.2, -0.12, -30)}, **ON_SIDE)
    return cheer_beside(m, 2.65, 0.2, -0.12, B={**ON_BACK, "lie": 0}, on=("mat", "Hips.back"), turn=(0, 0, 0), shift=(0, 0, LYING))


def hold_break():
    """The free foot kicks the attacker's chest, and the opponent rolls away."""
    m = Move("HoldBreak", 1.7).after(hold_init())
    m.phase(0.30, B={"legL.flex": 10, "legL.knee": 100, "spine.pitch": -4, "chest.pitch": -4})
    m.phase(0.48, A={"hips.pitch": -14, "chest.pitch": -6, "head.pitch": -20}, B={"legL.knee": 40}, hit={"A": 0.8}, grips={"A.L": None, "A.R": None})
    m.phase(0.85, A={**HEAVY, "at": (0, -0.1, 0), "hips.y": -0.2}, **ON_SIDE)
    m.phase(1.44, B={**ON_BACK, "lie": 0, "loose": 0.2}, on=("mat", "Hips.back"), turn=(0, 0, 0), shift=(0, 0, LYING))
    return m.home(1.7)


MOVES = [grapple_init1, grapple_init2, headlock_init1, headlock_init2, clinch_init1, clinch_init2, wrist_init1, wrist_init2, reversal, reversal_duck, pin_init, pin_loop, pin_success, pin_break, take_down, hold_init, hold_loop, hold_success, hold_break]
