"""Blows of single wrestlers, which they strike instead of those of their class (strikes.py)."""
from alone import fist
from strikes import own

# How single wrestlers hold their arms when these don't strike
ON_HIPS = {"hand.x": 0.24, "hand.y": -0.28, "hand.z": 0.05, "elbow": 4, "fist": 1}
FOLDED = {"handL.x": -0.12, "handL.y": -0.04, "handL.z": 0.26, "handR.x": 0.12, "handR.y": 0.02, "handR.z": 0.2, "elbow": 1.6, "fist": 0.4}
HOOKED = {"hand.x": 0.16, "hand.y": 0.4, "hand.z": 0.18, "elbow": 0.4, "fist": 0.3, "hand.bend": 70}
CLAWS = {"hand.x": 0.26, "hand.y": 0.26, "hand.z": 0.28, "elbow": 1.8, "fist": 0.35, "hand.bend": -30}
ON_POLE = {"hand.x": 0.66, "hand.y": 0.26, "hand.z": 0.0, "elbow": 0.6, "fist": 0, "hand.bend": 60}


def thunder_jab():
    """Slaps the face as one of her sons', with the other fist on the hip."""
    return own("Thunder", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": 8, "chest.yaw": 26, "hips.y": -0.08, "hips.pitch": 2, "chest.pitch": 0, "handL.x": 0.56, "handL.y": 0.3, "handL.z": 0.06, "elbowL": 1.6, "fistL": 0, "handR.x": -0.2, "handR.y": -0.16, "handR.z": 0.04, "elbowR": 5, "fistR": 1}},
               {"hips.z": 0.02, "hips.yaw": -34, "chest.yaw": -18, "hips.pitch": 8, "chest.pitch": 6, "hips.y": -0.08, "handL.x": 0.08, "handL.y": 0.32, "handL.z": 0.78, "aimL": 1, "elbowL": 1.6, "handL.twist": 0},
               {0.4: {"hips.yaw": -56, "chest.yaw": -26, "handL.x": -0.3, "handL.y": 0.24, "handL.z": 0.54}})


def thunder_cross():
    """Claps both hands together, with the opponent's ears between them."""
    return own("Thunder", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -6, "chest.yaw": 0, "hips.y": -0.08, "hips.pitch": -4, "chest.pitch": -10, "hand.x": 0.62, "hand.y": 0.32, "hand.z": 0.08, "elbow": 1.4, "fist": 0}},
               {"hips.z": 0.0, "hips.yaw": 6, "chest.yaw": 4, "hips.pitch": 12, "chest.pitch": 10, "hips.y": -0.14, "handR.x": -0.06, "handR.y": 0.36, "handR.z": 0.72, "handL.x": 0.24, "handL.y": 0.34, "handL.z": 0.68, "aim": 1, "elbow": 2, "footR.pitch": 30},
               {0.35: {"hips.pitch": 6, "hand.x": 0.4, "hand.y": 0.3, "hand.z": 0.5}})


def thunder_low_kick():
    """Kicks the leg as if to get a lazy son out of bed, with both fists on the hips."""
    return own("Thunder", "LowKick", "FootR", "ThighL.front@0.6",
               {0.6: {"hips.yaw": -14, "hips.x": 0.09, "hips.y": -0.08, "hips.pitch": 6, "chest.pitch": 4, "freeR": 1, "legR.flex": -10, "legR.knee": 80, "legR.spread": 8, **ON_HIPS}},
               {"hips.z": 0.1, "hips.yaw": 14, "hips.pitch": -14, "hips.y": -0.06, "chest.pitch": 16, "legR.flex": 54, "legR.knee": 2},
               {0.3: {"legR.flex": 58, "legR.knee": 16}, 0.62: {"freeR": 0, "hips.yaw": -4, "hips.x": 0.04, "hips.z": 0, "hips.pitch": 8}})


def thunder_big_boot():
    """Shows the opponent the way out with one arm, and helps with the sole."""
    return own("Thunder", "BigBoot", "FootR", "Chest.front",
               {0.5: {"hips.y": -0.14, "hips.pitch": 8, **ON_HIPS, "handL.x": 0.3, "handL.y": 0.36, "handL.z": 0.2, "elbowL": 1},
                0.76: {"hips.y": -0.04, "hips.pitch": -4, "freeR": 1, "legR.flex": 100, "legR.knee": 104, "legR.spread": 4, "hips.x": 0.08}},
               {"hips.y": -0.02, "hips.z": 0.1, "hips.pitch": -28, "hips.yaw": 8, "chest.pitch": 14, "spine.pitch": 10, "legR.flex": 80, "legR.knee": 2, "handL.x": 0.14, "handL.y": 0.36, "handL.z": 0.56, "aimL": 1, "fistL": 0},
               {0.25: {"legR.flex": 76, "legR.knee": 20, "hips.pitch": -20}, 0.6: {"at": (0, 0.5, 0), "freeR": 0, "hips.pitch": 8, "hips.x": 0.03, "hips.z": 0}})


def thunder_elbow():
    """Boxes an ear with the whole forearm, the other fist on the hip."""
    return own("Thunder", "Elbow", "ForearmR", "Head.front",
               {0.5: {"hips.yaw": -36, "chest.yaw": -24, "hips.y": -0.1, "hips.pitch": 2, "chest.pitch": -2, "handR.x": -0.56, "handR.y": 0.34, "handR.z": 0.0, "elbowR": 2, "fistR": 0, "handL.x": 0.24, "handL.y": -0.28, "handL.z": 0.05, "elbowL": 4, "fistL": 1}},
               {"hips.z": 0.08, "hips.y": -0.06, "hips.yaw": 18, "chest.yaw": 14, "spine.yaw": 6, "hips.pitch": 8, "chest.pitch": 4, "handR.x": -0.14, "handR.y": 0.34, "handR.z": 0.6, "aimR": 1, "elbowR": 3, "handR.twist": 30, "footR.pitch": 34},
               {0.3: {"hips.yaw": 44, "chest.yaw": 30, "handR.x": 0.34, "handR.y": 0.26, "handR.z": 0.5}})


def thunder_uppercut():
    """Heaves the fist up like a full pot, and shows the muscle that did it."""
    return own("Thunder", "Uppercut", "HandR", "Head.front",
               {0.55: {"hips.y": -0.36, "hips.yaw": -30, "hips.pitch": 20, "chest.yaw": -16, "chest.pitch": 14, "handR.x": -0.3, "handR.y": -0.4, "handR.z": 0.1, "handL.x": 0.24, "handL.y": -0.28, "handL.z": 0.05, "elbowL": 4, "fist": 1}},
               {"hips.y": -0.02, "hips.z": 0.1, "hips.yaw": 26, "hips.pitch": -4, "chest.yaw": 20, "chest.pitch": -4, "spine.pitch": -4, "footR.pitch": 36, **fist("R", 0.04, 0.4, 0.6), "handR.twist": -70},
               {0.35: {"hips.yaw": 20, "chest.yaw": 10, "hips.pitch": -6, "chest.pitch": -8, "aimR": 0, "handR.x": -0.38, "handR.y": 0.44, "handR.z": 0.12, "elbowR": 1.6}, 0.6: {"hips.yaw": 8, "footR.pitch": 0}})


def granite_jab():
    """Nothing moves but the fist, which comes out of the wall that she is."""
    return own("Granite", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": -6, "chest.yaw": 10, "hips.y": -0.06, "hips.pitch": 0, "chest.pitch": -4, "spine.pitch": 0, "handL.x": 0.28, "handL.y": -0.16, "handL.z": -0.1, "elbowL": 0.6, "fist": 1, "handR.x": -0.32, "handR.y": -0.36, "handR.z": 0.02, "elbowR": 1}},
               {"hips.z": 0.04, "hips.yaw": -30, "chest.yaw": -12, "hips.pitch": 4, "chest.pitch": 0, "hips.y": -0.08, **fist("L", 0.03, 0.3, 0.8), "handR.x": -0.36, "handR.y": -0.34, "handR.z": 0.0},
               {0.3: {"hips.yaw": -32}})


