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
    return own("Thunder", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -6, "chest.yaw": 0, "hips.y": -0.08, "hips.pitch": -4, "chest.pitch": -10, "hand.x": 0.62, "hand.y": 0.32, "hand.z": 0.08, "elbow": 1.4, "fist": 0}},
               {"hips.z": 0.0, "hips.yaw": 6, "chest.yaw": 4, "hips.pitch": 12, "chest.pitch": 10, "hips.y": -0.14, "handR.x": -0.06, "handR.y": 0.36, "handR.z": 0.72, "handL.x": 0.24, "handL.y": 0.34, "handL.z": 0.68, "aim": 1, "elbow": 2, "footR.pitch": 30},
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


MOVES = {f"strikes/{wrestler.title()}/{blow.title()}": move
         for move in (thunder_jab, thunder_cross, granite_jab, granite_cross, walrus_jab, walrus_cross, oak_jab, oak_cross, mantis_jab, mantis_cross, comet_jab, comet_cross,
                      thistle_jab, thistle_cross, baker_jab, baker_cross, velvet_jab, velvet_cross, scarecrow_jab, scarecrow_cross)
         for wrestler, _, blow in [move.__name__.partition("_")]}
