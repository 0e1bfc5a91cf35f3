"""How partners wait outside the ropes, in matches of teams. The ring is ahead of them and to their right; the corner is
on their left. clips.py writes these clips. Each class of wrestlers waits, calls for the tag, cheers and fears for the
team in its own way."""
import numpy as np

from motion import Clip, expand
from person import MAT
from stances import trunk

ROPE = np.array([0, 1.3, 0.24])  # the top rope, as seen from the place where a partner stands


class AtRopes(Clip):
    """The left hand holds the top rope, `handL.x` metres beside the wrestler, while `ropeL` is 1. So does the right one while
    `ropeR` is 1."""
    faces = ()  # the expressions of the face, each with its second

    def person(self, time):
        person = super().person(time)
        for side in "LR":
            share = person.get("rope" + side)
            if share > 0:
                rope = ROPE + (person.get(f"hand{side}.x"), 0, 0)
                wrist = rope + (0, 0.035, -0.075)
                free = person.place["Hand" + side]
                person.arm(side, free + (wrist - free) * share, MAT, share)
                person.fingers(side, 0.62 * share + person.get("fist" + side) * (1 - share))
        return person

    def notes(self):
        """When each hand holds the rope, for the game."""
        grips, times = [], np.arange(0, self.seconds + 0.01, 0.05)
        for side in "LR":
            holds = [self.pose(time).get("rope" + side, 0) > 0.99 for time in times]
            changes = [k for k in range(len(holds)) if holds[k] != (k > 0 and holds[k - 1])] + [len(holds) - 1] * int(holds[-1])
            grips += [["Hand" + side, "", round(float(times[begin]), 2), round(float(times[end]), 2)] for begin, end in zip(changes[::2], changes[1::2])]
        return {"grips": grips, **({"faces": self.faces} if self.faces else {})}


def waiting(kind, folder, seconds, loop, **more):
    upright = {**trunk(-0.015, 2, 1, -2, 4), "hips.yaw": -16, "chest.yaw": -6, "footL.x": 0.15, "footL.z": -0.02, "footL.yaw": 12, "footR.x": -0.16, "footR.z": 0.08, "footR.yaw": -24, "knee": 0.05,
               "ropeL": 1, "handL.x": 0.46, "elbowL": 0.1, "handR.x": -0.3, "handR.y": -0.3, "handR.z": 0.08, "elbowR": 1, "fistR": 0.3}
    return AtRopes(f"apron/{folder}{kind}", seconds, loop, {**upright, **MANNERS[kind], **more})


# How each class stands there.
MANNERS = {
    "POWERHOUSE": {"footL.x": 0.22, "footR.x": -0.24, "chest.pitch": -6, "shrug": 5, "ropeR": 1, "handR.x": -0.34, "handL.x": 0.44, "elbow": 0.3},
    "BRAWLER": {"spine.pitch": 5, "chest.pitch": 4, "head.pitch": 8, "shrug": 7, "handR.x": -0.2, "handR.y": -0.02, "handR.z": 0.3, "elbowR": 0.8, "fistR": 1},
    "HIGHFLYER": {"hips.y": 0.0, "footL.pitch": 16, "footR.pitch": 18, "handR.x": -0.36, "handR.y": -0.2, "handR.z": 0.16, "fistR": 0.1},
    "TECHNICAL": {"hips.x": 0.04, "hips.roll": 3, "handR.x": -0.24, "handR.y": -0.22, "handR.z": 0.02, "elbowR": 3, "fistR": 0.7, "handR.bend": 30},
    "SHOWMAN": {"hips.x": -0.05, "hips.roll": -5, "chest.roll": 5, "chest.pitch": -8, "head.pitch": -4, "footL.z": 0.08, "footL.x": 0.2, "handR.x": -0.25, "handR.y": -0.23, "handR.z": 0.02, "handR.twist": -20, "handR.bend": 30, "elbowR": 3, "fistR": 0.7},
    "WILDCARD": {"hips.roll": -4, "spine.pitch": 6, "chest.pitch": 8, "head.roll": 14, "ropeR": 1, "handR.x": -0.1, "handL.x": 0.42, "elbow": 0.2}}


