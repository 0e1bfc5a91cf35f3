"""What a wrestler does alone: strikes, steps, blocks, hits taken, falls and getting up again."""
import numpy as np

from pairs import Move
from stances import DAZED, FLAT, HEAVY, ON_BACK, ON_FRONT, trunk

AT_EASE = {**trunk(0, 0, -2, -4, -4), "footL.x": 0.17, "footL.z": 0.12, "footL.yaw": 14, "footR.x": -0.17, "footR.z": 0.08, "footR.yaw": -14, "knee": 0.05, "hand.x": 0.34, "hand.y": -0.28,
           "hand.z": 0.1, "hand.twist": 10, "hand.bend": 0, "elbow": 1, "fist": 0.6}
RAISED = {"hand.x": 0.36, "hand.y": 0.7, "hand.z": 0.08, "elbow": 1.6, "fist": 1}


def alone(name, seconds, stance=HEAVY, loop=False, **more):
    return Move(name, seconds, cast=("Falcon",), loop=loop, **more).start(A=stance, B=None)


def getting_up(name, seconds, start):
    """Nobody hurries from one pose to the next: a body that gets up is too heavy for that."""
    return alone(name, seconds, {**ON_BACK, **start}, evenly=0.7)


def standing_at(x, z):
    """The starting place of a clip that doesn't begin in the middle."""
    return {"root.x": x, "root.z": z, "footL.x": 0.17 + x, "footL.z": 0.12 + z, "footR.x": -0.17 + x, "footR.z": 0.08 + z}


def turned(stance, yaw):
    """The same stance on the spot, in another direction."""
    c, s = np.cos(np.radians(yaw)), np.sin(np.radians(yaw))
    feet = {}
    for foot in ("footL", "footR"):
        x, z = stance[foot + ".x"], stance[foot + ".z"]
        feet |= {foot + ".x": x * c + z * s, foot + ".z": z * c - x * s, foot + ".yaw": stance[foot + ".yaw"] + yaw}
    return {**stance, **feet, "root.yaw": yaw}


HALL = -62  # degrees from the opponent to the audience
TO_HALL = {"at": (0, 0, HALL)}
READY = {**HEAVY, "at": (0, 0, 0)}


def step_off(m, time, z, yaw=0, **more):
    """Stands up astride the opponent on the mat by `time`, and swings a leg over the body in the next half second."""
    m.phase(time, A={**trunk(-0.28, 24, 10, 8, 12), "free": 0, "headfree": 0, "at": (0, z, yaw), "footL.x": 0.34, "footL.z": 0.06, "footL.yaw": 16, "footR.x": -0.34, "footR.z": 0.0, "footR.yaw": -16, "hand.x": 0.4, "hand.y": 0.0, "hand.z": 0.25}, **more)
    return m.phase(time + 0.50, A={**trunk(-0.08, 8, 4, 4, 10), "at": (0.72, z, -90), "overL" if yaw else "overR": 0.42})


def pump_fists(m, time, end):
    """From `time` to `end`, pulls both raised fists down with bent knees and throws them up again, and turns to one side of
    the hall and the other meanwhile."""
    beats = 2 * round((end - time) / 0.5)
    for beat in range(1, beats + 1):
        down, side = beat % 2, 1 if beat % 4 < 2 else -1
        m.phase(time + (end - time) * beat / beats, A={"hand.y": 0.26 if down else 0.74, "hand.z": 0.24 if down else 0.06, "hips.y": -0.14 if down else 0, "hips.yaw": 14 * side, "chest.yaw": 10 * side, "head.yaw": 24 * side, "head.pitch": -4 if down else -18})
    return m


def cheer_beside(m, time, x, z, **more):
    """The winner steps beside the loser by `time`, and cheers to the audience there until the clip ends. The next picture
    shows the winner from elsewhere."""
    m.phase(time, A={**AT_EASE, **RAISED, "free": 0, "headfree": 0, "chest.pitch": -12, "head.pitch": -16, "at": (x, z, HALL)}, **more)
    return pump_fists(m, time, m.seconds)


def fist(side, x, y, z, **more):
    """A blow that goes straight to a place in front of the fighter."""
    return {f"hand{side}.x": x, f"hand{side}.y": y, f"hand{side}.z": z, f"aim{side}": 1, f"fist{side}": 1, f"elbow{side}": 0.9, f"hand{side}.twist": 90, **more}


def strike(m, time, strength, limb, spot, pose):
    """Hits, and stays there while the fight pauses for the impact."""
    m.phase(time, A=pose, hit={"B": strength}, lands={limb: spot})
    return m.phase(time + 0.07)


def jab():
    """A fast punch with the front fist and the front foot."""
    m = alone("Jab", 0.5)
    m.phase(0.07, A={"hips.yaw": -8, "chest.yaw": 9, "hips.z": -0.02, "hips.pitch": 7, "handL.x": 0.22, "handL.y": 0.2, "handL.z": 0.14, "handR.y": 0.26, "fist": 1})
    strike(m, 0.18, 0.9, "HandL", "Head.front", {"at": (0, 0.25, 0), "hips.z": 0.08, "hips.yaw": -50, "chest.yaw": -18, "spine.yaw": -8, "hips.pitch": 16, "chest.pitch": 12, **fist("L", 0.02, 0.28, 0.8), "shrugL": 8})
    return m.phase(0.30, A={"hips.yaw": -46}).home(0.5)


def cross():
    """A punch with the rear hand from behind the ear, followed by hip and shoulder."""
    m = alone("Cross", 0.6)
    m.phase(0.09, A={"hips.yaw": -30, "chest.yaw": -14, "spine.yaw": -4, "hips.z": -0.03, "hips.y": -0.15, "hips.pitch": 7, "handR.x": -0.3, "handR.y": 0.28, "handR.z": 0.06, "elbowR": 1.4, "handL.z": 0.42, "fist": 1})
    strike(m, 0.21, 1, "HandR", "Head.front", {"at": (0, 0.2, 0), "hips.z": 0.1, "hips.yaw": 34, "chest.yaw": 24, "spine.yaw": 12, "hips.pitch": 18, "chest.pitch": 14, "hips.y": -0.18, "handL.y": 0.2, "handL.z": 0.1, "footR.pitch": 36, **fist("R", 0.04, 0.28, 0.8)})
    return m.phase(0.36, A={"hips.yaw": 46, "handR.x": 0.22, "handR.y": 0.16}).home(0.6)


