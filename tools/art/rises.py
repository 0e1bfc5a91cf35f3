"""How classes of wrestlers get up from the back: drawn instead of StandUpBack, with which the fight computes. So each has
the same length as that, and stays in its place."""
from alone import getting_up
from stances import HEAVY, trunk

SECONDS = 1.4
# Rolls to the right, bends the left knee, and sets the right elbow on the mat
ROLLS = {"lie": 1, "loose": 0, "hips.over": -34, "hips.pitch": -84, "spine.pitch": 12, "chest.pitch": 8, "nod.pitch": 22, "nod.yaw": -10, "legL.flex": 60, "legL.knee": 96, "legR.flex": 24, "legR.knee": 50,
         "handR.x": -0.36, "handR.y": -0.1, "handR.z": 0.06, "elbowR": 1.4}
# Half sitting on the right hip, with the right hand on the mat
ON_HIP = {"lie": 0, "loose": 0, "hips.over": 0, "hips.pitch": -52, "hips.yaw": -40, "hips.y": -0.79, "spine.pitch": 18, "chest.pitch": 12, "nod.pitch": 22, "nod.yaw": 0,
          "legL.flex": 84, "legL.knee": 112, "legR.flex": 62, "legR.knee": 100, "handR.x": -0.36, "handR.y": -0.3, "handR.z": -0.12, "handL.x": 0.2, "handL.y": -0.16, "handL.z": 0.34}
ON_KNEE = {"free": 0, "headfree": 0, "footL.x": 0.18, "footL.z": 0.3, "footL.yaw": 10, "footR.x": -0.18, "footR.z": -0.38, "footR.yaw": -8, "footR.pitch": 66}


def rise(kind, *phases):
    m = getting_up(f"rises/{kind}", SECONDS, {})
    for time, pose in phases:
        m.phase(time, A=pose)
    return m.home(SECONDS)


def powerhouse():
    """Heaves the body over one hip onto a knee, and pushes off the other one with both hands."""
    return rise("POWERHOUSE", (0.26, ROLLS), (0.56, ON_HIP),
                (0.84, {**trunk(-0.54, 36, 22, 14, 40), **ON_KNEE, "handR.x": -0.2, "handR.y": -0.42, "handR.z": 0.24, "handL.x": 0.1, "handL.y": -0.24, "handL.z": 0.42}),
                (1.00, {"hips.y": -0.5, "hips.pitch": 42, "hand.x": 0.08, "hand.y": -0.3, "hand.z": 0.42, "fist": 0.1, "elbow": 2}),
                (1.18, {**HEAVY, "hips.y": -0.28, "hips.pitch": 34, "spine.pitch": 18, "hand.x": 0.16, "hand.y": -0.34, "hand.z": 0.34, "elbow": 2}))


def brawler():
    """Comes up on both fists like a beast, and shakes the head."""
    fists = {"hand.x": 0.2, "hand.y": -0.12, "hand.z": 0.56, "fist": 1, "elbow": 1}
    return rise("BRAWLER", (0.26, ROLLS), (0.54, {**ON_HIP, "hips.yaw": -14, "hips.pitch": -40}),
                (0.78, {**HEAVY, **trunk(-0.5, 62, 16, 10, 10), **fists, "free": 0, "headfree": 0}),
                (0.91, {"head.yaw": 28, "hips.y": -0.46}), (1.05, {"head.yaw": -28, "hips.y": -0.42}),
                (1.20, {**HEAVY, "hips.y": -0.26, "hips.pitch": 26, "head.yaw": 0, "hand.x": 0.4, "hand.y": -0.1, "hand.z": 0.2, "fist": 1}))


def technical():
    """Stays behind one raised hand, and pulls a leg back below the body."""
    guard = {"handL.x": 0.08, "handL.y": 0.24, "handL.z": 0.44, "fistL": 0.1}
    return rise("TECHNICAL", (0.26, ROLLS), (0.54, {**ON_HIP, **guard}),
                (0.82, {**trunk(-0.46, 20, 16, 10, 0), **ON_KNEE, **guard, "hips.yaw": -34, "handR.x": -0.34, "handR.y": -0.4, "handR.z": -0.02}),
                (1.10, {**HEAVY, **guard, "hips.y": -0.3, "hips.pitch": 20, "hips.yaw": -24}))


def showman():
    """Leans on an elbow as if on a couch, then gets up with a hand on the aching back."""
    back = {"handR.x": -0.2, "handR.y": -0.2, "handR.z": -0.16, "elbowR": 3, "fistR": 0.2}
    return rise("SHOWMAN", (0.26, ROLLS), (0.50, {**ON_HIP, "hips.pitch": -66, "nod.pitch": 34, "handL.x": 0.24, "handL.y": -0.26, "handL.z": 0.2}), (0.60, {"nod.yaw": 20}),
                (0.88, {**trunk(-0.5, 24, 18, 12, 20), **ON_KNEE, **back, "handL.x": 0.1, "handL.y": -0.24, "handL.z": 0.42}),
                (1.14, {**HEAVY, **back, "hips.y": -0.16, "hips.pitch": -4, "spine.pitch": -10, "chest.pitch": -8, "head.pitch": -14, "handL.x": 0.4, "handL.y": -0.2}))


