"""How showmen and wildcards strike (strikes.py)."""
from alone import fist
from stances import HEAVY
from strikes import named, own


def showman_jab():
    """Lifts a hand to the own shoulder, and slaps the face with its back, the other hand on the hip."""
    return own("SHOWMAN", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": -46, "chest.yaw": -24, "hips.y": -0.1, "hips.pitch": 3, "spine.pitch": 0, "chest.pitch": -4, "handL.x": -0.2, "handL.y": 0.24, "handL.z": 0.3, "elbowL": 1.6, "fist": 0, "handR.x": -0.3, "handR.y": -0.26, "handR.z": 0.06, "elbowR": 3}},
               {"hips.z": 0.14, "hips.yaw": -48, "chest.yaw": -20, "hips.pitch": 8, "chest.pitch": 2, "handL.x": 0.12, "handL.y": 0.3, "handL.z": 0.84, "aimL": 1, "handR.x": -0.24, "handR.y": -0.3, "handR.z": 0.04, "elbowR": 4},
               {0.35: {"hips.yaw": -36, "handL.x": 0.3, "handL.y": 0.34, "handL.z": 0.6}})


def showman_cross():
    """Points at the face, draws the fist back like an arrow, and lets it go."""
    return own("SHOWMAN", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -46, "chest.yaw": -26, "hips.pitch": 0, "spine.pitch": 0, "chest.pitch": -4, "hips.y": -0.1, "handL.x": 0.0, "handL.y": 0.24, "handL.z": 0.56, "aimL": 1, "fistL": 0.2, "handR.x": -0.34, "handR.y": 0.26, "handR.z": 0.0, "elbowR": 1.8, "fistR": 1}},
               {"hips.z": 0.1, "hips.yaw": 34, "chest.yaw": 24, "spine.yaw": 12, "hips.pitch": 10, "chest.pitch": 6, "hips.y": -0.1, "aimL": 0, "handL.x": 0.56, "handL.y": 0.2, "handL.z": -0.1, "footR.pitch": 36, **fist("R", 0.04, 0.28, 0.8)},
               {0.35: {"hips.yaw": 44, "handR.x": 0.1, "handR.y": 0.4}})


def showman_elbow():
    """Smooths the hair with both hands, turns aside, and leaves the elbow in the face."""
    return own("SHOWMAN", "Elbow", "ElbowR", "Head.front",
               {0.5: {"hips.yaw": -30, "chest.yaw": -14, "hips.y": -0.1, "hips.pitch": 2, "chest.pitch": -2, "hand.x": 0.2, "hand.y": 0.36, "hand.z": 0.1, "elbow": 2.4, "fist": 0.2}},
               {"hips.z": 0.17, "hips.yaw": 50, "chest.yaw": 26, "spine.yaw": 8, "hips.pitch": 6, "hips.roll": 6, "handR.x": -0.16, "handR.y": -0.12, "handR.z": 0.16, "elbowR": 6, "fistR": 1, "handL.x": 0.5, "handL.y": 0.1, "handL.z": 0.1, "footR.pitch": 36},
               {0.3: {"hips.yaw": 66, "chest.pitch": -4, "handL.y": 0.3}})


def showman_low_kick():
    """Points at the ceiling, and kicks the thigh in time with the music."""
    return own("SHOWMAN", "LowKick", "FootR", "ThighL.front@0.6",
               {0.5: {"hips.yaw": -40, "hips.x": 0.08, "hips.y": -0.08, "hips.pitch": 2, "hips.roll": 6, "chest.pitch": -6, "handL.x": 0.26, "handL.y": 0.2, "handL.z": 0.3, "handR.x": -0.1, "handR.y": -0.2, "handR.z": 0.3, "fist": 0.2}},
               {"hips.yaw": 14, "hips.x": 0.1, "hips.z": 0.08, "hips.y": -0.04, "hips.pitch": -16, "hips.roll": -8, "chest.yaw": -30, "chest.pitch": 6, "freeR": 1, "legR.flex": 50, "legR.spread": 34, "legR.knee": 2, "footL.yaw": 30,
                "handL.x": 0.42, "handL.y": 0.66, "handL.z": 0.06, "handR.x": -0.5, "handR.y": -0.2, "handR.z": -0.1},
               {0.3: {"legR.flex": 50, "legR.knee": 20, "legR.spread": 20, "hips.yaw": 34}, 0.62: {"freeR": 0, "hips.yaw": -4, "hips.x": 0.04, "hips.z": 0, "hips.roll": 0, "footL.yaw": 10, "handL.y": 0.5}})


