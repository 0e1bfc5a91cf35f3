"""Turns and limbs: the mathematics under poses. Degrees; rotations are 3x3 matrices."""
import numpy as np


def unit(v):
    return v / max(np.linalg.norm(v), 1e-9)


def about(axis, degrees):
    """The rotation matrix about an axis."""
    x, y, z = unit(np.asarray(axis, float))
    a = np.radians(degrees)
    k = np.array([[0, -z, y], [z, 0, -x], [-y, x, 0]])
    return np.eye(3) + np.sin(a) * k + (1 - np.cos(a)) * k @ k


def turn(yaw=0, pitch=0, roll=0):
    return about((0, 1, 0), yaw) @ about((1, 0, 0), pitch) @ about((0, 0, 1), roll)


def quaternion(m):
    """As x, y, z, w; worked out from the largest of the four, so that half turns keep their axis."""
    trace = np.array([m[0, 0] - m[1, 1] - m[2, 2], m[1, 1] - m[0, 0] - m[2, 2], m[2, 2] - m[0, 0] - m[1, 1], m.trace()])
    products = np.array([[1 + trace[0], m[1, 0] + m[0, 1], m[0, 2] + m[2, 0], m[2, 1] - m[1, 2]],
                         [m[1, 0] + m[0, 1], 1 + trace[1], m[2, 1] + m[1, 2], m[0, 2] - m[2, 0]],
                         [m[0, 2] + m[2, 0], m[2, 1] + m[1, 2], 1 + trace[2], m[1, 0] - m[0, 1]],
                         [m[2, 1] - m[1, 2], m[0, 2] - m[2, 0], m[1, 0] - m[0, 1], 1 + trace[3]]])
    return unit(products[np.argmax(trace)])


def quaternions(rotations):
    """Over time; neighbours on the same side, so that linear blending takes the short way."""
    turns = np.array([quaternion(rotation) for rotation in rotations])
    turns[1:] *= np.cumprod(np.where((turns[1:] * turns[:-1]).sum(1) < 0, -1, 1))[:, None]
    return turns


def halfway(a, b, share):
    """A rotation between two."""
    q = quaternion(a.T @ b)
    angle = 2 * np.degrees(np.arccos(np.clip(abs(q[3]), 0, 1)))
    return a if angle < 1e-3 else a @ about(q[:3] * np.sign(q[3] or 1), angle * share)


def share_of(rotation, along, swing, twist):
    """Parts of a limb's rotation: of its swing, which brings it where it points, and of its twist about itself. `along` is
    where the limb points without the rotation. The game computes the same (SkinnedMesh.cpp)."""
    x, y, z, w = quaternion(rotation)
    angle = np.degrees(2 * np.arctan2(np.array([x, y, z]) @ unit(along), w))
    angle -= 360 * round(angle / 360)
    swung = halfway(np.eye(3), rotation @ about(along, angle).T, swing)
    # Half a turn may have come from either side: the joint takes less and less of it, so that it doesn't leap.
    return swung @ about(along, angle * twist * np.clip((180 - abs(angle)) / 45, 0, 1))


def frame(along, pole):
    along = unit(along)
    pole = unit(pole - along * (pole @ along))
    return np.stack([along, pole, np.cross(along, pole)], 1)


def reach(start, end, first, second, pole):
    """The middle joint of a limb of two bones that points to `pole`, and the end it really reaches."""
    gap = end - start
    distance = np.clip(np.linalg.norm(gap), abs(first - second) * 1.02 + 0.01, (first + second) * 0.9985)
    along = unit(gap)
    sideways = unit(pole - along * (pole @ along))
    a = (first ** 2 - second ** 2 + distance ** 2) / (2 * distance)
    return start + along * a + sideways * np.sqrt(max(first ** 2 - a ** 2, 0)), start + along * distance
