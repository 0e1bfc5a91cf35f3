"""The most expensive specials, for wrestlers who have their own."""
from alone import rise
from pairs import ON_MAT, Move
from stances import DAZED, DOWN, FLAT, HEAVY, LIMP, trunk
from throws import ALARMED, CROUCH, HEAVE, HEAVED, REELS, ROUND_WAIST, SEIZE, TOTTERS, bend, bump, far_from, over_knee, run, shoulder

UPSIDE_DOWN = {**LIMP, "loose": 0.3, "leg.flex": 6, "leg.knee": 12, "leg.spread": 10, "hand.x": 0.3, "hand.y": 0.3, "hand.z": 0.1}


def hammer_and_nail():
    """Drives the victim head first into the mat, twice. The victim stands there upside down until the attacker
    stamps."""
    m = Move("HammerAndNail", 6.2, cast=("Anvil", "Falcon")).start(B=DAZED)
    bend(m)
    m.phase(1.35, A=trunk(-0.12, 10, 4, 2, 0), B=UPSIDE_DOWN, on=("Chest.front", "Hips.back"), shift=(0, -0.05, 0.05), turn=(0, -150, 0), grips=ROUND_WAIST)
    nail = ("mat", "Head.top")
    for lift, ahead, strength in ((1.75, 0.35, 1.2), (2.85, 0.5, 1.7)):
        m.phase(lift, A={**HEAVE, "at": (0, ahead, 0)}, on=("Chest.front", "Hips.back"), shift=(0, 0.02, 0.03), turn=(0, -184, 0))
        m.phase(lift + 0.22, A={"hips.y": -0.16})
        m.phase(lift + 0.40, A={"hips.y": 0.04, "foot.pitch": 30}, shift=(0, 0.08, 0.03))
        m.phase(lift + 0.58, A={**trunk(-0.5, 24, 10, 8, 20), "foot.pitch": 0}, on=nail, turn=(0, -180, 0), shift=(0, 0, 1.0), hit={"B": strength})
        m.phase(lift + 0.80, A={"hips.y": -0.46})
    m.phase(3.85, A={**trunk(-0.2, 20, 8, 6, 30), "at": (0, 0.1, 0)}, grips={"A.L": None, "A.R": None})
    m.phase(4.20, A={**trunk(-0.04, -4, -2, -2, 16), "at": (0, -0.35, 0), "hand.x": 0.3, "hand.y": -0.24, "hand.z": 0.08, "elbow": 2.5}, turn=(0, -184, 3))
    m.phase(4.50, A={"freeR": 1, "legR.flex": 70, "legR.knee": 80, "hips.x": 0.1}, turn=(0, -176, -3))
    m.phase(4.68, A={"freeR": 0, "hips.x": 0, "hips.y": -0.14, "hips.pitch": 8}, turn=(0, -180, 0)).event(4.68, "OnFootstep", "A")
    m.phase(4.90, turn=(0, -190, 0))
    m.phase(5.35, A={"head.pitch": 24}, B={"leg.flex": 30, "leg.knee": 30, "hand.x": 0.55, "hand.y": 0.1}, on=ON_MAT, turn=(0, -270, 0), shift=(0, 0, 0.55), hit={"B": 0.7}).event(5.35, "OnLand", "B", 0.7)
    m.phase(5.60, B=DOWN)
    return m.home(6.2)


ASIDE = {"handL.x": 0.5, "handL.y": 0.2, "handL.z": 0.05, "elbowL": 3}  # an arm that doesn't lie on the belly


