"""How the wrestlers celebrate. Each ends in a pose of their own, which they hold until the results appear."""
from alone import AT_EASE, HALL, RAISED, TO_HALL, alone
from stances import HEAVY, trunk

SECONDS = 3.6


def victory():
    """Both fists up to one side of the arena, then to the other."""
    m = alone("Victory", 3.6)
    m.phase(0.35, A={"hips.y": -0.2, "hips.pitch": 16, "chest.pitch": 14, "hand.y": -0.1, "hand.z": 0.3})
    m.phase(0.75, A={**AT_EASE, **RAISED, "at": (0, 0, -40), "chest.pitch": -12, "head.pitch": -16})
    m.phase(1.25, A={"hand.y": 0.6, "hips.y": -0.05}).phase(1.5, A={"hand.y": 0.7, "hips.y": 0})
    m.phase(2.1, A={"at": (0, 0, HALL + 44), "head.yaw": -10})
    m.phase(2.5, A={"hand.y": 0.6, "hips.y": -0.05}).phase(2.75, A={"hand.y": 0.7, "hips.y": 0})
    return m.home(3.6, A={**HEAVY, "at": (0, 0, 0)})


def victory_title():
    """Lifts the belt in both hands to one side of the arena, looks at it, and lifts it to the other side."""
    up = {"hand.x": 0.34, "hand.y": 0.66, "hand.z": 0.16, "elbow": 1.6, "fist": 1, "hips.y": 0, "chest.pitch": -10, "head.pitch": -14}
    m = alone("VictoryTitle", 4.6)
    m.phase(0.35, A={"hips.y": -0.24, "hips.pitch": 24, "chest.pitch": 16, "head.pitch": 20, "hand.x": 0.34, "hand.y": -0.36, "hand.z": 0.34, "fist": 1}).event(0.35, "OnWeaponON", "Belt")
    m.phase(0.90, A={**AT_EASE, **TO_HALL, **up})
    m.phase(1.25, A={"hand.y": 0.58, "hips.y": -0.05}).phase(1.50, A={"hand.y": 0.68, "hips.y": 0})
    m.phase(2.10, A={"hand.y": 0.06, "hand.z": 0.42, "elbow": 1, "head.pitch": 16, "chest.pitch": 2}).phase(2.50, A={"hand.z": 0.38, "head.pitch": 20, "hips.y": -0.04})
    m.phase(3.05, A={**up, "at": (0, 0, HALL + 44)})
    m.phase(3.45, A={"hand.y": 0.58, "hips.y": -0.05}).phase(3.75, A={"hand.y": 0.68, "hips.y": 0})
    return m.home(4.6, A={**HEAVY, "at": (0, 0, 0)})


def victory_prize():
    """Looks at the object from above the ring, lifts it with both hands, and shows it to both sides of the arena."""
    held = {"hand.x": 0.3, "hand.y": -0.08, "hand.z": 0.42, "elbow": 1, "fist": 0.2, "chest.pitch": 4, "head.pitch": 20}
    high = {"hand.y": 0.68, "hand.z": 0.26, "elbow": 1.4, "chest.pitch": -8, "head.pitch": -12}
    m = alone("VictoryPrize", 4.6)
    m.phase(0.30, A={**AT_EASE, **TO_HALL, **held}).event(0.0, "OnWeaponON", "Prize")
    m.phase(0.70, A={"hand.y": -0.02, "hand.z": 0.38, "head.pitch": 24}).phase(1.15, A={"hips.y": -0.1, "hand.y": -0.1})
    m.phase(1.60, A={**high, "hips.y": 0})
    m.phase(1.95, A={"hand.y": 0.6, "hips.y": -0.06}).phase(2.25, A={"hand.y": 0.72, "hips.y": 0})
    m.phase(2.90, A={"at": (0, 0, HALL + 50), "hips.yaw": 8})
    m.phase(3.20, A={"hand.y": 0.6, "hips.y": -0.06}).phase(3.50, A={"hand.y": 0.72, "hips.y": 0})
    return m.phase(4.6, A={"hand.y": 0.66})