def granite_cross():
    """Pushes the face away with a flat hand, and looks at the audience meanwhile."""
    return own("Granite", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -28, "chest.yaw": -12, "hips.y": -0.06, "hips.pitch": 0, "chest.pitch": -4, "handR.x": -0.36, "handR.y": 0.26, "handR.z": 0.08, "elbowR": 1, "fist": 0, "handR.bend": -60, "handL.x": 0.3, "handL.y": -0.3, "handL.z": 0.06}},
               {"hips.z": 0.04, "hips.yaw": 14, "chest.yaw": 12, "spine.yaw": 4, "hips.pitch": 6, "chest.pitch": 2, "hips.y": -0.08, "handR.x": 0.0, "handR.y": 0.32, "handR.z": 0.8, "aimR": 1, "handR.bend": -72, "handL.x": 0.34, "handL.y": -0.34, "handL.z": 0.0, "head.yaw": -50, "head.pitch": -6, "footR.pitch": 30},
               {0.4: {"hips.yaw": 24}})


def granite_low_kick():
    """Folds the arms, and pushes the sole into the thigh."""
    return own("Granite", "LowKick", "FootR", "ThighL.front@0.6",
               {0.6: {"hips.yaw": 4, "hips.x": 0.09, "hips.y": -0.04, "hips.pitch": -4, "chest.pitch": 4, "freeR": 1, "legR.flex": 84, "legR.knee": 100, "legR.spread": 4, **FOLDED}},
               {"hips.z": 0.1, "hips.yaw": 10, "hips.pitch": -12, "hips.y": -0.06, "chest.pitch": 10, "legR.flex": 50, "legR.knee": 4},
               {0.3: {"legR.flex": 56, "legR.knee": 40}, 0.62: {"freeR": 0, "hips.yaw": -4, "hips.x": 0.04, "hips.z": 0, "hips.pitch": 4}})


def granite_big_boot():
    """Stays as upright as a wall; only the leg comes out of it."""
    return own("Granite", "BigBoot", "FootR", "Chest.front",
               {0.5: {"hips.y": -0.08, "hips.pitch": 2, "chest.pitch": 0, "hand.x": 0.4, "hand.y": -0.4, "hand.z": 0.0, "elbow": 1, "fist": 1},
                0.76: {"hips.y": -0.02, "hips.pitch": -8, "freeR": 1, "legR.flex": 104, "legR.knee": 110, "legR.spread": 2, "hips.x": 0.08}},
               {"hips.y": 0.0, "hips.z": 0.14, "hips.pitch": -20, "hips.yaw": 8, "chest.pitch": 8, "spine.pitch": 8, "legR.flex": 88, "legR.knee": 2, "hand.z": -0.12},
               {0.25: {"legR.flex": 86, "legR.knee": 40}, 0.55: {"at": (0, 0.5, 0), "freeR": 0, "hips.pitch": 4, "hips.x": 0.03, "hips.z": 0}})


def granite_elbow():
    """Opens the folded arms, and a forearm swings out like a gate."""
    return own("Granite", "Elbow", "ForearmR", "Head.front",
               {0.5: {"hips.yaw": -14, "chest.yaw": -6, "hips.y": -0.08, "hips.pitch": 2, "chest.pitch": 0, **FOLDED}},
               {"hips.z": 0.1, "hips.yaw": 30, "spine.yaw": 6, "chest.yaw": 18, "hips.pitch": 6, "hips.y": -0.06, "chest.pitch": 2, "footR.pitch": 34, "handR.x": -0.06, "handR.y": 0.32, "handR.z": 0.56, "aimR": 1, "elbowR": 3, "fistR": 1},
               {0.35: {"hips.yaw": 6, "chest.yaw": -6, "handR.x": -0.5, "handR.y": 0.24, "handR.z": 0.44}})


def granite_uppercut():
    """Hardly bends a knee: the fist goes up like a lift, and stops at the top."""
    return own("Granite", "Uppercut", "HandR", "Head.front",
               {0.55: {"hips.y": -0.16, "hips.yaw": -30, "hips.pitch": 4, "chest.yaw": -12, "chest.pitch": 4, "handR.x": -0.3, "handR.y": -0.36, "handR.z": 0.08, "handL.x": 0.36, "handL.y": -0.42, "handL.z": 0.0, "elbow": 1, "fist": 1}},
               {"hips.y": 0.0, "hips.z": 0.1, "hips.yaw": 24, "hips.pitch": 0, "chest.yaw": 20, "chest.pitch": -4, "spine.pitch": -2, "footR.pitch": 30, **fist("R", 0.04, 0.4, 0.6), "handR.twist": -70},
               {0.3: {"handR.y": 0.76, "handR.z": 0.24, "hips.yaw": 28}, 0.55: {"hips.yaw": 20}})


def walrus_jab():
    """Leans back behind the belly, and slaps with one arm like a flipper."""
    return own("Walrus", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": 0, "chest.yaw": 18, "hips.y": -0.08, "hips.z": 0.02, "hips.pitch": -8, "chest.pitch": -6, "handL.x": 0.46, "handL.y": 0.46, "handL.z": 0.06, "elbowL": 1.4, "fist": 0, "handR.x": -0.5, "handR.y": -0.1, "handR.z": 0.1, "elbowR": 1}},
               {"hips.z": 0.12, "hips.yaw": -26, "chest.yaw": -14, "hips.pitch": -12, "spine.pitch": -4, "chest.pitch": 6, "hips.y": -0.1, "handL.x": 0.04, "handL.y": 0.32, "handL.z": 0.8, "aimL": 1, "elbowL": 1.6, "handR.x": -0.54, "handR.y": -0.2, "handR.z": -0.1},
               {0.4: {"handL.x": -0.06, "handL.y": 0.0, "handL.z": 0.66}})


def walrus_cross():
    """Salutes, with the edge of the hand ending in the face."""
    return own("Walrus", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -20, "chest.yaw": -8, "hips.y": -0.04, "hips.pitch": -4, "chest.pitch": -6, "handR.x": -0.14, "handR.y": 0.42, "handR.z": 0.16, "elbowR": 3, "fist": 0, "handL.x": 0.24, "handL.y": -0.32, "handL.z": 0.04}},
               {"hips.z": 0.02, "hips.yaw": 14, "chest.yaw": 12, "spine.yaw": 4, "hips.pitch": 8, "chest.pitch": 4, "hips.y": -0.1, "handR.x": -0.02, "handR.y": 0.34, "handR.z": 0.8, "aimR": 1, "elbowR": 2.4, "handL.x": 0.26, "handL.y": -0.36, "handL.z": 0.0, "footR.pitch": 30},
               {0.5: {"hips.yaw": -6, "hips.pitch": 0, "hips.y": -0.06, "aimR": 0, "handR.x": -0.14, "handR.y": 0.4, "handR.z": 0.18, "footR.pitch": 0}})


def walrus_low_kick():
    """Rolls like a ship, and a leg swings out on the lee side."""
    return own("Walrus", "LowKick", "FootR", "ThighL.front@0.6",
               {0.5: {"hips.yaw": -20, "hips.x": 0.02, "hips.y": -0.1, "hips.pitch": 2, "hips.roll": 12, "chest.pitch": 0, "hand.x": 0.54, "hand.y": 0.04, "hand.z": 0.1, "elbow": 1, "fist": 0}},
               {"hips.yaw": 26, "hips.x": 0.12, "hips.z": 0.1, "hips.y": -0.06, "hips.pitch": -16, "hips.roll": -18, "chest.yaw": -20, "chest.pitch": 6, "freeR": 1, "legR.flex": 52, "legR.spread": 32, "legR.knee": 4, "footL.yaw": 30, "hand.y": 0.16},
               {0.3: {"legR.flex": 50, "legR.knee": 24, "legR.spread": 22, "hips.yaw": 36}, 0.64: {"freeR": 0, "hips.yaw": -4, "hips.x": 0.02, "hips.z": 0, "hips.roll": 6, "footL.yaw": 10}})


