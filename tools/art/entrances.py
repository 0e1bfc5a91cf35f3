"""How wrestlers enter the ring: each shows the audience a gesture of their own, and holds it long enough to be seen. It is
only drawn: the fight computes with the entrances in alone.py, which several wrestlers share. So each is as long as these."""
from alone import AT_EASE, HALL, READY, turned
from pairs import Move
from stances import HEAVY, trunk
from victories import akimbo


def enter(name, roots):
    """The hands are where the wrestler's own body needs them, and the root travels as in the entrance `roots`."""
    return Move(f"entrances/{name}", 3.0, cast=(name,), roots=roots).start(A=turned(AT_EASE, HALL), B=None)


def titan():
    """Cracks the neck to both sides, and spreads the arms like a wall."""
    wide = {"hand.x": 0.7, "hand.y": 0.2, "hand.z": 0.1, "hand.twist": -40, "hand.bend": -10, "fist": 0.1, "elbow": 1.5}
    m = enter("Titan", "IntroPower")
    m.phase(0.28, A={"head.roll": 26, "head.yaw": 8, "shrugL": 10, "hand.x": 0.38, "fist": 1}, hit={"A": 0.1})
    m.phase(0.45).phase(0.66, A={"head.roll": -26, "head.yaw": -8, "shrugL": 0, "shrugR": 10}, hit={"A": 0.1})
    m.phase(1.02, A={**trunk(-0.14, 14, 8, 10, 12), "head.roll": 0, "head.yaw": 0, "shrugR": 0, "hand.x": 0.1, "hand.y": -0.16, "hand.z": 0.34, "fist": 0.8})
    m.phase(1.36, A={**trunk(0, -4, -4, -12, -10), "shrug": 6, **wide})
    m.phase(1.62, A={"hand.y": 0.14, "hips.y": -0.03}).phase(2.30, A={"hand.y": 0.18, "hips.y": 0, "head.pitch": -6})
    return m.home(2.9, A=READY)


def walrus():
    """Brings the heels together, and salutes from under the cap."""
    m = enter("Walrus", "IntroThump")
    m.phase(0.40, A={"footL.x": 0.1, "hips.y": 0.02, "chest.pitch": -8, "head.pitch": -6, "shrug": -4, "hand.x": 0.33, "hand.z": 0.04, "fist": 0.45})
    m.phase(0.72, A={"handR.x": -0.6, "handR.y": 0.12, "handR.z": 0.16, "fistR": 0, "elbowR": 2})
    m.phase(0.98, A={"handR.x": -0.3, "handR.y": 0.45, "handR.z": 0.04, "handR.twist": 30, "handR.side": 25, "elbowR": 8, "chest.pitch": -12}, hit={"A": 0.08})
    m.phase(1.25, A={"chest.pitch": -9, "hips.y": 0}).phase(2.05, A={"chest.pitch": -11})
    m.phase(2.28, A={"handR.x": -0.46, "handR.y": 0.3, "handR.z": 0.42, "handR.side": 0, "elbowR": 2, "chest.pitch": -4, "head.pitch": 0})
    return m.home(2.9, A=READY)


def polar():
    """Shakes the snow out of the fur, like a bear, and raises both paws."""
    paws = {"hand.x": 0.46, "hand.y": 0.35, "hand.z": 0.16, "hand.twist": 0, "hand.bend": 10, "fist": 0.28, "elbow": 2}
    m = enter("Polar", "IntroPower")
    m.phase(0.34, A={**trunk(-0.14, 20, 12, 10, 20), "shrug": 14, "hand.x": 0.36, "hand.y": -0.22, "hand.z": 0.2, "fist": 0.2, "elbow": 2})
    for k in range(6):
        way = (-1) ** k
        m.phase(0.46 + 0.13 * k, A={"hips.yaw": -6 * way, "spine.yaw": 8 * way, "chest.yaw": 20 * way, "head.yaw": -24 * way, "head.roll": 14 * way, "hand.x": 0.44})
    m.phase(1.50, A={**trunk(0.0, -4, -6, -10, -12), "head.yaw": 0, "head.roll": 0, "shrug": 0, **paws})
    m.phase(1.78, A={"hand.y": 0.29, "hips.y": -0.05, "head.pitch": -4}).phase(2.34, A={"hand.y": 0.33, "hips.y": -0.02})
    return m.home(2.9, A=READY)