def elbow():
    """Winds up, and swings the forearm against the jaw."""
    m = alone("Elbow", 0.7)
    m.phase(0.11, A={"hips.yaw": -34, "chest.yaw": -16, "hips.y": -0.15, "hips.z": -0.02, "hips.pitch": 7, "handR.x": -0.24, "handR.y": 0.4, "handR.z": 0.0, "elbowR": 3, "handL.z": 0.4, "fist": 1})
    strike(m, 0.23, 1.2, "ForearmR", "Head.front", {"at": (0, 0.4, 0), "hips.z": 0.12, "hips.yaw": 24, "chest.yaw": 16, "spine.yaw": 8, "hips.pitch": 18, "chest.pitch": 8, "handR.x": -0.24, "handR.y": 0.28, "handR.z": 0.48, "elbowR": 3.2, "handR.twist": 60, "handL.x": 0.3, "handL.z": 0.0, "footR.pitch": 36})
    return m.phase(0.41, A={"hips.yaw": 50, "chest.yaw": 34, "chest.pitch": 16, "handR.x": 0.0}).home(0.7)


def low_kick():
    """The rear shin swings into the thigh; the arms go the other way."""
    m = alone("LowKick", 0.8)
    m.phase(0.15, A={"hips.yaw": -36, "hips.x": 0.08, "hips.y": -0.16, "hips.pitch": 16, "handR.x": -0.4, "handR.y": 0.24, "handR.z": 0.2, "handL.z": 0.4})
    strike(m, 0.32, 1, "FootR", "ThighL.front@0.6", {"hips.yaw": 40, "hips.x": 0.1, "hips.z": 0.1, "hips.y": -0.08, "hips.pitch": -16, "hips.roll": -8, "chest.yaw": -22, "chest.pitch": 14, "freeR": 1, "legR.flex": 50, "legR.spread": 42, "legR.knee": 10, "footL.yaw": 40,
                    "handR.x": -0.5, "handR.y": -0.16, "handR.z": -0.16, "handL.y": 0.2, "handL.z": 0.26})
    m.phase(0.47, A={"legR.flex": 50, "legR.knee": 24, "legR.spread": 24, "hips.yaw": 56})
    return m.phase(0.62, A={"freeR": 0, "hips.yaw": -4, "hips.x": 0.04, "hips.z": 0, "hips.roll": 0, "footL.yaw": 10}).home(0.8)


def knee():
    """Seizes the neck, pulls it down and drives a knee into the belly."""
    m = alone("Knee", 0.8)
    m.phase(0.15, A={"hips.y": -0.16, "hips.z": 0.06, "hand.x": 0.1, "hand.y": 0.34, "hand.z": 0.62, "fist": 0.3, "elbow": 0.9})
    strike(m, 0.33, 1.2, "ShinR", "Spine.front", {"at": (0, 0.35, 0), "hips.y": 0.0, "hips.z": 0.12, "hips.pitch": -22, "hips.yaw": 16, "hips.x": 0.08, "chest.pitch": 24, "spine.pitch": 14, "hand.x": 0.14, "hand.y": 0.02, "hand.z": 0.36, "freeR": 1, "legR.flex": 92, "legR.knee": 118, "legR.spread": 2, "footL.pitch": 20})
    m.phase(0.48, A={"legR.flex": 100, "hips.pitch": -26})
    return m.phase(0.62, A={"freeR": 0, "hips.pitch": 8, "hips.x": 0.03, "hips.z": 0, "footL.pitch": 0}).home(0.8)


def uppercut():
    """A swing from the mat up to the chin."""
    m = alone("Uppercut", 1.0)
    m.phase(0.26, A={"hips.y": -0.38, "hips.yaw": -46, "hips.pitch": 26, "chest.yaw": -20, "chest.pitch": 18, "handR.x": -0.34, "handR.y": -0.34, "handR.z": -0.06, "handR.twist": -20, "fist": 1})
    strike(m, 0.44, 1.5, "HandR", "Head.front", {"at": (0, 0.35, 0), "hips.y": -0.02, "hips.z": 0.1, "hips.yaw": 30, "hips.pitch": -2, "chest.yaw": 24, "chest.pitch": -6, "spine.pitch": -4, "handL.z": 0.1, "footR.pitch": 36, **fist("R", 0.04, 0.4, 0.6), "handR.twist": -70})
    m.phase(0.62, A={"handR.y": 0.74, "handR.z": 0.3, "hips.yaw": 44, "hips.pitch": -10, "chest.pitch": -14, "hips.y": 0.0})
    return m.home(1.0)


def big_boot():
    """A swipe with the sole, chest high."""
    m = alone("BigBoot", 1.0)
    m.phase(0.24, A={"at": (0, 0.25, 0), "hips.y": -0.2, "hips.pitch": 20, "hand.y": 0.0, "hand.z": 0.36})
    m.phase(0.34, A={"hips.y": -0.04, "hips.pitch": -6, "freeR": 1, "legR.flex": 92, "legR.knee": 100, "legR.spread": 2, "hips.x": 0.08, "hand.x": 0.4, "hand.y": 0.2, "hand.z": 0.2})
    strike(m, 0.44, 1.6, "FootR", "Chest.front", {"hips.y": -0.02, "hips.z": 0.1, "hips.pitch": -32, "hips.yaw": 6, "hips.x": 0.08, "chest.pitch": 16, "spine.pitch": 10, "legR.flex": 76, "legR.knee": 2, "hand.x": 0.46, "hand.y": 0.0, "hand.z": 0.0})
    m.phase(0.6, A={"legR.flex": 72, "legR.knee": 12, "hips.pitch": -24})
    return m.phase(0.78, A={"freeR": 0, "hips.pitch": 12, "hips.x": 0.03, "hips.z": 0, "at": (0, 0.5, 0)}).home(1.0)


