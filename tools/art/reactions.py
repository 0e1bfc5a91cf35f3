"""How wrestlers take a blow, and how they block: drawn instead of HitHead, BlockPose and the like, with which the fight
computes. A blow to the head does to each class what its body lets it do; a blow to the trunk or a leg bends all alike, and
each class gets back the balance in its own way. Nobody travels here, since the game drives each body back as far as the blow
is hard."""
from alone import BLOCK, alone
from motion import expand
from stances import HEAVY

# What a blow to the head does to it: how far it turns to the wrestler's own left, tips forwards and leans to its right;
# how far the shoulders go with it; and how much of its manner the class shows: 1 is everything.
HEADS = {
    "HeadL": ((-46, -14, 12), -14, 0.55),  # a fist from the left hand: the chin flies aside
    "HeadR": ((50, -12, -14), 20, 0.6),
    "Swung": ((76, 12, 16), 40, 1),  # an elbow from the side whips the whole body round
    "Thrown": ((10, -32, 0), 4, 1),  # a fist with the whole body behind it throws the chin up
}


def part(pose, size):
    """Goes only so far from the guard to the pose."""
    guard = expand(HEAVY)
    return {channel: guard.get(channel, 0.0) * (1 - size) + value * size for channel, value in expand(pose).items()}


def powerhouse(turn):
    """Stands like a wall: only the head gives. It comes back slowly, with a glare from below."""
    low = {"hand.x": 0.42, "hand.y": -0.32, "hand.z": 0.12, "fist": 1, "elbow": 1.6}
    return ({"hips.y": -0.17, "hips.z": -0.05, "hips.pitch": 10, "spine.pitch": 8, "chest.pitch": 4, "chest.yaw": 0.6 * turn, "shrug": 6, **low},
            [(0.42, {"shrug": 14, "chest.pitch": 6}), (0.7, {"hips.pitch": 8, "chest.pitch": 14, "chest.yaw": 0, "spine.pitch": 8, "head.yaw": 0, "head.roll": 0, "head.pitch": 20, "shrug": 16}), (0.88, {"shrug": 4})])


def brawler(turn):
    """Is knocked down into the knees, hangs there with a fist on the thigh, and shakes the blow out of the head."""
    return ({"hips.y": -0.22, "hips.z": -0.28, "hips.pitch": 28, "spine.pitch": 12, "chest.pitch": 3, "spine.yaw": 0.3 * turn, "chest.yaw": 0.6 * turn, "hips.roll": -0.14 * turn, "head.pitch": 24,
             "handL.x": 0.16, "handL.y": -0.5, "handL.z": 0.18, "elbowL": 2, "handR.x": -0.44, "handR.y": -0.32, "handR.z": 0.1, "fist": 0.8},
            [(0.4, {"head.yaw": -26, "head.roll": 8, "head.pitch": 26}), (0.52, {"head.yaw": 22, "head.roll": -8}), (0.64, {"head.yaw": 0, "head.roll": 0, "hips.y": -0.2}),
             (0.84, {"hips.y": -0.16, "hips.z": -0.08, "hips.pitch": 14, "spine.yaw": 0, "chest.yaw": 0, "hips.roll": 0, "head.pitch": 12, "hand.x": 0.36, "hand.y": -0.1, "hand.z": 0.24, "fist": 1})])


def technical(turn):
    """Rolls with the blow behind the shoulder, covers up, and looks out between the fists."""
    cover = {"handL.x": 0.1, "handL.y": 0.24, "handL.z": 0.24, "handR.x": -0.1, "handR.y": 0.24, "handR.z": 0.2, "elbow": 0.2, "fist": 0.9, "shrug": 14}
    return ({"hips.y": -0.26, "hips.z": -0.16, "hips.pitch": 8, "hips.yaw": -14 + 0.5 * turn, "spine.pitch": 12, "chest.pitch": 18, "chest.yaw": 0.9 * turn, "head.pitch": 22, **cover},
            [(0.44, {"head.yaw": 0, "head.roll": 0, "head.pitch": 24, "spine.pitch": 9, "chest.pitch": 10, "chest.yaw": 0.3 * turn}), (0.62, {"hips.y": -0.15, "hips.z": -0.06, "hips.yaw": -20, "chest.yaw": 5, "hand.z": 0.34, "head.pitch": 12, "shrug": 6})])


