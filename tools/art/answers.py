"""How classes of wrestlers turn an opponent's special round: drawn as grips.py says."""
from grips import by_class
from pairs import RUN_UP, Move
from stances import DAZED, HEAVY, POISED, trunk
from starts import STORMS

# An attacker who swings at the head -----------------------------------------------------------------------------------
ANSWERED = 0.66  # the second of the blow
SWINGS = {"at": (0, 0.08, 0), "hips.yaw": -34, "chest.yaw": -20, "hips.pitch": 4, "handR.x": -0.56, "handR.y": 0.26, "handR.z": -0.06, "elbowR": 1.2, "fistR": 1}
MISSES = {"at": (0, 0.15, 0), "hips.yaw": 20, "chest.yaw": 20, "hips.pitch": 16, "handR.x": 0.0, "handR.y": 0.3, "handR.z": 0.6}
TURNS = {"hips.yaw": 58, "chest.yaw": 30, "hips.pitch": 26, "hips.x": 0.06, "handR.x": 0.36, "handR.y": 0.1, "handR.z": 0.4, "handL.x": 0.56, "handL.y": 0.1, "handL.z": -0.1}
STRUCK_BACK = {"hips.yaw": 0, "chest.yaw": 0, "hips.pitch": -8, "chest.pitch": -14, "hips.x": 0, "hips.z": -0.08, "hand.x": 0.4, "hand.y": 0.1, "hand.z": 0.3, "elbowR": 1}


def duck(kind):
    return Move(f"grips/{kind}/ReversalDuck", 1.4, cast=("Comet", "Granite"), roots="ReversalDuck").start(A=DAZED)


def powerhouse_duck():
    """Catches the fist, presses the attacker down by it, and answers with the forehead, which sends the attacker lower."""
    m = duck("POWERHOUSE")
    m.phase(0.14, A={**HEAVY, "handL.x": 0.14, "handL.y": 0.26, "handL.z": 0.4, "fistL": 0}, B=SWINGS)
    m.phase(0.28, A={"hips.pitch": 10, "handL.y": 0.34, "handL.z": 0.44}, B={**MISSES, "headfree": 1}, grips={"A.L": "ForearmR.top@0.95"})
    m.phase(0.52, A={**trunk(-0.06, 4, 0, -8, -20), "handL.y": 0.12, "handL.z": 0.42, "hips.z": -0.04}, B={"hips.y": -0.28, "hips.yaw": 0, "chest.yaw": 0, "hips.pitch": 4, "nod.pitch": -16, "handR.y": 0.24, "handR.z": 0.46, "handL.x": 0.5, "handL.y": 0.2})
    m.phase(ANSWERED, A={**trunk(-0.2, 28, 12, 10, 36), "at": (0, 0.25, 0), "hips.z": 0.06}, B={"hips.y": -0.32}, hit={"B": 1.3}, lands={"Head": "Head.front"}, grips={"A.L": None})
    m.phase(0.84, A={"hips.pitch": 10, "head.pitch": 8}, B={**STRUCK_BACK, "hips.y": -0.36})
    return m.home(1.4, B=DAZED)


def highflyer_duck():
    """Ducks, and jumps up with a knee."""
    m = duck("HIGHFLYER")
    m.phase(0.14, A={**trunk(-0.24, 20, 10, 6, 10), "hand.y": 0.1, "hand.z": 0.3}, B=SWINGS)
    m.phase(0.28, A={**trunk(-0.48, 42, 14, 8, 30), "hips.x": -0.05}, B=MISSES)
    m.phase(0.46, A={"hips.y": -0.36, "hips.pitch": 6, "hips.z": -0.24, "hand.x": 0.36, "hand.y": -0.2, "hand.z": -0.06}, B={**TURNS, "hips.pitch": 8})
    m.phase(ANSWERED, A={**trunk(0.2, -10, 0, -4, 4), "at": (0, 0.2, 0), "free": 1, "legR.flex": 112, "legR.knee": 122, "legR.spread": 2, "legL.flex": -8, "legL.knee": 60, "hand.x": 0.44, "hand.y": 0.3, "hand.z": 0.1}, B={"hips.yaw": 14, "chest.yaw": 0, "hips.pitch": 20, "headfree": 1}, hit={"B": 1.3}, lands={"ShinR": "Head.front"}).leap(0.46, ANSWERED)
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
    """Leans back, lets the swing carry the attacker round, and slaps the face that comes back."""
    m = duck("SHOWMAN")
    m.phase(0.14, A={**trunk(-0.14, 2, 2, 0, 0), "hand.x": 0.36, "hand.y": 0.0, "hand.z": 0.2}, B=SWINGS)
    m.phase(0.28, A={**trunk(-0.2, -26, -10, -10, 0), "hips.z": 0.06, "hand.x": 0.6, "hand.y": 0.2, "hand.z": 0.0, "fist": 0}, B=MISSES)
    m.phase(0.40, A={"hips.pitch": -14, "hips.x": 0.04}, B={**TURNS, "hips.pitch": 14, "hips.roll": -6})
    m.phase(0.54, A={**trunk(-0.1, 2, 0, 0, 0), "hips.yaw": -34, "chest.yaw": -26, "handR.x": -0.56, "handR.y": 0.32, "handR.z": 0.0}, B={"hips.yaw": 0, "chest.yaw": 0, "hips.pitch": 4, "hips.x": 0, "hips.roll": 8, "headfree": 1, "handR.x": -0.2, "handR.y": 0.1, "handR.z": 0.36})
    m.phase(ANSWERED, A={"at": (0, 0.25, 0), "hips.yaw": 22, "chest.yaw": 24, "handR.x": 0.04, "handR.y": 0.34, "handR.z": 0.52}, B={"hips.roll": 0}, hit={"B": 1.2}, lands={"HandR": "Head.left"})
    m.phase(0.86, A={"hips.yaw": 30, "handR.x": 0.2}, B={"nod.yaw": 36, "hips.roll": 8, "hips.pitch": 10, "hand.y": -0.1})
    return m.home(1.4, B=DAZED)