def dash_forward():
    """Pushes off the rear foot and slides in low."""
    m = alone("DashForward", 0.5)
    m.phase(0.1, A={"hips.y": -0.2, "hips.pitch": 20})
    return m.phase(0.34, A={"at": (0, 1.3, 0), "hips.y": -0.2, "hips.pitch": 16}).home(0.5)


def dash_back():
    m = alone("DashBack", 0.5)
    m.phase(0.1, A={"hips.y": -0.2, "hips.pitch": 12})
    return m.phase(0.34, A={"at": (0, -1.2, 0), "hips.y": -0.18, "hips.pitch": 14}).home(0.5)


BLOCK = {**HEAVY, "hips.y": -0.15, "chest.pitch": 14, "hand.x": 0.09, "hand.y": 0.3, "hand.z": 0.3, "hand.twist": 10, "fist": 1, "elbow": 0.25, "shrug": 8, "head.pitch": 14}


def block_pose():
    """Forearms together before the face."""
    m = alone("BlockPose", 1.2, BLOCK, loop=True)
    return m.phase(0.6, A={"hips.y": -0.165, "chest.pitch": 15}).phase(1.2, A={"hips.y": -0.15, "chest.pitch": 14})


def block_hit():
    m = alone("BlockHit", 0.5, BLOCK)
    m.phase(0.08, A={"at": (0, 0, 0), "hips.z": -0.15, "hips.y": -0.19, "chest.pitch": -2, "spine.pitch": 0, "hand.z": 0.19, "head.pitch": 0}, hit={"A": 0.4})
    return m.home(0.5, A=BLOCK)


def hit_head():
    """The head goes first and takes the shoulders along; a step back catches the rest."""
    m = alone("HitHead", 0.6)
    m.phase(0.07, A={"head.pitch": -38, "head.yaw": -40, "head.roll": -16, "chest.pitch": -8, "chest.yaw": -14, "hand.y": 0.0, "fist": 0.3}, hit={"A": 0.3})
    m.phase(0.2, A={"at": (0, -0.2, 0), "hips.z": -0.08, "chest.pitch": -14, "chest.yaw": -24, "spine.pitch": -8, "hips.pitch": -6, "handL.x": 0.44, "handL.y": 0.06, "handL.z": 0.36, "handR.x": -0.46, "handR.y": -0.06, "handR.z": 0.12, "head.pitch": -16, "head.yaw": -24})
    return m.home(0.6)


def hit_belly():
    """Bends over the fist; the feet leave the mat for a moment."""
    m = alone("HitBelly", 0.7)
    m.phase(0.09, A={"hips.z": -0.14, "hips.pitch": 34, "spine.pitch": 20, "chest.pitch": 18, "head.pitch": 20, "hand.y": -0.1, "hand.z": 0.42, "fist": 0.4, "hips.y": -0.12}, hit={"A": 0.3})
    m.phase(0.3, A={"at": (0, -0.2, 0), "hips.pitch": 38, "spine.pitch": 24, "hand.x": 0.1, "hand.y": -0.28, "hand.z": 0.22, "hips.z": -0.08, "hips.y": -0.16})
    return m.home(0.7)


def dazed():
    """Sways on the spot until the next move."""
    m = alone("Dazed", 2.4, DAZED, loop=True)
    m.phase(0.6, A={"hips.x": 0.07, "hips.z": 0.08, "hips.pitch": 14, "hips.roll": 5, "chest.roll": -7, "nod.yaw": 14, "nod.roll": 10, "hips.y": -0.12})
    m.phase(1.2, A={"hips.x": 0.0, "hips.roll": 0, "chest.pitch": 20, "nod.pitch": 24, "nod.yaw": 0, "nod.roll": 0, "hips.z": -0.06, "hips.pitch": -2})
    m.phase(1.8, A={"hips.x": -0.07, "hips.roll": -5, "chest.roll": 7, "nod.yaw": -14, "nod.roll": -10, "hips.z": 0.07, "hips.pitch": 13})
    return m.phase(2.4, A={**DAZED, "hips.x": 0, "hips.roll": 0, "chest.roll": 0, "nod.yaw": 0, "nod.roll": 0, "hips.z": 0})


def fall_back():
    """Falls onto the back."""
    m = alone("FallBack", 1.1)
    m.phase(0.12, A={"head.pitch": -34, "chest.pitch": -12, "spine.pitch": -8, "hips.z": -0.08, "hand.x": 0.45, "hand.y": 0.1, "hand.z": 0.3, "fist": 0.2})
    m.phase(0.27, A={"hips.y": -0.06, "hips.z": -0.16, "hips.pitch": -50, "headfree": 1, "nod.pitch": 24, "free": 1, "leg.flex": 34, "leg.knee": 24, "hand.y": 0.26})
    m.phase(0.5, A={**FLAT, "hips.pitch": -90, "hips.y": -0.85, "hips.z": -0.3, "leg.flex": 44, "lie": 1, "loose": 0.6}, hit={"A": 1}).event(0.5, "OnBodyFall")
    return m.rest(1.1, ON_BACK, -0.3)


def rise(m, time, who="A"):
    """From lying on the back to a crouch: sits up and gets on the feet. Takes a second."""
    m.phase(time + 0.35, **{who: {"hips.pitch": -62, "spine.pitch": 14, "chest.pitch": 14, "nod.pitch": 18, "nod.yaw": 0, "lie": 0, "hips.y": -0.8, "legL.flex": 70, "legL.knee": 110, "loose": 0, "handR.x": -0.35, "handR.y": -0.3, "handR.z": -0.25}})
    m.phase(time + 0.66, **{who: {**HEAVY, "hips.y": -0.68, "hips.z": -0.16, "hips.pitch": 14, "spine.pitch": 28, "chest.pitch": 18, "free": 0, "headfree": 0,
                                  "handR.x": -0.3, "handR.y": -0.34, "handR.z": 0.1, "handL.x": 0.2, "handL.y": -0.2, "handL.z": 0.42, "fist": 0.2}})
    return m.phase(time + 1.05, **{who: {**HEAVY, "hips.y": -0.36, "hips.pitch": 22, "spine.pitch": 20, "free": 0, "headfree": 0, "hand.y": -0.2, "hand.z": 0.3, "fist": 0.4}})