def sways(clip, size=1.0):
    """The weight goes from one leg to the other, and the chest follows."""
    clip.wave("hips.x", 0.035 * size, 1).wave("hips.roll", 2.5 * size, 1, 0.02).wave("hips.y", 0.008, 2, 0.1)
    return clip.wave("chest.roll", -3 * size, 1, 0.06).wave("chest.pitch", -1.6, 2, 0.05).wave("shrug", 2.5, 2, 0.1).wave("head.roll", 2 * size, 1, 0.15)


def wait(kind):
    clip = sways(waiting(kind, "", 5.2, True))
    return globals()[f"wait_{kind.lower()}"](clip)


def wait_powerhouse(clip):
    """Tugs at the rope with both hands."""
    for time in (2.3, 2.9):
        clip.key(time, {"hips.z": 0, "spine.pitch": 1}).key(time + 0.22, {"hips.z": -0.1, "spine.pitch": -6, "chest.pitch": -10})
    return clip.home(3.5, "hips.z", "spine", "chest.pitch")


def wait_brawler(clip):
    """Slaps the top rope three times."""
    clip.key(1.8, {"handR.y": -0.02})
    for time in (2.1, 2.55, 3.0):
        clip.key(time, {"handR.x": -0.2, "handR.y": 0.34, "handR.z": 0.24, "fistR": 0.1, "chest.pitch": 0}).key(time + 0.15, {"handR.x": -0.14, "handR.y": 0.07, "handR.z": 0.3, "chest.pitch": 9})
    return clip.home(3.6, "handR", "fistR", "chest.pitch")


def wait_highflyer(clip):
    """Bounces on the toes, and shakes out the free arm."""
    clip.wave("hips.y", 0.028, 11, 0.45).wave("foot.pitch", 8, 11, 0.45).wave("shrug", 3, 11, 0.55)
    for turn in range(8):
        clip.key(2.0 + 0.14 * turn, {"handR.z": 0.16 + 0.09 * (-1) ** turn, "handR.twist": 40 * (-1) ** turn, "handR.y": -0.26})
    return clip.home(3.5, "handR")


def wait_technical(clip):
    """Strokes the chin, and follows each hold."""
    chin = {"handR.x": 0.0, "handR.y": 0.27, "handR.z": 0.2, "elbowR": 0.3, "handR.bend": 10, "fistR": 0.6, "head.pitch": 9}
    return clip.home(1.3, "handR", "elbowR", "fistR", "head").key(1.8, chin).key(2.3, {**chin, "handR.y": 0.24}).key(2.8, chin).key(3.3, {**chin, "handR.y": 0.25}).home(4.0, "handR", "elbowR", "fistR", "head")


def wait_showman(clip):
    """Waves to the audience."""
    high = {"handR.x": -0.4, "handR.y": 0.5, "handR.z": 0.14, "elbowR": 1.6, "fistR": 0.05, "handR.bend": 0, "handR.twist": 0}
    clip.home(1.7, "handR", "elbowR", "fistR").key(2.15, high)
    for turn in range(4):
        clip.key(2.35 + 0.2 * turn, {**high, "handR.x": -0.4 + 0.08 * (-1) ** turn, "handR.side": 24 * (-1) ** turn})
    return clip.home(3.7, "handR", "elbowR", "fistR")


def wait_wildcard(clip):
    """Hangs from the rope with long arms, and swings to the other side in a jerk."""
    clip.track("hips.z", {0.4: 0, 1.4: -0.12, 2.5: -0.12, 2.8: 0.02, 3.4: 0}).track("hips.pitch", {0.4: 2, 1.4: 12, 2.5: 12, 2.8: 0, 3.4: 2})
    return clip.track("head.roll", {2.4: 14, 2.6: -18, 4.4: -14, 4.6: 14})