def victory_climber():
    """Lifts the belt to where it hung, kisses it, and turns round with it."""
    high = {"hand.x": 0.34, "hand.y": 0.7, "hand.z": 0.14, "elbow": 1.6, "chest.pitch": -12, "head.pitch": -28, "hips.y": 0}
    m = alone("VictoryClimber", 4.8)
    m.phase(0.30, A={**AT_EASE, **TO_HALL, "hand.x": 0.34, "hand.y": -0.05, "hand.z": 0.34, "fist": 1}).event(0.0, "OnWeaponON", "Belt")
    m.phase(0.90, A=high).phase(1.45, A={"hand.y": 0.74, "footL.pitch": 18, "footR.pitch": 18, "hips.y": 0.03})
    m.phase(2.00, A={"hand.x": 0.33, "hand.y": 0.32, "hand.z": 0.36, "elbow": 1.2, "chest.pitch": 8, "spine.pitch": 6, "head.pitch": 22, "footL.pitch": 0, "footR.pitch": 0, "hips.y": -0.06})
    m.phase(2.35, A={"head.pitch": 26})
    m.phase(2.95, A={**high, "head.pitch": -10, "spine.pitch": -4, "at": (0, 0, HALL + 20)})
    return m.phase(3.80, A={"hand.y": 0.66, "at": (0, 0, HALL + 44)}).home(4.8, A={**HEAVY, "at": (0, 0, 0)})


def akimbo(side):
    """One fist on the hip."""
    way = 1 if side == "L" else -1
    return {f"hand{side}.x": 0.27 * way, f"hand{side}.y": -0.23, f"hand{side}.z": 0.0, f"hand{side}.twist": -20, f"hand{side}.bend": 30, f"fist{side}": 0.7, f"elbow{side}": 3}


def victory_wall():
    """Plants both feet, bends both arms upwards, and stands like that."""
    high = {"hand.x": 0.46, "hand.y": 0.56, "hand.z": 0.04, "hand.twist": -10, "hand.bend": 22, "elbow": 2.4, "fist": 1}
    m = alone("VictoryWall", SECONDS)
    m.phase(0.45, A={**AT_EASE, **TO_HALL, **trunk(-0.16, 14, 10, 10, 14), "footL.x": 0.25, "footR.x": -0.25, "hand.x": 0.2, "hand.y": -0.2, "hand.z": 0.28, "fist": 1, "elbow": 1.4})
    m.phase(0.95, A={**trunk(-0.03, -3, -6, -9, -8), **high})
    for time, side in ((1.35, 1), (2.15, -1)):
        m.phase(time, A={"hand.x": 0.34, "hand.y": 0.26, "hips.y": -0.12, "hips.yaw": 22 * side, "head.yaw": 26 * side}).phase(time + 0.40, A=high | {"hips.y": -0.02})
    return m.phase(3.00, A={"hips.yaw": 0, "head.yaw": 0}).phase(SECONDS, A={"hand.y": 0.53, "chest.pitch": -10})


def victory_flyer():
    """A somersault backwards; then the wings spread, and beat once."""
    wings = {"hand.x": 0.62, "hand.y": 0.46, "hand.z": -0.04, "hand.bend": -30, "hand.twist": 0, "elbow": 1, "fist": 0}
    m = alone("VictoryFlyer", SECONDS)
    m.phase(0.35, A={**trunk(-0.4, 22, 10, 8, 10), "hand.x": 0.3, "hand.y": -0.3, "hand.z": -0.15})
    m.phase(0.58, A={**trunk(0.3, -50, 0, 0, 0), "headfree": 1, "free": 1, "leg.flex": 30, "leg.knee": 30, "hand.x": 0.3, "hand.y": 0.1, "hand.z": 0.3})
    m.phase(0.82, A={"hips.y": 0.42, "hips.pitch": -200, "leg.flex": 110, "leg.knee": 115, "hand.y": 0.0, "hand.z": 0.3})
    m.phase(1.06, A={"hips.y": -0.06, "hips.pitch": -338, "leg.flex": 24, "leg.knee": 20})
    m.phase(1.20, A={**trunk(-0.4, -336, 10, 8, 16), "free": 0, "headfree": 0, "hand.x": 0.45, "hand.y": 0.0, "hand.z": 0.2}, hit={"A": 0.3})
    m.phase(1.70, A={**trunk(-0.04, -364, -6, -8, -10), **TO_HALL, **wings})
    m.phase(2.05, A={"hand.y": 0.06, "hand.bend": 10, "hips.y": -0.12}).phase(2.40, A={**wings, "hand.y": 0.54, "hips.y": 0})
    return m.phase(SECONDS, A={"hand.y": 0.47, "hips.y": -0.02, "head.yaw": 10})


