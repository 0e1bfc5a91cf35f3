"""Moves with a ladder, which stands ahead of the climber. In matches for an object above the ring, the opponent holds on
to its far side."""
import functools

import numpy as np

from motion import expand, mirrored
from pairs import Move, figure
from person import Person
from raising import SECONDS, lifted, side
from stances import DAZED, DOWN, HEAVY, trunk
from throws import CROUCH, GASPS, STIRS, splash
from turns import unit

RUNG = 0.3  # metres between rungs
FEET = {"footL.x": 0.1, "footR.x": -0.1, "footL.z": 0.12, "footR.z": 0.12, "footL.yaw": 4, "footR.yaw": -4}
AHEAD, TOP = 0.18, 1.96  # metres from the climber's root to the ladder, and the height of its top


def on_ladder(left, right, hips, holds=(TOP, TOP), **more):
    """The climber with each foot on a rung (0 is the mat), the hips so much higher than when standing on the lower one, and
    the hands on the sides of the ladder at these heights."""
    climber = figure("Falcon")
    low = min(left, right) * RUNG
    pose = expand({**trunk(0, 14, 8, 4, -24), **FEET, "foot.z": AHEAD / climber.size, "footL.y": left * RUNG / climber.size, "footR.y": right * RUNG / climber.size,
                   "hips.y": (low + hips) / climber.size, "hips.z": -0.1, "elbow": 0.7, "fist": 0.8, "knee": 0.16, **more})
    return with_hands(climber, pose, [np.array([sign * 0.22, height + 0.03, AHEAD - 0.08]) for sign, height in zip((1, -1), holds)])


def with_hands(climber, pose, wrists):
    """The pose with the left and the right wrist at these places."""
    person = Person(climber, pose)
    person.trunk(*person.stand())
    for name, wrist in zip("LR", wrists):
        place = person.world["Chest"].T @ (wrist - person.place["Chest"]) / climber.arms
        pose.update({f"hand{name}.{axis}": value for axis, value in zip("xyz", place)})
    return pose


def lifting(seconds, at, stands=0.0, **more):
    """The climber has seized the lying ladder so many seconds ago, and lifts it. `at` is the climber's place, and `stands`
    that from which the ladder will be climbed."""
    climber = figure("Falcon")
    pose = expand({"elbow": 0.6, "fist": 0.8, "knee": 0.2, **more})
    place, turned = lifted(seconds)
    rails = [side(place, turned, sign) + (0, 0, AHEAD + climber.size * stands) for sign in (1, -1)]
    root = dict(zip(("root.x", "root.z", "root.yaw"), at))
    shoulders = Person(climber, {**pose, **root})
    shoulders.trunk(*shoulders.stand())
    wrists = [rail + 0.09 * unit(shoulders.place["Arm" + name] - rail) for name, rail in zip("LR", rails)]
    return {**with_hands(climber, {**pose, **root}, wrists), "at": at}


def set_up(m, seized, stands=0.0, B=None):
    """Lifts a ladder that lies between the wrestlers and the audience, and sets it up. Ends before the first rung."""
    astride = {"foot.x": 0.3, "foot.z": 0.06, "foot.yaw": 14}
    bent = {**trunk(-0.42, 58, 22, 12, 20), **astride}
    m.phase(seized, A=lifting(0.0, (-0.1, stands + 0.16, -88), stands, **bent), B=B)
    m.phase(seized + 0.16, A=lifting(0.16, (-0.1, stands + 0.16, -86), stands, **{**trunk(-0.5, 40, 16, 8, 10), **astride}))
    m.phase(seized + 0.46, A=lifting(0.46, (-0.08, stands + 0.08, -46), stands, **{**trunk(-0.2, 22, 8, 4, 8), **astride}))
    return m.phase(seized + SECONDS, A={**on_ladder(0, 0, -0.04, (1.45, 1.45), **UPRIGHT), "at": (0, stands, 0)})