def land_ho():
    """Runs the victim over, sits down on the body, and looks into the distance."""
    m = far_from("LandHo", 5.5, ("Walrus", "Oak"))
    bump(m)
    m.fall(1.04, 2.7, 1.1, A={**HEAVY, "at": (0.3, 1.7, 0)}, way="hurled")
    m.phase(1.41, A={"at": (0.75, 2.1, -40)}, B=DOWN)
    m.phase(1.86, A={**trunk(-0.04, 0, 0, 0, 20), "at": (0.62, 2.8, -90), "hand.x": 0.3, "hand.y": -0.2, "hand.z": 0.1})
    m.phase(2.04, A={**CROUCH, "hips.y": -0.24, "hips.pitch": 24, "hand.x": 0.35, "hand.y": -0.2, "hand.z": -0.15})
    m.phase(2.22, A={**trunk(0.02, 10, 6, 6, 0), "hips.z": 0.06, "free": 1, "leg.flex": 6, "leg.knee": 10}).leap(2.22, 2.7)
    m.phase(2.41, A={"hips.pitch": 6, "leg.flex": 70, "leg.knee": 60, "leg.spread": 22, "hand.x": 0.5, "hand.y": 0.36, "hand.z": 0.1})
    m.phase(2.7, A={**trunk(-0.56, -6, 4, 4, 0), "hips.z": 0.6, "leg.flex": 84, "leg.knee": 70, "hand.y": 0.1}, B={**FLAT, "leg.flex": 60, "leg.knee": 20, "spine.pitch": 20, "chest.pitch": 20, "hand.x": 0.4, "hand.y": 0.2, "hand.z": 0.4, "loose": 0.2}, hit={"B": 1.8, "A": 0.2})
    m.phase(2.92, A={"hips.y": -0.58, "leg.knee": 80, "hand.x": 0.3, "hand.y": -0.1, "hand.z": 0.3}, B={"leg.flex": 20, "spine.pitch": 0, "chest.pitch": 0})
    m.phase(3.2, A={"handR.x": -0.14, "handR.y": 0.56, "handR.z": 0.2, "elbowR": 3, "fistR": 0, "handR.twist": 80, "handR.bend": 0, "head.yaw": 50, "chest.yaw": 14}, B={**DOWN, **ASIDE})
    m.phase(3.5, A={"head.yaw": 54})
    m.phase(3.91, A={"head.yaw": -50, "chest.yaw": -14, "handR.x": -0.27, "handR.z": 0.14}, B={"legL.flex": 60, "nod.yaw": -20})
    m.phase(4.16, A={"head.yaw": -54}, B={**DOWN, **ASIDE})
    m.phase(4.61, A={**trunk(-0.3, 34, 14, 8, 10), "head.yaw": 0, "free": 0, "at": (-0.6, 2.3, -50), "hand.z": 0.3, "hand.y": -0.2}, B=DOWN)
    m.phase(4.96, A={**HEAVY, "at": (-0.6, 1.6, -30)})
    return m.home(5.5)


def last_dance():
    """Twirls the victim like a dancer, and ends with the victim's back over one knee. The pose takes both hands."""
    m = Move("LastDance", 6.5, cast=("Ray", "Oak")).start(B=DAZED)
    m.phase(0.35, A={"at": (0, 0.5, 0), "hips.y": -0.14}, B={**ALARMED, "handR.y": 0.2, "handR.z": 0.4}, grips={"A.L": "ForearmR.top@0.9"})
    lead, led = {"handL.x": 0.1, "handL.y": 0.62, "handL.z": 0.4, "elbowL": 1}, {"handR.x": 0.04, "handR.y": 0.6, "handR.z": 0.1, "loose": 0}
    m.phase(0.68, A={**trunk(-0.04, 0, -2, -4, -6), **lead, "at": (0, 0.72, 0), "hips.x": 0.05, "hips.roll": 6, "handR.x": -0.5, "handR.y": 0.1}, B={**trunk(-0.1, 4, 4, 4, 10), **led, "at": (0, 0, 90)}, grips={"A.L": "HandR.top"})
    for k in range(4):
        way = 1 if k % 2 else -1
        m.phase(0.95 + 0.27 * k, A={"hips.x": 0.05 * way, "hips.roll": 6 * way}, B={"at": (0, 0, 157.5 + 67.5 * k)})
    m.phase(2.05, A={**SEIZE, "at": (0, 0.35, 0), "hips.roll": 0}, B={**DAZED, **ALARMED, "at": (0, 0, 360)}, grips={"A.L": "Chest.back", "A.R": "Hips.left"})
    m.phase(2.45, A={**HEAVE, "at": (0.06, 0.35, -42)}, B=HEAVED, on=("Chest.front", "Spine.front"), turn=(-42, 14, -84), shift=(0, -0.08, 0), grips={"B.L": "Neck.back"})
    for k in range(5):
        m.phase(2.78 + 0.25 * k, A={"at": (0.12 * (k + 1), 0.35 + 0.04 * k, -89 * (k + 1)), "hips.pitch": -8}, B=LIMP, turn=(-89 * (k + 1), 14, -90))
    m.let_go("B.L", 3.86)
    over_knee(m, 4.04, (0.6, 0.51), -448, 1.3)
    m.phase(4.52, A={"chest.pitch": 0, "head.pitch": -4}, grips={"A.R": None})
    up, down = {"handR.x": -0.42, "handR.y": 0.9, "handR.z": 0.1, "chest.roll": 8, "head.yaw": -30}, {"handR.x": 0.24, "handR.y": -0.1, "handR.z": 0.4, "chest.roll": -4, "head.yaw": 10}
    m.phase(4.70, A={**up, "elbowR": 1, "fistR": 0.6}).phase(4.80, A=up).phase(5.02, A=down).phase(5.10, A=down).phase(5.30, A=up)
    m.phase(5.46, A={"handL.x": 0.5, "handL.y": 0.3, "handL.z": 0.1}, grips={"A.L": None})
    m.phase(5.70, A={**trunk(-0.36, 14, 8, 6, 24)}, B={**LIMP, "spine.pitch": 0, "chest.pitch": 0}, on=ON_MAT, turn=(-450, 90, -90), shift=(0, 0, 0.55), hit={"B": 0.6})
    m.phase(5.95, A={**HEAVY, "at": (0.6, -0.3, -410)}, B=DOWN)
    return m.home(6.5)