def highflyer(turn):
    """Is thrown off the heels, and rows with both arms to stay upright."""
    return ({"hips.y": -0.12, "hips.z": -0.2, "hips.pitch": -10, "spine.pitch": -8, "chest.pitch": -4, "hips.yaw": 0.4 * turn, "chest.yaw": 0.7 * turn,
             "handL.x": 0.58, "handL.y": 0.26, "handL.z": 0.2, "handR.x": -0.58, "handR.y": 0.1, "handR.z": 0.24, "fist": 0},
            [(0.36, {"hips.z": -0.24, "handL.y": -0.1, "handL.z": -0.1, "handR.y": 0.36, "handR.z": 0.1}),
             (0.54, {"hips.y": -0.18, "hips.z": -0.16, "hips.pitch": -2, "spine.pitch": 2, "handL.y": 0.16, "handR.y": -0.06, "head.yaw": 0, "head.roll": 0, "head.pitch": 6}),
             (0.68, {"hips.y": -0.04, "hips.z": -0.06, "hips.yaw": -20, "chest.yaw": 5, "hand.x": 0.36, "hand.y": 0.1, "hand.z": 0.26}), (0.8, {"hips.y": -0.16, "fist": 0.6})])


def showman(turn):
    """Makes the most of it: reels round with an arm in the air, then feels whether the jaw is still there."""
    near, far = ("L", "R") if turn > 0 else ("R", "L")  # near: on the side to which the blow turns the body
    sign = 1 if turn > 0 else -1
    return ({"hips.y": -0.16, "hips.z": -0.14, "hips.pitch": -14, "spine.pitch": -14, "chest.pitch": -10, "hips.yaw": 0.8 * turn, "spine.yaw": 0.3 * turn, "chest.yaw": 0.8 * turn,
             f"hand{far}.x": -0.56 * sign, f"hand{far}.y": 0.34, f"hand{far}.z": 0.14, f"hand{near}.x": 0.5 * sign, f"hand{near}.y": -0.2, f"hand{near}.z": -0.12, "fist": 0.1},
            [(0.42, {"hips.y": -0.2, "hips.yaw": 0.5 * turn, "spine.pitch": -4, "chest.pitch": -4, f"hand{far}.x": -0.4 * sign, f"hand{far}.y": -0.1}),
             (0.62, {"hips.pitch": 0, "chest.pitch": 0, "chest.yaw": 0, "spine.yaw": 0, "hips.yaw": -14, "head.yaw": 12 * sign, "head.roll": 10 * sign, f"hand{near}.x": 0.1 * sign, f"hand{near}.y": 0.2, f"hand{near}.z": 0.22, f"fist{near}": 0.3}),
             (0.8, {"head.yaw": -10 * sign, "head.roll": -8 * sign}), (0.92, {"head.yaw": 0, "head.roll": 0})])


def wildcard(turn):
    """Is all rubber: the knees knock, the arms hang like ropes, and head and body sway past each other."""
    s = 1 if turn > 0 else -1
    ropes = {"hand.x": 0.26, "hand.y": -0.5, "hand.z": 0.08, "fist": 0, "elbow": 0.2}
    return ({"hips.y": -0.22, "hips.z": -0.12, "hips.x": 0.14 * s, "hips.pitch": 0, "hips.roll": 14 * s, "spine.roll": -16 * s, "chest.roll": -18 * s, "spine.pitch": 0, "chest.pitch": -6, "chest.yaw": 0.6 * turn, "knee": -0.7, **ropes},
            [(0.42, {"hips.x": -0.1 * s, "hips.y": -0.26, "hips.roll": -12 * s, "spine.roll": 14 * s, "chest.roll": 16 * s, "chest.yaw": -0.3 * turn, "head.yaw": -24 * s, "head.roll": 24 * s, "handL.x": 0.44, "handR.x": -0.1}),
             (0.6, {"hips.x": 0.03 * s, "hips.y": -0.18, "hips.roll": 4 * s, "spine.roll": -4 * s, "chest.roll": -4 * s, "chest.yaw": 0, "head.yaw": 10 * s, "head.roll": -10 * s, "handL.x": 0.2, "handR.x": -0.3}),
             (0.76, {"hips.x": 0, "hips.roll": 0, "spine.roll": 0, "chest.roll": 0, "head.yaw": 0, "head.roll": 0, "hand.x": 0.3, "hand.y": -0.1, "hand.z": 0.24, "knee": 0.1})])


