"""How classes of wrestlers run at the opponent and leap back: drawn instead of DashForward and DashBack, with which the
fight computes. So each has the same length as those, and the root goes the same way."""
import functools

from alone import alone
from motion import ease
from stances import HEAVY, trunk

SECONDS, ARRIVAL, WAY = 0.5, 0.34, 1.3  # the clip's length and the last pose, in seconds, and the way in own metres
STEPS = {"L": (0.06, 0.32), "R": (0.2, 0.46)}  # seconds in which the feet leave the mat and come down
WAY_BACK = -1.2
OFF, DOWN = 0.13, 0.34  # seconds in which both feet leave the mat and land


def root(time, way):
    """Where the body is that both feet have carried off the mat."""
    return {"root.z": ease({0.0: 0.0, 0.05: 0.0, OFF: 0.12 * way, DOWN: 0.9 * way, 0.42: way, SECONDS: way}, time, None)}


def land(m, way, pose):
    """The feet reach ahead, and come down where they then stand."""
    feet = {f"foot{side}.z": HEAVY[f"foot{side}.z"] + way for side in "LR"}
    m.phase(DOWN - 0.05, A={**root(DOWN - 0.05, way), **feet, "free": 0})
    return m.phase(DOWN, A={**root(DOWN, way), **pose, "foot.y": 0}).leap(OFF, DOWN)


def dash(kind, start, arrive, between=None):
    """One long step: the rear foot pushes until the front one reaches out, and follows while the body brakes."""
    m = alone(f"dashes/{kind}", SECONDS, roots="DashForward").phase(0.1, A=start)
    if between:
        m.phase(0.22, A=between)
    m.phase(ARRIVAL, A=arrive).home(SECONDS)
    keys = m.clips["A"].keys
    keys["root.z"] = {0.0: 0.0, SECONDS: WAY}
    for side, (off, down) in STEPS.items():
        stands, foot = HEAVY[f"foot{side}.z"], f"foot{side}"
        keys[foot + ".z"] = {0.0: stands, off: stands, down: stands + WAY}
        keys[foot + ".y"] = {0.0: 0.0, off: 0.0, (off + down) / 2: 0.09, down: 0.0}
        keys[foot + ".pitch"] = {0.0: 0.0, max(off - 0.08, 0.01): 0.0, off + 0.03: 36.0, down - 0.06: -8.0, down: 0.0}
        m.event(down, "OnFootstep", "A")
    m.ends["A"] |= {"root.z": WAY, **{f"foot{side}.z": HEAVY[f"foot{side}.z"] + WAY for side in STEPS}}
    return m


def powerhouse():
    """Comes like a bull behind open arms, ready to seize whoever stands there."""
    arms = {"hand.x": 0.46, "hand.y": 0.14, "hand.z": 0.36, "elbow": 1.6, "fist": 0.15, "shrug": 8}
    return dash("POWERHOUSE", {**trunk(-0.16, 12, 8, 6, 10), **arms}, {**trunk(-0.2, 14, 8, 6, 8), **arms, "hand.x": 0.36, "hand.z": 0.52})


def brawler():
    """Rolls the shoulders behind both fists."""
    fists = {"hand.x": 0.1, "hand.y": 0.26, "hand.z": 0.26, "fist": 1, "shrug": 10, "elbow": 0.4}
    return dash("BRAWLER", {**trunk(-0.2, 18, 10, 10, 14), **fists, "chest.yaw": 26}, {**trunk(-0.16, 16, 10, 10, 14), **fists, "chest.yaw": 20}, {"chest.yaw": -26})


def highflyer():
    """One long leap, with the arms spread."""
    spread = {"hand.x": 0.62, "hand.y": 0.28, "hand.z": 0.1, "elbow": 1, "fist": 0}
    m = alone("dashes/HIGHFLYER", SECONDS, roots="DashForward")
    m.phase(0.06, A={**trunk(-0.19, 20, 8, 4, 6), "hand.y": -0.2, "hand.z": -0.05})
    m.phase(OFF, A={**root(OFF, WAY), **trunk(-0.06, 16, 2, -2, 0), "foot.pitch": 40, **spread})
    m.phase((OFF + DOWN) / 2, A={**root((OFF + DOWN) / 2, WAY), "hips.pitch": 6, "free": 1, "foot.y": 0.1, "legL.flex": 62, "legL.knee": 50, "legR.flex": -14, "legR.knee": 56, "foot.pitch": 0})
    land(m, WAY, trunk(-0.14, 12, 8, 4, 6))
    return m.phase(0.42, A={**root(0.42, WAY), "hips.y": -0.26, "hips.pitch": 16, "hand.x": 0.4, "hand.y": 0.0, "hand.z": 0.3}).home(SECONDS)