def walrus_big_boot():
    """Goes down with the bow into the trough, and comes up boot first on the next wave."""
    return own("Walrus", "BigBoot", "FootR", "Chest.front",
               {0.5: {"hips.y": -0.2, "hips.pitch": 28, "chest.pitch": 10, "hand.x": 0.4, "hand.y": 0.3, "hand.z": 0.34, "elbow": 1, "fist": 0},
                0.76: {"hips.y": -0.04, "hips.pitch": -10, "freeR": 1, "legR.flex": 80, "legR.knee": 80, "legR.spread": 4, "hips.x": 0.08}},
               {"hips.y": -0.04, "hips.z": 0.2, "hips.pitch": -36, "hips.yaw": 6, "chest.pitch": 4, "spine.pitch": 6, "legR.flex": 74, "legR.knee": 2, "hand.x": 0.56, "hand.y": 0.06, "hand.z": -0.1},
               {0.25: {"legR.flex": 72, "legR.knee": 16, "hips.pitch": -28}, 0.6: {"at": (0, 0.5, 0), "freeR": 0, "hips.pitch": 20, "hips.y": -0.2, "hips.x": 0.03, "hips.z": 0, "hand.y": -0.1, "hand.z": 0.2}})


def walrus_elbow():
    """Lets the upright forearm fall into the face like a mast."""
    return own("Walrus", "Elbow", "ForearmR", "Head.front",
               {0.5: {"hips.yaw": -24, "chest.yaw": -14, "hips.y": -0.08, "hips.pitch": -6, "chest.pitch": -8, "handR.x": -0.3, "handR.y": 0.6, "handR.z": 0.0, "elbowR": 1, "handL.x": 0.5, "handL.y": 0.0, "handL.z": 0.16, "fist": 0}},
               {"hips.z": 0.14, "hips.y": -0.1, "hips.yaw": 26, "chest.yaw": 16, "spine.yaw": 6, "hips.pitch": 10, "chest.pitch": 8, "handR.x": -0.06, "handR.y": 0.44, "handR.z": 0.5, "aimR": 1, "elbowR": 1.4, "handL.x": 0.56, "handL.y": -0.06, "handL.z": -0.1, "footR.pitch": 34},
               {0.35: {"hips.yaw": 34, "hips.pitch": 20, "handR.x": 0.06, "handR.y": 0.0, "handR.z": 0.56}})


def walrus_uppercut():
    """Swings a stretched arm up from far behind, as if to throw an anchor over the rail."""
    return own("Walrus", "Uppercut", "HandR", "Head.front",
               {0.58: {"hips.y": -0.26, "hips.yaw": -44, "hips.pitch": 24, "chest.yaw": -20, "chest.pitch": 10, "handR.x": -0.4, "handR.y": -0.3, "handR.z": -0.4, "elbowR": 0.6, "handL.x": 0.4, "handL.y": 0.1, "handL.z": 0.36, "fist": 0}},
               {"hips.y": -0.02, "hips.z": 0.14, "hips.yaw": 24, "hips.pitch": -10, "chest.yaw": 20, "chest.pitch": -4, "spine.pitch": -4, "handL.x": 0.56, "handL.y": -0.1, "handL.z": -0.1, "footR.pitch": 36, **fist("R", 0.04, 0.38, 0.66), "handR.twist": -70, "fistR": 0.3},
               {0.3: {"handR.y": 0.74, "handR.z": 0.2, "hips.yaw": 34, "hips.pitch": -14, "chest.pitch": -10}, 0.6: {"hips.pitch": 2, "hips.yaw": 10}})


def oak_jab():
    """Thrusts both fists forward as with a bayonet."""
    return own("Oak", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": -22, "chest.yaw": -8, "hips.y": -0.14, "hips.pitch": 4, "handL.x": 0.02, "handL.y": 0.1, "handL.z": 0.3, "handR.x": -0.26, "handR.y": -0.12, "handR.z": 0.06, "fist": 1}},
               {"hips.z": 0.22, "hips.yaw": -46, "chest.yaw": -16, "hips.pitch": 14, "chest.pitch": 8, "hips.y": -0.14, **fist("L", 0.0, 0.34, 0.8), "handR.x": -0.04, "handR.y": 0.08, "handR.z": 0.38, "aimR": 1, "elbowR": 1.4},
               {0.3: {"hips.yaw": -38}})


def oak_cross():
    """Swings the butt of a rifle that he no longer has."""
    return own("Oak", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -30, "chest.yaw": -10, "hips.y": -0.16, "hips.pitch": 6, "handR.x": -0.3, "handR.y": -0.26, "handR.z": 0.02, "handL.x": 0.12, "handL.y": 0.26, "handL.z": 0.3, "fist": 1}},
               {"hips.z": 0.06, "hips.yaw": 24, "chest.yaw": 18, "spine.yaw": 8, "hips.pitch": 8, "chest.pitch": 4, "hips.y": -0.12, **fist("R", 0.02, 0.34, 0.8), "elbowR": 1.8, "handL.x": 0.28, "handL.y": 0.06, "handL.z": 0.16, "elbowL": 1.2, "footR.pitch": 34},
               {0.35: {"hips.yaw": 36, "handR.y": 0.42}})


def oak_low_kick():
    """Marches on, with a straight leg and swinging arms, as if nobody stood there."""
    return own("Oak", "LowKick", "FootR", "ThighL.front@0.6",
               {0.5: {"hips.yaw": -6, "hips.x": 0.08, "hips.y": -0.06, "hips.pitch": 0, "chest.pitch": -4, "handL.x": 0.28, "handL.y": -0.44, "handL.z": -0.2, "handR.x": -0.04, "handR.y": 0.02, "handR.z": 0.36, "elbow": 1, "fist": 1}},
               {"hips.z": 0.12, "hips.yaw": 8, "hips.pitch": -10, "hips.y": -0.01, "chest.pitch": 2, "freeR": 1, "legR.flex": 58, "legR.spread": 4, "legR.knee": 0, "handL.x": 0.04, "handL.y": 0.04, "handL.z": 0.36, "handR.x": -0.28, "handR.y": -0.44, "handR.z": -0.24},
               {0.3: {"legR.flex": 60}, 0.62: {"freeR": 0, "hips.yaw": -4, "hips.x": 0.04, "hips.z": 0, "hips.pitch": 2}})


def oak_big_boot():
    """Salutes, and kicks by the book: knee up, leg out."""
    return own("Oak", "BigBoot", "FootR", "Chest.front",
               {0.5: {"hips.y": -0.04, "hips.pitch": 0, "chest.pitch": -4, "handR.x": -0.16, "handR.y": 0.36, "handR.z": 0.28, "elbowR": 2, "handL.x": 0.24, "handL.y": -0.5, "handL.z": 0.02, "elbowL": 0.6, "fist": 0},
                0.76: {"hips.y": 0.0, "hips.pitch": -4, "freeR": 1, "legR.flex": 94, "legR.knee": 94, "legR.spread": 2, "hips.x": 0.08}},
               {"hips.y": 0.0, "hips.z": 0.14, "hips.pitch": -24, "hips.yaw": 6, "chest.pitch": 6, "spine.pitch": 8, "legR.flex": 84, "legR.knee": 0},
               {0.25: {"legR.flex": 94, "legR.knee": 90, "hips.pitch": -8}, 0.55: {"at": (0, 0.5, 0), "freeR": 0, "hips.pitch": 2, "hips.x": 0.03, "hips.z": 0}})


def oak_elbow():
    """Lowers a forearm before the face like a barrier, and stands at attention behind it."""
    return own("Oak", "Elbow", "ForearmR", "Head.front",
               {0.5: {"hips.yaw": -24, "chest.yaw": -12, "hips.y": -0.06, "hips.pitch": 0, "chest.pitch": -4, "handR.x": -0.24, "handR.y": 0.62, "handR.z": 0.1, "elbowR": 1.6, "handL.x": 0.26, "handL.y": -0.5, "handL.z": 0.0, "elbowL": 0.6, "fist": 1}},
               {"hips.z": 0.12, "hips.yaw": 20, "spine.yaw": 4, "chest.yaw": 12, "hips.pitch": 6, "hips.y": -0.06, "chest.pitch": 4, "footR.pitch": 32, "handR.x": 0.02, "handR.y": 0.34, "handR.z": 0.56, "aimR": 1, "elbowR": 5, "handR.twist": 30},
               {0.35: {"hips.yaw": 26, "hips.pitch": 12, "handR.y": 0.0, "handR.z": 0.5}})