def on_own_feet(m, seconds):
    """Comes back to the guard. The feet go with the hips; the game keeps them on the mat until they take a step."""
    m.home(seconds)
    keys = m.clips["A"].keys
    for side in "LR":
        keys[f"foot{side}.z"] = {time: HEAVY[f"foot{side}.z"] + way for time, way in keys["hips.z"].items()}
    return m


MANNERS = {manner.__name__.upper(): manner for manner in (powerhouse, brawler, technical, highflyer, showman, wildcard)}


def head(kind, blow):
    """The chin turns first and takes the shoulders along. Then the class shows."""
    (yaw, pitch, roll), turn, size = HEADS[blow]
    gives, returns = MANNERS[kind](turn)
    seconds = 0.25 + 0.9 * size
    m = alone(f"reactions/{kind}/{blow}", seconds)
    m.phase(0.06, A={"head.yaw": yaw, "head.pitch": pitch, "head.roll": roll, "chest.yaw": 0.5 * turn, "chest.pitch": 2, "fist": 0.3}, hit={"A": 0.3})
    m.phase(0.22, A={"head.yaw": 0.9 * yaw, "head.pitch": 0.8 * pitch, **part(gives, size)})
    for time, pose in returns:
        m.phase(time * seconds / 1.15, A=part(pose, size))
    return on_own_feet(m, seconds)