def climbing_rose():
    """Steps up the victim's thigh and chest, and kicks the chin with a heel. Both turn over, and the attacker lands on
    the feet."""
    m = run(far_from("ClimbingRose", 3.4, ("Thistle", "Oak")), {"at": (0, 0.44, 0), "hand.y": -0.1})
    m.phase(0.46, A={"at": (0, 0.7, 0), "hips.y": -0.14, "hips.pitch": 18}, B={**trunk(-0.14, 2, 4, 4), "at": (0, -0.3, 0), "hips.roll": 0})
    m.phase(0.66, A={**trunk(0.22, 8, 4, 4, 0), "hips.z": 0.34, "free": 1, "legR.flex": 88, "legR.knee": 70, "legL.flex": -8, "legL.knee": 40, "hand.x": 0.4, "hand.y": 0.2, "hand.z": 0.1}, hit={"B": 0.3}, lands={"FootR": "ThighL.front@0.5"})
    m.phase(0.9, A={"hips.y": 0.48, "hips.z": 0.5, "hips.pitch": -14, "headfree": 1, "legL.flex": 88, "legL.knee": 74, "legR.flex": 0, "legR.knee": 20}, B={"hips.z": -0.04, "hips.pitch": -4}, hit={"B": 0.4}, lands={"FootL": "Chest.front"})
    m.phase(1.14, A={"hips.y": 0.56, "hips.z": 0.14, "hips.pitch": -78, "legR.flex": 24, "legR.knee": 4, "legL.flex": 70, "legL.knee": 100, "hand.y": 0.4}, B={"headfree": 1}, hit={"B": 1.2}, lands={"FootR": "Head.front"})
    m.phase(1.42, A={"hips.y": 0.72, "hips.z": 0.12, "hips.pitch": -200, "leg.flex": 100, "leg.knee": 110, "hand.y": 0.1, "hand.z": 0.3})
    m.phase(1.64, A={"hips.y": 0.2, "hips.z": 0.02, "hips.pitch": -310, "leg.flex": 50, "leg.knee": 60})
    m.leap(1.14, 1.78).phase(1.78, A={**trunk(-0.4, -336, 14, 10, 10), "free": 0, "headfree": 0, "hand.x": 0.5, "hand.y": 0.0, "hand.z": 0.1})
    m.fall(2.1, 2.6, 1.5, way="whirled")
    m.phase(2.3, A={**trunk(0, -364, -6, -8, -12), "hand.x": 0.45, "hand.y": 0.74, "hand.z": 0.05, "elbow": 1.5, "fist": 0}, B=DOWN)
    m.phase(2.7, A={"hand.x": 0.52})
    return m.home(3.4, A={**HEAVY, "hips.pitch": -351})


