"""How technical wrestlers and high-flyers strike (strikes.py)."""
from alone import fist
from motion import expand
from stances import HEAVY
from strikes import named, own


def sides(pose):
    """A pose of both arms, followed by the same for the left and for the right one."""
    both = expand(pose)
    return both, *({name: value for name, value in both.items() if side in name.partition(".")[0]} for side in "LR")


# What the arms do that don't strike: a technical wrestler's fist waits at the chin, and a high-flyer's arms are spread.
CHIN, CHIN_L, CHIN_R = sides({"hand.x": 0.07, "hand.y": 0.24, "hand.z": 0.24, "elbow": 0.2, "hand.twist": 18, "fist": 1, "aim": 0})
WINGS, WING_L, WING_R = sides({"hand.x": 0.56, "hand.y": 0.16, "hand.z": -0.08, "elbow": 0, "fist": 0.1, "aim": 0})

# Both feet one step farther ahead, for blows that need a bent arm.
CLOSE = {"footL.x": 0.2, "footL.z": 0.6, "footL.yaw": 10, "footR.x": -0.22, "footR.z": 0.2, "footR.yaw": -30}


def straight(side, x, y, z):
    """A blow that goes straight ahead, with the elbow below the fist."""
    return {**fist(side, x, y, z), f"elbow{side}": -0.2}


def technical_jab():
    """Lunges like a fencer: low, side-on, the arm in one line with the shoulder, the other fist at the chin."""
    return own("TECHNICAL", "Jab", "HandL", "Head.front",
               {0.4: {"hips.y": -0.2, "hips.yaw": -30, "hips.pitch": 12, **CHIN}},
               {"footL.x": 0.12, "footL.z": 0.44, "footL.yaw": 0, "footR.x": -0.2, "footR.z": -0.34, "footR.yaw": -60, "hips.y": -0.26, "hips.z": 0.2, "hips.yaw": -62, "hips.pitch": 10, "spine.yaw": -6, "chest.yaw": -16, "chest.pitch": 6,
                **CHIN_R, **straight("L", 0.03, 0.42, 0.78)},
               {0.6: {"at": (0, 0.25, 0), **CHIN_L, "hips.yaw": -36, "hips.y": -0.2}})


def technical_cross():
    """Draws one fist back to the hip, and drives the other one straight out from there: deep, square and upright."""
    return own("TECHNICAL", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -40, "chest.yaw": -12, "hips.y": -0.2, "hips.pitch": 4, "chest.pitch": 0, **straight("L", 0.1, 0.2, 0.6), "handR.x": -0.24, "handR.y": -0.14, "handR.z": 0.0, "elbowR": 0.5, "fistR": 1, "handR.twist": -60}},
               {"footL.x": 0.2, "footL.z": 0.46, "footL.yaw": 0, "footR.x": -0.24, "footR.z": -0.3, "footR.yaw": -30, "hips.y": -0.3, "hips.z": 0.22, "hips.yaw": 26, "spine.yaw": 10, "chest.yaw": 20, "hips.pitch": 6, "spine.pitch": 2, "chest.pitch": 2,
                **straight("R", 0.03, 0.42, 0.78), "aimL": 0, "handL.x": 0.24, "handL.y": -0.2, "handL.z": -0.04, "elbowL": 0.4, "handL.twist": -60},
               {0.6: {"at": (0, 0.2, 0), "hips.y": -0.24, "hips.yaw": 14, "handR.z": 0.5}})


def technical_low_kick():
    """Drops over the standing leg, and sweeps the other one flat into the thigh."""
    return own("TECHNICAL", "LowKick", "FootR", "ThighL.front@0.6",
               {0.5: {"hips.yaw": -30, "hips.x": 0.08, "hips.y": -0.3, "hips.pitch": 22, **CHIN}},
               {"hips.yaw": 50, "hips.x": 0.14, "hips.z": 0.08, "hips.y": -0.34, "hips.pitch": -8, "hips.roll": -26, "chest.yaw": -16, "chest.pitch": 10, "spine.roll": 8, "freeR": 1, "legR.flex": 54, "legR.spread": 40, "legR.knee": 4, "footL.yaw": 50, **CHIN},
               {0.3: {"legR.flex": 56, "legR.knee": 40, "legR.spread": 24, "hips.yaw": 60}, 0.65: {"freeR": 0, "hips.yaw": -4, "hips.x": 0.04, "hips.z": 0, "hips.roll": 0, "spine.roll": 0, "hips.y": -0.24, "footL.yaw": 10}})


