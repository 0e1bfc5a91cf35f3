"""How each style pins: entry, loop, count, kick-out, success. The technician's pin is in holds.py."""
import functools

from alone import HALL, RAISED, cheer_beside
from motion import expand
from pairs import LYING, Move
from stances import HEAVY, LIMP, ON_BACK, trunk

STRONG = {"hand.x": 0.42, "hand.y": 0.36, "hand.z": 0.04, "hand.bend": 30, "elbow": 4, "fist": 1, "chest.pitch": -8, "head.pitch": -6}
HOME = {**HEAVY, "at": (0, 0, 0)}


def begin(name, seconds, cast):
    """The wrestler on the mat leads, and stays in place."""
    return Move(name, seconds, cast=cast, lead="B").start(B=ON_BACK, gap=LYING)


def go_on(name, seconds, init, **more):
    return Move(name, seconds, lead="B", **more).after(init)


def back(init, who, *channels):
    """The pose at the end of the entry, so that the loop closes."""
    return {channel: init.state[who].get(channel, 0.0) for channel in channels}


# Powerhouse: a boot on the chest is enough ----------------------------------------------------------------------------
BESIDE = {"footL.x": 0.18, "footL.z": 0.02, "footL.yaw": 8, "footR.x": -0.2, "footR.z": -0.06, "footR.yaw": -24}  # both feet beside the body on the mat
# the whole sole on the middle of the chest, whatever the body above it does: a foot that isn't quite free takes no step to get there
BOOT = {"freeL": 0.001, "footL.x": -0.1, "footL.y": 0.2, "footL.z": 1.6, "footL.yaw": -90, "footL.pitch": 0, "hips.x": -0.08}


@functools.cache
def pin_boot_init():
    """Walks round the opponent and puts a boot on the chest."""
    m = begin("PinBootInit", 1.6, ("Titan", "Falcon"))
    m.phase(0.49, A={"at": (0.7, 0.65, -40)})
    m.phase(1.0, A={**trunk(-0.02, 0, 0, 0, 14), "at": (0.42, 1.62, -90), **BESIDE, "hand.x": 0.34, "hand.y": -0.1, "hand.z": 0.12})
    m.phase(1.08, A={**BOOT, "footL.x": 0.1, "footL.y": 0.34, "footL.pitch": 10})
    m.phase(1.20, A={**BOOT, "hips.pitch": 6}, B={"spine.pitch": 6, "leg.flex": 14, "leg.knee": 24}, hit={"B": 0.3}, grips={"A.FootL": "Chest.front"})
    return m.phase(1.60, A={**STRONG, "hips.pitch": -2}, B={"spine.pitch": 0})


def pin_boot_loop():
    """Leans on the boot and shows both arms, while the opponent pulls at it."""
    init = pin_boot_init()
    m = go_on("PinBootLoop", 1.0, init, loop=True).event(0.5, "OnCount")
    m.phase(0.35, A={"hips.pitch": 12, "hips.y": -0.1, "chest.pitch": 8, "chest.yaw": 12, "head.yaw": 20, "hand.x": 0.3, "hand.y": 0.2}, B={"chest.yaw": 17, "legR.flex": 62, "legR.knee": 94, "nod.pitch": 26})
    m.phase(0.70, A={"hips.pitch": -2, "hips.y": -0.01, "chest.pitch": -10, "chest.yaw": -8, "head.yaw": -14, "hand.x": 0.48, "hand.y": 0.34}, B={"chest.yaw": -13, "legR.flex": 12, "legR.knee": 20, "nod.pitch": 4})
    return m.phase(1.0, A=back(init, "A", "hips.pitch", "hips.y", "chest.pitch", "chest.yaw", "head.yaw", "handL.x", "handR.x", "handL.y", "handR.y"), B=back(init, "B", "chest.yaw", "legR.flex", "legR.knee", "nod.pitch"))


def pin_boot_success():
    """After the count of three: poses for the audience, with the boot still on the opponent's chest."""
    m = go_on("PinBootSuccess", 3.2, pin_boot_init()).event(0.2, "OnCount", number=3)
    m.phase(0.50, A={**RAISED, "chest.pitch": -12, "head.pitch": -16}, B=ON_BACK)
    for time, side in ((0.50, 1), (1.00, -1)):
        m.phase(time + 0.25, A={"hand.y": 0.3, "hand.z": 0.24, "chest.yaw": 10 * side, "head.yaw": 24 * side}).phase(time + 0.50, A={"hand.y": 0.72, "hand.z": 0.06})
    for time, side in ((1.95, 1), (2.60, -1)):
        m.phase(time, A={**STRONG, "chest.yaw": 14 * side, "head.yaw": 26 * side, "hips.y": -0.06}).phase(time + 0.32, A={"hand.y": 0.56, "hips.y": -0.02})
    return m.phase(3.20, A={**STRONG, "chest.yaw": 0, "head.yaw": 0})


