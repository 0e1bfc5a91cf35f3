"""Idles, walks and taunts. Run: python3 tools/art/clips.py [Name ...]"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import numpy as np

import apron
from motion import Clip, ease
from stances import HEAVY, LIGHT


def steps(clip, side, places, high=0.05, seconds=0.26):
    """Lifts a foot to each new place, {time: (x, z)}, and back to where it began."""
    foot = f"foot{side}"
    before = home = (clip.base[foot + ".x"], clip.base[foot + ".z"])
    for time, place in places.items():
        place = place or home
        for axis, old, new in zip((".x", ".z"), before, place):
            clip.track(foot + axis, {time: old, time + seconds: new})
        clip.track(foot + ".y", {time: 0, time + 0.45 * seconds: high, time + seconds: 0})
        clip.event(time + seconds, "OnFootstep")
        before = place


def idle_heavy():
    """Circles like a wrestler who looks for a hold: a step in, a hand towards the opponent, a step aside and back
    again."""
    clip = Clip("IdleHeavy", 4.8, True, HEAVY)
    clip.wave("hips.x", 0.07, 1, -0.05).wave("hips.roll", 3.6, 1, -0.03).wave("hips.y", 0.022, 2, 0.1).wave("hips.yaw", 5, 1, 0.1)
    clip.wave("chest.roll", -4.5, 1, 0.0).wave("chest.pitch", -3.5, 2, 0.02).wave("spine.pitch", 2.0, 2, 0.3).wave("chest.yaw", -4, 1, 0.16)
    clip.wave("shrugL", 5, 2, 0.05).wave("shrugR", 5, 2, 0.07).wave("hand.y", 0.03, 2, 0.12).wave("hand.x", 0.02, 2, 0.3)
    steps(clip, "L", {0.15: (0.24, 0.38), 2.35: None})
    steps(clip, "R", {0.6: (-0.33, -0.02), 2.8: None})
    clip.track("hips.z", {0.1: 0, 0.5: 0.06, 2.3: 0.05, 2.8: -0.02, 4.8: 0})
    reach, back = HEAVY["handL.z"], HEAVY["handR.z"]
    clip.track("handL.z", {0.4: reach, 0.62: reach + 0.1, 0.95: reach - 0.05, 1.6: reach}).track("handL.y", {0.4: HEAVY["handL.y"], 0.62: HEAVY["handL.y"] + 0.06, 1.0: HEAVY["handL.y"]})
    clip.track("handR.z", {2.9: back, 3.15: back + 0.13, 3.5: back - 0.03, 4.2: back}).track("chest.yaw", {2.8: HEAVY["chest.yaw"], 3.15: HEAVY["chest.yaw"] + 12, 3.6: HEAVY["chest.yaw"]})
    clip.track("fistL", {0.4: 0.45, 0.62: 0.15, 0.85: 0.8, 1.5: 0.45}).track("fistR", {2.9: 0.45, 3.15: 0.15, 3.4: 0.8, 4.0: 0.45})
    clip.wave("head.roll", 3, 1, 0.1).wave("head.pitch", -2, 2, 0.1)
    return clip


def skips(clip, hops, size):
    """The feet leave the mat a little in each hop, and change their place only then: in, out and in again."""
    def feet(time):
        cycle = time / clip.seconds * hops
        n, t = int(cycle), cycle % 1.0
        t = np.clip((t - 0.45) / 0.5, 0, 1)  # in the air
        place = [size * np.sin(2 * np.pi * k / hops) for k in (n, n + 1)]
        shift = place[0] + (place[1] - place[0]) * t * t * (3 - 2 * t)
        return {f"foot{side}{axis}": value for side in "LR" for axis, value in ((".z", clip.base[f"foot{side}.z"] + shift), (".y", 0.035 * np.sin(np.pi * t)))}

    clip.drive(feet)


def idle_light():
    """Skips on the balls of the feet, in and out of the opponent's reach. The guard circles loosely, with a feint now
    and then."""
    clip = Clip("IdleLight", 3.2, True, LIGHT)
    hops = 8
    skips(clip, hops, 0.09)
    clip.wave("hips.y", 0.03, hops, 0.45).wave("footL.pitch", 7, hops, 0.45).wave("footR.pitch", 8, hops, 0.45).wave("hips.z", 0.09, 1, 0.03)
    clip.wave("hips.x", 0.05, 2).wave("hips.yaw", 6, 2, 0.1).wave("chest.yaw", -5, 2, 0.16)
    clip.wave("spine.pitch", 2, hops, 0.6).wave("chest.roll", -4, 2, 0.1).wave("shrug", 3, hops, 0.55)
    clip.wave("hand.y", 0.02, hops, 0.65).wave("handL.z", 0.03, 2, 0.1).wave("handR.z", 0.03, 2, 0.6).wave("handL.x", 0.025, 2, 0.35)
    ready = LIGHT["handL.z"]
    for time in (0.35, 1.95):
        clip.track("handL.z", {time: ready, time + 0.13: ready + 0.16, time + 0.36: ready}).track("chest.yaw", {time: LIGHT["chest.yaw"], time + 0.14: LIGHT["chest.yaw"] - 12, time + 0.42: LIGHT["chest.yaw"]})
    clip.wave("head.yaw", 2.5, 1, 0.25).wave("head.roll", 3.5, 2, 0.2).wave("head.pitch", 1.2, hops, 0.7)
    return clip


def idle_heavy_look():
    """Occasionally: rolls the shoulders, stretches the neck to both sides, and returns to the guard."""
    clip = Clip("IdleHeavyLook", 5.0, True, HEAVY)
    clip.wave("hips.x", 0.035, 1).wave("hips.roll", 1.8, 1, 0.02).wave("hips.y", 0.01, 2, 0.1).wave("chest.pitch", -1.6, 2, 0.02)
    clip.track("head.roll", {0.5: 0, 1.2: 24, 1.5: 25, 2.1: -22, 2.45: -24, 3.0: 0}).track("head.yaw", {0.5: 0, 1.2: 14, 2.1: -16, 3.0: 0, 5: 0})
    clip.track("head.pitch", {0.5: 5, 1.65: 14, 2.9: 5, 3.3: 2, 3.9: 5}).track("shrugL", {0.7: 0, 1.25: 14, 1.8: 0}).track("shrugR", {1.6: 0, 2.2: 14, 2.8: 0})
    clip.home(0.4, "hand", "fist").key(1.45, {"hand.y": 0.02, "hand.bend": 0, "fist": 0.95}).track("fist", {2.0: 0.35, 2.5: 1.0})
    clip.key(2.65, {"hand.y": 0.03, "hand.bend": 0}).home(3.55, "hand", "fist").track("chest.roll", {0.6: 0, 1.35: -4, 2.25: 4, 3.1: 0})
    return clip


def idle_heavy_beckon():
    """Occasionally: stamps, spreads both arms, and waves the opponent closer."""
    clip = Clip("IdleHeavyBeckon", 3.6, True, HEAVY)
    clip.wave("hips.roll", 2, 1, 0.02).wave("chest.pitch", -2, 2, 0.02)
    clip.track("footL.y", {0.3: 0, 0.55: 0.16, 0.7: 0}).track("hips.x", {0.25: 0, 0.55: -0.08, 0.9: 0, 3.6: 0}).track("hips.y", {0.55: HEAVY["hips.y"] + 0.03, 0.72: HEAVY["hips.y"] - 0.06, 1.1: HEAVY["hips.y"]})
    clip.home(0.7, "hand", "fist").key(1.25, {"hand.x": 0.5, "hand.y": -0.04, "hand.z": 0.16, "hand.twist": -60, "fist": 0.05, "hips.pitch": 0, "spine.pitch": -2, "chest.pitch": -4})
    clip.track("handL.bend", {1.3: -10, 1.5: 40, 1.7: -5, 1.9: 42, 2.15: -5}).track("handR.bend", {1.36: -10, 1.56: 40, 1.76: -5, 1.96: 42, 2.2: -5})
    clip.track("fistL", {1.3: 0.05, 1.5: 0.6, 1.7: 0.05, 1.9: 0.6, 2.15: 0.1}).track("head.pitch", {0.9: 5, 1.3: -8, 2.1: -6, 2.7: 5}).track("head.roll", {1.0: 0, 1.5: 9, 2.1: 8, 2.7: 0})
    clip.key(2.2, {"hand.x": 0.48, "hand.y": -0.04, "hand.z": 0.18, "hand.twist": -50, "hips.pitch": 1})
    return clip.home(2.9, "hips.pitch", "spine", "chest", "hand", "fist").event(0.7, "OnFootstep")


def idle_light_look():
    """Occasionally: lets the arms hang and shakes them, while the feet keep moving."""
    clip = Clip("IdleLightLook", 3.2, True, LIGHT)
    hops = 8
    skips(clip, hops, 0.05)
    clip.wave("hips.y", 0.03, hops, 0.45).wave("footL.pitch", 7, hops, 0.45).wave("footR.pitch", 8, hops, 0.45).wave("shrug", 3, hops, 0.55)
    clip.home(0.3, "hand", "fist", "elbow").key(0.8, {"hand.x": 0.3, "hand.y": -0.34, "hand.z": 0.08, "elbow": 1, "fist": 0.2, "hand.bend": 0, "hand.twist": 0})
    for time, way in ((1.0, 1), (1.2, -1), (1.4, 1), (1.6, -1), (1.8, 1), (2.0, -1)):
        clip.track("handL.x", {time: 0.3 + 0.05 * way}).track("handR.x", {time: -0.3 + 0.05 * way}).track("handL.twist", {time: 40 * way}).track("handR.twist", {time: -40 * way})
    clip.track("head.roll", {0.6: 0, 1.1: 22, 1.4: 20, 1.95: -20, 2.2: 0, 3.2: 0}).track("head.pitch", {1.5: 12, 2.2: 3}).track("chest.yaw", {0.9: 2, 1.5: 10, 2.1: 2})
    clip.key(2.2, {"hand.x": 0.3, "hand.y": -0.3, "hand.z": 0.1, "elbow": 1, "fist": 0.3})
    return clip.home(2.75, "hand", "fist", "elbow", "chest.yaw")


def idle_light_dare():
    """Occasionally: drops the guard, offers the chin, and moves away again."""
    clip = Clip("IdleLightDare", 3.2, True, LIGHT)
    hops = 8
    skips(clip, hops, 0.06)
    clip.wave("hips.y", 0.025, hops, 0.45).wave("footL.pitch", 7, hops, 0.45).wave("footR.pitch", 8, hops, 0.45)
    clip.home(0.4, "hand", "fist", "elbow", "hips", "spine", "chest").key(0.85, {"hand.x": 0.42, "hand.y": -0.22, "hand.z": 0.08, "elbow": 1.2, "fist": 0.1, "hand.twist": -40, "hips.z": 0.1, "hips.pitch": 20, "spine.pitch": 12})
    clip.track("head.pitch", {0.5: 3, 0.9: -12, 1.35: -14, 1.7: 3}).track("head.yaw", {0.9: 0, 1.15: 16, 1.4: -10, 1.7: 0, 3.2: 0})
    clip.key(1.4, {"hand.x": 0.44, "hand.y": -0.2, "hand.z": 0.08, "hips.z": 0.1, "hips.pitch": 20, "spine.pitch": 12, "hand.twist": -50})
    return clip.key(1.72, {"hips.z": -0.1, "hips.pitch": 0, "spine.pitch": 0}).home(1.85, "hand", "fist", "elbow").home(2.6, "hips", "spine", "chest")


def taunt():
    """Crouches, then opens both arms towards the audience, roars, and returns to the guard."""
    clip = Clip("Taunt", 2.6, False, HEAVY)
    clip.key(0.34, {"hips.y": -0.2, "hips.pitch": 20, "spine.pitch": 16, "chest.pitch": 14, "handL.x": 0.16, "handL.y": -0.22, "handL.z": 0.26,
                    "handR.x": -0.16, "handR.y": -0.22, "handR.z": 0.26, "fist": 0.9, "hand.twist": 20, "hand.bend": 10})
    clip.track("head.pitch", {0.38: 24, 0.86: -20, 1.5: -16, 1.95: -8, 2.5: 5})
    clip.key(0.78, {"hips.y": -0.03, "hips.pitch": -6, "hips.yaw": 0, "spine.pitch": -8, "chest.yaw": 0, "spine.yaw": 0})
    clip.track("chest.pitch", {0.84: -13, 1.5: -9}).track("hips.y", {1.05: -0.055, 1.5: -0.045})
    clip.key(0.86, {"hand.x": 0.5, "hand.y": 0.66, "hand.z": 0.04, "hand.twist": -10, "elbow": 2.4, "fist": 1, "hand.bend": 22, "shrug": 5})
    clip.key(1.1, {"hand.x": 0.43, "hand.y": 0.56, "shrug": 9}).key(1.32, {"hand.x": 0.47, "hand.y": 0.62}).key(1.6, {"hand.x": 0.46, "hand.y": 0.6, "shrug": 5})
    clip.track("head.yaw", {0.8: 0, 1.15: 14, 1.6: -14, 2.1: 0}).track("chest.roll", {0.8: 0, 1.2: 3, 1.6: -3, 2.1: 0})
    clip.home(2.25, "hips", "spine").home(2.4, "chest", "head.roll").home(2.5, "hand", "fist", "elbow", "shrug").home(2.6)
    return clip


def taunt_heavy():
    """Drums on the chest, left and right in turn, then slams both fists down and glares."""
    clip = Clip("TauntHeavy", 2.8, False, HEAVY)
    clip.key(0.3, {"hips.y": -0.04, "hips.pitch": -2, "hips.yaw": -4, "spine.pitch": -3}).track("chest.pitch", {0.34: -7, 1.25: -5})
    clip.key(0.3, {"hand.x": 0.34, "hand.y": 0.12, "hand.z": 0.36, "fist": 1, "hand.bend": 12, "hand.twist": 10, "elbow": 0.7})
    for time, side, sign in ((0.5, "R", -1), (0.72, "L", 1), (0.94, "R", -1), (1.16, "L", 1)):
        hand = "hand" + side
        away, beat = {hand + ".x": sign * 0.36, hand + ".y": 0.14, hand + ".z": 0.36}, {hand + ".x": sign * 0.1, hand + ".y": 0.05, hand + ".z": 0.235}
        clip.key(time - 0.13, away).key(time, beat).key(time + 0.05, beat).key(time + 0.19, away)
        clip.track("chest.yaw", {time + 0.03: sign * 7}).track("hips.x", {time + 0.05: sign * 0.02}).track("head.roll", {time + 0.08: sign * -4})
    clip.key(1.56, {"hips.y": -0.01, "hips.pitch": -6, "spine.pitch": -8, "chest.yaw": 5, "hips.x": 0, "hand.x": 0.27, "hand.y": 0.52, "hand.z": 0.2, "hand.bend": 0})
    clip.track("chest.pitch", {1.6: -12, 1.86: 20, 2.3: 16}).track("head.pitch", {0.4: -6, 1.2: -4, 1.62: -16, 1.9: 12, 1.98: 2, 2.3: 0}).track("head.roll", {1.5: 0})
    clip.key(1.82, {"hips.y": -0.17, "hips.pitch": 15, "spine.pitch": 13, "hand.x": 0.33, "hand.y": -0.16, "hand.z": 0.34, "shrug": 0})
    clip.key(2.3, {"hips.y": -0.14, "hips.pitch": 13, "spine.pitch": 11, "hand.x": 0.35, "hand.y": -0.1, "hand.z": 0.32, "shrug": 7})
    return clip.home(2.65, "hips", "spine").home(2.8)


def taunt_light():
    """Winds up, spins once through the air, lands softly and waves the opponent closer."""
    clip = Clip("TauntLight", 2.7, False, LIGHT)
    leaves, lands, bending, top = 0.4, 0.9, 0.2, -0.015  # bending: seconds in which the knees push off, and catch the weight
    speed = 4.905 * (lands - leaves)  # metres a second with which a body must leave the mat to fly for so long
    low = top - speed * bending / 2
    height = {0.0: LIGHT["hips.y"], leaves - bending: low, lands + bending: low, 1.5: -0.07, 2.2: -0.07, 2.7: LIGHT["hips.y"]}

    def spin(time):
        t = np.clip((time - leaves) / (lands - leaves), 0, 1)
        angle, lift = 360 * t * t * (3 - 2 * t), 4 * t * (1 - t)
        risen = speed * (lands - leaves) / 4 * lift
        bent = max(leaves - time, time - lands, 0) / bending
        pose = {"root.yaw": angle, "hips.y": ease(height, time, None) if bent > 1 else top + risen - (top - low) * bent * (2 - bent)}
        for side in "LR":
            x, z = LIGHT[f"foot{side}.x"], LIGHT[f"foot{side}.z"]
            c, s = np.cos(np.radians(angle)), np.sin(np.radians(angle))
            near = 1 - 0.45 * lift  # legs close while spinning
            pose.update({f"foot{side}.x": near * (x * c + z * s), f"foot{side}.z": near * (z * c - x * s), f"foot{side}.yaw": LIGHT[f"foot{side}.yaw"] + angle,
                         f"foot{side}.y": risen + 0.2 * lift, f"foot{side}.pitch": LIGHT[f"foot{side}.pitch"] + 38 * np.sqrt(lift)})
        return pose

    clip.drive(spin)
    clip.key(0.22, {"hips.yaw": -50, "chest.yaw": -16, "spine.pitch": 12, "chest.pitch": 9, "hand.z": 0.14, "hand.x": 0.28, "hand.y": -0.14, "hips.pitch": 16})
    clip.key(0.46, {"hips.yaw": -10, "chest.yaw": 12, "spine.pitch": -2, "chest.pitch": -2, "hand.x": 0.09, "hand.y": 0.1, "hand.z": 0.24, "hips.pitch": 2})
    clip.key(0.84, {"hips.yaw": -20, "chest.yaw": 8, "hand.x": 0.12, "hand.y": 0.1, "hand.z": 0.25, "hips.pitch": 4})
    clip.key(1.08, {"hips.yaw": -28, "chest.yaw": 4, "spine.pitch": 10, "chest.pitch": 7, "hand.x": 0.46, "hand.y": -0.04, "hand.z": 0.16, "hips.pitch": 14, "fist": 0.1, "elbow": 1.2})
    clip.key(1.36, {"hips.yaw": -30, "chest.yaw": 10, "spine.pitch": -2, "chest.pitch": -3, "hips.pitch": 2, "handR.x": -0.2, "handR.y": -0.2, "handR.z": 0.08, "fistR": 0.9})
    clip.key(1.36, {"handL.x": 0.14, "handL.y": 0.12, "handL.z": 0.48, "handL.twist": -75, "elbowL": 0.2})
    clip.track("fistL", {1.36: 0.05, 1.54: 0.7, 1.72: 0.05, 1.9: 0.75, 2.1: 0.1}).track("handL.bend", {1.36: -12, 1.54: 34, 1.72: -8, 1.9: 36, 2.1: 0})
    clip.track("handL.z", {1.56: 0.42, 1.74: 0.48, 1.92: 0.41}).track("head.roll", {1.1: 0, 1.5: 10, 2.0: 9, 2.5: 0}).track("head.pitch", {0.28: 14, 0.5: 0, 1.02: 12, 1.42: -7, 2.0: -5})
    clip.key(2.1, {"handR.x": -0.2, "handR.y": -0.2, "handR.z": 0.08, "chest.yaw": 10, "hips.yaw": -30, "handL.twist": -70})
    clip.home(2.5, "hips.yaw", "hips.pitch", "spine").home(2.62, "chest", "head").home(2.7, "hand", "fist", "elbow")
    return clip.event(lands, "OnFootstep")


def stagger():
    """The blow turns the head first; chest, hips and arms follow, and two steps back catch the weight."""
    back = -0.5
    clip = Clip("Stagger", 0.8, False, HEAVY)
    clip.track("root.z", {0.03: 0, 0.3: 0.6 * back, 0.62: back, 0.8: back})
    clip.track("head.pitch", {0.07: -32, 0.2: -14, 0.4: 14, 0.8: 5}).track("head.yaw", {0.07: -26, 0.25: -12, 0.6: 0}).track("head.roll", {0.08: -12, 0.4: 4, 0.7: 0})
    clip.track("chest.pitch", {0.12: -16, 0.36: 14, 0.8: 8}).track("chest.yaw", {0.1: -14, 0.35: 2, 0.8: 5}).track("spine.pitch", {0.15: -10, 0.4: 13, 0.8: 8})
    clip.track("hips.pitch", {0.16: -8, 0.42: 14, 0.8: 9}).track("hips.z", {0.12: -0.06, 0.4: 0.02, 0.8: 0}).track("hips.y", {0.12: -0.07, 0.4: -0.16, 0.8: HEAVY["hips.y"]})
    clip.track("hand.x", {0.14: 0.45, 0.3: 0.5, 0.78: 0.27}).track("hand.y", {0.12: 0.12, 0.3: 0.3, 0.5: 0.12, 0.8: 0.28}).track("hand.z", {0.14: 0.3, 0.32: 0.12, 0.78: 0.38})
    clip.track("hand.bend", {0.1: 10, 0.3: -20, 0.8: -30}).track("fist", {0.1: 0.1, 0.5: 0.15, 0.8: 0.24}).track("elbow", {0.2: 1.8, 0.8: 0.9})
    clip.track("footR.z", {0.08: -0.08, 0.26: -0.08 + back, 0.8: -0.08 + back}).track("footR.y", {0.06: 0, 0.16: 0.07, 0.28: 0}).track("footR.pitch", {0.06: 0, 0.18: 18, 0.34: 0})
    clip.track("footL.z", {0.38: 0.28, 0.575: 0.28 + back, 0.8: 0.28 + back}).track("footL.y", {0.36: 0, 0.47: 0.06, 0.6: 0}).track("footL.pitch", {0.12: -12, 0.3: 0, 0.46: 14, 0.62: 0})
    clip.home(0.8, "hand", "fist", "elbow", "head", "chest", "spine", "hips")
    return clip.event(0.28, "OnFootstep").event(0.6, "OnFootstep")


def stride(seconds, travel, on_floor=0.62):
    """Feet that keep their place on the floor while the root moves evenly. The left one lands at a quarter of the
    cycle."""
    def feet(time):
        pose = {"root.z": travel * time / seconds}
        for side, start in (("L", 0.25), ("R", 0.75)):
            phase = (time / seconds - start) % 1.0
            half = travel * on_floor / 2
            if phase < on_floor:
                place, lift = half - travel * phase, 0.0
                heel = max(0.0, phase / on_floor - 0.62) / 0.38
                pitch = -16 * max(0.0, 1 - phase / 0.1) ** 2 + 30 * heel ** 2
            else:
                t = (phase - on_floor) / (1 - on_floor)
                # the foot leaves the floor and lands on it as fast as the floor goes by
                slope = -travel * (1 - on_floor)
                place = (-half * (1 + 2 * t) * (1 - t) ** 2 + half * t * t * (3 - 2 * t) + slope * (t * (1 - t) ** 2 - t * t * (1 - t)))
                lift, pitch = 0.075 * np.sin(np.pi * t) ** 1.5, 30 * (1 - t) ** 2 * (1 + 2 * t) - 16 * t * t * (3 - 2 * t)
            pose.update({f"foot{side}.z": place + 0.08 + pose["root.z"], f"foot{side}.y": lift, f"foot{side}.pitch": pitch})
        return pose

    return feet


def walk(name, seconds, travel, on_floor=0.62, lean=10, manner=None):
    """Walks towards the opponent, or away, with the hands up. In a run, both feet leave the floor between two steps.
    `manner`: what is different from the guard."""
    back = travel < 0
    clip = Clip(name, seconds, True, {**HEAVY, **(manner or {})})
    for channel, value in {"hips.yaw": 0, "spine.yaw": 0, "chest.yaw": 0, "footL.x": 0.15, "footR.x": -0.15, "footL.yaw": 10, "footR.yaw": -10, "hips.pitch": 5 if back else lean}.items():
        clip.keys[channel] = {0.0: value}
    feet = stride(seconds, abs(travel), on_floor)
    if back:  # walking backwards is walking forwards in reverse, so the toes land first
        def backwards(time):
            return {channel: value + travel * channel.endswith(".z") for channel, value in feet(seconds - time).items()}

        clip.drive(backwards)
    else:
        clip.drive(feet)
    way = -1 if back else 1
    # The weight is over the left foot half a stance after it landed, at about 0.55 of the cycle.
    clip.wave("hips.x", 0.035, 1, 0.3 * way).wave("hips.roll", 2.5, 1, 0.28 * way).wave("hips.y", 0.018, 2, 0.4 * way).wave("hips.yaw", -7, 1, 0.0)
    clip.wave("chest.yaw", 9, 1, 0.04 * way).wave("chest.roll", -3, 1, 0.34 * way).wave("spine.pitch", 1.2, 2, 0.5 * way)
    clip.wave("handL.z", 0.05, 1, 0.55 * way).wave("handR.z", 0.05, 1, 0.05 * way).wave("hand.y", 0.015, 2, 0.5 * way).wave("head.roll", 1.2, 1, 0.4 * way)
    first = 0.13 if back else 0.25
    return clip.event(first * seconds, "OnFootstep").event((first + 0.5) * seconds, "OnFootstep")


def charge_hold():
    """Ready to strike after the run: low on the rear leg, the fist far back, and the whole body trembles."""
    clip = Clip("ChargeHold", 0.8, True, {**HEAVY, "hips.y": -0.25, "hips.z": -0.07, "hips.yaw": -44, "hips.pitch": 17, "spine.yaw": -6, "spine.pitch": 7, "chest.yaw": -16, "chest.pitch": 9, "head.yaw": 6,
                                          "handR.x": -0.4, "handR.y": 0.2, "handR.z": -0.16, "elbowR": 2, "handL.x": 0.16, "handL.y": 0.16, "handL.z": 0.42, "fistR": 1, "fistL": 0.2, "footL.z": 0.36, "footR.z": -0.14, "footR.pitch": 14})
    clip.wave("hips.y", 0.035, 1).wave("hips.yaw", -7, 1, 0.05).wave("chest.yaw", -9, 1, 0.12).wave("shrugR", 6, 2, 0.1).wave("handL.z", 0.06, 1, 0.2).wave("handL.y", 0.03, 2)
    return clip.wave("handR.x", 0.012, 8).wave("handR.y", 0.014, 8, 0.3).wave("head.roll", 1.2, 8, 0.1).wave("spine.pitch", 0.8, 8)


# Guards: how the classes of wrestlers are drawn while they wait for an opening. The fight computes with their idles.
def guard_powerhouse():
    """Rears up like a bear, with the arms wide apart and open hands."""
    clip = Clip("guards/POWERHOUSE", 4.4, True, {**HEAVY, "hips.y": -0.12, "hips.z": -0.08, "hips.yaw": -36, "hips.pitch": 6, "spine.pitch": 5, "chest.pitch": 5, "head.pitch": 12, "footL.x": 0.24, "footL.z": 0.31, "footR.x": -0.3, "footR.z": -0.14,
                                                 "handL.x": 0.25, "handL.y": 0.27, "handL.z": 0.12, "handR.x": -0.44, "handR.y": 0.2, "handR.z": 0.3, "elbow": 1.5, "hand.twist": 10, "hand.bend": 6, "fist": 0.35, "shrug": 8})
    clip.wave("hips.x", 0.06, 1).wave("hips.roll", 4, 1, 0.03).wave("hips.y", 0.018, 2, 0.1).wave("chest.roll", -6, 1, 0.08).wave("chest.yaw", 6, 1, 0.15)
    clip.wave("chest.pitch", -3, 2, 0.05).wave("shrug", 4, 2, 0.1).wave("handL.y", 0.05, 1, 0.1).wave("handR.y", 0.05, 1, 0.6).wave("hand.x", 0.02, 2, 0.1).wave("head.roll", 3, 1, 0.15)
    return clip.track("fistL", {0.3: 0.35, 0.8: 0.15, 1.2: 0.8, 2.0: 0.35}).track("fistR", {2.4: 0.35, 2.9: 0.15, 3.3: 0.8, 4.1: 0.35})


def guard_brawler():
    """Weaves behind both fists, with the chin down."""
    clip = Clip("guards/BRAWLER", 3.2, True, {**HEAVY, "hips.y": -0.14, "hips.yaw": -24, "hips.pitch": 8, "spine.pitch": 9, "chest.pitch": 10, "chest.yaw": 10, "head.pitch": 13, "shrug": 9,
                                            "handL.x": 0.13, "handL.y": 0.25, "handL.z": 0.31, "handR.x": -0.1, "handR.y": 0.2, "handR.z": 0.23, "elbow": 0.35, "hand.twist": 10, "hand.bend": 0, "fist": 1})
    clip.wave("hips.x", 0.075, 1).wave("hips.roll", 5, 1, 0.02).wave("hips.y", 0.035, 2, 0.12).wave("chest.roll", 7, 1, 0.05).wave("chest.yaw", 6, 1, 0.2).wave("head.roll", 5, 1, 0.1)
    clip.wave("handL.y", 0.025, 2, 0.2).wave("handR.y", 0.025, 2, 0.3).wave("handL.z", 0.03, 2, 0.1)
    return clip.track("handL.z", {1.9: 0.31, 2.03: 0.44, 2.25: 0.31})


def guard_highflyer():
    """Skips with open hands, as if about to take off."""
    clip = Clip("guards/HIGHFLYER", 3.2, True, {**LIGHT, "hips.yaw": -34, "hips.pitch": 4, "chest.pitch": -2, "head.pitch": 2, "handL.x": 0.2, "handL.y": 0.17, "handL.z": 0.42, "handR.x": -0.4, "handR.y": 0.2, "handR.z": 0.02,
                                              "elbowL": 0.8, "elbowR": 1.4, "hand.twist": -20, "hand.bend": -24, "fist": 0.12})
    hops = 8
    skips(clip, hops, 0.09)
    clip.wave("hips.y", 0.03, hops, 0.45).wave("footL.pitch", 7, hops, 0.45).wave("footR.pitch", 8, hops, 0.45).wave("hips.z", 0.09, 1, 0.03).wave("hips.x", 0.05, 2)
    clip.wave("hips.yaw", 7, 1, 0.1).wave("chest.yaw", -6, 1, 0.16).wave("chest.roll", -5, 2, 0.1).wave("shrug", 3, hops, 0.55)
    return clip.wave("handL.y", 0.06, 2, 0.1).wave("handR.y", 0.06, 2, 0.6).wave("handL.x", 0.03, 1, 0.3).wave("head.roll", 4, 2, 0.2).wave("head.pitch", 1.2, hops, 0.7)


def guard_technical():
    """Crouches, and feels for a hold with open hands, the weight now on one foot and now on the other."""
    clip = Clip("guards/TECHNICAL", 4.4, True, {**HEAVY, "hips.y": -0.18, "hips.z": -0.05, "hips.yaw": -12, "hips.pitch": 18, "spine.pitch": 12, "chest.pitch": 6, "head.pitch": 2, "footL.x": 0.26, "footL.z": 0.33, "footR.x": -0.3, "footR.z": -0.14,
                                              "handL.x": 0.14, "handL.y": 0.02, "handL.z": 0.47, "handR.x": -0.27, "handR.y": -0.06, "handR.z": 0.33, "elbow": 0.6, "hand.twist": 0, "hand.bend": -18, "fist": 0.22})
    clip.wave("hips.x", 0.08, 1).wave("hips.roll", 5, 1, 0.03).wave("hips.y", 0.02, 2, 0.1).wave("chest.roll", -6, 1, 0.05).wave("chest.yaw", 7, 1, 0.2).wave("head.roll", 3, 1, 0.2)
    clip.wave("handL.x", 0.05, 2, 0.0).wave("handL.y", 0.05, 2, 0.25).wave("handR.x", 0.05, 2, 0.5).wave("handR.y", 0.05, 2, 0.75)
    return clip.track("handL.z", {1.5: 0.47, 1.68: 0.58, 2.0: 0.45, 2.6: 0.47}).track("fistL", {1.5: 0.22, 1.66: 0.1, 1.85: 0.75, 2.3: 0.22})


def guard_showman():
    """Stands sideways with a hand on the hip, and invites the opponent with the other."""
    clip = Clip("guards/SHOWMAN", 4.0, True, {**LIGHT, "hips.y": -0.05, "hips.x": -0.04, "hips.yaw": -38, "hips.pitch": -3, "spine.pitch": -3, "chest.pitch": -6, "chest.yaw": 10, "head.pitch": -6, "footL.pitch": 0, "footR.pitch": 0, "footL.x": 0.1, "footL.z": 0.3,
                                            "handL.x": 0.2, "handL.y": 0.12, "handL.z": 0.45, "handL.twist": -80, "handL.bend": 5, "fistL": 0.1, "elbowL": 0.4,
                                            "handR.x": -0.25, "handR.y": -0.23, "handR.z": 0.02, "handR.twist": -20, "handR.bend": 30, "fistR": 0.7, "elbowR": 3})
    clip.wave("hips.x", 0.035, 1).wave("hips.roll", 4, 1, 0.02).wave("hips.y", 0.014, 2, 0.1).wave("chest.roll", -5, 1, 0.06).wave("chest.pitch", -2, 2, 0.05).wave("head.roll", 6, 1, 0.2).wave("shrug", 3, 2, 0.1)
    return clip.track("handL.bend", {0.9: 5, 1.15: 40, 1.4: 0, 1.65: 42, 2.0: 5}).track("fistL", {0.9: 0.1, 1.15: 0.55, 1.4: 0.05, 1.65: 0.55, 2.0: 0.1})


def guard_wildcard():
    """Sways with crooked hands and a tilted head, and twitches now and then."""
    clip = Clip("guards/WILDCARD", 4.8, True, {**HEAVY, "hips.y": -0.18, "hips.z": -0.08, "hips.yaw": -10, "hips.pitch": 12, "spine.pitch": 13, "chest.pitch": 13, "chest.yaw": 0, "head.pitch": 4, "head.roll": 15, "shrug": 8,
                                             "handL.x": 0.16, "handL.y": 0.16, "handL.z": 0.46, "handR.x": -0.32, "handR.y": -0.14, "handR.z": 0.42, "elbow": 1.3, "hand.twist": 10, "hand.bend": 28, "fist": 0.4})
    clip.wave("hips.x", 0.085, 1).wave("hips.roll", 6, 1, 0.02).wave("hips.y", 0.03, 2, 0.1).wave("chest.roll", 8, 1, 0.08).wave("chest.yaw", 9, 1, 0.2)
    clip.wave("handL.x", 0.07, 1, 0.2).wave("handR.x", 0.07, 1, 0.2).wave("hand.z", 0.04, 2, 0.3)
    return clip.track("head.roll", {0.6: 15, 2.3: 10, 2.42: -16, 4.1: -12, 4.25: 15}).track("shrugR", {2.3: 8, 2.42: 20, 2.7: 8}).track("fist", {2.3: 0.35, 2.42: 0.05, 2.9: 0.35})


# How the classes walk towards the opponent: drawn instead of WalkForward, with which the fight computes.
WALKS = {
    "POWERHOUSE": {"hips.y": -0.1, "chest.pitch": 14, "shrug": 10, "hand.x": 0.5, "hand.y": -0.02, "hand.z": 0.2, "elbow": 2, "fist": 0.5},
    "BRAWLER": {"spine.pitch": 12, "chest.pitch": 12, "head.pitch": 14, "shrug": 9, "hand.x": 0.12, "hand.y": 0.24, "hand.z": 0.28, "elbow": 0.35, "fist": 1},
    "HIGHFLYER": {"hips.y": -0.06, "spine.pitch": 2, "chest.pitch": -2, "handL.x": 0.2, "handL.y": 0.16, "handL.z": 0.42, "handR.x": -0.42, "handR.y": 0.18, "handR.z": 0.02, "fist": 0.12, "hand.bend": -24},
    "TECHNICAL": {"hips.y": -0.19, "spine.pitch": 18, "chest.pitch": 12, "head.pitch": 0, "hand.x": 0.22, "hand.y": -0.04, "hand.z": 0.46, "elbow": 0.6, "fist": 0.2},
    "SHOWMAN": {"hips.y": -0.03, "spine.pitch": -8, "chest.pitch": -10, "head.pitch": -8, "handL.x": 0.3, "handL.y": 0.1, "handL.z": 0.4, "handL.twist": -80, "fistL": 0.1, "handR.x": -0.26, "handR.y": -0.23, "handR.z": 0.02, "elbowR": 3, "fistR": 0.7},
    "WILDCARD": {"hips.y": -0.16, "spine.pitch": 14, "chest.pitch": 14, "head.roll": 16, "handL.x": 0.2, "handL.y": 0.14, "handL.z": 0.46, "handR.x": -0.36, "handR.y": -0.26, "handR.z": 0.2, "elbow": 1.3, "hand.bend": 28, "fist": 0.35}}
# And how they run at the opponent, in place of ChargeIn.
RUNS = {
    "POWERHOUSE": {"hips.y": -0.16, "spine.pitch": 14, "chest.pitch": 12, "head.pitch": 14, "shrug": 12, "hand.x": 0.58, "hand.y": -0.06, "hand.z": 0.16, "elbow": 2, "fist": 0.4},
    "BRAWLER": WALKS["BRAWLER"],
    "HIGHFLYER": {"hips.y": -0.04, "spine.pitch": 0, "chest.pitch": -4, "head.pitch": -4, "hand.x": 0.6, "hand.y": 0.12, "hand.z": -0.14, "elbow": 1, "fist": 0},
    "TECHNICAL": WALKS["TECHNICAL"],
    "SHOWMAN": {"hips.y": -0.04, "spine.pitch": -8, "chest.pitch": -14, "head.pitch": -10, "handL.x": 0.34, "handL.y": 0.56, "handL.z": 0.2, "fistL": 0.1, "handR.x": -0.3, "handR.y": -0.16, "handR.z": 0.2, "fistR": 0.6},
    "WILDCARD": {"hips.y": -0.12, "spine.pitch": 16, "chest.pitch": 14, "head.roll": -16, "hand.x": 0.3, "hand.y": -0.3, "hand.z": -0.26, "elbow": 1, "fist": 0.2}}
GUARDS = {"guards/POWERHOUSE": guard_powerhouse, "guards/BRAWLER": guard_brawler, "guards/HIGHFLYER": guard_highflyer, "guards/TECHNICAL": guard_technical, "guards/SHOWMAN": guard_showman, "guards/WILDCARD": guard_wildcard}

# How the classes wait while the opponent gets up: drawn instead of the idle, with which the fight computes. The fight
# shows about the first 1.2 seconds. Taunts and circling take turns.
def watch(kind, folder="watches"):
    """In the guard of the class, with the eyes on the opponent on the mat, who rises meanwhile."""
    clip = Clip(f"{folder}/{kind}", 1.6, False, GUARDS[f"guards/{kind}"]().base)
    pitch = clip.base["head.pitch"]
    return clip.track("head.pitch", {0.25: pitch + 20, 0.55: pitch + 16, 1.1: pitch})


def watch_powerhouse():
    """Waves the opponent up with both hands, and stamps."""
    clip = watch("POWERHOUSE")
    clip.key(0.36, {"hand.x": 0.42, "hand.y": -0.16, "hand.z": 0.34, "hand.twist": -75, "hand.bend": 0, "fist": 0.1, "elbow": 0.8, "hips.yaw": -16, "hips.pitch": 12, "spine.pitch": 10})
    for time, lift in ((0.52, 1), (0.68, 0), (0.84, 1)):
        clip.key(time, {"hand.y": -0.16 + 0.24 * lift, "hand.bend": 34 * lift, "fist": 0.1 + 0.4 * lift, "shrug": 8 + 6 * lift})
    steps(clip, "L", {0.3: (0.3, 0.24)}, high=0.1, seconds=0.24)
    return clip.home(1.3, "hand", "fist", "elbow", "shrug", "hips", "spine")


def watch_brawler():
    """Walks aside, and strikes a fist into the palm twice, with the whole shoulder."""
    clip = watch("BRAWLER")
    palm = {"handL.x": 0.08, "handL.y": 0.04, "handL.z": 0.4, "handL.twist": -50, "fistL": 0.1, "elbow": 1.3}
    for time, apart in ((0.24, 1), (0.38, 0), (0.46, 0), (0.66, 1), (0.8, 0), (0.95, 0)):
        clip.key(time, {**palm, "handR.x": -0.02 - 0.42 * apart, "handR.y": 0.05 + 0.2 * apart, "handR.z": 0.4 - 0.3 * apart, "chest.yaw": 24 - 50 * apart, "hips.y": -0.2 + 0.1 * apart, "head.roll": 10 - 20 * apart})
    steps(clip, "L", {0.12: (0.42, 0.26)}, high=0.09)
    steps(clip, "R", {0.46: (-0.06, -0.1)}, high=0.09)
    clip.track("hips.x", {0.1: 0, 0.6: 0.16, 1.6: 0.18})
    return clip.home(1.35, "hand", "fist", "elbow", "chest", "hips.y", "head.roll")


def watch_highflyer():
    """Skips on the toes, and shakes out both arms in front of the body."""
    clip, hops = watch("HIGHFLYER"), 6
    skips(clip, hops, 0.1)
    clip.wave("hips.y", 0.06, hops, 0.45).wave("footL.pitch", 14, hops, 0.45).wave("footR.pitch", 14, hops, 0.45).wave("shrug", 7, hops, 0.55)
    clip.key(0.26, {"hand.x": 0.3, "hand.y": -0.06, "hand.z": 0.32, "elbow": 1, "hand.bend": 0, "hand.twist": 0, "fist": 0.1, "hips.yaw": -4})
    for time, way in ((0.38, 1), (0.5, -1), (0.62, 1), (0.74, -1), (0.86, 1), (0.98, 0)):
        clip.key(time, {"hand.x": 0.28, "handL.y": -0.04 + 0.08 * way, "handR.y": -0.04 - 0.08 * way, "handL.z": 0.34 + 0.12 * way, "handR.z": 0.34 - 0.12 * way, "hand.twist": 50 * way, "hand.bend": 24 * way, "chest.yaw": -14 * way})
    return clip.track("head.roll", {0.3: 0, 0.55: 20, 0.85: -18, 1.1: 0}).home(1.4, "hand", "fist", "elbow", "hips.yaw", "chest.yaw")


def watch_technical():
    """Steps around the opponent, wipes the mouth, and claps the hands twice: go on!"""
    clip = watch("TECHNICAL")
    clip.key(0.26, {"handR.x": -0.04, "handR.y": 0.22, "handR.z": 0.2, "fistR": 0.7, "elbowR": 1.6, "hips.roll": 7, "chest.yaw": 14}).track("head.yaw", {0.26: -12, 0.46: 10, 0.7: 0})
    for time, apart in ((0.48, 1), (0.62, 0), (0.78, 1), (0.92, 0), (1.08, 1)):
        clip.key(time, {"hand.x": 0.05 + 0.3 * apart, "hand.y": 0.08 - 0.1 * apart, "hand.z": 0.42, "hand.twist": -50, "hand.bend": 0, "fist": 0.05, "elbow": 1, "hips.y": -0.24 + 0.12 * apart, "hips.roll": -5 + 10 * apart, "chest.yaw": 6 - 12 * apart})
    steps(clip, "R", {0.08: (-0.48, -0.1)})
    steps(clip, "L", {0.4: (0.08, 0.32)})
    clip.track("hips.x", {0.08: 0, 0.6: -0.17, 1.6: -0.18})
    return clip.home(1.4, "hand", "fist", "elbow", "hips.y", "hips.roll", "chest")


def watch_showman():
    """Turns to the hall with spread arms, steps aside, and lifts both hands again and again: louder!"""
    clip = watch("SHOWMAN")
    clip.track("head.pitch", {0.25: 8, 0.5: -12, 0.9: -10, 1.2: clip.base["head.pitch"]}).track("head.yaw", {0.2: 0, 0.5: -58, 0.85: -50, 1.15: 0})
    for time, lift in ((0.3, 0), (0.46, 1), (0.62, 0), (0.78, 1), (0.94, 0)):
        clip.key(time, {"hips.yaw": -60, "hips.y": -0.1 + 0.08 * lift, "chest.pitch": -4 - 10 * lift, "hand.x": 0.52, "hand.y": 0.0 + 0.4 * lift, "hand.z": 0.14, "hand.twist": -80, "hand.bend": 20 * lift, "fist": 0.05, "elbow": 1.2, "shrug": 4 + 8 * lift})
    steps(clip, "L", {0.2: (0.24, 0.2)}, high=0.08)
    steps(clip, "R", {0.52: (-0.02, -0.14)}, high=0.08)
    clip.track("hips.x", {0.15: clip.base["hips.x"], 0.7: clip.base["hips.x"] + 0.12, 1.6: clip.base["hips.x"] + 0.12})
    return clip.home(1.4, "hips.yaw", "hips.y", "chest", "hand", "fist", "elbow", "shrug")


def watch_wildcard():
    """Hops from foot to foot around the opponent, with hands like claws and a tilted head, and draws back in a jerk."""
    clip = watch("WILDCARD")
    clip.key(0.4, {"hips.pitch": 20, "spine.pitch": 18, "chest.pitch": 14, "hand.x": 0.3, "hand.y": 0.0, "hand.z": 0.4, "hand.bend": 24, "elbow": 1.2, "fist": 0.35})
    clip.track("head.roll", {0.3: 15, 0.45: 34, 0.66: 34, 0.74: -30, 0.95: -28, 1.3: 15}).track("handL.z", {0.55: 0.42, 0.66: 0.52, 0.8: 0.38})
    for time, side in ((0.22, 1), (0.44, -1), (0.66, 1), (0.88, -1), (1.1, 1)):
        clip.key(time, {"hips.x": 0.13 * side, "hips.roll": -8 * side, "chest.roll": 12 * side, "handL.y": 0.1 + 0.12 * side, "handR.y": -0.02 - 0.12 * side})
        clip.track("hips.y", {time - 0.11: -0.12, time: -0.22})
    for side, times in (("L", (0.34, 0.78)), ("R", (0.12, 0.56, 1.0))):
        home = clip.base[f"foot{side}.x"], clip.base[f"foot{side}.z"]
        steps(clip, side, {time: home for time in times}, high=0.1, seconds=0.2)
    clip.key(0.92, {"hips.pitch": 18, "spine.pitch": 16, "chest.pitch": 14})
    return clip.home(1.35, "hips", "spine", "chest", "hand", "elbow", "fist")


def circle(kind):
    """Walks around the opponent, low and in the guard of the class, and beckons with the front hand."""
    clip, way = watch(kind, "circles"), 0.42

    def there(side, part):
        return clip.base[f"foot{side}.x"] + part * way, clip.base[f"foot{side}.z"]
    steps(clip, "L", {0.06: there("L", 0.7), 0.66: there("L", 1)}, high=0.08)
    steps(clip, "R", {0.36: there("R", 0.6), 0.94: there("R", 1)}, high=0.08)
    clip.track("hips.x", {0.04: clip.base["hips.x"], 1.15: clip.base["hips.x"] + way, 1.6: clip.base["hips.x"] + way}).track("hips.roll", {0.2: -6, 0.48: 5, 0.78: -5, 1.05: 3, 1.3: 0})
    low = {"hips.y": min(clip.base["hips.y"], -0.14), "hips.pitch": clip.base["hips.pitch"] + 4}
    for time, lift in ((0.36, 0), (0.52, 1), (0.68, 0), (0.84, 1)):
        clip.key(time, {**low, "handL.x": 0.2, "handL.y": 0.02 + 0.18 * lift, "handL.z": 0.5 - 0.14 * lift, "handL.twist": -80, "handL.bend": 36 * lift, "elbowL": 0.8, "fistL": 0.1 + 0.4 * lift})
    return clip.wave("chest.pitch", 6, 3, 0.1).wave("shrug", 8, 3, 0.15).home(1.3, "handL", "elbowL", "fistL", "hips.pitch", "hips.y")


WATCHES = {f"watches/{kind}": globals()[f"watch_{kind.lower()}"] for kind in WALKS} | {f"circles/{kind}": lambda kind=kind: circle(kind) for kind in WALKS}
CLIPS = {"IdleHeavy": idle_heavy, "IdleHeavyLook": idle_heavy_look, "IdleHeavyBeckon": idle_heavy_beckon, "IdleLight": idle_light, "IdleLightLook": idle_light_look, "IdleLightDare": idle_light_dare, "Taunt": taunt, "TauntHeavy": taunt_heavy, "TauntLight": taunt_light, "Stagger": stagger,
         "WalkForward": lambda: walk("WalkForward", 1.1, 0.9), "WalkBack": lambda: walk("WalkBack", 1.1, -0.7),
         "ChargeIn": lambda: walk("ChargeIn", 20 / 30, 2.1, 0.4, 24), "ChargeHold": charge_hold, **GUARDS, **WATCHES, **apron.CLIPS,
         **{f"walks/{kind}": lambda kind=kind: walk(f"walks/{kind}", 1.1, 0.9, manner=WALKS[kind]) for kind in WALKS},
         **{f"runs/{kind}": lambda kind=kind: walk(f"runs/{kind}", 20 / 30, 2.1, 0.4, 24, RUNS[kind]) for kind in RUNS}}


def main():
    for name in sys.argv[1:] or CLIPS:
        CLIPS[name]().save()


main()
