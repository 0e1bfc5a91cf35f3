"""How specials begin whose attacker neither locks up with the opponent nor takes a headlock: a shove before a run-up, a
boot in the belly, and a pull at the wrist. The first part seizes or strikes the opponent, who can turn the special round
during the second one. Also reversals of specials that begin or end with a run-up."""
import functools

from holds import REACH, STEP
from pairs import RUN_UP, Move
from stances import DAZED, HEAVY, POISED, trunk
from throws import SWAYS

# the arms of a fighter who is bent double: they hang down to the mat
HANG = {"hand.x": 0.2, "hand.y": -0.08, "hand.z": 0.46, "elbow": 0.8, "fist": 0.3}
PALMS = {"HandL": "Chest.front", "HandR": "Chest.front"}


@functools.cache
def shove_init1():
    """One long step, with both palms against the chest."""
    m = Move("ShoveInit1", 0.6, cast=("Oak", "Falcon")).start(gap=REACH)
    m.phase(0.30, A={"at": (0, 0.5, 0), "hips.y": -0.22, "hips.pitch": 16, "hand.x": 0.17, "hand.y": 0.24, "hand.z": 0.28, "hand.bend": -50, "hand.twist": 0, "fist": 0, "elbow": 1.4}, B={"hand.y": 0.16, "hand.z": 0.34})
    return m.phase(0.50, A={"at": (0, 0.2 + STEP, 0), "hips.pitch": 18, "hand.z": 0.44}, B={"hips.pitch": 4, "hand.x": 0.34, "hand.y": 0.14}, lands=PALMS).phase(0.6)


def shove_init2():
    """Throws the opponent back, pulls the opponent close again by the neck, and hurls the opponent away for a run-up."""
    return shoved(Move("ShoveInit2", 1.2), {"handR.x": -0.3, "handR.y": 0.1, "handR.z": 0.1}, {"hips.y": -0.24, "handR.x": -0.36, "handR.y": 0.0, "handR.z": -0.04})


def shoved(m, first, second, begins=None, push=None, lands=PALMS, near=0.72, apart=1.05, caught=0.26, holds="Neck.right"):
    """After the part with which this one `begins`, the attacker's `push` throws the opponent back. But one hand catches
    the opponent, and holds on while the attacker does the `first` and the `second` thing. Only then the opponent is
    hurled away, and the attacker runs."""
    m.after(begins or shove_init1())
    m.phase(0.10, A=push or {"hips.z": 0.12, "hips.pitch": 22, "hand.y": 0.4, "hand.z": 0.58}, B={**SWAYS, "hips.z": -0.16, "nod.pitch": 24, "hand.x": 0.34, "hand.y": 0.1, "hand.z": 0.5}, hit={"B": 0.7}, lands=lands)
    catches(m, caught, near, apart, holds)
    m.phase(caught + 0.18, A={**first, "at": ahead(m, 0.4)}, B={**trunk(-0.18, 22, 10, 6), "at": facing(m, 0.4, apart - 0.05), "hips.roll": 0, "nod.pitch": 0, "handL.x": 0.4, "handL.y": 0.0, "handL.z": 0.2, "handR.x": -0.06, "handR.y": 0.14, "handR.z": 0.46})
    m.phase(caught + 0.36, A=second, B={"hips.pitch": 6, "hips.z": -0.08, "hips.x": 0.05, "hips.roll": 5}, grips={"B.R": "ForearmL.top@0.15"})
    return hurls(m, 1.02, 1.2, 0.3)


def ahead(m, metres):
    """A place for the attacker, who has turned round completely or not at all."""
    return 0, metres, 360 * round(m.state["A"].get("root.yaw", 0) / 360)


def facing(m, near, apart):
    """The place for an opponent who stands so many metres `apart` from an attacker at `near`."""
    return 0, (m.state["B"]["ground.z"] - m.figures["A"].size * near - apart) / m.figures["B"].size, 0


