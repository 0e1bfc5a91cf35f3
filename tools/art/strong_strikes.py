"""How powerhouses and brawlers strike (strikes.py)."""
from alone import fist
from stances import HEAVY
from strikes import named, own


def powerhouse_jab():
    """Pushes a heavy palm into the face, without any hurry."""
    return own("POWERHOUSE", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": 2, "chest.yaw": 26, "hips.y": -0.17, "hips.pitch": 2, "handL.x": 0.42, "handL.y": 0.32, "handL.z": 0.02, "elbowL": 1.6, "fist": 0, "handL.bend": -60, "handR.x": -0.3, "handR.y": -0.1, "handR.z": 0.3}},
               {"hips.z": 0.02, "hips.yaw": -30, "chest.yaw": -14, "hips.pitch": 14, "chest.pitch": 8, "handL.x": 0.02, "handL.y": 0.3, "handL.z": 0.8, "aimL": 1, "fistL": 0, "handL.bend": -70, "shrugL": 12, "handR.x": -0.36, "handR.y": -0.2, "handR.z": 0.0, "fistR": 1},
               {0.35: {"hips.z": 0.08, "hips.yaw": -50, "chest.yaw": -26, "hips.pitch": 18, "handL.y": 0.24}})


def powerhouse_cross():
    """Clubs the forearm down on the opponent from above the own head."""
    return own("POWERHOUSE", "Cross", "ForearmR", "Head.front",
               {0.55: {"hips.yaw": -24, "chest.yaw": -20, "hips.pitch": -4, "chest.pitch": -8, "hips.y": -0.08, "handR.x": -0.3, "handR.y": 0.66, "handR.z": 0.04, "elbowR": 2, "fistR": 1, "handL.x": 0.3, "handL.y": 0.1, "handL.z": 0.4}},
               {"hips.z": -0.1, "hips.yaw": 12, "chest.yaw": 10, "spine.yaw": 6, "hips.pitch": 4, "chest.pitch": 8, "hips.y": -0.2, "handR.x": -0.02, "handR.y": 0.34, "handR.z": 0.78, "aimR": 1, "elbowR": 4, "handL.x": 0.36, "handL.y": -0.16, "handL.z": 0.06, "footR.pitch": 34},
               {0.4: {"hips.z": 0.02, "hips.yaw": 40, "hips.pitch": 22, "chest.pitch": 20, "handR.x": 0.2, "handR.y": -0.1, "handR.z": 0.56}})


def powerhouse_elbow():
    """Swings the whole stretched arm like a beam."""
    return own("POWERHOUSE", "Elbow", "ForearmR", "Head.front",
               {0.5: {"hips.yaw": -40, "chest.yaw": -30, "hips.y": -0.16, "hips.pitch": 6, "handR.x": -0.6, "handR.y": 0.2, "handR.z": 0.0, "elbowR": 3, "fistR": 1, "handL.x": 0.2, "handL.y": 0.1, "handL.z": 0.44}},
               {"hips.z": -0.02, "hips.yaw": 4, "chest.yaw": 8, "spine.yaw": 4, "hips.pitch": 6, "chest.pitch": 4, "handR.x": -0.14, "handR.y": 0.28, "handR.z": 0.7, "aimR": 1, "elbowR": 3, "handL.x": 0.44, "handL.y": 0.0, "handL.z": -0.04, "footR.pitch": 36},
               {0.3: {"hips.yaw": 54, "chest.yaw": 36, "handR.x": 0.46, "handR.y": 0.2, "handR.z": 0.5}})


def powerhouse_low_kick():
    """Lifts the knee, and pushes the sole into the thigh like a stamp."""
    return own("POWERHOUSE", "LowKick", "FootR", "ThighL.front@0.6",
               {0.6: {"hips.yaw": 4, "hips.x": 0.09, "hips.y": -0.08, "hips.pitch": -6, "chest.pitch": 12, "freeR": 1, "legR.flex": 84, "legR.knee": 96, "legR.spread": 6, "hand.x": 0.42, "hand.y": -0.06, "hand.z": 0.2, "fist": 1}},
               {"hips.z": 0.12, "hips.yaw": 12, "hips.pitch": -12, "hips.y": -0.12, "chest.pitch": 20, "legR.flex": 46, "legR.knee": 4, "legR.spread": 6, "hand.x": 0.46, "hand.y": -0.16, "hand.z": 0.04},
               {0.3: {"legR.flex": 50, "legR.knee": 34, "hips.pitch": 2}, 0.6: {"freeR": 0, "hips.yaw": -4, "hips.x": 0.04, "hips.z": 0.04, "hips.y": -0.2, "hips.pitch": 14}})


