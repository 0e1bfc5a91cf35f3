"""Finds the point of the skin that each texel of a figure's picture shows, and how light falls on it."""
import numpy as np


def texels(uvs, corners, points, size):
    """For each texel that a triangle covers, the point on the skin. `size` is the picture's width and height."""
    width, height = size
    position, covered = np.zeros((height, width, 3), np.float32), np.zeros((height, width), bool)
    for uv, corner in zip(uvs * size - 0.5, points[corners]):
        low, high = np.floor(uv.min(0)).astype(int), np.ceil(uv.max(0)).astype(int) + 1
        x, y = np.meshgrid(np.arange(max(low[0], 0), min(high[0], width)), np.arange(max(low[1], 0), min(high[1], height)))
        a, b, c = uv
        area = (b[0] - a[0]) * (c[1] - a[1]) - (b[1] - a[1]) * (c[0] - a[0])
        if abs(area) < 1e-9:
            continue
        v = ((x - a[0]) * (c[1] - a[1]) - (y - a[1]) * (c[0] - a[0])) / area
        w = ((b[0] - a[0]) * (y - a[1]) - (b[1] - a[1]) * (x - a[0])) / area
        hit = (v >= -0.02) & (w >= -0.02) & (v + w <= 1.02)
        at = corner[0] + v[hit][:, None] * (corner[1] - corner[0]) + w[hit][:, None] * (corner[2] - corner[0])
        position[y[hit], x[hit]] = at
        covered[y[hit], x[hit]] = True
    return position, covered


def spread(picture, covered, steps):
    """Fills the gaps between islands from their edges, so that smaller mip levels don't bleed."""
    covered = covered.copy()
    for _ in range(steps):
        total, count = np.zeros_like(picture), np.zeros(covered.shape)
        for axis, shift in ((0, 1), (0, -1), (1, 1), (1, -1)):
            near = np.roll(covered, shift, axis)
            total += np.roll(picture, shift, axis) * near[..., None]
            count += near
        fill = ~covered & (count > 0)
        picture[fill] = total[fill] / count[fill][:, None]
        covered |= fill
    return picture


def shading(field, points, scale):
    """How dark folds and hollows are (1 is open), and how far the finest shapes turn to the light."""
    normals = field.gradient(points, 0.003)
    open_sky = np.ones(len(points), np.float32)
    for reach, strength in ((0.008, 0.3), (0.025, 0.38), (0.07, 0.3)):
        free = field.distance(points + normals * reach * scale) / (reach * scale)
        open_sky *= 1 - strength * np.clip(1 - free, 0, 1)
    smooth = field.gradient(points, 0.03)
    return open_sky, (normals - smooth) @ np.float32([0, 0.75, 0.65])


def shaded(field, points, joints, scale):
    """The factors on the colours there. The head with the chin gets less contrast than muscles: it would look dirty. So
    would fingers, which share their place on the picture with the sides of their neighbours."""
    open_sky, relief = shading(field, points, scale)
    on_head = np.clip((points[:, 1] - joints["Head"][1]) / (0.03 * scale) + 1.5, 0, 1)
    fingers, left = joints["FingerTipsL"], points * np.where(points[:, :1] < 0, (-1, 1, 1), 1)
    contrast = np.interp(np.linalg.norm(left - fingers, axis=1) / np.linalg.norm(fingers - joints["HandL"]), (0.38, 0.5), (0.15, 1))
    dark = (1 - contrast * (1 - open_sky) * (1 - 0.65 * on_head) + contrast * (0.62 - 0.52 * on_head) * np.clip(relief, -1.2, 1.2))[:, None]
    return np.clip(dark, 0.5, 1.25) ** np.array([0.8, 1.0, 1.08])  # shadows on skin are warm