def catches(m, time, near, apart, holds="Neck.right"):
    """The attacker, whose blow throws the opponent back, steps after the opponent, whom one hand then `holds`."""
    m.phase(time, A={**HEAVY, "free": 0, "at": ahead(m, near), "hips.y": -0.18, "hips.pitch": 18, "handL.x": 0.1, "handL.y": 0.3, "handL.z": 0.56, "fistL": 0.1}, B={**SWAYS, "at": facing(m, near, apart), "hips.z": -0.14}, grips={"A.L": holds})


def hurls(m, time, end, near):
    """Draws the opponent near, and hurls the opponent away with a step forward. At the `end`, the attacker runs."""
    m.phase(time - 0.18, A={**trunk(-0.24, 4, 2, 0, 0), "at": ahead(m, near - 0.14), "hips.z": -0.08, "hips.yaw": -24, "handR.x": -0.2, "handR.y": 0.34, "handR.z": 0.42, "elbow": 1, "fist": 0.1}, B={"at": facing(m, near - 0.14, 1.0), "hips.pitch": 14, "hips.z": 0, "hips.x": 0, "hips.roll": 0}, grips={"A.R": "ArmL.top@0.3", "B.R": None})
    m.phase(time, A={**HEAVY, "at": ahead(m, near - 0.04), "hips.y": -0.2, "hips.yaw": 10, "chest.yaw": 8, "hips.pitch": 24, "hips.z": 0.14, "hand.x": 0.17, "hand.y": 0.4, "hand.z": 0.58, "hand.bend": -50, "fist": 0}, B={**SWAYS, "at": facing(m, near - 0.04, 1.36)}, grips={"A.L": None, "A.R": None})
    return m.home(end, A={**POISED, "at": ahead(m, near)}, B=DAZED, gap=RUN_UP)


def doubles_up(m, winds_up, strikes, lands, then):
    """A blow into the belly, which lands when the fight counts it: the attacker in three poses."""
    m.phase(0.16, A=winds_up)
    m.phase(0.3, A=strikes, B={"hips.pitch": 34, "spine.pitch": 20, "chest.pitch": 10, "hips.z": -0.12, "headfree": 1, "hand.x": 0.3, "hand.y": 0.1, "hand.z": 0.5}, hit={"B": 1}, lands=lands)
    return m.phase(0.60, A=then, B={"hips.pitch": 44, "hips.y": -0.2, **HANG})


@functools.cache
def kick_init1():
    """A long step, and a boot in the belly."""
    return doubles_up(Move("KickInit1", 0.6, cast=("Oak", "Falcon")).start(gap=REACH),
                      {"at": (0, 0.42, 0), "hips.y": -0.12, "hips.pitch": 4, "hips.x": 0.07, "freeR": 1, "legR.flex": 84, "legR.knee": 96, "legR.spread": 2, "hand.x": 0.36, "hand.y": 0.1, "hand.z": 0.24},
                      {"hips.y": -0.06, "hips.pitch": -22, "hips.z": 0.1, "chest.pitch": 16, "legR.flex": 66, "legR.knee": 8, "hand.x": 0.42, "hand.y": 0.0}, {"FootR": "Spine.front"},
                      {"hips.pitch": 0, "hips.z": 0.04, "legR.flex": 60, "legR.knee": 70})


def kick_init2():
    """Takes the neck of the opponent, who is bent double, and drives a forearm into the back."""
    m = bent_double(Move("KickInit2", 1.2))
    m.phase(0.34, grips={"A.L": "Neck.back"})
    m.phase(0.60, A={"hips.y": -0.08, "hips.yaw": -24, "chest.yaw": -14, "chest.pitch": 0, "handR.x": -0.3, "handR.y": 0.66, "handR.z": 0.0, "elbowR": 1.6, "fistR": 1}, B={"hips.x": -0.04, "hips.y": -0.14})
    m.phase(0.78, A={"hips.yaw": 8, "chest.yaw": 14, "hips.pitch": 32, "chest.pitch": 16, "hips.y": -0.26, "handR.x": 0.0, "handR.y": 0.06, "handR.z": 0.46}, B={"hips.x": 0, "hips.y": -0.34, "hips.pitch": 66}, hit={"B": 0.9}, lands={"ForearmR": "Chest.back"})
    return straightened(m)


