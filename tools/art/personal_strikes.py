"""Blows of single wrestlers, which they strike instead of those of their class (strikes.py)."""
from alone import fist
from strikes import own


def thunder_jab():
    """Slaps the face as one of her sons', with the other fist on the hip."""
    return own("Thunder", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": 8, "chest.yaw": 26, "hips.y": -0.08, "hips.pitch": 2, "chest.pitch": 0, "handL.x": 0.56, "handL.y": 0.3, "handL.z": 0.06, "elbowL": 1.6, "fistL": 0, "handR.x": -0.2, "handR.y": -0.16, "handR.z": 0.04, "elbowR": 5, "fistR": 1}},
               {"hips.z": 0.02, "hips.yaw": -34, "chest.yaw": -18, "hips.pitch": 8, "chest.pitch": 6, "hips.y": -0.08, "handL.x": 0.08, "handL.y": 0.32, "handL.z": 0.78, "aimL": 1, "elbowL": 1.6, "handL.twist": 0},
               {0.4: {"hips.yaw": -56, "chest.yaw": -26, "handL.x": -0.3, "handL.y": 0.24, "handL.z": 0.54}})


def thunder_cross():
    """Claps both hands together, with the opponent's ears between them."""
    return own("Thunder", "Cross", "HandR", "Head.left",
               {0.5: {"hips.yaw": -6, "chest.yaw": 0, "hips.y": -0.08, "hips.pitch": -4, "chest.pitch": -10, "hand.x": 0.62, "hand.y": 0.32, "hand.z": 0.08, "elbow": 1.4, "fist": 0}},
               {"hips.z": 0.0, "hips.yaw": 6, "chest.yaw": 4, "hips.pitch": 12, "chest.pitch": 10, "hips.y": -0.14, "handR.x": -0.14, "handR.y": 0.34, "handR.z": 0.72, "handL.x": 0.16, "handL.y": 0.34, "handL.z": 0.72, "aim": 1, "elbow": 2, "footR.pitch": 30},
               {0.35: {"hips.pitch": 6, "hand.x": 0.4, "hand.y": 0.3, "hand.z": 0.5}})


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


MOVES = {f"strikes/{wrestler.title()}/{blow.title()}": move
         for move in (thunder_jab, thunder_cross, granite_jab, granite_cross, walrus_jab, walrus_cross) for wrestler, _, blow in [move.__name__.partition("_")]}