def showman_uppercut():
    """Whirls the arm once round for the audience, and brings the fist up under the chin."""
    return own("SHOWMAN", "Uppercut", "HandR", "Head.front",
               {0.3: {"hips.yaw": -20, "hips.y": -0.06, "hips.pitch": 0, "chest.pitch": -6, "handR.x": -0.3, "handR.y": 0.62, "handR.z": 0.3, "handL.x": 0.1, "handL.y": 0.1, "handL.z": 0.5, "fist": 1},
                0.5: {"hips.yaw": -44, "chest.yaw": -20, "handR.x": -0.5, "handR.y": 0.4, "handR.z": -0.4},
                0.7: {"hips.yaw": -46, "hips.y": -0.24, "hips.pitch": 10, "handR.x": -0.44, "handR.y": -0.34, "handR.z": -0.24}},
               {"hips.y": 0.0, "hips.z": 0.1, "hips.yaw": 30, "hips.pitch": -4, "chest.yaw": 24, "chest.pitch": -6, "spine.pitch": -4, "handL.x": 0.24, "handL.y": -0.3, "handL.z": 0.04, "elbowL": 4, "footR.pitch": 36, **fist("R", 0.04, 0.4, 0.6), "handR.twist": -70},
               {0.3: {"handR.y": 0.76, "handR.z": 0.2, "hips.yaw": 40, "hips.pitch": -8, "chest.pitch": -12}, 0.55: {"hips.yaw": 20}})


def showman_big_boot():
    """Throws the leg up like a dancer, and both arms with it."""
    return own("SHOWMAN", "BigBoot", "FootR", "Chest.front",
               {0.5: {"at": (0, 0.25, 0), "hips.y": -0.14, "hips.pitch": 6, "hand.x": -0.02, "hand.y": 0.0, "hand.z": 0.36, "fist": 0},
                0.74: {"hips.y": -0.02, "hips.pitch": -6, "freeR": 1, "legR.flex": 40, "legR.knee": 50, "legR.spread": 2, "hips.x": 0.08, "hand.x": 0.3, "hand.y": 0.14}},
               {"hips.y": 0.0, "hips.z": 0.1, "hips.pitch": -32, "hips.yaw": 6, "chest.pitch": 6, "spine.pitch": 4, "legR.flex": 76, "legR.knee": 0, "hand.x": 0.56, "hand.y": 0.34, "hand.z": 0.0},
               {0.25: {"legR.flex": 72, "legR.knee": 6, "hips.pitch": -24}, 0.55: {"at": (0, 0.5, 0), "freeR": 0, "hips.pitch": 4, "hips.x": 0.03, "hips.z": 0, "hand.y": 0.2}})


def showman_chop():
    """Slaps the chest, one hand on the hip, and lays the other one to the ear to hear how the hall likes it."""
    return own("SHOWMAN", "Chop", "HandR", "Chest.front",
               {0.5: {"hips.yaw": -40, "chest.yaw": -20, "hips.y": -0.06, "hips.pitch": 0, "chest.pitch": -6, "handL.x": 0.24, "handL.y": -0.3, "handL.z": 0.06, "elbowL": 4, "fistL": 0.3, "handR.x": -0.56, "handR.y": 0.4, "handR.z": 0.0, "elbowR": 2, "fistR": 0}},
               {"hips.z": 0.08, "hips.yaw": 14, "chest.yaw": 20, "spine.yaw": 8, "hips.pitch": 6, "chest.pitch": 2, "handR.x": -0.04, "handR.y": 0.12, "handR.z": 0.76, "aimR": 1, "elbowR": 1.4, "footR.pitch": 30},
               {0.45: {"hips.yaw": -20, "chest.yaw": -4, "spine.yaw": 0, "hips.z": 0.02, "hips.pitch": 0, "chest.pitch": -4, "aimR": 0, "handR.x": -0.29, "handR.y": 0.3, "handR.z": 0.02, "elbowR": 3, "footR.pitch": 0}, 0.6: {"hips.roll": 4}})