# the trunk of a climber whose face is away from the ladder
UPRIGHT = {"hips.pitch": 6, "spine.pitch": 0, "chest.pitch": -4, "hips.z": -0.27}
CLINGING = on_ladder(3, 3, -0.16, (1.7, 1.7), **{"hips.pitch": 2, "spine.pitch": 2, "chest.pitch": 0, "hips.z": -0.16})
REACHING = {**on_ladder(4, 4, -0.02, **{"hips.pitch": -2, "spine.pitch": -4, "chest.pitch": -6, "head.pitch": -20, "hips.z": -0.08}), "hand.x": 0.14, "hand.y": 0.6, "hand.z": 0.1, "elbow": 0.9, "fist": 0.2}
# the opponent has seized the climber's left boot through the ladder
HELD = {**CLINGING, "freeL": 1, "legL.flex": 60, "legL.knee": 22, "legL.spread": 0, "legL.point": -30}
TUGGING = {**mirrored(HEAVY), "home": 1, "hips.y": -0.2, "hips.z": 0.1, "hips.pitch": 10, "hips.yaw": 0, "spine.yaw": 0, "chest.yaw": 0, "hand.x": 0.08, "hand.y": 0.06, "hand.z": 0.4, "fist": 0.8, "head.pitch": -24}
BOOT = {"B.L": "ShinL.right@0.85", "B.R": "ShinL.left@0.85"}  # round the ankle, with both hands
AT_LADDER, AWAY = (0, 0.08, 0), (0, -0.55, 0)
SEIZED = 0.72  # second of LadderClimb in which the hands seize the ladder on the mat


@functools.cache
def ladder_climb():
    """Pushes the opponent away, sets up the ladder, and climbs it. The opponent gasps for breath, sees what is going on,
    and seizes a boot when the climber reaches the top."""
    m = Move("LadderClimb", 3.0, cast=("Falcon", "Oak")).start()
    m.climbs = [(SEIZED, 3.0)]
    m.phase(0.25, A={"at": (0, 0.3, 0), "hips.pitch": 4, "hand.x": 0.2, "hand.y": 0.12, "hand.z": 0.16})
    m.phase(0.42, A={"hips.pitch": 24, "hand.x": 0.16, "hand.y": 0.08, "hand.z": 0.58}, hit={"B": 0.8}, lands={"HandR": "Chest.front"})
    set_up(m, SEIZED, B={**mirrored(DAZED), "home": 1, "at": AWAY})
    comes_to = ({**GASPS, "hips.x": 0.05}, {"hips.x": -0.04, "hips.pitch": 46}, {"hips.x": 0, "hips.pitch": 26, "headfree": 0, "head.pitch": -26})
    for (time, left, right, hips, holds), rival in zip(((1.66, 0, 1, 0.02, (1.45, 1.35)), (1.88, 2, 1, 0.0, (1.45, 1.6)), (2.1, 2, 3, 0.0, (TOP, TOP))), comes_to):
        m.phase(time, A=on_ladder(left, right, hips, holds, **UPRIGHT), B=rival)
    m.phase(2.32, A=CLINGING, B={**mirrored(HEAVY), "home": 1, "at": AWAY})
    return m.phase(2.75, A=HELD, B={**TUGGING, "at": AT_LADDER}, grips=BOOT).phase(3.0)


def after_climb(name, seconds, holds=None, **more):
    """The hands hold the ladder for the whole clip, or for the seconds `holds`."""
    m = Move(name, seconds, **more).after(ladder_climb())
    m.climbs = [(0, holds or seconds)]
    return m


@functools.cache
def held_boot(pulled=0.0):
    """The left boot stays where the opponent holds it in HELD, or is pulled so many metres away, whatever the body does."""
    climber = figure("Falcon")
    rest = climber.rest
    ankle = Person(climber, expand(HELD)).solve().place["FootL"]
    # a foot that isn't quite free is where its channels say, but takes no step to get there
    place = (ankle - rest["FootL"] + rest["ToeL"] * (1, 0, 1) + (0, -pulled / 2, pulled)) / climber.size
    return {"freeL": 0.001, "footL.pitch": 0, "footL.yaw": 0, **{f"footL.{axis}": value for axis, value in zip("xyz", place)}}