def technical_uppercut():
    """Steps right up to the opponent, a hand on the neck, and drives the forearm up under the chin, onto the toes."""
    return own("TECHNICAL", "Uppercut", "HandR", "Head.front",
               {0.6: {"hips.y": -0.34, "hips.z": 0.1, "hips.yaw": -40, "hips.pitch": 22, "chest.yaw": -14, "chest.pitch": 10, "handL.x": 0.1, "handL.y": 0.26, "handL.z": 0.58, "fistL": 0.2, "handR.x": -0.3, "handR.y": -0.34, "handR.z": 0.0, "fistR": 1}},
               {**CLOSE, "hips.y": 0.02, "hips.z": 0.5, "hips.yaw": 40, "hips.pitch": 4, "chest.yaw": 24, "chest.pitch": -8, "spine.pitch": -4, "footR.pitch": 44, "footL.pitch": 16, "handR.x": 0.02, "handR.y": 0.4, "handR.z": 0.34, "elbowR": 0.3, "handR.twist": -60,
                "handL.x": 0.3, "handL.y": -0.14, "handL.z": -0.02},
               {0.3: {"handR.y": 0.56, "handR.z": 0.24, "hips.yaw": 52, "hips.pitch": -4, "chest.pitch": -14}, 0.6: {"at": (0, 0.35, 0), "footL.pitch": 0, "hips.y": -0.16, "hips.z": 0.2}})


def technical_elbow():
    """Folds the arm, lays the other palm behind its fist, and turns the point of the elbow into the jaw."""
    return own("TECHNICAL", "Elbow", "ElbowR", "Head.front",
               {0.5: {"hips.yaw": -36, "chest.yaw": -14, "hips.y": -0.22, "hips.pitch": 6, **CHIN}},
               {"hips.z": 0.18, "hips.yaw": 50, "hips.roll": -8, "spine.yaw": 12, "chest.yaw": 28, "hips.pitch": 4, "hips.y": -0.16, "chest.pitch": 2, "footR.pitch": 36, "handR.x": -0.24, "handR.y": 0.16, "handR.z": 0.18, "elbowR": 9, "shrugR": 10, "fistR": 1, "handR.twist": 60,
                "handL.x": 0.14, "handL.y": 0.2, "handL.z": 0.24, "elbowL": 2, "fistL": 0.1, "handL.twist": 60},
               {0.3: {"hips.yaw": 60}, 0.6: {"hips.roll": 0}})


def technical_big_boot():
    """Turns side-on, draws the knee up, and thrusts the sole out, with both fists at the chin."""
    return own("TECHNICAL", "BigBoot", "FootR", "Chest.front",
               {0.45: {"at": (0, 0.2, 0), "hips.y": -0.2, "hips.yaw": 10, "hips.pitch": 10, **CHIN},
                0.75: {"hips.y": -0.06, "hips.yaw": 60, "hips.pitch": 0, "hips.roll": -14, "hips.x": 0.08, "freeR": 1, "legR.flex": 84, "legR.knee": 110, "legR.spread": 30, "footL.yaw": 70}},
               {"hips.y": -0.02, "hips.z": 0.1, "hips.yaw": 80, "hips.roll": -46, "hips.pitch": 0, "spine.roll": 12, "chest.roll": 8, "chest.yaw": -24, "hips.x": 0.08, "legR.flex": 20, "legR.spread": 76, "legR.knee": 2, "footL.yaw": 90, **CHIN},
               {0.25: {"legR.flex": 70, "legR.spread": 40, "legR.knee": 90, "hips.roll": -24}, 0.6: {"freeR": 0, "hips.yaw": 0, "hips.roll": 0, "spine.roll": 0, "chest.roll": 0, "hips.pitch": 10, "hips.x": 0.03, "hips.z": 0, "footL.yaw": 10}})