def showman_body_blow():
    """Stands like a bullfighter, one arm over the head, and slaps the belly with the other."""
    return own("SHOWMAN", "BodyBlow", "HandR", "Spine.front",
               {0.5: {"hips.yaw": -40, "chest.yaw": -14, "hips.y": -0.12, "hips.pitch": 2, "chest.pitch": -4, "handR.x": -0.5, "handR.y": -0.1, "handR.z": -0.04, "fist": 0, "handL.x": 0.36, "handL.y": 0.4, "handL.z": 0.2, "elbowL": 2}},
               {"hips.z": 0.12, "hips.yaw": 28, "chest.yaw": 18, "hips.pitch": 4, "chest.pitch": -4, "footR.pitch": 34, "handL.x": 0.26, "handL.y": 0.66, "handL.z": 0.04, "elbowL": 3, "handR.x": 0.02, "handR.y": -0.1, "handR.z": 0.7, "aimR": 1, "elbowR": 0.9, "handR.twist": 60},
               {0.35: {"hips.yaw": 34, "handR.x": -0.3, "handR.z": 0.5}})


def showman_knee():
    """Folds both hands behind the head, and lifts a knee into the belly."""
    return own("SHOWMAN", "Knee", "ShinR", "Spine.front",
               {0.5: {"hips.y": -0.14, "hips.yaw": -16, "hips.pitch": 4, "chest.pitch": -4, "hand.x": 0.26, "hand.y": 0.34, "hand.z": 0.1, "elbow": 3, "fist": 0.3}},
               {"hips.y": 0.0, "hips.z": 0.14, "hips.pitch": -16, "hips.yaw": 10, "hips.x": 0.08, "chest.pitch": 4, "spine.pitch": 4, "hand.x": 0.15, "hand.y": 0.4, "hand.z": -0.02, "elbow": 4, "freeR": 1, "legR.flex": 92, "legR.knee": 112, "legR.spread": 2, "footL.pitch": 20},
               {0.25: {"legR.flex": 96, "hips.pitch": -18}, 0.6: {"freeR": 0, "hips.pitch": 6, "hips.x": 0.03, "hips.z": 0, "footL.pitch": 0, "hand.x": 0.4, "hand.y": 0.2, "hand.z": 0.1}})


def showman_roundhouse():
    """Bows to the opponent, and lets a straight leg fly up out of the bow."""
    return own("SHOWMAN", "Roundhouse", "FootR", "Chest.front",
               {0.5: {"at": (0, 0.15, 0), "hips.yaw": -24, "hips.y": -0.16, "hips.pitch": 40, "chest.pitch": 12, "head.pitch": 24, "handR.x": 0.0, "handR.y": -0.1, "handR.z": 0.26, "handL.x": 0.54, "handL.y": 0.2, "handL.z": -0.06, "fist": 0}},
               {"hips.yaw": 40, "hips.roll": -14, "hips.pitch": -20, "chest.yaw": -24, "chest.pitch": 0, "head.pitch": 0, "hips.x": 0.1, "hips.z": 0.1, "hips.y": 0.0, "footL.yaw": 50, "freeR": 1, "legR.flex": 66, "legR.spread": 46, "legR.knee": 0, "handR.x": -0.56, "handR.y": 0.2, "handR.z": -0.04, "handL.x": 0.5, "handL.y": 0.3, "handL.z": 0.1},
               {0.25: {"legR.flex": 70, "legR.spread": 30, "legR.knee": 14, "hips.yaw": 60}, 0.6: {"freeR": 0, "hips.roll": 0, "hips.yaw": 0, "hips.pitch": 4, "hips.x": 0.03, "hips.z": 0, "footL.yaw": 10, "chest.yaw": 0, "hand.y": 0.1}})