def powerhouse_uppercut():
    """Swings both fists together from the hip to the chin."""
    return own("POWERHOUSE", "Uppercut", "HandR", "Head.front",
               {0.55: {"hips.y": -0.34, "hips.yaw": -44, "hips.pitch": 24, "chest.yaw": -24, "chest.pitch": 18, "handR.x": -0.28, "handR.y": -0.38, "handR.z": 0.16, "handL.x": -0.16, "handL.y": -0.36, "handL.z": 0.16, "fist": 1}},
               {"hips.y": -0.02, "hips.z": -0.02, "hips.yaw": 8, "hips.pitch": -4, "chest.yaw": 6, "chest.pitch": -4, "spine.pitch": -4, "footR.pitch": 30, **fist("R", -0.01, 0.4, 0.68), "handR.twist": -60, **fist("L", 0.09, 0.37, 0.64), "handL.twist": -60},
               {0.3: {"handR.x": -0.03, "handR.y": 0.72, "handR.z": 0.26, "handL.x": 0.07, "handL.y": 0.7, "handL.z": 0.24, "hips.yaw": 18, "hips.pitch": -10, "chest.pitch": -14}})


def powerhouse_big_boot():
    """Walks through the opponent, sole first, and stamps down behind the kick."""
    return own("POWERHOUSE", "BigBoot", "FootR", "Chest.front",
               {0.5: {"hips.y": -0.18, "hips.pitch": 16, "handL.x": 0.3, "handL.y": -0.1, "handL.z": 0.3, "handR.x": -0.4, "handR.y": -0.2, "handR.z": -0.06, "fist": 1},
                0.78: {"hips.y": -0.04, "hips.pitch": 0, "freeR": 1, "legR.flex": 98, "legR.knee": 90, "legR.spread": 2, "hips.x": 0.08}},
               {"hips.y": -0.02, "hips.z": -0.02, "hips.pitch": -26, "hips.yaw": 10, "chest.pitch": 22, "spine.pitch": 14, "legR.flex": 80, "legR.knee": 2, "handL.x": 0.34, "handL.y": 0.0, "handL.z": 0.44, "handR.x": -0.44, "handR.y": -0.2, "handR.z": -0.2},
               {0.25: {"legR.flex": 76, "legR.knee": 30, "hips.pitch": -8, "hips.z": 0.06}, 0.55: {"at": (0, 0.5, 0), "freeR": 0, "hips.pitch": 22, "hips.y": -0.3, "hips.x": 0.03, "hips.z": 0.06}})


def powerhouse_chop():
    """Brings both hands down on the shoulders from above."""
    return own("POWERHOUSE", "Chop", "HandR", "Chest.front",
               {0.48: {"hips.yaw": -4, "chest.yaw": 0, "hips.pitch": -8, "chest.pitch": -12, "hips.y": -0.06, "hand.x": 0.4, "hand.y": 0.62, "hand.z": 0.0, "elbow": 2, "fist": 0}},
               {"hips.z": -0.1, "hips.yaw": 4, "chest.yaw": 4, "hips.pitch": 8, "chest.pitch": 6, "hips.y": -0.18, "handR.x": -0.08, "handR.y": 0.14, "handR.z": 0.66, "handL.x": 0.2, "handL.y": 0.14, "handL.z": 0.6, "aim": 1, "elbow": 1.6, "footR.pitch": 30},
               {0.3: {"hips.z": -0.04, "hips.pitch": 26, "hand.x": 0.34, "hand.y": -0.24, "hand.z": 0.36}})


def powerhouse_body_blow():
    """Shoves the opponent away with both palms."""
    return own("POWERHOUSE", "BodyBlow", "HandR", "Chest.front",
               {0.5: {"hips.yaw": -6, "chest.yaw": 0, "hips.y": -0.24, "hips.pitch": 8, "hand.x": 0.26, "hand.y": 0.06, "hand.z": 0.1, "elbow": 1.2, "fist": 0, "hand.bend": -60}},
               {"hips.z": 0.04, "hips.yaw": 6, "chest.yaw": 4, "hips.y": -0.16, "hips.pitch": 20, "chest.pitch": 6, "handR.x": -0.1, "handR.y": 0.14, "handR.z": 0.74, "handL.x": 0.14, "handL.y": 0.14, "handL.z": 0.66, "aim": 1, "hand.bend": -75, "footR.pitch": 34},
               {0.3: {"hips.pitch": 28, "hand.y": 0.16}})