def technical_knee():
    """Seizes the neck, and twists it down past the hip onto the rising knee."""
    return own("TECHNICAL", "Knee", "ShinR", "Spine.front",
               {0.5: {"hips.y": -0.2, "hips.z": 0.1, "hips.yaw": -24, "hand.x": 0.1, "hand.y": 0.4, "hand.z": 0.6, "fist": 0.3, "elbow": 0.9}},
               {"hips.y": 0.02, "hips.z": 0.12, "hips.pitch": -26, "hips.yaw": 44, "hips.roll": -10, "hips.x": 0.08, "chest.pitch": 16, "chest.yaw": 14, "handL.x": 0.34, "handL.y": -0.12, "handL.z": 0.16, "handR.x": 0.04, "handR.y": -0.06, "handR.z": 0.34,
                "freeR": 1, "legR.flex": 100, "legR.knee": 128, "legR.spread": 10, "footL.pitch": 30, "footL.yaw": 40},
               {0.3: {"legR.flex": 106, "hips.pitch": -28}, 0.6: {"freeR": 0, "hips.pitch": 8, "hips.roll": 0, "hips.yaw": 0, "hips.x": 0.03, "hips.z": 0, "footL.pitch": 0, "footL.yaw": 10}})


def technical_chop():
    """Draws the hand back over the other shoulder, and whips its edge across the chest."""
    return own("TECHNICAL", "Chop", "HandR", "Chest.front",
               {0.55: {"hips.yaw": 24, "chest.yaw": 26, "hips.y": -0.18, "hips.pitch": 6, "handR.x": 0.24, "handR.y": 0.34, "handR.z": 0.2, "elbowR": 1.6, "fistR": 0, "handL.x": 0.3, "handL.y": 0.0, "handL.z": 0.3}},
               {"hips.z": 0.2, "hips.yaw": 10, "chest.yaw": -4, "hips.pitch": 12, "hips.y": -0.2, "handR.x": -0.02, "handR.y": 0.12, "handR.z": 0.76, "aimR": 1, "elbowR": 1.6, "fistR": 0, "handR.twist": 0, "handL.x": 0.34, "handL.y": -0.14, "handL.z": -0.1},
               {0.3: {"hips.yaw": -24, "chest.yaw": -24, "handR.x": -0.56, "handR.y": 0.06, "handR.z": 0.4}})


def technical_body_blow():
    """Drops under the guard with an upright back, and strikes straight into the belly; the other fist covers the brow."""
    return own("TECHNICAL", "BodyBlow", "HandR", "Spine.front",
               {0.5: {"hips.yaw": -40, "chest.yaw": -10, "hips.y": -0.36, "hips.pitch": 8, "handR.x": -0.24, "handR.y": -0.1, "handR.z": 0.0, "fist": 1}},
               {"footL.x": 0.22, "footL.z": 0.46, "footL.yaw": 0, "footR.x": -0.22, "footR.z": -0.3, "footR.yaw": -20, "footR.pitch": 40, "hips.z": 0.14, "hips.yaw": 34, "chest.yaw": 20, "hips.y": -0.44, "hips.pitch": 6, "spine.pitch": 2, "chest.pitch": 2,
                **straight("R", 0.02, 0.1, 0.8), "handL.x": 0.1, "handL.y": 0.4, "handL.z": 0.26, "elbowL": 1.4},
               {0.6: {"at": (0, 0.25, 0), "hips.yaw": 10, "hips.y": -0.26}})


def technical_roundhouse():
    """Turns over the front foot, and swings the shin into the ribs: upright, one fist at the chin, the other arm thrown
    back."""
    return own("TECHNICAL", "Roundhouse", "FootR", "Chest.front",
               {0.5: {"at": (0, 0.15, 0), "hips.yaw": -40, "chest.yaw": -10, "hips.y": -0.2, "hips.pitch": 10, **CHIN}},
               {"hips.yaw": 66, "hips.roll": -16, "hips.pitch": -10, "chest.yaw": -34, "hips.x": 0.1, "hips.z": 0.24, "hips.y": 0.02, "footL.yaw": 60, "footL.pitch": 20, "freeR": 1, "legR.flex": 66, "legR.spread": 60, "legR.knee": 4,
                **CHIN_L, "handR.x": -0.4, "handR.y": -0.28, "handR.z": -0.16, "fistR": 1},
               {0.25: {"legR.flex": 84, "legR.spread": 40, "legR.knee": 90, "hips.yaw": 70}, 0.6: {"freeR": 0, "hips.roll": 0, "hips.yaw": 0, "hips.pitch": 8, "hips.x": 0.03, "hips.z": 0, "footL.yaw": 10, "footL.pitch": 0}})