# An attacker who runs in ------------------------------------------------------------------------------------------------
STOPPED = 0.58  # the second of the blow


def stop(kind):
    return Move(f"grips/{kind}/ReversalElbow", 1.4, cast=("Falcon", "Oak"), roots="ReversalElbow").start(A=DAZED, B=POISED, gap=RUN_UP)


def powerhouse_stop():
    """Spreads both arms, and lets the attacker bounce off the belly."""
    m = stop("POWERHOUSE")
    m.phase(0.22, A={**trunk(-0.08, 2, 0, -4, 0), "hand.x": 0.58, "hand.y": 0.1, "hand.z": 0.1, "fist": 0.1, "elbow": 1}, B={**STORMS, "at": (0, 0.36, 0)})
    m.phase(0.44, A={"hips.y": -0.2, "hips.pitch": 12, "hips.z": -0.06}, B={"at": (0, 0.56, 0), "hand.y": 0.2, "hand.z": 0.44})
    m.phase(STOPPED, A={**trunk(-0.04, -18, -8, -4, 6), "at": (0, 0.3, 0), "hips.z": 0.1, "hand.z": -0.1}, hit={"B": 1.3}, lands={"Belly": "Chest.front"})
    m.phase(0.74, A={"hips.pitch": -8}, B={"headfree": 1, "hips.pitch": -14, "chest.pitch": -8, "hips.z": -0.16, "hand.x": 0.5, "hand.y": 0.3, "hand.z": 0.2})
    return m.home(1.4, B=DAZED)


def highflyer_stop():
    """Jumps, and meets the attacker with both soles."""
    m = stop("HIGHFLYER")
    m.phase(0.22, A={**HEAVY, "at": (0, 0, 0), "hips.y": -0.24}, B={**STORMS, "at": (0, 0.32, 0)})
    m.phase(0.40, A={"hips.y": -0.12, "hips.pitch": 4, "hand.x": 0.4, "hand.y": 0.2, "hand.z": 0.2}, B={"at": (0, 0.42, 0), "hand.y": 0.2, "hand.z": 0.44})
    m.phase(STOPPED, A={**trunk(0.12, -38, 10, 10, 10), "free": 1, "leg.flex": 84, "leg.knee": 40, "leg.spread": 4, "hand.x": 0.56, "hand.y": 0.1, "hand.z": 0.0}, hit={"B": 1.3}, lands={"FootL": "Chest.front", "FootR": "Chest.front"})
    m.phase(0.80, A={**HEAVY, "free": 0, "at": (0, 0, 0), "hips.y": -0.28, "hips.pitch": 16}, B={"headfree": 1, "hips.pitch": -10, "hips.z": -0.16, "hand.x": 0.5, "hand.y": 0.3, "hand.z": 0.2}).leap(0.40, 0.80)
    return m.home(1.4, B=DAZED)


def showman_stop():
    """Holds up a palm, into which the attacker runs."""
    m = stop("SHOWMAN")
    m.phase(0.22, A={**trunk(-0.06, 0, 0, 0, 0), "hips.yaw": -20, "handR.x": -0.1, "handR.y": 0.26, "handR.z": 0.3, "fistR": 0, "handL.x": 0.34, "handL.y": -0.28, "handL.z": -0.06}, B={**STORMS, "at": (0, 0.36, 0)})
    m.phase(0.44, A={"hips.yaw": 20, "chest.yaw": 16, "handR.x": 0.0, "handR.y": 0.34, "handR.z": 0.6, "handR.bend": -60}, B={"at": (0, 0.44, 0), "hand.y": 0.2, "hand.z": 0.44})
    m.phase(STOPPED, A={"at": (0, 0.2, 0)}, B={"at": (0, 0.5, 0), "hips.pitch": -6}, hit={"B": 1.1}, lands={"HandR": "Head.front"})
    m.phase(0.74, B={"headfree": 1, "nod.pitch": -26, "chest.pitch": -12, "hips.pitch": -22, "hips.z": 0.1, "hips.y": -0.24, "hand.x": 0.5, "hand.y": 0.2, "hand.z": 0.3})
    m.phase(0.96, A={"handR.bend": 0, "handR.z": 0.3}, B={"hips.pitch": 0, "hips.z": -0.06, "nod.pitch": 0})
    return m.home(1.4, B=DAZED)


MOVES = (by_class("ReversalDuck", powerhouse_duck, highflyer_duck, technical_duck, showman_duck)
         | by_class("ReversalElbow", powerhouse_stop, highflyer_stop, showman_stop))