def stand_up_back():
    return rise(alone("StandUpBack", 1.4, ON_BACK), 0).home(1.4)


def stand_up_front():
    """Gets up by pushing on the knees."""
    m = alone("StandUpFront", 1.8, ON_FRONT)
    m.phase(0.4, A={"hips.pitch": 74, "spine.pitch": -8, "chest.pitch": -10, "nod.yaw": 0, "nod.pitch": -20, "lie": 0, "hips.y": -0.62, "hand.x": 0.25, "hand.y": 0.12, "hand.z": 0.5, "loose": 0, "leg.flex": 56, "leg.knee": 70, "leg.point": 40})
    m.phase(0.85, A={"hips.pitch": 60, "hips.y": -0.5, "spine.pitch": 10, "leg.flex": 80, "leg.knee": 90, "leg.point": 0})
    m.phase(1.25, A={**HEAVY, "hips.y": -0.42, "hips.pitch": 44, "spine.pitch": 18, "free": 0, "headfree": 0, "hand.y": -0.24, "hand.z": 0.34, "fist": 0.4})
    return m.home(1.8)


def intro():
    """Stands tall, pounds a fist into the palm and drops into the guard."""
    m = alone("Intro", 3.0, turned(AT_EASE, HALL))
    m.phase(0.5, A={"head.yaw": 20, "head.roll": 16, "chest.yaw": 8})
    m.phase(1.0, A={"head.yaw": -20, "head.roll": -16, "chest.yaw": -8})
    m.phase(1.35, A={"head.yaw": 0, "head.roll": 0, "chest.yaw": 0, "hand.x": 0.3, "hand.y": 0.06, "hand.z": 0.32, "fistR": 1, "fistL": 0.1, "hand.twist": 40, "elbow": 1})
    m.phase(1.55, A={"handL.x": 0.02, "handR.x": -0.06, "hand.z": 0.36, "chest.pitch": 6, "head.pitch": 8}, hit={"A": 0.2})
    m.phase(1.95, A={"handL.x": 0.04, "handR.x": -0.04, "hips.y": -0.03})
    return m.home(2.8, A=READY).phase(3.0)


def intro_power():
    """Stamps twice, then strikes both fists together."""
    m = alone("IntroPower", 3.0, turned(AT_EASE, HALL))
    for time, side, way in ((0.5, "R", 1), (1.1, "L", -1)):
        m.phase(time - 0.2, A={"hips.x": 0.1 * way, "hips.roll": 8 * way, "free" + side: 1, f"leg{side}.flex": 60, f"leg{side}.knee": 70, "hand.x": 0.45, "hand.y": -0.05, "fist": 1})
        m.phase(time, A={"free" + side: 0, "hips.x": 0, "hips.roll": 0, "hips.y": -0.16, "chest.pitch": 10}, hit={"A": 0.3})
    m.phase(1.55, A={**trunk(-0.04, -4, -6, -12, -16), "hand.x": 0.5, "hand.y": 0.2, "hand.z": 0.1, "elbow": 2})
    m.phase(1.85, A={"hips.y": -0.16, "hips.pitch": 14, "chest.pitch": 16, "head.pitch": 10, "hand.x": 0.05, "hand.y": 0.02, "hand.z": 0.34}, hit={"A": 0.3})
    m.phase(2.30, A={"hand.y": 0.04})
    return m.home(2.9, A=READY)


def intro_flyer():
    """Enters with a jump and a full turn."""
    m = alone("IntroFlyer", 3.0, turned(AT_EASE, HALL))
    m.phase(0.30, A={"head.yaw": 16, "head.roll": 8})
    m.phase(0.70, A={**trunk(-0.36, 24, 10, 8, 16), "hand.x": 0.36, "hand.y": -0.3, "hand.z": -0.1})
    m.phase(0.92, A={**trunk(0.34, 0, 0, 0, 0), "free": 1, "leg.flex": 40, "leg.knee": 70, "hand.x": 0.12, "hand.y": 0.1, "hand.z": 0.25, "at": (0, 0, HALL + 150), "fist": 0.8})
    m.phase(1.18, A={"hips.y": -0.02, "at": (0, 0, HALL + 330), "leg.flex": 14, "leg.knee": 24, "hand.x": 0.4})
    m.phase(1.35, A={**trunk(-0.44, 30, 12, 8, 10), "at": (0, 0, HALL + 360), "free": 0, "hand.x": 0.5, "hand.y": 0.0, "hand.z": 0.2, "fist": 0.2}, hit={"A": 0.3})
    m.phase(1.85, A={"hips.y": -0.38})
    return m.home(2.8, A={**HEAVY, "at": (0, 0, 360)})


def intro_show():
    """Bows to the left and to the right."""
    m = alone("IntroShow", 3.0, turned(AT_EASE, HALL))
    for time, way in ((0.2, 1), (1.3, -1)):
        side, other = ("L", "R") if way > 0 else ("R", "L")
        m.phase(time + 0.25, A={"at": (0, 0, HALL + 35 * way), f"hand{side}.x": 0.55 * way, f"hand{side}.y": 0.3, f"hand{side}.z": 0.1, f"hand{other}.x": 0.02 * way, f"hand{other}.y": 0.0, f"hand{other}.z": 0.24, "fist": 0, "head.pitch": -8})
        m.phase(time + 0.65, A={"hips.pitch": 44, "spine.pitch": 10, "chest.pitch": 8, "head.pitch": 46, "hips.z": -0.1, f"hand{side}.z": -0.2})
        m.phase(time + 1.05, A={"hips.pitch": -2, "spine.pitch": -2, "chest.pitch": -6, "head.pitch": -8, "hips.z": 0, f"hand{side}.z": 0.1})
    return m.home(2.9, A={**HEAVY, "at": (0, 0, 0)})