def stretched(rise, **more):
    """The climber reaches up for the prize with the right hand, in vain."""
    return {**on_ladder(3, 3, rise, **{"hips.pitch": 5, "spine.pitch": 2, "chest.pitch": 0, "hips.roll": -6, "head.pitch": -20, "hips.z": -0.14}), "footR.pitch": 30,
            "handR.x": -0.1, "handR.y": 0.84, "handR.z": 0.18, "elbowR": 0.9, "fistR": 0.1, **held_boot(-0.12), **more}


def hold(m, below):
    """One pulls at the boot with the whole weight, so that the other slips down, clings to the ladder, pushes up again and
    stretches for the prize. `below`: how the one who pulls stands."""
    def tug(back, bent, down, up):
        return {"hips.z": below.get("hips.z", 0) + back, "hips.pitch": below["hips.pitch"] + bent, "hips.y": below["hips.y"] + down, "head.pitch": up}

    m.climbs = [(0, 1.2, "L"), (0, 0.4, "R"), (1.05, 1.2, "R")]
    m.phase(0.28, A={**on_ladder(3, 3, -0.3, (1.7, 1.7), **{"hips.pitch": 4, "spine.pitch": 2, "chest.pitch": 0, "hips.roll": 6, "chest.roll": -6, "head.pitch": 20, "hips.z": -0.24}), **held_boot(0.1)}, B=tug(-0.04, -12, -0.1, -8))
    m.phase(0.40, B=tug(-0.06, -11, -0.1, -8))
    m.phase(0.66, A=stretched(0.0), B=tug(0.12, 10, 0.04, -34))
    m.phase(0.86, A=stretched(0.05, **{"handR.y": 0.90}), B=tug(0.1, 6, 0.04, -34))
    return m.phase(1.2, A={**HELD, "footR.pitch": 0}, B=tug(0, 0, 0, below["head.pitch"]))


def ladder_hold():
    return hold(after_climb("LadderHold", 1.2, loop=True), TUGGING)


BLOW = 0.23  # second of each kick in which the fight counts the damage


def kick(m, strength, pose, *lost, at=BLOW):
    """Kicks down at the opponent with the free boot, from this pose. The hands `lost` let go of the other one."""
    m.phase(at * 5 / 9, A={**pose, "freeR": 1, "legR.flex": 80, "legR.knee": 90, "legR.spread": 4, "legR.point": -65, "head.pitch": 30})
    return m.phase(at, A={"legR.flex": 72, "legR.knee": 10}, hit={"B": strength}, lands={"FootR": "Head.front"}, grips=dict.fromkeys(lost))


def ladder_kick():
    """Makes the opponent let go with one hand for a moment, and nearly reaches the prize."""
    m = kick(after_climb("LadderKick", 1.3), 0.7, HELD, "B.R")
    m.climbs = [(0, 1.3, "L"), (0, 0.5, "R"), (1.15, 1.3, "R")]
    m.phase(0.70, A=stretched(0.04, freeR=0, **{"handR.y": 0.86}), B={**TUGGING, "hips.pitch": -8, "spine.pitch": -4, "hips.z": -0.08, "headfree": 1, "nod.pitch": -20, "handR.x": -0.4, "handR.y": 0.3, "handR.z": 0.2})
    m.phase(0.94, A={"handR.y": 0.90, "handR.x": -0.06}, B={**TUGGING, "headfree": 0}, grips={"B.R": BOOT["B.R"]})
    return m.phase(1.30, A={**HELD, "footR.pitch": 0})