def oak_uppercut():
    """Presents arms: one fist flies up past the chin, and the other hand holds its elbow."""
    return own("Oak", "Uppercut", "HandR", "Head.front",
               {0.55: {"hips.y": -0.3, "hips.yaw": -40, "hips.pitch": 14, "chest.yaw": -16, "chest.pitch": 8, "handR.x": -0.28, "handR.y": -0.36, "handR.z": 0.06, "handL.x": -0.1, "handL.y": -0.2, "handL.z": 0.3, "fist": 1}},
               {"hips.y": 0.0, "hips.z": 0.12, "hips.yaw": 26, "hips.pitch": -2, "chest.yaw": 22, "chest.pitch": -4, "spine.pitch": -4, "footR.pitch": 34, **fist("R", 0.04, 0.4, 0.6), "handR.twist": -70, "handL.x": -0.1, "handL.y": 0.06, "handL.z": 0.34, "elbowL": 1.6},
               {0.35: {"hips.yaw": 10, "chest.yaw": 6, "handR.x": -0.06, "handR.y": 0.56, "handR.z": 0.34, "handL.x": -0.04, "handL.y": 0.1, "footR.pitch": 0}, 0.55: {"hips.yaw": 4}})


def mantis_jab():
    """Both hands hang folded from high wrists; one of them pecks."""
    return own("Mantis", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": -14, "chest.yaw": 10, "hips.y": -0.04, "hips.pitch": -4, "chest.pitch": -4, "handL.x": 0.16, "handL.y": 0.4, "handL.z": 0.14, "handR.x": -0.14, "handR.y": 0.4, "handR.z": 0.2, "elbow": 0.4, "fist": 0.3, "hand.bend": 70}},
               {"hips.z": 0.22, "hips.yaw": -52, "chest.yaw": -18, "hips.pitch": 14, "chest.pitch": 6, "hips.y": -0.1, "handL.x": 0.02, "handL.y": 0.38, "handL.z": 0.8, "aimL": 1, "elbowL": 0.6, "handL.bend": 50, "handR.x": -0.16, "handR.y": 0.44, "handR.z": 0.14},
               {0.3: {"handL.z": 0.5, "handL.y": 0.46, "handL.bend": 70}})


def mantis_cross():
    """Lifts the other wrist over the head, and lets it snap down."""
    return own("Mantis", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -30, "chest.yaw": -12, "hips.y": -0.02, "hips.pitch": -6, "chest.pitch": -6, "handR.x": -0.18, "handR.y": 0.6, "handR.z": 0.06, "handL.x": 0.12, "handL.y": 0.36, "handL.z": 0.26, "elbow": 0.6, "fist": 0.3, "hand.bend": 70}},
               {"hips.z": 0.08, "hips.yaw": 24, "chest.yaw": 18, "spine.yaw": 6, "hips.pitch": 12, "chest.pitch": 8, "hips.y": -0.12, "handR.x": 0.02, "handR.y": 0.38, "handR.z": 0.8, "aimR": 1, "handR.bend": 50, "handL.x": 0.14, "handL.y": 0.42, "handL.z": 0.1, "footR.pitch": 36},
               {0.35: {"handR.y": 0.48, "handR.z": 0.5, "handR.bend": 70}})


def mantis_low_kick():
    """Waits on one leg, the knee drawn up, and lets the heel hook into the thigh."""
    return own("Mantis", "LowKick", "FootR", "ThighL.front@0.6",
               {0.6: {"hips.yaw": 10, "hips.x": 0.1, "hips.y": -0.02, "hips.pitch": -4, "hips.roll": -6, "chest.pitch": 0, "freeR": 1, "legR.flex": 90, "legR.knee": 124, "legR.spread": 30, "footL.yaw": 30, **HOOKED}},
               {"hips.yaw": 36, "hips.z": 0.1, "hips.y": -0.04, "hips.pitch": -10, "hips.roll": -16, "chest.yaw": -26, "chest.pitch": 10, "legR.flex": 54, "legR.spread": 34, "legR.knee": 4, "handL.y": 0.5, "handR.z": 0.3},
               {0.3: {"legR.flex": 84, "legR.knee": 110, "hips.roll": -8}, 0.66: {"freeR": 0, "hips.yaw": -4, "hips.x": 0.04, "hips.z": 0, "hips.roll": 0, "footL.yaw": 10}})


def mantis_big_boot():
    """Spreads both arms high, with hanging hands, and kicks out between them."""
    return own("Mantis", "BigBoot", "FootR", "Chest.front",
               {0.5: {"hips.y": -0.08, "hips.pitch": 4, "chest.pitch": 0, **HOOKED},
                0.74: {"hips.y": 0.0, "hips.pitch": -4, "freeR": 1, "legR.flex": 98, "legR.knee": 124, "legR.spread": 2, "hips.x": 0.08, "hand.x": 0.5, "hand.y": 0.48, "hand.z": 0.06, "elbow": 1, "hand.bend": 80}},
               {"hips.y": 0.0, "hips.z": 0.14, "hips.pitch": -24, "hips.yaw": 8, "chest.pitch": 10, "spine.pitch": 8, "legR.flex": 84, "legR.knee": 0, "hand.x": 0.54, "hand.y": 0.42},
               {0.25: {"legR.flex": 92, "legR.knee": 110, "hips.pitch": -8}, 0.6: {"at": (0, 0.5, 0), "freeR": 0, "hips.pitch": 6, "hips.x": 0.03, "hips.z": 0}})


def mantis_elbow():
    """Folds an arm up completely, and picks with its point."""
    return own("Mantis", "Elbow", "ElbowR", "Head.front",
               {0.5: {"hips.yaw": -30, "chest.yaw": -10, "hips.y": -0.06, "hips.pitch": -2, "chest.pitch": -4, **HOOKED}},
               {"hips.z": 0.18, "hips.yaw": 38, "spine.yaw": 10, "chest.yaw": 24, "hips.pitch": 10, "hips.y": -0.06, "chest.pitch": 4, "footR.pitch": 36, "handR.x": -0.18, "handR.y": 0.34, "handR.z": 0.08, "elbowR": 0.7, "handL.x": 0.3, "handL.y": 0.5, "handL.z": 0.06},
               {0.3: {"hips.yaw": 46, "handR.y": 0.44}})


def mantis_uppercut():
    """Lifts the chin with the back of a bent wrist."""
    return own("Mantis", "Uppercut", "HandR", "Head.front",
               {0.55: {"hips.y": -0.36, "hips.yaw": -40, "hips.pitch": 20, "chest.yaw": -16, "chest.pitch": 10, "handL.x": 0.16, "handL.y": 0.44, "handL.z": 0.2, "elbowL": 0.4, "handR.x": -0.24, "handR.y": -0.24, "handR.z": 0.16, "fist": 0.3, "hand.bend": 70}},
               {"hips.y": 0.0, "hips.z": 0.12, "hips.yaw": 30, "hips.pitch": -2, "chest.yaw": 24, "chest.pitch": -6, "spine.pitch": -4, "footR.pitch": 40, "handR.x": 0.04, "handR.y": 0.42, "handR.z": 0.62, "aimR": 1, "elbowR": 0.6, "handL.x": 0.4, "handL.y": 0.4, "handL.z": 0.0},
               {0.3: {"handR.y": 0.76, "handR.z": 0.26, "hips.yaw": 40, "chest.pitch": -12}, 0.6: {"aimR": 0, "handR.x": -0.16, "handR.y": 0.44, "handR.z": 0.2, "handL.x": 0.16, "handL.z": 0.2, "hips.yaw": 0, "hips.pitch": 4}})


def comet_jab():
    """One hand falls like a star, while the other one stays in the sky."""
    return own("Comet", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": -10, "chest.yaw": 10, "hips.y": -0.02, "hips.pitch": -4, "chest.pitch": -8, "handL.x": 0.26, "handL.y": 0.64, "handL.z": 0.04, "handR.x": -0.32, "handR.y": 0.42, "handR.z": 0.24, "elbow": 1, "fist": 0, "foot.pitch": 24}},
               {"hips.z": 0.22, "hips.yaw": -52, "chest.yaw": -20, "hips.pitch": 14, "chest.pitch": 6, "hips.y": -0.06, "handL.x": 0.02, "handL.y": 0.32, "handL.z": 0.8, "aimL": 1, "handR.x": -0.2, "handR.y": 0.74, "handR.z": -0.02, "footL.pitch": 0},
               {0.4: {"handL.y": 0.0, "handL.z": 0.66, "handL.x": 0.2}})