def technical():
    """Shoots in low, with both hands at the opponent's legs."""
    hands = {"hand.x": 0.16, "hand.y": -0.2, "hand.z": 0.46, "fist": 0.15, "elbow": 0.6}
    return dash("TECHNICAL", {**trunk(-0.34, 36, 12, 6, 0), **hands}, {**trunk(-0.4, 40, 10, 4, -4), **hands, "hand.z": 0.52})


def showman():
    """Comes sideways, with a hand on the hip, and waves the other one."""
    pose = {**trunk(-0.05, 2, -2, -6, -6), "handR.x": -0.27, "handR.y": -0.23, "handR.z": 0.0, "fistR": 0.7, "elbowR": 3, "handL.x": 0.3, "handL.y": 0.4, "handL.z": 0.3, "fistL": 0.05}
    return dash("SHOWMAN", {**pose, "hips.yaw": -40}, {**pose, "hips.yaw": -30, "handL.y": 0.3, "handL.z": 0.46}, {"hips.y": 0.02, "handL.x": 0.46})


def wildcard():
    """Tumbles at the opponent, with arms that swing like ropes."""
    return dash("WILDCARD", {**trunk(-0.14, 22, 12, 8, 10), "hips.roll": 12, "hand.x": 0.34, "hand.y": -0.3, "hand.z": -0.2, "fist": 0.1},
                {**trunk(-0.2, 24, 10, 6, 6), "hips.roll": 6, "hand.x": 0.4, "hand.y": 0.1, "hand.z": 0.46}, {"hips.roll": -14, "handL.x": 0.6, "handL.y": 0.3, "handR.z": 0.3})


def leap(kind, sinking, arms, legs=(44, 68)):
    """Leaps back with both feet, low over the mat, and lands in the knees. `sinking`: metres by which the hips sink at the
    landing; `legs`: how far hips and knees bend in the air, in degrees."""
    m = alone(f"leaps/{kind}", SECONDS, roots="DashBack")
    m.phase(0.06, A={**trunk(-0.18, 17, 8, 8, 4), "hand.y": -0.04, "hand.z": 0.16})
    m.phase(OFF, A={**root(OFF, WAY_BACK), **trunk(-0.08, 10, 6, 6, 4), "foot.pitch": 40, **arms})
    m.phase((OFF + DOWN) / 2, A={**root((OFF + DOWN) / 2, WAY_BACK), "hips.pitch": 12, "free": 1, "foot.y": 0.1, "leg.flex": legs[0], "leg.knee": legs[1], "foot.pitch": 0})
    land(m, WAY_BACK, trunk(-0.12, 16, 8, 8, 4))
    return m.phase(0.42, A={**root(0.42, WAY_BACK), "hips.y": -sinking, "hips.pitch": 26, "hand.y": 0.0, "hand.z": 0.36}).home(SECONDS)


SPREAD = {"hand.x": 0.5, "hand.y": 0.12, "hand.z": 0.26, "elbow": 1, "fist": 0.2}
FISTS = {"hand.x": 0.16, "hand.y": 0.26, "hand.z": 0.3, "fist": 1, "elbow": 0.5}
LEAPS = {"POWERHOUSE": (0.34, SPREAD, (42, 64)), "BRAWLER": (0.28, FISTS), "HIGHFLYER": (0.26, {**SPREAD, "hand.y": 0.26}, (56, 86)),
         "TECHNICAL": (0.32, {**FISTS, "hand.y": 0.06, "hand.z": 0.42, "fist": 0.2}), "SHOWMAN": (0.24, {**SPREAD, "handL.y": 0.36}),
         "WILDCARD": (0.32, {**SPREAD, "hand.y": 0.36, "hand.z": 0.1}, (50, 74))}

MOVES = {f"leaps/{kind}": functools.partial(leap, kind, *row) for kind, row in LEAPS.items()}
MOVES |= {f"dashes/{move.__name__.upper()}": move for move in (powerhouse, brawler, highflyer, technical, showman, wildcard)}