# How the opponent stands after the second and the third answer from above: with one foot on the first rung, then with both.
# Feet that aren't quite free go where their channels say, without a step.
RUNG_1 = {"freeR": 0.001, "footR.x": -0.1, "footR.z": 0.54, "footR.y": 0.31, "footR.yaw": 0}
ONE_FOOT_UP = {**TUGGING, **RUNG_1, "at": AT_LADDER, "hips.y": -0.06, "hips.z": 0.2, "hips.pitch": 18, "head.pitch": -34}
BOTH_FEET_UP = {**ONE_FOOT_UP, "freeL": 0.001, "footL.x": 0.1, "footL.z": 0.54, "footL.y": 0.31, "footL.yaw": 0, "hips.y": 0.14, "hips.z": 0.2, "hips.pitch": 10}


def in_turn(kicks, name, seconds, before, **more):
    """A clip that is drawn instead of `name` after so many kicks."""
    return Move(f"rungs/{name}{kicks}", seconds, roots=name, **more).after(before)


@functools.cache
def stamp():
    """The second answer: stamps on the hands that hold the boot. The opponent shakes them, and sets a foot on the ladder."""
    m = in_turn(1, "LadderKick", 1.3, ladder_climb())
    m.climbs = [(0, 1.3, "L"), (0, 0.5, "R"), (1.15, 1.3, "R")]
    m.phase(0.13, A={**HELD, "freeR": 1, "legR.flex": 112, "legR.knee": 118, "legR.spread": -4, "legR.point": -30, "head.pitch": 44, "hips.pitch": 0, "hips.y": HELD["hips.y"] + 0.05})
    m.phase(BLOW, A={**HELD, "legR.flex": 64, "legR.knee": 14, "legR.spread": -8, "legR.point": -40, "head.pitch": 46}, hit={"B": 0.5}, lands={"FootR": "HandL.top"}, grips={"B.L": None, "B.R": None})
    shaken = {**TUGGING, "hips.pitch": -6, "spine.pitch": 10, "chest.pitch": 10, "hips.z": -0.1, "handL.x": 0.1, "handL.y": 0.06, "handL.z": 0.26, "handR.x": -0.1, "handR.y": 0.02, "handR.z": 0.28, "fist": 0.1, "elbow": 1}
    m.phase(0.42, A={"legR.flex": 70, "legR.knee": 40}, B={**shaken, "head.pitch": 30, "hand.bend": -30})
    m.phase(0.52, B={"hand.bend": 40, "hand.y": 0.12}).phase(0.64, A=stretched(0.03, freeR=0, **{"handR.y": 0.88}), B={"hand.bend": -30, "hand.y": 0.02, "head.pitch": -10})
    m.phase(0.86, A=stretched(0.05, **{"handR.y": 0.90, "handR.x": -0.04}), B={**ONE_FOOT_UP, "footR.y": 0.4, "footR.z": 0.46, "hips.y": -0.16, "hips.z": 0, "hand.z": 0.5})
    m.phase(1.02, B=ONE_FOOT_UP, grips=BOOT)
    return m.phase(1.30, A={**HELD, "footR.pitch": 0})