def technical_lunge():
    """Slides in low, and thrusts the palm into the belly from the hip: upright, the other arm stretched out behind."""
    return own("TECHNICAL", "Lunge", "HandR", "Spine.front",
               {0.4: {"hips.y": -0.28, "hips.yaw": -36, "hips.pitch": 14, "handL.x": 0.1, "handL.y": 0.2, "handL.z": 0.5, "handR.x": -0.24, "handR.y": -0.14, "handR.z": 0.0, "elbowR": 0.5, "handR.twist": -60}},
               {"footR.pitch": 36, "hips.y": -0.3, "hips.z": 0.02, "hips.yaw": 40, "spine.yaw": 10, "chest.yaw": 22, "hips.pitch": 10, "spine.pitch": 2, "chest.pitch": 4,
                **straight("R", 0.02, 0.1, 0.82), "fistR": 0, "handR.bend": -70, **WING_L},
               {0.5: {"hips.yaw": 24, "hips.y": -0.24, "handL.z": 0.1}})


def technical_charge():
    """Runs in low, and tackles the waist with the shoulder, both arms around it."""
    return own("TECHNICAL", "Charge", "ArmR", "Spine.front",
               {0.27: {"hips.y": -0.28, "hips.pitch": 30}, 0.63: {"at": (0, 0.75, 0), "hips.y": -0.3, "hips.pitch": 34, "hand.x": 0.4, "hand.y": 0.0, "hand.z": 0.4, "fist": 0.2, "aim": 1}},
               {"hips.y": -0.36, "hips.pitch": 44, "hips.yaw": 16, "chest.yaw": 10, "head.pitch": 10, "shrugR": 10, "hand.x": 0.32, "hand.y": -0.06, "hand.z": 0.56, "fist": 0.2, "aim": 1},
               {0.4: {"hand.x": 0.2, "hips.pitch": 38}})


def technical_charge_kick():
    """Jumps side-on, one leg folded, the other one straight, both fists at the chin."""
    return own("TECHNICAL", "ChargeKick", "FootR", "Chest.front",
               {0.4: {"hips.y": -0.26, "hips.pitch": 14, **CHIN}},
               {"hips.y": 0.16, "hips.z": 0.5, "hips.yaw": 80, "hips.roll": -36, "hips.pitch": 0, "chest.yaw": -24, "chest.roll": 10, "free": 1, "legR.flex": 16, "legR.spread": 74, "legR.knee": 2, "legL.flex": 70, "legL.knee": 120, "legL.spread": 10, **CHIN},
               {0.4: {**HEAVY, "at": (0, 1.0, 0), "free": 0, "hips.roll": 0, "chest.roll": 0, "hips.y": -0.32, "hips.pitch": 20}})


def highflyer_jab():
    """Skips in on the front foot, and whips the back of the hand into the face; the other arm and the rear leg fly out
    behind."""
    return own("HIGHFLYER", "Jab", "HandL", "Head.front",
               {0.4: {"hips.y": -0.12, "hips.yaw": -20, "chest.yaw": -4, "handL.x": 0.02, "handL.y": 0.24, "handL.z": 0.26, "elbowL": 1.6, "fist": 0.6}},
               {"hips.y": 0.03, "hips.x": 0.06, "hips.z": 0.24, "hips.yaw": -70, "hips.pitch": 16, "spine.yaw": -6, "chest.yaw": -20, "chest.pitch": 2, "footL.pitch": 24, "freeR": 1, "legR.flex": -14, "legR.spread": 30, "legR.knee": 50,
                **fist("L", 0.04, 0.28, 0.8), "handL.twist": 20, "elbowL": 1.2, **WING_R},
               {0.4: {"freeR": 0, "hips.y": -0.1, "hips.x": 0.02, "hips.yaw": -50}})