def powerhouse_knee():
    """Hauls the opponent onto the knee with both hands."""
    return own("POWERHOUSE", "Knee", "ShinR", "Spine.front",
               {0.5: {"hips.y": -0.16, "hips.z": 0.06, "hand.x": 0.2, "hand.y": 0.4, "hand.z": 0.56, "fist": 0.3, "elbow": 1.2}},
               {"hips.y": 0.02, "hips.z": 0.12, "hips.pitch": -18, "hips.yaw": 16, "hips.x": 0.08, "chest.pitch": 14, "spine.pitch": 8, "hand.x": 0.36, "hand.y": -0.16, "hand.z": 0.12, "fist": 1, "elbow": 1.6, "freeR": 1, "legR.flex": 98, "legR.knee": 112, "legR.spread": 2, "footL.pitch": 24},
               {0.25: {"legR.flex": 104, "hips.pitch": -22}, 0.65: {"freeR": 0, "hips.pitch": 12, "hips.x": 0.03, "hips.z": 0, "footL.pitch": 0}})


def powerhouse_roundhouse():
    """Turns side-on, and thrusts the heel out with the whole weight behind it."""
    return own("POWERHOUSE", "Roundhouse", "FootR", "Chest.front",
               {0.62: {"hips.yaw": 44, "hips.roll": -8, "hips.pitch": 6, "hips.x": 0.08, "hips.y": -0.08, "chest.yaw": -16, "footL.yaw": 40, "freeR": 1, "legR.flex": 96, "legR.knee": 116, "legR.spread": 20, "hand.x": 0.3, "hand.y": 0.04, "hand.z": 0.26, "fist": 1}},
               {"hips.yaw": 70, "hips.roll": -30, "hips.pitch": 0, "hips.z": 0.04, "hips.y": -0.04, "chest.yaw": -30, "chest.roll": 10, "legR.flex": 24, "legR.spread": 66, "legR.knee": 2, "handR.x": -0.46, "handR.y": -0.06, "handR.z": 0.1, "handL.x": 0.4, "handL.y": 0.0, "handL.z": 0.1},
               {0.25: {"legR.flex": 70, "legR.spread": 30, "legR.knee": 70, "hips.yaw": 50, "hips.roll": -10}, 0.55: {"freeR": 0, "hips.roll": 0, "chest.roll": 0, "hips.yaw": -4, "hips.pitch": 10, "hips.x": 0.03, "hips.z": 0, "hips.y": -0.2, "footL.yaw": 10}})


def powerhouse_lunge():
    """Carries both fists over the head, and brings them down at the end of a long step."""
    return own("POWERHOUSE", "Lunge", "HandR", "Chest.front",
               {0.54: {"hips.yaw": -10, "chest.yaw": -4, "hips.y": -0.08, "hips.pitch": 0, "chest.pitch": -14, "handR.x": -0.06, "handR.y": 0.68, "handR.z": -0.02, "handL.x": 0.06, "handL.y": 0.68, "handL.z": -0.02, "elbow": 2, "fist": 1}},
               {"hips.y": -0.24, "hips.z": -0.14, "hips.yaw": 4, "chest.yaw": 4, "hips.pitch": 12, "chest.pitch": 8, "footR.pitch": 34, **fist("R", -0.01, 0.14, 0.74), "handR.twist": 0, **fist("L", 0.09, 0.14, 0.7), "handL.twist": 0},
               {0.3: {"hips.z": -0.06, "hips.pitch": 26, "chest.pitch": 20, "handR.x": -0.04, "handR.y": -0.2, "handR.z": 0.5, "handL.x": 0.06, "handL.y": -0.2, "handL.z": 0.5}})


