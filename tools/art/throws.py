"""The ends of special moves: throws, slams and drops. The victim ends on the back, with the feet towards the
attacker."""
from alone import fist, rise
from motion import expand, mirrored
from pairs import LYING, ON_MAT, RUN_UP, Move
from stances import DAZED, DOWN, FLAT, HEAVY, LIMP, POISED, trunk

CROUCH = trunk(-0.34, 34, 14, 10, 8)
SEIZE = {**CROUCH, "hips.x": -0.15, "hips.y": -0.4}  # with the head beside the ribs of the one who is lifted
# A fighter who is about to be lifted straightens up, so that the attacker's head passes below.
ALARMED = {"hips.pitch": -4, "hips.z": -0.06, "spine.pitch": 0, "chest.pitch": -4, "headfree": 1, "nod.pitch": -16}
HEAVE = trunk(-0.06, -6, -4, -4, -4)
HEAVED = {**LIMP, "loose": 0.3, "leg.flex": -8, "leg.knee": 45}  # legs that stay clear of the lifter's on their way up
ON_SHOULDERS = {"leg.flex": 92, "leg.knee": 70, "leg.spread": 24, "hand.x": 0.52, "hand.y": 0.38, "hand.z": -0.06}
ROUND_WAIST = {"A.L": "Spine.front", "A.R": "Spine.front"}  # from behind, with both hands on the belly
# Who comes down with the victim lands on the knees, and rises off the victim's lap at once.
ON_KNEES, OFF_LAP = trunk(-0.42, 36, 14, 8, 10), trunk(-0.34, 22, 10, 6, 12)
# one arm reaches for the attacker, and the other one for the mat
CATCHING = {"handR.x": -0.1, "handR.y": 0.1, "handR.z": 0.5, "handL.x": 0.5, "handL.y": -0.3, "handL.z": -0.2}
BOW = trunk(-0.4, 58, 22, 16, 30)
# A fighter who was hit doesn't wait for the next blow: staggers back, and lifts the head into it.
REELS = {"at": (0, -0.16, 0), "hips.z": -0.1, "hips.x": 0.07, "hips.roll": 10, "hips.pitch": 2, "spine.pitch": 4, "chest.pitch": 6, "hand.x": 0.44, "hand.y": -0.1, "hand.z": 0.28}
TOTTERS = {"at": (0, -0.05, 0), "hips.z": 0.02, "hips.x": -0.05, "hips.roll": -7, "hips.pitch": 10, "spine.pitch": 8, "chest.pitch": 4, "hand.x": 0.34, "hand.y": -0.2, "hand.z": 0.26}


# A fighter who was pushed away, and swings both arms for balance
SWAYS = {"hips.y": -0.14, "hips.z": -0.13, "hips.roll": 9, "hips.pitch": -9, "spine.pitch": 8, "chest.pitch": 4, "chest.yaw": 14, "headfree": 1, "nod.pitch": 8,
         "handL.x": 0.62, "handL.y": 0.34, "handL.z": 0.12, "handR.x": -0.46, "handR.y": -0.12, "handR.z": 0.36, "fist": 0.1}
# Bent over, with both hands on the knees
GASPS = {**trunk(-0.2, 40, 18, 12, 30), "hips.z": -0.16, "headfree": 1, "nod.pitch": 14, "hips.roll": 0, "hand.x": 0.2, "hand.y": -0.36, "hand.z": 0.3, "elbow": 1.2, "fist": 0.2}
# On the mat: lifts the head and one knee, but is too weak to get up
STIRS = {"spine.pitch": 10, "chest.pitch": 14, "nod.pitch": 34, "nod.yaw": -6, "legR.flex": 46, "legR.knee": 88, "handL.x": 0.36, "handL.y": -0.3, "handL.z": -0.04}
# The two steps of a run at a staggering victim
RUN = ({"at": (0, 0.46, 0), "hips.z": 0.1, "hips.pitch": 26, "handL.z": -0.12, "handR.z": 0.42}, {**HEAVY, "at": (0, 0.84, 0), "hips.yaw": 0, "hips.y": -0.16, "hips.pitch": 16, "hand.y": -0.2, "hand.z": -0.1})


# How several of them begin --------------------------------------------------------------------------------------------
def bend(m):
    """The victim's head goes down between the attacker's knees."""
    m.phase(0.35, A={"at": (0, 0.3, 0), "hips.y": -0.14, "hips.pitch": 16}, grips={"A.R": "Neck.back"})
    m.phase(0.68, A={"at": (0, 0.12, 0), "hips.y": -0.22, "hips.pitch": 26, "spine.pitch": 10}, B={"hips.pitch": 78, "hips.z": -0.2, "hips.y": -0.14, "hand.y": -0.1, "hand.z": 0.3})
    m.phase(0.90, A={**trunk(-0.26, 46, 14, 8, 30), "at": (0, 0.32, 0)}, B={"hips.pitch": 84}, grips={"A.L": "Spine.right", "A.R": "Spine.left"})


def turn_up(m, time):
    """Lifts the bent victim upside down. On the way to the shoulders, the victim's head passes in front."""
    m.phase(time, A=trunk(-0.12, 6, 4, 2, -8), B={**LIMP, "leg.flex": 40, "leg.knee": 30, "loose": 0.5}, on=("Chest.front", "Hips.back"), shift=(0, -0.08, 0.06), turn=(0, -165, 0), grips=ROUND_WAIST)


def sit_up(m, time):
    """Swings the victim up onto the shoulders, face to face."""
    m.phase(time, A=HEAVE, B=ON_SHOULDERS, on=("Neck.front", "Hips.front"), shift=(0, -0.16, 0.12), turn=(0, -372, 0), grips={"A.L": "Hips.right", "A.R": "Hips.left"})


def shoulder(m):
    """Lifts the victim across both shoulders, and turns to the audience meanwhile."""
    across = ("Neck.back", "Spine.front")
    m.phase(0.45, A={**SEIZE, "at": (0, 0.35, 0)}, B=ALARMED, turn=(0, 0, 0), grips={"A.L": "ArmR.back@0.5", "A.R": "ThighL.back@0.5"})
    # the attacker steps below the victim, who falls over the attacker's neck
    m.phase(0.74, A={**trunk(-0.44, 56, 14, 8, 0), "at": (0, 0.42, 0), "hips.x": -0.12}, B={"leg.flex": 10}, on=across, turn=(0, -58, -30), shift=(0, 0.02, 0))
    m.phase(1.05, A={**trunk(-0.2, 20, 8, 6, 10), "at": (0, 0.38, -28)}, B={**LIMP, "loose": 0.6, "leg.flex": 30, "leg.knee": 30}, on=across, turn=(-28, -70, -70), shift=(0, 0.02, 0))
    m.phase(1.45, A={**trunk(-0.08, 3, 4, 4, 6), "at": (0, 0.36, -64)}, turn=(-64, -88, -90))
    # tosses the body up once, until it lies well
    m.phase(1.60, A={"hips.y": -0.19})
    m.phase(1.74, A={"hips.y": -0.03}, shift=(0, 0.05, 0))


def stagger(step):
    """The steps back of a fighter who was pushed away, counted from 1."""
    return {**(SWAYS if step % 2 else mirrored(SWAYS)), "at": (0, -0.16 * step, 0)}


def far_from(name, seconds, cast, **more):
    """A move against a victim whom `shove_init2` of starts.py has pushed away."""
    return Move(name, seconds, cast=cast, **more).start(A=POISED, B=DAZED, gap=RUN_UP)


def run(m, *steps):
    """The attacker does these steps while the victim staggers back."""
    for k, step in enumerate(steps, 1):
        m.phase(0.2 * k, A=step, B=stagger(k))
    return m


def bump(m):
    """A run-up, and a blow with the belly."""
    run(m, {"at": (0, 0.5, 0), "hips.pitch": 16, "hand.x": 0.4, "hand.y": 0.1, "hand.z": 0.1})
    m.phase(0.32, A={"hips.y": -0.02, "hips.z": 0.34, "hips.pitch": 0, "free": 1, "leg.flex": -14, "leg.knee": 30}, B=stagger(2))
    # the victim has stepped back, so that there is room for the legs below the bellies
    m.phase(0.48, A={**trunk(0.1, -14, -10, -10, 4), "hips.z": 1.42, "leg.flex": -24, "leg.knee": 24, "hand.x": 0.5, "hand.y": 0.2, "hand.z": -0.1}, B={**stagger(3), "at": (0, -0.74, 0), "hips.z": 0.13}, hit={"B": 1.2}, lands={"Belly": "Spine.front"}).leap(0.32, 0.48)
    m.phase(0.64, A={"free": 0, "at": (0, 1.6, 0), "hips.z": 0.06, "hips.y": -0.12})