# What other blows do to everybody: the poses when the blow arrives, and when the body has given way.
BODIES = {
    # an open hand or a fist: the chest gives way, and the arms fly apart
    "Chest": ({"chest.pitch": 26, "spine.pitch": -14, "hips.z": -0.08, "head.pitch": 28, "hand.x": 0.36, "hand.y": -0.04, "hand.z": 0.26, "fist": 0.1, "shrug": 12},
              {"chest.pitch": -12, "chest.yaw": -14, "spine.pitch": -10, "hips.pitch": -3, "hips.z": -0.08, "head.pitch": -12, "head.yaw": -12, "hips.y": -0.19, "hand.x": 0.56, "hand.y": -0.02, "hand.z": -0.02, "shrug": 0}),
    # a sole or a shoulder with a body behind it: the trunk folds around it, and the seat flies back
    "Rammed": ({"hips.z": -0.18, "hips.pitch": 12, "spine.pitch": 18, "chest.pitch": 24, "head.pitch": 36, "hand.x": 0.3, "hand.y": 0.0, "hand.z": 0.5, "fist": 0.1},
               {"hips.z": -0.3, "hips.y": -0.18, "hips.pitch": 26, "spine.pitch": 14, "chest.pitch": 4, "head.pitch": 12, "knee": -0.1, "handL.x": 0.5, "handL.y": 0.06, "handL.z": 0.3, "handR.x": -0.5, "handR.y": -0.2, "handR.z": -0.06}),
    # the trunk folds over the blow, with both arms around the belly
    "Belly": ({"hips.z": -0.16, "hips.pitch": 30, "spine.pitch": 20, "chest.pitch": 16, "head.pitch": 24, "hand.x": 0.24, "hand.y": -0.1, "hand.z": 0.44, "fist": 0.2, "hips.y": -0.12},
              {"hips.pitch": 38, "spine.pitch": 26, "hips.z": -0.2, "hips.y": -0.2, "head.pitch": 34, "hand.x": 0.08, "hand.y": -0.24, "hand.z": 0.19, "elbow": 1}),
    # the front leg is kicked from under the body, which sinks on it
    "Leg": ({"footL.z": 0.1, "footL.y": 0.08, "footL.pitch": 20, "hips.y": -0.24, "hips.roll": -12, "hips.x": 0.08, "hips.pitch": 20, "head.pitch": 20, "chest.roll": 8},
            {"footL.z": 0.02, "footL.y": 0.0, "footL.pitch": 30, "hips.y": -0.34, "hips.roll": -14, "hips.pitch": 26, "spine.pitch": 18, "handL.x": 0.16, "handL.y": -0.42, "handL.z": 0.26, "handR.x": -0.5, "handR.y": 0.02, "handR.z": 0.1, "fist": 0.2}),
}
UPRIGHT = {**HEAVY, "hips.roll": 0, "chest.roll": 0, "head.yaw": 0, "footL.y": 0, "footL.pitch": 0}
# How the classes come up again: how far such a blow bends them, and two poses on the way.
RETURNS = {
    "POWERHOUSE": (0.6, {"hips.pitch": 16, "spine.pitch": 12, "chest.pitch": 14, "head.pitch": 16, "hand.x": 0.46, "hand.y": -0.3, "hand.z": 0.1, "fist": 1, "shrug": 16},
                   {"hips.pitch": 0, "spine.pitch": -4, "chest.pitch": -8, "head.pitch": 8, "hand.x": 0.5, "hand.y": -0.24, "hand.z": 0.04, "fist": 1, "shrug": 8}),
    "BRAWLER": (0.85, {"hips.y": -0.28, "hips.pitch": 24, "spine.pitch": 14, "chest.pitch": 6, "head.pitch": 8, "handL.x": 0.2, "handL.y": -0.46, "handL.z": 0.24, "handR.x": -0.4, "handR.y": -0.2, "handR.z": 0.2, "fist": 1},
                {"hips.y": -0.2, "hips.pitch": 12, "head.pitch": 4, "handL.x": 0.4, "handL.y": -0.1, "handL.z": 0.2, "handR.x": 0.02, "handR.y": -0.02, "handR.z": 0.2, "elbowR": 1.6, "fist": 1}),
    "TECHNICAL": (0.9, {"hips.y": -0.2, "hips.yaw": -34, "hips.pitch": 14, "spine.pitch": 16, "chest.pitch": 12, "head.pitch": 14, "handL.x": 0.14, "handL.y": 0.14, "handL.z": 0.34, "handR.x": -0.02, "handR.y": -0.2, "handR.z": 0.22, "fist": 0.6},
                  {"hips.y": -0.17, "hips.yaw": -30, "hand.z": 0.36, "hand.x": 0.16, "hand.y": 0.16}),
    "HIGHFLYER": (1, {"hips.y": -0.32, "hips.pitch": 22, "spine.pitch": 16, "chest.pitch": 8, "head.pitch": 0, "hand.x": 0.24, "hand.y": -0.42, "hand.z": 0.24, "fist": 0.1},
                  {"hips.y": 0.0, "hips.pitch": -2, "spine.pitch": -4, "chest.pitch": -4, "footR.y": 0.06, "hand.x": 0.42, "hand.y": 0.1, "hand.z": 0.2}),
    "SHOWMAN": (1, {"hips.y": -0.18, "hips.pitch": 14, "spine.pitch": 12, "chest.pitch": 6, "head.pitch": -10, "handL.x": 0.5, "handL.y": 0.02, "handL.z": 0.36, "handR.x": 0.02, "handR.y": -0.2, "handR.z": 0.2, "fist": 0.1, "elbowR": 1.4},
                {"hips.y": -0.1, "hips.pitch": -4, "spine.pitch": -8, "chest.pitch": -6, "head.pitch": -8, "handL.x": 0.5, "handL.y": 0.16, "handR.x": -0.24, "handR.y": -0.26, "handR.z": -0.1, "elbowR": 3, "fist": 0.1}),
    "WILDCARD": (1, {"hips.x": 0.12, "hips.y": -0.24, "hips.roll": 12, "hips.pitch": 12, "spine.roll": -14, "chest.roll": -14, "head.roll": 20, "hand.x": 0.26, "hand.y": -0.5, "hand.z": 0.12, "fist": 0, "knee": -0.6},
                 {"hips.x": -0.08, "hips.roll": -8, "spine.roll": 8, "chest.roll": 10, "head.roll": -16, "hips.pitch": 4, "hand.x": 0.3, "hand.y": -0.4, "hand.z": 0.1, "fist": 0}),
}


def body(kind, blow):
    """Gives way, and comes up in the manner of the class."""
    size, half, nearly = RETURNS[kind]
    arrives, gives = BODIES[blow]
    m = alone(f"reactions/{kind}/{blow}", 1.1)
    m.phase(0.07, A=part(arrives, size), hit={"A": 0.4})
    m.phase(0.24, A=part({**arrives, **gives}, size))
    m.phase(0.54, A={**UPRIGHT, "hips.z": -0.12, **half})
    m.phase(0.8, A={**UPRIGHT, "hips.z": -0.04, **nearly})
    return on_own_feet(m, 1.1)