def intro_thump():
    """Beats the chest three times, and leans back."""
    m = alone("IntroThump", 3.0, turned(AT_EASE, HALL))
    m.phase(0.40, A={"hips.y": -0.14, "hips.pitch": 12, "chest.pitch": 12, "hand.x": 0.5, "hand.y": 0.05, "hand.z": 0.2, "fist": 1, "elbow": 2})
    for k, (side, way) in enumerate((("R", -1), ("L", 1), ("R", -1))):
        m.phase(0.66 + 0.3 * k, A={f"hand{side}.x": 0.06 * way, f"hand{side}.y": 0.02, f"hand{side}.z": 0.24, "chest.yaw": 8 * way}, hit={"A": 0.2})
        m.phase(0.82 + 0.3 * k, A={f"hand{side}.x": 0.46 * way, f"hand{side}.z": 0.2})
    m.phase(1.85, A={**trunk(-0.02, -8, -8, -14, -20), "hand.x": 0.56, "hand.y": 0.16, "hand.z": 0.04, "elbow": 2})
    m.phase(2.30, A={"hand.y": 0.22, "chest.pitch": -16})
    return m.home(2.9, A=READY)


def intro_shadow():
    """Boxes against the air, with a high kick, and takes the guard."""
    m = alone("IntroShadow", 3.0, turned({**HEAVY}, HALL))
    for k, side in enumerate("LRL"):
        way = 1 if side == "L" else -1
        m.phase(0.30 + 0.26 * k, A={"hips.yaw": -26 * way, "chest.yaw": -18 * way, "hips.y": -0.12, **fist(side, 0.03 * way, 0.28, 0.7), "fist": 1})
        m.phase(0.42 + 0.26 * k, A={f"hand{side}.x": 0.2 * way, f"hand{side}.y": 0.2, f"hand{side}.z": 0.24})
    m.phase(1.25, A={"aim": 0, "hips.yaw": -20, "chest.yaw": -10, "hips.y": -0.16})
    m.phase(1.52, A={"hips.yaw": 34, "hips.pitch": -24, "hips.x": 0.1, "hips.y": -0.02, "chest.pitch": 8, "freeR": 1, "legR.flex": 100, "legR.spread": 14, "legR.knee": 6, "hand.x": 0.44, "hand.y": 0.06})
    m.phase(1.72, A={"legR.flex": 84, "legR.knee": 60})
    m.phase(1.95, A={**HEAVY, "freeR": 0})
    m.phase(2.20, A={"hips.y": -0.04}).phase(2.36, A={"hips.y": -0.14})
    return m.home(2.9, A=READY)


def intro_friends():
    """Greets somebody in the third row and somebody in the last, then points at the opponent."""
    m = alone("IntroFriends", 3.0, turned(AT_EASE, HALL))
    for time, way in ((0.45, 1), (1.15, -1)):
        side, other = ("L", "R") if way > 0 else ("R", "L")
        m.phase(time, A={"at": (0, 0, HALL + 30 * way), f"hand{side}.x": 0.24 * way, f"hand{side}.y": 0.34, f"hand{side}.z": 0.56, f"fist{side}": 0.7, f"hand{other}.x": -0.36 * way, f"hand{other}.y": -0.24, f"hand{other}.z": 0.06, f"fist{other}": 0.2, "head.pitch": -10, "chest.pitch": -6})
        m.phase(time + 0.34, A={f"hand{side}.y": 0.42, "head.roll": 8 * way})
    m.phase(1.95, A={"at": (0, 0, 0), "head.roll": 0, "head.pitch": 4, "chest.pitch": 6, "hips.y": -0.06, "handR.x": -0.04, "handR.y": 0.2, "handR.z": 0.62, "fistR": 0.7, "handL.x": 0.36, "handL.y": -0.22})
    m.phase(2.30, A={"handR.y": 0.24})
    return m.home(2.9, A=READY)


def intro_stretch():
    """Stretches one arm across the chest, then the other one, and cracks the knuckles."""
    m = alone("IntroStretch", 3.0, turned(AT_EASE, HALL))
    for time, side, way in ((0.45, "L", 1), (1.10, "R", -1)):
        other = "R" if side == "L" else "L"
        m.phase(time, A={"chest.yaw": -16 * way, f"hand{side}.x": -0.22 * way, f"hand{side}.y": 0.12, f"hand{side}.z": 0.4, f"elbow{side}": 1.6, f"hand{other}.x": 0.02 * way, f"hand{other}.y": 0.12, f"hand{other}.z": 0.34, f"fist{other}": 0.8, "head.yaw": 14 * way})
        m.phase(time + 0.32, A={"chest.yaw": -26 * way, f"hand{side}.x": -0.28 * way})
    m.phase(1.80, A={"chest.yaw": 0, "head.yaw": 0, "hand.x": 0.05, "hand.y": 0.06, "hand.z": 0.34, "fist": 0.9, "elbow": 1.6, "head.pitch": 12})
    m.phase(2.10, A={"hand.z": 0.46, "hand.y": 0.1, "chest.pitch": 8, "head.pitch": 4})
    return m.home(2.9, A=READY)


def defeat():
    """Hands on the knees, a shake of the head."""
    m = alone("Defeat", 3.0)
    m.phase(0.6, A={**trunk(-0.2, 44, 16, 10, 40), "hand.x": 0.2, "hand.y": -0.3, "hand.z": 0.38, "fist": 0.3, "hand.twist": 60, "headfree": 0.6, "nod.pitch": 20})
    m.phase(1.0, A={"head.yaw": 18, "hips.y": -0.22}).phase(1.4, A={"head.yaw": -18}).phase(1.8, A={"head.yaw": 10}).phase(2.2, A={"head.yaw": 0})
    return m.home(3.0)


def chop():
    """The flat hand across the chest."""
    m = alone("Chop", 0.7)
    m.phase(0.14, A={"hips.yaw": -40, "chest.yaw": -24, "hips.y": -0.14, "hips.z": -0.04, "hips.pitch": 4, "handR.x": -0.5, "handR.y": 0.44, "handR.z": -0.14, "elbowR": 2, "fistR": 0, "handR.twist": 0, "handL.x": 0.12, "handL.z": 0.44})
    strike(m, 0.26, 1.1, "HandR", "Chest.front", {"at": (0, 0.3, 0), "hips.z": 0.1, "hips.yaw": 30, "chest.yaw": 24, "spine.yaw": 8, "hips.pitch": 18, "handR.x": -0.06, "handR.y": 0.1, "handR.z": 0.72, "aimR": 1, "elbowR": 1.4, "handL.x": 0.3, "handL.z": 0.06, "footR.pitch": 30})
    return m.phase(0.45, A={"hips.yaw": 48, "chest.yaw": 34, "handR.x": 0.4, "handR.y": 0.02, "handR.z": 0.56}).home(0.7)