@functools.cache
def strike_down():
    """The third answer: a fist from above. The foot slips off the rung; then the opponent climbs it with both feet."""
    m = in_turn(2, "LadderKick", 1.3, stamp())
    m.climbs = [(0, 1.3, "L"), (0, 0.06, "R"), (1.1, 1.3, "R")]
    low = {**on_ladder(3, 3, -0.06, **{"hips.x": -0.14, "hips.pitch": 30, "hips.roll": 30, "spine.pitch": 10, "spine.roll": 8, "head.pitch": 46, "hips.z": -0.08}), **held_boot()}
    m.phase(0.12, A={**on_ladder(3, 3, -0.02, **{"hips.pitch": 0, "spine.pitch": -4, "chest.yaw": -30, "head.pitch": 40, "hips.z": -0.16}), **held_boot(), "handR.x": -0.46, "handR.y": 0.44, "handR.z": 0.12, "fistR": 1})
    m.phase(BLOW, A={**low, "chest.yaw": 24, "handR.x": -0.04, "handR.y": 0.34, "handR.z": 0.6, "fistR": 1}, hit={"B": 0.7}, lands={"HandR": "Head.front"}, grips={"B.R": None})
    m.phase(0.46, A={"chest.yaw": 10, "handR.y": 0.1, "handR.z": 0.4}, B={**TUGGING, "at": AT_LADDER, "freeR": 1, "legR.flex": 34, "legR.knee": 40, "hips.y": -0.3, "hips.z": -0.04, "hips.pitch": -10, "headfree": 1, "nod.pitch": -10, "handR.x": -0.44, "handR.y": 0.3, "handR.z": 0.2})
    m.phase(0.68, A=stretched(0.04, **{"handR.y": 0.90}), B={"hips.y": -0.26, "hips.pitch": 6, "headfree": 0})
    m.phase(0.90, A=stretched(0.05, **{"handR.y": 0.90}), B=ONE_FOOT_UP, grips={"B.R": BOOT["B.R"]})
    m.phase(1.12, B=BOTH_FEET_UP)
    return m.phase(1.30, A={**HELD, "footR.pitch": 0})


@functools.cache
def shake_off():
    """The fourth answer: both hands on the ladder, the climber pulls the boot up, and drives it into the chest. The
    opponent drops to the mat, and has to begin again."""
    m = in_turn(3, "LadderKick", 1.3, strike_down())
    m.climbs = [(0, 1.3, "L"), (0, 0.62, "R"), (1.15, 1.3, "R")]
    m.phase(0.07, A={**HELD, "hips.roll": 6, "hips.x": 0.03, "legL.spread": 8}, B={"hips.x": -0.03, "hips.roll": 4})
    m.phase(0.14, A={"hips.roll": -4, "hips.x": -0.02, "legL.flex": 84, "legL.knee": 86, "legL.spread": -4, "head.pitch": 34}, B={"hips.x": 0.02, "hips.roll": -4, "hips.z": 0.24})
    m.phase(BLOW, A={"hips.roll": 0, "legL.flex": 60, "legL.knee": 4, "legL.point": -50}, hit={"B": 1}, lands={"FootL": "Chest.front"}, grips=dict.fromkeys(BOOT))
    m.phase(0.42, A={"legL.flex": 56}, B={**TUGGING, "at": AT_LADDER, "free": 1, "leg.flex": 16, "leg.knee": 30, "hips.roll": 0, "hips.x": 0, "hips.y": 0.02, "hips.z": -0.06, "hips.pitch": -16, "headfree": 1, "nod.pitch": 10, "hand.x": 0.44, "hand.y": 0.3, "hand.z": 0.3})
    m.phase(0.6, A={**HELD, "legL.flex": 40, "legL.knee": 40}, B={**TUGGING, "at": AT_LADDER, "free": 0, "hips.y": -0.4, "hips.pitch": 30, "headfree": 0, "head.pitch": 20, "hand.x": 0.3, "hand.y": -0.1, "hand.z": 0.3})
    m.phase(0.84, A=stretched(0.04, freeL=0.001, freeR=0, **{"handR.y": 0.90}), B={"hips.y": -0.34})
    m.phase(1.08, A=stretched(0.02, **{"handR.y": 0.88}), B=TUGGING, grips=BOOT)
    return m.phase(1.30, A={**HELD, "footR.pitch": 0})


