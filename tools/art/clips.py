"""The clips. Run: python3 tools/art/clips.py [Name ...]   (numpy is all it needs; Blender's python works too)"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from motion import Clip

# Guards: what a fighter returns to between moves, left side towards the opponent.
HEAVY = {"hips.y": -0.075, "hips.yaw": -16, "hips.pitch": 8, "spine.pitch": 7, "spine.yaw": 3, "chest.pitch": 7, "chest.yaw": 5, "head.pitch": 4,
         "footL.x": 0.21, "footL.z": 0.26, "footL.yaw": 10, "footR.x": -0.23, "footR.z": -0.08, "footR.yaw": -38, "knee": 0.25,
         "handL.x": 0.25, "handL.y": -0.02, "handL.z": 0.42, "handR.x": -0.2, "handR.y": -0.04, "handR.z": 0.36, "elbow": 0.9,
         "hand.twist": 42, "hand.bend": -12, "fist": 0.42}
LIGHT = {"hips.y": -0.085, "hips.yaw": -26, "hips.pitch": 6, "spine.pitch": 8, "spine.yaw": 6, "chest.pitch": 9, "chest.yaw": 6, "head.pitch": 2,
         "footL.x": 0.13, "footL.z": 0.28, "footL.yaw": 6, "footR.x": -0.17, "footR.z": -0.06, "footR.yaw": -42, "footR.pitch": 20, "footL.pitch": 5,
         "knee": 0.12, "handL.x": 0.17, "handL.y": 0.13, "handL.z": 0.4, "handR.x": -0.11, "handR.y": 0.12, "handR.z": 0.29, "elbow": 0.45,
         "hand.twist": 30, "hand.bend": -6, "fist": 0.75}


def idle_heavy():
    """Two breaths while the weight goes once from foot to foot; hands and head come after the body."""
    clip = Clip("IdleHeavy", 4.0, True, HEAVY)
    clip.wave("hips.x", 0.042).wave("hips.roll", 2.2, 1, 0.02).wave("hips.y", 0.012, 2, 0.1).wave("hips.yaw", 2.5, 1, 0.1)
    clip.wave("chest.roll", -2.6, 1, 0.06).wave("chest.pitch", -2.2, 2, 0.02).wave("spine.pitch", 1.0, 2, 0.3)
    clip.wave("shrugL", 3.5, 2, 0.05).wave("shrugR", 3.5, 2, 0.07)
    clip.wave("hand.y", 0.016, 2, 0.12).wave("handL.z", 0.03, 1, 0.2).wave("handR.z", 0.03, 1, 0.65).wave("hand.x", 0.014, 2, 0.3)
    clip.wave("head.roll", 1.6, 1, 0.14).wave("head.pitch", -1.3, 2, 0.1).wave("head.yaw", 2.5, 1, 0.3).wave("fist", 0.08, 1, 0.4)
    return clip


def idle_light():
    """Springs on the balls of the feet; the guard circles loosely."""
    clip = Clip("IdleLight", 3.0, True, LIGHT)
    bounces = 5
    clip.wave("hips.y", 0.02, bounces).wave("footL.pitch", 5, bounces, 0.05).wave("footR.pitch", 6, bounces, 0.05)
    clip.wave("hips.x", 0.022, 1).wave("hips.z", 0.018, 2, 0.1).wave("hips.yaw", 3, 1, 0.1).wave("chest.yaw", -3, 1, 0.16)
    clip.wave("spine.pitch", 1.2, bounces, 0.15).wave("chest.roll", -2, 1, 0.1)
    clip.wave("hand.y", 0.014, bounces, 0.2).wave("handL.z", 0.035, 2, 0.1).wave("handR.z", 0.03, 2, 0.6).wave("handL.x", 0.02, 2, 0.35)
    clip.wave("head.yaw", 3, 1, 0.25).wave("head.roll", 2, 1, 0.2).wave("head.pitch", 0.8, bounces, 0.25)
    return clip


CLIPS = {"IdleHeavy": idle_heavy, "IdleLight": idle_light}


def main():
    for name in [a for a in sys.argv[1:] if a in CLIPS] or CLIPS:
        CLIPS[name]().save()


main()