def comet_cross():
    """Leans back, both arms in one line, and strikes with the upper end of it."""
    return own("Comet", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -40, "chest.yaw": -14, "hips.y": -0.12, "hips.pitch": 2, "handR.x": -0.3, "handR.y": -0.24, "handR.z": -0.06, "handL.x": 0.5, "handL.y": -0.06, "handL.z": 0.1, "fist": 0}},
               {"hips.z": 0.1, "hips.yaw": 36, "chest.yaw": 24, "spine.yaw": 10, "hips.pitch": -4, "chest.pitch": -4, "hips.y": -0.12, "handR.x": 0.02, "handR.y": 0.36, "handR.z": 0.8, "aimR": 1, "handL.x": 0.5, "handL.y": -0.1, "handL.z": -0.2, "footR.pitch": 40},
               {0.4: {"handR.y": 0.6, "handR.z": 0.5}})


def comet_low_kick():
    """Turns on the toes, both hands at the sky, and the leg comes round like a tail."""
    return own("Comet", "LowKick", "FootR", "ThighL.front@0.6",
               {0.5: {"hips.yaw": -34, "hips.x": 0.08, "hips.y": -0.04, "hips.pitch": 2, "chest.pitch": -4, "hand.x": 0.3, "hand.y": 0.5, "hand.z": 0.1, "elbow": 1.6, "fist": 0}},
               {"hips.yaw": 46, "hips.x": 0.1, "hips.z": 0.12, "hips.y": 0.02, "hips.pitch": -14, "hips.roll": -12, "chest.yaw": -20, "chest.pitch": 4, "freeR": 1, "legR.flex": 52, "legR.spread": 40, "legR.knee": 2, "footL.yaw": 50, "footL.pitch": 24, "hand.x": 0.2, "hand.y": 0.7, "hand.z": 0.14},
               {0.3: {"legR.flex": 46, "legR.knee": 20, "hips.yaw": 66}, 0.64: {"freeR": 0, "hips.yaw": -4, "hips.x": 0.04, "hips.z": 0, "hips.roll": 0, "footL.yaw": 10, "footL.pitch": 0, "hand.x": 0.4, "hand.y": 0.3}})


def comet_big_boot():
    """Lies on the air like a star, an arm or a leg in each direction."""
    return own("Comet", "BigBoot", "FootR", "Chest.front",
               {0.45: {"at": (0, 0.2, 0), "hips.y": -0.14, "hips.yaw": 10, "hips.pitch": 8, "hand.x": 0.1, "hand.y": 0.1, "hand.z": 0.3, "elbow": 1.4, "fist": 0},
                0.75: {"hips.y": -0.04, "hips.yaw": 60, "hips.pitch": 0, "hips.roll": -14, "hips.x": 0.08, "freeR": 1, "legR.flex": 84, "legR.knee": 110, "legR.spread": 30, "footL.yaw": 70}},
               {"hips.y": 0.0, "hips.z": 0.1, "hips.yaw": 80, "hips.roll": -46, "hips.pitch": 0, "spine.roll": 8, "chest.roll": 4, "chest.yaw": -10, "hips.x": 0.08, "legR.flex": 20, "legR.spread": 76, "legR.knee": 2, "footL.yaw": 90,
                "handL.x": 0.66, "handL.y": 0.2, "handL.z": 0.0, "handR.x": -0.46, "handR.y": 0.62, "handR.z": 0.0},
               {0.25: {"legR.flex": 60, "legR.spread": 40, "legR.knee": 80, "hips.roll": -24}, 0.6: {"freeR": 0, "hips.yaw": 0, "hips.roll": 0, "spine.roll": 0, "chest.roll": 0, "hips.pitch": 8, "hips.x": 0.03, "hips.z": 0, "footL.yaw": 10, "hand.x": 0.4, "hand.y": 0.2}})


def comet_elbow():
    """Turns in on the toes, one arm trailing high behind, and lets the other one fall."""
    return own("Comet", "Elbow", "ForearmR", "Head.front",
               {0.5: {"hips.yaw": -34, "chest.yaw": -16, "hips.y": -0.04, "hips.pitch": -2, "chest.pitch": -6, "handR.x": -0.34, "handR.y": 0.64, "handR.z": 0.0, "elbowR": 1.6, "handL.x": 0.4, "handL.y": 0.2, "handL.z": 0.3, "fist": 0, "footR.pitch": 30}},
               {"hips.z": 0.12, "hips.y": -0.02, "hips.yaw": 34, "spine.yaw": 6, "chest.yaw": 20, "hips.pitch": 12, "chest.pitch": 6, "footR.pitch": 44, "handR.x": -0.06, "handR.y": 0.36, "handR.z": 0.6, "aimR": 1, "elbowR": 2, "handL.x": 0.5, "handL.y": 0.46, "handL.z": -0.1},
               {0.35: {"hips.yaw": 50, "handR.x": 0.2, "handR.y": -0.1, "handR.z": 0.5}})


def comet_uppercut():
    """Takes off like a rocket: one arm straight up, and the other one straight down."""
    return own("Comet", "Uppercut", "HandR", "Head.front",
               {0.58: {"hips.y": -0.42, "hips.yaw": -30, "hips.pitch": 24, "chest.yaw": -12, "chest.pitch": 12, "hand.x": 0.3, "hand.y": -0.36, "hand.z": -0.14, "elbow": 0.8, "fist": 1}},
               {"hips.y": 0.05, "hips.z": 0.14, "hips.yaw": 28, "hips.pitch": -2, "chest.yaw": 24, "chest.pitch": -6, "spine.pitch": -4, "footL.pitch": 40, "footR.pitch": 50, **fist("R", 0.04, 0.42, 0.58), "handR.twist": -70, "handL.x": 0.24, "handL.y": -0.54, "handL.z": -0.08, "fistL": 0},
               {0.25: {"handR.x": -0.04, "handR.y": 0.82, "handR.z": 0.12, "hips.yaw": 40, "chest.pitch": -10}, 0.6: {"footL.pitch": 0, "footR.pitch": 0, "hips.y": -0.2, "hips.pitch": 12, "hips.yaw": 0}})


def thistle_jab():
    """Scratches down through the face like a cat."""
    return own("Thistle", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": -4, "chest.yaw": 18, "hips.y": -0.2, "hips.pitch": 10, "chest.pitch": 6, "handL.x": 0.3, "handL.y": 0.54, "handL.z": 0.1, "handR.x": -0.34, "handR.y": 0.2, "handR.z": 0.14, "elbow": 1.8, "fist": 0.35, "hand.bend": -30}},
               {"hips.z": 0.16, "hips.yaw": -48, "chest.yaw": -18, "hips.pitch": 18, "chest.pitch": 10, "hips.y": -0.2, "handL.x": 0.04, "handL.y": 0.36, "handL.z": 0.8, "aimL": 1, "handR.x": -0.4, "handR.y": 0.3, "handR.z": 0.0, "elbowR": 2},
               {0.4: {"hips.yaw": -56, "chest.pitch": 22, "handL.x": -0.24, "handL.y": -0.2, "handL.z": 0.5}})


def thistle_cross():
    """The other claw comes from below, and goes on over the head."""
    return own("Thistle", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -40, "chest.yaw": -16, "hips.y": -0.28, "hips.pitch": 16, "chest.pitch": 12, "handR.x": -0.4, "handR.y": -0.24, "handR.z": 0.06, "handL.x": 0.16, "handL.y": 0.26, "handL.z": 0.3, "fist": 0.35, "hand.bend": -30}},
               {"hips.z": 0.08, "hips.yaw": 28, "chest.yaw": 20, "spine.yaw": 8, "hips.pitch": 8, "chest.pitch": 2, "hips.y": -0.12, "handR.x": 0.02, "handR.y": 0.34, "handR.z": 0.8, "aimR": 1, "handL.x": 0.36, "handL.y": 0.26, "handL.z": 0.0, "elbowL": 2, "footR.pitch": 38},
               {0.4: {"hips.yaw": 44, "hips.pitch": -2, "chest.pitch": -8, "handR.x": 0.2, "handR.y": 0.7, "handR.z": 0.24}})