def anvil():
    """Strikes fist on palm, as a smith strikes an anvil: twice lightly, and once with the whole weight. Then the fist
    grinds in the palm."""
    def struck(height):
        return {"handL.y": height, "handR.x": -0.07, "handR.y": height + 0.08, "handR.z": 0.35}

    palm = {"handL.x": 0.11, "handL.z": 0.34, "handL.twist": -80, "fistL": 0.1, "elbowL": 1.2}
    m = enter("Anvil", "IntroPower")
    m.phase(0.26, A={**palm, "handL.y": -0.12, "handR.x": -0.22, "handR.y": 0.1, "handR.z": 0.32, "fistR": 1, "elbowR": 1.4, "head.pitch": 10})
    for time in (0.40, 0.68):
        m.phase(time, A=struck(-0.12), hit={"A": 0.08}).phase(time + 0.14, A={"handR.x": -0.16, "handR.y": 0.1, "handR.z": 0.34})
    m.phase(1.14, A={**trunk(0.02, -8, -6, -10, -8), "chest.yaw": 14, "handR.x": -0.3, "handR.y": 0.66, "handR.z": 0.04})
    m.phase(1.34, A={**trunk(-0.17, 11, 6, 8, 0), "chest.yaw": 0, **struck(0.07)}, hit={"A": 0.3})
    for time, way in ((1.56, 1), (1.80, -1), (2.04, 1), (2.34, 0)):
        m.phase(time, A={"handR.twist": 28 * way, "chest.yaw": 7 * way, "head.roll": -5 * way, "head.pitch": -4, "shrug": 8})
    return m.home(2.9, A=READY)


def thunder():
    """Lowers the horns, stamps, and throws back the head with a roar."""
    m = enter("Thunder", "IntroThump")
    m.phase(0.42, A={**trunk(-0.14, 20, 14, 12, 34), "hand.x": 0.42, "hand.y": -0.2, "hand.z": -0.04, "fist": 1, "elbow": 2, "shrug": 10})
    m.phase(0.66, A={"hips.x": 0.1, "hips.roll": 8, "freeR": 1, "legR.flex": 64, "legR.knee": 74})
    m.phase(0.84, A={"hips.x": 0, "hips.roll": 0, "freeR": 0, "hips.y": -0.2}, hit={"A": 0.25})
    m.phase(1.22, A={**trunk(-0.02, -8, -8, -14, -30), "hand.x": 0.52, "hand.y": -0.06, "hand.z": 0.1, "elbow": 2.4, "hand.twist": 10, "hand.bend": 10, "shrug": 4})
    for k in range(5):
        m.phase(1.40 + 0.18 * k, A={"head.roll": 3 * (-1) ** k, "hand.y": -0.04 - 0.03 * (k % 2), "hips.y": -0.04 + 0.02 * (k % 2)})
    m.phase(2.30, A={"head.roll": 0, "head.pitch": -24})
    return m.home(2.9, A=READY)


def granite():
    """Crosses the arms, lifts the chin, and waits until the opponent has understood."""
    m = enter("Granite", "IntroThump")
    m.phase(0.42, A={"hips.y": -0.03, "hand.x": 0.4, "hand.y": 0.02, "hand.z": 0.3, "fist": 0.3, "elbow": 1.6, "chest.pitch": -2})
    m.phase(0.86, A={"handL.x": 0.0, "handL.y": -0.05, "handL.z": 0.2, "handR.x": 0.0, "handR.y": 0.03, "handR.z": 0.27, "hand.twist": 10, "hand.bend": 25, "fist": 0.2, "elbow": 3, "chest.pitch": 2, "head.pitch": 6})
    m.phase(1.20, A={"hips.x": 0.05, "hips.roll": -4, "chest.pitch": -8, "head.pitch": -14, "hips.y": -0.02})
    m.phase(1.90, A={"head.yaw": 24, "head.roll": -4}).phase(2.36, A={"chest.pitch": -9, "head.yaw": 26})
    return m.home(2.9, A=READY)