def over_knee(m, time, place, yaw, strength):
    """Drops to one knee, and the victim's back lands across the other thigh. The attacker's hands fly up before, so that
    no arm is in the way of a big belly."""
    kneeling = {"footL.x": 0.12, "footL.z": 0.46, "footL.yaw": 0, "footR.x": -0.16, "footR.z": -0.42, "footR.yaw": 0, "footR.pitch": 66, "footL.pitch": 0, "knee": 0.05}
    bent = {"spine.pitch": -26, "chest.pitch": -24, "leg.flex": -16, "leg.knee": 62, "leg.spread": 10, "hand.x": 0.4, "hand.y": 0.42, "hand.z": -0.06, "loose": 0.4, "nod.pitch": -24}
    for hand in ("A.L", "A.R"):
        m.let_go(hand, time)
    aside = {"hand.x": 0.52, "hand.y": 0.34, "hand.z": 0.12, "elbow": 2, "fist": 0.1}
    m.phase(time, A={**trunk(-0.5, 12, 8, 6, 20), **kneeling, **aside, "at": (*place, yaw)}, B=bent, on=("Hips.front", "Spine.back"), turn=(yaw, 92, -90), shift=(0.08, 0.06, 0.2), hit={"B": strength})
    m.phase(time + 0.14, A={"hips.y": -0.53, "chest.pitch": 14}, B={"spine.pitch": -32, "leg.knee": 40})
    return m.phase(time + 0.42, A={"hips.y": -0.5, "chest.pitch": 4}, B={"spine.pitch": -26, "leg.knee": 62}, grips={"A.L": "Chest.front", "A.R": "ThighR.front@0.5"})


# The moves ------------------------------------------------------------------------------------------------------------
def body_slam():
    """Lifts the victim across the chest, turns to the audience and slams the victim down."""
    m = Move("BodySlam", 2.3).start(B=DAZED)
    chest = ("Chest.front", "Spine.front")
    m.phase(0.32, A={**SEIZE, "at": (0, 0.3, 0)}, B=ALARMED, turn=(0, 4, 0), grips={"A.L": "Chest.back", "A.R": "ThighR.back@0.6"})
    m.phase(0.42, A={"hips.y": -0.3})
    m.phase(0.74, A={**HEAVE, "at": (0.34, 0.4, -42)}, B=HEAVED, on=chest, turn=(-42, 14, -84), shift=(0, -0.08, 0), grips={"B.L": "Neck.back"})
    m.phase(1.18, A={"hips.pitch": -9, "at": (0.75, 0.55, -80)}, B=LIMP, turn=(-80, 10, -92), shift=(0, -0.03, 0))
    m.phase(1.28, A={"hips.y": -0.03}, turn=(-84, 16, -96), shift=(0, 0, 0), grips={"B.L": None})
    m.phase(1.42, A=trunk(-0.2, 28, 10, 8, 20), turn=(-88, 60, -92), shift=(0, -0.08, 0.06), grips={"A.L": None, "A.R": None})
    m.phase(1.56, A=BOW, B={"leg.flex": 30, "hand.x": 0.55, "hand.y": 0.05, "hand.z": -0.05, "loose": 0.6}, on=ON_MAT, turn=(-90, 90, -90), shift=(0, 0, 0.55), hit={"B": 1})
    m.phase(1.74, A={"hips.y": -0.37, "hips.pitch": 50}, B=DOWN)
    m.phase(2.00, A={**HEAVY, "at": (0.6, -0.3, -50)})
    return m.home(2.3)


def choke_slam():
    """Lifts the victim by the throat with one hand, and slams the victim down."""
    m = Move("ChokeSlam", 3.1).start(B=DAZED)
    m.phase(0.40, A={"at": (0, 0.3, 0), "hips.y": -0.12, "hips.yaw": 10, "hips.pitch": 6}, B={"hips.pitch": 0, "spine.pitch": 0, "chest.pitch": 0, "headfree": 1, "nod.pitch": -10}, grips={"A.R": "Neck.front@0.1"})
    m.phase(0.80, A={"hips.y": -0.3, "hips.pitch": 14}, B={"hips.y": -0.12}, grips={"B.L": "ForearmR.top", "B.R": "ForearmR.under", "A.L": "Hips.right"})
    # both sink before the lift, which takes a third of a second and slows down at the top
    m.phase(0.92, A={"hips.y": -0.36, "hips.pitch": 18}, B={"hips.y": -0.2})
    m.phase(1.14, A={"hips.y": -0.2, "hips.pitch": 6}, B={**LIMP, "loose": 0.5, "leg.flex": 10, "leg.knee": 30}, on=("Chest.front", "Chest.front"), shift=(0, 0.12, 0.3), turn=(0, -4, 0))
    m.phase(1.42, A={**HEAVE, "hips.yaw": 6}, shift=(0, 0.5, 0.3), turn=(0, -6, 0))
    m.phase(1.70, A={"hips.y": -0.02, "head.pitch": -16}, B={"leg.flex": 20, "leg.knee": 50}, shift=(0, 0.52, 0.3), turn=(0, 4, 0))
    m.phase(1.85, A={"hips.pitch": -8}, shift=(0, 0.52, 0.3), turn=(0, 12, 0), grips={"A.L": None, "B.R": None})
    m.phase(2.12, A={**trunk(-0.42, 52, 18, 12, 24), "at": (0, 0.45, 0)}, B={"leg.flex": 40, "leg.knee": 20, "hand.x": 0.55, "hand.z": -0.05}, on=ON_MAT, turn=(0, 90, 0), shift=(0, 0, 1.25), hit={"B": 1.3}, grips={"B.L": None, "A.R": None})
    m.phase(2.38, A={"hips.y": -0.38}, B=DOWN)
    return m.home(3.1)


def press_slam():
    """Turns to the audience with the victim on the chest, lifts the victim over the head, and drops the victim."""
    m = Move("PressSlam", 5.25).start(B=DAZED)
    chest, above = ("Chest.front", "Spine.front"), ("Head.top", "Spine.back")
    m.phase(0.45, A={**SEIZE, "at": (0, 0.3, 0)}, B=ALARMED, turn=(0, 4, 0), grips={"A.L": "Chest.back", "A.R": "Hips.left"})
    m.phase(0.60, A={"hips.y": -0.34})
    # turns to the audience with the body on the chest, so that everybody sees it rise level
    m.phase(1.12, A={**HEAVE, "at": (0.3, 0.36, -44)}, B={**LIMP, "loose": 0.1, "leg.flex": 0, "leg.knee": 6, "leg.spread": 6}, on=chest, turn=(-44, 30, -84), shift=(0, -0.08, 0), grips={"B.L": "Neck.back"})
    m.phase(1.46, A={"at": (0.75, 0.6, -88)}, turn=(-88, 40, -90))
    m.phase(1.72, A=trunk(-0.2, 4, 2, 0, 0), turn=(-88, 45, -90), grips={"B.L": None})
    m.phase(1.84, A={"hips.y": -0.26}, turn=(-88, 64, -90), grips={"A.R": "Hips.back"})
    # the body passes in front of the face
    m.phase(2.10, A=trunk(-0.1, -4, -3, -4, -8), on=above, turn=(-88, 92, -90), shift=(0, -0.07, 0.42))
    m.phase(2.46, A=trunk(-0.02, -3, -3, -6, -14), turn=(-88, 88, -90), shift=(0, 0.16, 0.02))
    for time, legs in ((2.80, {}), (3.30, {"leg.flex": 10, "leg.knee": 36})):  # shows how light the body is
        m.phase(time, A={"hips.y": -0.13}, B=legs, turn=(-88, 90, -90), shift=(0, 0.13, 0.02))
        m.phase(time + 0.25, A={"hips.y": 0.0}, shift=(0, 0.2, 0.02))
    m.phase(3.75, A=trunk(-0.05, 12, 8, 6, 10), shift=(0, 0.16, 0.3), grips={"A.L": None, "A.R": None})
    m.phase(4.30, A=trunk(-0.2, 26, 12, 8, 26), B={"hand.x": 0.55, "hand.z": -0.05}, on=ON_MAT, turn=(-90, 90, -90), shift=(-0.1, 0, 0.6), kind="throw", hit={"B": 1.5})
    m.phase(4.50, B=DOWN)
    m.phase(4.80, A={**HEAVY, "at": (0.6, -0.3, -50)})
    return m.home(5.25)