def pin_boot_break():
    """The opponent pushes the boot off and lifts a shoulder; the attacker staggers away."""
    m = go_on("PinBootBreak", 1.9, pin_boot_init())
    m.phase(0.20, B={"loose": 0.1, "leg.flex": 50, "leg.knee": 96, "chest.pitch": 10}, grips={"B.L": "ShinL.front@0.8", "B.R": "ShinL.back@0.8", "A.FootL": None})
    m.phase(0.34, A={"freeL": 1, "legL.flex": 70, "legL.knee": 72, "legL.point": -48, "hips.pitch": 4}, B={"chest.pitch": 14, "spine.pitch": 8})
    m.phase(0.46, A={"legL.flex": 86, "legL.knee": 70, "hips.pitch": -8}, B={"leg.flex": 10, "leg.knee": 40, "spine.pitch": 20, "chest.pitch": 18}, hit={"A": 0.9}, grips={"B.L": None, "B.R": None})
    m.phase(0.62, A={"legL.flex": 104, "legL.knee": 50, "hips.pitch": -22, "hips.z": -0.1, "hips.roll": 8, "chest.pitch": 14, "hand.x": 0.55, "hand.y": 0.34, "hand.z": 0.1, "fist": 0.1}, B={"hand.x": 0.16, "hand.y": 0.3, "hand.z": 0.44})
    m.phase(0.76, B={"lie": 0, "hips.pitch": -72, "hips.y": -0.7, "spine.yaw": 24, "chest.yaw": 26, "nod.yaw": 20, "nod.pitch": 20, "handR.x": -0.4, "handR.y": -0.3, "handR.z": -0.1})
    m.phase(0.98, A={**HEAVY, "hips.roll": 0, "freeL": 0, "footL.y": 0, "at": (1.15, 1.25, -90), "hips.y": -0.34, "hips.pitch": 34, "hand.x": 0.5, "hand.y": 0.1}, B={"nod.yaw": 26})
    m.phase(1.40, A={**HEAVY, "at": (0.75, 0.6, -50), "hips.y": -0.2}, B=ON_BACK)
    return m.home(1.9, A=HOME, B=ON_BACK)


# Acrobat: leaps onto the opponent -------------------------------------------------------------------------------------
ASTRIDE = {**LIMP, "loose": 0, "free": 1, "headfree": 0, "leg.flex": 86, "leg.knee": 104, "leg.spread": 30, "leg.point": 20, "hips.x": 0, "hips.y": -0.44, "hips.z": 1.52}
FLUNG = {"hand.x": 0.5, "hand.y": 0.24, "hand.z": 0, "elbow": 3}  # both arms on the mat beside the head, clear of the attacker's seat and feet
WARDING = {"hand.x": 0.42, "hand.y": 0.04, "hand.z": 0.36, "elbow": 1}


@functools.cache
def pin_leap_init():
    """Leaps over the legs, lands on the belly and holds both shoulders down."""
    m = begin("PinLeapInit", 1.5, ("Falcon", "Oak"))
    m.phase(0.26, A={**trunk(-0.36, 34, 14, 10, 8), "hand.x": 0.3, "hand.y": -0.3, "hand.z": -0.15})
    m.phase(0.40, A={**trunk(0.0, 18, 4, 0, 0), "hips.z": 0.16, "foot.pitch": 40, "hand.x": 0.42, "hand.y": 0.3, "hand.z": 0.2})
    m.phase(0.60, A={**ASTRIDE, "hips.pitch": 10, "leg.knee": 114, "hand.y": 0.4, "foot.pitch": 0}, B=WARDING)
    m.phase(0.81, A={**ASTRIDE, "hips.pitch": 4, "hand.x": 0.4, "hand.y": 0.2, "hand.z": 0.2})
    m.phase(0.84, B={**FLUNG, "leg.flex": 24, "leg.knee": 34}, on=("Spine.front", "Hips.under"), shift=(0, 0.02, 0.25), hit={"B": 0.7}).leap(0.40, 0.84)
    m.phase(1.20, A={"hips.pitch": 42, "spine.pitch": 20, "chest.pitch": 12, "head.pitch": 40}, B={"leg.flex": 8}, grips={"A.L": "ArmR.front@0.3", "A.R": "ArmL.front@0.3"})
    return m.phase(1.50, A={"hips.pitch": 46})