def highflyer_cross():
    """Leaps off the front foot, kicks the rear leg back, and dives behind the fist."""
    return own("HIGHFLYER", "Cross", "HandR", "Head.front",
               {0.5: {"hips.yaw": -30, "chest.yaw": -14, "hips.y": -0.04, "hips.pitch": 4, "freeR": 1, "legR.flex": 60, "legR.knee": 90, "handR.x": -0.34, "handR.y": 0.36, "handR.z": -0.06, "elbowR": 1.6, "fistR": 1, "handL.x": 0.2, "handL.y": 0.2, "handL.z": 0.5}},
               {"hips.y": 0.14, "hips.z": 0.2, "hips.yaw": 36, "spine.yaw": 10, "chest.yaw": 24, "hips.pitch": 36, "chest.pitch": 6, "free": 1, "legR.flex": -16, "legR.knee": 60, "legL.flex": 30, "legL.knee": 50,
                **straight("R", 0.04, 0.26, 0.82), **WING_L},
               {0.4: {"free": 0, "hips.y": -0.24, "hips.pitch": 20, "hips.z": 0.06, "handR.y": 0.1}})


def highflyer_low_kick():
    """Hops, and snaps the instep into the thigh, the arms spread."""
    return own("HIGHFLYER", "LowKick", "FootR", "ThighL.front@0.6",
               {0.5: {"hips.yaw": -30, "hips.x": 0.06, "hips.y": -0.22, "hips.pitch": 12, **WINGS}},
               {"hips.yaw": 46, "hips.x": 0.08, "hips.z": 0.2, "hips.y": 0.12, "hips.pitch": -22, "hips.roll": -10, "chest.yaw": -26, "chest.pitch": 10, "free": 1, "legR.flex": 66, "legR.spread": 34, "legR.knee": 4, "legL.flex": 20, "legL.knee": 50, **WINGS, "hand.y": 0.3},
               {0.3: {"freeL": 0, "hips.y": -0.12, "legR.knee": 70}, 0.6: {"freeR": 0, "hips.yaw": -4, "hips.pitch": 6, "hips.x": 0.04, "hips.z": 0, "hips.roll": 0}})


def highflyer_uppercut():
    """Crouches, and leaps up behind the fist, with the other knee high."""
    return own("HIGHFLYER", "Uppercut", "HandR", "Head.front",
               {0.6: {"hips.y": -0.42, "hips.yaw": -40, "hips.pitch": 30, "chest.yaw": -16, "chest.pitch": 14, "handR.x": -0.3, "handR.y": -0.36, "handR.z": -0.1, "fistR": 1, "handL.x": 0.4, "handL.y": 0.0, "handL.z": -0.2}},
               {"hips.y": 0.2, "hips.z": 0.46, "hips.yaw": 30, "hips.pitch": -6, "chest.yaw": 24, "chest.pitch": -8, "spine.pitch": -4, "free": 1, "legL.flex": 84, "legL.knee": 100, "legR.flex": -10, "legR.knee": 16,
                **straight("R", 0.04, 0.42, 0.44), "handR.twist": -70, "handL.x": 0.44, "handL.y": -0.24, "handL.z": -0.1, "fistL": 0.1},
               {0.22: {"hips.y": 0.24, "handR.y": 0.8, "handR.z": 0.2, "hips.yaw": 50}, 0.6: {"free": 0, "hips.y": -0.3, "hips.z": 0.2, "hips.pitch": 16, "aimR": 0, "handR.y": 0.3}})


def highflyer_elbow():
    """Hops up with the arm raised, and drops the elbow onto the jaw from above."""
    return own("HIGHFLYER", "Elbow", "ElbowR", "Head.front",
               {0.5: {"hips.yaw": -20, "chest.yaw": -10, "hips.y": -0.04, "hips.z": 0.06, "hips.pitch": 2, "chest.pitch": -4, "handR.x": -0.3, "handR.y": 0.44, "handR.z": 0.02, "elbowR": 9, "fistR": 1, "handL.x": 0.3, "handL.y": 0.4, "handL.z": 0.3}},
               {"hips.y": 0.1, "hips.z": 0.12, "hips.yaw": 40, "spine.yaw": 8, "chest.yaw": 26, "hips.pitch": 18, "chest.pitch": 12, "free": 1, "legL.flex": 20, "legL.knee": 80, "legR.flex": -6, "legR.knee": 90, "handR.x": -0.16, "handR.y": 0.26, "handR.z": 0.24, "elbowR": 6, "shrugR": 10,
                **WING_L},
               {0.4: {"free": 0, "hips.y": -0.28, "hips.pitch": 24, "hips.z": 0.1}})