def ladder_take():
    """The last kick knocks the opponent down, and the way to the prize is free."""
    m = kick(after_climb("LadderTake", 4.2, holds=0.5), 1.6, HELD, *BOOT, at=0.36)
    m.fall(1.0, 2.1, A={**REACHING, "freeL": 0, "freeR": 0}, way="toppled")
    m.phase(1.45, A={"hand.x": 0.11, "hand.y": 0.66, "fist": 0.2}, B=DOWN).event(1.45, "OnWeaponON", "Prize")
    m.phase(1.85, A={"hand.x": 0.3, "hand.y": 0.06, "hand.z": 0.44, "elbow": 1, "head.pitch": 16})
    high = {"hand.y": 0.68, "hand.z": 0.26, "elbow": 1.4}  # ahead of high hats
    m.phase(2.40, A={**high, "hips.yaw": -16, "spine.yaw": -16, "chest.yaw": -20, "head.yaw": -50, "hips.pitch": -4, "head.pitch": -12})
    m.phase(2.75, A={"hand.y": 0.6}).phase(3.05, A={"hand.y": 0.72})
    return m.phase(3.45, A={"hand.y": 0.62}).phase(3.75, A={"hand.y": 0.72}).phase(4.20, A={"hand.y": 0.68})


def ladder_fall():
    """Pulls the climber off by the boot, knocks the ladder's feet away (props.topples), and claims the prize. The climber
    lands on the feet, goes down on one knee, and stays bent."""
    m = after_climb("LadderFall", 2.2, holds=0.1)
    m.phase(0.25, A={"hips.roll": 10, "hand.x": 0.5, "hand.y": 0.4, "legL.knee": 4}, B={"hips.pitch": -12, "hips.z": -0.14, "hips.y": -0.3})
    m.phase(0.45, A={"hips.pitch": -20, "hand.y": 0.5}, B={"hips.pitch": -24, "hand.y": 0.3}, grips=dict.fromkeys(BOOT))
    m.phase(0.54, B={"freeR": 1, "legR.flex": 38, "legR.knee": 6, "legR.spread": 6, "legR.point": 0})
    m.phase(0.66, A={"free": 1, "legL.flex": 76, "legL.knee": 60, "legR.flex": 40, "legR.knee": 70, "leg.spread": 10, "hips.pitch": -26, "hips.roll": 0, "spine.pitch": 12, "chest.pitch": 10, "head.pitch": 24, "handL.x": 0.56, "handL.y": 0.3, "handL.z": 0.2, "handR.x": -0.6, "handR.y": 0.0, "handR.z": -0.1, "foot.y": 0}, B={"legR.spread": -34, "hips.yaw": 16})
    m.phase(0.88, B={"freeR": 0, "hips.yaw": 0}, A={"free": 0, **trunk(-0.12, 16, 8, 6, 20), "at": (0, -0.35, 0), "hand.y": 0.3, "hand.z": 0.2}, hit={"A": 0.8}).leap(0.45, 0.88)
    m.phase(1.04, A={**trunk(-0.44, 52, 20, 12, 22), "hand.x": 0.28, "hand.y": -0.2, "hand.z": 0.5}, B={"hips.pitch": 10, "hand.x": 0.3, "hand.y": 0, "hand.z": 0.24})
    on_knee = {"footL.x": 0.15, "footL.z": 0.16, "footL.yaw": 8, "footR.x": -0.17, "footR.z": -0.4, "footR.yaw": 0, "footR.pitch": 64, "at": (0, -0.35, 0)}
    mine = {"hips.y": -0.07, "hips.pitch": -2, "hips.z": 0, "spine.pitch": -2, "chest.pitch": -10, "head.pitch": -40, "handL.x": 0.2, "handL.y": 0.64, "handL.z": 0.16, "elbowL": 1, "fistL": 0.7, "handR.x": -0.3, "handR.y": -0.1, "handR.z": 0.2}
    m.phase(1.24, A={**trunk(-0.48, 30, 16, 10, 40), **on_knee, "handL.x": 0.16, "handL.y": -0.2, "handL.z": 0.34, "handR.x": -0.2, "handR.y": -0.3, "handR.z": 0.2}, B=mine)
    m.phase(1.45, A={"hips.pitch": 36, "head.pitch": 46}, B={"handL.y": 0.56, "chest.pitch": -6}).phase(1.62, A={"hips.pitch": 26, "head.pitch": 14}, B={"handL.y": 0.66, "chest.pitch": -10})
    m.phase(2.02, A={**DAZED, "home": 1, "at": (0, -0.1, 0)}, B={**mirrored(HEAVY), "home": 1, "at": AT_LADDER})
    return m.home(2.2, A={**DAZED, "at": (0, 0, 0)})