def thunderclap():
    """Carries the victim across both shoulders to a place that the audience sees, jumps, and lands on top."""
    m = Move("Thunderclap", 5.2, cast=("Thunder", "Oak")).start(B=DAZED)
    shoulder(m)
    m.phase(1.95, A={"at": (-0.3, 0.5, -84), "hips.y": -0.08}, turn=(-84, -88, -90), shift=(0, 0.02, 0))
    m.phase(2.35, A={"at": (-0.55, 0.75, -90), "hips.y": -0.03}, turn=(-90, -88, -90))
    m.phase(2.70, A={**trunk(-0.34, 20, 8, 6, 6)})
    m.phase(2.92, A={**trunk(0.22, -14, 0, 0, 0), "free": 1, "headfree": 1, "leg.flex": 30, "leg.knee": 50}, turn=(-90, -110, -90))
    m.let_go("A.L", 3.12)
    m.phase(3.22, A={"hips.y": -0.6, "hips.z": -0.5, "hips.pitch": -86, "leg.flex": 46, "leg.knee": 20, "leg.spread": 24, "hand.x": 0.55, "hand.y": 0.1, "hand.z": 0.1}, B={"leg.flex": 14, "leg.knee": 20, "leg.spread": 26, "hand.x": 0.55, "hand.y": 0.2, "hand.z": 0.2, "loose": 0.3}, on=ON_MAT, turn=(-90, -270, -90), shift=(0, 0, 0.75),
            hit={"B": 1.9, "A": 0.5}, grips={"A.L": None, "A.R": None})
    # the attacker's weight presses the victim, and limbs drop to the mat
    m.phase(3.38, A={"loose": 0.6, "legL.flex": -8, "legL.knee": 40, "legR.flex": 6, "legR.knee": 60, "hand.x": 0.6, "hand.y": 0.06, "hand.z": -0.1, "nod.pitch": -10}, B={"nod.pitch": 20, "hand.z": 0.3})
    m.phase(3.56, A={"hips.y": -0.62}, B=DOWN)
    m.phase(3.95, A={"loose": 0, "hips.pitch": -40, "hips.z": -0.1, "hips.y": -0.56, "nod.pitch": 0, "spine.pitch": 16, "chest.pitch": 14, "leg.flex": 70, "leg.knee": 90, "hand.x": 0.35, "hand.y": -0.2, "hand.z": 0.1})
    m.phase(4.35, A={**HEAVY, "hips.y": -0.4, "hips.pitch": 30, "free": 0, "headfree": 0, "at": (-0.65, 0.4, -60)})
    m.phase(4.75, A={**HEAVY, "at": (-0.4, -0.3, -30)})
    return m.home(5.2)