def thistle_low_kick():
    """Cowers like a cat, and kicks out with a hind leg."""
    return own("Thistle", "LowKick", "FootR", "ThighL.front@0.6",
               {0.5: {"hips.yaw": -10, "hips.x": 0.08, "hips.y": -0.36, "hips.pitch": 24, "chest.pitch": 20, **CLAWS}},
               {"hips.yaw": 14, "hips.z": 0.06, "hips.y": -0.3, "hips.pitch": -14, "chest.pitch": 32, "spine.pitch": 18, "freeR": 1, "legR.flex": 70, "legR.spread": 6, "legR.knee": 2},
               {0.3: {"legR.flex": 84, "legR.knee": 80, "hips.pitch": 0}, 0.62: {"freeR": 0, "hips.yaw": -4, "hips.x": 0.04, "hips.z": 0, "hips.pitch": 16}})


def thistle_big_boot():
    """Leaps up with all claws out, and one of them is a foot."""
    return own("Thistle", "BigBoot", "FootR", "Chest.front",
               {0.6: {"hips.y": -0.34, "hips.pitch": 28, "chest.pitch": 16, **CLAWS}},
               {"hips.y": 0.12, "hips.z": 0.16, "hips.pitch": -30, "hips.yaw": 10, "chest.pitch": 20, "spine.pitch": 12, "free": 1, "legR.flex": 72, "legR.knee": 2, "legR.spread": 2, "legL.flex": 84, "legL.knee": 124, "legL.spread": 10, "hand.x": 0.3, "hand.y": 0.4},
               {0.3: {"freeL": 0, "hips.y": -0.2, "legR.knee": 60, "hips.pitch": -6}, 0.6: {"at": (0, 0.5, 0), "freeR": 0, "hips.y": -0.26, "hips.pitch": 18, "hips.x": 0.03, "hips.z": 0}})


def thistle_elbow():
    """Shoots up out of a crouch, and scratches with everything from the elbow to the claws."""
    return own("Thistle", "Elbow", "ForearmR", "Head.front",
               {0.5: {"hips.yaw": -30, "chest.yaw": -14, "hips.y": -0.26, "hips.pitch": 18, "chest.pitch": 10, **CLAWS, "handR.x": -0.4, "handR.y": 0.36, "handR.z": 0.06}},
               {"hips.z": 0.12, "hips.y": -0.04, "hips.yaw": 26, "spine.yaw": 6, "chest.yaw": 16, "hips.pitch": 8, "chest.pitch": 4, "footR.pitch": 40, "handR.x": -0.08, "handR.y": 0.42, "handR.z": 0.56, "aimR": 1, "elbowR": 2, "handR.bend": 40},
               {0.35: {"hips.yaw": 48, "hips.pitch": 16, "handR.x": 0.3, "handR.y": 0.0, "handR.z": 0.46}})


def thistle_uppercut():
    """Climbs up the opponent with both claws, like a cat up a curtain."""
    return own("Thistle", "Uppercut", "HandR", "Head.front",
               {0.58: {"hips.y": -0.44, "hips.yaw": -16, "hips.pitch": 30, "chest.yaw": -6, "chest.pitch": 16, "hand.x": 0.24, "hand.y": -0.2, "hand.z": 0.3, "elbow": 1.4, "fist": 0.35, "hand.bend": -30}},
               {"hips.y": 0.02, "hips.z": 0.1, "hips.yaw": 18, "hips.pitch": -2, "chest.yaw": 14, "chest.pitch": -4, "spine.pitch": -4, "footL.pitch": 24, "footR.pitch": 44, "handR.x": 0.02, "handR.y": 0.42, "handR.z": 0.62, "aim": 1, "elbow": 1, "handL.x": 0.2, "handL.y": 0.2, "handL.z": 0.5},
               {0.25: {"handR.y": 0.74, "handR.z": 0.3, "handL.y": 0.56, "handL.z": 0.36, "chest.pitch": -10}, 0.6: {"footL.pitch": 0, "footR.pitch": 0, "aim": 0, "hips.y": -0.24, "hips.yaw": 0, "hips.pitch": 16, "hand.x": 0.26, "hand.y": 0.26, "hand.z": 0.28}})


def baker_jab():
    """Pats the face like dough, and holds the belly."""
    return own("Baker", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": 0, "chest.yaw": 16, "hips.y": -0.08, "hips.pitch": -4, "chest.pitch": -6, "handL.x": 0.3, "handL.y": 0.58, "handL.z": 0.1, "elbowL": 1.4, "fist": 0, "handR.x": -0.06, "handR.y": -0.14, "handR.z": 0.3, "elbowR": 2.4}},
               {"hips.z": 0.18, "hips.yaw": -34, "chest.yaw": -18, "hips.pitch": 8, "chest.pitch": 8, "hips.y": -0.1, "handL.x": 0.04, "handL.y": 0.36, "handL.z": 0.8, "aimL": 1, "handL.bend": 20, "handR.x": -0.06, "handR.y": -0.14, "handR.z": 0.3},
               {0.3: {"handL.y": 0.5, "handL.z": 0.66}})


def baker_cross():
    """Kneads with both fists and the whole weight."""
    return own("Baker", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -8, "chest.yaw": 0, "hips.y": -0.04, "hips.pitch": -2, "chest.pitch": -6, "handR.x": -0.1, "handR.y": 0.5, "handR.z": 0.2, "handL.x": 0.1, "handL.y": 0.46, "handL.z": 0.18, "elbow": 2, "fist": 1}},
               {"hips.z": 0.04, "hips.yaw": 6, "chest.yaw": 4, "hips.pitch": 14, "chest.pitch": 10, "hips.y": -0.16, **fist("R", -0.03, 0.34, 0.78), "handR.twist": 0, **fist("L", 0.09, 0.3, 0.7), "handL.twist": 0, "elbow": 2, "footR.pitch": 30},
               {0.35: {"hips.pitch": 26, "chest.pitch": 16, "handR.y": -0.06, "handL.y": -0.1, "handR.z": 0.6, "handL.z": 0.56}})


def baker_low_kick():
    """Shuts the oven with a foot, while a raised hand says that nothing is ready yet."""
    return own("Baker", "LowKick", "FootR", "ThighL.front@0.6",
               {0.6: {"hips.yaw": -10, "hips.x": 0.09, "hips.y": -0.06, "hips.pitch": 0, "chest.pitch": -2, "freeR": 1, "legR.flex": 40, "legR.knee": 90, "legR.spread": 10, "handR.x": -0.26, "handR.y": 0.24, "handR.z": 0.42, "elbowR": 0.6, "handR.bend": -75, "handL.x": 0.06, "handL.y": -0.2, "handL.z": 0.3, "elbowL": 2.4, "fist": 0}},
               {"hips.yaw": 20, "hips.z": 0.1, "hips.y": -0.04, "hips.pitch": -14, "hips.roll": -6, "chest.yaw": -14, "chest.pitch": 6, "legR.flex": 52, "legR.spread": 20, "legR.knee": 2, "footL.yaw": 24},
               {0.3: {"legR.flex": 50, "legR.knee": 24}, 0.62: {"freeR": 0, "hips.yaw": -4, "hips.x": 0.04, "hips.z": 0, "hips.pitch": 4, "hips.roll": 0, "footL.yaw": 10}})


def baker_big_boot():
    """Holds the belly with both hands, so that the leg gets past it."""
    return own("Baker", "BigBoot", "FootR", "Chest.front",
               {0.5: {"hips.y": -0.14, "hips.pitch": 8, "handL.x": 0.1, "handL.y": -0.2, "handL.z": 0.34, "handR.x": -0.1, "handR.y": -0.24, "handR.z": 0.34, "elbow": 2.4, "fist": 0},
                0.76: {"hips.y": -0.04, "hips.pitch": -10, "freeR": 1, "legR.flex": 84, "legR.knee": 90, "legR.spread": 12, "hips.x": 0.08}},
               {"hips.y": -0.02, "hips.z": 0.14, "hips.pitch": -34, "hips.yaw": 10, "chest.pitch": 16, "spine.pitch": 10, "legR.flex": 74, "legR.knee": 2, "legR.spread": 6},
               {0.25: {"legR.flex": 72, "legR.knee": 20, "hips.pitch": -26}, 0.6: {"at": (0, 0.5, 0), "freeR": 0, "hips.pitch": 8, "hips.x": 0.03, "hips.z": 0}})