def powerhouse_charge():
    """Runs through the opponent with one arm folded before the chest like a bar."""
    return own("POWERHOUSE", "Charge", "ArmR", "Chest.front",
               {0.27: {"hips.y": -0.2, "hips.pitch": 16, "handR.x": -0.1, "handR.y": 0.06, "handR.z": 0.3, "elbowR": 2, "fist": 1, "handL.x": 0.34, "handL.y": -0.2, "handL.z": 0.0},
                0.63: {"at": (0, 0.75, 0), "hips.pitch": 20, "hips.yaw": 10}},
               {"at": (0, 1.5, 0), "hips.y": -0.16, "hips.pitch": 24, "hips.yaw": 34, "chest.yaw": 22, "shrugR": 14, "handR.x": 0.0, "handR.y": 0.04, "handR.z": 0.3, "handL.x": 0.4, "handL.y": -0.2, "handL.z": -0.1},
               {0.25: {"hips.pitch": 20, "hips.yaw": 44}})


def powerhouse_charge_kick():
    """Doesn't even jump at the end of the run: the boot stays in the way."""
    return own("POWERHOUSE", "ChargeKick", "FootR", "Chest.front",
               {0.4: {"hips.y": -0.2, "hips.pitch": 16, "fist": 1},
                0.74: {"at": (0, 0.42, 0), "hips.y": -0.06, "hips.pitch": 0, "freeR": 1, "legR.flex": 94, "legR.knee": 80, "legR.spread": 2, "hips.x": 0.06, "hand.x": 0.4, "hand.y": -0.1, "hand.z": 0.1}},
               {"hips.y": -0.02, "hips.z": 0.1, "hips.pitch": -26, "hips.yaw": 8, "chest.pitch": 20, "spine.pitch": 12, "legR.flex": 82, "legR.knee": 2, "handL.x": 0.36, "handL.y": 0.0, "handL.z": 0.4, "handR.x": -0.44, "handR.y": -0.2, "handR.z": -0.16},
               {0.4: {"at": (0, 1.0, 0), "freeR": 0, "hips.pitch": 20, "hips.y": -0.3, "hips.z": 0, "hips.x": 0, "chest.pitch": 12, "spine.pitch": 8}})


def brawler_jab():
    """A hook from a deep crouch, with the head down and the other fist at the chin."""
    return own("BRAWLER", "Jab", "HandL", "Head.front",
               {0.45: {"hips.yaw": 8, "chest.yaw": 24, "hips.y": -0.28, "hips.pitch": 18, "chest.pitch": 14, "handL.x": 0.5, "handL.y": 0.12, "handL.z": 0.08, "elbowL": 2, "fist": 1, "handR.x": -0.08, "handR.y": 0.24, "handR.z": 0.2, "elbowR": 0.5}},
               {"hips.z": 0.04, "hips.yaw": -40, "chest.yaw": -18, "spine.yaw": -8, "hips.pitch": 26, "chest.pitch": 20, "chest.roll": 10, "hips.y": -0.24, **fist("L", 0.06, 0.34, 0.78), "elbowL": 3, "handL.twist": 40, "shrugL": 12},
               {0.35: {"hips.yaw": -62, "chest.yaw": -28, "hips.pitch": 30, "handL.x": -0.3, "handL.y": 0.1, "handL.z": 0.56}})


def brawler_cross():
    """Throws the rear fist over the top with the whole body, which falls after it."""
    return own("BRAWLER", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -46, "chest.yaw": -24, "spine.yaw": -6, "hips.z": -0.06, "hips.y": -0.2, "hips.pitch": -2, "handR.x": -0.52, "handR.y": 0.42, "handR.z": -0.02, "elbowR": 1.6, "fist": 1, "handL.x": 0.1, "handL.y": 0.24, "handL.z": 0.24, "elbowL": 0.5}},
               {"hips.z": 0.12, "hips.yaw": 34, "chest.yaw": 24, "spine.yaw": 12, "hips.pitch": 28, "chest.pitch": 18, "hips.y": -0.24, "handL.x": 0.06, "handL.y": 0.22, "handL.z": 0.16, "footR.pitch": 40, **fist("R", 0.02, 0.34, 0.8), "elbowR": 2.6},
               {0.4: {"hips.yaw": 54, "chest.yaw": 34, "hips.pitch": 36, "chest.pitch": 26, "hips.y": -0.28, "handR.x": 0.3, "handR.y": -0.2, "handR.z": 0.5}})