def pin_leap_loop():
    """The opponent bucks like a horse."""
    init = pin_leap_init()
    m = go_on("PinLeapLoop", 1.0, init, loop=True).event(0.5, "OnCount")
    m.phase(0.30, A={"hips.pitch": 30, "hips.y": -0.44}, B={"leg.flex": 46, "leg.knee": 92, "nod.pitch": 26})
    m.phase(0.65, A={"hips.pitch": 40, "hips.y": -0.5}, B={"leg.flex": 14, "leg.knee": 40, "nod.pitch": 4})
    return m.phase(1.0, A=back(init, "A", "hips.pitch", "hips.y"), B=back(init, "B", "legL.flex", "legR.flex", "legL.knee", "legR.knee", "nod.pitch"))


def pin_leap_success():
    """After the count of three: sits up with both fists in the air, pushes off the shoulders, and leaps down beside the
    opponent. Legs that stood up astride would go through a broad one."""
    m = go_on("PinLeapSuccess", 3.0, pin_leap_init()).event(0.2, "OnCount", number=3)
    m.phase(0.08, grips={"A.L": None, "A.R": None})
    m.phase(0.45, A={"hips.pitch": 4, "spine.pitch": -4, "chest.pitch": -10, "head.pitch": -12, "hand.x": 0.4, "hand.y": 0.62, "hand.z": 0.1, "fist": 1}, B={**ON_BACK, **expand(FLUNG)})
    m.phase(0.80, A={"hand.y": 0.7})
    m.phase(1.12, A={"hips.pitch": 42, "spine.pitch": 20, "chest.pitch": 12, "head.pitch": 20, "fist": 0.1}, grips={"A.L": "ArmR.front@0.3", "A.R": "ArmL.front@0.3"})
    m.phase(1.20, A={"at": (0, 1.66, 0), "hips.z": 0}, on=None, grips={"A.L": None, "A.R": None})
    m.phase(1.42, A={"at": (0.5, 1.64, -30), "hips.pitch": 20, "spine.pitch": 10, "leg.flex": 112, "leg.knee": 128, "leg.spread": 14, "hand.x": 0.5, "hand.y": 0.16, "hand.z": 0.2})
    m.phase(1.68, A={**trunk(-0.4, 34, 12, 10, 8), "free": 0, "at": (1.02, 1.62, HALL), "footL.x": 0.22, "footL.z": 0.12, "footL.yaw": 14, "footR.x": -0.22, "footR.z": -0.04, "footR.yaw": -14, "hand.x": 0.42, "hand.y": -0.1, "hand.z": 0.2}, hit={"A": 0.3}).leap(1.20, 1.68)
    return cheer_beside(m, 2.25, 1.02, 1.62)


def pin_leap_break():
    """The opponent throws the attacker off to the side with a bridge; the attacker lands in a crouch, with a hand on the
    mat."""
    m = go_on("PinLeapBreak", 1.6, pin_leap_init())
    m.phase(0.25, B={"leg.flex": 50, "leg.knee": 100, "loose": 0.1})
    m.phase(0.36, B={"leg.flex": 10, "leg.knee": 60, "nod.pitch": 30}, hit={"A": 0.5}, grips={"A.L": None, "A.R": None})
    m.phase(0.42, A={"at": (0, 1.66, 0), "hips.z": 0}, on=None)
    m.phase(0.58, A={"at": (0.48, 1.5, 0), "hips.pitch": 14, "hips.roll": -22, "legL.flex": 60, "legL.knee": 70, "legR.flex": 84, "legR.knee": 50, "leg.spread": 24, "hand.x": 0.5, "hand.y": 0.2, "hand.z": 0.2}, B={**ON_BACK, **expand(WARDING), "legR.flex": 40, "legR.knee": 70})
    m.phase(0.78, A={**trunk(-0.52, 40, 14, 10, 10), "hips.roll": 0, "free": 0, "at": (0.95, 1.28, 0), "footL.x": 0.28, "footL.z": 0.16, "footL.yaw": 20, "footR.x": -0.2, "footR.z": -0.14, "footR.yaw": -20,
                     "handL.x": 0.3, "handL.y": -0.34, "handL.z": 0.42, "handR.x": -0.5, "handR.y": 0.1, "handR.z": 0.0}, hit={"A": 0.3}).leap(0.42, 0.78)
    m.phase(0.87, A={"hips.y": -0.58}, B=ON_BACK)
    m.phase(1.19, A={**HEAVY, "at": (0.62, 0.5, -20), "hips.y": -0.2, "hips.pitch": 24})
    return m.home(1.6, A=HOME, B=ON_BACK)


# Showman: a fine sofa -------------------------------------------------------------------------------------------------
RECLINED = {**trunk(-0.62, 0, 0, 0), "free": 1, "headfree": 1, "nod.pitch": 18, "legL.flex": 62, "legL.knee": 104, "legL.spread": -12, "legL.point": -24, "legR.flex": 48, "legR.knee": 74, "legR.spread": 16, "legR.point": -28, "hand.x": 0.15, "hand.y": 0.46, "hand.z": 0.0, "elbow": 4, "fist": 0.1}