def victory_knot():
    """Ties both hands together above the head, and shakes them to both sides."""
    m = alone("VictoryKnot", SECONDS)
    m.phase(0.45, A={**AT_EASE, **TO_HALL, "hand.x": 0.07, "hand.y": 0.1, "hand.z": 0.4, "fist": 0.7, "elbow": 1.4})
    m.phase(0.85, A={"hand.x": 0.06, "hand.y": 0.62, "hand.z": 0.14, "elbow": 2, "head.pitch": -8, "chest.pitch": -8})
    for time, way in ((1.25, 1), (1.65, -1), (2.05, 1)):
        m.phase(time, A={"handL.x": 0.06 + 0.2 * way, "handR.x": -0.06 + 0.2 * way, "hand.y": 0.6, "chest.roll": -7 * way, "hips.x": 0.05 * way, "head.roll": -6 * way})
    m.phase(2.50, A={"hand.x": 0.06, "hand.y": 0.66, "chest.roll": 0, "hips.x": 0, "head.roll": 0})
    return m.phase(SECONDS, A={"hand.y": 0.62})


def victory_power():
    """Shows both arms, then one, and kisses it."""
    m = alone("VictoryPower", SECONDS)
    m.phase(0.45, A={**AT_EASE, **TO_HALL, "chest.pitch": -10, "head.pitch": -8, "hand.x": 0.42, "hand.y": 0.36, "hand.z": 0.04, "elbow": 4, "fist": 1, "hand.bend": 30})
    m.phase(1.00, A={"hand.x": 0.36, "hips.y": -0.04, "chest.pitch": -4}).phase(1.25, A={"hand.x": 0.4, "hips.y": 0})
    m.phase(1.75, A={"hips.yaw": -20, "chest.yaw": -10, "handL.x": 0.3, "handL.y": -0.2, "handL.z": 0.1, "head.yaw": -50, "head.pitch": 6})
    m.phase(2.05, A={"chest.roll": -6, "head.roll": -16, "head.yaw": -64})
    m.phase(2.60, A={"hips.yaw": 0, "chest.yaw": 0, "chest.roll": 4, "head.roll": 6, "head.yaw": 0, "head.pitch": -6, **akimbo("L")})
    return m.phase(SECONDS, A={"chest.roll": 2, "handR.x": -0.37})


def victory_taste():
    """Kisses the fingertips, as after a good meal."""
    m = alone("VictoryTaste", SECONDS)
    m.phase(0.50, A={**AT_EASE, **TO_HALL, **akimbo("L"), "handR.x": -0.03, "handR.y": 0.3, "handR.z": 0.22, "handR.twist": 40, "handR.bend": 40, "fistR": 0.55, "elbowR": 1.6, "head.pitch": 8})
    m.phase(0.85, A={"head.pitch": 10, "chest.pitch": 2})
    m.phase(1.20, A={"handR.x": -0.5, "handR.y": 0.3, "handR.z": 0.4, "handR.twist": -70, "handR.bend": -10, "fistR": 0, "chest.pitch": -10, "head.pitch": -12, "head.roll": 8, "hips.x": 0.05})
    m.phase(1.70, A={"handR.x": -0.03, "handR.y": 0.3, "handR.z": 0.22, "handR.twist": 40, "handR.bend": 40, "fistR": 0.55, "head.pitch": 8, "head.roll": 0, "hips.x": 0, "chest.pitch": 2})
    m.phase(2.15, A={"handR.x": -0.52, "handR.y": 0.32, "handR.z": 0.38, "handR.twist": -70, "handR.bend": -10, "fistR": 0, "chest.pitch": -10, "head.pitch": -10, "head.roll": 10, "hips.x": 0.05})
    return m.phase(SECONDS, A={"handR.y": 0.28, "head.roll": 6})


