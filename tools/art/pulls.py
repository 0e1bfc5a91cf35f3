"""How holds and pins grow: the fight repeats the same pull, and the same count, until somebody wins. Each time, one of
these is drawn instead, so that the next pull goes farther, and the next count finds the opponent more awake. The number
is how many have passed. The fight computes with the usual clips, so each has the same length and the same roots as these,
and begins and ends in the same pose."""
from holds import hold_init, pin_init
from pairs import LYING, Move
from pins import pin_boot_init, pin_leap_init, pin_sofa_init
from submissions import hold_arm_init, hold_chin_init, hold_crab_init


def go_on(name, passed, seconds, init):
    return Move(f"pulls/{name}{passed}", seconds, lead=init.lead, loop=True, roots=name).after(init)


def dragged(metres):
    """The opponent crawls so far towards the ropes, face down."""
    return {"shift": (0, 0, LYING + metres)}


BEATS, LIFTS = {"handR.x": -0.34, "handR.y": 0.2, "handR.z": 0.58, "elbowR": 1}, {"handR.x": -0.36, "handR.y": 0.34, "handR.z": 0.1}  # a palm on the mat, and above it
REACHES = {"handL.x": 0.24, "handL.y": 0.64, "handL.z": 0.06, "fistL": 0}


# The second pull of a hold ---------------------------------------------------------------------------------------------
def chin():
    """Leans back with the whole weight. The opponent beats the mat, and drags both bodies on by a hand's length."""
    m, seat = go_on("HoldChinLoop", 1, 1.4, hold_chin_init()), hold_chin_init().state["A"]["hips.z"]
    m.phase(0.16, A={"hips.pitch": 22, "head.pitch": 26}, B={**LIFTS, "spine.pitch": -18, "chest.pitch": -20, "legL.knee": 40})
    m.phase(0.40, A={"hips.pitch": -14, "spine.pitch": 4, "chest.pitch": 4, "head.pitch": -16}, B={**BEATS, "spine.pitch": -38, "chest.pitch": -42, "nod.pitch": -6, "leg.knee": 84, "leg.flex": -12}, hit={"B": 0.3})
    m.phase(0.54, A={"hips.pitch": -10}, B={**LIFTS, "legL.knee": 30}).phase(0.66, B={**BEATS, "legR.knee": 40, "legL.knee": 80})
    m.phase(0.84, A={"hips.pitch": -4, "head.yaw": 16}, B={**REACHES, "legL.knee": 30, "legR.knee": 70})
    m.phase(1.08, A={"hips.pitch": 10, "hips.z": seat + 0.1, "head.yaw": 0}, B={"handL.z": 0.2, "spine.pitch": -26, "chest.pitch": -28}, **dragged(0.1))
    return m.close(**dragged(0))


def ankle():
    """Sits back and twists the foot the other way. The opponent crawls on, and is dragged back."""
    m = go_on("HoldLoop", 1, 1.4, hold_init())
    m.phase(0.16, A={"hips.yaw": -10, "hips.pitch": 22, "hips.y": -0.44}, B={**LIFTS, "nod.pitch": -26})
    m.phase(0.40, A={"hips.yaw": -30, "hips.pitch": -16, "hips.y": -0.58, "hips.z": -0.14, "head.pitch": -22}, B={**BEATS, "spine.pitch": -32, "chest.pitch": -36, "chest.yaw": -6, "nod.pitch": -40, "legL.knee": 60, "legL.flex": 10}, hit={"B": 0.3})
    m.phase(0.54, B={**LIFTS, "legL.knee": 20}).phase(0.66, A={"hips.pitch": -12, "hips.yaw": -20}, B={**BEATS, **REACHES, "legL.knee": 50})
    m.phase(0.98, A={"hips.yaw": 22, "hips.pitch": 18, "hips.y": -0.5, "hips.z": 0.08, "head.pitch": 12}, B={"handL.y": 0.46, "handL.z": 0.3, "handR.y": 0.6, "handR.z": 0.1, "spine.pitch": -18, "chest.pitch": -20, "chest.yaw": 14, "legL.knee": 70, "legL.flex": 20}, **dragged(0.13))
    return m.close(**dragged(0))


def crab():
    """Lies back nearly flat, so that only the opponent's chest stays on the mat, and the arms give way."""
    m = go_on("HoldCrabLoop", 1, 1.4, hold_crab_init())
    m.phase(0.18, A={"hips.pitch": 10, "head.pitch": 14}, B={"leg.flex": -28, **REACHES})
    m.phase(0.40, A={"hips.pitch": -22, "spine.pitch": -2, "head.pitch": -28}, B={"leg.flex": -43, "spine.pitch": -12, "chest.pitch": -8, "nod.pitch": -14, **BEATS}, hit={"B": 0.3})
    m.phase(0.56, B=LIFTS).phase(0.68, A={"hips.pitch": -20, "head.yaw": -24}, B=BEATS).phase(0.80, B=LIFTS).phase(0.92, A={"hips.pitch": -17}, B={**BEATS, "chest.yaw": -12})
    m.phase(1.14, A={"hips.pitch": -10, "head.yaw": 0, "spine.pitch": 2}, B={"spine.pitch": -14, "chest.pitch": -8, "nod.pitch": 0, "handL.y": 0.56, "handL.z": 0.2})
    return m.close()