def showman_lunge():
    """Slides up on one knee, one arm high, and punches the belly from there."""
    return own("SHOWMAN", "Lunge", "HandR", "Spine.front",
               {0.4: {"hips.y": -0.2, "hips.yaw": -30, "chest.yaw": -14, "hips.pitch": 16, "handR.x": -0.4, "handR.y": 0.0, "handR.z": -0.04, "handL.x": 0.4, "handL.y": 0.2, "handL.z": 0.2, "fist": 1}},
               {"hips.y": -0.4, "hips.yaw": 26, "chest.yaw": 20, "hips.pitch": 4, "chest.pitch": 0, "footL.z": 1.6, "handL.x": 0.4, "handL.y": 0.6, "handL.z": -0.04, "fistL": 0, "footR.pitch": 50, **fist("R", 0.03, 0.16, 0.8)},
               {0.3: {"hips.yaw": 34}, 0.6: {"hips.y": -0.24, "handL.y": 0.3}})


def showman_charge():
    """Runs in with open arms, as if to embrace a friend, and turns the shoulder in."""
    return own("SHOWMAN", "Charge", "ArmR", "Chest.front",
               {0.27: {"hips.y": -0.16, "hips.pitch": 12, "hand.x": 0.5, "hand.y": 0.1, "hand.z": 0.1, "fist": 0},
                0.63: {"at": (0, 0.75, 0), "hips.pitch": 10, "chest.pitch": -4, "hand.x": 0.6, "hand.y": 0.3, "hand.z": 0.1}},
               {"hips.y": -0.16, "hips.pitch": 14, "hips.yaw": 56, "chest.yaw": 26, "hips.roll": -10, "chest.roll": -12, "shrugR": 12, "handR.x": -0.2, "handR.y": -0.2, "handR.z": 0.1, "handL.x": 0.5, "handL.y": 0.5, "handL.z": 0.0},
               {0.3: {"hips.pitch": 10}})


def showman_charge_kick():
    """Leaps like a dancer, one leg ahead and one behind."""
    return own("SHOWMAN", "ChargeKick", "FootR", "Chest.front",
               {0.4: {"hips.y": -0.22, "hips.pitch": 10, "hand.x": 0.3, "hand.y": -0.2, "hand.z": 0.1, "fist": 0}},
               {"hips.y": 0.16, "hips.z": 0.5, "hips.pitch": 4, "hips.yaw": 0, "chest.pitch": -4, "free": 1, "legR.flex": 100, "legR.knee": 2, "legL.flex": -24, "legL.knee": 50, "hand.x": 0.5, "hand.y": 0.4, "hand.z": 0.04},
               {0.4: {**HEAVY, "at": (0, 1.0, 0), "free": 0, "hips.y": -0.28, "hips.pitch": 14, "hand.x": 0.5, "hand.y": 0.1}})


def wildcard_jab():
    """Hammers from above with the whole arm, and nearly falls after it."""
    return own("WILDCARD", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": -6, "chest.yaw": 12, "hips.y": -0.1, "hips.pitch": 5, "spine.pitch": 2, "chest.pitch": 0, "handL.x": 0.24, "handL.y": 0.7, "handL.z": 0.06, "elbowL": 1, "fist": 1, "handR.x": -0.4, "handR.y": -0.2, "handR.z": 0.1}},
               {"hips.z": 0.15, "hips.y": -0.2, "hips.yaw": -44, "chest.yaw": -20, "hips.pitch": 26, "chest.pitch": 20, "handL.x": 0.02, "handL.y": 0.32, "handL.z": 0.76, "aimL": 1, "handR.x": -0.44, "handR.y": 0.5, "handR.z": 0.0, "elbowR": 2},
               {0.35: {"handL.y": -0.2, "handL.z": 0.5, "hips.pitch": 34}})


def wildcard_cross():
    """Swings the whole arm from far behind, without looking."""
    return own("WILDCARD", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -56, "chest.yaw": -30, "hips.pitch": 12, "chest.roll": -16, "hips.y": -0.2, "handR.x": -0.52, "handR.y": 0.3, "handR.z": -0.16, "elbowR": 1, "handL.x": 0.3, "handL.y": 0.3, "handL.z": 0.44, "fist": 1, "head.pitch": 20}},
               {"hips.z": 0.1, "hips.yaw": 40, "chest.yaw": 30, "spine.yaw": 12, "hips.pitch": 26, "chest.pitch": 20, "chest.roll": 10, "hips.y": -0.3, "handL.x": 0.54, "handL.y": 0.26, "handL.z": -0.1, "footR.pitch": 36, **fist("R", 0.04, 0.28, 0.8), "head.pitch": 24},
               {0.35: {"hips.yaw": 60, "hips.pitch": 32, "handR.x": 0.4, "handR.y": -0.1, "handR.z": 0.5}})