def victory_welcome():
    """Opens the arms for everybody, and hugs those who are too far away."""
    wide = {"hand.x": 0.48, "hand.y": 0.16, "hand.z": 0.44, "hand.twist": -70, "hand.bend": -10, "fist": 0.1, "elbow": 1, "chest.pitch": -10, "head.pitch": -6}
    m = alone("VictoryWelcome", SECONDS)
    m.phase(0.60, A={**AT_EASE, **TO_HALL, **wide}).phase(1.00, A={"hand.y": 0.18})
    m.phase(1.45, A={"handL.x": -0.2, "handR.x": 0.2, "handL.y": 0.1, "handR.y": 0.03, "handL.z": 0.34, "handR.z": 0.3, "hand.twist": 30, "chest.pitch": 6, "head.pitch": 10, "head.roll": 10})
    m.phase(1.75, A={"chest.roll": 6, "hips.x": 0.04}).phase(2.00, A={"chest.roll": -6, "hips.x": -0.04})
    m.phase(2.50, A={**wide, "chest.roll": 0, "hips.x": 0, "head.roll": 0})
    return m.phase(SECONDS, A={"hand.y": 0.17, "head.roll": 5})


def victory_comet():
    """Crouches, and draws a line across the sky with both arms."""
    m = alone("VictoryComet", SECONDS)
    m.phase(0.45, A={**AT_EASE, **TO_HALL, "hips.y": -0.26, "hips.pitch": 20, "chest.pitch": 10, "chest.yaw": 16, "head.pitch": 6, "handR.x": 0.24, "handR.y": -0.24, "handR.z": 0.32, "handL.x": 0.36, "handL.y": -0.3, "handL.z": 0.1, "fist": 0})
    m.phase(0.95, A={"hips.y": -0.03, "hips.pitch": -2, "hips.x": -0.05, "chest.pitch": -6, "chest.yaw": -6, "chest.roll": 8, "footL.pitch": 30, "footL.x": 0.3, "head.pitch": -18, "head.yaw": -24, "head.roll": 8,
                     "handR.x": -0.58, "handR.y": 0.56, "handR.z": 0.06, "handL.x": 0.54, "handL.y": -0.16, "handL.z": 0.0, "elbow": 0.6, "hand.bend": -8, "hand.twist": 0})
    # and the same line back
    m.phase(1.55, A={"hips.y": -0.16, "hips.x": 0.06, "chest.roll": -8, "head.yaw": 24, "head.roll": -8, "handR.x": -0.5, "handR.y": -0.16, "handL.x": 0.58, "handL.y": 0.5})
    m.phase(2.15, A={"hips.y": -0.03, "hips.x": -0.07, "chest.roll": 8, "head.yaw": -20, "head.roll": 8, "handR.x": -0.58, "handR.y": 0.62, "handL.x": 0.54, "handL.y": -0.16}).phase(2.70, A={"head.yaw": 0, "head.pitch": -4})
    return m.phase(SECONDS, A={"handR.y": 0.55, "hips.x": -0.05})