def call(kind):
    """Leans over the rope, with the free hand stretched out for the tag."""
    seconds = {"POWERHOUSE": 2.4, "TECHNICAL": 2.4}.get(kind, 2.0)
    out = {**trunk(-0.04, 13, 7, 3, -2), "hips.yaw": -24, "chest.yaw": -10, "hips.z": -0.12, "footR.pitch": 20, "footL.z": -0.08, "ropeR": 0, "handR.x": -0.26, "handR.y": 0.38, "handR.z": 0.64, "elbowR": 0.5, "fistR": 0.05, "handR.twist": -60, "handR.bend": 0, "handL.x": 0.44, "elbowL": 0}
    clip = sways(waiting(kind, "calls/", seconds, True, **out), 0.6)
    beckons = 2 if kind in ("POWERHOUSE", "TECHNICAL") else 3
    clip.wave("handR.z", 0.05, beckons).wave("handR.y", 0.04, beckons, 0.15).wave("handR.bend", 20, beckons, 0.1).wave("hips.z", 0.015, beckons, 0.9)
    if kind == "HIGHFLYER":
        clip.wave("hips.y", 0.03, 5, 0.45).wave("foot.pitch", 8, 5, 0.45)
    clip.faces = [(0, "Shout"), (0.3 * seconds, "Fight"), (0.5 * seconds, "Shout"), (0.85 * seconds, "Fight")]
    return clip


def cheer(kind):
    """Cheers for the partner who has thrown the opponent."""
    clip = waiting(kind, "cheers/", 1.9, False)
    clip.faces = [(0, "Triumph")]
    return CHEERS[kind](clip).home(1.65).home(1.9)


def fear(kind):
    """Sees the partner being thrown."""
    clip = waiting(kind, "fears/", 1.9, False)
    clip.faces = [(0, "Alarm"), (1.2, "Strain")]
    return FEARS[kind](clip).home(1.6).home(1.9)


def pounds(clip):
    """Hammers on the top rope with the fist."""
    for time in (0.3, 0.66, 1.02):
        clip.key(time, {"ropeR": 0, "handR.x": -0.28, "handR.y": 0.55, "handR.z": 0.16, "fistR": 1, "hips.y": 0.01, "chest.pitch": -8, "head.pitch": -8})
        clip.key(time + 0.16, {"handR.x": -0.2, "handR.y": 0.1, "handR.z": 0.32, "hips.y": -0.06, "chest.pitch": 12, "head.pitch": 4})
    return clip


def punches_air(clip):
    """Twice, the fist goes up from the hip."""
    for time in (0.2, 0.72):
        clip.key(time, {"handR.x": -0.26, "handR.y": -0.14, "handR.z": 0.1, "fistR": 1, "hips.y": -0.08, "hips.yaw": -30})
        clip.key(time + 0.2, {"handR.x": -0.24, "handR.y": 0.6, "handR.z": 0.24, "hips.y": 0.01, "hips.yaw": -4, "head.pitch": -8})
    return clip


def leaps(clip):
    """Jumps up and down with the arm in the air."""
    up = {"handR.x": -0.3, "handR.y": 0.64, "handR.z": 0.08, "fistR": 1, "elbowR": 1.4, "head.pitch": -8}
    for time in (0.2, 0.62, 1.04):
        clip.key(time, {**up, "hips.y": -0.1, "foot.y": 0, "foot.pitch": 4}).key(time + 0.2, {**up, "hips.y": 0.13, "foot.y": 0.12, "foot.pitch": 34}).key(time + 0.36, {"hips.y": -0.04, "foot.y": 0, "foot.pitch": 10})
    return clip


def points(clip):
    """Nods, and points at the partner: exactly so."""
    clip.key(0.3, {"handR.x": -0.14, "handR.y": 0.4, "handR.z": 0.22, "elbowR": 0.8, "fistR": 0.8, "head.pitch": -4})
    for time in (0.5, 0.95):
        clip.key(time, {"handR.x": -0.22, "handR.y": 0.22, "handR.z": 0.54, "head.pitch": 14, "chest.yaw": -18, "spine.pitch": 8}).key(time + 0.24, {"handR.y": 0.32, "handR.z": 0.4, "head.pitch": -2})
    return clip