@functools.cache
def pin_sofa_init():
    """Sits down on the mat, lies back across the opponent's hips, and folds the hands behind the head. Both shoulders
    stay in the picture."""
    m = begin("PinSofaInit", 1.9, ("Baker", "Oak"))
    m.phase(0.45, A={"at": (-0.74, 0.5, 0)})
    m.phase(0.90, A={**trunk(-0.2, 10, 6, 4, 10), "at": (-0.78, 1.45, -90), "hand.y": -0.2, "hand.z": 0.1})
    m.phase(1.30, A={**RECLINED, "hand.x": 0.5, "hand.y": 0.25, "hand.z": 0.1}, B={"handL.x": 0.5, "handL.y": 0.2, "handL.z": 0, "elbowL": 3}, on=("Hips.front", "Chest.back"), turn=(0, 0, -56), hit={"B": 0.4})
    return m.phase(1.90, A=RECLINED, turn=(0, 0, -62))


def pin_sofa_loop():
    """Beats time with one foot, and ignores the opponent's struggle."""
    init = pin_sofa_init()
    m = go_on("PinSofaLoop", 1.0, init, loop=True).event(0.5, "OnCount")
    m.phase(0.35, A={"legR.point": -10}, B={"legL.flex": 58, "legL.knee": 92, "nod.pitch": 26, "chest.yaw": 14}, turn=(0, 0, -59))
    m.phase(0.70, A={"legR.point": -44}, B={"legL.flex": 12, "legL.knee": 20, "nod.pitch": 4, "chest.yaw": -10})
    return m.phase(1.0, A=back(init, "A", "legR.point"), B=back(init, "B", "legL.flex", "legL.knee", "nod.pitch", "chest.yaw"), turn=(0, 0, -62))


def pin_sofa_success():
    """After the count of three: pushes off the opponent and gets up, dusts off the clothes, and thanks the audience."""
    m = go_on("PinSofaSuccess", 3.6, pin_sofa_init()).event(0.2, "OnCount", number=3)
    m.phase(0.50, A={"hand.x": 0.5, "hand.y": 0.25, "hand.z": 0.1}, turn=(0, 0, -54), grips={"A.L": "Chest.front", "A.R": "ThighL.front@0.4"})
    m.phase(1.05, A={**trunk(-0.3, 16, 16, 12, 20), "free": 0, "headfree": 0, "at": (-0.85, 1.75, -90), "hand.x": 0.4, "hand.y": -0.1}, on=None, turn=(0, 0, 0))
    for hand in ("A.L", "A.R"):
        m.let_go(hand, 0.94)
    m.phase(1.45, A={**HEAVY, "at": (-0.95, 1.6, HALL), "hips.y": -0.06}, B=ON_BACK)
    m.phase(1.90, A={"hand.x": 0.5, "hand.y": 0.3, "hand.z": 0.1, "fist": 0, "hips.pitch": -2})
    m.phase(2.35, A={"hips.pitch": 40, "spine.pitch": 10, "head.pitch": 44, "handR.x": -0.02, "handR.y": 0.0, "handR.z": 0.24})
    return m.phase(2.90, A={"hips.pitch": 0, "head.pitch": -6, "handR.x": -0.5, "handR.y": 0.3, "handR.z": 0.1}).phase(3.60, A={"hand.y": 0.36})


def pin_sofa_break():
    """The opponent rolls away, and the attacker sits on the floor."""
    m = go_on("PinSofaBreak", 2.1, pin_sofa_init())
    m.phase(0.28, B={"legL.flex": 60, "legL.knee": 90, "chest.yaw": -16})
    m.phase(0.50, A={"hand.x": 0.5, "hand.y": 0.3, "hand.z": 0.2, "leg.flex": 100, "leg.knee": 40}, B={"chest.yaw": 20, "spine.yaw": 14, "hips.pitch": -80}, turn=(0, 0, -46), hit={"A": 0.3})
    m.phase(1.00, A={**trunk(-0.3, 16, 16, 12, 20), "free": 0, "headfree": 0, "at": (-0.9, 1.7, -90)}, B=ON_BACK, on=None, turn=(0, 0, 0))
    m.phase(1.50, A={**HEAVY, "at": (-0.7, 0.7, -20), "hips.y": -0.2})
    return m.home(2.1, A=HOME, B=ON_BACK)


MOVES = [pin_boot_init, pin_boot_loop, pin_boot_success, pin_boot_break, pin_leap_init, pin_leap_loop, pin_leap_success, pin_leap_break,
         pin_sofa_init, pin_sofa_loop, pin_sofa_success, pin_sofa_break]