def highflyer_big_boot():
    """Throws the leg up to the chin, and leans far back over the other one."""
    return own("HIGHFLYER", "BigBoot", "FootR", "Head.front",
               {0.45: {"at": (0, 0.2, 0), "hips.y": -0.16, "hips.yaw": -20, "hips.pitch": 10, **WINGS},
                0.75: {"hips.y": -0.02, "hips.yaw": 20, "hips.pitch": -14, "hips.x": 0.08, "freeR": 1, "legR.flex": 80, "legR.knee": 90, "legR.spread": 6}},
               {"hips.y": 0.0, "hips.z": 0.16, "hips.pitch": -44, "hips.yaw": 40, "hips.roll": -12, "chest.yaw": -24, "hips.x": 0.08, "chest.pitch": 14, "spine.pitch": 8, "legR.flex": 96, "legR.spread": 16, "legR.knee": 2, "footL.yaw": 50, "footL.pitch": 16,
                "handR.x": -0.5, "handR.y": -0.14, "handR.z": -0.2, "handL.x": 0.5, "handL.y": 0.24, "handL.z": 0.1},
               {0.25: {"legR.flex": 90, "legR.knee": 60, "hips.pitch": -24}, 0.6: {"freeR": 0, "hips.yaw": 0, "hips.roll": 0, "hips.pitch": 10, "hips.x": 0.03, "hips.z": 0, "footL.yaw": 10, "footL.pitch": 0}})


def highflyer_knee():
    """Leaps at the opponent, knee first, the arms flung back."""
    return own("HIGHFLYER", "Knee", "ShinR", "Spine.front",
               {0.5: {"hips.y": -0.32, "hips.pitch": 24, "hand.x": 0.4, "hand.y": 0.1, "hand.z": 0.3, "fist": 0.2}},
               {"hips.y": 0.18, "hips.z": 0.1, "hips.pitch": -22, "hips.yaw": 14, "chest.pitch": 6, "free": 1, "legR.flex": 96, "legR.knee": 124, "legR.spread": 2, "legL.flex": -16, "legL.knee": 30, **WINGS, "hand.x": 0.44, "hand.y": -0.2, "hand.z": -0.24},
               {0.5: {"free": 0, "hips.y": -0.26, "hips.pitch": 18, "hips.z": 0.04, "hand.y": 0.0, "hand.z": 0.1}})


def highflyer_chop():
    """Swings the arm right round over the head, on the toes, and brings the flat hand down on the chest."""
    return own("HIGHFLYER", "Chop", "HandR", "Chest.front",
               {0.55: {"hips.yaw": -36, "chest.yaw": -24, "hips.y": -0.04, "hips.pitch": 0, "chest.pitch": -4, "footL.pitch": 20, "footR.pitch": 30, "handR.x": -0.3, "handR.y": 0.74, "handR.z": -0.1, "elbowR": 2, "fistR": 0, "handL.x": 0.36, "handL.y": 0.3, "handL.z": 0.4, "fistL": 0}},
               {"hips.z": 0.14, "hips.yaw": 34, "chest.yaw": 26, "spine.yaw": 8, "hips.pitch": 20, "chest.pitch": 10, "hips.y": -0.06, "footL.pitch": 0, "freeR": 1, "legR.flex": -20, "legR.knee": 60, "handR.x": -0.04, "handR.y": 0.14, "handR.z": 0.74, "aimR": 1, "elbowR": 1.4, "fistR": 0,
                **WING_L},
               {0.4: {"freeR": 0, "hips.yaw": 44, "hips.y": -0.2, "handR.x": 0.24, "handR.y": -0.2, "handR.z": 0.5}})


def highflyer_body_blow():
    """Dives under the guard behind the fist, balanced on one leg."""
    return own("HIGHFLYER", "BodyBlow", "HandR", "Spine.front",
               {0.5: {"hips.yaw": -36, "chest.yaw": -14, "hips.y": -0.24, "hips.pitch": 16, "handR.x": -0.36, "handR.y": 0.0, "handR.z": -0.1, "fistR": 1}},
               {"hips.z": 0.1, "hips.yaw": 30, "chest.yaw": 22, "hips.y": -0.2, "hips.x": 0.06, "hips.pitch": 54, "freeR": 1, "legR.flex": -24, "legR.knee": 20, "legR.spread": 8, **straight("R", 0.02, 0.02, 0.8), **WING_L},
               {0.45: {"freeR": 0, "hips.pitch": 26, "hips.x": 0, "hips.yaw": 20}})