def oak():
    """Stands at ease with the hands on the back, then puts the fists on the hips and shouts orders."""
    m = enter("Oak", "IntroStretch")
    m.phase(0.40, A={"footL.x": 0.22, "footR.x": -0.22, "hand.x": 0.09, "hand.y": -0.32, "hand.z": -0.15, "elbow": 3, "fist": 0.4, "chest.pitch": -9, "head.pitch": -6, "shrug": -4})
    m.phase(0.80, A={"chest.pitch": -11, "head.pitch": -8}).phase(1.12, A={**akimbo("L"), **akimbo("R"), "hand.x": 0.31, "chest.pitch": -14, "head.pitch": -14, "hips.y": 0})
    for time in (1.30, 1.64, 1.98):
        m.phase(time, A={"hips.pitch": 12, "chest.pitch": -2, "head.pitch": 6, "hips.y": -0.04}, hit={"A": 0.06}).phase(time + 0.18, A={"hips.pitch": 8, "chest.pitch": -6, "head.pitch": -3, "hips.y": -0.02})
    return m.phase(2.34).home(2.9, A=READY)


def juniper():
    """Pulls a knot tight that only she can see."""
    knot = {"hand.x": 0.05, "hand.y": 0.06, "hand.z": 0.36, "elbow": 2, "fist": 1}
    m = enter("Juniper", "Intro")
    m.phase(0.36, A={**knot, "hand.x": 0.12, "head.pitch": 10})
    m.phase(0.56, A={"handL.x": -0.06, "handR.x": 0.06, "handL.y": 0.12, "handR.y": 0.0}).phase(0.78, A={**knot, "head.pitch": 12})
    m.phase(0.96, A={"hips.y": -0.08, "chest.pitch": 6})
    m.phase(1.14, A={"hand.x": 0.4, "hand.y": 0.1, "hand.z": 0.24, "elbow": 3, "chest.pitch": -8, "head.pitch": -4, "hips.y": -0.1, "shrug": 6}, hit={"A": 0.12})
    m.phase(1.44, A={"hand.x": 0.36}).phase(1.58, A={"hand.x": 0.42, "hips.y": -0.12}).phase(1.90, A={"hand.x": 0.38}).phase(2.04, A={"hand.x": 0.43})
    return m.phase(2.34, A={"hand.x": 0.41}).home(2.9, A=READY)


def mantis():
    """Puts the palms together, and bows without taking her eyes off anybody."""
    m = enter("Mantis", "Intro")
    m.phase(0.40, A={"footL.x": 0.08, "footR.x": -0.08, "hand.x": 0.3, "hand.y": 0.0, "hand.z": 0.3, "fist": 0, "elbow": 3})
    m.phase(0.80, A={"hand.x": 0.065, "hand.y": 0.04, "hand.z": 0.28, "hand.twist": 40, "hand.bend": -60, "chest.pitch": -4, "head.pitch": -4})
    m.phase(1.05).phase(1.55, A={"hips.pitch": 24, "spine.pitch": 10, "chest.pitch": 6, "hips.z": -0.07, "head.pitch": 10})
    return m.phase(2.30, A={"hips.pitch": 25, "head.pitch": 8}).home(2.9, A=READY)