def wildcard_elbow():
    """Comes up from a deep crouch, elbow first."""
    return own("WILDCARD", "Elbow", "ElbowR", "Head.front",
               {0.5: {"hips.yaw": -30, "chest.yaw": -10, "hips.y": -0.26, "hips.pitch": 18, "chest.pitch": 10, "handR.x": -0.22, "handR.y": 0.24, "handR.z": 0.12, "elbowR": 1, "handL.x": 0.3, "handL.y": 0.1, "handL.z": 0.4, "fist": 1}},
               {"hips.z": 0.18, "hips.y": -0.06, "hips.yaw": 30, "chest.yaw": 20, "spine.yaw": 8, "hips.pitch": 12, "chest.pitch": 0, "handR.x": -0.17, "handR.y": 0.4, "handR.z": 0.04, "elbowR": 0.5, "handL.x": 0.5, "handL.y": -0.2, "handL.z": -0.2, "footR.pitch": 36},
               {0.3: {"hips.yaw": 46, "chest.pitch": -12, "handR.y": 0.5, "hips.y": -0.02}})


def wildcard_low_kick():
    """Takes a swing as if at a ball, and throws both arms up."""
    return own("WILDCARD", "LowKick", "FootR", "ThighL.front@0.6",
               {0.55: {"hips.yaw": -24, "hips.x": 0.09, "hips.y": -0.12, "hips.pitch": 34, "chest.pitch": 6, "freeR": 1, "legR.flex": -16, "legR.knee": 92, "legR.spread": 10, "hand.x": 0.4, "hand.y": -0.1, "hand.z": 0.3, "fist": 0.3}},
               {"hips.yaw": 0, "hips.x": 0.08, "hips.z": 0.04, "hips.y": -0.06, "hips.pitch": -22, "chest.pitch": 4, "legR.flex": 54, "legR.spread": 16, "legR.knee": 0, "hand.x": 0.5, "hand.y": 0.5, "hand.z": 0.0},
               {0.3: {"legR.flex": 62, "legR.knee": 16, "hips.pitch": -26}, 0.62: {"freeR": 0, "hips.yaw": -4, "hips.x": 0.04, "hips.z": 0, "hips.pitch": 10, "hand.y": 0.1}})


def wildcard_uppercut():
    """Squats like a frog, and shoots up behind the fist until only the toes touch the mat."""
    return own("WILDCARD", "Uppercut", "HandR", "Head.front",
               {0.55: {"hips.y": -0.5, "hips.yaw": -20, "hips.pitch": 36, "chest.pitch": 14, "hand.x": 0.2, "hand.y": -0.4, "hand.z": 0.3, "fist": 1, "head.pitch": -16}},
               {"hips.y": 0.06, "hips.z": 0.1, "hips.yaw": 24, "hips.pitch": -4, "chest.yaw": 24, "chest.pitch": -6, "spine.pitch": -4, "footL.pitch": 44, "footR.pitch": 52, "handL.x": 0.4, "handL.y": -0.4, "handL.z": -0.1, **fist("R", 0.04, 0.4, 0.6), "handR.twist": -70, "head.pitch": 0},
               {0.24: {"handR.y": 0.76, "handR.z": 0.2, "hips.yaw": 36, "chest.pitch": -12}, 0.56: {"footL.pitch": 0, "footR.pitch": 0, "hips.y": -0.24, "hips.pitch": 18, "hips.yaw": 0, "handR.y": 0.1, "handR.z": 0.3, "handL.y": 0}})