def spine_buster():
    """Seizes the victim below the arms in one stride, and falls on the mat together with the victim."""
    m = Move("SpineBuster", 1.6, cast=("Oak", "Falcon")).start(B=DAZED)
    m.phase(0.24, A={**trunk(-0.34, 34, 10, 6, 4), "at": (0, 0.4, 0)}, B=ALARMED, grips={"A.L": "Hips.back", "A.R": "Spine.back"})
    m.phase(0.50, A={**HEAVE, "at": (0, 0.65, 0)}, B={**LIMP, "leg.flex": 40, "leg.knee": 60, "hand.y": 0.2}, on=("Chest.front", "Hips.front"), shift=(0, 0.02, 0), turn=(0, -14, 0))
    m.phase(0.66, A={"hips.pitch": -10}, turn=(0, 4, 0), grips={"A.L": None, "A.R": None})
    m.phase(0.90, A={**ON_KNEES, "at": (0, 0.95, 0)}, B={"hand.x": 0.55, "hand.y": 0.2}, on=ON_MAT, turn=(0, 90, 0), shift=(0, 0, 1.6), hit={"B": 1.3})
    m.phase(1.12, A=OFF_LAP, B=DOWN)
    return m.home(1.6)


def power_bomb():
    """Puts the victim's head between the knees, lifts the victim face to face, and slams the victim down."""
    m = Move("PowerBomb", 3.5, cast=("Granite", "Falcon")).start(B=DAZED)
    bend(m)
    turn_up(m, 1.32)
    sit_up(m, 1.80)
    m.phase(2.20, A={"hips.y": -0.03, "hips.pitch": -8}, turn=(0, -354, 0))
    m.phase(2.52, A={**trunk(-0.42, 56, 18, 12, 30), "at": (0, 0.35, 0)}, B={"leg.flex": 70, "leg.knee": 50, "hand.x": 0.55, "hand.y": 0.2, "hand.z": 0.25}, on=ON_MAT, turn=(0, -270, 0), shift=(0, 0, 1.3), hit={"B": 1.5}, grips={"A.L": None, "A.R": None})
    m.phase(2.85, A={"hips.y": -0.36}, B=DOWN)
    return m.home(3.5)


def back_breaker():
    """Lays the victim across the knee, pauses, and pushes the victim off."""
    m = Move("BackBreaker", 3.65, cast=("Juniper", "Comet")).start(B=DAZED)
    m.phase(0.45, A={**SEIZE, "at": (0, 0.3, 0)}, B=ALARMED, turn=(0, 4, 0), grips={"A.L": "Chest.back", "A.R": "ThighR.back@0.6"})
    m.phase(0.57, A={"hips.y": -0.3})
    m.phase(0.95, A={**HEAVE, "at": (0.34, 0.4, -42)}, B=HEAVED, on=("Chest.front", "Spine.front"), turn=(-42, 14, -84), shift=(0, -0.08, 0), grips={"B.L": "Neck.back"})
    m.phase(1.45, A={"hips.pitch": -9, "at": (0.75, 0.55, -85)}, B=LIMP, turn=(-85, 24, -92), shift=(0, -0.02, 0))
    m.let_go("B.L", 1.25)
    over_knee(m, 1.75, (0.75, 0.55), -88, 1)
    m.phase(2.52, grips={"A.L": None, "A.R": None})
    m.phase(2.75, A={**trunk(-0.4, 40, 16, 10, 30)}, B={**LIMP, "spine.pitch": 0, "chest.pitch": 0}, on=ON_MAT, turn=(-90, 90, -90), shift=(0, 0, 0.55), hit={"B": 0.4})
    m.phase(3.05, A={**HEAVY, "at": (0.6, -0.3, -50)}, B=DOWN)
    return m.home(3.65)


def clothesline():
    """Runs after the victim with a stiff arm, which hits the throat, is carried on by the swing, and roars at the victim."""
    m = run(far_from("Clothesline", 1.45, ("Polar", "Oak")), {**HEAVY, "at": (0, 0.48, 0), "hips.yaw": -36, "chest.yaw": -20, "hips.y": -0.2, "handR.x": -0.5, "handR.y": 0.1, "handR.z": -0.05, "fistR": 1})
    m.phase(0.42, A={"at": (0.1, 1.08, 0), "hips.yaw": 10, "chest.yaw": 10, "spine.yaw": 4, "hips.y": -0.08, "handR.x": -0.2, "handR.y": 0.34, "handR.z": 0.66, "handR.twist": 60}, B=stagger(2), hit={"B": 0.8}, lands={"CrookR": "Neck.front"})
    m.phase(0.54, A={"at": (0.1, 1.2, 0), "hips.yaw": 44, "handR.x": 0.2, "handR.y": 0.2, "handR.z": 0.56})
    m.phase(0.66, A={"hips.yaw": 58, "chest.yaw": 24, "hips.pitch": 26, "hips.y": -0.2, "handR.x": 0.34, "handR.y": -0.06, "handR.z": 0.36})
    m.fall(0.84, 2.45, 1.2, A={"hips.yaw": 16, "chest.yaw": 0, "hips.pitch": 12, "handR.x": -0.1, "handR.y": -0.1}, way="overturned")
    roar = {"hips.yaw": -8, "chest.yaw": 0, "hips.y": -0.04, "hips.pitch": 2, "chest.pitch": -6, "hand.x": 0.42, "hand.y": -0.04, "hand.z": 0.24, "elbow": 2, "fist": 1}
    m.phase(1.06, A=roar, B=DOWN)
    m.phase(1.22, A={"hips.y": -0.16, "hips.pitch": 20, "chest.pitch": 14, "hand.y": -0.2})
    return m.home(1.45)


def spin_kick():
    """A full turn, and the heel hits the chin."""
    m = run(far_from("SpinKick", 1.6, ("Comet", "Juniper")), {**HEAVY, "hips.yaw": 20, "chest.yaw": 10, "hips.y": -0.18, "at": (0, 0.46, 0)})
    m.phase(0.40, A={"at": (0, 0.75, -170), "hips.yaw": -20, "chest.yaw": -10, "hips.y": -0.06}, B=stagger(2))
    m.phase(0.62, A={"at": (0, 1.14, -320), "hips.yaw": -20, "hips.pitch": -34, "hips.roll": 20, "chest.pitch": 10, "hips.y": 0.0, "freeR": 1, "legR.flex": 92, "legR.spread": 20, "legR.knee": 4, "hand.x": 0.45, "hand.y": 0.05}, B=stagger(3), hit={"B": 1}, lands={"FootR": "Head.front"})
    m.phase(0.76, A={"root.yaw": -345, "legR.flex": 70, "legR.knee": 40})
    m.fall(1.06, 2.55, A={**HEAVY, "at": (0, 0.9, -360), "freeR": 0, "hips.roll": 0}, way="spun")
    m.phase(1.26, B=DOWN)
    return m.home(1.6)


def drop_kick():
    """Runs up, jumps, and kicks the chest with both soles."""
    m = run(far_from("DropKick", 2.85, ("Falcon", "Oak")), RUN[0], {**RUN[1], "at": (0, 0.6, 0)})
    m.phase(0.54, A={"hips.y": 0.02, "hips.z": 0.1, "hips.pitch": -8, "spine.pitch": 6, "chest.pitch": 4, "free": 1, "leg.flex": 50, "leg.knee": 80, "leg.spread": 4, "hand.x": 0.4, "hand.y": 0.2, "hand.z": 0.2}, B=stagger(3))
    m.phase(0.74, A={"hips.y": 0.3, "hips.z": 0.62, "hips.pitch": -78, "leg.flex": 14, "leg.knee": 4, "hand.x": 0.52, "hand.y": 0.0, "hand.z": -0.05}, B=stagger(4), hit={"B": 0.9}, lands={"FootL": "Chest.front", "FootR": "Chest.front"})
    m.fall(1.18, 3.1, 1.1, A={**DOWN, "hips.pitch": -90, "hips.y": -0.85, "hips.z": 0.2, "lie": 1}, hit={"A": 0.5}, way="hurled")
    m.leap(0.54, 0.74, 1.18).phase(1.34, B=DOWN)
    return rise(m, 1.22).home(2.85)


def running_knee():
    """Runs up, and jumps with a knee against the breastbone."""
    m = run(far_from("RunningKnee", 1.65, ("Juniper", "Comet")), *RUN)
    m.phase(0.52, A={"hips.y": -0.02, "hips.z": 0.24, "hips.pitch": 6, "free": 1, "legR.flex": 50, "legR.knee": 80, "legR.spread": 2, "legL.flex": -16, "legL.knee": 20, "hand.y": 0.2, "hand.z": 0.4, "fist": 0.3}, B=stagger(3))
    m.phase(0.7, A={"hips.y": 0.2, "hips.z": 0.86, "hips.pitch": -14, "hips.yaw": 10, "legR.flex": 100, "legR.knee": 112, "legL.flex": -10, "legL.knee": 40, "hand.y": 0.0, "hand.z": 0.3}, B=stagger(4), hit={"B": 1}, lands={"ShinR": "Head.front"})
    m.phase(0.84, A={"hips.y": 0.04, "hips.z": 0.9, "legR.flex": 84, "legR.knee": 116, "legL.flex": 0, "legL.knee": 20})
    m.fall(1.1, 2.8, way="bounced", A={**HEAVY, "at": (0, 1.25, 0), "free": 0, "hips.y": -0.24, "hips.pitch": 20})
    m.leap(0.52, 0.7).phase(1.3, A={"hips.y": -0.04, "hips.pitch": -2, "chest.pitch": -8, "hand.x": 0.4, "hand.y": 0.3, "hand.z": 0.2, "elbow": 2, "fist": 1}, B=DOWN)
    m.phase(1.46, A={"hips.y": -0.16, "chest.pitch": 10, "hand.y": -0.05})
    return m.home(1.65)