def baker_elbow():
    """Swings a forearm like a rolling pin, and holds the hat meanwhile."""
    return own("Baker", "Elbow", "ForearmR", "Head.front",
               {0.5: {"hips.yaw": -34, "chest.yaw": -18, "hips.y": -0.08, "hips.pitch": 0, "chest.pitch": -4, "handR.x": -0.54, "handR.y": 0.24, "handR.z": 0.0, "elbowR": 2, "fistR": 1, "handL.x": 0.14, "handL.y": 0.54, "handL.z": 0.1, "elbowL": 2.4, "fistL": 0}},
               {"hips.z": 0.1, "hips.yaw": 20, "spine.yaw": 6, "chest.yaw": 16, "hips.pitch": 8, "hips.y": -0.06, "chest.pitch": 4, "footR.pitch": 34, "handR.x": -0.08, "handR.y": 0.32, "handR.z": 0.6, "aimR": 1, "elbowR": 4},
               {0.35: {"hips.yaw": 44, "chest.yaw": 26, "handR.x": 0.34, "handR.y": 0.2, "handR.z": 0.46}})


def baker_uppercut():
    """The fist rises like a good dough, and the other hand holds the hat."""
    return own("Baker", "Uppercut", "HandR", "Head.front",
               {0.3: {"hips.yaw": -14, "hips.y": -0.1, "hips.pitch": 8, "handR.x": -0.1, "handR.y": -0.2, "handR.z": 0.4, "handL.x": 0.2, "handL.y": 0.4, "handL.z": 0.16, "elbowL": 2.4, "fistR": 1, "fistL": 0},
                0.6: {"hips.yaw": -40, "hips.y": -0.28, "hips.pitch": 16, "chest.yaw": -14, "chest.pitch": 8, "handR.x": -0.34, "handR.y": -0.36, "handR.z": 0.0, "handL.x": 0.14, "handL.y": 0.54, "handL.z": 0.1}},
               {"hips.y": 0.0, "hips.z": 0.1, "hips.yaw": 26, "hips.pitch": -4, "chest.yaw": 22, "chest.pitch": -6, "spine.pitch": -4, "footR.pitch": 36, **fist("R", 0.04, 0.4, 0.6), "handR.twist": -70},
               {0.3: {"handR.y": 0.74, "handR.z": 0.22, "hips.yaw": 34, "hips.pitch": -8}, 0.58: {"hips.yaw": 10, "hips.pitch": 0}})


def velvet_jab():
    """A slap as with a glove, the other hand on the heart."""
    return own("Velvet", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": 2, "chest.yaw": 22, "hips.y": -0.06, "hips.pitch": 0, "chest.pitch": -4, "handL.x": 0.5, "handL.y": 0.4, "handL.z": 0.08, "elbowL": 1, "fist": 0, "handR.x": 0.02, "handR.y": 0.08, "handR.z": 0.22, "elbowR": 2}},
               {"hips.z": 0.16, "hips.yaw": -42, "chest.yaw": -18, "hips.pitch": 10, "chest.pitch": 6, "hips.y": -0.1, "handL.x": 0.06, "handL.y": 0.34, "handL.z": 0.8, "aimL": 1, "handR.x": 0.02, "handR.y": 0.08, "handR.z": 0.22},
               {0.4: {"hips.yaw": -48, "handL.x": -0.26, "handL.y": 0.4, "handL.z": 0.56}})


def velvet_cross():
    """Slaps with the other hand, too, and covers her mouth in horror."""
    return own("Velvet", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -34, "chest.yaw": -20, "hips.y": -0.06, "hips.pitch": 0, "chest.pitch": -4, "handR.x": -0.54, "handR.y": 0.36, "handR.z": 0.06, "elbowR": 1, "fist": 0, "handL.x": 0.06, "handL.y": 0.3, "handL.z": 0.26}},
               {"hips.z": 0.06, "hips.yaw": 24, "chest.yaw": 18, "spine.yaw": 6, "hips.pitch": 6, "chest.pitch": 4, "hips.y": -0.08, "handR.x": 0.0, "handR.y": 0.34, "handR.z": 0.8, "aimR": 1, "handL.x": 0.02, "handL.y": 0.36, "handL.z": 0.2, "elbowL": 1, "footR.pitch": 34},
               {0.4: {"hips.yaw": 8, "hips.pitch": -4, "chest.pitch": -4, "aimR": 0, "handR.x": -0.04, "handR.y": 0.34, "handR.z": 0.22}})


def velvet_low_kick():
    """Gathers up a skirt that isn't there, looks away, and kicks with the toes."""
    return own("Velvet", "LowKick", "FootR", "ThighL.front@0.6",
               {0.6: {"hips.yaw": -8, "hips.x": 0.09, "hips.y": -0.02, "hips.pitch": 0, "chest.pitch": -4, "freeR": 1, "legR.flex": 40, "legR.knee": 90, "legR.spread": 2, "hand.x": 0.36, "hand.y": -0.36, "hand.z": 0.1, "elbow": 2, "fist": 0.8}},
               {"hips.yaw": 10, "hips.z": 0.12, "hips.y": 0.0, "hips.pitch": -12, "chest.pitch": 2, "legR.flex": 54, "legR.knee": 0, "hand.x": 0.46, "hand.y": -0.26, "head.yaw": -44, "head.pitch": -12, "footL.pitch": 14},
               {0.3: {"legR.knee": 30}, 0.62: {"freeR": 0, "hips.yaw": -4, "hips.x": 0.04, "hips.z": 0, "hips.pitch": 2, "head.yaw": 0, "head.pitch": 0, "footL.pitch": 0}})


def velvet_big_boot():
    """Swoons, a hand on the brow, and the leg goes up all by itself."""
    return own("Velvet", "BigBoot", "FootR", "Chest.front",
               {0.5: {"hips.y": -0.1, "hips.pitch": 4, "chest.pitch": -4, "handL.x": 0.08, "handL.y": 0.46, "handL.z": 0.24, "elbowL": 3, "handR.x": -0.4, "handR.y": -0.1, "handR.z": 0.1, "fist": 0},
                0.76: {"hips.y": -0.02, "hips.pitch": -12, "freeR": 1, "legR.flex": 60, "legR.knee": 60, "legR.spread": 2, "hips.x": 0.08}},
               {"hips.y": -0.02, "hips.z": 0.2, "hips.pitch": -36, "hips.yaw": 8, "chest.pitch": -2, "spine.pitch": 2, "legR.flex": 74, "legR.knee": 0, "handR.x": -0.56, "handR.y": 0.0, "handR.z": -0.16, "head.pitch": -30},
               {0.25: {"legR.flex": 64, "legR.knee": 8, "hips.pitch": -32}, 0.6: {"at": (0, 0.5, 0), "freeR": 0, "hips.pitch": 2, "hips.x": 0.03, "hips.z": 0, "head.pitch": 0}})


def velvet_elbow():
    """Lays one hand on the heart, looks away, and forgets the other arm in the face."""
    return own("Velvet", "Elbow", "ForearmR", "Head.front",
               {0.5: {"hips.yaw": -30, "chest.yaw": -16, "hips.y": -0.06, "hips.pitch": 0, "chest.pitch": -4, "handR.x": -0.46, "handR.y": 0.46, "handR.z": 0.04, "elbowR": 1.6, "handL.x": -0.02, "handL.y": 0.08, "handL.z": 0.22, "elbowL": 2, "fist": 0}},
               {"hips.z": 0.12, "hips.yaw": 26, "spine.yaw": 6, "chest.yaw": 18, "hips.pitch": 2, "hips.y": -0.03, "chest.pitch": 0, "footR.pitch": 36, "handR.x": -0.06, "handR.y": 0.36, "handR.z": 0.6, "aimR": 1, "elbowR": 2.4, "handR.bend": 30, "head.yaw": -50, "head.pitch": -8},
               {0.35: {"hips.yaw": 34, "handR.x": 0.24, "handR.y": 0.3, "handR.z": 0.44}, 0.65: {"head.yaw": 0, "head.pitch": 0}})