def presents(clip):
    """Shows the audience who did that."""
    wide = {"handR.x": -0.62, "handR.y": 0.34, "handR.z": 0.14, "handR.twist": -80, "handR.bend": 0, "fistR": 0.05, "elbowR": 1, "chest.pitch": -14, "chest.yaw": -24, "head.pitch": -10}
    return clip.key(0.36, wide).key(0.8, {**wide, "handR.y": 0.44, "hips.y": 0.0}).key(1.2, {**wide, "handR.y": 0.36})


def shakes_rope(clip):
    """Shakes the rope with both hands, and the head with it."""
    for turn in range(7):
        way = (-1) ** turn
        clip.key(0.16 + 0.17 * turn, {"hips.z": -0.05 + 0.06 * way, "spine.pitch": 6 + 9 * way, "head.roll": 18 * way, "hips.y": -0.04 - 0.03 * way, "head.pitch": -6 * way})
    return clip


def seizes_head(clip):
    """Puts both hands to the head."""
    held = {"ropeL": 0, "ropeR": 0, "hand.x": 0.2, "hand.y": 0.5, "hand.z": 0.04, "hand.bend": 30, "hand.twist": 0, "fist": 0.15, "elbow": 1.4, "hips.pitch": -4, "chest.pitch": -8, "hips.z": -0.04}
    return clip.key(0.3, held).key(1.1, {**held, "hips.pitch": 8, "chest.pitch": 6, "hips.y": -0.06}).track("head.pitch", {0.3: -6, 1.1: 16})


def slams_rope(clip):
    """Strikes the top rope in anger, and hangs the head."""
    clip.key(0.26, {"ropeR": 0, "handR.x": -0.3, "handR.y": 0.5, "handR.z": 0.1, "fistR": 1, "chest.pitch": -10, "head.pitch": -6, "hips.y": 0.0})
    clip.key(0.42, {"handR.x": -0.2, "handR.y": 0.06, "handR.z": 0.3, "chest.pitch": 14, "head.pitch": 22, "hips.y": -0.07})
    return clip.key(1.1, {"handR.x": -0.2, "handR.y": 0.06, "handR.z": 0.3, "chest.pitch": 14, "head.pitch": 24, "hips.y": -0.06})


def covers_eyes(clip):
    """Can't look, and peeps past the hand."""
    over = {"handR.x": -0.02, "handR.y": 0.4, "handR.z": 0.2, "handR.bend": 24, "handR.twist": 0, "fistR": 0.1, "elbowR": 0.8, "head.pitch": 20, "head.yaw": 26, "chest.pitch": 6, "hips.y": -0.05}
    return clip.key(0.34, over).key(0.95, over).key(1.2, {**over, "handR.x": -0.16, "handR.y": 0.36, "head.yaw": 0, "head.pitch": 6})


def shakes_head(clip):
    """Wipes the hand through the air: no, no."""
    clip.key(0.26, {"handR.x": -0.1, "handR.y": 0.2, "handR.z": 0.42, "handR.twist": -40, "fistR": 0.05, "elbowR": 1})
    for turn in range(4):
        way = (-1) ** turn
        clip.key(0.44 + 0.22 * turn, {"handR.x": -0.3 + 0.2 * way, "handR.y": 0.16, "handR.z": 0.46, "head.yaw": 22 * way, "chest.yaw": -6 + 6 * way})
    return clip


FEARS = {"POWERHOUSE": slams_rope, "BRAWLER": slams_rope, "HIGHFLYER": seizes_head, "TECHNICAL": shakes_head, "SHOWMAN": covers_eyes, "WILDCARD": seizes_head}
CHEERS = {"POWERHOUSE": pounds, "BRAWLER": punches_air, "HIGHFLYER": leaps, "TECHNICAL": points, "SHOWMAN": presents, "WILDCARD": shakes_rope}
CLIPS = {f"apron/{folder}{kind}": lambda make=make, kind=kind: make(kind) for folder, make in (("", wait), ("calls/", call), ("cheers/", cheer), ("fears/", fear)) for kind in MANNERS}