def headbutt():
    """Takes the victim's head in both hands, and strikes it with the forehead."""
    m = Move("Headbutt", 1.7, cast=("Granite", "Oak")).start(B=DAZED)
    m.phase(0.18, A={"at": (0, 0.42, 0), "hand.y": 0.3, "hand.z": 0.5, "fist": 0.2}, B={"hips.pitch": 2, "spine.pitch": 4, "chest.pitch": 4, "headfree": 0, "head.pitch": 0}, grips={"A.L": "Head.right", "A.R": "Head.left", "B.L": "Hips.right", "B.R": "Hips.left"})
    m.phase(0.48, A={"hips.z": 0.02, "hips.pitch": -2, "spine.pitch": -6, "chest.pitch": -6, "head.pitch": -36, "hips.y": -0.08})
    m.phase(0.66, A={"hips.pitch": 30, "spine.pitch": 12, "chest.pitch": 8, "head.pitch": 44, "hips.y": -0.03, "hips.z": 0.08}, B={"head.pitch": -6}, hit={"B": 1.2}, lands={"Head": "Head.front"})
    m.phase(0.82, A={"hips.pitch": 18, "head.pitch": 20, "hips.z": 0.04, "hand.x": 0.3, "hand.y": 0.1, "hand.z": 0.34}, grips={"A.L": None, "A.R": None, "B.L": None, "B.R": None}, B={"hips.z": -0.14, "hips.pitch": -10, "chest.pitch": -10, "headfree": 1})
    m.fall(1.16, 1.8, A=HEAVY, way="felled")
    m.phase(1.34, B=DOWN)
    return m.home(1.7)


def hand_over():
    """Holds the victim by the neck until the partner's boot arrives, and leaves."""
    m = Move("HandOver", 2.8, cast=("Titan", "Oak")).start(B=DAZED)
    m.phase(0.35, A={**HEAVY, "at": (0.05, 0.2, 0), "handR.y": 0.34, "handR.z": 0.5, "fist": 0.3}, grips={"A.R": "Neck.back"})
    m.phase(0.70, A={"hips.y": -0.2, "hips.pitch": 16, "chest.yaw": -12}, B={"hips.pitch": 36, "hips.y": -0.14, "hips.z": -0.1})
    m.phase(0.95, A={"hips.yaw": -30, "at": (-0.4, -0.1, 0), "head.yaw": 24, "handR.x": -0.3, "handR.y": 0.2, "handR.z": 0.25}, B={"hips.pitch": 20}, grips={"A.R": None})
    m.phase(1.25, A={"hips.yaw": -40, "at": (-0.65, -0.3, -25)}, B={"headfree": 1}, hit={"B": 1.4})
    m.fall(1.65, 2.1, 1.2, A={**HEAVY, "at": (-0.7, -0.45, -40)}, way="folded")
    m.phase(1.95, A={"at": (-0.7, -0.9, -30), "handR.x": -0.5, "handR.y": 0.3}, B=DOWN)
    m.phase(2.35, A={"at": (-0.7, -1.5, -15)})
    return m.leave(2.8, -0.75, -2.1)


def belly_bump():
    """A jump with the belly against the chest."""
    m = far_from("BellyBump", 1.5, ("Baker", "Oak"))
    bump(m)
    m.fall(0.9, 2.85, 1.2, A={**trunk(-0.02, -8, -6, -6, 0), "hand.x": 0.26, "hand.y": -0.2, "hand.z": 0.22, "fist": 0.1}, way="bounced")
    m.phase(1.1, B=DOWN)
    return m.home(1.5)


def bear_hug():
    """Squeezes the victim, who pushes the attacker's head away until all strength is gone, then falls on top."""
    m = Move("BearHug", 3.75, cast=("Polar", "Falcon")).start(B=DAZED)
    m.phase(0.40, A={**trunk(-0.28, 24, 8, 6, 4), "at": (0, 0.45, 0)}, B=ALARMED, grips={"A.L": "Spine.back", "A.R": "Spine.back"})
    m.phase(0.50, A={"hips.y": -0.34}, B={"hips.y": -0.18})
    m.phase(0.94, A=trunk(-0.05, -8, -4, -2, 10), B={**LIMP, "leg.flex": 6, "leg.knee": 20, "hand.x": 0.3, "hand.y": 0.1, "hand.z": 0.3, "nod.pitch": -10}, on=("Chest.front", "Spine.front"), shift=(0, 0.04, 0), turn=(0, -4, 0))
    m.phase(1.02, A={"head.pitch": -6}, B={"loose": 0}, grips={"B.L": "ArmR.top@0.3", "B.R": "Head.chin"})
    for k in range(3):  # once to each side
        m.phase(1.10 + 0.45 * k, A={"hips.yaw": (14, -14, 10)[k], "chest.pitch": 8, "hips.y": -0.1, "head.pitch": 6}, B={"spine.pitch": -16, "chest.pitch": -14, "legL.flex": (34, 4, 18)[k], "legR.flex": (4, 34, 18)[k]}, turn=((14, -14, 10)[k], 10, 0))
        m.phase(1.32 + 0.45 * k, A={"chest.pitch": 0, "hips.y": -0.05, "head.pitch": -14}, B={"spine.pitch": -6, "chest.pitch": -4, "leg.flex": 4})
        if k == 1:
            m.phase(1.86, B={"loose": 0.6, "hand.x": 0.5, "hand.y": -0.1, "hand.z": 0.1, "nod.pitch": -24}, grips={"B.L": None, "B.R": None})
    m.phase(2.50, A={"hips.yaw": 0, "hips.pitch": -12, "hips.y": -0.02, "head.pitch": 10}, turn=(0, 6, 0), grips={"A.L": None, "A.R": None})
    m.phase(2.78, A={**ON_KNEES, "at": (0, 0.7, 0)}, B={"leg.flex": 30, "hand.x": 0.55, "hand.y": 0.2, "hand.z": 0.1, "loose": 0.6, "spine.pitch": 0, "chest.pitch": 0}, on=ON_MAT, turn=(0, 90, 0), shift=(0, 0, 1.5), hit={"B": 1.4})
    m.phase(3.05, A={**OFF_LAP, "at": (0, 0.6, 0)}, B=DOWN)
    return m.home(3.75)


def airplane_spin():
    """Carries the victim across the shoulders, and spins several times."""
    m = Move("AirplaneSpin", 6.0, cast=("Polar", "Falcon")).start(B=DAZED)
    shoulder(m)
    start, steps = 1.7, 12
    for k in range(steps):  # a quarter turn each, faster and faster, then slower
        start += (0.34, 0.28, 0.22, 0.18)[min(k, steps - 1 - k, 3)]
        m.phase(start, A={"at": (0, 0.35, -90 * (k + 1)), "hips.y": -0.08}, B={"leg.flex": 12, "hand.x": 0.5, "hand.y": 0.25}, turn=(-90 * (k + 1), -88, -90), shift=(0, 0.02, 0))
    m.phase(start + 0.14, A=trunk(-0.16, 10, 4, 4, 4))
    m.phase(start + 0.30, A={**trunk(-0.02, 8, 4, 2, 0), "hand.y": 0.5, "hand.z": 0.2}, turn=(-90 * steps, -60, -90), shift=(0, 0.3, 0.2), grips={"A.L": None, "A.R": None})
    m.phase(start + 0.70, A={**trunk(-0.2, 34, 12, 8, 24)}, B={"hand.x": 0.55, "leg.flex": 20}, on=ON_MAT, turn=(-90 * steps - 90, 90, -90), shift=(0, 0, 1.4), hit={"B": 1.5})
    m.phase(start + 1.00, A={"hips.y": -0.14}, B=DOWN)
    return m.home(5.9)