def baker():
    """Claps the flour off the hands, and serves something on the flat hand."""
    m = enter("Baker", "IntroShow")
    m.phase(0.30, A={"hand.x": 0.17, "hand.y": 0.0, "hand.z": 0.34, "hand.twist": 40, "hand.bend": -60, "fist": 0, "elbow": 3, "head.pitch": 8})
    for k in range(3):
        way = (-1) ** k
        m.phase(0.44 + 0.24 * k, A={"hand.x": 0.07, "handL.y": 0.04 * way, "handR.y": -0.04 * way}, hit={"A": 0.05}).phase(0.56 + 0.24 * k, A={"hand.x": 0.16, "hand.y": 0.0})
    m.phase(1.42, A={**akimbo("L"), "handR.x": -0.42, "handR.y": 0.24, "handR.z": 0.3, "handR.twist": -100, "handR.bend": -70, "elbowR": 1, "chest.pitch": -9, "chest.roll": 5, "hips.x": 0.05, "head.pitch": -6, "head.roll": 6})
    m.phase(1.66, A={"handR.y": 0.2, "hips.y": -0.03}).phase(2.32, A={"handR.y": 0.23, "hips.y": 0})
    return m.home(2.9, A=READY)


def scarecrow():
    """Hangs on the pole like straw, and comes to life with a jerk, one arm up and one arm down."""
    def arms(up, down):
        return {f"hand{up}.y": 0.5, f"hand{down}.y": -0.1}

    m = enter("Scarecrow", "IntroShow")
    m.phase(0.34, A={"hand.x": 0.48, "hand.y": -0.12, "hand.z": 0.03, "elbow": 9, "fist": 0.2, "shrug": 8, "hips.pitch": 6, "chest.pitch": 12, "head.pitch": 34, "head.roll": 16})
    m.phase(0.66, A={"head.roll": -10, "hips.x": 0.03}).phase(0.94, A={"head.roll": 12, "hips.x": -0.02})
    m.phase(1.18, A={**arms("R", "L"), "hips.x": 0, "hips.pitch": 0, "chest.pitch": -6, "head.pitch": -4, "head.roll": -18}, hit={"A": 0.12})
    m.phase(1.66).phase(1.90, A={**arms("L", "R"), "head.roll": 20}, hit={"A": 0.12})
    return m.phase(2.36).home(2.9, A=READY)


def velvet():
    """Waves to her people like a queen, slowly and from the wrist."""
    m = enter("Velvet", "IntroFriends")
    m.phase(0.60, A={**akimbo("L"), "handR.x": -0.4, "handR.y": 0.4, "handR.z": 0.14, "handR.twist": 0, "handR.bend": 0, "fistR": 0.12, "elbowR": 1.6, "hips.x": 0.06, "hips.roll": -6, "chest.roll": 6, "chest.pitch": -8, "head.pitch": -8, "head.roll": 6})
    for k in range(4):
        way = (-1) ** k
        m.phase(0.95 + 0.36 * k, A={"handR.twist": 45 * way, "handR.side": 14 * way, "handR.x": -0.4 - 0.02 * way, "head.yaw": 14 * way})
    return m.phase(2.34, A={"handR.twist": 0, "handR.side": 0, "head.yaw": 0}).home(2.9, A=READY)


def thistle():
    """Smells a flower, throws it away, and beckons the opponent closer with one hand."""
    m = enter("Thistle", "IntroFlyer")
    m.phase(0.42, A={**akimbo("L"), "handR.x": -0.1, "handR.y": 0.17, "handR.z": 0.26, "handR.twist": 0, "fistR": 0.55, "elbowR": 1, "hips.x": 0.05, "hips.roll": -5, "head.pitch": 16, "head.roll": 8})
    m.phase(0.80, A={"head.pitch": 8, "chest.pitch": -6}).phase(1.04, A={"handR.x": -0.5, "handR.y": 0.4, "handR.z": 0.02, "fistR": 0, "head.pitch": -4, "head.roll": -6, "chest.yaw": -8})
    m.phase(1.38, A={"handR.x": -0.4, "handR.y": 0.06, "handR.z": 0.36, "handR.twist": -80, "fistR": 0.05, "chest.yaw": 0, "hips.x": 0.08, "hips.roll": -8, "chest.roll": 7, "head.pitch": -2, "head.roll": 8})
    for time in (1.58, 1.92):
        m.phase(time, A={"handR.bend": 40, "fistR": 0.7}).phase(time + 0.17, A={"handR.bend": -5, "fistR": 0.05})
    return m.phase(2.32, A={"handR.bend": 20, "fistR": 0.8}).home(2.9, A=READY)


