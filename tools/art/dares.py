"""What wrestlers do when nothing happens for a while: each class dares the opponent in its own way, and everybody points or
loosens up in between. Only drawn: the fight computes with the idles. Each begins and ends in the guard."""
from alone import HALL, alone, fist
from stances import HEAVY, trunk

SECONDS = 1.7
CHEST = {"hand.x": 0.07, "hand.y": 0.02, "hand.z": 0.2, "elbow": 2.6, "fist": 1}  # both fists on the chest, with wide elbows


def dare(name, *phases):
    m = alone(f"dares/{name}", SECONDS)
    for time, pose in phases:
        m.phase(time, A=pose)
    return m.home(SECONDS)


def powerhouse():
    """Beats the chest with both fists, and spreads the arms like a bear."""
    away = {"hand.x": 0.3, "hand.z": 0.36}
    return dare("POWERHOUSE", (0.24, {**trunk(-0.06, -4, -6, -8, -6), **CHEST, **away}), (0.34, CHEST), (0.46, away), (0.56, CHEST), (0.68, away), (0.78, CHEST),
                (1.08, {**trunk(-0.14, 6, 8, 10, -10), "hand.x": 0.62, "hand.y": 0.3, "hand.z": 0.2, "elbow": 1.4, "fist": 0.4}), (1.3, {"head.pitch": -16, "hand.y": 0.34}))


def brawler():
    """Drops the guard, offers the chin, and waves the opponent closer with both hands."""
    open_arms = {"hand.x": 0.44, "hand.y": -0.04, "hand.z": 0.34, "hand.twist": -80, "elbow": 0.6, "fist": 0.1}
    come = {"hand.y": 0.16, "hand.z": 0.2, "fist": 0.5}
    return dare("BRAWLER", (0.28, {**trunk(-0.06, -4, -4, -6, -14), **open_arms}), (0.5, come), (0.7, {**open_arms, "head.roll": 10}), (0.9, come), (1.1, {**open_arms, "head.roll": -8}), (1.28, {**come, "head.roll": 0}))


def highflyer():
    """Two hops with the knees up, and a clap above the head."""
    return dare("HIGHFLYER", (0.16, {"hips.y": -0.24, "hips.pitch": 14, "hand.y": -0.2}), (0.34, {**trunk(0.02, 0, 0, -4, -4), "freeR": 1, "legR.flex": 90, "legR.knee": 100, "hand.x": 0.4, "hand.y": 0.2, "hand.z": 0.2, "fist": 0.1}),
                (0.52, {"freeR": 0, "hips.y": -0.18}), (0.7, {"hips.y": 0.02, "freeL": 1, "legL.flex": 90, "legL.knee": 100}), (0.88, {"freeL": 0, "hips.y": -0.16}),
                (1.08, {**trunk(0, -4, -4, -8, -12), "hand.x": 0.4, "hand.y": 0.56, "hand.z": 0.1, "elbow": 1.4}), (1.2, {"hand.x": 0.05, "hand.y": 0.66}), (1.32, {"hand.x": 0.34}))


def technical():
    """Crouches deep, slaps both thighs, and shows two open hands for a test of strength."""
    thighs = {"hand.x": 0.18, "hand.y": -0.42, "hand.z": 0.3, "elbow": 1.4, "fist": 0}
    return dare("TECHNICAL", (0.26, {**trunk(-0.32, 34, 14, 8, -8), **thighs, "hand.y": -0.22}), (0.36, thighs), (0.5, {"hand.y": -0.22}), (0.6, thighs),
                (0.92, {**trunk(-0.2, 14, 6, 2, 2), "hand.x": 0.4, "hand.y": 0.34, "hand.z": 0.4, "hand.bend": 30, "fist": 0.2}), (1.16, {"hand.z": 0.5, "hips.z": 0.06}), (1.34, {"hand.z": 0.36, "hips.z": 0}))


def showman():
    """Turns the back on the danger: one hand behind the ear, the other asks the hall for more."""
    return dare("SHOWMAN", (0.34, {**trunk(-0.04, -4, -4, -6, -8), "hips.yaw": HALL / 2, "chest.yaw": HALL / 3, "head.yaw": HALL / 2, "handL.x": 0.22, "handL.y": 0.44, "handL.z": 0.06, "elbowL": 3, "fistL": 0, "handR.x": -0.5, "handR.y": 0.0, "handR.z": 0.26, "handR.twist": -80, "fistR": 0}),
                (0.6, {"handR.y": 0.3, "head.roll": 10}), (0.8, {"handR.y": 0.02}), (1.02, {"handR.y": 0.32, "head.roll": 4}), (1.2, {"handR.y": 0.1}))


def wildcard():
    """Slaps the own cheeks, and laughs with the whole trunk."""
    cheek = {"hand.x": 0.1, "hand.y": 0.32, "hand.z": 0.16, "elbow": 2, "fist": 0}
    away = {"hand.x": 0.4, "hand.y": 0.28, "hand.z": 0.24}
    laughs = [(0.9 + 0.1 * k, {"chest.pitch": 16 if k % 2 else 2, "shrug": 18 if k % 2 else 4}) for k in range(5)]
    return dare("WILDCARD", (0.22, {**trunk(-0.16, 10, 8, 6, 4), **cheek, **away}), (0.32, {**cheek, "head.roll": 12}), (0.46, {**away}), (0.56, {**cheek, "head.roll": -12}),
                (0.8, {**trunk(-0.1, -2, -4, 2, -14), "head.roll": 16, "hand.x": 0.34, "hand.y": -0.2, "hand.z": 0.24, "hand.bend": 20, "elbow": 1.4}), *laughs)


def points():
    """Points at the opponent, and then down at the mat."""
    return dare("Points", (0.3, {**trunk(-0.08, 4, 2, 2, 2), "hips.yaw": 10, "chest.yaw": 14, **fist("R", -0.06, 0.26, 0.74), "fistR": 0.6, "handL.x": 0.3, "handL.y": -0.24, "handL.z": 0.1}), (0.52, {"handR.y": 0.3, "head.pitch": 10}), (0.66, {"handR.y": 0.24}),
                (0.94, {"aimR": 0, "handR.x": -0.14, "handR.y": -0.4, "handR.z": 0.46, "hips.pitch": 14, "head.pitch": 14}), (1.1, {"handR.y": -0.3}), (1.22, {"handR.y": -0.42}))


def loosens():
    """Rolls the shoulders, and shakes out both arms."""
    low = {"hand.x": 0.3, "hand.y": -0.42, "hand.z": 0.06, "elbow": 0.6, "fist": 0.1}
    shakes = [(0.86 + 0.09 * k, {"hand.x": 0.3 + 0.07 * (k % 2), "hand.bend": 40 * (k % 2) - 20}) for k in range(6)]
    return dare("Loosens", (0.26, {**trunk(-0.04, 0, -2, -4, 0), **low, "shrug": 24, "head.roll": 22}), (0.5, {"chest.pitch": -10, "shrug": 4, "head.roll": -4, "head.pitch": 16}), (0.74, {"shrug": 20, "head.roll": -22, "head.pitch": 0}), *shakes)


MOVES = {f"dares/{name}": move for name, move in {**{move.__name__.upper(): move for move in (powerhouse, brawler, highflyer, technical, showman, wildcard)}, "Points": points, "Loosens": loosens}.items()}