# How the classes hold their arms before the face. One forearm is always ahead, since blows are led there.
BLOCKS = {
    # forearms crossed like beams
    "POWERHOUSE": {**BLOCK, "hips.y": -0.12, "hips.pitch": 3, "spine.pitch": 4, "handL.x": -0.07, "handL.y": 0.32, "handL.z": 0.25, "handR.x": 0.07, "handR.y": 0.27, "handR.z": 0.3, "elbow": 0.9, "shrug": 14, "footL.x": 0.27, "footR.x": -0.31},
    # fists at the temples, and the head between the shoulders
    "BRAWLER": {**BLOCK, "hips.y": -0.22, "hips.pitch": 16, "spine.pitch": 14, "hand.x": 0.11, "hand.y": 0.31, "hand.z": 0.27, "elbow": 0.1, "shrug": 18, "head.pitch": 24},
    # sideways behind the left forearm, with the right one before the ribs
    "TECHNICAL": {**BLOCK, "hips.y": -0.24, "hips.yaw": -40, "chest.yaw": -8, "hips.pitch": 12, "handL.x": 0.1, "handL.y": 0.27, "handL.z": 0.38, "handR.x": 0.02, "handR.y": -0.04, "handR.z": 0.3, "elbowL": 0.1, "elbowR": 0.7, "fist": 0.7},
    # leans away behind both palms
    "HIGHFLYER": {**BLOCK, "hips.y": -0.12, "hips.z": -0.08, "hips.pitch": -2, "spine.pitch": 0, "chest.pitch": 4, "hand.x": 0.12, "hand.y": 0.24, "hand.z": 0.44, "hand.bend": -40, "fist": 0, "elbow": 0.4, "head.pitch": 4},
    # not the face: turns it away behind one arm, and holds the other hand against the opponent
    "SHOWMAN": {**BLOCK, "hips.y": -0.1, "hips.z": -0.06, "hips.yaw": -30, "hips.pitch": 0, "spine.pitch": 2, "chest.pitch": 8, "handL.x": 0.1, "handL.y": 0.26, "handL.z": 0.46, "handL.bend": -50, "fistL": 0, "handR.x": 0.04, "handR.y": 0.32, "handR.z": 0.24, "elbowR": 1, "fistR": 0.2,
                "head.yaw": -34, "head.pitch": 16},
    # crouches askew, with one arm over the head and the other one before the neck
    "WILDCARD": {**BLOCK, "hips.y": -0.28, "hips.pitch": 14, "spine.pitch": 10, "chest.pitch": 12, "hips.x": 0.12, "hips.roll": 12, "chest.roll": -14, "handL.x": 0.0, "handL.y": 0.42, "handL.z": 0.3, "handR.x": 0.04, "handR.y": 0.14, "handR.z": 0.34, "elbow": 0.5, "fist": 0.2, "shrug": 16, "head.pitch": 14, "head.roll": 10, "knee": -0.4},
}


def blocks(kind):
    """Waits for the blow, and breathes behind the arms."""
    pose = BLOCKS[kind]
    m = alone(f"blocks/{kind}", 1.2, pose, loop=True)
    return m.phase(0.6, A={"hips.y": pose["hips.y"] - 0.02, "chest.pitch": pose["chest.pitch"] + 2}).phase(1.2, A={"hips.y": pose["hips.y"], "chest.pitch": pose["chest.pitch"]})


def block(kind):
    """The forearms are pressed against the chest, the knees give, and the arms push back."""
    pose = expand(BLOCKS[kind])

    def given(back, down, **more):
        return {"hips.z": pose["hips.z"] - back, "hips.y": pose["hips.y"] - down, "hips.pitch": pose["hips.pitch"] - 8, "handL.z": pose["handL.z"] - 0.12, "handR.z": pose["handR.z"] - 0.12, **more}

    m = alone(f"reactions/{kind}/Block", 0.75, pose)
    m.phase(0.06, A=given(0.12, 0.05, **{"head.pitch": pose["head.pitch"] + 12}), hit={"A": 0.4})
    m.phase(0.2, A=given(0.18, 0.1))
    m.phase(0.42, A={**pose, "hips.y": pose["hips.y"] - 0.05, "hips.pitch": pose["hips.pitch"] + 6, "handL.z": pose["handL.z"] + 0.06, "handR.z": pose["handR.z"] + 0.06})
    return m.home(0.75, A=pose)


MOVES = {f"reactions/{kind}/{blow}": lambda make=make, kind=kind, blow=blow: make(kind, blow) for kind in MANNERS for make, blows in ((head, HEADS), (body, BODIES)) for blow in blows}
for each in BLOCKS:
    MOVES |= {f"reactions/{each}/Block": lambda kind=each: block(kind), f"blocks/{each}": lambda kind=each: blocks(kind)}