def wildcard_big_boot():
    """Turns round, drops on both hands, and kicks out behind like a mule."""
    return own("WILDCARD", "BigBoot", "FootR", "Chest.front",
               {0.55: {"at": (0, 0.3, -130), "hips.y": -0.16, "hips.pitch": 30, "hand.x": 0.24, "hand.y": -0.1, "hand.z": 0.4, "fist": 0.2, "freeR": 1, "legR.flex": 70, "legR.knee": 100, "legR.spread": 2}},
               {"at": (0, 0.3, -178), "hips.y": -0.12, "hips.pitch": 74, "spine.pitch": 10, "head.pitch": 44, "legR.flex": -24, "legR.knee": 6, "hand.x": 0.3, "hand.y": 0.4, "hand.z": 0.4},
               {0.15: {"legR.flex": -10, "legR.knee": 40, "hips.pitch": 60}, 0.5: {"at": (0, 0.4, -280), "freeR": 0, "hips.y": -0.18, "hips.pitch": 34, "spine.pitch": 8, "head.pitch": 24, "hand.y": 0.0, "hand.z": 0.3},
                0.85: {"at": (0, 0.5, -360), "hips.pitch": 12, "head.pitch": 5}})


def wildcard_chop():
    """Rears up like a bear, and swipes across the chest with a paw."""
    return own("WILDCARD", "Chop", "HandR", "Chest.front",
               {0.5: {"hips.yaw": -20, "chest.yaw": -14, "hips.y": -0.04, "hips.pitch": 4, "chest.pitch": 0, "hand.x": 0.4, "hand.y": 0.46, "hand.z": 0.14, "elbow": 1.6, "fist": 0.4, "hand.bend": 40}},
               {"hips.z": 0.1, "hips.y": -0.22, "hips.yaw": 34, "chest.yaw": 24, "spine.yaw": 8, "hips.pitch": 24, "chest.pitch": 14, "handR.x": -0.02, "handR.y": 0.1, "handR.z": 0.72, "aimR": 1, "elbowR": 1.4, "handR.bend": 10, "handL.x": 0.44, "handL.y": 0.36, "handL.z": 0.04, "footR.pitch": 30},
               {0.35: {"hips.yaw": 54, "chest.yaw": 30, "handR.x": 0.4, "handR.y": -0.2, "handR.z": 0.5}})


def wildcard_body_blow():
    """Ducks head first, with the other fist high up behind."""
    return own("WILDCARD", "BodyBlow", "HandR", "Spine.front",
               {0.5: {"hips.yaw": -36, "hips.y": -0.26, "hips.pitch": 26, "chest.pitch": 14, "chest.roll": -12, "head.pitch": 30, "handR.x": -0.4, "handR.y": 0.1, "handR.z": -0.1, "handL.x": 0.4, "handL.y": 0.1, "handL.z": 0.1, "fist": 1}},
               {"hips.z": -0.04, "hips.yaw": 32, "chest.yaw": 22, "chest.roll": 0, "hips.y": -0.32, "hips.pitch": 28, "chest.pitch": 14, "head.pitch": 30, "footR.pitch": 34, "handL.x": 0.56, "handL.y": 0.2, "handL.z": 0.04, **fist("R", 0.02, 0.1, 0.76)},
               {0.35: {"hips.yaw": 38}})


def wildcard_knee():
    """Hops up on one leg, with both hands round the other knee."""
    return own("WILDCARD", "Knee", "ShinR", "Spine.front",
               {0.5: {"hips.y": -0.24, "hips.pitch": 26, "chest.pitch": 12, "hand.x": 0.16, "hand.y": -0.3, "hand.z": 0.4, "fist": 0.3, "elbow": 1.2}},
               {"hips.y": 0.02, "hips.z": 0.12, "hips.pitch": -12, "hips.yaw": 10, "hips.x": 0.08, "chest.pitch": 24, "spine.pitch": 16, "head.pitch": 16, "handR.x": -0.16, "handR.y": -0.2, "handR.z": 0.42, "handL.x": 0.0, "handL.y": -0.2, "handL.z": 0.42, "freeR": 1, "legR.flex": 100, "legR.knee": 126, "legR.spread": 2, "footL.pitch": 30},
               {0.25: {"legR.flex": 104, "hips.pitch": -16}, 0.6: {"freeR": 0, "hips.pitch": 16, "hips.x": 0.03, "hips.z": 0, "footL.pitch": 0, "hand.x": 0.4, "hand.y": 0.0, "hand.z": 0.2}})