def victory_salute():
    """Stands at attention, and salutes to both sides."""
    m = alone("VictorySalute", SECONDS)
    attention = {**AT_EASE, **TO_HALL, "footL.x": 0.09, "footR.x": -0.09, "footL.z": 0.1, "footR.z": 0.1, "hand.x": 0.23, "hand.y": -0.38, "hand.z": 0.02, "fist": 0.35, "chest.pitch": -8, "head.pitch": -4, "shrug": -4}
    m.phase(0.55, A=attention)
    m.phase(0.95, A={"handR.x": -0.28, "handR.y": 0.36, "handR.z": 0.12, "handR.twist": 30, "handR.bend": 10, "fistR": 0, "elbowR": 2.5}).phase(1.10, A={"chest.pitch": -10})
    # turns on the heels, and salutes to the other side
    m.phase(1.55, A={"handR.x": -0.23, "handR.y": -0.38, "handR.z": 0.02, "handR.twist": 10, "handR.bend": 0, "elbowR": 1}).phase(1.95, A={"at": (0, 0, HALL + 44)})
    m.phase(2.30, A={"handR.x": -0.28, "handR.y": 0.36, "handR.z": 0.12, "handR.twist": 30, "handR.bend": 10, "elbowR": 2.5}).phase(2.45, A={"chest.pitch": -12})
    return m.phase(SECONDS, A={"chest.pitch": -8})


def victory_laugh():
    """Holds the belly, which shakes with laughter."""
    m = alone("VictoryLaugh", SECONDS)
    m.phase(0.55, A={**AT_EASE, **TO_HALL, "footL.x": 0.24, "footR.x": -0.24, "hand.x": 0.13, "hand.y": -0.13, "hand.z": 0.33, "hand.twist": 10, "hand.bend": 20, "elbow": 2.5, "fist": 0.15, "chest.pitch": 4, "head.pitch": 6})
    for k in range(7):
        m.phase(0.95 + 0.36 * k, A={"hips.pitch": -6, "chest.pitch": -12, "head.pitch": -18, "head.roll": 6 * (-1) ** k, "shrug": 8, "hips.y": 0})
        m.phase(1.13 + 0.36 * k, A={"chest.pitch": -7, "head.pitch": -12, "shrug": 0, "hips.y": -0.03})
    return m.phase(SECONDS, A={"head.roll": 0})


def victory_thorns():
    """Crosses both fists before the chest twice, and dares everybody to come closer."""
    m = alone("VictoryThorns", SECONDS)
    m.phase(0.50, A={**AT_EASE, **TO_HALL, "hips.y": -0.12, "hand.x": 0.4, "hand.y": 0.0, "hand.z": 0.2, "fist": 1})
    m.phase(0.95, A={"hips.y": 0, "handL.x": -0.13, "handR.x": 0.13, "handL.y": 0.2, "handR.y": 0.2, "handL.z": 0.4, "handR.z": 0.33, "elbow": 1, "hand.bend": 0, "chest.pitch": -8, "head.pitch": 4}, hit={"A": 0.2})
    crossed = {"handL.x": -0.13, "handR.x": 0.13, "handL.y": 0.2, "handR.y": 0.2, "handL.z": 0.4, "handR.z": 0.33, "hips.y": 0}
    m.phase(1.35, A={"hips.x": 0.07, "hips.roll": -7, "chest.roll": 8, "head.roll": 8})
    m.phase(1.75, A={"hips.x": -0.07, "hips.roll": 7, "chest.roll": -8, "head.roll": -8, "hips.y": -0.12, "hand.x": 0.46, "hand.y": 0.06, "hand.z": 0.2})
    m.phase(2.05, A=crossed, hit={"A": 0.2})
    return m.phase(2.60, A={"head.pitch": -6, "hips.x": 0.05, "head.roll": 6}).phase(SECONDS, A={"hips.x": -0.06, "head.roll": -6})