def brawler_elbow():
    """Rams the folded arm into the face with the shoulder behind it."""
    return own("BRAWLER", "Elbow", "ForearmR", "Head.front",
               {0.5: {"hips.yaw": -40, "chest.yaw": -20, "hips.y": -0.28, "hips.pitch": 20, "chest.pitch": 14, "handR.x": -0.1, "handR.y": 0.1, "handR.z": 0.2, "elbowR": 2.4, "fist": 1, "handL.x": 0.2, "handL.y": 0.1, "handL.z": 0.4}},
               {"hips.z": 0.12, "hips.y": -0.08, "hips.yaw": 30, "chest.yaw": 20, "spine.yaw": 8, "hips.pitch": 18, "chest.pitch": 2, "handR.x": -0.1, "handR.y": 0.34, "handR.z": 0.44, "elbowR": 3.2, "handR.twist": 60, "handL.x": 0.36, "handL.y": -0.14, "handL.z": -0.04, "footR.pitch": 36},
               {0.3: {"hips.yaw": 52, "chest.yaw": 36, "handR.x": 0.02, "handR.y": 0.5}})


def brawler_low_kick():
    """Hunched behind both fists, kicks at the leg as at a door that is stuck."""
    return own("BRAWLER", "LowKick", "FootR", "ThighL.front@0.6",
               {0.6: {"hips.yaw": -24, "hips.x": 0.08, "hips.y": -0.14, "hips.pitch": 20, "chest.pitch": 20, "freeR": 1, "legR.flex": -20, "legR.knee": 90, "legR.spread": 10, "hand.x": 0.1, "hand.y": 0.24, "hand.z": 0.24, "elbow": 0.5, "fist": 1}},
               {"hips.z": 0.1, "hips.yaw": 22, "hips.pitch": -10, "hips.y": -0.1, "chest.yaw": -14, "chest.pitch": 30, "spine.pitch": 18, "legR.flex": 58, "legR.knee": 2, "legR.spread": 12, "hand.y": 0.18, "hand.z": 0.26},
               {0.3: {"legR.flex": 62, "legR.knee": 12}, 0.6: {"freeR": 0, "hips.yaw": -6, "hips.x": 0.04, "hips.z": 0, "hips.pitch": 16, "hips.y": -0.22}})


def brawler_uppercut():
    """Winds the arm up like a windmill, and swings it from the mat to the chin."""
    return own("BRAWLER", "Uppercut", "HandR", "Head.front",
               {0.3: {"hips.yaw": -40, "chest.yaw": -24, "hips.y": -0.14, "hips.pitch": 2, "handR.x": -0.46, "handR.y": 0.5, "handR.z": -0.06, "elbowR": 1.4, "fist": 1, "handL.x": 0.24, "handL.y": 0.1, "handL.z": 0.44},
                0.62: {"hips.y": -0.34, "hips.yaw": -50, "hips.pitch": 28, "chest.yaw": -24, "chest.pitch": 16, "handR.x": -0.5, "handR.y": -0.22, "handR.z": -0.26, "elbowR": 0.9}},
               {"hips.y": -0.02, "hips.z": 0.1, "hips.yaw": 26, "hips.pitch": -14, "chest.yaw": 20, "chest.pitch": -8, "spine.pitch": -6, "handL.x": 0.56, "handL.y": 0.12, "handL.z": -0.2, "elbowL": 0.4, "footR.pitch": 40, **fist("R", 0.04, 0.38, 0.64), "handR.twist": -70},
               {0.3: {"handR.y": 0.72, "handR.z": 0.24, "hips.yaw": 46, "hips.pitch": -10, "chest.pitch": -12}})


def brawler_big_boot():
    """Kicks as if to open a door, with the fists up."""
    return own("BRAWLER", "BigBoot", "FootR", "Chest.front",
               {0.72: {"hips.y": -0.1, "hips.pitch": 4, "chest.pitch": 26, "freeR": 1, "legR.flex": 112, "legR.knee": 120, "legR.spread": 4, "hips.x": 0.08, "hand.x": 0.18, "hand.y": 0.14, "hand.z": 0.3, "fist": 1, "elbow": 0.6}},
               {"hips.y": -0.06, "hips.z": 0.14, "hips.pitch": -20, "hips.yaw": 20, "chest.pitch": 30, "spine.pitch": 18, "legR.flex": 78, "legR.knee": 2, "hand.x": 0.24, "hand.y": 0.0, "hand.z": 0.24},
               {0.2: {"legR.flex": 90, "legR.knee": 70, "hips.pitch": -8}, 0.5: {"at": (0, 0.5, 0), "freeR": 0, "hips.pitch": 16, "hips.yaw": -10, "hips.x": 0.03, "hips.z": 0}})