def cross_body():
    """Leaps sideways against the victim's chest. The two clutch each other, and fall in one piece."""
    m = run(far_from("CrossBody", 2.85, ("Falcon", "Oak"), lead="B"), *RUN)
    chests = ("Chest.front", "Spine.front")
    m.phase(0.52, A={"hips.y": 0.0, "hips.z": 0.24, "hips.roll": 20, "hips.pitch": 10, "free": 1, "headfree": 1, "leg.flex": 6, "leg.knee": 40, "hand.x": 0.4, "hand.y": 0.2, "hand.z": 0.36, "fist": 0.1}, B=stagger(3))
    m.phase(0.76, A={**LIMP, "loose": 0.1, "hips.roll": 82, "hips.pitch": 10, "spine.pitch": -4, "chest.pitch": -8, "nod.pitch": -44, "leg.flex": 6, "leg.knee": 16}, B={**stagger(4), "hand.x": 0.3, "hand.y": 0.1, "hand.z": 0.5},
            on=chests, shift=(0.03, -0.01, 0), kind="throw", hit={"B": 1}, grips={"A.L": "Neck.back", "A.R": "Spine.back", "B.L": "Spine.back", "B.R": "Chest.back"})
    m.phase(1.18, A={"hips.pitch": 88, "spine.pitch": -10, "chest.pitch": -14, "nod.pitch": -50, "legL.flex": -6, "legL.knee": 34, "legR.flex": 16, "legR.knee": 20, "handL.x": 0.34, "handR.x": -0.42, "hand.y": 0.12, "hand.z": 0.4}, B={**FLAT, "hips.pitch": -96, "hips.y": -0.8, "hips.z": -0.85, "legL.flex": 76, "legL.knee": 34, "legR.flex": 54, "legR.knee": 50}, hit={"B": 1.2, "A": 0.3}, grips={"A.L": None, "A.R": None})
    m.leap(0.76, 1.18, who="B").event(1.18, "OnLand", "B", 1.2).phase(1.36, B={**DOWN, "nod.yaw": 52, "hips.pitch": -90, "hips.y": -0.85, "hips.z": -0.85, "lie": 1}, grips={"B.L": None, "B.R": None})
    m.phase(1.55, A={"at": (0.86, 3.2, 0), "spine.pitch": -20, "chest.pitch": -22, "handL.x": 0.22, "handR.x": -0.36, "hand.y": -0.05, "hand.z": 0.54, "legL.flex": 0, "legL.knee": 8, "legR.flex": 24, "legR.knee": 50})
    m.phase(1.86, grips={"A.L": "Chest.front", "A.R": "Spine.front"})
    for hand in ("A.L", "A.R"):
        m.let_go(hand, 1.98)
    # on both knees beside the victim, up over the front foot, and back over the victim's leg
    m.phase(2.24, A={**trunk(-0.5, 60, 8, 4, 20), "free": 0, "headfree": 0, "loose": 0, "hips.roll": 0, "hips.z": -0.1, "at": (0.86, 3.2, -90), "footL.x": 0.2, "footL.z": 0.2, "footL.yaw": 8, "footR.x": -0.2, "footR.z": -0.5, "footR.yaw": -8, "footR.pitch": 60, "hand.x": 0.24, "hand.y": -0.3, "hand.z": 0.36}, on=None, grips={"A.L": None, "A.R": None})
    m.phase(2.44, A={**CROUCH, "at": (0.8, 2.75, -70), "footR.pitch": 0})
    m.phase(2.64, A={**HEAVY, "at": (0.44, 2.0, -34), "hips.y": -0.2})
    return m.home(2.85)


# Legs on which the attacker lies: they can only twitch
PRESSED = expand({"leg.flex": 3, "leg.knee": 6, "leg.spread": 10})


def splash(m, leaves, lands, ahead, strength):
    """Turns over once in the air, lies flat before the landing on the victim, who folds up below, and goes limp."""
    span = lands - leaves
    m.phase(leaves + 0.16 * span, A={**LIMP, "loose": 0.1, "hips.pitch": 76, "leg.flex": 30, "leg.knee": 40, "hand.x": 0.2, "hand.y": 0.2, "hand.z": 0.3, "foot.pitch": 0})
    m.phase(leaves + 0.46 * span, A={"hips.pitch": 256, "leg.flex": 100, "leg.knee": 110, "foot.y": 0})
    m.phase(leaves + 0.78 * span, A={"hips.pitch": 424, "leg.flex": 16, "leg.knee": 40, "hand.x": 0.56, "hand.y": 0.24, "hand.z": 0.1})
    m.phase(lands, A={"hips.y": -0.55, "hips.z": ahead, "hips.pitch": 450, "leg.flex": 2, "leg.knee": 14, "leg.spread": 20, "hand.x": 0.5, "hand.y": 0.3}, B=PRESSED, hit={"B": strength, "A": 0.5}).leap(leaves, lands)
    m.phase(lands + 0.12, A={"loose": 0.4, "spine.pitch": 6, "leg.flex": 22}, B={"leg.flex": 10, "leg.knee": 16, "nod.pitch": 34, "hand.x": 0.46, "hand.y": 0.1, "hand.z": 0.36})
    return m.phase(lands + 0.34, A={"spine.pitch": 0, "leg.flex": 26, "leg.knee": 6}, B={**DOWN, **PRESSED})


def sky_splash():
    """Kicks the legs away, claps overhead, turns over once in the air and lands flat on the victim."""
    m = Move("SkySplash", 4.55, cast=("Falcon", "Oak")).start(B=DAZED)
    m.phase(0.20, A={"at": (0, 0.54, 0), "hips.yaw": -22, "hips.x": 0.1, "hips.y": -0.12})
    m.phase(0.40, A={"hips.yaw": 40, "hips.x": 0.12, "hips.pitch": -16, "freeR": 1, "legR.flex": 80, "legR.spread": 8, "legR.knee": 8}, B={"headfree": 1}, hit={"B": 1}, lands={"FootR": "Spine.front"})
    m.fall(0.78, 1.75, A={**HEAVY, "freeR": 0})
    m.phase(1.10, B=DOWN)
    m.phase(1.50, A={**trunk(0, -2, -6, -8, -20), "hand.x": 0.42, "hand.y": 0.6, "hand.z": 0.1, "elbow": 1.5, "fist": 0}, B=STIRS)
    for time, apart in ((1.64, 0), (1.78, 1), (1.92, 0), (2.06, 1)):
        m.phase(time, A={"hand.x": 0.08 + 0.36 * apart, "hand.y": 0.68 - 0.08 * apart, "hand.twist": -60, "hips.y": -0.06 * apart})
    m.phase(2.35, B=DOWN, A={**CROUCH, "at": (0, 0.1, 0), "hips.y": -0.4, "hand.x": 0.3, "hand.y": -0.3, "hand.z": -0.1})
    m.phase(2.50, A={"hips.y": 0.0, "hips.z": 0.12, "free": 1, "headfree": 1, "leg.flex": 0, "leg.knee": 16})
    splash(m, 2.50, 3.36, 1.6, 1.2)
    m.phase(4.05, A={**CROUCH, "hips.pitch": 400, "free": 0, "headfree": 0, "loose": 0, "hips.y": -0.5, "at": (0, 0.45, 0)}, B=DOWN)
    return m.home(4.55, A={**HEAVY, "hips.pitch": 369})


def double_bomb():
    """Two power bombs: keeps hold of the victim after the first, and pulls the victim up again."""
    m = Move("DoubleBomb", 5.6, cast=("Granite", "Falcon")).start(B=DAZED)
    bend(m)
    turn_up(m, 1.32)
    for lift, strength in ((1.35, 1.2), (3.35, 1.7)):
        if lift > 2:
            m.phase(lift, A=trunk(-0.12, 6, 4, 2, -8), B={**LIMP, "leg.flex": 40, "leg.knee": 30, "loose": 0.5}, on=("Chest.front", "Spine.front"), shift=(0, 0.1, 0.12), turn=(0, -350, 0))
        sit_up(m, lift + 0.45)
        m.phase(lift + 0.85, A={"hips.y": -0.03, "hips.pitch": -8}, turn=(0, -354, 0))
        m.phase(lift + 1.20, A={**trunk(-0.42, 56, 18, 12, 30), "at": (0, 0.35, 0)}, B={"leg.flex": 70, "leg.knee": 50, "hand.x": 0.55, "hand.y": 0.2, "hand.z": 0.25}, on=ON_MAT, turn=(0, -270, 0), shift=(0, 0, 1.3), hit={"B": strength})
        m.phase(lift + 1.50, A={"hips.y": -0.38})
    m.phase(4.95, B=DOWN, grips={"A.L": None, "A.R": None})
    m.phase(5.20, A={**trunk(0, 0, -8, -12, -12), "hand.x": 0.36, "hand.y": 0.68, "hand.z": 0.1, "elbow": 1.6, "fist": 1})
    return m.home(5.6)


