"""Poses in which clips begin and end, so that any of them can follow any other. Each faces the opponent."""

# Guards: what a fighter returns to between moves, left side towards the opponent.
HEAVY = {"hips.x": 0, "hips.y": -0.13, "hips.z": 0, "hips.yaw": -14, "hips.pitch": 9, "spine.pitch": 8, "spine.yaw": 3, "chest.pitch": 8, "chest.yaw": 5, "head.pitch": 5,
         "footL.x": 0.22, "footL.z": 0.28, "footL.yaw": 10, "footR.x": -0.25, "footR.z": -0.08, "footR.yaw": -38, "knee": 0.25,
         "handL.x": 0.27, "handL.y": 0.08, "handL.z": 0.24, "handR.x": -0.27, "handR.y": 0.05, "handR.z": 0.15, "elbow": 0.75,
         "hand.twist": 18, "hand.bend": -22, "fist": 0.45}
LIGHT = {"hips.x": 0, "hips.y": -0.085, "hips.z": 0, "hips.yaw": -26, "hips.pitch": 7, "spine.pitch": 3, "spine.yaw": 6, "chest.pitch": 3, "chest.yaw": 6, "head.pitch": 3,
         "footL.x": 0.13, "footL.z": 0.28, "footL.yaw": 6, "footR.x": -0.17, "footR.z": -0.06, "footR.yaw": -42, "footR.pitch": 20, "footL.pitch": 5,
         "knee": 0.12, "handL.x": 0.15, "handL.y": 0.23, "handL.z": 0.29, "handR.x": -0.12, "handR.y": 0.22, "handR.z": 0.2, "elbow": 0.5,
         "hand.twist": 16, "hand.bend": -10, "fist": 1.0}


def trunk(y, hips, spine=0, chest=0, head=0, **more):
    """A trunk without any twist."""
    return {"hips.x": 0, "hips.y": y, "hips.z": 0, "hips.pitch": hips, "hips.yaw": 0, "spine.pitch": spine, "spine.yaw": 0, "chest.pitch": chest, "chest.yaw": 0, "head.pitch": head, **more}


OPEN = {"hand.x": 0.42, "hand.y": 0.0, "hand.z": 0.25, "hand.twist": 0, "hand.bend": 0, "fist": 0.25, "elbow": 1.0}
# A limp body that somebody carries, and one that lies on the mat with its feet towards the opponent.
LIMP = {**trunk(0, 0), **OPEN, "loose": 0.85, "free": 1, "headfree": 1, "leg.flex": 25, "leg.spread": 12, "leg.knee": 35}
FLAT = {**LIMP, "loose": 0.5, "leg.flex": 5, "leg.knee": 14, "leg.spread": 14, "hand.y": -0.25, "hand.z": 0.0, "nod.yaw": 10}
DOWN = {**FLAT, "legL.flex": 40, "legL.knee": 82, "legL.spread": 8, "legR.flex": 3, "legR.knee": 8, "legR.spread": 20, "nod.yaw": 26,
        "handL.x": 0.08, "handL.y": -0.26, "handL.z": 0.2, "handR.x": -0.5, "handR.y": -0.05, "handR.z": 0.05, "elbowR": 3}
ON_BACK = {**DOWN, "hips.pitch": -90, "hips.y": -0.85, "lie": 1}
ON_FRONT = {**FLAT, "hips.pitch": 90, "hips.y": -0.85, "lie": 1, "leg.flex": 0, "leg.knee": 0, "leg.point": 50, "hand.x": 0.4, "hand.y": 0.3, "hand.z": 0.05, "nod.yaw": 60, "nod.pitch": -10}
# About to run.
POISED = {**HEAVY, "hips.y": -0.24, "hips.pitch": 24, "head.pitch": -6, "handL.x": 0.2, "handL.y": 0.06, "handL.z": 0.4, "handR.x": -0.36, "handR.y": -0.14, "handR.z": -0.08, "fist": 0.7}
# Standing, but dazed.
DAZED = {**trunk(-0.17, 12, 16, 14, 34), "footL.x": 0.27, "footL.z": 0.2, "footL.yaw": 22, "footR.x": -0.29, "footR.z": -0.06, "footR.yaw": -36, "knee": -0.05,
         "hand.x": 0.3, "hand.y": -0.3, "hand.z": 0.24, "elbow": 0.8, "fist": 0.25, "headfree": 0.4, "nod.pitch": 16}
