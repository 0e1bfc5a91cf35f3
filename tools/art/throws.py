"""What a special move ends in: throws, slams and drops. The victim comes to rest on his back, feet towards the attacker."""
from pairs import ON_MAT, Move
from stances import DAZED, DOWN, HEAVY, LIMP, trunk

CROUCH = trunk(-0.34, 34, 14, 10, 8)
HEAVE = trunk(-0.06, -6, -4, -4, -4)
BOW = trunk(-0.4, 58, 22, 16, 30)


def body_slam():
    """Lifts him across the chest, turns to the crowd and slams him down."""
    m = Move("BodySlam", 3.6).start(B=DAZED)
    chest = ("Chest.front", "Spine.front")
    m.phase(0.45, A={**CROUCH, "at": (0, 0.3, 0)}, B={"hips.pitch": 12}, turn=(0, 4, 0), grips={"A.L": "Chest.back", "A.R": "Hips.back"})
    m.phase(0.57, A={"hips.y": -0.3})
    m.phase(0.95, A=HEAVE, B=LIMP, on=chest, turn=(0, 14, -84), shift=(0, -0.08, 0), grips={"B.L": "Chest.back"})
    m.phase(1.50, A={"hips.pitch": -9, "at": (0.75, 0.55, -80)}, turn=(-80, 10, -92), shift=(0, -0.03, 0))
    m.phase(1.65, A={"hips.y": -0.03}, turn=(-84, 16, -96), shift=(0, 0, 0), grips={"B.L": None})
    m.phase(1.80, A=trunk(-0.2, 28, 10, 8, 20), turn=(-88, 60, -92), shift=(0, -0.08, 0.06), grips={"A.L": None, "A.R": None})
    m.phase(1.95, A=BOW, B={"leg.flex": 30, "hand.x": 0.55, "hand.y": 0.05, "hand.z": -0.05, "loose": 0.6}, on=ON_MAT, turn=(-90, 90, -90), shift=(0, 0, 0.55), hit={"B": 1})
    m.phase(2.20, A={"hips.y": -0.37, "hips.pitch": 50}, B=DOWN)
    m.phase(2.70, A={**HEAVY, "at": (0.6, -0.3, -50)})
    return m.home(3.45)


def choke_slam():
    """One hand at the throat, up to arm's length, and down."""
    m = Move("ChokeSlam", 3.8).start(B=DAZED)
    m.phase(0.40, A={"at": (0, 0.3, 0), "hips.y": -0.12, "hips.yaw": 10, "hips.pitch": 6}, B={"hips.pitch": 0, "spine.pitch": 0, "chest.pitch": 0, "headfree": 1, "nod.pitch": -10}, grips={"A.R": "Neck.front"})
    m.phase(0.80, A={"hips.y": -0.3, "hips.pitch": 14}, B={"hips.y": -0.12}, grips={"B.L": "ForearmR.top", "B.R": "ForearmR.under", "A.L": "Hips.back"})
    m.phase(1.20, A={**HEAVE, "hips.yaw": 6}, B={**LIMP, "loose": 0.5, "leg.flex": 10, "leg.knee": 30}, on=("Chest.front", "Chest.front"), shift=(0, 0.5, 0.3), turn=(0, -6, 0))
    m.phase(1.70, A={"hips.y": -0.02, "head.pitch": -16}, B={"leg.flex": 20, "leg.knee": 50}, shift=(0, 0.52, 0.3), turn=(0, 4, 0))
    m.phase(1.85, A={"hips.pitch": -8}, shift=(0, 0.52, 0.3), turn=(0, 12, 0), grips={"A.L": None, "B.R": None})
    m.phase(2.12, A={**trunk(-0.42, 52, 18, 12, 24), "at": (0, 0.45, 0)}, B={"leg.flex": 40, "leg.knee": 20, "hand.x": 0.55, "hand.z": -0.05}, on=ON_MAT, turn=(0, 90, 0), shift=(0, 0, 1.25), hit={"B": 1.3}, grips={"B.L": None, "A.R": None})
    m.phase(2.45, A={"hips.y": -0.38}, B=DOWN)
    return m.home(3.6)


def press_slam():
    """Up over the head, a walk before the crowd, and down from there."""
    m = Move("PressSlam", 5.8).start(B=DAZED)
    chest, above = ("Chest.front", "Spine.front"), ("Head.top", "Spine.back")
    m.phase(0.45, A={**CROUCH, "at": (0, 0.3, 0)}, B={"hips.pitch": 12}, turn=(0, 4, 0), grips={"A.L": "Chest.back", "A.R": "Hips.back"})
    m.phase(0.57, A={"hips.y": -0.3})
    m.phase(0.95, A=HEAVE, B=LIMP, on=chest, turn=(0, 30, -84), shift=(0, -0.08, 0))
    m.phase(1.30, A=trunk(-0.24, 8, 4, 0, 0), turn=(0, 45, -90))
    m.phase(1.80, A=trunk(-0.02, -3, -3, -6, -14), B={"leg.flex": 8, "leg.knee": 15}, on=above, turn=(0, 88, -90), shift=(0, 0.16, 0.02))
    m.phase(2.40, A={"at": (0.4, 0.4, -45), "hips.y": -0.05}, turn=(-45, 90, -90))
    m.phase(3.00, A={"at": (0.75, 0.6, -88)}, turn=(-88, 90, -90))
    m.phase(3.30, A={"hips.y": -0.12})
    m.phase(3.55, A={"hips.y": 0.0}, shift=(0, 0.2, 0.02))
    m.phase(3.75, A=trunk(-0.05, 12, 8, 6, 10), shift=(0, 0.16, 0.3), grips={"A.L": None, "A.R": None})
    m.phase(4.30, A=trunk(-0.2, 26, 12, 8, 26), B={"hand.x": 0.55, "hand.z": -0.05}, on=ON_MAT, turn=(-90, 90, -90), shift=(-0.1, 0, 0.6), kind="throw", hit={"B": 1.5})
    m.phase(4.60, B=DOWN)
    m.phase(5.00, A={**HEAVY, "at": (0.6, -0.3, -50)})
    return m.home(5.7)


MOVES = [body_slam, choke_slam, press_slam]