def origami():
    """Turns the victim round, and falls back with both knees against the spine. Then the victim spins on the attacker's
    soles, and flies."""
    m = Move("Origami", 6.7, cast=("Mantis", "Oak")).start(B=DAZED)
    m.phase(0.32, A={"at": (0, 0.4, 0), "hand.z": 0.5, "hand.y": 0.25, "fist": 0.2}, grips={"A.L": "ArmR.back@0.3"})
    m.phase(0.72, A={"hips.yaw": -20, "hips.y": -0.16}, B={"at": (0, 0, 180)}, grips={"A.L": None})
    m.phase(0.98, A={**CROUCH, "at": (0, 0.55, 0)}, grips={"A.L": "ArmL.back@0.4", "A.R": "ArmR.back@0.4"})
    m.phase(1.20, A={**trunk(-0.14, -16, 4, 4, 10), "free": 1, "headfree": 1, "leg.flex": 100, "leg.knee": 120, "leg.spread": 6}, B={**LIMP, "loose": 0.3, "leg.flex": 6}, on=("Hips.front", "Spine.back"), turn=(0, -20, 0), shift=(0, 0.12, 0.4))
    folded = {"spine.pitch": -24, "chest.pitch": -18, "nod.pitch": -10, "leg.flex": -16, "leg.knee": 60, "handL.x": 0.55, "handL.y": 0.1, "handL.z": 0.1, "handR.x": -0.55, "handR.y": 0.1, "handR.z": 0.0, "loose": 0}
    m.phase(1.52, A={"hips.y": -0.86, "hips.pitch": -86, "leg.flex": 88, "leg.knee": 54}, B=folded, turn=(0, -90, 0), shift=(0, 0.42, 0.14), hit={"B": 1.4, "A": 0.3}, grips={"A.R": None})
    m.phase(1.78, A={"nod.pitch": 30, "chest.pitch": 8, "leg.flex": 94, "leg.knee": 98}, B={"legL.flex": 10, "legL.knee": 30, "handL.x": 0.14, "handL.y": 0.42, "handL.z": 0.2}, grips={"A.R": "Head.chin"})
    for time, tighter, side, other in ((2.16, 0, "L", "R"), (2.66, 6, "R", "L")):
        # pulls the head down over both knees, while the opponent kicks and slaps the mat
        m.phase(time - 0.16, A={"hips.pitch": -88, "chest.pitch": 4, "hips.x": 0}, B={f"leg{side}.flex": 24, f"leg{side}.knee": 24, f"leg{other}.flex": -20, f"leg{other}.knee": 84, "handR.x": -0.5, "handR.y": 0.06, "handR.z": -0.16}, shift=(0, 0.40, 0.14))
        m.phase(time, A={"hips.pitch": -76, "chest.pitch": 16, "hips.x": 0.04 if side == "L" else -0.04}, B={"spine.pitch": -32 - tighter, "chest.pitch": -26 - tighter, "nod.pitch": -24, f"leg{side}.flex": -26, f"leg{side}.knee": 90, f"leg{other}.flex": 16, f"leg{other}.knee": 20, "handR.z": -0.5}, shift=(0, 0.45, 0.14), hit={"B": 0.25})
        m.phase(time + 0.16, A={"hips.pitch": -80}, B={"spine.pitch": -26, "chest.pitch": -20, "nod.pitch": -8, f"leg{side}.flex": 20, f"leg{side}.knee": 30, f"leg{other}.flex": -20, f"leg{other}.knee": 80, "handR.z": -0.2})
        m.phase(time + 0.26, B={"handR.z": -0.5})
    m.phase(3.15, A={"hips.pitch": -86, "hips.x": 0, "chest.pitch": 4, "nod.pitch": 0, "leg.flex": 100, "leg.knee": 110, "hand.x": 0.5, "hand.y": 0.1, "hand.z": 0.0}, B={**LIMP, "loose": 0.25, "leg.flex": 10, "leg.knee": 20, "hand.x": 0.55, "hand.y": 0.2}, shift=(0, 0.36, 0), grips={"A.L": None, "A.R": None})
    m.phase(3.40, A={"leg.flex": 88, "leg.knee": 20}, turn=(50, -90, 0), shift=(0, 0.8, 0))
    for k in range(5):
        m.phase(3.62 + 0.2 * k, A={"leg.knee": (34, 18)[k % 2]}, turn=(180 + 130 * k, -90, 0), shift=(0, (0.74, 0.82)[k % 2], 0))
    m.phase(4.58, A={"leg.flex": 96, "leg.knee": 80}, turn=(790, -90, 0), shift=(0, 0.5, 0.06))
    m.phase(4.72, A={"leg.flex": 70, "leg.knee": 4}, turn=(820, -86, 0), shift=(0, 0.86, 0.3))
    m.phase(5.22, A={"leg.flex": 30, "leg.knee": 60}, B={"leg.flex": 30, "hand.y": 0.3}, on=ON_MAT, turn=(900, -90, 0), shift=(0, 0, 2.0), kind="throw", hit={"B": 1.6})
    m.phase(5.40, B=DOWN)
    return rise(m, 5.25).home(6.7)