def elbow_drop():
    """Fells the victim with both hands, shows the elbow to the audience, and drops it on the breastbone."""
    m = Move("ElbowDrop", 3.3, cast=("Baker", "Oak")).start(B=DAZED)
    palms = {"hand.x": 0.16, "hand.bend": -50, "fist": 0}
    m.phase(0.22, A={**palms, "at": (0, 0.3, 0), "hips.y": -0.26, "hips.z": -0.1, "hips.pitch": 4, "chest.pitch": -4, "hand.y": 0.06, "hand.z": 0.2, "elbow": 1.6}, B=REELS)
    # the legs push, and the arms stay out while the victim flies
    m.phase(0.40, A={**palms, "hips.y": -0.14, "hips.z": 0.18, "hips.pitch": 30, "chest.pitch": 10, "hand.y": 0.16, "hand.z": 0.66, "elbow": 1}, B={**TOTTERS, "hips.z": -0.04, "hips.pitch": 0, "headfree": 1}, hit={"B": 0.8}, lands={"HandL": "Chest.front", "HandR": "Chest.front"})
    m.phase(0.54, A={"hips.pitch": 20, "hand.y": 0.3, "hand.z": 0.68})
    m.fall(0.84, 1.75, A={**trunk(-0.05, 0, 0, 0, 10), "hand.x": 0.06, "hand.y": 0.05, "hand.z": 0.34, "hand.bend": 0, "hand.twist": 60}, way="hurled")
    m.phase(1.22, A={**trunk(-0.02, -4, -4, -6, 10), "at": (0.4, 0.8, -20), "handR.x": -0.2, "handR.y": 0.6, "handR.z": 0.1, "handL.x": 0.3, "handL.y": -0.1, "elbow": 1.5, "fist": 1}, B=DOWN)
    m.phase(1.60, A={"at": (0.8, 2.1, 0), "hips.y": -0.12}, B=STIRS)
    # falls on the right side, with the upper arm pointing down
    m.phase(1.70, A={"hips.y": 0.03, "hips.roll": 4, "free": 1, "headfree": 1, "leg.flex": 4, "leg.knee": 20}).phase(1.92, B=DOWN, A={"hips.roll": 18, "leg.flex": 30, "leg.knee": 70})
    m.phase(2.28, A={"hips.x": -0.14, "hips.y": -0.58, "hips.roll": 70, "spine.pitch": 8, "nod.roll": -24, "legL.flex": 40, "legL.knee": 30, "legR.flex": 10, "legR.knee": 40, "handR.x": -0.2, "handR.y": 0.3, "handR.z": 0.12, "elbowR": 4, "handL.x": 0.4, "handL.y": 0.2, "handL.z": 0.1},
            hit={"B": 1.2, "A": 0.3}, lands={"ElbowR": "Chest.front"}).leap(1.70, 2.28)
    # hips and legs drop to the mat beside the victim, on whom the chest rests
    m.phase(2.38, A={"hips.y": -0.77, "hips.roll": 62, "legL.flex": 34, "legL.knee": 50, "legR.flex": 16, "legR.knee": 30})
    m.phase(2.62, A={"hips.y": -0.78, "hips.roll": 60})
    m.phase(2.88, A={"at": (0.74, 1.6, -25), "hips.y": -0.54, "hips.roll": 20, "hips.pitch": 20, "legL.flex": 70, "legL.knee": 90, "legR.flex": 30, "legR.knee": 90})
    m.phase(3.08, A={**HEAVY, "free": 0, "headfree": 0, "hips.roll": 0, "hips.y": -0.4, "hips.pitch": 30, "at": (0.5, 1.0, -50)})
    return m.home(3.3)


def giant_swing():
    """Dives at the victim's knees, pulls them away, takes both feet, and spins. The attacker leans against the pull, with
    the weight behind the feet."""
    m = Move("GiantSwing", 7.1, cast=("Baker", "Oak")).start(B=DAZED)
    m.phase(0.34, A={**trunk(-0.44, 54, 14, 6, -4), "at": (0, 0.5, 0), "hips.x": -0.16, "hips.yaw": 8},
            B={"hips.pitch": 0, "spine.pitch": 4, "chest.pitch": 0, "headfree": 1, "nod.pitch": -10, "hand.x": 0.3, "hand.y": 0.0, "hand.z": 0.4}, grips={"A.L": "ThighR.back@0.85", "A.R": "ThighL.back@0.85"})
    m.phase(0.50, A={"hips.z": 0.08}, B={"hips.pitch": 10, "hips.z": -0.1}, hit={"B": 0.8})
    # the knees give way over the feet, so that the victim sits down before the back falls on the mat
    m.phase(0.71, A={**trunk(-0.44, 50, 12, 6, 0), "at": (0, 0.66, 0)}, B={"loose": 0, "hips.pitch": 0, "spine.pitch": 14, "chest.pitch": 10, "headfree": 1, "nod.pitch": 20, **CATCHING}, on=("mat", "Hips.back"), turn=(0, 22, 0), shift=(0, 0.44, 1.42), kind="throw")
    m.phase(0.84, B={**LIMP, "loose": 0, "leg.flex": 62, "leg.knee": 60, "spine.pitch": 16, "chest.pitch": 12, "nod.pitch": 26, **CATCHING}, turn=(0, 50, 0), shift=(0, 0.02, LYING), kind="throw").event(0.92, "OnLand", "B", 1.2)
    m.phase(0.92, A={**trunk(-0.4, 54, 16, 8, 10), "at": (0, 0.66, 0)}, B={**LIMP, "loose": 0, "leg.flex": 50, "leg.knee": 50, "leg.spread": 16, "hand.x": 0.62, "hand.y": 0.02, "hand.z": -0.1}, on=ON_MAT, turn=(0, 90, 0), shift=(0, 0, 1.6), kind="carry", hit={"B": 1.0})
    m.phase(1.26, A={**BOW, "at": (0, 0.45, 0), "hand.z": 0.66}, B={**FLAT, "leg.flex": 20, "leg.knee": 10, "leg.spread": 8, "loose": 0.02}, grips={"A.L": "ShinR.back@0.8", "A.R": "ShinL.back@0.8"})
    # clamps both legs under the arms, so that the boots come out beside the ribs
    m.phase(1.52, A={**trunk(-0.4, 30, 12, 8, 24), "at": (0, 0.62, 0)}, B={"leg.flex": 40, "leg.spread": 14}, grips={"A.L": "ShinR.right@0.4", "A.R": "ShinL.left@0.4"})
    held = ("Hips.front", "Hips.back")
    m.phase(1.95, A={**trunk(-0.2, -4, 4, 4, 10), "at": (0, 0.45, 0)}, B={"leg.flex": 8, "leg.knee": 6, "leg.spread": 11, "hand.x": 0.4, "hand.y": 0.5}, on=held, shift=(0, 0.02, 0.72), turn=(0, 76, 0))
    start, steps = 1.95, 12
    for k in range(steps):  # a quarter turn each; the faster, the higher the fighter flies
        start += (0.42, 0.36, 0.32, 0.29)[min(k, 3)]
        m.phase(start, A={"at": (0, 0.45, -90 * (k + 1)), "hips.pitch": -22, "hips.y": -0.18}, shift=(0, min(0.02 + 0.05 * k, 0.22), 0.72), turn=(-90 * (k + 1), 84, 0))
    m.phase(start + 0.45, A={"hips.pitch": 10, "hips.y": -0.16}, B={"leg.flex": 20, "hand.x": 0.5, "hand.y": 0.3}, on=ON_MAT, turn=(-90 * steps, 90, 0), shift=(0, 0, 2.3), kind="throw", hit={"B": 1.5}, grips={"A.L": None, "A.R": None})
    m.phase(start + 0.72, A={"hips.x": 0.06, "hips.roll": 8, "hand.x": 0.4}, B=DOWN)
    m.phase(start + 0.95, A={"hips.x": -0.06, "hips.roll": -8})
    return m.home(7.1)