def brawler_chop():
    """Folds both fists, and swings them across the chest like a bat."""
    return own("BRAWLER", "Chop", "HandR", "Chest.front",
               {0.5: {"hips.yaw": -40, "chest.yaw": -30, "hips.y": -0.18, "hips.pitch": 4, "handR.x": -0.4, "handR.y": 0.26, "handR.z": 0.06, "handL.x": -0.28, "handL.y": 0.22, "handL.z": 0.16, "elbow": 1.6, "fist": 1}},
               {"hips.z": 0.04, "hips.yaw": 16, "chest.yaw": 12, "spine.yaw": 6, "hips.pitch": 14, "chest.pitch": 8, "hips.y": -0.2, **fist("R", -0.02, 0.14, 0.74), "handR.twist": 0, **fist("L", 0.08, 0.12, 0.68), "handL.twist": 0, "elbow": 1.6, "footR.pitch": 34},
               {0.3: {"hips.yaw": 54, "chest.yaw": 32, "handR.x": 0.36, "handR.y": 0.26, "handR.z": 0.16, "aimL": 0, "handL.x": 0.06, "handL.y": 0.16, "handL.z": 0.34}})


def brawler_body_blow():
    """Dips to the side, and digs the fist into the belly from below."""
    return own("BRAWLER", "BodyBlow", "HandR", "Spine.front",
               {0.5: {"hips.yaw": -44, "chest.yaw": -16, "hips.y": -0.34, "hips.pitch": 20, "chest.pitch": 16, "chest.roll": 12, "handR.x": -0.42, "handR.y": -0.28, "handR.z": -0.02, "fist": 1, "handL.x": 0.14, "handL.y": 0.24, "handL.z": 0.3}},
               {"hips.z": 0.12, "hips.yaw": 34, "chest.yaw": 20, "chest.roll": 0, "hips.y": -0.24, "hips.pitch": 22, "footR.pitch": 36, **fist("R", 0.02, -0.06, 0.72), "handR.twist": -60, "handL.x": 0.2, "handL.y": 0.24, "handL.z": 0.16},
               {0.3: {"hips.yaw": 46, "hips.y": -0.1, "hips.pitch": 12, "handR.y": 0.2}})


def brawler_knee():
    """Runs the knee into the belly, with a fist ready behind the ear."""
    return own("BRAWLER", "Knee", "ShinR", "Spine.front",
               {0.5: {"hips.y": -0.22, "hips.z": 0.04, "hips.pitch": 24, "handL.x": 0.16, "handL.y": 0.2, "handL.z": 0.5, "handR.x": -0.4, "handR.y": 0.1, "handR.z": 0.06, "fist": 1}},
               {"hips.y": 0.02, "hips.z": 0.14, "hips.pitch": -14, "hips.yaw": 24, "hips.x": 0.08, "chest.pitch": 20, "spine.pitch": 12, "handL.x": 0.3, "handL.y": -0.1, "handL.z": 0.2, "handR.x": -0.4, "handR.y": -0.16, "handR.z": -0.2, "freeR": 1, "legR.flex": 96, "legR.knee": 118, "legR.spread": 2, "footL.pitch": 26},
               {0.25: {"legR.flex": 98, "hips.pitch": -12}, 0.65: {"freeR": 0, "hips.pitch": 14, "hips.x": 0.03, "hips.z": 0, "footL.pitch": 0}})


def brawler_roundhouse():
    """Volleys the shin into the ribs, and nearly falls over."""
    return own("BRAWLER", "Roundhouse", "FootR", "Chest.front",
               {0.55: {"hips.yaw": -44, "chest.yaw": -16, "hips.y": -0.2, "hips.pitch": 18, "handR.x": -0.36, "handR.y": 0.24, "handR.z": 0.3, "handL.x": 0.5, "handL.y": 0.1, "handL.z": 0.1, "fist": 1}},
               {"hips.yaw": 50, "hips.roll": -38, "hips.pitch": -18, "chest.yaw": -30, "chest.roll": -10, "hips.x": 0.12, "hips.z": 0.08, "hips.y": -0.08, "footL.yaw": 50, "freeR": 1, "legR.flex": 66, "legR.spread": 44, "legR.knee": 4, "handR.x": -0.56, "handR.y": 0.0, "handR.z": -0.2, "handL.x": 0.5, "handL.y": 0.2, "handL.z": 0.1},
               {0.25: {"legR.flex": 80, "legR.spread": 26, "legR.knee": 40, "hips.yaw": 84, "hips.roll": -24}, 0.58: {"freeR": 0, "hips.roll": 0, "chest.roll": 0, "hips.yaw": 4, "hips.pitch": 20, "hips.x": 0.03, "hips.z": 0, "hips.y": -0.24, "footL.yaw": 10}})