def highflyer_roundhouse():
    """Spins round with the back to the opponent, and lets the heel fly on into the chest."""
    return own("HIGHFLYER", "Roundhouse", "FootR", "Chest.front",
               {0.45: {"at": (0, 0.1, -70), "hips.y": -0.2, "hips.yaw": -14, "hips.pitch": 10, "head.yaw": 50, **WINGS}},
               {"at": (0, 0.15, -190), "hips.yaw": 0, "hips.pitch": 50, "hips.y": 0.0, "hips.z": -0.1, "head.yaw": 70, "freeR": 1, "legR.flex": -40, "legR.knee": 4, "legR.spread": 10, "hand.x": 0.5, "hand.y": -0.2, "hand.z": 0.1},
               {0.5: {"at": (0, 0.15, -330), "freeR": 0, "hips.pitch": 16, "hips.y": -0.2, "head.yaw": 0}, 0.75: {"at": (0, 0.15, -360)}})


def highflyer_lunge():
    """Dives through the air behind the fist, the legs trailing."""
    return own("HIGHFLYER", "Lunge", "HandR", "Spine.front",
               {0.4: {"hips.y": -0.34, "hips.yaw": -36, "chest.yaw": -12, "hips.pitch": 30, "handR.x": -0.34, "handR.y": 0.1, "handR.z": -0.1, "fistR": 1}},
               {"hips.y": 0.04, "hips.z": -0.2, "hips.yaw": 24, "chest.yaw": 20, "hips.pitch": 46, "free": 1, "legR.flex": -10, "legR.knee": 30, "legL.flex": 16, "legL.knee": 60, **straight("R", 0.03, 0.04, 0.8), **WING_L},
               {0.4: {"free": 0, "hips.y": -0.34, "hips.pitch": 34}})


def highflyer_charge():
    """Takes off, and flies into the chest with the shoulder, arms and legs behind."""
    return own("HIGHFLYER", "Charge", "ArmR", "Chest.front",
               {0.27: {"hips.y": -0.2, "hips.pitch": 20, **WINGS}, 0.7: {"at": (0, 0.9, 0), "hips.y": -0.26, "hips.pitch": 24}},
               {"hips.y": 0.16, "hips.pitch": 40, "hips.yaw": 40, "chest.yaw": 24, "free": 1, "legR.flex": -16, "legR.knee": 50, "legL.flex": 10, "legL.knee": 80, "shrugR": 12, "handR.x": -0.24, "handR.y": -0.2, "handR.z": -0.06, **WING_L},
               {0.45: {"free": 0, "hips.y": -0.34, "hips.pitch": 26}})


def highflyer_charge_kick():
    """Leaps up, lies back in the air, and kicks with both soles."""
    return own("HIGHFLYER", "ChargeKick", "FootR", "Chest.front",
               {0.4: {"hips.y": -0.3, "hips.pitch": 20, **WINGS}},
               {"hips.y": 0.2, "hips.z": 0.46, "hips.pitch": -64, "hips.yaw": 10, "chest.pitch": 16, "spine.pitch": 10, "free": 1, "leg.flex": 40, "leg.knee": 4, "leg.spread": 4, **WINGS, "hand.y": 0.3},
               {0.42: {**HEAVY, "at": (0, 1.0, 0), "free": 0, "hips.y": -0.36, "hips.pitch": 24}})


MOVES = named(technical_jab, technical_cross, technical_elbow, technical_chop, technical_body_blow, technical_uppercut, technical_lunge, technical_charge,
              technical_low_kick, technical_knee, technical_big_boot, technical_roundhouse, technical_charge_kick,
              highflyer_jab, highflyer_cross, highflyer_elbow, highflyer_chop, highflyer_body_blow, highflyer_uppercut, highflyer_lunge, highflyer_charge,
              highflyer_low_kick, highflyer_knee, highflyer_big_boot, highflyer_roundhouse, highflyer_charge_kick)