def ray():
    """Pats the hair into shape, and dances."""
    m = enter("Ray", "IntroFriends")
    m.phase(0.34, A={"hand.x": 0.27, "hand.y": 0.42, "hand.z": 0.08, "elbow": 5, "fist": 0.15, "head.pitch": -4, "chest.pitch": -6})
    for time in (0.50, 0.74):
        m.phase(time, A={"hand.x": 0.23, "head.roll": 5}).phase(time + 0.12, A={"hand.x": 0.28, "head.roll": -5})
    for k in range(4):
        way = (-1) ** k
        m.phase(1.16 + 0.32 * k, A={"hand.x": 0.3, "handL.y": 0.08 + 0.08 * way, "handR.y": 0.08 - 0.08 * way, "hand.z": 0.42, "elbow": 1, "fist": 0.75, "hips.x": 0.09 * way, "hips.roll": -9 * way, "chest.roll": 9 * way, "head.roll": 8 * way, "hips.y": -0.05})
    return m.phase(2.34).home(2.9, A=READY)


def comet():
    """Makes herself small, and bursts like a star."""
    m = enter("Comet", "IntroShadow")
    m.phase(0.62, A={**trunk(-0.3, 26, 16, 12, 30), "handL.x": -0.1, "handR.x": 0.1, "hand.y": 0.1, "handL.z": 0.26, "handR.z": 0.2, "elbow": 1.4, "fist": 1})
    m.phase(0.86, A={"hips.y": -0.33})
    m.phase(1.10, A={**trunk(0.02, -2, -4, -10, -14), "footL.x": 0.3, "footR.x": -0.3, "hand.x": 0.5, "hand.y": 0.6, "hand.z": 0.08, "hand.bend": -14, "hand.twist": 0, "elbow": 1.6, "fist": 0}, hit={"A": 0.1})
    m.phase(1.34, A={"hand.y": 0.52, "hips.y": -0.04}).phase(1.62, A={"hand.y": 0.57, "hips.y": -0.02, "head.roll": 6}).phase(2.32, A={"hand.y": 0.54, "head.roll": -6})
    return m.home(2.9, A=READY)


def falcon():
    """Comes down from a leap with a full turn like a bird on its prey: one hand on the mat, the other one behind."""
    m = enter("Falcon", "IntroFlyer")
    m.phase(0.46, A={**trunk(-0.36, 24, 10, 8, 16), "hand.x": 0.36, "hand.y": -0.3, "hand.z": -0.1})
    m.phase(0.68, A={**trunk(0.34, 0, 0, 0, 0), "free": 1, "leg.flex": 40, "leg.knee": 70, "hand.x": 0.12, "hand.y": 0.1, "hand.z": 0.25, "at": (0, 0, HALL + 150), "fist": 0.8})
    m.phase(0.94, A={"hips.y": -0.02, "at": (0, 0, HALL + 330), "leg.flex": 14, "leg.knee": 24, "hand.x": 0.4})
    m.phase(1.12, A={**trunk(-0.54, 44, 14, 8, 4), "at": (0, 0, HALL + 360), "free": 0, "handL.x": 0.05, "handL.y": -0.1, "handL.z": 0.5, "handR.x": -0.52, "handR.y": 0.1, "handR.z": -0.26, "fist": 0.1, "elbow": 1}, hit={"A": 0.3})
    m.phase(1.50, A={"hips.y": -0.5, "head.pitch": -4}).phase(2.26, A={"handR.y": 0.16, "head.yaw": 10})
    return m.home(2.9, A={**HEAVY, "at": (0, 0, 360)})


MOVES = {f"entrances/{move.__name__.title()}": move for move in (titan, walrus, polar, anvil, thunder, granite, oak, juniper, mantis, baker, scarecrow, velvet, thistle, ray, comet, falcon)}