def body_blow():
    """Ducks, and strikes below the elbows."""
    m = alone("BodyBlow", 0.6)
    m.phase(0.10, A={"hips.yaw": -42, "chest.yaw": -14, "hips.y": -0.28, "hips.pitch": 14, "chest.pitch": 14, "handR.x": -0.34, "handR.y": -0.16, "handR.z": -0.04, "fist": 1})
    strike(m, 0.21, 1, "HandR", "Spine.front", {"at": (0, 0.25, 0), "hips.z": 0.12, "hips.yaw": 32, "chest.yaw": 18, "hips.y": -0.26, "hips.pitch": 24, "footR.pitch": 34, **fist("R", 0.02, -0.02, 0.72)})
    return m.phase(0.37, A={"hips.yaw": 44, "handR.y": 0.1, "hips.y": -0.2}).home(0.6)


def roundhouse():
    """Turns over the front foot, and kicks the ribs."""
    m = alone("Roundhouse", 1.0)
    m.phase(0.20, A={"at": (0, 0.15, 0), "hips.yaw": -44, "chest.yaw": -12, "hips.y": -0.2, "hips.pitch": 14, "handR.x": -0.4, "handR.y": 0.2, "handR.z": 0.1, "handL.z": 0.42})
    strike(m, 0.42, 1.4, "FootR", "Chest.front", {"hips.yaw": 56, "hips.roll": -24, "hips.pitch": -14, "chest.yaw": -30, "hips.x": 0.1, "hips.z": 0.12, "hips.y": -0.02, "footL.yaw": 50, "freeR": 1, "legR.flex": 62, "legR.spread": 56, "legR.knee": 4, "handR.x": -0.5, "handR.y": -0.12, "handR.z": -0.2, "handL.x": 0.3, "handL.z": 0.2})
    m.phase(0.58, A={"legR.flex": 78, "legR.spread": 30, "legR.knee": 24, "hips.yaw": 84})
    return m.phase(0.78, A={"freeR": 0, "hips.roll": 0, "hips.yaw": 0, "hips.pitch": 8, "hips.x": 0.03, "hips.z": 0, "footL.yaw": 10}).home(1.0)


def lunge():
    """A punch from far away, with one long step."""
    m = alone("Lunge", 0.9)
    m.phase(0.16, A={"hips.y": -0.3, "hips.yaw": -44, "chest.yaw": -14, "hips.pitch": 22, "handR.x": -0.34, "handR.y": 0.0, "handR.z": -0.08, "fist": 1})
    strike(m, 0.42, 1.3, "HandR", "Spine.front", {"at": (0, 1.1, 0), "hips.y": -0.26, "hips.yaw": 32, "chest.yaw": 20, "hips.pitch": 22, "chest.pitch": 12, "handL.z": 0.1, "footR.pitch": 36, **fist("R", 0.03, 0.08, 0.8)})
    return m.phase(0.58, A={"hips.yaw": 42}).home(0.9)


def parry():
    """Pushes the blow aside with the forearm."""
    m = alone("Parry", 0.6)
    m.phase(0.10, A={"handL.x": -0.02, "handL.y": 0.36, "handL.z": 0.36, "hips.yaw": 8, "chest.yaw": 12, "hips.y": -0.14})
    m.phase(0.22, A={"handL.x": 0.36, "handL.z": 0.34, "handL.twist": -40, "hips.yaw": -20, "chest.yaw": -14})
    return m.home(0.6)


def charge():
    """Runs at the opponent with the shoulder first."""
    m = alone("Charge", 1.0)
    m.phase(0.16, A={"hips.y": -0.24, "hips.pitch": 24})
    m.phase(0.38, A={"at": (0, 0.75, 0), "hips.pitch": 30, "handL.z": 0.3, "handR.z": 0.1})
    strike(m, 0.60, 1.5, "ArmR", "Chest.front", {"at": (0, 1.5, 0), "hips.y": -0.28, "hips.pitch": 38, "hips.yaw": 30, "chest.yaw": 20, "shrugR": 12, "handR.y": -0.1, "handR.x": -0.2})
    return m.phase(0.76, A={"hips.pitch": 34}).home(1.0)


def charge_punch():
    """At the end of a run: plants the front foot, and punches with full weight."""
    m = alone("ChargePunch", 0.9)
    m.phase(0.14, A={"hips.pitch": 22, "hips.yaw": -36, "chest.yaw": -16, "handR.x": -0.3, "handR.y": 0.3, "handR.z": 0.0})
    strike(m, 0.40, 1.6, "HandR", "Head.front", {"at": (0, 0.9, 0), "hips.y": -0.2, "hips.pitch": 18, "hips.yaw": 30, "chest.yaw": 26, **fist("R", 0.05, 0.32, 0.8)})
    return m.phase(0.56, A={"hips.yaw": 36}).home(0.9)


def charge_kick():
    """At the end of a run: jumps, sole first."""
    m = alone("ChargeKick", 1.1)
    m.phase(0.18, A={"hips.y": -0.24, "hips.pitch": 14})
    m.phase(0.46, A={"hips.y": 0.14, "hips.z": 0.5, "hips.pitch": -34, "hips.yaw": -16, "chest.pitch": 14, "free": 1, "legR.flex": 70, "legR.knee": 4, "legL.flex": 40, "legL.knee": 110, "hand.x": 0.42, "hand.y": 0.1, "hand.z": 0.12}, hit={"B": 1.7}, lands={"FootR": "Chest.front"})
    m.phase(0.74, A={**HEAVY, "at": (0, 1.0, 0), "free": 0, "hips.y": -0.32, "hips.pitch": 24})
    return m.home(1.1)