def weather_vane():
    """Stands like a scarecrow in the wind, whose hand strikes the victim, then spins the victim round by both arms and lets go."""
    m = Move("WeatherVane", 6.9, cast=("Scarecrow", "Oak")).start(B=DAZED)
    cross = {**trunk(0, 0, 0, 0, 0), "footL.x": 0.08, "footR.x": -0.08, "foot.z": 0.06, "foot.yaw": 12, "hand.x": 0.62, "hand.y": 0.24, "hand.z": 0.0, "hand.twist": 0, "hand.bend": 0, "fist": 0.1, "elbow": 0.6}
    dangling = {"hand.x": 0.42, "hand.y": -0.02, "hand.z": 0.04, "elbow": 3}  # from the elbows, which stay where they are
    m.phase(0.35, A={**cross, "at": (0, 0.16, -90)}, B=REELS)
    m.phase(0.60, A={**dangling, "head.roll": 24, "head.pitch": 14}, B=TOTTERS)
    m.phase(0.90, A={"hips.roll": 10, "handL.x": 0.5, "handL.y": 0.3, "handL.z": -0.1}, B={"hips.x": 0.04})
    m.phase(1.15, A={"hips.roll": -16, "handL.x": 0.62, "handL.y": 0.2, "handL.z": 0.12, "elbowL": 1}, B={"hips.pitch": 6, "hips.z": -0.1, "hips.y": -0.2}, hit={"B": 0.3}, lands={"HandL": "Head.front"})
    m.phase(1.40, A={"hips.roll": 8, **dangling}, B={**REELS, "at": (0, -0.1, 0)})
    m.phase(1.70, A={"hips.roll": -4}, B={**TOTTERS, "hips.y": -0.26})
    m.phase(2.05, A={**trunk(-0.3, 6, 4, 4, 10), "hips.x": 0, "hips.z": 0, "hips.roll": 0, "head.roll": 0, "head.yaw": 0, "elbow": 1, "at": (0, 0.35, 0)}, B={"hips.x": 0, "hips.roll": 0, "hand.z": 0.5, "hand.y": 0.1}, grips={"A.L": "ForearmR.top@0.9", "A.R": "ForearmL.top@0.9"})
    held = ("Chest.front", "Chest.front")
    m.phase(2.45, A=trunk(-0.18, -10, 2, 2, 4), B={**LIMP, "loose": 0.1, "leg.flex": 4, "leg.knee": 10, "leg.spread": 14, "hand.x": 0.16, "hand.y": 0.6, "hand.z": 0.3}, on=held, shift=(0, -0.2, 0.86), turn=(-30, -50, 0))
    start, steps = 2.45, 11
    for k in range(steps):
        start += (0.34, 0.28, 0.24, 0.21)[min(k, steps - 1 - k, 3)]
        m.phase(start, A={"at": (0, 0.35, -90 * (k + 1)), "hips.pitch": -20}, B={"hand.y": 0.72, "hand.z": 0.1}, shift=(0, min(-0.15 + 0.06 * k, 0.12), 1.18), turn=(-90 * (k + 1), -84, 0))
    start += 0.34
    m.phase(start, A={"at": (0, 0.35, -90 * (steps + 1))}, turn=(-90 * (steps + 1), -80, 0), grips={"A.L": None, "A.R": None})
    m.phase(start + 0.55, A={**cross, "at": (0, 0.35, -90 * (steps + 2))}, B={"leg.flex": 30, "hand.x": 0.5, "hand.y": 0.3}, on=ON_MAT, turn=(-90 * (steps + 1), -270, 0), shift=(0, 0, 2.2), kind="throw", hit={"B": 1.6})
    m.phase(start + 0.80, B=DOWN)
    m.phase(start + 0.95, A={"head.roll": 20})
    return m.home(6.9)


# Both hands pull an arm of the opponent, who is behind the back, over the right shoulder
PULLS = {"handL.x": -0.12, "handL.y": 0.16, "handL.z": 0.3, "handR.x": -0.2, "handR.y": 0.2, "handR.z": 0.26, "elbow": 1.4, "fist": 0.2}
PULLED = {"handR.x": -0.04, "handR.y": 0.14, "handR.z": 0.68}


