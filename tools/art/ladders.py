"""The moves for objects above the ring: up the ladder, blows from its top, and the ends. The ladder stands 0.15 m ahead
of the climber. The opponent holds on to its far side."""
import functools

from motion import mirrored
from pairs import Move
from stances import DAZED, HEAVY, trunk
from throws import FEET, RUNG

TOP = RUNG * 4  # the height of the feet
REACHING = {**trunk(TOP, -2, -4, -6, -30), "hand.x": 0.14, "hand.y": 0.6, "hand.z": 0.1, "elbow": 0.9, "fist": 0.2}
SHAKING = {**mirrored(HEAVY), "home": 1, "hips.pitch": 14, "hand.x": 0.2, "hand.y": 0.16, "hand.z": 0.46, "fist": 0.9, "head.pitch": -24}
AT_LADDER, AWAY = (0, 0.16, 0), (0, -0.55, 0)


@functools.cache
def ladder_climb():
    """Pushes the opponent away and climbs the ladder, which somebody has pushed into the ring. The opponent is back
    when the climber reaches the top."""
    m = Move("LadderClimb", 4.5, cast=("Falcon", "Oak")).start()
    m.phase(0.25, A={"at": (0, 0.3, 0), "hips.pitch": 4, "hand.x": 0.2, "hand.y": 0.12, "hand.z": 0.16})
    m.phase(0.42, A={"hips.pitch": 24, "hand.x": 0.16, "hand.y": 0.08, "hand.z": 0.58}, hit={"B": 0.8}, lands={"HandR": "Chest.front"})
    m.phase(1.00, A={"at": (0, 0.0, 0), "home": 1, **HEAVY}, B={**mirrored(DAZED), "home": 1, "at": AWAY})
    m.phase(1.50, A={**trunk(0, 2, 0, -2, -16), **FEET, "hand.x": 0.18, "hand.y": 0.34, "hand.z": 0.36, "elbow": 0.4, "fist": 0.9, "knee": 0.1})
    for step in range(4):  # one foot after the other, with the hands one rung ahead
        side, other = ("R", "L") if step % 2 == 0 else ("L", "R")
        m.phase(1.80 + 0.26 * step, A={f"foot{side}.y": RUNG * (step + 1), "hips.y": RUNG * step + 0.02, "hips.x": 0.04 if side == "R" else -0.04, f"hand{other}.y": 0.46, f"hand{side}.y": 0.2})
    m.phase(2.90, A={"footR.y": TOP, "hips.y": TOP - 0.06, "hips.x": 0, "hand.y": 0.0, "hand.z": 0.34}, B={**mirrored(HEAVY), "home": 1, "at": AWAY})
    m.phase(3.50, A=REACHING)
    return m.phase(4.50, A={"hand.y": 0.64}, B={**SHAKING, "at": AT_LADDER})


def after_climb(name, seconds, **more):
    return Move(name, seconds, **more).after(ladder_climb())


def ladder_hold():
    """One shakes the ladder; the other sways on it and stretches."""
    m = after_climb("LadderHold", 1.2, loop=True)
    m.phase(0.3, A={"hips.roll": 7, "hips.x": 0.05, "chest.roll": -6, "handL.x": 0.34}, B={"hips.z": 0.06, "hand.z": 0.38})
    m.phase(0.8, A={"hips.roll": -6, "hips.x": -0.05, "chest.roll": 6, "handL.x": 0.14, "handR.x": -0.34}, B={"hips.z": -0.07, "hand.z": 0.52})
    return m.phase(1.2, A={"hips.roll": 0, "hips.x": 0, "chest.roll": 0, "handL.x": 0.14, "handR.x": -0.14}, B={"hips.z": 0, "hand.z": 0.46})


def kick(m, strength):
    """Kicks down at the opponent below."""
    m.phase(0.20, A={"freeR": 1, "legR.flex": 60, "legR.knee": 90, "legR.spread": 4, "hand.y": 0.2, "hand.x": 0.4, "head.pitch": 30})
    return m.phase(0.36, A={"legR.flex": 62, "legR.knee": 10, "hips.pitch": -14}, hit={"B": strength}, lands={"FootR": "Head.front"})


def ladder_kick():
    """Makes the opponent let go for a moment."""
    m = kick(after_climb("LadderKick", 1.3), 0.7)
    m.phase(0.70, A={**REACHING, "freeR": 0, "footR.y": TOP}, B={**mirrored(DAZED), "home": 1, "at": (0, 0.0, 0)})
    return m.phase(1.30, A={"hand.y": 0.64}, B={**SHAKING, "at": AT_LADDER})


def ladder_take():
    """The last kick knocks the opponent down, and the way to the prize is free."""
    m = kick(after_climb("LadderTake", 4.2), 1.6)
    m.fall(1.0, 2.1, A={**REACHING, "freeR": 0, "footR.y": TOP})
    m.phase(1.45, A={"hand.y": 0.66, "fist": 0.9}).event(1.45, "OnWeaponON", "Prize")
    m.phase(1.80, A={"handR.y": 0.1, "handR.z": 0.4, "handR.x": -0.1, "handL.y": 0.1, "handL.z": 0.4, "handL.x": 0.1, "head.pitch": 20})
    m.phase(2.40, A={**trunk(TOP, -4, -6, -8, -20), "handR.x": -0.2, "handR.y": 0.66, "handR.z": 0.1, "handL.x": 0.44, "handL.y": 0.56})
    m.phase(2.90, A={"handR.y": 0.56, "handL.y": 0.62, "hips.yaw": 14})
    return m.phase(4.20, A={"handR.y": 0.66, "handL.y": 0.54, "hips.yaw": -8})


def ladder_fall():
    """Tips the ladder. The climber lands on the feet, and stays bent."""
    m = after_climb("LadderFall", 2.2)
    m.phase(0.25, A={"hips.roll": 10, "hand.x": 0.5, "hand.y": 0.4}, B={"hips.pitch": 24, "hand.z": 0.34})
    m.phase(0.45, A={"hips.pitch": -14, "hand.y": 0.5}, B={"hips.pitch": -4, "hand.z": 0.56, "hand.y": 0.3})
    m.phase(0.95, A={**trunk(-0.36, 44, 16, 10, 24), "footL.y": 0, "footR.y": 0, "at": (0, -0.35, 0), "hand.x": 0.4, "hand.y": -0.2, "hand.z": 0.3}, hit={"A": 0.8})
    m.phase(1.50, A={**DAZED, "home": 1, "at": (0, -0.3, 0)}, B={**mirrored(HEAVY), "home": 1, "at": AT_LADDER})
    return m.home(2.2, A={**DAZED, "at": (0, 0, 0)})


MOVES = [ladder_climb, ladder_hold, ladder_kick, ladder_take, ladder_fall]