def bent_double(m, near=0.56, first=None):
    """The attacker steps up to the opponent, whom the `first` part, usually a kick, has doubled up."""
    m.after(first or kick_init1())
    return m.phase(0.22, A={**HEAVY, "freeR": 0, "at": (0, near, 0), "hips.y": -0.16, "hips.pitch": 16, "handL.x": 0.1, "handL.y": 0.0, "handL.z": 0.5}, B={"hips.pitch": 56, "hips.z": -0.2, "hips.x": 0.04})


def straightened(m):
    """After the blow, the opponent comes up again."""
    m.phase(0.98, A={**HEAVY, "at": (0, 0.6, 0), "hips.pitch": 16}, B={"hips.pitch": 36, "hips.y": -0.24, "hips.z": -0.06}, grips={"A.L": None, "A.R": None})
    return m.home(1.2, B=DAZED)


@functools.cache
def pull_init1():
    """Takes the opponent's near wrist in both hands."""
    m = Move("PullInit1", 0.6, cast=("Oak", "Falcon")).start(gap=REACH)
    m.phase(0.32, A={"at": (0, 0.46, 0), "hips.y": -0.2, "hips.pitch": 16, "hand.x": 0.06, "hand.y": 0.06, "hand.z": 0.5, "fist": 0.2}, B={"handR.x": -0.1, "handR.y": 0.06, "handR.z": 0.5})
    return m.phase(0.50, A={"at": (0, 0.1 + STEP, 0), "hips.pitch": 12}, B={"handR.z": 0.56}, grips={"A.L": "ForearmR.top@0.85", "A.R": "ForearmR.under@0.6"}).phase(0.6)


def pull_init2():
    """Swings the opponent away at arm's length, and pulls the opponent back into a forearm."""
    m = Move("PullInit2", 1.3).after(pull_init1())
    m.phase(0.16, A={"hips.yaw": -20, "chest.yaw": -12, "hips.y": -0.24, "hips.z": -0.05}, B={"hips.pitch": 18, "handR.y": 0.1}, grips={"A.R": None})
    m.phase(0.46, A={"hips.yaw": 26, "chest.yaw": 14, "hips.z": 0.1, "hips.pitch": 12, "handR.x": -0.44, "handR.y": 0.1, "handR.z": -0.04, "fistR": 1},
            B={"at": (0, -0.42, 0), "hips.z": -0.1, "hips.pitch": -8, "headfree": 1, "nod.pitch": 14, "handR.x": -0.04, "handR.y": 0.16, "handR.z": 0.62, "handL.x": 0.62, "handL.y": 0.26, "handL.z": 0.0})
    m.phase(0.66, A={"hips.yaw": -32, "chest.yaw": -18, "hips.z": -0.12, "hips.y": -0.28, "hips.pitch": 2, "handR.x": -0.5, "handR.y": 0.26, "handR.z": -0.08, "elbowR": 1.6}, B={"at": (0, -0.2, 0), "hips.z": 0.1, "hips.pitch": 22, "nod.pitch": -10, "handL.y": 0.1, "handL.z": 0.3})
    m.phase(0.84, A={"at": (0, 0.74, 0), "hips.yaw": 36, "chest.yaw": 26, "hips.z": 0.08, "hips.y": -0.12, "hips.pitch": 14, "handR.x": 0.04, "handR.y": 0.28, "handR.z": 0.3, "elbowR": 3.2}, B={"at": (0, 0.02, 0), "hips.z": 0.02, "hips.pitch": 8}, hit={"B": 1}, lands={"ForearmR": "Head.front"})
    m.phase(1.02, A={**HEAVY, "at": (0, 0.7, 0)}, B={"hips.z": -0.14, "hips.pitch": -8, "hand.x": 0.4, "hand.y": -0.1}, grips={"A.L": None})
    return m.home(1.3, B=DAZED)


# Reversals ------------------------------------------------------------------------------------------------------------
STORMS = {**HEAVY, "hips.y": -0.16, "hips.z": 0.08, "hips.pitch": 24, "handL.y": -0.26, "handL.z": -0.06, "handR.z": 0.42}


