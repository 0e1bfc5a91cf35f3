"""How classes of wrestlers enjoy the second before a great special, in which the fight waits: drawn as grips.py says."""
from grips import by_class
from pairs import RUN_UP, Move
from stances import DAZED, HEAVY, POISED, trunk
from starts import catches, facing
from throws import SWAYS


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
    """The same before a run-up: steps after the opponent, and pushes the opponent away once more."""
    m = Move(f"grips/{kind}/RelishAfar", 1.0).start(A=POISED, B=DAZED, gap=RUN_UP)
    catches(m, 0.22, 0.16, 1.1)
    m.phase(0.38, A={**AUDIENCE, "hips.y": -0.1, **first}, B={**trunk(-0.18, 18, 10, 6), "hips.roll": 0, "nod.pitch": 0}, grips={"B.R": "ForearmL.top@0.15"})
    m.phase(0.54, A=second, B={"hips.pitch": 12, "hips.x": 0.05, "hips.roll": 5})
    m.phase(0.74, A={**HEAVY, "at": (0, 0.06, 0), "hips.y": -0.2, "hips.pitch": 20, "hips.z": 0.08, "handL.x": 0.1, "handL.y": 0.36, "handL.z": 0.58}, B={**SWAYS, "at": facing(m, 0.06, 1.2)}, grips={"A.L": None, "B.R": None})
    return m.home(1.0, A={**POISED, "at": (0, 0, 0)}, B=DAZED, gap=RUN_UP)


def powerhouse_relish_afar():
    """Drums on the belly."""
    return relish_afar("POWERHOUSE", {"handR.x": -0.44, "handR.y": -0.04, "handR.z": 0.3, "elbowR": 1.4, "fistR": 0}, {"handR.x": -0.12, "handR.y": -0.3, "handR.z": 0.34})


def highflyer_relish_afar():
    """Calls the audience with an arm overhead."""
    return relish_afar("HIGHFLYER", {"handR.x": -0.5, "handR.y": 0.5, "handR.z": 0.1, "elbowR": 1, "fistR": 0}, {"handR.x": -0.2, "handR.y": 0.76, "handR.z": 0.1})


MOVES = (by_class("Relish", powerhouse_relish, brawler_relish, highflyer_relish, technical_relish, showman_relish, wildcard_relish)
         | by_class("RelishAfar", powerhouse_relish_afar, highflyer_relish_afar))