def arm():
    """Arches the back over the arm. The opponent bridges, and beats the mat with the free hand."""
    m = go_on("HoldArmLoop", 1, 1.4, hold_arm_init())
    up, down = {"handL.x": 0.5, "handL.y": 0.1, "handL.z": 0.24, "elbowL": 1}, {"handL.x": 0.52, "handL.y": 0.0, "handL.z": -0.1}
    m.phase(0.18, A={"hips.pitch": -50, "leg.flex": 56, "leg.knee": 42}, B={**up, "nod.pitch": 10, "leg.flex": 60, "leg.knee": 100})
    m.phase(0.40, A={"hips.pitch": -78, "spine.pitch": -10, "leg.flex": 28, "leg.knee": 8, "nod.pitch": -10}, B={**down, "spine.pitch": -20, "chest.pitch": -8, "nod.pitch": -24, "legL.flex": 30, "legL.knee": 90, "legR.flex": 70, "legR.knee": 40}, hit={"B": 0.3})
    m.phase(0.56, B=up).phase(0.68, A={"hips.pitch": -74}, B={**down, "legR.flex": 20, "legR.knee": 60}).phase(0.80, B=up)
    m.phase(0.92, A={"hips.pitch": -70}, B={**down, "legL.flex": 66, "legL.knee": 50, "nod.pitch": 20}).phase(1.12, A={"hips.pitch": -64, "spine.pitch": 0}, B={"spine.pitch": -4, "legL.flex": 30, "legL.knee": 60})
    return m.close()


# The first and the third count of a pin ----------------------------------------------------------------------------------
def twitches(m, *attacker):
    """The first count: the head rolls to one side, then a shoulder twitches, and the fingers close. `attacker`: what the
    attacker does meanwhile."""
    first, second = attacker
    m.phase(0.24, A=first, B={"nod.yaw": -16, "nod.pitch": -4})
    m.phase(0.52, A=second, B={"nod.yaw": -20, "fist": 0.2})
    m.phase(0.66, B={"chest.yaw": 15, "legR.flex": 24, "legR.knee": 48, "fist": 0.8})
    m.phase(0.82, A=first, B={"chest.yaw": -3, "nod.yaw": 0})
    return m.close()


def bucks(m, legs, rolls, lifts, *attacker):
    """The third count: the heels come under the body, and the hips leave the mat, fall back, and leave it again.
    `rolls`, `lifts`: degrees by which chest and hips turn; `attacker`: where the two pushes throw the attacker."""
    first, second = attacker
    heels, bridge = {f"{legs}.flex": 44, f"{legs}.knee": 112}, {f"{legs}.flex": 12, f"{legs}.knee": 100}
    m.phase(0.20, B={**heels, "nod.pitch": 22, "chest.yaw": rolls / 2})
    m.phase(0.38, A=first, B={**bridge, "hips.pitch": -88 - lifts, "nod.pitch": 34, "chest.yaw": rolls})
    m.phase(0.54, B={**heels, "hips.pitch": -90, "nod.pitch": 8, "chest.yaw": -rolls / 2})
    m.phase(0.74, A=second, B={**bridge, "hips.pitch": -90 - lifts, "nod.pitch": 36, "chest.yaw": -rolls})
    return m.close()


def cover_0():
    """Lifts the head, and follows the count."""
    return twitches(go_on("PinLoop", 0, 1.0, pin_init()), {"nod.pitch": -46, "nod.yaw": 12}, {"nod.pitch": -40, "nod.yaw": 30})


def cover_2():
    return bucks(go_on("PinLoop", 2, 1.0, pin_init()), "legR", 18, 9, {"nod.pitch": -40}, {"nod.pitch": -70})


def boot_0():
    """Counts along with one fist."""
    return twitches(go_on("PinBootLoop", 0, 1.0, pin_boot_init()), {"head.pitch": 22, "chest.pitch": 2, "handR.y": 0.24}, {"handR.x": -0.3, "handR.y": 0.6, "handR.z": 0.14, "elbowR": 2, "head.pitch": -4})


def boot_2():
    """Has to lean on the boot with all the weight."""
    lean = {"hips.pitch": 20, "hips.y": -0.12, "chest.pitch": 14, "head.pitch": 38, "hand.x": 0.4, "hand.y": 0.06, "hand.z": 0.26}
    return bucks(go_on("PinBootLoop", 2, 1.0, pin_boot_init()), "leg", 18, 19, lean, {**lean, "hips.pitch": 10, "hips.y": -0.07, "hand.x": 0.5, "hand.y": 0.2})


def leap_0():
    return twitches(go_on("PinLeapLoop", 0, 1.0, pin_leap_init()), {"hips.pitch": 41}, {"hips.pitch": 50, "head.pitch": 48})


def leap_2():
    return bucks(go_on("PinLeapLoop", 2, 1.0, pin_leap_init()), "leg", 0, 13, {"hips.pitch": 42, "head.pitch": 30}, {"hips.pitch": 40, "head.pitch": 24})


def sofa_0():
    """Looks round for applause, and beats time with one foot."""
    return twitches(go_on("PinSofaLoop", 0, 1.0, pin_sofa_init()), {"legR.point": -8, "nod.yaw": -16}, {"legR.point": -48, "nod.yaw": 22})


def sofa_2():
    """The sofa rocks."""
    return bucks(go_on("PinSofaLoop", 2, 1.0, pin_sofa_init()), "legL", 18, 15, {"nod.pitch": 30, "legR.flex": 64}, {"nod.pitch": 4, "legR.flex": 38, "legL.flex": 76})


MOVES = {"HoldChinLoop1": chin, "HoldLoop1": ankle, "HoldCrabLoop1": crab, "HoldArmLoop1": arm, "PinLoop0": cover_0, "PinLoop2": cover_2,
         "PinBootLoop0": boot_0, "PinBootLoop2": boot_2, "PinLeapLoop0": leap_0, "PinLeapLoop2": leap_2, "PinSofaLoop0": sofa_0, "PinSofaLoop2": sofa_2}
MOVES = {f"pulls/{name}": move for name, move in MOVES.items()}