def throw_off():
    """Breaks the grip upwards with both arms, and boots the attacker away."""
    m = Move("ReversalBoot", 1.4, cast=("Falcon", "Oak")).start(A=DAZED)
    m.phase(0.24, A={**HEAVY, "at": (0, 0, 0), "hips.y": -0.2, "hand.x": 0.1, "hand.y": 0.1, "hand.z": 0.4}, B={"at": (0, 0.15, 0), "hand.y": 0.24, "hand.z": 0.56, "fist": 0.2})
    m.phase(0.40, A={"hips.y": -0.1, "hips.x": 0.07, "freeR": 1, "legR.flex": 92, "legR.knee": 104, "hand.x": 0.46, "hand.y": 0.4, "hand.z": 0.2}, B={"hand.x": 0.56, "hand.y": 0.4, "hand.z": 0.2})
    return sent_away(m, 0.58)


def run_into_boot():
    """Lifts a boot, into which the attacker runs."""
    m = Move("ReversalStop", 1.4, cast=("Falcon", "Oak")).start(A=DAZED, B=POISED, gap=RUN_UP)
    m.phase(0.22, A={**HEAVY, "at": (0, 0, 0), "hips.y": -0.16}, B={**STORMS, "at": (0, 0.32, 0)})
    m.phase(0.40, A={"hips.y": -0.08, "hips.x": 0.07, "freeR": 1, "legR.flex": 92, "legR.knee": 104, "hand.x": 0.4, "hand.y": 0.1, "hand.z": 0.2}, B={"at": (0, 0.4, 0), "hand.y": 0.2, "hand.z": 0.4})
    return sent_away(m, 0.56)


def sent_away(m, time):
    """The boot throws the opponent back. Then the attacker steps after the opponent, and a hand draws both together again."""
    m.phase(time, A={"hips.y": -0.04, "hips.z": 0.1, "hips.pitch": -28, "chest.pitch": 14, "legR.flex": 74, "legR.knee": 4}, B={"hips.pitch": 20, "spine.pitch": 14, "hips.z": -0.1, "headfree": 1}, hit={"B": 1.2}, lands={"FootR": "Chest.front"})
    catches(m, time + 0.22, 0.22, 1.04)
    return hurls(m, 1.23, 1.4, 0)


def sidestep():
    """Lets the attacker run into a forearm."""
    m = Move("ReversalElbow", 1.4, cast=("Falcon", "Oak")).start(A=DAZED, B=POISED, gap=RUN_UP)
    m.phase(0.22, A={**HEAVY, "at": (0, 0, 0), "hips.y": -0.2, "hips.yaw": -30, "chest.yaw": -16, "handR.x": -0.3, "handR.y": 0.3, "handR.z": 0.06, "elbowR": 2.5, "fistR": 1}, B={**STORMS, "at": (0, 0.38, 0)})
    m.phase(0.44, A={"hips.yaw": -36}, B={"at": (0, 0.56, 0), "hand.y": 0.2, "hand.z": 0.44})
    m.phase(0.58, A={"at": (0, 0.3, 0), "hips.yaw": 34, "chest.yaw": 34, "spine.yaw": 14, "chest.pitch": 10, "handR.x": 0.06, "handR.y": 0.26, "handR.z": 0.26, "elbowR": 3.2}, hit={"B": 1.3}, lands={"ForearmR": "Head.front"})
    m.phase(0.70, B={"headfree": 1, "chest.pitch": -12, "hips.pitch": -10, "hips.z": -0.1, "hand.x": 0.42, "hand.y": 0.1, "hand.z": 0.24})
    return m.home(1.4, B=DAZED)


MOVES = {"ShoveInit1": shove_init1, "ShoveInit2": shove_init2, "KickInit1": kick_init1, "KickInit2": kick_init2, "PullInit1": pull_init1, "PullInit2": pull_init2,
         "ReversalBoot": throw_off, "ReversalStop": run_into_boot, "ReversalElbow": sidestep}