def charge_grab():
    """At the end of a run: dives in low with both arms open."""
    m = alone("ChargeGrab", 0.9)
    m.phase(0.18, A={"hips.y": -0.22, "hips.pitch": 24, "hand.x": 0.46, "hand.y": 0.0, "hand.z": 0.34, "fist": 0.1})
    m.phase(0.46, A={"at": (0, 0.85, 0), "hips.y": -0.34, "hips.pitch": 46, "head.pitch": 20, "hand.x": 0.2, "hand.z": 0.56}, hit={"B": 1.2})
    return m.phase(0.56, A={"hand.x": 0.06, "hand.z": 0.46}).home(0.9)


def hit_legs():
    """One leg slips away for a moment."""
    m = alone("HitLegs", 0.7)
    m.phase(0.09, A={"hips.y": -0.26, "hips.roll": 14, "hips.x": -0.06, "hips.pitch": 20, "head.pitch": 16}, hit={"A": 0.3})
    m.phase(0.30, A={"hips.y": -0.3, "hips.roll": 10, "chest.roll": -8, "handL.y": -0.2, "handL.z": 0.3, "fist": 0.4})
    return m.home(0.7)


def hit_hard():
    """Turns half away with two steps and loose arms."""
    m = alone("HitHard", 1.0)
    m.phase(0.08, A={"head.pitch": -26, "head.yaw": -50, "head.roll": -16, "chest.yaw": -24, "chest.pitch": -10}, hit={"A": 0.5})
    m.phase(0.32, A={"at": (0, -0.35, -35), "hips.pitch": -8, "hips.yaw": -30, "chest.yaw": -20, "spine.pitch": -8, "hand.x": 0.5, "hand.y": 0.1, "hand.z": 0.16, "fist": 0.2, "hips.y": -0.14})
    m.phase(0.62, A={"at": (0, -0.6, -15), "hips.pitch": 22, "hips.y": -0.2, "head.yaw": 0, "head.pitch": 20, "hand.y": -0.1})
    return m.home(1.0, A={**HEAVY, "at": (0, -0.6, 0)})


def hit_behind():
    """A blow from behind: stumbles forward."""
    m = alone("HitBehind", 0.8)
    m.phase(0.09, A={"hips.z": 0.1, "hips.pitch": -10, "spine.pitch": -14, "chest.pitch": -16, "head.pitch": -26, "hand.x": 0.46, "hand.y": 0.1, "hand.z": 0.05, "fist": 0.2}, hit={"A": 0.3})
    m.phase(0.34, A={"at": (0, 0.35, 0), "hips.z": 0, "hips.pitch": 28, "spine.pitch": 14, "chest.pitch": 12, "head.pitch": 20, "hand.y": -0.05, "hand.z": 0.42, "hips.y": -0.2})
    return m.home(0.8)


def fall_front():
    """Falls on the knees, then on the face."""
    m = alone("FallFront", 1.3)
    m.phase(0.14, A={"head.pitch": 30, "chest.pitch": 20, "spine.pitch": 14, "hand.x": 0.34, "hand.y": -0.2, "hand.z": 0.2, "fist": 0.2})
    m.phase(0.42, A={"hips.y": -0.42, "hips.pitch": 14, "hips.z": 0.06, "free": 1, "leg.flex": 6, "leg.knee": 80, "leg.point": 30, "headfree": 1})
    m.phase(0.60, A={"hips.y": -0.5, "hips.pitch": 50, "hips.z": 0.24, "leg.flex": 4, "leg.knee": 50, "hand.z": 0.4, "hand.y": 0.1})
    m.phase(0.80, A={**ON_FRONT, "hips.z": 0.35}, hit={"A": 0.8}).event(0.8, "OnBodyFall")
    return m.rest(1.3, ON_FRONT, 0.35)


def kip_up():
    """Rolls back on the shoulders and jumps up with a swing of the legs."""
    m = alone("KipUp", 1.3, ON_BACK)
    m.phase(0.08, A={"hand.z": 0.14})
    m.phase(0.28, A={"hips.pitch": -130, "hips.y": -0.55, "hips.z": -0.1, "spine.pitch": 20, "chest.pitch": 24, "leg.flex": 100, "leg.knee": 20, "loose": 0, "hand.x": 0.3, "hand.y": 0.35, "hand.z": 0.05, "nod.pitch": 20, "nod.yaw": 0})
    m.phase(0.42, A={"hips.pitch": -104, "hips.y": -0.56, "spine.pitch": -6, "chest.pitch": -4, "leg.flex": 34, "leg.knee": 40})
    m.phase(0.58, A={**HEAVY, "lie": 0, "hips.pitch": -46, "hips.y": -0.42, "hips.z": -0.04, "spine.pitch": -12, "chest.pitch": -14, "free": 0, "hand.y": 0.0, "hand.z": -0.2})
    m.phase(0.78, A={**HEAVY, "hips.y": -0.4, "hips.pitch": 18, "free": 0, "headfree": 0, "hand.x": 0.4, "hand.y": -0.05})
    return m.home(1.3)


def goes(x, z, yaw, feet=HEAVY):
    """Walks there without changing the own place in the fight, which somebody else takes."""
    pose = {"hips.x": x, "hips.z": z, "hips.yaw": yaw, "head.yaw": yaw}
    c, s = np.cos(np.radians(yaw)), np.sin(np.radians(yaw))
    for foot in ("footL", "footR"):
        u, w = feet[foot + ".x"], feet[foot + ".z"]
        pose |= {foot + ".x": x + u * c + w * s, foot + ".z": z + w * c - u * s, foot + ".yaw": feet[foot + ".yaw"] + yaw}
    return pose


CRAWL = {"hips.y": -0.5, "hips.pitch": 52, "spine.pitch": 14, "chest.pitch": 10, "head.pitch": 40, "hand.x": 0.24, "hand.y": 0.3, "hand.z": 0.3, "fist": 0.1}
KNEES_BELOW = {"footL.x": 0.2, "footL.z": -0.14, "footL.yaw": 14, "footR.x": -0.2, "footR.z": -0.26, "footR.yaw": -14}
ERECT = {"hips.y": -0.1, "hips.pitch": 8, "spine.pitch": 4, "chest.pitch": 4, "head.pitch": 0}