def rising_knee():
    """Pulls the victim's head down, jumps with a knee against it, and wipes the hands."""
    m = Move("RisingKnee", 1.4, cast=("Comet", "Juniper")).start(B=DAZED)
    m.phase(0.22, A={"at": (0, 0.35, 0), "hips.y": -0.24, "hips.pitch": 10, "hand.z": 0.5, "fist": 0.2}, B={"hips.z": -0.08}, grips={"A.L": "Neck.right", "A.R": "Neck.left"})
    m.phase(0.36, A={"hips.y": -0.02, "hips.pitch": 0, "footL.pitch": 40, "freeR": 1, "legR.flex": 50, "legR.knee": 90}, B={"hips.pitch": 20, "spine.pitch": 10})
    m.phase(0.46, A={"hips.pitch": -8, "chest.pitch": 10, "freeL": 1, "legR.flex": 112, "legR.knee": 118, "legL.flex": -4, "legL.knee": 24, "hand.y": 0.05}, B={"hips.pitch": 30, "spine.pitch": 16, "headfree": 1}, hit={"B": 1.1}, lands={"ShinR": "Head.front"}, grips={"A.L": None, "A.R": None})
    m.phase(0.66, A={**HEAVY, "at": (0, 0.35, 0), "free": 0, "hips.y": -0.12}).leap(0.36, 0.66)
    m.fall(0.84, 1.75, A={"hips.y": -0.24}, B={"hips.pitch": 6, "spine.pitch": 10, "chest.pitch": 8, "nod.pitch": 12}, way="toppled")
    wiped = {**trunk(-0.06, 4, 2, 2, 4), "hips.yaw": -26, "head.yaw": -50, "elbow": 1.2, "fist": 0}
    m.phase(0.98, A={**wiped, "handL.x": 0.06, "handL.y": 0.12, "handL.z": 0.34, "handR.x": -0.04, "handR.y": -0.06, "handR.z": 0.34})
    m.phase(1.10, A={"handL.y": -0.08, "handR.y": 0.12}, B=DOWN)
    m.phase(1.22, A={"handL.x": 0.3, "handR.x": -0.3, "handL.y": 0.04, "handR.y": 0.04})
    return m.home(1.4)


def side_slam():
    """Lifts the victim up to the chest, stops there, and drives the victim down with the whole weight."""
    m = Move("SideSlam", 2.45, cast=("Oak", "Falcon")).start(B=DAZED)
    m.phase(0.30, A={"at": (0.28, 0.65, 0), "hips.y": -0.2}, B=ALARMED, grips={"A.L": "Chest.right@0.2"})
    m.phase(0.50, A={**trunk(-0.34, 22, 8, 4, 6)}, grips={"A.R": "Hips.back"})
    m.phase(0.88, A={**HEAVE, "chest.yaw": -25}, B={**LIMP, "leg.flex": 62, "leg.knee": 40}, on=("Chest.front", "Chest.right"), shift=(-0.32, 0.06, 0.24), turn=(0, 50, 0))
    m.phase(1.25, A={"hips.pitch": -14, "hips.y": 0.0}, B={"leg.flex": 44}, turn=(0, 66, 0), shift=(-0.32, 0.1, 0.24))
    m.phase(1.48, A={**ON_KNEES, "chest.yaw": -14, "handR.x": -0.4, "handR.z": 0.34}, B={"leg.flex": 26, "hand.x": 0.6, "hand.y": 0.1, "hand.z": -0.06}, on=ON_MAT, turn=(0, 90, 0), shift=(0, 0, 1.5), hit={"B": 1.6}, grips={"A.L": None, "A.R": None})
    m.phase(1.74, A=OFF_LAP, B=DOWN)
    m.phase(2.05, A={**HEAVY, "at": (0.25, 0.35, -10)})
    return m.home(2.45)


def drill():
    """A series: left, right, body, boot. Then a salute."""
    m = Move("Drill", 4.5, cast=("Oak", "Falcon")).start(B=DAZED)
    for time, side, way in ((0.30, "L", 1), (0.62, "R", -1), (0.94, "L", 1)):
        other = "R" if side == "L" else "L"
        m.phase(time, A={"at": (0, 0.14 + 0.14 * time, 0), "hips.yaw": -26 * way, "chest.yaw": -20 * way, "chest.pitch": 8, f"hand{other}.z": 0.22, f"hand{other}.y": 0.24, f"aim{other}": 0, **fist(side, 0.03 * way, 0.28, 0.74)},
                B={"at": (0, -0.08 - 0.12 * time, 0), "headfree": 1, "hips.pitch": -4, "nod.yaw": 30 * way}, hit={"B": 0.8}, lands={"Hand" + side: "Head.front"})
        m.phase(time + 0.12, A={f"hand{side}.z": 0.3}, B={"nod.yaw": 10 * way})
    m.phase(1.50, A={**HEAVY, "aim": 0, "at": (0, 0.45, 0), "hips.y": -0.26, "hips.yaw": -30, "handR.z": 0.0, "handR.y": -0.05})
    m.phase(1.70, A={"hips.yaw": 24, "chest.yaw": 16, **fist("R", 0.02, 0.02, 0.66)}, B={"hips.pitch": 40, "spine.pitch": 16, "hips.z": -0.12, "hand.z": 0.3, "hand.y": -0.2}, hit={"B": 1}, lands={"HandR": "Spine.front"})
    # holds the belly, reels to one side, and gropes for the attacker
    m.phase(1.95, B={"hips.x": 0.1, "hips.roll": -12, "hand.x": 0.08, "hand.y": -0.24, "hand.z": 0.3})
    m.phase(2.20, A={**HEAVY, "at": (0, 0.2, 0)}, B={"hips.pitch": 26, "hips.z": 0, "hips.x": -0.1, "hips.roll": 12, "nod.pitch": 4, "nod.yaw": -20})
    m.phase(2.45, B={"hips.pitch": 10, "hips.x": 0.06, "hips.roll": -6, "nod.pitch": -14, "nod.yaw": 10, "hand.x": 0.16, "hand.y": 0.18, "hand.z": 0.5, "fist": 0})
    m.phase(2.55, A={"hips.y": -0.16, "hips.pitch": 12})
    m.phase(2.85, A={"hips.y": 0.0, "hips.z": 0.16, "hips.pitch": -30, "hips.yaw": 6, "hips.x": 0.06, "chest.pitch": 16, "freeR": 1, "legR.flex": 80, "legR.knee": 2, "hand.x": 0.4, "hand.y": 0.1, "hand.z": 0.12}, B={"hips.pitch": 4, "hips.x": 0, "hips.roll": 0, "nod.yaw": 0, "hand.x": 0.4, "hand.y": 0}, hit={"B": 1.4}, lands={"FootR": "Chest.front"})
    m.fall(3.25, 2.2, 1.3, A={**HEAVY, "at": (0, 0.4, 0), "freeR": 0}, way="folded")
    m.phase(3.48, B=DOWN)
    m.phase(3.64, A={**trunk(0, 0, -4, -6, -4), "footL.x": 0.09, "footR.x": -0.09, "footL.z": 0.42, "footR.z": 0.42, "footL.yaw": 10, "footR.yaw": -10, "knee": 0, "hand.x": 0.26, "hand.y": -0.3, "hand.z": 0.04, "fist": 0.3})
    m.phase(3.84, A={"handR.x": -0.16, "handR.y": 0.4, "handR.z": 0.14, "elbowR": 3, "fistR": 0, "handR.twist": 40})
    m.phase(4.14, A={"hips.y": 0.005})
    return m.home(4.5)


def windmill():
    """Winds up the victim's arm, swings the victim round by it once, and ends with a back breaker over the knee."""
    m = Move("Windmill", 5.8, cast=("Juniper", "Comet")).start(B=DAZED)
    m.phase(0.35, A={"at": (0, 0.35, 0), "hips.y": -0.2, "hips.pitch": 6}, B={"hips.z": -0.1, "handR.y": -0.05, "handR.z": 0.46}, grips={"A.L": "ForearmR.top@0.8", "A.R": "ForearmR.under@0.6"})
    # onto tiptoe, into a deep bow, and up again
    m.phase(0.62, A={**trunk(-0.02, -4, -2, -4, -8), "hips.x": 0.05}, B={**trunk(-0.04, 0, 0, -2), "hips.z": -0.1, "hips.roll": 12, "foot.pitch": 36, "headfree": 1, "nod.pitch": -14, "handR.x": -0.2, "handR.y": 0.56, "handR.z": 0.24, "handL.x": 0.52, "handL.y": 0.16, "handL.z": 0.2})
    m.phase(0.90, A={**trunk(-0.3, 30, 12, 8, 10), "hips.x": -0.04}, B={**trunk(-0.32, 50, 16, 10), "hips.z": -0.2, "hips.roll": 16, "foot.pitch": 0, "nod.pitch": 10, "handR.x": -0.26, "handR.y": 0.3, "handR.z": 0.4, "handL.y": -0.1, "handL.z": 0.4})
    m.phase(1.14, A={**trunk(-0.1, 0, 0, -2, 0), "hips.yaw": -24, "chest.yaw": -16, "hips.x": 0}, B={**trunk(-0.12, 10, 6, 2), "hips.z": -0.12, "hips.roll": 0, "nod.pitch": 0, "handR.y": 0.4, "handR.z": 0.42, "handL.x": 0.4, "handL.y": -0.1, "handL.z": 0.3})
    m.phase(1.40, A={"hips.yaw": 10, "chest.yaw": 10, "freeR": 1, "legR.flex": 80, "legR.knee": 30, "hips.pitch": -12, "hips.x": 0.08}, B={"hips.pitch": 44, "hips.z": -0.1}, hit={"B": 1}, lands={"FootR": "Spine.front"})
    m.phase(1.75, A={**HEAVY, "freeR": 0}, B={"hips.pitch": 20, "hips.z": 0}, grips={"A.L": None, "A.R": None})
    m.phase(2.15, A={**SEIZE, "at": (0, 0.35, 0)}, B=ALARMED, turn=(0, 4, 0), grips={"A.L": "Chest.back", "A.R": "Hips.left"})
    m.phase(2.55, A={**HEAVE, "at": (0.06, 0.35, -42)}, B=HEAVED, on=("Chest.front", "Spine.front"), turn=(-42, 14, -84), shift=(0, -0.08, 0), grips={"B.L": "Neck.back"})
    for k in range(5):
        m.phase(2.90 + 0.26 * k, A={"at": (0.15 * (k + 1), 0.35 + 0.05 * k, -89 * (k + 1)), "hips.pitch": -8}, B=LIMP, turn=(-89 * (k + 1), 14, -90))
    m.let_go("B.L", 4.13)
    over_knee(m, 4.22, (0.75, 0.55), -448, 1.3)
    m.phase(4.85, A={**trunk(-0.4, 40, 16, 10, 30)}, B={**LIMP, "spine.pitch": 0, "chest.pitch": 0}, on=ON_MAT, turn=(-450, 90, -90), shift=(0, 0, 0.55), hit={"B": 0.4}, grips={"A.L": None, "A.R": None})
    m.phase(5.15, A={**HEAVY, "at": (0.6, -0.3, -410)}, B=DOWN)
    return m.home(5.7)


