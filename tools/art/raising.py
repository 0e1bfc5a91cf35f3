"""How a ladder that lies on the mat is set up by a wrestler, for the ladder (props.py) and for the wrestler's hands
(ladders.py). It lies between the wrestler and the audience, who see all of it. The wrestler seizes its upper end and lifts
it, while its foot comes in over the mat. X leads to the far side of the ring, Z to where the wrestler looks at the end;
the ladder then stands at 0."""
import numpy as np

from motion import ease
from turns import about, turn

HIGH, SEIZED = 1.92, 1.75  # metres: the ladder's height, and how far from its foot the hands seize it
SECONDS = 0.74  # from when the hands have it until it stands
# By the second: how far it is raised, in degrees; where to the wrestler looks; and the place between the hands.
RAISED = {0.0: 0, 0.14: 3, 0.48: 54, SECONDS: 90}
LOOKS = {0.0: -90, 0.2: -86, SECONDS: 0}
ASIDE, AHEAD = {0.0: -0.62, 0.46: -0.5, SECONDS: 0}, {0.0: 0, 0.46: 0.14, SECONDS: 0}
THICK = 0.06  # metres from the middle of its sides to the mat while it lies


def stood(foot, looks, raised):
    """The place of its foot, and how it is turned, if it is raised by so many degrees towards a wrestler who looks there."""
    return np.array(foot) + (0, THICK * np.cos(np.radians(raised)), 0), turn(looks) @ about((1, 0, 0), raised - 90)


def lifted(time):
    """The same, so many seconds after it was seized."""
    raised, looks = ease(RAISED, time, None), ease(LOOKS, time, None)
    beyond = turn(looks) @ (0, 0, SEIZED * np.cos(np.radians(raised)))
    return stood((ease(ASIDE, time, None) + beyond[0], 0, ease(AHEAD, time, None) + beyond[2]), looks, raised)


LIES = ASIDE[0.0] - SEIZED  # metres from the ring's middle to its foot while it lies


def side(place, turned, which, height=SEIZED):
    """The place on one of its two sides, at this distance from its foot."""
    return place + turned @ (which * (0.25 - 0.05 * height / HIGH), height, 0)