# Squats outside the ropes, where a partner stands up or has stood.
OUTSIDE = {**CRAWL, "hips.y": -0.44, "hips.pitch": 16, "spine.pitch": 4, "chest.pitch": 0, "head.pitch": 6, "hand.y": 0.1}


def tag_out():
    """Runs to the ropes, slaps the partner's hand in front of the camera, and leaves below the ropes, feet first."""
    m = alone("TagOut", 2.1)
    m.phase(0.32, A={**ERECT, **goes(0.5, -0.3, 66), "hips.pitch": 20, "chest.yaw": 16, "head.yaw": 104})
    m.phase(0.66, A={**goes(1.2, -0.8, 80), "chest.yaw": 0, "handR.x": -0.1, "handR.y": 0.34, "handR.z": 0.36, "fist": 0.2})
    m.phase(1.08, A={**ERECT, **goes(1.75, -1.0, 16), "handR.x": -0.04, "handR.y": 0.42, "handR.z": 0.54, "fistR": 0}, hit={"A": 0.1})
    m.phase(1.36, A={**HEAVY, **goes(2.25, -1.15, -40), "hips.pitch": 26, "hips.y": -0.2})
    m.phase(1.62, A={**CRAWL, **goes(2.75, -1.25, -90, KNEES_BELOW)})
    m.phase(1.96, A={**CRAWL, **goes(3.5, -1.3, -90, KNEES_BELOW)})
    return m.phase(2.10, A={**OUTSIDE, **goes(3.6, -1.3, -90, KNEES_BELOW)})


def tag_partner():
    """Enters below the ropes, slaps the other's hand, and takes the other's place."""
    m = alone("TagPartner", 2.1, {**HEAVY, **OUTSIDE, **goes(3.55, 0.1, -90, KNEES_BELOW)})
    m.phase(0.34, A={**CRAWL, **goes(3.45, 0.1, -90, KNEES_BELOW)})
    m.phase(0.78, A={**CRAWL, **goes(2.6, 0.1, -90, KNEES_BELOW)})
    m.phase(1.08, A={**ERECT, **goes(2.05, 0.07, -164), "handL.x": 0.04, "handL.y": 0.42, "handL.z": 0.54, "fistL": 0}, hit={"A": 0.1})
    m.phase(1.38, A={**HEAVY, **goes(1.35, 0.0, -75), "head.yaw": -40, "hips.pitch": 16})
    m.phase(1.66, A={**goes(0.6, 0.0, -40), "head.yaw": 0, "hips.pitch": 14})
    return m.phase(1.97, A={**HEAVY, **goes(0, 0, 0), "hips.yaw": HEAVY["hips.yaw"]}).home(2.1)


def tag_in():
    """Loosens the shoulders and raises the fists."""
    m = alone("TagIn", 0.7)
    m.phase(0.20, A={"hips.y": -0.06, "chest.pitch": -4, "hand.x": 0.12, "hand.y": 0.1, "hand.z": 0.34, "fist": 1, "shrug": 12})
    return m.phase(0.36, A={"hand.x": 0.04, "shrug": 0}, hit={"A": 0.1}).home(0.7)


def hand_over_partner():
    """Enters from the corner behind, kicks the opponent whom the partner holds, and stays."""
    m = alone("HandOverPartner", 2.8, {**AT_EASE, **standing_at(0.9, -2.0)})
    m.phase(0.40, A={**HEAVY, "at": (0.85, -1.3, -6), "hips.pitch": 22, "hips.y": -0.16})
    m.phase(0.75, A={"at": (0.7, -0.35, -16)})
    m.phase(1.05, A={"at": (0.12, 0.42, -4), "hips.y": -0.2, "hips.pitch": 12})
    m.phase(1.25, A={"hips.y": -0.02, "hips.pitch": -30, "hips.x": 0.08, "chest.pitch": 16, "spine.pitch": 10, "freeR": 1, "legR.flex": 80, "legR.knee": 4, "legR.spread": 2, "hand.x": 0.4, "hand.y": 0.1, "hand.z": 0.12}, hit={"B": 1.6})
    m.phase(1.40, A={"legR.flex": 70, "legR.knee": 30})
    m.phase(1.70, A={**HEAVY, "freeR": 0, "at": (0.05, 0.6, -4)})
    return m.home(2.8, A={**HEAVY, "at": (0, 0.5, 0)})


def guest_cheer():
    """Cheers for a friend at the far ropes."""
    x, z = 2.55, 0.3
    m = alone("GuestCheer", 4.6, {**AT_EASE, **standing_at(x, z)})
    m.phase(0.50, A={"at": (x, z, -80), "hand.x": 0.14, "hand.y": 0.1, "hand.z": 0.34, "head.pitch": 4})
    for k in range(3):  # claps
        m.phase(0.75 + 0.4 * k, A={"hand.x": 0.03}).phase(0.95 + 0.4 * k, A={"hand.x": 0.18})
    m.phase(2.20, A={"hips.y": -0.14, "hand.x": 0.3, "hand.y": -0.1})
    m.phase(2.50, A={**RAISED, "hips.y": 0.02, "chest.pitch": -10, "head.pitch": -14})
    m.phase(3.00, A={"hand.y": 0.58}).phase(3.40, A={"hand.y": 0.7}).phase(3.80, A={"hand.y": 0.58})
    return m.home(4.6, A={**AT_EASE, "at": (x, z, -80)})


MOVES = [guest_cheer, jab, cross, elbow, low_kick, knee, uppercut, big_boot, dash_forward, dash_back, block_pose, block_hit, hit_head, hit_belly, dazed, fall_back, stand_up_back, stand_up_front, intro, intro_power, intro_flyer, intro_show, intro_thump, intro_shadow, intro_friends, intro_stretch, defeat, chop, body_blow, roundhouse, lunge, parry, charge, charge_punch, charge_kick, charge_grab, hit_legs, hit_hard, hit_behind, fall_front, kip_up, tag_out, tag_partner, tag_in, hand_over_partner]