def victory_hammer():
    """Hammers on the open hand twice, and lifts the hammer."""
    m = alone("VictoryHammer", SECONDS)
    m.phase(0.45, A={**AT_EASE, **TO_HALL, "handL.x": 0.02, "handL.y": -0.1, "handL.z": 0.38, "handL.twist": -80, "fistL": 0.1, "handR.x": -0.24, "handR.y": 0.4, "handR.z": 0.24, "fistR": 1, "elbowR": 1.4, "chest.pitch": -4})
    for time in (0.65, 1.10):
        m.phase(time, A={"handR.x": -0.03, "handR.y": -0.02, "handR.z": 0.38, "chest.pitch": 10, "hips.y": -0.06, "head.pitch": 8}, hit={"A": 0.25})
        m.phase(time + 0.25, A={"handR.x": -0.24, "handR.y": 0.42, "handR.z": 0.24, "chest.pitch": -4, "hips.y": 0})
    m.phase(1.85, A={**akimbo("L"), "handR.x": -0.2, "handR.y": 0.74, "handR.z": 0.06, "handR.bend": 0, "chest.pitch": -8, "chest.roll": 4, "head.pitch": -12})
    return m.phase(2.70, A={"handR.y": 0.68}).phase(SECONDS, A={"handR.y": 0.73})


def victory_disco():
    """Points to the ceiling, to the floor and to the ceiling again, with a swing of the hips."""
    up = {"handR.x": -0.56, "handR.y": 0.66, "handR.z": 0.12, "handR.twist": 0, "fistR": 0.75, "elbowR": 0.8, "hips.x": 0.1, "hips.roll": -9, "chest.roll": 10, "head.yaw": -30, "head.pitch": -16}
    down = {"handR.x": 0.2, "handR.y": -0.26, "handR.z": 0.32, "hips.x": -0.08, "hips.roll": 8, "chest.roll": -6, "chest.pitch": 8, "head.yaw": 20, "head.pitch": 10}
    m = alone("VictoryDisco", SECONDS)
    m.phase(0.50, A={**AT_EASE, **TO_HALL, **akimbo("L"), **down})
    for time in (0.90, 1.70):
        m.phase(time, A={**up, "chest.pitch": -6}).phase(time + 0.40, A=down)
    m.phase(2.50, A={**up, "chest.pitch": -6}).phase(2.90, A={"head.yaw": 0, "head.pitch": -4, "hips.x": 0.07})
    return m.phase(SECONDS, A={"hips.x": 0.1})


def victory_louder():
    """Puts a hand behind the ear, and asks the audience for more."""
    m = alone("VictoryLouder", SECONDS)
    m.phase(0.55, A={**AT_EASE, **TO_HALL, "footL.x": 0.24, "footR.x": -0.24, "handL.x": 0.5, "handL.y": 0.0, "handL.z": 0.3, "handL.twist": -80, "fistL": 0.05, "hips.pitch": 8, "chest.pitch": 4,
                     "handR.x": -0.23, "handR.y": 0.33, "handR.z": 0.12, "handR.twist": 60, "handR.bend": 0, "fistR": 0.2, "elbowR": 1.5, "chest.roll": 8, "head.roll": 10, "head.yaw": 26})
    for time in (0.95, 1.65, 2.35):
        m.phase(time, A={"handL.y": 0.34, "handL.bend": 30, "chest.pitch": -2}).phase(time + 0.35, A={"handL.y": 0.02, "handL.bend": 0, "chest.pitch": 4})
    return m.phase(3.10, A={"handL.y": 0.2, "chest.pitch": 0}).phase(SECONDS, A={"head.roll": 12})


