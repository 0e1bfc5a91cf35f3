#!/usr/bin/env python3
"""Draws the atlas of the special moves, for their buttons: both wrestlers at the moment that tells the move best, as its
clips show them. The attacker is white, the opponent grey. Run it after the clips have changed."""
import sys
from pathlib import Path

import numpy as np

HERE = Path(__file__).resolve().parent
sys.path[:0] = [str(HERE), str(HERE.parent / "moves"), str(HERE.parent / "art")]
import sprites  # noqa: E402
from moves import FPS, SPECIALS, button, hardest  # noqa: E402
from sprites import WHITE, Canvas, sprite  # noqa: E402
from strips import clips_of  # noqa: E402
from turns import about, turn  # noqa: E402

SIZE, EDGE = 96, 5  # pixels, and how many of them stay free at each side
GREY = (150, 158, 178)
BEFORE = 0.15  # seconds from the picture to the hardest blow
# Seconds into the clip, where another moment tells more
MOMENTS = {"PressSlam": 2.89, "BodySlam": 1.34, "BackBreaker": 1.92, "LastDance": 1.51, "Windmill": 3.47, "Thunderclap": 2.23, "PowerBomb": 2.0,
           "DoubleBomb": 2.7, "SpineBuster": 0.78, "SideSlam": 1.27, "ChokeSlam": 1.55, "Drill": 2.91, "Origami": 3.84, "SkySplash": 2.57,
           "RisingKnee": 0.52, "WeatherVane": 4.0, "HammerAndNail": 2.61, "ClimbingRose": 1.27}
LIMBS = [("ArmL", "ForearmL", "HandL"), ("ArmR", "ForearmR", "HandR"), ("ThighL", "ShinL", "FootL", "ToeL"), ("ThighR", "ShinR", "FootR", "ToeR")]
# Metres: the width of limbs and of the trunk, and the radius of a head; and the least pixels for each, so that small
# figures can be made out on a button
LIMB, TRUNK, HEAD = (0.135, 7), (0.3, 14), (0.16, 8)


def pose(clip, figure, place, facing, time):
    """The joints' places, as seen by the fight's camera."""
    _, at = figure.jointed(*clip.pose(time, figure))
    view = about((1, 0, 0), 8) @ turn(90)
    return {name: view @ (facing @ spot + place) for name, spot in at.items()}


def draw(clip):
    time = MOMENTS.get(clip, hardest(clip + "Action") / FPS - BEFORE)
    bodies = [pose(*person, time) for person in clips_of(clip)]
    points = np.array([spot for body in bodies for name, spot in body.items() if name != "Root"])
    low, high = points.min(0) - HEAD[0], points.max(0) + HEAD[0]
    scale = (SIZE - 2 * EDGE) / max(high[0] - low[0], high[1] - low[1])
    middle = (low + high) / 2

    def seen(spot):
        return SIZE / 2 + (spot[0] - middle[0]) * scale, SIZE / 2 - (spot[1] - middle[1]) * scale

    limb_width, trunk_width, head_radius = (max(metres * scale, least) for metres, least in (LIMB, TRUNK, HEAD))
    canvas = Canvas(SIZE, SIZE)
    for body, color in reversed(list(zip(bodies, (WHITE, GREY)))):
        trunk = canvas.stroke([seen(body["Hips"]), seen(body["Chest"]), seen((body["ArmL"] + body["ArmR"]) / 2)], trunk_width)
        shape = np.minimum(trunk, canvas.circle(head_radius, *seen(body["Head"] + (body["Head"] - body["Neck"]) * 0.8)))
        for limb in LIMBS:
            shape = np.minimum(shape, canvas.stroke([seen(body[joint]) for joint in limb], limb_width))
        canvas.erase(shape - 3)  # a gap between the two
        canvas.fill(shape, color)
    sprite("Move" + button(clip), canvas)


if __name__ == "__main__":
    for clip in dict.fromkeys(clip for clips in SPECIALS.values() for clip in clips):
        draw(clip)
    sprites.save("Moves")