def ladder_splash():
    """Kicks the opponent down, climbs a ladder that somebody has pushed in, and jumps from its top."""
    m = Move("LadderSplash", 6.3, cast=("Falcon", "Oak")).start(B=DAZED)
    m.climbs = [(1.12, 2.9)]
    below = {"at": (0, -0.3, 0)}  # where the ladder stands
    m.phase(0.20, A={"at": (0, 0.54, 0), "hips.yaw": -22, "hips.x": 0.1, "hips.y": -0.12})
    m.phase(0.40, A={"hips.yaw": 40, "hips.x": 0.12, "hips.pitch": -16, "freeR": 1, "legR.flex": 80, "legR.spread": 8, "legR.knee": 8}, B={"headfree": 1}, hit={"B": 1}, lands={"FootR": "Spine.front"})
    m.fall(0.78, 1.85, A={**HEAVY, "freeR": 0})
    set_up(m, 1.12, below["at"][1], B=DOWN)
    for time, left, right, hips, holds in ((2.02, 0, 1, 0.02, (1.45, 1.35)), (2.22, 2, 1, 0.0, (1.45, 1.6)), (2.42, 2, 3, 0.0, (TOP, TOP)), (2.62, 4, 3, 0.0, (TOP, TOP))):
        m.phase(time, A={**on_ladder(left, right, hips, holds, **UPRIGHT), **below})
    m.phase(2.78, A={**on_ladder(4, 5, -0.1, **{"hips.pitch": 24, "hips.z": -0.16}), **below}, B=STIRS)
    m.phase(3.04, A={**on_ladder(TOP / RUNG, 5, 0.04, **{"hips.pitch": 34, "hips.z": -0.06}), **below})
    high = TOP / m.figures["A"].size
    m.phase(3.40, A={**on_ladder(TOP / RUNG, TOP / RUNG, 0.0), **below, **trunk(high, -2, -6, -8, -14), "hips.z": 0.14, "hand.x": 0.42, "hand.y": 0.62, "hand.z": 0.1, "elbow": 1.5, "fist": 0})
    m.phase(3.70, A={"hand.y": 0.68}, B=DOWN)
    m.phase(4.00, A={**trunk(high - 0.36, 34, 14, 10, 20), "hand.x": 0.3, "hand.y": -0.3, "hand.z": -0.1})
    m.phase(4.17, A={"hips.y": high - 0.02, "hips.z": 0.26, "hips.pitch": 24, "spine.pitch": 0, "chest.pitch": -6, "foot.pitch": 40, "hand.x": 0.36, "hand.y": 0.5, "hand.z": 0.2})
    splash(m, 4.17, 5.08, 2.05, 1.7)
    m.phase(5.78, A={**CROUCH, "hips.pitch": 400, "free": 0, "headfree": 0, "loose": 0, "hips.y": -0.5, "at": (0, 0.5, 0)}, B=DOWN)
    return m.home(6.3, A={**HEAVY, "hips.pitch": 369})


MOVES = [ladder_splash, ladder_climb, ladder_hold, ladder_kick, ladder_take, ladder_fall]
# drawn in place of the same kick, or the same pull, again and again
IN_TURN = {"rungs/LadderKick1": stamp, "rungs/LadderKick2": strike_down, "rungs/LadderKick3": shake_off,
           "rungs/LadderHold2": lambda: hold(in_turn(2, "LadderHold", 1.2, stamp(), loop=True), ONE_FOOT_UP),
           "rungs/LadderHold3": lambda: hold(in_turn(3, "LadderHold", 1.2, strike_down(), loop=True), BOTH_FEET_UP)}