def victory_mantis():
    """Rises on one leg, strikes with both hooked hands, and keeps still."""
    m = alone("VictoryMantis", SECONDS)
    m.phase(0.55, A={**AT_EASE, **TO_HALL, "hips.y": -0.2, "hips.pitch": 14, "hand.x": 0.4, "hand.y": -0.1, "hand.z": 0.2, "fist": 0.2, "footL.x": 0.04})
    hooks = {"handL.x": 0.2, "handL.y": 0.2, "handL.z": 0.46, "handR.x": -0.34, "handR.y": 0.42, "handR.z": 0.3, "hand.bend": 75, "hand.twist": 10, "fist": 0.35, "elbow": 0.5}
    m.phase(1.15, A={**trunk(-0.02, 0, 4, 0, 4), "hips.x": 0.06, "freeR": 1, "legR.flex": 84, "legR.knee": 100, "legR.spread": 12, "legR.point": 30, **hooks})
    m.phase(1.50, A={"handL.z": 0.3, "handL.y": 0.34, "head.roll": 12}).phase(1.64, A={"handL.z": 0.62, "handL.y": 0.16, "hips.pitch": 8})
    m.phase(1.90, A={"handR.z": 0.14, "hips.pitch": 0, "head.roll": -10, **{key: hooks[key] for key in ("handL.y", "handL.z")}}).phase(2.04, A={"handR.z": 0.56, "handR.y": 0.2, "hips.pitch": 8})
    return m.phase(2.40, A={**hooks, "hips.pitch": 0, "head.roll": 12}).phase(2.60, A={"head.roll": -10}).phase(SECONDS, A={"handL.z": 0.45, "hips.y": -0.03})


def victory_scarecrow():
    """Hangs on a pole that isn't there. The head drops to one side, then to the other."""
    m = alone("VictoryScarecrow", SECONDS)
    m.phase(0.50, A={**AT_EASE, **TO_HALL, "footL.x": 0.1, "footR.x": -0.1, "hand.x": 0.6, "hand.y": 0.22, "hand.z": 0.0, "fist": 0.1, "elbow": 1})
    m.phase(0.85, A={"hand.x": 0.5, "hand.y": -0.1, "hand.z": 0.02, "elbow": 9, "hand.bend": 50, "hand.twist": 0, "fist": 0.25, "head.roll": 26, "head.pitch": 12, "shrug": 6})
    for time, way in ((1.30, 1), (1.75, -1), (2.20, 1)):
        m.phase(time, A={"handL.x": 0.5 + 0.13 * way, "handR.x": -0.5 + 0.13 * way, "chest.roll": 8 * way, "hips.x": 0.05 * way, "hips.roll": -4 * way})
    m.phase(2.45, A={"head.roll": -26}, hit={"A": 0.1})
    return m.phase(2.90, A={"handL.x": 0.42, "handR.x": -0.58, "chest.roll": -5, "hips.x": -0.03}).phase(SECONDS, A={"hand.x": 0.48, "chest.roll": 0, "hips.x": 0, "hips.roll": 0})


def victory_show():
    """Blows kisses to the audience, and thanks it with a hand on the heart."""
    m = alone("VictoryShow", SECONDS)
    for time, way in ((0.45, -1), (1.25, 1)):
        m.phase(time, A={**AT_EASE, **TO_HALL, "head.yaw": 30 * way, "hips.yaw": 14 * way, "handR.x": -0.04, "handR.y": 0.3, "handR.z": 0.2, "fistR": 0, "elbowR": 1.6})
        m.phase(time + 0.35, A={"handR.x": -0.1 + 0.3 * way, "handR.y": 0.36, "handR.z": 0.58})
    m.phase(2.20, A={"head.yaw": 0, "hips.yaw": 0, "hips.pitch": 10, "hips.y": -0.1, "footR.z": -0.16, "footR.pitch": 30, "head.pitch": 6, "head.roll": -10, "handR.x": -0.07, "handR.y": 0.02, "handR.z": 0.21, "handR.twist": 20, "handR.bend": 20, "elbowR": 4,
                     "handL.x": 0.62, "handL.y": 0.1, "handL.z": 0.06, "handL.twist": -70, "fistL": 0, "elbowL": 0.8})
    return m.phase(SECONDS, A={"hips.y": -0.12, "handL.y": 0.14})


MOVES = [victory, victory_title, victory_prize, victory_climber, victory_wall, victory_flyer, victory_knot, victory_power, victory_taste, victory_welcome, victory_comet, victory_salute, victory_laugh, victory_thorns, victory_hammer, victory_disco, victory_louder, victory_mantis,
         victory_scarecrow, victory_show]