def brawler_lunge():
    """Runs into the blow, and throws a fist from as far behind as the arm can go."""
    return own("BRAWLER", "Lunge", "HandR", "Chest.front",
               {0.6: {"hips.y": -0.2, "hips.yaw": -46, "chest.yaw": -26, "hips.pitch": 10, "handR.x": -0.56, "handR.y": 0.26, "handR.z": -0.04, "elbowR": 1.6, "fist": 1, "handL.x": 0.2, "handL.y": 0.1, "handL.z": 0.44}},
               {"hips.y": -0.28, "hips.yaw": 34, "chest.yaw": 22, "hips.pitch": 30, "chest.pitch": 14, "handL.x": 0.4, "handL.y": -0.1, "handL.z": 0.0, "footR.pitch": 40, **fist("R", 0.02, 0.12, 0.78), "elbowR": 2.4},
               {0.3: {"hips.yaw": 56, "chest.yaw": 32, "hips.pitch": 38, "handR.x": 0.34, "handR.y": -0.1, "handR.z": 0.5}})


def brawler_charge():
    """Runs in as low as a bull, with the arms thrown back until the shoulder hits."""
    return own("BRAWLER", "Charge", "ArmR", "Chest.front",
               {0.27: {"hips.y": -0.28, "hips.pitch": 34, "fist": 1, "hand.x": 0.36, "hand.y": -0.1, "hand.z": 0.1},
                0.63: {"at": (0, 0.75, 0), "hips.pitch": 42, "chest.pitch": 14, "hand.x": 0.36, "hand.y": -0.2, "hand.z": -0.16}},
               {"at": (0, 1.5, 0), "hips.y": -0.3, "hips.pitch": 36, "hips.yaw": 36, "chest.yaw": 24, "chest.pitch": 6, "shrugR": 12, "handR.x": -0.1, "handR.y": -0.06, "handR.z": 0.22, "handL.x": 0.4, "handL.y": -0.1, "handL.z": -0.24},
               {0.25: {"hips.pitch": 24, "chest.pitch": 4, "handL.y": 0.0, "handL.z": 0.0}})


def brawler_charge_kick():
    """Leaps at the opponent, and stamps from above."""
    return own("BRAWLER", "ChargeKick", "FootR", "Chest.front",
               {0.4: {"hips.y": -0.26, "hips.pitch": 24, "fist": 1},
                0.72: {"hips.y": 0.1, "hips.z": 0.28, "hips.pitch": 0, "free": 1, "legR.flex": 116, "legR.knee": 120, "legL.flex": 0, "legL.knee": 60, "chest.pitch": 20, "hand.x": 0.4, "hand.y": 0.3, "hand.z": 0.1}},
               {"hips.y": 0.16, "hips.z": 0.5, "hips.pitch": -18, "hips.yaw": -6, "chest.pitch": 24, "legR.flex": 78, "legR.knee": 4, "legL.flex": -10, "legL.knee": 70, "hand.x": 0.44, "hand.y": 0.16, "hand.z": 0.1},
               {0.4: {**HEAVY, "at": (0, 1.0, 0), "free": 0, "hips.y": -0.34, "hips.pitch": 28}})


MOVES = named(powerhouse_jab, powerhouse_cross, powerhouse_elbow, powerhouse_low_kick, powerhouse_uppercut, powerhouse_big_boot, powerhouse_chop,
              powerhouse_body_blow, powerhouse_knee, powerhouse_roundhouse, powerhouse_lunge, powerhouse_charge, powerhouse_charge_kick,
              brawler_jab, brawler_cross, brawler_elbow, brawler_low_kick, brawler_uppercut, brawler_big_boot, brawler_chop,
              brawler_body_blow, brawler_knee, brawler_roundhouse, brawler_lunge, brawler_charge, brawler_charge_kick)
