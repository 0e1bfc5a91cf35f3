"""How wrestlers enter the ring: each shows the audience a gesture of their own, and holds it long enough to be seen. It is
only drawn: the fight computes with the entrances in alone.py, which several wrestlers share. So each is as long as these."""
from alone import AT_EASE, HALL, READY, turned
from pairs import Move
from stances import trunk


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
    """Strikes fist on palm, as a smith strikes an anvil: twice lightly, and once with the whole weight."""
    def struck(height):
        return {"handL.y": height, "handR.x": -0.07, "handR.y": height + 0.08, "handR.z": 0.35}

    palm = {"handL.x": 0.11, "handL.z": 0.34, "handL.twist": -80, "fistL": 0.1, "elbowL": 1.2}
    m = enter("Anvil", "IntroPower")
    m.phase(0.26, A={**palm, "handL.y": -0.12, "handR.x": -0.22, "handR.y": 0.1, "handR.z": 0.32, "fistR": 1, "elbowR": 1.4, "head.pitch": 10})
    for time in (0.40, 0.68):
        m.phase(time, A=struck(-0.12), hit={"A": 0.08}).phase(time + 0.14, A={"handR.x": -0.16, "handR.y": 0.1, "handR.z": 0.34})
    m.phase(1.14, A={**trunk(0.02, -8, -6, -10, -8), "chest.yaw": 14, "handR.x": -0.3, "handR.y": 0.66, "handR.z": 0.04})
    m.phase(1.34, A={**trunk(-0.17, 11, 6, 8, 0), "chest.yaw": 0, **struck(-0.03)}, hit={"A": 0.3})
    m.phase(1.60, A={"hips.y": -0.17, "shrug": 8}).phase(2.34, A={"hips.y": -0.15, "head.pitch": -4})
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


MOVES = {f"entrances/{move.__name__.title()}": move for move in (titan, walrus, polar, anvil, thunder, granite)}
