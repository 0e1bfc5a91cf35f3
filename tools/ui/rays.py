"""Rays of light, for the scripts that paint backgrounds."""
import math


def ray(start, angle, width, length):
    """A triangle that begins in a point. Its angle is measured clockwise from above, in radians like its width."""
    ends = (angle - width / 2, angle + width / 2)
    return [start, *((start[0] + length * math.sin(end), start[1] - length * math.cos(end)) for end in ends)]