def velvet_uppercut():
    """Curtsies deeply, and rises from it fist first."""
    return own("Velvet", "Uppercut", "HandR", "Head.front",
               {0.55: {"hips.y": -0.4, "hips.yaw": -10, "hips.pitch": 16, "chest.pitch": 8, "head.pitch": 30, "hand.x": 0.52, "hand.y": -0.3, "hand.z": 0.06, "elbow": 1.4, "fist": 0.8}},
               {"hips.y": 0.0, "hips.z": 0.1, "hips.yaw": 28, "hips.pitch": -4, "chest.yaw": 24, "chest.pitch": -6, "spine.pitch": -4, "head.pitch": -6, "footR.pitch": 38, **fist("R", 0.04, 0.4, 0.6), "handR.twist": -70, "handL.x": 0.5, "handL.y": -0.24, "handL.z": -0.04},
               {0.3: {"handR.y": 0.74, "handR.z": 0.22, "hips.yaw": 38}, 0.6: {"aimR": 0, "hips.yaw": 4, "hips.pitch": 0, "handR.x": -0.04, "handR.y": 0.1, "handR.z": 0.24, "fist": 0}})


def scarecrow_jab():
    """Turns with both arms stretched out, as on the pole in the field, and one end hits."""
    return own("Scarecrow", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": 6, "chest.yaw": 14, "hips.y": -0.04, "hips.pitch": 0, "chest.pitch": 0, "hand.x": 0.66, "hand.y": 0.26, "hand.z": 0.0, "elbow": 0.6, "fist": 0, "hand.bend": 60}},
               {"hips.z": 0.04, "hips.yaw": -50, "chest.yaw": -22, "spine.yaw": -8, "hips.pitch": 4, "chest.pitch": 2, "hips.y": -0.08, "handL.x": 0.04, "handL.y": 0.34, "handL.z": 0.8, "aimL": 1, "handL.bend": 10, "handR.x": -0.66, "handR.y": 0.24, "handR.z": 0.02},
               {0.4: {"hips.yaw": -60, "handL.bend": 60}})


def scarecrow_cross():
    """Turns the other way, and the other end hits."""
    return own("Scarecrow", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -50, "chest.yaw": -18, "hips.y": -0.04, "hips.pitch": 0, "chest.pitch": 0, "hand.x": 0.66, "hand.y": 0.26, "hand.z": 0.0, "elbow": 0.6, "fist": 0, "hand.bend": 60}},
               {"hips.z": 0.06, "hips.yaw": 48, "chest.yaw": 26, "spine.yaw": 10, "hips.pitch": 4, "chest.pitch": 2, "hips.y": -0.08, "handR.x": -0.02, "handR.y": 0.34, "handR.z": 0.8, "aimR": 1, "handR.bend": 10, "handL.x": 0.66, "handL.y": 0.24, "handL.z": 0.02, "footR.pitch": 36},
               {0.4: {"hips.yaw": 62, "handR.bend": 60}})


def scarecrow_low_kick():
    """Hangs on the pole in the field, and a leg swings in the wind."""
    return own("Scarecrow", "LowKick", "FootR", "ThighL.front@0.6",
               {0.55: {"hips.yaw": -6, "hips.x": 0.09, "hips.y": -0.02, "hips.pitch": 4, "chest.pitch": 0, "freeR": 1, "legR.flex": -24, "legR.knee": 20, "legR.spread": 6, **ON_POLE}},
               {"hips.yaw": 6, "hips.z": 0.12, "hips.y": 0.0, "hips.pitch": -12, "chest.pitch": 4, "chest.roll": 8, "legR.flex": 54, "legR.knee": 0, "legR.spread": 6},
               {0.3: {"legR.flex": 60, "legR.knee": 10}, 0.62: {"freeR": 0, "hips.yaw": -4, "hips.x": 0.04, "hips.z": 0, "hips.pitch": 2, "chest.roll": 0}})


def scarecrow_big_boot():
    """Tips over backwards like a board, pole and all, until the foot hits."""
    return own("Scarecrow", "BigBoot", "FootR", "Chest.front",
               {0.6: {"hips.y": -0.06, "hips.pitch": 24, "spine.pitch": 0, "chest.pitch": 0, "hips.x": 0.08, "freeR": 1, "legR.flex": -10, "legR.knee": 10, "legR.spread": 4, **ON_POLE}},
               {"hips.y": 0.0, "hips.z": 0.2, "hips.pitch": -32, "hips.yaw": 4, "legR.flex": 76, "legR.knee": 0},
               {0.25: {"hips.pitch": -28}, 0.6: {"at": (0, 0.5, 0), "freeR": 0, "hips.pitch": 8, "hips.x": 0.03, "hips.z": 0}})


def scarecrow_elbow():
    """Swings an arm of which only the upper half is still nailed to the pole."""
    return own("Scarecrow", "Elbow", "ElbowR", "Head.front",
               {0.5: {"hips.yaw": -36, "chest.yaw": -14, "hips.y": -0.04, "hips.pitch": 0, "chest.pitch": 0, **ON_POLE}},
               {"hips.z": 0.18, "hips.yaw": 56, "spine.yaw": 10, "chest.yaw": 28, "hips.pitch": 2, "hips.y": -0.04, "chest.pitch": 0, "footR.pitch": 34, "handR.x": -0.4, "handR.y": -0.1, "handR.z": 0.1, "elbowR": 9, "shrugR": 14, "handR.bend": 20},
               {0.3: {"hips.yaw": 66, "handR.z": -0.06}})


def scarecrow_uppercut():
    """Hangs down limp like old clothes, and stands up in one jerk, fist first."""
    return own("Scarecrow", "Uppercut", "HandR", "Head.front",
               {0.55: {"hips.y": -0.16, "hips.yaw": -10, "hips.pitch": 44, "chest.pitch": 26, "spine.pitch": 14, "head.pitch": 54, "hand.x": 0.24, "hand.y": -0.2, "hand.z": 0.46, "elbow": 0.6, "fist": 0.4}},
               {"hips.y": 0.0, "hips.z": 0.1, "hips.yaw": 26, "hips.pitch": -4, "chest.yaw": 24, "chest.pitch": -6, "spine.pitch": -4, "head.pitch": -4, "footR.pitch": 38, **fist("R", 0.04, 0.4, 0.6), "handR.twist": -70, "handL.x": 0.66, "handL.y": 0.24, "handL.z": 0.0, "handL.bend": 60},
               {0.3: {"handR.y": 0.76, "handR.z": 0.2, "hips.yaw": 36}, 0.6: {"hips.yaw": 0, "hips.pitch": 10, "handL.y": 0.0}})


MOVES = {f"strikes/{wrestler.title()}/{blow.title().replace('_', '')}": move
         for move in (thunder_jab, thunder_cross, thunder_low_kick, thunder_big_boot, thunder_elbow, thunder_uppercut,
                      granite_jab, granite_cross, granite_low_kick, granite_big_boot, granite_elbow, granite_uppercut,
                      walrus_jab, walrus_cross, walrus_low_kick, walrus_big_boot, walrus_elbow, walrus_uppercut,
                      oak_jab, oak_cross, oak_low_kick, oak_big_boot, oak_elbow, oak_uppercut,
                      mantis_jab, mantis_cross, mantis_low_kick, mantis_big_boot, mantis_elbow, mantis_uppercut,
                      comet_jab, comet_cross, comet_low_kick, comet_big_boot, comet_elbow, comet_uppercut,
                      thistle_jab, thistle_cross, thistle_low_kick, thistle_big_boot, thistle_elbow, thistle_uppercut,
                      baker_jab, baker_cross, baker_low_kick, baker_big_boot, baker_elbow, baker_uppercut,
                      velvet_jab, velvet_cross, velvet_low_kick, velvet_big_boot, velvet_elbow, velvet_uppercut,
                      scarecrow_jab, scarecrow_cross, scarecrow_low_kick, scarecrow_big_boot, scarecrow_elbow, scarecrow_uppercut)
         for wrestler, _, blow in [move.__name__.partition("_")]}