def goodnight_kiss():
    """A kiss on the forehead. The victim stands stiff, falls stiffly, and is thrown over the hip on the way."""
    m = Move("GoodnightKiss", 5.9, cast=("Velvet", "Oak")).start(B=DAZED)
    m.phase(0.40, A={"at": (0, 0.45, 0), "hand.y": 0.3, "hand.z": 0.5, "fist": 0.1, "hips.y": -0.08}, B={"hips.pitch": 14, "spine.pitch": 10, "chest.pitch": 8, "headfree": 0, "head.pitch": 16}, grips={"A.L": "Head.right", "A.R": "Head.left"})
    m.phase(0.80, A={**trunk(0.0, 14, 10, 8, 24), "foot.pitch": 24, "hips.z": 0.1}, B={"head.pitch": 20})
    m.phase(1.20, A={"head.pitch": 26}, B={"hips.y": -0.1, "hand.y": -0.2})
    post = {**trunk(0, -3, -2, -2, -8), "footL.x": 0.1, "footR.x": -0.1, "foot.z": 0.06, "foot.yaw": 12, "hand.x": 0.3, "hand.y": -0.32, "hand.z": 0.02, "elbow": 0.6, "fist": 0}
    m.phase(1.50, A={**trunk(-0.04, 0, 0, 0, 0), "foot.pitch": 0, "at": (0, 0.25, 0), "handL.x": 0.36, "handL.y": -0.1, "handL.z": 0.02}, B={**post, "at": (0, 0, 0)}, grips={"A.L": None, "A.R": None})
    # the wrestler feels whether the hair is still in place
    m.phase(1.95, A={"at": (0.4, 0.6, -90), "handR.x": -0.2, "handR.y": 0.56, "handR.z": 0.06, "elbowR": 2, "hips.roll": 6}, turn=(0, 6, 0))
    m.phase(2.26, A={"handR.y": 0.6}, turn=(0, 3, 0))
    # takes the arm of the falling victim before the victim lies across the back
    m.phase(2.52, A={**trunk(-0.1, 8, 4, 2, 0), "hips.roll": 0, "at": (0.4, 0.72, -110)}, B=PULLED, turn=(0, -6, 0), grips={"A.L": "ForearmR.top@0.9"})
    m.phase(2.75, A={**CROUCH, "at": (0.4, 0.72, -130), **PULLS}, turn=(0, -24, 0))
    m.phase(3.05, A=trunk(-0.16, 44, 14, 10, 10), B={**LIMP, **PULLED, "loose": 0.2, "leg.flex": 4, "leg.knee": 8}, on=("Spine.back", "Spine.front"), turn=(0, -84, 0), shift=(0, 0.04, 0), grips={"A.R": "ForearmR.under@0.7"})
    m.phase(3.38, A={"hips.pitch": 60, "hips.y": -0.1}, B={"leg.flex": 10, "leg.spread": 24, "handL.x": 0.5}, on=("Neck.back", "Hips.front"), turn=(0, -160, 0), shift=(0, 0.06, 0.06))
    m.phase(3.70, A=trunk(-0.34, 50, 18, 12, 24), B={"leg.flex": 30, "hand.x": 0.55, "hand.y": 0.1}, on=ON_MAT, turn=(0, -270, 0), shift=(0, 0, 0.4), hit={"B": 1.8}, grips={"A.L": None, "A.R": None})
    m.phase(3.92, A={"hips.y": -0.3}, B=DOWN)
    m.phase(4.35, A={**trunk(0, 0, -4, -4, 6), "at": (0.55, -0.1, -60), "handR.x": -0.02, "handR.y": 0.36, "handR.z": 0.24, "elbowR": 2, "fistR": 0.1, "handL.x": 0.3, "handL.y": -0.12, "handL.z": 0.04, "elbowL": 2.5})
    m.phase(4.60, A={"handR.z": 0.22})
    m.phase(4.95, A={"handR.x": -0.3, "handR.y": 0.3, "handR.z": 0.6, "elbowR": 0.6, "fistR": 0, "chest.pitch": 6, "hips.pitch": 6, "head.yaw": -10})
    m.phase(5.25, A={"handR.x": -0.36})
    return m.home(5.9)


MOVES = [hammer_and_nail, land_ho, last_dance, climbing_rose, thunderclap, origami, weather_vane, goodnight_kiss]