def meteor():
    """Two kicks in one spin, a bow, and a somersault onto the victim."""
    m = run(far_from("Meteor", 5.15, ("Comet", "Juniper")), {**HEAVY, "at": (0, 0.42, 0)})
    for turns, time in ((1, 0.08), (2, 0.75)):
        yaw = -360 * turns
        m.phase(time + 0.32, A={"at": (0, 0.45 + 0.25 * turns, yaw + 180), "hips.yaw": -20, "hips.pitch": 4, "hips.y": -0.1, "freeR": 0, "hips.roll": 0}, B=stagger(2 * turns))
        m.phase(time + 0.57, A={"at": (0, 0.7 + 0.28 * turns, yaw + 40), "hips.pitch": -34, "hips.roll": 20, "chest.pitch": 10, "hips.y": 0, "freeR": 1, "legR.flex": 92, "legR.spread": 20, "legR.knee": 4, "hand.x": 0.45, "hand.y": 0.05}, B={**stagger(2 * turns + 1), "nod.yaw": 30}, hit={"B": 0.9}, lands={"FootR": "Head.front"})
    m.fall(1.72, 2.6, A={**HEAVY, "at": (0, 1.05, -720), "freeR": 0, "hips.roll": 0}, way="spun")
    m.phase(2.10, B=DOWN)
    m.phase(2.40, A={**trunk(-0.04, 50, 14, 8, 40), "handR.x": -0.05, "handR.y": -0.1, "handR.z": 0.25, "handL.x": 0.5, "handL.y": 0.1, "handL.z": -0.2, "fist": 0})
    m.phase(2.90, A={"hips.pitch": 46}).phase(3.20, A={**CROUCH, "hips.y": -0.42, "hand.x": 0.3, "hand.y": -0.3, "hand.z": -0.1})
    m.phase(3.34, A={"hips.y": 0.0, "hips.z": 0.1, "free": 1, "headfree": 1, "leg.flex": 0, "leg.knee": 16}).leap(3.34, 4.06)
    m.phase(3.50, A={**LIMP, "loose": 0.1, "hips.pitch": 80, "leg.flex": 60, "leg.knee": 80, "hand.x": 0.2, "hand.y": 0.1, "hand.z": 0.3})
    m.phase(3.74, A={"hips.pitch": 230, "leg.flex": 110, "leg.knee": 115})
    m.phase(4.06, A={"hips.y": -0.45, "hips.z": 1.35, "hips.pitch": 358, "leg.flex": 88, "leg.knee": 96, "leg.spread": 26, "hand.x": 0.4, "hand.y": 0.4}, hit={"B": 1.3, "A": 0.3})
    m.phase(4.32, A={"hips.y": -0.48, "hand.y": 0.6})
    m.phase(4.74, A={**HEAVY, "hips.pitch": 380, "free": 0, "headfree": 0, "loose": 0, "hips.y": -0.3, "at": (0, 1.35, -720)})
    return m.home(5.15, A={**HEAVY, "hips.pitch": 369})


def chair_shot():
    """Turns to the audience while the opponent staggers. Somebody at the ringside throws a chair up, which the attacker
    catches overhead, and shows around. The opponent shrinks back, then reaches for the chair, too late."""
    m = Move("ChairShot", 2.95, cast=("Oak", "Baker")).start(B=DAZED).event(0.05, "OnWeaponON", "Chair")
    overhead = {"hand.x": 0.2, "hand.y": 0.56, "hand.z": 0.24, "elbow": 1.1, "hand.twist": 0, "hand.bend": 0}
    m.phase(0.34, A={**trunk(-0.16, 4, -4, -6, -14), "at": (0, -0.1, -56), "hand.x": 0.24, "hand.y": 0.4, "hand.z": 0.36, "elbow": 1, "fist": 0.1, "hand.twist": 0, "hand.bend": 0}, B=stagger(1))
    m.phase(0.66, A={**overhead, "hips.y": -0.04, "head.pitch": -24, "fist": 0.1}, B={**stagger(2), "at": (0, -0.26, 0)})
    m.phase(0.80, A={"hips.y": -0.22, "hips.pitch": 2, "hand.y": 0.46, "fist": 0.9, "head.pitch": -4})
    m.phase(1.02, A={"hips.y": -0.05, "hand.y": 0.6, "hand.z": 0.12, "head.yaw": 6}, B={**trunk(-0.1, -8, -4, -2), "at": (0, -0.36, 0), "hips.roll": 0, "headfree": 1, "nod.pitch": -6, "handL.x": 0.1, "handL.y": 0.3, "handL.z": 0.4, "handR.x": -0.3, "handR.y": 0.1, "handR.z": 0.4, "elbow": 1, "fist": 0})
    m.phase(1.24, A={**trunk(-0.1, -6, -8, -8, 4), "head.yaw": 0, "at": (0, -0.16, 0), "hand.y": 0.54, "hand.z": 0.04})
    m.phase(1.40, A={"hips.pitch": -14, "chest.pitch": -14, "hand.y": 0.5, "hand.z": -0.08}, B={**DAZED, "nod.pitch": -26, "at": (0, -0.1, 0), "hand.x": 0.2, "hand.y": 0.26, "hand.z": 0.42, "fist": 0})
    m.phase(1.54, A={**trunk(-0.1, 18, 12, 8, 16), "at": (0, -0.3, 0), "aim": 1, "hand.x": 0.2, "hand.y": 0.16, "hand.z": 0.62, "hand.side": -110, "elbow": 0.5}, B={"headfree": 1}, hit={"B": 1.4}, lands={"Chair": "Head.top"})
    m.phase(1.66, A={"hips.pitch": 14, "hand.y": 0.3, "hand.z": 0.56, "aim": 1})
    m.fall(1.96, 1.85, 1.2, A={**trunk(-0.16, 8, 6, 4, 20), "aim": 0, "hand.y": 0.04, "hand.z": 0.34, "hand.side": -30}, B={"spine.pitch": 12, "chest.pitch": 12}, way="felled")
    m.phase(2.14, A={**trunk(-0.08, -2, -2, -2, 14), "hand.y": -0.06, "hand.z": 0.34}, B=DOWN)
    m.phase(2.28, A={**trunk(-0.14, 6, 6, 4, 10), "hips.yaw": 24, "chest.yaw": 16, "hand.side": 0, "handL.x": 0.3, "handL.y": -0.1, "handL.z": 0.3, "handR.x": 0.0, "handR.y": -0.1, "handR.z": 0.4})
    m.phase(2.42, A={"hips.yaw": -34, "chest.yaw": -26, "handR.x": -0.5, "handR.y": 0.24, "handR.z": 0.06, "fistR": 0.2})
    return m.event(2.76, "OnWeaponOFF", "Chair").home(2.95)


MOVES = [hand_over, chair_shot, body_slam, choke_slam, press_slam, spine_buster, power_bomb, back_breaker, clothesline, spin_kick, drop_kick, running_knee, headbutt, belly_bump, bear_hug, airplane_spin,
         cross_body, sky_splash, double_bomb, elbow_drop, giant_swing, rising_knee, side_slam, drill, windmill, meteor]