def wildcard_roundhouse():
    """Folds the arms, drops into a squat, and kicks up from there."""
    return own("WILDCARD", "Roundhouse", "FootR", "Chest.front",
               {0.55: {"at": (0, 0.15, 0), "hips.yaw": -14, "hips.y": -0.36, "hips.pitch": 8, "chest.pitch": 0, "handL.x": -0.08, "handL.y": 0.0, "handL.z": 0.3, "handR.x": 0.08, "handR.y": 0.06, "handR.z": 0.26, "elbow": 4, "fist": 0.4}},
               {"hips.yaw": 6, "hips.y": -0.26, "hips.z": 0.06, "hips.x": 0.08, "hips.pitch": -30, "chest.pitch": 6, "freeR": 1, "legR.flex": 88, "legR.spread": 6, "legR.knee": 0},
               {0.25: {"legR.flex": 78, "legR.knee": 24, "hips.y": -0.3}, 0.6: {"freeR": 0, "hips.yaw": -6, "hips.y": -0.24, "hips.pitch": 8, "hips.x": 0.03, "hips.z": 0}})


def wildcard_lunge():
    """Comes like a sleepwalker, both arms straight ahead."""
    return own("WILDCARD", "Lunge", "HandR", "Spine.front",
               {0.4: {"hips.y": -0.12, "hips.yaw": -10, "chest.yaw": -4, "hips.pitch": 14, "handR.x": -0.14, "handR.y": 0.14, "handR.z": 0.56, "handL.x": 0.14, "handL.y": 0.2, "handL.z": 0.56, "aim": 1, "fist": 0.4, "head.pitch": -6}},
               {"hips.y": -0.2, "hips.z": -0.12, "hips.yaw": 26, "chest.yaw": 18, "hips.pitch": 16, "chest.pitch": 8, "footR.pitch": 36, "handR.x": -0.02, "handR.y": 0.06, "handR.z": 0.8, "fist": 1, "handL.x": 0.4, "handL.y": 0.44, "handL.z": 0.2},
               {0.3: {"hips.pitch": 20, "hips.z": -0.06}})


def wildcard_charge():
    """Runs in with both arms over the head, and falls against the opponent."""
    return own("WILDCARD", "Charge", "ArmR", "Chest.front",
               {0.27: {"hips.y": -0.2, "hips.pitch": 22, "hand.x": 0.4, "hand.y": 0.5, "hand.z": 0.1, "fist": 0.2},
                0.63: {"at": (0, 0.75, 0), "hips.pitch": 14, "hand.x": 0.36, "hand.y": 0.66, "hand.z": 0.1, "chest.roll": 12}},
               {"hips.y": -0.24, "hips.pitch": 30, "hips.yaw": 50, "chest.yaw": 24, "hips.roll": -10, "chest.roll": -14, "shrugR": 12, "handR.x": -0.3, "handR.y": 0.1, "handR.z": -0.1, "handL.x": 0.4, "handL.y": 0.6, "handL.z": -0.04, "head.pitch": 20},
               {0.3: {"hips.pitch": 38}})


def wildcard_charge_kick():
    """Jumps up with arms and legs in all directions, one of them at the chest."""
    return own("WILDCARD", "ChargeKick", "FootR", "Chest.front",
               {0.4: {"hips.y": -0.3, "hips.pitch": 24, "hand.x": 0.3, "hand.y": -0.3, "hand.z": 0.2, "fist": 0.2}},
               {"hips.y": 0.16, "hips.z": 0.5, "hips.pitch": -30, "hips.roll": 14, "chest.pitch": 14, "free": 1, "legR.flex": 74, "legR.knee": 4, "legL.flex": 30, "legL.spread": 50, "legL.knee": 60, "hand.x": 0.46, "hand.y": 0.56, "hand.z": 0.0},
               {0.4: {**HEAVY, "at": (0, 1.0, 0), "free": 0, "hips.roll": 0, "hips.y": -0.36, "hips.pitch": 30, "hand.x": 0.5, "hand.y": 0.1}})


MOVES = named(showman_jab, showman_cross, showman_elbow, showman_low_kick, showman_uppercut, showman_big_boot, showman_chop, showman_body_blow, showman_knee, showman_roundhouse, showman_lunge, showman_charge, showman_charge_kick,
              wildcard_jab, wildcard_cross, wildcard_elbow, wildcard_low_kick, wildcard_uppercut, wildcard_big_boot, wildcard_chop, wildcard_body_blow, wildcard_knee, wildcard_roundhouse, wildcard_lunge, wildcard_charge, wildcard_charge_kick)