def wildcard():
    """Sits up at a stroke, and rises as if somebody pulled at the hair."""
    arms = {"hand.x": 0.28, "hand.y": -0.4, "hand.z": 0.06, "fist": 0.1, "elbow": 0.4}
    return rise("WILDCARD", (0.16, {"nod.yaw": 0}),
                (0.46, {"lie": 0, "loose": 0, "hips.pitch": -8, "hips.y": -0.8, "spine.pitch": 0, "chest.pitch": 0, "nod.pitch": 0, "leg.flex": 84, "leg.knee": 10, "leg.spread": 10, **arms}),
                (0.58, {"nod.yaw": 30}), (0.68, {"nod.yaw": 0, "leg.knee": 90}),
                (0.90, {**HEAVY, **trunk(-0.5, 16, -4, -6, -10), **arms, "free": 0, "headfree": 0}),
                (1.14, {"hips.y": -0.02, "hips.pitch": 0, "head.roll": 14}))


def highflyer():
    """Rolls back on the shoulders, whips the legs over, and pushes off with both hands only when the feet come down;
    then spreads the arms."""
    beside_head = {"hand.x": 0.26, "hand.y": 0.34, "hand.z": 0.08, "elbow": 0.6, "fist": 0}
    lands = {"footL.x": 0.17, "footL.z": 0.2, "footL.yaw": 8, "footR.x": -0.17, "footR.z": 0.12, "footR.yaw": -12}
    return rise("HIGHFLYER", (0.12, {"lie": 0.4, "loose": 0, "nod.yaw": 0, "nod.pitch": 20, "leg.flex": 60, "leg.knee": 50, "leg.spread": 4, "hand.x": 0.3, "hand.y": 0.1, "hand.z": 0.34, "fist": 0}),
                (0.30, {**beside_head, "lie": 1, "hips.pitch": -142, "hips.y": -0.6, "hips.z": -0.3, "spine.pitch": 22, "chest.pitch": 24, "nod.pitch": 30, "leg.flex": 92, "leg.knee": 14}),
                (0.42, {"lie": 0, "hips.pitch": -124, "hips.y": -0.57, "hips.z": -0.24, "spine.pitch": 6, "chest.pitch": 6, "leg.flex": 34, "leg.knee": 6}),
                (0.54, {"hips.pitch": -112, "hips.y": -0.5, "hips.z": -0.18, "spine.pitch": -18, "chest.pitch": -20, "nod.pitch": -4, "leg.flex": -14, "leg.knee": 56, "leg.spread": 10}),
                (0.64, {**HEAVY, **lands, **beside_head, "hips.pitch": -78, "hips.y": -0.4, "hips.z": -0.12, "spine.pitch": -20, "chest.pitch": -20, "free": 0}),
                (0.74, {"hips.pitch": -34, "hips.y": -0.36, "hips.z": 0.02, "spine.pitch": -14, "chest.pitch": -10, "hand.x": 0.44, "hand.y": 0.2, "hand.z": 0.1, "fist": 0.1}),
                (0.84, {**trunk(-0.4, 24, 14, 10, 0), "headfree": 0, "hand.x": 0.42, "hand.y": -0.02, "hand.z": 0.34}),
                (1.06, {**HEAVY, "hips.y": -0.02, "hips.pitch": -4, "spine.pitch": -4, "chest.pitch": -10, "head.pitch": -8, "hand.x": 0.6, "hand.y": 0.22, "hand.z": 0.1, "hand.twist": -40, "fist": 0}))


def rock():
    """Rocks back on the shoulders, and forward onto both feet at once. The second way of every class."""
    ball = {"loose": 0, "spine.pitch": 24, "chest.pitch": 20, "nod.pitch": 30, "nod.yaw": 0, "leg.flex": 116, "leg.knee": 126, "leg.spread": 10, "fist": 0.2}
    reach = {"hand.x": 0.24, "hand.y": -0.06, "hand.z": 0.5, "elbow": 1}
    return rise("Rock", (0.24, {**ball, "lie": 1, "hips.pitch": -116, "hand.x": 0.3, "hand.y": -0.24, "hand.z": 0.34, "elbow": 1}),
                (0.62, {**ball, **reach, "lie": 0, "hips.pitch": -46, "hips.y": -0.78}),
                (0.86, {**HEAVY, **trunk(-0.56, 34, 18, 12, 4), **reach, "free": 0, "headfree": 0}),
                (1.22, {**HEAVY, "hips.y": -0.03, "hips.pitch": 2, "hand.x": 0.34, "hand.y": 0.0, "hand.z": 0.3}))


MOVES = {f"rises/{move.__name__.upper()}": move for move in (powerhouse, brawler, technical, showman, wildcard, highflyer)} | {"rises/Rock": rock}
